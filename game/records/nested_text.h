// Records as one text, by the place of their fields instead of their names: small enough for the attributes of whoever
// brings players together. Each depth has a separator of its own.
//
//   std::string text = WriteNested(data);           // "fumk2¡hispano¡2..."
//   MmPlayerData data = ReadNested<MmPlayerData>(text);
//
// Nothing can be escaped: a text inside loses the characters that would separate. A value that is not there is U+FFFD, since
// empty pieces vanish.
#pragma once

#include "engine/objects/fields.h"
#include "game/common/namespace.h"

namespace game {

class NestedWriter final : public Fields {
public:
    explicit NestedWriter(int i_Depth = 0) : m_Depth(i_Depth) {}
    bool IsReading() const override { return false; }
    std::string text() const;

protected:
    bool HasOptional(const char*, bool i_bHeld) override;
    void Value(const char*, bool& v) override;
    void Value(const char*, int32_t& v) override;
    void Value(const char*, int64_t& v) override;
    void Value(const char*, float& v) override;
    void Value(const char*, double& v) override;
    void Value(const char*, std::string& v) override;
    void Enum(const char*, EnumRef& v) override;
    void Text(const char*, TextRef v) override;
    void List(const char*, ListRef i_List) override;
    void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) override;
    void Record(const char*, void* i_Record, void (*i_Visit)(void*, Fields&)) override;

private:
    void Put(std::string i_Piece);
    int m_Depth;
    std::vector<std::string> m_Pieces;
};

class NestedReader final : public Fields {
public:
    explicit NestedReader(std::string_view i_Text, int i_Depth = 0);
    bool IsReading() const override { return true; }

protected:
    bool Has(const char*) const override; // one that is absent has its place all the same
    void Value(const char*, bool& v) override;
    void Value(const char*, int32_t& v) override;
    void Value(const char*, int64_t& v) override;
    void Value(const char*, float& v) override;
    void Value(const char*, double& v) override;
    void Value(const char*, std::string& v) override;
    void Enum(const char*, EnumRef& v) override;
    void Text(const char*, TextRef v) override;
    void List(const char*, ListRef i_List) override;
    void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) override;
    void Record(const char*, void* i_Record, void (*i_Visit)(void*, Fields&)) override;

private:
    std::string_view Take();
    template <class T>
    void TakeNumber(T& o_Value);
    int m_Depth;
    std::vector<std::string_view> m_Pieces;
    mutable size_t m_Next = 0;
};

template <class T>
std::string WriteNested(const T& i_Record) {
    NestedWriter writer;
    const_cast<T&>(i_Record).Visit(writer); // writing changes no field
    return writer.text();
}
template <class T>
T ReadNested(std::string_view i_Text) {
    T record;
    NestedReader reader(i_Text);
    record.Visit(reader);
    return record;
}

} // namespace game
