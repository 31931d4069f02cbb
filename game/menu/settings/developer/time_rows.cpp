// The time of --today, and what begins anew with it or by hand.
#include "engine/services/device.h"
#include "framework/backend/server_time.h"
#include "game/app/common_popups.h"
#include "game/common/game_time.h"
#include "game/menu/matchmaking/battle.h"
#include "game/menu/settings/developer/change_value_popup.h"
#include "game/menu/settings/developer/developer_screen.h"
#include "game/meta/profile/news.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"
#include "game/startup/restarter.h"

namespace game::TimeRows {

// Offers rows that turn the clock forward, let single parts of the player's data begin afresh,
// restart the game or delete the player. Each change of the clock ends in Turn, which takes a
// distance in seconds. The fixed steps pass theirs directly, and AskForMoment first works it out
// from a typed date. The rows that turn the clock are shown only if the game was started with
// --today. Follow-up work sits in the callbacks of DeveloperPages::Ask, so that it comes after the
// change it depends on.
static constexpr const char* c_Tab = "developer_time";

// --- the clock

static const SettingsRow s_Now(
    c_Tab,
    DeveloperPages::AtHome({.name = "It is",
                            .selected = [] { return GameTime::utcNowMain().Format("yyyy-MM-dd HH:mm") + " UTC"; }}),
    0);

// What begins with another day is read at the login, so the game starts anew where one has passed.
static void Turn(int64_t i_Seconds) {
    DeveloperPages::Ask("Clock.Debug.turn", Json::Object({{"seconds", i_Seconds}}), [i_Seconds](const Json&) {
        // A day has 24 * 3600 = 86400 seconds. An hour, 3600, stays below that, so the activities
        // are made due and the time is synchronised in the running game, and the page is refreshed
        // once the new time is there. A day or a week restarts instead, and the return skips the
        // rest.
        if (i_Seconds >= 86400) return ApplicationUtils::RestartApp();
        ApplicationContext::userMain()->activities().MakeDue();
        ZoPlayFabTime::SyncTimeMain(&SettingsRow::TellChanged, {});
    });
}
// The distance is a template argument, so the lambda for the button can use it without a capture.
template <int64_t Seconds>
static constexpr Setting TurnRow(const char* i_Name) {
    return {.name = i_Name,
            .selected = [] { return std::string("Turn on"); },
            .choose = [](const std::string&) { Turn(Seconds); },
            .isShown = [] { return Device::HasCommandLine("--today"); }};
}
// Proposes the same time tomorrow. The current time is captured when the popup opens, and the
// distance is counted from it.
static void AskForMoment(const std::string& i_Hint) {
    const DateTime now = GameTime::utcNowMain();
    UIContent_Popup_DebugChangeValue::Ask(
        "It is to be (UTC)", now.AddSeconds(86400).Format("yyyy-MM-dd HH:mm"),
        [now](const std::string& i_Text) {
            DateTime then;
            // The single H lets the hour be typed with one digit, as in the hint below.
            const bool bGood = DateTime::Parse(std::string(Trim(i_Text)), "yyyy-MM-dd H:mm", then);
            // The typed time is taken as UTC, like now. Text that cannot be read counts as 0
            // seconds and so is turned down together with moments that are past. If it is
            // 12:00:20, then 12:01 gives 40 and turns the clock, while 12:00 gives -20 and asks
            // again.
            const double seconds = bGood ? (then.As(DateTime::Kind::Utc) - now).totalSeconds() : 0;
            if (seconds >= 1) return Turn(int64_t(seconds));
            AskForMoment("A later moment, such as 2027-03-20 5:58");
        },
        i_Hint);
}
static const SettingsRow s_Moment(c_Tab,
                                  {.name = "Another moment",
                                   .selected = [] { return std::string("Turn to"); },
                                   .choose = [](const std::string&) { AskForMoment(""); },
                                   .isShown = [] { return Device::HasCommandLine("--today"); }},
                                  4);
static const SettingsRow s_Hour(c_Tab, TurnRow<3600>("An hour further"), 1),
    s_Day(c_Tab, TurnRow<86400>("A day further"), 2), s_Week(c_Tab, TurnRow<7 * 86400>("A week further"), 3);

// --- what begins anew

static std::vector<ButtonDropdownEntry> Renewable() {
    // The ids are the names sent as "document", so they must stay as the receiver knows them,
    // while the second texts are only for display and may be reworded.
    return {{"", "Choose", {}},
            {"MilestoneEvents", "Events", {}},
            {"LeagueSeasons", "Seasons of the leagues", {}},
            {"Trophies", "Trophies", {}},
            {"AccountTrophiesRewards", "Rewards for trophies", {}},
            {"BattlePass", "The pass", {}},
            {"AchievementsV2", "Achievements", {}},
            {"DailyTasks", "Daily tasks", {}},
            {"AircraftTraits", "Traits", {}},
            {"AircraftsSkins", "Paints", {}},
            {"SkillTrees", "Skill trees", {}},
            {"AircraftMasteries", "Rewards of masteries", {}},
            {"TradeShops", "Trade shops", {}},
            {"FameShopHistory", "What fame has bought", {}},
            {"RewardedAdPlacements", "Films that were watched", {}},
            {"RetentionCalendar", "The calendar of presents", {}},
            {"Chests", "Chests", {}},
            {"Inbox", "Letters", {}},
            {"Offers", "Offers", {}}};
}
// The activities are made due only in the reply, since doing so earlier could deal from the old
// document.
static const SettingsRow s_Renew(
    c_Tab,
    DeveloperPages::Choice("Begin afresh with", &Renewable,
                           [](const std::string& i_Key) {
                               // Passes, events and tasks of today are dealt again at once.
                               DeveloperPages::Ask(
                                   "Player.Debug.beginAfresh", Json::Object({{"document", i_Key}}),
                                   [](const Json&) { ApplicationContext::userMain()->activities().MakeDue(); });
                           }),
    10);

// Needs no DeveloperPages::Ask, unlike the row above: NewsfeedUtility is called directly.
static const SettingsRow s_News(c_Tab,
                                DeveloperPages::AtHome({.name = "News",
                                                        .selected = [] { return std::string("Not seen yet"); },
                                                        .choose =
                                                            [](const std::string&) { NewsfeedUtility::ForgetSeen(); }}),
                                11);

static const SettingsRow s_Restart(
    c_Tab,
    DeveloperPages::AtHome({.name = "The game",
                            .selected = [] { return std::string("Restart"); },
                            .choose = [](const std::string&) { ApplicationUtils::RestartApp(); }}),
    12);

static void AskForNewPlayer(const std::string&) {
    CommonPopups::ShowPopup("NEW PLAYER", "This player is deleted at once, with all that he has. Are you sure?", "YES",
                            "NO",
                            [] {
                                // Runs only after YES. Forgetting the first battle and restarting
                                // both wait for the reply, so the game does not start anew while
                                // the deletion is still under way. The restart comes last because
                                // it ends this run.
                                DeveloperPages::Ask("DeleteUser", Json::Object(), [](const Json&) {
                                    ForgetFirstBattle();
                                    ApplicationUtils::RestartApp();
                                });
                            },
                            {});
}
static const SettingsRow s_NewPlayer(c_Tab,
                                     DeveloperPages::AtHome({.name = "The player",
                                                             .selected = [] { return std::string("Delete"); },
                                                             .choose = &AskForNewPlayer}),
                                     13);

} // namespace game::TimeRows
