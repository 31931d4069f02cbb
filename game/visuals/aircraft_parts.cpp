/*
 * Builds the meshes of an aircraft from its description, as a flat list of named parts in which
 * one part may name another as its parent. A wing goes from stations along its span to slices,
 * from slices to profile rings, and these are lofted into the body or into a moving surface of its
 * own. The order in PartBuilder::Build matters: hulls, dials, wings and propellers come first,
 * then their meshes are finished, then the far model is gathered from them, and the sockets, which
 * have no mesh, come last.
 */
#include "game/visuals/aircraft_parts.h"

#include "engine/render/mesh.h"
#include "engine/render/shape_builder.h"
#include "game/visuals/aircraft_shape.h"
#include "game/visuals/hull_mesh.h"

#include <algorithm>

namespace game {
namespace {

// A rudder's own up is the airframe's aside; the aircraft shader turns it back by this colour.
const Color32 c_PaintedUpright(255, 255, 0, 255);

// The wing's cross-section at one place of the span. The lead is its foremost point, from which
// the chord runs towards -z, and the thickness is a fraction of the chord, not metres.
struct WingSlice {
    Vector3 lead;
    float chord, thickness;
};

// Here s runs from 0 at the root to 1 at the tip. The steps build on each other: the plain taper,
// the crank, the rounded end, the ellipse, then the fillet at the root. The span of a lying wing
// counts both halves, that of a vertical one is its whole height.
WingSlice SliceAt(const WingPart& w, float s, int i_Side) {
    float half = w.bVertical ? w.span : w.span / 2;
    float chord = Lerp(w.rootChord, w.tipChord, s), back = w.sweep * s;
    // With a crank the taper has two straight pieces that meet at crankChord. For a crank at 0.4,
    // s = 0.7 gives t = 0.3 / 0.6 = 0.5, halfway between crankChord and tipChord.
    if (w.crankChord > 0) {
        const bool bInner = s < w.crank;
        const float t = bInner ? s / w.crank : (s - w.crank) / (1 - w.crank);
        chord = bInner ? Lerp(w.rootChord, w.crankChord, t) : Lerp(w.crankChord, w.tipChord, t);
        back = bInner ? w.crankSweep * t : Lerp(w.crankSweep, w.sweep, t);
    }
    if (float tip = 1 - w.tipRound; s > tip && w.tipRound > 0) { // a rounded end
        // With tipRound 0.2, s = 0.9 gives t = 0.5 and round = 0.87, so the chord loses 13% and
        // the lead moves back by 0.42 of that loss. The limit of 0.985 leaves about 17% of the
        // chord at the very tip, so the last ring does not shrink to a point.
        float t = std::min((s - tip) / w.tipRound, 0.985f), round = std::sqrt(1 - t * t);
        back += chord * (1 - round) * 0.42f;
        chord *= round;
    }
    if (w.ellipse > 0) { // straight along a line at a third of the chord
        // At ellipse 1 this replaces the chord and sweep found above, and values between blend the
        // two. The lower limit keeps 2% of the root chord at the tip.
        float round = w.rootChord * std::sqrt(std::max(0.0004f, 1 - s * s * 0.9998f));
        back = Lerp(back, w.sweep * s + (w.rootChord - round) * 0.34f, w.ellipse);
        chord = Lerp(chord, round, w.ellipse);
    }
    // The way out is split at the crank so that each piece climbs at its own dihedral: with half =
    // 5 and crank = 0.4, a point 3 m out has 2 m of the inner angle and 1 m of the outer. This
    // holds even where crankChord is 0.
    float out = half * s, inner = std::min(out, half * w.crank);
    float up = inner * std::tan(w.innerDihedral * c_DegToRad) + (out - inner) * std::tan(w.dihedral * c_DegToRad);
    Vector3 way = w.bVertical ? Vector3(0, out, 0) : Vector3(out * float(i_Side), up, 0);
    float thickness = Lerp(w.thickness, w.tipThickness, s);
    // The fillet grows from nothing at the root to its full strength 0.5 m out and is gone at 1.2
    // m. Its strength is squared below, so at 0.85 m, where near is 0.5, a fillet of 1 thickens
    // the profile by 8% instead of 32%.
    if (float near = out < 0.5f ? out / 0.5f : 1 - (out - 0.5f) / 0.7f;
        w.fillet > 0 && near > 0) { // flows into the hull's side
        near *= near * w.fillet;
        thickness *= 1 + near * 0.32f;
        chord *= 1 + near * 0.13f;
        way.z += near * 0.1f;
    }
    // Only a mirrored wing has its root moved to the other side; otherwise both halves start from
    // the same root.
    const Vector3 root(w.bMirror ? w.root.x * float(i_Side) : w.root.x, w.root.y, w.root.z);
    return {root + way - Vector3(0, 0, back), chord, thickness};
}

// A ring around the profile between two parts of the chord.
Ring ProfileRing(const WingPart& w, const WingSlice& i_Slice, float i_From, float i_To) {
    Ring ring;
    constexpr int c_Points = 11;
    float tilt = w.incidence * c_DegToRad;
    auto add = [&](float x, float side) {
        float y = ProfileThickness(x) * i_Slice.thickness * i_Slice.chord * side;
        // The factors 1.25 and 0.75 add up to 2, so the whole thickness stays as given while the
        // profile is arched.
        if (!w.bVertical && side > 0) y *= 1.25f; // more curved above
        if (!w.bVertical && side < 0) y *= 0.75f;
        float z = -x * i_Slice.chord;
        // As z is negative behind the lead, a positive incidence lowers the trailing edge and
        // leaves the leading edge in place. A vertical wing has its thickness along x and ignores
        // incidence.
        ring.points.push_back(i_Slice.lead + (w.bVertical ? Vector3(y, 0, z) : Vector3(0, y + z * std::sin(tilt), z)));
    };
    // The upper side runs from i_To forward to i_From, and the lower one back again, starting at 1
    // because the front point is already there. The cosine crowds the points at both ends, and
    // each ring has 21 of them, so any two can be lofted together.
    for (int i = 0; i < c_Points; ++i)
        add(i_From + (i_To - i_From) * (0.5f + 0.5f * std::cos(c_Pi * float(i) / (c_Points - 1))), 1);
    for (int i = 1; i < c_Points; ++i)
        add(i_From + (i_To - i_From) * (0.5f - 0.5f * std::cos(c_Pi * float(i) / (c_Points - 1))), -1);
    return ring;
}

// Gives the places along the span where rings are needed, in rising order: every eighth of it, and
// every 24th within the rounded end. From 0 to 1 with a rounding of 0.2 these are 0 to 0.75 in
// eighths, then 0.833, 0.875, 0.917, 0.958, 0.965, 0.985, 0.995 and 1. The margins of 0.01 avoid
// slivers beside the ends.
std::vector<float> Stations(float i_From, float i_To, float i_TipRound, float i_Crank) {
    std::vector<float> stations{i_From};
    for (int i = 1; i < 24; ++i)
        if (float s = float(i) / 24; s > i_From + 0.01f && s < i_To - 0.01f && (s > 1 - i_TipRound || i % 3 == 0))
            stations.push_back(s);
    // A ring exactly at the crank keeps its corner sharp; a crank of 0 means none and fails this
    // test.
    if (i_Crank > i_From + 0.01f && i_Crank < i_To - 0.01f)
        stations.insert(std::lower_bound(stations.begin(), stations.end(), i_Crank), i_Crank);
    if (i_To > 0.999f)
        for (float s : {0.965f, 0.985f, 0.995f})
            if (s > stations.back()) stations.push_back(s);
    stations.push_back(i_To);
    return stations;
}

// Lives for one call of Build and writes into the caller's list. It keeps only references, so the
// shape and the list must outlive it.
class PartBuilder {
public:
    PartBuilder(const AircraftShape& i_Shape, std::vector<AircraftPart>& o_Parts)
        : m_Shape(i_Shape), m_Parts(o_Parts) {}
    void Build();

private:
    void BuildWing(const WingPart& i_Wing, int i_Side, Mesh& io_Body);
    void BuildSurface(const WingPart& i_Wing, const FlightSurface& i_Surface, int i_Side,
                      const LoftSettings& i_Settings);
    void BuildPropeller(const PropellerPart& i_Propeller, int i_Index);
    void BuildGauges();
    void BuildFar();
    const AircraftShape& m_Shape;
    std::vector<AircraftPart>& m_Parts;
};
// Cuts the wing along its span at the edges of its moving surfaces. With one surface from 0.5 to
// 0.9 hinged at 0.75, the body gets the full profile up to 0.5, its front 75% up to 0.9, and the
// full profile again to the tip. Sorting a copy lets one pass do this, provided the surfaces do
// not overlap.
void PartBuilder::BuildWing(const WingPart& i_Wing, int i_Side, Mesh& io_Body) {
    std::vector<FlightSurface> surfaces = i_Wing.surfaces;
    std::sort(surfaces.begin(), surfaces.end(), [](const auto& a, const auto& b) { return a.from < b.from; });
    LoftSettings settings;
    settings.crease = 60;
    const float crank = i_Wing.crankChord > 0 ? i_Wing.crank : 0;
    auto panel = [&](float from, float to, float chordTo) {
        // Nothing is left to loft where two surfaces meet or one begins at the root.
        if (to - from < 0.002f) return;
        std::vector<Ring> rings;
        // An elliptic outline curves far inwards, so its whole outer half gets the dense stations.
        for (float s : Stations(from, to, i_Wing.ellipse > 0 ? 0.5f : i_Wing.tipRound, crank))
            rings.push_back(ProfileRing(i_Wing, SliceAt(i_Wing, s, i_Side), 0, chordTo));
        Loft(io_Body, rings, settings);
    };
    float at = 0;
    for (const FlightSurface& surface : surfaces) {
        panel(at, surface.from, 1);
        panel(surface.from, surface.to, surface.hinge);
        at = surface.to;
        BuildSurface(i_Wing, surface, i_Side, settings);
    }
    panel(at, 1, 1);
}

// A part of a wing that moves, in the frame of its hinge: x along it.
void PartBuilder::BuildSurface(const WingPart& i_Wing, const FlightSurface& i_Surface, int i_Side,
                               const LoftSettings& i_Settings) {
    auto hingeAt = [&](float i_Station) {
        const WingSlice slice = SliceAt(i_Wing, i_Station, i_Side);
        return slice.lead - Vector3(0, 0, slice.chord * i_Surface.hinge);
    };
    const Vector3 inner = hingeAt(i_Surface.from), outer = hingeAt(i_Surface.to), place = (inner + outer) / 2;
    const bool bToTheLeft = i_Side < 0 && !i_Wing.bVertical;
    // On the left the direction is reversed, so that x points to the right on both sides and the
    // same turn about x moves both surfaces the same way.
    const Vector3 along = (bToTheLeft ? inner - outer : outer - inner).normalized();
    const Vector3 up = i_Wing.bVertical ? Vector3::Right() : Cross(Vector3::Forward(), along).normalized();
    const Quaternion turn = Quaternion::LookRotation(Cross(along, up).normalized(), up);

    // These are parts of the span and of the chord, not metres: on a wing half of 5 m the gap is 2
    // cm at each end.
    constexpr float c_Gap = 0.004f, c_Slit = 0.008f; // to its neighbours, and to the wing before it
    const float crank = i_Wing.crankChord > 0 ? i_Wing.crank : 0;
    std::vector<Ring> rings;
    for (const float station : Stations(i_Surface.from + c_Gap, i_Surface.to - c_Gap, 0, crank))
        rings.push_back(ProfileRing(i_Wing, SliceAt(i_Wing, station, i_Side), i_Surface.hinge + c_Slit, 1));
    auto mesh = std::make_shared<Mesh>();
    Loft(*mesh, rings, i_Settings);
    for (Vertex& vertex : mesh->vertices) { // the paint stays with the place on the airframe
        vertex.position = turn.inverse() * (vertex.position - place);
        vertex.normal = turn.inverse() * vertex.normal;
        if (i_Wing.bVertical) vertex.color = c_PaintedUpright;
    }
    // An upright surface on the right or in the middle keeps its bare name, and only its mirrored
    // twin gets "Left".
    std::string name = i_Surface.name;
    if (i_Side < 0)
        name += "Left";
    else if (!i_Wing.bVertical)
        name += "Right";
    m_Parts.push_back({name, "", mesh, place, turn});
}

void PartBuilder::BuildPropeller(const PropellerPart& p, int i_Index) {
    auto hub = std::make_shared<Mesh>(), blades = std::make_shared<Mesh>(), disc = std::make_shared<Mesh>();
    std::vector<Ring> cone;
    for (int i = 0; i <= 12; ++i) {
        // The sine crowds the rings towards the nose, where the cone closes fastest. The factor
        // 0.9995 leaves the last ring about 0.9% of the width.
        float t = std::sin(float(i) / 12 * c_Pi / 2),
              width = p.spinnerWidth * std::pow(std::max(0.f, 1 - t * t * 0.9995f), 0.62f);
        cone.push_back(SuperEllipse({0, 0, p.spinner * t}, width, width, 2, 28));
    }
    LoftSettings settings;
    settings.color = SolidColor(p.spinnerColor);
    Loft(*hub, cone, settings);
    for (int blade = 0; blade < p.blades; ++blade) {
        Quaternion turn = Quaternion::AngleAxis(360.f * float(blade) / float(p.blades), Vector3::Forward());
        std::vector<Ring> rings, tip;
        for (int i = 0; i <= 14; ++i) {
            float t = float(i) / 14, out = Lerp(p.spinnerWidth * 0.38f, p.diameter / 2, t);
            float wide = std::sin(std::min(1.f, 0.16f + t * 0.98f) * c_Pi * 0.78f); // widest a little beyond the middle
            float chord = p.chord * (0.30f + 0.70f * wide) * std::sqrt(std::max(0.02f, 1 - std::pow(t, 7.f)));
            // The blade is steep at its root and flat at its tip, because the tip travels farther
            // in each turn; a quarter of the way out it stands at 40 degrees.
            Quaternion pitch = Quaternion::AngleAxis(Lerp(58, 22, std::sqrt(t)), Vector3::Up());
            Ring ring;
            for (int k = 0; k < 10; ++k) {
                float a = 2 * c_Pi * float(k) / 10;
                ring.points.push_back(turn * (pitch * Vector3(std::cos(a) * chord / 2, 0,
                                                              std::sin(a) * chord * Lerp(0.30f, 0.05f, std::sqrt(t))) +
                                              Vector3(0, out, p.spinner * 0.35f)));
            }
            // Ring 13 belongs to both lists, so the painted tip, the last fourteenth of the blade,
            // joins it without a gap.
            if (i <= 13) rings.push_back(ring);
            if (i >= 13) tip.push_back(ring);
        }
        settings.color = SolidColor(p.color);
        Loft(*blades, rings, settings);
        settings.color = SolidColor(p.tip);
        Loft(*blades, tip, settings);
    }
    // At speed the blades are a shimmer.
    for (int i = 0; i <= 48; ++i) {
        // The last spoke repeats the place of the first, so the indices need no wrapping. The
        // blade count travels with each vertex.
        float a = 2 * c_Pi * float(i) / 48;
        for (float r : {p.spinnerWidth / p.diameter * 0.8f, 1.f})
            disc->vertices.push_back({Vector3(std::cos(a), std::sin(a), 0) * (p.diameter / 2 * r),
                                      Vector3::Forward(),
                                      {std::cos(a) * r, std::sin(a) * r, float(p.blades)},
                                      {}});
        if (i < 48)
            for (uint32_t k : {0u, 1u, 2u, 2u, 1u, 3u}) disc->indices.push_back(uint32_t(i) * 2 + k);
    }
    std::string name = "Propeller" + std::to_string(i_Index);
    // Blades and Disc have the same names for each propeller and are told apart by their parent,
    // the hub.
    m_Parts.push_back({name, "", hub, p.hub, {}});
    m_Parts.push_back({"Blades", name, blades, {}, {}});
    m_Parts.push_back({"Disc", name, disc, {0, 0, p.spinner * 0.35f}, {}, AircraftPart::Blur, true});
}

// All faces share one mesh and carry their face number in each vertex, while each needle is a part
// of its own so that it can turn. Both name Cockpit as their parent.
void PartBuilder::BuildGauges() {
    if (m_Shape.gauges.empty()) return;
    auto faces = std::make_shared<Mesh>();
    std::vector<AircraftPart> needles;
    for (const GaugePart& gauge : m_Shape.gauges) {
        constexpr uint32_t c_Around = 24;
        uint32_t first = uint32_t(faces->vertices.size());
        faces->vertices.push_back({gauge.center, {0, 0, -1}, {0, 0, float(gauge.face)}, {}});
        for (uint32_t i = 0; i < c_Around; ++i) {
            float a = 2 * c_Pi * float(i) / c_Around;
            Vector3 out(std::sin(a), std::cos(a), 0);
            faces->vertices.push_back(
                {gauge.center + out * gauge.radius, {0, 0, -1}, {out.x, out.y, float(gauge.face)}, {}});
            // A fan around the middle; the remainder leads the last triangle back to the first
            // point of the rim.
            for (uint32_t k : {0u, (i + 1) % c_Around + 1, i + 1}) faces->indices.push_back(first + k);
        }
        if (gauge.face == GaugePart::c_Horizon) continue; // its shader turns it, and it has no needle
        auto needle = std::make_shared<Mesh>();
        for (Vector3 p :
             {Vector3(-0.05f, -0.25f), Vector3(0.05f, -0.25f), Vector3(-0.03f, 0.78f), Vector3(0.03f, 0.78f)})
            needle->vertices.push_back({p * gauge.radius, {0, 0, -1}, {}, SolidColor({0.93f, 0.92f, 0.82f})});
        needle->indices = {0, 1, 2, 2, 1, 3};
        // The number counts needles, not gauges, so it falls behind the gauge's index after a
        // horizon. The 2 mm towards the pilot keep the needle from lying in the plane of the face.
        needles.push_back(
            {"Needle" + std::to_string(needles.size()), "Cockpit", needle, gauge.center - Vector3(0, 0, 0.002f), {}});
    }
    m_Parts.push_back({"Dials", "Cockpit", faces, {}, {}, AircraftPart::Dial});
    m_Parts.insert(m_Parts.end(), needles.begin(), needles.end());
}

// What is seen of an aircraft from afar, in one piece: nothing moves there that anybody could see.
void PartBuilder::BuildFar() {
    auto far = std::make_shared<Mesh>();
    const Color32 c_GlassFromAfar = SolidColor({0.25f, 0.31f, 0.36f});
    for (const AircraftPart& part : m_Parts) {
        const bool bGlass = part.surface == AircraftPart::Glass;
        if (part.bHidden || (part.surface != AircraftPart::Paint && !bGlass) || part.name == "Pilots") continue;
        // Only parts without a parent have a place in the airframe's own frame, so blades, needles
        // and dials are left out.
        if (part.parent.empty()) {
            size_t first = far->vertices.size();
            far->Append(*part.mesh, Matrix4::TRS(part.place, part.turn, Vector3::One()));
            // The transform has already put rudders upright again, so their special colour must
            // go, or the shader would turn them a second time.
            for (size_t i = first; i < far->vertices.size(); ++i)
                if (Color32& color = far->vertices[i].color; bGlass)
                    color = c_GlassFromAfar;
                else if (color == c_PaintedUpright)
                    color = c_Painted;
        }
    }
    far->Finish();
    far->MakeCoarse(2000);
    m_Parts.push_back({.name = "Far", .mesh = far, .bFar = true});
}

void PartBuilder::Build() {
    auto body = std::make_shared<Mesh>(), glass = std::make_shared<Mesh>(), pilots = std::make_shared<Mesh>(),
         cockpit = std::make_shared<Mesh>(), gear = std::make_shared<Mesh>(), guns = std::make_shared<Mesh>();
    // Glass is asked first, so a glass hull goes to the canopy whatever its group; a group not
    // named here ends in the body.
    for (const HullPart& hull : m_Shape.hulls)
        AddHull(m_Shape, hull,
                hull.bGlass               ? *glass
                : hull.group == "Pilots"  ? *pilots
                : hull.group == "Cockpit" ? *cockpit
                : hull.group == "Gear"    ? *gear
                : hull.group == "g1"      ? *guns
                                          : *body,
                *body);
    // The list shares the mesh, so the wings below can still be added to the body after it is
    // listed.
    m_Parts.push_back({"Body", "", body, {}, {}});
    if (!glass->vertices.empty()) m_Parts.push_back({"Canopy", "", glass, {}, {}, AircraftPart::Glass});
    if (!pilots->vertices.empty()) m_Parts.push_back({"Pilots", "", pilots, {}, {}});
    if (!gear->vertices.empty()) m_Parts.push_back({"Gear", "", gear, {}, {}, AircraftPart::Paint, true});
    if (!guns->vertices.empty()) m_Parts.push_back({"Barrels_g1", "", guns, {}, {}});
    if (!cockpit->vertices.empty()) {
        m_Parts.push_back({"Cockpit", "", cockpit, {}, {}, AircraftPart::Paint, true});
        BuildGauges();
    }
    for (const WingPart& wing : m_Shape.wings)
        for (int side : {1, -1})
            if (side > 0 || !wing.bVertical || wing.bMirror) BuildWing(wing, side, *body);
    for (size_t i = 0; i < m_Shape.propellers.size(); ++i) BuildPropeller(m_Shape.propellers[i], int(i));
    // This loop and BuildFar both use each part's mesh, so they must run before the sockets, whose
    // mesh is null. The far model is added later and finishes itself.
    for (AircraftPart& part : m_Parts) {
        part.mesh->Weld();
        part.mesh->Finish();
    }
    BuildFar();
    for (const SocketPoint& socket : m_Shape.sockets)
        m_Parts.push_back({socket.name, "", nullptr, socket.position, Quaternion::Euler(socket.rotation)});
}

} // namespace

Vector3 WingPart::LeadingEdge(float i_Aside) const {
    // The distance is measured from the middle of the aircraft. With a span of 10, -2.5 gives half
    // the way out on the left, and anything beyond the tip gives the tip.
    const float part = std::min(1.f, std::fabs(i_Aside) / std::max(span / 2, 0.1f));
    return SliceAt(*this, part, i_Aside < 0 ? -1 : 1).lead;
}

std::vector<AircraftPart> BuildParts(const AircraftShape& i_Shape) {
    std::vector<AircraftPart> parts;
    PartBuilder(i_Shape, parts).Build();
    return parts;
}

} // namespace game
