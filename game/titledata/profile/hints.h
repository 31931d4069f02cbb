// These documents have what the player reads while a match loads: hints, and which of them are for players of which
// level.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct EXT_Hint {
    std::string id; // its text is "loading_hint_<id>"
    bool bHasImage = false, bHasVideo = false;
    std::vector<std::string>
        modes; // in which its film helps; none: in all. What a mode is about is shown with its first one
    void Visit(Fields& v);
};
struct EXT_Hints final : TitleList<EXT_Hint> {
    static constexpr const char* c_Key = "Hints_Info";
};

struct EXT_HintGroup {
    std::string id;
    int32_t level = 0; // from which on it is meant
    std::vector<std::string> hintIds;
    void Visit(Fields& v);
};
struct EXT_HintGroups final : TitleList<EXT_HintGroup> {
    static constexpr const char* c_Key = "HintGroups_Info";
    Record GetHintGroup(int32_t i_Level) const; // the last one that the level has reached
};

} // namespace game
