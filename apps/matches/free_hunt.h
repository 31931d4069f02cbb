// Orders for bots whose team has no plan: each goes for the nearest enemy on whom there are not two already, bombers for the
// nearest unit on the ground. It gives them to every aircraft of the scene that a bot flies and that has nothing else to do.
#pragma once

#include "engine/objects/component.h"
#include "game/match/ai/tasks/aircraft_action.h"

#include <vector>

namespace game {

class Aircraft;
class AircraftAI;

class FreeHunt : public Component {
public:
    // What the bot of an aircraft was told. Orders of others, to patrol say, are left alone.
    static Aircraft* TargetOf(const AircraftAI& i_Bot);
    static void Order(const AircraftAI& i_Bot, AircraftAction i_Action, Transform* i_Target = nullptr);

protected:
    void OnFixedTick() override;

private:
    Transform* FindPrey(const Aircraft& i_Hunter);
    static constexpr int c_Interval = 5; // steps between two looks around
    int m_Steps = 0;
    std::vector<const Transform*> m_Hunted; // once for each hunter
};

} // namespace game
