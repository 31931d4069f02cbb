// Records as documents hold them: in their order, and by their id. A record that was handed out stays valid and unchanged
// when its list is filled anew. What is the same for all classes of records is compiled once, since hundreds of documents
// stand on it; the templates only say which class it is.
#pragma once

#include "engine/text/text.h"
#include "game/common/namespace.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace game {

// What a record is found by: its own word for it, else its id, else the aircraft that it is about.
template <class T>
std::string IdentifierOf(const T& i_Record) {
    if constexpr (requires { i_Record.GetIdentifier(); })
        return i_Record.GetIdentifier();
    else if constexpr (requires { std::to_string(i_Record.id); })
        return std::to_string(i_Record.id);
    else if constexpr (requires { i_Record.id; })
        return i_Record.id;
    else
        return i_Record.aircraftId;
}
template <class T>
void SetIdentifierOf(T& o_Record, const std::string& i_Id) {
    if constexpr (requires { std::to_string(o_Record.id); })
        ReadNumber(i_Id, o_Record.id);
    else if constexpr (requires { o_Record.id; })
        o_Record.id = i_Id;
    else if constexpr (requires { o_Record.aircraftId; })
        o_Record.aircraftId = i_Id;
}

using AnyRecord = std::shared_ptr<const void>;

// A list of records seen as the class that they are.
template <class T>
class RecordsOf {
public:
    using Record = std::shared_ptr<const T>;
    explicit RecordsOf(const std::vector<AnyRecord>& i_List) : m_List(&i_List) {}

    class Iterator {
    public:
        explicit Iterator(const AnyRecord* i_Place) : m_Place(i_Place) {}
        Record operator*() const { return std::static_pointer_cast<const T>(*m_Place); }
        Iterator& operator++() {
            ++m_Place;
            return *this;
        }
        bool operator!=(const Iterator& o) const { return m_Place != o.m_Place; }

    private:
        const AnyRecord* m_Place;
    };
    Iterator begin() const { return Iterator(m_List->data()); }
    Iterator end() const { return Iterator(m_List->data() + m_List->size()); }
    size_t size() const { return m_List->size(); }
    bool empty() const { return m_List->empty(); }
    Record operator[](size_t i_Index) const { return std::static_pointer_cast<const T>((*m_List)[i_Index]); }

private:
    const std::vector<AnyRecord>* m_List;
};

// Of two records with one id the list keeps both. Found by id is the later one, found as an index the first.
class RecordList {
public:
    int count() const { return int(m_Records.size()); }
    const std::vector<AnyRecord>& all() const { return m_Records; }
    const AnyRecord& At(int i_Index) const;               // none when out of range
    const AnyRecord& Find(const std::string& i_Id) const; // none for an empty id, too
    int FirstIndexOf(std::string_view i_Id) const;        // -1, as above
    void Add(std::string i_Id, AnyRecord i_Record);
    void Replace(int i_Index, AnyRecord i_Record); // one with the same id
    void Clear();

private:
    std::vector<std::string> m_Ids;
    std::vector<AnyRecord> m_Records;
    std::unordered_map<std::string, int> m_LastById;
};

// Lists of records, each under an id; the ids in the order in which they appear first.
class RecordGroups {
public:
    const std::vector<std::string>& ids() const { return m_Ids; }
    const std::vector<AnyRecord>& Get(const std::string& i_Id) const; // an empty list for an unknown id
    void Add(const std::string& i_Id, AnyRecord i_Record);
    void Clear();

private:
    std::vector<std::string> m_Ids;
    std::unordered_map<std::string, std::vector<AnyRecord>> m_Groups;
};

// A list that is no document of its own, such as one joined from several.
template <class T>
class IdentifiableCollection {
public:
    using Record = std::shared_ptr<const T>;
    int entriesCount() const { return m_List.count(); }
    Record GetEntryByIndex(int i_Index) const { return std::static_pointer_cast<const T>(m_List.At(i_Index)); }
    Record GetEntryById(const std::string& i_Id) const { return std::static_pointer_cast<const T>(m_List.Find(i_Id)); }
    int FindIndexById(std::string_view i_Id) const { return m_List.FirstIndexOf(i_Id); }
    void AddEntry(Record i_Entry) {
        if (i_Entry) m_List.Add(IdentifierOf(*i_Entry), i_Entry);
    }
    void Clear() { m_List.Clear(); }
    auto begin() const { return RecordsOf<T>(m_List.all()).begin(); }
    auto end() const { return RecordsOf<T>(m_List.all()).end(); }

private:
    RecordList m_List;
};

} // namespace game
