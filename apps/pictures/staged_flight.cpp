/*
 * Simulates all flights together in steps of a hundredth of a second, then smooths their ways and
 * derives how each aircraft leans. ComputeFlights moves the fliers by Steer or Chase and records
 * raw places and rolls; Smooth and Lean then turn these into the places and rotations that At
 * interpolates. ComputeFlights must therefore run before At. Flights, fliers and rolls share one
 * index throughout.
 */
#include "apps/pictures/staged_flight.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"

#include <algorithm>

using namespace engine;

namespace pictures {
namespace {

constexpr float c_Step = 0.01f; // s

struct Flier {
    Vector3 place;
    float heading, pitch = 0, speed, turn = 0, roll = 0;
    Vector3 way() const { return Quaternion::Euler(-pitch, heading, 0) * Vector3::Forward(); }
};

// Steps must be sorted by their end. With ends at 3 and 7, time 3 already belongs to the second
// step, and time 9 still does. A flight without steps levels out and keeps its speed.
const FlightStep& StepAt(const StagedFlight& i_Flight, float i_Time) {
    static const FlightStep s_Straight;
    for (const FlightStep& step : i_Flight.steps)
        if (i_Time < step.until) return step;
    return i_Flight.steps.empty() ? s_Straight : i_Flight.steps.back();
}
void Chase(const FlightStep& i_Step, const Flier& i_Prey, Flier& io_Hunter) {
    constexpr float c_BulletSpeed = 800, c_Sharpest = 55; // m/s; degrees a second
    const float distance = Distance(i_Prey.place, io_Hunter.place);
    // Distance over bullet speed is the time a bullet needs. Prey 80 m away at 100 m/s is met 10 m
    // ahead of where it is now; a lead of 0 aims at the prey itself.
    const Vector3 aim = i_Prey.place + i_Prey.way() * (i_Prey.speed * distance / c_BulletSpeed * i_Step.lead);
    const Vector3 to = (aim - io_Hunter.place).normalized();
    const float heading = std::atan2(to.x, to.z) * c_RadToDeg,
                pitch = std::asin(std::clamp(to.y, -1.f, 1.f)) * c_RadToDeg;
    // Asks for 4 degrees a second for each degree of error, so the limit is reached from about 14
    // degrees on. DeltaAngle is needed because headings are never wrapped.
    const float turn = std::clamp(DeltaAngle(io_Hunter.heading, heading) * 4, -c_Sharpest, c_Sharpest);
    io_Hunter.turn = Lerp(io_Hunter.turn, turn, c_Step * 12);
    io_Hunter.pitch += std::clamp((pitch - io_Hunter.pitch) * 3, -c_Sharpest, c_Sharpest) * c_Step;
    // At the wanted gap the hunter flies as fast as the prey. It reaches 1.3 times that speed when
    // 36 m too far behind, and 0.75 times when 30 m too close.
    const float speed = i_Prey.speed * std::clamp(1 + (distance - i_Step.gap) / 120, 0.75f, 1.3f);
    io_Hunter.speed = Lerp(io_Hunter.speed, speed, c_Step * 3);
}
void Steer(const FlightStep& i_Step, Flier& io_Flier) {
    // Each step closes a fixed share of what remains. After a second, under 1 percent of a change
    // in turn is left, about 16 percent in pitch and 30 in speed.
    io_Flier.turn = Lerp(io_Flier.turn, i_Step.turn, c_Step * 5);
    io_Flier.pitch = Lerp(io_Flier.pitch, i_Step.pitch, c_Step * 1.8f);
    if (i_Step.speed > 0) io_Flier.speed = Lerp(io_Flier.speed, i_Step.speed, c_Step * 1.2f);
}

// Lift points where the way bends to, and against the weight: so an aircraft leans. More weight than there is keeps it from
// turning over whenever the nose goes down.
void Lean(StagedFlight& io_Flight, const std::vector<float>& i_Rolls) {
    constexpr float c_Weight = 15; // m/s2
    const std::vector<Vector3>& places = io_Flight.places;
    const size_t count = places.size();
    std::vector<Vector3> ups(count);
    for (size_t i = 0; i < count; ++i) {
        // The bend needs three points on either side, so the first and last three take that of
        // their nearest neighbour that has them. This needs at least seven points.
        const size_t at = std::clamp<size_t>(i, 3, count - 4);
        // The second difference over three steps is the acceleration in m/s2. A level turn at 100
        // m/s and 20 degrees a second gives about 35, which against a weight of 15 leans the
        // aircraft about 67 degrees.
        const Vector3 bend = (places[at + 3] + places[at - 3] - places[at] * 2) * (1 / (9 * c_Step * c_Step));
        ups[i] = (bend + Vector3::Up() * c_Weight).normalized();
    }
    Smooth(ups, 18);
    io_Flight.rotations.resize(count);
    for (size_t i = 0; i < count; ++i) {
        // The last point has no next one and repeats the direction before it.
        const size_t at = std::min(i, count - 2);
        // The roll is multiplied on the right, so it turns about the aircraft's own nose after the
        // lean.
        io_Flight.rotations[i] = Quaternion::LookRotation(places[at + 1] - places[at], ups[i]) *
                                 Quaternion::AngleAxis(-i_Rolls[i], Vector3::Forward());
    }
}

} // namespace

void Smooth(std::vector<Vector3>& io_Points, float i_Points) {
    const int reach = std::max(int(i_Points / 2), 1), count = int(io_Points.size());
    for (int round = 0; round < 3; ++round) { // the mean of means is round
        std::vector<Vector3> sums(io_Points.size() + 1);
        // Running sums give any mean by one subtraction, however wide the reach. Counting from the
        // first point keeps the numbers small, so floats lose less far from the origin.
        for (size_t i = 0; i < io_Points.size(); ++i) sums[i + 1] = sums[i] + (io_Points[i] - io_Points[0]);
        std::vector<Vector3> smooth(io_Points.size());
        for (int i = 0; i < count; ++i) {
            // The reach shrinks evenly on both sides near an end: point 2 averages points 0 to 4,
            // point 0 only itself.
            const int side = std::min({reach, i, count - 1 - i}); // the ends stay where they are
            smooth[size_t(i)] =
                io_Points[0] + (sums[size_t(i + side + 1)] - sums[size_t(i - side)]) * (1.f / float(2 * side + 1));
        }
        io_Points = std::move(smooth);
    }
}

void ComputeFlights(std::vector<StagedFlight>& io_Flights, float i_Seconds) {
    std::vector<Flier> fliers;
    std::vector<std::vector<float>> rolls(io_Flights.size());
    for (StagedFlight& flight : io_Flights) {
        fliers.push_back({.place = flight.start, .heading = flight.heading, .speed = flight.speed});
        flight.places.clear();
    }
    // Runs a second past the end, so that At still finds points around the last moment of the
    // film.
    for (float now = -c_Preparation; now < i_Seconds + 1; now += c_Step) {
        // Hunters look at this copy, so everyone sees the others at the same moment and the order
        // of the flights does not matter.
        const std::vector<Flier> before = fliers;
        for (size_t i = 0; i < fliers.size(); ++i) {
            Flier& flier = fliers[i];
            const FlightStep& step = StepAt(io_Flights[i], now);
            const Flier* prey = nullptr;
            for (size_t other = 0; other < fliers.size(); ++other)
                if (io_Flights[other].name == step.after) prey = &before[other];
            prey ? Chase(step, *prey, flier) : Steer(step, flier);
            // A step begins where the one before it ends, the first with the preparation.
            float begin = -c_Preparation;
            for (const FlightStep& each : io_Flights[i].steps)
                if (each.until < step.until) begin = each.until;
            const float part = std::clamp((now - begin) / (step.until - begin), 0.f, 1.f);
            // Eases in and out. A roll of 360 between 3 and 7 s stands at 180 at 5 s. Each step
            // counts from 0 again, so whole turns pass into the next step without a jump.
            rolls[i].push_back(step.roll * part * part * (3 - 2 * part));
            flier.heading += flier.turn * c_Step;
            // Recorded before moving, so the first place is the start itself.
            io_Flights[i].places.push_back(flier.place);
            flier.place += flier.way() * (flier.speed * c_Step);
        }
    }
    for (size_t i = 0; i < fliers.size(); ++i) {
        // Smoothing has to come first, because Lean takes bends and directions from these places.
        Smooth(io_Flights[i].places, 14);
        Lean(io_Flights[i], rolls[i]);
    }
}

StagedFlight::Pose StagedFlight::At(float i_Time) const {
    // Time 0 is point 200; 1.234 s falls 0.4 of the way from point 323 to 324. The upper limit
    // keeps the next point inside the list, and times outside hold the nearest pose.
    const float place = std::clamp((i_Time + c_Preparation) / c_Step, 0.f, float(places.size()) - 2.01f);
    const size_t at = size_t(place);
    const float part = place - float(at);
    Pose pose;
    pose.place = Lerp(places[at], places[at + 1], part);
    pose.velocity = (places[at + 1] - places[at]) * (1 / c_Step);
    pose.rotation = Slerp(rotations[at], rotations[at + 1], part);
    float angle;
    Vector3 axis;
    ToAngleAxis(rotations[at + 1] * rotations[at].inverse(), angle, axis);
    // The turn from one point to the next, in world axes and radians a second. DeltaAngle takes
    // the short way round, so 359 degrees counts as -1.
    pose.angularVelocity = axis * (DeltaAngle(0, angle) * c_DegToRad / c_Step);
    return pose;
}

void FlightStep::Visit(Fields& v) {
    v("until", until);
    v("turn", turn);
    v("pitch", pitch);
    v("speed", speed);
    v("after", after);
    v("gap", gap);
    v("lead", lead);
    v("roll", roll);
}
// Places and rotations are left out, since ComputeFlights fills them.
void StagedFlight::Visit(Fields& v) {
    v("name", name);
    v("start", start);
    v("heading", heading);
    v("speed", speed);
    v("steps", steps);
}

} // namespace pictures
