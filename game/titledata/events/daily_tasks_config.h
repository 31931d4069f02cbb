// This document says how many daily tasks there are, and how often an emptied place gets another one.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct DailyTasksConfig {
    static constexpr bool c_bFirstOfArray = true;
    int32_t numOfTasks = 0;
    int32_t tasksRefreshInterval = 0;   // s, for which a place stays empty
    int32_t numRefreshedTasks = 0;      // that one call deals
    bool bChangeTasksInstantly = false; // is read, and moves nothing
    int32_t numStartingTasks = 0;       // of a new player
    void Visit(Fields& v);
};
struct PTD_DailyTasksConfig final : TitleSettings<DailyTasksConfig> {
    static constexpr const char* c_Key = "DailyTasksConfig";
};

} // namespace game
