/*
 * Moves things smoothly to a target, and uses that to bring a scroll area to rest on a child. When
 * a drag ends, Recenter chooses the child, CenterOn turns it into a target for the area, and
 * GlideTo covers the way frame by frame. A new drag switches the glide off.
 */
#include "engine/ui/glide.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace engine {

void GlideTo::Visit(Fields& v) {
    v("target", target);
    v("strength", strength);
}

GlideTo* GlideTo::Begin(SceneObject& i_Object, const Vector3& i_Target, float i_Strength) {
    // Uses the glide that is already there, so a second call aims it anew instead of adding a
    // rival.
    auto* glide = i_Object.GetOrAddComponent<GlideTo>();
    glide->target = i_Target;
    glide->strength = i_Strength;
    glide->SetEnabled(true);
    return glide;
}

void GlideTo::OnUpdate() {
    Vector3 now = transform().localPosition();
    // The exponent makes the pace independent of the frame rate. At strength 10 and 60 frames a
    // second, each frame covers about 15% of what is left.
    Vector3 next = Lerp(now, target, 1 - std::exp(-strength * Clock::unscaledDeltaTime));
    bool bThere = (target - next).magnitude() < 0.25f; // less than anybody sees
    if (bThere) next = target;
    auto* area = GetComponent<ScrollArea>();
    if (area && area->pane())
        area->MoveRelative((next - now).xy());
    else
        transform().SetLocalPosition(next);
    if (!bThere) return;
    // Disabled before the event, so that a listener may call Begin again and the new glide stays
    // on.
    SetEnabled(false);
    onFinished.Raise();
}

void SnapToChild::Visit(Fields& v) {
    v("strength", strength);
}
void SnapToChild::OnEnabled() {
    ScrollArea* area = GetComponentInParent<ScrollArea>(true);
    // The same area again means that the listeners are already there; a second set would handle
    // each drag twice.
    if (!area || m_Area == area) return;
    m_Area = area;
    area->onDragStarted().Subscribe(Callback<>(this, [this] {
        if (auto* glide = m_Area->GetComponent<GlideTo>()) glide->SetEnabled(false);
    }));
    area->onDragFinished().Subscribe(Callback<>(this, [this] {
        // The subscription outlasts disabling, hence the check.
        if (IsActiveAndEnabled()) Recenter();
    }));
}

Vector3 SnapToChild::Middle() const {
    auto corners = m_Area->pane()->worldCorners();
    return (corners[0] + corners[2]) / 2;
}

void SnapToChild::Recenter() {
    if (!m_Area || !m_Area->pane()) return;
    constexpr float c_Onward = 0.15f; // seconds of the present movement that count
    // In the space of this object, like the children's local positions. Contents moving at -400
    // would go 60 further left, so the child is sought 60 to the right of the middle.
    Vector3 middle = transform().InverseTransformPoint(Middle()) - Vector3(m_Area->momentum * c_Onward);
    SceneObject* nearest = nullptr;
    float least = 0;
    for (SceneObject* child : object().children()) {
        if (!child->activeInHierarchy()) continue;
        float away = (child->transform().localPosition() - middle).xy().sqrMagnitude();
        if (!nearest || away < least) {
            nearest = child;
            least = away;
        }
    }
    // Without an active child this is null, which clears the centered object and starts no glide.
    CenterOn(nearest);
}

void SnapToChild::CenterOn(SceneObject* i_Child) {
    m_Centered = i_Child;
    if (!i_Child || !m_Area || !m_Area->pane()) return;
    Transform& pane = m_Area->transform();
    Vector3 away = pane.InverseTransformPoint(i_Child->transform().position()) - pane.InverseTransformPoint(Middle());
    if (!m_Area->canMoveHorizontally()) away.x = 0;
    if (!m_Area->canMoveVertically()) away.y = 0;
    away.z = 0;
    m_Area->Settle();
    // The contents go the opposite way: a child 120 right of the middle needs them 120 further
    // left.
    GlideTo::Begin(m_Area->object(), pane.localPosition() - away, strength)->onFinished.Set(Callback<>(this, [this] {
        onFinished.Raise();
    }));
}

} // namespace engine

template struct engine::Class<engine::GlideTo>;
template struct engine::Class<engine::SnapToChild>;
