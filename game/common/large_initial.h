// "aircraft cards" where it begins a line: "Aircraft cards", by the rules of the player's language.
#pragma once

#include "engine/text/characters.h"
#include "engine/text/player_culture.h"

namespace game {

inline std::string WithLargeInitial(std::string_view i_Text) {
    if (i_Text.empty()) return "";
    std::string initial; // of more than one byte in most languages
    engine::AppendUtf8(initial, engine::NextCharacter(i_Text));
    return engine::PlayerCulture::Current().ToUpper(initial) + std::string(i_Text);
}

} // namespace game
