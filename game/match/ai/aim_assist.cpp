/*
 * Mixes an autopilot's stick into the pilot's own while he holds the trigger. Run first brings the
 * list of possible targets up to date and picks the locked one nearest to the line of sight, then
 * starts, keeps or ends a chase, and at last lets ComputeStrategy feed the autopilot, whose axes
 * are blended into the wishes. The best target, m_TargetGo, may change with each run, while the
 * chased one, m_AimTarget, is a copy that stays until the chase ends. AircraftAimAssistUtility
 * sets strength and options from the player's level and settings.
 */
#include "game/match/ai/aim_assist.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/common/game_options.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/aircraft/collision_handler.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/aircraft/prediction.h"
#include "game/match/combat/places/unit.h"
#include "game/match/combat/places/unit_groups.h"
#include "game/titledata/match/auto_aim.h"

#include <algorithm>

namespace game {

float AircraftAimAssist::Target::GetLockProgress() const {
    if (!m_TargetGo) return 0;
    // Units are locked at once, and so are aircraft when the lock time is 0. An aircraft seen for
    // 0.5 s of a lock time of 2 s is at 0.25. The clamp ends at exactly 1, which is what IsLocked
    // compares with.
    return m_TargetUnit || m_LockTime <= 0 ? 1 : Clamp01(m_Timer / m_LockTime);
}
const Vector3& AircraftAimAssist::Filter::Step(float i_DeltaTime, const Vector3& i_Target) {
    // What is left of the way halves every m_Factor seconds, whatever the frame rate: with 0.2,
    // one step of 0.2 s goes halfway to a resting point, and two of 0.1 s get just as far. The
    // first step, or a factor of 0, jumps straight to the target.
    const float part = m_bValue && m_Factor > 0 ? 1 - std::exp2(-i_DeltaTime / m_Factor) : 1;
    m_Value += (i_Target - m_Value) * part;
    m_bValue = true;
    return m_Value;
}

void AircraftAimAssist::Visit(Fields& v) {
    AircraftAssist::Visit(v);
    v("autoFiringTargetScale", m_AutoFiringTargetScale);
    v("autoPilot", m_AutoPilotTuning);
    v("lockTime", m_LockTime);
    v("blendTime", m_BlendTime);
    v("angle", m_TargetSelectionAngleDegrees);
    v("humanFilter", m_HumanFilterFactor);
    v("handleFire", m_bHandleFire);
    v("handleOverheat", m_bHandleOverheat);
    v("allowFireWithoutTarget", m_bAllowFireWithoutTarget);
    v("releaseOnReloadAndOverheat", m_bReleaseTargetOnReloadAndOverheat);
    v("releaseOnRoll", m_bReleaseTargetOnRoll);
    v("canAimUnits", m_bCanAimUnits);
    v("patience", m_Patience);
}
void AircraftAimAssist::OnCreated() {
    m_Aircraft = GetComponent<Aircraft>();
    m_Guns = GetComponent<Guns>();
    m_AutoPilot.Init(&object(), m_AutoPilotTuning);
    m_AutoPilot.SetHandleOverheat(m_bHandleOverheat);
}
void AircraftAimAssist::SetLockTime(float i_Time) {
    m_LockTime = std::max(i_Time, 0.f);
    // Tracked targets carry a lock time of their own, so they need the new one too. Their timers
    // run on, and a shorter time can lock them at once.
    for (Target& target : m_Targets) target.m_LockTime = m_LockTime;
}
void AircraftAimAssist::SetHandleOverheat(bool i_bHandle) {
    m_bHandleOverheat = i_bHandle;
    m_AutoPilot.SetHandleOverheat(i_bHandle);
}
const AircraftAimAssist::Target* AircraftAimAssist::GetTarget(const SceneObject* i_Object) const {
    auto found =
        std::find_if(m_Targets.begin(), m_Targets.end(), [&](const Target& t) { return t.targetGo() == i_Object; });
    // Null finds nothing, though an entry whose object is gone would compare equal to it.
    return i_Object && found != m_Targets.end() ? &*found : nullptr;
}

// --- whom to chase ---

float AircraftAimAssist::ComputeLookAheadTime() const {
    return m_AutoPilotTuning ? m_AutoPilotTuning->errorTime.y : 0;
}
// Without guns nothing may be attacked. Reload and overheat matter only if the option is set: then
// some gun must be able to fire at this distance, or the target is dropped and has to be locked
// anew.
bool AircraftAimAssist::MayAttack(const Vector3& i_Position) const {
    if (!m_Guns || !AircraftPredictionUtils::IsInMachineGunsFiringRange(m_Guns.get(), i_Position,
                                                                        m_TargetSelectionAngleDegrees, 1))
        return false;
    const float distance = Distance(m_Guns->convergenceSource().position(), i_Position);
    return !m_bReleaseTargetOnReloadAndOverheat || m_Guns->CanMachineGunsFireAtDistance(distance).bAny;
}
// The predicted point has to lie in the sight, not the aircraft itself. If one of the first tests
// fails, o_AttackPosition is left as it was.
bool AircraftAimAssist::IsTargetValid(const Aircraft& i_Aircraft, Vector3& o_AttackPosition) const {
    if (&i_Aircraft == m_Aircraft.get() || !AircraftAIUtils::IsAlive(&i_Aircraft) ||
        (m_bReleaseTargetOnRoll && AircraftPhysicsUtils::IsPerformingRoll(&i_Aircraft)) ||
        !AircraftAIUtils::AreOpponents(&object(), &i_Aircraft.object()))
        return false;
    Vector3 meeting;
    AircraftPredictionUtils::ComputeMachineGunsAttackPosition(m_Guns.get(), &i_Aircraft.object(),
                                                              ComputeLookAheadTime(), meeting, o_AttackPosition);
    return MayAttack(o_AttackPosition);
}
bool AircraftAimAssist::IsTargetValid(const Unit& i_Unit, Vector3& o_AttackPosition) const {
    o_AttackPosition = i_Unit.bounds().center;
    return m_bCanAimUnits && i_Unit.bIsAlive() && AircraftAIUtils::AreOpponents(&object(), &i_Unit.object()) &&
           MayAttack(o_AttackPosition);
}
bool AircraftAimAssist::IsTargetValid(const Target& i_Target, Vector3& o_AttackPosition) const {
    if (const Aircraft* aircraft = i_Target.targetAircraft()) return IsTargetValid(*aircraft, o_AttackPosition);
    const Unit* unit = i_Target.targetUnit();
    return unit && IsTargetValid(*unit, o_AttackPosition);
}

void AircraftAimAssist::Consider(Aircraft* i_Aircraft, Unit* i_Unit, SceneObject& i_Object) {
    // Who is tracked already keeps his entry, and with it the time gathered towards the lock.
    if (GetTarget(&i_Object)) return;
    Target target;
    target.m_TargetGo = &i_Object;
    target.m_TargetAircraft = i_Aircraft;
    target.m_TargetUnit = i_Unit;
    target.m_LockTime = std::max(m_LockTime, 0.f);
    if (IsTargetValid(target, target.m_AttackPosition)) m_Targets.push_back(target);
}
void AircraftAimAssist::UpdateTargets(float i_DeltaTime) {
    // This also refreshes the attack positions of those that stay, by which SelectBestTarget
    // measures. Who leaves the sight is forgotten, and starts again from 0 when he comes back.
    std::erase_if(m_Targets, [this](Target& t) { return !t.m_TargetGo || !IsTargetValid(t, t.m_AttackPosition); });
    // Timers advance before newcomers are added, so a new target has a timer of 0 in its first
    // run.
    for (Target& target : m_Targets) target.m_Timer += i_DeltaTime;
    for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i)
        if (Aircraft* aircraft = AircraftManager::GetAircraftMain(i)) Consider(aircraft, nullptr, aircraft->object());
    for (int i = 0; m_bCanAimUnits && i < UnitManager::unitGroupCountMain(); ++i)
        if (const UnitGroup* group = UnitManager::GetUnitGroupByIndexMain(i))
            group->ForAll([this](Unit& unit) { Consider(nullptr, &unit, unit.object()); });
}
const AircraftAimAssist::Target* AircraftAimAssist::SelectBestTarget() const {
    const Transform& eye = m_Guns ? m_Guns->convergenceSource() : transform();
    const Target* best = nullptr;
    // Lower than any cosine, so the first locked target is always taken. A larger cosine means a
    // smaller angle from the axis: 10 degrees give 0.98 and beat 20 degrees with 0.94, at whatever
    // distance. Of equals the earlier stays.
    float bestCosine = -2;
    for (const Target& target : m_Targets) {
        if (!target.IsLocked()) continue;
        const float cosine = Dot(eye.forward(), (target.m_AttackPosition - eye.position()).normalized());
        if (cosine <= bestCosine) continue;
        best = &target;
        bestCosine = cosine;
    }
    return best;
}

