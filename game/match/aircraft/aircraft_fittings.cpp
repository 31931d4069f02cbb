/*
 * Gives the named objects of an aircraft their positions and box sizes from its shape.
 * OnTemplateSetup runs a Fitter, which looks up sockets and wings and passes their coordinates to
 * the Place methods. These recognise an untouched object by its default value, a local position of
 * zero or a box size of one, and leave others alone. PlaceMuzzles can also be called by itself: it
 * makes the barrel anchors and hands them to the gun's effect.
 */
#include "game/match/aircraft/aircraft_fittings.h"

#include "engine/objects/scene_object.h"
#include "engine/physics/collider.h"
#include "game/match/combat/guns/gun_effect.h"
#include "game/visuals/aircraft_builder.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

// Keeps references to aircraft and shape, so both must outlive it; it is used as a temporary
// within one call.
class Fitter {
public:
    Fitter(SceneObject& i_Aircraft, const AircraftShape& i_Shape) : m_Aircraft(i_Aircraft), m_Shape(i_Shape) {}
    void Fit();

private:
    const SocketPoint* FindSocket(std::string_view i_Name) const;
    const WingPart* FindWing(std::string_view i_Name) const;
    void Place(const char* i_Object, const Vector3& i_Place) const;
    void PlaceAtSocket(const char* i_Object, const char* i_Socket) const;
    void PlaceBox(const char* i_Object, const Vector3& i_Center, const Vector3& i_Size) const;
    void PlaceHead() const;
    void PlaceBoxes() const;
    void PlaceGun(const std::string& i_SocketId) const;

    SceneObject& m_Aircraft;
    const AircraftShape& m_Shape;
};

const SocketPoint* Fitter::FindSocket(std::string_view i_Name) const {
    for (const SocketPoint& socket : m_Shape.sockets)
        if (socket.name == i_Name) return &socket;
    return nullptr;
}
const WingPart* Fitter::FindWing(std::string_view i_Name) const {
    for (const WingPart& wing : m_Shape.wings)
        if (wing.name == i_Name) return &wing;
    return nullptr;
}
void Fitter::Place(const char* i_Object, const Vector3& i_Place) const {
    SceneObject* object = m_Aircraft.Find(i_Object);
    // Zero means not placed yet. So the first placement away from zero wins, and a later call for
    // the same object changes nothing.
    if (object && object->transform().localPosition() == Vector3()) object->transform().SetLocalPosition(i_Place);
}
void Fitter::PlaceAtSocket(const char* i_Object, const char* i_Socket) const {
    if (const SocketPoint* socket = FindSocket(i_Socket)) Place(i_Object, socket->position);
}
void Fitter::PlaceBox(const char* i_Object, const Vector3& i_Center, const Vector3& i_Size) const {
    SceneObject* object = m_Aircraft.Find(i_Object);
    auto* box = object ? object->GetComponent<BoxCollider>() : nullptr;
    // A box with a size of its own keeps its position too. One of size one that was moved keeps
    // its place but still gets the new size.
    if (!box || box->size != Vector3::One()) return;
    Place(i_Object, i_Center);
    box->size = i_Size;
}

// Right behind the sight, wherever the pilot sits: who looks through his eyes aims along the middle of the aircraft.
void Fitter::PlaceHead() const {
    constexpr float c_OverSight = 0.075f;
    const SocketPoint* eye = FindSocket("Eye");
    for (const HullPart& hull : m_Shape.hulls)
        if (eye && hull.name == "Sight" && !hull.sections.empty())
            Place("Head", {0, hull.sections[0].y + c_OverSight, eye->position.z});
    // Takes effect only if the head is still at zero, as when the shape has no sight; after a
    // placement above, Place ignores it.
    PlaceAtSocket("Head", "Eye");
}

