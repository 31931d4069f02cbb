/*
 * Builds an aircraft out of the components beside it and turns spawn data into the numbers they
 * work with. OnCreated fills the container, and Launch, called directly or through NetworkAwake,
 * then copies the data, completes the modifiers, tunes engine, fuselage, health and weapons, and
 * initializes the container. The tuning setters share one pattern: the plain number goes into
 * m_Settings, and the number with multiplier and modifier total goes on to the simulation
 * parameters. Modifier totals are read at the moment of setting, so the modifiers must be complete
 * before the tuning starts. Snapshots carry just the timers of the two network blocks.
 */
#include "game/match/aircraft/aircraft.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "game/common/asset_refs.h"
#include "game/match/aircraft/aircraft_animator.h"
#include "game/match/aircraft/aircraft_audio.h"
#include "game/match/aircraft/aircraft_fittings.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/aircraft/assists.h"
#include "game/match/aircraft/machine_pilot.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/damageable_parts.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/combat/teams.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/equipment.h"
#include "game/titledata/match/match_extras.h"
#include "game/titledata/match/modifiers.h"
#include "game/visuals/aircraft_builder.h"
#include "game/visuals/mounted_guns.h"

#include <algorithm>
#include <cmath>

namespace game {

using Target = TargetProperty;

// The order of registration is the order in which everything runs: what changes the pilot's wishes comes before the flight,
// the flight before the weapons, and the elements of the flight model stand as they work.
void Aircraft::OnCreated() {
    // The two network blocks come first because Extract and ApplyState use them without a check.
    // The container owns them, and the members are plain pointers into it.
    m_WepNetwork = m_Container.Keep(std::make_shared<AircraftWepNetwork>());
    m_RollNetwork = m_Container.Keep(std::make_shared<AircraftRollNetwork>());
    // The component type is deduced from the Ref that is passed in, so one lambda serves each
    // member. Components without a member here are registered directly, at the place in the order
    // where they have to run.
    auto take = [this](auto& o_Component) {
        using T = std::remove_pointer_t<decltype(o_Component.get())>;
        o_Component = GetComponent<T>();
        m_Container.Register(o_Component.get());
    };
    take(m_NetworkObject);
    take(m_EntityHealth);
    take(m_TeamComponent);
    take(m_AircraftPredictorComponent);
    m_Container.Register(GetComponent<SocketsController>());
    take(m_MachinePilot);
    take(m_AircraftAssists);
    take(m_AircraftPhysics);
    m_Container.Register(GetComponent<TurretCrew>());
    take(m_Guns);
    take(m_Armaments);
    m_Container.Register(GetComponent<AircraftAnimator>());

    // Without this component m_SimulationParams stays null. The setters then still record their
    // numbers in m_Settings but derive nothing from them.
    if (auto* part = GetComponent<AircraftSimulation>())
        m_SimulationParams = m_Container.Keep(part->CreateParameters());
    const auto* wep = GetComponent<AircraftWEP>();
    const auto* roll = GetComponent<AircraftRoll>();
    // Default blocks stand in where the component is absent, so m_WepParams and m_RollParams are
    // set either way. Their setters rely on this and write through the pointers unchecked.
    m_WepParams = m_Container.Keep(wep ? wep->CreateParameters() : std::make_shared<AircraftWEPParams>());
    m_RollParams = m_Container.Keep(roll ? roll->CreateParameters() : std::make_shared<AircraftRollParams>());
    if (auto* part = GetComponent<AircraftPilot>()) m_PilotParams = m_Container.Keep(part->CreateParameters());
    m_Container.Keep(std::make_shared<AircraftPreProcessElement>());
    m_Container.Keep(std::make_shared<AircraftWEPElement>());
    m_Container.Keep(std::make_shared<AircraftRollElement>());
    m_Container.Keep(std::make_shared<AircraftSimulationElement>());
    m_Container.Keep(std::make_shared<AircraftPilotElement>());
    // Binding comes last, when every component, parameter block and element is in the container.
    // Anything new has to be registered or kept above this line.
    m_Container.Bind();
}
// Registration follows enabling rather than creation, and OnDisabled undoes it, so the two calls
// stay paired when an aircraft is switched off and on again.
void Aircraft::OnEnabled() {
    AircraftManager::RegisterAircraftMain(this);
}
void Aircraft::OnDisabled() {
    AircraftManager::UnregisterAircraftMain(this);
}

// --- equipment ---

std::shared_ptr<AircraftSpawnData> Aircraft::StandardSpawnData(const std::string& i_AircraftId) {
    // Picks the first supported entry for each part and socket, all at level 1. If the type has no
    // purchase entry, engine, fuselage and armor keep the defaults of the spawn data, while the
    // sockets are still looked up. A socket that supports nothing is listed all the same, with an
    // empty id.
    auto data = std::make_shared<AircraftSpawnData>();
    data->aircraftId = i_AircraftId;
    data->aiSkill = data->aiPerformance = 1;
    auto first = [](const std::vector<std::string>& i_Ids) { return i_Ids.empty() ? std::string() : i_Ids.front(); };
    if (auto purchase = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_AircraftId)) {
        data->engineId = first(purchase->supportedEngines);
        data->fuselageId = first(purchase->supportedFuselages);
        data->armorId = first(purchase->supportedArmors);
        data->engineLevel = data->fuselageLevel = data->armorLevel = 1;
    }
    if (auto* sockets = GamePlayFab::Get<PTD_GunSockets>())
        for (const auto& socket : sockets->GetSocketsByAircraft(i_AircraftId))
            data->guns.push_back({socket->id, first(socket->supportedGuns), 1});
    if (auto* sockets = GamePlayFab::Get<PTD_ArmamentSockets>())
        for (const auto& socket : sockets->GetSocketsByAircraft(i_AircraftId))
            data->armaments.push_back({socket->id, first(socket->supportedArmaments), 1});
    return data;
}

