// Helps who aims badly. While the trigger is held it chases the enemy nearest to the middle of the sight with an autopilot of
// its own, and pulls the pilot's stick a part of the way there. What can be chased has to stay in the sight for a moment.
// Who fires past aircraft for a while and shoots down none is helped more and more, until he has one: so a clumsy player gets
// his kill now and then, and a good one, whose shots go where they should, hardly notices.
#pragma once

#include "game/match/ai/autopilot.h"
#include "game/match/aircraft/assists.h"

namespace game {

class Unit;

class AircraftAimAssist : public AircraftAssist {
public:
    class Target { // an enemy in the sight: an aircraft or a unit
    public:
        SceneObject* targetGo() const { return m_TargetGo.get(); }
        Aircraft* targetAircraft() const { return m_TargetAircraft.get(); }
        Unit* targetUnit() const { return m_TargetUnit.get(); }
        float timer() const { return m_Timer; }
        float lockTime() const { return m_LockTime; }
        float GetLockProgress() const; // 0 to 1
        bool IsLocked() const { return GetLockProgress() == 1; }

    private:
        friend class AircraftAimAssist;
        Ref<SceneObject> m_TargetGo;
        Ref<Aircraft> m_TargetAircraft;
        Ref<Unit> m_TargetUnit;
        float m_Timer = 0, m_LockTime = 0; // s
        Vector3 m_AttackPosition;
    };
    class Filter { // follows a point that jumps about, halfway in so many seconds
    public:
        Filter() = default;
        explicit Filter(float i_HalfLife) : m_Factor(i_HalfLife) {}
        const Vector3& Step(float i_DeltaTime, const Vector3& i_Target);

    private:
        float m_Factor = 0;
        bool m_bValue = false;
        Vector3 m_Value;
    };

    float lockTime() const { return m_LockTime; }
    void SetLockTime(float i_Time);
    float blendTime() const { return m_BlendTime; }
    void SetBlendTime(float i_Time) { m_BlendTime = i_Time; }
    float targetSelectionAngleDegrees() const { return m_TargetSelectionAngleDegrees; }
    void SetTargetSelectionAngleDegrees(float i_Angle) { m_TargetSelectionAngleDegrees = i_Angle; }
    void SetHumanFilterFactor(float i_HalfLife) { m_HumanFilterFactor = i_HalfLife; }
    void SetHandleFire(bool i_bHandle) { m_bHandleFire = i_bHandle; }
    void SetHandleOverheat(bool i_bHandle);
    void SetAllowFireWithoutTarget(bool i_bAllow) { m_bAllowFireWithoutTarget = i_bAllow; }
    void SetReleaseTargetOnReloadAndOverheat(bool i_bRelease) { m_bReleaseTargetOnReloadAndOverheat = i_bRelease; }
    void SetReleaseTargetOnRoll(bool i_bRelease) { m_bReleaseTargetOnRoll = i_bRelease; }
    bool bCanAimUnits() const { return m_bCanAimUnits; }
    void SetCanAimUnits(bool i_bCan) { m_bCanAimUnits = i_bCan; }

    int targetCount() const { return int(m_Targets.size()); }
    const Target* GetTarget(int i_Index) const {
        return i_Index >= 0 && i_Index < targetCount() ? &m_Targets[size_t(i_Index)] : nullptr;
    }
    const Target* GetTarget(const SceneObject* i_Object) const;
    SceneObject* targetGo() const { return m_TargetGo.get(); } // the best that is locked
    bool bHasValidTarget() const { return m_TargetGo.get() != nullptr; }
    bool bAimActive() const { return m_bAimActive; } // it helps right now
    SceneObject* aimTargetGo() const { return m_AimTarget.targetGo(); }
    Aircraft* aimTargetAircraft() const { return m_AimTarget.targetAircraft(); }
    Unit* aimTargetUnit() const { return m_AimTarget.targetUnit(); }
    float aimTimer() const { return m_AimTimer; }
    void NotifyKill() { m_FiredInVain = 0; } // the pilot has shot down an aircraft

    void Run(float i_DeltaTime, const Wishes& i_Pilot, Wishes& io_Wishes) override;
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnAssistIntensityChanged(float i_Previous, float i_New) override;

private:
    void UpdateTargets(float i_DeltaTime);
    void Consider(Aircraft* i_Aircraft, Unit* i_Unit, SceneObject& i_Object);
    bool IsTargetValid(const Target& i_Target, Vector3& o_AttackPosition) const;
    bool IsTargetValid(const Aircraft& i_Aircraft, Vector3& o_AttackPosition) const;
    bool IsTargetValid(const Unit& i_Unit, Vector3& o_AttackPosition) const;
    bool MayAttack(const Vector3& i_Position) const;
    const Target* SelectBestTarget() const;
    float ComputeLookAheadTime() const;
    float ComputeHelp() const; // 0 to 1: how far the stick is pulled
    void StartAiming();
    void StopAiming();
    void ComputeStrategy(float i_DeltaTime);

    float m_AutoFiringTargetScale = 1;
    Ref<AircraftAutoPilotParams> m_AutoPilotTuning;
    float m_LockTime = 0, m_BlendTime = 0.5f; // s
    float m_TargetSelectionAngleDegrees = 20, m_HumanFilterFactor = 0;
    bool m_bHandleFire = true, m_bHandleOverheat = true, m_bAllowFireWithoutTarget = true;
    bool m_bReleaseTargetOnReloadAndOverheat = false, m_bReleaseTargetOnRoll = true, m_bCanAimUnits = false;

    Ref<Aircraft> m_Aircraft;
    Ref<Guns> m_Guns;
    std::vector<Target> m_Targets;
    Ref<SceneObject> m_TargetGo;
    Target m_AimTarget;
    float m_AimTargetRadius = 0;
    bool m_bAimActive = false;
    float m_AimTimer = 0, m_BlendFactor = 0;
    Vector2 m_Patience;      // s of fire in vain after which the help grows, and by as much again; 0: it never grows
    float m_FiredInVain = 0; // s past aircraft since the last kill
    Filter m_Filter;
    AircraftAutoPilotStrategy m_Strategy;
    AircraftAutoPilotInput m_AutoPilotInput;
    AircraftAutoPilotOutput m_AutoPilotOutput;
    AircraftAutoPilot m_AutoPilot;
};

// How much a player of a level is helped: less and less.
struct AircraftAimAssistProgression {
    float angleDegrees = 0, intensity = 0;
};
namespace AircraftAimAssistUtility {
AircraftAimAssistProgression ComputeProgression(int i_PlayerLevel);
void ApplyOptions(const Aircraft* i_Aircraft, int i_PlayerLevel, bool i_bOwn); // others' are never helped from here
void NotifyKill(const Aircraft* i_Aircraft);                                   // that its pilot has shot down another
} // namespace AircraftAimAssistUtility

} // namespace game
