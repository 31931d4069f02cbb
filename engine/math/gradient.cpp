/*
 * Blends colours between keys and turns gradients into text and back. Evaluate holds the end
 * colours outside the keys and needs ascending times, which FromText checks as it reads.
 */
#include "engine/math/gradient.h"

#include "engine/math/text_forms.h"

#include <fmt/format.h>

namespace engine {

Color Gradient::Evaluate(float i_Time) const {
    if (keys.empty()) return {};
    if (i_Time <= keys.front().time) return keys.front().color;
    // The first later key ends the piece that holds i_Time. With keys at 0, 0.5 and 1, time 0.75
    // blends the last two by half.
    for (size_t i = 1; i < keys.size(); ++i)
        if (i_Time < keys[i].time)
            return Lerp(keys[i - 1].color, keys[i].color,
                        (i_Time - keys[i - 1].time) / (keys[i].time - keys[i - 1].time));
    return keys.back().color;
}

std::string ToText(const Gradient& i_Gradient) {
    std::string text;
    for (const auto& key : i_Gradient.keys)
        text += fmt::format("{}{} {}", text.empty() ? "" : ", ", key.time, ToText(key.color));
    return text;
}

bool FromText(std::string_view i_Text, Gradient& o_Gradient) {
    Gradient gradient;
    while (!i_Text.empty()) {
        std::string_view item = i_Text.substr(0, i_Text.find(','));
        i_Text.remove_prefix(std::min(item.size() + 1, i_Text.size()));
        while (item.starts_with(' ')) item.remove_prefix(1);
        while (item.ends_with(' ')) item.remove_suffix(1);
        // The first blank parts the time from the colour; an empty item has none and fails.
        // o_Gradient is assigned only after every item has passed.
        size_t blank = item.find(' ');
        Gradient::Key key{};
        if (blank == item.npos || ReadNumbers(item.substr(0, blank), &key.time, 1) != 1 ||
            !FromText(item.substr(blank + 1), key.color) ||
            (!gradient.keys.empty() && key.time <= gradient.keys.back().time))
            return false;
        gradient.keys.push_back(key);
    }
    o_Gradient = gradient;
    return true;
}

} // namespace engine
