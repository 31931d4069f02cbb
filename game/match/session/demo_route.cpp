/*
 * Reads a list of points from the command line and gives the autopilot a nearby target on the way
 * to the current one. Follow() also moves on to the next point, so it is meant for each frame, and
 * it needs at least one point: callers ask IsEmpty() first.
 */
#include "game/match/session/demo_route.h"

#include "engine/render/land.h"
#include "engine/services/device.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/damage/entity_health.h"

#include <algorithm>
#include <cstdio>
#include <limits>

namespace game {

DemoRoute::DemoRoute() {
    for (const std::string& point : Split(Device::CommandLineValue("--route"), ';', true)) {
        // The height comes last in the text but goes into y: "100|200|50" becomes (100, 50, 200).
        if (Vector3 p; std::sscanf(point.c_str(), "%f|%f|%f", &p.x, &p.z, &p.y) == 3)
            m_Points.push_back(p);
        else
            Log::Error("No place of a route, which is x|z|height: {}", point);
    }
}

AircraftAutoPilotStrategy DemoRoute::Follow(const Aircraft& i_Aircraft) {
    constexpr float c_Ahead = 260, c_Reached = 180; // m
    if (auto* health = i_Aircraft.GetComponent<EntityHealth>())
        for (DamageType type : {DamageType::Bullet, DamageType::Flak, DamageType::Rocket, DamageType::Bomb})
            health->SetDamageReduction(type, 1);
    const Vector3 place = i_Aircraft.transform().position();
    auto wayTo = [&](const Vector3& i_Point) { return Vector3(i_Point.x - place.x, 0, i_Point.z - place.z); };
    // Measured flat, without height. The index stops at the last point, which stays the target.
    if (m_Next + 1 < m_Points.size() && wayTo(m_Points[m_Next]).magnitude() < c_Reached) ++m_Next;
    const Vector3 next = m_Points[m_Next], way = wayTo(next);
    // From 1000 m away the target lies 260 m ahead; from 100 m it is the point itself. The inner
    // max avoids a division by zero right above it.
    const Vector3 ahead = place + way * std::min(1.f, c_Ahead / std::max(way.magnitude(), 1.f));
    const Land* land = Land::Current();
    const float ground = land && land->shape ? std::max(0.f, land->shape->Height(ahead.x, ahead.z)) : 0;
    AircraftAutoPilotStrategy wish;
    wish.targetType = AircraftAutoPilotTargetType::Static;
    wish.targetPosition = {ahead.x, ground + next.y, ahead.z};
    wish.idealSpeed = std::numeric_limits<float>::max();
    return wish;
}

} // namespace game
