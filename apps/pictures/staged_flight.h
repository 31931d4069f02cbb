// The ways of aircraft that are led by hand, for films: each turns, climbs or goes after another one as its steps say. They are
// computed together beforehand, so that whoever draws knows where everybody will be; an aircraft then leans as its way asks for.
#pragma once

#include "engine/math/quaternion.h"

#include <string>
#include <vector>

namespace engine {
class Fields;
}

namespace pictures {

using engine::Quaternion, engine::Vector3;

struct FlightStep {
    float until = 100; // s of the film
    float turn = 0;    // to the right, degrees a second
    float pitch = 0;   // degrees, which it takes up
    float speed = 0;   // m/s; 0: as before
    std::string after; // whom it goes after; then the two above count for nothing
    float gap = 80;    // m that it wants to be behind him
    float lead = 1;    // 1: the nose points where bullets meet him, 0: at him
    float roll = 0;    // degrees to the right on top, spread over the step
    void Visit(engine::Fields& v);
};

struct StagedFlight {
    std::string name;
    Vector3 start; // where it is when the preparation begins
    float heading = 0, speed = 100;
    std::vector<FlightStep> steps;

    struct Pose {
        Vector3 place, velocity, angularVelocity;
        Quaternion rotation;
    };
    Pose At(float i_Time) const;
    std::vector<Vector3> places; // each hundredth of a second, from the beginning of the preparation
    std::vector<Quaternion> rotations;
    void Visit(engine::Fields& v);
};

constexpr float c_Preparation = 2; // s before the film, in which trails grow and everybody finds his way
void ComputeFlights(std::vector<StagedFlight>& io_Flights, float i_Seconds);
void Smooth(std::vector<Vector3>& io_Points, float i_Points); // each becomes the mean of about so many on both sides

} // namespace pictures
