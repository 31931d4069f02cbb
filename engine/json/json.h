// A JSON value. Objects keep the order of their keys. Objects and arrays are shared when a value is copied, so that
// player data held in one place and merged in another stays one; Clone() makes a copy of its own.
//
//   Json doc = Json::Parse(text);                        // throws FormatError
//   doc["price"]["amount"].AsInt64(1);                   // absent members read as null, null as the default
//   Json out = Json::Object({{"id", "fumk2"}, {"level", 3}});
//   out.Set("guns", Json::Array({1, 2}));
//
// Reading: a fraction or exponent gives a double, a negative integer an int64, any other integer a uint64.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace engine {

class Json {
public:
    enum class Kind { Null, Bool, Int, UInt, Double, Text, Array, Object };
    using Member = std::pair<std::string, Json>;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool b) : m_Value(b) {}
    Json(int i) : m_Value(int64_t(i)) {}
    Json(long i) : m_Value(int64_t(i)) {}
    Json(long long i) : m_Value(int64_t(i)) {}
    Json(unsigned i) : m_Value(uint64_t(i)) {}
    Json(unsigned long i) : m_Value(uint64_t(i)) {}
    Json(unsigned long long i) : m_Value(uint64_t(i)) {}
    Json(double d) : m_Value(d) {}
    Json(float f); // the shortest decimal that reads back as this float
    Json(std::string s) : m_Value(std::make_shared<const std::string>(std::move(s))) {}
    Json(std::string_view s) : Json(std::string(s)) {}
    Json(const char* s) : Json(std::string(s)) {}

    static Json Array(std::vector<Json> i_Elements = {});
    static Json Object(std::vector<Member> i_Members = {});

    Kind kind() const { return Kind(m_Value.index()); }
    bool IsNull() const { return kind() == Kind::Null; }
    bool IsBool() const { return kind() == Kind::Bool; }
    bool IsNumber() const { return kind() >= Kind::Int && kind() <= Kind::Double; }
    bool IsInteger() const { return kind() == Kind::Int || kind() == Kind::UInt; }
    bool IsText() const { return kind() == Kind::Text; }
    bool IsArray() const { return kind() == Kind::Array; }
    bool IsObject() const { return kind() == Kind::Object; }

    // The value when it has this kind (any number for a number), else the default. Integers out of range clamp.
    bool AsBool(bool i_Default = false) const;
    int32_t AsInt(int32_t i_Default = 0) const;
    int64_t AsInt64(int64_t i_Default = 0) const;
    uint64_t AsUInt64(uint64_t i_Default = 0) const;
    double AsDouble(double i_Default = 0) const;
    float AsFloat(float i_Default = 0) const { return float(AsDouble(i_Default)); }
    const std::string& AsText() const; // empty when it is no text
    std::string AsText(std::string_view i_Default) const;

    // Arrays and objects. Of any other kind they are empty, and changing them does nothing but for Set and Append on
    // null, which make it an object or array.
    size_t size() const;
    const std::vector<Json>& elements() const;
    const std::vector<Member>& members() const;
    const Json& operator[](size_t i_Index) const; // null when out of range
    const Json& operator[](int i_Index) const { return (*this)[size_t(i_Index)]; }
    const Json& operator[](std::string_view i_Key) const; // null when missing
    const Json& operator[](const char* i_Key) const { return (*this)[std::string_view(i_Key)]; }
    bool Has(std::string_view i_Key) const { return Find(i_Key) != nullptr; }
    const Json* Find(std::string_view i_Key) const;
    void Set(std::string_view i_Key, Json i_Value); // an existing key keeps its place
    bool Remove(std::string_view i_Key);
    void Append(Json i_Value);
    void SetElement(size_t i_Index, Json i_Value);
    void Clear();

    Json Clone() const;
    bool operator==(const Json& o) const; // deep; numbers compare by value, objects without regard to order

    static Json Parse(std::string_view i_Text); // throws FormatError; bounds the depth
    static bool TryParse(std::string_view i_Text, Json& o_Value, std::string* o_Error = nullptr);
    std::string Write() const; // compact; equal values give equal texts
    std::string WritePretty() const;

private:
    struct ArrayData;
    struct ObjectData;
    std::variant<std::monostate, bool, int64_t, uint64_t, double, std::shared_ptr<const std::string>,
                 std::shared_ptr<ArrayData>, std::shared_ptr<ObjectData>>
        m_Value;
};

} // namespace engine
