/*
 * Turns the view that the selected style works out in the target's frame into a world pose and an
 * angle of view. Each tick EvaluateTransition compares the selected style with the one last shown
 * and, if they differ, stores the present view as the start of a glide. Frame then runs the style,
 * blends from that start, places the result in the world and remembers the target's pose for the
 * next comparison. Selecting a style or setting a new target goes through the same two steps with
 * a time step of zero, so the change shows at once.
 */
#include "game/match/cameras/vehicle_camera.h"

#include "engine/objects/scene_object.h"
#include "framework/core/math_library.h"
#include "game/match/combat/vehicle_looks.h"

namespace game {

void VehicleCameraComponent::OnCreated() {
    m_CameraComponent = GetComponentInChildren<Camera>(true);
}
void VehicleCameraComponent::OnEnabled() {
    CameraComponent::OnEnabled();
    CacheTarget();
}
void VehicleCameraComponent::OnDisabled() {
    m_TargetChanged = false;
    m_LastCameraStyleIndexRun = -1; // what follows smoothly begins anew
    m_TransitionStartView = {};
    CameraComponent::OnDisabled();
}
void VehicleCameraComponent::SetCameraFov(float i_Fov) {
    if (m_CameraComponent) m_CameraComponent->fieldOfView = i_Fov;
}

// --- styles ---

void VehicleCameraComponent::AddCameraStyle(std::unique_ptr<VehicleCameraStyle> i_CameraStyle) {
    if (i_CameraStyle) m_CameraStyles.push_back(std::move(i_CameraStyle));
}
void VehicleCameraComponent::ClearCameraStyles() {
    // A style has no destructor that would do this, so its behaviours must be uninitialized before
    // the list lets go of them.
    for (auto& style : m_CameraStyles) style->Uninit();
    m_CameraStyles.clear();
}
void VehicleCameraComponent::SetCameraStyles(const CameraSetDataAsset& i_Set) {
    ClearCameraStyles();
    for (int i = 0; i < i_Set.entryCount(); ++i) {
        auto style = VehicleCameraStyle::BuildFromDataAsset(i_Set.GetEntry(i)->id,
                                                            i_Set.GetEntry(i)->cameraStyleDataAsset.get());
        // AddCameraStyle does not initialize: a style added directly must have had its Init, or
        // its behaviours will not execute. An entry that yields no style is dropped, so indices
        // can differ from those in the set: if the second of three entries fails, the third gets
        // index 1.
        if (style) style->Init();
        AddCameraStyle(std::move(style));
    }
    m_bGamePausedChanged |= m_bGamePausedValue; // the new behaviours do not know yet that the menu is open
}
int VehicleCameraComponent::IndexOf(ZoName i_Id) const {
    for (int i = 0; i < cameraStyleCount(); ++i)
        if (m_CameraStyles[size_t(i)]->id() == i_Id) return i;
    return -1;
}
ZoName VehicleCameraComponent::currentCameraStyleId() const {
    VehicleCameraStyle* style = GetCameraStyleByIndex(m_CurrentCameraStyleIndex);
    return style ? style->id() : ZoName::s_EmptyName;
}
void VehicleCameraComponent::SelectCameraById(ZoName i_Id, float i_TransitionTime) {
    // The test for -1 matters, because SelectCameraByIndex would wrap it around and an unknown id
    // would select the last style.
    if (int index = IndexOf(i_Id); index >= 0) SelectCameraByIndex(index, i_TransitionTime);
}
void VehicleCameraComponent::SelectCameraByIndex(int i_Index, float i_TransitionTime) {
    // With three styles 3 becomes 0 and -1 becomes 2. With none the result is -1 and the selection
    // stays. Selecting the current style again neither restarts a glide nor raises the event.
    int index = CircularIndex(i_Index, cameraStyleCount());
    if (index < 0 || index == m_CurrentCameraStyleIndex) return;
    m_CurrentCameraStyleIndex = index;
    if (m_ThisFrameCameraStyle < 0) {
        // Making both indices equal keeps EvaluateTransition from storing a start view and
        // starting the timer.
        m_ThisFrameCameraStyle = index;
        i_TransitionTime = 0; // there is nothing to glide from
    }
    // Must be set before AlignToTarget, where EvaluateTransition copies it into the timer.
    m_TransitionTime = i_TransitionTime;
    AlignToTarget();
    ApplyStyleSetup(targetVehicleGo(), GetCameraStyleByIndex(index));
    m_OnCameraStyleChangedEvent.Raise(*this, currentCameraStyleId());
}
void VehicleCameraComponent::ApplyStyleSetup(SceneObject* i_Target, const VehicleCameraStyle* i_Style) {
    auto* looks = i_Target ? i_Target->GetComponent<IVehicleLooks>() : nullptr;
    if (!looks) return;
    const VehicleCameraStyleSetup* setup = i_Style ? i_Style->setup() : nullptr;
    // No setup means pilots shown and cockpit hidden. That differs from a setup left at its
    // defaults, which hides both.
    looks->SetPilotsCanBeVisible(!setup || setup->bShowPilots);
    looks->SetCockpitCanBeVisible(setup && setup->bShowCockpit);
}

// --- the target ---

void VehicleCameraComponent::SetTargetVehicleGo(SceneObject* i_TargetVehicleGo) {
    // Only the same non-null target is skipped; setting null runs through everything below, even
    // when there was no target.
    if (m_TargetVehicleGo && m_TargetVehicleGo == i_TargetVehicleGo) return;
    // Gives the old target its default looks back while it is still the current one. A glide under
    // way is not stopped by the switch: its start view is relative to the target and so carries
    // over to the new one.
    ApplyStyleSetup(targetVehicleGo(), nullptr);
    m_TargetVehicleGo = i_TargetVehicleGo;
    ApplyStyleSetup(targetVehicleGo(), GetCameraStyleByIndex(m_CurrentCameraStyleIndex));
    m_TargetChanged = true;
    CacheTarget();
    AlignToTarget();
    m_OnTargetChangedEvent.Raise(*this, i_TargetVehicleGo);
}
void VehicleCameraComponent::CacheTarget() {
    m_LastTargetGoPosition = {};
    m_LastTargetGoRotation = {};
    // Without a target the remembered pose has to stand for the world's own frame, and a scale of
    // zero could not be inverted.
    m_LastTargetGoScale = Vector3::One();
    if (!m_TargetVehicleGo) return;
    const Transform& target = m_TargetVehicleGo->transform();
    m_LastTargetGoPosition = target.position();
    m_LastTargetGoRotation = target.rotation();
    m_LastTargetGoScale = target.scale();
}

// --- the frame ---

void VehicleCameraComponent::AlignToTarget() {
    EvaluateTransition();
    // No time passes, so a glide that has just begun shows its start view: 1 - 0.5 / 0.5 gives a
    // part of 0.
    Frame(0);
}
void VehicleCameraComponent::LateTick(float i_DeltaTime) {
    EvaluateTransition();
    Frame(i_DeltaTime);
}
void VehicleCameraComponent::EvaluateTransition() {
    if (m_ThisFrameCameraStyle >= 0 && m_ThisFrameCameraStyle != m_CurrentCameraStyleIndex) {
        // The camera still stands where the last frame left it, and so does this memory of the target.
        m_TransitionStartView.position = ZoMath::InverseTransformPoint(m_LastTargetGoPosition, m_LastTargetGoRotation,
                                                                       m_LastTargetGoScale, transform().position());
        m_TransitionStartView.rotation = m_LastTargetGoRotation.inverse() * transform().rotation();
        m_TransitionStartView.fov = GetCameraFov();
        // The start is the pose on screen, blended or not, so a style chosen in the middle of a
        // glide takes over without a jump.
        m_TransitionTimer = m_TransitionTime;
    }
    m_ThisFrameCameraStyle = m_CurrentCameraStyleIndex;
}
void VehicleCameraComponent::Frame(float i_DeltaTime) {
    VehicleCameraStyle* style = GetCameraStyleByIndex(m_ThisFrameCameraStyle);
    // All styles are told, not just the one running, so that one selected later already knows.
    if (std::exchange(m_bGamePausedChanged, false) && style)
        for (auto& each : m_CameraStyles) each->NotifyGamePausedValueChanged(m_bGamePausedValue);
    if (style) {
        // The single | makes both exchanges run. With || a change of target would leave the last
        // style index stale, and a style changed along with it would count as first applied again
        // in the next frame.
        bool bFirstApply = std::exchange(m_TargetChanged, false) |
                           (std::exchange(m_LastCameraStyleIndexRun, m_ThisFrameCameraStyle) != m_ThisFrameCameraStyle);
        style->Calculate(*this, i_DeltaTime, {transform().position(), transform().rotation(), GetCameraFov()},
                         bFirstApply);
    }
    const Transform* target = m_TargetVehicleGo ? &m_TargetVehicleGo->transform() : nullptr;
    // All of it in the aircraft's frame, where small numbers stay exact.
    VehicleCameraView view = style ? style->ExtractCameraTransform(nullptr) : VehicleCameraView();
    // If no layer gave an angle, or there is no style, this makes it 60 degrees.
    view.EnsureFov(true);
    // Counted down before use: a glide of 0.5 s with a first tick of 0.1 s leaves 0.4 and shows a
    // part of 0.2. At zero the blend is skipped and the style's view stands alone.
    m_TransitionTimer = std::max(m_TransitionTimer - i_DeltaTime, 0.f);
    if (m_TransitionTimer != 0) {
        float part = m_TransitionTime > c_Tiny ? Clamp01(1 - m_TransitionTimer / m_TransitionTime) : 1;
        const VehicleCameraView& from = m_TransitionStartView;
        view.position = Lerp(from.position, view.position, part);
        view.rotation = Slerp(from.rotation, view.rotation, part);
        view.fov = Lerp(from.fov, view.fov, part);
    }
    // Has to precede the step into world space below, as placeInSeat is relative to the target.
    if (m_CameraComponent) {
        m_CameraComponent->seat = target;
        m_CameraComponent->placeInSeat = view.position;
    }
    if (target) {
        view.position = target->position() + target->rotation() * view.position;
        view.rotation = target->rotation() * view.rotation;
    }
    Show(view);
    CacheTarget();
}
void VehicleCameraComponent::Show(const VehicleCameraView& i_View) {
    transform().SetPose(i_View.position, i_View.rotation);
    SetCameraFov(i_View.fov);
}

} // namespace game

template struct engine::Class<game::VehicleCameraComponent>;
