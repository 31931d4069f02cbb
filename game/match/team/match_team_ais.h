// Gives each team of a match a mind of its own for its bots, where the match is decided. It stands beside the GameMode, and
// names the plan that the mode is played by:
//
//   <MatchTeamAis plan="DogfightTeamPlan"/>
#pragma once

#include "framework/runtime/physics_manager.h"
#include "game/match/team/match_team_ai.h"

namespace game {

class NetworkMachine;

class MatchTeamAis final : public Component, public IZoPhysicsObject {
public:
    const std::vector<std::unique_ptr<MatchTeamAi>>& teamAis() const { return m_TeamAis; }
    MatchTeamAi* GetTeamAi(const Team* i_Team) const; // none before the match
    void PhysicsStep(float i_DeltaTime) override;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    MatchTeamAi& GetOrMakeTeamAi(const GameMode& i_GameMode, const Team& i_Team);
    void TakeNewPlayers(const GameMode& i_GameMode);
    std::string m_Plan, m_WavesPlan; // documents; the latter is for aircraft that come in waves
    NetworkMachine* m_Machine = nullptr;
    size_t m_KnownPlayers = 0;
    std::vector<std::unique_ptr<MatchTeamAi>> m_TeamAis;
};

} // namespace game
