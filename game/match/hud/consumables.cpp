#include "game/match/hud/consumables.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/match_extras.h"
#include "game/titledata/match/modifiers.h"

#include <cmath>

namespace game {

std::span<const MatchConsumable> MatchConsumable::All() {
    using Data = CompetitorData;
    static constexpr MatchConsumable all[] = {
        {"icon boost", "wep_active_info", &Data::bWepActive},
        {"icon roll", "em_active_info", &Data::bEvasiveManeuverActive},
        {"icon shield", "shield_active_info", &Data::bShieldActive},
        {"icon plane", "turbo_active_info", &Data::bTurboActive},
        {"icon next", "dexterity_active_info", &Data::bDexterityActive},
        {"icon gun", "ammo_active_info", &Data::bAmmoActive},
    };
    return all;
}
template <class Config>
static float MeanEffect() { // of the modifiers that it gives
    float sum = 0;
    int count = 0;
    for (const std::string& id : GamePlayFab::Get<Config>()->modifierIds) {
        const auto modifier = GamePlayFab::Get<PTD_Modifiers>()->GetEntryById(id);
        if (!modifier) continue;
        sum += modifier->amount;
        ++count;
    }
    return count > 0 ? sum / float(count) : 0;
}
std::string MatchConsumable::Describe() const {
    const float effect = active == &CompetitorData::bShieldActive      ? MeanEffect<PTD_ShieldConfig>()
                         : active == &CompetitorData::bTurboActive     ? MeanEffect<PTD_TurboConfig>()
                         : active == &CompetitorData::bDexterityActive ? MeanEffect<PTD_DexterityConfig>()
                         : active == &CompetitorData::bAmmoActive      ? MeanEffect<PTD_AmmoConfig>()
                                                                       : 0;
    return SafeFormat(QLocalization::Get(std::string(textKey)), int(std::nearbyint(effect * 100)));
}

AircraftAbilities AircraftAbilities::Of(const InGameAircraft& i_Aircraft) {
    const auto engine =
        GamePlayFab::Get<PTD_EnginesMatch>()->GetByIdAndLevel(i_Aircraft.engine.id, i_Aircraft.engine.level);
    const auto fuselage =
        GamePlayFab::Get<PTD_FuselagesMatch>()->GetByIdAndLevel(i_Aircraft.fuselage.id, i_Aircraft.fuselage.level);
    return {engine && engine->IsWepEnabled(), fuselage && fuselage->IsEvasiveManeuverEnabled()};
}
ConsumableCount ConsumableCount::Of(const CompetitorData& i_Pilot, const InGameAircraft& i_Aircraft) {
    const AircraftAbilities abilities = AircraftAbilities::Of(i_Aircraft);
    ConsumableCount count;
    for (const MatchConsumable& consumable : MatchConsumable::All()) {
        const bool bPossible = consumable.active == &CompetitorData::bWepActive ? abilities.bWep
                               : consumable.active == &CompetitorData::bEvasiveManeuverActive
                                   ? abilities.bEvasiveManeuver
                                   : true;
        count.possible += bPossible;
        count.active += bPossible && i_Pilot.*consumable.active;
    }
    return count;
}

} // namespace game