void Aircraft::NetworkAwake(const NetworkValues& i_Params) {
    auto data = i_Params.empty() ? nullptr : i_Params[0].GetIf<std::shared_ptr<AircraftSpawnData>>();
    Launch(data.get());
}

// Writer and reader must name the same timers in the same order, so a change here needs its
// counterpart in ApplyState.
void Aircraft::Extract(ResyncableDataWriter& io_Writer) {
    io_Writer(m_WepNetwork->timers, m_RollNetwork->timers);
}
void Aircraft::ApplyState(float i_SnapshotTimestamp, ResyncableDataReader& io_Reader) {
    io_Reader(m_WepNetwork->timers, m_RollNetwork->timers);
    // The timers were written when the snapshot was taken, so they are moved on by its age: one
    // that is 0.2 s old advances both by 0.2 s. A timestamp slightly ahead of the local clock
    // gives a negative age, which becomes 0 so that no timer runs backwards.
    const float age = std::max(Network::GetTimeFrom(i_SnapshotTimestamp), 0.f);
    m_WepNetwork->timers.Age(age);
    m_RollNetwork->timers.Age(age);
}

// The steps depend on each other. TakeIdentity supplies the title data, modifiers and consumables
// that the later steps read, and TakeConsumables adds the last modifiers. Only then may a setter
// run, since it works the modifier total into its result and is not called again when a modifier
// is added later.
void Aircraft::Launch(const AircraftSpawnData* i_Data) {
    static const AircraftSpawnData s_Nobody = [] {
        AircraftSpawnData data;
        data.hangarIndex = 0;
        data.aiSkill = data.aiPerformance = 1;
        return data;
    }();
    const AircraftSpawnData& data = i_Data ? *i_Data : s_Nobody;
    // Others' aircraft are not flown here: they go where the server says.
    bool bFlies = Network::bIsServer() || bIsMine() || GameNetwork::bClientSimulateEverything();
    // An aircraft with no network object counts as one's own, so it is simulated locally too.
    SetSimulationMode(bFlies ? AircraftSimulationMode::Enabled : AircraftSimulationMode::Disabled);
    TakeIdentity(data);
    TakeConsumables(); // before anything asks for a modifier
    TakeEngine();
    TakeFuselage();
    if (m_MachinePilot) {
        m_MachinePilot->SetAiSkill(data.aiSkill);
        m_MachinePilot->SetAiPerformance(data.aiPerformance);
    }
    if (m_AircraftPhysics) m_AircraftPhysics->ResetRigidbody(data.startSpeed);
    // An empty team name leaves the team component as it is.
    if (m_TeamComponent && !data.teamName.empty()) m_TeamComponent->SetTeam(data.teamName);
    TakeHealth(data);
    TakeGuns(data);
    TakeArmaments(data);
    m_Container.Initialize(); // the body takes its mass from what was just tuned
    m_Container.PostInitialize();
}

