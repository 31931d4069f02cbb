/*
 * Reads single values out of Json documents, with one group of functions for values stored in
 * their own kind and one for values stored as text. The Get group builds on TryGetLong and the
 * Json conversions; most of the Read group passes through TryRead, which fetches the text, runs a
 * parser on it and falls back to a default. The plain forms call their Try form and drop the
 * answer whether something was there, so they can't tell a missing value from a stored default.
 */
#include "framework/backend/document_values.h"

#include "engine/math/smoothing.h"
#include "engine/text/log.h"
#include "engine/text/player_culture.h"

namespace framework::ZoPlayFabUtils {

bool TryGetLong(const Json& i_Object, std::string_view i_Key, int64_t& o_Value) {
    const Json& value = i_Object[i_Key];
    // Set before any return or throw: TryGetInt and GetLong pass in uninitialised variables and
    // count on this.
    o_Value = 0;
    if (!value.IsNumber()) return false;
    // An unsigned value can exceed the signed range: 9223372036854775808 is one more than
    // INT64_MAX and would turn negative in the conversion, so it throws.
    if (value.kind() == Json::Kind::UInt && value.AsUInt64() > uint64_t(INT64_MAX))
        throw OverflowError("'" + std::string(i_Key) + "' is too large");
    o_Value = value.IsInteger() ? value.AsInt64() : RoundToLongChecked(value.AsDouble());
    return true;
}
bool TryGetInt(const Json& i_Object, std::string_view i_Key, int32_t& o_Value) {
    int64_t wide;
    bool bThere = TryGetLong(i_Object, i_Key, wide);
    // The value must survive the trip through 32 bits. 3000000000 narrows to -1294967296, which
    // differs, so it throws and o_Value stays untouched. A missing key arrives as 0 and passes.
    if (wide != int32_t(wide)) throw OverflowError("'" + std::string(i_Key) + "' is too large");
    o_Value = int32_t(wide);
    return bThere;
}
bool TryGetDouble(const Json& o, std::string_view k, double& o_Value) {
    o_Value = GetDouble(o, k);
    return o[k].IsNumber();
}
bool TryGetFloat(const Json& o, std::string_view k, float& o_Value) {
    o_Value = GetFloat(o, k);
    return o[k].IsNumber();
}
bool TryGetBool(const Json& o, std::string_view k, bool& o_Value) {
    o_Value = GetBool(o, k);
    return o[k].IsBool();
}
bool TryGetString(const Json& o, std::string_view k, std::string& o_Value) {
    o_Value = GetString(o, k);
    return o.Has(k);
}
int32_t GetInt(const Json& i_Object, std::string_view i_Key) {
    int32_t value;
    TryGetInt(i_Object, i_Key, value);
    return value;
}
int64_t GetLong(const Json& i_Object, std::string_view i_Key) {
    int64_t value;
    TryGetLong(i_Object, i_Key, value);
    return value;
}

DateTime GetDateTimeFromUtcTimestamp(const Json& i_Object, std::string_view i_Key, bool i_bExcludeMilliseconds) {
    // GetLong gives 0 for a missing key, so that case yields the same date as a stored timestamp
    // of 0.
    return ZoDateTimeFunctionLibrary::BuildFromTimestampUtc(GetLong(i_Object, i_Key), i_bExcludeMilliseconds);
}
DateTime GetDateTimeFromUtcTimestampInSeconds(const Json& i_Object, std::string_view i_Key) {
    return ZoDateTimeFunctionLibrary::BuildFromSecondsTimestampUtc(double(GetLong(i_Object, i_Key)));
}

// Three outcomes: null gives false and leaves o_Text alone, a text is copied out, and a value of
// another kind throws. A number where text is expected is thus reported and not taken for a
// missing one.
static bool TextAt(const Json& i_Object, std::string_view i_Key, std::string& o_Text) {
    const Json& value = i_Object[i_Key];
    if (value.IsNull()) return false;
    if (!value.IsText()) throw CastError("'" + std::string(i_Key) + "' is no text");
    o_Text = value.AsText();
    return true;
}
template <class T, class F>
static bool TryRead(const Json& i_Object, std::string_view i_Key, T& o_Value, T i_Default, F i_Read) {
    std::string text;
    // Written first so that o_Value is defined even if TextAt returns false or throws; ReadInt and
    // its siblings depend on it.
    o_Value = i_Default;
    if (!TextAt(i_Object, i_Key, text)) return false;
    bool bGood = i_Read(text, o_Value);
    // The parser works directly on o_Value and may have changed it before it failed, so the
    // default is put back.
    if (!bGood) o_Value = i_Default;
    return bGood;
}
bool TryReadInt(const Json& o, std::string_view k, int32_t& o_Value) {
    return TryRead(o, k, o_Value, 0, [](const std::string& t, int32_t& v) { return ReadNumber(t, v, true); });
}
bool TryReadFloat(const Json& o, std::string_view k, float& o_Value) {
    return TryRead(o, k, o_Value, 0.f, [](const std::string& t, float& v) {
        double wide = 0;
        bool bGood = ReadNumber(t, wide, true);
        v = float(wide);
        return bGood;
    });
}
bool TryReadBool(const Json& o, std::string_view k, bool& o_Value) {
    return TryRead(o, k, o_Value, false, [](const std::string& t, bool& v) { return engine::ReadBool(t, v); });
}
bool TryReadColor(const Json& o, std::string_view k, Color& o_Value) {
    // The parser reports success for whatever text it gets, so false means that the key held no
    // text at all.
    return TryRead(o, k, o_Value, Color(), [](const std::string& t, Color& v) {
        v = ZoColorFunctionLibrary::HexToColor(t);
        return true;
    });
}
bool TryReadTimeSpan(const Json& o, std::string_view k, int32_t& o_Seconds) {
    return TryRead(o, k, o_Seconds, 0, [](const std::string& t, int32_t& v) {
        v = ZoDateTimeFunctionLibrary::BuildSecondsTimeSpan(t);
        // Only an empty text counts as unread. For other text the answer is true, whatever number
        // of seconds came out.
        return !t.empty();
    });
}
int32_t ReadInt(const Json& o, std::string_view k) {
    int32_t value;
    TryReadInt(o, k, value);
    return value;
}
float ReadFloat(const Json& o, std::string_view k) {
    float value;
    TryReadFloat(o, k, value);
    return value;
}
bool ReadBool(const Json& o, std::string_view k) {
    bool value;
    TryReadBool(o, k, value);
    return value;
}
Color ReadColor(const Json& o, std::string_view k) {
    Color value;
    TryReadColor(o, k, value);
    return value;
}
int32_t ReadTimeSpan(const Json& o, std::string_view k) {
    int32_t value;
    TryReadTimeSpan(o, k, value);
    return value;
}

bool TryReadDateExact(std::string_view i_Text, std::string_view i_Format, bool i_ToUniversal, DateTime& o_Value) {
    o_Value = DateTime::Min();
    if (i_Text.empty()) return false;
    DateTime parsed;
    // A text that doesn't fit the format leaves the minimum from above in place, yet the answer is
    // still true. Callers that care compare the date with DateTime::Min().
    if (DateTime::Parse(i_Text, i_Format, parsed)) o_Value = i_ToUniversal ? parsed.ToUniversal() : parsed;
    return true;
}
bool TryReadDateExact(const Json& o, std::string_view k, std::string_view i_Format, bool i_ToUniversal,
                      DateTime& o_Value) {
    return TryReadDateExact(o[k].AsText(), i_Format, i_ToUniversal, o_Value);
}
DateTime ReadDateExact(const Json& o, std::string_view k, std::string_view i_Format, bool i_ToUniversal) {
    DateTime value;
    TryReadDateExact(o, k, i_Format, i_ToUniversal, value);
    return value;
}
DateTime ReadDate(const Json& o, std::string_view k, bool i_ToUniversal) {
    DateTime date;
    // The minimum is returned without conversion to universal time, so a comparison with
    // DateTime::Min() works in every time zone.
    if (!PlayerCulture::Current().ReadDate(o[k].AsText(), date)) return DateTime::Min();
    return i_ToUniversal ? date.ToUniversal() : date;
}

Json DeserializeObject(std::string_view i_Text) {
    Json value;
    std::string error;
    // An empty text gives null without an error line. For a bad one the log shows at most the
    // first 400 characters.
    if (!i_Text.empty() && !Json::TryParse(i_Text, value, &error))
        Log::Error("[ZoPlayFabUtils] Exception '{}' during DeserializeObject with args '{}'", error,
                   i_Text.substr(0, 400));
    return value;
}
Json ConvertObject(const Json& i_Raw) {
    // A text is parsed exactly once; a value of another kind passes through unchanged, so callers
    // needn't know in which form a document arrived.
    return i_Raw.IsText() ? DeserializeObject(i_Raw.AsText()) : i_Raw;
}

} // namespace framework::ZoPlayFabUtils
