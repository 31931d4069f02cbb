/*
 * Keeps a set of computer-flown aircraft circling over a list of points. On the master OnUpdate()
 * launches each missing drone, steers the flying ones from point to point and lets a lost one spin
 * down until it is removed, after which the next frame launches a successor. SteerTowards() and
 * NearestEnemy() are helpers that do not depend on the drones' own state.
 */
#include "game/match/session/drones.h"
#include "game/match/aircraft/aircraft_manager.h"

#include "engine/objects/fields.h"
#include "engine/objects/template.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network.h"
#include "game/titledata/game_playfab.h"

template struct engine::Class<game::Drones>;

namespace game {

Vector2 SteerTowards(const Transform& i_Aircraft, const Vector3& i_Point, float i_Keenness) {
    Vector3 way = i_Aircraft.InverseTransformDirection(i_Point - i_Aircraft.position()).normalized();
    // A point straight behind has almost no sideways part and would hardly cause a turn; pushing x
    // to 1 or -1 forces a full one.
    if (way.z < 0) way.x = std::copysign(1.f, way.x);
    // With a keenness of 1 a sideways part of 0.2 gives half a push, and from 0.4 on the push is
    // full.
    return {Clamp(way.x * 2.5f * i_Keenness, -1, 1), Clamp(way.y * 3 * i_Keenness, -1, 1)};
}

static bool IsFlying(const Aircraft& i_Aircraft) {
    return i_Aircraft.aircraftPhysics() && !i_Aircraft.aircraftPhysics()->aircraftState().inputExtra.damages.IsLost();
}
// Returns null when nobody qualifies. The aircraft itself drops out because its team equals its
// own, and lost ones are passed over.
Aircraft* NearestEnemy(const Aircraft& i_Aircraft) {
    auto teamOf = [](const Aircraft& a) {
        return a.GetComponent<TeamComponent>() ? a.GetComponent<TeamComponent>()->teamName() : "";
    };
    auto farness = [&](const Aircraft& a) {
        return Distance(a.transform().position(), i_Aircraft.transform().position());
    };
    Aircraft* nearest = nullptr;
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i)
        if (Aircraft* other = AircraftManager::GetAircraftMain(i); other && IsFlying(*other) &&
                                                                   teamOf(*other) != teamOf(i_Aircraft) &&
                                                                   (!nearest || farness(*other) < farness(*nearest)))
            nearest = other;
    return nearest;
}

void Drones::Visit(Fields& v) {
    v("aircraft", m_Aircraft);
    v("team", m_Team);
    v("points", m_Points);
    v("speed", m_Speed);
    v("throttle", m_Throttle);
    v("fallTime", m_FallTime);
}
void Drones::OnStart() {
    // Without points no drone exists, so OnUpdate() returns early and the modulo by the number of
    // points never meets zero.
    m_Flying.resize(m_Points.empty() ? 0 : m_Aircraft.size());
}
void Drones::Launch(size_t i_Drone) {
    Drone& drone = m_Flying[i_Drone];
    // Spreads the drones evenly over the circuit: three drones on six points start at 0, 2 and 4.
    size_t at = i_Drone * m_Points.size() / m_Flying.size();
    // Also clears the falling time, so that a successor does not inherit it.
    drone = {nullptr, (at + 1) % m_Points.size(), 0};
    SceneObject* object = Instantiate("aircraft/" + m_Aircraft[i_Drone] + "/aircraft");
    if (!object) return;
    object->transform().SetPose(m_Points[at], Quaternion::LookRotation(m_Points[drone.next] - m_Points[at]));
    drone.aircraft = object->GetComponent<Aircraft>();
    if (!drone.aircraft) return;
    auto data = Aircraft::StandardSpawnData(m_Aircraft[i_Drone]);
    data->teamName = m_Team;
    data->startSpeed = m_Speed;
    drone.aircraft->Launch(data.get());
}
void Drones::OnUpdate() {
    // The emptiness check must come first, as front() needs at least one aircraft name.
    if (m_Flying.empty() || !Network::bIsMaster() || !GamePlayFab::GetAircraftPurchase(m_Aircraft.front()))
        return; // the title data is still on its way
    for (size_t i = 0; i < m_Flying.size(); ++i) {
        Drone& drone = m_Flying[i];
        if (!drone.aircraft) {
            Launch(i);
            continue;
        }
        InputActions& stick = drone.aircraft->aircraftPhysics()->rawActions();
        if (!IsFlying(*drone.aircraft)) { // it spins down
            stick.SetThrottle(0);
            stick.SetControl({0.2f, 0.35f, 0.8f});
            // Time adds up only while the drone is lost. Clearing the pointer makes the next
            // update launch a new one.
            if ((drone.falling += Clock::deltaTime) > m_FallTime) {
                Destroy(&drone.aircraft->object());
                drone.aircraft = nullptr;
            }
            continue;
        }
        const Transform& plane = drone.aircraft->transform();
        // The index wraps around, so after the last point the circuit begins anew.
        if (Distance(plane.position(), m_Points[drone.next]) < 220) drone.next = (drone.next + 1) % m_Points.size();
        Vector2 push = SteerTowards(plane, m_Points[drone.next]);
        stick.SetThrottle(m_Throttle);
        // One sideways push feeds both the first and the third axis, with opposite signs.
        stick.SetControl({push.x, -push.y, -push.x});
    }
}

} // namespace game
