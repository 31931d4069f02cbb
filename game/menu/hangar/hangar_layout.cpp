/*
 * Works out, from the half widths of five aircraft, where each stands, and from the box around
 * them, where the camera goes. Place comes first, and its points, once aircraft stand on them,
 * give the box for Fit. Neither touches the scene.
 */
#include "game/menu/hangar/hangar_layout.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"

#include <algorithm>
#include <cmath>

namespace game {

void HangarLayout::Visit(Fields& v) {
    v("frontSpacing", frontSpacing);
    v("backSpacing", backSpacing);
    v("turnedAngle", turnedAngle);
    v("cameraAngle", cameraAngle);
    v("boundsScale", boundsScale);
    v("distanceMultiplier", distanceMultiplier);
    v("minDistance", minDistance);
    v("maxDistance", maxDistance);
}

HangarLayout::Points HangarLayout::Place(const Radiuses& r) const {
    const float aside = 1 + std::cos(turnedAngle * c_DegToRad);
    const float front = std::max(r[1], r[2]), back = std::max(r[3], r[4]);
    const float depth = r[0] + front;
    Points points;

    // Too wide for the room between them, they stand side by side; otherwise they use it.
    const bool bFrontTight = frontSpacing <= 2 * (r[1] + r[2]);
    // With radiuses of 4 the front pair needs 16 of 20, so each stands at 4 + |4 * 1.707 - 10| / 2
    // = 5.586. With 5 it needs all 20 and each stands at 5.
    points[1].x = bFrontTight ? -(r[1] + r[2]) / 2 : -r[1] - std::abs(r[1] * aside - frontSpacing / 2) / 2;
    points[2].x = bFrontTight ? (r[1] + r[2]) / 2 : r[2] + std::abs(frontSpacing / 2 - r[2] * aside) / 2;
    const bool bBackTight = backSpacing < 2 * (r[3] + r[4]);
    points[3].x = bBackTight ? -(r[3] + r[4]) / 2 : -r[3] - std::abs(r[3] * aside - backSpacing / 2);
    points[4].x = bBackTight ? (r[3] + r[4]) / 2 : r[4] + std::abs(backSpacing / 2 - r[4] * aside);

    // How far a row moves forward, as a share of the depth; the front aircraft or the slot's own
    // decides which. With radiuses of 5 the depth is 10 and the front pair stands at 10 - 12 = -2.
    auto shift = [&](int i_Slot, float i_Large, float i_ForLarge, float i_ForSmall) {
        return depth * (r[0] >= i_Large || r[size_t(i_Slot)] >= i_Large ? i_ForLarge : i_ForSmall);
    };
    points[0].z = -depth;
    for (int i : {1, 2}) points[size_t(i)].z = depth - shift(i, 6, 1.05f, 1.2f);
    for (int i : {3, 4}) points[size_t(i)].z = depth + front + back - shift(i, 10, 0.95f, 0.8f);
    return points;
}

HangarLayout::View HangarLayout::Fit(const Bounds& i_Slots, float i_FieldOfView) const {
    const float down = cameraAngle * c_DegToRad, lower = down + i_FieldOfView * c_DegToRad / 2;
    // The lower limits here and for q keep the divisions below from dividing by zero, as with a
    // camera angle of 0.
    const float s = std::max(std::sin(down), 0.01f);
    const float q = std::max(std::cos(down) / s * std::sin(lower) - std::cos(lower), 0.01f);
    View view;
    // Puts the near edge of the box on the lower edge of the picture. Away from the limits this is
    // extents.z * sin(lower) / sin(half the field of view), times the two factors; width and
    // height of the box play no part.
    view.distance = distanceMultiplier * std::sin(lower) * (i_Slots.extents.z * boundsScale / q) / s;
    view.distance = std::min(std::max(view.distance, minDistance), maxDistance);
    view.position = {0, view.distance * std::sin(down), i_Slots.center.z - view.distance * std::cos(down)};
    return view;
}

} // namespace game
