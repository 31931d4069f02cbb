/*
 * Turns the sections of a hull part into a lofted skin and, for glass, also into the ribs and bars
 * that frame it, which go into a mesh of their own. The builder refines the sections once, makes a
 * ring of each and sinks the rings that lie under a canopy, which hollows out the cockpit. Hull
 * and glass depend on each other: the hull asks how deep a point lies under the glass, the glass
 * how deep it lies in the hull. Sections must run from front to back, with z falling.
 */
#include "game/visuals/hull_mesh.h"

#include "engine/render/mesh.h"
#include "engine/render/shape_builder.h"
#include "game/visuals/aircraft_shape.h"

#include <algorithm>

namespace game {
namespace {

HullSection SectionAt(const std::vector<HullSection>& i_Sections, float z) {
    for (size_t i = 0; i + 1 < i_Sections.size(); ++i) {
        const HullSection &a = i_Sections[i], &b = i_Sections[i + 1];
        // The product is positive when z lies on the same side of both sections, whichever comes
        // first. Between 4 and 0, z = 2 gives t = 0.5. Two sections at the same z would divide by
        // zero, so the first of them is taken.
        if ((z - a.z) * (z - b.z) > 0) continue;
        float t = a.z != b.z ? (z - a.z) / (b.z - a.z) : 0;
        return {z, Lerp(a.width, b.width, t), Lerp(a.height, b.height, t), Lerp(a.y, b.y, t),
                Lerp(a.round, b.round, t)};
    }
    // A z beyond either end gets the last section, even in front of the nose. Callers that must
    // tell the difference ask Covers as well.
    return i_Sections.empty() ? HullSection() : i_Sections.back();
}
// How deep a place lies inside a section: 0 on its skin, 1 on its axis.
float Inside(const HullSection& s, float x, float y) {
    // Negative outside. With round 2 and a section 2 wide and 2 high, 0.5 beside the axis gives
    // 0.5, and 2 beside it gives -1. The lower bound of 0.01 keeps a pointed end from dividing by
    // zero.
    return 1 - std::pow(std::pow(std::fabs(x) * 2 / std::max(s.width, 0.01f), s.round) +
                            std::pow(std::fabs(y - s.y) * 2 / std::max(s.height, 0.01f), s.round),
                        1 / s.round);
}
bool Covers(const HullPart& i_Part, float z) {
    // The test for emptiness has to come first, since front and back need an element.
    return !i_Part.sections.empty() && z <= i_Part.sections.front().z && z >= i_Part.sections.back().z;
}
float Room(const HullSection& i_Glass) { // for a head: 0 where the glass is low, at its ends
    // A height of 0.2 gives 0, 0.35 gives a half, and from 0.5 on it is 1.
    return Clamp01((i_Glass.height - 0.2f) / 0.3f);
}
Vector3 OnGlass(const HullSection& s, float i_Degrees) {
    // 0 degrees is the side towards +x, 90 the top. The power is taken of the absolute value and
    // the sign put back afterwards, because a negative base with a broken exponent gives no
    // number.
    const float c = std::cos(i_Degrees * c_DegToRad), n = std::sin(i_Degrees * c_DegToRad);
    return {std::copysign(std::pow(std::fabs(c), 2 / s.round), c) * s.width / 2,
            s.y + std::copysign(std::pow(std::fabs(n), 2 / s.round), n) * s.height / 2, s.z};
}

// Half sunk into the front of an engine, with the fins that cool them.
void AddCylinders(Mesh& io_Mesh, int i_Count, const Vector3& i_Middle, float i_Radius) {
    constexpr int c_Fins = 7, c_Points = 8;
    constexpr float c_Inner = 0.42f, c_Outer = 0.98f, c_Width = 0.2f; // parts of the radius
    LoftSettings settings;
    settings.color = SolidColor({0.27f, 0.27f, 0.26f});
    for (int i = 0; i < i_Count; ++i) {
        // Spreads the cylinders evenly around the engine's axis: nine of them stand 40 degrees
        // apart.
        const Quaternion turn = Quaternion::AngleAxis(360.f * float(i) / float(i_Count), Vector3::Forward());
        std::vector<Ring> rings;
        for (int fin = 0; fin < c_Fins; ++fin) {
            // Wide and narrow rings alternate from the inside out, and that makes the fins.
            // Dividing by one less than the count lets the last ring reach the outer end exactly;
            // the fourth lies at 0.7 of the radius.
            const float out = Lerp(c_Inner, c_Outer, float(fin) / (c_Fins - 1)), wide = fin % 2 ? 0.72f : 1;
            Ring ring;
            for (int k = 0; k < c_Points; ++k) {
                const float angle = 2 * c_Pi * float(k) / c_Points;
                ring.points.push_back(
                    i_Middle +
                    turn * Vector3(std::cos(angle) * wide * c_Width, out, std::sin(angle) * wide * 0.1f) * i_Radius);
            }
            rings.push_back(ring);
        }
        Loft(io_Mesh, rings, settings);
    }
}

class HullBuilder {
public:
    HullBuilder(const AircraftShape& i_Shape, const HullPart& i_Part);
    void Add(Mesh& io_Mesh, Mesh& io_Frames) const;

private:
    std::vector<Ring> MakeRings(const Vector3& i_Shift, float i_Side) const;
    Color32 CockpitOrSkin(const Vector3& p) const;
    float DepthUnderGlass(const Vector3& p) const;
    float DepthInHull(const Vector3& p) const;
    float Sill(const HullSection& i_Glass) const;
    void AddRib(float z, Mesh& io_Frames) const;
    void AddBars(float i_Width, float i_End, const std::function<float(const HullSection&)>& i_Angle,
                 Mesh& io_Frames) const;
    LoftSettings m_Frame;

