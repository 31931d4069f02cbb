/*
 * Overwrites the wishes for the controls while a manoeuvre runs. The roll assist is started and
 * stopped through SetManeuverData, the other one follows a flag in the aircraft's state.
 */
#include "game/match/aircraft/maneuver_assists.h"

#include "engine/objects/scene_object.h"
#include "game/match/aircraft/aircraft_physics.h"

namespace game {

void AircraftRollAssist::SetManeuverData(float i_Direction, float i_RollTimer) {
    m_Direction = i_Direction;
    m_RollTimer = i_RollTimer;
}
void AircraftRollAssist::Run(float i_DeltaTime, const Wishes&, Wishes& io_Wishes) {
    if (m_Direction == 0) return;
    m_RollTimer = std::max(m_RollTimer - i_DeltaTime, 0.f);
    // Full roll until the timer is out, then full pull until SetManeuverData is called with
    // direction 0.
    io_Wishes.physics.SetControl(m_RollTimer > 0 ? Vector3(0, 0, m_Direction) : Vector3(0, -1, 0));
    io_Wishes.physics.SetThrottle(1);
}

void AircraftWEPAssist::OnCreated() {
    m_Physics = GetComponent<AircraftPhysics>();
}
void AircraftWEPAssist::Run(float, const Wishes&, Wishes& io_Wishes) {
    // Stick and buttons stay as they were wished.
    if (m_Physics && m_Physics->aircraftState().inputExtra.bWepActive) io_Wishes.physics.SetThrottle(1);
}

} // namespace game

template struct engine::Class<game::AircraftRollAssist>;
template struct engine::Class<game::AircraftWEPAssist>;
