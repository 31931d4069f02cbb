/*
 * Flies an aircraft by behavior trees, one for each mode. OnCreation builds an entry with a
 * disabled tree for every mode described, and ForceAiMode makes one of them current and enables
 * its tree on the machine that has to run it. SetAiMode sends the change as a network event if it
 * can, and the handler of that event forces the mode. Before each physics step the current tree is
 * ticked, the autopilot turns m_Strategy into an output, and this is written to physics, guns and
 * armaments.
 */
#include "game/match/ai/aircraft_ai.h"

#include "engine/objects/fields.h"
#include "game/match/ai/game_behavior_manager.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/entity_health.h"

template struct engine::Class<game::GameBehaviorManager>;
template struct engine::Class<game::AircraftAI>;
template struct engine::Class<game::AircraftAIParams>;
template struct engine::Class<game::AircraftAIModesDescriptor>;

namespace game {

void GameBehaviorManager::MakeOnce() {
    // Each AI asks for the manager when it is created; the first call makes it, and as it survives
    // scene loads, later ones find it.
    if (instance()) return;
    SceneObject* object = SceneObject::Make("GameBehaviorManager");
    object->SurviveSceneLoads();
    object->AddComponent<GameBehaviorManager>()->Init();
}

// --- settings ---

void BehaviorTreeConfig::Visit(Fields& v) {
    v("name", behaviorName);
    v("tree", externalBehavior);
    v("group", group);
    v("startWhenEnabled", bStartWhenEnabled);
    v("asynchronousLoad", bAsynhronousLoad);
    v("pauseWhenDisabled", bPauseWhenDisabled);
    v("restartWhenComplete", bRestartWhenComplete);
    v("resetValuesOnRestart", bResetValuesOnRestart);
    v("logTaskChanges", bLogTaskChanges);
}
void BehaviorTreeConfig::Extract(const BehaviorTree* i_Tree) {
    // A null tree leaves the settings cleared. The braces below fill the fields by position, so
    // their order has to follow the struct's.
    Clear();
    if (!i_Tree) return;
    *this = {i_Tree->behaviorName,         i_Tree->externalBehavior(),    i_Tree->group,
             i_Tree->bStartWhenEnabled,    i_Tree->bAsynhronousLoad,      i_Tree->bPauseWhenDisabled,
             i_Tree->bRestartWhenComplete, i_Tree->bResetValuesOnRestart, i_Tree->bLogTaskChanges};
}
void BehaviorTreeConfig::ApplyTo(BehaviorTree* o_Tree) const {
    if (!o_Tree) return;
    o_Tree->behaviorName = behaviorName;
    o_Tree->group = group;
    o_Tree->bStartWhenEnabled = bStartWhenEnabled;
    o_Tree->bAsynhronousLoad = bAsynhronousLoad;
    o_Tree->bPauseWhenDisabled = bPauseWhenDisabled;
    o_Tree->bRestartWhenComplete = bRestartWhenComplete;
    o_Tree->bResetValuesOnRestart = bResetValuesOnRestart;
    o_Tree->bLogTaskChanges = bLogTaskChanges;
    // Comes last, so that the flags are in place before the tree gets its external behavior.
    o_Tree->SetExternalBehavior(externalBehavior);
}
void AircraftAIModeDescriptor::Visit(Fields& v) {
    v("mode", aiMode);
    v("runOnMaster", bRunOnMaster);
    // Visited without a name of its own, so its fields stand right beside mode and runOnMaster; a
    // new field must not repeat a name used on either side.
    behaviorTreeConfig.Visit(v);
}
void AircraftAIModesDescriptor::Visit(Fields& v) {
    v("modes", aiModeDescriptors);
}
void AircraftAIParams::Visit(Fields& v) {
    v("maxSpeedScale", maxSpeedScale);
    v("rateOfClimbScale", rateOfClimbScale);
    v("maxAltitudeScale", maxAltitudeScale);
    v("turnTimeScale", turnTimeScale);
    v("rollTimeScale", rollTimeScale);
    v("damageScale", damageScale);
    v("damageMultiplier", damageMultiplier);
}
void AircraftAI::Visit(Fields& v) {
    v("params", m_AiParams);
    v("autoPilot", m_AutoPilotParams);
    v("modes", m_AiModesDescriptor);
}

// --- a mode and its tree ---

AircraftAI::AiModeEntry::AiModeEntry(const AircraftAIModeDescriptor& i_Descriptor, SceneObject& i_Owner)
    : m_Descriptor(i_Descriptor), m_BehaviorTree(i_Owner.AddComponent<BehaviorTree>()) {
    m_Descriptor.behaviorTreeConfig.ApplyTo(m_BehaviorTree.get());
    SetBehaviorTreeEnabled(false);
}
AircraftAI::AiModeEntry::~AiModeEntry() {
    // The constructor added this tree to the owner, where it would stay behind if the entry did
    // not remove it.
    Destroy(m_BehaviorTree);
}
void AircraftAI::AiModeEntry::SetBehaviorTreeEnabled(bool i_bEnabled) {
    if (i_bEnabled)
        GameBehaviorManager::EnableBehaviorMain(m_BehaviorTree.get());
    else
        GameBehaviorManager::DisableBehaviorMain(m_BehaviorTree.get());
}
void AircraftAI::AiModeEntry::TickBehaviorTree() {
    GameBehaviorManager::TickMain(m_BehaviorTree.get());
}

int AircraftAI::FindAiModeEntryIndexByAiMode(AiMode i_Mode) const {
    for (int i = 0; i < aiModeCount(); ++i)
        if (m_AiModeInstances[size_t(i)]->aiMode() == i_Mode) return i;
    return -1;
}

// --- modes ---

void AircraftAI::OnCreation() {
    GameBehaviorManager::MakeOnce();
    m_AiModeInstances.clear();
    if (m_AiModesDescriptor)
        for (const AircraftAIModeDescriptor& descriptor : m_AiModesDescriptor->aiModeDescriptors)
            m_AiModeInstances.push_back(std::make_unique<AiModeEntry>(descriptor, object()));
    // This also replaces m_AiModeEntry, which could otherwise still point to an entry that was
    // just cleared.
    ForceAiMode(AiMode::Disabled);
}
void AircraftAI::Inject(EntityContainer& i_Container) {
    if (m_AiModeInstances.empty()) OnCreation(); // it comes from no pool
    m_Aircraft = GetComponent<Aircraft>();
    m_NetworkObject = i_Container.GetComponent<NetworkObject>();
    m_EntityHealth = i_Container.GetComponent<EntityHealth>();
    m_AircraftPhysics = i_Container.GetComponent<AircraftPhysics>();
    m_GunsComponent = i_Container.GetComponent<Guns>();
    m_ArmamentsComponent = i_Container.GetComponent<Armaments>();
    m_AutoPilot.Init(&object(), m_AutoPilotParams);
    // Has to come after the components are found: without guns ForceAiMode leaves their
    // convergence alone, and without an aircraft no multipliers are set.
    ForceAiMode(AiMode::Disabled);
}
void AircraftAI::OnEnabled() {
    // Looks the component up itself, as m_NetworkObject is set only by Inject. OnDisabled has to
    // unregister the same handler for the same event.
    if (auto* network = GetComponent<NetworkObject>())
        network->RegisterOnEvent(this, &AircraftAI::On_Network_AiModeChanged, NetworkObjectEventId::AI_STATE_CHANGED);
}
void AircraftAI::OnDisabled() {
    if (auto* network = GetComponent<NetworkObject>())
        network->UnregisterFromEvent(this, &AircraftAI::On_Network_AiModeChanged,
                                     NetworkObjectEventId::AI_STATE_CHANGED);
}

bool AircraftAI::RunsHere(const AiModeEntry& i_Entry) const {
    // An entry runs either on the master or with the owner of the aircraft, so that two machines
    // do not steer it at once.
    return i_Entry.bRunOnMaster() ? Network::bIsMaster() : IsMine();
}
// Ignored if nothing changes, or if this machine is neither owner nor master. With a network
// object the mode is not set here but in On_Network_AiModeChanged; without one it changes at once.
void AircraftAI::SetAiMode(AiMode i_Mode) {
    if (i_Mode == m_AiMode || (!IsMine() && !Network::bIsMaster())) return;
    if (m_NetworkObject)
        m_NetworkObject->FireEvent(NetworkObjectEventId::AI_STATE_CHANGED, {int32_t(i_Mode)});
    else
        ForceAiMode(i_Mode);
}
void AircraftAI::On_Network_AiModeChanged(const NetworkObjectEvent& i_Event) {
    auto mode = AiMode(i_Event.Get<int32_t>(0));
    // A player may let the machine bring him back, but not make a team's bot of his aircraft: a shot wing pulls those less.
    const bool bFromClient = !i_Event.bIsLocal && i_Event.sender >= 0; // who plays alone is his own master
    if (bFromClient && mode != AiMode::Disabled && mode != AiMode::OutOfBounds && mode != AiMode::Patrol) return;
    // Forcing the same mode again would clear the autopilot's input and output for nothing.
    if (mode != m_AiMode) ForceAiMode(mode);
}
// Sets the mode on this machine only and asks for no permission. If no entry has the mode,
// m_AiModeEntry stays null and OnPrePhysicsStep leaves the controls alone.
void AircraftAI::ForceAiMode(AiMode i_Mode) {
    m_AiMode = i_Mode;
    m_AiModeEntry = nullptr;
    m_AutoPilotInput.Clear();
    m_AutoPilotOutput.Clear();
    if (m_GunsComponent) {
        if (i_Mode == AiMode::Disabled)
            m_GunsComponent->SetConvergenceSourcePerspective(true);
        else
            m_GunsComponent->SetConvergenceSourceDefault(true);
    }
    for (const auto& entry : m_AiModeInstances) {
        bool bCurrent = entry->aiMode() == i_Mode;
        if (bCurrent) m_AiModeEntry = entry.get();
        // Goes through all entries, so the tree of the former mode is disabled in the same pass.
        // The current one is enabled only where it runs; elsewhere just the mode is known.
        entry->SetBehaviorTreeEnabled(bCurrent && RunsHere(*entry));
    }
    RefreshAircraftParameters();
}
void AircraftAI::Extract(ResyncableDataWriter& io_Writer) {
    io_Writer.WriteParam(int32_t(m_AiMode));
}
void AircraftAI::ApplyState(float, ResyncableDataReader& io_Reader) {
    // Reads the single int32_t that Extract writes, so the two have to change together. The mode
    // is forced even if it is the same.
    ForceAiMode(AiMode(io_Reader.ReadNextParam<int32_t>()));
}

// --- how good it is ---

void AircraftAI::SetAiSkill(float i_Skill) {
    m_AiSkill = Clamp01(i_Skill);
    m_AutoPilot.SetAiSkill(m_AiSkill);
}
// Performance scales the aircraft itself, while skill goes to the autopilot.
void AircraftAI::SetAiPerformance(float i_Performance) {
    m_AiPerformance = Clamp01(i_Performance);
    RefreshAircraftParameters();
}
void AircraftAI::RefreshAircraftParameters() {
    if (!m_Aircraft) return;
    // An empty reference to bind to, so that both cases below give a reference and nothing is
    // copied.
    static const Ref<AircraftAIParams> s_None;
    // Only a team's bot is scaled. In any other mode, or without params, each multiplier goes back
    // to 1, so a player who takes over again flies his aircraft with its own values.
    const Ref<AircraftAIParams>& params = m_AiMode == AiMode::TeamAgent ? m_AiParams : s_None;
    auto multiplier = [&](Vector2 AircraftAIParams::*i_Range) {
        // Each range runs from x at performance 0 to y at performance 1: 0.8 to 1.2 gives 0.9 at
        // 0.25.
        return params ? Lerp((*params.*i_Range).x, (*params.*i_Range).y, m_AiPerformance) : 1;
    };
    m_Aircraft->SetMaxSpeedMultiplier(multiplier(&AircraftAIParams::maxSpeedScale));
    m_Aircraft->SetRateOfClimbMultiplier(multiplier(&AircraftAIParams::rateOfClimbScale));
    m_Aircraft->SetMaxAltitudeMultiplier(multiplier(&AircraftAIParams::maxAltitudeScale));
    m_Aircraft->SetTurnTimeMultiplier(multiplier(&AircraftAIParams::turnTimeScale));
    m_Aircraft->SetRollTimeMultiplier(multiplier(&AircraftAIParams::rollTimeScale));
    m_Aircraft->SetDamageScale(multiplier(&AircraftAIParams::damageScale));
    m_Aircraft->SetDamageMultiplier(multiplier(&AircraftAIParams::damageMultiplier));
    m_Aircraft->SetHorizontalShiftScale(params ? 0 : 1); // a bot does not fight the pull of a damaged wing
}

// --- flying ---

void AircraftAI::OnPrePhysicsStep(float i_DeltaTime) {
    // Returning before anything is written leaves the controls to the player when the mode is
    // Disabled, and to the machine in charge when it is another one.
    if (!m_AiModeEntry || m_AiMode == AiMode::Disabled || !RunsHere(*m_AiModeEntry)) return;
    // Cleared even for a dead aircraft, and still written below, so that the last commands are not
    // held after it is shot down. Without a health component it counts as alive.
    m_AutoPilotOutput.Clear();
    if (!m_EntityHealth || m_EntityHealth->bIsAlive()) {
        // The tree goes first, so that a strategy it changes is flown in this same step.
        m_AiModeEntry->TickBehaviorTree();
        m_AutoPilotInput.CopyFrom(m_Strategy);
        m_AutoPilot.Run(i_DeltaTime, m_AutoPilotInput, m_AutoPilotOutput);
    }
    if (m_AircraftPhysics) {
        InputActions& actions = m_AircraftPhysics->rawActions();
        actions.SetControl(m_AutoPilotOutput.axes);
        actions.SetThrottle(m_AutoPilotOutput.throttle());
        actions.bWepRequested = m_AutoPilotOutput.useWep;
        actions.bRollManeuverRequested = m_AutoPilotOutput.roll;
    }
    if (m_GunsComponent) m_GunsComponent->rawActions().SetMachineGunsFire(m_AutoPilotOutput.fire);
    if (m_ArmamentsComponent) m_ArmamentsComponent->SetLaunchArmamentAction(m_AutoPilotOutput.armamentIndex);
}

} // namespace game
