// Turns the mission of a squad into orders for its bots, anew in every step: who attacks and who breaks away for a moment,
// which unit is whose, where to circle, where to flee.
#pragma once

#include "game/match/team/squad_ai.h"
#include "game/match/team/strategy_input.h"

namespace game {

class GroupObjective;
class Unit;

class SquadAiExecutor {
public:
    explicit SquadAiExecutor(const StrategyTreeRuntimeInput& i_Match) : m_Match(i_Match) {}
    void Execute(SquadAi& io_Squad, float i_DeltaTime);

private:
    void DestroyAircraft(SquadAi& io_Squad, Aircraft& i_Target, float i_DeltaTime);
    void DestroyUnits(SquadAi& io_Squad, const GroupObjective& i_Objective); // to conquer, too
    void Defend(SquadAi& io_Squad, const ControlPoint& i_Point);
    void Flee(SquadAi& io_Squad);
    Vector3 ComputeOpponentCentre() const;
    Vector3 ComputeFleeTarget(const Aircraft& i_Aircraft) const;
    Vector3 ComputeNextFleeTarget(const Aircraft& i_Aircraft, const Vector3& i_Current) const;

    const StrategyTreeRuntimeInput& m_Match; // as it is in this step
    std::vector<BotAi*> m_FreeBots;
    std::vector<Unit*> m_Units;
};

} // namespace game
