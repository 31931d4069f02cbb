/*
 * Lists what fits in each place of an aircraft, looks up levels and prices in the title tables,
 * and adds up and takes what upgrades cost. RemainingCards shows how the parts join: the lines
 * give the ids, the depot gives the level to start from, the table gives the last level, and Cost
 * sums what lies between. Only Pay changes the player, and it asks CanPay before its first change,
 * so a refused payment leaves the balances as they were.
 */
#include "game/economy/hangar/item_lines.h"

#include "game/economy/store/price_utility.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/store/currencies.h"

namespace game {

using ItemType = ItemData::ItemType;

ItemCost& ItemCost::operator+=(const ItemCost& i_Other) {
    cards += i_Other.cards;
    tokens += i_Other.tokens;
    soft += i_Other.soft;
    premium += i_Other.premium;
    return *this;
}

std::vector<ItemLine> ItemLines::Of(const std::string& i_AircraftId, PlayerState& p) {
    std::vector<ItemLine> lines;
    auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    // An unknown aircraft has no lines at all, not even the three without a socket.
    if (!aircraft) return lines;
    lines.push_back({ItemType::ENGINE, "", aircraft->supportedEngines});
    lines.push_back({ItemType::FUSELAGE, "", aircraft->supportedFuselages});
    lines.push_back({ItemType::ARMOR, "", aircraft->supportedArmors});
    for (const auto& socket : p.Title<PTD_GunSockets>().GetSocketsByAircraft(i_AircraftId))
        lines.push_back({ItemType::GUN, socket->id, socket->supportedGuns});
    for (const auto& socket : p.Title<PTD_ArmamentSockets>().GetSocketsByAircraft(i_AircraftId))
        lines.push_back({ItemType::ARMAMENT, socket->id, socket->supportedArmaments});
    // std::erase keeps the order of the ids that stay, which matters because the first has a
    // meaning of its own. A line stays in the result even when its list ends up empty.
    for (ItemLine& line : lines) std::erase(line.ids, "");
    return lines;
}

// Bombs and rockets share their sockets, and a bomb wins where both have an id.
template <class F>
static auto InTable(ItemType i_Type, const std::string& i_ItemId, PlayerState& p, F i_Ask) {
    switch (i_Type) {
        case ItemType::ENGINE:
            return i_Ask(p.Title<PTD_EnginesPurchase>());
        case ItemType::FUSELAGE:
            return i_Ask(p.Title<PTD_FuselagesPurchase>());
        case ItemType::ARMOR:
            return i_Ask(p.Title<PTD_ArmorsPurchase>());
        case ItemType::GUN:
            return i_Ask(p.Title<PTD_GunsPurchase>());
        default:
            // A maximum level above 0 means that the bomb table knows the id. Anything else, an id
            // unknown to both tables included, is asked of the rockets.
            return p.Title<PTD_BombsPurchase>().GetMaxLevelFor(i_ItemId) > 0 ? i_Ask(p.Title<PTD_BombsPurchase>())
                                                                             : i_Ask(p.Title<PTD_RocketsPurchase>());
    }
}
ItemLines::Level ItemLines::Find(ItemType i_Type, const std::string& i_ItemId, int i_Level, PlayerState& p) {
    // The return type is spelled out because InTable deduces its own from all branches, and they
    // must agree whatever pointer each table gives.
    return InTable(i_Type, i_ItemId, p,
                   [&](const auto& i_Table) -> Level { return i_Table.GetByIdAndLevel(i_ItemId, i_Level); });
}
int ItemLines::MaxLevel(ItemType i_Type, const std::string& i_ItemId, PlayerState& p) {
    return InTable(i_Type, i_ItemId, p, [&](const auto& i_Table) { return i_Table.GetMaxLevelFor(i_ItemId); });
}

int ItemLines::OwnedLevel(const AircraftDepot& i_Depot, ItemType i_Type, const std::string& i_ItemId,
                          const std::string& i_SocketId) {
    auto in = [&](const auto& i_Items) {
        for (const auto& item : i_Items) {
            if (item.id != i_ItemId) continue;
            // Items without a socket member match by id alone; the check is made at compile time
            // for each list.
            if constexpr (requires { item.socket; })
                if (item.socket != i_SocketId) continue;
            return item.level;
        }
        // Not held is 0 here, while EquipmentUtility::IsItemOwned gives 1, so a cost counted from
        // this level includes level 1.
        return 0;
    };
    switch (i_Type) {
        case ItemType::NONE:
            return 0;
        case ItemType::ENGINE:
            return in(i_Depot.engines);
        case ItemType::FUSELAGE:
            return in(i_Depot.fuselages);
        case ItemType::ARMOR:
            return in(i_Depot.armors);
        case ItemType::GUN:
            return in(i_Depot.guns);
        default:
            return in(i_Depot.armaments);
    }
}

ItemCost ItemLines::Cost(ItemType i_Type, const std::string& i_ItemId, int i_From, int i_To, PlayerState& p) {
    ItemCost cost;
    // i_From is left out and i_To is counted: from 2 to 4 adds levels 3 and 4. When i_To is not
    // above i_From the cost stays zero.
    for (int number = i_From + 1; number <= i_To; ++number) {
        Level level = Find(i_Type, i_ItemId, number, p);
        // A gap in the table costs nothing and does not end the sum.
        if (!level) continue;
        const Price price = PriceUtility::OnePrice(level->vcs, level->vcp);
        const bool bSoft = price.currency == Currency::Silver;
        // The one price goes to soft or to premium, never to both. Negative cards and tokens count
        // as 0.
        cost += {std::max(level->cards, 0), std::max(level->tokens, 0), bSoft ? price.amount : 0,
                 bSoft ? 0 : std::max(price.amount, 0)};
    }
    return cost;
}
int32_t ItemLines::RemainingCards(const AircraftDepot& i_Depot, PlayerState& p) {
    // Summed in 64 bits and capped at the end, so a large total stops at INT32_MAX instead of
    // wrapping. An item that fits two sockets is counted for each, from the level it has there.
    int64_t cards = 0;
    for (const ItemLine& line : Of(i_Depot.id, p))
        for (const std::string& id : line.ids)
            cards +=
                Cost(line.type, id, OwnedLevel(i_Depot, line.type, id, line.socketId), MaxLevel(line.type, id, p), p)
                    .cards;
    return int32_t(std::min<int64_t>(cards, INT32_MAX));
}

bool ItemLines::CanPay(const std::string& i_AircraftId, const ItemCost& i_Cost, PlayerState& p) {
    const auto& currencies = p.Get<PUD_AircraftCurrencies>();
    auto* aircraft = currencies.GetAircraftCurrencyById(i_AircraftId);
    // An aircraft without a currency entry has 0 cards, so a cost without cards can still be paid.
    // Cards belong to one aircraft, tokens to all of them together.
    return i_Cost.cards <= (aircraft ? aircraft->cards : 0) && i_Cost.tokens <= currencies.tokens &&
           i_Cost.soft <= p.Balance(Currency::Silver) && i_Cost.premium <= p.Balance(Currency::Gold);
}
void ItemLines::Pay(const std::string& i_AircraftId, const ItemCost& i_Cost, PlayerState& p) {
    Expect(CanPay(i_AircraftId, i_Cost, p), "The player cannot pay this");
    p.ChangeBalance(Currency::Silver, -i_Cost.soft);
    p.ChangeBalance(Currency::Gold, -i_Cost.premium);
    p.Get<PUD_AircraftCurrencies>().Change([&](AircraftCurrencies& o_Currencies) {
        o_Currencies.tokens -= int32_t(i_Cost.tokens);
        // The entry may not exist yet, since CanPay accepts its absence when no cards are due.
        PUD_AircraftCurrency& aircraft = o_Currencies.GetOrAdd(i_AircraftId);
        aircraft.cards -= int32_t(i_Cost.cards);
        // Both counters fall together: 50 cards with 120 remaining become 30 and 100 after a cost
        // of 20.
        aircraft.remainingCards -= int32_t(i_Cost.cards);
    });
}

} // namespace game
