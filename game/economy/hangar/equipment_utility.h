// EquipmentUtility knows what an aircraft has, carries and could have: its depot against the catalogues of items, and
// what the player can pay.
//
//   int level = 0;
//   if (EquipmentUtility::IsItemOwned(*User::GetAircraftDepot("fumk2"), *engine, "", level)) ...
#pragma once

#include "game/titledata/datasets.h"
#include "game/userdata/hangar/aircraft.h"

namespace game {

namespace EquipmentUtility {

bool IsItemOwned(const AircraftDepot& i_Depot, const ItemData& i_Item, const std::string& i_SocketId, int& o_Level);
std::string GetEquippedItemId(const AircraftEquip& i_Equip, ItemData::ItemType i_Type, const std::string& i_SocketId);

// What the player can spend on one aircraft.
struct Purse {
    int32_t soft = 0, premium = 0, cards = 0, tokens = 0;
    bool Covers(const ItemData& i_Level) const;
};
using GunsBySocket = std::map<std::string, GunsItemData::List>;
// First marks that a socket takes and does not have yet.
GunsBySocket GetPurchasableGuns(const Datasets& i_Data, const AircraftDepot& i_Depot, const Purse& i_Purse);
// Worth its price to somebody who looks at both: it hits harder, and more figures rise than fall.
bool IsBetter(const GunItemData& i_Gun, const GunItemData& i_Mounted);
// Owned ones, at the level that they have.
GunsBySocket GetUpgradableGuns(const Datasets& i_Data, const AircraftDepot& i_Depot, const Purse& i_Purse);

} // namespace EquipmentUtility

namespace ItemDataUtility { // in the player's language
std::string GetItemName(const ItemData& i_Item);
std::string GetItemTypeName(ItemData::ItemType i_Type);
inline std::string GetItemTypeName(const ItemData& i_Item) {
    return GetItemTypeName(i_Item.itemType);
}
std::string GetItemSocketName(const ItemData& i_Item, const std::string& i_SocketId);
} // namespace ItemDataUtility

} // namespace game
