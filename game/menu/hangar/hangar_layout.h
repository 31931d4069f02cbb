// HangarLayout computes where five aircraft stand so that one sees them all, and from where: one in front, two beside
// it, two behind. It depends on how wide they are. x goes across the hangar, z to its back.
#pragma once

#include "engine/math/shapes.h"
#include "game/common/namespace.h"

#include <array>
#include <limits>

namespace engine {
class Fields;
}

namespace game {

constexpr int c_NumHangarSlots = 5;

struct HangarLayout {
    float frontSpacing = 20, backSpacing = 15; // room wanted between the two of a row
    float turnedAngle = 45;                    // how far a model is turned, for the room it takes aside
    float cameraAngle = 15;                    // degrees, looking down
    float boundsScale = 1, distanceMultiplier = 1;
    float minDistance = 0, maxDistance = std::numeric_limits<float>::infinity();
    void Visit(Fields& v);

    using Radiuses = std::array<float, c_NumHangarSlots>;
    using Points = std::array<Vector3, c_NumHangarSlots>;
    Points Place(const Radiuses& i_Radiuses) const;

    struct View {
        float distance = 0;
        Vector3 position; // the camera looks along +z, and down by the angle
    };
    View Fit(const Bounds& i_Slots, float i_FieldOfView) const; // vertical, in degrees
};

} // namespace game
