// KothScores says what holding points is worth. Each team earns by the number of points it holds and loses the mean of
// what the others earn, so that all scores together stay the same; all begin with the same share of what wins. Besides,
// players earn destruction points with every hit, fewer for a point that their team has taken before.
#pragma once

#include "game/match/rules/match_statistics.h"
#include "game/records/match_results.h"
#include "game/titledata/match/koth_scores.h"

namespace game {

struct KothTeamScore {
    std::string teamName;
    float maxDestructionPoints = 0; // of a perfect match
    float target = 0;               // as the deciding side has it, which may sink below 0
    float current = 0;              // as shown, on its way there
    void Visit(Fields& v);
    bool operator==(const KothTeamScore&) const = default;
};

class KothScores : public Tracked {
public:
    void Setup(float i_Duration, int i_PointCount);
    void Start(CombatWatch& i_Combat, MatchStatistics& i_Statistics);
    void Update(float i_DeltaTime);

    float maxScore() const { return m_MaxScore; } // wins; 0: nobody wins by it
    const std::vector<KothTeamScore>& teams() const { return m_Teams; }
    float GetRate(int i_Team) const; // points a second, now
    void SetTarget(int i_Team, float i_Score);
    std::string FindWinner() const; // the last one that has it all
    std::vector<std::string> FindLeaders() const;
    void FillResults(GameModeResults& io_Results) const;
    void Visit(Fields& v);

private:
    float GetRawRate(int i_Team) const;
    void OnAircraftDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                           const EntityDamagedEventParams& i_Params);
    void OnUnitDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                       const EntityDamagedEventParams& i_Params);
    void Credit(const EntityHealthDamageSource& i_Source, float i_Points);

    float m_MaxScore = 0, m_UnitWeight = 1;
    std::vector<KothTeamScore> m_Teams;
    std::vector<PTD_KothScoreConfigEntry> m_Config;
    MatchStatistics* m_Statistics = nullptr; // the match's own: both belong to its mode
};

} // namespace game
