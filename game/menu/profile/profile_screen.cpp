/*
 * Shows the player's own profile and passes clicks on its buttons on as events. Refresh takes the
 * general description and lays the player's present data over it. The public toggle changes only
 * m_bPublic; TellWhoMaySee compares that with the stored value when the page closes or the game
 * quits, and reports a difference. SetBare takes the tools away for a picture and brings them
 * back.
 */
#include "game/menu/profile/profile_screen.h"

#include "engine/objects/fields.h"
#include "framework/backend/account.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/economy/hangar/power_score.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/profile/profile_widgets.h"
#include "game/meta/profile/profile.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"
#include "game/player/notifications.h"
#include "game/player/squadron_local.h"
#include "game/startup/restarter.h"
#include "game/userdata/profile/player.h"

namespace game {

void UIContent_PlayerProfile::Visit(Fields& v) {
    ProfilePage::Visit(v);
    v("profile", m_Profile);
    v("avatarButton", m_AvatarButton);
    v("nameButton", m_NameButton);
    v("acesButton", m_AcesButton);
    v("pictureButton", m_PictureButton);
    v("publicToggle", m_PublicToggle);
    v("tools", m_Tools);
}

static PlayerInfo Self() {
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    const auto* account = ZoPlayFabManager::instance();
    return {.playerId = user->userId(),
            .playFabPlayerId = user->playerPlayFabId(),
            .playerName = user->PlayerName(),
            .countryCode = account ? account->currentUserCountryCode() : "",
            .avatarId = GamePlayFab::Get<PUD_Avatars>()->current,
            .bIsProfilePublic = GamePlayFab::Get<PUD_Profile>()->bIsPublic};
}
static std::optional<SquadronMinimalInfo> MySquadron() {
    const SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    const auto& basic = squadron.info().basicInfo;
    // An empty result makes the squadron part of the profile show that he has none, or that
    // squadrons are locked.
    if (!basic || !basic->IsValid()) return {};
    return SquadronMinimalInfo{.id = basic->id,
                               .name = basic->name,
                               .countryCode = basic->countryCode,
                               .badgeId = basic->badgeId,
                               .role = squadron.myRole(),
                               .divisionId = basic->divisionId};
}
void UIContent_PlayerProfile::Refresh() {
    GetPublicProfileResult profile = ProfileUtility::Describe();
    // The description comes first, since the player, squadron and power score set below replace
    // what it holds.
    profile.playerInfo = Self();
    profile.squadron = MySquadron();
    const double power = PowerScoreUtility::GetTotalPowerScore(); // as it is now; others read that of the last match
    // The whole list of aircraft scores gives way to one entry with the total.
    profile.powerScore.aircraftScores = {{"", power, power}};
    if (m_Profile) m_Profile->SetData(profile);
    UIBinder::BindActive(m_NameButton, CanChangeName() && !ApplicationContext::userMain()->UserChangedName());
}

void UIContent_PlayerProfile::ContentDidLoad() {
    ProfilePage::ContentDidLoad();
    if (!m_Profile) return;
    // Subscribed once at loading, not per visit. UIElement_Ace offers its add button only if it
    // has a subscriber when its data is set, so this must come before the first Refresh.
    for (const auto& ace : m_Profile->aces())
        if (ace) ace->onAddEvent().Subscribe(this, [this](int i_Place) { m_OnArrangeAcesEvent.Raise(i_Place); });
}
void UIContent_PlayerProfile::ContentWillAppear() {
    // Each visit starts from the stored value, so a page left untouched has nothing to report.
    m_bPublic = GamePlayFab::Get<PUD_Profile>()->bIsPublic;
    if (m_PublicToggle) m_PublicToggle->Set(m_bPublic, false);
    ProfilePage::ContentWillAppear();
}
void UIContent_PlayerProfile::ContentDidAppear() {
    ProfilePage::ContentDidAppear();
    auto pass = [this](const Ref<ZoNGUIButtonHandle>& i_Button, Event<>& io_Event) {
        // The reference outlives this local function, because the events passed in are members of
        // the page.
        m_WhileShown.To(i_Button, &ZoNGUIButtonHandle::onClickEvent, [&io_Event] { io_Event.Raise(); });
    };
    pass(m_AvatarButton, m_OnChangeAvatarEvent);
    pass(m_NameButton, m_OnChangeNameEvent);
    pass(m_PictureButton, m_OnPictureEvent);
    // This button names no place and begins at 0; the add button of an ace raises the same event
    // with its own place.
    m_WhileShown.To(m_AcesButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnArrangeAcesEvent.Raise(0); });
    m_WhileShown.To(m_PublicToggle, &UIElement_Toggle::onChangeEvent,
                    [this](bool i_bPublic) { m_bPublic = i_bPublic; });
    m_WhileShown.To(GamePlayFab::Get<PUD_Profile>()->onChangedEvent(), // he was asked over this page
                    [this](const PublicProfile&, const PublicProfile& i_Now) {
                        // Without this the old choice would be sent back on leaving: the page
                        // holds false, the answer stores true, and TellWhoMaySee would take the
                        // difference for the player's wish.
                        m_bPublic = i_Now.bIsPublic;
                        if (m_PublicToggle) m_PublicToggle->Set(m_bPublic, false);
                    });
    m_WhileShown.To(ApplicationContext::userMain()->onPlayerNameChangedEvent(), [this] { Refresh(); });
}
void UIContent_PlayerProfile::ContentWillDisappear() {
    ProfilePage::ContentWillDisappear();
    // If the page is left while it is bare, its tools must be back for the next visit.
    SetBare(false);
    // Nothing has to wait for the sending, so the action that is handed over is empty.
    if (TellWhoMaySee()) ApplicationUtils::SendChoicesBefore([] {}); // whoever closes his page means now
}
void UIContent_PlayerProfile::OnAppQuit() {
    ProfilePage::OnAppQuit();
    // A page that is no longer visible has told it already in ContentWillDisappear.
    if (currentTargetState() == TargetState::Visible) TellWhoMaySee(); // it lies in a file until the next start
}
bool UIContent_PlayerProfile::TellWhoMaySee() {
    // Only the outcome counts: a toggle switched off and on again equals the stored value and
    // sends nothing.
    if (m_bPublic == GamePlayFab::Get<PUD_Profile>()->bIsPublic) return false;
    BeNotificationUtility::ProfileVisibilityChanged(m_bPublic);
    return true;
}
void UIContent_PlayerProfile::SetBare(bool i_bBare) {
    for (const auto& tool : m_Tools) UIBinder::BindActive(tool, !i_bBare);
    // Comes after the loop, which shows the tools without asking whether they apply; Refresh has
    // the last word on the name button.
    if (!i_bBare) Refresh(); // some of them come and go
}

} // namespace game

template struct engine::Class<game::UIContent_PlayerProfile>;
