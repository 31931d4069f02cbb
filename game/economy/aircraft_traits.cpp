/*
 * Tells how far the traits of an aircraft have come, which tier a trait's value belongs to, and
 * which price applies to a reroll. GetTraitState and IsMaxed both go from the aircraft to its line
 * of keypoints through GetAircraftTraitsLine, then look for the player's own record with
 * GetUnlockedTrait. GetTraitTier takes its borders from GetTraitTiersValuesRange, so both agree on
 * where a tier ends. Nothing is stored here between calls.
 */
#include "game/economy/aircraft_traits.h"

#include "engine/text/player_culture.h"
#include "game/economy/price_utility.h"
#include "game/economy/upgrades.h"
#include "game/titledata/hangar/aircraft.h"

#include <cmath>

namespace game {

const PUD_AircraftTraits::UnlockedTrait* AircraftTraitsUtility::GetUnlockedTrait(const std::string& i_AircraftId,
                                                                                 const std::string& i_TraitId,
                                                                                 PlayerState& p) {
    const auto traits = p.Get<PUD_AircraftsTraits>().GetById(i_AircraftId);
    return traits ? traits->GetUnlockedTraitById(i_TraitId) : nullptr; // it lives as long as the document is as it is
}
// Two lookups: the purchase entry of the aircraft names its line, and the line is fetched by that
// name. The result is null when either is missing, so callers test it before use.
PTD_AircraftTraitsLines::Record AircraftTraitsUtility::GetAircraftTraitsLine(const std::string& i_AircraftId,
                                                                             PlayerState& p) {
    const auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    return aircraft ? p.Title<PTD_AircraftTraitsLines>().GetEntryById(aircraft->traitsLine) : nullptr;
}
AircraftTraitState AircraftTraitsUtility::GetTraitState(const std::string& i_AircraftId, const std::string& i_TraitId,
                                                        PlayerState& p) {
    if (i_AircraftId.empty()) return AircraftTraitState::None;
    // Ownership comes before the line: for an aircraft the player doesn't own even a trait that
    // its line lacks is Locked, not None.
    if (!p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId)) return AircraftTraitState::Locked;
    const auto line = GetAircraftTraitsLine(i_AircraftId, p);
    for (const auto& keypoint : line ? line->keypoints : std::vector<PTD_AircraftTraitsLine::Keypoint>()) {
        if (keypoint.traitId != i_TraitId) continue;
        // A record of the player outweighs the percentage, so a trait once unlocked stays so even
        // if the keypoint is later set higher.
        if (const auto* unlocked = GetUnlockedTrait(i_AircraftId, i_TraitId, p))
            return unlocked->IsMaximized() ? AircraftTraitState::Maximized : AircraftTraitState::Unlocked;
        const int total = UpgradesUtility::GetTotalUpgrades(i_AircraftId, p);
        // An aircraft without upgrades counts as fully upgraded, which also avoids dividing by
        // zero. Otherwise 6 of 12 upgrades give 0.5, and a keypoint at 0.5 is ready, as the border
        // itself counts.
        const float reached =
            total > 0 ? float(UpgradesUtility::GetCurrentUpgrades(i_AircraftId, p)) / float(total) : 1;
        return reached >= keypoint.percentage ? AircraftTraitState::ReadyToUnlock : AircraftTraitState::Locked;
    }
    return AircraftTraitState::None;
}
bool AircraftTraitsUtility::IsMaxed(const std::string& i_AircraftId, PlayerState& p) {
    const auto line = GetAircraftTraitsLine(i_AircraftId, p);
    if (!line || line->keypoints.empty()) return false;
    return std::all_of(line->keypoints.begin(), line->keypoints.end(), [&](const auto& i_Keypoint) {
        const auto* unlocked = GetUnlockedTrait(i_AircraftId, i_Keypoint.traitId, p);
        // A keypoint without a trait can't be maximized and must not hold back the others, so it
        // counts as done.
        return i_Keypoint.traitId.empty() || (unlocked && unlocked->IsMaximized());
    });
}

AircraftTraitsUtility::Ranges AircraftTraitsUtility::GetTraitTiersValuesRange(const PTD_AircraftTrait& i_Trait,
                                                                              PlayerState& p) {
    const int last = int(i_Trait.values.size()) - 1;
    if (last < 0) return {};
    const AircraftTraitsConfig& config = p.Title<PTD_AircraftTraitsConfig>();
    // The shares are applied to the last index and cut to whole numbers. With 21 values, bronze
    // 0.25 and silver 0.75 the tiers cover the indices 0 to 5, 6 to 15 and 16 to 20.
    const int bronze = int(config.bronze * float(last)), silver = int(config.silver * float(last));
    auto value = [&](int i) { return i_Trait.GetValue(i); };
    return {{value(0), value(bronze)}, {value(bronze + 1), value(silver)}, {value(silver + 1), value(last)}};
}
AircraftTraitTier AircraftTraitsUtility::GetTraitTier(const PTD_AircraftTrait& i_Trait, float i_Value, bool* o_bMaxed,
                                                      PlayerState& p) {
    constexpr float c_Tolerance = PTD_AircraftTrait::c_Tolerance;
    const Ranges ranges = GetTraitTiersValuesRange(i_Trait, p);
    auto isIn = [&](const std::pair<float, float>& i_Range) {
        return i_Value >= i_Range.first - c_Tolerance && i_Value <= i_Range.second + c_Tolerance;
    };
    if (o_bMaxed) *o_bMaxed = false;
    // Tested from the lowest tier up, so a value that fits two ranges within the tolerance gets
    // the lower one. What fits none, such as a value between two tiers, is Bronze and not maxed.
    if (isIn(ranges.bronze)) return AircraftTraitTier::Bronze;
    if (isIn(ranges.silver)) return AircraftTraitTier::Silver;
    if (!isIn(ranges.gold)) return AircraftTraitTier::Bronze;
    if (o_bMaxed) *o_bMaxed = std::fabs(i_Value - ranges.gold.second) <= c_Tolerance;
    return AircraftTraitTier::Gold;
}
std::string AircraftTraitsUtility::DisplayValue(float i_Value, bool i_bAddPercentageSymbol) {
    // Values are fractions: 0.125 is shown as 12.5, with the decimal sign of the player's culture,
    // and 0.5 as 50 without decimals.
    return PlayerCulture::Current().Number(i_Value * 100, "0.##") + (i_bAddPercentageSymbol ? "%" : "");
}

const PTD_AircraftTraitsLine::RerollPrice* AircraftTraitsUtility::GetRerollPrice(const PTD_AircraftTraitsLine& i_Line,
                                                                                 bool i_bMulti) {
    // Among offers of the wanted kind the last one in the line wins, separately for usual and
    // custom currencies. Single rerolls have quantity 1 and multiple ones more; a quantity below 1
    // matches neither.
    const PTD_AircraftTraitsLine::RerollPrice *usual = nullptr, *custom = nullptr;
    for (const auto& offer : i_Line.rerollPrices)
        if (i_bMulti ? offer.quantity > 1 : offer.quantity == 1)
            (PriceUtility::IsCurrencyCustom(offer.price) ? custom : usual) = &offer;
    // The custom price is preferred when it can be paid, but just as an alternative to a usual
    // one: with no usual offer the result is null, even if a custom offer exists.
    return usual && custom && PriceUtility::CanPay(custom->price) ? custom : usual;
}

} // namespace game
