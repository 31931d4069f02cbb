// An aircraft that touches the ground, a house or a ship has crashed, one that touches the sea has sunk; each once, for good,
// and on all machines. Its pilot's machine and the server decide; the others hear of it. It also knows how large the aircraft
// is, for those who aim at it or look out for it.
#pragma once

#include "engine/objects/component.h"
#include "engine/physics/collider.h"
#include "game/match/network/network_object.h"

namespace game {

class AircraftPhysics;
class EntityHealth;

class AircraftCollisionHandler : public Component {
public:
    void HitGround(const Vector3& i_Point, const Vector3& i_Normal); // and tells everybody
    void OnGroundCollision(const Vector3& i_ContactPoint, const Vector3& i_ContactNormal);
    void OnSeaCollision();

    const Bounds& localSpaceBounds() const; // of all that can be hit, in the aircraft's frame
    Bounds worldSpaceBounds() const;
    Vector3 boundingSphereCenter() const;
    float boundingSphereRadius() const;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnCollisionEnter(const engine::Contact& i_Contact) override;
    void OnTriggerEnter(Collider& i_Other) override;

private:
    bool MayDecide() const;
    Bounds BoundsOf(const Transform* i_Frame) const; // none: the world
    void ExplodeAgainst(const Vector3& i_ContactPoint, const Vector3& i_ContactNormal);
    void SunkAgainst();
    void On_Network_GroundCollision(const NetworkObjectEvent& i_Event);
    void On_Network_SeaCollision(const NetworkObjectEvent& i_Event);
    Ref<NetworkObject> m_NetworkObject;
    Ref<EntityHealth> m_Health;
    Ref<AircraftPhysics> m_Physics;
    bool m_bGroundCollisionExecuted = false, m_bSeaCollisionExecuted = false;
    std::vector<Ref<Collider>> m_Colliders;
    mutable Bounds m_LocalBounds; // measured once, when somebody asks
};

} // namespace game
