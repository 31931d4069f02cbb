// Pages begin with a few places for what a document lists. Where it lists more, the first place is copied beside the others.
//
//   Provide(m_Cards, goods.size());
#pragma once

#include "engine/ui/box.h"
#include "framework/core/namespace.h"

namespace framework {

template <class T>
bool Provide(std::vector<Ref<T>>& io_Widgets, size_t i_Count) { // true: there are new ones, to whom nobody listens yet
    const size_t before = io_Widgets.size();
    while (!io_Widgets.empty() && io_Widgets.size() < i_Count)
        io_Widgets.emplace_back(CopyBelow(io_Widgets.front()->object(), io_Widgets.front()->transform().parent())
                                    ->template GetComponent<T>());
    return io_Widgets.size() > before;
}

} // namespace framework
