#include "game/menu/aircraft/item_stats.h"

#include "engine/math/smoothing.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/app/application_context.h"
#include "game/common/measures.h"

#include <functional>

namespace game {

namespace {

std::string Seconds(float i_Value) {
    return Format("{0:0.#} {1}", i_Value, QLocalization::Get("timer_seconds_short"));
}
std::string Plain(float i_Value) {
    return Format("{0:N0}", i_Value);
}
std::string KmH(float i_Value) {
    return UnitConversionUtils::GetSpeedKmHString(i_Value, true);
}
std::string MetresASecond(float i_Value) {
    return UnitConversionUtils::GetSpeedMSString(i_Value, true);
}
std::string Metres(float i_Value) {
    return UnitConversionUtils::GetLengthString(i_Value, true);
}

template <class T>
struct Row {
    const char* key;
    std::function<float(const T&)> value;
    std::string (*text)(float);
    bool bLessIsMore = false;
};

// The bar goes from a little below the worst of the catalogue to the best.
template <class T, class Catalogue>
std::vector<ItemStat> Read(const T& i_Item, const Catalogue* i_Catalogue, const std::vector<Row<T>>& i_Rows) {
    std::vector<ItemStat> stats;
    for (const Row<T>& row : i_Rows) {
        ItemStat stat{QLocalization::Get(row.key), row.text(row.value(i_Item)), row.value(i_Item), 0, row.bLessIsMore};
        float least = stat.value, most = stat.value;
        if (i_Catalogue)
            for (const std::string& id : i_Catalogue->GetIdList())
                for (const auto& other : i_Catalogue->GetItemsByID(id)) {
                    least = std::min(least, row.value(*other));
                    most = std::max(most, row.value(*other));
                }
        const float range = std::max(most - least, 0.001f);
        const float above = (row.bLessIsMore ? most - stat.value : stat.value - least) / range;
        stat.part = 0.15f + 0.85f * Clamp01(above);
        stats.push_back(std::move(stat));
    }
    return stats;
}

} // namespace

std::vector<ItemStat> StatsOf(const ItemData& i_Item) {
    const auto data = ApplicationContext::datasetsMain();
    if (auto* engine = dynamic_cast<const EngineItemData*>(&i_Item))
        return Read<EngineItemData>(*engine, data->GetEngines(),
                                    {{"stat_speed", [](auto& i) { return i.MaxSpeed; }, KmH},
                                     {"stat_climb", [](auto& i) { return i.RateOfClimb; }, MetresASecond},
                                     {"stat_altitude", [](auto& i) { return i.MaxAltitude; }, Metres}});
    if (auto* fuselage = dynamic_cast<const FuselageItemData*>(&i_Item))
        return Read<FuselageItemData>(*fuselage, data->GetFuselages(),
                                      {{"stat_turn", [](auto& i) { return i.TurnTime; }, Seconds, true},
                                       {"stat_roll", [](auto& i) { return i.RollTime; }, Seconds, true}});
    if (auto* armor = dynamic_cast<const ArmorItemData*>(&i_Item))
        return Read<ArmorItemData>(*armor, data->GetArmors(),
                                   {{"stat_health", [](auto& i) { return float(i.Survivability); }, Plain}});
    if (auto* gun = dynamic_cast<const GunItemData*>(&i_Item))
        return Read<GunItemData>(*gun, data->GetGuns(),
                                 {{"stat_damage_second", [](auto& i) { return i.Damage; }, Plain},
                                  {"stat_range", [](auto& i) { return i.Range; }, Metres},
                                  {"stat_heat", [](auto& i) { return i.HeatTime; }, Seconds},
                                  {"stat_cooldown", [](auto& i) { return i.Cooldown; }, Seconds, true}});
    if (auto* armament = dynamic_cast<const ArmamentItemData*>(&i_Item))
        return Read<ArmamentItemData>(*armament, data->GetArmaments(),
                                      {{"stat_damage", [](auto& i) { return i.Damage; }, Plain},
                                       {"stat_count", [](auto& i) { return float(i.ArmamentCount); }, Plain},
                                       {"stat_radius", [](auto& i) { return i.MaxDamageRadius; }, Metres},
                                       {"stat_reload", [](auto& i) { return i.ReloadTime; }, Seconds, true}});
    return {};
}

} // namespace game
