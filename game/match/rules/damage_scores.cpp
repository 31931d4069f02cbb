/*
 * Turns damage into points. The hits that CombatWatch reports are traced to the team of whoever
 * caused them, and Add books the points twice: on the team's score and, through MatchStatistics,
 * on the one who hit. Setup has to name the teams before hits can count, since damage from a team
 * without a score is only logged.
 */
#include "game/match/rules/damage_scores.h"

#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "game/match/combat/teams.h"

#include <algorithm>

namespace game {

void TeamScore::Visit(Fields& v) {
    v("teamName", teamName);
    v("referenceMaxScore", referenceMaxScore);
    v("score", score);
    v("unitWeight", unitWeight);
}
void DamageScores::Visit(Fields& v) {
    v("teams", m_Teams);
}
void DamageScores::Start(CombatWatch& i_Combat, MatchStatistics& i_Statistics) {
    m_Statistics = &i_Statistics;
    i_Combat.aircrafts.onDamagedEvent().Subscribe(this, &DamageScores::OnAircraftDamaged);
    i_Combat.units.onDamagedEvent().Subscribe(this, &DamageScores::OnUnitDamaged);
}
// The pointer leads into m_Teams and holds until Setup or a read through Visit replaces the list.
// An empty name finds nobody, even if an entry has one.
const TeamScore* DamageScores::GetTeam(std::string_view i_TeamName) const {
    auto found = std::find_if(m_Teams.begin(), m_Teams.end(), [&](const auto& t) { return t.teamName == i_TeamName; });
    return found == m_Teams.end() || i_TeamName.empty() ? nullptr : &*found;
}
TeamScore* DamageScores::GetTeamOf(const EntityHealthDamageSource& i_Source) {
    const Team* team = i_Source.GetPlayerIdTeam();
    if (!team) return nullptr; // nobody's damage
    const auto score = std::ranges::find(m_Teams, team->teamName(), &TeamScore::teamName);
    if (score != m_Teams.end()) return &*score;
    Log::Warning("[MatchScoreController] The team '{}' has no score.", team->teamName());
    return nullptr;
}
void DamageScores::Add(TeamScore& io_Team, const EntityHealthDamageSource& i_Source, float i_Score) {
    // Hits without effect, such as a clamped damage of 0, leave no trace in the statistics either.
    if (i_Score <= 0) return;
    io_Team.score += i_Score;
    m_Statistics->Credit(i_Source, [i_Score](CombatCounts& c) { c.score += i_Score; });
}
void DamageScores::OnAircraftDamaged(EntityHealth&, const EntityHealthDamageSource& i_Source,
                                     const EntityDamagedEventParams& i_Params) {
    if (TeamScore* team = GetTeamOf(i_Source)) Add(*team, i_Source, i_Params.clampedDamage());
}
void DamageScores::OnUnitDamaged(EntityHealth& i_Health, const EntityHealthDamageSource& i_Source,
                                 const EntityDamagedEventParams& i_Params) {
    TeamScore* team = GetTeamOf(i_Source);
    auto* owner = i_Health.GetComponent<TeamComponent>();
    // Damage to one's own side gives nothing. A unit without a TeamComponent belongs to no side
    // and counts for whoever hits it.
    if (!team || (owner && owner->team() == i_Source.GetPlayerIdTeam())) return;
    // With a unitWeight of 0.5, 40 points of damage to a unit bring 20.
    Add(*team, i_Source, i_Params.clampedDamage() * team->unitWeight);
}
void DamageScores::FillResults(GameModeResults& io_Results) const {
    for (const TeamScore& team : m_Teams) {
        TeamResults& results = io_Results.GetOrAddTeam(team.teamName);
        results.referenceMaxScore = team.referenceMaxScore;
        results.score = team.score;
    }
}

} // namespace game
