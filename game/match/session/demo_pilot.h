// The hands of a run without a display: a pilot that decides with a tree and an autopilot, like a bot, but moves the same
// input actions as a player. So such a run also tries stick, pages and assists, among others too. Stands beside GameFsmClient,
// and flies whatever aircraft the player has.
#pragma once

#include "engine/behaviour/tree.h"
#include "game/match/ai/autopilot.h"
#include "game/match/session/demo_route.h"

namespace game {

class DemoPilot : public Component {
public:
    bool Flies() const { return m_Aircraft != nullptr; }
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void TakeSeat(Aircraft* i_Aircraft);
    Aircraft* FindAircraft() const;
    void Launch(int i_Armament);
    Ref<Template> m_TreeTemplate;
    Ref<AircraftAutoPilotParams> m_Tuning, m_OnRoute;
    Ref<Aircraft> m_Aircraft;
    Ref<BehaviorTree> m_Tree; // on the aircraft
    AircraftAutoPilot m_AutoPilot;
    DemoRoute m_Route;
};

} // namespace game
