/*
 * Keeps the lists of enabled environments and renderers, answers what a view has to draw, and
 * draws meshes. Components enter and leave the lists as they are switched on and off. The lists
 * hold plain pointers, so OnDisabled must run before a component is gone. For drawing, places are
 * given relative to the eye by View::FromEye; shadows use places in the world.
 */
#include "engine/render/renderer.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/environment.h"
#include "engine/render/gl.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"

#include <algorithm>

namespace engine {

// --- environment ---

namespace {
std::vector<Environment*> s_Environments;
std::vector<Renderer*> s_Renderers;
} // namespace

Vector3 Environment::toSun() const {
    return Quaternion::Euler(-sunHeight, sunHeading, 0) * Vector3::Forward();
}
Environment* Environment::Current() {
    // The one enabled last counts. When it is switched off, the one enabled before it takes over
    // again.
    return s_Environments.empty() ? nullptr : s_Environments.back();
}
void Environment::PrepareAhead() const {
    if (!clouds) return;
    clouds->bColor = false;
    clouds->bMipmaps = clouds->bRepeat = true;
    clouds->PrepareAhead();
}
void Environment::OnEnabled() {
    s_Environments.push_back(this);
    PrepareAhead();
}
void Environment::OnDisabled() {
    std::erase(s_Environments, this);
}
void Environment::Visit(Fields& v) {
    v("sunHeight", sunHeight);
    v("sunHeading", sunHeading);
    v("sun", sun);
    v("zenith", zenith);
    v("horizon", horizon);
    v("glow", glow);
    v("ambient", ambient);
    v("sunPower", sunPower);
    v("haze", haze);
    v("exposure", exposure);
    v("landTint", landTint);
    v("seaTint", seaTint);
    v("vignette", vignette);
    v("rain", rain);
    v("snow", snow);
    v("wind", wind);
    v("softFrom", softFrom);
    v("alwaysShadows", bAlwaysShadows);
    v("clouds", clouds);
    v("cloudTurn", cloudTurn);
    v("cloudCover", cloudCover);
    v("cloudSeed", cloudSeed);
}

// --- renderers ---

void Renderer::OnEnabled() {
    s_Renderers.push_back(this);
}
void Renderer::OnDisabled() {
    std::erase(s_Renderers, this);
}
const std::vector<Renderer*>& Picture::renderers() {
    return s_Renderers;
}

bool View::Sees(const Bounds& b) const {
    // The planes look inwards. Added to the distance of the center is how far the box reaches
    // towards the plane: with a center 1 outside, extents of 1.5 along the normal still reach 0.5
    // inside, while 0.5 do not. A box that is outside near a corner of the view may still pass,
    // which costs only a needless drawing.
    for (const Vector4& p : planes)
        if (Dot(p.xyz(), b.center) + p.w + std::fabs(p.x) * b.extents.x + std::fabs(p.y) * b.extents.y +
                std::fabs(p.z) * b.extents.z <
            0)
            return false;
    return true;
}

bool View::IsForThisDistance(const Renderer& i_Renderer) const {
    if (!i_Renderer.middle) return true;
    const float distance = Distance(i_Renderer.middle->position(), eye) / zoom;
    // The far end is left out, so that of two neighbours sharing a limit exactly one is drawn.
    // With a zoom of 4, a thing 1000 away counts as 250 away.
    return distance >= i_Renderer.nearest && distance < i_Renderer.farthest;
}
Matrix4 View::FromEye(const Transform& i_Place) const {
    Vector3 place = i_Place.position() - eye;
    // In the world a place is known to a millimetre, which trembles on a panel before one's nose. So what the eye sits in
    // is put together without the world.
    Vector3 inSeat;
    const Transform* seat = camera->seat.get();
    // Climbs from the place to the seat, taking the point from each one's own coordinates into its
    // parent's. Without a seat, or if the seat is not among the parents, the difference in the
    // world stays.
    for (const Transform* at = seat ? &i_Place : nullptr; at; at = at->parent()) {
        if (at == seat) {
            // Right only while the eye really is at placeInSeat of this seat, as eye itself is not
            // used here.
            place = seat->rotation() * (seat->scale() * (inSeat - camera->placeInSeat));
            break;
        }
        inSeat = at->localPosition() + at->localRotation() * (at->localScale() * inSeat);
    }
    return Matrix4::TRS(place, i_Place.rotation(), i_Place.scale());
}

Material& MeshRenderer::material() {
    // The flag is set at the first call, which copies; later calls give the same copy, so changes
    // add up and other renderers do not see them.
    if (!std::exchange(m_bOwnMaterial, true))
        m_Material = std::make_shared<Material>(m_Material ? m_Material->Copy() : Material());
    return *m_Material;
}
Bounds MeshRenderer::localBounds() const {
    return m_Mesh ? m_Mesh->bounds() : Bounds();
}
Bounds MeshRenderer::bounds() const {
    Bounds local = localBounds();
    const Transform& place = transform();
    Vector3 extents;
    // Turns each half edge by itself and adds up the absolute parts, which gives the upright box
    // around the turned one. Half sizes of 1 and 1 turned by 45 degrees give 0.71 + 0.71 = 1.41.
    for (int axis = 0; axis < 3; ++axis) {
        Vector3 part = place.TransformVector(
            {axis == 0 ? local.extents.x : 0, axis == 1 ? local.extents.y : 0, axis == 2 ? local.extents.z : 0});
        extents += Vector3(std::fabs(part.x), std::fabs(part.y), std::fabs(part.z));
    }
    return {place.TransformPoint(local.center), extents};
}
bool MeshRenderer::IsTransparent() const {
    return m_Material && m_Material->queue >= 3000;
}
void MeshRenderer::Draw(const View& i_View) {
    if (!m_Mesh || !m_Material) return;
    gl::Program* program = gl::Program::Load(m_Material->shader);
    // Must come before the program is used, as the pointer is not checked here.
    if (!Picture::PrepareProgram(program, i_View)) return;
    program->Set("u_Model", i_View.FromEye(transform()));
    // A program keeps its values from one drawing to the next. Without these, a material that
    // leaves one out would show that of the mesh drawn before; Apply must follow, to put its own
    // over them.
    if (m_Material->shader == "lit") { // what a material may leave out
        program->Set("_Color", Color());
        program->Set("_Gloss", 0.2f);
        program->Set("_Emission", 0.f);
        program->Set("_Opacity", 1.f);
    }
    m_Material->Apply(*program);
    gl::SetCull(!m_Material->bTwoSided);
    m_Mesh->Draw();
    ++Picture::drawCalls;
}
void MeshRenderer::DrawShadow(gl::Program& i_Program) {
    if (!m_Mesh || IsTransparent()) return;
    i_Program.Set("u_Model", transform().localToWorld());
    m_Mesh->Draw();
}

} // namespace engine

template struct engine::Class<engine::Environment>;
template struct engine::Class<engine::MeshRenderer>;
