// Targets for a free flight: a few aircraft that fly a round, come down when they are shot to pieces, and are replaced.
#pragma once

#include "game/match/aircraft/aircraft.h"

namespace game {

// The stick that brings an aircraft towards a point: right, up.
Vector2 SteerTowards(const Transform& i_Aircraft, const Vector3& i_Point, float i_Keenness = 1);
Aircraft* NearestEnemy(const Aircraft& i_Aircraft); // of those that still fly

class Drones : public Component {
public:
    int count() const { return int(m_Flying.size()); }
    void Visit(Fields& v) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    struct Drone {
        Ref<Aircraft> aircraft;
        size_t next = 0;   // the point it flies to
        float falling = 0; // s since it was hit for the last time
    };
    void Launch(size_t i_Drone);
    std::string m_Team = "drones";
    std::vector<std::string> m_Aircraft; // one drone for each
    std::vector<Vector3> m_Points;
    float m_Speed = 75, m_Throttle = 0.3f, m_FallTime = 9; // m/s; s from the last hit to the next start
    std::vector<Drone> m_Flying;
};

} // namespace game
