// An aircraft of a match: the player's, other players' and bots' alike. It neither flies nor fights by itself: it ties the
// components that do together, gives them the numbers of its equipment, and hands on every phase that the manager calls.
//
//   auto* aircraft = Instantiate("aircraft/fumk2/aircraft")->GetComponent<Aircraft>();
//   aircraft->Launch({.equip = Aircraft::StandardEquip("fumk2"), .startSpeed = 90});
#pragma once

#include "framework/runtime/physics_manager.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/aircraft/maneuvers.h"
#include "game/match/combat/guns.h"
#include "game/match/network/network_object.h"
#include "game/player/aircraft_documents.h"
#include "game/records/spawn_data.h"

namespace game {

struct PTD_AircraftMatch;
struct PTD_EngineMatch;
struct PTD_FuselageMatch;

struct AircraftLaunch { // who flies it, with what, and how fast it appears
    AircraftEquip equip;
    std::string ownerPlayerId;
    float startSpeed = 0; // m/s
    bool bHasConsumableWep = false, bHasConsumableEvasiveManeuver = false;
    std::vector<AircraftSpawnData::Modifier> modifiers = {};
};

class Aircraft : public Component, public IEntityAircraft, public INetworkAwake {
public:
    static AircraftEquip StandardEquip(const std::string& i_AircraftId); // what is on a new one

    void Launch(const AircraftLaunch& i_Launch);               // once
    void NetworkAwake(const NetworkValues& i_Params) override; // the same, with the AircraftSpawnData of a match
    const AircraftLaunch& settings() const { return m_Settings; }
    const std::string& ownerPlayerId() const override { return m_Settings.ownerPlayerId; }
    float ComputeTotalModifierValue(TargetProperty i_Property) const override;
    EntityHealth* entityHealthComponent() const { return m_EntityHealth.get(); }
    Guns* gunsComponent() const { return m_Guns.get(); }
    AircraftPhysics* aircraftPhysics() const { return m_AircraftPhysics.get(); }
    AircraftSimulationParams* aircraftSimulationParams() const { return m_SimulationParams; }
    AircraftWepNetwork* wepNetwork() const { return m_WepNetwork; }
    AircraftRollNetwork* rollNetwork() const { return m_RollNetwork; }
    EntityContainer& container() { return m_Container; }
    bool IsSupportingWep() const;
    bool IsSupportingEvasiveManeuver() const;

    void SetEngineParameters(float i_MaxSpeed, float i_RateOfClimb); // km/h, m/s
    void SetEnvSeaLevel(float i_Height);
    // What a bot makes of its equipment.
    void SetMaxSpeedMultiplier(float i_Factor) { Retune(m_Multipliers.maxSpeed, i_Factor); }
    void SetRateOfClimbMultiplier(float i_Factor) { Retune(m_Multipliers.rateOfClimb, i_Factor); }
    void SetMaxAltitudeMultiplier(float i_Factor) { Retune(m_Multipliers.maxAltitude, i_Factor); }
    void SetTurnTimeMultiplier(float i_Factor) { Retune(m_Multipliers.turnTime, i_Factor); }
    void SetRollTimeMultiplier(float i_Factor) { Retune(m_Multipliers.rollTime, i_Factor); }
    void SetDamageScale(float i_Scale);       // that it takes
    void SetDamageMultiplier(float i_Factor); // that it deals
    void SetHorizontalShiftScale(float i_Scale);

    std::string entityId() const override { return m_Settings.equip.id; }
    Category entityCategory() const override { return Category::Aircraft; }
    Role entityRole() const override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { m_Container.Destroy(); }

private:
    void TakeEngine(const PTD_EngineMatch& i_Engine);
    void TakeFuselage(const PTD_FuselageMatch& i_Fuselage);
    void TakeHealthAndGuns();
    void Retune(float& o_Multiplier, float i_Factor);
    struct Multipliers {
        float maxSpeed = 1, rateOfClimb = 1, maxAltitude = 1, turnTime = 1, rollTime = 1;
    } m_Multipliers;
    AircraftLaunch m_Settings;
    EntityContainer m_Container;
    Ref<AircraftPhysics> m_AircraftPhysics;
    Ref<EntityHealth> m_EntityHealth;
    Ref<Guns> m_Guns;
    std::shared_ptr<const PTD_AircraftMatch> m_TdAircraftMatch;
    std::shared_ptr<const PTD_EngineMatch> m_TdEngineMatch;
    std::shared_ptr<const PTD_FuselageMatch> m_TdFuselageMatch;
    // Kept by the container, as long as the aircraft itself.
    AircraftWepNetwork* m_WepNetwork = nullptr;
    AircraftRollNetwork* m_RollNetwork = nullptr;
    AircraftSimulationParams* m_SimulationParams = nullptr;
    AircraftWEPParams* m_WepParams = nullptr;
    AircraftRollParams* m_RollParams = nullptr;
};

// All aircraft of the scene, in the order in which they came. It drives them, so that they advance together.
class AircraftManager : public ZoSingletonSingleScene<AircraftManager>, public IZoPhysicsObject {
public:
    bool RegisterAircraft(Aircraft* i_Aircraft);
    bool UnregisterAircraft(Aircraft* i_Aircraft);
    int aircraftCount() const { return int(m_AircraftList.size()); }
    Aircraft* GetAircraft(int i_Index) const {
        return i_Index >= 0 && i_Index < aircraftCount() ? m_AircraftList[size_t(i_Index)].get() : nullptr;
    }
    int GetAircraftIndex(Aircraft* i_Aircraft) const;
    void SetSeaLevel(float i_EnvSeaLevel);
    auto& onAircraftRegisteredEvent() { return m_OnAircraftRegisteredEvent.port(); }
    auto& onAircraftUnregisteredEvent() { return m_OnAircraftUnregisteredEvent.port(); }

    static constexpr Main<&AircraftManager::RegisterAircraft> RegisterAircraftMain{};
    static constexpr Main<&AircraftManager::UnregisterAircraft> UnregisterAircraftMain{};
    static constexpr Main<&AircraftManager::aircraftCount> aircraftCountMain{};
    static constexpr Main<&AircraftManager::GetAircraft> GetAircraftMain{};
    static constexpr Main<&AircraftManager::SetSeaLevel> SetSeaLevelMain{};

    void PreparePhysics() override;
    void BeginPhysics(int, float) override;
    void PrePhysicsStep(float i_DeltaTime) override;
    void PhysicsStep(float i_DeltaTime) override;
    void PostPhysicsStep(float i_DeltaTime) override;
    void EndPhysics(int, float) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { ZoPhysicsManager::UnregisterObjectMain(this); }
    void OnUpdate() override;
    void OnLateUpdate() override;

private:
    template <class F>
    void ForAll(F i_Call);
    std::vector<Ref<Aircraft>> m_AircraftList;
    float m_EnvSeaLevel = 0;
    Event<Aircraft&> m_OnAircraftRegisteredEvent, m_OnAircraftUnregisteredEvent;
};

} // namespace game
