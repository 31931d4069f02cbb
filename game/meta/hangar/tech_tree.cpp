/*
 * Builds the tech tree from the aircraft catalogue and answers questions about aircraft and tiers
 * by joining title data with what the player owns and with the current time. Purchase entries are
 * looked up by id through one helper, and an aircraft without an entry gets plain defaults: no
 * date ahead, no hidden details, no blueprints needed. Locks and unlock texts rest on the tier
 * utilities, so an aircraft is open or closed together with its whole tier.
 */
#include "game/meta/hangar/tech_tree.h"

#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/power_score.h"
#include "game/economy/hangar/tiers.h"
#include "game/player/application_context.h"
#include "game/player/novelties.h"
#include "game/titledata/datasets.h"
#include "game/titledata/hangar/aircraft.h"
#include "game/titledata/hangar/hangar.h"

#include <cmath>

namespace game {

using Purchase = std::shared_ptr<const PTD_AircraftPurchase>;
static Purchase Find(const std::string& i_AircraftId) {
    return GamePlayFab::Get<PTD_AircraftsPurchase>()->GetEntryById(i_AircraftId);
}

// Sorts the aircraft into tiers while reading them once. Within a row they keep the order of the
// catalogue, and a missing catalogue gives an empty tree.
std::vector<TechTreeTier> TechTreeUtility::GetTechTree() {
    constexpr int c_MostRows = 100; // no title data shall fill the memory with empty ones
    std::vector<TechTreeTier> tree;
    const auto* aircrafts = ApplicationContext::datasetsMain()->GetAircrafts();
    if (!aircrafts) return tree;
    for (const auto& aircraft : *aircrafts) {
        // A negative index would become a huge size_t below. Rows 0 to 99 are taken; an aircraft
        // with another index is left out of the tree.
        if (aircraft->tierRowIndex < 0 || aircraft->tierRowIndex >= c_MostRows) continue;
        // Finds the first tier that is not lower, which is either the right one or the place to
        // insert it, so the tree stays sorted. With tiers 0 and 2 held, an aircraft of tier 1
        // stops at 2 and gets its tier put before it.
        auto tier =
            std::find_if(tree.begin(), tree.end(), [&](const TechTreeTier& t) { return t.id >= aircraft->tier; });
        // The iterator has to be taken anew from insert, since inserting into the vector
        // invalidates the old one.
        if (tier == tree.end() || tier->id != aircraft->tier) tier = tree.insert(tier, {aircraft->tier, {}});
        const size_t row = size_t(aircraft->tierRowIndex);
        // Row 3 in a new tier makes four rows, and the first three stay empty until an aircraft
        // fills them. Who walks the rows must expect empty ones.
        if (tier->rows.size() <= row) tier->rows.resize(row + 1);
        tier->rows[row].aircraftIds.push_back(aircraft->id);
    }
    return tree;
}
int TechTreeUtility::GetTotalAircraftsCount() {
    int count = 0;
    for (const auto& tier : *GamePlayFab::Get<PTD_AircraftTiers>())
        count += AircraftTierUtility::GetNumAircraftsByTier(tier->id);
    return count;
}

bool TechTreeUtility::IsAircraftLocked(const std::string& i_AircraftId) {
    return AircraftTierUtility::IsTierLocked(AircraftTierUtility::GetAircraftTier(i_AircraftId));
}
// An aircraft without an entry has the first date of all, which is not ahead of now, so it does
// not count as coming.
bool TechTreeUtility::IsAircraftComingSoon(const std::string& i_AircraftId) {
    return GetAircraftComingSoonTimer(i_AircraftId) > GameTime::utcNowMain();
}
DateTime TechTreeUtility::GetAircraftComingSoonTimer(const std::string& i_AircraftId) {
    const Purchase aircraft = Find(i_AircraftId);
    return aircraft ? aircraft->availableFrom : DateTime();
}
DateTime TechTreeUtility::GetFirstAircraftComingSoonTimer() {
    const DateTime now = GameTime::utcNowMain();
    DateTime first;
    // The default date stands for "none found yet", and it is also the answer when no aircraft is
    // still to come.
    for (const Purchase aircraft : *GamePlayFab::Get<PTD_AircraftsPurchase>())
        if (aircraft->availableFrom > now && (first == DateTime() || aircraft->availableFrom < first))
            first = aircraft->availableFrom;
    return first;
}
bool TechTreeUtility::IsAircraftDetailsHidden(const std::string& i_AircraftId) {
    const Purchase aircraft = Find(i_AircraftId);
    return aircraft && aircraft->bHideBeforeAvailable;
}
bool TechTreeUtility::IsNewlyUnlocked(const std::string& i_AircraftId) {
    return ApplicationContext::userMain()->IsOwnedAircraft(i_AircraftId) && NewAircrafts::IsNew(i_AircraftId);
}
int TechTreeUtility::GetNewlyUnlockedCount() {
    // The list of new aircraft may hold some that are not owned, so each id goes through
    // IsNewlyUnlocked.
    const std::vector<std::string> ids = NewAircrafts::All();
    return int(std::count_if(ids.begin(), ids.end(), IsNewlyUnlocked));
}
TechTreeUtility::Blueprints TechTreeUtility::GetBlueprintInfo(const std::string& i_AircraftId) {
    const Purchase aircraft = Find(i_AircraftId);
    // Without an entry the need is 0, and part() then gives 1, a full bar.
    return {AircraftCurrencyUtility::GetAircraftBlueprints(i_AircraftId), aircraft ? aircraft->blueprintCost : 0};
}

std::string TechTreeUtility::GetLongTierString(int i_Tier) {
    return QLocalization::Format("tech_tier_title", AircraftTierUtility::GetTierRomanNumber(i_Tier));
}
// The conditions that open a tier are kept with the tier before it: for tier 2 those of tier 1 are
// read. The first tier, 0, asks for -1. A condition of 0 gets no line.
std::string TechTreeUtility::GetTierUnlockRequirementsStr(int i_Tier) {
    const int before = i_Tier - 1;
    const auto needs = GamePlayFab::Get<PTD_AircraftTiers>()->GetAircraftTierById(before);
    if (!needs) return "";
    const std::string tier = AircraftTierUtility::GetTierRomanNumber(before);
    std::vector<std::string> lines;
    // What is reached is capped at what is needed: with 7 owned and 5 needed the text gets 5 and
    // 5.
    if (const int aircrafts = AircraftTierUtility::GetTierCompletionAircrafts(before); aircrafts > 0)
        lines.push_back(
            QLocalization::Format("tech_tier_unlock_condition_planes", aircrafts, tier,
                                  std::min(aircrafts, AircraftTierUtility::GetNumOwnedAircraftsByTier(before))));
    if (const int upgrades = AircraftTierUtility::GetTierCompletionUpgrades(before); upgrades > 0) {
        int total = 0, done = 0;
        AircraftTierUtility::GetUpgradesByTier(before, total, done);
        lines.push_back(
            QLocalization::Format("tech_tier_unlock_condition_upgrades", upgrades, tier, std::min(done, upgrades)));
    }
    // The cap comes before the rounding, so that a goal that is reached shows the same number
    // twice. Here the reached number goes first and the needed one second, unlike in the lines
    // above.
    if (const double needed = needs->powerScoreCompletion; PowerScoreUtility::IsEnabled() && needed > 0)
        lines.push_back(QLocalization::Format("tech_tier_unlock_condition_power_score",
                                              std::lround(std::min(PowerScoreUtility::GetTotalPowerScore(), needed)),
                                              std::lround(needed)));
    return Join(lines, "\n");
}
std::vector<std::string> TechTreeUtility::GetTagList() {
    std::vector<std::string> tags;
    // The linear search keeps the tags in the order of their first appearance.
    for (const auto& aircraft : *GamePlayFab::Get<PTD_AircraftsMatch>())
        if (std::find(tags.begin(), tags.end(), aircraft->tag) == tags.end()) tags.push_back(aircraft->tag);
    return tags;
}

FeatureState TechTreeUtility::ComputeTechTreeState() {
    const TechTreeConfig& config = *GamePlayFab::Get<PTD_TechTreeConfig>();
    return {FeaturesFlagsUtility::Check(config.iconAccessibility), FeaturesFlagsUtility::Check(config.iconVisibility)};
}
std::string TechTreeUtility::BuildUnlockConditionText(const FeatureConditionsCheck& i_AccessibilityCheck) {
    return FeaturesFlagsUtility::BuildConditionText(i_AccessibilityCheck, QLocalization::Get("feature_name_tech_tree"));
}

} // namespace game