void Aircraft::TakeIdentity(const AircraftSpawnData& i_Data) {
    m_Settings.bAi = i_Data.bAi;
    m_Settings.ownerPlayerId = i_Data.playerId;
    m_Settings.aircraftId = i_Data.aircraftId;
    m_Settings.hangarIndex = i_Data.hangarIndex;
    m_Settings.waveGroupIndex = i_Data.waveGroupIndex;
    m_Settings.waveIndex = i_Data.waveIndex;
    m_Settings.waveAircraftIndex = i_Data.waveAircraftIndex;
    m_Settings.bIsWaveBoss = i_Data.bIsWaveBoss;
    m_Settings.tdExtAircraft = GamePlayFab::Get<EXT_Aircrafts>()->GetEntryById(i_Data.aircraftId);
    m_Settings.tdAircraftMatch = GamePlayFab::Get<PTD_AircraftsMatch>()->GetEntryById(i_Data.aircraftId);
    m_Settings.tdAircraftPurchase = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_Data.aircraftId);
    m_Settings.tdEngineMatch =
        GamePlayFab::Get<PTD_EnginesMatch>()->GetByIdAndLevel(i_Data.engineId, i_Data.engineLevel);
    m_Settings.tdFuselageMatch =
        GamePlayFab::Get<PTD_FuselagesMatch>()->GetByIdAndLevel(i_Data.fuselageId, i_Data.fuselageLevel);
    m_Settings.tdArmorMatch = GamePlayFab::Get<PTD_ArmorsMatch>()->GetByIdAndLevel(i_Data.armorId, i_Data.armorLevel);
    // The skin is looked up by aircraft and skin together. Without a model or a skin id the model
    // keeps the look it has.
    if (auto* model = GetComponent<AircraftModel>(); model && !i_Data.skinId.empty())
        model->SetSkin(
            AssetUtility::GetAsset<AircraftSkin>(AssetRefUtility::GetSkinAircraftRef(i_Data.aircraftId, i_Data.skinId))
                .get());
    m_Traits = i_Data.traits;
    m_TierSkills = i_Data.tierSkills;
    // Cleared first, so that modifiers from earlier data do not add to the new ones.
    // TakeConsumables appends to this same collection afterwards.
    m_Modifiers.Clear();
    for (const InGameModifier& modifier : i_Data.modifiers) m_Modifiers.Add(modifier);
    m_Consumables = i_Data.consumables;
}

// Each brings the modifiers that its configuration names, and each of those a bonus of the aircraft on top.
void Aircraft::TakeConsumables() {
    // Only consumables that act through modifiers are listed. Wep and EvasiveManeuver work as
    // switches in TakeEngine and TakeFuselage, and Ammo is additionally handed to each gun in
    // TakeGuns.
    static constexpr std::pair<ConsumableType, Target> c_Bonuses[] = {
        {ConsumableType::Shield, Target::AirplaneShieldBonus},
        {ConsumableType::Turbo, Target::AirplaneTurboBonus},
        {ConsumableType::Dexterity, Target::AirplaneDexterityBonus},
        {ConsumableType::Ammo, Target::AirplaneAmmoBonus}};
    for (const auto& [type, bonus] : c_Bonuses) {
        if (!m_Consumables[type]) continue;
        bool bGranted = false;
        for (const auto& modifier : ModifiersOf(type)) {
            if (modifier->targetProperty == Target::None) continue;
            // The bonus is added to the amount, not multiplied with it: an amount of 0.1 with a
            // bonus total of 0.05 enters the collection as 0.15. A consumable with two modifiers
            // gets the bonus on both.
            const float value = modifier->amount + ComputeTotalModifierValue(bonus);
            m_Modifiers.Add({modifier->targetProperty, value});
            bGranted = bGranted || std::abs(value) > c_Tiny;
        }
        // Reached with false when the type has no usable modifier or when each value came out
        // practically zero. The launch goes on regardless; the consumable merely has no effect
        // through modifiers.
        if (!bGranted)
            Log::Warning("[Aircraft] {} has {} active on '{}' but no bonus had been granted.", m_Settings.ownerPlayerId,
                         NameOf(type), m_Settings.aircraftId);
    }
}

