/*
 * Adds up lives, slots and armour over the hangars of one team, or of all the others, with one
 * loop for both questions.
 */
#include "game/match/rules/team_strength.h"

#include "game/titledata/hangar/equipment.h"

namespace game {

TeamStrength TeamStrength::Sum(const TeamManager& i_Teams, int i_Team, bool i_bOwn) {
    TeamStrength strength;
    for (int t = 0; t < i_Teams.teamCount(); ++t) {
        const Team& team = *i_Teams.GetTeamByIndex(t);
        for (int c = 0; c < team.competitorCount() && (t == i_Team) == i_bOwn; ++c) {
            for (const InGameAircraft& aircraft : team.GetCompetitorByIndex(c)->data.hangar.aircrafts) {
                // An armour without an entry adds no hit points, but its aircraft still counts.
                // Survivability is added once a slot, not once a life.
                auto armor =
                    GamePlayFab::Get<PTD_ArmorsMatch>()->GetByIdAndLevel(aircraft.armor.id, aircraft.armor.level);
                strength.aircrafts += aircraft.availability;
                strength.hangarSlots += 1;
                strength.hp += armor ? float(armor->survivability) : 0;
            }
        }
    }
    return strength;
}

} // namespace game
