#include "game/menu/matchmaking/luggage.h"

#include "game/app/match_modules.h"
#include "game/menu/matchmaking/latency.h"

namespace game {

Json Luggage::Consumables() {
    const auto* module = ZoGameModulesManager::GetOrAddModuleMain<ConsumablesModule>();
    const ActiveConsumables active = module ? ActiveConsumables(*module) : ActiveConsumables();
    return Json::Object({{"wepActive", active.bWepActive},
                         {"evasiveManeuverActive", active.bEvasiveManeuverActive},
                         {"shieldActive", active.bShieldActive},
                         {"turboActive", active.bTurboActive},
                         {"dexterityActive", active.bDexterityActive},
                         {"ammoActive", active.bAmmoActive}});
}
Json Luggage::Latencies() {
    return GameLiftAdvancedPing::GetLatenciesMain();
}

} // namespace game
