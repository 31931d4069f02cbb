// Records to JSON and back, over their field lists.
//
//   Price price = FromJson<Price>(json);      // a missing key is the zero of the stored form
//   Json json = ToJson(price);
#pragma once

#include "engine/json/json.h"
#include "engine/objects/fields.h"

#include <utility>

namespace engine {

// While one lives, the records that this thread reads tell of keys that none of their fields asked for: a misspelt key
// would else pass as one that is absent. For tests of what was written by hand.
class UnreadKeys {
public:
    UnreadKeys() : m_Outer(std::exchange(s_Current, this)) {}
    ~UnreadKeys() { s_Current = m_Outer; }
    UnreadKeys(const UnreadKeys&) = delete;
    std::vector<std::string> found; // the key, and the object that it stands in

private:
    friend class JsonReader;
    UnreadKeys* m_Outer;
    static thread_local UnreadKeys* s_Current;
};

class JsonReader final : public Fields {
public:
    explicit JsonReader(const Json& i_Json) : m_Json(&i_Json) {}
    ~JsonReader() override {
        if (UnreadKeys::s_Current) TellUnread();
    }
    bool IsReading() const override { return true; }

protected:
    bool Has(const char* i_Key) const override { return !i_Key || !At(i_Key).IsNull(); }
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
    const Json& At(const char* i_Key) const {
        if (UnreadKeys::s_Current) m_Asked.push_back(i_Key ? i_Key : c_Whole);
        return i_Key ? (*m_Json)[i_Key] : *m_Json;
    }
    void TellUnread() const;
    const Json* m_Json;
    static constexpr const char* c_Whole = "";
    mutable std::vector<std::string> m_Asked; // only while somebody wants to know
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
    if constexpr (requires { o_Value.Parse(i_Json); }) {
        o_Value.Parse(i_Json);
    } else {
        JsonReader reader(i_Json);
        if constexpr (requires { o_Value.Visit(reader); })
            o_Value.Visit(reader);
        else
            reader(nullptr, o_Value);
    }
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
