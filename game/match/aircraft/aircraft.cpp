#include "game/match/aircraft/aircraft.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/physics/physics.h"
#include "engine/time/clock.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/aircraft/aircraft_animator.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/combat/entity_health.h"
#include "game/match/combat/teams.h"
#include "game/match/network/network_object.h"
#include "game/records/spawn_data.h"
#include "game/titledata/aircraft.h"
#include "game/titledata/equipment.h"
#include "game/titledata/game_playfab.h"
#include "game/titledata/modifiers.h"

#include <algorithm>

namespace game {

// The order of registration is the order in which everything runs: what changes the pilot's wishes comes before the flight,
// and the elements of the flight model stand as they work.
void Aircraft::OnCreated() {
    m_AircraftPhysics = GetComponent<AircraftPhysics>();
    m_WepNetwork = m_Container.Keep(std::make_shared<AircraftWepNetwork>());
    m_RollNetwork = m_Container.Keep(std::make_shared<AircraftRollNetwork>());
    m_EntityHealth = GetComponent<EntityHealth>();
    m_Guns = GetComponent<Guns>();
    m_Container.Register(GetComponent<NetworkObject>());
    m_Container.Register(m_EntityHealth.get());
    m_Container.Register(GetComponent<TeamComponent>());
    m_Container.Register(GetComponent<SocketsController>());
    m_Container.Register(GetComponent<AircraftAI>());
    m_Container.Register(m_AircraftPhysics.get());
    m_Container.Register(m_Guns.get());
    m_Container.Register(GetComponent<AircraftAnimator>());
    if (auto* part = GetComponent<AircraftSimulation>())
        m_SimulationParams = m_Container.Keep(part->CreateParameters());
    if (auto* part = GetComponent<AircraftWEP>()) m_WepParams = m_Container.Keep(part->CreateParameters());
    if (auto* part = GetComponent<AircraftPilot>()) m_Container.Keep(part->CreateParameters());
    if (auto* part = GetComponent<AircraftRoll>()) m_RollParams = m_Container.Keep(part->CreateParameters());
    m_Container.Keep(std::make_shared<AircraftPreProcessElement>());
    m_Container.Keep(std::make_shared<AircraftWEPElement>());
    m_Container.Keep(std::make_shared<AircraftRollElement>());
    m_Container.Keep(std::make_shared<AircraftSimulationElement>());
    m_Container.Keep(std::make_shared<AircraftPilotElement>());
    m_Container.Bind();
}
void Aircraft::OnEnabled() {
    AircraftManager::RegisterAircraftMain(this);
}
void Aircraft::OnDisabled() {
    AircraftManager::UnregisterAircraftMain(this);
}

// --- equipment ---

AircraftEquip Aircraft::StandardEquip(const std::string& i_AircraftId) {
    AircraftEquip equip;
    equip.id = i_AircraftId;
    auto first = [](const std::vector<std::string>& i_Ids) { return i_Ids.empty() ? std::string() : i_Ids.front(); };
    if (auto purchase = GamePlayFab::GetAircraftPurchase(i_AircraftId)) {
        equip.engine = {first(purchase->supportedEngines), 1};
        equip.fuselage = {first(purchase->supportedFuselages), 1};
        equip.armor = {first(purchase->supportedArmors), 1};
    }
    if (auto* sockets = GamePlayFab::GetGunSockets())
        for (const auto& socket : sockets->GetSocketsByAircraft(i_AircraftId))
            equip.SetGun({first(socket->supportedGuns), socket->id, 1});
    return equip;
}

void Aircraft::NetworkAwake(const NetworkValues& i_Params) {
    auto data = i_Params.empty() ? nullptr : i_Params[0].GetIf<std::shared_ptr<AircraftSpawnData>>();
    if (!data) return;
    AircraftEquip equip = StandardEquip(data->aircraftId); // for whatever is not said
    auto take = [](auto& o_Part, const std::string& i_Id, int i_Level) {
        if (!i_Id.empty()) o_Part = {i_Id, i_Level};
    };
    take(equip.engine, data->engineId, data->engineLevel);
    take(equip.fuselage, data->fuselageId, data->fuselageLevel);
    take(equip.armor, data->armorId, data->armorLevel);
    for (const auto& gun : data->guns) equip.SetGun({gun.gunId, gun.socketId, gun.level});
    for (const auto& armament : data->armaments)
        equip.SetArmament({armament.armamentId, armament.armamentSocketId, armament.level});
    if (auto* ai = GetComponent<AircraftAI>()) {
        ai->SetAiSkill(data->aiSkill);
        ai->SetAiPerformance(data->aiPerformance);
    }
    Launch({equip, data->playerId, data->startSpeed, data->wepEnabled, data->evasiveManeuverEnabled, data->modifiers});
}

void Aircraft::Launch(const AircraftLaunch& i_Launch) {
    m_Settings = i_Launch;
    const AircraftEquip& equip = m_Settings.equip;
    // Others' aircraft are not flown here: they go where the server says.
    bool bFlies = Network::bIsServer() || !m_AircraftPhysics || m_AircraftPhysics->IsMine() ||
                  GameNetwork::bClientSimulateEverything();
    if (m_AircraftPhysics)
        m_AircraftPhysics->SetSimulationEnabled(bFlies ? AircraftSimulationMode::Enabled
                                                       : AircraftSimulationMode::Disabled);
    m_TdAircraftMatch = GamePlayFab::GetAircraftMatch(equip.id);
    m_TdEngineMatch = GamePlayFab::GetEngineMatch(equip.engine.id, equip.engine.level);
    m_TdFuselageMatch = GamePlayFab::GetFuselageMatch(equip.fuselage.id, equip.fuselage.level);
    if (m_TdEngineMatch) TakeEngine(*m_TdEngineMatch);
    if (m_TdFuselageMatch) TakeFuselage(*m_TdFuselageMatch);
    TakeHealthAndGuns();
    if (m_AircraftPhysics) m_AircraftPhysics->ResetRigidbody(m_Settings.startSpeed);
    m_Container.Initialize(); // the body takes its mass from what was just tuned
    m_Container.PostInitialize();
}
void Aircraft::TakeEngine(const PTD_EngineMatch& i_Engine) {
    SetEngineParameters(
        i_Engine.maxSpeed * m_Multipliers.maxSpeed * (1 + ComputeTotalModifierValue(TargetProperty::AirplaneSpeed)),
        i_Engine.rateOfClimb * m_Multipliers.rateOfClimb *
            (1 + ComputeTotalModifierValue(TargetProperty::AirplaneRateOfClimb)));
    if (m_SimulationParams)
        AircraftPhysicsUtils::SetAeroAltitude(*m_SimulationParams,
                                              i_Engine.maxAltitude * m_Multipliers.maxAltitude *
                                                  (1 + ComputeTotalModifierValue(TargetProperty::AirplaneMaxAltitude)));
    if (!m_WepParams) return;
    m_WepParams->bEnabled = i_Engine.IsWepEnabled() && m_Settings.bHasConsumableWep;
    m_WepParams->boost = i_Engine.wepBoost + ComputeTotalModifierValue(TargetProperty::AirplaneWepBonus);
    m_WepParams->duration = i_Engine.wepDuration;
    m_WepParams->cooldownTime = i_Engine.wepCooldown;
}
void Aircraft::TakeFuselage(const PTD_FuselageMatch& i_Fuselage) {
    if (m_SimulationParams) {
        AircraftPhysicsUtils::SetAeroPitch(*m_SimulationParams,
                                           i_Fuselage.turnTime * m_Multipliers.turnTime *
                                               (1 - ComputeTotalModifierValue(TargetProperty::AirplaneTurnTime)));
        AircraftPhysicsUtils::SetAeroRoll(*m_SimulationParams,
                                          i_Fuselage.rollTime * m_Multipliers.rollTime *
                                              (1 - ComputeTotalModifierValue(TargetProperty::AirplaneRollTime)));
    }
    if (m_AircraftPhysics) {
        auto& simulation = m_AircraftPhysics->aircraftState().simulation;
        simulation.aeroLevelPScale = i_Fuselage.turnResistance;
        simulation.aeroLevelRScale = i_Fuselage.rollResistance;
    }
    if (!m_RollParams) return;
    m_RollParams->bEnabled = i_Fuselage.IsEvasiveManeuverEnabled() && m_Settings.bHasConsumableEvasiveManeuver;
    m_RollParams->rollTime = i_Fuselage.rollTime * i_Fuselage.evasiveManeuverRollTimeMultiplier;
    m_RollParams->turnTime = i_Fuselage.turnTime * i_Fuselage.evasiveManeuverTurnTimeMultiplier;
    m_RollParams->cooldownTime =
        std::max(0.f, i_Fuselage.evasiveManeuverCooldown *
                          (1 - ComputeTotalModifierValue(TargetProperty::AirplaneEvasiveManeuverBonus)));
    m_RollParams->damageReduction = i_Fuselage.evasiveManeuverDamageReduction;
}
void Aircraft::Retune(float& o_Multiplier, float i_Factor) {
    o_Multiplier = i_Factor;
    if (m_TdEngineMatch) TakeEngine(*m_TdEngineMatch);
    if (m_TdFuselageMatch) TakeFuselage(*m_TdFuselageMatch);
}

float Aircraft::ComputeTotalModifierValue(TargetProperty i_Property) const {
    float total = 0;
    for (const auto& modifier : m_Settings.modifiers)
        total += modifier.targetProperty == i_Property ? modifier.modifierValue : 0;
    return total;
}
void Aircraft::TakeHealthAndGuns() {
    auto total = [this](TargetProperty i_Property) { return ComputeTotalModifierValue(i_Property); };
    if (m_EntityHealth) {
        auto armor = GamePlayFab::GetArmorMatch(m_Settings.equip.armor.id, m_Settings.equip.armor.level);
        float survivability = armor ? float(armor->survivability) : 1;
        m_EntityHealth->SetTotalHealth(survivability +
                                       std::nearbyint(total(TargetProperty::AirplaneArmor) * survivability));
    }
    if (!m_Guns) return;
    for (const auto& gun : m_Settings.equip.guns) m_Guns->AddGun(gun.socket, gun.id, gun.level);
    m_Guns->SetDamageModifier(1 + total(TargetProperty::AirplaneAttack) + total(TargetProperty::AirplaneGunDamage));
    m_Guns->SetMachineGunDamageModifier(1 + total(TargetProperty::AirplaneMachineGunDamage));
    m_Guns->SetTurretDamageModifier(1 + total(TargetProperty::AirplaneTurretDamage));
    m_Guns->AddEntityDamageModifier(
        std::make_shared<EntityUnitDamageModifier>(1 + total(TargetProperty::AirplaneDamageAgainstUnits)));
    for (auto [role, property] : {std::pair(Role::Fighter, TargetProperty::AirplaneDamageAgainstFighters),
                                  {Role::LightFighter, TargetProperty::AirplaneDamageAgainstLightFighters},
                                  {Role::Multirole, TargetProperty::AirplaneDamageAgainstMultiroles},
                                  {Role::Attacker, TargetProperty::AirplaneDamageAgainstAttackers},
                                  {Role::Bomber, TargetProperty::AirplaneDamageAgainstBombers}})
        m_Guns->AddEntityDamageModifier(std::make_shared<EntityAircraftDamageModifier>(role, 1 + total(property)));
}

bool Aircraft::IsSupportingWep() const {
    return m_TdEngineMatch && m_TdEngineMatch->IsWepEnabled();
}
bool Aircraft::IsSupportingEvasiveManeuver() const {
    return m_TdFuselageMatch && m_TdFuselageMatch->IsEvasiveManeuverEnabled();
}
IEntityAircraft::Role Aircraft::entityRole() const {
    return m_TdAircraftMatch ? GetRole(m_TdAircraftMatch->tag) : Role::Unknown;
}
void Aircraft::SetEngineParameters(float i_MaxSpeed, float i_RateOfClimb) {
    if (m_SimulationParams) AircraftPhysicsUtils::SetAeroPower(*m_SimulationParams, i_MaxSpeed, i_RateOfClimb);
}
void Aircraft::SetDamageScale(float i_Scale) {
    if (m_EntityHealth) m_EntityHealth->SetDamageScale(i_Scale);
}
void Aircraft::SetDamageMultiplier(float i_Factor) {
    if (m_Guns) m_Guns->SetDamageMultiplier(i_Factor);
}
void Aircraft::SetHorizontalShiftScale(float i_Scale) {
    if (m_AircraftPhysics) m_AircraftPhysics->aircraftState().simulation.horizontalShiftScale = i_Scale;
}
void Aircraft::SetEnvSeaLevel(float i_Height) {
    if (m_AircraftPhysics) m_AircraftPhysics->aircraftState().environment.seaLevel = i_Height;
}

// --- the manager ---

bool AircraftManager::RegisterAircraft(Aircraft* i_Aircraft) {
    if (!i_Aircraft || GetAircraftIndex(i_Aircraft) >= 0) return false;
    m_AircraftList.push_back(i_Aircraft);
    i_Aircraft->SetEnvSeaLevel(m_EnvSeaLevel);
    m_OnAircraftRegisteredEvent.Raise(*i_Aircraft);
    return true;
}
bool AircraftManager::UnregisterAircraft(Aircraft* i_Aircraft) {
    int index = GetAircraftIndex(i_Aircraft);
    if (index < 0) return false;
    m_AircraftList.erase(m_AircraftList.begin() + index);
    i_Aircraft->SetEnvSeaLevel(0);
    m_OnAircraftUnregisteredEvent.Raise(*i_Aircraft);
    return true;
}
int AircraftManager::GetAircraftIndex(Aircraft* i_Aircraft) const {
    auto it = std::find(m_AircraftList.begin(), m_AircraftList.end(), i_Aircraft);
    return i_Aircraft && it != m_AircraftList.end() ? int(it - m_AircraftList.begin()) : -1;
}
void AircraftManager::SetSeaLevel(float i_EnvSeaLevel) {
    m_EnvSeaLevel = i_EnvSeaLevel;
    ForAll([=](Aircraft& a) { a.SetEnvSeaLevel(i_EnvSeaLevel); });
}

void AircraftManager::OnEnabled() {
    ZoPhysicsManager::RegisterObjectMain(this);
    Physics::IgnoreLayers(LayerAircraftColliders,
                          LayerAircraftColliders); // two that meet would hang together until they are down
}
template <class F>
void AircraftManager::ForAll(F i_Call) { // those that come meanwhile wait for the next phase
    for (size_t i = 0, count = m_AircraftList.size(); i < std::min(count, m_AircraftList.size()); ++i)
        if (Aircraft* aircraft = m_AircraftList[i].get()) i_Call(*aircraft);
}
void AircraftManager::OnUpdate() {
    ForAll([](Aircraft& a) { a.container().Step(Clock::deltaTime); });
}
void AircraftManager::OnLateUpdate() {
    ForAll([](Aircraft& a) { a.container().LateStep(Clock::deltaTime); });
}
void AircraftManager::PreparePhysics() {
    ForAll([](Aircraft& a) { a.container().OnPreparePhysics(); });
}
void AircraftManager::BeginPhysics(int, float) {
    ForAll([](Aircraft& a) { a.container().OnBeginPhysics(); });
}
void AircraftManager::PrePhysicsStep(float dt) {
    ForAll([dt](Aircraft& a) { a.container().OnPrePhysicsStep(dt); });
}
void AircraftManager::PhysicsStep(float dt) {
    ForAll([dt](Aircraft& a) { a.container().OnPhysicsStep(dt); });
}
void AircraftManager::PostPhysicsStep(float dt) {
    ForAll([dt](Aircraft& a) { a.container().OnPostPhysicsStep(dt); });
}
void AircraftManager::EndPhysics(int, float) {
    ForAll([](Aircraft& a) { a.container().OnEndPhysics(); });
}

} // namespace game

template struct engine::Class<game::Aircraft>;
template struct engine::Class<game::AircraftManager>;
