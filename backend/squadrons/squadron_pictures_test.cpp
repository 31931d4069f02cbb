// The pages of squadrons as players see them after some days, in out/gallery/squadrons: look there after a change.
#include "backend/gallery.h"
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/services/device.h"
#include "engine/text/log.h"
#include "engine/ui/controls.h"
#include "framework/backend/data_cache.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/tooltip.h"
#include "game/common/game_time.h"
#include "game/menu/squadrons/chat_screen.h"
#include "game/menu/squadrons/chest_screen.h"
#include "game/menu/squadrons/edit_screen.h"
#include "game/menu/squadrons/formation_screen.h"
#include "game/menu/squadrons/info_screen.h"
#include "game/menu/squadrons/lobby_hangar_popup.h"
#include "game/menu/squadrons/lobby_screen.h"
#include "game/menu/squadrons/requests_screen.h"
#include "game/menu/squadrons/search_screen.h"
#include "game/menu/squadrons/war_end_popup.h"
#include "game/menu/squadrons/war_popups.h"
#include "game/menu/squadrons/war_screen.h"
#include "game/menu/squadrons/war_season_popup.h"
#include "game/player/account_preferences.h"
#include "game/titledata/profile/progress.h"
#include "game/titledata/server_settings.h"
#include "game/titledata/squadrons/lobby.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// Draws the squadron pages into picture files for somebody to look at; the pictures are not
// compared with anything. One simulated player with a backend in memory supplies real answers, and
// what he alone cannot bring about, such as other people, is put straight into the local squadron.
class GalleryOfSquadrons : public testing::Test {
protected:
    // The order matters. Preferences are emptied before anything can read them, the date is set
    // before the login, and window, texts, screens and clock are ready before a test loads a page.
    // The fixed date keeps ages and countdowns from depending on the day of the run.
    GalleryOfSquadrons() {
        Preferences::DeleteAll();
        player.now = DateTime(2027, 3, 3, 12, 0, 0, 0, DateTime::Kind::Utc);
        player.Login("device");
        ApplicationContext::userMain()->InitUserId(player.Do("InitPlayer")->operator[]("MarrowbyUserId").AsInt64());
        DrawnTests::OpenWindow();
        QLocalization::InitializeMain();
        UIManager::InitializeMain(&settings);
        GameTime::InitializeMain(&clock);
        SetClock();
        OpenSquadrons();
    }
    // Tests mark information popups as already opened; that must not stay behind for others.
    ~GalleryOfSquadrons() override { Preferences::DeleteAll(); }
    static void OpenSquadrons() { // which a beginner sees locked
        using Conditions = PTD_FeaturesFlags::Conditions::value_type;
        // Replaces the conditions by empty ones in the title data now loaded. Loading title data
        // again undoes this, so AWar calls it once more after doing so.
        GamePlayFab::Get<PTD_FeaturesFlags>()->Patch("Squadrons", Conditions(), Conditions());
    }
    // The game's clock is moved by the distance between the real time and the player's. Call it
    // again after changing player.now, or the pages count from the old moment.
    void SetClock() { GameTime::EnableOverrideMain((player.now - DateTime::UtcNow()).totalMilliseconds()); }
    // Loads a page, lets i_Fill give it its content, and takes two pictures of it, 1600 and 1200
    // wide at a height of 900. The content is filled in once, so both show the same. The second
    // file ends in "_narrow".
    template <class T, class F>
    void Save(const std::string& i_Name, F i_Fill) {
        T* screen = Gallery::Load<T>();
        ASSERT_TRUE(screen);
        i_Fill(*screen);
        for (const auto& [width, shape] : {std::pair(1600, ""), std::pair(1200, "_narrow")}) {
            Window::SetSize(width, 900);
            // The new size gets time to take effect before the page is shown, and the page gets
            // some more before its picture is taken.
            player.Run(2);
            screen->ShowImmediate();
            player.Run(6);
            Gallery::Save("squadrons/" + i_Name + shape, screen);
            screen->HideImmediate();
            player.Run(20); // what lay behind a popup is sharp again
        }
    }
    // Calls the backend and builds the typed result. Both steps are dereferenced without a test,
    // so use it for calls that are sure to be answered.
    template <class T>
    T Get(const char* i_Function, const Json& i_Parameters = Json::Object()) {
        return *CloudScriptResult::Build<T>(*player.Do(i_Function, i_Parameters));
    }
    LogCapture silence;
    // The managers get the addresses of these two, so they are members and not locals of the
    // constructor.
    UIManagerSettings settings;
    GameTimeSettings clock;
    // The database lives in memory, so each test begins with an empty one.
    SimulatedPlayer player{std::make_shared<EmbeddedBackend>(":memory:", "content/documents", "content/hosting")};
};

