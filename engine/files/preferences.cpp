/*
 * Keeps the player's options in one map in memory, as int, float or text, and stores them in a
 * JSON file. The accessors go through Loaded(), which reads the file on first use; changes stay in
 * memory until Save(). Reload() drops the state, so that the next access reads again, as is needed
 * after the data folder has changed.
 */
#include "engine/files/preferences.h"

#include "engine/files/files.h"
#include "engine/json/json.h"
#include "engine/objects/loop.h"
#include "engine/text/log.h"

#include <algorithm>
#include <map>
#include <variant>

namespace engine {

namespace {
using PreferenceValue = std::variant<int32_t, float, std::string>;
struct PreferenceState {
    std::map<std::string, PreferenceValue, std::less<>> values;
    bool bLoaded = false, bChanged = false;
};
PreferenceState& RawPreferences() {
    // Never destroyed, so that code running at exit can still use it.
    static auto* state = new PreferenceState;
    return *state;
}
std::string FileIn(const std::string& i_Folder) {
    return Files::Join(i_Folder, "preferences.json");
}
std::string PreferenceFile() {
    return FileIn(Files::persistentData());
}

// One letter tells the type: "i", "f" or "s". A whole float must come back as a float.
PreferenceState& Loaded() {
    PreferenceState& state = RawPreferences();
    // Marked as loaded before the file is read: a missing or damaged file is tried once, not at
    // each access.
    if (std::exchange(state.bLoaded, true)) return state;
    std::string text, error;
    if (!Files::Read(PreferenceFile(), text)) return state;
    Json json;
    if (!Json::TryParse(text, json, &error) || !json.IsObject()) { // the options are lost, not the start
        // Moved away, so that the next Save() does not write over it.
        Files::Move(PreferenceFile(), PreferenceFile() + ".damaged");
        Log::Error("The preferences are damaged and were set aside: {}", error);
        return state;
    }
    for (const auto& [key, value] : json.members()) {
        const std::string& type = value["t"].AsText();
        // An entry with another letter is skipped, and is gone from the file after the next Save()
        // that writes.
        if (type == "i") state.values[key] = value["v"].AsInt();
        if (type == "f") state.values[key] = value["v"].AsFloat();
        if (type == "s") state.values[key] = value["v"].AsText();
    }
    return state;
}

template <class T>
T Get(std::string_view i_Key, T i_Default) {
    auto& values = Loaded().values;
    auto it = values.find(i_Key);
    const T* value = it == values.end() ? nullptr : std::get_if<T>(&it->second);
    return value ? *value : i_Default;
}
template <class T>
void Set(std::string_view i_Key, T i_Value) {
    PreferenceState& state = Loaded();
    auto it = state.values.find(i_Key);
    PreferenceValue value(std::move(i_Value));
    // Values compare together with their type, so a float 2 over an int 2 is a change.
    if (it != state.values.end() && it->second == value) return; // some screens set and save every frame
    state.values[std::string(i_Key)] = std::move(value);
    state.bChanged = true;
}

template <class F>
bool Write(const std::string& i_Folder, F i_IsWanted) {
    Json json = Json::Object();
    for (const auto& [key, value] : Loaded().values) {
        if (!i_IsWanted(key)) continue;
        // A value holds one of the three types, so one of these lines applies. SetFloat("f", 2)
        // stores the 2 with the letter "f" beside it, and Loaded() makes it a float again.
        if (auto* i = std::get_if<int32_t>(&value)) json.Set(key, Json::Object({{"t", "i"}, {"v", *i}}));
        if (auto* f = std::get_if<float>(&value)) json.Set(key, Json::Object({{"t", "f"}, {"v", *f}}));
        if (auto* s = std::get_if<std::string>(&value)) json.Set(key, Json::Object({{"t", "s"}, {"v", *s}}));
    }
    return Files::Write(FileIn(i_Folder), json.WritePretty());
}
} // namespace

bool Preferences::Has(std::string_view i_Key) {
    return Loaded().values.contains(i_Key);
}
int32_t Preferences::GetInt(std::string_view k, int32_t d) {
    return Get<int32_t>(k, d);
}
float Preferences::GetFloat(std::string_view k, float d) {
    return Get<float>(k, d);
}
std::string Preferences::GetText(std::string_view k, std::string_view d) {
    return Get<std::string>(k, std::string(d));
}
void Preferences::SetInt(std::string_view k, int32_t v) {
    Set<int32_t>(k, v);
}
void Preferences::SetFloat(std::string_view k, float v) {
    Set<float>(k, v);
}
void Preferences::SetText(std::string_view k, std::string_view v) {
    Set<std::string>(k, std::string(v));
}

void Preferences::Delete(std::string_view i_Key) {
    PreferenceState& state = Loaded();
    if (auto it = state.values.find(i_Key); it != state.values.end()) {
        state.values.erase(it);
        state.bChanged = true;
    }
}
void Preferences::DeleteAll() {
    PreferenceState& state = Loaded();
    // An earlier change that is not saved yet stays marked, even when the map is already empty.
    state.bChanged |= !state.values.empty();
    state.values.clear();
}

std::vector<std::string> Preferences::Keys() {
    std::vector<std::string> keys;
    for (const auto& [key, value] : Loaded().values) keys.push_back(key);
    return keys;
}

bool Preferences::Save() {
    PreferenceState& state = Loaded();
    if (!state.bChanged) return true;
    // After a failure bChanged stays set, so the next Save() tries again.
    if (!Write(Files::persistentData(), [](const std::string&) { return true; })) return false;
    state.bChanged = false;
    return true;
}
// Leaves bChanged alone, since a copy elsewhere does not save the player's own file. Keys that do
// not exist are passed over.
bool Preferences::SaveCopy(const std::string& i_Folder, const std::vector<std::string>& i_Keys) {
    return Write(i_Folder, [&](const std::string& i_Key) { return std::ranges::find(i_Keys, i_Key) != i_Keys.end(); });
}
void Preferences::Reload() {
    // Changes that were not saved are lost here.
    RawPreferences() = {};
}

} // namespace engine
