// The hands of a run without a display: a pilot that decides with a tree and an autopilot, like a bot, but moves the same
// input actions as a player. So such a run also tries stick, pages and assists, among others too.
#pragma once

#include "engine/behaviour/tree.h"
#include "game/match/ai/autopilot.h"

namespace game {

class FirstFlight;

class DemoPilot : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void TakeSeat(Aircraft* i_Aircraft);
    void AttackUnits(); // the nearest, and when it is down the next
    void Launch(int i_Armament);
    bool m_bAttacksUnits = false;
    Ref<FirstFlight> m_Flight;
    Ref<Template> m_TreeTemplate;
    Ref<AircraftAutoPilotParams> m_Tuning;
    Ref<Aircraft> m_Aircraft;
    Ref<BehaviorTree> m_Tree; // on the aircraft
    AircraftAutoPilot m_AutoPilot;
};

} // namespace game
