// An aircraft of a match: the player's, other players' and bots' alike. It neither flies nor fights by itself: it ties the
// components that do together, gives them the numbers of its equipment, and hands on every phase that the manager calls.
// Modes and bots tune it while it flies: each number keeps its multiplier.
//
//   Network::InstantiateObject("aircraft", prefab, place, rotation, {Aircraft::StandardSpawnData("fumk2")});
//   aircraft->SetTurnTimeMultiplier(1.5f);
#pragma once

#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/aircraft/in_game_modifiers.h"
#include "game/match/aircraft/maneuvers.h"
#include "game/match/combat/guns/guns.h"
#include "game/match/network/network_object.h"

namespace game {

// Declarations are enough here, because the header only holds and hands out pointers to these
// types. NetworkObject needs its full header, as bIsMine calls into it inline.
class AircraftAssists;
class AircraftPredictorComponent;
class Armaments;
class EntityHealth;
class MachinePilot;
class Team;
class TeamComponent;
struct EXT_Aircraft;
struct PTD_AircraftMatch;
struct PTD_AircraftPurchase;
struct PTD_ArmorMatch;
struct PTD_EngineMatch;
struct PTD_FuselageMatch;

// Two sets of numbers exist side by side. Settings has the plain inputs with their multipliers,
// and the parameter blocks have what the simulation uses, with modifiers included. Change them
// through the setters, since a value written straight into a block is overwritten the next time
// its setter runs.
class Aircraft : public Component, public IEntityAircraft, public INetworkAwake, public IResyncable {
public:
    struct Settings { // who flies it, and what its flight was tuned from
        bool bAi = false;
        std::string ownerPlayerId, aircraftId;
        // In all four, -1 means that nothing has been assigned yet. Launch overwrites them with
        // whatever the spawn data holds.
        int32_t hangarIndex = -1, waveGroupIndex = -1, waveIndex = -1, waveAircraftIndex = -1;
        bool bIsWaveBoss = false;
        // The title data is shared and read-only. Each pointer is null before the launch and also
        // afterwards if the lookup found no entry, so test it before use.
        std::shared_ptr<const PTD_AircraftPurchase> tdAircraftPurchase;
        std::shared_ptr<const PTD_AircraftMatch> tdAircraftMatch;
        std::shared_ptr<const EXT_Aircraft> tdExtAircraft;
        std::shared_ptr<const PTD_EngineMatch> tdEngineMatch;
        std::shared_ptr<const PTD_FuselageMatch> tdFuselageMatch;
        std::shared_ptr<const PTD_ArmorMatch> tdArmorMatch;
        float maxSpeed = 0, rateOfClimb = 0, maxAltitude = 0; // km/h, m/s, m
        float turnTime = 0, rollTime = 0;                     // s for a full circle
        float turnResistance = 1, rollResistance = 1;
        // They start at 1 so that the first tuning is not scaled. The launch sets the base values
        // through the overloads that keep multipliers, so one that was set earlier still applies.
        float maxSpeedMultiplier = 1, rateOfClimbMultiplier = 1, maxAltitudeMultiplier = 1;
        float turnTimeMultiplier = 1, rollTimeMultiplier = 1;
    };
    struct BombTargetData { // what the bomb sight of this type can do
        float minHeight = 0, maxHeight = 0, angle = 0;
    };

    // With what is on a new one of its type.
    static std::shared_ptr<AircraftSpawnData> StandardSpawnData(const std::string& i_AircraftId);

    void Launch(const AircraftSpawnData* i_Data);              // once; none: nobody's, of no type
    void NetworkAwake(const NetworkValues& i_Params) override; // the same, with the data of its instantiation

    void Extract(ResyncableDataWriter& io_Writer) override;
    void ApplyState(float i_SnapshotTimestamp, ResyncableDataReader& io_Reader) override;

    const Settings& settings() const { return m_Settings; }
    const InGameModifierCollection& modifiers() const { return m_Modifiers; }
    int traitCount() const { return int(m_Traits.size()); }
    int tierSkillCount() const { return int(m_TierSkills.size()); }
    // Null for an index outside the list. The pointer leads into the aircraft's own vector and is
    // good only until a launch replaces the list.
    const InGameTrait* GetTraitByIndex(int i_Index) const { return At(m_Traits, i_Index); }
    const InGameTierSkill* GetTierSkillByIndex(int i_Index) const { return At(m_TierSkills, i_Index); }
    const ActiveConsumables& consumables() const { return m_Consumables; } // that it has brought
    // True as well without a network object, so a purely local aircraft is treated as one's own
    // and gets simulated.
    bool bIsMine() const { return !m_NetworkObject || m_NetworkObject->bIsMine(); }
    Team* team() const;

