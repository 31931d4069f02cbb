// Counts what every player achieves, and with which aircraft, while the match runs. Displays read it live, the modes decide
// by it, and the results take it over at the end.
//
//   if (const PlayerStats* stats = mode->statistics().GetPlayer(playerId)) Show(stats->counts.destroyedAircrafts);
//   statistics.Credit(source, [](CombatCounts& c) { ++c.groundTargetsDestroyed; });
#pragma once

#include "game/match/rules/combat_watch.h"
#include "game/records/combat_counts.h"

#include <functional>

namespace game {

class TeamManager;

struct AircraftStats {
    std::string aircraftId;
    CombatCounts counts;
    void Visit(Fields& v);
};
// What a player has achieved. It is more than the sum of his aircraft: who left his own counts on.
struct PlayerStats {
    std::string playerId;
    CombatCounts counts;
    std::vector<AircraftStats> aircrafts;
    AircraftStats* GetAircraft(std::string_view i_AircraftId);
    void Visit(Fields& v);
};
struct TeamStats {
    std::string teamName;
    std::vector<PlayerStats> players;
    int CountKills() const;
    float SumDamageToAircrafts() const;
    void Visit(Fields& v);
};

class MatchStatistics : public Tracked {
public:
    void Setup(const TeamManager& i_Teams); // one record for each team, player and kind of aircraft
    void Start(CombatWatch& i_Combat);      // counts as long as that one watches
    const std::vector<TeamStats>& teams() const { return m_Teams; }
    const TeamStats* GetTeam(std::string_view i_TeamName) const;
    const PlayerStats* GetPlayer(std::string_view i_PlayerId) const;
    PlayerStats* GetPlayer(std::string_view i_PlayerId) {
        return const_cast<PlayerStats*>(std::as_const(*this).GetPlayer(i_PlayerId));
    }
    // To the player and to the aircraft that did it; false for a source that is nobody.
    using Change = std::function<void(CombatCounts&)>;
    bool Credit(const EntityHealthDamageSource& i_Source, const Change& i_Change);
    bool Credit(std::string_view i_PlayerId, std::string_view i_AircraftId, const Change& i_Change);
    void Visit(Fields& v);

private:
    void OnAircraftDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                           const EntityDamagedEventParams& i_Params);
    void OnUnitDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                       const EntityDamagedEventParams& i_Params);
    void OnAircraftDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                             const EntityDamagedEventParams&);
    void OnUnitDestroyed(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                         const EntityDamagedEventParams&);
    void OnArmamentLaunched(Armament& i_Armament);
    std::vector<TeamStats> m_Teams;
};

} // namespace game
