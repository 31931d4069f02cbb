/*
 * Brings a typed device code into its bare form and sets a bare one out in groups.
 */
#include "game/records/device_code.h"

#include "game/records/typed_text.h"

#include <cctype>
#include <cstring>

namespace game {

std::string DeviceCode::Clean(const std::string& i_Typed) {
    std::string code;
    if (!CanBeTyped(i_Typed)) return code;
    for (unsigned char c : i_Typed) {
        const char letter = char(std::toupper(c));
        // strchr also finds the closing zero of c_Letters, so a zero character has to be ruled out
        // first.
        if (letter && std::strchr(c_Letters, letter) && code.size() < size_t(c_Length)) code += letter;
    }
    return code;
}
std::string DeviceCode::Format(const std::string& i_Code) {
    std::string text;
    for (size_t i = 0; i < i_Code.size(); ++i) text += (i && i % 4 == 0 ? "-" : "") + std::string(1, i_Code[i]);
    return text;
}

} // namespace game
