// Turns a wish into what a player's hands would do: stick, throttle and buttons. It asks for each axis which turning would
// bring the nose onto the target in a given time, subtracts what the airframe does by itself, and divides by what the
// control can do. It keeps to one side when the target is behind, errs a little according to its skill, pulls out of dives
// towards the ground, recovers from stalls, and mostly lets the guns cool in time.
//
//   pilot.Init(&aircraft->object(), params);
//   output.Clear();
//   pilot.Run(stepTime, input, output);     // once each fixed step
#pragma once

#include "engine/objects/ref.h"
#include "game/match/ai/autopilot_records.h"

namespace engine {
class SceneObject;
class Transform;
} // namespace engine

namespace game {

class Aircraft;
class AircraftCollisionHandler;
class AircraftPhysics;
class Guns;

class AircraftAutoPilot {
public:
    const Ref<AircraftAutoPilotParams>& tuning() const { return m_Tuning; }
    void SetAiSkill(float i_Skill) { m_AiSkill = std::clamp(i_Skill, 0.f, 1.f); }
    void SetHandleOverheat(bool i_bHandle) { m_bHandleOverheat = i_bHandle; }
    void Init(SceneObject* i_Owner, const Ref<AircraftAutoPilotParams>& i_Tuning);
    void Run(float i_DeltaTime, const AircraftAutoPilotInput& i_Input, AircraftAutoPilotOutput& o_Output);
    void Reset(); // until the next Init it sees no ground

    const Vector3& actualTargetWorld() const { return m_ActualTargetWorld; } // what it steered at in the last step
    bool isRecovering() const { return m_bRecoveryFromNosedive || m_bRecoveryFromStall; }

private:
    void RunSimulation(float i_DeltaTime, const AircraftAutoPilotInput& i_Input, AircraftAutoPilotOutput& o_Output);
    void KeepToOneSide(float i_DeltaTime, const Vector3& i_FlatForward, Vector3& io_Target);
    void ApplyTargetError(float i_DeltaTime, Vector3& io_Target);
    float ComputeAcceleration(float i_Angle, float i_AngularSpeed, float i_TimeFactor) const;
    Vector3 ComputeControl(const Vector3& i_Angles, float i_TimeFactor) const; // radians; yaw, pitch, roll
    static Vector3 CombineAxes(const Vector3& i_Control);
    void HandleThrottle(const AircraftAutoPilotInput& i_Input, AircraftAutoPilotOutput& o_Output) const;
    void HandleNosedive(AircraftAutoPilotOutput& io_Output);
    bool IsDivingIntoGround() const;
    void HandleStall(AircraftAutoPilotOutput& io_Output);
    void HandleTriggers(const AircraftAutoPilotInput& i_Input, AircraftAutoPilotOutput& o_Output);
    bool MayFireHot();
    float GetHighestGunOverheatingValue() const;
    const Transform& GetOwnerTransform() const; // where its guns aim from

    float m_AiSkill = 1;
    bool m_bHandleOverheat = true;
    Ref<AircraftAutoPilotParams> m_Tuning;
    Ref<SceneObject> m_Owner;
    Ref<Aircraft> m_OwnerAircraft;
    Ref<AircraftPhysics> m_OwnerPhysics;
    Ref<AircraftCollisionHandler> m_OwnerCollisionHandler;
    Ref<Guns> m_OwnerGuns;
    float m_TargetBehindDir = 0, m_TargetBehindHeight = 0, m_TargetBehindTime = 0;
    Vector3 m_ActualTargetWorld;
    Vector3 m_PrevTargetErrorDir, m_CurrTargetErrorDir;
    float m_ErrorTime = 0, m_ErrorTimer = 0;
    bool m_bRecoveryFromNosedive = false, m_bRecoveryFromStall = false;
    uint32_t m_TerrainLayerMask = 0;
    bool m_bOverheatCheckExecuted = false, m_bWaitingForOverheat = false;
};

} // namespace game
