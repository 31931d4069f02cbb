#include "game/menu/aircraft/fitted_items.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/app/application_context.h"
#include "game/economy/equipment_utility.h"
#include "game/menu/hangar/aircraft_texts.h"
#include "game/player/notifications.h"
#include "game/requests/equipment_calls.h"

namespace game::FittedItems {

using ItemType = ItemData::ItemType;

Item Find(const ItemLine& i_Line, const std::string& i_ItemId, int i_Level) {
    const auto data = ApplicationContext::datasetsMain();
    if (i_ItemId.empty() || i_ItemId == "*") return nullptr;
    if (i_Line.type != ItemType::ARMAMENT) return data->GetItem(i_Line.type, i_ItemId, i_Level);
    return data->GetArmaments() ? data->GetArmaments()->GetItemByIdAndLevel(i_ItemId, i_Level) : nullptr;
}

Item In(const std::string& i_AircraftId, const ItemLine& i_Line) {
    const PUD_AircraftEquip* equip = User::GetAircraftEquip(i_AircraftId);
    if (!equip) return nullptr;
    auto in = [&](const std::vector<OwnedSocketItem>& i_Items) -> Item {
        for (const OwnedSocketItem& item : i_Items)
            if (item.socket == i_Line.socketId) return Find(i_Line, item.id, item.level);
        return nullptr;
    };
    switch (i_Line.type) {
        case ItemType::ENGINE:
            return Find(i_Line, equip->engine.id, equip->engine.level);
        case ItemType::FUSELAGE:
            return Find(i_Line, equip->fuselage.id, equip->fuselage.level);
        case ItemType::ARMOR:
            return Find(i_Line, equip->armor.id, equip->armor.level);
        case ItemType::GUN:
            return in(equip->guns);
        default:
            return in(equip->armaments);
    }
}

std::string PlaceName(const ItemLine& i_Line) {
    switch (i_Line.type) {
        case ItemType::ENGINE:
            return QLocalization::Get("equipment_type_engine");
        case ItemType::FUSELAGE:
            return QLocalization::Get("equipment_type_fuselage");
        case ItemType::ARMOR:
            return QLocalization::Get("equipment_type_armor");
        case ItemType::GUN:
            return QLocalization::Get("mg_" + i_Line.socketId + "_socket_name");
        default:
            return QLocalization::Get("bomb_" + i_Line.socketId + "_socket_name");
    }
}
std::string NameAndLevel(const ItemData& i_Item) {
    return Format(QLocalization::Get("item_and_level"), AircraftTexts::ItemName(i_Item), i_Item.Level);
}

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
    ItemsPlayfabAPI::EquipItem({});
}

} // namespace game::FittedItems
