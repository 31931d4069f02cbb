// Lets the machine fly an aircraft. Each mode has its behaviour tree, which runs on the deciding side or on the owner's
// machine. There the tree is ticked once a fixed step and says what it wants, the autopilot turns that into stick and
// buttons, and these are written where a player's hands write theirs.
//
// Bots are "TeamAgent": they follow their team's orders, and how good pilot and aircraft are comes with the spawn data. A
// player's aircraft is "Disabled", and flown for him while he is out of bounds or the match is over.
#pragma once

#include "engine/behaviour/tree.h"
#include "game/match/ai/autopilot.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/combat/entity_container.h"
#include "game/match/network/network_object.h"
#include "game/match/network/network_prefabs.h"

#include <memory>

namespace game {

class Armaments;
class EntityHealth;

// How a tree is set up on an aircraft; see BehaviorTree for what the fields mean.
struct BehaviorTreeConfig {
    std::string behaviorName;
    Ref<Template> externalBehavior;
    int32_t group = 0;
    bool bStartWhenEnabled = false, bAsynhronousLoad = false, bPauseWhenDisabled = false, bRestartWhenComplete = true,
         bResetValuesOnRestart = false, bLogTaskChanges = false;
    void Clear() { *this = {}; }
    void Extract(const BehaviorTree* i_Tree);
    void ApplyTo(BehaviorTree* o_Tree) const;
    void Visit(Fields& v);
};

struct AircraftAIModeDescriptor {
    AiMode aiMode = AiMode::Disabled;
    bool bRunOnMaster = true; // else on the machine of the aircraft's owner
    BehaviorTreeConfig behaviorTreeConfig;
    void Visit(Fields& v);
};
class AircraftAIModesDescriptor final : public SettingsAsset {
public:
    std::vector<AircraftAIModeDescriptor> aiModeDescriptors;
    void Visit(Fields& v) override;
};

// What a bot's performance makes of its aircraft: the values at 0 and at 1.
class AircraftAIParams final : public SettingsAsset {
public:
    Vector2 maxSpeedScale{0.7f, 1}, rateOfClimbScale{0.7f, 1}, maxAltitudeScale{0.7f, 1};
    Vector2 turnTimeScale{3, 1}, rollTimeScale{3, 1};
    Vector2 damageScale{2, 1};         // that it takes
    Vector2 damageMultiplier{0.5f, 1}; // that it deals
    void Visit(Fields& v) override;
};

class AircraftAI : public MachinePilot,
                   public INetworkPrefabCallbacks,
                   public IInjectable,
                   public IPhysicsComponent,
                   public IResyncable {
public:
    class AiModeEntry {
    public:
        AiModeEntry(const AircraftAIModeDescriptor& i_Descriptor, SceneObject& i_Owner);
        ~AiModeEntry();
        AiModeEntry(const AiModeEntry&) = delete;
        AiMode aiMode() const { return m_Descriptor.aiMode; }
        bool bRunOnMaster() const { return m_Descriptor.bRunOnMaster; }
        const BehaviorTreeConfig& behaviorTreeConfig() const { return m_Descriptor.behaviorTreeConfig; }
        BehaviorTree* behaviorTree() const { return m_BehaviorTree.get(); }
        void SetBehaviorTreeEnabled(bool i_bEnabled);
        void TickBehaviorTree();

    private:
        AircraftAIModeDescriptor m_Descriptor;
        Ref<BehaviorTree> m_BehaviorTree;
    };

    AiModeEntry* aiModeEntry() const { return m_AiModeEntry; } // of the current mode; none when no tree flies it
    int aiModeCount() const { return int(m_AiModeInstances.size()); }
    AiModeEntry* GetAiModeEntryByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= aiModeCount() ? nullptr : m_AiModeInstances[size_t(i_Index)].get();
    }
    int FindAiModeEntryIndexByAiMode(AiMode i_Mode) const;
    AiModeEntry* GetAiModeEntryByAiMode(AiMode i_Mode) const {
        return GetAiModeEntryByIndex(FindAiModeEntryIndexByAiMode(i_Mode));
    }
    void SetAiMode(AiMode i_Mode) override;
    void SetAiSkill(float i_Skill) override;
    void SetAiPerformance(float i_Performance) override;

    AircraftAutoPilotStrategy& strategy() { return m_Strategy; } // written by the tasks of its tree
    const AircraftAutoPilotInput& autoPilotInput() const { return m_AutoPilotInput; }
    const AircraftAutoPilotOutput& autoPilotOutput() const { return m_AutoPilotOutput; }
    const AircraftAutoPilot& autoPilot() const { return m_AutoPilot; }
    const Ref<AircraftAIParams>& aiParams() const { return m_AiParams; }
    const Ref<AircraftAutoPilotParams>& autoPilotParams() const { return m_AutoPilotParams; }

    void OnCreation() override; // its trees: for a pooled copy long before it flies
    void Inject(EntityContainer& i_Container) override;
    void OnPrePhysicsStep(float i_DeltaTime) override;
    void On_Network_AiModeChanged(const NetworkObjectEvent& i_Event);
    void Extract(ResyncableDataWriter& io_Writer) override;
    void ApplyState(float, ResyncableDataReader& io_Reader) override;
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override { m_AiModeInstances.clear(); }

private:
    void ForceAiMode(AiMode i_Mode);
    bool IsMine() const { return !m_NetworkObject || m_NetworkObject->bIsMine(); }
    bool RunsHere(const AiModeEntry& i_Entry) const;
    void RefreshAircraftParameters();

    Ref<AircraftAIParams> m_AiParams;
    Ref<AircraftAutoPilotParams> m_AutoPilotParams;
    Ref<AircraftAIModesDescriptor> m_AiModesDescriptor;
    Ref<NetworkObject> m_NetworkObject;
    Ref<EntityHealth> m_EntityHealth;
    Ref<Aircraft> m_Aircraft;
    Ref<AircraftPhysics> m_AircraftPhysics;
    Ref<Guns> m_GunsComponent;
    Ref<Armaments> m_ArmamentsComponent;
    std::vector<std::unique_ptr<AiModeEntry>> m_AiModeInstances;
    AiModeEntry* m_AiModeEntry = nullptr;
    AircraftAutoPilotStrategy m_Strategy;
    AircraftAutoPilotInput m_AutoPilotInput;
    AircraftAutoPilotOutput m_AutoPilotOutput;
    AircraftAutoPilot m_AutoPilot;
};

} // namespace game
