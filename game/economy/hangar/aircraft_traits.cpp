/*
 * Handles the traits of an aircraft from their unlocking to the draws that improve their values.
 * The purchase entry names a traits line, whose keypoints say which trait opens at which share of
 * upgrades; the player's document holds the value drawn so far for each unlocked trait.
 * GetTraitState brings the two together, Unlock accepts only a trait that it calls ready, and
 * Reroll only one that is already unlocked. Progress, medal and display text are worked out from
 * the stored absolute value and the trait's ladder.
 */
#include "game/economy/hangar/aircraft_traits.h"

#include "engine/text/player_culture.h"
#include "game/common/measures.h"
#include "game/economy/features.h"
#include "game/economy/hangar/ladder.h"
#include "game/economy/hangar/upgrades.h"
#include "game/economy/store/price_utility.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/userdata/hangar/aircraft.h"

#include <cmath>

namespace game {

const PUD_AircraftTraits::UnlockedTrait* AircraftTraitsUtility::GetUnlockedTrait(const std::string& i_AircraftId,
                                                                                 const std::string& i_TraitId,
                                                                                 PlayerState& p) {
    const auto traits = p.Get<PUD_AircraftsTraits>().GetById(i_AircraftId);
    return traits ? traits->GetUnlockedTraitById(i_TraitId) : nullptr; // it lives as long as the document is as it is
}
PTD_AircraftTraitsLines::Record AircraftTraitsUtility::GetAircraftTraitsLine(const std::string& i_AircraftId,
                                                                             PlayerState& p) {
    const auto aircraft = p.Title<PTD_AircraftsPurchase>().GetEntryById(i_AircraftId);
    // The way leads from the aircraft's purchase entry to its line; an unknown aircraft gives
    // null, which the callers check.
    return aircraft ? p.Title<PTD_AircraftTraitsLines>().GetEntryById(aircraft->traitsLine) : nullptr;
}
AircraftTraitState AircraftTraitsUtility::GetTraitState(const std::string& i_AircraftId, const std::string& i_TraitId,
                                                        PlayerState& p) {
    if (i_AircraftId.empty()) return AircraftTraitState::None;
    // Ownership is tested before the line is looked up, so for an aircraft the player lacks every
    // trait reads as Locked, even one that its line doesn't have.
    if (!p.Get<PUD_OwnedAircraftsInfo>().GetById(i_AircraftId)) return AircraftTraitState::Locked;
    const auto line = GetAircraftTraitsLine(i_AircraftId, p);
    // The conditional yields a list of its own, empty when there is no line, and the loop keeps it
    // alive to its end. The first keypoint with this trait decides.
    for (const auto& keypoint : line ? line->keypoints : std::vector<PTD_AircraftTraitsLine::Keypoint>()) {
        if (keypoint.traitId != i_TraitId) continue;
        // A trait that is already unlocked is settled here, before the share of upgrades is looked
        // at, so it stays unlocked even if new upgrades in the tables lower that share.
        if (const auto* unlocked = GetUnlockedTrait(i_AircraftId, i_TraitId, p))
            return IsBest(*unlocked, p) ? AircraftTraitState::Maximized : AircraftTraitState::Unlocked;
        const int total = UpgradesUtility::GetTotalUpgrades(i_AircraftId, p);
        // With 10 of 40 upgrades done the share is 0.25, which opens a keypoint with a percentage
        // of 0.25. An aircraft without upgrades counts as complete, which also avoids a division
        // by zero.
        const float reached =
            total > 0 ? float(UpgradesUtility::GetCurrentUpgrades(i_AircraftId, p)) / float(total) : 1;
        return reached >= keypoint.percentage ? AircraftTraitState::ReadyToUnlock : AircraftTraitState::Locked;
    }
    return AircraftTraitState::None;
}
bool AircraftTraitsUtility::IsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::Traits, p);
}
float AircraftTraitsUtility::GetLearned(const std::string& i_AircraftId, PlayerState& p) {
    const auto line = GetAircraftTraitsLine(i_AircraftId, p);
    float sum = 0;
    for (const auto& keypoint : line ? line->keypoints : std::vector<PTD_AircraftTraitsLine::Keypoint>()) {
        const auto* unlocked = GetUnlockedTrait(i_AircraftId, keypoint.traitId, p);
        const auto trait = p.Title<PTD_AircraftTraits>().GetEntryById(keypoint.traitId);
        // Locked traits and those without an entry in the title data add nothing to the sum.
        if (unlocked && trait) sum += Ladder::ShareOf(trait->ladder, unlocked->absoluteValue);
    }
    return sum;
}
float AircraftTraitsUtility::GetProgress(const std::string& i_AircraftId, PlayerState& p) {
    const auto line = GetAircraftTraitsLine(i_AircraftId, p);
    // The mean over all keypoints of the line, including locked ones: shares of 1 and 0.5 among
    // four keypoints give 1.5 / 4 = 0.375. Without keypoints it is 0, not a division by zero.
    return line && !line->keypoints.empty() ? GetLearned(i_AircraftId, p) / float(line->keypoints.size()) : 0;
}
// By its value and not by its share: the table may have more to give than when it was drawn.
bool AircraftTraitsUtility::IsBest(const PUD_AircraftTraits::UnlockedTrait& i_Unlocked, PlayerState& p) {
    const auto trait = p.Title<PTD_AircraftTraits>().GetEntryById(i_Unlocked.id);
    // A trait that the title data doesn't list counts as best: it has no ladder to climb, and
    // Reroll would refuse it. So it doesn't keep IsMaxed from becoming true.
    return !trait || Ladder::IsBest(trait->ladder, i_Unlocked.absoluteValue);
}
bool AircraftTraitsUtility::IsMaxed(const std::string& i_AircraftId, PlayerState& p) {
    const auto line = GetAircraftTraitsLine(i_AircraftId, p);
    // Needed because all_of is true for an empty list, and an aircraft without traits would then
    // pass as maxed.
    if (!line || line->keypoints.empty()) return false;
    return std::all_of(line->keypoints.begin(), line->keypoints.end(), [&](const auto& i_Keypoint) {
        const auto* unlocked = GetUnlockedTrait(i_AircraftId, i_Keypoint.traitId, p);
        // A keypoint without a trait id has nothing to unlock, so it counts as done. All others
        // must be unlocked and at their best value.
        return i_Keypoint.traitId.empty() || (unlocked && IsBest(*unlocked, p));
    });
}
bool AircraftTraitsUtility::HasMoreToLearn(const std::string& i_AircraftId, PlayerState& p) {
    const auto line = GetAircraftTraitsLine(i_AircraftId, p);
    // IsMaxed is also false when there is no line or no keypoint, so both are ruled out first;
    // otherwise such an aircraft would seem to have something left to learn.
    return IsAccessible(p) && line && !line->keypoints.empty() && !IsMaxed(i_AircraftId, p);
}