TEST_F(GalleryOfSquadrons, EveryPage) {
    SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    AccountPreferences::SetInt("SquadronsSearch_InfoPopupAlreadyOpened", 1); // it would lie over the page
    // The question with its defaults, as the search page would put it before anything is typed.
    const Json best = UIContent_Squadrons_Search::Question{}.ToParameters();
    // Search and creation come first, while the player still has no squadron.
    Save<UIContent_Squadrons_Search>(
        "search", [&](auto& s) { s.SetSquadrons(Get<SearchSquadronResult>("SearchSquadrons", best).squadrons); });
    Save<UIContent_Squadrons_Create>("create", [](auto& s) { s.SetCreation(); });

    SquadronConfig config{.badgeId = "propeller_red",
                          .name = "Red Kites",
                          .description =
                              "We fly in the evening, help who is new, and never leave anybody alone "
                              "behind the lines. Tea at five.",
                          .countryCode = "GB"};
    Get<EditSquadronResult>("CreateSquadron", config.ToParameters());
    // One match on the first day and six after three and a half days, won and lost by turns as far
    // as the argument goes: false, true, false and so on. So the pages have some history to show.
    player.Fly(true);
    player.now = player.now.AddSeconds(3.5 * 86400);
    for (int i = 0; i < 6; ++i) player.Fly(i % 2);
    config.type = SquadronAccessType::Closed; // pilots have come meanwhile
    player.Do("ChangeCurrentSquadron", config.ToParameters());
    // The days have moved on, so the game's clock has to follow before ages are drawn.
    SetClock();
    // Two hundred wide letters without a space: the line has to break inside a word.
    const std::string wide(200, 'W');
    // The first text looks like a colour tag and a placeholder and should appear as it was typed.
    // The last one mixes letters outside ASCII with English.
    for (const std::string& text :
         {std::string("[FF0000]{0} is no red"), wide, std::string("\xD8\xB3\xD9\x84\xD8\xA7\xD9\x85 and hello")}) {
        player.Do("SendCurrentSquadronChatMessage", Json::Object({{"message", text}}));
    }
    SquadronInfo info = *Get<SquadronResult>("GetCurrentFullSquadronInfo").squadronInfo;
    // Nobody really asks to come in here, so two requests are made up in the local copy: one from
    // 90 minutes ago with a country, one from just now with a long name and no country.
    info.joinRequests = {{{.playerId = 77, .playerName = "Nightingale", .countryCode = "GB", .trophies = 312},
                          player.now.AddSeconds(-5400)},
                         {{.playerId = 78, .playerName = "A-very-long-name", .trophies = 1312}, player.now}};
    squadron.UpdateInfo(info);
    squadron.Take(Get<GetSquadronChatResult>("GetCurrentSquadronChat"));
    // Given again after the chat, so that the info with the made-up requests is the last thing set
    // before the pages are drawn.
    squadron.UpdateInfo(info);

    // The fillers do nothing where a page finds its content in the local squadron.
    Save<UIContent_Squadrons_Chat>("chat", [](auto&) {});
    Save<UIContent_Squadrons_Info>("info", [](auto& s) { s.SetMine(); });
    Save<UIContent_Squadrons_Chest>("chest", [](auto&) {});
    Save<UIContent_Squadrons_Requests>("requests", [](auto&) {});
    // The same content under another id, so that it can stand for a squadron that is not the
    // player's own.
    SquadronInfo other = info;
    other.basicInfo->id = 5;
    Save<UIContent_Squadrons_Info>("other", [&](auto& s) { s.SetOther(other); });
}

