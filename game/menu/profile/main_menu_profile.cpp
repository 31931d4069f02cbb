/*
 * Moves the player between his own pages, each a state of one machine, and from his main page to
 * the choice of his aces. The states share the machine: they reach it through feature() to change
 * tabs, and the first ace to arrange is left there before its state is pushed. Each of the two
 * states here listens to its screen from entering to leaving and hides it on the way out. Changes
 * to the avatar, the aces and the visibility go out through BeNotificationUtility, and only where
 * something differs from what the player has.
 */
#include "game/menu/profile/main_menu_profile.h"

#include "engine/files/files.h"
#include "engine/render/window.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/common_popups.h"
#include "game/common/analytics.h"
#include "game/menu/aircraft/hangar_setup_screen.h"
#include "game/menu/base/change_name_popup.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/profile/avatar_popup.h"
#include "game/menu/profile/picture_folder.h"
#include "game/menu/profile/post_states.h"
#include "game/menu/profile/profile_screen.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/notifications.h"
#include "game/player/statistics.h"
#include "game/startup/restarter.h"
#include "game/userdata/profile/aces.h"
#include "game/userdata/profile/player.h"

namespace game {

const char* MainMenu_PlayerProfile::StateOf(ProfilePage::Tab i_Tab) {
    // The tab's number is the index, so the names must stand in the order of ProfilePage::Tab. If
    // c_Tabs grows without a name here, the last place holds null. The aces are missing on purpose
    // of the index: they are a state but no tab.
    constexpr const char* c_States[ProfilePage::c_Tabs] = {s_StateName_Main, s_StateName_Letters, s_StateName_News,
                                                           s_StateName_Talk};
    return c_States[size_t(i_Tab)];
}
void MainMenu_PlayerProfile::OnInitializeState() {
    AddState<PlayerProfile_Main>(s_StateName_Main);
    AddState<Aces_DisplayArrangement>(s_StateName_Aces);
    AddState<Inbox_Inbox>(s_StateName_Letters);
    AddState<Inbox_News>(s_StateName_News);
    AddState<Inbox_VipChat>(s_StateName_Talk);
}
void MainMenu_PlayerProfile::OnEnterState() {
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        bar->SetState({});
        bar->ShowImmediate();
    }
}
void MainMenu_PlayerProfile::OnExitState() {
    ClearStack(); // the next visit begins at the front
    // A tab set by SetFirstTab thus holds for one visit. It must be set before entering, since the
    // starting state is read from it.
    m_FirstTab = ProfilePage::Tab::Profile;
}

// --- who he is

void PlayerProfile_Main::OnEnterState() {
    // A player without a level yet is counted as level 1.
    const int level = std::max(1, ApplicationContext::userMain()->statistics().Level());
    GA::NewDesignEventMain({"MAINMENU", "Profile", std::to_string(level)});
    auto* page = Enter<UIContent_PlayerProfile>();
    // Enter has already sent him back by now, so there is nothing left to undo.
    if (!page) return;
    m_WhileHere.To(page->onChangeNameEvent(), &UIContent_Popup_ChangeName::AskForName);
    m_WhileHere.To(page->onArrangeAcesEvent(), [this](int i_Place) { feature().ArrangeAces(i_Place); });
    m_WhileHere.To(page->onPictureEvent(), this, &PlayerProfile_Main::TakePicture);
    // Without this popup the rest of the page still works; a click on the avatar then does
    // nothing.
    if (auto* avatars = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_ChangeAvatar>()) {
        m_WhileHere.To(page->onChangeAvatarEvent(), [avatars] { avatars->Show(); });
        m_WhileHere.To(avatars->onAvatarSelectedEvent(), [avatars](const std::string& i_Id) {
            avatars->HideImmediate();
            // Choosing the avatar he already has just closes the popup and sends nothing.
            if (i_Id != GamePlayFab::Get<PUD_Avatars>()->current) BeNotificationUtility::AvatarChanged(i_Id);
        });
    }
    page->ShowImmediate();
}
void PlayerProfile_Main::OnExitState() {
    m_WhileHere.Stop();
    m_Picture.Stop();
    Hide<UIContent_Popup_ChangeAvatar>();
    Hide<UIContent_PlayerProfile>();
}

