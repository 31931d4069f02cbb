/*
 * Turns short descriptions of seats, instrument panels and wheels into hulls, and works out how an
 * aircraft stands on its wheels. Each AddTo appends to the caller's lists and leaves what is
 * there. MakePart gives a hull its name, group, color and sideways place; the sections then give
 * place along z, width, height, height of the middle and, for some, how square the outline is.
 */
#include "game/visuals/aircraft_equipment.h"

#include "engine/math/quaternion.h"

#include <algorithm>
#include <cmath>

namespace game {

void GaugePart::Visit(Fields& v) {
    v("center", center);
    v("radius", radius);
    v("face", face);
}
void SeatPart::Visit(Fields& v) {
    v("head", head);
}
void PanelPart::Visit(Fields& v) {
    v("middle", middle);
    v("width", width);
}
void WheelPart::Visit(Fields& v) {
    v("middle", middle);
    v("radius", radius);
    v("width", width);
    v("legTop", legTop);
    v("legAside", legAside);
    v("door", door);
    v("mirror", bMirror);
}

// Parts start unpainted and keep their own color; the gear door is the one that switches the paint
// on again.
static HullPart MakePart(const char* i_Name, const char* i_Group, const Color& i_Color, float x) {
    HullPart part;
    part.name = i_Name;
    part.group = i_Group;
    part.color = i_Color;
    part.x = x;
    part.bPainted = false;
    return part;
}

void SeatPart::AddTo(std::vector<HullPart>& o_Hulls) const {
    HullPart cap = MakePart("Head", "Pilots", {0.29f, 0.22f, 0.15f}, head.x),
             body = MakePart("Body", "Pilots", {0.36f, 0.35f, 0.24f}, head.x);
    for (const auto& [ahead, width, height] :
         {Vector3(0.125f, 0.06f, 0.08f), Vector3(0.1f, 0.17f, 0.2f), Vector3(0, 0.22f, 0.27f),
          Vector3(-0.1f, 0.17f, 0.2f), Vector3(-0.125f, 0.06f, 0.08f)})
        cap.sections.push_back({head.z + ahead, width, height, head.y});
    // The body's middle lies this far below the head's. Its top is then 0.36 - 0.23 = 0.13 below,
    // and the head reaches down 0.135, so no gap shows between them.
    constexpr float c_Below = 0.36f;
    for (const auto& [ahead, width, height] : {Vector3(0.14f, 0.26f, 0.3f), Vector3(0.08f, 0.46f, 0.46f),
                                               Vector3(-0.08f, 0.46f, 0.46f), Vector3(-0.14f, 0.3f, 0.34f)})
        body.sections.push_back({head.z + ahead, width, height, head.y - c_Below});
    o_Hulls.push_back(cap);
    o_Hulls.push_back(body);
}

void PanelPart::AddTo(std::vector<HullPart>& o_Hulls, std::vector<GaugePart>& o_Gauges) const {
    // A width of 0 stands for an aircraft without a panel.
    if (width <= 0) return;
    HullPart panel = MakePart("Panel", "Cockpit", {0.14f, 0.16f, 0.16f}, middle.x),
             cover = MakePart("Coaming", "Cockpit", {0.11f, 0.11f, 0.11f}, middle.x),
             sight = MakePart("Sight", "Cockpit", {0.07f, 0.07f, 0.08f}, middle.x);
    const float y = middle.y, z = middle.z;
    panel.sections = {{z, width, 0.4f, y, 5}, {z + 0.05f, width, 0.4f, y, 5}};
    cover.sections = {{z - 0.07f, width, 0.02f, y + 0.21f, 3},
                      {z - 0.055f, width + 0.03f, 0.05f, y + 0.21f, 3},
                      {z + 0.05f, width + 0.03f, 0.05f, y + 0.21f, 3},
                      {z + 0.3f, width - 0.08f, 0.04f, y + 0.17f, 3}};
    sight.sections = {{z - 0.04f, 0.055f, 0.06f, y + 0.25f, 4}, {z + 0.06f, 0.055f, 0.06f, y + 0.25f, 4}};
    for (const HullPart& part : {panel, cover, sight}) o_Hulls.push_back(part);

    // The walls of a narrow cockpit reach over the ends of its panel: there the instruments are smaller and closer.
    constexpr float c_Roomy = 0.56f;
    // The scale is 1 from a width of 0.56 on, 0.8 at 0.48, and stays at 0.6 from 0.4 downward.
    const float part = std::clamp(1 - (c_Roomy - width) * 2.5f, 0.6f, 1.f);
    const float large = 0.048f * part, small = 0.034f * part;
    constexpr int c_Faces[2][5] = {{1, 1, 2, 0, 1}, {1, 0, 0, 1, 1}}; // from the left
    for (int row = 0; row < 2; ++row)
        for (int i = 0; i < 5; ++i) {
            const bool bSmall = i == 0 || i == 4;
            // The upper row keeps its height, and the lower one moves closer to it as the scale
            // shrinks. The dials lie 4 millimetres behind the panel's rear face, toward the pilot,
            // or the panel would cover them.
            const Vector3 place(float(i - 2) * (bSmall ? 0.1075f : 0.11f) * part, 0.115f - 0.11f * part * float(row),
                                -0.004f);
            o_Gauges.push_back({middle + place, bSmall ? small : large, c_Faces[row][i]});
        }
}

void WheelPart::AddTo(std::vector<HullPart>& o_Hulls) const {
    HullPart tyre = MakePart("Wheel", "Gear", {0.09f, 0.09f, 0.09f}, middle.x),
             leg = MakePart("Leg", "Gear", {0.54f, 0.56f, 0.53f}, middle.x + legAside);
    HullPart rim = MakePart("Rim", "Gear", {0.5f, 0.52f, 0.52f}, middle.x);
    tyre.bMirror = leg.bMirror = rim.bMirror = bMirror;
    // How far ahead, how high and how wide, in parts of the wheel: a circle with round shoulders.
    constexpr float c_Round[][3] = {
        {0.966f, 0.16f, 0.5f}, {0.877f, 0.45f, 0.5f}, {0.683f, 0.72f, 1}, {0.34f, 0.938f, 1}};
    // Adds a slice ahead of the axle for side 1 and its mirror image behind it for -1. With a
    // radius of 0.4 the outermost slice is 0.386 from the axle and 0.128 high.
    auto add = [&](const float(&i_At)[3], float i_Side) {
        tyre.sections.push_back(
            {middle.z + i_At[0] * radius * i_Side, width * i_At[2], radius * 2 * i_At[1], middle.y});
    };
    for (const auto& at : c_Round) add(at, 1);
    tyre.sections.push_back({middle.z, width, radius * 2, middle.y});
    // Backwards, so that the slices run on from the middle to the rear: nine in one order from
    // front to back.
    for (int i = 3; i >= 0; --i) add(c_Round[i], -1);
    o_Hulls.push_back(tyre);
    constexpr float c_Rim = 0.52f, c_Flat = 7; // of the tyre's radius; hardly rounded
    // The rim is a little wider than the tyre, or it would vanish inside it. Its heights follow a
    // circle: at 0.7 of the radius the root gives 0.71.
    for (float ahead : {0.95f, 0.7f, 0.3f, -0.3f, -0.7f, -0.95f})
        rim.sections.push_back({middle.z + ahead * radius * c_Rim, width * 1.04f,
                                2 * radius * c_Rim * std::sqrt(1 - ahead * ahead), middle.y, c_Flat});
    o_Hulls.push_back(rim);
    // A leg that does not rise above the axle is none, and without a leg there is no door either.
    if (legTop <= middle.y) return;
    // The leg begins 5 centimetres below the axle, so that it overlaps the wheel. A width of 0.15
    // gives a thickness of 0.09.
    const float thick = std::clamp(width * 0.6f, 0.05f, 0.13f), low = middle.y - 0.05f, height = legTop - low;
    for (float ahead : {0.6f, 0.4f, -0.4f, -0.6f}) {
        const bool bEdge = std::fabs(ahead) > 0.5f;
        leg.sections.push_back(
            {middle.z + thick * ahead, bEdge ? thick / 2 : thick, bEdge ? height * 0.96f : height, low + height / 2});
    }
    o_Hulls.push_back(leg);
    if (door <= 0) return;
    // Stands 5 centimetres outside the tyre's flank and takes the aircraft's paint instead of a
    // color of its own.
    HullPart cover = MakePart("GearDoor", "Gear", {}, middle.x + width / 2 + 0.05f);
    cover.bMirror = bMirror;
    cover.bPainted = true;
    const float bottom = middle.y + radius * 0.2f, tall = legTop - bottom;
    for (float ahead : {0.5f, -0.5f})
        cover.sections.push_back({middle.z + door * ahead, 0.03f, tall, bottom + tall / 2, 8});
    o_Hulls.push_back(cover);
}

Stance StanceOn(const std::vector<WheelPart>& i_Wheels, const Stance& i_Without) {
    const WheelPart *pair = nullptr, *single = nullptr;
    // A mirrored wheel stands for the main pair, any other for the nose or tail wheel. Of several
    // of a kind the last one counts.
    for (const WheelPart& wheel : i_Wheels) (wheel.bMirror ? pair : single) = &wheel;
    // One kind alone does not settle the pitch, so the caller's stance is returned.
    if (!pair || !single) return i_Without;
    // The nose goes up until both touch the ground: up * cos + ahead * sin = lower.
    float up = pair->middle.y - single->middle.y, ahead = pair->middle.z - single->middle.z,
          lower = pair->radius - single->radius;
    // Changing all three signs leaves the equation as it is, but makes the distance positive, as
    // for a tail wheel.
    if (ahead < 0) { // a wheel under the nose
        up = -up;
        ahead = -ahead;
        lower = -lower;
    }
    // With a pair at y -1.5, z 1, radius 0.4 and a tail wheel at y -0.5, z -5, radius 0.2, up is
    // -1, ahead 6 and lower 0.2: 1.9 + 9.5 gives 11.4 degrees. The clamp keeps asin in its range
    // when no pitch brings both wheels down.
    const float turn = std::asin(std::clamp(lower / std::hypot(up, ahead), -1.f, 1.f)) - std::atan2(up, ahead);
    // The height of the aircraft's origin at which the pair just touches the ground: 1.67 in that
    // example, and the tail wheel gives the same.
    return {pair->radius - pair->middle.y * std::cos(turn) - pair->middle.z * std::sin(turn), turn * c_RadToDeg};
}

} // namespace game
