/*
 * Picks the one thing that a beginner is pointed to next. GetCurrent keeps the result and has
 * Choose work it out again when the data version has changed. Choose goes through
 * c_BeginnersSteps, whose rows join an id with a test whether the step is done and another whether
 * it is possible now; the latter may also fill in the aircraft and the item. Priorities and linked
 * achievements come from the title data under the same ids.
 */
#include "game/meta/hangar/suggestions.h"

#include "framework/backend/data_version.h"
#include "framework/backend/function_queue.h"
#include "game/economy/features.h"
#include "game/economy/hangar/item_lines.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/hangar/workshop.h"
#include "game/economy/store/price_utility.h"
#include "game/meta/events/achievement_rules.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/player/statistics.h"
#include "game/titledata/events/suggestions.h"
#include "game/titledata/hangar/hangar.h"
#include "game/userdata/hangar/aircraft.h"

#include <algorithm>

namespace game {

static data::Hangar& Hangar() {
    return ApplicationContext::userMain()->hangar();
}
// Everybody begins with so many places, and an aircraft in each.
static int PlacesOfBeginners() {
    // Counts the slots where neither vcs nor vcp is above zero. Three steps compare with this
    // number, so that what a player starts with is not taken for progress.
    int places = 0;
    for (const auto& slot : *GamePlayFab::Get<PTD_HangarSlots>()) places += slot->vcs <= 0 && slot->vcp <= 0;
    return places;
}
// Stops at the first line that passes the test. Lines without ids are left out, which HasBought
// relies on when it steps past the first id. The test is a plain function pointer, so the lambdas
// given to it cannot capture anything.
static bool AnyLine(bool (*i_Test)(const AircraftDepot&, const ItemLine&)) {
    for (data::Aircraft* aircraft : Hangar().GetOwnedAircrafts())
        for (const ItemLine& line : ItemLines::Of(aircraft->GetAircraftId()))
            if (!line.ids.empty() && i_Test(aircraft->depot(), line)) return true;
    return false;
}
static bool HasUpgraded() {
    return AnyLine([](const AircraftDepot& i_Depot, const ItemLine& i_Line) {
        // Level 1 does not count as an improvement; that begins with level 2.
        return std::any_of(i_Line.ids.begin(), i_Line.ids.end(), [&](const std::string& i_Id) {
            return ItemLines::OwnedLevel(i_Depot, i_Line.type, i_Id, i_Line.socketId) > 1;
        });
    });
}
static bool HasBought() { // each place of an aircraft begins with its first item
    return AnyLine([](const AircraftDepot& i_Depot, const ItemLine& i_Line) {
        // A line with a single id gives an empty range here and so does not count as a purchase.
        return std::any_of(i_Line.ids.begin() + 1, i_Line.ids.end(), [&](const std::string& i_Id) {
            return ItemLines::OwnedLevel(i_Depot, i_Line.type, i_Id, i_Line.socketId) > 0;
        });
    });
}
static bool CanBuySlot() {
    const std::optional<Price> price = Workshop::GetHangarSlotPrice(Hangar().slotCount());
    // The order matters: price is dereferenced only after the first test has shown that there is
    // one. An inactive aircraft is required too, so that there is something to put into the new
    // slot.
    return price && !Hangar().GetInactiveAircrafts().empty() && !Hangar().GetSlotIdByAircraft("") &&
           PriceUtility::CanPay(*price) &&
           FeaturesFlagsUtility::Check(GamePlayFab::Get<PTD_HangarConfig>()->nextSlotConfig.nextSlotAccessibility)
               .Check();
}

using Suggestion = TutorialSuggestions::Suggestion;
struct BeginnersStep {
    const char* id;
    bool (*isDone)();
    bool (*isPossible)(Suggestion& o_Suggestion);
};
// Without an aircraft there is no gun to point at, and o_Suggestion stays as it was.
static bool TakeGun(const data::Hangar::GunChoice& i_Gun, Suggestion& o_Suggestion) {
    if (!i_Gun.aircraft) return false;
    o_Suggestion.aircraftId = i_Gun.aircraft->GetAircraftId();
    o_Suggestion.socketId = i_Gun.socketId;
    o_Suggestion.itemId = i_Gun.gunId;
    return true;
}
static bool FindReserve(Suggestion& o_Suggestion) { // the one of the highest tier
    // Starts below 0 so that an aircraft of tier 0 counts too. Of equal tiers the first one stays:
    // 3, 5, 5 gives the second aircraft.
    int highest = -1;
    for (data::Aircraft* aircraft : Hangar().GetInactiveAircrafts()) {
        const int tier = AircraftTierUtility::GetAircraftTier(aircraft->GetAircraftId());
        if (tier <= highest) continue;
        highest = tier;
        o_Suggestion.aircraftId = aircraft->GetAircraftId();
    }
    // The suggestion may be filled in although this is false; Choose then drops it.
    return highest >= 0 && Hangar().GetSlotIdByAircraft("").has_value();
}
static bool Always(Suggestion&) {
    return true;
}
// The order of the rows matters twice in Choose: the first row with an achievement to take wins,
// and of equal priorities the earlier row stays. An id without an entry in PTD_TutorialSuggestions
// is skipped, so a new row needs one there as well.
static constexpr BeginnersStep c_BeginnersSteps[] = {
    {"obtain_cards", [] { return HasUpgraded() || Hangar().FindGunToUpgrade().aircraft; }, &Always},
    {"upgrade_item", &HasUpgraded, [](Suggestion& o) { return TakeGun(Hangar().FindGunToUpgrade(), o); }},
    {"unlock_aircraft", [] { return int(Hangar().GetOwnedAircrafts().size()) > PlacesOfBeginners(); }, &Always},
    {"buy_slot", [] { return Hangar().slotCount() > PlacesOfBeginners(); }, [](Suggestion&) { return CanBuySlot(); }},
    {"move_aircraft_to_hangar", [] { return int(Hangar().GetActiveAircrafts().size()) > PlacesOfBeginners(); },
     &FindReserve},
    {"buy_item", &HasBought, [](Suggestion& o) { return TakeGun(Hangar().FindGunToBuy(), o); }}};

// What an achievement brings is part of a step that leads to it.
struct StepOfAchievement {
    explicit StepOfAchievement(const PTD_TutorialSuggestion& i_Suggestion) {
        achievement = GamePlayFab::Get<PTD_Achievements>()->GetEntryById(i_Suggestion.refAchievementId);
        // Negative references become -1, which as size_t is the largest number, so the bounds test
        // fails and number stays 0.
        const auto index = size_t(std::max(i_Suggestion.refAchievementStep, -1));
        if (achievement && index < achievement->steps.size()) number = achievement->steps[index].step;
        own = GamePlayFab::Get<PUD_Achievements>()->GetById(i_Suggestion.refAchievementId);
    }
    // Without a linked step, or without a record of the achievement, there is nothing to wait for,
    // so it counts as taken.
    bool IsTaken() const { return number == 0 || !own || own->numClaimedStep >= number; }
    bool CanBeTaken() const {
        // Steps are claimed in turn: number 3 passes with 2 claimed, but not with 1. A number
        // above 0 also proves that achievement was found, which the last test needs to dereference
        // it.
        return number > 0 && own && own->numClaimedStep + 1 == number &&
               AchievementsUtility::AreAchievementsAccessible() &&
               AchievementsUtility::GetAchievementState(*achievement, *own) == AchievementState::Redeemable;
    }
    bool IsReachable() const { return number == 0 || AchievementsUtility::AreAchievementsAccessible(); }
    PTD_Achievements::Record achievement;
    std::shared_ptr<const PUD_Achievement> own;
    int32_t number = 0; // counted from 1; 0: there is none
};

static bool IsBeginner() {
    const int level = ApplicationContext::userMain()->statistics().Level();
    // Both ends belong to the range, and one matching session is enough.
    for (const auto& session : *GamePlayFab::Get<PTD_TutorialSuggestionsSessions>())
        if (session->minLevel <= level && level <= session->maxLevel) return true;
    return false;
}
static Suggestion Choose() {
    if (!IsBeginner()) return {};
    Suggestion best{.step = "battle"};
    const auto* statistics = ZoGamePlayFabManager::statisticsMain();
    // Without statistics the choice simply goes on to the steps below.
    if (statistics && statistics->TotPlayedBattles() == 0) return best; // who has never flown flies first
    // An achievement that can be taken comes before the priorities, so this loop has to finish
    // before steps are compared.
    for (const BeginnersStep& step : c_BeginnersSteps)
        if (const auto suggestion = GamePlayFab::Get<PTD_TutorialSuggestions>()->GetEntryById(step.id))
            if (StepOfAchievement(*suggestion).CanBeTaken())
                return {.step = "achievements", .achievementId = suggestion->refAchievementId};
    // Stays true if the steps with an entry are done and their achievements taken; the result is
    // then empty. A step that is open but not possible now clears it, so "battle" remains as the
    // suggestion.
    bool bAllDone = true;
    int32_t highest = INT32_MIN;
    for (const BeginnersStep& step : c_BeginnersSteps) {
        const auto suggestion = GamePlayFab::Get<PTD_TutorialSuggestions>()->GetEntryById(step.id);
        if (!suggestion) continue;
        const StepOfAchievement achievement(*suggestion);
        // A step that was done stays open until its linked achievement step is claimed as well.
        if (step.isDone() && achievement.IsTaken()) continue;
        bAllDone = false;
        Suggestion possible{.step = step.id};
        // isPossible comes last because it may search the hangar, and it need not run for a step
        // that cannot win. Priorities of 5, 8 and 8, if possible, give the second step, as an
        // equal one does not replace it.
        if (suggestion->priority <= highest || !achievement.IsReachable() || !step.isPossible(possible)) continue;
        highest = suggestion->priority;
        best = std::move(possible);
    }
    return bAllDone ? Suggestion() : best;
}
const Suggestion& TutorialSuggestions::GetCurrent() {
    static Suggestion s_Current;
    static uint64_t s_SeenVersion = 0;
    // Choose may walk through aircraft and their items, so it runs once for a version and not at
    // each call. The seen version starts at 0, so the empty suggestion stands while the current
    // one is 0 too. Callers get a reference to the static object, whose content may change with a
    // later call.
    if (std::exchange(s_SeenVersion, DataVersion::Now()) != DataVersion::Now()) s_Current = Choose();
    return s_Current;
}

} // namespace game
