// Shows the pilot where his bomb would fall now: a mark on the ground with the radii of full damage and of none. Its colours
// tell whether an enemy is inside, and how far the rack is loaded. It is off until somebody enables it on the player's own
// aircraft; bombers have another sight.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/component.h"
#include "game/common/namespace.h"

namespace engine {
class Collider;
}

namespace game {

class Aircraft;
class Armament;
class ArmamentBomb;

class AircraftBombTargetController : public Component {
public:
    enum class BombTargetState : int32_t { OutOfRange, InsideOuterCircle, InsideInnerCircle, Recharging };
    // Low it is always seen, high never, and between the two in a dive that is steep enough.
    static bool IsInSight(float i_Height, float i_Nose, float i_MinHeight, float i_MaxHeight, float i_MaxAngle);
    BombTargetState state() const { return m_State; }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnLateUpdate() override;
    void OnDisabled() override;

private:
    bool ComputeImpact(Vector3& o_Place) const;
    void Move(const Vector3& i_Place);
    BombTargetState FindState(const ArmamentBomb& i_Bomb, float i_Inner, float i_Outer) const;
    bool HasEnemyWithin(float i_Radius) const;

    Color m_FreeColor{1, 1, 1, 0.85f}, m_HitColor{1, 0.12f, 0.06f, 1}, m_RechargingColor{0.5f, 0.5f, 0.5f, 0.8f},
        m_RechargedColor{1, 0.92f, 0.016f, 0.5f};
    float m_FillStrength = 0.14f;
    Ref<Aircraft> m_Aircraft;
    BombTargetState m_State = BombTargetState::OutOfRange;
    bool m_bHasPlace = false;
    Vector3 m_Place, m_Velocity;
};

} // namespace game
