// This prompt asks a player who has come some way on a host, and is known to this machine alone, to let another one
// know him, too. After a victory: bad news would not be heard.
#include "engine/services/host_players.h"
#include "game/app/common_popups.h"
#include "game/common/documents.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/unasked.h"
#include "game/menu/settings/account_links.h"
#include "game/menu/settings/main_menu_screens.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/titledata/profile/account.h"

namespace game {

static constexpr const char *c_AtLevel = "link_account_popup_shown_at_level",
                            *c_After = "link_account_popup_shown_timestamp";

static int32_t Level() {
    return ApplicationContext::userMain()->statistics().Level();
}
static bool IsDue() {
    if (!engine::HostPlayers::IsAtHost() || AccountLinks::CountOtherMachines() > 0) return false;
    const auto latest = ResultsUtility::GetLatestRedeem();
    return latest && latest->bIsWin && latest->redeemTS > AccountPreferences::GetInt(c_After) &&
           GamePlayFab::Get<PTD_LinkAccountRequestConfig>()->IsDue(Level(),
                                                                   int32_t(AccountPreferences::GetInt(c_AtLevel)));
}
static Routine AskToLink(Menu_MainMenu& io_Menu) {
    const auto latest = ResultsUtility::GetLatestRedeem();
    AccountPreferences::SetInt(c_AtLevel, Level());
    AccountPreferences::SetInt(c_After, latest ? latest->redeemTS : 0);
    engine::Answer<bool> answer;
    CommonPopups::ShowLinkAccountPopup(
        "link_account_popup_title", "link_account_popup_message", "link_account_popup_proceed",
        "link_account_popup_cancel", [answer] { answer(true); }, [answer] { answer(false); });
    co_await answer;
    if (!answer.value()) co_return;
    io_Menu.GetFeature<MainMenu_Settings>().AskForAccount();
    io_Menu.Open<MainMenu_Settings>();
}
static const OpensByItself s_Prompt({.what = Unasked::AccountPrompt, .bWaits = &IsDue, .show = &AskToLink});

} // namespace game
