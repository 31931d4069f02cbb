// An activity is what runs for a while: passes, events, wars. Each kind stands in a source of its own, registers
// itself, and does three things whenever the game asks how things are: it begins what has begun for this player, ends
// what is over, and tells of all that is there.
//
//   static const ActivityKind s_Passes("passes", [](ActivityNews& io_News, Call& call) {
//       ...
//       if (over && io_News.MayEnd(pass.end, call)) io_News.result.actionResults.push_back(End(pass, call));
//       io_News.result.statuses.push_back(...);
//       io_News.ChangesAt(pass.end);
//   });
#pragma once

#include "backend/player/function.h"
#include "game/results/events/activities.h"

namespace backend {

struct ActivityNews {
    game::ActivitiesRefreshResult result;
    void ChangesAt(DateTime i_Moment); // the game asks again then; the earliest of all counts
    // Not while a match waits to be paid that ended before: what was done in it counts for what ran then.
    bool MayEnd(DateTime i_End, Call& call);
};

class ActivityKind {
public:
    using Refresh = void (*)(ActivityNews& io_News, Call& call);
    ActivityKind(const char* i_Name, Refresh i_Refresh);
    static ActivityNews RefreshAll(Call& call);
};

} // namespace backend
