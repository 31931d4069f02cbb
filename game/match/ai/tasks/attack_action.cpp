#include "engine/math/smoothing.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/tasks/skill.h"
#include "game/match/ai/tasks/task_bases.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/collision_handler.h"
#include "game/match/aircraft/physics_utils.h"

namespace game {

using namespace AircraftAIUtils;

class AttackActionData final : public SettingsAsset {
public:
    float targetScale = 1;                                            // of the target's size, when it counts as hit
    float minConsumableUsageChance = 0, maxConsumableUsageChance = 1; // to take emergency power, by skill
    float minIntervalForWEP = 5;                                      // s between two thoughts of it
    Vector2 burst{0.6f, 3}, respite{5, 0}; // s of fire at a person, and of rest before the next: of a beginner, an ace
    float fireAtBots = 1;                  // for how much of the time it fires at other bots
    void Visit(Fields& v) override {
        v("targetScale", targetScale);
        v("minConsumableUsageChance", minConsumableUsageChance);
        v("maxConsumableUsageChance", maxConsumableUsageChance);
        v("minIntervalForWEP", minIntervalForWEP);
        v("burst", burst);
        v("respite", respite);
        v("fireAtBots", fireAtBots);
    }
};

// Fights another aircraft. It flies at the point where its bullets will meet the enemy, keeps his speed once he is in range,
// and fires when a burst can hit. An enemy that is close but not ahead cannot be turned onto: then it flies past him and comes
// back. The fight goes on until the enemy is dead or gone.
class AttackAction final : public ActionBaseWithTarget<AttackActionData> {
protected:
    Color wayColor() const override { return {0, 0, 1, 1}; }
    void OnActionStart() override {
        m_bTargetPointAlreadyChosen = false;
        m_WEPTimer = m_Burst = m_Respite = m_Fought = 0;
    }
    void OnActionTargetChanged(Transform*, Transform*) override {
        SceneObject* target = targetGameObject();
        m_TargetPhysics = target ? target->GetComponent<AircraftPhysics>() : nullptr;
        m_TargetCollisionHandler = target ? target->GetComponent<AircraftCollisionHandler>() : nullptr;
    }
    TaskStatus OnActionUpdate() override {
        if (!data) return TaskStatus::Failure;
        if (!IsAlive(targetGameObject())) return TaskStatus::Success;
        m_WEPTimer = std::max(m_WEPTimer - stepTime(), 0.f);
        m_Respite = std::max(m_Respite - stepTime(), 0.f);
        m_Fought += stepTime();
        const Vector3& enemy = targetTransform()->position();
        bool bAhead = IsInSightOnGround(&ownTransform(), enemy, 0, c_EnvMaxDistance, 89);
        if (bAhead || ComputeDistanceOnGround(ownPosition(), enemy) > ComputeSafetyDistance(own().aircraft))
            Chase();
        else
            TurnBack();
        return TaskStatus::Running;
    }

private:
    static constexpr float c_EnvMaxDistance = 16000, c_DistanceThreshold = 25;

    void Chase() {
        m_bTargetPointAlreadyChosen = false;
        Vector3 lead, aim;
        ComputeAttackPosition(own().guns, targetGameObject(), ComputeLookAheadTime(), lead, aim);
        aim.y = std::max(std::min(aim.y, 0.99f * ComputeMaxHeight(own().aircraft)), SeaLevel());
        bool bInRange = IsInFiringRange(own().guns, aim, 45, 1.2f);
        bool bWep = !bInRange && DecidesForWEP();
        FlyTo(aim, AircraftAutoPilotTargetType::Dynamic);
        AircraftAutoPilotStrategy* strategy = own().strategy();
        if (!strategy) return;
        if (bInRange && m_TargetPhysics) strategy->idealSpeed = m_TargetPhysics->aircraftState().kinematics.speed;
        strategy->shouldFire =
            CanHit(own().guns, lead, TargetRadius() * data->targetScale) && !GivesRespite() && !LeavesItToPeople();
        strategy->shouldUseWEP = bWep;
    }
    void TurnBack() {
        const Vector3& enemy = targetTransform()->position();
        if (m_bTargetPointAlreadyChosen && IsWithinOnGround(ownPosition(), m_TargetPoint, c_DistanceThreshold))
            m_bTargetPointAlreadyChosen = false;
        if (!m_bTargetPointAlreadyChosen) {
            m_bTargetPointAlreadyChosen = true;
            Vector3 past = ProjectOnPlane(enemy - ownPosition(), Vector3::Up()).normalized();
            m_TargetPoint = enemy + past * ComputeSafetyDistance(own().aircraft);
            m_TargetPoint.y = ConvertToHeight(ChooseAltitudeToTurn());
        }
        FlyTo(m_TargetPoint, AircraftAutoPilotTargetType::Dynamic);
        if (AircraftAutoPilotStrategy* strategy = own().strategy()) strategy->shouldUseWEP = false;
    }

