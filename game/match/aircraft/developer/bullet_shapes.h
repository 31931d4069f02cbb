// For developers: every group of bullets in the air, as the capsule that it sweeps in a step and that hits what it touches.
#pragma once

#include "engine/objects/component.h"
#include "game/match/combat/guns/gun.h"

namespace game {

class BulletShapes final : public Component {
public:
    struct Capsule { // its ends are round: they stand half a diameter inside
        Vector3 start, end;
        float radius = 0.5f;
    };
    static Capsule CapsuleOf(const Gun::BulletGroup& i_Group, float i_BulletRadius);

protected:
    void OnLateUpdate() override;
};

} // namespace game
