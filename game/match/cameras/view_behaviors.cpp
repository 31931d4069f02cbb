/*
 * Works out angles of view and a shake from the target's state and the game's options. The
 * behaviours for the angle start from what their layer has so far and either replace it or scale
 * it; the scaling ones keep a CameraFade between frames so that the change comes gradually. The
 * shake keeps no state and takes its rotation straight from the clock. Each run looks up the
 * target's components afresh, so a change of target needs no extra handling here.
 */
#include "game/match/cameras/view_behaviors.h"

#include "engine/objects/scene_object.h"
#include "engine/time/clock.h"
#include "game/common/game_options.h"
#include "game/match/ai/aim_assist.h"
#include "game/match/aircraft/aircraft_physics.h"
#include "game/match/cameras/vehicle_camera.h"
#include "game/match/combat/guns/guns.h"

#include <algorithm>

namespace game {

using View = VehicleCameraView;

void FovOverrideCameraBehaviorData::Visit(Fields& v) {
    v("optionKey", optionKey);
    v("default", defaultOptionKeyValue);
}
void WepCameraBehaviorData::Visit(Fields& v) {
    v("fadeIn", fadeInTime);
    v("fadeOut", fadeOutTime);
}
void AimAssistCameraBehaviorData::Visit(Fields& v) {
    v("fadeIn", fadeInTime);
    v("fadeOut", fadeOutTime);
}
void FireShakeCameraBehaviorData::ShakeEntry::Visit(Fields& v) {
    v("reason", reason);
    v("scaleX", scaleX);
    v("scaleY", scaleY);
    v("frequencyX", frequencyX);
    v("frequencyY", frequencyY);
}
void FireShakeCameraBehaviorData::Visit(Fields& v) {
    v("entries", shakeEntries);
}
const FireShakeCameraBehaviorData::ShakeEntry* FireShakeCameraBehaviorData::GetShakeEntryByReason(
    ShakeReason i_Reason) const {
    // Needed because None is also the default reason of an entry: one left that way would
    // otherwise be found and shake the camera all the time.
    if (i_Reason == ShakeReason::None) return nullptr;
    auto found = std::find_if(shakeEntries.begin(), shakeEntries.end(),
                              [=](const ShakeEntry& e) { return e.reason == i_Reason; });
    return found != shakeEntries.end() ? &*found : nullptr;
}

void CameraFade::Step(bool i_bIn, float i_DeltaTime, float i_FadeInTime, float i_FadeOutTime) {
    const float time = i_bIn ? i_FadeInTime : i_FadeOutTime;
    // The times are for the whole way from 0 to 1: with 0.5 s, a step of 0.1 s moves the factor by
    // 0.2. Turning back halfway goes on from the present factor without a jump. A time near zero
    // switches at once and avoids the division.
    const float part = time > c_Tiny ? i_DeltaTime / time : 1;
    m_Factor = Clamp01(m_Factor + (i_bIn ? part : -part));
}

template <class T>
static const T* Of(const VehicleCameraComponent& i_Camera) {
    const SceneObject* target = i_Camera.targetVehicleGo();
    return target ? target->GetComponent<T>() : nullptr;
}
static bool IsInWep(const AircraftPhysics* i_Physics) {
    return i_Physics && i_Physics->aircraftState().inputExtra.bWepActive;
}

void FovOverrideCameraBehavior::Run(const VehicleCameraComponent&, float, const View&, const View& i_CurrentView, bool,
                                    View& o_View) {
    const float usual = data()->defaultOptionKeyValue;
    const float wanted = GameOptions::GetFloatValueFromKeyMain(data()->optionKey, usual);
    // The comparison is exact: at the usual 65 the layer keeps its angle, while 80 replaces it. An
    // option set to just the default therefore counts as not set.
    o_View.fov = wanted == usual ? i_CurrentView.fov : wanted;
}
void WepCameraBehavior::Run(const VehicleCameraComponent& i_Camera, float dt, const View&, const View& i_CurrentView,
                            bool i_bFirstApply, View& o_View) {
    // Copied before the early return, so that without physics the layer's angle passes through.
    // Left at 0, it would be turned into the default by Execute.
    o_View.fov = i_CurrentView.fov;
    const auto* physics = Of<AircraftPhysics>(i_Camera);
    if (!physics) return;
    if (i_bFirstApply)
        m_Fade.Reset(IsInWep(physics));
    else
        m_Fade.Step(IsInWep(physics), dt, data()->fadeInTime, data()->fadeOutTime);
    // With a base of 60, a multiplier of 1.2 and the fade at half, this gives 60 * 1.1 = 66, and
    // 72 at the end. The base must be written anew each frame by a behaviour ahead in the layer;
    // otherwise the current angle would be the last result, and 72 would grow to 86.4.
    o_View.fov *= m_Fade.Scale(GameOptions::option_WepCameraFovMultiplierMain());
}
void AimAssistCameraBehavior::Run(const VehicleCameraComponent& i_Camera, float dt, const View&,
                                  const View& i_CurrentView, bool, View& o_View) {
    o_View.fov = i_CurrentView.fov;
    const auto* assists = Of<AircraftAssists>(i_Camera);
    const auto* assist = assists ? assists->GetAssistByType<AircraftAimAssist>() : nullptr;
    // Without the assist, or with it disabled, the angle stays unscaled and the fade stands still.
    if (!assist || !assist->bAssistEnabled()) return;
    m_Fade.Step(assist->bAimActive(), dt, data()->fadeInTime, data()->fadeOutTime);
    o_View.fov *= m_Fade.Scale(GameOptions::option_AutoAimCameraFovMultiplierMain());
}

void FireShakeCameraBehavior::Run(const VehicleCameraComponent& i_Camera, float dt, const View&,
                                  const View& i_CurrentView, bool, View& o_View) {
    const auto* guns = Of<Guns>(i_Camera);
    const bool bFiring = guns && std::any_of(guns->machineGuns().begin(), guns->machineGuns().end(),
                                             [](const auto& mounted) { return mounted.gun->bReallyFiring(); });
    // Firing comes before Wep, and the two shakes are not added. If firing has no entry, there is
    // no shake, even with Wep active.
    const ShakeReason reason = bFiring                                  ? ShakeReason::Firing
                               : IsInWep(Of<AircraftPhysics>(i_Camera)) ? ShakeReason::Wep
                                                                        : ShakeReason::None;
    const auto* shake = data()->GetShakeEntryByReason(reason);
    // A step of zero, as AlignToTarget makes, adds no shake.
    if (!shake || dt <= c_Tiny) return;
    // Reduced before the cast, since a float grows coarse with size: near 100000 s its steps are
    // about 0.008 s, which at 51 radians a second is a jerk of 0.4 radians. Below 1000 s they are
    // under 0.0001 s.
    const float time = float(std::fmod(Clock::time, 1000));
    // In a layer of its own the current view is that of the last frame: one shake upon the other would wander off.
    const Quaternion straight = bNewTransformLayer ? Quaternion() : i_CurrentView.rotation;
    // With the default entry each angle swings between -0.1 and 0.1 degrees, about 8 times a
    // second up and down and 9 times sideways. As the two rates differ, the view does not just
    // move to and fro along one line.
    o_View.rotation = straight *
                      Quaternion::AngleAxis(shake->scaleX * std::sin(shake->frequencyX * time), Vector3::Right()) *
                      Quaternion::AngleAxis(shake->scaleY * std::sin(shake->frequencyY * time), Vector3::Up());
}

} // namespace game

template struct engine::Class<game::FovOverrideCameraBehaviorData>;
template struct engine::Class<game::WepCameraBehaviorData>;
template struct engine::Class<game::AimAssistCameraBehaviorData>;
template struct engine::Class<game::FireShakeCameraBehaviorData>;
template struct engine::Class<game::FovOverrideCameraBehavior>;
template struct engine::Class<game::WepCameraBehavior>;
template struct engine::Class<game::AimAssistCameraBehavior>;
template struct engine::Class<game::FireShakeCameraBehavior>;
