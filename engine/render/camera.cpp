/*
 * Keeps the list of enabled cameras and converts points between the world, the viewport and the
 * screen. OnEnabled and OnDisabled maintain a list of bare pointers, which all() sorts in place
 * and main() searches. The way to the screen goes through view() and projection(); ScreenToWorld
 * works back from the field of view or the orthographic size, and ScreenRay joins two of its
 * points. Sizes come from the target, or from the window if there is none.
 */
#include "engine/render/camera.h"

#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/render/render_texture.h"
#include "engine/render/window.h"

#include <algorithm>

namespace engine {

namespace {
std::vector<Camera*> s_Cameras;
Event<Camera&> s_OnAfterCamera;
} // namespace

int Camera::outputWidth() const {
    return target ? target->width() : Window::width();
}
int Camera::outputHeight() const {
    return target ? target->height() : Window::height();
}
int Camera::pixelWidth() const {
    return int(std::lround(viewport.width * float(outputWidth())));
}
int Camera::pixelHeight() const {
    return int(std::lround(viewport.height * float(outputHeight())));
}
float Camera::aspect() const {
    // A viewport less than a pixel high would otherwise divide by zero.
    return float(pixelWidth()) / float(std::max(1, pixelHeight()));
}

Matrix4 Camera::view() const { // the scale of its object does not count
    Quaternion back = transform().rotation().inverse();
    // The inverse of the camera's pose: unturned at z = 10, it takes a point at z = 13 to z = 3.
    return Matrix4::TRS(back * -transform().position(), back, Vector3::One());
}
Matrix4 Camera::projection() const {
    if (!bOrthographic) return Matrix4::Perspective(fieldOfView, aspect(), nearPlane, farPlane);
    float h = orthographicSize, w = h * aspect();
    return Matrix4::Orthographic(-w, w, -h, h, nearPlane, farPlane);
}

Vector3 Camera::WorldToViewport(const Vector3& i_Point) const {
    Vector3 seen = view().MultiplyPoint3x4(i_Point);
    Vector4 clip = projection() * Vector4(seen, 1);
    // A point level with the eye can have w = 0; dividing by 1 instead keeps the result finite.
    float w = clip.w != 0 ? clip.w : 1;
    // Clip space runs from -1 to 1, the viewport from 0 to 1: x = 3 with w = 6 gives 0.75. The
    // depth is taken from view space, so it stays a distance.
    return {clip.x / w / 2 + 0.5f, clip.y / w / 2 + 0.5f, seen.z};
}
Vector3 Camera::WorldToScreen(const Vector3& i_Point) const {
    Vector3 p = WorldToViewport(i_Point);
    return {(viewport.x + p.x * viewport.width) * float(outputWidth()),
            (viewport.y + p.y * viewport.height) * float(outputHeight()), p.z};
}
Vector3 Camera::ScreenToWorld(const Vector3& i_Point) const {
    float x = ((i_Point.x / float(outputWidth()) - viewport.x) / viewport.width) * 2 - 1;
    float y = ((i_Point.y / float(outputHeight()) - viewport.y) / viewport.height) * 2 - 1;
    // Half the height of the view at that distance: 60 degrees at 10 m give about 5.8 m. An
    // orthographic view is equally high at every distance.
    float h = bOrthographic ? orthographicSize : std::tan(fieldOfView * c_DegToRad / 2) * i_Point.z;
    return transform().position() + transform().rotation() * Vector3(x * h * aspect(), y * h, i_Point.z);
}
void Camera::ScreenRay(Vector2 i_Point, Vector3& o_Origin, Vector3& o_Direction) const {
    o_Origin = ScreenToWorld({i_Point, nearPlane});
    // Two points one unit apart in depth give the direction for both kinds of projection.
    o_Direction = (ScreenToWorld({i_Point, nearPlane + 1}) - o_Origin).normalized();
}

Camera* Camera::main() {
    // Goes by the list's present order: that of enabling, until all() sorts it by depth.
    for (Camera* camera : s_Cameras)
        if (camera->object().tag() == "MainCamera") return camera;
    return nullptr;
}
const std::vector<Camera*>& Camera::all() {
    // Being stable, the sort keeps cameras of equal depth in the order they had. The caller gets
    // the list itself, which changes as cameras are enabled or disabled.
    std::stable_sort(s_Cameras.begin(), s_Cameras.end(), [](Camera* a, Camera* b) { return a->depth < b->depth; });
    return s_Cameras;
}
EventPort<Camera&>& Camera::onAfterCamera() {
    return s_OnAfterCamera.port();
}
void RaiseAfterCamera(Camera& i_Camera) {
    s_OnAfterCamera.Raise(i_Camera);
}

void Camera::OnEnabled() {
    s_Cameras.push_back(this);
}
void Camera::OnDisabled() {
    std::erase(s_Cameras, this);
}

void Camera::Visit(Fields& v) {
    v("fieldOfView", fieldOfView);
    v("near", nearPlane);
    v("far", farPlane);
    v("orthographic", bOrthographic);
    v("orthographicSize", orthographicSize);
    v("viewport", viewport);
    v("depth", depth);
    v("layers", layerMask, LayerNames{});
    v("clear", clear);
    v("background", background);
}

} // namespace engine

template struct engine::Class<engine::Camera>;
