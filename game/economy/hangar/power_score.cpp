/*
 * Turns what is mounted on an aircraft and what it has learned into one whole number, and adds
 * such numbers up for the player, the hangar or a tier. The sums go through GetPowerScore, which
 * answers from a cache for the live player and computes afresh for another state; both ways lead
 * through ComputeOwn to Compute. Publish copies the scores into the document for others, and the
 * handler at the end merges scores that arrive with a result into the live player's copy.
 */
#include "game/economy/hangar/power_score.h"

#include "framework/backend/data_version.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/item_lines.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/economy/hangar/tiers.h"
#include "game/results/extra_result.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

#include <cmath>
#include <unordered_map>

namespace game {

bool PowerScoreUtility::IsEnabled(PlayerState& p) {
    return p.Title<PTD_PowerScoreConfig>().bEnabled;
}
bool PowerScoreUtility::IsShown(PlayerState& p) {
    return IsEnabled(p) && SkillTreeUtility::IsAccessible(p);
}

double PowerScoreUtility::Compute(const AircraftEquip& i_Equip, const Learned& i_Learned, PlayerState& p) {
    // A new aircraft begins where a finished one of the tier below ends.
    constexpr double c_First = 100, c_Tier = 120, c_Level = 2, c_Skill = 1, c_Trait = 4;
    using Type = ItemData::ItemType;
    // Levels run on through the marks of an item line: level 3 at mark index 2, with 10 levels to
    // a mark, counts as 23. An item that is not valid, or not found in the lines, adds nothing.
    int levels = 0;
    auto add = [&](Type i_Type, const auto& i_Item) {
        const auto first = i_Item.IsValid() ? ItemLines::Find(i_Type, i_Item.id, 1, p) : nullptr;
        if (first) levels += i_Item.level + first->markIndex * ItemLines::MaxLevel(i_Type, i_Item.id, p);
    };
    add(Type::ENGINE, i_Equip.engine);
    add(Type::FUSELAGE, i_Equip.fuselage);
    add(Type::ARMOR, i_Equip.armor);
    for (const PUD_Gun& gun : i_Equip.guns) add(Type::GUN, gun);
    for (const PUD_Armament& armament : i_Equip.armaments) add(Type::ARMAMENT, armament);
    // A negative tier counts as 0. Tier 2 with 23 levels, 1.5 skills and 0.5 traits makes 100 +
    // 240 + 46 + 1.5 + 2 = 389.5, rounded to 390.
    const int tier = std::max(AircraftTierUtility::GetAircraftTier(i_Equip.id, p), 0);
    // A whole number, so that all pages show the same, and sums are those of what one sees.
    return std::round(c_First + c_Tier * tier + c_Level * levels + c_Skill * double(i_Learned.skills) +
                      c_Trait * double(i_Learned.traits));
}

static double ComputeOwn(const std::string& i_AircraftId, PlayerState& p) {
    const AircraftEquip& equip = p.Equip(i_AircraftId);
    if (!equip.IsValid() || !p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId)) return 0;
    return PowerScoreUtility::Compute(
        equip, {SkillTreeUtility::GetLearned(i_AircraftId, p), AircraftTraitsUtility::GetLearned(i_AircraftId, p)}, p);
}
double PowerScoreUtility::GetPowerScore(const std::string& i_AircraftId, PlayerState& p) {
    if (i_AircraftId.empty()) return 0;
    // The cache is keyed by aircraft id alone, so a state other than the live one must not touch
    // it.
    if (&p != &LivePlayer()) return ComputeOwn(i_AircraftId, p);
    static std::unordered_map<std::string, double> s_Scores; // screens ask in each frame
    static uint64_t s_Version = 0;
    // The exchange stores the current version as it reads the last one, so all scores go at once
    // when the data have moved on, and come back one by one as they are asked for.
    if (std::exchange(s_Version, framework::DataVersion::Now()) != framework::DataVersion::Now()) s_Scores.clear();
    const auto [score, bNew] = s_Scores.try_emplace(i_AircraftId, 0);
    if (bNew) score->second = ComputeOwn(i_AircraftId, p);
    return score->second;
}
double PowerScoreUtility::GetTotalPowerScore(PlayerState& p) {
    double total = 0;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) total += GetPowerScore(owned->id, p);
    return total;
}
double PowerScoreUtility::GetHangarPowerScore(PlayerState& p) {
    double total = 0;
    for (const auto& slot : p.Get<PUD_Hangar>()) total += GetPowerScore(slot->aircraft, p);
    return total;
}
double PowerScoreUtility::GetTierPowerScore(int i_Tier, PlayerState& p) {
    double total = 0;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>())
        if (AircraftTierUtility::GetAircraftTier(owned->id, p) == i_Tier) total += GetPowerScore(owned->id, p);
    return total;
}

void PowerScoreUtility::Publish(PlayerState& p) {
    PowerScores scores;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) {
        const double score = GetPowerScore(owned->id, p);
        scores.aircraftScores.push_back({owned->id, score, score});
    }
    p.Get<PUD_PowerScores>().Update(scores);
}
static const ExtraResultPart s_PowerScore("PowerScore", [](const Json& i_Part) {
    const auto newer = FromJson<PowerScores>(i_Part);
    GamePlayFab::Get<PUD_PowerScores>()->Change([&](PowerScores& o_Scores) { o_Scores.Merge(newer); });
});

} // namespace game
