// The player's settings. Those with a key live in the preferences and survive a restart; Save writes them.
//
//   GameOptions::Set_VolumeMusicMain(0.4f);
//   GameOptions::SaveMain();
//   if (GameOptions::option_bUseMetricSystemMain()) ...
//
// Each has three defaults: of a fresh installation, of a service that has not loaded yet, and without a service.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/common/game_definitions.h"

namespace game {

// What lies over a match of a developer: his own pages too, only what players see, or nothing.
enum class GameUiMode : int32_t { Default, Prod, Invisible };

// What setting does: OnChange writes only another value, Always writes each time, Part clamps to 0..1 and writes each time,
// Memory and MemoryPart last until the options are loaded again.
//
//    type, name, key, loaded, new, without a service, how it is set
#define GAME_OPTIONS(X)                                                                              \
    X(bool, bUseMetricSystem, "UnitSystem", true, true, true, OnChange)                              \
    X(bool, bUseAltThrottleLayout, "AltThrottleLayout", true, true, false, OnChange)                 \
    X(bool, bUseAltInputLayout, "AltInputLayout", false, false, false, OnChange)                     \
    X(bool, bUseAltWeaponLayout, "AltWeaponLayout", false, false, false, OnChange)                   \
    X(FlightInputMethod, FlightInputMethod, "FlightInputMethod", FlightInputMethod::VirtualJoystick, \
      FlightInputMethod::Accelerometer, FlightInputMethod::Accelerometer, OnChange)                  \
    X(bool, bFlightInputInvertY, "FlightInputInvertY", false, false, false, OnChange)                \
    X(float, Sensitivity, "Sensitivity", 0.5f, 0.5f, 0, Part)                                        \
    X(float, AccelerometerZeroPitch, "acc_zero_pitch", -30, -30, 0, OnChange)                        \
    X(float, AccelerometerZeroYaw, "acc_zero_yaw", 0, 0, 0, OnChange)                                \
    X(float, CalibrationX, "calibration_x", -0.7071f, -0.7071f, 0, OnChange)                         \
    X(float, CalibrationY, "calibration_y", -0.7071f, -0.7071f, 0, OnChange)                         \
    X(float, VolumeMaster, "VolumeMaster", 0.7f, 0.7f, 0, Part)                                      \
    X(float, VolumeAircrafts, "VolumeAircrafts", 0.7f, 0.7f, 0, Part)                                \
    X(float, VolumeSFX, "VolumeSFX", 0.7f, 0.7f, 0, Part)                                            \
    X(float, VolumeMusic, "VolumeMusic", 0.2f, 0.7f, 0, Part)                                        \
    X(bool, UseExperimentalCamera, "", false, false, false, Memory)                                  \
    X(float, FovOverrideTP, "FovOverrideTP", 65, 65, 0, Always)                                      \
    X(float, FovOverrideFP, "FovOverrideFP", 30, 30, 0, Always)                                      \
    X(bool, AutoAimEnabled, "AutoAimEnabled", true, true, false, Always)                             \
    X(float, AutoAimLockTime, "", 0, 0, 0, Memory)                                                   \
    X(float, AutoAimBlendTime, "", 0.5f, 0.5f, 0, Memory)                                            \
    X(bool, AutoAimHandleFire, "", false, false, false, Memory)                                      \
    X(bool, AutoAimHandleOverheat, "", false, false, false, Memory)                                  \
    X(bool, AutoAimAllowFireWithoutTarget, "", true, true, false, Memory)                            \
    X(bool, AutoAimReleaseTargetOnReloadAndOverheat, "", false, false, false, Memory)                \
    X(bool, AutoAimReleaseTargetOnRoll, "", true, true, false, Memory)                               \
    X(bool, AutoAimCanAimUnits, "", true, true, false, Memory)                                       \
    X(float, AutoAimCameraFovMultiplier, "", 0.7f, 0.7f, 1, Memory)                                  \
    X(float, AutoAimHumanFilterFactor, "", 0, 0, 0, Memory)                                          \
    X(bool, ShowThreatMarkers, "ShowThreatMarkers", true, true, false, Always)                       \
    X(float, WepCameraFovMultiplier, "WepCameraFovMultiplier", 1.3f, 1.3f, 1, Always)                \
    X(float, PlayerTeamAiSkill, "", 0.5f, 1, 0, MemoryPart)                                          \
    X(float, PlayerTeamAiPerformance, "", 0.5f, 1, 0, MemoryPart)                                    \
    X(float, OpponentTeamAiSkill, "", 0.5f, 1, 0, MemoryPart)                                        \
    X(float, OpponentTeamAiPerformance, "", 0.5f, 1, 0, MemoryPart)                                  \
    X(bool, bOverrideWinBalance, "", false, false, false, Memory)                                    \
    X(float, WinBalance, "", 0, 0, 0, Memory)                                                        \
    X(bool, bOverrideAIAggressivity, "", false, false, false, Memory)                                \
    X(float, AIAggressivity, "", 0, 0, 0, Memory)                                                    \
    X(bool, bGameUiInvisible, "", false, false, false, Memory)                                       \
    X(bool, bTutorialMissionsSetup, "TutorialMissionsSetup", false, false, false, OnChange)          \
    X(bool, bPlayTutorialMissions, "PlayTutorialMissions", false, false, false, Always)              \
    X(bool, bFacebookLoginActive, "FacebookLoginActive", false, false, false, Always)                \
    X(bool, bGooglePlayGamesLoginActive, "GooglePlayGamesLoginActive", false, false, false, Always)  \
    X(bool, bAppleLoginActive, "AppleLoginActive", false, false, false, Always)

// GAME_OPTIONS is expanded twice in this class, first into public functions and then into private
// fields, so a new row brings its getter, setter, static forms and storage with it, and no second
// list has to be kept in step. The setters made from the list hand their field, key and Setting to
// Store, which keeps the rules of writing in one place. A setting that needs rules of its own
// stays outside the list, as GameUiMode does.
class GameOptions : public ZoSingleton<GameOptions> {
public:
    // The options can be read before this has run: their getters neither wait nor check, and give
    // the values of the New column, 0.7 for VolumeMusic for example.
    void Initialize();
    void Restart(); // loads again: what only lived in memory is as it was
    void Save();    // writes when something changed
    // The getters do not look at this flag. A caller for whom a starting value and a loaded one
    // are not the same has to ask here first.
    bool bInitialized() const { return m_bInitialized; }
    bool bDirty() const { return m_bDirty; }

// One row becomes four functions. The member pair works on this object; the static pair, with Main
// at the end of its name, finds the instance itself. Without an instance the static getter returns
// None converted to the option's type, so VolumeMusic reads 0 there although a new object starts
// with 0.7, and the static setter drops the value without a word. Callers that may run before the
// service exists must therefore be content with the None column. Loaded and New take no part in
// this expansion.
#define X(Type, Name, Key, Loaded, New, None, How)                     \
    Type option_##Name() const {                                       \
        return m_Option_##Name;                                        \
    }                                                                  \
    void Set_##Name(Type i_Value) {                                    \
        Store(m_Option_##Name, i_Value, Key, Setting::How);            \
    }                                                                  \
    static Type option_##Name##Main() {                                \
        return instance() ? instance()->m_Option_##Name : Type(None);  \
    }                                                                  \
    static void Set_##Name##Main(Type i_Value) {                       \
        if (GameOptions* self = instance()) self->Set_##Name(i_Value); \
    }
    // The list calls whatever X means at this point, so the definition has to stand directly
    // before it. X is undefined right afterwards because the fields below need another body, and a
    // macro may not be redefined differently while it is still defined.
    GAME_OPTIONS(X)
