// Seasons, passes and shops leave their documents some time after they are over, while players keep records under their ids. Who
// comes back after that still has what he had earned: it is read from another row of the same theme, else from any.
#pragma once

#include "game/common/theme.h"
#include "game/titledata/entry.h"

namespace game {

template <class T>
std::shared_ptr<const T> FindRowOrAlike(const TitleList<T>& i_Rows, const std::string& i_Id) {
    if (i_Id.empty()) return nullptr;
    if (auto row = i_Rows.GetEntryById(i_Id)) return row;
    for (const std::shared_ptr<const T> row : i_Rows)
        if (ThemeOf(row->id) == ThemeOf(i_Id)) return row;
    return i_Rows.GetEntryByIndex(0);
}

} // namespace game
