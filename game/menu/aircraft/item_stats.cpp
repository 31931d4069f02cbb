/*
 * Turns an item into rows with label, text, number and bar. Compute finds the item's class and
 * hands Read a table of rows for it; Read applies what the aircraft has learned, then asks the UI
 * settings how far the bar is filled. Both StatsOf overloads use the same tables, so the rows of
 * one kind of item have the same order with and without learned changes. An item of another class
 * gives an empty list.
 */
#include "game/menu/aircraft/item_stats.h"

#include "engine/math/smoothing.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/measures.h"
#include "game/titledata/hangar/ui_settings.h"

#include <cmath>
#include <functional>

namespace game {

namespace {

// Both functions get the same stored value, so a row's number and its text agree in unit. They are
// plain pointers, which works because the lambdas below capture nothing.
struct Measure { // how a stored value is read
    float (*number)(float);
    std::string (*text)(float);
};
// A stored factor of 1.15 means 15 percent more. Rounding to a whole number also removes float
// noise such as 14.99999.
float BoostInPercent(float i_Factor) {
    return std::nearbyint((i_Factor - 1) * 100);
}
// The number keeps its fraction while the text is rounded: 12.6 stays 12.6 for comparisons but is
// printed as 13.
const Measure c_Plain{[](float v) { return v; }, [](float v) { return AppUtils::PrintAmount(std::lround(v)); }},
    c_Boost{&BoostInPercent,
            [](float v) {
                return UnitConversionUtils::WithPercentSign(PlayerCulture::Current().Number(BoostInPercent(v), "0"));
            }},
    c_Seconds{[](float v) { return v; },
              [](float v) {
                  return PlayerCulture::Current().Format("{0:0.#} {1}", v, QLocalization::Get("timer_seconds_short"));
              }},
    c_KmH{&UnitConversionUtils::GetSpeedKmH,
          [](float v) { return UnitConversionUtils::GetSpeedKmHString(v, true, "N0"); }},
    c_MetresASecond{&UnitConversionUtils::GetSpeedMS,
                    [](float v) { return UnitConversionUtils::GetSpeedMSString(v, true, "0.#"); }},
    c_Metres{&UnitConversionUtils::GetLength,
             [](float v) { return UnitConversionUtils::GetLengthString(v, true, "N0"); }},
    c_Kilograms{&UnitConversionUtils::GetWeight,
                [](float v) { return UnitConversionUtils::GetWeightString(v, true, "N0"); }};

// One entry of the tables in Compute. The measure is held by reference and refers to one of the
// constants above, which outlive the tables. bLessIsMore turns round both the effect of a learned
// change and the direction of the bar.
template <class T>
struct Row {
    const char *key, *statistic; // its text, and its bar
    std::function<float(const T&)> value;
    const Measure& measure;
    bool bLessIsMore = false;
};

using Learned = std::function<float(const char* i_Statistic)>; // in parts; none: as it left the factory
template <class T>
std::vector<ItemStat> Read(const T& i_Item, const Learned& i_Learned, const char* i_Part,
                           const std::vector<Row<T>>& i_Rows) {
    std::vector<ItemStat> stats;
    for (const Row<T>& row : i_Rows) {
        // The statistic's name serves twice: here to ask for the learned change, and below,
        // together with i_Part, to find the bar's scale. An empty function tests false, so the
        // change is 0 and the value stays as stored.
        const float change = i_Learned ? i_Learned(row.statistic) : 0;
        float value = row.value(i_Item);
        // The boost is itself a factor, so a learned 0.05 makes 1.10 into 1.15; multiplying would
        // give 1.155. For the others a change of 0.1 turns a speed of 500 into 550 and, where less
        // is more, a time of 20 into 18. A positive change is thus an improvement in both cases.
        if (std::string_view(row.statistic) == "wepBoost")
            value += change; // comes on top of what the engine gives
        else
            value *= row.bLessIsMore ? 1 - change : 1 + change;
        // The bar is worked out from the stored value after the change, not from the converted
        // number, so it does not depend on the unit that the player reads.
        const auto& keyValues = GamePlayFab::Get<PTD_UISettings>()->GetKeyValues(i_Part, row.statistic);
        // Clamping keeps a value outside the scale from giving a bar below empty or above full.
        // Where less is more the part is turned round below: a fill of 0.2 becomes 0.8.
        const float filled = Clamp01(UINonLinearProgressBarUtility::FromValueToProgressBar(keyValues, value));
        stats.push_back({QLocalization::Get(row.key), row.measure.text(value), row.measure.number(value),
                         row.bLessIsMore ? 1 - filled : filled, row.bLessIsMore});
    }
    return stats;
}

} // namespace

// The classes are tried in turn and the first match decides. The order of rows within a table
// matters where back() is used afterwards.
static std::vector<ItemStat> Compute(const ItemData& i_Item, const Learned& i_Learned) {
    if (auto* engine = dynamic_cast<const EngineItemData*>(&i_Item)) {
        std::vector<ItemStat> stats =
            Read<EngineItemData>(*engine, i_Learned, "engine",
                                 {{"stat_speed", "maxSpeed", [](auto& i) { return i.MaxSpeed; }, c_KmH},
                                  {"stat_climb", "rateOfClimb", [](auto& i) { return i.RateOfClimb; }, c_MetresASecond},
                                  {"stat_altitude", "maxAltitude", [](auto& i) { return i.MaxAltitude; }, c_Metres},
                                  {"stat_power", "horsePower", [](auto& i) { return float(i.HorsePower); }, c_Plain},
                                  {"stat_boost", "wepBoost", [](auto& i) { return i.wepBoost; }, c_Boost}});
        // Relies on the boost being the last row of the table. An engine without it keeps the row
        // and only marks it, so that two engines still match row by row.
        stats.back().bHas = engine->bHasWEP;
        return stats;
    }
    if (auto* fuselage = dynamic_cast<const FuselageItemData*>(&i_Item)) {
        std::vector<ItemStat> stats =
            Read<FuselageItemData>(*fuselage, i_Learned, "fuselage",
                                   {{"stat_turn", "turnTime", [](auto& i) { return i.TurnTime; }, c_Seconds, true},
                                    {"stat_roll", "rollTime", [](auto& i) { return i.RollTime; }, c_Seconds, true},
                                    {"stat_evasive", "evasiveManeuverCooldown",
                                     [](auto& i) { return i.evasiveManeuverCooldown; }, c_Seconds, true}});
        // The evasive manoeuvre has to stay the last row for the same reason.
        stats.back().bHas = fuselage->bHasEvasiveManeuver;
        return stats;
    }
    if (auto* armor = dynamic_cast<const ArmorItemData*>(&i_Item))
        return Read<ArmorItemData>(
            *armor, i_Learned, "armor",
            {{"stat_health", "survivability", [](auto& i) { return float(i.Survivability); }, c_Plain}});
    // A longer heat time counts as better, while loading and cooldown count as better when
    // shorter.
    if (auto* gun = dynamic_cast<const GunItemData*>(&i_Item))
        return Read<GunItemData>(*gun, i_Learned, "gun",
                                 {{"stat_damage_second", "dps", [](auto& i) { return i.Damage; }, c_Plain},
                                  {"stat_range", "range", [](auto& i) { return i.Range; }, c_Metres},
                                  {"stat_ammo", "ammo", [](auto& i) { return float(i.LoaderCapacity); }, c_Plain},
                                  {"stat_loading", "reloadTime", [](auto& i) { return i.ReloadTime; }, c_Seconds, true},
                                  {"stat_heat", "overheatTime", [](auto& i) { return i.HeatTime; }, c_Seconds},
                                  {"stat_cooldown", "cooldown", [](auto& i) { return i.Cooldown; }, c_Seconds, true}});
    // Rockets and bombs share one table and differ only in the part name for the settings; a type
    // other than ROCKET takes the bomb's scale. The reload time is rounded before learned changes
    // apply, so a fraction can return: 12.4 becomes 12, and a change of 0.1 makes it 10.8.
    if (auto* armament = dynamic_cast<const ArmamentItemData*>(&i_Item))
        return Read<ArmamentItemData>(
            *armament, i_Learned, i_Item.itemType == ItemData::ItemType::ROCKET ? "rocket" : "bomb",
            {{"stat_damage", "damage", [](auto& i) { return i.Damage; }, c_Plain},
             {"stat_count", "count", [](auto& i) { return float(i.ArmamentCount); }, c_Plain},
             {"stat_radius_full", "fullRadius", [](auto& i) { return i.MaxDamageRadius; }, c_Metres},
             {"stat_radius", "radius", [](auto& i) { return i.MinDamageRadius; }, c_Metres},
             {"stat_reload", "reloadTime", [](auto& i) { return std::nearbyint(i.ReloadTime); }, c_Seconds, true},
             {"stat_weight", "weight", [](auto& i) { return i.Weight; }, c_Kilograms}});
    return {};
}

std::vector<ItemStat> StatsOf(const ItemData& i_Item) {
    return Compute(i_Item, {});
}
std::vector<ItemStat> StatsOf(const ItemData& i_Item, bool i_bTurret,
                              const std::vector<EffectsUtility::Change>& i_Learned) {
    const TouchedItems::Kind kind = KindOf(i_Item.itemType, i_bTurret);
    // The lambda refers to local variables and parameters, which is enough because Compute calls
    // it only before it returns.
    return Compute(i_Item,
                   [&](const char* i_Statistic) { return TouchedItems::ChangeOf(i_Statistic, kind, i_Learned); });
}
// i_bTurret is looked at for guns alone, as one item type covers both turret and machine gun.
// Types without a case give None.
TouchedItems::Kind KindOf(ItemData::ItemType i_Type, bool i_bTurret) {
    using Type = ItemData::ItemType;
    switch (i_Type) {
        case Type::ENGINE:
            return TouchedItems::Kind::Engine;
        case Type::FUSELAGE:
            return TouchedItems::Kind::Fuselage;
        case Type::ARMOR:
            return TouchedItems::Kind::Armor;
        case Type::GUN:
            return i_bTurret ? TouchedItems::Kind::Turret : TouchedItems::Kind::MachineGun;
        case Type::ROCKET:
            return TouchedItems::Kind::Rocket;
        case Type::BOMB:
            return TouchedItems::Kind::Bomb;
        default:
            return TouchedItems::Kind::None;
    }
}

} // namespace game
