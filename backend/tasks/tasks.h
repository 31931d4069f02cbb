// The one counter of what players do. Whoever pays a match, sells, upgrades, opens or spins says so once:
//
//   Tasks::Count({.word = "UpgradeItem", .amount = 2}, call);
//
// and every list of tasks hears of it. Such a list is a book; it stands in a source of its own and registers itself. Before it
// counts, it brings its record up to date: what has ended meanwhile gets nothing more.
//
//   static const TaskBook s_Achievements("achievements", [](const Deeds& i_Deeds, Call& call) {
//       ... TasksUtility::Advance(state, task, i_Deeds.AmountFor(task));
//   });
//
// The words are those of game/meta/events/task_words.h.
#pragma once

#include "backend/player/function.h"
#include "game/records/player_task.h"

namespace backend {

struct Deed {
    std::string_view word;
    int64_t amount = 1;
    std::vector<game::PlayerTask::Condition> facts; // what was true of it: {"AircraftClass", "bomber"}
};

// Deeds that belong together: all of one match, or of one purchase.
struct Deeds {
    std::vector<Deed> list;
    DateTime when; // a match counts by its end, whenever it is paid
    bool bMatch = false;
    bool bForTables = true; // else they move the player's own tasks alone, and nothing in which he meets others
    int64_t AmountFor(
        const game::PlayerTask& i_Task) const; // of a condition that stands there twice, one value is enough
};

class Tasks {
public:
    static void Count(Deed i_Deed, Call& call) { Count(Deeds{{std::move(i_Deed)}, call.now}, call); }
    static void Count(const Deeds& i_Deeds, Call& call);
};

class TaskBook {
public:
    using Count = void (*)(const Deeds& i_Deeds, Call& call);
    TaskBook(const char* i_Name, Count i_Count);
};

} // namespace backend
