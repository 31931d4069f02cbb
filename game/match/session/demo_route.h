// Leads the demo pilot over a land, low enough to see what a player sees there: --route "x|z|height;x|z|height;..." counts the
// height from whatever lies below, and a negative one ends in it. Enemies cannot hurt him, houses and hills can.
#pragma once

#include "game/match/ai/autopilot_records.h"

namespace game {

class Aircraft;

class DemoRoute {
public:
    DemoRoute();
    bool IsEmpty() const { return m_Points.empty(); }
    AircraftAutoPilotStrategy Follow(const Aircraft& i_Aircraft); // what to fly at now

private:
    std::vector<Vector3> m_Points; // the height above the ground in y
    size_t m_Next = 0;
};

} // namespace game
