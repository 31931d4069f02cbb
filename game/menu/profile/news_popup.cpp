/*
 * Fills a message popup with the title, preview and picture of one news entry and hands the
 * player's choice to the caller's callback. If the popup can't be loaded, the callback gets Later
 * before Ask returns, so callers must be ready for an immediate answer.
 */
#include "game/menu/profile/news_popup.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/menu/profile/post_picture.h"
#include "game/meta/profile/news.h"

namespace game {

void UIContent_Popup_News::Visit(Fields& v) {
    UIContent_Popup_Message::Visit(v);
    v("picture", m_Picture);
}
void UIContent_Popup_News::Ask(const PTD_NewsEntry& i_News, std::function<void(Answer)> i_OnAnswer) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_News>();
    if (!popup) return i_OnAnswer(Answer::Later);
    InitParameters told;
    told.m_Title = NewsfeedUtility::GetTitle(i_News);
    told.m_Message = NewsfeedUtility::GetPreview(i_News);
    // Both options keep their own copy of the callback, since Ask has long returned when a button
    // is clicked.
    told.m_PositiveOption = {QLocalization::Get("news_read"), [i_OnAnswer] { i_OnAnswer(Answer::Read); }};
    told.m_NegativeOption = {QLocalization::Get("new_feature_later"), [i_OnAnswer] { i_OnAnswer(Answer::Later); }};
    popup->Init(told);
    if (popup->m_Picture) popup->m_Picture->Show(NewsfeedUtility::GetPictureUrl(i_News));
    popup->Show();
}

} // namespace game

template struct engine::Class<game::UIContent_Popup_News>;
