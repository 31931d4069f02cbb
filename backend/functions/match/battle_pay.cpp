/*
 * Turns a finished battle into money, trophies, chests, figures and tasks, and into the record
 * that the game shows for it. PayBattle leads: its helpers work out their part, write it into the
 * one PUD_Redeem and, but for the money, book it themselves. The order matters, because several
 * steps read what a later one changes, such as the number of wins or the experience. The record is
 * stored last, when all parts of it are known.
 */
#include "backend/functions/match/battle_pay.h"

#include "backend/squadrons/contributions.h"
#include "backend/standings/seasons.h"
#include "backend/tasks/match_deeds.h"
#include "game/economy/features.h"
#include "game/economy/store/rewards.h"
#include "game/economy/store/shops.h"
#include "game/meta/match/active_modifiers.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/meta/match/safe_match.h"
#include "game/meta/store/chests.h"
#include "game/meta/store/trade_shop.h"
#include "game/titledata/match/game_mode_rewards.h"
#include "game/titledata/match/game_modes.h"
#include "game/titledata/store/bonuses.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/store/chests.h"

#include <cmath>

namespace backend {

using namespace game;

namespace {

// The mode names a reward table, and the level of the player picks the row in it. Null means that
// the mode is unknown or has no table, and then the match brings no money.
std::shared_ptr<const PTD_GameModeRewardConfig> RewardRow(const std::string& i_Mode, Call& call) {
    auto mode = call.state.Title<PTD_GameModes>().GetEntryById(i_Mode);
    if (!mode || mode->rewardTableName.empty()) return nullptr;
    return call.content.Get<PTD_GameModeRewardConfigs>(mode->rewardTableName)
        .GetRewardConfigByLevel(FeaturesFlagsUtility::ComputeUserState(call.state).level);
}

float PromotedSilver(const FlownMatch& i_Flown, Call& call) {
    // The end of the match counts and not the present time, so a match of the promoted weekend
    // keeps its bonus when it is paid later.
    const DateTime ended = DateTime::Epoch() + TimeSpan::FromSeconds(double(i_Flown.ended));
    const auto featured = GameModesUtility::GetActiveFeaturedGameMode(call.state, ended);
    if (!featured || featured->gameModeId != i_Flown.gameModeId) return 0;
    return BonusesUtility::GetPart(call.state.Title<PTD_Bonuses>().GetEntryById(featured->bonusId).get(), "Silver");
}

// Only fills in the record; PayBattle books silver and gold, and CountFigures the experience.
void PayMoney(const FlownMatch& i_Flown, PUD_Redeem& o_Redeem, Call& call) {
    auto row = RewardRow(i_Flown.gameModeId, call);
    if (!row) return;
    const float fromKills = float(i_Flown.counts.destroyedAircrafts) * row->bonusKill +
                            float(i_Flown.counts.destroyedUnits) * row->bonusTarget;
    // Places begin at 0: the first gets all of vcsMax, place 3 gets 0.76 of it, and from place 7
    // on it stays at half.
    const float fromPlace = float(row->vcsMax) * std::max(1 - 0.08f * float(i_Flown.place), 0.5f);
    // A row with a price for kills or targets pays for those, up to vcsMax; any other row pays for
    // the place.
    const bool bCounted = row->bonusKill > 0 || row->bonusTarget > 0;
    float silver = std::min(bCounted ? fromKills : fromPlace, float(row->vcsMax));
    // Each lost aircraft multiplies again: with 0.9, two losses leave 0.81 and none leaves the
    // silver as it is.
    silver *= std::pow(row->deathMalusMultiplier, float(i_Flown.lostAircrafts));
    if (!i_Flown.bWon) silver *= row->defeatMultiplier;

    const auto more = ActiveModifiersUtility::ComputeTotal(TargetProperty::VCS, call.state, call.now);
    // Rounded here because both silver and experience go on from this number. The promoted mode
    // and the multiplier below raise silver only.
    silver = std::round(silver * (1 + more.value));
    const int32_t times =
        std::max(call.state.Title<PTD_ChestsConfig>().battleVcsMultiplier, 1); // a host may leave it out
    o_Redeem.vcs = int32_t(std::lround(silver * (1 + PromotedSilver(i_Flown, call)) * float(times)));
    if (row->bGrows) o_Redeem.vcs = Shops::GrownPay(o_Redeem.vcs, call.state); // which experience does not
    o_Redeem.exp = int32_t(std::lround(silver * row->expPerCurrencyMultiplier));
    o_Redeem.vcsModifiedByVip = o_Redeem.expModifiedByVip = more.bFromVip;
    const auto& gold = row->victoryPremiumCurrencyRewards;
    // The list goes by place, and a winner whose place is beyond its end gets no gold.
    if (i_Flown.bWon && size_t(i_Flown.place) < gold.size()) o_Redeem.vcp = gold[size_t(i_Flown.place)];
}

void CountTrophies(const FlownMatch& i_Flown, PUD_Redeem& o_Redeem, Call& call) {
    constexpr int32_t c_Won = 10, c_Lost = -4;
    const auto& trophies = call.state.Get<PUD_Trophies>();
    const int32_t delta = i_Flown.bWon ? c_Won : c_Lost;
    // Nobody falls below zero: with 3 trophies a defeat costs 3 and not 4.
    o_Redeem.trophiesDelta.trophiesDelta = std::max(delta, -trophies.trophies); // what is shown is what is booked
    for (const AircraftResults& flown : i_Flown.aircrafts) {
        auto* held = trophies.GetAircraftTrophiesByAircraftId(flown.aircraftId);
        // An aircraft without a record counts as having none, so it loses nothing in a defeat and
        // gains 10 by a win.
        o_Redeem.trophiesDelta.aircrafts.push_back({flown.aircraftId, std::max(delta, held ? -held->value : 0)});
    }
    call.state.Get<PUD_Trophies>().Change([&](Trophies& o_Trophies) { o_Trophies.Apply(o_Redeem.trophiesDelta); });
}

// The tutorial's chests come once, then the others over and over. A full row of slots still moves on.
void WinChest(PUD_Redeem& o_Redeem, Call& call) {
    if (!ChestsUtility::AreChestsAccessible(call.state)) return;
    const ChestsConfig& config = call.state.Title<PTD_ChestsConfig>();
    const int slots = ChestsUtility::CountSlots(call.state);
    call.state.Get<PUD_Chests>().Change([&](Chests& o_Chests) {
        const bool bTutorial = config.bIsTutorialCycleEnabled && !o_Chests.bTutorialCycleCompleted;
        const std::string& cycle = bTutorial ? config.tutorialCycleId : config.defaultCycleId;
        const Json& order = call.content.chestCycles()[cycle];
        if (order.size() == 0) return;
        // After the last chest it begins again at 0, and so does a player who comes to another
        // cycle, for instance from the tutorial's to the default one.
        const int next = o_Chests.lastCycleId == cycle ? (o_Chests.lastCycleIndex + 1) % int(order.size()) : 0;
        // Saved before the chest is looked up and a slot is sought, so neither a wrong id nor a
        // full row holds the player at the same chest for good.
        o_Chests.lastCycleId = cycle;
        o_Chests.lastCycleIndex = next;
        if (bTutorial && next + 1 == int(order.size())) o_Chests.bTutorialCycleCompleted = true;
        if (!call.state.Title<PTD_Chests>().GetChestById(order[next].AsText())) return; // a host has mistyped it
        o_Redeem.chestReward.chestId = order[next].AsText();
        for (int slot = 1; slot <= slots; ++slot) // a host may have given more since
            if (!o_Chests.GetSlotById(slot)) o_Chests.slots.push_back({slot});
        // Slots above the present number may still be in the list, but nothing new is put into
        // them.
        auto free = std::find_if(o_Chests.slots.begin(), o_Chests.slots.end(), [slots](const PUD_ChestsSlot& i_Slot) {
            return i_Slot.chestId.empty() && i_Slot.slot <= slots;
        });
        // The id of the chest stays in the record even then, so the game can show what was lost.
        o_Redeem.chestReward.bDiscarded = free == o_Chests.slots.end();
        if (o_Redeem.chestReward.bDiscarded) return;
        free->chestId = o_Redeem.chestReward.chestId;
        // The tier of this moment is kept with the chest, whatever tier the player reaches before
        // opening it.
        free->playerTierWhenReceived = call.state.Get<PUD_UnlockedTiers>().highestUnlockedTier;
    });
}

void CountFigures(const FlownMatch& i_Flown, const PUD_Redeem& i_Redeem, Call& call) {
    PlayerState& p = call.state;
    const CombatCounts& counts = i_Flown.counts;
    auto add = [&](const char* i_Name, int32_t i_Amount) { p.SetStatistic(i_Name, p.Statistic(i_Name) + i_Amount); };
    auto best = [&](const char* i_Name, int32_t i_Value) {
        if (i_Value > p.Statistic(i_Name)) p.SetStatistic(i_Name, i_Value);
    };
    add("Exp", i_Redeem.exp);
    add("TotPlayedBattles", 1);
    add("TotalWonMatches", i_Flown.bWon);
    // It has to be set before MaxVictory, which reads it back: otherwise the longest streak would
    // lag one win behind. A defeat sets it to 0.
    p.SetStatistic("CurrentVictory", i_Flown.bWon ? p.Statistic("CurrentVictory") + 1 : 0);
    best("MaxVictory", p.Statistic("CurrentVictory"));
    best("MaxKill", counts.destroyedAircrafts);
    best("MaxDamage", int32_t(counts.damageDealt));

    for (const AircraftResults& flown : i_Flown.aircrafts) {
        p.Get<PUD_AircraftsStatistics>().Change(flown.aircraftId, [&](PUD_AircraftStatistics& o_Aircraft) {
            o_Aircraft.kills += flown.counts.destroyedAircrafts;
            ++o_Aircraft.matches;
            o_Aircraft.wonMatches += i_Flown.bWon;
            o_Aircraft.playedSeconds += int64_t(flown.flightTime);
            o_Aircraft.SetCurrentWinStreak(i_Flown.bWon ? o_Aircraft.currentWinStreak + 1 : 0);
        });
    }
}

} // namespace

// The record is made and stored even for a match that doesn't count; it then has its times and its
// id, but no pay, and nothing else of the player changes.
PUD_Redeem PayBattle(const Battle& i_Battle, std::vector<PUD_FightStatsItem>& o_Fights, Call& call) {
    PUD_Redeem redeem;
    redeem.GUID = i_Battle.id;
    redeem.matchStartTS = int32_t(i_Battle.startTime);
    redeem.matchEndTS = int32_t(i_Battle.endTime);
    redeem.redeemTS = int32_t(call.now.unixSeconds());
    redeem.bIsOnline = i_Battle.bByServer;
    // What somebody reports of himself takes no place from others: no table, chest or war counts it.
    const bool bForTables = i_Battle.bByServer || !call.matchmaking;
    if (const FlownMatch& flown = i_Battle.flown; flown.bCounts) {
        redeem.bIsWin = flown.bWon;
        PayMoney(flown, redeem, call);
        call.state.ChangeBalance(Currency::Silver, redeem.vcs);
        call.state.ChangeBalance(Currency::Gold, redeem.vcp);
        if (bForTables) {
            // The season gets the record after the trophies are in it, so these two lines can't
            // change places.
            CountTrophies(flown, redeem, call);
            Seasons::CountMatch(redeem, DateTime::Epoch() + TimeSpan::FromSeconds(flown.ended), call);
        }
        // Asked before CountFigures adds this match, or a first win would already be counted.
        const bool bHasNeverWon = call.state.Statistic("TotalWonMatches") == 0; // he isn't left without chests for it
        if (flown.bWon || bHasNeverWon) WinChest(redeem, call);
        // The shop counts places from 1, the match from 0.
        if (const auto coins = TradeShopUtility::PayBattle(flown.gameModeId, flown.bWon, flown.place + 1, call.state,
                                                           DateTime::Epoch() + TimeSpan::FromSeconds(flown.ended))) {
            RewardUtility::GrantRewardToUser(*coins, call.state);
            redeem.battleRewards.push_back(*coins);
        }
        // Also asked before the experience is added: the match that reaches the last level still
        // shows what it brought.
        const bool bLevelsAhead = call.state.Title<PTD_Levels>().GetNextLevel(call.state.Statistic("Exp")) != nullptr;
        CountFigures(flown, redeem, call);
        // It is counted all the same, should there be more levels one day; but nobody is told of what he has no use for.
        if (!bLevelsAhead) {
            redeem.exp = 0;
            redeem.expModifiedByVip = false;
        }
        Deeds deeds = DeedsOfMatch(flown, call.state);
        deeds.bForTables = bForTables;
        const auto chest = call.content.calendar().At("chest", deeds.when);
        // The match's share in the squadron's chest is the difference between the player's points
        // before and after the tasks are counted. With 40 before and 55 after it is 15; without a
        // chest at that time the field is left alone.
        const int32_t given = chest ? Contributions::Own(*chest, call) : 0;
        Tasks::Count(deeds, call);
        if (chest) redeem.squadronChestPointDelta = Contributions::Own(*chest, call) - given;
        o_Fights.push_back(
            {flown.counts.damageDealt, flown.counts.destroyedAircrafts, flown.counts.destroyedUnits, flown.bWon});
        call.state.Get<PUD_MatchesSummary>().Change([&](MatchesSummary& o_Summary) { o_Summary.Log(flown.bWon); });
        SafeMatchUtility::Update(call.state); // which defeats bring, but not matches that were no matches
    }
    // Appended at the end of the list, which is where the bonus for a film looks for the newest
    // match.
    call.player.Append(PUD_Redeems::c_Key, engine::ToJson(redeem), PUD_Redeems::c_Kept);
    return redeem;
}

} // namespace backend
