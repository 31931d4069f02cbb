/*
 * Picks camera style names from the player's options, the client settings and the aircraft's
 * camera set, without switching a camera itself. Initial and Zoom both ask whether the cockpit is
 * allowed for this aircraft, but Initial looks for it in the data asset while Zoom asks the camera
 * that is in use. Where nothing fits, Initial falls back to the external view and Zoom to an empty
 * name.
 */
#include "game/match/rules/camera_styles.h"

#include "framework/backend/function_queue.h"
#include "game/common/game_data.h"
#include "game/common/game_definitions.h"
#include "game/common/game_options.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/titledata/client_settings.h"

namespace game {

namespace Styles = GameData::AssetId::CameraSetEntryId;

ZoName CameraStyles::External() {
    return GameOptions::option_UseExperimentalCameraMain() ? Styles::EXTERNAL_EXP : Styles::EXTERNAL;
}
// Empty for a null object or one without an Aircraft component; Initial takes that as a reason for
// the external view.
static std::string AircraftIdOf(const SceneObject* i_Aircraft) {
    const auto* aircraft = i_Aircraft ? i_Aircraft->GetComponent<Aircraft>() : nullptr;
    return aircraft ? aircraft->settings().aircraftId : "";
}
// An aircraft that the settings don't list may not show its cockpit.
static bool MaySeeCockpit(const std::string& i_AircraftId) {
    const auto* allowed = GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.cockpit.GetAllowedAircraft(i_AircraftId);
    return allowed && allowed->bAllowed;
}
static bool HasCockpit(const std::string& i_AircraftId) {
    const auto* set = GameDataManager::Get<CameraSetDataAsset>(GameData::AssetType::CAMERA_SETS, i_AircraftId);
    for (int i = 0; set && i < set->entryCount(); ++i) {
        if (set->GetEntry(i)->id == Styles::COCKPIT) return true;
    }
    return false;
}
ZoName CameraStyles::Initial(const SceneObject* i_Aircraft) {
    const std::string id = AircraftIdOf(i_Aircraft);
    if (id.empty() || !MaySeeCockpit(id) || !HasCockpit(id)) return External();
    const int battles = GamePlayFab::Get<PTD_ClientSettings>()->gameSettings.cockpit.initialCameraBattles;
    const auto* statistics = ZoGamePlayFabManager::statisticsMain();
    // Missing statistics count as no battles. With a limit of 5, a player with 4 battles starts in
    // the cockpit and one with 5 outside.
    const bool bBeginner = (statistics ? statistics->TotPlayedBattles() : 0) < battles;
    return battles == 0 || bBeginner ? Styles::COCKPIT : External(); // 0: always, below: never
}
bool CameraStyles::IsBomber(const SceneObject* i_Aircraft) {
    const auto* aircraft = i_Aircraft ? i_Aircraft->GetComponent<Aircraft>() : nullptr;
    return aircraft && aircraft->entityRole() == IEntityAircraft::Role::Bomber;
}
ZoName CameraStyles::Zoom(const VehicleCameraComponent& i_Camera, const SceneObject* i_Aircraft) {
    // IsBomber is false for null, so the aircraft can be used unchecked in this branch. A bomber
    // leaves here in either case and is never offered the cockpit or the closer view.
    if (IsBomber(i_Aircraft)) {
        const auto* armaments = i_Aircraft->GetComponent<Armaments>();
        const Armament* selected = armaments ? armaments->selectedArmament() : nullptr;
        const bool bBomb = selected && selected->armamentType() == ArmamentType::Bomb;
        return bBomb && i_Camera.HasCameraStyle(Styles::BOMBER) ? Styles::BOMBER : ZoName();
    }
    const bool bCockpit = i_Camera.HasCameraStyle(Styles::COCKPIT) && MaySeeCockpit(AircraftIdOf(i_Aircraft));
    if (bCockpit) return Styles::COCKPIT;
    return i_Camera.HasCameraStyle(Styles::EXTERNAL_ZOOM) ? Styles::EXTERNAL_ZOOM : ZoName();
}

} // namespace game
