// Named palettes with which the backend colours parts of the interface, such as the buttons of an offer.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PTD_ColorsSet {
    struct Entry {
        std::string id; // which widgets
        Color color = Color(1, 1, 1, 1);
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<Entry> colors;
    const Entry* GetEntryById(const std::string& i_Id) const; // the first of that id
    void Visit(Fields& v);
};
struct PTD_ColorsSets final : TitleList<PTD_ColorsSet> {
    static constexpr const char* c_Key = "ColorsSets";
};

} // namespace game
