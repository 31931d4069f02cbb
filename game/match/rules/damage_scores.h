// Scores by damage: every point of health that a player takes from an enemy counts for him, for his aircraft and for his team.
// Modes with targets on the ground give these a weight, so that all of them together are worth as much as all aircraft.
#pragma once

#include "game/match/rules/match_statistics.h"
#include "game/records/match_results.h"

namespace game {

struct TeamScore {
    std::string teamName;
    float referenceMaxScore = 0; // of a perfect match
    float score = 0;
    float unitWeight = 1; // of damage to units
    void Visit(Fields& v);
    bool operator==(const TeamScore&) const = default;
};

class DamageScores : public Tracked {
public:
    void Setup(std::vector<TeamScore> i_Teams) { m_Teams = std::move(i_Teams); }
    void Start(CombatWatch& i_Combat, MatchStatistics& i_Statistics); // counts as long as that one watches
    const std::vector<TeamScore>& teams() const { return m_Teams; }
    const TeamScore* GetTeam(std::string_view i_TeamName) const;
    void FillResults(GameModeResults& io_Results) const;
    void Visit(Fields& v);

private:
    void OnAircraftDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                           const EntityDamagedEventParams& i_Params);
    void OnUnitDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                       const EntityDamagedEventParams& i_Params);
    void Add(TeamScore& io_Team, const EntityHealthDamageSource& i_Source, float i_Score);
    TeamScore* GetTeamOf(const EntityHealthDamageSource& i_Source);
    std::vector<TeamScore> m_Teams;
    MatchStatistics* m_Statistics = nullptr; // the match's own: both belong to its mode
};

} // namespace game
