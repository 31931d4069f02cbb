#include "game/visuals/aircraft_shape.h"

#include "engine/objects/fields.h"
#include "engine/render/mesh.h"
#include "engine/render/shape_builder.h"
#include "engine/render/window.h"

#include <algorithm>

namespace game {

void FlightSurface::Visit(Fields& v) {
    v("name", name);
    v("from", from);
    v("to", to);
    v("hinge", hinge);
}
void WingPart::Visit(Fields& v) {
    v("name", name);
    v("root", root);
    v("span", span);
    v("rootChord", rootChord);
    v("tipChord", tipChord);
    v("sweep", sweep);
    v("dihedral", dihedral);
    v("incidence", incidence);
    v("thickness", thickness);
    v("tipThickness", tipThickness);
    v("tipRound", tipRound);
    v("fillet", fillet);
    v("ellipse", ellipse);
    v("crank", crank);
    v("innerDihedral", innerDihedral);
    v("crankChord", crankChord);
    v("crankSweep", crankSweep);
    v("vertical", bVertical);
    v("mirror", bMirror);
    v("surfaces", surfaces);
}
void PropellerPart::Visit(Fields& v) {
    v("hub", hub);
    v("blades", blades);
    v("diameter", diameter);
    v("spinner", spinner);
    v("spinnerWidth", spinnerWidth);
    v("chord", chord);
    v("color", color);
    v("tip", tip);
    v("spinnerColor", spinnerColor);
}
void AircraftPaint::Visit(Fields& v) {
    v("upperA", upperA);
    v("upperB", upperB);
    v("lower", lower);
    v("band", band);
    v("nose", nose);
    v("dividing", dividing);
    v("bandAt", bandAt);
    v("noseAt", noseAt);
    v("paintSeed", paintSeed);
    v("insignia", insignia);
    v("shine", shine);
    v("roundelRed", roundelRed);
    v("roundelBlue", roundelBlue);
    v("roundelWhite", roundelWhite);
    v("roundelYellow", roundelYellow);
}
void PaintArea::Visit(Fields& v) {
    v("from", from);
    v("to", to);
    v("color", color);
    v("side", side);
    v("across", across);
    v("along", along);
}
void AircraftShape::Visit(Fields& v) {
    v("hulls", hulls);
    v("wings", wings);
    v("propellers", propellers);
    v("sockets", sockets);
    v("gauges", gauges);
    v("seats", seats);
    v("panel", panel);
    v("wheels", wheels);
    v("standHeight", standHeight);
    v("standPitch", standPitch);
    paint.Visit(v);
    v("areas", areas);
    v("roundels", roundels);
    v("stains", stains);
}
// The nose begins where the cowling does, and a band goes around the rear, for aircraft that have none of their own.
static void PlaceMarks(const std::vector<HullPart>& i_Hulls, AircraftPaint& o_Paint) {
    float front = -100, back = 100;
    for (const HullPart& hull : i_Hulls)
        if (hull.bPainted && !hull.bGlass && hull.along == HullAxis::Z && !hull.sections.empty()) {
            front = std::max(front, hull.sections.front().z);
            back = std::min(back, hull.sections.back().z);
        }
    if (front <= back) return;
    constexpr float c_Nose = 0.09f, c_Band = 0.68f; // parts of the length
    o_Paint.noseAt = front - c_Nose * (front - back);
    if (o_Paint.band.a <= 0) o_Paint.bandAt = front - c_Band * (front - back);
}
void AircraftSkin::Visit(Fields& v) {
    v("shape", m_Shape);
    m_Paint.Visit(v);
}
void AircraftSkin::OnLoaded() {
    if (!m_Shape) return;
    const AircraftPaint own = m_Paint, nothing;
    m_Paint = m_Shape->paint;
    PlaceMarks(m_Shape->hulls, m_Paint);
    auto lay = [&](auto AircraftPaint::*i_Field) {
        if (!(own.*i_Field == nothing.*i_Field)) m_Paint.*i_Field = own.*i_Field;
    };
    for (auto color : {&AircraftPaint::upperA, &AircraftPaint::upperB, &AircraftPaint::lower, &AircraftPaint::band,
                       &AircraftPaint::nose})
        lay(color);
    for (auto number : {&AircraftPaint::dividing, &AircraftPaint::paintSeed, &AircraftPaint::shine}) lay(number);
}

namespace {

HullSection SectionAt(const std::vector<HullSection>& i_Sections, float z) {
    for (size_t i = 0; i + 1 < i_Sections.size(); ++i) {
        const HullSection &a = i_Sections[i], &b = i_Sections[i + 1];
        if ((z - a.z) * (z - b.z) > 0) continue;
        float t = a.z != b.z ? (z - a.z) / (b.z - a.z) : 0;
        return {z, Lerp(a.width, b.width, t), Lerp(a.height, b.height, t), Lerp(a.y, b.y, t),
                Lerp(a.round, b.round, t)};
    }
    return i_Sections.empty() ? HullSection() : i_Sections.back();
}

// How deep a place lies inside a section: 0 on its skin, 1 on its axis.
float Inside(const HullSection& s, float x, float y) {
    return 1 - std::pow(std::pow(std::fabs(x) * 2 / std::max(s.width, 0.01f), s.round) +
                            std::pow(std::fabs(y - s.y) * 2 / std::max(s.height, 0.01f), s.round),
                        1 / s.round);
}
bool Covers(const HullPart& i_Part, float z) {
    return !i_Part.sections.empty() && z <= i_Part.sections.front().z && z >= i_Part.sections.back().z;
}

// A rudder's own up is the airframe's aside; the aircraft shader turns it back by this colour.
const Color32 c_PaintedUpright(255, 255, 0, 255);

struct WingSlice {
    Vector3 lead;
    float chord, thickness;
};

WingSlice SliceAt(const WingPart& w, float s, int i_Side) {
    float half = w.bVertical ? w.span : w.span / 2;
    float chord = Lerp(w.rootChord, w.tipChord, s), back = w.sweep * s;
    if (w.crankChord > 0) {
        const bool bInner = s < w.crank;
        const float t = bInner ? s / w.crank : (s - w.crank) / (1 - w.crank);
        chord = bInner ? Lerp(w.rootChord, w.crankChord, t) : Lerp(w.crankChord, w.tipChord, t);
        back = bInner ? w.crankSweep * t : Lerp(w.crankSweep, w.sweep, t);
    }
    if (float tip = 1 - w.tipRound; s > tip && w.tipRound > 0) { // a rounded end
        float t = std::min((s - tip) / w.tipRound, 0.985f), round = std::sqrt(1 - t * t);
        back += chord * (1 - round) * 0.42f;
        chord *= round;
    }
    if (w.ellipse > 0) { // straight along a line at a third of the chord
        float round = w.rootChord * std::sqrt(std::max(0.0004f, 1 - s * s * 0.9998f));
        back = Lerp(back, w.sweep * s + (w.rootChord - round) * 0.34f, w.ellipse);
        chord = Lerp(chord, round, w.ellipse);
    }
    float out = half * s, inner = std::min(out, half * w.crank);
    float up = inner * std::tan(w.innerDihedral * c_DegToRad) + (out - inner) * std::tan(w.dihedral * c_DegToRad);
    Vector3 way = w.bVertical ? Vector3(0, out, 0) : Vector3(out * float(i_Side), up, 0);
    float thickness = Lerp(w.thickness, w.tipThickness, s);
    if (float near = out < 0.5f ? out / 0.5f : 1 - (out - 0.5f) / 0.7f;
        w.fillet > 0 && near > 0) { // flows into the hull's side
        near *= near * w.fillet;
        thickness *= 1 + near * 0.32f;
        chord *= 1 + near * 0.13f;
        way.z += near * 0.1f;
    }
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
        if (!w.bVertical && side > 0) y *= 1.25f; // more curved above
        if (!w.bVertical && side < 0) y *= 0.75f;
        float z = -x * i_Slice.chord;
        ring.points.push_back(i_Slice.lead + (w.bVertical ? Vector3(y, 0, z) : Vector3(0, y + z * std::sin(tilt), z)));
    };
    for (int i = 0; i < c_Points; ++i)
        add(i_From + (i_To - i_From) * (0.5f + 0.5f * std::cos(c_Pi * float(i) / (c_Points - 1))), 1);
    for (int i = 1; i < c_Points; ++i)
        add(i_From + (i_To - i_From) * (0.5f - 0.5f * std::cos(c_Pi * float(i) / (c_Points - 1))), -1);
    return ring;
}

std::vector<float> Stations(float i_From, float i_To, float i_TipRound, float i_Crank) {
    std::vector<float> stations{i_From};
    for (int i = 1; i < 24; ++i)
        if (float s = float(i) / 24; s > i_From + 0.01f && s < i_To - 0.01f && (s > 1 - i_TipRound || i % 3 == 0))
            stations.push_back(s);
    if (i_Crank > i_From + 0.01f && i_Crank < i_To - 0.01f)
        stations.insert(std::lower_bound(stations.begin(), stations.end(), i_Crank), i_Crank);
    if (i_To > 0.999f)
        for (float s : {0.965f, 0.985f, 0.995f})
            if (s > stations.back()) stations.push_back(s);
    stations.push_back(i_To);
    return stations;
}

// Half sunk into the front of an engine, with the fins that cool them.
void AddCylinders(Mesh& io_Mesh, int i_Count, const Vector3& i_Middle, float i_Radius) {
    constexpr int c_Fins = 7, c_Points = 8;
    constexpr float c_Inner = 0.42f, c_Outer = 0.98f, c_Width = 0.2f; // parts of the radius
    LoftSettings settings;
    settings.color = SolidColor({0.27f, 0.27f, 0.26f});
    for (int i = 0; i < i_Count; ++i) {
        const Quaternion turn = Quaternion::AngleAxis(360.f * float(i) / float(i_Count), Vector3::Forward());
        std::vector<Ring> rings;
        for (int fin = 0; fin < c_Fins; ++fin) {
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

// Turns a description into parts.
class PartBuilder {
public:
    PartBuilder(const AircraftShape& i_Shape, std::vector<AircraftPart>& o_Parts)
        : m_Shape(i_Shape), m_Parts(o_Parts) {}
    void Build();

private:
    void BuildHull(const HullPart& i_Part, Mesh& io_Mesh, Mesh& io_Frames) const;
    void BuildWing(const WingPart& i_Wing, int i_Side, Mesh& io_Body);
    void BuildPropeller(const PropellerPart& i_Propeller, int i_Index);
    void BuildGauges();
    void BuildFar();
    const AircraftShape& m_Shape;
    std::vector<AircraftPart>& m_Parts;
};

void PartBuilder::BuildHull(const HullPart& i_Part, Mesh& io_Mesh, Mesh& io_Frames) const {
    float widest = 0;
    for (const HullSection& s : i_Part.sections) widest = std::max({widest, s.width, s.height});
    std::vector<HullSection> sections = Refine(i_Part.sections, widest < 0.35f               ? 1
                                                                : i_Part.sections.size() > 8 ? 6
                                                                                             : 4);
    int points = widest < 0.35f ? 10 : i_Part.bGlass ? 28 : i_Part.sections.size() > 8 ? 44 : 20;
    LoftSettings settings;
    settings.color = i_Part.bPainted && !i_Part.bGlass ? c_Painted : SolidColor(i_Part.color);
    // Under glass the hull is hollow, and dark.
    std::vector<const HullPart*> canopies;
    if (i_Part.bPainted && !i_Part.bGlass && i_Part.x == 0)
        for (const HullPart& hull : m_Shape.hulls)
            if (hull.bGlass) canopies.push_back(&hull);
    const Color32 c_Cockpit = SolidColor({0.22f, 0.27f, 0.21f}),
                  c_Skin(c_Cockpit.r, c_Cockpit.g, c_Cockpit.b, 255); // dark up to the border
    constexpr float c_Hollow = 0.02f;                                 // deeper than this under its own skin
    auto room = [](const HullSection& i_Glass) { return Clamp01((i_Glass.height - 0.2f) / 0.3f); };
    auto under = [&](const Vector3& p) { // where the glass is low, at its ends, the hull stays whole
        float depth = 0;
        for (const HullPart* canopy : canopies)
            if (const HullSection glass = SectionAt(canopy->sections, p.z); Covers(*canopy, p.z))
                depth = std::max(depth, Inside(glass, p.x, p.y) * room(glass));
        return depth;
    };
    for (int copy = 0; copy < std::max(1, i_Part.repeat); ++copy)
        for (float side : {1.f, -1.f}) {
            if (side < 0 && !i_Part.bMirror) break;
            Vector3 shift = i_Part.step * float(copy);
            auto ring = [&](const HullSection& s, float grow) {
                return SuperEllipse({(i_Part.x + shift.x) * side, s.y + shift.y, s.z + shift.z}, s.width + grow,
                                    s.height + grow, s.round, points);
            };
            std::vector<Ring> rings;
            for (const HullSection& s : sections) {
                rings.push_back(ring(s, 0));
                if (!canopies.empty())
                    for (Vector3& p : rings.back().points)
                        if (float depth = under(p); depth > 0) p.y -= std::min(0.55f, depth * 2.2f);
            }
            if (!canopies.empty())
                settings.paint = [&](const Vector3& p, const Vector3&) {
                    const bool bHollow = Inside(SectionAt(sections, p.z), p.x, p.y) > c_Hollow;
                    for (const HullPart* canopy : canopies)
                        if (const HullSection glass = SectionAt(canopy->sections, p.z); Covers(*canopy, p.z))
                            if (bHollow || (p.y > 0 && room(glass) > 0.5f && std::fabs(p.x) < glass.width * 0.47f))
                                return c_Cockpit;
                    return c_Skin;
                };
            if (i_Part.bMouth)
                settings.paint = [front = sections.front().z + shift.z - 0.005f, skin = settings.color](
                                     const Vector3& p, const Vector3& n) {
                    return n.z > 0.98f && p.z > front ? SolidColor({0.07f, 0.07f, 0.08f}) : skin;
                };
            auto inHull = [&](const Vector3& p) {
                float depth = 0;
                for (const HullPart& hull : m_Shape.hulls)
                    if (!hull.bGlass && hull.bPainted && Covers(hull, p.z)) {
                        const float x = hull.bMirror ? std::fabs(p.x) - hull.x : p.x - hull.x;
                        depth = std::max(depth, Inside(SectionAt(hull.sections, p.z), x, p.y));
                    }
                return depth;
            };
            if (i_Part.bGlass)
                settings.paint = [&](const Vector3& p, const Vector3&) {
                    return Color32(255, 255, 255, inHull(p) > 0 || p.z < i_Part.openBehind ? 0 : 255);
                };
            Loft(io_Mesh, rings, settings);
            if (i_Part.cylinders > 0) {
                const HullSection& front = sections.front();
                AddCylinders(io_Mesh, i_Part.cylinders, {i_Part.x * side, front.y, front.z}, front.width / 2);
            }
            if (!i_Part.bGlass) continue;
            LoftSettings band;
            band.bCapFirst = band.bCapLast = false;
            band.color = SolidColor(m_Shape.paint.upperB);
            auto onGlass = [](const HullSection& s, float i_Degrees) {
                float c = std::cos(i_Degrees * c_DegToRad), n = std::sin(i_Degrees * c_DegToRad);
                return Vector3(std::copysign(std::pow(std::fabs(c), 2 / s.round), c) * s.width / 2,
                               s.y + std::copysign(std::pow(std::fabs(n), 2 / s.round), n) * s.height / 2, s.z);
            };
            auto sill = [&](const HullSection& s) { // where the glass leaves the hull
                float angle = -80;
                while (angle < 88 && inHull(onGlass(s, angle)) > 0) angle += 1.5f;
                return angle;
            };
            for (float z : i_Part.frames) { // ribs from sill to sill
                HullSection s = SectionAt(sections, z);
                std::vector<Ring> rib;
                float from = sill(s);
                for (int i = 0; i <= 18; ++i) {
                    Vector3 p = onGlass(s, Lerp(from, 180 - from, float(i) / 18)),
                            out = (p - Vector3(0, s.y, z)).normalized() * 0.013f, along(0, 0, 0.022f);
                    rib.push_back({{p + out + along, p + out - along, p - out - along, p - out + along}});
                }
                Loft(io_Frames, rib, band);
            }
            auto rail = [&](float i_Width, float i_End, auto i_Place) { // along the glass
                for (float half : {1.f, -1.f}) {
                    std::vector<Ring> tube;
                    for (size_t i = 0; i < sections.size() && sections[i].z >= i_End; ++i) {
                        Vector3 p = i_Place(sections[i]);
                        p.x *= half;
                        tube.push_back(SuperEllipse(p, i_Width, i_Width, 2, 6));
                    }
                    Loft(io_Frames, tube, band);
                }
            };
            for (float angle : i_Part.rails)
                rail(0.026f, std::max(i_Part.openBehind, i_Part.railsTo),
                     [&](const HullSection& s) { return onGlass(s, angle); });
            rail(0.07f, -99, [&](const HullSection& s) { return onGlass(s, sill(s)); });
        }
}

void PartBuilder::BuildWing(const WingPart& i_Wing, int i_Side, Mesh& io_Body) {
    std::vector<FlightSurface> surfaces = i_Wing.surfaces;
    std::sort(surfaces.begin(), surfaces.end(), [](const auto& a, const auto& b) { return a.from < b.from; });
    LoftSettings settings;
    settings.crease = 60;
    settings.paint = [](const Vector3&, const Vector3& n) {
        return n.z < -0.8f || std::fabs(n.x) > 0.97f ? SolidColor({0.16f, 0.17f, 0.16f}) : c_Painted;
    };
    if (i_Wing.bVertical) settings.paint = nullptr;
    const float crank = i_Wing.crankChord > 0 ? i_Wing.crank : 0;
    auto panel = [&](float from, float to, float chordTo) {
        if (to - from < 0.002f) return;
        std::vector<Ring> rings;
        for (float s : Stations(from, to, i_Wing.ellipse > 0 ? 0.5f : i_Wing.tipRound, crank))
            rings.push_back(ProfileRing(i_Wing, SliceAt(i_Wing, s, i_Side), 0, chordTo));
        Loft(io_Body, rings, settings);
    };
    float at = 0;
    for (const FlightSurface& surface : surfaces) {
        panel(at, surface.from, 1);
        panel(surface.from, surface.to, surface.hinge);
        at = surface.to;
        // The moving part, in the frame of its hinge: x along it.
        WingSlice first = SliceAt(i_Wing, surface.from, i_Side), last = SliceAt(i_Wing, surface.to, i_Side);
        Vector3 a = first.lead - Vector3(0, 0, first.chord * surface.hinge),
                b = last.lead - Vector3(0, 0, last.chord * surface.hinge);
        Vector3 along = (i_Side < 0 ? a - b : b - a).normalized();
        if (i_Wing.bVertical) along = (b - a).normalized();
        Vector3 up = i_Wing.bVertical ? Vector3::Right() : Cross(Vector3::Forward(), along).normalized();
        Quaternion turn = Quaternion::LookRotation(Cross(along, up).normalized(), up);
        Vector3 place = (a + b) / 2;
        auto mesh = std::make_shared<Mesh>();
        std::vector<Ring> rings;
        constexpr float c_Gap = 0.004f;
        for (float s : Stations(surface.from + c_Gap, surface.to - c_Gap, 0, crank)) {
            Ring ring = ProfileRing(i_Wing, SliceAt(i_Wing, s, i_Side), surface.hinge + 0.008f, 1);
            rings.push_back(ring);
        }
        Loft(*mesh, rings, settings);
        for (Vertex& vertex : mesh->vertices) { // the paint stays with the place on the airframe
            vertex.position = turn.inverse() * (vertex.position - place);
            vertex.normal = turn.inverse() * vertex.normal;
            if (i_Wing.bVertical) vertex.color = c_PaintedUpright;
        }
        m_Parts.push_back({surface.name + (i_Side < 0         ? "Left"
                                           : i_Wing.bVertical ? ""
                                                              : "Right"),
                           "", mesh, place, turn});
    }
    panel(at, 1, 1);
}

void PartBuilder::BuildPropeller(const PropellerPart& p, int i_Index) {
    auto hub = std::make_shared<Mesh>(), blades = std::make_shared<Mesh>(), disc = std::make_shared<Mesh>();
    std::vector<Ring> cone;
    for (int i = 0; i <= 12; ++i) {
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
            Quaternion pitch = Quaternion::AngleAxis(Lerp(58, 22, std::sqrt(t)), Vector3::Up());
            Ring ring;
            for (int k = 0; k < 10; ++k) {
                float a = 2 * c_Pi * float(k) / 10;
                ring.points.push_back(turn * (pitch * Vector3(std::cos(a) * chord / 2, 0,
                                                              std::sin(a) * chord * Lerp(0.30f, 0.05f, std::sqrt(t))) +
                                              Vector3(0, out, p.spinner * 0.35f)));
            }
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
    m_Parts.push_back({name, "", hub, p.hub, {}});
    m_Parts.push_back({"Blades", name, blades, {}, {}});
    m_Parts.push_back({"Disc", name, disc, {0, 0, p.spinner * 0.35f}, {}, AircraftPart::Blur, true});
}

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
            for (uint32_t k : {0u, (i + 1) % c_Around + 1, i + 1}) faces->indices.push_back(first + k);
        }
        auto needle = std::make_shared<Mesh>();
        for (Vector3 p :
             {Vector3(-0.05f, -0.25f), Vector3(0.05f, -0.25f), Vector3(-0.03f, 0.78f), Vector3(0.03f, 0.78f)})
            needle->vertices.push_back({p * gauge.radius, {0, 0, -1}, {}, SolidColor({0.93f, 0.92f, 0.82f})});
        needle->indices = {0, 1, 2, 2, 1, 3};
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
        if (part.parent.empty()) {
            size_t first = far->vertices.size();
            far->Append(*part.mesh, Matrix4::TRS(part.place, part.turn, Vector3::One()));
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
    for (const HullPart& hull : m_Shape.hulls)
        BuildHull(hull,
                  hull.bGlass               ? *glass
                  : hull.group == "Pilots"  ? *pilots
                  : hull.group == "Cockpit" ? *cockpit
                  : hull.group == "Gear"    ? *gear
                  : hull.group == "g1"      ? *guns
                                            : *body,
                  *body);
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
    const float part = std::min(1.f, std::fabs(i_Aside) / std::max(span / 2, 0.1f));
    return SliceAt(*this, part, i_Aside < 0 ? -1 : 1).lead;
}

// Metres that a barrel reaches out of a wing.
static float BarrelAhead(float i_Caliber) {
    return i_Caliber >= 15 ? 0.75f : i_Caliber > 10 ? 0.36f : 0.14f;
}
std::vector<Vector3> AircraftShape::MuzzlesOf(const std::string& i_SocketId, const std::string& i_GunId, int i_Barrels,
                                              float i_Caliber) const {
    std::vector<Vector3> muzzles, places; // places: on one side, or in the middle
    for (const SocketPoint& socket : sockets)
        if (socket.name.starts_with(i_GunId + "_")) muzzles.push_back(socket.position);
    if (!muzzles.empty()) return muzzles;
    for (const SocketPoint& socket : sockets)
        if (socket.name.starts_with(i_SocketId + "_") && socket.position.x >= 0) places.push_back(socket.position);
    for (const SocketPoint& socket : sockets) // a single gun may sit at the left
        if (places.empty() && socket.name == i_SocketId + "_0")
            places.push_back({-socket.position.x, socket.position.y, socket.position.z});
    constexpr float c_BetweenGuns = 0.3f, c_InWings = 0.6f, c_InNose = 0.12f;
    auto add = [&](Vector3 i_Muzzle) {
        if (std::fabs(i_Muzzle.x) > c_InWings && !wings.empty())
            i_Muzzle = wings[0].LeadingEdge(i_Muzzle.x) + Vector3(0, 0, BarrelAhead(i_Caliber));
        muzzles.push_back(i_Muzzle);
    };
    for (int i = 0; int(muzzles.size()) < i_Barrels && !places.empty(); ++i) {
        Vector3 place = places[std::min(size_t(i), places.size() - 1)];
        const auto more = float(std::max(0, i - int(places.size()) + 1));
        if (place.x > 0.01f && place.x < c_InWings) // in a nose there is room only towards its middle
            place.y -= std::copysign(c_InNose * more, place.y);
        else
            place.x += c_BetweenGuns * more;
        add(place);
        if (int(muzzles.size()) < i_Barrels && place.x > 0.01f) add({-place.x, place.y, place.z});
    }
    return muzzles;
}
std::shared_ptr<Mesh> AircraftShape::MakeBarrels(const std::vector<Vector3>& i_Muzzles, float i_Caliber) {
    const bool bCannon = i_Caliber >= 15;
    const float width = i_Caliber * 0.0036f, ahead = BarrelAhead(i_Caliber); // m
    auto mesh = std::make_shared<Mesh>();
    LoftSettings settings;
    settings.color = SolidColor({0.09f, 0.095f, 0.1f});
    for (const Vector3& muzzle : i_Muzzles) {
        std::vector<Ring> rings;
        for (const auto& [back, wide] : std::initializer_list<std::pair<float, float>>{
                 {0, 1}, {ahead * 0.6f, 1}, {ahead * 0.65f, bCannon ? 1.7f : 1}, {ahead + 0.35f, bCannon ? 1.9f : 1}})
            rings.push_back(SuperEllipse(muzzle - Vector3(0, 0, back), width * wide, width * wide, 2, 10));
        Loft(*mesh, rings, settings);
    }
    mesh->Finish();
    return mesh;
}

static std::vector<AircraftPart> BuildParts(const AircraftShape& i_Shape) {
    std::vector<AircraftPart> parts;
    PartBuilder(i_Shape, parts).Build();
    return parts;
}
void AircraftShape::OnLoaded() {
    for (const SeatPart& seat : seats) seat.AddTo(hulls);
    panel.AddTo(hulls, gauges);
    for (const WheelPart& wheel : wheels) wheel.AddTo(hulls);
    const Stance stance = StanceOn(wheels, {standHeight, standPitch});
    standHeight = stance.height;
    standPitch = stance.pitch;
    if (engine::Window::IsOpen()) m_Ahead.Begin([this] { return BuildParts(*this); });
}
const std::vector<AircraftPart>& AircraftShape::parts() const {
    if (m_Parts.empty()) m_Parts = m_Ahead.IsBegun() ? m_Ahead.Take() : BuildParts(*this);
    return m_Parts;
}

} // namespace game

template struct engine::Class<game::AircraftShape>;
template struct engine::Class<game::AircraftSkin>;
