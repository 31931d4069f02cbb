/*
 * Sells items, levels and hangar slots by changing the documents and balances of the PlayerState
 * it is given. Buying and upgrading run through the same steps: check the rules, pay, then let
 * Store write the depot, the mounted equipment and the tiers. A broken rule throws, so the checks
 * stand before the payment and later lines may rely on them. Slots are paid straight from the
 * silver and gold balances, and GiveAll goes to Store without paying.
 */
#include "game/economy/hangar/workshop.h"

#include "game/economy/features.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/price_utility.h"
#include "game/titledata/configs.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

namespace game {

using ItemType = ItemData::ItemType;

// Mounts it as well, or keeps the mounted one at the level of the depot.
static void Store(const ItemPlace& i_Item, int i_Level, bool i_bMount, PlayerState& p) {
    // The depot is written for every item, mounted or not. Types without a case of their own,
    // bombs and rockets among them, are kept as armaments.
    p.Depot(i_Item.aircraftId).Change([&](AircraftDepot& o_Depot) {
        switch (i_Item.type) {
            case ItemType::ENGINE:
                return o_Depot.UpdateEngine({i_Item.itemId, i_Level});
            case ItemType::FUSELAGE:
                return o_Depot.UpdateFuselage({i_Item.itemId, i_Level});
            case ItemType::ARMOR:
                return o_Depot.UpdateArmor({i_Item.itemId, i_Level});
            case ItemType::GUN:
                return o_Depot.UpdateGun({i_Item.itemId, i_Item.socketId, i_Level});
            default:
                return o_Depot.UpdateArmament({i_Item.itemId, i_Item.socketId, i_Level});
        }
    });
    p.Equip(i_Item.aircraftId).Change([&](AircraftEquip& o_Equip) {
        auto mount = [&](OwnedItem& o_Item) {
            // When the item is not to be mounted, only a mounted one with the same id takes the
            // new level; another item in that place stays untouched.
            if (i_bMount || o_Item.id == i_Item.itemId) o_Item = {i_Item.itemId, i_Level};
        };
        // Id and socket must both match, because the depot keeps a level for each socket: the same
        // gun in another socket does not rise with this one.
        auto inSocket = [&](const std::vector<OwnedSocketItem>& i_Items) {
            return i_bMount || std::any_of(i_Items.begin(), i_Items.end(), [&](const OwnedSocketItem& i_Mounted) {
                       return i_Mounted.id == i_Item.itemId && i_Mounted.socket == i_Item.socketId;
                   });
        };
        const OwnedSocketItem item{i_Item.itemId, i_Item.socketId, i_Level};
        if (i_Item.type == ItemType::ENGINE)
            mount(o_Equip.engine);
        else if (i_Item.type == ItemType::FUSELAGE)
            mount(o_Equip.fuselage);
        else if (i_Item.type == ItemType::ARMOR)
            mount(o_Equip.armor);
        else if (i_Item.type == ItemType::GUN && inSocket(o_Equip.guns))
            o_Equip.SetGun(item);
        else if (i_Item.type != ItemType::GUN && inSocket(o_Equip.armaments))
            o_Equip.SetArmament(item);
    });
    // Comes last, so that the tiers are judged with the new item or level already stored.
    AircraftTierUtility::CheckUnlockedTiers(p);
}

// Lets a line and an item match in BuyItem when one says BOMB or ROCKET and the other ARMAMENT.
static bool IsArmament(ItemType i_Type) {
    return i_Type == ItemType::BOMB || i_Type == ItemType::ROCKET || i_Type == ItemType::ARMAMENT;
}

void Workshop::BuyItem(const ItemPlace& i_Item, PlayerState& p) {
    const AircraftDepot& depot = p.Depot(i_Item.aircraftId);
    Expect(depot.IsValid(), "This aircraft is not the player's");
    const std::vector<ItemLine> lines = ItemLines::Of(i_Item.aircraftId, p);
    auto line = std::find_if(lines.begin(), lines.end(), [&](const ItemLine& i_Line) {
        return (i_Line.type == i_Item.type || (IsArmament(i_Line.type) && IsArmament(i_Item.type))) &&
               i_Line.socketId == i_Item.socketId;
    });
    // The test for the end comes first, as the ids of the line can be read only when one was
    // found.
    Expect(line != lines.end() && std::find(line->ids.begin(), line->ids.end(), i_Item.itemId) != line->ids.end(),
           "The aircraft cannot carry this item there");
    auto owned = [&](const std::string& i_Id) {
        return ItemLines::OwnedLevel(depot, i_Item.type, i_Id, i_Item.socketId);
    };
    Expect(owned(i_Item.itemId) == 0, "The player has this item");
    const ItemLines::Level level = ItemLines::Find(i_Item.type, i_Item.itemId, 1, p);
    Expect(level != nullptr, "This item is not for sale");
    // A later mark needs the one directly before it, in the same group, at its last level. For
    // index 2 that is index 1: with 5 levels, owning it at 4 is refused and at 5 accepted. Index 0
    // has nothing before it and skips this.
    if (level->markIndex > 0) {
        const bool bReady = std::any_of(line->ids.begin(), line->ids.end(), [&](const std::string& i_Id) {
            const ItemLines::Level before = ItemLines::Find(i_Item.type, i_Id, 1, p);
            return before && before->markGroup == level->markGroup && before->markIndex == level->markIndex - 1 &&
                   owned(i_Id) >= ItemLines::MaxLevel(i_Item.type, i_Id, p);
        });
        Expect(bReady, "The mark before this one is not complete");
    }
    ItemLines::Pay(i_Item.aircraftId, ItemLines::Cost(i_Item.type, i_Item.itemId, 0, 1, p), p);
    // Paid first and stored after, so a payment that throws leaves the depot as it was.
    Store(i_Item, 1, true, p);
}

// Several levels can be bought at once: from 2 to 5 the cost is asked for that whole span and paid
// in one go. The target must lie above the owned level and not beyond the last. Store is told not
// to mount, so upgrading an item that lies in the depot does not swap it in.
void Workshop::UpgradeItem(const ItemPlace& i_Item, int i_TargetLevel, PlayerState& p) {
    const AircraftDepot& depot = p.Depot(i_Item.aircraftId);
    Expect(depot.IsValid(), "This aircraft is not the player's");
    const int owned = ItemLines::OwnedLevel(depot, i_Item.type, i_Item.itemId, i_Item.socketId);
    Expect(owned > 0, "This item is not the player's");
    Expect(i_TargetLevel > owned && i_TargetLevel <= ItemLines::MaxLevel(i_Item.type, i_Item.itemId, p),
           "The item cannot be brought to this level");
    ItemLines::Pay(i_Item.aircraftId, ItemLines::Cost(i_Item.type, i_Item.itemId, owned, i_TargetLevel, p), p);
    Store(i_Item, i_TargetLevel, false, p);
}

// Asks for neither payment nor earlier marks, and Store checks the tiers again after each item.
// The id "*" is not stored as an item.
void Workshop::GiveAll(const std::string& i_AircraftId, PlayerState& p) {
    Expect(p.Depot(i_AircraftId).IsValid(), "This aircraft is not the player's");
    for (const ItemLine& line : ItemLines::Of(i_AircraftId, p))
        for (const std::string& item : line.ids) // the last one stays mounted
            if (item != "*")
                Store({i_AircraftId, line.type, item, line.socketId}, ItemLines::MaxLevel(line.type, item, p), true, p);
}

std::optional<Price> Workshop::GetHangarSlotPrice(int i_SlotId, PlayerState& p) {
    auto slot = p.Title<PTD_HangarSlots>().GetHangarSlotById(i_SlotId);
    if (!slot) return {};
    return PriceUtility::OnePrice(slot->vcs, slot->vcp);
}
void Workshop::BuySlot(int i_SlotId, bool i_bConvert, PlayerState& p) {
    PUD_Hangar& hangar = p.Get<PUD_Hangar>();
    const std::optional<Price> price = GetHangarSlotPrice(i_SlotId, p);
    // Slots are numbered from 0 and bought in order, so the count is the id of the next one: with
    // 3 slots, only slot 3 can be bought.
    Expect(price && i_SlotId == hangar.count(), "This slot is not for sale");
    Expect(FeaturesFlagsUtility::Check(p.Title<PTD_HangarConfig>().nextSlotConfig.nextSlotAccessibility, p).Check(),
           "The player must come further for the next slot");
    int64_t silver = price->currency == Currency::Silver ? price->amount : 0;
    // Any currency other than silver is charged as gold.
    int64_t gold = price->currency == Currency::Silver ? 0 : std::max(price->amount, 0);
    // With a price of 500 silver and 300 at hand, 200 are missing: all 300 are taken and the 200
    // are converted to gold. A price in gold asks for no silver, so nothing is missing and its
    // amount stays. Without i_bConvert the silver price stands, and the check below refuses it.
    if (const int32_t missing = int32_t(silver) - p.Balance(Currency::Silver); missing > 0 && i_bConvert) {
        silver = p.Balance(Currency::Silver);
        gold = CurrencyUtility::ConvertSoftToPremium(missing, p.Title<PTD_Configs>().vcpToVcs);
    }
    // Both balances are checked before either is changed; otherwise the silver could be gone when
    // the gold falls short.
    Expect(silver <= p.Balance(Currency::Silver) && gold <= p.Balance(Currency::Gold),
           "The player cannot pay this slot");
    p.ChangeBalance(Currency::Silver, -silver);
    p.ChangeBalance(Currency::Gold, -gold);
    PUD_Hangar bought;
    // The new slot starts with an empty aircraft id, the value that PlaceAircraft also accepts for
    // clearing a slot.
    bought.Add({i_SlotId, ""});
    hangar.Update(bought);
}

} // namespace game
