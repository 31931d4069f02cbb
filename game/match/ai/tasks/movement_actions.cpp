// The tasks of flying somewhere: to a point, around it, on patrol, and back to the battle.
#include "engine/math/smoothing.h"
#include "engine/random/random.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/tasks/task_bases.h"
#include "game/match/combat/places/map_references.h"
#include "game/titledata/match/match_rules.h"

namespace game {

using namespace AircraftAIUtils;

// To a commanded point, or around it. The point may move at any time: that cancels whatever was going on.
class CommandedMove : public ActionTask {
public:
    SharedVariable<Vector3> targetPosition{this};
    void Visit(Fields& v) override { v("targetPosition", targetPosition); }

protected:
    void OnActionStart() override {
        m_Target = m_ActualTarget = {};
        m_bIsMovingForward = false;
    }
    bool IsCommandNew() const { return Distance(targetPosition.Get(), m_ActualTarget) > 1; }
    void FlyToTarget(const Vector3& i_Point) {
        m_Target = i_Point;
        m_bIsMovingForward = false;
    }
    void FlyStraightOn() {
        m_Target = ownPosition() + ComputeForwardOnGround(&ownTransform()) * c_MapSize;
        m_Target.y = ConvertToHeight(ComputeAdaptiveRandomAltitude(own().aircraft, m_Target));
        m_bIsMovingForward = true;
    }

