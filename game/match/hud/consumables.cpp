#include "game/match/hud/consumables.h"

#include "game/titledata/hangar/equipment.h"

namespace game {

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
    for (const ConsumableKind& kind : ConsumableKind::All()) {
        const bool bPossible = kind.type == ConsumableType::Wep               ? abilities.bWep
                               : kind.type == ConsumableType::EvasiveManeuver ? abilities.bEvasiveManeuver
                                                                              : true;
        count.possible += bPossible;
        count.active += bPossible && i_Pilot.consumables[kind.type];
    }
    return count;
}

} // namespace game
