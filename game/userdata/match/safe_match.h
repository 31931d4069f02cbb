// These documents say when the player's next matches are flown at home, although others could be found.
#pragma once

#include "game/userdata/entry.h"

namespace game {

enum class SafeMatchState : int32_t { Disabled, Enabled };
ENUM_NAMES(SafeMatchState)

// Notes who has lost many times in a row, until he wins again.
struct SafeMatch {
    SafeMatchState state = SafeMatchState::Disabled;
    void Visit(Fields& v);
    bool operator==(const SafeMatch&) const = default;
};
struct PUD_SafeMatch final : UserRecord<SafeMatch> {
    static constexpr const char* c_Key = "SafeMatch";
};

// Notes who has let others wait in vain.
struct ForcedOfflineBattles {
    int32_t counter = 0; // of matches still to be flown
    void Visit(Fields& v);
    bool operator==(const ForcedOfflineBattles&) const = default;
};
struct PUD_ForcedOfflineBattles final : UserRecord<ForcedOfflineBattles> {
    static constexpr const char* c_Key = "ForcedOfflineBattles";
};

} // namespace game