AircraftTraitsUtility::Ranges AircraftTraitsUtility::GetTraitTiersValuesRange(const PTD_AircraftTrait& i_Trait,
                                                                              PlayerState& p) {
    const int last = i_Trait.ladder.last();
    // An empty ladder has no values to read, so all three ranges stay at their defaults.
    if (last < 0) return {};
    const AircraftTraitsConfig& config = p.Title<PTD_AircraftTraitsConfig>();
    // The config gives shares of the last index, and the cast cuts off the fraction. With a last
    // index of 20 and shares of 0.25 and 0.75, bronze covers 0 to 5, silver 6 to 15 and gold 16 to
    // 20.
    const int bronze = int(config.bronze * float(last)), silver = int(config.silver * float(last));
    auto value = [&](int i) { return i_Trait.ladder.At(i); };
    // Each range begins one rung after the end of the one before, so no rung belongs to two
    // medals.
    return {{value(0), value(bronze)}, {value(bronze + 1), value(silver)}, {value(silver + 1), value(last)}};
}
AircraftTraitTier AircraftTraitsUtility::GetTraitTier(const PTD_AircraftTrait& i_Trait, float i_Value, bool* o_bMaxed,
                                                      PlayerState& p) {
    constexpr float c_Tolerance = ValueLadder::c_Tolerance;
    const Ranges ranges = GetTraitTiersValuesRange(i_Trait, p);
    auto isIn = [&](const std::pair<float, float>& i_Range) {
        // The tolerance at both ends lets a stored float that is off by a rounding error still hit
        // its rung.
        return i_Value >= i_Range.first - c_Tolerance && i_Value <= i_Range.second + c_Tolerance;
    };
    if (o_bMaxed) *o_bMaxed = false;
    // The order matters where the tolerance or equal values make ranges overlap: the lower medal
    // wins.
    if (isIn(ranges.bronze)) return AircraftTraitTier::Bronze;
    if (isIn(ranges.silver)) return AircraftTraitTier::Silver;
    // A value that lies in none of the ranges, for example after the table has changed, is shown
    // as bronze and not maxed.
    if (!isIn(ranges.gold)) return AircraftTraitTier::Bronze;
    // Only the gold branch can set this to true; the other ways out leave the false from above.
    if (o_bMaxed) *o_bMaxed = std::fabs(i_Value - ranges.gold.second) <= c_Tolerance;
    return AircraftTraitTier::Gold;
}
const char* AircraftTraitsUtility::NameOfMedal(AircraftTraitTier i_Tier) {
    return i_Tier == AircraftTraitTier::Gold ? "gold" : i_Tier == AircraftTraitTier::Silver ? "silver" : "bronze";
}
std::string AircraftTraitsUtility::DisplayValue(float i_Value, bool i_bAddPercentageSymbol) {
    // The value is a fraction: 0.125 becomes 12.5, with at most two decimals.
    const std::string number = PlayerCulture::Current().Number(i_Value * 100, "0.##");
    return i_bAddPercentageSymbol ? UnitConversionUtils::WithPercentSign(number) : number;
}

