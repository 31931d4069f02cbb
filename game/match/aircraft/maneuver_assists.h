// These assists fly an aircraft while it does one of its manoeuvres: over and around with full stick, or ahead with
// full throttle.
#pragma once

#include "game/match/aircraft/assists.h"

namespace game {

class AircraftRollAssist : public AircraftAssist {
public:
    void SetManeuverData(float i_Direction, float i_RollTimer); // 1: to the left, -1: to the right, 0: it is over
    void Run(float i_DeltaTime, const Wishes& i_Pilot, Wishes& io_Wishes) override;

private:
    float m_Direction = 0, m_RollTimer = 0;
};

class AircraftWEPAssist : public AircraftAssist {
public:
    void Run(float i_DeltaTime, const Wishes& i_Pilot, Wishes& io_Wishes) override;

protected:
    void OnCreated() override;

private:
    Ref<AircraftPhysics> m_Physics;
};

} // namespace game
