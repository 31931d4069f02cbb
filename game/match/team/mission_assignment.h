// Gives the missions of a plan's leaf their targets: the most dangerous enemy goes to the first mission that wants one, the
// nearest place to the first that wants that, and so on; for whom there is no target, there is no mission. They come out in
// the order in which they will get their bots.
#pragma once

#include "game/match/team/mission_ai.h"
#include "game/match/team/reuse.h"
#include "game/match/team/strategy_input.h"

#include <array>

namespace game {

using MissionList = std::vector<std::unique_ptr<MissionAi>>;

class MissionAssignment {
public:
    explicit MissionAssignment(Spares<MissionAi>& io_Spares) : m_Spares(io_Spares) {}
    void Want(MissionType i_Type, const MissionRules& i_Rules, int i_Count); // for the next assignment
    // Kind after kind, or attacks of all kinds by turns.
    void Assign(const StrategyTreeRuntimeInput& i_Input, bool i_bMixed, MissionList& io_Output);

    // A person counts for more than a bot, or for less, as his aggressivity has it: the more so the fewer persons there are.
    void SortOpponentsForBestDamage(const StrategyTreeRuntimeInput& i_Input, float i_DpsTime);
    const std::vector<std::pair<float, Aircraft*>>& opponents() const { return m_Opponents; } // with their damage

private:
    const std::vector<const MissionRules*>& Wanted(MissionType i_Type) const { return m_Wanted[size_t(i_Type)]; }
    void CollectTargets(const StrategyTreeRuntimeInput& i_Input);
    void AssignOne(MissionType i_Type, size_t i_Index, MissionList& io_Output);
    bool TakeTarget(MissionType i_Type, size_t i_Index, MissionTarget& o_Target) const;

    Spares<MissionAi>& m_Spares;
    std::array<std::vector<const MissionRules*>, 6> m_Wanted; // by type
    std::vector<std::pair<float, Aircraft*>> m_Opponents;
    std::vector<ControlPoint*> m_OwnPoints, m_OtherPoints;
    std::vector<GroundTarget*> m_GroundTargets;
};

} // namespace game
