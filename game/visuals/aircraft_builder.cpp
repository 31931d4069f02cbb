/*
 * Builds the objects of an aircraft from its shape and changes their look afterwards. OnCreated
 * calls Build, which makes one paint material and shares it among all painted parts, so that one
 * Set for a skin or for damage reaches the whole aircraft. Everything else finds parts by name
 * below the aircraft's object, and the names in the shape must therefore match those used here.
 * The shape has to be set before the object is created, and skins and damage come after Build.
 */
#include "game/visuals/aircraft_builder.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/renderer.h"
#include "game/visuals/aircraft_cockpit.h"

namespace game {

// Metres from which on an aircraft is drawn in one piece: it covers some thirty pixels there.
static constexpr float c_Far = 400;

void AircraftModel::Visit(Fields& v) {
    v("shape", shape);
}
void AircraftModel::OnCreated() {
    Build();
}
SceneObject* AircraftModel::part(std::string_view i_Name) const {
    return object().Find(i_Name);
}

// Hands the shader a list together with its length. The list is a copy, so cutting it leaves the
// caller's whole: of 11 values the first 8 are passed, and the count is 8.
static void SetList(engine::Material& o_Paint, const char* i_Name, const char* i_Count, std::vector<Vector4> i_Values) {
    i_Values.resize(std::min<size_t>(i_Values.size(), 8)); // as many as the shader holds
    o_Paint.Set(i_Count, float(i_Values.size()));
    o_Paint.Set(i_Name, i_Values);
}
// Splits each area over three lists, with side, across and along in the fourth components. Entry i
// of every list belongs to area i, which is why all three can share one count.
static void SetAreas(engine::Material& o_Paint, const std::vector<PaintArea>& i_Areas) {
    std::vector<Vector4> low, high, colors;
    for (const PaintArea& area : i_Areas) {
        const Color32 color = SolidColor(area.color);
        low.emplace_back(area.from.x, area.from.y, area.from.z, float(area.side));
        high.emplace_back(area.to.x, area.to.y, area.to.z, area.across);
        // Color32 has bytes, the shader gets parts of 1: 51 becomes 0.2.
        colors.emplace_back(float(color.r) / 255, float(color.g) / 255, float(color.b) / 255, area.along);
    }
    SetList(o_Paint, "_AreaLow", "_AreaCount", low);
    SetList(o_Paint, "_AreaHigh", "_AreaCount", high);
    SetList(o_Paint, "_AreaColor", "_AreaCount", colors);
}
static std::shared_ptr<engine::Material> MakePaint(const AircraftShape& i_Shape) {
    auto paint = std::make_shared<engine::Material>("aircraft");
    // A new aircraft is whole: no soot, and no damaged parts in the list that SetPartDamages
    // fills.
    paint->Set("_Damage", 0.f);
    paint->Set("_NumLevels", 0.f);
    SetAreas(*paint, i_Shape.areas);
    SetList(*paint, "_Roundels", "_RoundelCount", i_Shape.roundels);
    SetList(*paint, "_Stains", "_StainCount", i_Shape.stains);
    return paint;
}
void AircraftModel::SetPaint(const AircraftPaint& i_Paint) {
    // There is no material before Build. A skin set that early is not kept, and Build then applies
    // the paint of the shape.
    if (!m_Paint) return;
    m_Paint->Set("_UpperA", i_Paint.upperA);
    m_Paint->Set("_UpperB", i_Paint.upperB);
    m_Paint->Set("_Lower", i_Paint.lower);
    m_Paint->Set("_Band", i_Paint.band);
    m_Paint->Set("_BandAt", i_Paint.bandAt);
    m_Paint->Set("_Nose", i_Paint.nose);
    m_Paint->Set("_NoseAt", i_Paint.noseAt);
    m_Paint->Set("_Dividing", i_Paint.dividing);
    m_Paint->Set("_Seed", i_Paint.paintSeed);
    m_Paint->Set("_RoundelRed", i_Paint.roundelRed);
    m_Paint->Set("_RoundelBlue", i_Paint.roundelBlue);
    m_Paint->Set("_RoundelWhite", i_Paint.roundelWhite);
    m_Paint->Set("_RoundelYellow", i_Paint.roundelYellow);
    m_Paint->Set("_Insignia", float(int(i_Paint.insignia)));
    m_Paint->Set("_Shine", i_Paint.shine);
}
void AircraftModel::SetSkin(const AircraftSkin* i_Skin) {
    if (i_Skin)
        SetPaint(i_Skin->paint());
    else if (shape)
        SetPaint(shape->paint);
}

void AircraftModel::Build() {
    // The shape is tested first, so a call without one does not count as built, and a later call
    // can still do the work. A second build would double every part.
    if (!shape || std::exchange(m_bBuilt, true)) return;
    m_Paint = MakePaint(*shape);
    SetPaint(shape->paint);
    auto glass = std::make_shared<engine::Material>("glass"), blur = std::make_shared<engine::Material>("propeller"),
         dial = std::make_shared<engine::Material>("dial");
    glass->queue = 3000;
    blur->queue = 3100;
    glass->bTwoSided = blur->bTwoSided = true;
    // All propellers share one blur material, so the colors of the first serve for the others too.
    if (!shape->propellers.empty()) {
        blur->Set("_Color", shape->propellers[0].color);
        blur->Set("_Tip", shape->propellers[0].tip);
    }
    for (const AircraftPart& part : shape->parts()) {
        // A parent must stand before its children in parts(). One that is not made yet is not
        // found, and the child then hangs directly below the aircraft.
        SceneObject* parent = part.parent.empty() ? nullptr : object().Find(part.parent); // found though it is hidden
        SceneObject* made = SceneObject::Make(part.name, parent ? parent : &object());
        made->SetLayer(object().layer());
        made->transform().SetLocalPose(part.place, part.turn);
        // A part without a mesh remains a bare object, found by its name and place. The steps
        // below, hiding included, do not apply to it.
        if (!part.mesh) continue;
        auto* renderer = made->AddComponent<MeshRenderer>();
        renderer->SetMesh(part.mesh);
        renderer->SetMaterial(part.surface == AircraftPart::Paint   ? m_Paint
                              : part.surface == AircraftPart::Glass ? glass
                              : part.surface == AircraftPart::Dial  ? dial
                                                                    : blur);
        // All parts measure from the aircraft's own transform and share one limit, so the far mesh
        // takes over at the distance where the detailed parts end.
        renderer->middle = &transform();
        (part.bFar ? renderer->nearest : renderer->farthest) = c_Far;
        // Hiding comes before AircraftCockpit is added, because that looks for its needles when it
        // is enabled. In a hidden cockpit this waits until it is shown, when the needles exist.
        if (part.bHidden) made->SetActive(false);
        if (part.name == "Cockpit") made->AddComponent<AircraftCockpit>();
    }
}

void AircraftModel::Stand(const Vector3& i_Ground, float i_Heading) {
    if (!shape) return;
    // standPitch counts upward for the nose, but a positive turn about x lowers it, hence the
    // minus.
    transform().SetPose(i_Ground + Vector3(0, shape->standHeight, 0),
                        Quaternion::Euler(-shape->standPitch, i_Heading, 0));
    // An aircraft whose wheels do not fold may have no such part.
    if (SceneObject* gear = part("Gear")) gear->SetActive(true);
    if (SceneObject* pilots = part("Pilots")) pilots->SetActive(false);
    for (int i = 0; i < propellerCount(); ++i) SetPropeller(i, 30, 0);
}

// Turns the propeller and shows either its blades or its disc: blades at a speed of 0.49, the disc
// from 0.5 on. An index without a propeller does nothing.
void AircraftModel::SetPropeller(int i_Index, float i_Angle, float i_Speed) {
    SceneObject* propeller = part("Propeller" + std::to_string(i_Index));
    if (!propeller) return;
    propeller->transform().SetLocalRotation(Quaternion::AngleAxis(i_Angle, Vector3::Forward()));
    if (SceneObject* blades = propeller->Find("Blades")) blades->SetActive(i_Speed < 0.5f);
    if (SceneObject* disc = propeller->Find("Disc")) disc->SetActive(i_Speed >= 0.5f);
}

// For socket "g1" the shape's own barrels are "Barrels_g1" and the replacement is "Mounted_g1". An
// earlier replacement is destroyed first, so guns can be changed repeatedly; an empty list brings
// the own barrels back.
void AircraftModel::ShowGun(const std::string& i_SocketId, const std::vector<Vector3>& i_Muzzles, float i_Caliber) {
    SceneObject* own = part("Barrels_" + i_SocketId);
    const std::string name = "Mounted_" + i_SocketId;
    Destroy(part(name));
    if (own) own->SetActive(i_Muzzles.empty());
    if (i_Muzzles.empty()) return;
    SceneObject* made = SceneObject::Make(name, &object());
    made->SetLayer(object().layer());
    auto* renderer = made->AddComponent<MeshRenderer>();
    renderer->SetMesh(AircraftShape::MakeBarrels(i_Muzzles, i_Caliber));
    // With the shared paint the new barrels follow later changes of skin and damage too.
    renderer->SetMaterial(m_Paint);
    renderer->middle = &transform();
    renderer->farthest = c_Far;
}

void AircraftModel::SetDamage(float i_Part) {
    if (m_Paint) m_Paint->Set("_Damage", Clamp01(i_Part));
}
// Replaces the whole list, so an empty span clears the damage of all parts. Beyond eight parts
// only the first eight are passed on.
void AircraftModel::SetPartDamages(std::span<const PartDamage> i_Parts) {
    if (!m_Paint) return;
    std::vector<Vector4> low, high;
    for (const PartDamage& part : i_Parts) {
        const Vector3 a = part.place.min(), b = part.place.max();
        // The level travels in the fourth component of the lower corner.
        low.emplace_back(a.x, a.y, a.z, Clamp01(part.level));
        high.emplace_back(b.x, b.y, b.z, 0.f);
    }
    SetList(*m_Paint, "_PartLow", "_NumLevels", low);
    SetList(*m_Paint, "_PartHigh", "_NumLevels", high);
}

} // namespace game

template struct engine::Class<game::AircraftModel>;
