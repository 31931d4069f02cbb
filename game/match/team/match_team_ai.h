// The mind of one team's bots, where the match is decided. In every step it asks its plan which missions there are, keeps
// those that were there before together with their squads, sends free bots to the others, the best suited first, and gives
// all of them their orders.
#pragma once

#include "game/match/team/bot_ai.h"
#include "game/match/team/cover.h"
#include "game/match/team/squad_executor.h"
#include "game/match/team/strategy_tree.h"

#include <deque>

namespace game {

class MatchTeamAi {
public:
    using SquadList = std::vector<std::unique_ptr<SquadAi>>;

    MatchTeamAi(const GameMode& i_GameMode, const Team& i_Team, const StrategyTreeConfig& i_Plan);
    const Team& refTeam() const { return *m_Match.referenceTeam; }
    // Everybody of the team: who flies himself gets no orders, until a bot takes over for him.
    void AddPilot(PlayerInstance& i_PlayerInstance) { m_AllBots.emplace_back(i_PlayerInstance); }
    void Step(float i_DeltaTime, bool i_bCanComputeMissions);

    const StrategyTreeRuntimeInput& match() const { return m_Match; }
    const MissionList& missions() const { return m_Missions; }
    const SquadList& squads() const { return m_Squads; } // one for a mission at most
    const SquadList& temporarySquads() const { return m_TemporarySquads; }

private:
    void LookAround();
    void PlanMissions();
    template <class F>
    void DissolveSquads(F i_IsOver);
    void ReleaseBots();
    void FillMissions();
    void FillSquad(SquadAi& io_Squad);
    void FindCompany(BotAi& io_Bot); // with the mission that suits it best
    static SquadAi* Find(const SquadList& i_Squads, const MissionAi& i_Mission);
    SquadAi& NewSquad(SquadList& io_Squads, const MissionAi& i_Mission);

    StrategyTreeRuntime m_Plan;
    StrategyTreeRuntimeInput m_Match;
    Spares<MissionAi> m_SpareMissions;
    Spares<SquadAi> m_SpareSquads;
    MissionAssignment m_Assignment{m_SpareMissions};
    SquadAiExecutor m_Executor{m_Match};
    Cover m_Cover;
    MissionList m_Missions, m_PlannedMissions;
    SquadList m_Squads, m_TemporarySquads;
    std::deque<BotAi> m_AllBots;                        // also people, and those who wait for an aircraft
    std::vector<BotAi*> m_FreeBots;                     // without a mission that asked for them
    std::vector<std::pair<float, BotAi*>> m_Candidates; // for one mission, with their rank
};

} // namespace game
