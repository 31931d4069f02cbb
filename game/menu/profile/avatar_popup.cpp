/*
 * Lists the avatars of the title data by category, those the player has won before the locked
 * ones, and passes a chosen id on to whoever listens to the popup. The rows are made once per
 * appearance, so an avatar won while the popup is open moves forward at the next opening. A click
 * travels from the entry through its event to the popup's Choose, which raises the popup's own
 * event; closing the popup and changing the current avatar are left to the listener. When the
 * popup goes, the won avatars are written to the account's seen list, which decides about the
 * marks for new ones.
 */
#include "game/menu/profile/avatar_popup.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/menu/base/avatar.h"
#include "game/menu/base/hear.h"
#include "game/meta/store/reward_display.h"
#include "game/player/account_preferences.h"
#include "game/titledata/profile/progress.h"
#include "game/userdata/profile/player.h"

#include <algorithm>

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
        // An entry that was never set stays silent. The listener gets a copy of the id, so it may
        // set this entry anew while it still reads what it was given.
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
    // Locked comes first: an avatar that is not unlocked shows as locked even if it is the current
    // one.
    Bind(m_Switch, "default", !bUnlocked ? "locked" : m_Id == avatars.current ? "current" : "unlocked");
    // For example, A and B are won and no seen list exists: neither is marked. Closing the popup
    // puts both on the list, so C, won later, is the one that gets the mark.
    BindActive(m_NewMark, bUnlocked && AccountPreferences::Has(c_Seen) && !AccountPreferences::IsMarked(c_Seen, m_Id));
}

// --- a row

void UIElement_AvatarRow::Visit(Fields& v) {
    v("group", m_Group);
    v("entries", m_Entries);
}
// Three ids in a row of eight entries fill the first three and hide the other five. Ids beyond the
// last entry are dropped without a word, so the row needs at least as many entries as c_PerRow in
// MakeRows.
void UIElement_AvatarRow::Set(const std::string& i_Group, const std::vector<std::string>& i_AvatarIds) {
    Bind(m_Group, i_Group);
    for (size_t i = 0; i < m_Entries.size(); ++i) {
        BindActive(m_Entries[i], i < i_AvatarIds.size());
        if (m_Entries[i] && i < i_AvatarIds.size()) m_Entries[i]->Set(i_AvatarIds[i]);
    }
}

// --- the popup

void UIContent_Popup_ChangeAvatar::Visit(Fields& v) {
    UIContent_Popup::Visit(v);
    v("list", m_List);
    v("closeButton", m_CloseButton);
}
std::vector<UIContent_Popup_ChangeAvatar::Row> UIContent_Popup_ChangeAvatar::MakeRows() {
    constexpr size_t c_PerRow = 8;
    const PTD_Avatars& all = *GamePlayFab::Get<PTD_Avatars>();
    const PUD_Avatars& own = *GamePlayFab::Get<PUD_Avatars>();
    std::vector<Row> rows;
    for (const std::string& category : all.GetCategories()) {
        std::vector<std::string> ids;
        for (const auto& avatar : all.GetAvatars(category)) ids.push_back(avatar->id);
        // Stable, so the won and the locked avatars each keep the order of the title data.
        std::ranges::stable_partition(ids, [&](const std::string& i_Id) { return own.IsUnlocked(i_Id); });
        // A category of 19 gives rows of 8, 8 and 3, starting at 0, 8 and 16, and the first alone
        // bears the name. A category without avatars gives no row, and so no name either.
        for (size_t i = 0; i < ids.size(); i += c_PerRow)
            rows.push_back({i == 0 ? QLocalization::Get("avatars_" + ToLower(category) + "_category") : "",
                            {ids.begin() + i, ids.begin() + std::min(i + c_PerRow, ids.size())}});
    }
    return rows;
}
void UIContent_Popup_ChangeAvatar::ContentWillAppear() {
    UIContent_Popup::ContentWillAppear();
    SetBackgroundClickable(true, [this] { HideImmediate(); });
    if (!m_List) return;
    const std::vector<Row> rows = MakeRows();
    // The callback owns a copy of the rows, as the local ones end with this method.
    m_List->Fill<UIElement_AvatarRow>(int(rows.size()), [this, rows](UIElement_AvatarRow& row, int i) {
        row.Set(rows[size_t(i)].group, rows[size_t(i)].avatarIds);
        for (const auto& entry : row.entries())
            if (entry)
                Hear(&UIElement_AvatarEntry::onSelectedEvent, *entry, this, &UIContent_Popup_ChangeAvatar::Choose);
    });
    m_List->Show(0);
}
void UIContent_Popup_ChangeAvatar::ContentDidAppear() {
    UIContent_Popup::ContentDidAppear();
    m_WhileShown.To(m_CloseButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
}
void UIContent_Popup_ChangeAvatar::ContentDidDisappear() {
    UIContent_Popup::ContentDidDisappear();
    // Marking waits until the popup is gone, so the new marks stay visible during the visit. It
    // takes in all that is unlocked, also what the player never scrolled to.
    for (const std::string& avatar : GamePlayFab::Get<PUD_Avatars>()->unlocked)
        AccountPreferences::Mark(c_Seen, avatar);
}
bool UIContent_Popup_ChangeAvatar::ContentBackNavigation() {
    HideImmediate();
    return true;
}

} // namespace game

template struct engine::Class<game::UIElement_AvatarEntry>;
template struct engine::Class<game::UIElement_AvatarRow>;
template struct engine::Class<game::UIContent_Popup_ChangeAvatar>;