    static constexpr float c_MapSize = 16000;
    Vector3 m_Target, m_ActualTarget; // flown to, and as it was commanded last
    bool m_bIsMovingForward = false;  // away, to come back later
};

class MoveActionData final : public SettingsAsset {
public:
    float reachThreshold = 100;
    void Visit(Fields& v) override { v("reachThreshold", reachThreshold); }
};

// Flies to the commanded point. When it lies inside the circle that the aircraft can fly, it goes straight on first.
class MoveAction final : public CommandedMove {
public:
    Ref<MoveActionData> data;
    SharedVariable<bool> successOnReach{this}; // without it, too, the action ends there
    void Visit(Fields& v) override {
        CommandedMove::Visit(v);
        v("data", data);
        v("successOnReach", successOnReach);
    }

protected:
    TaskStatus OnActionUpdate() override {
        const Vector3& commanded = targetPosition.Get();
        float radius = ComputeTurnRadius(own().aircraft);
        if (IsCommandNew() || (m_bIsMovingForward && ComputeDistanceOnGround(ownPosition(), commanded) > 2 * radius))
            FlyToTarget(commanded);
        else if (!m_bIsMovingForward && !CanTurnTowards(&ownTransform(), radius, commanded, 0))
            FlyStraightOn();
        m_ActualTarget = commanded;
        FlyTo(m_Target);
        bool bReached = IsWithinOnGround(ownPosition(), commanded, data ? data->reachThreshold : 25);
        return successOnReach.Get(true) && bReached ? TaskStatus::Success : TaskStatus::Running;
    }
};

// Guards a place: over it, away from it, and back again, at changing heights.
class OrbitMoveAction final : public CommandedMove {
protected:
    void OnActionStart() override {
        FlyOver(targetPosition.Get());
        m_ActualTarget = m_Target;
    }
    TaskStatus OnActionUpdate() override {
        const Vector3& commanded = targetPosition.Get();
        float radius = ComputeTurnRadius(own().aircraft);
        float distance = ComputeDistanceOnGround(ownPosition(), commanded);
        if (IsCommandNew() || (m_bIsMovingForward && distance > 2.1f * radius))
            FlyOver(commanded);
        else if (!m_bIsMovingForward && distance < 2 * radius)
            FlyStraightOn();
        m_ActualTarget = commanded;
        FlyTo(m_Target);
        return TaskStatus::Running;
    }

private:
    void FlyOver(const Vector3& i_Point) {
        FlyToTarget({i_Point.x, ConvertToHeight(ComputeAdaptiveRandomAltitude(own().aircraft, i_Point)), i_Point.z});
    }
};

class PatrolActionData final : public SettingsAsset {
public:
    float minRadiusPercentage = 0.5f, maxRadiusPercentage = 1.5f; // of the fight's radius
    float reachThreshold = 100;
    void Visit(Fields& v) override {
        v("minRadiusPercentage", minRadiusPercentage);
        v("maxRadiusPercentage", maxRadiusPercentage);
        v("reachThreshold", reachThreshold);
    }
};

// Flies from one point to the next, each time across the middle of the fight.
class PatrolAction final : public ActionBase<PatrolActionData> {
protected:
    void OnActionStart() override { UpdateTarget(); }
    TaskStatus OnActionUpdate() override {
        if (HasReachedPosition(&ownTransform(), m_TargetPosition, data ? data->reachThreshold : 1)) UpdateTarget();
        FlyTo(m_TargetPosition);
        return TaskStatus::Running;
    }

private:
    void UpdateTarget() {
        if (!data) {
            m_TargetPosition = {0, 1000, 0};
            return;
        }
        Vector3 focus;
        float radius = 0;
        ComputeMapFocusAndRadius(focus, radius);
        Vector3 towards = ProjectOnPlane(focus - ownPosition(), Vector3::Up()).normalized();
        Vector3 aside = Cross(towards, Vector3::Up());
        Vector3 way = (towards + aside * Random::Shared().Range(-1.f, 1.f)).normalized();
        float room = std::numeric_limits<float>::max(); // within the bounds of the match
        if (auto rules = GamePlayFab::Get<PTD_GameplaySettings>())
            room =
                std::max(0.8f * rules->maxDistanceFromCombatXZ - Distance(focus, MapReferences::mapCenterMain()), 0.f);
        float distance = Random::Shared().Range(std::min(radius * data->minRadiusPercentage, room),
                                                std::min(radius * data->maxRadiusPercentage, room));
        m_TargetPosition = focus + way * distance;
        m_TargetPosition.y = ConvertToHeight(ComputeAdaptiveRandomAltitude(own().aircraft, m_TargetPosition));
    }
    Vector3 m_TargetPosition;
};

// Over the middle of the map, as high as the aircraft gets on the way there, but well below the top of the battle: who has
// climbed out of it has to come down again.
static Vector3 ComputePointOfReturn(const Aircraft* i_Aircraft, const Vector3& i_From, float i_AltitudeShare) {
    const Vector3 center = MapReferences::mapCenterMain();
    const float altitude = ComputeMaxReachableAltitude(i_Aircraft, ComputeDistanceOnGround(i_From, center));
    float height = ConvertToHeight(i_AltitudeShare * altitude);
    constexpr float c_ShareOfTop = 0.9f;
    if (const auto* rules = GamePlayFab::Get<PTD_GameplaySettings>())
        height = std::min(height, center.y + c_ShareOfTop * rules->maxDistanceFromCombatY);
    return {center.x, height, center.z};
}

class ReturnToBattleActionData final : public SettingsAsset {
public:
    float limit = 0.9f; // of the way to the bounds: back when it is inside
    void Visit(Fields& v) override { v("limit", limit); }
};

// Back to the fight, until it is well within the bounds again.
class ReturnToBattleAction final : public ActionBase<ReturnToBattleActionData> {
protected:
    void OnActionStart() override { m_TargetPosition = ComputePointOfReturn(own().aircraft, ownPosition(), 0.95f); }
    TaskStatus OnActionUpdate() override {
        FlyTo(m_TargetPosition);
        return IsOutOfBounds(&ownTransform(), data ? data->limit : 1) ? TaskStatus::Running : TaskStatus::Success;
    }

private:
    Vector3 m_TargetPosition;
};

// Brings a player's aircraft back; the match takes over from it.
class OutOfBounds final : public ActionTask {
protected:
    void OnActionStart() override { m_TargetPosition = ComputePointOfReturn(own().aircraft, ownPosition(), 1); }
    TaskStatus OnActionUpdate() override {
        FlyTo(m_TargetPosition);
        return TaskStatus::Running;
    }

private:
    Vector3 m_TargetPosition;
};

// Flies after whatever one gives it, for ever: to see in a tree how well an autopilot holds a moving target.
class AutoPilotTest final : public ActionTask {
public:
    SharedVariable<Ref<Transform>> target{this};
    SharedVariable<float> targetRadius{this}; // m, of the ball that developers see there
    void Visit(Fields& v) override {
        v("target", target);
        v("targetRadius", targetRadius);
    }

protected:
    TaskStatus OnActionUpdate() override {
        FlyTo(targetPosition(), AircraftAutoPilotTargetType::Dynamic);
        return TaskStatus::Running;
    }
    void OnDrawShapes() override { DrawWay(targetPosition(), targetRadius.Get(10), {1, 0, 0, 1}); }

private:
    Vector3 targetPosition() const { return target.Get() ? target.Get()->position() : Vector3(); }
};

} // namespace game

template struct engine::Class<game::MoveActionData>;
template struct engine::Class<game::MoveAction>;
template struct engine::Class<game::OrbitMoveAction>;
template struct engine::Class<game::PatrolActionData>;
template struct engine::Class<game::PatrolAction>;
template struct engine::Class<game::ReturnToBattleActionData>;
template struct engine::Class<game::ReturnToBattleAction>;
template struct engine::Class<game::OutOfBounds>;
template struct engine::Class<game::AutoPilotTest>;