// --- the chase ---

void AircraftAimAssist::OnAssistIntensityChanged(float, float i_New) {
    if (i_New <= 0) StopAiming();
}
// Relies on the m_TargetGo that Run has just chosen. During a chase it does nothing, so the stick
// is not torn over to another target that comes nearer to the middle.
void AircraftAimAssist::StartAiming() {
    const Target* target = GetTarget(targetGo());
    if (m_bAimActive || !target) return;
    m_bAimActive = true;
    // It has to be a copy, as entries of m_Targets move and vanish while the chase goes on.
    m_AimTarget = *target;
    m_AimTimer = 0;
    const Aircraft* aircraft = m_AimTarget.targetAircraft();
    // Only the aim at aircraft flown by people is smoothed; for bots the default filter passes
    // each point on unchanged.
    m_Filter = aircraft && !aircraft->settings().bAi ? Filter(m_HumanFilterFactor) : Filter();
    const auto* body = aircraft ? aircraft->GetComponent<AircraftCollisionHandler>() : nullptr;
    const Vector3 half = body ? body->localSpaceBounds().extents : Vector3();
    // The thinnest side counts: half extents of 5, 1 and 4 with a scale of 1.5 give a radius of
    // 1.5. Without a collision handler it is 0.
    m_AimTargetRadius = std::min({half.x, half.y, half.z}) * m_AutoFiringTargetScale;
}
// Does nothing outside of a chase, so Run can call it each time. m_FiredInVain is left alone, as
// the help has to go on growing from one chase to the next until there is a kill.
void AircraftAimAssist::StopAiming() {
    if (!m_bAimActive) return;
    m_bAimActive = false;
    m_AimTarget = {};
    m_AimTimer = 0;
    m_Filter = {};
    m_Strategy = {};
    m_AutoPilotInput.Clear();
    m_AutoPilotOutput.Clear();
    m_AutoPilot.Reset();
}
void AircraftAimAssist::ComputeStrategy(float i_DeltaTime) {
    m_Strategy.Clear();
    if (m_AimTarget.targetAircraft()) {
        Vector3 meeting, ahead;
        AircraftPredictionUtils::ComputeMachineGunsAttackPosition(m_Guns.get(), m_AimTarget.targetGo(),
                                                                  ComputeLookAheadTime(), meeting, ahead);
        m_Strategy.targetType = AircraftAutoPilotTargetType::Dynamic;
        m_Strategy.targetPosition = m_Filter.Step(i_DeltaTime, ahead);
        // The hit test takes the unfiltered meeting point, so the smoothing slows the steering but
        // not the decision to fire.
        m_Strategy.shouldFire = AircraftAIUtils::CanHit(m_Guns.get(), meeting, m_AimTargetRadius);
    } else if (const Unit* unit = m_AimTarget.targetUnit()) {
        m_Strategy.targetType = AircraftAutoPilotTargetType::Static;
        m_Strategy.targetPosition = unit->bounds().center;
        m_Strategy.shouldFire = true;
    }
}