TEST_F(GalleryOfSquadrons, AWar) {
    const SquadronConfig config{.badgeId = "propeller_red", .name = "Red Kites", .countryCode = "GB"};
    Get<EditSquadronResult>("CreateSquadron", config.ToParameters());
    // Time for pilots to join and for a war to be under way; the assertion below ends the test if
    // there is none.
    player.now = player.now.AddSeconds(3.2 * 86400);
    // Of seven matches, numbers 0, 3 and 6 are flown with false and the other four with true.
    for (int i = 0; i < 7; ++i) player.Fly(i % 3 != 0);
    SetClock();
    player.Do("Activities.refresh");
    // The refresh comes first, then the title data is read anew, then the lock is taken off again,
    // and then the player's data is loaded. The squadron is updated last.
    player.LoadTitleData();
    OpenSquadrons();
    player.Load();
    ApplicationContext::userMain()->squadron().UpdateInfo(
        *Get<SquadronResult>("GetCurrentFullSquadronInfo").squadronInfo);
    const auto war = SquadronWarsUtility::GetWar();
    ASSERT_TRUE(war);
    // Fetched once and kept, so the page can be drawn first without a ranking and then with one.
    const auto heroes =
        Get<GetSquadronWarLeaderboardResult>("MilestoneEvents.getHeroRanking", Json::Object({{"eventId", war->id}}));
    AccountPreferences::SetInt("SquadronWar_InfoPopupAlreadyOpened", 1); // it would lie over the page
    // What a player sees when he opens the page and the ranking does not arrive.
    Save<UIContent_SquadronWar>("war_without_answer", [](auto& s) {
        s.BeginVisit();
        s.TellNoRanking();
    });
    Save<UIContent_SquadronWar>("war", [&](auto& s) { s.SetRanking(heroes); });
    Save<UIContent_SquadronWar_ExplanationPopup>("war_explained", [](auto&) {});
    Save<UIContent_SquadronWar_Targets_RewardsPopup>("war_rewards", [&](auto&) {
        UIContent_SquadronWar_Targets_RewardsPopup::Tell(*SquadronWarsUtility::GetRules(war->id), 50);
    });
    Save<UIContent_Squadrons_Ladder>("ladder", [](auto&) {});
    Save<UIContent_Squadrons_Chat>("war_chat", [](auto&) {});
    // A telling is a routine and needs a component to run on.
    auto* host = SceneObject::Make("Host")->AddComponent<Component>();
    PUD_SquadronWarSeason season{.id = "ladder_16", .divisionId = "field"};
    // Starts a telling, takes its picture while it is still open, and clears up for the next one.
    // The routine is stopped before the popups are dismissed. Both kinds are dismissed, as the
    // helper does not know which one was told.
    auto tell = [&](const char* i_Name, Routine i_Telling) {
        RoutineHandle telling = host->StartRoutine(std::move(i_Telling));
        player.Run(6);
        Gallery::Save(std::string("squadrons/") + i_Name, FindComponent<UIContent_EventPopup>());
        telling.Stop();
        UIContent_Squadrons_WarSeason::Dismiss();
        UIContent_SquadronWar_End::Dismiss();
        player.Run(2);
    };
    Gallery::Load<UIContent_Squadrons_WarSeason>();
    using News = UIContent_Squadrons_WarSeason;
    // Each telling gets a copy of the season, so the changes below do not reach an earlier one.
    tell("season_begins", News::TellBeginning(std::make_shared<PUD_SquadronWarSeason>(season)));
    // Second place moves the squadron up from "field" to "coast", with two rewards.
    season.end = {.movement = PUD_SquadronWarSeason::End::Movement::Promote,
                  .previousDivisionId = "field",
                  .currentDivisionId = "coast",
                  .squadronPlace = 2,
                  .grantedRewards = {Reward(Currency::Gold, 25), Reward(Currency::Silver, 1200)}};
    tell("season_ends", News::TellEnd(std::make_shared<PUD_SquadronWarSeason>(season)));
    // The same end for a player who gets nothing: he has 20 points and lacks 30 more.
    season.end->grantedRewards.clear();
    season.end->ownPoints = 20;
    season.end->missingPoints = 30;
    tell("season_ends_without", News::TellEnd(std::make_shared<PUD_SquadronWarSeason>(season)));
    // A copy, so that ending it leaves the war in the player's data untouched.
    auto over = std::make_shared<PUD_MilestoneEvent>(*war);
    over->bEnded = true;
    over->finalLeaderboardPlace = 12;
    tell("war_ends_without", UIContent_SquadronWar_End::Tell(over));
    // This object is shared between both tellings, so the one without rewards has to come first.
    over->granted = {Reward(Currency::Gold, 25), Reward(Currency::Silver, 1200)};
    tell("war_ends", UIContent_SquadronWar_End::Tell(over));
}

