// These helpers fill lists again without allocating: a team plans in every step, mostly with nothing new.
#pragma once

#include <algorithm>
#include <memory>
#include <vector>

namespace game {

// Objects that come and go all the time: who is done with one puts it back, and the next one asked for is that one, with the
// room that its lists have got. It is made when there is none.
template <class T>
class Spares {
public:
    std::unique_ptr<T> New() {
        if (m_Spares.empty()) return std::make_unique<T>();
        std::unique_ptr<T> spare = std::move(m_Spares.back());
        m_Spares.pop_back();
        return spare;
    }
    void Recycle(std::unique_ptr<T> i_Object) {
        i_Object->Clear();
        m_Spares.push_back(std::move(i_Object));
    }

private:
    std::vector<std::unique_ptr<T>> m_Spares;
};

// For short lists. Equal ones keep their order.
template <class T, class F>
void SortInPlace(std::vector<T>& io_List, F i_ComesBefore) {
    for (auto next = io_List.begin(); next != io_List.end(); ++next)
        std::rotate(std::upper_bound(io_List.begin(), next, *next, i_ComesBefore), next, next + 1);
}

} // namespace game