float AircraftAimAssist::ComputeHelp() const {
    if (m_Patience.y <= 0) return assistIntensity();
    // With an intensity of 0.4 and a patience of 5 and 10, the help stays at 0.4 for the first 5 s
    // in vain, is 0.6 at 10 s and 0.8 at 15 s. It may pass 1; Run clamps it.
    return assistIntensity() * (1 + std::max(m_FiredInVain - m_Patience.x, 0.f) / m_Patience.y);
}
void AircraftAimAssist::Run(float i_DeltaTime, const Wishes& i_Pilot, Wishes& io_Wishes) {
    UpdateTargets(i_DeltaTime);
    const Target* best = SelectBestTarget();
    m_TargetGo = best ? best->targetGo() : nullptr;
    // Targets are tracked even while the assist is off, and the pilot's wishes then stay
    // untouched.
    if (!bAssistEnabled()) {
        StopAiming();
        m_BlendFactor = 0;
        return;
    }
    const bool bTrigger = !i_Pilot.guns.machineGuns.empty() && i_Pilot.guns.machineGuns[0].bFire;
    Vector3 unused;
    // When the chased target becomes invalid, StartAiming may take the next one in the same run.
    // The blend then goes on from where it was, since only a run that ends without a chase sets it
    // back.
    if (!bTrigger || (m_bAimActive && !IsTargetValid(m_AimTarget, unused))) StopAiming();
    if (bTrigger) StartAiming();
    if (!m_bAimActive) {
        m_AimTimer = m_BlendFactor = 0;
        io_Wishes.guns.SetMachineGunsFire(bTrigger && m_bAllowFireWithoutTarget);
        return;
    }
    m_AimTimer += i_DeltaTime;
    // The pull sets in gradually: with a blend time of 0.5 s it has half its strength after 0.25
    // s.
    m_BlendFactor = m_BlendTime > 0 ? Clamp01(m_BlendFactor + i_DeltaTime / m_BlendTime) : 1;
    ComputeStrategy(i_DeltaTime);
    // Only the chase of an aircraft counts, and only while the shots would miss.
    if (m_AimTarget.targetAircraft() && !m_Strategy.shouldFire) m_FiredInVain += i_DeltaTime;
    m_AutoPilotInput.CopyFrom(m_Strategy);
    m_AutoPilotOutput.Clear();
    m_AutoPilot.Run(i_DeltaTime, m_AutoPilotInput, m_AutoPilotOutput);
    const Vector3& own = io_Wishes.physics.control();
    // With the pilot's stick at 0, the autopilot's at 1, a help of 0.4 and a blend of 0.5 the
    // result is 0.2. The clamp keeps grown help from pushing the stick past the autopilot's.
    io_Wishes.physics.SetControl(own + (m_AutoPilotOutput.axes - own) * Clamp01(ComputeHelp() * m_BlendFactor));
    // The trigger is held whenever this is reached, so without m_bHandleFire the guns just fire;
    // with it the autopilot can hold them back.
    io_Wishes.guns.SetMachineGunsFire(!m_bHandleFire || m_AutoPilotOutput.fire);
}

