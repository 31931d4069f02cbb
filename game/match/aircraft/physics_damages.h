// This component makes shot parts felt in flight: from the health of its engines, wings and elevators the flight model
// learns how much thrust is left, how well the aircraft still turns, and to which side it pulls.
#pragma once

#include "game/match/combat/damage/damageable_parts.h"

#include <array>

namespace game {

class AircraftPhysics;

enum class AircraftPhysicsPart : int32_t { Wings, Elevators, Engines };
ENUM_NAMES(AircraftPhysicsPart)

class AircraftPhysicsDamages : public Component {
public:
    int wingCount() const { return int(ListOf(AircraftPhysicsPart::Wings).size()); }
    int elevatorCount() const { return int(ListOf(AircraftPhysicsPart::Elevators).size()); }
    int engineCount() const { return int(ListOf(AircraftPhysicsPart::Engines).size()); }
    float HealthOf(AircraftPhysicsPart i_Part) const; // of all of the kind together
    float wingsBalance() const;                       // the first wing's health less the second's
    void ApplyStatus(float i_Health, AircraftPhysicsPart i_Part, int i_Index); // 0 to 1
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    const std::vector<float>& ListOf(AircraftPhysicsPart i_Part) const { return m_Health[size_t(i_Part)]; }
    void UpdateAircraftSimulation();
    void SetDestroyed(bool i_bDestroyed);
    void OnPreDestroyed(EntityHealth&, const EntityHealthDamageSource&, const EntityDamagedEventParams&) {
        SetDestroyed(true);
    }
    void OnRespawned(EntityHealth&);
    void OnStateUpdated(EntityHealth&, const EntityStateUpdatedEventParams& i_Params) {
        SetDestroyed(i_Params.currEntityHealth == 0);
    }

    int32_t m_NumWings = 2, m_NumElevators = 2, m_NumEngines = 1;
    std::array<std::vector<float>, 3> m_Health;
    Ref<AircraftPhysics> m_Physics;
    Ref<EntityHealth> m_EntityHealth;
};

// Stands on a part whose damage the flight model should feel.
class DamageablePartEffectPhysicsDamage : public DamageablePartEffect {
public:
    void OnPartDamaged(const EntityHealthDamageSource&, const PartDamagedEventParams& i_Params) override {
        Report(i_Params.currPartHealthPercentage);
    }
    void OnPartStateUpdated(const PartStateUpdatedEventParams& i_Params) override {
        Report(i_Params.currPartHealthPercentage);
    }
    void Visit(Fields& v) override;

private:
    void Report(float i_Health) {
        if (m_DamageHandler) m_DamageHandler->ApplyStatus(i_Health, m_PhysicsPart, m_PartIndex);
    }
    Ref<AircraftPhysicsDamages> m_DamageHandler;
    AircraftPhysicsPart m_PhysicsPart = AircraftPhysicsPart::Wings;
    int32_t m_PartIndex = 0;
};

} // namespace game
