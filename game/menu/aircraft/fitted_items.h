// The catalogue's records for what an aircraft of the player carries, place by place.
#pragma once

#include "game/economy/item_lines.h"

namespace game::FittedItems {

using Item = std::shared_ptr<const ItemData>;

Item Find(const ItemLine& i_Line, const std::string& i_ItemId, int i_Level);
Item In(const std::string& i_AircraftId, const ItemLine& i_Line); // none: nothing is fitted there
std::string PlaceName(const ItemLine& i_Line);
std::string NameAndLevel(const ItemData& i_Item);

// Mounts something that is owned: at once here, and in the backend with the next call.
void Fit(const std::string& i_AircraftId, const ItemLine& i_Line, const std::string& i_ItemId);

} // namespace game::FittedItems
