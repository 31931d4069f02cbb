#include "game/match/aircraft/collision_handler.h"

#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "game/match/aircraft/aircraft_physics.h"

namespace game {

void AircraftCollisionHandler::OnCreated() { m_Physics = GetComponent<AircraftPhysics>(); }
void AircraftCollisionHandler::OnCollisionEnter(const engine::Contact& i_Contact) {
    int layer = i_Contact.other ? i_Contact.other->object().layer() : -1;
    if ((layer != LayerGround && layer != LayerProps) || i_Contact.points.empty()) return;
    OnGroundCollision(i_Contact.points[0].point, i_Contact.points[0].normal);
}
void AircraftCollisionHandler::OnTriggerEnter(Collider& i_Other) {
    if (i_Other.object().layer() == LayerSea) OnSeaCollision();
}
void AircraftCollisionHandler::OnGroundCollision(const Vector3&, const Vector3&) {
    if (!std::exchange(m_bGroundCollisionExecuted, true) && m_Physics) m_Physics->aircraftState().SetCrashed(true);
}
void AircraftCollisionHandler::OnSeaCollision() {
    if (!std::exchange(m_bSeaCollisionExecuted, true) && m_Physics) m_Physics->aircraftState().SetSunk(true);
}

} // namespace game

template struct engine::Class<game::AircraftCollisionHandler>;
