// A network can take back that it signs the player in: he may have told it so there, months ago. He hears of it at home, and signs
// in again with the next start, which asks him.
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/menu/base/unasked.h"
#include "game/startup/login_network.h"

namespace game {

static const LoginNetwork* FindRevoked() {
    for (const LoginNetwork* network : LoginNetwork::All())
        if (network->IsLinked() && Services::Get<engine::SignIn>().IsRevoked(network->network)) return network;
    return nullptr;
}
static Routine TellRevoked(Menu_MainMenu&) {
    const LoginNetwork* network = FindRevoked();
    if (!network) co_return;
    network->LogOut(); // what it had kept is worth nothing now
    const engine::Answer<bool> read;
    CommonPopups::ShowInformationPopupProceed(
        QLocalization::Get("account_revoked_title"),
        QLocalization::Format("account_revoked_message",
                              QLocalization::Get("settings_account_" + std::string(network->id))),
        [read] { read(true); });
    co_await read;
}
static const OpensByItself s_Revoked({.what = Unasked::SignInRevoked,
                                      .bWaits = [] { return FindRevoked() != nullptr; },
                                      .show = &TellRevoked});

} // namespace game