    NetworkObject* networkObject() const { return m_NetworkObject.get(); }
    EntityHealth* entityHealthComponent() const { return m_EntityHealth.get(); }
    TeamComponent* teamComponent() const { return m_TeamComponent.get(); }
    AircraftPredictorComponent* aircraftPredictorComponent() const { return m_AircraftPredictorComponent.get(); }
    MachinePilot* machinePilot() const { return m_MachinePilot.get(); }
    AircraftAssists* assists() const { return m_AircraftAssists.get(); }
    AircraftPhysics* aircraftPhysics() const { return m_AircraftPhysics.get(); }
    Guns* gunsComponent() const { return m_Guns.get(); }
    Armaments* armamentsComponent() const { return m_Armaments.get(); }
    // Null if the aircraft has no AircraftSimulation component, and the pilot parameters likewise
    // without an AircraftPilot. The WEP and roll parameters exist in any case once OnCreated has
    // run.
    AircraftSimulationParams* aircraftSimulationParams() const { return m_SimulationParams; }
    AircraftWEPParams* aircraftWepParams() const { return m_WepParams; }
    AircraftRollParams* aircraftRollParams() const { return m_RollParams; }
    AircraftPilotParams* aircraftPilotParams() const { return m_PilotParams; }
    AircraftWepNetwork* wepNetwork() const { return m_WepNetwork; }
    AircraftRollNetwork* rollNetwork() const { return m_RollNetwork; }
    // Returned by reference, so the caller works on the very container that OnCreated filled and
    // that OnDestroyed takes down.
    EntityContainer& container() { return m_Container; }
    bool IsSupportingWep() const;
    bool IsSupportingEvasiveManeuver() const;

    // Each of the three works out the whole set again, modifier total included. Call
    // GetBombTargetData once if more than one value is needed.
    float GetBombTargetMinHeight() const { return GetBombTargetData().minHeight; }
    float GetBombTargetMaxHeight() const { return GetBombTargetData().maxHeight; }
    float GetBombTargetAngle() const { return GetBombTargetData().angle; }
    BombTargetData GetBombTargetData() const;

    // What is not given stays as it was.
    void SetEngineParameters(float i_MaxSpeed, float i_MaxSpeedMultiplier, float i_RateOfClimb,
                             float i_RateOfClimbMultiplier);
    // Keeps both multipliers and replaces both base values. The four setters below each change one
    // of the numbers and end up in the overload with four arguments.
    void SetEngineParameters(float i_MaxSpeed, float i_RateOfClimb);
    void SetMaxSpeed(float i_MaxSpeed);
    void SetMaxSpeedMultiplier(float i_Multiplier);
    void SetRateOfClimb(float i_RateOfClimb);
    void SetRateOfClimbMultiplier(float i_Multiplier);
    void SetMaxAltitude(float i_MaxAltitude, float i_Multiplier);
    void SetMaxAltitude(float i_MaxAltitude) { SetMaxAltitude(i_MaxAltitude, m_Settings.maxAltitudeMultiplier); }
    void SetMaxAltitudeMultiplier(float i_Multiplier) { SetMaxAltitude(m_Settings.maxAltitude, i_Multiplier); }
    void SetTurnTime(float i_TurnTime, float i_Multiplier);
    void SetTurnTime(float i_TurnTime) { SetTurnTime(i_TurnTime, m_Settings.turnTimeMultiplier); }
    // Starts from the stored base value, so multipliers replace one another instead of piling up.
    // On a base of 20 s, 1.5 gives 30 s, and a later 1 returns to 20 s, before modifiers.
    void SetTurnTimeMultiplier(float i_Multiplier) { SetTurnTime(m_Settings.turnTime, i_Multiplier); }
    void SetRollTime(float i_RollTime, float i_Multiplier);
    void SetRollTime(float i_RollTime) { SetRollTime(i_RollTime, m_Settings.rollTimeMultiplier); }
    void SetRollTimeMultiplier(float i_Multiplier) { SetRollTime(m_Settings.rollTime, i_Multiplier); }
    void SetTurnResistance(float i_Resistance); // how strongly it levels itself
    void SetRollResistance(float i_Resistance);
    void SetHorizontalShiftScale(float i_Scale); // of the pull to the more damaged wing
    void SetEnvSeaLevel(float i_Height);
    void SetSimulationMode(AircraftSimulationMode i_Mode);
    void SetHighlighted(bool i_bHighlighted);     // it is the one that is watched: more is heard and seen of it
    void SetDamageScale(float i_Scale);           // of what it takes
    void SetDamageMultiplier(float i_Multiplier); // of what it deals

