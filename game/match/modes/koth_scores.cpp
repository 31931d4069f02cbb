/*
 * Keeps two separate accounts: the team scores, which points held raise and which decide the
 * match, and the destruction points that players get for hits. Setup derives the winning score,
 * the starting shares and the worth of a unit's health from the title data; Start hooks up the
 * damage events and needs to run on a synchronised side as well. Update then moves the scores each
 * step, while SetTarget gives the value that they are corrected towards.
 */
#include "game/match/modes/koth_scores.h"

#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/unit.h"
#include "game/match/rules/team_strength.h"
#include "game/titledata/match/units.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace game {

void KothTeamScore::Visit(Fields& v) {
    v("teamName", teamName);
    v("maxDestructionPoints", maxDestructionPoints);
    v("target", target);
    v("current", current);
}
void KothScores::Visit(Fields& v) {
    v("unitWeight", m_UnitWeight);
    v("teams", m_Teams);
    v("maxScore", m_MaxScore);
    v("config", m_Config);
}

static float SumUnitHealth() {
    float sum = 0;
    for (int g = 0; g < UnitManager::unitGroupCountMain(); ++g) {
        const UnitGroup* group = UnitManager::GetUnitGroupByIndexMain(g);
        for (int i = 0; group && i < group->unitCount(); ++i) {
            const Unit* unit = group->GetUnit(i);
            auto data = unit ? GamePlayFab::Get<PTD_Units>()->GetEntryById(unit->unitId()) : nullptr;
            if (data) sum += float(data->hp);
        }
    }
    return sum;
}
void KothScores::Setup(float i_Duration, int i_PointCount) {
    auto total = GamePlayFab::Get<PTD_KothTotalScoreConfig>()->GetEntryByNumObjectives(i_PointCount);
    // A match of 300 seconds with a multiplier of 2 is won with 600 points. Without a duration 600
    // seconds are assumed; without an entry the maximum is 0, and FindWinner finds nobody.
    m_MaxScore = total ? std::max((i_Duration > 0 ? i_Duration : 600) * total->multiplier, 0.f) : 0;
    if (m_MaxScore <= 0) Log::Error("No score wins with {} control points.", i_PointCount);
    m_Config.clear();
    for (const auto& entry : *GamePlayFab::Get<PTD_KothScoreConfig>()) {
        m_Config.push_back(*entry);
        m_Config.back().scorePerSecond = std::max(entry->scorePerSecond, 0.f);
    }
    m_Teams.clear();
    const TeamManager* teams = TeamManager::instance();
    const int count = teams ? teams->teamCount() : 0;
    float strongest = 0;
    for (int i = 0; i < count; ++i) {
        // The teams start with equal shares of the winning score, 500 each for two teams and 1000,
        // as target and current score alike.
        const float others = TeamStrength::OfOthers(*teams, i).hp, share = m_MaxScore / float(count);
        m_Teams.push_back({teams->GetTeamByIndex(i)->teamName(), others, share, share});
        strongest = std::max(strongest, TeamStrength::Of(*teams, i).hp);
    }
    // Needs its own loop, since the strongest team is known only after all have been seen. It
    // stands for the units, whose health m_UnitWeight scales to this same sum.
    for (KothTeamScore& team : m_Teams) team.maxDestructionPoints += strongest;
    const float units = SumUnitHealth();
    m_UnitWeight = units > 0 ? strongest / units : 1; // all of them are worth the strongest team's aircraft
}
void KothScores::Start(CombatWatch& i_Combat, MatchStatistics& i_Statistics) {
    // Set before the subscriptions, because Credit uses it without a check. Only the pointer is
    // kept, so the statistics must outlive the events.
    m_Statistics = &i_Statistics;
    i_Combat.aircrafts.onDamagedEvent().Subscribe(this, &KothScores::OnAircraftDamaged);
    i_Combat.units.onDamagedEvent().Subscribe(this, &KothScores::OnUnitDamaged);
}

// --- for points held ---

