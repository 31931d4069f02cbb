/*
 * Describes chests, their contents by tier and bundles of rewards, and tidies what it reads. The
 * same Visit serves reading and writing, so whatever corrects a record first asks whether it is
 * being read. GetChestContentByIdAndTier relies on no order among the contents, since it looks
 * through them all.
 */
#include "game/titledata/store/chests.h"

#include "game/records/stored_forms.h"

namespace game {

void ChestsConfig::Visit(Fields& v) {
    v("isEnabled", bIsEnabled, FlagAsText{});
    v("minLevel", minLevel);
    v("minWonMatches", minWonMatches);
    v("battleVcsMultiplier", battleVcsMultiplier);
    v("numSlotsAvailable", numSlotsAvailable);
    v("isTutorialCycleEnabled", bIsTutorialCycleEnabled);
    v("tutorialCycleId", tutorialCycleId);
    v("defaultCycleId", defaultCycleId);
    v("adsToTime", adsToTime);
    v("voucherToTimeSeconds", voucherToTimeSeconds);
}
void PTD_Chest::Visit(Fields& v) {
    v("id", id);
    v("assetKey", assetKey);
    v("translationKey", translationKey);
    v("unlockTime", unlockTime, NotNegative{});
    v("openNowVcpCost", openNowVcpCost, NotNegative{});
    v("useAds", bUseAds, FlagAsText{});
    v("contentId", contentId);
    v("bonusesId", bonusesId);
}
void PTD_ChestsContent::Visit(Fields& v) {
    v("id", id);
    v("minTier", minTier);
    v("rewardTypes", rewardTypes, Piped{});
    v("rewardIds", rewardIds, Piped{});
    v("minAmounts", rewardMinAmounts, Piped{});
    v("maxAmounts", rewardMaxAmounts, Piped{});
    if (!v.IsReading()) return;
    // The shortest list decides: three types, ids and maximums with two minimums leave two lines.
    const size_t lines =
        std::min({rewardTypes.size(), rewardIds.size(), rewardMinAmounts.size(), rewardMaxAmounts.size()});
    rewardTypes.resize(lines); // a line that is not whole gives nothing
    rewardIds.resize(lines);
    rewardMinAmounts.resize(lines);
    rewardMaxAmounts.resize(lines);
    // The ids of custom currencies are read in lower case too, so both are spelled alike.
    for (size_t i = 0; i < lines; ++i)
        if (rewardTypes[i] == "Currency") rewardIds[i] = ToLower(rewardIds[i]);
}
// Takes the highest minTier that is not above i_Tier: of contents for 1, 4 and 7, tier 5 gets the
// one for 4. Where two are equal the first stays. An empty id, or a tier below all of them, gives
// an empty record.
PTD_ChestsContents::Record PTD_ChestsContents::GetChestContentByIdAndTier(std::string_view i_Id, int32_t i_Tier) const {
    Record best;
    for (const Record content : *this)
        if (!i_Id.empty() && content->id == i_Id && content->minTier <= i_Tier &&
            (!best || content->minTier > best->minTier))
            best = content;
    return best;
}
void PTD_RewardChest::Line::Visit(Fields& v) {
    v("type", type);
    v("id", id);
    v("minAmount", minAmount);
    v("maxAmount", maxAmount);
    // One bad field empties the whole line, so that no type is left with half of its values.
    if (v.IsReading() && (type == Reward::Type::None || id.empty() || minAmount < 0 || maxAmount < 0)) *this = {};
}
void PTD_RewardChest::Visit(Fields& v) {
    v("id", id);
    v("assetKey", assetKey);
    v("translationKey", translationKey);
    v("rewards", rewards);
}

} // namespace game
