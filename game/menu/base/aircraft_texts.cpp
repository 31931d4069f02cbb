/*
 * Builds display texts from localization keys made of ids and tags, with tier and tag taken from
 * the title data and levels from the player's equipment. Unknown aircraft give an empty kind and
 * an empty tier line.
 */
#include "game/menu/base/aircraft_texts.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/economy/hangar/equipment_utility.h"
#include "game/economy/hangar/tiers.h"
#include "game/player/application_context.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/userdata/hangar/aircraft.h"

namespace game::AircraftTexts {

std::string Name(const std::string& i_AircraftId) {
    return QLocalization::Get(i_AircraftId + "_name");
}
std::string ShortName(const std::string& i_AircraftId) {
    return QLocalization::Get(i_AircraftId + "_name_short");
}

// Null means either that the aircraft table is absent or that the id isn't in it; callers treat
// both alike.
static std::shared_ptr<const PTD_Aircraft> Find(const std::string& i_AircraftId) {
    const auto* aircrafts = ApplicationContext::datasetsMain()->GetAircrafts();
    return aircrafts ? aircrafts->GetAircraftById(i_AircraftId) : nullptr;
}
std::string Kind(const std::string& i_AircraftId) {
    const auto aircraft = Find(i_AircraftId);
    return aircraft ? QLocalization::Get("tag_" + aircraft->tag) : "";
}

int Level(const std::string& i_AircraftId) {
    const PUD_AircraftEquip* equip = User::GetAircraftEquip(i_AircraftId);
    if (!equip) return 1;
    int level = 1;
    // Only steps above level 1 count, and max keeps a lower level from subtracting. Engine 3,
    // fuselage 1, armor 2 and guns 1 and 4 give 1 + 2 + 0 + 1 + 0 + 3 = 7.
    auto add = [&level](const auto& i_Item) { level += std::max(0, i_Item.level - 1); };
    add(equip->engine);
    add(equip->fuselage);
    add(equip->armor);
    for (const PUD_Gun& gun : equip->guns) add(gun);
    for (const PUD_Armament& armament : equip->armaments) add(armament);
    return level;
}

std::string TierAndLevel(const std::string& i_AircraftId) {
    const auto aircraft = Find(i_AircraftId);
    if (!aircraft) return "";
    // An aircraft that isn't owned has no level to show, so it gets tier and full kind; an owned
    // one uses the short tag to make room for the level.
    if (!ApplicationContext::userMain()->IsOwnedAircraft(i_AircraftId))
        return Format("{0} · {1}", AircraftTierUtility::GetTierRomanNumber(aircraft->tier), Kind(i_AircraftId));
    return QLocalization::Format("aircraft_tier_and_level", AircraftTierUtility::GetTierRomanNumber(aircraft->tier),
                                 QLocalization::Get("tag_short_" + aircraft->tag), Level(i_AircraftId));
}

std::string ItemName(const ItemData& i_Item) {
    const std::string key = i_Item.GetLocalizedNameKey();
    const std::string name = QLocalization::Get(key);
    // A name equal to its key means no text was found; type and mark then stand in for it.
    if (name != key) return name;
    return QLocalization::Format("item_mark", ItemDataUtility::GetItemTypeName(i_Item),
                                 AircraftTierUtility::GetTierRomanNumber(i_Item.markIndex));
}

int ItemLevel(const ItemData& i_Item) {
    return ApplicationContext::datasetsMain()->GetAdjustedItemLevel(&i_Item);
}

} // namespace game::AircraftTexts