void Aircraft::TakeEngine() {
    const auto& engine = m_Settings.tdEngineMatch;
    if (!engine) { // a plain one: with no power set at all, forces tear the aircraft apart
        SetEngineParameters(280, 5);
        SetMaxAltitude(4000);
        SetWepParameterEnabled(false);
        return;
    }
    SetEngineParameters(engine->maxSpeed, engine->rateOfClimb);
    SetMaxAltitude(engine->maxAltitude);
    // Both conditions are needed: the engine must offer WEP and the consumable must have been
    // brought. IsSupportingWep answers only the first, so it can be true while WEP is disabled
    // here.
    SetWepParameterEnabled(engine->IsWepEnabled() && m_Consumables[ConsumableType::Wep]);
    SetWepParameterBoost(engine->wepBoost);
    SetWepParameterDuration(engine->wepDuration);
    SetWepParameterCooldownTime(engine->wepCooldown);
}
void Aircraft::TakeFuselage() {
    const auto& fuselage = m_Settings.tdFuselageMatch;
    // There is no substitute as for the engine. Without a fuselage the simulation and roll
    // parameters stay as their components created them.
    if (!fuselage) return;
    SetTurnTime(fuselage->turnTime);
    SetRollTime(fuselage->rollTime);
    SetTurnResistance(fuselage->turnResistance);
    SetRollResistance(fuselage->rollResistance);
    SetRollParameterEnabled(fuselage->IsEvasiveManeuverEnabled() && m_Consumables[ConsumableType::EvasiveManeuver]);
    // The times of the maneuver are derived from the fuselage's own figures, not from the results
    // of SetRollTime and SetTurnTime. With a turn time of 20 s and a multiplier of 0.25 the turn
    // takes 5 s, whatever the turn time modifiers say.
    SetRollParameterRollTime(fuselage->rollTime * fuselage->evasiveManeuverRollTimeMultiplier);
    SetRollParameterTurnTime(fuselage->turnTime * fuselage->evasiveManeuverTurnTimeMultiplier);
    SetRollParameterCooldownTime(fuselage->evasiveManeuverCooldown);
    SetRollParameterDamageReduction(fuselage->evasiveManeuverDamageReduction);
}
void Aircraft::TakeHealth(const AircraftSpawnData& i_Data) {
    if (!m_EntityHealth) return;
    // Without armor data the health is based on 1, not 0, so the aircraft still has some health to
    // start with.
    float survivability = m_Settings.tdArmorMatch ? float(m_Settings.tdArmorMatch->survivability) : 1;
    float armor = ComputeTotalModifierValue(Target::AirplaneArmor) * survivability;
    // Only the bonus is rounded, to a whole number, and in the default rounding mode halves go to
    // the even neighbour. A survivability of 1012 with a modifier total of 0.125 gives 126.5,
    // rounded to 126, and so 1138.
    m_EntityHealth->SetTotalHealth(survivability + std::nearbyint(armor));
    m_EntityHealth->SetHealthRegenMultiplier(i_Data.entityHealthRegenMultiplier);
}
void Aircraft::TakeGuns(const AircraftSpawnData& i_Data) {
    if (!m_Guns) return;
    auto total = [this](Target i_Property) { return ComputeTotalModifierValue(i_Property); };
    auto* model = GetComponent<AircraftModel>();
    for (const auto& gun : i_Data.guns) {
        m_Guns->AddGun(gun.socketId, gun.gunId, gun.level, m_Consumables[ConsumableType::Ammo]);
        // The gun has been added by now; the model only decides whether it is shown. Muzzles are
        // placed only if the mounted gun reports some.
        if (!model) continue;
        if (const auto muzzles = ShowMountedGun(*model, i_Data.aircraftId, gun.socketId, gun.gunId); !muzzles.empty())
            AircraftFittings::PlaceMuzzles(object(), gun.socketId, muzzles);
    }
    // Bonuses are summed before they are applied: 0.1 for attack and 0.2 for guns give a factor of
    // 1.3, not 1.32. Machine guns and turrets get separate factors that leave out these two
    // totals.
    m_Guns->SetDamageModifier(1 + total(Target::AirplaneAttack) + total(Target::AirplaneGunDamage));
    m_Guns->SetMachineGunDamageModifier(1 + total(Target::AirplaneMachineGunDamage));
    m_Guns->SetTurretDamageModifier(1 + total(Target::AirplaneTurretDamage));
    AddEntityDamageModifiers(*m_Guns);
}
void Aircraft::TakeArmaments(const AircraftSpawnData& i_Data) {
    if (!m_Armaments) return;
    auto total = [this](Target i_Property) { return ComputeTotalModifierValue(i_Property); };
    for (const auto& armament : i_Data.armaments)
        m_Armaments->AddArmament(armament.armamentSocketId, armament.armamentId, armament.level);
    // The attack bonus is the general factor for all armaments, and the bonus of each kind is
    // handed over separately. Guns receive the same attack total in TakeGuns.
    m_Armaments->SetDamageModifier(1 + total(Target::AirplaneAttack));
    m_Armaments->SetCustomDamageModifier(Armament::Type::Bomb, 1 + total(Target::AirplaneBombDamage));
    m_Armaments->SetCustomDamageModifier(Armament::Type::Rocket, 1 + total(Target::AirplaneRocketDamage));
    m_Armaments->SetCustomDamageModifier(Armament::Type::Torpedo, 1 + total(Target::AirplaneTorpedoDamage));
    m_Armaments->SetBombRadiusModifier(1 + total(Target::AirplaneBombRange));
    AddEntityDamageModifiers(*m_Armaments);
}
// One template serves guns and armaments, since both offer AddEntityDamageModifier. The factors
// are fixed at launch, as every object gets its number and not a reference to the modifiers.
template <class Weapons>
void Aircraft::AddEntityDamageModifiers(Weapons& o_Weapons) const {
    o_Weapons.AddEntityDamageModifier(
        std::make_shared<EntityUnitDamageModifier>(1 + ComputeTotalModifierValue(Target::AirplaneDamageAgainstUnits)));
    // The first entry is spelled out as a std::pair so that the type of the list can be deduced;
    // the braced ones follow it. A new role needs one more line here.
    for (auto [role, property] : {std::pair(Role::Fighter, Target::AirplaneDamageAgainstFighters),
                                  {Role::LightFighter, Target::AirplaneDamageAgainstLightFighters},
                                  {Role::Multirole, Target::AirplaneDamageAgainstMultiroles},
                                  {Role::Attacker, Target::AirplaneDamageAgainstAttackers},
                                  {Role::Bomber, Target::AirplaneDamageAgainstBombers}})
        o_Weapons.AddEntityDamageModifier(
            std::make_shared<EntityAircraftDamageModifier>(role, 1 + ComputeTotalModifierValue(property)));
}

