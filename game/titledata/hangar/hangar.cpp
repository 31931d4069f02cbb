/*
 * Ties the records of the hangar, its music, tiers, rarities and settings to their stored keys,
 * and answers questions about music and rarity. Music is picked by date and version from the list
 * in its own order. Rarity runs from an aircraft id through its purchase record to the rarity
 * record and its colour, with one setting that switches the colours off.
 */
#include "game/titledata/hangar/hangar.h"

#include "framework/runtime/localization.h"
#include "game/records/stored_forms.h"
#include "game/titledata/hangar/aircraft.h"

namespace game {

void PTD_HangarSlot::Visit(Fields& v) {
    v("id", id);
    v("cs", vcs);
    v("cp", vcp);
}
void HangarConfig::NextSlotConfig::Visit(Fields& v) {
    v("visible", nextSlotVisibility);
    v("access", nextSlotAccessibility);
}
void HangarConfig::Visit(Fields& v) {
    v("nextSlot", nextSlotConfig);
}

void PTD_HangarMusicEntry::Visit(Fields& v) {
    v("minAppVersion", minAppVersion);
    v("startTimestamp", start, Milliseconds{});
    v("endTimestamp", end, Milliseconds{});
    v("audioClip", audioClip);
}
// Where two spans overlap, the order of the document decides: with spans of days 1 to 10 and 5 to
// 15, day 7 gives the first. An entry that fails the version check is passed over, so a later one
// can take its place. nullptr means that none fits.
PTD_HangarMusic::Record PTD_HangarMusic::GetEntryByDateTime(DateTime i_When, std::string_view i_AppVersion) const {
    for (const Record entry : *this)
        if (IsAppVersionAtLeast(entry->minAppVersion, i_AppVersion) && entry->start <= i_When && i_When <= entry->end)
            return entry;
    return nullptr;
}

void PTD_AircraftTier::Visit(Fields& v) {
    v("id", id);
    // The keys must match the stored ones letter for letter, "completition" included.
    v("completitionAircraftPercentage", aircraftCompletionPercentage, WholePercent{});
    v("completitionUpgradePercentage", upgradeCompletionPercentage, WholePercent{});
    v("completitionPowerScore", powerScoreCompletion);
    v("rewards", rewards);
    v("tree", skillTreeId);
}
void PTD_AircraftRarity::Visit(Fields& v) {
    v("id", id);
    v("mainColor", mainColor, ColorAsHex{});
}
void AircraftRaritiesConfig::Visit(Fields& v) {
    v("raritySystemActive", bRaritySystemActive);
}
void PTD_AircraftCategory::Visit(Fields& v) {
    v("id", id);
}
void TechTreeConfig::Visit(Fields& v) {
    v("iconVisibility", iconVisibility);
    v("iconAccessibility", iconAccessibility);
}
void UpgradesConfig::Visit(Fields& v) {
    v("cardsToVcs", cardsToVcs);
}
void PowerScoreConfig::Visit(Fields& v) {
    v("enabled", bEnabled);
}
void AircraftCameraConfig::Visit(Fields& v) {
    v("useExperimentalCamera", bUseExeperimentalCamera, FlagAsText{});
}

bool AircraftRarityUtility::IsRaritySystemActive() {
    return GamePlayFab::Get<PTD_AircraftRaritiesConfig>()->bRaritySystemActive;
}
// An id "x" is looked up as "rarity_name_x"; an empty id gives an empty text without a lookup.
std::string AircraftRarityUtility::GetRarityName(const std::string& i_RarityId) {
    return i_RarityId.empty() ? "" : QLocalization::Get("rarity_name_" + i_RarityId);
}
// Reads the purchase document and not the joined list, so an aircraft too new for the running
// version still has its rarity. Whether rarities are switched on is not asked here.
std::shared_ptr<const PTD_AircraftRarity> AircraftRarityUtility::GetAircraftRarity(const std::string& i_AircraftId) {
    auto aircraft = GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_AircraftId);
    return aircraft ? GamePlayFab::Get<PTD_AircraftRarities>()->GetEntryById(aircraft->rarity) : nullptr;
}
Color AircraftRarityUtility::GetAircraftRarityColor(const std::string& i_AircraftId) {
    // The switch is asked first, so no record is looked up while rarities are off.
    auto rarity = IsRaritySystemActive() ? GetAircraftRarity(i_AircraftId) : nullptr;
    return rarity ? rarity->mainColor : Color{0, 0, 0, 0};
}

} // namespace game

template struct framework::Document<game::PTD_AircraftCategories>;
template struct framework::Document<game::PTD_UpgradesConfig>;
