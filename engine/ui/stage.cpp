/*
 * Fits a virtual screen to the window and keeps its cameras in step with it. UpdateScale derives
 * the height from the window's shape and the modifiers; the width and the corners follow from that
 * height whenever they are asked for. It runs on enabling and when the window is resized. Enabled
 * stages stand in a shared list, which decides the current one and the order among equals.
 */
#include "engine/ui/stage.h"

#include "engine/math/smoothing.h"
#include "engine/objects/fields.h"
#include "engine/objects/layers.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/window.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_renderer.h"

#include <algorithm>

namespace engine {

// In the order of enabling: a stage that is disabled and enabled again goes to the end.
static std::vector<Stage*> s_Stages;

Stage* Stage::Current() {
    return s_Stages.empty() ? nullptr : s_Stages.front();
}

void Stage::Visit(Fields& v) {
    v("width", width);
    v("height", height);
    v("order", order);
}

float Stage::activeWidth() const {
    return float(m_ActiveHeight) * float(Window::width()) / float(std::max(1, Window::height()));
}
int Stage::place() const {
    int place = int(std::find(s_Stages.begin(), s_Stages.end(), this) - s_Stages.begin());
    // The order outweighs the position in the list as long as fewer than 100 stages are enabled.
    return order * 100 + place;
}

std::array<Vector3, 4> Stage::localCorners() const {
    float w = activeWidth() / 2, h = float(m_ActiveHeight) / 2;
    return {Vector3(-w, -h), Vector3(-w, h), Vector3(w, h), Vector3(w, -h)};
}

void Stage::UpdateScale() {
    float w = float(std::max(1, Window::width())), h = float(std::max(1, Window::height()));
    // A window narrower than the design keeps the full width and gains height: 1024x768 gives 1920
    // * 768 / 1024 = 1440.
    float fitted = w / h >= float(width) / float(height) ? float(height) : RoundHalfEven(float(width) * h / w);
    float product = 1;
    for (const auto& modifier : m_Modifiers) product *= modifier.second();
    // Modifiers of 0.9 in all make 1080 units into 1200, so widgets of the same size look smaller.
    // A product near zero or below counts as 1.
    m_Multiplier = product > c_Tiny ? 1 / product : 1;
    m_ActiveHeight = int(RoundHalfEven(fitted * m_Multiplier));
    for (const Ref<Camera>& camera : {m_Camera, m_SharpCamera}) {
        if (!camera) continue;
        camera->orthographicSize = float(m_ActiveHeight) / 2;
        camera->depth = (camera == m_Camera ? 100.f : 110.f) + 0.1f * float(order);
    }
}

int Stage::AddHeightModifier(std::function<float()> i_Modifier) {
    // Ids start at 1. Neither adding nor removing rescales; that waits for the next UpdateScale.
    m_Modifiers.emplace_back(++m_LastId, std::move(i_Modifier));
    return m_LastId;
}
void Stage::RemoveHeightModifier(int i_Id) {
    std::erase_if(m_Modifiers, [&](const auto& entry) { return entry.first == i_Id; });
}

void Stage::OnCreated() {
    auto make = [&](const char* name, float depth, uint32_t layers) {
        auto* camera = SceneObject::Make(name, &object())->AddComponent<Camera>();
        camera->transform().SetLocalPosition({0, 0, -1000});
        camera->bOrthographic = true;
        camera->nearPlane = 0;
        camera->farPlane = 2000;
        camera->clear = ClearMode::Nothing;
        camera->depth = depth;
        camera->layerMask = layers;
        return camera;
    };
    m_Camera = make("Camera", 100, LayerMask({"UI", "NotInteractableUI"}));
    m_SharpCamera = make("SharpCamera", 110, LayerMask({"UINoBlur"}));
    Window::onResized().Subscribe(Callback<>(this, [this] {
        // The height must be new before the anchors are, because localCorners is computed from it.
        UpdateScale();
        UpdateHierarchyAnchors(&transform(), false);
    }));
}
void Stage::OnEnabled() {
    UIRenderer::Connect();
    Pointer::Connect();
    s_Stages.push_back(this);
    UpdateScale();
    Box::OnEnabled();
}
void Stage::OnDisabled() {
    std::erase(s_Stages, this);
    Box::OnDisabled();
}

} // namespace engine

template struct engine::Class<engine::Stage>;