void Fitter::PlaceBoxes() const {
    const WingPart *wing = FindWing("Wing"), *tailplane = FindWing("Tailplane");
    const SocketPoint *smoke = FindSocket("EngineSmoke"), *eye = FindSocket("Eye");
    // All or nothing: if one of these is lacking, none of the boxes is fitted.
    if (!wing || !tailplane || !smoke || !eye || m_Shape.propellers.empty()) return;
    constexpr float c_TailLength = 2.6f, c_HalfHull = 0.5f;
    const Vector3 tail = tailplane->root + Vector3(0, 0.2f, -0.3f);
    PlaceBox("Tail", tail, {tailplane->span, 0.9f, c_TailLength});

    // One box holds both engines and what lies between them; the hull then begins before the crew.
    const float aside = std::fabs(m_Shape.propellers[0].hub.x), engine = smoke->position.z - 0.3f;
    // A first propeller more than half a metre off the middle means engines on both sides. With
    // its hub at 2.4 the box becomes 2 * 2.4 + 1.3 = 6.1 wide.
    const bool bTwin = aside > 0.5f;
    if (bTwin)
        PlaceBox("Engine", {0, wing->root.y, engine}, {2 * aside + 1.3f, 1.1f, 2.8f});
    else
        PlaceBox("Engine", {0, -0.05f, engine}, {1.1f, 1.2f, 2.4f});
    // For a single engine the hull starts at the rear face of the engine box, half of 2.4 behind
    // its centre, and ends at the front face of the tail box. With the engine at 1.8 and the tail
    // at -4, it runs from 0.6 to -2.7: 3.3 long, centred at -1.05.
    const float front = bTwin ? eye->position.z + 1.6f : engine - 1.2f, back = tail.z + c_TailLength / 2;
    PlaceBox("Fuselage", {0, 0.1f, (front + back) / 2}, {1.1f, 1.4f, front - back});

    // Each wing box starts half a metre from the middle, where the hull is. A span of 11.2 gives a
    // length of 5.1, centred 3.05 to the side.
    const float length = wing->span / 2 - c_HalfHull;
    float middle = wing->root.y + 0.15f, height = 0.35f;
    if (wing->innerDihedral != 0) { // bent: from its lowest place to its highest
        const float root = wing->LeadingEdge(c_HalfHull).y, tip = wing->LeadingEdge(wing->span / 2).y,
                    bend = wing->LeadingEdge(wing->span / 2 * wing->crank).y;
        // The braces choose the overload that returns values; the one for two arguments returns
        // references.
        const auto [low, high] = std::minmax({root, bend, tip});
        middle = (low + high) / 2;
        // Heights from 0.1 to 0.9 give a box 0.95 high; a nearly flat wing keeps the 0.35.
        height = std::max(height, high - low + 0.15f);
    }
    // The leading edge at the root is the reference, so the centre lies half a chord behind it.
    for (float side : {-1.f, 1.f})
        PlaceBox(side < 0 ? "WingLeft" : "WingRight",
                 {side * (c_HalfHull + length / 2), middle, wing->root.z - wing->rootChord / 2},
                 {length, height, wing->rootChord * 0.9f});
}

void Fitter::PlaceGun(const std::string& i_SocketId) const {
    std::vector<Vector3> muzzles;
    // The underscore keeps g1 from also matching the sockets of a g10.
    for (const SocketPoint& socket : m_Shape.sockets)
        if (socket.name.starts_with(i_SocketId + "_")) muzzles.push_back(socket.position);
    AircraftFittings::PlaceMuzzles(m_Aircraft, i_SocketId, muzzles);
}

void Fitter::Fit() {
    PlaceAtSocket("VapourLeft", "WingtipLeft");
    PlaceAtSocket("VapourRight", "WingtipRight");
    PlaceAtSocket("SmokeLeft", "ExhaustLeft");
    PlaceAtSocket("SmokeRight", "ExhaustRight");
    PlaceHead();
    PlaceBoxes();
    PlaceGun("g1");
    PlaceGun("g2");
}

} // namespace

// Those of a fixed gun meet ahead; those of a turret turn with it.
void AircraftFittings::PlaceMuzzles(SceneObject& io_Aircraft, const std::string& i_SocketId,
                                    const std::vector<Vector3>& i_Muzzles) {
    // Dropping the first letter turns g2 into Guns2. The id must not be empty, or substr throws.
    SceneObject *mount = io_Aircraft.Find("Guns" + i_SocketId.substr(1)), *gun = mount ? mount->Find("Gun") : nullptr;
    auto* effect = gun ? gun->GetComponent<GunEffect>() : nullptr;
    if (!effect || i_Muzzles.empty()) return;
    SceneObject* turret = gun->Find("Yaw/Pitch");
    Vector3 middle;
    for (const Vector3& muzzle : i_Muzzles) middle += muzzle / float(i_Muzzles.size());
    // Only a turret's mount moves, to the mean of its muzzles. Those of a fixed gun are used
    // unchanged as local positions, so they fit when mount and gun stand at the aircraft's origin.
    if (turret && mount->transform().localPosition() == Vector3()) mount->transform().SetLocalPosition(middle);

    constexpr float c_Meeting = 400, c_Up = 0.2f, c_BarrelLength = 0.5f; // m, degrees, m
    std::vector<Ref<Transform>> anchors;
    for (const Vector3& muzzle : i_Muzzles) {
        SceneObject* anchor = SceneObject::Make("Barrel" + std::to_string(anchors.size()), turret ? turret : gun);
        if (turret)
            anchor->transform().SetLocalPosition({middle.x - muzzle.x, muzzle.y - middle.y, c_BarrelLength});
        else
            anchor->transform().SetLocalPose(
                muzzle, Quaternion::Euler(-c_Up, -std::atan(muzzle.x / c_Meeting) * c_RadToDeg, 0));
        // Added after the anchor is made, since the size of the list gives the next name: Barrel0,
        // Barrel1 and so on.
        anchors.emplace_back(&anchor->transform());
    }
    effect->SetBarrels(anchors);
}

void AircraftFittings::OnTemplateSetup() {
    const auto* model = GetComponent<AircraftModel>();
    if (model && model->shape) Fitter(object(), *model->shape).Fit();
}

} // namespace game

template struct engine::Class<game::AircraftFittings>;