int AircraftTraitsUtility::GetRerollPriceIndex(const PTD_AircraftTraitsLine& i_Line, bool i_bMulti, PlayerState& p) {
    int usual = -1, custom = -1;
    for (int i = 0; i < int(i_Line.rerollPrices.size()); ++i) {
        const auto& offer = i_Line.rerollPrices[size_t(i)];
        // A multi offer has a quantity above 1 and a single one exactly 1, so a quantity of 0 fits
        // neither. If several offers fit, the last one of each kind stays.
        if (i_bMulti ? offer.quantity > 1 : offer.quantity == 1)
            (offer.price.currency.kind() == Currency::Custom ? custom : usual) = i;
    }
    // Without a usual offer the result is -1, whether or not a custom one was found. Reroll reads
    // -1 as the free draw, so a caller has to check for it before asking for a paid one.
    if (usual < 0 || custom < 0) return usual;
    // The custom currency goes first as long as the player can pay with it; otherwise the usual
    // offer is named, whether he can pay that or not.
    return PriceUtility::CanPay(i_Line.rerollPrices[size_t(custom)].price, nullptr, p) ? custom : usual;
}

static std::string TraitAt(const std::string& i_AircraftId, int i_Index, PlayerState& p) {
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(i_AircraftId, p);
    // The index counts keypoints of the line and not the player's unlocked traits. Once this has
    // passed, the aircraft is known to have a line.
    Expect(line && i_Index >= 0 && i_Index < int(line->keypoints.size()), "This aircraft has no such trait");
    return line->keypoints[size_t(i_Index)].traitId;
}
void AircraftTraitsUtility::Unlock(const std::string& i_AircraftId, int i_Index, PlayerState& p) {
    constexpr int c_FreeDraws = 3;
    const std::string id = TraitAt(i_AircraftId, i_Index, p);
    const auto trait = p.Title<PTD_AircraftTraits>().GetEntryById(id);
    // ReadyToUnlock covers ownership and the share of upgrades, and it also rules out a trait that
    // is already unlocked, so the push below can't add a second entry.
    Expect(IsAccessible(p) && trait && GetTraitState(i_AircraftId, id, p) == AircraftTraitState::ReadyToUnlock,
           "This trait can't be unlocked now");
    p.Get<PUD_AircraftsTraits>().Change(i_AircraftId, [&](PUD_AircraftTraits& o_Traits) {
        // The trait starts at its least value with a relative value of 0 and three free draws.
        o_Traits.traits.push_back({id, 0, trait->minValue, c_FreeDraws});
    });
}
AircraftTraitsUtility::Drawn AircraftTraitsUtility::Reroll(const std::string& i_AircraftId, int i_Index,
                                                           int i_PriceIndex, PlayerState& p) {
    const std::string id = TraitAt(i_AircraftId, i_Index, p);
    // Not tested for null, since TraitAt has already required a line for this aircraft.
    const auto line = GetAircraftTraitsLine(i_AircraftId, p);
    const auto trait = p.Title<PTD_AircraftTraits>().GetEntryById(id);
    const auto* unlocked = GetUnlockedTrait(i_AircraftId, id, p);
    Expect(trait && unlocked, "This trait is not unlocked");
    // The index -1 asks for a free draw, and any other index is a place in the line's
    // rerollPrices.
    const bool bFree = i_PriceIndex == -1;
    Expect(!bFree || unlocked->freeRerollAmount > 0, "There is no free draw left");
    // Lets -1 through and refuses everything else outside the list, with a code of its own that
    // tells it apart from the other refusals.
    if (i_PriceIndex < -1 || i_PriceIndex >= int(line->rerollPrices.size()))
        throw RuleBroken("There is no such offer", BrokenRules::IllegalRerollIndex);

    // The draw works on a copy, because the pointer leads into the document and that may change
    // before the end. If the draw is refused by an exception, the stored trait stays as it was.
    PUD_AircraftTraits::UnlockedTrait changed = *unlocked;
    Drawn drawn;
    if (bFree) {
        --changed.freeRerollAmount;
        drawn.values = Ladder::DrawFree(trait->ladder, changed.absoluteValue);
    } else {
        const auto& offer = line->rerollPrices[size_t(i_PriceIndex)];
        Price one = offer.price;
        // The offer's price is for the whole bundle, while Buy gets the price of one draw: 500 for
        // 10 draws makes 50 each. The max keeps a quantity of 0 from dividing by zero.
        one.amount /= std::max(offer.quantity, 1);
        drawn.values = Ladder::Buy(trait->ladder, changed.absoluteValue, offer.quantity, one, drawn.spent, p);
    }
    // Has to follow the draw, so that the relative value is worked out from the new absolute value
    // and the two stay in step.
    changed.relativeValue = Ladder::PartOf(trait->ladder, changed.absoluteValue);
    p.Get<PUD_AircraftsTraits>().Change(i_AircraftId, [&](PUD_AircraftTraits& o_Traits) {
        // The entry is found again by its id and replaced whole, so value, share and free draws
        // change together in one step.
        for (auto& held : o_Traits.traits)
            if (held.id == id) held = changed;
    });
    return drawn;
}

} // namespace game
