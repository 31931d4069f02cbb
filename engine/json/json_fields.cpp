/*
 * Carries records to and from JSON through the same visit function: a JsonReader fills the fields
 * it is shown, a JsonWriter stores them. Nested records and list elements get a reader or writer
 * of their own, whose result goes into the outer one. While UnreadKeys::s_Current is set, misfits
 * such as a text in place of a number are noted there, and reading goes on with the default.
 */
#include "engine/json/json_fields.h"

#include <algorithm>

namespace engine {

// Null means that nobody collects mistakes. Each thread has its own pointer, so collecting on one
// leaves readers on others alone.
thread_local UnreadKeys* UnreadKeys::s_Current = nullptr;

// Needs s_Current to be set, as it is used without a test. One c_Whole among the asked keys covers
// all members.
void JsonReader::TellUnread() const {
    for (const auto& [key, value] : m_Json->members()) {
        bool bAsked = std::any_of(m_Asked.begin(), m_Asked.end(),
                                  [&](const std::string& i_Asked) { return i_Asked == c_Whole || key == i_Asked; });
        if (!bAsked) UnreadKeys::s_Current->found.push_back("\"" + key + "\" in " + m_Json->Write().substr(0, 120));
    }
}

// "5" where 5 belongs reads as 0, and whoever looks for mistakes is told.
static void TellMisfit(const Json& i_Value, const char* i_Key, UnreadKeys& o_Unread) {
    // The text "5" under the key level is noted as "5" as "level". A null key gives an empty name.
    o_Unread.found.push_back(i_Value.Write() + " as \"" + (i_Key ? i_Key : "") + "\"");
}
// Hands the value through so that callers can convert it in the same expression. Null is not
// reported, since an absent key reads as null.
static const Json& NumberIn(const Json& i_Value, const char* i_Key, UnreadKeys* o_Unread) {
    if (o_Unread && !i_Value.IsNull() && !i_Value.IsNumber()) TellMisfit(i_Value, i_Key, *o_Unread);
    return i_Value;
}

void JsonReader::Value(const char* i_Key, bool& o_Value) {
    const Json& json = At(i_Key);
    if (UnreadKeys::s_Current && !json.IsNull() && !json.IsBool()) TellMisfit(json, i_Key, *UnreadKeys::s_Current);
    o_Value = json.AsBool();
}
void JsonReader::Value(const char* i_Key, int32_t& o_Value) {
    o_Value = NumberIn(At(i_Key), i_Key, UnreadKeys::s_Current).AsInt();
}
void JsonReader::Value(const char* i_Key, int64_t& o_Value) {
    const Json& json = NumberIn(At(i_Key), i_Key, UnreadKeys::s_Current); // unsigned fields travel as the same 64 bits
    // AsInt64 would clamp a large unsigned value and lose it; the cast keeps the bits, so
    // 18446744073709551615 becomes -1 and can be cast back.
    o_Value = json.kind() == Json::Kind::UInt ? int64_t(json.AsUInt64()) : json.AsInt64();
}
void JsonReader::Value(const char* i_Key, float& o_Value) {
    o_Value = NumberIn(At(i_Key), i_Key, UnreadKeys::s_Current).AsFloat();
}
void JsonReader::Value(const char* i_Key, double& o_Value) {
    o_Value = NumberIn(At(i_Key), i_Key, UnreadKeys::s_Current).AsDouble();
}
void JsonReader::Value(const char* i_Key, std::string& o_Value) {
    o_Value = At(i_Key).AsText();
}
void JsonReader::Enum(const char* i_Key, EnumRef& o_Value) {
    const Json& json = At(i_Key);
    // A number is taken as the value itself, while a text is looked up by name. An unknown name is
    // noted unless it is empty.
    o_Value.value = json.IsText() ? 0 : json.AsInt64();
    if (!json.IsText() || o_Value.find(json.AsText(), o_Value.value)) return;
    if (UnreadKeys::s_Current && !json.AsText().empty()) TellMisfit(json, i_Key, *UnreadKeys::s_Current);
}
void JsonReader::Text(const char* i_Key, TextRef i_Value) {
    i_Value.read(At(i_Key).AsText(), i_Value.value);
}
void JsonReader::List(const char* i_Key, ListRef i_List) {
    i_List.clear(i_List.list);
    size_t index = 0;
    for (const Json& element : At(i_Key).elements()) {
        // Skipped elements use up no index: of {}, null, {} the two objects are visited as 0 and
        // 1.
        if (i_List.bRecords && !element.IsObject()) continue;
        JsonReader reader(element);
        i_List.visit(i_List.list, index++, reader);
    }
}
void JsonReader::Own(const char* i_Key, void* i_Value, void (*i_Parse)(void*, const Json&),
                     void (*)(const void*, Json&)) {
    i_Parse(i_Value, At(i_Key));
}
void JsonReader::Record(const char* i_Key, void* i_Record, void (*i_Visit)(void*, Fields&)) {
    // With the key absent the reader stands on null, so the visit still runs and its fields get
    // their defaults.
    JsonReader reader(At(i_Key));
    i_Visit(i_Record, reader);
}

// A null key makes the value the whole result, which lets a list element be a plain number. With a
// key, the first Set turns a null into an object.
void JsonWriter::Put(const char* i_Key, Json i_Value) {
    if (i_Key)
        json.Set(i_Key, std::move(i_Value));
    else
        json = std::move(i_Value);
}
void JsonWriter::Value(const char* i_Key, bool& i_Value) {
    Put(i_Key, i_Value);
}
void JsonWriter::Value(const char* i_Key, int32_t& i_Value) {
    Put(i_Key, i_Value);
}
void JsonWriter::Value(const char* i_Key, int64_t& i_Value) {
    Put(i_Key, i_Value);
}
void JsonWriter::Value(const char* i_Key, float& i_Value) {
    // The float constructor of Json is chosen here, so 0.1f is written as 0.1.
    Put(i_Key, i_Value);
}
void JsonWriter::Value(const char* i_Key, double& i_Value) {
    Put(i_Key, i_Value);
}
void JsonWriter::Value(const char* i_Key, std::string& i_Value) {
    Put(i_Key, i_Value);
}
void JsonWriter::Enum(const char* i_Key, EnumRef& i_Value) {
    Put(i_Key, i_Value.name(i_Value.value));
}
void JsonWriter::Text(const char* i_Key, TextRef i_Value) {
    Put(i_Key, i_Value.write(i_Value.value));
}
void JsonWriter::List(const char* i_Key, ListRef i_List) {
    // Starting from an array rather than null makes an empty list come out as [].
    Json array = Json::Array();
    for (size_t i = 0, count = i_List.size(i_List.list); i < count; ++i) {
        JsonWriter writer;
        i_List.visit(i_List.list, i, writer);
        array.Append(std::move(writer.json));
    }
    Put(i_Key, std::move(array));
}
// Takes the same pair of functions as the reader's Own and uses only the writing one.
void JsonWriter::Own(const char* i_Key, void* i_Value, void (*)(void*, const Json&),
                     void (*i_Write)(const void*, Json&)) {
    Json own;
    i_Write(i_Value, own);
    Put(i_Key, std::move(own));
}
void JsonWriter::Record(const char* i_Key, void* i_Record, void (*i_Visit)(void*, Fields&)) {
    JsonWriter writer;
    i_Visit(i_Record, writer);
    Put(i_Key, std::move(writer.json));
}

} // namespace engine