// --- what it is and can ---

Team* Aircraft::team() const {
    return m_TeamComponent ? m_TeamComponent->team() : nullptr;
}
bool Aircraft::IsSupportingWep() const {
    return m_Settings.tdEngineMatch && m_Settings.tdEngineMatch->IsWepEnabled();
}
bool Aircraft::IsSupportingEvasiveManeuver() const {
    return m_Settings.tdFuselageMatch && m_Settings.tdFuselageMatch->IsEvasiveManeuverEnabled();
}
IEntityAircraft::Role Aircraft::entityRole() const {
    // The role comes from the tag in the match data, so it is Unknown until a launch has found an
    // entry for the type.
    return m_Settings.tdAircraftMatch ? GetRole(m_Settings.tdAircraftMatch->tag) : Role::Unknown;
}
Aircraft::BombTargetData Aircraft::GetBombTargetData() const {
    const auto& match = m_Settings.tdAircraftMatch;
    if (!match) return {};
    // The bonus stretches both heights and leaves the angle alone. With 0.2, heights of 300 and
    // 1500 become 360 and 1800. Without match data all three values are 0.
    float factor = 1 + ComputeTotalModifierValue(Target::AirplaneBombSightAltitude);
    return {match->bombTargetMinHeight * factor, match->bombTargetMaxHeight * factor, match->bombTargetAngle};
}

