// Questions that whoever runs a host asks his players on a page elsewhere. The game ships with none; a host writes his into
// content/documents/profile/Surveys.json.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PTD_Survey {
    std::string id;
    int32_t minLevel = 0, maxLevel = 0;           // both may still answer
    int64_t startTimestamp = 0, endTimestamp = 0; // s since 1970, both inclusive
    int32_t interval = 0;                         // s until somebody who put it off is asked again
    std::string url;
    std::string title, text; // of a host, who cannot add texts to the game
    bool IsFor(int32_t i_Level, int64_t i_Seconds) const {
        return i_Level >= minLevel && i_Level <= maxLevel && i_Seconds >= startTimestamp && i_Seconds <= endTimestamp;
    }
    void Visit(Fields& v);
};
struct PTD_Surveys final : TitleList<PTD_Survey> {
    static constexpr const char* c_Key = "Surveys";
};

} // namespace game
