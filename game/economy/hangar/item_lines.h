// The items that an aircraft can carry, place by place, and what each of their levels costs. All rules about equipment go
// over these lines: counting upgrades, buying, what is worth buying next.
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/hangar/item_data.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

// Names one item of one aircraft.
struct ItemPlace {
    std::string aircraftId;
    ItemData::ItemType type = ItemData::ItemType::NONE;
    std::string itemId, socketId; // no socket: an engine, a fuselage, an armor
};

struct ItemCost {
    int64_t cards = 0, tokens = 0, soft = 0, premium = 0;
    ItemCost& operator+=(const ItemCost& i_Other);
};

// All items that fit in one place.
struct ItemLine {
    ItemData::ItemType type; // ARMAMENT where bombs and rockets share a socket
    std::string socketId;
    std::vector<std::string> ids; // the first one is on a new aircraft; "*" is nothing
};

namespace ItemLines {

using Level = std::shared_ptr<const ItemPurchase>;
std::vector<ItemLine> Of(const std::string& i_AircraftId, PlayerState& p = LivePlayer());
Level Find(ItemData::ItemType i_Type, const std::string& i_ItemId, int i_Level, PlayerState& p = LivePlayer());
int MaxLevel(ItemData::ItemType i_Type, const std::string& i_ItemId, PlayerState& p = LivePlayer());

// The level that the depot holds; 0: none.
int OwnedLevel(const AircraftDepot& i_Depot, ItemData::ItemType i_Type, const std::string& i_ItemId,
               const std::string& i_SocketId);

// The steps after one level up to another. Each costs silver, or gold when it costs no silver.
ItemCost Cost(ItemData::ItemType i_Type, const std::string& i_ItemId, int i_From, int i_To,
              PlayerState& p = LivePlayer());
// The cards that everything still open on this aircraft would take.
int32_t RemainingCards(const AircraftDepot& i_Depot, PlayerState& p = LivePlayer());

bool CanPay(const std::string& i_AircraftId, const ItemCost& i_Cost, PlayerState& p = LivePlayer());
void Pay(const std::string& i_AircraftId, const ItemCost& i_Cost, PlayerState& p); // RuleBroken when it cannot

} // namespace ItemLines

} // namespace game
