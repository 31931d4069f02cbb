// A colour over 0..1. As text: "0 #FFFFFF, 0.5 #FF8800, 1 #00000000"; colour and transparency come from the same keys.
#pragma once

#include "engine/math/shapes.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Gradient {
    struct Key {
        float time;
        Color color;
        bool operator==(const Key&) const = default;
    };
    std::vector<Key> keys;              // ascending
    Color Evaluate(float i_Time) const; // white without keys
    bool operator==(const Gradient&) const = default;
};

std::string ToText(const Gradient& i_Gradient);
bool FromText(std::string_view i_Text, Gradient& o_Gradient);

} // namespace engine
