/*
 * Carries out a bot's attack on a ground target as one pass that is planned first and then flown.
 * The start of the action or a change of target makes the plan: level flight or dive, height and
 * angle. Each update then checks whether the pass is over, chooses an armament from time to time,
 * moves the point to fly to, and tells the strategy whether to fire and what to launch. The plan
 * and the Bombing state are shared by all these steps, so a new target must be planned for before
 * the next update.
 */
#include "engine/random/random.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/tasks/bombing.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/armaments/armament_kinds.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/places/unit.h"
#include "game/titledata/hangar/equipment.h"

namespace game {

using namespace AircraftAIUtils;

class AssaultActionData final : public SettingsAsset {
public:
    float fireRange = 1, fireAngle = 5;                 // of the guns in the dive
    float minNosediveAngle = 30, maxNosediveAngle = 30; // degrees
    float precision = 0.5f;                             // how large a hit is, and how much of the damage is counted
    float armamentSelectionInterval = 2;                // s
    float abortDistance = 150;                          // m on the ground: the pass is over
    float damageTolerance = 0.2f;                       // more than it takes
    float nosediveChance = 0.5f;                        // else it drops its bombs in level flight
    // These two pairs bound a random draw in StartManeuver, the first for level flight, the second
    // for dives.
    float minAltitudePercentage = 0.1f, maxAltitudePercentage = 0.2f;
    float minNosediveAltitudePercentage = 0.2f, maxNosediveAltitudePercentage = 0.3f;
    float nosediveApproachFactor = 1; // of the way that a dive takes: there it begins
    bool bUseRockets = false;
    float rocketsPredictedDamageContribution = 1, rocketsLaunchRadiusMultiplier = 1;
    void Visit(Fields& v) override {
        v("fireRange", fireRange);
        v("fireAngle", fireAngle);
        v("minNosediveAngle", minNosediveAngle);
        v("maxNosediveAngle", maxNosediveAngle);
        v("precision", precision);
        v("armamentSelectionInterval", armamentSelectionInterval);
        v("abortDistance", abortDistance);
        v("damageTolerance", damageTolerance);
        v("nosediveChance", nosediveChance);
        v("minAltitudePercentage", minAltitudePercentage);
        v("maxAltitudePercentage", maxAltitudePercentage);
        v("minNosediveAltitudePercentage", minNosediveAltitudePercentage);
        v("maxNosediveAltitudePercentage", maxNosediveAltitudePercentage);
        v("nosediveApproachFactor", nosediveApproachFactor);
        v("useRockets", bUseRockets);
        v("rocketsPredictedDamageContribution", rocketsPredictedDamageContribution);
        v("rocketsLaunchRadiusMultiplier", rocketsLaunchRadiusMultiplier);
    }
};

// One pass at a unit on the ground: over it in level flight, with bombs, or down on it in a dive, with guns, bombs and
// rockets. It is over when the unit is near, or dead; then the tree begins the next one.
class AssaultAction final : public ActionBaseWithTarget<AssaultActionData> {
protected:
    Color wayColor() const override { return {0, 1, 1, 1}; }
    void OnActionStart() override {
        m_Bombing.Begin(own().armaments);
        StartManeuver();
    }
    void OnActionEnd() override { m_Bombing.End(); }
    void OnActionTargetChanged(Transform*, Transform*) override { StartManeuver(); }
    TaskStatus OnActionUpdate() override {
        // Success means only that this pass is over, not that the unit was hit. The order counts:
        // data, physics and target are tested before the distance and UpdateDive make use of them.
        if (!data || !own().physics || !IsAlive(targetGameObject()) || !AreOpponents(&owner(), targetGameObject()) ||
            IsWithinOnGround(ownPosition(), targetTransform()->position(), data->abortDistance) || !UpdateDive())
            return TaskStatus::Success;
        SelectArmament();
        const Vector3& unit = targetTransform()->position();
        const Vector3 ahead = m_Bombing.SteerMark(unit, own().ai);
        FlyTo({ahead.x, AimHeight(), ahead.z});
        AircraftAutoPilotStrategy* strategy = own().strategy();
        if (!strategy) return TaskStatus::Running;
        strategy->shouldFire = m_bNosedive && IsInFiringRange(own().guns, unit, data->fireAngle, data->fireRange);
        strategy->armamentToUse = ArmamentToLaunch();
        return TaskStatus::Running;
    }

private:
    // Resets to a level pass at altitude 1000 first, and that stays in force when the data or the
    // target is missing.
    void StartManeuver() {
        m_bNosedive = m_bWillNosedive = false;
        m_NosediveAngle = 0;
        m_TargetAltitude = 1000;
        m_Bombing.Plan(data ? targetGameObject() : nullptr, data ? data->damageTolerance : 0, own().ai);
        if (!data || !hasValidTarget()) return;
        m_Bombing.bombContribution = data->precision;
        m_Bombing.rocketContribution = data->rocketsPredictedDamageContribution;
        float bombs = 0;
        ComputeTotalBombDamage(own().armaments, ComputeTimeToReach(own().aircraft, targetTransform()), bombs);
        // Without bombs a level pass could do no harm, as guns and rockets are used only in a
        // dive; so it dives then, whatever the chance is.
        m_bWillNosedive = bombs <= 0 || EvaluateChance(data->nosediveChance);
        if (!m_bWillNosedive) {
            m_TargetAltitude =
                ComputeRandomAltitude(own().aircraft, data->minAltitudePercentage, data->maxAltitudePercentage);
            return;
        }
        m_NosediveAngle = Random::Shared().Range(data->minNosediveAngle, data->maxNosediveAngle);
        m_TargetAltitude =
            ComputeAdaptiveRandomAltitude(own().aircraft, DistanceOnGround(), data->minNosediveAltitudePercentage,
                                          data->maxNosediveAltitudePercentage);
    }
    float DistanceOnGround() const { return ComputeDistanceOnGround(ownPosition(), targetTransform()->position()); }
    // A factor below 1 counts as 1, or the dive would begin nearer than its own length.
    float ApproachFactor() const { return std::max(data->nosediveApproachFactor, 1.f); }

