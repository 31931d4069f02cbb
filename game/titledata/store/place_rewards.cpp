/*
 * Reads tables of rewards by place and finds the entry for one place.
 */
#include "game/titledata/store/place_rewards.h"

namespace game {

void PTD_PlaceRewardsEntry::Value::Visit(Fields& v) {
    v("placeRange", places);
    v("rewards", rewards);
}
void PTD_PlaceRewardsEntry::Visit(Fields& v) {
    v("id", id);
    v("placeRewards", values);
}
const PTD_PlaceRewardsEntry::Value* PTD_PlaceRewardsEntry::GetEntryValueByPlace(int32_t i_Place) const {
    // Places below 1 get nothing, whatever the ranges say. The result points into values and lasts
    // no longer than they do.
    for (const Value& value : values)
        if (i_Place >= 1 && value.places.IsCompatibleWith(i_Place)) return &value;
    return nullptr;
}

} // namespace game

template struct framework::Document<game::PTD_PlaceRewards>;
