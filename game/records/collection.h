// Lists of records with an index by their id: of two with one id the list keeps both and the index has the later one.
#pragma once

#include "game/common/namespace.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace game {

template <class T>
std::string IdentifierOf(const T& i_Record) {
    if constexpr (requires { i_Record.GetIdentifier(); })
        return i_Record.GetIdentifier();
    else if constexpr (requires { i_Record.aircraftId; })
        return i_Record.aircraftId;
    else
        return i_Record.id;
}

// Records are shared with their readers: one that was handed out stays valid when the collection is filled anew.
template <class T>
class IdentifiableCollection {
public:
    using Entry = std::shared_ptr<T>;
    int entriesCount() const { return int(m_Entries.size()); }
    Entry GetEntryByIndex(int i_Index) const {
        return i_Index < 0 || i_Index >= entriesCount() ? nullptr : m_Entries[size_t(i_Index)];
    }
    Entry GetEntryById(const std::string& i_Id) const {
        auto found = m_Dictionary.find(i_Id);
        return found == m_Dictionary.end() ? nullptr : found->second;
    }
    int FindIndexById(std::string_view i_Id) const { // the first in the list
        for (size_t i = 0; i < m_Entries.size() && !i_Id.empty(); ++i)
            if (IdentifierOf(*m_Entries[i]) == i_Id) return int(i);
        return -1;
    }
    void AddEntry(Entry i_Entry) {
        if (!i_Entry) return;
        m_Dictionary[IdentifierOf(*i_Entry)] = i_Entry;
        m_Entries.push_back(std::move(i_Entry));
    }
    Entry RemoveAt(int i_Index) {
        Entry removed = GetEntryByIndex(i_Index);
        if (!removed) return nullptr;
        m_Dictionary.erase(IdentifierOf(*removed));
        m_Entries.erase(m_Entries.begin() + i_Index);
        return removed;
    }
    Entry RemoveById(std::string_view i_Id) { return RemoveAt(FindIndexById(i_Id)); }
    void Clear() {
        m_Entries.clear();
        m_Dictionary.clear();
    }
    void CopyFrom(const IdentifiableCollection& i_Other) { // records of its own
        if (&i_Other == this) return;
        Clear();
        for (const Entry& entry : i_Other.m_Entries) AddEntry(std::make_shared<T>(*entry));
    }
    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }

private:
    std::vector<Entry> m_Entries;
    std::unordered_map<std::string, Entry> m_Dictionary;
};

} // namespace game
