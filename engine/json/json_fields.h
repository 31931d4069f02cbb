// Records to JSON and back, over their field lists.
//
//   Price price = FromJson<Price>(json);      // a missing key is the zero of the stored form
//   Json json = ToJson(price);
#pragma once

#include "engine/json/json.h"
#include "engine/objects/fields.h"

namespace engine {

class JsonReader final : public Fields {
public:
    explicit JsonReader(const Json& i_Json) : m_Json(&i_Json) {}
    bool IsReading() const override { return true; }
    static void Into(const Json& i_Json, void* i_Record, void (*i_Visit)(void*, Fields&));

protected:
    bool Has(const char* i_Key) const override { return !i_Key || m_Json->Has(i_Key); }
    void Value(const char*, bool&) override;
    void Value(const char*, int32_t&) override;
    void Value(const char*, int64_t&) override;
    void Value(const char*, float&) override;
    void Value(const char*, double&) override;
    void Value(const char*, std::string&) override;
    void Enum(const char*, EnumRef&) override;
    void Text(const char*, TextRef) override;
    void List(const char*, ListRef) override;
    void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) override;
    void Record(const char*, void*, void (*)(void*, Fields&)) override;

private:
    const Json& At(const char* i_Key) const { return i_Key ? (*m_Json)[i_Key] : *m_Json; }
    const Json* m_Json;
};

class JsonWriter final : public Fields {
public:
    bool IsReading() const override { return false; }
    Json json = Json::Object();

protected:
    void Value(const char*, bool&) override;
    void Value(const char*, int32_t&) override;
    void Value(const char*, int64_t&) override;
    void Value(const char*, float&) override;
    void Value(const char*, double&) override;
    void Value(const char*, std::string&) override;
    void Enum(const char*, EnumRef&) override;
    void Text(const char*, TextRef) override;
    void List(const char*, ListRef) override;
    void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) override;
    void Record(const char*, void*, void (*)(void*, Fields&)) override;

private:
    void Put(const char* i_Key, Json i_Value);
};

template <class T>
void ReadJson(const Json& i_Json, T& o_Value) {
    JsonReader reader(i_Json);
    if constexpr (requires { o_Value.Parse(i_Json); })
        o_Value.Parse(i_Json);
    else if constexpr (requires { o_Value.Visit(reader); })
        o_Value.Visit(reader);
    else
        reader(nullptr, o_Value);
}
template <class T>
T FromJson(const Json& i_Json) {
    T value{};
    ReadJson(i_Json, value);
    return value;
}
template <class T>
Json ToJson(const T& i_Value) {
    if constexpr (requires { i_Value.ToJson(); })
        return i_Value.ToJson();
    else {
        JsonWriter writer;
        T& value = const_cast<T&>(i_Value); // writing changes no field
        if constexpr (requires { value.Visit(writer); })
            value.Visit(writer);
        else
            writer(nullptr, value);
        return writer.json;
    }
}

} // namespace engine
