/*
 * Keeps JSON as a tree of shared nodes, reads it from text and writes it back. TryParse has
 * simdjson parse into a buffer of its own, from which Builder copies everything into Json values;
 * WriteValue walks such a tree to make text. Copies of an array or object point to the same node,
 * so a change through one shows in all of them. Large objects get a key index at the first search,
 * and code that moves members has to drop it.
 */
#include "engine/json/json.h"

#include "engine/text/byte_order_mark.h"
#include "engine/text/errors.h"

#include <fmt/format.h>
#include <simdjson.h>

#include <malloc.h>
#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <unordered_map>

namespace engine {

// A tree of many small pieces between large ones makes the allocator merge its short lists again and again while the tree
// is taken down: 3/4 of the time of a large document. Without those lists it is as fast as a tree of plain vectors.
static const bool s_bNoShortLists = mallopt(M_MXFAST, 0);

struct Json::ArrayData {
    std::vector<Json> elements;
};
// The vector holds the truth and the order; the index only speeds up searches. An empty index
// means that none is built, so clearing it is enough to make the next search start afresh.
struct Json::ObjectData {
    std::vector<Member> members;
    std::unordered_map<std::string_view, size_t> index; // only of large objects; views into the members' keys

    static constexpr size_t c_Large = 16;
    // Who is about to change the object wants no index made: it would hold for this one search only.
    size_t Find(std::string_view i_Key, bool i_bToChange = false) {
        // An index that exists is used even before a change, since replacing a value leaves it
        // valid. Adding a key drops it, so code that reads and adds by turns in a large object
        // builds it again each time.
        if (members.size() < c_Large || (i_bToChange && index.empty())) {
            for (size_t i = 0; i < members.size(); ++i)
                if (members[i].first == i_Key) return i;
            return size_t(-1);
        }
        // emplace keeps the first of two equal keys, so this search finds the same member as the
        // loop above when Object() was given a key twice.
        if (index.empty())
            for (size_t i = 0; i < members.size(); ++i) index.emplace(members[i].first, i);
        auto it = index.find(i_Key);
        return it == index.end() ? size_t(-1) : it->second;
    }
    // Growing the vector is enough to need this: a short string keeps its characters inside
    // itself, so the views would point to where it used to be.
    void Forget() { index.clear(); } // keys have moved
};

// Lookups that find nothing return a reference to this value, so a chain such as doc["a"]["b"]
// runs on through absent members and ends in null.
static const Json c_Null;

// Widening 0.1f directly gives 0.10000000149011612. Going through the shortest text "0.1" gives
// the double 0.1, which is also what gets written later.
Json::Json(float f) {
    char text[32];
    auto end = std::to_chars(text, text + sizeof text, f).ptr;
    double d = f;
    std::from_chars(text, end, d);
    m_Value = d;
}

Json Json::Array(std::vector<Json> i_Elements) {
    Json json;
    json.m_Value = std::make_shared<ArrayData>(ArrayData{std::move(i_Elements)});
    return json;
}
// The members are taken as they are. Of a key given twice, searches see the first one, while
// members() and size() show both.
Json Json::Object(std::vector<Member> i_Members) {
    Json json;
    auto data = std::make_shared<ObjectData>();
    data->members = std::move(i_Members);
    json.m_Value = std::move(data);
    return json;
}

bool Json::AsBool(bool i_Default) const {
    return IsBool() ? std::get<bool>(m_Value) : i_Default;
}
int64_t Json::AsInt64(int64_t i_Default) const {
    switch (kind()) {
        case Kind::Int:
            return std::get<int64_t>(m_Value);
        case Kind::UInt:
            // Values above INT64_MAX would turn negative in the cast, so they stop at the maximum.
            return int64_t(std::min<uint64_t>(std::get<uint64_t>(m_Value), INT64_MAX));
        case Kind::Double: {
            // In the default rounding mode halves go to the even neighbour: 2.5 gives 2 and 3.5
            // gives 4. The limits below are 2^63, because INT64_MAX itself has no exact double and
            // casting anything from 2^63 on is undefined.
            double d = std::nearbyint(std::get<double>(m_Value));
            return std::isnan(d)                 ? i_Default
                   : d >= 9.2233720368547758e18  ? INT64_MAX
                   : d <= -9.2233720368547758e18 ? INT64_MIN
                                                 : int64_t(d);
        }
        default:
            return i_Default;
    }
}
int32_t Json::AsInt(int32_t i_Default) const {
    return int32_t(std::clamp<int64_t>(AsInt64(i_Default), INT32_MIN, INT32_MAX));
}
uint64_t Json::AsUInt64(uint64_t i_Default) const {
    if (kind() == Kind::UInt) return std::get<uint64_t>(m_Value);
    // Negative numbers become 0: -5 reads as 0.
    return IsNumber() ? uint64_t(std::max<int64_t>(AsInt64(), 0)) : i_Default;
}
double Json::AsDouble(double i_Default) const {
    switch (kind()) {
        case Kind::Int:
            return double(std::get<int64_t>(m_Value));
        case Kind::UInt:
            return double(std::get<uint64_t>(m_Value));
        case Kind::Double:
            return std::get<double>(m_Value);
        default:
            return i_Default;
    }
}
const std::string& Json::AsText() const {
    static const std::string c_Empty;
    // Kind numbers are the positions of the alternatives in the variant, here and in kind().
    // Whoever adds or moves one has to change both lists alike. The static text gives the returned
    // reference something to refer to for other kinds.
    return IsText() ? *std::get<size_t(Kind::Text)>(m_Value) : c_Empty;
}
std::string Json::AsText(std::string_view i_Default) const {
    return IsText() ? AsText() : std::string(i_Default);
}

const std::vector<Json>& Json::elements() const {
    static const std::vector<Json> c_None;
    return IsArray() ? std::get<size_t(Kind::Array)>(m_Value)->elements : c_None;
}
const std::vector<Json::Member>& Json::members() const {
    static const std::vector<Member> c_None;
    return IsObject() ? std::get<size_t(Kind::Object)>(m_Value)->members : c_None;
}
size_t Json::size() const {
    return IsObject() ? members().size() : elements().size();
}
// A negative index comes from the int overload as a huge size_t, so -1 gives null like any other
// index past the end.
const Json& Json::operator[](size_t i_Index) const {
    const auto& all = elements();
    return i_Index < all.size() ? all[i_Index] : c_Null;
}
// The pointer leads into the member vector and holds only until a key is added or removed, through
// this value or a copy that shares the node.
const Json* Json::Find(std::string_view i_Key) const {
    if (!IsObject()) return nullptr;
    auto& data = *std::get<size_t(Kind::Object)>(m_Value);
    // Although this method is const, the search may fill the index of a large object, so it can
    // write to the shared node.
    size_t at = data.Find(i_Key);
    return at == size_t(-1) ? nullptr : &data.members[at].second;
}
const Json& Json::operator[](std::string_view i_Key) const {
    const Json* found = Find(i_Key);
    return found ? *found : c_Null;
}

void Json::Set(std::string_view i_Key, Json i_Value) {
    // A null has no node to share: copies made before this line stay null, and only this value
    // becomes an object.
    if (IsNull()) *this = Object();
    if (!IsObject()) return;
    auto& data = *std::get<size_t(Kind::Object)>(m_Value);
    // Replacing a value moves no key, so the index stays valid and the member keeps its place.
    if (size_t at = data.Find(i_Key, true); at != size_t(-1)) {
        data.members[at].second = std::move(i_Value);
        return;
    }
    data.Forget();
    data.members.emplace_back(std::string(i_Key), std::move(i_Value));
}
bool Json::Remove(std::string_view i_Key) {
    if (!IsObject()) return false;
    auto& data = *std::get<size_t(Kind::Object)>(m_Value);
    size_t at = data.Find(i_Key, true);
    if (at == size_t(-1)) return false;
    // Erasing shifts all later members down by one, which makes their positions in the index wrong
    // as well as the views. The index goes first, while its views still point to living keys.
    data.Forget();
    data.members.erase(data.members.begin() + ptrdiff_t(at));
    return true;
}
void Json::Append(Json i_Value) {
    if (IsNull()) *this = Array();
    if (IsArray()) std::get<size_t(Kind::Array)>(m_Value)->elements.push_back(std::move(i_Value));
}
void Json::SetElement(size_t i_Index, Json i_Value) {
    // elements() is empty for other kinds, so the bounds check also makes sure that std::get finds
    // an array.
    if (i_Index < elements().size()) std::get<size_t(Kind::Array)>(m_Value)->elements[i_Index] = std::move(i_Value);
}
// The node itself is emptied, so all values sharing it become empty too. The kind stays what it
// was.
void Json::Clear() {
    if (IsArray()) std::get<size_t(Kind::Array)>(m_Value)->elements.clear();
    if (IsObject()) {
        auto& data = *std::get<size_t(Kind::Object)>(m_Value);
        data.Forget();
        data.members.clear();
    }
}

// Arrays and objects are rebuilt down to the leaves. Texts remain shared, which is harmless as
// their strings are const.
Json Json::Clone() const {
    if (IsArray()) {
        std::vector<Json> copy;
        copy.reserve(size());
        for (const Json& element : elements()) copy.push_back(element.Clone());
        return Array(std::move(copy));
    }
    if (IsObject()) {
        std::vector<Member> copy;
        copy.reserve(size());
        for (const auto& [key, value] : members()) copy.emplace_back(key, value.Clone());
        return Object(std::move(copy));
    }
    return *this;
}

bool Json::operator==(const Json& o) const {
    // Each conversion clamps at one end, so integers need both. 2^63 and 2^63 + 1 are the same as
    // int64 but differ as uint64; -1 and -2 are both 0 as uint64 but differ as int64. With a
    // double on either side both are compared as doubles, so 1 equals 1.0.
    if (IsNumber() && o.IsNumber())
        return IsInteger() && o.IsInteger() ? AsInt64() == o.AsInt64() && AsUInt64() == o.AsUInt64()
                                            : AsDouble() == o.AsDouble();
    if (kind() != o.kind()) return false;
    switch (kind()) {
        case Kind::Null:
            return true;
        case Kind::Bool:
            return AsBool() == o.AsBool();
        case Kind::Text:
            return AsText() == o.AsText();
        case Kind::Array:
            return m_Value == o.m_Value || elements() == o.elements();
        default:
            // The same node is equal without a walk. Otherwise equal sizes and a match for each
            // member are enough, given that no key occurs twice.
            return m_Value == o.m_Value ||
                   (size() == o.size() && std::all_of(members().begin(), members().end(), [&](const Member& member) {
                        const Json* other = o.Find(member.first);
                        return other && *other == member.second;
                    }));
    }
}

// --- reading ---

namespace {

// Copies simdjson's tree into Json values by recursion, as deep as the limit in TryParse lets it
// go. The switch has settled the type before each value_unsafe(), which does not check it again.
struct Builder {
    Json Build(simdjson::dom::element e) {
        using T = simdjson::dom::element_type;
        switch (e.type()) {
            case T::ARRAY: {
                simdjson::dom::array array = e.get_array().value_unsafe();
                std::vector<Json> elements;
                elements.reserve(array.size());
                for (simdjson::dom::element element : array) elements.push_back(Build(element));
                return Json::Array(std::move(elements));
            }
            case T::OBJECT: {
                simdjson::dom::object object = e.get_object().value_unsafe();
                std::vector<Json::Member> members;
                members.reserve(object.size());
                for (auto [key, value] : object) members.emplace_back(std::string(key), Build(value));
                Json json = Json::Object(std::move(members));
                // {"a":1,"b":2,"a":3} becomes {"a":3,"b":2}. The test comes first so that ordinary
                // objects are not built twice.
                if (HasRepeatedKey(json)) { // the first place, the last value
                    Json unique = Json::Object();
                    for (const auto& [key, value] : json.members()) unique.Set(key, value);
                    return unique;
                }
                return json;
            }
            case T::INT64: {
                int64_t i = e.get_int64().value_unsafe();
                // simdjson reports integers up to INT64_MAX as INT64 whatever their sign.
                // Splitting by sign here gives 7 the same kind as 2^63, which arrives as UINT64.
                return i < 0 ? Json((long long)i) : Json((unsigned long long)i);
            }
            case T::UINT64:
                return Json((unsigned long long)e.get_uint64().value_unsafe());
            case T::DOUBLE:
                return e.get_double().value_unsafe();
            case T::STRING:
                // The view points into the parser's buffer, which the next parse on this thread
                // overwrites, so the text has to be copied.
                return std::string(e.get_string().value_unsafe());
            case T::BOOL:
                return e.get_bool().value_unsafe();
            default:
                return {};
        }
    }
    static bool HasRepeatedKey(const Json& i_Object) {
        const auto& members = i_Object.members();
        if (members.size() < 2) return false;
        // Find returns the first member with a key, so if the last key leads to another address it
        // is repeated and no counting is needed. Small objects are compared pair by pair below, at
        // most 16 * 15 / 2 = 120 times, without allocating.
        if (members.size() > 16)
            return i_Object.Find(members.back().first) != &members.back().second ||
                   CountUnique(members) != members.size();
        for (size_t i = 1; i < members.size(); ++i)
            for (size_t j = 0; j < i; ++j)
                if (members[i].first == members[j].first) return true;
        return false;
    }
    static size_t CountUnique(const std::vector<Json::Member>& i_Members) {
        std::unordered_map<std::string_view, int> seen;
        // The lookup alone inserts the key; the number stored with it is not used.
        for (const auto& member : i_Members) seen[member.first];
        return seen.size();
    }
};

void WriteText(std::string& o_Text, std::string_view i_Text) {
    o_Text += '"';
    for (char c : i_Text) switch (c) {
            case '"':
                o_Text += "\\\"";
                break;
            case '\\':
                o_Text += "\\\\";
                break;
            case '\n':
                o_Text += "\\n";
                break;
            case '\r':
                o_Text += "\\r";
                break;
            case '\t':
                o_Text += "\\t";
                break;
            default:
                if ((unsigned char)c < 0x20)
                    o_Text += fmt::format("\\u{:04x}", int(c));
                else
                    o_Text += c;
        }
    o_Text += '"';
}

// i_Indent is the level of the value being written, or -1 for compact text. The -1 is handed down
// unchanged, so no level below starts breaking lines.
void WriteValue(std::string& o_Text, const Json& i_Value, int i_Indent) {
    auto line = [&](int i_Levels) {
        if (i_Indent >= 0) {
            o_Text += '\n';
            o_Text.append(size_t(i_Levels) * 2, ' ');
        }
    };
    int inner = i_Indent < 0 ? -1 : i_Indent + 1;
    switch (i_Value.kind()) {
        case Json::Kind::Null:
            o_Text += "null";
            break;
        case Json::Kind::Bool:
            o_Text += i_Value.AsBool() ? "true" : "false";
            break;
        case Json::Kind::Int:
            o_Text += std::to_string(i_Value.AsInt64());
            break;
        case Json::Kind::UInt:
            o_Text += std::to_string(i_Value.AsUInt64());
            break;
        case Json::Kind::Double: {
            double d = i_Value.AsDouble();
            if (!std::isfinite(d)) {
                o_Text += "null"; // JSON has no word for it
                break;
            }
            // The shortest form that reads back as the same double takes up to 24 characters, as
            // in -2.2250738585072014e-308, so the buffer suffices.
            char text[40];
            std::string_view number(text, size_t(std::to_chars(text, text + sizeof text, d).ptr - text));
            o_Text += number;
            // 3.0 comes out of to_chars as "3", which would be read as an integer; 1e+20 has its
            // exponent and needs nothing.
            if (number.find_first_of(".e") == number.npos) o_Text += ".0"; // stays a double when read again
            break;
        }
        case Json::Kind::Text:
            WriteText(o_Text, i_Value.AsText());
            break;
        case Json::Kind::Array: {
            o_Text += '[';
            bool bFirst = true;
            for (const Json& element : i_Value.elements()) {
                if (!std::exchange(bFirst, false)) o_Text += ',';
                line(inner);
                WriteValue(o_Text, element, inner);
            }
            // bFirst is still true when there were no elements, so an empty array stays "[]" in
            // pretty text too.
            if (!bFirst) line(i_Indent);
            o_Text += ']';
            break;
        }
        case Json::Kind::Object: {
            o_Text += '{';
            bool bFirst = true;
            for (const auto& [key, value] : i_Value.members()) {
                if (!std::exchange(bFirst, false)) o_Text += ',';
                line(inner);
                WriteText(o_Text, key);
                o_Text += i_Indent < 0 ? ":" : ": ";
                WriteValue(o_Text, value, inner);
            }
            if (!bFirst) line(i_Indent);
            o_Text += '}';
            break;
        }
    }
}

} // namespace

// o_Value is assigned only on success, and o_Error only on failure.
bool Json::TryParse(std::string_view i_Text, Json& o_Value, std::string* o_Error) {
    static constexpr size_t c_MaximumDepth = 256;
    // One parser for each thread keeps its buffers for the next call. The element points into
    // them, so Build has to finish before this thread parses again.
    thread_local simdjson::dom::parser parser;
    simdjson::dom::element element;
    i_Text = WithoutMark(i_Text);
    // Deeper nesting ends in an error here, which keeps the recursion in Build from using up the
    // stack.
    simdjson::error_code error = parser.allocate(std::max<size_t>(i_Text.size(), 32), c_MaximumDepth);
    // The last argument lets simdjson copy the text into a padded buffer when needed, as it reads
    // beyond the end and a string_view promises no room there.
    if (!error) error = parser.parse(i_Text.data(), i_Text.size(), true).get(element);
    if (error) {
        if (o_Error) *o_Error = simdjson::error_message(error);
        return false;
    }
    o_Value = Builder().Build(element);
    return true;
}

Json Json::Parse(std::string_view i_Text) {
    Json value;
    std::string error;
    if (!TryParse(i_Text, value, &error)) throw FormatError("not a JSON text: " + error);
    return value;
}

std::string Json::Write() const {
    std::string text;
    WriteValue(text, *this, -1);
    return text;
}
std::string Json::WritePretty() const {
    std::string text;
    WriteValue(text, *this, 0);
    return text;
}

} // namespace engine
