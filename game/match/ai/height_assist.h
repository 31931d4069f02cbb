// Keeps a beginner out of the sea. A hard turn banks an aircraft until its wings carry nothing, and the nose drops: while the
// stick is pushed far aside, this helper banks less and pulls instead. When the ground comes too close all the same, it
// levels the wings and pulls up, and then gives the stick back. That last help has everybody who lets the game help him, too,
// also among aces, but later: whoever strafes and dives on purpose hardly meets it.
#pragma once

#include "game/match/ai/autopilot.h"
#include "game/match/aircraft/assists.h"

namespace game {

class AircraftAimAssist;

class AircraftHeightAssist : public AircraftAssist {
public:
    static void Help(const Aircraft* i_Aircraft, int i_PlayerLevel);
    void Run(float i_DeltaTime, const Wishes& i_Pilot, Wishes& io_Wishes) override;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    Vector3 TurnLevel(const Vector3& i_Control) const;
    Ref<AircraftAutoPilotParams> m_Recovery, m_LastRecovery; // of a beginner, of all others
    bool m_bBeginner = false;
    Ref<AircraftPhysics> m_Physics;
    Ref<AircraftAimAssist> m_AimAssist;
    AircraftAutoPilot m_AutoPilot; // knows when a dive has to end
};

} // namespace game
