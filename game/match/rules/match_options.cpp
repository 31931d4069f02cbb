#include "game/match/rules/match_options.h"

#include "game/app/audio_system.h"
#include "game/common/game_options.h"
#include "game/match/aircraft/aim_assist.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/rules/camera_styles.h"
#include "game/match/rules/game_mode_client.h"

#include <algorithm>

namespace game {

using Client = GameModeClient;

template <auto Set>
static void SetVolume(Client&, float i_Volume) {
    Set(i_Volume);
}

static void HelpWithAim(Client& i_Client, float) { // all of them at once: they are few, and one function knows them
    const PlayerInstance* player = i_Client.referencePlayerInstance();
    if (player && player->currentAircraft())
        AircraftAimAssistUtility::ApplyOptions(player->currentAircraft(), player->competitor().playerLevel,
                                               i_Client.mode().bAimAssist());
}
static void MoveCamera(Client& i_Client, float i_bExperimental) { // when it shows the other one of the two
    namespace Styles = GameData::AssetId::CameraSetEntryId;
    VehicleCameraComponent* camera = i_Client.aircraftCamera();
    const ZoName before = i_bExperimental != 0 ? Styles::EXTERNAL : Styles::EXTERNAL_EXP;
    if (camera && camera->currentCameraStyleId() == before) camera->SelectCameraById(CameraStyles::External(), 0);
}

template <auto Getter, auto Setter>
static MatchOption Row(std::string_view i_Name, void (*i_Apply)(Client&, float)) {
    using T = decltype(Getter());
    return {i_Name, std::is_same_v<T, bool> ? 2 : std::is_enum_v<T> ? 3 : 0, [] { return float(Getter()); },
            [](float i_Value) {
                if constexpr (std::is_enum_v<T>)
                    Setter(T(int(i_Value)));
                else
                    Setter(T(i_Value));
            },
            i_Apply};
}
#define ROW(Name, Apply) Row<&GameOptions::option_##Name##Main, &GameOptions::Set_##Name##Main>(#Name, Apply)

std::span<const MatchOption> MatchOptions::All() {
    static const MatchOption s_Options[] = {
        ROW(bUseMetricSystem, nullptr),
        ROW(VolumeMaster, SetVolume<AudioSystem::SetVolumeMasterMain>),
        ROW(VolumeAircrafts, SetVolume<AudioSystem::SetVolumeAircraftsMain>),
        ROW(VolumeSFX, SetVolume<AudioSystem::SetVolumeSFXMain>),
        ROW(VolumeMusic, SetVolume<AudioSystem::SetVolumeMusicMain>),
        ROW(FlightInputMethod, nullptr),
        ROW(bUseAltThrottleLayout, nullptr),
        ROW(bUseAltInputLayout, nullptr),
        ROW(bUseAltWeaponLayout, nullptr),
        ROW(bFlightInputInvertY, nullptr),
        ROW(Sensitivity, nullptr),
        ROW(UseExperimentalCamera, MoveCamera),
        ROW(FovOverrideTP, nullptr),
        ROW(FovOverrideFP, nullptr),
        ROW(AutoAimEnabled, HelpWithAim),
        ROW(AutoAimLockTime, HelpWithAim),
        ROW(AutoAimBlendTime, HelpWithAim),
        ROW(AutoAimHandleFire, HelpWithAim),
        ROW(AutoAimHandleOverheat, HelpWithAim),
        ROW(AutoAimAllowFireWithoutTarget, HelpWithAim),
        ROW(AutoAimReleaseTargetOnReloadAndOverheat, HelpWithAim),
        ROW(AutoAimReleaseTargetOnRoll, HelpWithAim),
        ROW(AutoAimCanAimUnits, HelpWithAim),
        ROW(AutoAimCameraFovMultiplier, nullptr),
        ROW(AutoAimHumanFilterFactor, HelpWithAim),
    };
    return s_Options;
}
#undef ROW

const MatchOption* MatchOptions::Find(std::string_view i_Name) {
    const auto all = All();
    const auto found = std::find_if(all.begin(), all.end(), [=](const auto& option) { return option.name == i_Name; });
    return found == all.end() ? nullptr : &*found;
}
bool MatchOptions::Change(GameModeClient& i_Client, std::string_view i_Name, float i_Value) {
    const MatchOption* option = Find(i_Name);
    if (!option) return false;
    option->Set(i_Value);
    GameOptions::SaveMain();
    if (option->Apply) option->Apply(i_Client, option->Get()); // the store may have bounded it
    return true;
}

} // namespace game
