// Kept holds what was made because somebody asked for it, and would be made anew for the next. Whoever asks for ever
// more things pushes out those that nobody has asked for longest, and never takes more memory than so many need.
//
//   Kept<std::string, Page, 500> m_Pages;
//   auto [page, bNew] = m_Pages.Get(name);            // good until so many others were asked for
//   if (bNew) page = Describe(name);
#pragma once

#include <cstddef>
#include <list>
#include <map>
#include <utility>

namespace backend {

template <class Key, class Value, size_t c_Most>
class Kept {
public:
    struct Found {
        Value& value;
        bool bNew;
    };
    Found Get(const Key& i_Key) {
        const auto known = m_Where.find(i_Key);
        if (known != m_Where.end()) {
            m_Entries.splice(m_Entries.begin(), m_Entries, known->second);
            return {m_Entries.front().second, false};
        }
        if (m_Entries.size() == c_Most) {
            m_Where.erase(m_Entries.back().first);
            m_Entries.pop_back();
        }
        m_Entries.emplace_front(i_Key, Value());
        m_Where[i_Key] = m_Entries.begin();
        return {m_Entries.front().second, true};
    }
    Value& operator[](const Key& i_Key) { return Get(i_Key).value; }
    void clear() {
        m_Where.clear();
        m_Entries.clear();
    }

private:
    using Entries = std::list<std::pair<Key, Value>>;
    Entries m_Entries; // who was asked for last comes first
    std::map<Key, typename Entries::iterator> m_Where;
};

} // namespace backend
