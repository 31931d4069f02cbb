// Pieces of texts, put together by the rules of the player's language.
#pragma once

#include "engine/text/characters.h"
#include "framework/runtime/localization.h"

#include <vector>

namespace game {

// "aircraft cards" where it begins a line: "Aircraft cards".
inline std::string WithLargeInitial(std::string_view i_Text) {
    if (i_Text.empty()) return "";
    std::string initial; // of more than one byte in most languages
    engine::AppendUtf8(initial, engine::NextCharacter(i_Text));
    return engine::PlayerCulture::Current().ToUpper(initial) + std::string(i_Text);
}

// "Fulmar, I-16", and "Fulmar、I-16" in Japanese.
inline std::string ListOf(const std::vector<std::string>& i_Names) {
    std::string list;
    for (const std::string& name : i_Names)
        list = list.empty() ? name : framework::QLocalization::Format("list_of_names", list, name);
    return list;
}

} // namespace game
