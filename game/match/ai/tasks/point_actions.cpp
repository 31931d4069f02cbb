// Tasks that choose a point for others, which fly there.
#include "engine/math/smoothing.h"
#include "engine/physics/body.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/tasks/task_bases.h"

namespace game {

using namespace AircraftAIUtils;

// Finishes within a single update and is never left running: it either writes the point and
// succeeds, or fails. Derived classes only supply ComputePointOfApproach; the flying is left to
// whichever task reads the variable.
template <class Data>
class PointAction : public ActionBaseWithTarget<Data> {
public:
    SharedVariable<Vector3> pointOfApproach{this};
    void Visit(Fields& v) override {
        ActionBaseWithTarget<Data>::Visit(v);
        v("pointOfApproach", pointOfApproach);
    }

protected:
    virtual bool ComputePointOfApproach(Vector3& o_Point) const = 0;
    TaskStatus OnActionUpdate() override {
        Vector3 point;
        // The target is checked first, so an override may use targetTransform() without a null
        // check. On failure pointOfApproach keeps its former value.
        if (!this->hasValidTarget() || !ComputePointOfApproach(point)) return TaskStatus::Failure;
        pointOfApproach.Set(point);
        return TaskStatus::Success;
    }
};

class ComputePointOfApproachActionData final : public SettingsAsset {
public:
    float maxAltitudeFactor = 0.8f; // of the greatest altitude: the higher, the farther away
    void Visit(Fields& v) override { v("maxAltitudeFactor", maxAltitudeFactor); }
};
// From where to begin a run at a target on the ground.
class ComputePointOfApproachAction final : public PointAction<ComputePointOfApproachActionData> {
    bool ComputePointOfApproach(Vector3& o_Point) const override {
        // The qualified name is needed because this method hides the function of the same name in
        // the namespace. Without settings the result is false, so the task fails.
        return data && AircraftAIUtils::ComputePointOfApproach(own().aircraft, targetTransform(),
                                                               data->maxAltitudeFactor, o_Point);
    }
};

class ComputeTrajectoryPointActionData final : public SettingsAsset {
public:
    float altitudeThreshold = 400; // m above the sea: never lower
    void Visit(Fields& v) override { v("altitudeThreshold", altitudeThreshold); }
};
// Straight on, as far as it takes to turn.
class ComputeTrajectoryPointAction final : public PointAction<ComputeTrajectoryPointActionData> {
    // The target plays no part in this point, yet the base class still fails the task when there
    // is none.
    bool ComputePointOfApproach(Vector3& o_Point) const override {
        Vector3 way = ProjectOnPlane(own().rigidbody ? own().rigidbody->velocity() : Vector3(), Vector3::Up());
        // A velocity of (3, 50, 4) flattens to (3, 0, 4) and gives (0.6, 0, 0.8). Without a body,
        // or in nearly vertical flight, no usable direction is left, so a fixed one stands in.
        way = way.sqrMagnitude() < 0.001f ? Vector3::Forward() : way.normalized();
        float distance = ComputeSafetyDistance(own().aircraft);
        float altitude =
            std::max(ComputeRandomAltitude(own().aircraft, distance, 0.05f, 0.95f), data ? data->altitudeThreshold : 0);
        o_Point = ownPosition() + way * distance;
        // Replaces the aircraft's own height, which the line above carried over. With a threshold
        // of 400, a random altitude of 250 becomes 400 and one of 900 stays.
        o_Point.y = ConvertToHeight(altitude);
        return true;
    }
};

} // namespace game

template struct engine::Class<game::ComputePointOfApproachActionData>;
template struct engine::Class<game::ComputePointOfApproachAction>;
template struct engine::Class<game::ComputeTrajectoryPointActionData>;
template struct engine::Class<game::ComputeTrajectoryPointAction>;