    // The better ones climb while they come round, and have the speed for the next pass from above.
    float ChooseAltitudeToTurn() const {
        const float any = ComputeAdaptiveRandomAltitude(own().aircraft, m_TargetPoint);
        const float highest =
            ComputeMaxReachableAltitude(own().aircraft, ComputeDistanceOnGround(ownPosition(), m_TargetPoint));
        return Lerp(any, std::max(any, highest), own().ai->aiSkill());
    }

    // The autopilot needs its time to bring the nose there.
    float ComputeLookAheadTime() const {
        if (!own().ai || !own().ai->autoPilotParams()) return 0;
        const Vector2& time = own().ai->autoPilotParams()->errorTime;
        return Lerp(time.x, time.y, own().ai->aiSkill());
    }
    float TargetRadius() const {
        if (!m_TargetCollisionHandler) return 0;
        const Vector3& half = m_TargetCollisionHandler->localSpaceBounds().extents;
        return std::min({half.x, half.y, half.z});
    }

    // Beginners meet those who let go of them after a burst, long enough to get away.
    bool GivesRespite() {
        if (m_Respite > 0) return true;
        if (!AiSkill::IsHuman(targetGameObject()) || !own().ai) return false;
        const float skill = own().ai->aiSkill();
        m_Burst += stepTime();
        if (m_Burst > Lerp(data->burst.x, data->burst.y, skill)) {
            m_Burst = 0;
            m_Respite = Lerp(data->respite.x, data->respite.y, skill);
        }
        return m_Respite > 0;
    }

    // Bots would soon have shot down each other, and nobody would be left for those who play.
    bool LeavesItToPeople() const {
        if (!own().ai || own().ai->aiMode() != AiMode::TeamAgent || AiSkill::IsHuman(targetGameObject())) return false;
        constexpr float c_Cycle = 4; // s
        return std::fmod(m_Fought, c_Cycle) > c_Cycle * data->fireAtBots;
    }

    // --- emergency power ---

    bool DecidesForWEP() {
        if (m_WEPTimer > 0 || !AircraftPhysicsUtils::CanPerformWEP(own().aircraft)) return false;
        m_WEPTimer = data->minIntervalForWEP;
        float skill = AiSkill::Against(own().ai, targetGameObject());
        return ShouldPerformWEP() &&
               EvaluateChance(Lerp(data->minConsumableUsageChance, data->maxConsumableUsageChance, skill));
    }
    // Only after somebody who flies the same way and is slower then, and only if it ends behind him and not beyond.
    bool ShouldPerformWEP() const {
        const AircraftWEPParams* wep = own().aircraft->aircraftWepParams();
        if (!wep || !own().physics || !m_TargetPhysics || !m_TargetPhysics->simulationParams()) return false;
        auto heading = [](const AircraftPhysics& i_Physics) {
            return ProjectOnPlane(i_Physics.aircraftState().kinematics.velocity, Vector3::Up()).normalized();
        };
        Vector3 way = heading(*own().physics);
        if (Dot(way, heading(*m_TargetPhysics)) < 0.85f) return false;
        float theirs = AircraftPhysicsUtils::EstimateMaxSpeed(*m_TargetPhysics->simulationParams());
        float boosted = AircraftPhysicsUtils::EstimateMaxSpeed(*own().physics->simulationParams(), wep->boost);
        float gain = 0.8f * (boosted - theirs) * wep->duration;
        float along = std::abs(Dot(targetTransform()->position() - ownPosition(), way));
        float range = 0;
        ComputeFiringRange(own().guns, range);
        return gain > 0 && gain > along - 1.2f * range && gain < along - 0.05f * range;
    }

    Ref<AircraftPhysics> m_TargetPhysics;
    Ref<AircraftCollisionHandler> m_TargetCollisionHandler;
    bool m_bTargetPointAlreadyChosen = false;
    Vector3 m_TargetPoint; // to turn back at
    float m_WEPTimer = 0;
    float m_Burst = 0, m_Respite = 0; // s fired so far, and left of the rest
    float m_Fought = 0;               // s since it began
};

} // namespace game

template struct engine::Class<game::AttackActionData>;
template struct engine::Class<game::AttackAction>;
