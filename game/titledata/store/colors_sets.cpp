/*
 * Reads and writes palettes, and finds a colour in one of them by its id.
 */
#include "game/titledata/store/colors_sets.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_ColorsSet::Entry::Visit(Fields& v) {
    v("id", id);
    v("color", color, ColorAsHex());
}
void PTD_ColorsSet::Visit(Fields& v) {
    v("id", id);
    v("colors", colors);
}
const PTD_ColorsSet::Entry* PTD_ColorsSet::GetEntryById(const std::string& i_Id) const {
    // Without this, an entry that has no id would answer a request that names none.
    if (i_Id.empty()) return nullptr;
    for (const Entry& entry : colors)
        if (entry.id == i_Id) return &entry;
    return nullptr;
}

} // namespace game

template struct framework::Document<game::PTD_ColorsSets>;
