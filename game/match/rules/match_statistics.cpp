/*
 * Keeps the running counts of a match by team, player and aircraft. Setup builds the records from
 * the teams, and Start subscribes the handlers to the combat events. Each handler turns its event
 * into a small change, which Credit applies to the player's counts and to those of the aircraft
 * concerned. Setup has to come before the first event that should count, because Credit creates no
 * records and drops what belongs to an unknown player.
 */
#include "game/match/rules/match_statistics.h"

#include "engine/objects/fields.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/teams.h"
#include "game/titledata/hangar/equipment.h"

#include <algorithm>

namespace game {

void AircraftStats::Visit(Fields& v) {
    v("aircraftId", aircraftId);
    v("counts", counts);
}
void PlayerStats::Visit(Fields& v) {
    v("playerId", playerId);
    v("counts", counts);
    v("aircrafts", aircrafts);
}
void TeamStats::Visit(Fields& v) {
    v("teamName", teamName);
    v("players", players);
}
AircraftStats* PlayerStats::GetAircraft(std::string_view i_AircraftId) {
    for (AircraftStats& aircraft : aircrafts) {
        // An empty id finds no aircraft even if a record has one, so such a credit goes to the
        // player alone.
        if (aircraft.aircraftId == i_AircraftId && !i_AircraftId.empty()) return &aircraft;
    }
    return nullptr;
}
int TeamStats::CountKills() const {
    int kills = 0;
    // Summed from the players' own counts, which also hold kills whose aircraft has no record.
    for (const PlayerStats& player : players) kills += player.counts.destroyedAircrafts;
    return kills;
}
float TeamStats::SumDamageToAircrafts() const {
    float damage = 0;
    for (const PlayerStats& player : players) damage += player.counts.damageDealtToAircrafts;
    return damage;
}

void MatchStatistics::Setup(const TeamManager& i_Teams) {
    // Starts from nothing each time: earlier counts are lost, and pointers from GetTeam or
    // GetPlayer no longer hold.
    m_Teams.clear();
    for (int i = 0; i < i_Teams.teamCount(); ++i) {
        const Team& team = *i_Teams.GetTeamByIndex(i);
        // The reference stays good through the pass, since m_Teams grows again only with the next
        // team; the same goes for the player below.
        TeamStats& stats = m_Teams.emplace_back();
        stats.teamName = team.teamName();
        for (int c = 0; c < team.competitorCount(); ++c) {
            const Competitor& competitor = *team.GetCompetitorByIndex(c);
            PlayerStats& player = stats.players.emplace_back();
            player.playerId = competitor.playerId;
            for (const InGameAircraft& aircraft : competitor.data.hangar.aircrafts) {
                // Slots with the same kind of aircraft share one record: a hangar of fumk2,
                // i16t24, fumk2 gives two.
                if (!player.GetAircraft(aircraft.aircraftId)) player.aircrafts.push_back({aircraft.aircraftId, {}});
            }
        }
    }
}
void MatchStatistics::Start(CombatWatch& i_Combat) {
    i_Combat.aircrafts.onDamagedEvent().Subscribe(this, &MatchStatistics::OnAircraftDamaged);
    i_Combat.aircrafts.onDestroyedEvent().Subscribe(this, &MatchStatistics::OnAircraftDestroyed);
    i_Combat.aircrafts.onArmamentLaunchedEvent().Subscribe(this, &MatchStatistics::OnArmamentLaunched);
    i_Combat.units.onDamagedEvent().Subscribe(this, &MatchStatistics::OnUnitDamaged);
    i_Combat.units.onDestroyedEvent().Subscribe(this, &MatchStatistics::OnUnitDestroyed);
}
void MatchStatistics::Visit(Fields& v) {
    v("teams", m_Teams);
}

const TeamStats* MatchStatistics::GetTeam(std::string_view i_TeamName) const {
    auto found = std::find_if(m_Teams.begin(), m_Teams.end(), [&](const auto& t) { return t.teamName == i_TeamName; });
    // The condition covers both tests, so an empty name gives null even when a team without a name
    // was found.
    return found == m_Teams.end() || i_TeamName.empty() ? nullptr : &*found;
}
const PlayerStats* MatchStatistics::GetPlayer(std::string_view i_PlayerId) const {
    for (const TeamStats& team : m_Teams) {
        for (const PlayerStats& player : team.players) {
            // Unlike GetTeam, this makes no exception for an empty id: a competitor recorded
            // without one can be found.
            if (player.playerId == i_PlayerId) return &player;
        }
    }
    return nullptr;
}
bool MatchStatistics::Credit(std::string_view i_PlayerId, std::string_view i_AircraftId, const Change& i_Change) {
    PlayerStats* player = GetPlayer(i_PlayerId);
    if (!player) return false;
    // The change runs once for the player and, if the aircraft has a record, once more for it. It
    // should therefore only add to the counts it is given; anything else it touched would be
    // changed twice. An unknown aircraft still gives true.
    i_Change(player->counts);
    if (AircraftStats* aircraft = player->GetAircraft(i_AircraftId)) i_Change(aircraft->counts);
    return true;
}
bool MatchStatistics::Credit(const EntityHealthDamageSource& i_Source, const Change& i_Change) {
    return i_Source.bValidSourcePlayerId && Credit(i_Source.sourcePlayerId, i_Source.GetSourceAircraftId(), i_Change);
}

// Whose team the victim is in makes no difference.
void MatchStatistics::OnAircraftDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                                        const EntityDamagedEventParams& i_Params) {
    // The victim's side is counted whatever the source is, so damage by nobody still appears in
    // damageTaken.
    if (auto* victim = dynamic_cast<const IEntityAircraft*>(i_Health.entity()))
        Credit(victim->ownerPlayerId(), victim->entityId(),
               [damage = i_Params.clampedDamage()](CombatCounts& c) { c.damageTaken += damage; });
    // A hit of 30 adds 30 to the total and 30 to the part for aircraft. OnUnitDamaged does the
    // same with the part for units, so here the two parts make up the total.
    Credit(i_Source, [damage = i_Params.clampedDamage()](CombatCounts& c) {
        c.damageDealt += damage;
        c.damageDealtToAircrafts += damage;
    });
}
void MatchStatistics::OnUnitDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                                    const EntityDamagedEventParams& i_Params) {
    Credit(i_Source, [damage = i_Params.clampedDamage()](CombatCounts& c) {
        c.damageDealt += damage;
        c.damageDealtToUnits += damage;
    });
}
void MatchStatistics::OnAircraftDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                                          const EntityDamagedEventParams&) {
    // A victim without an entity or an id still counts as a kill; it is only missing from the list
    // of ids. The change may hold this string by reference because Credit runs it before
    // returning.
    const std::string victim = i_Health.entity() ? i_Health.entity()->entityId() : "";
    Credit(i_Source, [&victim](CombatCounts& c) {
        ++c.destroyedEntities;
        ++c.destroyedAircrafts;
        if (!victim.empty()) c.destroyedAircraftIds.push_back(victim);
    });
}
void MatchStatistics::OnUnitDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                                      const EntityDamagedEventParams&) {
    const std::string victim = i_Health.entity() ? i_Health.entity()->entityId() : "";
    Credit(i_Source, [&victim](CombatCounts& c) {
        ++c.destroyedEntities;
        ++c.destroyedUnits;
        if (!victim.empty()) c.destroyedUnitIds.push_back(victim);
    });
}
void MatchStatistics::OnArmamentLaunched(Armament& i_Armament) {
    const IEntityAircraft* owner = i_Armament.ownerAircraft();
    if (!owner) return;
    auto* bomb = dynamic_cast<const ArmamentBomb*>(&i_Armament);
    // Stays 0 for whatever is no ArmamentBomb, and for a bomb without match data.
    const float weight = bomb && bomb->tdBombMatch() ? bomb->tdBombMatch()->weight : 0;
    Credit(owner->ownerPlayerId(), owner->entityId(), [&](CombatCounts& c) {
        // Each comparison adds 0 or 1, so one launch raises at most one of the three numbers. A
        // bomb of weight 250 adds 1 to numBombs and 250 to bombsKg.
        c.numBombs += i_Armament.armamentType() == ArmamentType::Bomb;
        c.numRockets += i_Armament.armamentType() == ArmamentType::Rocket;
        c.numTorpedos += i_Armament.armamentType() == ArmamentType::Torpedo;
        c.bombsKg += weight;
    });
}

} // namespace game
