/*
 * Keeps the option fields in step with the stored preferences. Loading reads each option of the
 * GAME_OPTIONS list and then repairs values out of range. Store takes changes the other way: its
 * Setting decides whether a value is limited, skipped or kept in memory only, and what it writes
 * marks the options dirty. Save passes the preferences on only when that mark is set. Initialize
 * loads once, and Restart loads again only after Initialize.
 */
#include "game/common/game_options.h"

#include "engine/files/preferences.h"

namespace game {

namespace {
// Yes and no are stored as 1 and 0; any other number is no.
template <class T>
void Write(const char* i_Key, T i_Value) {
    if constexpr (std::is_same_v<T, float>)
        Preferences::SetFloat(i_Key, i_Value);
    else
        Preferences::SetInt(i_Key, int32_t(i_Value));
}
template <class T>
T Read(const char* i_Key, T i_Default) {
    // An option with an empty key is not looked up and starts from its default at each load.
    if (!*i_Key || !Preferences::Has(i_Key)) return i_Default;
    if constexpr (std::is_same_v<T, float>)
        return Preferences::GetFloat(i_Key, i_Default);
    else if constexpr (std::is_same_v<T, bool>)
        return Preferences::GetInt(i_Key, i_Default) == 1;
    else
        return T(Preferences::GetInt(i_Key, int32_t(i_Default)));
}
} // namespace

template <class T>
void GameOptions::Store(T& io_Field, T i_Value, const char* i_Key, Setting i_How) {
    // Only the two Part kinds are limited to 0 to 1, so 1.5 becomes 1; a float of another kind
    // stays as given.
    if constexpr (std::is_same_v<T, float>)
        if (i_How == Setting::Part || i_How == Setting::MemoryPart) i_Value = Clamp01(i_Value);
    // The other stored kinds write and mark dirty even when the value is the same.
    if (i_How == Setting::OnChange && i_Value == io_Field) return;
    io_Field = i_Value;
    // The field has changed by now, but Preferences and the dirty mark have not, so Save does not
    // see it.
    if (i_How == Setting::Memory || i_How == Setting::MemoryPart) return;
    Write(i_Key, i_Value);
    m_bDirty = true;
}

// The body of Store is visible only in this file, so an option of a new type needs its own line
// here or callers elsewhere will not link.
template void GameOptions::Store(bool&, bool, const char*, Setting);
template void GameOptions::Store(float&, float, const char*, Setting);
template void GameOptions::Store(FlightInputMethod&, FlightInputMethod, const char*, Setting);

void GameOptions::LoadOptions() {
// Becomes one Read for each option, so a load overwrites what was set in memory only.
#define X(Type, Name, Key, Loaded, New, None, How) m_Option_##Name = Read(Key, Type(Loaded));
    GAME_OPTIONS(X)
#undef X
    // Numbers that somebody else wrote must not turn a volume into noise.
    for (float* part : {&m_Option_Sensitivity, &m_Option_VolumeMaster, &m_Option_VolumeAircrafts, &m_Option_VolumeSFX,
                        &m_Option_VolumeMusic})
        *part = Clamp01(*part);
    // Read casts any stored number to the enum: a 7 would lie beyond Trackpad, which is 2, and
    // becomes VirtualJoystick.
    if (m_Option_FlightInputMethod < FlightInputMethod::Accelerometer ||
        m_Option_FlightInputMethod > FlightInputMethod::Trackpad)
        m_Option_FlightInputMethod = FlightInputMethod::VirtualJoystick;
    m_Option_GameUiMode = GameUiMode::Default;
}
void GameOptions::Initialize() {
    // Further calls do nothing, so they cannot overwrite options changed since the first.
    if (!std::exchange(m_bInitialized, true)) LoadOptions();
}
void GameOptions::Restart() {
    if (m_bInitialized) LoadOptions();
}
void GameOptions::Save() {
    if (std::exchange(m_bDirty, false)) Preferences::Save();
}
void GameOptions::Set_GameUiMode(GameUiMode i_Mode) {
    m_Option_bGameUiInvisible = i_Mode == GameUiMode::Invisible;
    // Invisible is kept only in the flag, so the last visible mode is still known when the
    // interface returns.
    if (!m_Option_bGameUiInvisible) m_Option_GameUiMode = i_Mode;
}

float GameOptions::GetFloatValueFromKeyMain(const std::string& i_Key, float i_Default) {
    // Asks the preferences directly, past the fields and their limits; without an instance the
    // default answers.
    return instance() ? Preferences::GetFloat(i_Key, i_Default) : i_Default;
}

} // namespace game

template struct engine::Class<game::GameOptions>;
