// The tasks of the day, as the backend dealt them.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_DailyTask {
    std::string id;                // of the title data; empty: an empty place
    float levelFactor = 0;         // 0 to 1: between the least and the most that the task can ask and pay
    std::vector<int32_t> progress; // its parts; negative ones do not count
    int64_t refreshTimestamp = 0;  // seconds since 1970: until then the task waits
    int64_t dealtTimestamp = 0;    // when the player got it; 0: before this was noted
    void Visit(Fields& v);
    bool operator==(const PUD_DailyTask&) const = default;
};
struct DailyTaskList {
    std::vector<PUD_DailyTask> tasks;
    void Visit(Fields& v);
    bool operator==(const DailyTaskList&) const = default;
};
struct PUD_DailyTasks final : UserRecord<DailyTaskList> {
    static constexpr const char* c_Key = "DailyTasks";
};

} // namespace game
