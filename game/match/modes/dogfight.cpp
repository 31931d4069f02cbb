/*
 * The mode turns the agreed share of lives into a number of aircraft, and ends when a team's
 * opponents have each lost that many. Two measures run side by side: lost lives, which include
 * crashes, drive the end, the progress and the shown score, while the kills and damage in the
 * statistics decide when time runs out. Where the two disagree, the leader and the end text say
 * so. ReadConfig must come before the start, because the highest scores are built on its number.
 */
#include "game/match/modes/dogfight.h"

#include "game/match/network/resyncable_fields.h"
#include "game/match/rules/aircraft_order.h"
#include "game/match/rules/parameter_fields.h"
#include "game/match/rules/team_strength.h"
#include "game/meta/match/summary.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace game {

void DogfightGameMode::Visit(Fields& v) {
    v("dpsWeight", m_DpsWeight);
    v("hpWeight", m_HpWeight);
}

static int ComputeTotalAircrafts(const Team& i_Team) {
    int total = 0;
    for (int c = 0; c < i_Team.competitorCount(); ++c) total += i_Team.GetCompetitorByIndex(c)->CalculateNumAircrafts();
    return total;
}
float DogfightGameMode::ReadConfig(const MatchParameters& i_Parameters) {
    DogfightRules rules;
    ReadRules(i_Parameters, rules);
    const TeamManager* teams = TeamManager::instance();
    int weakest = INT_MAX;
    for (int i = 0; teams && i < teams->teamCount(); ++i)
        weakest = std::min(weakest, ComputeTotalAircrafts(*teams->GetTeamByIndex(i)));
    // Without any team the goal stays at one; zero would count as reached from the start.
    m_KillsToWin = 1;
    if (weakest != INT_MAX) {
        constexpr float c_Most = 1e6f;
        // Clamped while still a float, since a huge value would not fit into an int. Halves go to
        // the even neighbour in the usual rounding mode: 2.5 becomes 2.
        m_KillsToWin = int(Clamp(std::nearbyint(rules.killsToWin * float(weakest)), 1, c_Most));
    }
    return rules.gameDuration;
}

void DogfightGameMode::OnStarted(bool i_bSynchronised) {
    if (!i_bSynchronised) {
        std::vector<TeamScore> scores;
        const TeamManager* teams = TeamManager::instance();
        for (int i = 0; teams && i < teams->teamCount(); ++i) { // perfect: that many average enemies
            const TeamStrength enemies = TeamStrength::OfOthers(*teams, i);
            // Enemies with 12000 hp in 6 slots average 2000, so a goal of 4 makes 8000 the perfect
            // score. Without slots it is 0, not a division by zero.
            const float average = enemies.hangarSlots > 0 ? enemies.hp / float(enemies.hangarSlots) : 0;
            scores.push_back({teams->GetTeamByIndex(i)->teamName(), average * float(m_KillsToWin)});
        }
        m_Scores.Setup(std::move(scores));
    }
    // Also after a synchronised start, whose scores come through Sync and not from the setup
    // above.
    m_Scores.Start(combat(), statistics());
}

// Lost lives count, whoever took them: a crash is a point for the enemy.
std::optional<GameEnd> DogfightGameMode::CheckEnd() {
    const TeamManager* teams = TeamManager::instance();
    for (int i = 0; teams && i < teams->teamCount(); ++i) {
        // Each of the other teams must have reached the goal, not all of them together. If two
        // teams fulfil this in the same check, the one with the lower index wins.
        bool bHasWon = true;
        for (int other = 0; other < teams->teamCount(); ++other)
            bHasWon &= other == i || ComputeLostAircrafts(*teams->GetTeamByIndex(other)) >= m_KillsToWin;
        if (bHasWon) return GameEnd{teams->GetTeamByIndex(i)->teamName(), int32_t(EndReason::Annihilation)};
    }
    return {};
}

