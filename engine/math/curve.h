// A value over time: cubic pieces between keys. Tuning, trails, engine sound and animation are authored with it.
//
// As text: "0 1, 2 5" puts straight lines through (0, 1) and (2, 5); "0 1 0 0.5, ..." gives a key's in- and out-tangent;
// a leading "loop" or "pingpong" says what happens outside the keys, two words mean before and after them. Three more
// numbers of a key are its weighted mode and weights.
#pragma once

#include "engine/text/enum.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class WrapMode : int32_t { Hold, Loop, PingPong };
ENUM_NAMES(WrapMode, {WrapMode::Hold, "hold"}, {WrapMode::Loop, "loop"}, {WrapMode::PingPong, "pingpong"})

struct Key {
    float time = 0, value = 0, inTangent = 0, outTangent = 0;
    int32_t weightedMode = 0; // the weights travel with the key; between keys they do not count yet
    float inWeight = 0, outWeight = 0;
    bool operator==(const Key&) const = default;
};

class Curve {
public:
    Curve() = default;
    Curve(std::vector<Key> i_Keys);
    static Curve Linear(float i_Time0, float i_Value0, float i_Time1, float i_Value1);
    static Curve Constant(float i_Value) { return Curve({{0, i_Value}}); }

    float Evaluate(float i_Time) const; // 0 without keys
    const std::vector<Key>& keys() const { return m_Keys; }
    int AddKey(const Key& i_Key);               // its place, or -1 when there is a key at this time already
    int MoveKey(int i_Index, const Key& i_Key); // its new place
    void RemoveKey(int i_Index);
    bool IsEmpty() const { return m_Keys.empty(); }
    float duration() const { return m_Keys.empty() ? 0 : m_Keys.back().time - m_Keys.front().time; }
    bool operator==(const Curve&) const = default;

    WrapMode preWrap = WrapMode::Hold, postWrap = WrapMode::Hold;

private:
    std::vector<Key> m_Keys;
};

std::string ToText(const Curve& i_Curve);
bool FromText(std::string_view i_Text, Curve& o_Curve);

} // namespace engine
