/*
 * Joins title data with the player's records to tell how far an aircraft has come along its line
 * of traits, and turns trait values into medals and text. The state follows from ownership, the
 * unlocked trait and the upgrade percentage. The medal follows from cutting the trait's list of
 * values into three stretches at the shares that the config gives. Nothing here changes a record
 * or keeps state between calls.
 */
#include "game/meta/aircraft_traits.h"

#include "engine/text/player_culture.h"
#include "game/app/application_context.h"
#include "game/economy/upgrades.h"
#include "game/titledata/hangar/aircraft.h"

#include <cmath>

namespace game::AircraftTraitsUtility {

// Two lookups: the purchase row of the aircraft names its line, and the line is fetched by that
// id. Null for an unknown aircraft.
std::shared_ptr<const PTD_AircraftTraitsLine> GetAircraftTraitsLine(const std::string& i_AircraftId) {
    const auto aircraft = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_AircraftId);
    return aircraft ? GamePlayFab::Get<PTD_AircraftTraitsLines>()->GetEntryById(aircraft->traitsLine) : nullptr;
}
// Hands out a copy, so the result does not depend on the player's record staying as it is.
std::optional<UnlockedTrait> GetPlayerAircraftUnlockedTrait(const std::string& i_AircraftId,
                                                            const std::string& i_TraitId) {
    const auto traits = GamePlayFab::Get<PUD_AircraftsTraits>()->GetById(i_AircraftId);
    const UnlockedTrait* trait = traits ? traits->GetUnlockedTraitById(i_TraitId) : nullptr;
    return trait ? std::optional(*trait) : std::nullopt;
}
// The order of the tests decides. An unlocked trait is reported before the upgrades are looked at,
// so the percentage matters just for an owned aircraft that still lacks the trait.
AircraftTraitState GetTraitState(const std::string& i_AircraftId, const PTD_AircraftTraitsLine::Keypoint& i_Keypoint) {
    if (i_AircraftId.empty()) return AircraftTraitState::None;
    if (!ApplicationContext::userMain()->IsOwnedAircraft(i_AircraftId)) return AircraftTraitState::Locked;
    if (const auto unlocked = GetPlayerAircraftUnlockedTrait(i_AircraftId, i_Keypoint.traitId))
        return unlocked->IsMaximized() ? AircraftTraitState::Maximized : AircraftTraitState::Unlocked;
    return UpgradesUtility::GetUpgradePercentage(i_AircraftId) >= i_Keypoint.percentage
               ? AircraftTraitState::ReadyToUnlock
               : AircraftTraitState::Locked;
}

// The shares are cut on indices, not on values. With 10 values and shares 0.3 and 0.6, last()
// gives floor(2.7) = 2 and floor(5.4) = 5: bronze takes values 0 to 2, silver 3 to 5, gold 6 to 9.
// The trait must have at least one value.
MedalRanges GetTraitTiersValuesRange(const PTD_AircraftTrait& i_Trait) {
    const std::vector<float> values = i_Trait.GetValues();
    const auto config = GamePlayFab::Get<PTD_AircraftTraitsConfig>();
    auto last = [&](float i_Part) { return size_t(std::floor(i_Part * float(values.size() - 1))); };
    auto at = [&](size_t i) { return i < values.size() ? values[i] : 0; };
    const size_t bronze = last(config->bronze), silver = last(config->silver);
    return {{at(0), at(bronze)}, {at(bronze + 1), at(silver)}, {at(silver + 1), values.back()}};
}
AircraftTraitTier GetTraitTier(const PTD_AircraftTrait& i_Trait, float i_Value, bool* o_bMaxed) {
    constexpr float c_Near = PTD_AircraftTrait::c_ValueTolerance;
    const MedalRanges ranges = GetTraitTiersValuesRange(i_Trait);
    // The tolerance widens both ends, so a stored float that is slightly off still finds its
    // medal. Bronze is tested first and wins where two ranges touch; a value in a gap between
    // ranges falls back to bronze.
    auto isIn = [&](const Range& r) { return i_Value >= r.min - c_Near && i_Value <= r.max + c_Near; };
    const AircraftTraitTier tier = isIn(ranges.bronze)   ? AircraftTraitTier::Bronze
                                   : isIn(ranges.silver) ? AircraftTraitTier::Silver
                                   : isIn(ranges.gold)   ? AircraftTraitTier::Gold
                                                         : AircraftTraitTier::Bronze;
    if (o_bMaxed) *o_bMaxed = tier == AircraftTraitTier::Gold && std::abs(i_Value - ranges.gold.max) <= c_Near;
    return tier;
}
std::string GetTraitBadgeId(const PTD_AircraftTrait* i_Trait, const UnlockedTrait* i_Unlocked) {
    if (!i_Unlocked) return "locked";
    const auto tier = i_Trait ? GetTraitTier(*i_Trait, i_Unlocked->absoluteValue) : AircraftTraitTier::Bronze;
    return tier == AircraftTraitTier::Gold ? "gold" : tier == AircraftTraitTier::Silver ? "silver" : "bronze";
}
std::string DisplayValue(float i_Value) {
    return PlayerCulture::Current().Format("{0:0.##}%", i_Value * 100);
}
std::string DisplayValue(const Range& i_Range) {
    // The texts are compared, not the numbers: 0.12501 and 0.12502 both read "12.5%" and give one
    // value instead of a range.
    const std::string least = DisplayValue(i_Range.min), most = DisplayValue(i_Range.max);
    return least == most ? least : least + " - " + most;
}

} // namespace game::AircraftTraitsUtility
