#include "engine/physics/physics.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/tasks/bombing.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/places/unit.h"

namespace game {

using namespace AircraftAIUtils;

class GroundAttackActionData final : public SettingsAsset {
public:
    float altitudeThreshold = 500;       // m above the sea: never lower
    float precision = 0.5f;              // how large a hit is, and how much of the damage is counted
    float armamentSelectionInterval = 2; // s
    float damageTolerance = 0.2f;        // more than it takes
    void Visit(Fields& v) override {
        v("altitudeThreshold", altitudeThreshold);
        v("precision", precision);
        v("armamentSelectionInterval", armamentSelectionInterval);
        v("damageTolerance", damageTolerance);
    }
};

// Crosses a unit on the ground high and level, and drops its bombs where they hit. When one bomb is more than the unit takes,
// it aims between that one and its neighbour. The run ends when a bomb would fall beyond.
class GroundAttackAction final : public ActionBaseWithTarget<GroundAttackActionData> {
protected:
    Color wayColor() const override { return {1, 0, 1, 1}; }
    void OnActionStart() override {
        m_Bombing.Begin(own().armaments);
        StartManeuver();
    }
    void OnActionEnd() override { m_Bombing.End(); }
    void OnActionTargetChanged(Transform*, Transform*) override { StartManeuver(); }
    TaskStatus OnActionUpdate() override {
        if (!data || !own().armaments || !IsAlive(targetGameObject()) || !AreOpponents(&owner(), targetGameObject()) ||
            WouldOvershoot())
            return TaskStatus::Success;
        SelectArmament();
        m_Bombing.impact = {};
        if (!m_Bombing.HasLaunchedEnough()) m_Bombing.AimBomb(m_DropPosition, data->precision);
        FlyTo(m_Bombing.SteerMark(m_DropPosition, own().ai));
        if (AircraftAutoPilotStrategy* strategy = own().strategy())
            strategy->armamentToUse = m_Bombing.impact.bHits ? m_Bombing.selection : -1;
        return TaskStatus::Running;
    }

private:
    void StartManeuver() {
        m_Bombing.Plan(data ? targetGameObject() : nullptr, data ? data->damageTolerance : 0, own().ai);
        if (!data || !hasValidTarget()) return;
        m_Bombing.bombContribution = data->precision;
        Vector3 aim = targetTransform()->position() + ShiftToNeighbour();
        float distance = ComputeDistanceOnGround(ownPosition(), aim);
        float altitude =
            std::max(ComputeRandomAltitude(own().aircraft, distance, 0.05f, 0.95f), data->altitudeThreshold);
        m_DropPosition = {aim.x, ConvertToHeight(altitude), aim.z};
    }
    Vector3 ShiftToNeighbour() const {
        const Unit* unit = targetGameObject()->GetComponent<Unit>();
        Unit* neighbour = nullptr;
        if (!FindNearestUnitInsideUnitGroup(unit, neighbour)) return {};
        Vector3 begin;
        Vector3 point;
        ComputeGroundAttackPosition(own().aircraft, unit, begin);
        int bomb = -1;
        float minRadius = 0;
        float maxRadius = 0;
        float damage = 0;
        SelectBestBomb(own().armaments, ComputeTimeToReach(own().aircraft, begin), bomb);
        ComputeBombImpactPoint(own().armaments, bomb, point, minRadius, maxRadius, damage);
        float share = 0.8f * data->precision;
        float reliedOn = damage * share;
        float spare = reliedOn > 0 ? Clamp01((reliedOn - std::min(reliedOn, m_Bombing.targetHealth())) / reliedOn) : 0;
        if (spare < c_MinRadiusTolerance) return {};
        const Vector3& other = neighbour->transform().position();
        Vector3 way = (Vector3(other.x, 0, other.z) - targetTransform()->position()).normalized();
        return way * Lerp(minRadius, share * maxRadius, spare);
    }
    // Would any of them fall beyond the unit? While it still turns towards the unit there is no beyond; but what lies within
    // its circle it would only go round.
    bool WouldOvershoot() const {
        Vector3 heading = ComputeForwardOnGround(&ownTransform());
        const Vector3& unit = targetTransform()->position();
        if (Dot(heading, ComputeDirectionOnGround(ownPosition(), unit)) < 0.7f)
            return !CanTurnTowards(own().aircraft, unit, 0.3f);
        auto along = [&](const Vector3& i_Point) { return Dot(i_Point - ownPosition(), heading); };
        for (int i = 0; i < own().armaments->armamentCount(); ++i) {
            Vector3 point;
            float minRadius = 0;
            float maxRadius = 0;
            float damage = 0;
            if (ComputeBombImpactPoint(own().armaments, i, point, minRadius, maxRadius, damage) &&
                along(point) > along(unit) + std::max(m_Bombing.late(), 0.f) + minRadius)
                return true;
        }
        return false;
    }
    void SelectArmament() {
        if (m_Bombing.selectionTimer > 0) {
            m_Bombing.selectionTimer -= stepTime();
            return;
        }
        m_Bombing.selectionTimer = data->armamentSelectionInterval;
        float fallTime = std::sqrt(2 * std::max(ConvertToAltitude(m_DropPosition.y), 0.f) /
                                   std::max(std::abs(Physics::gravity.y), 0.01f));
        float time = ComputeTimeToReach(own().aircraft, m_DropPosition) - fallTime;
        SelectBestBomb(own().armaments, std::max(time, 0.f), m_Bombing.selection);
    }

    static constexpr float c_MinRadiusTolerance = 0.001f;
    Bombing m_Bombing;
    Vector3 m_DropPosition; // chosen once for each run
};

} // namespace game

template struct engine::Class<game::GroundAttackActionData>;
template struct engine::Class<game::GroundAttackAction>;