void PlayerProfile_Main::TakePicture() {
    // A second click during a picture is ignored. Two routines would share the handle and the same
    // temporary file, and one could delete it under the other.
    if (!m_Picture.IsRunning()) StartRoutine(SavePicture(), m_Picture);
}
// The picture is taken of the window itself, so the page first drops its buttons and waits for
// frames without them. It goes to a temporary file, and from there PictureFolder copies it to the
// player's folder. The buttons return and the temporary file goes whether or not that worked; the
// message comes last, so it can't be in the picture.
Routine PlayerProfile_Main::SavePicture() {
    auto* page = UIManager::GetContentMain<UIContent_PlayerProfile>(true);
    if (!page) co_return;
    page->SetBare(true);
    for (int i = 0; i < 2; ++i) co_await NextFrame{}; // drawn without its buttons
    const std::string path = Files::Join(Files::cache(), "profile.png");
    // If the window could not be saved, the copy is not tried; either failure leads to the same
    // message.
    const bool bSaved = Window::SavePicture(path) && PictureFolder::Take(path);
    page->SetBare(false);
    Files::Delete(path);
    if (bSaved)
        CommonPopups::ShowInformationPopupProceed(
            QLocalization::Get("profile_picture_saved_title"),
            QLocalization::Format("profile_picture_saved_message", PictureFolder::Get()), {});
    else
        CommonPopups::ShowInformationPopupKeysProceed("profile_picture_failed_title", "profile_picture_failed_message",
                                                      {});
}

// --- his aces

void Aces_DisplayArrangement::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_AircraftSelection>();
    if (!screen) return feature().OpenTab(ProfilePage::Tab::Profile);
    // Held until OnExitState empties it. It comes after the check for the screen, so the way out
    // above never holds a pause.
    m_Pause = RequestsScheduler::PauseMain();
    std::vector<std::string> places;
    for (const PUD_Ace& ace : GamePlayFab::Get<PUD_Aces>()->aces) places.push_back(ace.id);
    screen->SetPurpose(UIContent_AircraftSelection::Purpose::Aces);
    screen->SetPlan(places, feature().firstAce());
    m_WhileHere.To(screen->onBackEvent(), [this] { feature().OpenTab(ProfilePage::Tab::Profile); });
    m_WhileHere.To(screen->onConfirmSelectedEvent(), [this, screen] { Confirm(screen->planned()); });
    screen->ShowImmediate();
}
void Aces_DisplayArrangement::OnExitState() {
    m_WhileHere.Stop();
    m_Pause = {};
    Hide<UIContent_AircraftSelection>();
    // The screen serves the hangar too. Without this it would still be set up for choosing aces
    // when the hangar shows it next.
    if (auto* screen = UIManager::GetContentMain<UIContent_AircraftSelection>(true))
        screen->SetPurpose(UIContent_AircraftSelection::Purpose::Hangar);
}

// Pages begin closed. Whoever has something to show is asked once whether others may see it.
static void AskWhetherOthersMaySee() {
    constexpr const char* c_Asked = "profile_public_asked";
    if (GamePlayFab::Get<PUD_Profile>()->bIsPublic || AccountPreferences::Has(c_Asked)) return;
    // Noted before the popup opens, so the question counts as asked even if the game ends before
    // an answer. A no changes nothing: the page stays closed, and he is not asked again.
    AccountPreferences::SetInt(c_Asked, 1);
    CommonPopups::ShowPopup(
        QLocalization::Get("profile_public_question_title"), QLocalization::Get("profile_public_question_message"),
        QLocalization::Get("profile_public_question_yes"), QLocalization::Get("profile_public_question_no"),
        [] {
            BeNotificationUtility::ProfileVisibilityChanged(true);
            ApplicationUtils::SendChoicesBefore([] {});
        },
        {});
}
// Compares place by place and sends only what differs. With A, B, C standing and A, D, C planned,
// one change goes out: place 1 gets D. Swapping A and B sends two, for places 0 and 1. A planned
// place that has no ace now is passed over. The question about visibility follows even when
// nothing was changed.
void Aces_DisplayArrangement::Confirm(const std::vector<std::string>& i_Planned) {
    for (size_t i = 0; i < i_Planned.size(); ++i) {
        const PUD_Ace* now = GamePlayFab::Get<PUD_Aces>()->GetAce(int(i));
        if (now && now->id != i_Planned[i]) BeNotificationUtility::AcesChanged(int32_t(i), i_Planned[i]);
    }
    feature().OpenTab(ProfilePage::Tab::Profile);
    AskWhetherOthersMaySee();
}

static HomeBadge CountPost() {
    return {.toTake = ProfilePage::CountUnread()};
}
// Built at program start, when no player data need be there yet. The badge and the opening are
// therefore given as functions, to be called later.
static const HomeButton s_Profile({.name = "profile",
                                   .icon = "icon pilot",
                                   .place = HomePlace::Elsewhere,
                                   .features = {Feature::Profile},
                                   .badge = &CountPost,
                                   .open = [](Menu_MainMenu& io_Menu) { io_Menu.Open<MainMenu_PlayerProfile>(); }});

} // namespace game

template struct engine::Class<game::MainMenu_PlayerProfile>;
template struct engine::Class<game::PlayerProfile_Main>;
template struct engine::Class<game::Aces_DisplayArrangement>;
