/*
 * Warns the player by sound of ground ahead, lost thrust and an enemy behind him. OnTick gathers
 * the three dangers from the state of his aircraft and hands each to Hear, which repeats its clip
 * at intervals. Ground goes first and silences the other two.
 */
#include "game/match/hud/pilot_alarms.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/places/altimetry.h"

namespace game {

void UIPage_PilotAlarms::Alarm::Visit(Fields& v) {
    v("clip", clip);
    v("pause", pause);
}
void UIPage_PilotAlarms::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("source", m_Source);
    v("ground", m_Ground);
    v("fire", m_Fire);
    v("tail", m_Tail);
    v("groundTime", m_GroundTime);
    v("fireHealth", m_FireHealth);
    v("tailDistance", m_TailDistance);
    v("tailTime", m_TailTime);
}

// Looks at seven evenly spaced moments, the last at i_Seconds, assuming constant acceleration.
// Sinking at 100 m/s from 300 m over a surface at 0, with 3.5 s to look, the sixth look is at
// exactly 0 and the seventh, at -50, answers true.
bool UIPage_PilotAlarms::IsGroundAhead(const Vector3& i_Position, const Vector3& i_Velocity,
                                       const Vector3& i_Acceleration, float i_Seconds) {
    constexpr int c_Looks = 7;
    for (int i = 1; i <= c_Looks; ++i) {
        const float time = i_Seconds * float(i) / c_Looks;
        const Vector3 place = i_Position + i_Velocity * time + i_Acceleration * (time * time / 2);
        const float surface = AltimetryManager::envSeaLevelMain() + AltimetryManager::GetAltitudeMain(place.x, place.z);
        if (place.y < surface) return true;
    }
    return false;
}
bool UIPage_PilotAlarms::IsOnTail(const Transform& i_Prey, const Transform& i_Hunter, float i_Distance) {
    constexpr float c_Behind = 0.5f, c_Aims = 0.966f; // cosines of 60 and 15 degrees
    const Vector3 way = i_Prey.position() - i_Hunter.position();
    const float distance = way.magnitude();
    // The dot products are compared with cosine times distance, which spares normalizing the way.
    // A hunter 400 m straight behind and aiming ahead gives 400, above both 200 and 386.4. Places
    // within 1 m are refused, as they give no useful direction.
    return distance > 1 && distance < i_Distance && Dot(i_Prey.forward(), way) > c_Behind * distance &&
           Dot(i_Hunter.forward(), way) > c_Aims * distance;
}

bool UIPage_PilotAlarms::IsHunted(const Aircraft& i_Own) const {
    bool bHunted = false;
    ForEachAircraft([&](Aircraft& i_Other) {
        bHunted |=
            SideOf(i_Other.object()) == Side::Enemy && IsOnTail(i_Own.transform(), i_Other.transform(), m_TailDistance);
    });
    return bHunted;
}
// The answer tells whether there is danger, not whether a clip was played; OnTick relies on that
// between two clips. The wait runs down without danger too, so one that flickers does not restart
// the clip early.
bool UIPage_PilotAlarms::Hear(Alarm& io_Alarm, bool i_bDanger) {
    io_Alarm.wait = std::max(io_Alarm.wait - Clock::deltaTime, 0.f);
    if (!i_bDanger || io_Alarm.wait > 0) return i_bDanger;
    io_Alarm.wait = io_Alarm.pause;
    if (m_Source) m_Source->PlayOneShot(io_Alarm.clip);
    return true;
}
void UIPage_PilotAlarms::OnTick() {
    const auto* own = referenceGo() && IsOwnAircraft() ? referenceGo()->GetComponent<Aircraft>() : nullptr;
    const AircraftPhysics* physics = own ? own->aircraftPhysics() : nullptr;
    const bool bFlies = physics && EntityHealth::IsAlive(referenceGo()) &&
                        (!own->machinePilot() || own->machinePilot()->aiMode() == AiMode::Disabled);
    // Until he flies again, the waits and m_Hunted keep their values.
    if (!bFlies) return;
    const AircraftState& state = physics->aircraftState();
    const auto& motion = state.kinematics;
    // One frame without a hunter starts the count anew. It stands before the return below, so it
    // goes on during a ground alarm.
    m_Hunted = IsHunted(*own) ? m_Hunted + Clock::deltaTime : 0;
    const bool bGround = IsGroundAhead(own->transform().position(), motion.velocity, motion.acceleration, m_GroundTime);
    const bool bFire = state.inputExtra.damages.thrustEfficiency < m_FireHealth;
    if (Hear(m_Ground, bGround)) return;
    Hear(m_Fire, bFire);
    Hear(m_Tail, m_Hunted > m_TailTime);
}

} // namespace game

template struct engine::Class<game::UIPage_PilotAlarms>;
