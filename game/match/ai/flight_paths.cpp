// These functions find where a pilot flies: the points that attack, evasion and runs at the ground aim for, and how
// long the way there is.
#include "engine/math/smoothing.h"
#include "engine/physics/body.h"
#include "framework/core/vector_libraries.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/physics_utils.h"
#include "game/match/combat/places/map_references.h"
#include "game/match/combat/places/unit_groups.h"

namespace game::AircraftAIUtils {

using framework::ZoMath::CircleLineIntersections;
using framework::ZoMath::CirclesIntersections;

// The y of a ground point is the world's z, the counterpart of xz(). Mixing them up would turn a
// distance into a height.
static Vector3 FromGround(Vector2 i_Point, float i_Height = 0) {
    return {i_Point.x, i_Height, i_Point.y};
}

// The direction is read in the target's own heading, x to its right and z ahead, and its y is
// ignored. With (1, 0, 0) and a radius of 500 the point lies 500 m to the target's right.
bool ComputeEvadePosition(const Transform* i_Source, const Transform* i_Target, const Vector3& i_Direction,
                          float i_Radius, float i_Altitude, float i_Skill, Vector3& o_Position) {
    o_Position = {};
    if (!i_Source || !i_Target) return false;
    Vector3 forward = ComputeForwardOnGround(i_Target);
    Vector3 right = Cross(Vector3::Up(), forward);
    Vector3 aside =
        FromGround(i_Target->position().xz()) + (forward * i_Direction.z + right * i_Direction.x) * i_Radius;
    Vector3 source = FromGround(i_Source->position().xz());
    // As far away as the evasive point, but dead ahead: this is where a pilot who does not react
    // would go. Skill blends from here to the evasive point, and its floor of 0.05 makes even the
    // worst one bend a little.
    Vector3 straight = source + ComputeForwardOnGround(i_Source) * Distance(source, aside);
    o_Position = Slerp(straight, aside, std::max(i_Skill, 0.05f)); // around the world's middle: a wide, uneven bend
    // The height is set last, since the blend works on ground points with a height of 0.
    o_Position.y = ConvertToHeight(i_Altitude);
    return true;
}

// --- runs at the ground ---

namespace {

// The nearest of some points to a place; the first of equal ones.
class Nearest {
public:
    explicit Nearest(Vector2 i_From) : m_From(i_From) {}
    void Offer(Vector2 i_Point) {
        float distance = Distance(i_Point, m_From);
        // Equal distances are refused, which keeps the first. The starting value is the largest
        // float, and Found relies on it to tell that no point was taken.
        if (distance >= m_Distance) return;
        m_Distance = distance;
        m_Point = i_Point;
    }
    bool Found() const { return m_Distance < std::numeric_limits<float>::max(); }
    Vector2 point() const { return m_Point; } // the origin without any

private:
    Vector2 m_From, m_Point;
    float m_Distance = std::numeric_limits<float>::max();
};

} // namespace

// Looks for the nearest point, reachable by a turn, that is far enough from the target to begin a
// run at it. False comes just from a null argument.
bool ComputePointOfApproach(const Aircraft* i_Aircraft, const Transform* i_Target, float i_MaxAltitudeFactor,
                            Vector3& o_Point) {
    o_Point = {};
    if (!i_Aircraft || !i_Target) return false;
    const Vector3& position = i_Aircraft->transform().position();
    Vector2 from = position.xz();
    Vector2 target = i_Target->position().xz();
    float approach = ComputeApproachDistance(i_Aircraft, i_MaxAltitudeFactor);
    if (Distance(from, target) > approach) { // far enough away already
        // Its own position, with its present height, means that the run can begin here.
        o_Point = position;
        return true;
    }
    float radius = ComputeTurnRadius(i_Aircraft);
    Vector3 heading = ComputeForwardOnGround(&i_Aircraft->transform());
    Vector2 ahead = heading.xz();
    Vector2 right = Cross(Vector3::Up(), heading).xz();
    // The circles it would fly in its tightest turn to the left and to the right; both touch its
    // present position.
    Vector2 centers[] = {from - right * radius, from + right * radius};
    Nearest nearest(from);
    // The buffer keeps its memory between calls and is emptied for each circle, so that the loop
    // sees that circle's meetings alone.
    static std::vector<Vector2> s_Meetings;
    for (Vector2 center : centers) {
        s_Meetings.clear();
        CirclesIntersections(center, 1.1f * radius, target, approach, &s_Meetings);
        // A point behind the wings would take more than a quarter turn to face, so it is passed
        // over.
        for (Vector2 meeting : s_Meetings)
            if (Dot((meeting - from).normalized(), ahead) > c_Tiny) nearest.Offer(meeting);
    }
    if (!nearest.Found()) { // no turn ends on the approach circle: leave it to one side, or straight on
        Vector2 a, b;
        // The line through both centres runs along the wings. Take a heading of +z from the
        // origin, a turn radius of 300, a target 1000 m ahead and an approach of 3000: the turning
        // circles stay inside, and this line leaves the wider circle of 3150 about 2987 m to
        // either side. Straight on it would be 4150 m, so a side wins.
        if (CircleLineIntersections(target, 1.05f * approach, centers[0], centers[1], a, b)) {
            nearest.Offer(a);
            nearest.Offer(b);
        }
        if (CircleLineIntersections(target, 1.05f * approach, from, from + ahead, a, b)) {
            auto aheadness = [&](Vector2 i_Point) { return Dot((i_Point - from).normalized(), ahead); };
            // The aircraft is inside the circle, so one crossing lies ahead and one behind; the
            // one behind is dropped.
            nearest.Offer(aheadness(b) > aheadness(a) ? b : a);
        }
    }
    float altitude = ComputeAdaptiveRandomAltitude(i_Aircraft, Distance(from, nearest.point()));
    o_Point = FromGround(nearest.point(), ConvertToHeight(altitude));
    return true;
}

// Length of a way on the ground: an arc of the turning circle, then a straight line that touches
// it. Heights do not count. The heading at the end is handed out so that a next leg can start from
// it.
float ComputeDistanceToReach(const Vector3& i_Position, const Quaternion& i_Rotation, float i_Radius,
                             const Vector3& i_Target, Vector3& o_ExpectedForward) {
    // Set before the search, so that a result of 0 comes with the present heading.
    o_ExpectedForward = ComputeForwardOnGround(i_Rotation);
    Vector3 right = Cross(Vector3::Up(), o_ExpectedForward);
    // It turns to the side on which the target lies; one dead ahead counts as right.
    float side = Dot(ComputeDirectionOnGround(i_Position, i_Target), right) >= 0 ? 1.f : -1.f;
    float radius = std::max(i_Radius, 0.001f);
    Vector2 outward = right.xz() * -side; // from the circle's centre to where the aircraft is
    Vector2 center = i_Position.xz() - outward * radius;
    Vector2 tangents[2];
    if (!framework::ZoMath::CircleTangentsPointsGivenPoint(center, radius, i_Target.xz(), tangents[0], tangents[1]))
        return 0; // it lies inside the circle
    float arc = std::numeric_limits<float>::max();
    Vector2 leaving;
    for (Vector2 tangent : tangents) {
        namespace V = framework::ZoVector2FunctionLibrary;
        Vector2 direction = (tangent - center).normalized();
        // Measured in the direction of the turn, so that a point just passed costs almost a full
        // circle and the shorter arc wins.
        float angle = side > 0 ? V::GetAngleClockwiseBetween(outward, direction)
                               : V::GetAngleCounterClockwiseBetween(outward, direction);
        if (std::abs(angle) >= arc) continue;
        arc = std::abs(angle);
        leaving = tangent;
    }
    o_ExpectedForward = ComputeDirectionOnGround(FromGround(leaving), i_Target);
    // The angle is in degrees, hence the factor. A radius of 300 m and a quarter turn make 471 m,
    // and with 1000 m straight on the way is 1471 m.
    return radius * arc * c_DegToRad + Distance(leaving, i_Target.xz());
}
float ComputeDistanceToReach(const Transform* i_Source, float i_Radius, const Vector3& i_Target,
                             Vector3& o_ExpectedForward) {
    o_ExpectedForward = Vector3::Forward();
    return i_Source ? ComputeDistanceToReach(i_Source->position(), i_Source->rotation(), i_Radius, i_Target,
                                             o_ExpectedForward)
                    : 0;
}
float ComputeDistanceToReach(const Aircraft* i_Aircraft, const Vector3& i_Target, Vector3& o_ExpectedForward) {
    return ComputeDistanceToReach(i_Aircraft ? &i_Aircraft->transform() : nullptr, ComputeTurnRadius(i_Aircraft),
                                  i_Target, o_ExpectedForward);
}
// The way goes out to the point of approach and from there to the target. A failure gives 0 as
// well, so a caller cannot read 0 as being there already.
float ComputeTimeToEngageGroundTarget(const Aircraft* i_Aircraft, const Transform* i_Target, float i_MaxAltitudeFactor,
                                      float i_MaxSpeedFactor) {
    Vector3 approach, heading;
    if (!ComputePointOfApproach(i_Aircraft, i_Target, i_MaxAltitudeFactor, approach)) return 0;
    if (!i_Aircraft->aircraftSimulationParams()) return 0;
    float way = ComputeDistanceToReach(i_Aircraft, approach, heading);
    // The second leg starts with the heading in which the first one ended, and so includes the
    // turn back.
    way += ComputeDistanceToReach(approach, Quaternion::LookRotation(heading), ComputeTurnRadius(i_Aircraft),
                                  i_Target->position(), heading);
    // The speed factor must not be 0. A way of 6000 m at 0.8 of a top speed of 150 m/s takes 50 s.
    return way / (AircraftPhysicsUtils::EstimateMaxSpeed(*i_Aircraft->aircraftSimulationParams()) * i_MaxSpeedFactor);
}
float ComputeTimeToEngageAircraft(const Aircraft* i_Aircraft, const Aircraft* i_Other, float i_MaxSpeedFactor) {
    // The other aircraft is taken as a target that stands still, and a null one gives 0.
    return ComputeTimeToEngageGroundTarget(i_Aircraft, i_Other ? &i_Other->transform() : nullptr, 0, i_MaxSpeedFactor);
}

void ComputeMapFocusAndRadius(Vector3& o_Focus, float& o_Radius) {
    o_Focus = {};
    o_Radius = 0;
    const AircraftSpawnPoints* starts = MapReferences::aircraftSpawnPointsMain();
    int count = starts ? starts->teamSpawnPointCount() : 0;
    std::vector<Vector3> places;
    for (int team = 0; team < count; ++team)
        if (Transform* root = starts->GetRoot(team)) places.push_back(FromGround(root->position().xz()));
    // Averaged before the unit groups join the list, so that these widen the radius without
    // shifting the mean of the starts.
    for (const Vector3& place : places) o_Focus += place / float(count);
    for (int group = 0; group < UnitManager::unitGroupCountMain(); ++group)
        if (const UnitGroup* units = UnitManager::GetUnitGroupByIndexMain(group); units && !units->IsEmpty())
            places.push_back(FromGround(units->transform().position().xz()));
    // Starts and units weigh the same, however many there are. Starts at z = -4000 and 4000 have
    // their middle at 0; units around x = 1000 move the focus to x = 500.
    if (UnitManager::unitCountMain() > 0)
        o_Focus = (o_Focus + FromGround(UnitManager::ComputeUnitGroupsMiddlePositionMain().xz())) / 2;
    // Measured from the final focus, so it has to come last. In that example the starts are about
    // 4031 m away.
    for (const Vector3& place : places) o_Radius = std::max(o_Radius, Distance(place, o_Focus));
}

} // namespace game::AircraftAIUtils
