#include "game/menu/profile/avatar_popup.h"

#include "engine/objects/fields.h"
#include "game/menu/base/avatar.h"
#include "game/meta/store/reward_display.h"
#include "game/player/account_preferences.h"
#include "game/titledata/profile/progress.h"
#include "game/userdata/profile/player.h"

namespace game {

static constexpr const char* c_Seen = "seen_avatars"; // of those that were won; before the first look none is new

void UIElement_AvatarEntry::Visit(Fields& v) {
    v("avatar", m_Avatar);
    v("button", m_Button);
    v("switch", m_Switch);
    v("newMark", m_NewMark);
    v("tip", m_Tip);
}
void UIElement_AvatarEntry::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (!m_Id.empty()) m_OnSelectedEvent.Raise(std::string(m_Id));
    });
}
void UIElement_AvatarEntry::Set(const std::string& i_AvatarId) {
    m_Id = i_AvatarId;
    const PUD_Avatars& avatars = *GamePlayFab::Get<PUD_Avatars>();
    const bool bUnlocked = avatars.IsUnlocked(m_Id);
    if (m_Avatar) m_Avatar->Set(m_Id);
    if (m_Button) m_Button->SetIsEnabled(bUnlocked);
    if (m_Tip) m_Tip->SetText(RewardDisplay::GetName(UIReward(Reward::Type::Avatar, m_Id, 1, 1)));
    Bind(m_Switch, "default", !bUnlocked ? "locked" : m_Id == avatars.current ? "current" : "unlocked");
    BindActive(m_NewMark, bUnlocked && AccountPreferences::Has(c_Seen) && !AccountPreferences::IsMarked(c_Seen, m_Id));
}

void UIContent_Popup_ChangeAvatar::Visit(Fields& v) {
    UIContent_Popup::Visit(v);
    v("grid", m_Grid);
    v("entry", m_Template);
    v("closeButton", m_CloseButton);
}
void UIContent_Popup_ChangeAvatar::ContentWillAppear() {
    UIContent_Popup::ContentWillAppear();
    SetBackgroundClickable(true, [this] { HideImmediate(); });
    if (!m_Grid || !m_Template) return;
    const auto avatars = GamePlayFab::Get<PTD_Avatars>()->GetAvatars();
    while (m_Entries.size() < avatars.size()) {
        SceneObject* made = CopyBelow(m_Template->object(), &m_Grid->transform());
        made->SetActive(true);
        m_Entries.emplace_back(made->GetComponent<UIElement_AvatarEntry>());
    }
    for (size_t i = 0; i < m_Entries.size(); ++i) {
        m_Entries[i]->object().SetActive(i < avatars.size());
        if (i < avatars.size()) m_Entries[i]->Set(avatars[i]->id);
    }
    m_Grid->Reposition();
}
void UIContent_Popup_ChangeAvatar::ContentDidAppear() {
    UIContent_Popup::ContentDidAppear();
    m_WhileShown.To(m_CloseButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
    for (const auto& entry : m_Entries)
        m_WhileShown.To(entry, &UIElement_AvatarEntry::onSelectedEvent,
                        [this](const std::string& i_Id) { m_OnAvatarSelectedEvent.Raise(i_Id); });
}
void UIContent_Popup_ChangeAvatar::ContentDidDisappear() {
    UIContent_Popup::ContentDidDisappear();
    for (const std::string& avatar : GamePlayFab::Get<PUD_Avatars>()->unlocked)
        AccountPreferences::Mark(c_Seen, avatar);
}
bool UIContent_Popup_ChangeAvatar::ContentBackNavigation() {
    HideImmediate();
    return true;
}

} // namespace game

template struct engine::Class<game::UIElement_AvatarEntry>;
template struct engine::Class<game::UIContent_Popup_ChangeAvatar>;
