// StateStack remembers where a feature's screens lead back to: the places that the player went through, each told by a
// value.
#pragma once

#include "game/common/namespace.h"

#include <algorithm>
#include <vector>

namespace game {

template <class T>
class StateStack {
public:
    int count() const { return int(m_States.size()); }
    T GetState(int i_Index) const { return i_Index >= 0 && i_Index < count() ? m_States[size_t(i_Index)] : T(); }
    T top() const { return GetState(count() - 1); }
    T prev() const { return GetState(count() - 2); }
    void Push(const T& i_State, bool i_bUnique) { // a unique one leaves its earlier places
        if (i_bUnique) std::erase(m_States, i_State);
        m_States.push_back(i_State);
    }
    T Pop() {
        const T state = top();
        if (!m_States.empty()) m_States.pop_back();
        return state;
    }
    // Takes off all down to the highest of these and answers that one; without any of them nothing changes.
    T PopUntil(const std::vector<T>& i_States) {
        const auto found = std::find_first_of(m_States.rbegin(), m_States.rend(), i_States.begin(), i_States.end());
        if (found == m_States.rend()) return T();
        const T state = *found;
        m_States.erase(std::prev(found.base()), m_States.end());
        return state;
    }
    void Clear() { m_States.clear(); }

private:
    std::vector<T> m_States;
};

} // namespace game
