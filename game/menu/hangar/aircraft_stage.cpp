/*
 * Shows one aircraft before a camera of its own, in place of the hangar's. Show starts Load, which
 * removes the former aircraft, waits for the download and calls Make; Make has the model built,
 * frames it, puts it in its place and dresses it. The static functions work on the one stage of
 * the scene and do nothing when there is none. AircraftStageTurner passes dragging, scrolling and
 * holding on to the stage's camera.
 */
#include "game/menu/hangar/aircraft_stage.h"

#include "engine/objects/fields.h"
#include "engine/ui/pointer.h"
#include "game/common/asset_refs.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/hangar/aircraft_download.h"
#include "game/menu/hangar/hangar_environment.h"
#include "game/menu/hangar/hangar_slots.h"
#include "game/visuals/aircraft_builder.h"

#include <cmath>

namespace game {

void AircraftStage::Visit(Fields& v) {
    v("place", m_Place);
    v("middle", m_Middle);
    v("hangarCameraArm", m_HangarCameraArm);
    v("camera", m_Camera);
    v("yaw", m_StartYaw);
}

void AircraftStage::Show(const std::string& i_AircraftId) {
    AircraftStage* stage = instance();
    if (!stage || !stage->m_Camera) return;
    // The second condition matters after a Hide during loading: the id is already set, but no
    // aircraft has come, so it must be loaded again. An aircraft that is there is not framed anew,
    // and so keeps the player's view.
    if (stage->m_AircraftId != i_AircraftId || !stage->m_Aircraft)
        stage->StartRoutine(stage->Load(i_AircraftId), stage->m_Loading);
    if (stage->m_HangarCameraArm) stage->m_HangarCameraArm->SetActive(false);
    stage->m_Camera->object().SetActive(true);
    if (stage->m_Aircraft) stage->m_Aircraft->SetActive(true);
}
void AircraftStage::Hide() {
    AircraftStage* stage = instance();
    if (!stage || !stage->m_Camera) return;
    // Otherwise a download that ends after hiding would go on to Make and switch an aircraft on.
    stage->m_Loading.Stop();
    stage->m_Camera->object().SetActive(false);
    if (stage->m_HangarCameraArm) stage->m_HangarCameraArm->SetActive(true);
    if (stage->m_Aircraft) stage->m_Aircraft->SetActive(false);
}
void AircraftStage::TryOn(const std::string& i_SkinId) {
    AircraftStage* stage = instance();
    if (!stage || !stage->m_Aircraft) return;
    // Holds the aircraft for which the paint was asked, and not the stage. A paint that arrives
    // late thus cannot land on the next aircraft, and one whose aircraft has gone is dropped.
    auto put = [shown = stage->m_Aircraft](const Ref<AircraftSkin>& i_Paint) {
        auto* visualization = shown ? shown->GetComponent<AircraftModelVisualization>() : nullptr;
        if (visualization && visualization->model()) visualization->model()->SetSkin(i_Paint.get());
    };
    stage->m_Paint.RetrieveAsset(AssetRefUtility::GetSkinAircraftRef(stage->m_AircraftId, i_SkinId), put, {});
}
void AircraftStage::Dress() {
    AircraftStage* stage = instance();
    // A tried paint that is still on its way must not arrive later and cover the equipped one.
    if (stage) stage->m_Paint.Dispose();
    auto* shown = stage && stage->m_Aircraft ? stage->m_Aircraft->GetComponent<AircraftModelVisualization>() : nullptr;
    if (!shown) return;
    shown->ConfigureLayoutFrom(stage->m_AircraftId);
    if (auto* parked = HangarEnvironment::GetHangarSlotsManager()) parked->Dress(stage->m_AircraftId);
}

static Bounds UsualSize() {
    return {{0, 1.5f, 0}, {7, 2, 5}};
}
// The id is taken by value because the routine still needs it after waiting, when the caller's
// string may be gone.
Routine AircraftStage::Load(std::string i_AircraftId) {
    Destroy(m_Aircraft);
    m_Aircraft = nullptr;
    m_AircraftId = i_AircraftId;
    // The real bounds are known only once the model is made; until then the camera stands as for a
    // usual one.
    Frame(UsualSize());
    co_await FetchAircraft(i_AircraftId);
    Make();
}
void AircraftStage::Make() {
    auto show = [this](SceneObject* i_Aircraft) {
        // Must be set before Dress, which finds the model through this field.
        m_Aircraft = i_Aircraft;
        i_Aircraft->SetActive(true);
        const auto* visualization = i_Aircraft->GetComponent<AircraftModelVisualization>();
        Frame(visualization ? visualization->ComputeLocalBounds() : UsualSize());
        if (m_Place) i_Aircraft->transform().SetPose(m_Place->position(), m_Place->rotation());
        Dress();
    };
    // Equipped is asked only here, after FetchAircraft: before the download it would not find a
    // new paint and would choose the default.
    m_Loader.LoadAircraft(m_AircraftId, AircraftSkins::Equipped(m_AircraftId), show, nullptr);
}

// The whole of it, from before and a little above.
void AircraftStage::Frame(const Bounds& i_Aircraft) {
    if (!m_Camera || !m_Middle) return;
    constexpr float c_Height = 1.5f, c_Pitch = 7;
    // The camera turns about this point, at a fixed height whatever the height of the aircraft's
    // own centre.
    m_Middle->SetLocalPosition({i_Aircraft.center.x, c_Height, i_Aircraft.center.z});
    // Three times the larger half-extent: 4 by 3 gives a distance of 12, and the wheel then works
    // between 6.6 and 18.
    const float distance = std::max(i_Aircraft.extents.x, i_Aircraft.extents.z) * 3;
    const Quaternion view = Quaternion::Euler(c_Pitch, m_StartYaw, 0);
    m_Camera->transform().SetPosition(m_Middle->position() - view * Vector3(0, 0, distance));
    m_Camera->SetVerticalClamp(true, 2, 50);
    m_Camera->SetDistances(distance * 0.55f, distance * 1.5f);
    m_Camera->EnableCamera(m_Middle.get());
}

class AircraftStageTurner : public Component, public PointerHandler { // on what lies behind a screen's widgets
public:
    void OnDrag(Vector2 i_Delta) override {
        if (auto* camera = Camera()) camera->Turn(i_Delta);
    }
    void OnScroll(float i_Notches) override {
        if (auto* camera = Camera()) camera->Approach(i_Notches);
    }

protected:
    void OnUpdate() override { Hold(Pointer::IsHeld(object())); }
    // No update follows once this is disabled, so without this the camera would go on as held.
    void OnDisabled() override { Hold(false); }

private:
    static void Hold(bool i_bHeld) {
        if (auto* camera = Camera()) camera->Hold(i_bHeld);
    }
    // Looked up with each call, since the stage may come or go while this lives; without one the
    // input is dropped.
    static framework::MenuCameraOrbit* Camera() {
        AircraftStage* stage = AircraftStage::instance();
        return stage ? stage->camera() : nullptr;
    }
};

} // namespace game

template struct engine::Class<game::AircraftStageTurner>;
template struct engine::Class<game::AircraftStage>;
