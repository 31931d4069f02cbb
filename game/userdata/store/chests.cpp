/*
 * Reads and writes the chest slots and the state of the chest cycle. A slot has its own Parse and
 * ToJson because its chest lies in a nested object that an empty slot does not have; the rest goes
 * through Visit.
 */
#include "game/userdata/store/chests.h"

namespace game {

void PUD_ChestsSlot::Parse(const Json& i_Json) {
    const Json& data = i_Json["chestData"];
    *this = PUD_ChestsSlot{i_Json["slot"].AsInt()};
    // Without a chest the slot keeps its number and the defaults.
    if (!data.IsObject()) return;
    chestId = data["chestId"].AsText();
    playerTierWhenReceived = data["playerTierWhenReceived"].AsInt();
    endTimestamp = data["endTimestamp"].AsInt64();
    endTimestampUnscaled = data["endTimestampUnscaled"].AsInt64(endTimestamp);
    // Percent to factor: 50 becomes 0.5, and -50 becomes 0.
    timeScale = std::max(float(data["timeScale"].AsInt()) * 0.01f, 0.f);
    bIsUnlockStarted = data["isUnlockStarted"].AsBool();
}
Json PUD_ChestsSlot::ToJson() const {
    Json json = Json::Object({{"slot", slot}});
    // Parse takes a slot without chestData as empty, so leaving it out is enough.
    if (!chestId.empty())
        json.Set("chestData", Json::Object({{"chestId", chestId},
                                            {"playerTierWhenReceived", playerTierWhenReceived},
                                            {"endTimestamp", endTimestamp},
                                            {"endTimestampUnscaled", endTimestampUnscaled},
                                            {"timeScale", int32_t(std::lround(timeScale * 100))},
                                            {"isUnlockStarted", bIsUnlockStarted}}));
    return json;
}
void Chests::Visit(Fields& v) {
    v("lastCycleId", lastCycleId);
    v("lastCycleIndex", lastCycleIndex);
    v("tutorialCycleCompleted", bTutorialCycleCompleted);
    v("slots", slots);
}
// Returns the first slot with this number, or null, so callers must check.
const PUD_ChestsSlot* Chests::GetSlotById(int32_t i_Slot) const {
    for (const PUD_ChestsSlot& slot : slots)
        if (slot.slot == i_Slot) return &slot;
    return nullptr;
}

} // namespace game
