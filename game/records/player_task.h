// A goal that the backend counts for a player: so many battles, so many aircraft, in this mode only. Achievements, passes and
// events have such tasks. The game only shows them.
#pragma once

#include "game/common/namespace.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Fields;
}

namespace game {

// How far the player is with a task.
struct PlayerTaskState {
    std::string id;       // of the task
    int32_t progress = 0; // towards the next completion, or the best result so far
    int32_t completions = 0;
    void Visit(Fields& v);
    bool operator==(const PlayerTaskState&) const = default;
};

struct PlayerTask {
    struct Condition { // "GameMode", "gm_koth"
        std::string type, value;
        void Visit(Fields& v);
        bool operator==(const Condition&) const = default;
    };
    std::string id, type; // "PlayBattle", "UseArmament", "DestroyAircraft" ...
    int32_t progressToComplete = 0, pointsPerCompletion = 0;
    bool bIsInfinite = false; // completed again and again
    bool bIsBestOf = false;   // the best result counts, not the sum
    std::vector<Condition> conditions;

    const Condition* GetConditionByType(std::string_view i_Type) const; // the first; none for an empty type
    bool IsCompleted(const PlayerTaskState& i_State) const {
        return !bIsInfinite && !bIsBestOf && i_State.completions >= 1;
    }
    float GetFilledPart(const PlayerTaskState& i_State) const; // of the bar that shows it, 0 to 1
    void Visit(Fields& v);
    bool operator==(const PlayerTask&) const = default;
};

} // namespace game
