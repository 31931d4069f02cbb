// A projectile is what an armament has launched. All peers fly their own copy; only the deciding side says that one
// goes off, and where, and then it does so for everybody. Until that word comes, a copy that has touched something
// waits unseen.
//
// Its launcher sets it up, then launches it:
//
//   bomb->SetUp({.instanceId = launch.instanceId, .owner = owner(), .layers = m_Layers, .damageFactor = 1.2f});
//   bomb->Launch(velocity, correction);
#pragma once

#include "framework/runtime/physics_manager.h"
#include "game/match/combat/damage/blast.h"

namespace game {

// What a projectile harms, and what stops it.
struct ProjectileLayers {
    uint32_t damage = 0, ground = 0, sea = 0, extra = 0;
    uint32_t all() const { return damage | ground | sea | extra; }
    void Visit(Fields& v);
};

class Projectile : public Component, public IZoPhysicsObject {
public:
    enum class Kind { Bomb, Rocket, Flak };
    struct Setup {
        int instanceId = 0;
        SceneObject* owner = nullptr;
        ProjectileLayers layers;
        float damageFactor = 1, radiusFactor = 1;
        Armament::DamageModifiers entityDamageModifiers;
    };
    struct Explosion { // as the deciding side saw it
        Vector3 position;
        Quaternion rotation;
        float factor = 1;
        bool bWater = false;
    };

    virtual Kind kind() const = 0;
    void SetUp(Setup i_Setup);
    int instanceId() const { return m_Setup.instanceId; }
    SceneObject* owner() const { return m_Owner.get(); }
    const std::string& ownerPlayerId() const { return m_Source.sourcePlayerId; } // empty: nobody
    std::string ownerAircraftId() const { return m_Source.GetSourceAircraftId(); }
    IEntityAircraft::Role ownerAircraftRole() const { return m_Source.sourceAircraftEntityRole; }
    bool bLaunched() const { return m_bLaunched; }
    bool bExploded() const { return m_bExploded; }
    virtual Vector3 position() const { return transform().position(); }
    virtual Quaternion rotation() const { return transform().rotation(); }

    virtual void Explode(const Explosion& i_Explosion) = 0; // told by ArmamentsNetworkHelper; once

    auto& onLaunched() { return m_OnLaunched.port(); }
    auto& onExploded() { return m_OnExploded.port(); } // where, how far it reaches, and whether in water

    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

    bool MarkLaunched(); // false: it was already
    bool MarkExploded();
    void TriggerExplode(float i_Factor, bool i_bWater);
    bool bExplodeTriggered() const { return m_bExplodeTriggered; }
    bool IsOwners(const Collider& i_Collider) const;
    EntityHealthDamageSource source() const;
    Blast NewBlast(DamageType i_Type, float i_Damage, float i_FullRadius, float i_OuterRadius) const;
    void RaiseLaunched() { m_OnLaunched.Raise(); }
    void RaiseExploded(const Vector3& i_Position, float i_Radius, bool i_bWater) {
        m_OnExploded.Raise(i_Position, i_Radius, i_bWater);
    }
    const Setup& setup() const { return m_Setup; }

private:
    Ref<SceneObject> m_Model;
    Setup m_Setup;
    Ref<SceneObject> m_Owner;
    EntityHealthDamageSource m_Source; // remembered: who dropped it may be gone when it strikes
    bool m_bLaunched = false, m_bExplodeTriggered = false, m_bExploded = false;
    Event<> m_OnLaunched;
    Event<Vector3, float, bool> m_OnExploded;
};

// A projectile that really flies: it moves in the steps of the physics, sweeps what lies on its way, since nothing so
// small and fast can be left to contacts, and is shown between its last two places.
class FlyingProjectile : public Projectile {
public:
    Vector3 position() const override { return m_Position; }
    Quaternion rotation() const override { return m_Rotation; }
    void Explode(const Explosion& i_Explosion) override;
    void PhysicsStep(float i_DeltaTime) override;
    void PostPhysicsStep(float) override;
    void EndPhysics(int, float) override;

    // What it would cost whom if it went off there, and who would have done it.
    bool CalculateDamage(const Vector3& i_Point, float i_Factor, EntityHealthDamageSource& o_Source,
                         EntityHealthNetworkHelper::Damages& o_Damages) const;

protected:
    struct Figures {
        DamageType damageType = DamageType::Bomb;
        float damage = 0, fullRadius = 0, outerRadius = 0;
        float waterFactor = 1;
        float sweepRadius = 0;
        float longestFlight = 0;    // s, then it goes without a bang
        bool bStartsInside = false; // what it is in already stops it, too
        size_t maxColliders = Blast::c_MaxColliders;
    };
    virtual Figures figures() const = 0;
    virtual void Fly(float i_DeltaTime) = 0; // calls MoveTo

    void OnLateUpdate() override;
    void StartAt(const Vector3& i_Position, const Quaternion& i_Rotation);
    void MoveTo(const Vector3& i_Position, const Quaternion& i_Rotation);
    float lifetime() const { return m_Lifetime; }

private:
    bool IsFlying() const { return bLaunched() && !bExplodeTriggered() && !bExploded(); }
    Vector3 m_PrevPosition, m_Position;
    Quaternion m_PrevRotation, m_Rotation;
    float m_Lifetime = 0;
};

} // namespace game
