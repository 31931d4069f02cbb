// Finds the element of a list that has this id. Returns null for an unknown id, and for an empty one.
#pragma once

#include "game/common/namespace.h"

#include <string_view>

namespace game {

template <class List>
auto FindById(const List& i_List, std::string_view i_Id) -> const typename List::value_type* {
    for (const auto& element : i_List)
        if (!i_Id.empty() && element.id == i_Id) return &element;
    return nullptr;
}

} // namespace game
