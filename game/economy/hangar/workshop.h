// The workshop sells what the hangar has to offer: items, their levels and next marks, and slots. The same rules decide
// in the backend and change what this game shows.
//
//   Workshop::UpgradeItem({"fumk2", ItemType::ENGINE, "fumk2_engine_1"}, 3, player);   // RuleBroken when it cannot be
#pragma once

#include "game/economy/hangar/item_lines.h"
#include "game/records/prices.h"

#include <optional>

namespace game::Workshop {

// A new item comes at level 1 and is mounted at once. One of a later mark needs the mark before it at its last level.
void BuyItem(const ItemPlace& i_Item, PlayerState& p);
void UpgradeItem(const ItemPlace& i_Item, int i_TargetLevel, PlayerState& p);
void GiveAll(const std::string& i_AircraftId,
             PlayerState& p); // each item at its last level, for nothing: for developers

// None when there is no such slot.
std::optional<Price> GetHangarSlotPrice(int i_SlotId, PlayerState& p = LivePlayer());
// The next slot only. When allowed, gold makes up for missing silver.
void BuySlot(int i_SlotId, bool i_bConvert, PlayerState& p);

} // namespace game::Workshop
