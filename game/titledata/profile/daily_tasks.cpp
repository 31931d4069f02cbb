/*
 * Maps a daily task to its short document keys, which are case-sensitive text and not uniform:
 * compare "mnl" with "Mxl".
 */
#include "game/titledata/profile/daily_tasks.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_DailyTask::Visit(Fields& v) {
    // Spreads one range over two separate keys of the task's own object, without checking that min
    // is below max.
    auto between = [&v](const char* i_Min, const char* i_Max, Between& io_Between) {
        v(i_Min, io_Between.min);
        v(i_Max, io_Between.max);
    };
    v("id", id);
    between("mnl", "Mxl", level);
    between("mnCS", "MxCS", vcs);
    v("grows", bGrows);
    between("mnCP", "MxCP", vcp);
    between("mnCh", "MxCh", vcpChangeCost);
    between("mnAC", "MxAC", adsCost);
    between("mnRV", "MxRV", refValue);
    v("t", type, ExactName<DailyTaskType>{});
    v("sN", streakNumber);
    v("con", constraint, ExactName<DailyTaskConstraint>{});
}

} // namespace game

template struct framework::Document<game::PTD_DailyTasks>;