// --- by level ---

AircraftAimAssistProgression AircraftAimAssistUtility::ComputeProgression(int i_PlayerLevel) {
    const auto* table = GamePlayFab::Get<PTD_AutoAimProgression>();
    const PTD_AutoAimProgressionRow* lower = table->GetRowByIndex(0);
    // An empty table gives the configured angle at full intensity.
    if (!lower) return {GamePlayFab::Get<PTD_AutoAimConfig>()->gameplay.targetSelectionAngleDegrees, 1};
    const PTD_AutoAimProgressionRow* upper = table->GetRowByIndex(1);
    // Looks for the last row at or below the level and the one after it, so rows must be sorted by
    // rising level. With 20 degrees at level 1 and 10 at level 11, level 6 gets 15.
    for (int i = 1; i < table->rowCount() && table->GetRowByIndex(i)->level <= i_PlayerLevel; ++i) {
        lower = table->GetRowByIndex(i);
        upper = table->GetRowByIndex(i + 1);
    }
    // Without a following row the values are taken as they are. A level below the first row is
    // clamped to that row further down.
    if (!upper) return {lower->angleDegrees, lower->intensity};
    const int way = upper->level - lower->level;
    const float part = way > 0 ? Clamp01(float(i_PlayerLevel - lower->level) / float(way)) : 1;
    return {Lerp(lower->angleDegrees, upper->angleDegrees, part), Lerp(lower->intensity, upper->intensity, part)};
}
static AircraftAimAssist* FindAimAssist(const Aircraft* i_Aircraft) {
    const AircraftAssists* assists = i_Aircraft ? i_Aircraft->assists() : nullptr;
    return assists ? assists->GetAssistByType<AircraftAimAssist>() : nullptr;
}
void AircraftAimAssistUtility::NotifyKill(const Aircraft* i_Aircraft) {
    if (AircraftAimAssist* assist = FindAimAssist(i_Aircraft)) assist->NotifyKill();
}
void AircraftAimAssistUtility::ApplyOptions(const Aircraft* i_Aircraft, int i_PlayerLevel, bool i_bOwn) {
    AircraftAimAssist* assist = FindAimAssist(i_Aircraft);
    if (!assist) return;
    const AircraftAimAssistProgression progression = ComputeProgression(i_PlayerLevel);
    // Zero for others' aircraft, or with the option off, also ends a running chase through
    // OnAssistIntensityChanged.
    assist->SetAssistIntensity(i_bOwn && GameOptions::option_AutoAimEnabledMain() ? progression.intensity : 0);
    assist->SetTargetSelectionAngleDegrees(progression.angleDegrees);
    // From here on the options replace what the component was set up with; the firing scale, the
    // autopilot's tuning and the patience are not among them.
    assist->SetLockTime(GameOptions::option_AutoAimLockTimeMain());
    assist->SetBlendTime(GameOptions::option_AutoAimBlendTimeMain());
    assist->SetHumanFilterFactor(GameOptions::option_AutoAimHumanFilterFactorMain());
    assist->SetHandleFire(GameOptions::option_AutoAimHandleFireMain());
    assist->SetHandleOverheat(GameOptions::option_AutoAimHandleOverheatMain());
    assist->SetAllowFireWithoutTarget(GameOptions::option_AutoAimAllowFireWithoutTargetMain());
    assist->SetReleaseTargetOnReloadAndOverheat(GameOptions::option_AutoAimReleaseTargetOnReloadAndOverheatMain());
    assist->SetReleaseTargetOnRoll(GameOptions::option_AutoAimReleaseTargetOnRollMain());
    assist->SetCanAimUnits(GameOptions::option_AutoAimCanAimUnitsMain());
}

} // namespace game

// Stands outside of namespace game, as C++ wants an explicit instantiation in a namespace that
// encloses the template's own.
template struct engine::Class<game::AircraftAimAssist>;