// Pairs compare by the first figure and look at the second only when the first is equal, so damage
// matters just between equal kills.
static std::pair<int, float> KillsAndDamage(const TeamStats& i_Team) {
    return {i_Team.CountKills(), i_Team.SumDamageToAircrafts()};
}
// The best by the first figure, of equals by the second, of equals the first in the list.
template <class F>
static std::string FindBestTeam(const MatchStatistics& i_Statistics, F i_Figures) {
    const TeamStats* best = nullptr;
    for (const TeamStats& team : i_Statistics.teams()) {
        if (!best || i_Figures(team) > i_Figures(*best)) best = &team;
    }
    return best ? best->teamName : "";
}
std::string DogfightGameMode::WinnerAtTimeExpired() const {
    return FindBestTeam(statistics(), KillsAndDamage);
}
std::optional<DogfightGameMode::Leader> DogfightGameMode::FindLeader() const {
    const TeamStats* best = statistics().GetTeam(WinnerAtTimeExpired());
    if (!best) return {};
    // It starts at no kills and no damage, so a team that has done nothing does not lead, even if
    // it is alone.
    std::pair<int, float> others;
    for (const TeamStats& team : statistics().teams())
        if (&team != best) others = std::max(others, KillsAndDamage(team));
    const auto own = KillsAndDamage(*best);
    // The best may still be only the first of equals. With 3 kills each and damage of 900 against
    // 700 it does lead, and both kill counts are reported as 3.
    if (own <= others) return {};
    return Leader{best->teamName, own.first, others.first, DoCrashesMislead()};
}
bool DogfightGameMode::DoCrashesMislead() const {
    std::vector<SummaryUtility::TeamTally> tallies;
    for (const TeamStats& stats : statistics().teams()) {
        // Kills come from the statistics, lost lives from the team itself; a team that is not
        // found counts as having lost none.
        const Team* team = TeamManager::GetTeamByNameMain(stats.teamName);
        tallies.push_back({stats.CountKills(), team ? ComputeLostAircrafts(*team) : 0});
    }
    return SummaryUtility::DoCrashesMislead(tallies);
}
bool DogfightGameMode::IsWinning(const Team& i_Team) const { // while nobody has won yet, the harder fighters are ahead
    // The figures are in the opposite order to those that decide at the end: 5000 damage with 1
    // kill is ahead of 4000 with 3.
    return i_Team.teamName() == FindBestTeam(statistics(), [](const TeamStats& t) {
               return std::pair(t.SumDamageToAircrafts(), float(t.CountKills()));
           });
}

// The losses of all other teams are added up, so a crash of theirs counts here as well.
int DogfightGameMode::CountLivesTakenBy(const Team& i_Team) const { // whoever took them
    int lost = 0;
    for (int i = 0; i < TeamManager::teamCountMain(); ++i) {
        const Team* team = TeamManager::GetTeamByIndexMain(i);
        if (team && team != &i_Team) lost += ComputeLostAircrafts(*team);
    }
    return lost;
}
float DogfightGameMode::Progress(const Team& i_Team) const {
    // With a goal of 4, 3 lives are 0.75, and a fifth life stays at 1. The goal is zero until the
    // rules have been read, and then there is no progress.
    return m_KillsToWin > 0 ? Clamp01(float(CountLivesTakenBy(i_Team)) / float(m_KillsToWin)) : 0;
}
std::string DogfightGameMode::DescribeScore(const Team& i_Team) const {
    return std::to_string(CountLivesTakenBy(i_Team));
}
// Only the scores are passed on here; the goal is worked out again from the rules by ReadConfig.
void DogfightGameMode::Sync(SyncFields& v) {
    m_Scores.Visit(v);
}

float DogfightGameMode::RankAircraft(const PlayerInstance& i_Player, int i_Slot) const {
    // The slot is not checked, so it must be one that the hangar has.
    const InGameAircraft& aircraft = i_Player.hangar().aircrafts[size_t(i_Slot)];
    float dps = 0;
    for (const InGameAircraft::Gun& gun : aircraft.guns) {
        auto socket = GamePlayFab::Get<PTD_GunSockets>()->GetSocketById(aircraft.aircraftId, gun.socketId);
        auto match = GamePlayFab::Get<PTD_GunsMatch>()->GetByIdAndLevel(gun.gunId, gun.level);
        // Turrets do not count, but a gun whose socket is not found does. A gun without match data
        // adds nothing.
        if (match && !(socket && socket->bIsTurret))
            dps += match->bulletDamage * match->fireRate * float(match->numBarrels);
    }
    auto armor = GamePlayFab::Get<PTD_ArmorsMatch>()->GetByIdAndLevel(aircraft.armor.id, aircraft.armor.level);
    // With the default weights, 160 damage per second and a survivability of 1500 give 160 + 150 =
    // 310; a bomber with the same figures gets 31, so it is chosen late.
    const float worth = m_DpsWeight * dps + m_HpWeight * (armor ? float(armor->survivability) : 0);
    return AircraftOrder::IsBomber(aircraft) ? 0.1f * worth : worth;
}

void DogfightGameMode::FillResults(GameModeResults& o_Results) const {
    GameMode::FillResults(o_Results);
    o_Results.numKillsToWin = m_KillsToWin;
    m_Scores.FillResults(o_Results);
    o_Results.modeKeys = {{"nKTW"}, {"rMS", "s"}, {"s"}};
}
EndText DogfightGameMode::DescribeEnd(const GameEnd& i_End, bool i_bWon) const {
    const auto& teams = statistics().teams();
    const bool bTimeExpired = i_End.reason == c_TimeExpired;
    // A tie means equal kills here, even if the damage has found a winner. With no teams the test
    // is true without touching the front element.
    const bool bTie = bTimeExpired && std::ranges::all_of(teams, [&](const TeamStats& t) {
                          return t.CountKills() == teams.front().CountKills();
                      });
    EndText text = MakeEndText(bTie ? "hud_endbattle_{0}_dogfight_tie_" : "hud_endbattle_{0}_dogfight_", i_End, i_bWon);
    // The shown score includes crashes and may contradict the winner by kills, so the description
    // is adapted to that.
    if (bTimeExpired && DoCrashesMislead()) text.description = SummaryUtility::WithoutCrashes(text.description);
    return text;
}

} // namespace game

template struct engine::Class<game::DogfightGameMode>;
