/*
 * Runs two manoeuvres of an aircraft, emergency power and the roll, from the request to the end of
 * the rest after it. A request goes to the master, which checks its timers and announces a start
 * time to everybody; without a network object the same methods call each other directly. When that
 * time has come, a physics step sets a flag in the aircraft's state and starts the timer. The
 * elements of the flight model read the flag and change their multipliers, and the assists take
 * over the controls.
 */
#include "game/match/aircraft/maneuvers.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/aircraft/maneuver_assists.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network_object.h"

namespace game {

using EventId = NetworkObjectEventId;

// Request and start times are compared with each other, so both must come from this one clock: the
// server's in a match, the local one without a network object.
static float Now(const Ref<NetworkObject>& i_Object) {
    return i_Object ? Network::serverTime() : float(Clock::time);
}

void AircraftWEPParams::Visit(Fields& v) {
    v("enabled", bEnabled);
    v("boost", boost);
    v("duration", duration);
    v("cooldown", cooldownTime);
}
void AircraftRollParams::Visit(Fields& v) {
    v("enabled", bEnabled);
    v("minSpeed", minSpeed);
    v("rollTime", rollTime);
    v("turnTime", turnTime);
    v("rollAngle", rollAngle);
    v("turnAngle", turnAngle);
    v("cooldown", cooldownTime);
    v("damageReduction", damageReduction);
    v("levelRoll", aeroLevelRMultiplier);
    v("levelPitch", aeroLevelPMultiplier);
}
void AircraftWEP::Visit(Fields& v) {
    v("defaults", m_Defaults);
}
// Each call makes a new object, so that a change to one aircraft's parameters leaves the shared
// defaults alone. Without defaults the values built into the type apply.
std::shared_ptr<AircraftWEPParams> AircraftWEP::CreateParameters() const {
    return m_Defaults ? std::make_shared<AircraftWEPParams>(m_Defaults->params) : std::make_shared<AircraftWEPParams>();
}
void AircraftRoll::Visit(Fields& v) {
    v("defaults", m_Defaults);
}
std::shared_ptr<AircraftRollParams> AircraftRoll::CreateParameters() const {
    return m_Defaults ? std::make_shared<AircraftRollParams>(m_Defaults->params)
                      : std::make_shared<AircraftRollParams>();
}

// --- in the flight model ---

void AircraftWEPElement::OnPhysicsStep(IRigidbody&, AircraftState& io_State, float) {
    // Written anew in each step, so the boost goes away with the flag and nobody has to take it
    // back.
    if (m_WepParams && m_WepParams->bEnabled)
        io_State.simulation.aeroPowerMultiplier = io_State.inputExtra.bWepActive ? m_WepParams->boost : 1;
}
void AircraftRollElement::Inject(EntityContainer& i_Container) {
    m_SimulationParams = i_Container.GetComponent<AircraftSimulationParams>();
    m_RollParams = i_Container.GetComponent<AircraftRollParams>();
}
void AircraftRollElement::OnPhysicsStep(IRigidbody&, AircraftState& io_State, float) {
    if (!m_SimulationParams || !m_RollParams || !m_RollParams->bEnabled) return;
    auto& s = io_State.simulation;
    // Back to 1 first: a step without an active roll then flies with the plain values, also right
    // after a roll.
    s.aeroLevelRMultiplier = s.aeroLevelPMultiplier = s.aeroRollMultiplier = s.aeroPitchMultiplier = 1;
    if (!io_State.inputExtra.bRollActive) return;
    s.aeroLevelRMultiplier = m_RollParams->aeroLevelRMultiplier;
    s.aeroLevelPMultiplier = m_RollParams->aeroLevelPMultiplier;
    // What the wanted roll time needs, divided by what the aircraft has: if 6 is needed and
    // aeroRoll is 4, the multiplier is 1.5. So the roll takes the same time whatever the
    // aircraft's own aeroRoll. The lower limit keeps a zero from dividing.
    s.aeroRollMultiplier = AircraftPhysicsUtils::EstimateAeroRoll(*m_SimulationParams, m_RollParams->rollTime) /
                           std::max(m_SimulationParams->aeroRoll, 0.01f);
    s.aeroPitchMultiplier = AircraftPhysicsUtils::EstimateAeroPitch(*m_SimulationParams, m_RollParams->turnTime) /
                            std::max(m_SimulationParams->aeroPitch, 0.01f);
}

// Counts down; true in the step in which it runs out.
static bool RunsOut(float& io_Timer, float i_DeltaTime) {
    // A timer that is already at 0 counts as run out too. With 0.03 s left and steps of 0.02 s,
    // the second step returns true.
    io_Timer = std::max(io_Timer - i_DeltaTime, 0.f);
    return io_Timer == 0;
}
void ManeuverTimers::Age(float i_Seconds) {
    // Ends nothing by itself: if runs reaches 0 here while the flag is set, the next OnPhysicsStep
    // finds that and ends the manoeuvre with its full rest.
    runs = std::max(runs - i_Seconds, 0.f);
    rests = std::max(rests - i_Seconds, 0.f);
}
// As far ahead as the request took to come: when the announcement arrives, it is still to come everywhere.
static float StartAfter(float i_Now, float i_RequestTime) {
    // Asked at 10.0 and received at 10.1, it starts at 10.2. A request time in the future adds
    // nothing, an old one at most 1 s. The test for finite numbers is needed because a NaN would
    // pass through the clamp.
    return i_Now + (std::isfinite(i_RequestTime) ? std::clamp(i_Now - i_RequestTime, 0.f, 1.f) : 0);
}
// Who asks has looked at its own timers; those of the deciding side may be a little behind, but not more.
static constexpr float c_Early = 0.25f;
// What still runs has to rest afterwards: else whoever asks again just before its end would have it for good.
static bool IsTooEarly(const ManeuverTimers& i_Timers, float i_CooldownTime) {
    // With a cooldown of 10 s, a manoeuvre with 0.1 s left counts as 10.1 s and is refused, while
    // a rest of 0.2 s is let through.
    return (i_Timers.runs > c_Tiny ? i_Timers.runs + i_CooldownTime : i_Timers.rests) > c_Early;
}
template <class T>
static void Listen(const Ref<NetworkObject>& i_Object, T* i_Owner, void (T::*i_OnRequest)(const NetworkObjectEvent&),
                   void (T::*i_OnStart)(const NetworkObjectEvent&), uint8_t i_Request, uint8_t i_Start) {
    if (!i_Object) return;
    // Requests are heard by the master alone, starts by everybody, the master included. Who is
    // master is looked up once, when this is called.
    if (Network::bIsMaster()) i_Object->RegisterOnEvent(i_Owner, i_OnRequest, i_Request);
    i_Object->RegisterOnEvent(i_Owner, i_OnStart, i_Start);
}

// --- emergency power ---

void AircraftWepNetwork::Inject(EntityContainer& i_Container) {
    m_Physics = i_Container.GetComponent<AircraftPhysics>();
    m_WepParams = i_Container.GetComponent<AircraftWEPParams>();
    m_NetworkObject = i_Container.GetComponent<NetworkObject>();
    Listen(m_NetworkObject, this, &AircraftWepNetwork::OnRequestEvent, &AircraftWepNetwork::OnStartEvent,
           EventId::REQUEST_AIRCRAFT_WEP, EventId::AIRCRAFT_WEP);
}
void AircraftWepNetwork::OnRequestEvent(const NetworkObjectEvent& i_Event) {
    OnAircraftWEPRequested(i_Event.Get<float>(0));
}
void AircraftWepNetwork::OnStartEvent(const NetworkObjectEvent& i_Event) {
    OnAircraftWEP(i_Event.Get<float>(0));
}
// Asked before a request is sent, with the timers of this side; the deciding side checks its own
// again.
bool AircraftWepNetwork::CanPerform() const {
    return m_Physics && m_WepParams && m_WepParams->bEnabled && !m_Physics->aircraftState().inputExtra.bWepActive &&
           timers.rests <= c_Tiny;
}
void AircraftWepNetwork::OnPhysicsStep(float dt) {
    if (!m_Physics) return;
    // The flag counts as well as the timer, so that an active boost whose time is already 0 still
    // comes to its end. The rest is not counted down before that.
    if (timers.runs > c_Tiny || m_Physics->aircraftState().inputExtra.bWepActive) {
        if (RunsOut(timers.runs, dt)) EndWep();
    } else
        RunsOut(timers.rests, dt);
    if (m_Physics->rawActions().bWepRequested && CanPerform()) {
        if (m_NetworkObject)
            m_NetworkObject->FireEventForMaster(EventId::REQUEST_AIRCRAFT_WEP, {Now(m_NetworkObject)});
        else
            OnAircraftWEPRequested(Now(m_NetworkObject));
    }
    // The start waits for a physics step even if the announcement comes after its time. The
    // request is emptied first, which makes room for the next one.
    if (m_RequestedStartTime && Now(m_NetworkObject) >= *m_RequestedStartTime) {
        m_RequestedStartTime.reset();
        StartWep();
    }
}
void AircraftWepNetwork::OnAircraftWEPRequested(float i_RequestTime) {
    // A start that is announced but still to come does not show in the timers yet, so it has to be
    // asked for separately.
    if (m_RequestedStartTime || !m_WepParams || IsTooEarly(timers, m_WepParams->cooldownTime)) return;
    float start = StartAfter(Now(m_NetworkObject), i_RequestTime);
    if (m_NetworkObject)
        m_NetworkObject->FireEvent(EventId::AIRCRAFT_WEP, {start});
    else
        OnAircraftWEP(start);
}
void AircraftWepNetwork::OnAircraftWEP(float i_StartTime) {
    // The first announcement stands until it has been used; others that come meanwhile are
    // dropped.
    if (!m_RequestedStartTime) m_RequestedStartTime = i_StartTime;
}
void AircraftWepNetwork::StartWep() {
    if (!m_WepParams || !m_WepParams->bEnabled || m_WepParams->duration <= c_Tiny)
        return; // without a duration it would never end
    m_Physics->aircraftState().inputExtra.bWepActive = true;
    // The deciding side may allow a start while this side still has a little rest to go; the
    // announcement counts, and the rest is dropped.
    timers.rests = 0;
    timers.runs = m_WepParams->duration;
    m_OnWepStartedEvent.Raise();
}
void AircraftWepNetwork::EndWep() {
    // With the flag cleared, the next flight step sets the power multiplier back to 1 and the
    // assist lets go of the throttle.
    m_Physics->aircraftState().inputExtra.bWepActive = false;
    timers.runs = 0;
    timers.rests = m_WepParams->cooldownTime;
    m_OnWepEndedEvent.Raise();
}

// --- the roll ---

void AircraftRollNetwork::Inject(EntityContainer& i_Container) {
    m_Assists = i_Container.GetComponent<AircraftAssists>();
    m_Physics = i_Container.GetComponent<AircraftPhysics>();
    m_RollParams = i_Container.GetComponent<AircraftRollParams>();
    m_EntityHealth = i_Container.GetComponent<EntityHealth>();
    m_NetworkObject = i_Container.GetComponent<NetworkObject>();
    Listen(m_NetworkObject, this, &AircraftRollNetwork::OnRequestEvent, &AircraftRollNetwork::OnStartEvent,
           EventId::REQUEST_AIRCRAFT_ROLL_MANEUVER, EventId::AIRCRAFT_ROLL_MANEUVER);
}
void AircraftRollNetwork::OnRequestEvent(const NetworkObjectEvent& i_Event) {
    OnAircraftRollManeuverRequested(i_Event.Get<float>(0), i_Event.Get<float>(1, 1));
}
void AircraftRollNetwork::OnStartEvent(const NetworkObjectEvent& i_Event) {
    OnAircraftRollManeuver(i_Event.Get<float>(0), i_Event.Get<float>(1, 1));
}
bool AircraftRollNetwork::CanPerform() const {
    return m_Physics && m_RollParams && m_RollParams->bEnabled && !m_Physics->aircraftState().inputExtra.bRollActive &&
           m_bIsAvailable && timers.rests <= c_Tiny;
}
void AircraftRollNetwork::OnPhysicsStep(float dt) {
    if (!m_Physics) return;
    // Looked at again in each step, but needed for asking only: a roll that has begun goes on when
    // the speed falls below the minimum.
    m_bIsAvailable = m_RollParams && m_Physics->aircraftState().kinematics.speedIAS > m_RollParams->minSpeed;
    if (timers.runs > c_Tiny || m_Physics->aircraftState().inputExtra.bRollActive) {
        if (RunsOut(timers.runs, dt)) EndRoll();
    } else
        RunsOut(timers.rests, dt);
    if (m_Physics->rawActions().bRollManeuverRequested && CanPerform()) {
        Vector3 right = m_Physics->aircraftRigidBody().rotation() * Vector3::Right();
        // If the right wing is up, the roll goes to the left (1). With level wings right.y is 0,
        // and it goes to the right (-1).
        float now = Now(m_NetworkObject), direction = right.y > 0 ? 1.f : -1.f; // over the wing that hangs
        if (m_NetworkObject)
            m_NetworkObject->FireEventForMaster(EventId::REQUEST_AIRCRAFT_ROLL_MANEUVER, {now, direction});
        else
            OnAircraftRollManeuverRequested(now, direction);
    }
    // The exchange empties the request and hands over its direction in one go, so a roll is
    // started once for each announcement.
    if (m_Requested && Now(m_NetworkObject) >= m_Requested->time)
        StartRoll(std::exchange(m_Requested, std::nullopt)->direction);
}
void AircraftRollNetwork::OnAircraftRollManeuverRequested(float i_RequestTime, float i_Direction) {
    if (m_Requested || !m_RollParams || IsTooEarly(timers, m_RollParams->cooldownTime)) return;
    // Brought to exactly -1 or 1, as the assist uses it as stick deflection and takes 0 for the
    // end of the manoeuvre.
    float start = StartAfter(Now(m_NetworkObject), i_RequestTime), direction = i_Direction < 0 ? -1.f : 1.f;
    if (m_NetworkObject)
        m_NetworkObject->FireEvent(EventId::AIRCRAFT_ROLL_MANEUVER, {start, direction});
    else
        OnAircraftRollManeuver(start, direction);
}
void AircraftRollNetwork::OnAircraftRollManeuver(float i_StartTime, float i_Direction) {
    if (!m_Requested) m_Requested = {i_StartTime, i_Direction};
}
void AircraftRollNetwork::StartRoll(float i_Direction) {
    if (!m_RollParams || !m_RollParams->bEnabled) return;
    m_Physics->aircraftState().inputExtra.bRollActive = true;
    timers.rests = 0;
    // The time covers both halves, but the assist below gets the first one alone. With 1 s of roll
    // and 2 s of turn it rolls for 1 s and pulls for the other 2.
    timers.runs = m_RollParams->rollDuration() + m_RollParams->turnDuration();
    if (auto* assist = m_Assists ? m_Assists->GetAssistByType<AircraftRollAssist>() : nullptr)
        assist->SetManeuverData(i_Direction, m_RollParams->rollDuration());
    // Holds for bullets, through both halves, until EndRoll sets it back to 0.
    SetDamageReduction(m_RollParams->damageReduction);
}
void AircraftRollNetwork::EndRoll() {
    m_Physics->aircraftState().inputExtra.bRollActive = false;
    timers.rests = m_RollParams ? m_RollParams->cooldownTime : 0;
    timers.runs = 0;
    // Direction 0 makes the assist return at once, so the wishes pass through it unchanged again.
    if (auto* assist = m_Assists ? m_Assists->GetAssistByType<AircraftRollAssist>() : nullptr)
        assist->SetManeuverData(0, 0);
    SetDamageReduction(0);
}
void AircraftRollNetwork::SetDamageReduction(float i_Reduction) {
    if (m_EntityHealth) m_EntityHealth->SetDamageReduction(DamageType::Bullet, i_Reduction);
}

} // namespace game

// Explicit instantiations have to stand in a namespace that encloses the template's own, hence
// after the end of namespace game.
template struct engine::Class<game::AircraftWEPData>;
template struct engine::Class<game::AircraftRollData>;
template struct engine::Class<game::AircraftWEP>;
template struct engine::Class<game::AircraftRoll>;
