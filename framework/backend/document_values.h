// These functions read values out of the backend's documents. Two families: Get reads a value stored in its own kind (a
// number as a number), Read one stored as text. A missing key gives the default; so does a value of another kind for
// Get, while Read throws CastError.
#pragma once

#include "engine/json/json.h"
#include "engine/math/shapes.h"
#include "engine/text/date_time.h"
#include "framework/core/strings.h"

namespace framework::ZoPlayFabUtils {

inline constexpr char s_ListSeparator = '|';

inline bool HasKey(const Json& i_Object, std::string_view i_Key) {
    return i_Object.Has(i_Key);
}
inline const Json& GetObject(const Json& i_Object, std::string_view i_Key) {
    return i_Object[i_Key];
}
bool TryGetInt(const Json& i_Object, std::string_view i_Key, int32_t& o_Value); // out of range: OverflowError
bool TryGetLong(const Json& i_Object, std::string_view i_Key, int64_t& o_Value);
bool TryGetDouble(const Json& i_Object, std::string_view i_Key, double& o_Value);
bool TryGetFloat(const Json& i_Object, std::string_view i_Key, float& o_Value);
bool TryGetBool(const Json& i_Object, std::string_view i_Key, bool& o_Value);
bool TryGetString(const Json& i_Object, std::string_view i_Key,
                  std::string& o_Value); // true for any value that is there
int32_t GetInt(const Json& i_Object, std::string_view i_Key);
int64_t GetLong(const Json& i_Object, std::string_view i_Key);
inline double GetDouble(const Json& i_Object, std::string_view i_Key) {
    return i_Object[i_Key].AsDouble();
}
inline float GetFloat(const Json& i_Object, std::string_view i_Key) {
    return i_Object[i_Key].AsFloat();
}
inline bool GetBool(const Json& i_Object, std::string_view i_Key) {
    return i_Object[i_Key].AsBool();
}
inline std::string GetString(const Json& i_Object, std::string_view i_Key) {
    return i_Object[i_Key].AsText();
}
inline Json GetJsonArray(const Json& i_Object, std::string_view i_Key) {
    return i_Object[i_Key].IsArray() ? i_Object[i_Key] : Json();
}
inline Json GetJsonObject(const Json& i_Object, std::string_view i_Key) {
    return i_Object[i_Key].IsObject() ? i_Object[i_Key] : Json();
}

DateTime GetDateTimeFromUtcTimestamp(const Json& i_Object, std::string_view i_Key, bool i_bExcludeMilliseconds = false);
DateTime GetDateTimeFromUtcTimestampInSeconds(const Json& i_Object, std::string_view i_Key);

bool TryReadInt(const Json& i_Object, std::string_view i_Key, int32_t& o_Value);
bool TryReadFloat(const Json& i_Object, std::string_view i_Key, float& o_Value);
bool TryReadBool(const Json& i_Object, std::string_view i_Key, bool& o_Value);
bool TryReadColor(const Json& i_Object, std::string_view i_Key, Color& o_Value);
bool TryReadTimeSpan(const Json& i_Object, std::string_view i_Key, int32_t& o_Seconds); // "1d 2h"
int32_t ReadInt(const Json& i_Object, std::string_view i_Key);
float ReadFloat(const Json& i_Object, std::string_view i_Key);
bool ReadBool(const Json& i_Object, std::string_view i_Key);
Color ReadColor(const Json& i_Object, std::string_view i_Key);
int32_t ReadTimeSpan(const Json& i_Object, std::string_view i_Key);

// True when there was something to read; an unreadable date is the minimum. Without a zone it is local time.
bool TryReadDateExact(std::string_view i_Text, std::string_view i_Format, bool i_ToUniversal, DateTime& o_Value);
bool TryReadDateExact(const Json& i_Object, std::string_view i_Key, std::string_view i_Format, bool i_ToUniversal,
                      DateTime& o_Value);
DateTime ReadDateExact(const Json& i_Object, std::string_view i_Key, std::string_view i_Format, bool i_ToUniversal);
DateTime ReadDate(const Json& i_Object, std::string_view i_Key, bool i_ToUniversal); // the usual ways of writing one

template <class T>
std::vector<T> ReadList(std::string_view i_Text) {
    return ZoStringFunctionLibrary::ReadList<T>(i_Text, s_ListSeparator);
}
template <class T>
std::vector<T> ReadList(const Json& i_Object, std::string_view i_Key) {
    return ReadList<T>(i_Object[i_Key].AsText());
}
template <class T>
std::string WriteList(const std::vector<T>& i_List) {
    return ZoStringFunctionLibrary::WriteList(i_List, s_ListSeparator);
}
inline Vector3 ReadVector3AsList(const Json& o, std::string_view k) {
    return ZoStringFunctionLibrary::ReadVector3AsList(o[k].AsText(), s_ListSeparator);
}
inline Vector2 ReadVector2AsList(const Json& o, std::string_view k) {
    return ReadVector3AsList(o, k).xy();
}

inline std::string SerializeObject(const Json& i_Value) {
    return i_Value.Write();
}
Json DeserializeObject(std::string_view i_Text); // null and an error line for a bad text
Json ConvertObject(const Json& i_Raw);           // a value that arrived as the text of a document, or read already
inline Json Duplicate(const Json& i_Source) {
    return i_Source.IsArray() || i_Source.IsObject() ? i_Source.Clone() : Json();
}

} // namespace framework::ZoPlayFabUtils
