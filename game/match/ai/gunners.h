// Gunners: whoever serves the turrets of a bomber, the guns of a ship or a flak cannon. Each keeps to his target as long as he
// can reach it, else he takes the nearest enemy aircraft. He leads it, turns his mount as fast as that can turn, and fires.
// Only the owner's machine decides; the others see what the weapons do. Dead or without a team they rest.
#pragma once

#include "engine/objects/asset.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/combat/entity_container.h"
#include "game/match/combat/guns/sockets.h"

#include <functional>
#include <vector>

namespace game {

class AircraftCollisionHandler;
class Armaments;
class EntityHealth;
class Guns;
class NetworkObject;
class TeamComponent;

struct GunnersParams : SettingsAsset {
    float limitTolerance = 1.1f;        // of the mount's limits, when he judges whom he can reach
    float aircraftEngageRangeScale = 1; // of the weapon's range: a new target is nearer than that
    void Visit(Fields& v) override;
};

class Gunners : public TurretCrew, public IInjectable, public IPostInitializable, public IPhysicsComponent {
public:
    SceneObject* GetTarget(int i_Mount) const; // of one of them; none while he has none
    void Inject(EntityContainer& i_Container) override;
    void OnPrePhysicsStep(float i_DeltaTime) override;

protected:
    struct Reach { // where an enemy must be
        Vector2 yaw, pitch;
        float engageRange, keepRange;
        float minAltitude = -std::numeric_limits<float>::max();
    };
    struct Order { // to the mount: how far to turn, -1 to 1, and what was aimed at
        float horizontal = 0, vertical = 0;
        float yawError = 0, pitchError = 0; // radians
        float distance = 0;                 // of what it is to point at
    };
    virtual void StepMount(int i_Mount, float i_DeltaTime) = 0;
    virtual bool HasWeapons() const = 0;

    void PrepareMounts(size_t i_Count) { m_Targets.resize(i_Count); }
    static Reach ReachOf(const WeaponSocket& i_Mount, const GunnersParams& i_Params, float i_Range);
    SceneObject* UpdateTarget(int i_Mount, const Transform& i_Pivot, const Reach& i_Reach);
    static Order TurnTowards(const WeaponSocket& i_Mount, const Vector3& i_Lead, float i_DeltaTime);

private:
    bool MayServe() const;
    bool CanEngage(const SceneObject& i_Target, const Transform& i_Pivot, const Reach& i_Reach) const;
    Ref<EntityHealth> m_EntityHealth;
    Ref<TeamComponent> m_TeamComponent;
    Ref<NetworkObject> m_NetworkObject;
    std::vector<Ref<SceneObject>> m_Targets; // of each mount
};

class TurretsAIParams final : public GunnersParams {
public:
    float aircraftMaxRangeScale = 2; // of the gun's range: a target is kept until then
    float precisionFactor = 1;       // of the cone in which he fires
    float burst = 0, pause = 0;      // s: how long he fires before he takes aim anew; 0: on and on
    void Visit(Fields& v) override;
};
class FlakCannonAIParams final : public GunnersParams {};

// The turrets fire when they point at where the bullets will meet the enemy.
class TurretsAI final : public Gunners {
public:
    void Inject(EntityContainer& i_Container) override;
    void PostInitialize() override;
    void Visit(Fields& v) override;

protected:
    void StepMount(int i_Mount, float i_DeltaTime) override;
    bool HasWeapons() const override { return m_Guns && m_Params; }

private:
    bool IsAimed(const Order& i_Order, float i_BulletRadius, const SceneObject& i_Target) const;
    bool KeepsFiring(int i_Mount, float i_DeltaTime); // or rests after a burst
    Ref<TurretsAIParams> m_Params;
    Ref<Guns> m_Guns;
    std::vector<float> m_Bursts; // of each mount: s fired, or below 0 to rest
};

// Flak fires at a place in the sky, as soon as it has a target: the shell bursts there, wherever the barrel points by then.
class FlakCannonAI final : public Gunners {
public:
    void Inject(EntityContainer& i_Container) override;
    void PostInitialize() override;
    void Visit(Fields& v) override;

protected:
    void StepMount(int i_Mount, float i_DeltaTime) override;
    bool HasWeapons() const override { return m_Armaments && m_Params; }

private:
    Ref<FlakCannonAIParams> m_Params;
    Ref<Armaments> m_Armaments;
};

} // namespace game
