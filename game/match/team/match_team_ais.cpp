/*
 * Each physics step hands players who are new in the mode to the mind of their team, which is made
 * when its first player turns up, and then steps all of these minds. Until the mode has a master
 * and its game has started, nothing is done, so GetTeamAi finds none before that. OnCreated has to
 * come first, as the other entry points take a turn on the machine that it stores.
 */
#include "game/match/team/match_team_ais.h"

#include "engine/objects/fields.h"
#include "game/match/network/network_machine.h"
#include "game/match/rules/game_mode.h"
#include "game/match/rules/game_mode_master.h"
#include "game/titledata/match/ai_settings.h"

namespace game {

void MatchTeamAis::Visit(Fields& v) {
    v("plan", m_Plan);
    v("wavesPlan", m_WavesPlan);
}
void MatchTeamAis::OnCreated() {
    m_Machine = &NetworkMachine::Current();
}
void MatchTeamAis::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    ZoPhysicsManager::RegisterObjectMain(this);
}
void MatchTeamAis::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    ZoPhysicsManager::UnregisterObjectMain(this);
}
MatchTeamAi* MatchTeamAis::GetTeamAi(const Team* i_Team) const {
    auto found = std::ranges::find_if(m_TeamAis, [&](const auto& i_Ai) { return &i_Ai->refTeam() == i_Team; });
    return found == m_TeamAis.end() ? nullptr : found->get();
}

// Judged by the first competitor alone; a team that has none yet is no wave.
static bool IsWave(const Team& i_Team) {
    const Competitor* first = i_Team.GetCompetitorByIndex(0);
    return first && first->waveGroupIndex >= 0;
}
MatchTeamAi& MatchTeamAis::GetOrMakeTeamAi(const GameMode& i_GameMode, const Team& i_Team) {
    if (MatchTeamAi* ai = GetTeamAi(&i_Team)) return *ai;
    const std::string& name = IsWave(i_Team) ? m_WavesPlan : m_Plan;
    const StrategyTreeConfig* plan = GamePlayFab::Find<TeamPlan>(ZoName(name));
    if (!plan) Log::Error("The bots of {} have no plan '{}'.", i_Team.teamName(), name);
    // A plan that is not found is replaced by an empty one, so the error is logged once per team
    // and not in every step.
    return *m_TeamAis.emplace_back(
        std::make_unique<MatchTeamAi>(i_GameMode, i_Team, plan ? *plan : StrategyTreeConfig()));
}
void MatchTeamAis::TakeNewPlayers(const GameMode& i_GameMode) {
    // The count is also the index of the next player to take, so nobody is added twice as long as
    // the list only grows at its end.
    for (; m_KnownPlayers < i_GameMode.players().size(); ++m_KnownPlayers) {
        PlayerInstance& player = *i_GameMode.players()[m_KnownPlayers];
        if (player.team()) GetOrMakeTeamAi(i_GameMode, *player.team()).AddPilot(player);
    }
}
void MatchTeamAis::PhysicsStep(float i_DeltaTime) {
    NetworkMachine::Turn turn(*m_Machine);
    const auto* mode = GetComponent<GameMode>();
    if (!mode || !mode->master() || !mode->bGameStarted()) return;
    TakeNewPlayers(*mode);
    constexpr float c_Tolerance = 0.5f; // s, so that everybody has taken off
    const float waitingTime = GamePlayFab::Get<PTD_AISettings>()->strategy.computeMissionWaitingTime + c_Tolerance;
    for (const auto& ai : m_TeamAis) {
        // With a waiting time of 3 s, missions are computed from 3.5 s on, but for waves at once.
        // Before that the minds are stepped all the same, only with false.
        const bool bInTime = mode->gameTime() >= waitingTime || IsWave(ai->refTeam());
        ai->Step(i_DeltaTime, mode->IsGameRunning() && bInTime);
    }
}

} // namespace game

template struct engine::Class<game::MatchTeamAis>;
