/*
 * Turns the places of an aircraft into what stands in them: the fitted item, its stats, its name
 * and its icon, and mounts another item on request. Nothing is kept here between calls; the
 * equipment and the depot are read anew each time. Records come through Find, which In uses for
 * whatever is fitted, and StatsOfAircraft and PlaceIcon build on In. Fit is the one function that
 * changes something.
 */
#include "game/menu/aircraft/fitted_items.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/economy/hangar/equipment_utility.h"
#include "game/menu/aircraft/item_widgets.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/player/application_context.h"
#include "game/player/notifications.h"
#include "game/player/owned_aircraft.h"
#include "game/requests/equipment_calls.h"
#include "game/userdata/hangar/aircraft.h"

namespace game::FittedItems {

using ItemType = ItemData::ItemType;

Item Find(const ItemLine& i_Line, const std::string& i_ItemId, int i_Level) {
    const auto data = ApplicationContext::datasetsMain();
    // Neither an empty id nor "*" names an item, so callers have to be ready for null.
    if (i_ItemId.empty() || i_ItemId == "*") return nullptr;
    if (i_Line.type != ItemType::ARMAMENT) return data->GetItem(i_Line.type, i_ItemId, i_Level);
    return data->GetArmaments() ? data->GetArmaments()->GetItemByIdAndLevel(i_ItemId, i_Level) : nullptr;
}

std::vector<ItemLine> Places(const std::string& i_AircraftId) {
    std::vector<ItemLine> places = ItemLines::Of(i_AircraftId);
    // A place that offers only "*" has nothing to choose from; one with "*" and a single item
    // stays.
    std::erase_if(places, [](const ItemLine& l) { return l.ids.empty() || (l.ids.size() == 1 && l.ids[0] == "*"); });
    return places;
}

Item In(const std::string& i_AircraftId, const ItemLine& i_Line) {
    const AircraftEquip equip = data::Aircraft::EquipOf(i_AircraftId);
    auto in = [&](const std::vector<OwnedSocketItem>& i_Items) -> Item {
        // The first item with the line's socket decides, and a socket that is not in the list
        // gives null.
        for (const OwnedSocketItem& item : i_Items)
            if (item.socket == i_Line.socketId) return Find(i_Line, item.id, item.level);
        return nullptr;
    };
    switch (i_Line.type) {
        case ItemType::ENGINE:
            return Find(i_Line, equip.engine.id, equip.engine.level);
        case ItemType::FUSELAGE:
            return Find(i_Line, equip.fuselage.id, equip.fuselage.level);
        case ItemType::ARMOR:
            return Find(i_Line, equip.armor.id, equip.armor.level);
        case ItemType::GUN:
            return in(equip.guns);
        default:
            return in(equip.armaments);
    }
}

bool IsTurret(const std::string& i_AircraftId, const ItemLine& i_Line) {
    const auto socket = i_Line.type == ItemType::GUN
                            ? GamePlayFab::Get<PTD_GunSockets>()->GetSocketById(i_AircraftId, i_Line.socketId)
                            : nullptr;
    // False for everything but guns, and also for a gun whose socket has no record.
    return socket && socket->bIsTurret;
}
bool IsComplete(const std::string& i_AircraftId, const ItemLine& i_Line) {
    const PUD_AircraftDepot* depot = User::GetAircraftDepot(i_AircraftId);
    // An aircraft without a depot is not complete. "*" is passed over, and a single item at 4 of 5
    // makes the result false.
    return depot && std::all_of(i_Line.ids.begin(), i_Line.ids.end(), [&](const std::string& i_Id) {
               return i_Id == "*" || ItemLines::OwnedLevel(*depot, i_Line.type, i_Id, i_Line.socketId) >=
                                         ItemLines::MaxLevel(i_Line.type, i_Id);
           });
}

// The whole list of an item stands on its own screen. Of what shoots, what it does to others says enough here.
std::vector<PlaceStat> StatsOfAircraft(const std::string& i_AircraftId) {
    std::vector<PlaceStat> stats;
    const auto learned = EffectsUtility::ComputeLearned(i_AircraftId);
    for (const ItemLine& place : Places(i_AircraftId)) {
        const Item item = In(i_AircraftId, place);
        if (!item) continue;
        std::vector<ItemStat> ofItem = StatsOf(*item);
        const bool bArmed = !place.socketId.empty();
        // Keeps 1 stat for a place with a socket, 2 for the fuselage and 3 for the rest. The
        // minimum stops resize from adding blank stats: a fuselage with 5 gives 2, one with 1
        // keeps 1.
        ofItem.resize(std::min<size_t>(ofItem.size(), bArmed ? 1 : place.type == ItemType::FUSELAGE ? 2 : 3));
        if (bArmed && !ofItem.empty())
            ofItem[0].label =
                QLocalization::Format(place.type == ItemType::GUN ? "stat_damage_of_gun" : "stat_damage_of_rack",
                                      PlaceName(i_AircraftId, place));
        // Read below at the same index as ofItem, so both forms of StatsOf have to give their
        // stats in the same order.
        const std::vector<ItemStat> better = StatsOf(*item, IsTurret(i_AircraftId, place), learned);
        for (size_t i = 0; i < ofItem.size(); ++i)
            if (ofItem[i].bHas) stats.push_back({std::move(ofItem[i]), better[i], place});
    }
    return stats;
}
void ShowStats(const Ref<ListView>& i_List, const std::vector<PlaceStat>& i_Stats) {
    if (!i_List) return;
    // The stats are copied into the callback, because a row gets a pointer to learned, and that
    // must not depend on how long the caller's vector lives.
    i_List->Fill<UIElement_ItemStat>(int(i_Stats.size()), [i_Stats](UIElement_ItemStat& row, int i) {
        row.SetData(i_Stats[size_t(i)].stat, &i_Stats[size_t(i)].learned);
    });
}

std::string PlaceName(const std::string& i_AircraftId, const ItemLine& i_Line) {
    switch (i_Line.type) {
        case ItemType::ENGINE:
        case ItemType::FUSELAGE:
        case ItemType::ARMOR:
            return ItemDataUtility::GetItemTypeName(i_Line.type);
        case ItemType::GUN:
            // Turrets share one name, while other guns are named by socket: socket "1" looks up
            // "mg_1_socket_name".
            return QLocalization::Get(IsTurret(i_AircraftId, i_Line) ? "equipment_type_turret"
                                                                     : "mg_" + i_Line.socketId + "_socket_name");
        default:
            return QLocalization::Get("bomb_" + i_Line.socketId + "_socket_name");
    }
}
std::string PlaceIcon(const std::string& i_AircraftId, const ItemLine& i_Line) {
    switch (i_Line.type) {
        case ItemType::ENGINE:
            return "propeller";
        case ItemType::FUSELAGE:
            return "plane";
        case ItemType::ARMOR:
            return "shield";
        case ItemType::GUN:
            return IsTurret(i_AircraftId, i_Line) ? "turret" : "gun";
        // What hangs there decides: a rocket has its own shape, and all else, an empty place
        // included, gets the bomb.
        default: {
            const Item item = In(i_AircraftId, i_Line);
            return item && item->itemType == ItemType::ROCKET ? "rocket" : "bomb";
        }
    }
}

// Ownership is not checked here; OnFit does that before it calls.
void Fit(const std::string& i_AircraftId, const ItemLine& i_Line, const std::string& i_ItemId) {
    switch (i_Line.type) {
        case ItemType::ENGINE:
            BeNotificationUtility::EngineChanged(i_AircraftId, i_ItemId);
            break;
        case ItemType::FUSELAGE:
            BeNotificationUtility::FuselageChanged(i_AircraftId, i_ItemId);
            break;
        case ItemType::ARMOR:
            BeNotificationUtility::ArmorChanged(i_AircraftId, i_ItemId);
            break;
        case ItemType::GUN:
            BeNotificationUtility::GunChanged(i_AircraftId, i_Line.socketId, i_ItemId);
            break;
        default:
            BeNotificationUtility::ArmamentChanged(i_AircraftId, i_Line.socketId, i_ItemId);
    }
    // Serves every type and takes no arguments, so the change has to be reported above before this
    // call is made.
    ItemsPlayfabAPI::EquipItem();
}

} // namespace game::FittedItems
