/*
 * Turns aircraft and item ids into the strings and lists the hangar menus show. Names come
 * straight from localization under keys made from the id, while the combined tier and level line
 * also draws on the main datasets and on the equipment the player owns. Tier numerals are shared
 * between aircraft and item marks.
 */
#include "game/menu/hangar/aircraft_texts.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/app/application_context.h"
#include "game/economy/equipment_utility.h"
#include "game/player/player_documents.h"
#include "game/titledata/hangar/aircraft.h"

namespace game::AircraftTexts {

std::string Name(const std::string& i_AircraftId) {
    return QLocalization::Get(i_AircraftId + "_name");
}
std::string ShortName(const std::string& i_AircraftId) {
    return QLocalization::Get(i_AircraftId + "_name_short");
}

// Tiers count from zero: 0 gives "I" and 9 gives "X". Beyond the table it falls back to digits, so
// 10 gives "11".
std::string Tier(int i_Tier) {
    static constexpr const char* c_Roman[] = {"I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"};
    return i_Tier >= 0 && i_Tier < int(std::size(c_Roman)) ? c_Roman[i_Tier] : std::to_string(i_Tier + 1);
}

int Level(const std::string& i_AircraftId) {
    const PUD_AircraftEquip* equip = User::GetAircraftEquip(i_AircraftId);
    if (!equip) return 1;
    int level = 1;
    // Only levels above the first count, so an engine at 3 and one gun at 2, the rest at 1, make 1
    // + 2 + 1 = 4. An item at level 0 takes nothing away.
    auto add = [&level](const auto& i_Item) { level += std::max(0, i_Item.level - 1); };
    add(equip->engine);
    add(equip->fuselage);
    add(equip->armor);
    for (const PUD_Gun& gun : equip->guns) add(gun);
    for (const PUD_Armament& armament : equip->armaments) add(armament);
    return level;
}

std::string TierAndLevel(const std::string& i_AircraftId) {
    const auto aircrafts = ApplicationContext::datasetsMain()->GetAircrafts();
    const auto aircraft = aircrafts ? aircrafts->GetAircraftById(i_AircraftId) : nullptr;
    if (!aircraft) return "";
    return Format(QLocalization::Get("aircraft_tier_and_level"), Tier(aircraft->tier),
                  QLocalization::Get("tag_short_" + aircraft->tag), Level(i_AircraftId));
}

std::vector<std::string> InReserve() {
    std::vector<std::string> ids;
    const auto* aircrafts = ApplicationContext::datasetsMain()->GetAircrafts();
    if (!aircrafts) return ids;
    const auto* hangar = GamePlayFab::Get<PUD_Hangar>();
    for (const auto& aircraft : *aircrafts) {
        bool bStands = false;
        for (const auto& slot : *hangar) bStands = bStands || slot->aircraft == aircraft->id;
        if (!bStands && ApplicationContext::userMain()->IsOwnedAircraft(aircraft->id)) ids.push_back(aircraft->id);
    }
    return ids;
}

std::string ItemName(const ItemData& i_Item) {
    const std::string key = i_Item.GetLocalizedNameKey();
    const std::string name = QLocalization::Get(key);
    // An answer equal to the key counts as having no name of its own; such an item is named by its
    // type and its mark as a numeral.
    if (name != key) return name;
    return Format(QLocalization::Get("item_mark"), ItemDataUtility::GetItemTypeName(i_Item), Tier(i_Item.markIndex));
}

} // namespace game::AircraftTexts
