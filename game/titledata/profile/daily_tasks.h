// The small goals of a day. What one asks and pays lies between two values, by how far the player was when it was dealt.
#pragma once

#include "game/titledata/entry.h"

namespace game {

enum class DailyTaskType : int32_t {
    None,
    DESTR_TARGETS,
    DESTR_AIRCRAFTS,
    MAKE_DMGS,
    USE_BOMBS,
    USE_ROCKETS,
    USE_TORPEDOS,
    PLAY_MATCH,
    PLAY_GM_DEFAULT,
    WIN_MATCH,
    WIN_GM_DEFAULT,
    WIN_TOP_1,
    WIN_TOP_2,
    WIN_TOP_3,
    UPGR_AIRCRAFTS,
    BUY_EQUIP,
};
ENUM_NAMES(DailyTaskType)
enum class DailyTaskConstraint : int32_t { none, light_fighter, bomber, multirole, attacker, fighter };
ENUM_NAMES(DailyTaskConstraint)

struct PTD_DailyTask {
    struct Between {
        int32_t min = 0, max = 0;
    };
    std::string id;
    Between level;         // of the players who get it
    Between vcs, vcp;      // what it pays
    bool bGrows = false;   // its silver rises with prices: Shops::Grown
    Between vcpChangeCost; // gold for another task instead
    Between adsCost;       // how many adverts speed it up
    Between refValue;      // what completes it
    DailyTaskType type = DailyTaskType::None;
    int32_t streakNumber = 0;
    DailyTaskConstraint constraint = DailyTaskConstraint::none; // the kind of aircraft to do it with
    void Visit(Fields& v);
};
struct PTD_DailyTasks final : TitleList<PTD_DailyTask> {
    static constexpr const char* c_Key = "DailyTasks";
};

} // namespace game
