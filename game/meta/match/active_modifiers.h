// Active modifiers change the player's rewards and waits for a while, a VIP's above all. Several of one kind add up.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/match/modifiers.h"

namespace game {

struct PUD_ActiveModifier {
    std::string id; // of this one; several may have one modifier
    std::string modifierId, source;
    DateTime start, end; // both included
    // A stretch of before that was paid for, too. It counts when the clock by which it is over was the wrong one.
    DateTime otherStart, otherEnd;
    bool IsActive(DateTime i_Now) const { return start <= i_Now && i_Now <= end; }
    void Visit(Fields& v);
    bool operator==(const PUD_ActiveModifier&) const = default;
};
struct PUD_ActiveModifiers final : UserList<PUD_ActiveModifier> {
    static constexpr const char* c_Key = "ActiveModifiers";
};

namespace ActiveModifiersUtility {
struct Total {
    float value = 0; // 0.15 is 15 %
    bool bFromVip = false;
};
Total ComputeTotal(TargetProperty i_Property, PlayerState& p, DateTime i_Now);
} // namespace ActiveModifiersUtility

} // namespace game
