/*
 * Runs the player's flights from one routine: it waits for the title data, then either launches an
 * aircraft, waits for its end and begins again, or joins a server and leaves the launching to it.
 * Both ways meet in Fly, which gives the aircraft its throttle, camera and pages and ties its
 * crash and its sinking to End. m_bEnded connects them: Fly clears it, End sets it, and the loop
 * in Run waits for it.
 */
#include "game/match/session/first_flight.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/land.h"
#include "engine/render/window.h"
#include "engine/services/device.h"
#include "framework/backend/account.h"
#include "framework/runtime/time_scale_manager.h"
#include "game/common/asset_refs.h"
#include "game/common/game_data.h"
#include "game/common/game_options.h"
#include "game/match/aircraft/aim_assist.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/bomb_target.h"
#include "game/match/hud/input_guns.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_object.h"
#include "game/match/session/match_guest.h"
#include "game/records/spawn_data.h"
#include "game/titledata/hangar/aircraft.h"

namespace game {

namespace Styles = GameData::AssetId::CameraSetEntryId;

void FirstFlight::Visit(Fields& v) {
    v("aircraft", m_AircraftId);
    v("team", m_Team);
    v("start", m_Start);
    v("startSpeed", m_StartSpeed);
    v("pause", m_Pause);
    v("camera", m_Camera);
    v("hud", m_Hud);
    v("guest", m_Guest);
    v("view", m_View);
}
void FirstFlight::OnStart() {
    StartRoutine(Run());
}

Routine FirstFlight::Run() {
    // The value from the scene is the default, so the command line wins where it names an
    // aircraft.
    m_AircraftId = Device::CommandLineValue("--aircraft", m_AircraftId);
    // A table without entries counts as not loaded yet. Otherwise the check below would quit over
    // an aircraft that is merely late.
    while (!GamePlayFab::Get<PTD_AircraftsPurchase>() || !GamePlayFab::Get<PTD_AircraftsPurchase>()->entriesCount())
        co_await NextFrame{};
    if (!GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(m_AircraftId)) {
        Log::Error("There is no aircraft {}.", m_AircraftId);
        Loop::RequestQuit();
        co_return;
    }
    if (auto* pools = GetComponent<ZoObjectPoolController>()) pools->LoadAll();
    if (std::string address = Device::CommandLineValue("--join"); m_Guest && !address.empty()) {
        Join(address); // there the server launches
        co_return;
    }
    for (;;) {
        Begin();
        while (!m_bEnded) co_await NextFrame{};
        co_await Seconds{m_Pause};
        // The wreck has stayed through the pause for the camera to look at. The Ref is asked again
        // because the object may have gone by itself in these seconds.
        if (m_Aircraft) Network::DestroyObject(&m_Aircraft->object());
        co_await NextFrame{};
    }
}
void FirstFlight::Join(const std::string& i_Address) {
    // Subscribed before the connection is made, so that an aircraft launched at once is not
    // missed.
    m_Guest->onMyAircraftEvent().Subscribe(this, &FirstFlight::Fly);
    // "host:5000" gives "host" and 5000. Without a colon find returns npos, substr then takes the
    // whole text, and the default port is used.
    size_t colon = i_Address.find(':');
    int port = colon == std::string::npos ? NetworkConnection::c_DefaultPort : std::atoi(i_Address.c_str() + colon + 1);
    m_Guest->Join(i_Address.substr(0, colon), port, ZoPlayFabManager::currentUserPlayFabIdMain());
}
void FirstFlight::Begin() {
    auto data = Aircraft::StandardSpawnData(m_AircraftId);
    data->teamName = m_Team;
    data->startSpeed = m_StartSpeed;
    data->wepEnabled = data->evasiveManeuverEnabled = true;
    // Without a start point the aircraft appears at the origin, unturned. If nothing could be
    // made, Fly is not called.
    SceneObject* object = Network::InstantiateObject(AssetRefUtility::GetBaseAircraftPrefabRef(m_AircraftId).ToString(),
                                                     m_Start ? m_Start->position() : Vector3(),
                                                     m_Start ? m_Start->rotation() : Quaternion(), {data});
    if (object) Fly(*object);
}
void FirstFlight::Fly(SceneObject& i_Aircraft) {
    m_bEnded = false;
    m_Aircraft = i_Aircraft.GetComponent<Aircraft>();
    if (!m_Aircraft) return;
    AircraftState& state = m_Aircraft->aircraftPhysics()->aircraftState();
    state.SetActualThrottle(1);
    state.onCrashedEvent().Subscribe(this, &FirstFlight::End);
    state.onSunkEvent().Subscribe(this, &FirstFlight::End);
    // An aircraft without a camera set, or a scene without a camera, is flown all the same. The
    // styles come before the choice, since m_View is picked from among them, and the 0 makes the
    // change immediate.
    if (auto* set = GameDataManager::Get<CameraSetDataAsset>(GameData::AssetType::CAMERA_SETS, m_AircraftId);
        set && m_Camera) {
        m_Camera->SetCameraStyles(*set);
        m_Camera->SetTargetVehicleGo(&i_Aircraft);
        m_Camera->SelectCameraById(m_View, 0);
    }
    m_Aircraft->SetHighlighted(true);
    i_Aircraft.GetOrAddComponent<AircraftBombTargetController>()->SetEnabled(m_Aircraft->entityRole() !=
                                                                             IEntityAircraft::Role::Bomber);
    AircraftAimAssistUtility::ApplyOptions(m_Aircraft.get(), 1, true);
    Bind(&i_Aircraft);
}
// With null it takes the aircraft away from the pages and closes them. It runs again after a
// change of view, so it has to bear being called repeatedly for the same aircraft.
void FirstFlight::Bind(SceneObject* i_Aircraft) {
    if (!m_Hud) return;
    for (MatchPage* page : m_Hud->GetComponentsInChildren<MatchPage>(true)) {
        page->SetReferenceGo(i_Aircraft);
        page->SetReferenceCamera(m_Camera.get());
        if (auto* guns = dynamic_cast<UIPage_InputGuns*>(page)) {
            // Taken off before it is put on: a second subscription would move the view two steps
            // at one press, from EXTERNAL straight to COCKPIT.
            guns->onZoomToggledEvent().Unsubscribe(this, &FirstFlight::OnZoomToggled);
            if (i_Aircraft) guns->onZoomToggledEvent().Subscribe(this, &FirstFlight::OnZoomToggled);
            guns->SetZoomToggleValue(m_View == Styles::COCKPIT);
        }
        // The page is asked after it got its camera, because the answer depends on the view.
        i_Aircraft && page->IsSeenInCamera() ? page->Open() : page->Close();
    }
}
void FirstFlight::OnZoomToggled() { // from behind, closer, in the cockpit, and out again
    if (!m_Camera) return;
    const ZoName now = m_Camera->currentCameraStyleId();
    // Goes by the style the camera really has, not by m_View. Four presses lead an aircraft with a
    // BOMBER style through EXTERNAL_ZOOM, COCKPIT and BOMBER back to EXTERNAL; without that style
    // it takes three. From a style not named here, such as DEATH, it goes to EXTERNAL.
    m_View = now == Styles::EXTERNAL                                              ? Styles::EXTERNAL_ZOOM
             : now == Styles::EXTERNAL_ZOOM                                       ? Styles::COCKPIT
             : now == Styles::COCKPIT && m_Camera->HasCameraStyle(Styles::BOMBER) ? Styles::BOMBER
                                                                                  : Styles::EXTERNAL;
    m_Camera->SelectCameraById(m_View, CameraParameters::s_CameraParam_ZoomTransitionTime);
    if (m_Aircraft) Bind(&m_Aircraft->object()); // the bomb sight has other pages
}
void FirstFlight::End() {
    // An aircraft may crash and then sink, and both events lead here. exchange returns the old
    // value, so the second call leaves before it moves the camera again. m_View is not touched
    // below, which is how the next flight gets the player's last view back.
    if (std::exchange(m_bEnded, true) || !m_Aircraft) return;
    if (m_Camera) m_Camera->SelectCameraById(Styles::DEATH, 0.6f);
    Bind(nullptr);
    // The camera goes on around its place. Among others it is the server that takes the wreck away.
    if (Network::bOfflineMode()) m_Aircraft->object().SetActive(false);
}

} // namespace game

template struct engine::Class<game::FirstFlight>;
