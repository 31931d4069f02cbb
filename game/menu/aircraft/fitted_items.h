// The catalogue's records for what an aircraft carries, place by place: one of the player's, or any other as it leaves the
// factory.
#pragma once

#include "engine/ui/scroll.h"
#include "game/economy/hangar/item_lines.h"
#include "game/menu/aircraft/item_stats.h"

namespace game::FittedItems {

using Item = std::shared_ptr<const ItemData>;

std::vector<ItemLine> Places(const std::string& i_AircraftId); // those that something fits into
Item Find(const ItemLine& i_Line, const std::string& i_ItemId, int i_Level);
Item In(const std::string& i_AircraftId, const ItemLine& i_Line); // null if nothing is fitted there
bool IsTurret(const std::string& i_AircraftId, const ItemLine& i_Line);
bool IsComplete(const std::string& i_AircraftId, const ItemLine& i_Line); // all that fits is owned, at its last level

struct PlaceStat {
    ItemStat stat, learned; // as the equipment gives it, and with all that the aircraft has learned
    ItemLine place;         // that it comes from
};
std::vector<PlaceStat> StatsOfAircraft(const std::string& i_AircraftId); // what all of it together can do
void ShowStats(const Ref<ListView>& i_List, const std::vector<PlaceStat>& i_Stats);
std::string PlaceName(const std::string& i_AircraftId, const ItemLine& i_Line);
std::string PlaceIcon(const std::string& i_AircraftId, const ItemLine& i_Line); // a shape of the atlas

// Mounts something that is owned: at once here, and in the backend with the next call.
void Fit(const std::string& i_AircraftId, const ItemLine& i_Line, const std::string& i_ItemId);

} // namespace game::FittedItems
