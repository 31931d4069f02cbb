/*
 * Builds a style's stack of behaviours from its asset and combines what they produce. Calculate
 * runs the behaviours in order and keeps each layer's view twice: as it came out, for the next
 * behaviour to refine, and in the aircraft's frame. ExtractCameraTransform chains the second kind
 * into one view. Behaviours have to be initialized before Calculate, since Execute gives the
 * origin for one that is not set up.
 */
#include "game/match/cameras/vehicle_camera_style.h"

#include "engine/objects/scene_object.h"
#include "engine/text/log.h"
#include "game/match/cameras/vehicle_camera.h"

namespace game {

// --- one behaviour ---

void VehicleCameraBehavior::Uninitialize() {
    // The flag is cleared before the hook runs, so a second call does nothing.
    if (std::exchange(m_bIsSetup, false)) OnUninitialize();
}
bool VehicleCameraBehavior::Execute(const VehicleCameraComponent& i_Camera, float dt,
                                    const VehicleCameraView& i_LastCameraView, const VehicleCameraView& i_CurrentView,
                                    bool i_bFirstApply, VehicleCameraView& o_View) {
    VehicleCameraView view;
    // The output starts blank: a position or rotation that OnExecute leaves alone is not carried
    // over from i_CurrentView.
    bool bDone = m_bIsSetup && OnExecute(i_Camera, dt, i_LastCameraView, i_CurrentView, i_bFirstApply, view);
    o_View = bDone ? view : VehicleCameraView::s_Origin;
    o_View.EnsureFov(bWriteFov());
    return bDone;
}
void VehicleCameraBehavior::NotifyGamePausedValueChanged(bool i_bGamePausedValue) {
    if (std::exchange(m_bIsGamePaused, i_bGamePausedValue) != i_bGamePausedValue)
        OnGamePausedValueChanged(i_bGamePausedValue);
}
void VehicleCameraBehavior::ComplainAboutData(const VehicleCameraComponent& i_Camera) const {
    SceneObject* target = i_Camera.targetVehicleGo();
    auto simple = [](const std::type_info& i_Type, const char* i_Missing) {
        const ClassInfo* info = Classes::Find(i_Type);
        return info ? info->simple : std::string(i_Missing);
    };
    Log::Warning("[{}] Trying to execute camera behavior on '{}' but data is not an instance of type '{}'.",
                 simple(typeid(*this), "#NULL_BEHAVIOR_TYPE"), target ? target->name() : "#NULL_TARGET",
                 simple(handledDataType(), "#NULL_BEHAVIOR_DATA_TYPE"));
}

// --- the stack ---

std::unique_ptr<VehicleCameraStyle> VehicleCameraStyle::BuildFromDataAsset(
    ZoName i_Id, const VehicleCameraStyleDataAsset* i_DataAsset) {
    if (i_Id.IsEmpty() || !i_DataAsset) return nullptr;
    auto style = std::make_unique<VehicleCameraStyle>(i_Id);
    style->SetSetup(i_DataAsset->setup());
    for (int i = 0; i < i_DataAsset->behaviorCount(); ++i) {
        const auto& entry = *i_DataAsset->GetBehavior(i);
        if (!entry.bIsValid() || entry.behaviorType()->IsAbstract()) continue;
        // This pointer owns the object until the cast has succeeded. One of an unsuitable class is
        // deleted on continue; otherwise ownership moves on to the style.
        std::unique_ptr<Tracked> made(entry.behaviorType()->make());
        auto* behavior = dynamic_cast<VehicleCameraBehavior*>(made.get());
        if (!behavior) continue;
        (void)made.release();
        behavior->bNewTransformLayer = entry.bNewTransformLayer;
        // Data goes in before SetCameraStyles calls Init, so a behaviour's own Init can already
        // read it.
        behavior->SetData(entry.data.get());
        style->AddBehavior(std::unique_ptr<VehicleCameraBehavior>(behavior));
    }
    return style;
}
void VehicleCameraStyle::AddBehavior(std::unique_ptr<VehicleCameraBehavior> i_Behavior) {
    if (!i_Behavior) return;
    m_Behaviors.push_back(std::move(i_Behavior));
    // One slot for each behaviour is enough, as each can begin at most one layer, so the index in
    // Calculate stays in range. Slots left over hold the origin without an angle and change
    // nothing when the layers are chained.
    m_RawLayers.emplace_back();
    m_Layers.emplace_back();
}
void VehicleCameraStyle::Init() {
    for (auto& behavior : m_Behaviors) behavior->Initialize();
}
void VehicleCameraStyle::Uninit() {
    for (auto& behavior : m_Behaviors) behavior->Uninitialize();
}
void VehicleCameraStyle::NotifyGamePausedValueChanged(bool i_bGamePausedValue) {
    for (auto& behavior : m_Behaviors) behavior->NotifyGamePausedValueChanged(i_bGamePausedValue);
}

void VehicleCameraStyle::Calculate(const VehicleCameraComponent& i_Camera, float dt,
                                   const VehicleCameraView& i_PrevCameraView, bool i_bFirstApply) {
    SceneObject* target = i_Camera.targetVehicleGo();
    int layer = -1;
    for (auto& behavior : m_Behaviors) {
        // Flags of true, false, true put the behaviours in layers 0, 0 and 1; the third slot stays
        // unused.
        if (behavior->bNewTransformLayer) ++layer;
        if (layer < 0) continue; // refines a layer that nobody has begun
        VehicleCameraView &raw = m_RawLayers[size_t(layer)], &local = m_Layers[size_t(layer)], view;
        behavior->Execute(i_Camera, dt, i_PrevCameraView, raw, i_bFirstApply, view);
        // The raw view stays in the behaviour's own space, so the next one in a layer refines a
        // world pose as a world pose. Only the local copy is converted below, and without a target
        // it remains as it is.
        raw = local = view;
        if (!target || behavior->space() != VehicleCameraBehavior::Space::World) continue;
        local.position = target->transform().InverseTransformPoint(view.position);
        local.rotation = target->transform().rotation().inverse() * view.rotation;
    }
}
VehicleCameraView VehicleCameraStyle::ExtractCameraTransform(const Transform* i_Reference) const {
    VehicleCameraView view;
    if (i_Reference) {
        view.position = i_Reference->position();
        view.rotation = i_Reference->rotation();
    }
    for (const VehicleCameraView& layer : m_Layers) {
        // The offset is turned by the layers before it, not by its own rotation, so position must
        // come first. If the first layer turns the view by 90 degrees, a forward offset in the
        // second leads to the aircraft's side.
        view.position += view.rotation * layer.position;
        view.rotation = view.rotation * layer.rotation;
        // The last layer with an angle wins: 65, 40 and none give 40.
        if (layer.HasValidFov()) view.fov = layer.fov;
    }
    return view;
}

} // namespace game

template struct engine::Class<game::VehicleCameraStyleSetup>;
template struct engine::Class<game::VehicleCameraBehaviorData>;
template struct engine::Class<game::VehicleCameraStyleDataAsset>;
template struct engine::Class<game::CameraSetDataAsset>;
