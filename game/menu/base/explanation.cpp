/*
 * Opens the explanation of a page on a click of its button, and by itself when the page appears
 * for the first time. Both ways go through Explain, which remembers the visit and then shows
 * either a plain text or a popup of its own.
 */
#include "game/menu/base/explanation.h"

#include "engine/objects/fields.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/common_popups.h"
#include "game/player/account_preferences.h"

namespace game {

void UIContentDecorator_Explanation::Visit(Fields& v) {
    v("button", m_Button);
    v("title", m_Title);
    v("text", m_Text);
    v("popup", m_Popup);
    v("once", m_Once);
}
bool UIContentDecorator_Explanation::IsFirstVisit() const {
    // Without m_Once nothing opens by itself. Either record is enough to count as told: the
    // preference named by m_Once, or m_Text marked in the older list.
    static constexpr const char* c_ToldByOlderVersions = "told_explanations"; // a list of texts
    return !m_Once.empty() && !m_bKnown && AccountPreferences::GetInt(m_Once) < 1 &&
           !AccountPreferences::IsMarked(c_ToldByOlderVersions, m_Text);
}
void UIContentDecorator_Explanation::OnDidAppear() {
    m_WhileShown.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { Explain(); });
    if (IsFirstVisit()) Explain();
}
void UIContentDecorator_Explanation::Explain() {
    // Set before anything is shown and for clicks too, so a player who pressed the button is not
    // told again at the next visit.
    if (!m_Once.empty()) AccountPreferences::SetInt(m_Once, 1);
    if (m_Popup.empty()) return CommonPopups::ShowInformationPopupKeysProceed(m_Title, m_Text, {});
    if (UIContent* popup = UIManager::GetOrLoadContentByTypeMain(Classes::Find(m_Popup))) popup->Show();
}

} // namespace game

template struct engine::Class<game::UIContentDecorator_Explanation>;
