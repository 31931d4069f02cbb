/*
 * Replaces $name and $(name) in a text by values from settings/look.xml in the content folder. The
 * values are read on first use and again after the root has changed. The text is walked once, so a
 * sign inside an inserted value is not expanded.
 */
#include "engine/objects/constants.h"

#include "engine/objects/asset.h"
#include "engine/objects/class.h"
#include "engine/text/errors.h"

#include <fmt/format.h>
#include <pugixml.hpp>

#include <map>

namespace engine {

static const std::map<std::string, std::string, std::less<>>& Constants() {
    static std::map<std::string, std::string, std::less<>> s_Values;
    static std::string s_Root;
    // exchange stores the present root and returns the one before; when they are equal the table
    // is still right.
    if (std::exchange(s_Root, Assets::root()) == Assets::root()) return s_Values;
    s_Values.clear();
    pugi::xml_document document;
    document.load_file((Assets::root() + "/settings/look.xml").c_str());
    auto collect = [&](auto& again, pugi::xml_node node) -> void {
        for (pugi::xml_node child : node.children()) {
            // Elements count at any depth, and a later one of the same name replaces the earlier.
            if (auto value = child.attribute("value")) s_Values[child.name()] = value.value();
            again(again, child);
        }
    };
    collect(collect, document);
    return s_Values;
}

std::string ExpandConstants(std::string_view i_Text) {
    std::string text;
    auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    while (true) {
        size_t sign = i_Text.find('$');
        text += i_Text.substr(0, sign);
        if (sign == i_Text.npos) return text;
        i_Text.remove_prefix(sign + 1);
        bool bBraced = i_Text.starts_with('(');
        std::string_view name = i_Text.substr(bBraced);
        size_t length = 0;
        // Digits count only after a letter, so "$5" stays as it is.
        while (length < name.size() &&
               (isLetter(name[length]) || (length && name[length] >= '0' && name[length] <= '9')))
            ++length;
        if (!length || (bBraced && (length == name.size() || name[length] != ')'))) {
            text += '$';
            continue;
        }
        name = name.substr(0, length);
        // For "$(ink)CC" length is 3, and 3 + 2 characters go, which leaves "CC".
        i_Text.remove_prefix(length + (bBraced ? 2 : 0));
        auto it = Constants().find(name);
        if (it == Constants().end()) {
            std::vector<std::string> known;
            for (const auto& [key, value] : Constants()) known.push_back(key);
            throw FormatError(fmt::format("there is no constant '${}' (nearest: '${}')", name,
                                          NearestName(std::string(name), known)));
        }
        text += it->second;
    }
}

} // namespace engine
