// The rows of the account page about the ways into the account. At home nobody else could use them, and there are none.
#include "engine/services/host_players.h"
#include "framework/runtime/coroutine_jobs.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/menu/settings/account_links.h"
#include "game/menu/settings/setting.h"
#include "game/startup/kept_sign_in.h"
#include "game/startup/player_switch.h"

namespace game {

using engine::HostPlayers;
static std::string Words(const char* i_Key) {
    return QLocalization::Get(i_Key);
}

// Started once more, the one before it would still wait for its popup.
static void Begin(Routine i_Routine) {
    // One job for all rows: whoever starts linking a network also ends a code entry that is still
    // waiting, and the other way round.
    static CoroutineJob::Ptr s_Job;
    if (s_Job) s_Job->Kill();
    s_Job = CoroutineJob::Start(std::move(i_Routine));
}

// --- machines

static const SettingsRow s_Code("account",
                                {.name = "device",
                                 .selected = [] { return Words("settings_device_button"); },
                                 .choose = [](const std::string&) { AccountLinks::ShowCode(); },
                                 .isShown = &HostPlayers::IsAtHost},
                                SettingsRow::Machines);
// Shown only while there is something to unlink. The number is read anew each time, so the row can
// go away once the others are unlinked and the rows are told of a change.
static const SettingsRow s_Others(
    "account",
    {.name = "other_devices",
     .selected = [] { return Words("settings_other_devices_button"); },
     .choose = [](const std::string&) { AccountLinks::AskToUnlinkOtherMachines(); },
     .isShown = [] { return HostPlayers::IsAtHost() && AccountLinks::CountOtherMachines() > 0; },
     .label = [] { return QLocalization::Format("settings_other_devices", AccountLinks::CountOtherMachines()); }},
    SettingsRow::Machines + 1);
// EnterCode is a routine and needs Begin to run it. The two rows above call plain functions that
// return at once and go on in callbacks.
static const SettingsRow s_EnterCode("account",
                                     {.name = "device_code",
                                      .selected = [] { return Words("settings_device_code_button"); },
                                      .choose = [](const std::string&) { Begin(AccountLinks::EnterCode()); },
                                      .isShown = &HostPlayers::IsAtHost,
                                      .label = [] { return Words("device_code_enter_title"); }},
                                     SettingsRow::Machines + 2);

// Who has a name has played here: a machine that began with a code had nobody before. And one who came twice is no other.
static HostPlayers::Player Former() {
    // The first entry is the measure: whoever bears its name is passed over. Names A, A, none, B
    // give B. With an empty list the loop body never runs, so front() is not called on it.
    for (const HostPlayers::Player& player : HostPlayers::All())
        if (!player.name.empty() && player.name != HostPlayers::All().front().name) return player;
    // The empty id of this player is what hides the row.
    return {};
}
// The player is looked up once and copied into the callback, so that the one he confirms is the
// one named in the text, even if the list has changed while the popup was open.
static void AskForFormerPlayer(const std::string&) {
    const HostPlayers::Player former = Former();
    CommonPopups::ShowPopup(Words("settings_former_player"),
                            QLocalization::Format("settings_former_player_text", former.name),
                            Words("settings_former_player_yes"), Words("popup_ui_generic_cancel"),
                            [former] { PlayerSwitch::GoOnAs(former.id); }, {});
}
// The row stores no player; its name and whether it is shown both come from a new call of
// Former().
static const SettingsRow s_Former("account",
                                  {.name = "former_player",
                                   .selected = [] { return Former().name; },
                                   .choose = &AskForFormerPlayer,
                                   .isShown = [] { return !Former().id.empty(); }},
                                  SettingsRow::Machines + 3);

// --- networks

template <const LoginNetwork& Network>
static std::string State() {
    // An id of x leads to settings_account_x_connected or settings_account_x_not_connected, so
    // both texts must exist for each network that has a row.
    return QLocalization::Get("settings_account_" + std::string(Network.id) +
                              (Network.IsLinked() ? "_connected" : "_not_connected"));
}
template <const LoginNetwork& Network>
static std::string Label() { // "Apple: Ann Example"
    const std::string network = QLocalization::Get("settings_account_" + std::string(Network.id));
    // The kept name is read only while the network is linked; otherwise a name left from earlier
    // could stand beside a network that is not connected.
    const std::string name = Network.IsLinked() ? KeptSignIn::Read(Network).name : "";
    return name.empty() ? network : QLocalization::Format("name_and_value", network, name);
}
// What a click does is decided when it comes, not when the row is made, so the same row links and
// later unlinks. Only the routine that is chosen gets created.
template <const LoginNetwork& Network>
static void Change(const std::string&) {
    Begin(Network.IsLinked() ? AccountLinks::Unlink(Network) : AccountLinks::Link(Network));
}
template <const LoginNetwork& Network>
static bool IsOffered() { // what is linked can always be unlinked
    // An active network that may no longer be linked keeps its row as long as it is linked. One
    // that is not active has none in either case.
    return Network.IsActive() && (Network.mayLink() || Network.IsLinked());
}
// The network is a template argument, so each row gets plain functions that need no captures. The
// values follow the order of the members of Setting: the name, one that stays unset, then
// selected, choose, isShown and label.
template <const LoginNetwork& Network>
static Setting RowOf(const char* i_Name) {
    return {i_Name, nullptr, &State<Network>, &Change<Network>, &IsOffered<Network>, &Label<Network>};
}
// Networks have static storage, as template arguments by reference must. The routines that Change
// starts hold on to such a reference across their waits.
static const SettingsRow s_Apple("account", RowOf<LoginNetwork::c_Apple>("account_apple"), SettingsRow::Networks);
static const SettingsRow s_GooglePlayGames("account",
                                           RowOf<LoginNetwork::c_GooglePlayGames>("account_google_play_games"),
                                           SettingsRow::Networks + 1);
static const SettingsRow s_Facebook("account", RowOf<LoginNetwork::c_Facebook>("account_facebook"),
                                    SettingsRow::Networks + 2);

} // namespace game
