// These functions turn what an item does into rows with a value and a bar: the bar is full for the best that there is
// of this kind.
#pragma once

#include "game/meta/hangar/touched_items.h"
#include "game/titledata/hangar/item_data.h"

namespace game {

struct ItemStat {
    std::string label; // in the player's language
    std::string text;  // the value with its unit
    float value = 0;   // in the unit that the player reads
    float part = 0;    // of the bar, 0 to 1
    bool bLessIsMore = false;
    bool bHas = true; // false for an ability that the item lacks
};
// With two items the rows of both agree, so that one can be held against the other.
std::vector<ItemStat> StatsOf(const ItemData& i_Item);
// As it is on an aircraft that has learned something.
std::vector<ItemStat> StatsOf(const ItemData& i_Item, bool i_bTurret,
                              const std::vector<EffectsUtility::Change>& i_Learned);
TouchedItems::Kind KindOf(ItemData::ItemType i_Type, bool i_bTurret);

} // namespace game
