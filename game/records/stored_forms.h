// These forms say how documents store a value when that differs from how the game holds it: the third word in a list of
// fields.
//
//   v("sE", supportedEngines, Piped{});        // "a|b" in the document, a list of texts or numbers in the game
//   v("relativeValue", relativeValue, Percent{});
#pragma once

#include "engine/math/shapes.h"
#include "engine/text/date_time.h"
#include "engine/text/text.h"
#include "framework/backend/document_values.h"
#include "game/common/namespace.h"

#include <algorithm>
#include <cmath>

namespace game {

// A list in one text. Empty pieces are nothing, and what should be a number and is none costs the record.
struct Piped {
    struct Pieces {
        std::string text;
        template <class T>
        operator std::vector<T>() const {
            return ZoPlayFabUtils::ReadList<T>(text);
        }
    };
    Pieces In(const std::string& i_Text) const { return {i_Text}; }
    template <class T>
    std::string Out(const std::vector<T>& i_List) const {
        std::string text;
        for (const T& element : i_List) text += (text.empty() ? "" : "|") + FormatValue(element).text;
        return text;
    }
};
// The same, but a repeated piece counts once.
struct PipedOnce {
    std::vector<std::string> In(const std::string& i_Text) const {
        std::vector<std::string> list;
        for (std::string& piece : Split(i_Text, '|', true))
            if (std::find(list.begin(), list.end(), piece) == list.end()) list.push_back(std::move(piece));
        return list;
    }
    std::string Out(const std::vector<std::string>& i_List) const { return Join(i_List, "|"); }
};

// "05/03/2024 14:30", with seconds or with milliseconds; anything else is no date. Without a zone, as written.
DateTime ReadBackendDate(std::string_view i_Text);
std::string WriteBackendDate(DateTime i_Date);
struct BackendDate {
    DateTime In(const std::string& i_Text) const { return ReadBackendDate(i_Text); }
    std::string Out(DateTime i_Date) const { return WriteBackendDate(i_Date); }
};
// A date as milliseconds since 1970. Below 0 is no date.
struct Milliseconds {
    DateTime In(int64_t i_Count) const { return ZoDateTimeFunctionLibrary::BuildFromTimestampUtc(i_Count); }
    int64_t Out(DateTime i_Date) const { return ZoDateTimeFunctionLibrary::GetLongMillisecondsSince1970(i_Date); }
};

// Scaled in double: 60 * 0.01f is less than 0.6f, and a share of ten steps would lose one.
struct Percent { // 0 to 100 stored, 0 to 1 held
    float In(double i_Stored) const { return float(std::clamp(i_Stored * 0.01, 0.0, 1.0)); }
    double Out(float i_Held) const { return i_Held * 100.f; }
};
// The same, stored as a whole number. Some go from -100 to 100.
struct WholePercent {
    double least = 0;
    double In(int32_t i_Stored) const { return std::clamp(i_Stored * 0.01, least, 1.0); }
    int32_t Out(double i_Held) const { return int32_t(std::lround(i_Held * 100)); }
};
// The same without bounds.
struct Hundredths {
    float In(double i_Stored) const { return float(i_Stored * 0.01); }
    double Out(float i_Held) const { return i_Held * 100.f; }
};
struct WholeHundredths {
    float In(int32_t i_Stored) const { return float(i_Stored * 0.01); }
    int32_t Out(float i_Held) const { return int32_t(std::lround(i_Held * 100)); }
};
struct NotNegative {
    template <class T>
    T In(T i_Value) const {
        return std::max(i_Value, T(0));
    }
    template <class T>
    T Out(T i_Value) const {
        return i_Value;
    }
};
struct MinusOneIfNegative {
    int32_t In(int32_t i_Value) const { return i_Value < 0 ? -1 : i_Value; }
    int32_t Out(int32_t i_Value) const { return i_Value; }
};
struct LowerCase {
    std::string In(const std::string& i_Text) const { return ToLower(i_Text); }
    std::string Out(const std::string& i_Text) const { return i_Text; }
};
// A flag as the text "true", in any case. A JSON true is none.
struct FlagAsText {
    bool In(const std::string& i_Text) const { return EqualsIgnoringCase(i_Text, "true"); }
    std::string Out(bool i_bFlag) const { return i_bFlag ? "true" : "false"; }
};
// A colour as hexadecimal digits. A missing one is white.
struct ColorAsHex {
    Color In(const std::string& i_Hex) const { return ZoColorFunctionLibrary::HexToColor(i_Hex); }
    std::string Out(const Color& i_Color) const { return ZoColorFunctionLibrary::ColorToHex(i_Color, true); }
};

// One of the names, to the letter; digits are none.
template <NamedEnum E>
bool FromExactName(std::string_view i_Text, E& o_Value) {
    for (const EnumName& name : EnumNames(o_Value))
        if (i_Text == name.name) {
            o_Value = E(name.value);
            return true;
        }
    return false;
}
// A value of an enumeration by its exact name. Anything else is the first of them.
template <class E>
struct ExactName {
    E In(const std::string& i_Text) const {
        E value{};
        FromExactName(i_Text, value);
        return value;
    }
    std::string Out(E i_Value) const { return NameOf(i_Value); }
};
// Enumerations as the backend spells them: SKILL_TOKEN, skill_token; and as they are named.
template <class E>
struct BackendEnum {
    E In(const std::string& i_Text) const {
        E value{};
        if (!FromExactName(i_Text, value)) FromExactName(FromScreamingSnake(i_Text), value);
        return value;
    }
    std::string Out(E i_Value) const { return NameOf(i_Value); }
};

} // namespace game
