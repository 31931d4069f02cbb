/*
 * Turns described bodies into meshes and hangs them on objects. SolidShape lofts its hulls into
 * one mesh per group and keeps the result, which all models of the shape share. SolidModel makes
 * an object for each mesh, below the one its group names, and one for each socket. Its material is
 * its own, so damage shows on one model alone. Shape data must be complete before OnLoaded, since
 * building may begin there.
 */
#include "game/visuals/solid_shape.h"

#include "engine/objects/scene_object.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/renderer.h"
#include "engine/render/shape_builder.h"
#include "engine/render/window.h"

#include <algorithm>

namespace game {

void SolidShape::Visit(Fields& v) {
    v("hulls", hulls);
    v("sockets", sockets);
    v("upperA", upperA);
    v("upperB", upperB);
    v("lower", lower);
    v("dividing", dividing);
    v("patches", patches);
    v("surface", surface);
}

static bool IsBox(const HullSection& i_Section) {
    return i_Section.round >= 6;
}
// From the body's own frame, where it is built along z, into the model's.
static Vector3 Place(const HullPart& i_Part, const Vector3& p) {
    // Built along x, a body swaps x and z; along y, it swaps y and z. The cut at top comes after
    // that, so it works on the model's height.
    Vector3 placed = i_Part.along == HullAxis::X   ? Vector3(p.z, p.y, p.x)
                     : i_Part.along == HullAxis::Y ? Vector3(p.x, p.z, p.y)
                                                   : p;
    placed.y = std::min(placed.y, i_Part.top);
    return placed;
}
static void AddHull(const HullPart& i_Part, Mesh& io_Mesh) {
    // A single box section makes the whole body a box, so that all its rings have the same number
    // of points.
    const bool bBox = std::any_of(i_Part.sections.begin(), i_Part.sections.end(), IsBox);
    float widest = 0;
    for (const HullSection& section : i_Part.sections) widest = std::max({widest, section.width, section.height});
    const std::vector<HullSection> sections = Refine(i_Part.sections, bBox || i_Part.sections.size() < 3 ? 1 : 3);
    // Thin bodies get fewer points: 6 at 0.3 wide, 10 at 1, 16 at 8.
    const int points = bBox ? 8 : widest < 0.4f ? 6 : widest < 1.5f ? 10 : 16;
    // Half the step between eight points.
    const float turn = bBox ? c_Pi / 8 : 0; // flat sides up, not edges
    LoftSettings settings;
    settings.color = i_Part.bPainted ? c_Painted : SolidColor(i_Part.color);
    settings.crease = 40;
    // A repeat of 0 still gives one body.
    for (int copy = 0; copy < std::max(1, i_Part.repeat); ++copy)
        for (float side : {1.f, -1.f}) {
            if (side < 0 && !i_Part.bMirror) break;
            std::vector<Ring> rings;
            for (const HullSection& s : sections) {
                Ring& ring = rings.emplace_back(
                    SuperEllipse({i_Part.x, s.y, s.z}, s.width, s.height, bBox ? 14 : s.round, points, turn));
                for (Vector3& point : ring.points) {
                    // The step is added after the cut at top, so copies that climb are not
                    // flattened. Mirroring comes last and turns the step over too: with x 2 and a
                    // step of 1 aside, the second copy stands at 3 and -3.
                    point = Place(i_Part, point) + i_Part.step * float(copy);
                    point.x *= side;
                }
            }
            Loft(io_Mesh, rings, settings);
        }
}
std::vector<SolidShape::Part> SolidShape::Build() const {
    std::vector<Part> parts;
    for (const HullPart& hull : hulls) {
        auto part = std::find_if(parts.begin(), parts.end(), [&](const Part& p) { return p.group == hull.group; });
        // Groups keep the order in which they first appear; insert gives back a valid iterator
        // after the vector has grown.
        if (part == parts.end()) part = parts.insert(part, {hull.group, std::make_shared<Mesh>()});
        AddHull(hull, *part->mesh);
    }
    // Only once all hulls of a group are in its mesh.
    for (const Part& part : parts) {
        part.mesh->Weld();
        part.mesh->Finish();
    }
    return parts;
}
void SolidShape::OnLoaded() {
    // The work uses this shape, which must outlive it. Without a window nothing is built until
    // parts() is called.
    if (engine::Window::IsOpen()) m_Ahead.Begin([this] { return Build(); });
}
const std::vector<SolidShape::Part>& SolidShape::parts() const {
    if (m_Parts.empty()) m_Parts = m_Ahead.IsBegun() ? m_Ahead.Take() : Build();
    return m_Parts;
}

void SolidModel::Visit(Fields& v) {
    v("shape", shape);
}
void SolidModel::OnCreated() {
    Build();
}
static SceneObject* FindBelow(SceneObject& i_Object, std::string_view i_Name) {
    // Asks the object itself first, then goes down child by child; the first match wins.
    if (SceneObject* found = i_Object.Find(i_Name)) return found;
    for (SceneObject* child : i_Object.children())
        if (SceneObject* found = FindBelow(*child, i_Name)) return found;
    return nullptr;
}
void SolidModel::Build() {
    // What an earlier call made goes first, so building again leaves no doubles. Without a shape
    // the model stays bare.
    for (const Ref<SceneObject>& made : m_Made) Destroy(made);
    m_Made.clear();
    if (!shape) return;
    m_Paint = std::make_shared<engine::Material>(shape->surface);
    m_Paint->Set("_UpperA", shape->upperA);
    m_Paint->Set("_UpperB", shape->upperB);
    m_Paint->Set("_Lower", shape->lower);
    m_Paint->Set("_Dividing", shape->dividing);
    m_Paint->Set("_Patches", shape->patches);
    // A rebuilt model is whole again; damage has to be set afterwards.
    m_Paint->Set("_Damage", 0.f);
    auto add = [this](const std::string& i_Name, SceneObject& i_Parent) {
        SceneObject* made = SceneObject::Make(i_Name, &i_Parent);
        made->SetLayer(object().layer());
        m_Made.emplace_back(made);
        return made;
    };
    for (const SolidShape::Part& part : shape->parts()) {
        // A group whose object is not found hangs on the model itself instead of vanishing.
        SceneObject* parent = part.group.empty() ? &object() : FindBelow(object(), part.group);
        auto* renderer = add("Mesh", parent ? *parent : object())->AddComponent<MeshRenderer>();
        renderer->SetMesh(part.mesh);
        renderer->SetMaterial(m_Paint);
    }
    for (const SocketPoint& socket : shape->sockets)
        add(socket.name, object())->transform().SetLocalPose(socket.position, Quaternion::Euler(socket.rotation));
}
void SolidModel::SetDamage(float i_Level) {
    if (m_Paint) m_Paint->Set("_Damage", Clamp01(i_Level));
}

} // namespace game

template struct engine::Class<game::SolidShape>;
template struct engine::Class<game::SolidModel>;