float KothScores::GetRawRate(int i_Team) const {
    const Team* team = TeamManager::instance() ? TeamManager::instance()->GetTeamByIndex(i_Team) : nullptr;
    int held = 0;
    for (int i = 0; team && i < ControlPointManager::controlPointCountMain(); ++i) {
        const ControlPoint* point = ControlPointManager::GetControlPointByIndexMain(i);
        held += point && point->referenceTeam() == team;
    }
    if (held == 0 || m_Config.empty()) return 0;
    // More points than there are entries earn the last entry's rate for each point: with three
    // entries and 0.5 in the last, five points earn 2.5 a second.
    if (held > int(m_Config.size())) return float(held) * m_Config.back().scorePerSecond;
    for (const auto& entry : m_Config) {
        if (entry.numObjectives == held) return float(held) * entry.scorePerSecond;
    }
    return 0;
}
float KothScores::GetRate(int i_Team) const {
    float rate = GetRawRate(i_Team);
    // What a team earns is taken from the others in equal parts, so the rates add up to 0. Raw
    // rates of 6, 2 and 0 become 5, -1 and -4. A team on its own never gets to the division.
    for (int i = 0; i < int(m_Teams.size()); ++i) {
        if (i != i_Team) rate -= GetRawRate(i) / float(m_Teams.size() - 1);
    }
    return rate;
}
void KothScores::Update(float i_DeltaTime) {
    constexpr float c_Correction = 0.5f; // of the way to the target, each step
    for (int i = 0; i < int(m_Teams.size()); ++i) {
        KothTeamScore& team = m_Teams[size_t(i)];
        const float earned = GetRate(i) * i_DeltaTime;
        team.target += earned;
        team.current += earned;
        // Both values have just earned the same, so the gap between them is what came from outside
        // by SetTarget. It halves with each step, from 10 to 5 to 2.5, and the score doesn't jump.
        team.current = Clamp(team.current + (team.target - team.current) * c_Correction, 0, m_MaxScore);
    }
}
void KothScores::SetTarget(int i_Team, float i_Score) {
    if (i_Team >= 0 && i_Team < int(m_Teams.size())) m_Teams[size_t(i_Team)].target = std::max(i_Score, 0.f);
}
std::string KothScores::FindWinner() const {
    std::string winner;
    for (const KothTeamScore& team : m_Teams) {
        if (m_MaxScore > 0 && team.current >= m_MaxScore) winner = team.teamName;
    }
    return winner;
}
std::vector<std::string> KothScores::FindLeaders() const {
    std::vector<std::string> leaders;
    float best = 0;
    for (const KothTeamScore& team : m_Teams) {
        // Equals stay in the list together, even if they all have 0.
        if (team.current < best) continue;
        if (team.current > best) leaders.clear();
        leaders.push_back(team.teamName);
        best = team.current;
    }
    return leaders;
}

// --- for hits ---

void KothScores::Credit(const EntityHealthDamageSource& i_Source, float i_Points) {
    if (i_Points > 0) m_Statistics->Credit(i_Source, [i_Points](CombatCounts& c) { c.destructionPoints += i_Points; });
}
void KothScores::OnAircraftDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                                   const EntityDamagedEventParams& i_Params) {
    Credit(i_Source, i_Params.clampedDamage());
}
void KothScores::OnUnitDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                               const EntityDamagedEventParams& i_Params) {
    const auto* point = ControlPointManager::GetControlPointByUnitGroupMain(
        UnitManager::GetUnitGroupByUnitMain(i_Health.GetComponent<Unit>()));
    const auto* data = point ? point->GetTeamDataByTeam(i_Source.GetPlayerIdTeam()) : nullptr;
    float damage = i_Params.clampedDamage(), weight = m_UnitWeight;
    if (data) {
        // Retaking a point pays less each time: half the weight before the team's first conquest,
        // a quarter after one. Units that belong to no point keep the full weight.
        weight /= std::exp2(float(data->numConquests() + 1));
        if (!point->referenceTeam()) { // half of all health takes it; more is not worth anything
            float total = 0, current = 0;
            point->ComputeTotalAndCurrentHealth(total, current);
            // With a total of 1000 and a teamValue of 450 only 50 are missing, so a hit of 80
            // counts as 50.
            damage = std::min(damage, std::max(total / 2 - data->teamValue(), 0.f));
        }
    }
    Credit(i_Source, damage * weight);
}
void KothScores::FillResults(GameModeResults& io_Results) const {
    for (const KothTeamScore& team : m_Teams) {
        TeamResults& results = io_Results.GetOrAddTeam(team.teamName);
        results.referenceMaxScore = team.maxDestructionPoints;
        results.score = team.current;
    }
}

} // namespace game
