// The small goals of a day. What one asks and pays lies between two values, by how far the player was when it was dealt.
#pragma once

#include "game/titledata/entry.h"

namespace game {

// clang-format off
#define DAILY_TASK_TYPES(X) \
    X(None) \
    X(DESTR_TARGETS) \
    X(DESTR_AIRCRAFTS) \
    X(MAKE_DMGS) \
    X(USE_BOMBS) \
    X(USE_ROCKETS) \
    X(USE_TORPEDOS) \
    X(PLAY_MATCH) \
    X(PLAY_GM_DEFAULT) \
    X(WIN_MATCH) \
    X(WIN_GM_DEFAULT) \
    X(WIN_TOP_1) \
    X(WIN_TOP_2) \
    X(WIN_TOP_3) \
    X(UPGR_AIRCRAFTS) \
    X(BUY_EQUIP)
// clang-format on
enum class DailyTaskType : int32_t {
#define X(name) name,
    DAILY_TASK_TYPES(X)
#undef X
};
inline std::span<const EnumName> EnumNames(DailyTaskType) {
    static constexpr EnumName names[] = {
#define X(name) {DailyTaskType::name, #name},
        DAILY_TASK_TYPES(X)
#undef X
    };
    return names;
}
enum class DailyTaskConstraint : int32_t { none, light_fighter, bomber, multirole, attacker, fighter };
ENUM_NAMES(DailyTaskConstraint, {DailyTaskConstraint::none, "none"},
           {DailyTaskConstraint::light_fighter, "light_fighter"}, {DailyTaskConstraint::bomber, "bomber"},
           {DailyTaskConstraint::multirole, "multirole"}, {DailyTaskConstraint::attacker, "attacker"},
           {DailyTaskConstraint::fighter, "fighter"})

struct PTD_DailyTask {
    struct Between {
        int32_t min = 0, max = 0;
    };
    std::string id;
    Between level;         // of the players who get it
    Between vcs, vcp;      // what it pays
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
