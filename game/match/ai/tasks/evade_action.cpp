#include "engine/random/random.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/tasks/skill.h"
#include "game/match/ai/tasks/task_bases.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/aircraft/physics_utils.h"

namespace game {

using namespace AircraftAIUtils;

class EvadeActionData final : public SettingsAsset {
public:
    float maxTime = 5;                                                // s on one side
    float abortRange = 1.2f, abortAngle = 30, abortTime = 5;          // out of this cone for so long: shaken off
    float minConsumableUsageChance = 0, maxConsumableUsageChance = 1; // to roll or take emergency power, by skill
    float minAltitudePercentageForManeuver = 0.2f, minAltitudePercentageForWEP = 0.2f;
    void Visit(Fields& v) override {
        v("maxTime", maxTime);
        v("abortRange", abortRange);
        v("abortAngle", abortAngle);
        v("abortTime", abortTime);
        v("minConsumableUsageChance", minConsumableUsageChance);
        v("maxConsumableUsageChance", maxConsumableUsageChance);
        v("minAltitudePercentageForManeuver", minAltitudePercentageForManeuver);
        v("minAltitudePercentageForWEP", minAltitudePercentageForWEP);
    }
};

// Shakes off somebody who shoots at it: breaks away to one side of him and behind, some seconds later to the other, and the
// better pilots roll or take emergency power on the way. It ends when he has lost aim for a while.
class EvadeAction final : public ActionBaseWithTarget<EvadeActionData> {
protected:
    Color wayColor() const override { return {1, 0, 0, 1}; }
    void OnActionStart() override {
        m_EvadeDirection = 0;
        m_IsPerformingManeuver = m_IsPerformingWEP = false;
        m_AbortTimer = data ? data->abortTime : 0;
        if (data) ChooseSide();
    }
    TaskStatus OnActionUpdate() override {
        SceneObject* enemy = targetGameObject();
        if (!data || !IsAlive(enemy)) return TaskStatus::Success;
        bool bInDanger =
            IsInFiringRange(enemy->GetComponent<Guns>(), ownPosition(), data->abortAngle, data->abortRange);
        m_AbortTimer = bInDanger ? data->abortTime : m_AbortTimer - stepTime();
        if (m_AbortTimer <= 0) return TaskStatus::Success;
        if (IsSideOver()) ChooseSide();
        Vector3 point;
        ComputeEvadePosition(&ownTransform(), targetTransform(), m_EvadeDir, m_EvadeRadius, m_EvadeAltitude,
                             AiSkill::Against(own().ai, enemy), point);
        FlyTo(point, AircraftAutoPilotTargetType::Dynamic);
        if (AircraftAutoPilotStrategy* strategy = own().strategy()) {
            strategy->shouldEvade = m_ShouldPerformManeuver && !m_IsPerformingManeuver;
            strategy->shouldUseWEP = m_ShouldPerformWEP && !m_IsPerformingWEP;
        }
        return TaskStatus::Running;
    }

private:
    // After its time, or when the roll or the burst of power that it began with is over.
    bool IsSideOver() {
        m_Timer -= stepTime();
        bool bWasBusy = m_IsPerformingManeuver || m_IsPerformingWEP;
        m_IsPerformingManeuver = AircraftPhysicsUtils::IsPerformingRoll(own().aircraft);
        m_IsPerformingWEP = AircraftPhysicsUtils::IsPerformingWEP(own().aircraft);
        return !m_IsPerformingManeuver && !m_IsPerformingWEP && (bWasBusy || m_Timer <= 0);
    }
    void ChooseSide() {
        Random& random = Random::Shared();
        m_Timer = data->maxTime;
        m_EvadeDirection = m_EvadeDirection == 0 ? ChooseFirstSide() : -m_EvadeDirection;
        m_EvadeRadius = ComputeSafetyDistance(own().aircraft);
        m_EvadeAltitude = ComputeRandomAltitude(own().aircraft, m_EvadeRadius, 0.95f, 0.95f);
        float aside = random.Range(0.1f, 1.f);
        m_EvadeDir = Vector3(aside * m_EvadeDirection, 0, -random.Range(0.1f, 1.f)).normalized();
        float skill = AiSkill::Against(own().ai, targetGameObject());
        bool bTries = EvaluateChance(Lerp(data->minConsumableUsageChance, data->maxConsumableUsageChance, skill));
        m_ShouldPerformManeuver = bTries && CanPerformManeuver();
        m_ShouldPerformWEP = bTries && !m_ShouldPerformManeuver && CanPerformWEP();
    }
    // Beginners break to any side. The better ones lead him past a friend's guns.
    float ChooseFirstSide() const {
        const Aircraft* nearest = nullptr;
        float best = 3000;
        for (int i = 0; i < AircraftManager::aircraftCountMain(); ++i) {
            const Aircraft* other = AircraftManager::GetAircraftMain(i);
            if (other == own().aircraft || !IsAlive(other) || AreOpponents(other, own().aircraft)) continue;
            const float distance = Distance(other->transform().position(), ownPosition());
            if (distance >= best) continue;
            best = distance;
            nearest = other;
        }
        if (!nearest || !EvaluateChance(own().ai->aiSkill())) return EvaluateChance(0.5f) ? 1.f : -1.f;
        const Vector3 way = nearest->transform().position() - targetTransform()->position();
        return Dot(way, Cross(Vector3::Up(), ComputeForwardOnGround(targetTransform()))) > 0 ? 1.f : -1.f;
    }
    bool IsHighEnough(float i_Percentage) const { // the share counts twice: a fifth is 4 % of the way up
        return ComputeAltitude(own().aircraft) >=
               ConvertToAltitude(ComputeMaxHeight(own().aircraft)) * i_Percentage * i_Percentage;
    }
    bool CanPerformManeuver() const {
        return AircraftPhysicsUtils::CanPerformRoll(own().aircraft) &&
               IsHighEnough(data->minAltitudePercentageForManeuver);
    }
    bool CanPerformWEP() const { // neither in a dive nor in a climb
        return AircraftPhysicsUtils::CanPerformWEP(own().aircraft) && IsHighEnough(data->minAltitudePercentageForWEP) &&
               std::abs(ownTransform().forward().y) < 0.5f;
    }

    float m_EvadeDirection = 0, m_EvadeRadius = 0, m_EvadeAltitude = 0; // to his right or left, how far, how high
    Vector3 m_EvadeDir;                                                 // in his frame
    float m_Timer = 0, m_AbortTimer = 0;
    bool m_ShouldPerformManeuver = false, m_IsPerformingManeuver = false;
    bool m_ShouldPerformWEP = false, m_IsPerformingWEP = false;
};

} // namespace game

template struct engine::Class<game::EvadeActionData>;
template struct engine::Class<game::EvadeAction>;
