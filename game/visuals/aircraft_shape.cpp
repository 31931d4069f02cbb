/*
 * Reads the description of an aircraft and of its skins, completes them after loading, and answers
 * where guns have their muzzles. Loading a shape turns seats, panel and wheels into hulls before
 * any part is built, since BuildParts sees only hulls and gauges of them. A skin starts from the
 * paint of its shape and lays its own values over it. The parts are built once, ahead of time if a
 * window is open and otherwise when first asked for.
 */
#include "game/visuals/aircraft_shape.h"

#include "engine/objects/fields.h"
#include "engine/render/mesh.h"
#include "engine/render/shape_builder.h"
#include "engine/render/window.h"
#include "game/visuals/aircraft_parts.h"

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
    // The paint's fields stand among the shape's own, without a name around them, so their names
    // must differ from all others here. AircraftSkin does the same.
    paint.Visit(v);
    v("areas", areas);
    v("roundels", roundels);
    v("stains", stains);
}
// The nose begins where the cowling does, and a band goes around the rear, for aircraft that have none of their own.
static void PlaceMarks(const std::vector<HullPart>& i_Hulls, AircraftPaint& o_Paint) {
    // The start values are crossed on purpose: if no painted hull along z is found, front stays
    // below back and the paint is left alone. The sections must run from nose to tail, as only the
    // first and last are looked at.
    float front = -100, back = 100;
    for (const HullPart& hull : i_Hulls)
        if (hull.bPainted && !hull.bGlass && hull.along == HullAxis::Z && !hull.sections.empty()) {
            front = std::max(front, hull.sections.front().z);
            back = std::min(back, hull.sections.back().z);
        }
    if (front <= back) return;
    constexpr float c_Nose = 0.09f, c_Band = 0.68f; // parts of the length
    // For a hull from z = 3 to z = -6 the nose colour ends at 3 - 0.09 * 9 = 2.19 and the band
    // sits at -3.12. A shape with a visible band keeps its own bandAt, while noseAt is replaced in
    // any case.
    o_Paint.noseAt = front - c_Nose * (front - back);
    if (o_Paint.band.a <= 0) o_Paint.bandAt = front - c_Band * (front - back);
}
void AircraftSkin::Visit(Fields& v) {
    v("shape", m_Shape);
    m_Paint.Visit(v);
}
void AircraftSkin::OnLoaded() {
    if (!m_Shape) return;
    // What the skin itself gave is kept aside before the shape's paint replaces it. A field equal
    // to the default counts as not given, so a skin cannot use a default value to override its
    // shape.
    const AircraftPaint own = m_Paint, nothing;
    m_Paint = m_Shape->paint;
    PlaceMarks(m_Shape->hulls, m_Paint);
    auto lay = [&](auto AircraftPaint::*i_Field) {
        if (!(own.*i_Field == nothing.*i_Field)) m_Paint.*i_Field = own.*i_Field;
    };
    // Colours and numbers need a loop each, as a list holds pointers to members of one type.
    // Fields in neither list stay as the shape and PlaceMarks set them.
    for (auto color : {&AircraftPaint::upperA, &AircraftPaint::upperB, &AircraftPaint::lower, &AircraftPaint::band,
                       &AircraftPaint::nose})
        lay(color);
    for (auto number : {&AircraftPaint::dividing, &AircraftPaint::paintSeed, &AircraftPaint::shine}) lay(number);
}

// Metres that a barrel reaches out of a wing.
static float BarrelAhead(float i_Caliber) {
    return i_Caliber >= 15 ? 0.75f : i_Caliber > 10 ? 0.36f : 0.14f;
}
// Sockets named after the gun win and are all returned, whatever i_Barrels says. Otherwise the
// barrels are spread over the sockets of i_SocketId, from the right side and mirrored to the left;
// without such sockets the result is empty.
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
        // Outside the fuselage the socket gives only the distance aside; height and depth come
        // from the leading edge of the first wing, and the muzzle stands ahead of it by the length
        // of the barrel.
        if (std::fabs(i_Muzzle.x) > c_InWings && !wings.empty())
            i_Muzzle = wings[0].LeadingEdge(i_Muzzle.x) + Vector3(0, 0, BarrelAhead(i_Caliber));
        muzzles.push_back(i_Muzzle);
    };
    for (int i = 0; int(muzzles.size()) < i_Barrels && !places.empty(); ++i) {
        Vector3 place = places[std::min(size_t(i), places.size() - 1)];
        // Once the places run out, the last one is used again, one step farther each time. One
        // place at x = 2 with four barrels gives 2 and -2, then 2.3 and -2.3.
        const auto more = float(std::max(0, i - int(places.size()) + 1));
        if (place.x > 0.01f && place.x < c_InWings) // in a nose there is room only towards its middle
            place.y -= std::copysign(c_InNose * more, place.y);
        else
            place.x += c_BetweenGuns * more;
        add(place);
        // A gun in the middle has no twin, and with an odd count the last one stays on the right
        // alone.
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
        // Each pair is a distance behind the muzzle and a factor for the width. A 20 mm barrel is
        // 7.2 cm wide, thickens from 0.45 m back, and ends 0.35 m behind the leading edge, hidden
        // in the wing.
        for (const auto& [back, wide] : std::initializer_list<std::pair<float, float>>{
                 {0, 1}, {ahead * 0.6f, 1}, {ahead * 0.65f, bCannon ? 1.7f : 1}, {ahead + 0.35f, bCannon ? 1.9f : 1}})
            rings.push_back(SuperEllipse(muzzle - Vector3(0, 0, back), width * wide, width * wide, 2, 10));
        Loft(*mesh, rings, settings);
    }
    mesh->Finish();
    return mesh;
}

// The additions go into the same lists that were loaded, so this must run only once for each
// shape. The loaded stance serves as the fallback for StanceOn.
void AircraftShape::OnLoaded() {
    for (const SeatPart& seat : seats) seat.AddTo(hulls);
    panel.AddTo(hulls, gauges);
    for (const WheelPart& wheel : wheels) wheel.AddTo(hulls);
    const Stance stance = StanceOn(wheels, {standHeight, standPitch});
    standHeight = stance.height;
    standPitch = stance.pitch;
    // This comes last because building reads the completed lists; it also holds this, so the shape
    // must stay in place until the parts are taken.
    if (engine::Window::IsOpen()) m_Ahead.Begin([this] { return BuildParts(*this); });
}
const std::vector<AircraftPart>& AircraftShape::parts() const {
    // An empty list means not built yet, which is enough because BuildParts always returns at
    // least the body. The work begun ahead is therefore taken only once.
    if (m_Parts.empty()) m_Parts = m_Ahead.IsBegun() ? m_Ahead.Take() : BuildParts(*this);
    return m_Parts;
}

} // namespace game

template struct engine::Class<game::AircraftShape>;
template struct engine::Class<game::AircraftSkin>;
