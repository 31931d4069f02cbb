/*
 * Answers what a depot holds, what is mounted, and which guns a purse can buy or raise by a level,
 * and finds the localized names of items. It works on the records it is handed and changes none of
 * them. Purchasable guns are found by walking the catalogue and asking the depot, upgradable ones
 * by walking the depot and asking the catalogue; both let Purse::Covers decide on the price.
 */
#include "game/economy/hangar/equipment_utility.h"

#include "framework/runtime/localization.h"

namespace game {

using ItemType = ItemData::ItemType;

// The lists of a depot, by the kind of item.
template <class F>
static void InDepot(const AircraftDepot& i_Depot, ItemType i_Type, F i_Ask) {
    // The lists may differ in element type, so i_Ask has to be a generic callable. For a kind with
    // no list it is not called at all, and whatever the caller set beforehand stands.
    switch (i_Type) {
        case ItemType::ENGINE:
            return i_Ask(i_Depot.engines);
        case ItemType::FUSELAGE:
            return i_Ask(i_Depot.fuselages);
        case ItemType::ARMOR:
            return i_Ask(i_Depot.armors);
        case ItemType::GUN:
            return i_Ask(i_Depot.guns);
        case ItemType::BOMB:
        case ItemType::ROCKET:
            return i_Ask(i_Depot.armaments);
        default:
            return;
    }
}

bool EquipmentUtility::IsItemOwned(const AircraftDepot& i_Depot, const ItemData& i_Item, const std::string& i_SocketId,
                                   int& o_Level) {
    // The level is 1 for an item that is not owned too, so only the returned bool tells the two
    // cases apart.
    o_Level = 1;
    bool bOwned = false;
    InDepot(i_Depot, i_Item.itemType, [&](const auto& i_Items) {
        for (const auto& item : i_Items) {
            bool bThere = item.id == i_Item.itemId;
            // Decided at compile time: entries without a socket member match by id alone and
            // i_SocketId is ignored. Where there is one, the same gun in another socket does not
            // count.
            if constexpr (requires { item.socket; }) bThere = bThere && item.socket == i_SocketId;
            // The first match sets the level; later duplicates are passed over.
            if (!bThere || bOwned) continue;
            bOwned = true;
            o_Level = item.level;
        }
    });
    return bOwned;
}

std::string EquipmentUtility::GetEquippedItemId(const AircraftEquip& i_Equip, ItemType i_Type,
                                                const std::string& i_SocketId) {
    // An empty socket id finds nothing, even if an entry has an empty socket itself.
    auto in = [&](const std::vector<OwnedSocketItem>& i_Items) {
        for (const OwnedSocketItem& item : i_Items)
            if (!i_SocketId.empty() && item.socket == i_SocketId) return item.id;
        return std::string();
    };
    switch (i_Type) {
        case ItemType::NONE:
            return "";
        case ItemType::ENGINE:
            return i_Equip.engine.id;
        case ItemType::FUSELAGE:
            return i_Equip.fuselage.id;
        case ItemType::ARMOR:
            return i_Equip.armor.id;
        case ItemType::GUN:
            return in(i_Equip.guns);
        // Bombs and rockets lie in one list, so the id found in a socket may be of either kind,
        // whichever was asked for.
        default:
            return in(i_Equip.armaments);
    }
}

bool EquipmentUtility::Purse::Covers(const ItemData& i_Level) const {
    // All four amounts must be covered at once. A negative balance counts as 0, so with cards at
    // -3 a level that takes 0 cards still passes.
    return i_Level.Cards <= std::max(cards, 0) && i_Level.Tokens <= std::max(tokens, 0) &&
           i_Level.VCS <= std::max(soft, 0) && i_Level.VCP <= std::max(premium, 0);
}

EquipmentUtility::GunsBySocket EquipmentUtility::GetPurchasableGuns(const Datasets& i_Data,
                                                                    const AircraftDepot& i_Depot,
                                                                    const Purse& i_Purse) {
    GunsBySocket found;
    for (const auto& [socket, guns] : i_Data.GetSupportedGunsByAircraft(i_Depot.id))
        for (const auto& gun : guns) {
            int level = 0;
            // Ownership is asked socket by socket, so a gun held in one socket is still offered
            // for another. A socket gets a key only with its first gun, and each gun is held
            // against the whole purse, not against what others would leave.
            if (gun->markIndex == 0 && i_Purse.Covers(*gun) && !IsItemOwned(i_Depot, *gun, socket, level))
                found[socket].push_back(gun);
        }
    return found;
}
bool EquipmentUtility::IsBetter(const GunItemData& i_Gun, const GunItemData& i_Mounted) {
    int balance = 0;
    // Adds 1, 0 or -1, however large the difference. More damage and range with a longer reload
    // gives 1 + 1 - 1 = 1, which is enough; more damage with less range gives 0, which is not.
    auto compare = [&](float i_New, float i_Old) { balance += (i_New > i_Old) - (i_New < i_Old); };
    compare(i_Gun.Damage, i_Mounted.Damage);
    compare(i_Gun.Range, i_Mounted.Range);
    compare(float(i_Gun.LoaderCapacity), float(i_Mounted.LoaderCapacity));
    compare(i_Mounted.ReloadTime, i_Gun.ReloadTime); // the less the better
    compare(i_Gun.HeatTime, i_Mounted.HeatTime);
    compare(i_Mounted.Cooldown, i_Gun.Cooldown);
    return balance > 0 && i_Gun.Damage > i_Mounted.Damage;
}
EquipmentUtility::GunsBySocket EquipmentUtility::GetUpgradableGuns(const Datasets& i_Data, const AircraftDepot& i_Depot,
                                                                   const Purse& i_Purse) {
    GunsBySocket found;
    for (const OwnedSocketItem& owned : i_Depot.guns) {
        auto gun = i_Data.GetGuns() ? i_Data.GetGuns()->GetItemByIdAndLevel(owned.id, owned.level) : nullptr;
        auto next = i_Data.GetItemDataByLevel(gun.get(), owned.level + 1);
        // The next level must exist and be payable, but the list gets the current one: a gun owned
        // at level 3 is checked against the price of level 4 and returned as level 3.
        if (next && i_Purse.Covers(*next)) found[owned.socket].push_back(gun);
    }
    return found;
}

std::string ItemDataUtility::GetItemName(const ItemData& i_Item) {
    return i_Item.itemId.empty() ? "" : QLocalization::Get(i_Item.GetLocalizedNameKey());
}
std::string ItemDataUtility::GetItemTypeName(ItemType i_Type) {
    switch (i_Type) {
        case ItemType::ENGINE:
            return QLocalization::Get("equipment_type_engine");
        case ItemType::FUSELAGE:
            return QLocalization::Get("equipment_type_fuselage");
        case ItemType::ARMOR:
            return QLocalization::Get("equipment_type_armor");
        case ItemType::GUN:
            return QLocalization::Get("aircraft_item_gun_title");
        case ItemType::BOMB:
            return QLocalization::Get("equipment_type_bomb");
        case ItemType::ROCKET:
            return QLocalization::Get("equipment_type_rocket");
        default:
            return "";
    }
}
std::string ItemDataUtility::GetItemSocketName(const ItemData& i_Item, const std::string& i_SocketId) {
    const bool bBelow = i_Item.itemType == ItemType::BOMB || i_Item.itemType == ItemType::ROCKET;
    if (i_SocketId.empty() || (!bBelow && i_Item.itemType != ItemType::GUN)) return "";
    // Socket "left" becomes "mg_left_socket_name" for a gun and "bomb_left_socket_name" for a bomb
    // or a rocket.
    return QLocalization::Get((bBelow ? "bomb_" : "mg_") + i_SocketId + "_socket_name");
}

} // namespace game
