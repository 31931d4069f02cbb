/*
 * Turns a wished target point, speed and button wishes into axes, throttle and triggers, step by
 * step. Run steers first, since the throttle then asks whether steering has put the target behind.
 * After that the recovery from a dive and then the one from a stall may overwrite the axes, so the
 * later one wins, and the triggers come last. Between steps it remembers the side it turns to, the
 * drifting aim error, both recoveries and whether the guns are to cool. Init has to come before
 * Run, as it looks up the components that the other methods work on.
 */
#include "game/match/ai/autopilot.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/physics/physics.h"
#include "engine/random/random.h"
#include "framework/core/vector_libraries.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/collision_handler.h"
#include "game/match/aircraft/physics_utils.h"

template struct engine::Class<game::AircraftAutoPilotParams>;

namespace game {

using framework::ZoVector3FunctionLibrary::GetAngleBetween;

void AircraftAutoPilotParams::Visit(Fields& v) {
    v("errorTime", errorTime);
    v("recoveryInterval", recoveryInterval);
    v("enableTargetError", bEnableTargetError);
    v("targetErrorScale", targetErrorScale);
    v("minTargetErrorRange", minTargetErrorRange);
    v("maxTargetErrorRange", maxTargetErrorRange);
    v("minTargetError", minTargetError);
    v("maxTargetError", maxTargetError);
    v("targetErrorMinSegmentDuration", targetErrorMinSegmentDuration);
    v("targetErrorMaxSegmentDuration", targetErrorMaxSegmentDuration);
    v("maxDeltaSpeed", maxDeltaSpeed);
    v("minThrottle", minThrottle);
    v("turningSpeed", turningSpeed);
    v("enableNosediveRecovery", bEnableNosediveRecovery);
    v("nosediveRecoveryTolerance", nosediveRecoveryTolerance);
    v("enableStallRecovery", bEnableStallRecovery);
    v("criticalSpeed", criticalSpeed);
    v("safeSpeed", safeSpeed);
    v("minOverheatThreshold", minOverheatThreshold);
    v("maxOverheatThreshold", maxOverheatThreshold);
    v("overheatCheckFailureProbability", overheatCheckFailureProbability);
}

// --- set-up ---

void AircraftAutoPilot::Init(SceneObject* i_Owner, const Ref<AircraftAutoPilotParams>& i_Tuning) {
    // A null owner leaves the components null, and Run then returns at once. Timers, recovery
    // flags and skill stay as they were, so a pilot that changes its aircraft needs Reset first,
    // then Init, because Reset also empties the layer mask set below.
    m_Owner = i_Owner;
    m_Tuning = i_Tuning;
    m_OwnerAircraft = i_Owner ? i_Owner->GetComponent<Aircraft>() : nullptr;
    m_OwnerPhysics = i_Owner ? i_Owner->GetComponent<AircraftPhysics>() : nullptr;
    m_OwnerCollisionHandler = i_Owner ? i_Owner->GetComponent<AircraftCollisionHandler>() : nullptr;
    m_OwnerGuns = i_Owner ? i_Owner->GetComponent<Guns>() : nullptr;
    m_TerrainLayerMask = LayerMask({"Ground", "Sea", "Props"});
}
void AircraftAutoPilot::Reset() {
    // Owner, tuning and skill survive. Zero timers make the next step with a positive duration
    // choose a new side and a new error direction at once.
    m_TargetBehindDir = m_TargetBehindHeight = m_TargetBehindTime = 0;
    m_ActualTargetWorld = m_PrevTargetErrorDir = m_CurrTargetErrorDir = {};
    m_ErrorTime = m_ErrorTimer = 0;
    m_bRecoveryFromNosedive = m_bRecoveryFromStall = false;
    m_bOverheatCheckExecuted = m_bWaitingForOverheat = false;
    m_TerrainLayerMask = 0;
}
const Transform& AircraftAutoPilot::GetOwnerTransform() const {
    // Angles and distances are measured from here, so with guns aboard it is their line that is
    // brought onto the target, not the fuselage's. Without guns the owner must not be null, which
    // the physics check in Run ensures.
    return m_OwnerGuns ? m_OwnerGuns->convergenceSource() : m_Owner->transform();
}

void AircraftAutoPilot::Run(float i_DeltaTime, const AircraftAutoPilotInput& i_Input,
                            AircraftAutoPilotOutput& o_Output) {
    // The methods below use physics and tuning without asking again. On this return the output
    // keeps what the caller put in.
    if (!m_OwnerPhysics || !m_Tuning) return;
    RunSimulation(i_DeltaTime, i_Input, o_Output);
    HandleThrottle(i_Input, o_Output);
    // When the aircraft cannot roll or use emergency power now, the flag keeps its value from
    // before the call, which is why the caller clears the output first.
    if (AircraftPhysicsUtils::CanPerformRoll(m_OwnerAircraft.get())) o_Output.roll = i_Input.shouldEvade;
    if (AircraftPhysicsUtils::CanPerformWEP(m_OwnerAircraft.get())) o_Output.useWep = i_Input.shouldUseWEP;
    HandleNosedive(o_Output);
    HandleStall(o_Output); // after the dive: without speed there is nothing to pull with
    HandleTriggers(i_Input, o_Output);
}

// --- steering ---

void AircraftAutoPilot::RunSimulation(float i_DeltaTime, const AircraftAutoPilotInput& i_Input,
                                      AircraftAutoPilotOutput& o_Output) {
    const Transform& reference = GetOwnerTransform();
    Vector3 flat = ProjectOnPlane(reference.forward(), Vector3::Up());
    // With the nose within about 0.6 degrees of straight up or down, hardly anything is left of
    // the projection, and normalizing it would give a random heading. The world's forward stands
    // in.
    flat = flat.sqrMagnitude() < 0.0001f ? Vector3::Forward() : flat.normalized();
    Vector3 target = i_Input.targetPosition;
    // The order matters: the side point replaces the target, and the error is then laid around
    // whichever point is left.
    KeepToOneSide(i_DeltaTime, flat, target);
    ApplyTargetError(i_DeltaTime, target);
    m_ActualTargetWorld = target;

    Vector3 way = reference.InverseTransformPoint(target).normalized();
    // Yaw, pitch and roll in radians, seen from the aircraft. Pitch is negated because a positive
    // one lowers the nose: a target with way.y = 0.5 lies 30 degrees above and gives -0.52. The
    // clamp keeps a rounding error beyond 1 from turning asin into NaN. The roll angle brings the
    // aircraft's up towards the target, so that pulling turns it there.
    Vector3 angles{GetAngleBetween(Vector3::Forward(), way, Vector3::Up()), -std::asin(Clamp(way.y, -1, 1)),
                   GetAngleBetween(Vector3::Up(), way, Vector3::Forward())};
    bool bFollows = i_Input.targetType == AircraftAutoPilotTargetType::Dynamic;
    // Skill slows the pilot just for moving targets; for others the factor 1 picks errorTime.y,
    // the good pilot's time.
    o_Output.axes = CombineAxes(ComputeControl(angles, bFollows ? m_AiSkill : 1));
}

// A target behind is turned to over one side, at a steady height, even while it crosses over to the other.
void AircraftAutoPilot::KeepToOneSide(float i_DeltaTime, const Vector3& i_FlatForward, Vector3& io_Target) {
    const Vector3& position = GetOwnerTransform().position();
    float angle = GetAngleBetween(i_FlatForward, io_Target - position, Vector3::Up());
    // Up to 90 degrees to either side counts as ahead. Clearing the time here lets the next target
    // that falls behind get its side in that same step.
    if (std::abs(angle) <= framework::MathHelper::HalfPi) {
        m_TargetBehindDir = m_TargetBehindHeight = m_TargetBehindTime = 0;
        return;
    }
    m_TargetBehindTime -= i_DeltaTime;
    if (m_TargetBehindTime < 0) {
        // Near 180 degrees the sign of the angle flips with the slightest movement, so the side is
        // held for recoveryInterval and then chosen anew. The greater of both heights is held with
        // it, so the turn does not begin with a descent.
        m_TargetBehindDir = angle > c_Tiny ? 1.f : -1.f;
        m_TargetBehindHeight = std::max(position.y, io_Target.y);
        m_TargetBehindTime = m_Tuning->recoveryInterval;
    }
    Vector3 right = Cross(Vector3::Up(), i_FlatForward);
    float distance = Distance(io_Target, position);
    // The point lies straight abeam and moves along with the heading, so the turn goes on until
    // the real target is ahead. A target 800 m away, behind and to the left, becomes a point 800 m
    // to the left at the held height.
    io_Target = Vector3(position.x, m_TargetBehindHeight, position.z) + right * (distance * m_TargetBehindDir);
}

// The point it aims at wanders around the target, the wider the farther away.
void AircraftAutoPilot::ApplyTargetError(float i_DeltaTime, Vector3& io_Target) {
    const AircraftAutoPilotParams& tuning = *m_Tuning;
    if (!tuning.bEnableTargetError) return;
    m_ErrorTimer += i_DeltaTime;
    if (m_ErrorTimer > m_ErrorTime) {
        Random& random = Random::Shared();
        m_ErrorTimer = 0;
        m_ErrorTime = random.Range(tuning.targetErrorMinSegmentDuration, tuning.targetErrorMaxSegmentDuration);
        // The old goal becomes the new start, so the error drifts on from where it was and the aim
        // does not jump.
        m_PrevTargetErrorDir = m_CurrTargetErrorDir;
        m_CurrTargetErrorDir = random.OnUnitSphere();
    }
    Vector3 error = Slerp(m_PrevTargetErrorDir, m_CurrTargetErrorDir, m_ErrorTimer / std::max(m_ErrorTime, 0.1f));
    float range = 0;
    AircraftAIUtils::ComputeFiringRange(m_OwnerGuns.get(), range);
    float near = range * tuning.minTargetErrorRange;
    float far = range * tuning.maxTargetErrorRange;
    float distance = Distance(io_Target, GetOwnerTransform().position());
    // Equal bounds, as with a firing range of 0, would divide by zero; they give the smallest
    // error instead.
    float farness = near == far ? 0 : Clamp01((distance - near) / (far - near));
    float angle = Lerp(tuning.minTargetError, tuning.maxTargetError, farness) * c_DegToRad;
    float scale = Lerp(tuning.targetErrorScale.x, tuning.targetErrorScale.y, m_AiSkill);
    // With the default tuning and a firing range of 400 m, near is 440 and far 600. A target at
    // 520 m has farness 0.5, hence an angle of 2.75 degrees and an offset of about 25 m.
    io_Target += error * (distance * std::tan(angle) * scale);
}

float AircraftAutoPilot::ComputeAcceleration(float i_Angle, float i_AngularSpeed, float i_TimeFactor) const {
    float time = Lerp(m_Tuning->errorTime.x, m_Tuning->errorTime.y, i_TimeFactor);
    // This is angle = speed * t + acceleration * t² / 2, solved for the acceleration. For 0.5 rad
    // at 0.2 rad/s, a time of 1 s gives 0.6 rad/s² and 2 s just 0.05. Turning too fast already
    // gives the opposite sign, which brakes before the nose swings past.
    return (i_Angle - time * i_AngularSpeed) * 2 / std::max(time * time, 0.001f);
}

// The flight model's turning, solved for the controls.
Vector3 AircraftAutoPilot::ComputeControl(const Vector3& i_Angles, float i_TimeFactor) const {
    const AircraftSimulationParams* params = m_OwnerPhysics->simulationParams();
    // Without flight parameters the controls stay centred.
    if (!params) return {};
    const AircraftSimulationParams& p = *params;
    const AircraftValues::Simulation& state = m_OwnerPhysics->aircraftState().simulation;
    const auto& damages = m_OwnerPhysics->aircraftState().inputExtra.damages;
    const AircraftRigidbody& body = m_OwnerPhysics->aircraftRigidBody();
    Quaternion toBody = body.rotation().inverse();
    Vector3 forward = body.rotation() * Vector3::Forward();
    Vector3 right = body.rotation() * Vector3::Right();
    Vector3 up = Vector3::Up();
    // The axes are solved one by one in the body's own frame, so the world's angular velocity and
    // the torques below are turned into it.
    Vector3 turning = toBody * body.angularVelocity();
    Vector3 inertia = RigidbodyUtils::ComputeInertiaTensor(1, p.inertiaTensor, p.inertiaTensorRotation);

    // What the airframe does by itself: it resists turning, follows its way, and levels out.
    float levelPitch = p.aeroLevelP * state.aeroLevelPScale * state.aeroLevelPIntensity;
    float levelRoll = p.aeroLevelR * state.aeroLevelRScale * state.aeroLevelRIntensity;
    // The signs are those of the torque needed to hold against the airframe, not of its own
    // torque, which is why solve adds this to the wanted turning.
    Vector3 passive = body.angularVelocity() * p.aeroResistance - Cross(forward, body.velocity()) * p.aeroProj +
                      Cross(forward, up) * (Dot(forward, up) * levelPitch) + forward * (Dot(right, up) * levelRoll);
    passive = toBody * passive * p.aeroMult;

    // A curve without keys means that damage takes nothing away. Yaw and roll share the horizontal
    // efficiency, pitch has the vertical one.
    float horizontal = p.horizontalPerf.keys().empty() ? 1 : p.horizontalPerf.Evaluate(damages.horizontalEfficiency);
    float vertical = p.verticalPerf.keys().empty() ? 1 : p.verticalPerf.Evaluate(damages.verticalEfficiency);
    auto solve = [&](float Vector3::*i_Axis, float i_Angle, float i_Power, float i_Efficiency) {
        float lightness = 1 / std::max(inertia.*i_Axis, 0.01f);
        // The wanted acceleration, plus what drag and airframe take away, is divided by what full
        // deflection yields. A demand of 0.6 against a yield of 1.2 gives 0.5, and one of 3 is cut
        // to 1. The floor of 0.01 keeps the divisor positive when a control has lost its power.
        float wanted = turning.*i_Axis * p.angularDrag + ComputeAcceleration(i_Angle, turning.*i_Axis, i_TimeFactor) +
                       lightness * passive.*i_Axis;
        return Clamp(wanted / std::max(i_Efficiency * lightness * p.aeroMult * i_Power, 0.01f), -1, 1);
    };
    // Mind the order: the angles come as yaw, pitch, roll, but these turn about the body's y, x
    // and z.
    return {solve(&Vector3::y, i_Angles.x, p.aeroYaw * state.aeroYawIntensity, horizontal),
            solve(&Vector3::x, i_Angles.y, p.aeroPitch * state.aeroPitchIntensity, vertical),
            solve(&Vector3::z, i_Angles.z, p.aeroRoll * state.aeroRollIntensity, horizontal)};
}

// Rudder and ailerons go together, opposed, by the smaller of the two.
Vector3 AircraftAutoPilot::CombineAxes(const Vector3& i_Control) {
    // A positive yaw goes right and a negative roll lowers the right wing, so opposed signs bank
    // into the turn. Yaw 0.3 with roll -0.8 becomes 0.3 and -0.3; yaw 0.9 with roll 0.2 becomes
    // -0.2 and 0.2.
    bool bYaw = std::abs(i_Control.x) < std::abs(i_Control.z);
    float roll = bYaw ? -i_Control.x : i_Control.z;
    return {bYaw ? i_Control.x : -i_Control.z, i_Control.y, roll};
}

void AircraftAutoPilot::HandleThrottle(const AircraftAutoPilotInput& i_Input, AircraftAutoPilotOutput& o_Output) const {
    float wanted = i_Input.idealSpeed;
    const AircraftSimulationParams* params = m_OwnerPhysics->simulationParams();
    if (m_TargetBehindDir != 0 && params) // at full speed the circle would be too wide
        wanted = std::min(wanted, m_Tuning->turningSpeed * AircraftPhysicsUtils::EstimateMaxSpeed(*params));
    float excess = m_OwnerPhysics->aircraftState().kinematics.speed - wanted;
    // At or below the wanted speed the throttle is full, and above it falls evenly. By default 7
    // m/s too fast gives about 0.5, and from about 9.7 m/s on minThrottle holds.
    o_Output.SetThrottle(Clamp(1 - excess / std::max(m_Tuning->maxDeltaSpeed, 0.1f), m_Tuning->minThrottle, 1));
}

// --- what goes before the target ---

bool AircraftAutoPilot::IsDivingIntoGround() const {
    const auto& kinematics = m_OwnerPhysics->aircraftState().kinematics;
    float speed = kinematics.velocity.magnitude();
    // Below this there is no direction to cast along, and the divisions by speed would fail.
    if (speed <= c_Tiny) return false;
    // Values under 1 count as 1, so the tuning can make it pull out earlier than the estimate, but
    // not later.
    const float tolerance = std::max(m_Tuning->nosediveRecoveryTolerance, 1.f);
    auto timeToTurn = [&](float i_Angle) {
        return tolerance * AircraftAIUtils::ComputeTurnManeuverTime(m_OwnerAircraft.get(), i_Angle);
    };
    const float timeToLevel =
        tolerance * AircraftAIUtils::ComputeRollManeuverTime(m_OwnerAircraft.get(), kinematics.rollAngle * c_DegToRad);
    // The sea is a trigger; without it only its floor would be seen, far too low. What lies farther away than the longest
    // manoeuvre takes can wait.
    RayHit hit;
    // The time left is measured from this position while the sphere starts at its own centre, so
    // the reach covers the gap between them. At 100 m/s with a longest manoeuvre of 4 s, a radius
    // of 5 m and a gap of 2 m it is 407 m.
    const Vector3& position = GetOwnerTransform().position();
    Vector3 center = m_OwnerCollisionHandler ? m_OwnerCollisionHandler->boundingSphereCenter() : position;
    float radius = m_OwnerCollisionHandler ? m_OwnerCollisionHandler->boundingSphereRadius() : 0.05f;
    const float reach =
        std::min(speed * std::max(timeToLevel, timeToTurn(c_Pi / 2)) + radius + Distance(center, position), 8000.f);
    if (!Physics::SphereCast(center, radius, kinematics.velocity / speed, reach, std::span(&hit, 1), m_TerrainLayerMask,
                             true))
        return false;
    // A hill ahead is in the way of who flies level, too: it takes a turn until the way leads along the ground.
    const float steepness = std::asin(Clamp(-Dot(kinematics.velocity / speed, hit.normal), 0, 1));
    // Rolling level and turning are taken as done together, so the longer one counts. Going
    // straight down onto flat ground takes a turn of 90 degrees, a path 30 degrees below level one
    // of 30. Ground 300 m ahead at 100 m/s leaves 3 s: too few if 4 are needed.
    return Distance(hit.point, position) / speed < std::max(timeToLevel, timeToTurn(steepness));
}
void AircraftAutoPilot::HandleNosedive(AircraftAutoPilotOutput& io_Output) {
    if (!m_Tuning->bEnableNosediveRecovery || !m_OwnerAircraft) return;
    // Once begun, the recovery lasts until the aircraft climbs, even if the ground ahead has
    // dropped out of reach meanwhile; otherwise it would switch on and off. When it climbs, the
    // ground is looked for again, so a hill ahead can keep it going.
    const bool bStillDives = m_bRecoveryFromNosedive && m_OwnerPhysics->aircraftState().kinematics.velocity.y <= 0.1f;
    m_bRecoveryFromNosedive = bStillDives || IsDivingIntoGround();
    if (!m_bRecoveryFromNosedive) return;
    const Transform& reference = GetOwnerTransform();
    float bank = reference.right().y;
    // The height of the right wing is the sine of the bank: at 30 degrees the roll is half
    // deflection and fades as the wings come level. On its back the aircraft has to push to raise
    // the nose, hence the change of sign.
    io_Output.axes = {bank, reference.up().y >= 0 ? -1.f : 1.f, -bank}; // wings level, nose up
}
void AircraftAutoPilot::HandleStall(AircraftAutoPilotOutput& io_Output) {
    if (!m_Tuning->bEnableStallRecovery) return;
    float speed = m_OwnerPhysics->aircraftState().kinematics.speedIAS;
    // Two limits keep it from flickering. By default it begins at 18 m/s, goes on at 30 and ends
    // above 35, while an aircraft that slows from 50 to 30 is left alone.
    m_bRecoveryFromStall = m_bRecoveryFromStall ? speed <= m_Tuning->safeSpeed : speed < m_Tuning->criticalSpeed;
    // Between the two limits a pull, which is negative, is cut to 0 while the nose is above the
    // horizon, and a push remains. This holds for the pull of the dive recovery too.
    if (!m_bRecoveryFromStall) {
        // A weak or shot-up engine cannot hold a steep climb: whoever goes on pulling only stalls again.
        if (speed < m_Tuning->safeSpeed && GetOwnerTransform().forward().y > 0)
            io_Output.axes.y = std::max(io_Output.axes.y, 0.f);
        return;
    }
    // Hands off, and it gathers speed; but a strong engine would let it hang on its propeller with the nose up.
    const Transform& reference = GetOwnerTransform();
    // Which way to push depends on whether it flies upright. It does so just while the nose is
    // more than 30 degrees up.
    float down = reference.up().y >= 0 ? 1.f : -1.f;
    io_Output.axes = {0, reference.forward().y > 0.5f ? down : 0, 0};
    io_Output.SetThrottle(1);
}

// --- weapons ---

float AircraftAutoPilot::GetHighestGunOverheatingValue() const {
    float highest = 0;
    if (!m_OwnerGuns) return highest;
    for (const auto& mounted : m_OwnerGuns->machineGuns()) {
        const Gun* gun = mounted.gun.get();
        // A gun that is cooling or recharging is left out, so it does not hold back the others. If
        // none remains, the result is 0, which MayFireHot takes for cool.
        if (!gun || gun->bIsInCooldown() || gun->bIsMagazineRecharging()) continue;
        float heat = gun->overheat();
        if (mounted.fireTimer > c_Tiny) // it cannot be stopped before
            heat += gun->ComputeOverheatChange(mounted.fireTimer, gun->PredictNewBullets(mounted.fireTimer));
        highest = std::max(highest, heat);
    }
    return highest;
}
bool AircraftAutoPilot::MayFireHot() {
    // Between the two thresholds nothing changes, so a pilot that waits does so until the hottest
    // gun has cooled to the lower one.
    float heat = GetHighestGunOverheatingValue();
    if (heat <= m_Tuning->minOverheatThreshold)
        m_bOverheatCheckExecuted = m_bWaitingForOverheat = false;
    else if (!m_bWaitingForOverheat && heat > m_Tuning->maxOverheatThreshold && !m_bOverheatCheckExecuted) {
        // Asked once for each heating-up, and sometimes he forgets.
        const Vector2& failure = m_Tuning->overheatCheckFailureProbability;
        // With the default pair a skill of 0.5 gives a chance of 0.15 to forget. A draw of 0.1
        // fires on, and is not repeated until the guns have cooled or the trigger is released; a
        // draw of 0.4 waits.
        m_bWaitingForOverheat = Random::Shared().Value() >= Lerp(failure.x, failure.y, m_AiSkill);
        m_bOverheatCheckExecuted = true;
    }
    return !m_bWaitingForOverheat;
}
// Letting go of the trigger forgets the wait. Pressed again at a heat of 0.6, the guns fire at
// once, although a held trigger would have waited for 0.3.
void AircraftAutoPilot::HandleTriggers(const AircraftAutoPilotInput& i_Input, AircraftAutoPilotOutput& o_Output) {
    o_Output.armamentIndex = i_Input.armamentToUse;
    o_Output.fire = i_Input.shouldFire;
    if (i_Input.shouldFire && m_bHandleOverheat)
        o_Output.fire = MayFireHot();
    else
        m_bOverheatCheckExecuted = m_bWaitingForOverheat = false;
}

} // namespace game