// On a host, where others are people.
TEST_F(GalleryOfSquadrons, TwoOnTheirWay) {
    const SquadronConfig config{.badgeId = "propeller_red", .name = "Red Kites", .countryCode = "GB"};
    SquadronInfo info = *Get<EditSquadronResult>("CreateSquadron", config.ToParameters()).squadronInfo;
    // Adds a person to the local list of members. The backend does not know him, so the info must
    // not be fetched again during this test.
    auto add = [&](int64_t i_Id, const char* i_Name, int i_SecondsAgo) {
        info.members->push_back({{.playerId = i_Id,
                                  .playerName = i_Name,
                                  .countryCode = "DE",
                                  .trophies = 312,
                                  .lastActivity = player.now.AddSeconds(-i_SecondsAgo)},
                                 SquadronRole::Pilot});
    };
    // Three ages of last activity: ten seconds, a little over an hour, and more than ten days.
    add(700, "Nightingale", 10);
    add(701, "Karla", 4000);
    add(702, "A-very-long-name-of-one", 900'000);
    // The player is in GB and the last member in AU, while the two between stay in DE. The page
    // with a distance limit further down needs such a contrast.
    info.members->front().player.countryCode = "GB";
    info.members->back().player.countryCode = "AU";
    SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    squadron.UpdateInfo(info);
    const int64_t me = ApplicationContext::userMain()->userId();
    using Status = SquadronLobbyPlayerState::Status;
    const SquadronLobbyData data{1, "gm_koth", player.now};
    const std::string version = Device::applicationVersion();
    // Two invitations for the same mode. The first carries this game's version and data version;
    // the second comes from version 0.1 and gives no data version, so the page has one that does
    // not fit.
    squadron.UpdateInvitations({{.lobbyId = "a",
                                 .lobbyData = data,
                                 .hostPlayerId = 701,
                                 .dateTime = player.now.AddSeconds(-200),
                                 .appVersion = version,
                                 .tdVersion = GamePlayFab::Get<PTD_ServerConfigs>()->Version},
                                {.lobbyId = "b", .lobbyData = data, .hostPlayerId = 702, .appVersion = "0.1"}});
    using Kind = SquadronChatMessageType;
    // Made up as a whole instead of fetched, because its speakers exist in this test alone.
    SquadronChat chat{.members = *info.members};
    chat.messages = {{1, Kind::PlayerMessage, player.now.AddSeconds(-9000), 700, {}, "Anybody there?"},
                     {2, Kind::JoinNotification, player.now.AddSeconds(-7000), 0, {700}}};
    // The host's id serves as the id of the message too. 701 and 702 differ from each other and
    // from 1 and 2 above.
    for (const auto& [lobby, host] : {std::pair("a", 701), std::pair("b", 702)})
        chat.messages.push_back({.id = host,
                                 .type = Kind::InviteAllNotification,
                                 .timestamp = player.now.AddSeconds(-45 * 60),
                                 .playerId = host,
                                 .lobbyId = lobby});
    GetSquadronChatResult heard;
    heard.revision = 1'000'000;
    heard.chat = chat;
    squadron.Take(heard);
    Save<UIContent_Squadrons_Chat>("lobby_chat", [](auto&) {});
    Save<UIContent_Squadrons_Lobby>("lobby_invitations", [](auto&) {});
    // A lobby without a guest: the player hosts and is ready, and 701 is invited. Later pages
    // change this one object; a change reaches them when UpdateLobby is called.
    SquadronLobbyInfo lobby{.id = "own", .data = data};
    lobby.host = {me, Status::Ready};
    lobby.invitedPlayers = {701};
    squadron.UpdateLobby(lobby);
    const Json limits = Json::Object({{"playerDistanceKmThreshold", 5000}});
    // Puts a limit of 5000 km between players into the title data for one page. Loading the title
    // data again afterwards removes it, so the same lobby can be drawn without a limit.
    CurrentTitleData()->ParseTitleData({{PTD_PlayWithSquadronConfig::c_Key, limits}});
    Save<UIContent_Squadrons_Lobby>("lobby_far", [](auto&) {});
    player.LoadTitleData();
    Save<UIContent_Squadrons_Lobby>("lobby_empty", [](auto&) {});
    Save<UIContent_Popup_SquadronLobby_ReadjustHangar>("lobby_hangar", [](auto& s) {
        s.Init("Other aircraft?",
               "Karla is flying Dogfight, tier III. These aircraft of yours would fit better: Fulmar Mk II, I-16.",
               "Take these", "", "Keep mine", {}, {}, {}, true);
        s.SetAircraft({"fumk2", "i16t24", "p51d"});
    });
    // Nightingale has taken the seat but is not ready, and has sent a message. The third value
    // differs from the later page, where she is simply ready.
    lobby.guest = {700, Status::NotReady, true};
    lobby.guestMessage = LobbyMessageData{"thanks", player.now, player.now};
    squadron.UpdateLobby(lobby);
    Save<UIContent_Squadrons_Lobby>("lobby_again", [](auto&) {});
    Save<UIContent_SummaryFormation>("formation", [](auto& s) {
        s.SetData({{{.name = "Merlin", .aircraftId = "fumk2"}, {.name = "Nightingale", .aircraftId = "i16t24"}}});
        s.SetOther(UIContent_SummaryFormation::Other::Waits);
    });
    // A fresh value for the guest, so the third one falls back to its default. The message stays
    // in the lobby.
    lobby.guest = {700, Status::Ready};
    squadron.UpdateLobby(lobby);
    Save<UIContent_Squadrons_Lobby>("lobby_host", [](auto&) {});
    // Not done with Save, as a button has to be pressed between showing the page and taking its
    // picture.
    auto* screen = Gallery::Load<UIContent_Squadrons_Lobby>();
    screen->ShowImmediate();
    player.Run(6);
    // The button is found by the name of its object. If it were renamed nothing would be pressed,
    // and the tooltip expected below would be missing.
    for (PushButton* button : screen->GetComponentsInChildren<PushButton>())
        if (button->object().name() == "ModeInfo") button->OnClick();
    player.Run(30);
    Gallery::Save("squadrons/lobby_mode_info", screen);
    EXPECT_TRUE(FindComponent<UIElement_Tooltip>()) << "who has chosen the mode";
    // The tooltip is closed before its page, so that it does not lie over the next picture.
    TooltipUtility::HideTooltip();
    screen->HideImmediate();
    player.Run(2);
    // The same two change seats: Nightingale is now the host, and the player is a guest who has
    // not said that he is ready.
    std::swap(lobby.host, lobby.guest);
    lobby.guest->status = Status::NotReady;
    squadron.UpdateLobby(lobby);
    Save<UIContent_Squadrons_Lobby>("lobby_guest", [](auto&) {});
    // Empties the lobby in the user's data, which is reached through the application and not
    // through this fixture.
    squadron.UpdateLobby({});
}

} // namespace
} // namespace backend