// --- tuning ---

void Aircraft::SetEngineParameters(float i_MaxSpeed, float i_MaxSpeedMultiplier, float i_RateOfClimb,
                                   float i_RateOfClimbMultiplier) {
    // The plain inputs are kept, not the results, so the other overloads can repeat the
    // calculation from them. If results were stored, every further call would apply the modifiers
    // once more.
    m_Settings.maxSpeed = i_MaxSpeed;
    m_Settings.maxSpeedMultiplier = i_MaxSpeedMultiplier;
    m_Settings.rateOfClimb = i_RateOfClimb;
    m_Settings.rateOfClimbMultiplier = i_RateOfClimbMultiplier;
    if (!m_SimulationParams) return;
    // Speed and climb go in together, which is why changing one of them always passes the other
    // along. A speed of 500 with a multiplier of 0.5 and a bonus of 0.1 yields 275.
    AircraftPhysicsUtils::SetAeroPower(
        *m_SimulationParams, (1 + ComputeTotalModifierValue(Target::AirplaneSpeed)) * i_MaxSpeed * i_MaxSpeedMultiplier,
        (1 + ComputeTotalModifierValue(Target::AirplaneRateOfClimb)) * i_RateOfClimb * i_RateOfClimbMultiplier);
}
void Aircraft::SetEngineParameters(float i_MaxSpeed, float i_RateOfClimb) {
    SetEngineParameters(i_MaxSpeed, m_Settings.maxSpeedMultiplier, i_RateOfClimb, m_Settings.rateOfClimbMultiplier);
}
void Aircraft::SetMaxSpeed(float i_MaxSpeed) {
    SetEngineParameters(i_MaxSpeed, m_Settings.rateOfClimb);
}
void Aircraft::SetMaxSpeedMultiplier(float i_Multiplier) {
    SetEngineParameters(m_Settings.maxSpeed, i_Multiplier, m_Settings.rateOfClimb, m_Settings.rateOfClimbMultiplier);
}
void Aircraft::SetRateOfClimb(float i_RateOfClimb) {
    SetEngineParameters(m_Settings.maxSpeed, i_RateOfClimb);
}
void Aircraft::SetRateOfClimbMultiplier(float i_Multiplier) {
    SetEngineParameters(m_Settings.maxSpeed, m_Settings.maxSpeedMultiplier, m_Settings.rateOfClimb, i_Multiplier);
}
void Aircraft::SetMaxAltitude(float i_MaxAltitude, float i_Multiplier) {
    m_Settings.maxAltitude = i_MaxAltitude;
    m_Settings.maxAltitudeMultiplier = i_Multiplier;
    if (!m_SimulationParams) return;
    float altitude = (1 + ComputeTotalModifierValue(Target::AirplaneMaxAltitude)) * i_MaxAltitude * i_Multiplier;
    AircraftPhysicsUtils::SetAeroAltitude(*m_SimulationParams, altitude);
}
void Aircraft::SetTurnTime(float i_TurnTime, float i_Multiplier) {
    m_Settings.turnTime = i_TurnTime;
    m_Settings.turnTimeMultiplier = i_Multiplier;
    if (!m_SimulationParams) return;
    // Here the modifier is subtracted, because a bonus is meant to shorten the time: 20 s with a
    // total of 0.2 become 16 s. The multiplier works the other way, and above 1 makes the turn
    // slower. SetRollTime follows the same rule.
    float time = (1 - ComputeTotalModifierValue(Target::AirplaneTurnTime)) * i_TurnTime * i_Multiplier;
    AircraftPhysicsUtils::SetAeroPitch(*m_SimulationParams, time);
}
void Aircraft::SetRollTime(float i_RollTime, float i_Multiplier) {
    m_Settings.rollTime = i_RollTime;
    m_Settings.rollTimeMultiplier = i_Multiplier;
    if (!m_SimulationParams) return;
    float time = (1 - ComputeTotalModifierValue(Target::AirplaneRollTime)) * i_RollTime * i_Multiplier;
    AircraftPhysicsUtils::SetAeroRoll(*m_SimulationParams, time);
}
void Aircraft::SetTurnResistance(float i_Resistance) {
    m_Settings.turnResistance = i_Resistance;
    // The resistance goes unmodified into the state of the physics component, not into the
    // simulation parameters, so it depends on a different null check than the times above.
    if (m_AircraftPhysics) m_AircraftPhysics->aircraftState().simulation.aeroLevelPScale = i_Resistance;
}
void Aircraft::SetRollResistance(float i_Resistance) {
    m_Settings.rollResistance = i_Resistance;
    if (m_AircraftPhysics) m_AircraftPhysics->aircraftState().simulation.aeroLevelRScale = i_Resistance;
}
void Aircraft::SetHorizontalShiftScale(float i_Scale) {
    // Unlike the resistances, this value is not recorded in m_Settings; without physics the call
    // leaves no trace. The same holds for the sea level.
    if (m_AircraftPhysics) m_AircraftPhysics->aircraftState().simulation.horizontalShiftScale = i_Scale;
}
void Aircraft::SetEnvSeaLevel(float i_Height) {
    if (m_AircraftPhysics) m_AircraftPhysics->aircraftState().environment.seaLevel = i_Height;
}
void Aircraft::SetSimulationMode(AircraftSimulationMode i_Mode) {
    if (m_AircraftPhysics) m_AircraftPhysics->SetSimulationEnabled(i_Mode);
}
void Aircraft::SetHighlighted(bool i_bHighlighted) {
    if (auto* audio = GetComponent<AircraftAudio>()) audio->SetHighlighted(i_bHighlighted);
    if (auto* parts = GetComponent<DamageableParts>()) parts->SetHighlighted(i_bHighlighted);
}
void Aircraft::SetDamageScale(float i_Scale) {
    if (m_EntityHealth) m_EntityHealth->SetDamageScale(i_Scale);
}
void Aircraft::SetDamageMultiplier(float i_Multiplier) {
    // This is a different setter from SetDamageModifier, which the launch fills with the
    // equipment's bonuses, so a mode can change the multiplier without having to know those.
    if (m_Guns) m_Guns->SetDamageMultiplier(i_Multiplier);
    if (m_Armaments) m_Armaments->SetDamageMultiplier(i_Multiplier);
}

void Aircraft::SetWepParameterBoost(float i_Boost) {
    // The bonus is added to the boost itself rather than scaling it: 0.1 with a bonus of 0.05
    // becomes 0.15.
    m_WepParams->boost = i_Boost + ComputeTotalModifierValue(Target::AirplaneWepBonus);
}
void Aircraft::SetRollParameterCooldownTime(float i_Time) {
    const float bonus = ComputeTotalModifierValue(Target::AirplaneEvasiveManeuverBonus);
    // The bonus shortens the wait: 20 s with 0.25 become 15 s. From a total of 1 upwards the
    // result is held at 0, so a cooldown is never negative.
    m_RollParams->cooldownTime = std::max(0.f, i_Time * (1 - bonus));
}

} // namespace game

// This explicit instantiation generates the members of engine::Class for Aircraft in this source
// file. It stands after the namespace because it must be written in a namespace that encloses the
// template.
template struct engine::Class<game::Aircraft>;
