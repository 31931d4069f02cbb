// An activity runs for a while and has a player's record of its own: passes and events, with their dates.
#pragma once

#include "engine/text/enum.h"
#include "game/records/ranges.h"
#include "game/titledata/entry.h"

namespace game {

enum class ActivityType : int32_t { Unknown, BattlePass, MilestoneEvent };
ENUM_NAMES(ActivityType)

struct PTD_Activity {
    std::string id; // of the pass or event
    ActivityType type = ActivityType::Unknown;
    DateRange activeRange = DateRange::Always();
    void Visit(Fields& v);
};
struct PTD_Activities final : TitleList<PTD_Activity> {
    static constexpr const char* c_Key = "Activities";
    Record GetActivityById(std::string_view i_Id, ActivityType i_Type = ActivityType::Unknown) const; // of any type
};

} // namespace game
