// Records in what a client gets that joins late, over the field list that they have anyway: one value for each field, lists
// with their number in front.
//
//   SyncFields(writer)("score", m_Score);
//   m_Clock.Visit(fields);
#pragma once

#include "engine/objects/fields.h"
#include "game/match/network/resyncable_data.h"

namespace game {

class SyncFields final : public Fields {
public:
    explicit SyncFields(ResyncableDataWriter& i_Writer) : m_Writer(&i_Writer) {}
    explicit SyncFields(ResyncableDataReader& i_Reader) : m_Reader(&i_Reader) {}
    bool IsReading() const override { return m_Reader; }
    template <TravellingRecord T>
    void Travelling(T& io_Record) { // one that lists itself for the wire
        m_Reader ? (*m_Reader)(io_Record) : (*m_Writer)(io_Record);
    }
    int Count(int i_Count); // of what follows; as it was written, when it is read

protected:
    void Value(const char*, bool& v) override { Pass(v); }
    void Value(const char*, int32_t& v) override { Pass(v); }
    void Value(const char*, int64_t& v) override { Pass(v); }
    void Value(const char*, float& v) override { Pass(v); }
    void Value(const char*, double& v) override { Pass(v); }
    void Value(const char*, std::string& v) override { Pass(v); }
    void Enum(const char*, EnumRef& v) override;
    void Text(const char*, TextRef v) override;
    void List(const char*, ListRef i_List) override;
    void Own(const char*, void*, void (*)(void*, const Json&), void (*)(const void*, Json&)) override;
    void Record(const char*, void* i_Record, void (*i_Visit)(void*, Fields&)) override { i_Visit(i_Record, *this); }

private:
    template <class T>
    void Pass(T& v) {
        if (m_Reader)
            v = m_Reader->ReadNextParam<T>();
        else
            m_Writer->WriteParam(v);
    }
    ResyncableDataWriter* m_Writer = nullptr;
    ResyncableDataReader* m_Reader = nullptr;
};

} // namespace game