    // The run covered while the nose goes down, and while it descends to the unit.
    float CalculateNosediveDistance() const {
        float speed = own().physics->aircraftState().kinematics.speed;
        float angle = m_NosediveAngle * c_DegToRad;
        float height = ownPosition().y - targetTransform()->position().y;
        // Speed cancels out of the descent: at 100 m/s, 30 degrees and 500 m above the unit, it
        // sinks 50 m/s for 10 s and covers 866 m, and the run of the turn is added to that. The
        // 0.01 keeps the division finite when the angle or the speed is 0.
        return speed * ComputeTurnManeuverTime(own().aircraft, angle) +
               std::cos(angle) * speed * (height / std::max(std::sin(angle) * speed, 0.01f));
    }
    bool UpdateDive() { // false: it is banked too steeply to begin
        // A dive once begun stays begun, even if the distance grows again.
        if (!m_bWillNosedive || m_bNosedive) return true;
        m_bNosedive = DistanceOnGround() < CalculateNosediveDistance() * ApproachFactor();
        // up().y is the cosine of the tilt, so the aircraft may lean by about 60 degrees as the
        // dive begins. Beyond that, OnActionUpdate ends the pass.
        return !m_bNosedive || ownTransform().up().y >= 0.49999997f;
    }
    float AimHeight() const { // sinks from the height of the pass to the unit
        float height = ConvertToHeight(m_TargetAltitude);
        if (!m_bNosedive) return height;
        float end = CalculateNosediveDistance();
        float begin = end * ApproachFactor();
        // With an end of 1000 m and a factor of 1.5 the dive begins at 1500; at 1250 farness is
        // 0.5, and the aim lies halfway between the height of the pass and the unit. With a factor
        // of 1 both are equal, and it aims at the unit at once.
        float farness = begin == end ? 0 : Clamp01((DistanceOnGround() - end) / (begin - end));
        return Lerp(targetTransform()->position().y, height, farness);
    }

    void SelectArmament() {
        if (m_Bombing.selectionTimer >= 0) {
            m_Bombing.selectionTimer -= stepTime();
            return;
        }
        m_Bombing.selectionTimer = data->armamentSelectionInterval;
        float time = ComputeTimeToReach(own().aircraft, targetTransform());
        int rocket = -1; // of no use in level flight
        if (data->bUseRockets && m_bWillNosedive) SelectBestRocket(own().armaments, time, rocket);
        SelectBestBomb(own().armaments, time, m_Bombing.selection);
        // A rocket displaces the bomb that was just chosen.
        if (rocket >= 0) m_Bombing.selection = rocket;
    }
    int ArmamentToLaunch() {
        // Cleared before the early return, so that no hit from the step before is left standing.
        m_Bombing.impact = {};
        if (m_Bombing.HasLaunchedEnough() || m_bWillNosedive != m_bNosedive) return -1; // who will dive waits for it
        m_Bombing.AimBomb(targetTransform()->position(), data->precision);
        return m_Bombing.impact.bHits || (m_bNosedive && IsRocketAimed()) ? m_Bombing.selection : -1;
    }
    bool IsRocketAimed() const {
        // Guards the cast below as well: the selection may just as well be a bomb, or nothing.
        if (!HasAvailableRockets(own().armaments, m_Bombing.selection)) return false;
        const auto* rocket = static_cast<const ArmamentRocket*>(own().armaments->GetArmament(m_Bombing.selection));
        float size = 0;
        if (auto* collisions = targetGameObject()->GetComponent<UnitCollisionHandler>()) {
            Vector3 half = collisions->ComputeBounds().extents;
            size = std::min({half.x, half.y, half.z});
        }
        float radius = std::min(rocket->tdRocketMatch()->minDamageRadius, rocket->tdRocketMatch()->maxDamageRadius);
        float offset = 0;
        IsInFront(&ownTransform(), targetTransform()->position(), 0, c_FullSpeed, 0, offset);
        // With half sizes of 10, 4 and 20, radii of 15 and 25 and a multiplier of 1, it launches
        // at an offset below 4 + 15 = 19. A unit without a collision handler counts as a point.
        return offset < size + radius * data->rocketsLaunchRadiusMultiplier;
    }

    Bombing m_Bombing;
    float m_TargetAltitude = 0, m_NosediveAngle = 0; // degrees
    // The first is the plan for this pass, the second says that the dive has begun, which happens
    // only if it was planned.
    bool m_bWillNosedive = false, m_bNosedive = false;
};

} // namespace game

template struct engine::Class<game::AssaultActionData>;
template struct engine::Class<game::AssaultAction>;
