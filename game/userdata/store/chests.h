// The chests that the player has won, and how far each is from opening.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct PUD_ChestsSlot {
    int32_t slot = 0;    // from 1
    std::string chestId; // empty: no chest
    int32_t playerTierWhenReceived = 0;
    int64_t endTimestamp = 0, endTimestampUnscaled = 0; // seconds since 1970; 0: the unlock has not begun
    float timeScale = 0;
    bool bIsUnlockStarted = false;
    void Empty() { *this = PUD_ChestsSlot{slot}; }
    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const PUD_ChestsSlot&) const = default;
};
struct Chests {
    std::string lastCycleId;
    int32_t lastCycleIndex = 0;
    bool bTutorialCycleCompleted = false;
    std::vector<PUD_ChestsSlot> slots;
    const PUD_ChestsSlot* GetSlotById(int32_t i_Slot) const;
    PUD_ChestsSlot* GetSlotById(int32_t i_Slot) {
        return const_cast<PUD_ChestsSlot*>(std::as_const(*this).GetSlotById(i_Slot));
    }
    void Visit(Fields& v);
    bool operator==(const Chests&) const = default;
};
struct PUD_Chests final : UserRecord<Chests> {
    static constexpr const char* c_Key = "Chests";
};

} // namespace game
