// An aircraft that touches the ground has crashed, one that touches the sea has sunk; each once, and for good.
#pragma once

#include "engine/objects/component.h"
#include "engine/physics/collider.h"
#include "game/common/namespace.h"

namespace game {

class AircraftPhysics;

class AircraftCollisionHandler : public Component {
public:
    void OnGroundCollision(const Vector3& i_ContactPoint, const Vector3& i_ContactNormal);
    void OnSeaCollision();

protected:
    void OnCreated() override;
    void OnCollisionEnter(const engine::Contact& i_Contact) override;
    void OnTriggerEnter(Collider& i_Other) override;

private:
    Ref<AircraftPhysics> m_Physics;
    bool m_bGroundCollisionExecuted = false, m_bSeaCollisionExecuted = false;
};

} // namespace game
