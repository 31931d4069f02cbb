/*
 * Reduces an aircraft to at most sixteen strips on the ground and draws them with one flat quad.
 * Strips takes points in the aircraft's frame, tilts and lifts them as it stands, and keeps a
 * line, its size and the area reached. AddStandingShade fills it with wheels, then hulls, then
 * wings, and hands the lists to the shader. That order matters: once the strips are full, later
 * ones are dropped.
 */
#include "game/visuals/standing_shade.h"

#include "engine/objects/scene_object.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/renderer.h"
#include "game/visuals/aircraft_shape.h"

#include <algorithm>

namespace game {

namespace {

constexpr size_t c_MostStrips = 16; // as many as the shader holds

// Bodies, wings and wheels, each a line over the ground with a width; the higher it lies, the softer it is.
class Strips {
public:
    explicit Strips(const AircraftShape& i_Shape)
        : m_Turn(Quaternion::Euler(-i_Shape.standPitch, 0, 0)), m_Height(i_Shape.standHeight) {}
    void Add(const Vector3& i_From, const Vector3& i_To, float i_Width) {
        if (lines.size() == c_MostStrips) return;
        const Vector3 from = OverGround(i_From), to = OverGround(i_To);
        // The mean height of both ends, kept above zero for parts that touch the ground or lie
        // below it.
        const float height = std::max(0.05f, (from.y + to.y) / 2);
        lines.emplace_back(from.x, from.z, to.x, to.z);
        // Half the width, the height, and a strength that falls with height: 0.8 / (1 + 0.3 * 2)
        // is 0.5 at two metres.
        sizes.emplace_back(i_Width / 2, height, 0.8f / (1 + 0.3f * height), 0.f);
        // The area grows past the line by half the width and twice the height on either side, room
        // for the soft edge of high parts.
        reach.Encapsulate(Bounds(
            {(from.x + to.x) / 2, 0, (from.z + to.z) / 2},
            {std::fabs(to.x - from.x) + i_Width + 4 * height, 0, std::fabs(to.z - from.z) + i_Width + 4 * height}));
    }
    std::vector<Vector4> lines, sizes;
    Bounds reach;

private:
    Vector3 OverGround(const Vector3& i_Point) const { return m_Turn * i_Point + Vector3(0, m_Height, 0); }
    Quaternion m_Turn;
    float m_Height;
};

void AddHulls(const AircraftShape& i_Shape, Strips& o_Strips) {
    constexpr float c_Shortest = 3; // m
    for (const HullPart& hull : i_Shape.hulls) {
        // Only bodies built along z become strips; glass is left out.
        if (hull.along != HullAxis::Z || hull.sections.empty() || hull.bGlass) continue;
        const HullSection &first = hull.sections.front(), &last = hull.sections.back();
        float width = 0;
        for (const HullSection& section : hull.sections) width = std::max(width, section.width);
        const bool bWheel = hull.name == "Wheel" || hull.name == "TailWheel";
        // Short bodies would use up strips for little shade; wheels are exempt because they are
        // short by nature.
        if (!bWheel && std::fabs(last.z - first.z) < c_Shortest) continue;
        // Wheels modelled as hulls have their line lowered by 0.3 from the section's middle
        // towards the ground.
        const float low = bWheel ? 0.3f : 0.f;
        for (float side : {1.f, -1.f})
            if (side > 0 || hull.bMirror)
                o_Strips.Add({hull.x * side, first.y - low, first.z}, {hull.x * side, last.y - low, last.z}, width);
    }
}

} // namespace

void AddStandingShade(SceneObject& i_Place, const AircraftShape& i_Shape) {
    Strips strips(i_Shape);
    for (const WheelPart& wheel : i_Shape.wheels)
        for (float side : {1.f, -1.f}) {
            if (side < 0 && !wheel.bMirror) break;
            // The lowest point of the wheel. The strip is as long as the radius: with 0.4, it
            // reaches 0.2 fore and aft.
            const Vector3 foot(wheel.middle.x * side, wheel.middle.y - wheel.radius, wheel.middle.z);
            const Vector3 half(0, 0, wheel.radius / 2);
            strips.Add(foot - half, foot + half, wheel.width);
        }
    AddHulls(i_Shape, strips);
    for (const WingPart& wing : i_Shape.wings) {
        if (wing.bVertical) continue;
        // Each half of a wing is a strip from the root to 92 percent of the half span, as wide as
        // the mean chord: 2 and 1 give 1.5.
        const float half = wing.span / 2, chord = (wing.rootChord + wing.tipChord) / 2;
        for (float side : {half, -half})
            strips.Add(wing.root - Vector3(0, 0, wing.rootChord / 2),
                       wing.LeadingEdge(side * 0.92f) - Vector3(0, 0, wing.tipChord / 2), chord);
    }
    // Without strips there is no area to draw, and no object is made.
    if (strips.lines.empty()) return;

    auto mesh = std::make_shared<Mesh>();
    const Vector3 from = strips.reach.min(), to = strips.reach.max();
    for (const Vector3& corner : {from, Vector3(from.x, 0, to.z), to, Vector3(to.x, 0, from.z)})
        mesh->vertices.push_back({corner, Vector3::Up(), corner, {}});
    mesh->indices = {0, 1, 2, 0, 2, 3};
    mesh->Finish();

    auto shade = std::make_shared<engine::Material>("shade");
    shade->queue = 3000;
    shade->bTwoSided = true;
    // The count is taken before the lists are filled up to the shader's full size; afterwards it
    // would always be 16.
    shade->Set("_Count", float(strips.lines.size()));
    strips.lines.resize(c_MostStrips);
    strips.sizes.resize(c_MostStrips);
    shade->Set("_Lines", strips.lines);
    shade->Set("_Sizes", strips.sizes);

    SceneObject* made = SceneObject::Make("Shade", &i_Place);
    made->SetLayer(i_Place.layer());
    // Two centimetres up, so that it does not flicker against the ground.
    made->transform().SetLocalPosition({0, 0.02f, 0});
    auto* renderer = made->AddComponent<MeshRenderer>();
    renderer->bCastsShadow = false;
    renderer->sortingOrder = -1; // on the ground, below glass and smoke
    renderer->SetMesh(mesh);
    renderer->SetMaterial(shade);
}

} // namespace game
