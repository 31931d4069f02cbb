/*
 * Keeps keys sorted by time, evaluates the cubic between two neighbours, and turns curves into
 * text and back. Keys enter through AddKey, whether they come from the constructor, MoveKey or
 * FromText, so no two share a time. Evaluate relies on that for its binary search and for dividing
 * by the distance between keys.
 */
#include "engine/math/curve.h"

#include "engine/math/text_forms.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace engine {

Curve::Curve(std::vector<Key> i_Keys) {
    // Keys may come in any order; a later one at a time already taken is dropped, since the -1 is
    // ignored here.
    for (const Key& key : i_Keys) AddKey(key);
}
Curve Curve::Linear(float i_Time0, float i_Value0, float i_Time1, float i_Value1) {
    // With equal times the slope is 0 and the second key is dropped, which leaves a constant
    // i_Value0.
    float slope = i_Time1 != i_Time0 ? (i_Value1 - i_Value0) / (i_Time1 - i_Time0) : 0;
    return Curve({{i_Time0, i_Value0, slope, slope}, {i_Time1, i_Value1, slope, slope}});
}

int Curve::AddKey(const Key& i_Key) {
    // The first key that is not earlier marks the place to insert, and is also the only one that
    // can have the same time.
    auto at = std::lower_bound(m_Keys.begin(), m_Keys.end(), i_Key.time,
                               [](const Key& key, float time) { return key.time < time; });
    if (at != m_Keys.end() && at->time == i_Key.time) return -1;
    return int(m_Keys.insert(at, i_Key) - m_Keys.begin());
}
void Curve::RemoveKey(int i_Index) {
    if (i_Index >= 0 && i_Index < int(m_Keys.size())) m_Keys.erase(m_Keys.begin() + i_Index);
}
int Curve::MoveKey(int i_Index, const Key& i_Key) {
    if (i_Index < 0 || i_Index >= int(m_Keys.size())) return -1;
    Key old = m_Keys[size_t(i_Index)];
    // The key goes out first so that it cannot collide with itself. With keys at 0, 1 and 2,
    // moving the first to 1.5 returns 1; moving it to 2 collides, puts the old key back and
    // returns 0.
    RemoveKey(i_Index);
    int place = AddKey(i_Key);
    if (place < 0) AddKey(old); // another key stands there: nothing moves
    return place < 0 ? i_Index : place;
}

float Curve::Evaluate(float i_Time) const {
    if (m_Keys.empty()) return 0;
    const Key &first = m_Keys.front(), &last = m_Keys.back();
    float length = last.time - first.time;
    if (i_Time < first.time || i_Time > last.time) {
        WrapMode wrap = i_Time < first.time ? preWrap : postWrap;
        // A single key has length 0 and must return here, before the division below.
        if (wrap == WrapMode::Hold || length <= 0) return i_Time < first.time ? first.value : last.value;
        // Floor makes turns negative before the first key. With keys from 0 to 2 and time -0.5,
        // turns is -1 and rest 1.5: Loop reads the curve at 1.5, PingPong mirrors the odd turn and
        // reads it at 0.5.
        float turns = std::floor((i_Time - first.time) / length);
        float rest = i_Time - first.time - turns * length;
        if (wrap == WrapMode::PingPong && std::fmod(std::fabs(turns), 2.f) == 1) rest = length - rest;
        // Rounding can push rest slightly past either end.
        i_Time = first.time + Clamp(rest, 0, length);
    }
    // Finds the first key strictly later, so a time exactly on a key starts the piece after it,
    // with t = 0.
    auto next = std::upper_bound(m_Keys.begin(), m_Keys.end(), i_Time,
                                 [](float time, const Key& key) { return time < key.time; });
    if (next == m_Keys.end()) return last.value;
    if (next == m_Keys.begin()) return first.value;
    const Key &a = *(next - 1), &b = *next;
    if (std::isinf(a.outTangent) || std::isinf(b.inTangent)) return a.value; // a step
    float dt = b.time - a.time, t = (i_Time - a.time) / dt, t2 = t * t, t3 = t2 * t;
    // Hermite form: tangents are slopes per unit of time, so dt scales them to t in 0..1. From (0,
    // 0) to (2, 4) with both tangents 2, t = 0.5 gives 0.5 + 2 - 0.5 = 2, on the straight line.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * dt * a.outTangent + (3 * t2 - 2 * t3) * b.value +
           (t3 - t2) * dt * b.inTangent;
}

std::string ToText(const Curve& i_Curve) {
    std::string text;
    // No word means Hold on both sides, one word the same mode on both, two words before and
    // after.
    if (i_Curve.preWrap != i_Curve.postWrap) text = NameOf(i_Curve.preWrap) + " ";
    if (!text.empty() || i_Curve.postWrap != WrapMode::Hold) text += NameOf(i_Curve.postWrap) + " ";
    for (const Key& key : i_Curve.keys()) {
        text += fmt::format("{}{} {} {} {}", &key == i_Curve.keys().data() ? "" : ", ", key.time, key.value,
                            key.inTangent, key.outTangent);
        if (key.weightedMode) text += fmt::format(" {} {} {}", key.weightedMode, key.inWeight, key.outWeight);
    }
    return text;
}

bool FromText(std::string_view i_Text, Curve& o_Curve) {
    Curve curve;
    for (int word = 0; word < 2; ++word)
        for (WrapMode wrap : {WrapMode::Hold, WrapMode::Loop, WrapMode::PingPong})
            if (std::string name = NameOf(wrap); i_Text.starts_with(name)) {
                curve.postWrap = wrap;
                // The first word sets both sides, the second only postWrap: "loop hold" loops
                // before the keys and holds after them.
                if (word == 0) curve.preWrap = wrap;
                i_Text.remove_prefix(std::min(name.size() + 1, i_Text.size()));
                break;
            }
    std::vector<Key> keys;
    std::vector<bool> straight;
    while (!i_Text.empty()) {
        size_t end = std::min(i_Text.find(','), i_Text.size());
        float n[7] = {};
        int count = ReadNumbers(i_Text.substr(0, end), n, 7);
        // One number is a value at time 0, two are time and value with straight lines, four add
        // the tangents, seven the weighted mode and weights.
        if (count != 1 && count != 2 && count != 4 && count != 7) return false;
        keys.push_back(count == 1 ? Key{0, n[0]} : Key{n[0], n[1], n[2], n[3], int32_t(Clamp(n[4], 0, 3)), n[5], n[6]});
        straight.push_back(count == 2);
        i_Text.remove_prefix(std::min(end + 1, i_Text.size()));
    }
    // Slopes need both neighbours, so they wait until all keys are read. In "0 1, 2 5" the slope
    // is 2: it becomes the first key's outTangent and the second's inTangent. Times that do not
    // ascend fail the text and leave o_Curve as it was.
    for (size_t i = 0; i + 1 < keys.size(); ++i) {
        if (keys[i + 1].time <= keys[i].time) return false;
        float slope = (keys[i + 1].value - keys[i].value) / (keys[i + 1].time - keys[i].time);
        if (straight[i]) keys[i].outTangent = slope;
        if (straight[i + 1]) keys[i + 1].inTangent = slope;
    }
    for (const Key& key : keys) curve.AddKey(key);
    o_Curve = curve;
    return true;
}

} // namespace engine