    // Only references are kept, and the canopies point into the shape's own list, so the shape
    // must outlive the builder and its hulls must not change meanwhile.
    const AircraftShape& m_Shape;
    const HullPart& m_Part;
    std::vector<HullSection> m_Sections;
    std::vector<const HullPart*> m_Canopies; // above this hull, which is hollow there
    int m_Points;                            // around it
};

HullBuilder::HullBuilder(const AircraftShape& i_Shape, const HullPart& i_Part) : m_Shape(i_Shape), m_Part(i_Part) {
    constexpr float c_Thin = 0.35f; // m
    constexpr size_t c_Many = 8;    // sections: a fuselage
    float widest = 0;
    for (const HullSection& s : i_Part.sections) widest = std::max({widest, s.width, s.height});
    // Thin parts keep few points around them, while a hull with more than eight sections counts as
    // a fuselage and gets the finest skin.
    const bool bThin = widest<c_Thin, bFine = i_Part.sections.size()> c_Many;
    m_Sections = Refine(i_Part.sections, bThin ? 1 : bFine ? 6 : 4);
    m_Points = bThin ? 10 : i_Part.bGlass ? 28 : bFine ? 44 : 20;
    // Only a painted hull on the centre line is hollowed. Parts off to the side never look for a
    // canopy.
    if (i_Part.bPainted && !i_Part.bGlass && i_Part.x == 0)
        for (const HullPart& hull : m_Shape.hulls)
            if (hull.bGlass) m_Canopies.push_back(&hull);
    m_Frame.bCapFirst = m_Frame.bCapLast = false;
    m_Frame.color = SolidColor(m_Shape.paint.upperB);
}

float HullBuilder::DepthUnderGlass(const Vector3& p) const { // at its ends the hull stays whole
    float depth = 0;
    for (const HullPart* canopy : m_Canopies)
        if (const HullSection glass = SectionAt(canopy->sections, p.z); Covers(*canopy, p.z))
            depth = std::max(depth, Inside(glass, p.x, p.y) * Room(glass));
    return depth;
}
float HullBuilder::DepthInHull(const Vector3& p) const {
    float depth = 0;
    for (const HullPart& hull : m_Shape.hulls)
        if (!hull.bGlass && hull.bPainted && Covers(hull, p.z)) {
            // For a mirrored part the left side is folded onto the right, so one test serves both:
            // with the part at x = 3, a point at -3.2 lies 0.2 from its axis.
            const float x = hull.bMirror ? std::fabs(p.x) - hull.x : p.x - hull.x;
            depth = std::max(depth, Inside(SectionAt(hull.sections, p.z), x, p.y));
        }
    return depth;
}
Color32 HullBuilder::CockpitOrSkin(const Vector3& p) const {
    constexpr float c_Hollow = 0.02f; // deeper than this under its own skin
    const Color32 cockpit = SolidColor({0.22f, 0.27f, 0.21f});
    // Rings that were sunk now lie below the original section, and that is how the hollow is
    // recognised. Points still on the skin count as cockpit only in the upper half, under roomy
    // glass and away from its edges.
    const bool bHollow = Inside(SectionAt(m_Sections, p.z), p.x, p.y) > c_Hollow;
    for (const HullPart* canopy : m_Canopies)
        if (const HullSection glass = SectionAt(canopy->sections, p.z); Covers(*canopy, p.z))
            if (bHollow || (p.y > 0 && Room(glass) > 0.5f && std::fabs(p.x) < glass.width * 0.47f)) return cockpit;
    // Red, green and blue are the same as for the cockpit, so along the border only the alpha can
    // change and no other colour blends in.
    return {cockpit.r, cockpit.g, cockpit.b, 255}; // painted, and dark up to the border
}

std::vector<Ring> HullBuilder::MakeRings(const Vector3& i_Shift, float i_Side) const {
    constexpr float c_Deepest = 0.55f; // m
    std::vector<Ring> rings;
    for (const HullSection& s : m_Sections) {
        // The shift is added before mirroring, so repeated copies move away from the centre on
        // both sides.
        const Vector3 middle((m_Part.x + i_Shift.x) * i_Side, s.y + i_Shift.y, s.z + i_Shift.z);
        rings.push_back(SuperEllipse(middle, s.width, s.height, s.round, m_Points));
        if (m_Canopies.empty()) continue;
        // The floor falls by 2.2 times the depth and is flat from a depth of 0.25 on, where 0.55
        // is reached; a depth of 0.1 sinks 0.22. Points are moved but never removed, so
        // neighbouring rings still match.
        for (Vector3& p : rings.back().points)
            if (const float depth = DepthUnderGlass(p); depth > 0) p.y -= std::min(c_Deepest, depth * 2.2f);
    }
    return rings;
}

float HullBuilder::Sill(const HullSection& i_Glass) const { // the angle at which the glass leaves the hull
    // Climbs the side of the glass in steps of 1.5 degrees until a point is out of the hull, so
    // the answer may lie up to one step above the true border. Glass that is buried all the way
    // ends at 88, just short of the top.
    float angle = -80;
    while (angle < 88 && DepthInHull(OnGlass(i_Glass, angle)) > 0) angle += 1.5f;
    return angle;
}
void HullBuilder::AddRib(float z, Mesh& io_Frames) const { // from sill to sill
    constexpr int c_Steps = 18;
    const HullSection s = SectionAt(m_Sections, z);
    const float from = Sill(s);
    std::vector<Ring> rib;
    for (int i = 0; i <= c_Steps; ++i) {
        // The far end mirrors the near one: a sill at 10 degrees gives an arc from 10 to 170, with
        // its middle step at 90. The corners below make a bar 0.026 thick and 0.044 long along the
        // hull.
        const Vector3 p = OnGlass(s, Lerp(from, 180 - from, float(i) / c_Steps)),
                      out = (p - Vector3(0, s.y, z)).normalized() * 0.013f, along(0, 0, 0.022f);
        rib.push_back({{p + out + along, p + out - along, p - out - along, p - out + along}});
    }
    Loft(io_Frames, rib, m_Frame);
}
void HullBuilder::AddBars(float i_Width, float i_End, const std::function<float(const HullSection&)>& i_Angle,
                          Mesh& io_Frames) const { // along the glass, on both sides
    for (const float side : {1.f, -1.f}) {
        std::vector<Ring> tube;
        // Stops at the first section behind the end, which works only because z falls along the
        // list.
        for (size_t i = 0; i < m_Sections.size() && m_Sections[i].z >= i_End; ++i) {
            // The angle is asked for anew at each section: a rail answers with the same one
            // throughout, while the sill rises and falls with the hull.
            Vector3 p = OnGlass(m_Sections[i], i_Angle(m_Sections[i]));
            p.x *= side;
            tube.push_back(SuperEllipse(p, i_Width, i_Width, 2, 6));
        }
        Loft(io_Frames, tube, m_Frame);
    }
}

void HullBuilder::Add(Mesh& io_Mesh, Mesh& io_Frames) const {
    // A repeat of 0 still gives one copy.
    for (int copy = 0; copy < std::max(1, m_Part.repeat); ++copy)
        for (const float side : {1.f, -1.f}) {
            if (side < 0 && !m_Part.bMirror) break;
            const Vector3 shift = m_Part.step * float(copy);
            const HullSection& front = m_Sections.front();
            LoftSettings settings;
            settings.color = m_Part.bPainted && !m_Part.bGlass ? c_Painted : SolidColor(m_Part.color);
            if (m_Part.bGlass)
                settings.paint = [this](const Vector3& p, const Vector3&) {
                    // Glass is made invisible by its alpha where it lies inside the hull or behind
                    // the point from which the canopy is open.
                    return Color32(255, 255, 255, DepthInHull(p) > 0 || p.z < m_Part.openBehind ? 0 : 255);
                };
            else if (m_Part.bMouth)
                settings.paint = [from = front.z + shift.z - 0.005f, skin = settings.color](const Vector3& p,
                                                                                            const Vector3& n) {
                    // Darkens only the flat front face: the normal must point almost straight
                    // ahead and the point lie within 5 mm of the front, which moves along with the
                    // copy.
                    return n.z > 0.98f && p.z > from ? SolidColor({0.07f, 0.07f, 0.08f}) : skin;
                };
            else if (!m_Canopies.empty())
                settings.paint = [this](const Vector3& p, const Vector3&) { return CockpitOrSkin(p); };
            Loft(io_Mesh, MakeRings(shift, side), settings);
            if (m_Part.cylinders > 0)
                AddCylinders(io_Mesh, m_Part.cylinders, {m_Part.x * side, front.y, front.z}, front.width / 2);
        }
    // Frames belong to glass alone and are added once, outside the loop over copies and sides.
    if (!m_Part.bGlass) return;
    for (const float z : m_Part.frames) AddRib(z, io_Frames);
    for (const float angle : m_Part.rails)
        AddBars(
            0.026f, std::max(m_Part.openBehind, m_Part.railsTo), [=](const HullSection&) { return angle; }, io_Frames);
    // The bar along the sill follows the border between glass and hull. Its end of -99 lies far
    // behind, so it runs the whole length.
    AddBars(
        0.07f, -99, [this](const HullSection& s) { return Sill(s); }, io_Frames);
}

} // namespace

void AddHull(const AircraftShape& i_Shape, const HullPart& i_Part, Mesh& io_Mesh, Mesh& io_Frames) {
    // The builder takes the front section without asking, so a part without any must be turned
    // away here.
    if (!i_Part.sections.empty()) HullBuilder(i_Shape, i_Part).Add(io_Mesh, io_Frames);
}

} // namespace game
