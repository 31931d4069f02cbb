/*
 * Turns a boxed value into JSON by comparing its type with a fixed list. ToJson starts the search,
 * Take tests one type and the vector of it, and the JsonOf overloads build the result, going back
 * into ToJson for boxes nested in lists and maps. An empty box gives null.
 */
#include "engine/json/boxed.h"

#include "engine/json/json_fields.h"
#include "engine/text/date_time.h"
#include "engine/text/text.h"

#include <map>

namespace engine {

namespace {

using BoxedTable = std::map<std::string, Boxed, std::less<>>;

Json JsonOf(const Boxed& v) {
    return v.ToJson();
}
Json JsonOf(const Json& v) {
    return v;
}
Json JsonOf(const std::string& v) {
    return v;
}
// Being no template, this wins over the arithmetic overload, which would write the character as a
// number.
Json JsonOf(char16_t v) {
    return FromUtf16({&v, 1});
}
Json JsonOf(DateTime v) {
    return v.Format(v.kind() == DateTime::Kind::Utc ? "yyyy-MM-ddTHH:mm:ss.fffZ" : "yyyy-MM-ddTHH:mm:ss.fff");
}
Json JsonOf(const BoxedTable& v) {
    Json object = Json::Object();
    for (const auto& [key, value] : v) object.Set(key, value.ToJson());
    return object;
}
Json JsonOf(const BoxedMap& v) {
    Json object = Json::Object();
    for (const auto& [key, value] : v.entries) {
        // JSON keys are texts, so the number 7 becomes the key "7". If two keys give the same
        // text, the later value replaces the earlier one.
        Json name = key.ToJson();
        object.Set(name.IsText() ? name.AsText() : name.Write(), value.ToJson());
    }
    return object;
}
template <class T>
requires(std::is_arithmetic_v<T>) Json JsonOf(T v) {
    return v;
}
template <HasTextForm T>
Json JsonOf(const T& v) {
    return ToText(v);
}
template <class T>
Json JsonOf(const std::vector<T>& v) {
    Json array = Json::Array();
    for (const T& element : v) array.Append(JsonOf(element));
    return array;
}
Json JsonOf(const BoxedList& v) {
    return JsonOf(v.elements);
}

// any_cast matches the exact type only, so the order of the list in ToJson affects speed but not
// the result.
template <class T>
bool Take(const std::any& i_Value, Json& o_Json) {
    if (auto* single = std::any_cast<T>(&i_Value))
        o_Json = JsonOf(*single);
    else if (auto* many = std::any_cast<std::vector<T>>(&i_Value))
        o_Json = JsonOf(*many);
    else
        return false;
    return true;
}
template <class... T>
bool TakeOneOf(const std::any& i_Value, Json& o_Json) {
    return (Take<T>(i_Value, o_Json) || ...);
}

} // namespace

Json Boxed::ToJson() const {
    Json json;
    if (!IsEmpty() && !TakeOneOf<std::string, int32_t, float, bool, Json, Boxed, BoxedTable, BoxedMap, BoxedList,
                                 int64_t, uint64_t, double, DateTime, int8_t, uint8_t, int16_t, uint16_t, uint32_t,
                                 char16_t, Vector2, Vector3, Vector4, Quaternion, Color>(m_Value, json))
        throw ArgumentError(std::string("a boxed value without a JSON form: ") + type().name());
    return json;
}

} // namespace engine
