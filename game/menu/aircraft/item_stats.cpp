#include "game/menu/aircraft/item_stats.h"

#include "engine/math/smoothing.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/app/application_context.h"
#include "game/common/formats.h"
#include "game/common/measures.h"

#include <cmath>
#include <functional>

namespace game {

namespace {

struct Measure { // how a stored value is read
    float (*number)(float);
    std::string (*text)(float);
};
const Measure c_Plain{[](float v) { return v; }, [](float v) { return AppUtils::PrintAmount(std::lround(v)); }},
    c_Percent{[](float v) { return v; }, [](float v) { return PlayerCulture::Current().Format("{0:0} %", v); }},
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

template <class T>
struct Row {
    const char* key;
    std::function<float(const T&)> value;
    const Measure& measure;
    bool bLessIsMore = false;
};

// The bar is full for the best of the catalogue, and nearly empty for the worst. Where all are much alike it stays long, or a
// tiny gain would look like a large one.
static float PartOf(float i_Value, float i_Least, float i_Most, bool i_bLessIsMore) {
    constexpr float c_LeastRange = 0.35f, c_BelowTheWorst = 1.15f;
    const float best = i_bLessIsMore ? i_Least : i_Most;
    const float range = c_BelowTheWorst * std::max({i_Most - i_Least, c_LeastRange * best, 0.001f});
    return Clamp01(1 - std::fabs(best - i_Value) / range);
}
template <class T, class Catalogue>
std::vector<ItemStat> Read(const T& i_Item, const Catalogue* i_Catalogue, const std::vector<Row<T>>& i_Rows) {
    std::vector<ItemStat> stats;
    for (const Row<T>& row : i_Rows) {
        const float value = row.value(i_Item);
        float least = value, most = value;
        if (i_Catalogue)
            for (const std::string& id : i_Catalogue->GetIdList())
                for (const auto& other : i_Catalogue->GetItemsByID(id)) {
                    least = std::min(least, row.value(*other));
                    most = std::max(most, row.value(*other));
                }
        stats.push_back({QLocalization::Get(row.key), row.measure.text(value), row.measure.number(value),
                         PartOf(value, least, most, row.bLessIsMore), row.bLessIsMore});
    }
    return stats;
}

} // namespace

std::vector<ItemStat> StatsOf(const ItemData& i_Item) {
    const auto data = ApplicationContext::datasetsMain();
    if (auto* engine = dynamic_cast<const EngineItemData*>(&i_Item))
        return Read<EngineItemData>(
            *engine, data->GetEngines(),
            {{"stat_speed", [](auto& i) { return i.MaxSpeed; }, c_KmH},
             {"stat_climb", [](auto& i) { return i.RateOfClimb; }, c_MetresASecond},
             {"stat_altitude", [](auto& i) { return i.MaxAltitude; }, c_Metres},
             {"stat_power", [](auto& i) { return float(i.HorsePower); }, c_Plain},
             {"stat_boost", [](auto& i) { return std::nearbyint((i.wepBoost - 1) * 100); }, c_Percent}});
    if (auto* fuselage = dynamic_cast<const FuselageItemData*>(&i_Item))
        return Read<FuselageItemData>(
            *fuselage, data->GetFuselages(),
            {{"stat_turn", [](auto& i) { return i.TurnTime; }, c_Seconds, true},
             {"stat_roll", [](auto& i) { return i.RollTime; }, c_Seconds, true},
             {"stat_evasive", [](auto& i) { return i.evasiveManeuverCooldown; }, c_Seconds, true}});
    if (auto* armor = dynamic_cast<const ArmorItemData*>(&i_Item))
        return Read<ArmorItemData>(*armor, data->GetArmors(),
                                   {{"stat_health", [](auto& i) { return float(i.Survivability); }, c_Plain}});
    if (auto* gun = dynamic_cast<const GunItemData*>(&i_Item))
        return Read<GunItemData>(*gun, data->GetGuns(),
                                 {{"stat_damage_second", [](auto& i) { return i.Damage; }, c_Plain},
                                  {"stat_range", [](auto& i) { return i.Range; }, c_Metres},
                                  {"stat_ammo", [](auto& i) { return float(i.LoaderCapacity); }, c_Plain},
                                  {"stat_loading", [](auto& i) { return i.ReloadTime; }, c_Seconds, true},
                                  {"stat_heat", [](auto& i) { return i.HeatTime; }, c_Seconds},
                                  {"stat_cooldown", [](auto& i) { return i.Cooldown; }, c_Seconds, true}});
    if (auto* armament = dynamic_cast<const ArmamentItemData*>(&i_Item))
        return Read<ArmamentItemData>(
            *armament, data->GetArmaments(),
            {{"stat_damage", [](auto& i) { return i.Damage; }, c_Plain},
             {"stat_count", [](auto& i) { return float(i.ArmamentCount); }, c_Plain},
             {"stat_radius_full", [](auto& i) { return i.MaxDamageRadius; }, c_Metres},
             {"stat_radius", [](auto& i) { return i.MinDamageRadius; }, c_Metres},
             {"stat_reload", [](auto& i) { return std::nearbyint(i.ReloadTime); }, c_Seconds, true},
             {"stat_weight", [](auto& i) { return i.Weight; }, c_Kilograms}});
    return {};
}

} // namespace game