#undef X
    GameUiMode option_GameUiMode() const {
        // This mode has no row in GAME_OPTIONS, hence its accessors, field and static forms are
        // written out by hand. Whoever changes its type must touch each of them.
        return m_Option_GameUiMode;
    }
    void Set_GameUiMode(GameUiMode i_Mode); // Invisible hides the interface and leaves the mode as it is

    // Of any preference; the default also without a service.
    static float GetFloatValueFromKeyMain(const std::string& i_Key, float i_Default);

    // Static callables for members that don't come from the list, used like functions:
    // GameOptions::SaveMain(). Each is given just the address of a member, so there is no place
    // here for a fallback like the None column of the list.
    static constexpr Main<&GameOptions::Initialize> InitializeMain{};
    static constexpr Main<&GameOptions::Restart> RestartMain{};
    static constexpr Main<&GameOptions::Save> SaveMain{};
    static constexpr Main<&GameOptions::option_GameUiMode> option_GameUiModeMain{};
    static constexpr Main<&GameOptions::Set_GameUiMode> Set_GameUiModeMain{};
    static constexpr Main<&GameOptions::bInitialized> bInitializedMain{};
    static constexpr Main<&GameOptions::bDirty> bDirtyMain{};

private:
    // The last column of GAME_OPTIONS names these values without their scope, and the macro puts
    // Setting:: before them. A renamed value must be renamed in the list too; a row with an
    // unknown name does not compile. Part and MemoryPart stand on float rows only, where a range
    // from 0 to 1 makes sense.
    enum class Setting { OnChange, Always, Part, Memory, MemoryPart };
    // The setters of the list all end here. The field comes by reference and is changed in place.
    // T is deduced from the field and from the value, and both must agree; the macro sees to that
    // by declaring both with the row's Type.
    template <class T>
    void Store(T& io_Field, T i_Value, const char* i_Key, Setting i_How);
    void LoadOptions();
    bool m_bInitialized = false, m_bDirty = false;
// Fields start with the New column, not with Loaded, and some rows differ on purpose of the table:
// VolumeMusic begins at 0.7 where Loaded says 0.2, FlightInputMethod at Accelerometer where Loaded
// says VirtualJoystick, and the four AI values at 1 instead of 0.5. Swapping the two columns would
// change what is read before loading.
#define X(Type, Name, Key, Loaded, New, None, How) Type m_Option_##Name = New;
    GAME_OPTIONS(X)
#undef X
    GameUiMode m_Option_GameUiMode = GameUiMode::Default;
};

} // namespace game