    // Needs the block that OnCreated provides, so it must not be called earlier. The inline
    // setters of this group store the value as given; only the boost and the roll cooldown take a
    // modifier into account, which is why those two are defined in the source file.
    void SetWepParameterEnabled(bool i_bEnabled) { m_WepParams->bEnabled = i_bEnabled; }
    void SetWepParameterBoost(float i_Boost);
    void SetWepParameterDuration(float i_Duration) { m_WepParams->duration = i_Duration; }
    void SetWepParameterCooldownTime(float i_Time) { m_WepParams->cooldownTime = i_Time; }
    void SetRollParameterEnabled(bool i_bEnabled) { m_RollParams->bEnabled = i_bEnabled; }
    // The launch sets neither of the two angles, so they keep the values of the created block
    // until someone calls these setters.
    void SetRollParameterRollAngle(float i_Angle) { m_RollParams->rollAngle = i_Angle; }
    void SetRollParameterTurnAngle(float i_Angle) { m_RollParams->turnAngle = i_Angle; }
    void SetRollParameterRollTime(float i_Time) { m_RollParams->rollTime = i_Time; }
    void SetRollParameterTurnTime(float i_Time) { m_RollParams->turnTime = i_Time; }
    void SetRollParameterCooldownTime(float i_Time);
    void SetRollParameterDamageReduction(float i_Reduction) { m_RollParams->damageReduction = i_Reduction; }

    const std::string& ownerPlayerId() const override { return m_Settings.ownerPlayerId; }
    // Sums up what the collection holds at this moment. Before TakeConsumables has run, the share
    // of the consumables is missing from it.
    float ComputeTotalModifierValue(TargetProperty i_Property) const override {
        return m_Modifiers.ComputeTotalModifierValue(i_Property);
    }
    // This names the type, not the individual: two aircraft of the same type return the same id.
    std::string entityId() const override { return m_Settings.aircraftId; }
    Category entityCategory() const override { return Category::Aircraft; }
    Role entityRole() const override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    // The network and parameter blocks belong to the container, so there is nothing to delete for
    // the plain pointers to them.
    void OnDestroyed() override { m_Container.Destroy(); }

private:
    template <class T>
    static const T* At(const std::vector<T>& i_List, int i_Index) {
        // The sign is checked before the cast, because a negative index would turn into a huge
        // size_t.
        return i_Index >= 0 && i_Index < int(i_List.size()) ? &i_List[size_t(i_Index)] : nullptr;
    }
    void TakeIdentity(const AircraftSpawnData& i_Data);
    void TakeConsumables();
    void TakeEngine();
    void TakeFuselage();
    void TakeHealth(const AircraftSpawnData& i_Data);
    void TakeGuns(const AircraftSpawnData& i_Data);
    void TakeArmaments(const AircraftSpawnData& i_Data);
    // Declared here but defined in the source file, so it can be instantiated only there, for guns
    // and armaments.
    template <class Weapons>
    void AddEntityDamageModifiers(Weapons& o_Weapons) const;

    Settings m_Settings;
    InGameModifierCollection m_Modifiers;
    std::vector<InGameTrait> m_Traits;
    std::vector<InGameTierSkill> m_TierSkills;
    // Copied from the spawn data before the tuning, which reads it to decide on WEP, the evasive
    // maneuver and the ammo flag of the guns.
    ActiveConsumables m_Consumables;

    EntityContainer m_Container;
    // These references are filled once, in OnCreated, and an aircraft need not have all of the
    // components. That is why the launch and the setters test them and skip what is absent.
    Ref<NetworkObject> m_NetworkObject;
    Ref<EntityHealth> m_EntityHealth;
    Ref<TeamComponent> m_TeamComponent;
    Ref<AircraftPredictorComponent> m_AircraftPredictorComponent;
    Ref<MachinePilot> m_MachinePilot;
    Ref<AircraftAssists> m_AircraftAssists;
    Ref<AircraftPhysics> m_AircraftPhysics;
    Ref<Guns> m_Guns;
    Ref<Armaments> m_Armaments;
    // Kept by the container, as long as the aircraft itself.
    AircraftWepNetwork* m_WepNetwork = nullptr;
    AircraftRollNetwork* m_RollNetwork = nullptr;
    AircraftSimulationParams* m_SimulationParams = nullptr;
    AircraftWEPParams* m_WepParams = nullptr;
    AircraftPilotParams* m_PilotParams = nullptr;
    AircraftRollParams* m_RollParams = nullptr;
};

} // namespace game
