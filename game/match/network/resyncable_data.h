// ResyncableData carries what a component hands over to a client that joins late, beyond its object's place and
// parameters: values in the order in which they are read again. Dependencies are read when every object of the match is
// there.
//
//   void Extract(ResyncableDataWriter& w) override { w(m_Health, m_bBurning, m_Gun); }       // a record by its Travel
//   void ApplyState(float, ResyncableDataReader& r) override { r(m_Health, m_bBurning, m_Gun); }
#pragma once

#include "engine/json/boxed.h"
#include "engine/objects/fields.h"
#include "engine/udp/wire.h"
#include "game/common/namespace.h"

#include <algorithm>
#include <vector>

namespace game {

class ResyncableData {
public:
    int paramsCount() const { return int(m_Params.size()); }
    int dependencyCount() const { return int(m_Dependencies.size()); }
    void AddParam(Boxed i_Value) { Add(m_Params, std::move(i_Value)); } // nothing is left out
    void AddDependency(Boxed i_Value) { Add(m_Dependencies, std::move(i_Value)); }
    // The default for what is not there; CastError for a value of another type.
    template <class T>
    T GetParam(int i_Index, T i_Default = {}) const {
        return Get(m_Params, i_Index, std::move(i_Default));
    }
    template <class T>
    T GetDependency(int i_Index, T i_Default = {}) const {
        return Get(m_Dependencies, i_Index, std::move(i_Default));
    }
    void Clear() {
        m_Params.clear();
        m_Dependencies.clear();
    }
    template <class Wire, class Self>
    static void Travel(Wire& w, Self& s) {
        w(s.m_Params, s.m_Dependencies);
    }

private:
    using Values = std::vector<Boxed>;
    static void Add(Values& o_Values, Boxed i_Value) {
        if (!i_Value.IsEmpty()) o_Values.push_back(std::move(i_Value));
    }
    template <class T>
    static T Get(const Values& i_Values, int i_Index, T i_Default) {
        return i_Index < 0 || i_Index >= int(i_Values.size()) ? i_Default : i_Values[size_t(i_Index)].Get<T>(i_Default);
    }
    Values m_Params, m_Dependencies;
};

class ResyncableDataWriter {
public:
    explicit ResyncableDataWriter(ResyncableData* i_Data) : m_Data(i_Data) {}
    ResyncableData* data() const { return m_Data; }
    void WriteParam(Boxed i_Value) {
        if (m_Data) m_Data->AddParam(std::move(i_Value));
    }
    void WriteDependency(Boxed i_Value) {
        if (m_Data) m_Data->AddDependency(std::move(i_Value));
    }
    template <class... T>
    void operator()(const T&... i_Values) {
        (Write(i_Values), ...);
    }
    template <class T>
    void LongList(const std::vector<T>& i_List) {
        WriteParam(int32_t(i_List.size()));
        for (const T& element : i_List) Write(element);
    }

private:
    template <class T>
    void Write(const T& i_Value) {
        if constexpr (TravellingRecord<T>)
            T::Travel(*this, i_Value);
        else if constexpr (IsList<T>::value)
            LongList(i_Value);
        else
            WriteParam(i_Value);
    }
    ResyncableData* m_Data;
};

class ResyncableDataReader {
public:
    explicit ResyncableDataReader(const ResyncableData* i_Data) : m_Data(i_Data) {}
    const ResyncableData* data() const { return m_Data; }
    int paramsLeft() const { return m_Data ? m_Data->paramsCount() - 1 - m_LastUsedParamIndex : 0; }
    template <class T>
    T ReadNextParam(T i_Default = {}) {
        return m_Data ? m_Data->GetParam<T>(++m_LastUsedParamIndex, std::move(i_Default)) : i_Default;
    }
    template <class T>
    T ReadNextDependency(T i_Default = {}) {
        return m_Data ? m_Data->GetDependency<T>(++m_LastUsedDependencyIndex, std::move(i_Default)) : i_Default;
    }
    template <class... T>
    void operator()(T&... o_Values) {
        (Read(o_Values), ...);
    }
    template <class T>
    void LongList(std::vector<T>& o_List) {
        const int32_t count = ReadNextParam<int32_t>();
        o_List.resize(size_t(std::clamp(count, 0, m_Data ? m_Data->paramsCount() : 0))); // no more than there can be
        for (T& element : o_List) Read(element);
    }

private:
    template <class T>
    void Read(T& o_Value) {
        if constexpr (TravellingRecord<T>)
            T::Travel(*this, o_Value);
        else if constexpr (IsList<T>::value)
            LongList(o_Value);
        else
            o_Value = ReadNextParam<T>();
    }
    const ResyncableData* m_Data;
    int m_LastUsedParamIndex = -1, m_LastUsedDependencyIndex = -1;
};

// A component of a networked object that has something to hand over.
class IResyncable {
public:
    virtual void Extract(ResyncableDataWriter& io_Writer) = 0;
    virtual void ApplyState(float i_SnapshotTimestamp, ResyncableDataReader& io_Reader) = 0; // server time, in seconds
    virtual void ApplyDependencies(float /*i_SnapshotTimestamp*/, ResyncableDataReader&) {}

protected:
    ~IResyncable() = default;
};

} // namespace game
