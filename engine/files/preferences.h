// Small settings that stay on this machine. Changes live in memory until Save, which writes only when something changed.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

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
    static bool Save();
    static void Reload(); // forgets what was not saved; the next read takes the file again
};

} // namespace engine
