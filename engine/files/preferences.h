// Small settings that stay on this machine. Changes live in memory until Save, which writes only when something changed.
// Here is what holds for whoever plays: sound, picture, keys, language. What one player has seen or chosen is his alone, and goes
// through AccountPreferences (game/player/account_preferences.h).
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Preferences {
public:
    static bool Has(std::string_view i_Key); // of any type
    // Of another type: the default.
    static int32_t GetInt(std::string_view i_Key, int32_t i_Default = 0);
    static float GetFloat(std::string_view i_Key, float i_Default = 0);
    static std::string GetText(std::string_view i_Key, std::string_view i_Default = {});
    static void SetInt(std::string_view i_Key, int32_t i_Value);
    static void SetFloat(std::string_view i_Key, float i_Value);
    static void SetText(std::string_view i_Key, std::string_view i_Value);
    static void Delete(std::string_view i_Key);
    static void DeleteAll();
    static std::vector<std::string> Keys();
    static bool Save();
    static bool SaveCopy(const std::string& i_Folder, const std::vector<std::string>& i_Keys); // of these alone
    static void Reload(); // forgets what was not saved; the next read takes the file again
};

} // namespace engine
