/*
 * Turns rewards that leave something open into definite ones and books them. Draw unfolds a chest
 * and settles each part by its kind: cards, blueprints and tokens go through a weighted draw among
 * candidates that still have a use for them, while a pass, VIP days, a paint or an avatar may be
 * swapped for gold or silver. GrantAll books the results of one reward before it draws the next,
 * so later draws reckon with what earlier ones gave. GrantAndTell does the same and hands the list
 * to UntoldRewards.
 */
#include "backend/rewards/draw.h"

#include "backend/rewards/untold_rewards.h"
#include "backend/tasks/tasks.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "game/economy/features.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/paints.h"
#include "game/economy/hangar/skill_tokens.h"
#include "game/economy/hangar/skill_trees.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/reward_worth.h"
#include "game/economy/store/rewards.h"
#include "game/economy/store/shops.h"
#include "game/economy/store/surplus.h"
#include "game/meta/events/battle_pass.h"
#include "game/meta/store/vip.h"
#include "game/titledata/store/goods.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/hangar/slots.h"

#include <cmath>

namespace backend {

using namespace game;

// Range leaves out its upper end, hence the + 1. An empty or reversed range gives i_Least without
// a draw.
int Between(int i_Least, int i_Most) {
    return i_Most <= i_Least ? i_Least : Random::Shared().Range(i_Least, i_Most + 1);
}

// One possible taker in a draw. The id is an aircraft's, or a tier written as text when tokens are
// shared out. The useful amount may fall below zero, since it is a plain difference; Pick passes
// over such entries.
struct Candidate {
    std::string id;
    double weight = 1;
    int useful = 0; // more than that would be wasted
};
// A random part of the total weight is used up candidate by candidate, and whoever brings it to
// zero wins. With weights 3 and 1 and a random value of 0.8, 3.2 - 3 leaves 0.2, so the second is
// taken. The pointer leads into the caller's vector, and is null when nobody has a use for more.
static Candidate* Pick(std::vector<Candidate>& i_Candidates) {
    double all = 0;
    for (const Candidate& candidate : i_Candidates) all += candidate.useful > 0 ? candidate.weight : 0;
    double drawn = Random::Shared().Value() * all;
    Candidate* last = nullptr;
    for (Candidate& candidate : i_Candidates) {
        if (candidate.useful <= 0) continue;
        last = &candidate;
        drawn -= candidate.weight;
        if (drawn <= 0) break;
    }
    // Rounding may leave a trace of drawn after the last weight; the last usable candidate then
    // wins instead of nobody.
    return last;
}
// In a few heaps, since a chest that feeds every aircraft a little helps none. Returns what found no taker.
static int Share(int i_Amount, std::vector<Candidate> i_Candidates, Reward::Type i_Type,
                 std::vector<Reward>& o_Rewards) {
    // Fixed from the full amount: 10 is shared as 5 and 5, 4 as 3 and 1. A taker with less room
    // than a heap gets only what he can use, so there may be more than two heaps.
    const int heap = std::max((i_Amount + 1) / 2, 3);
    while (i_Amount > 0) {
        Candidate* taker = Pick(i_Candidates);
        if (!taker) break;
        const int amount = std::min({heap, i_Amount, taker->useful});
        // Lowered in this function's own copy, so that a second heap for the same taker can't
        // exceed his need. It also ends the loop: once all are at zero, Pick returns null.
        taker->useful -= amount;
        i_Amount -= amount;
        o_Rewards.emplace_back(taker->id, i_Type, amount);
    }
    return i_Amount;
}

static std::vector<Candidate> ForCards(PlayerState& p) {
    std::vector<Candidate> candidates;
    for (const auto& owned : p.Get<PUD_OwnedAircraftsInfo>()) {
        // The need that remains less the cards already in hand. At zero or below the aircraft
        // stays in the list but can't be drawn.
        const int useful = AircraftCurrencyUtility::GetAircraftRemainingCards(owned->id, p) -
                           AircraftCurrencyUtility::GetAircraftCards(owned->id, p);
        bool bInSlot = false;
        for (const auto& slot : p.Get<PUD_Hangar>()) bInSlot = bInSlot || slot->aircraft == owned->id;
        candidates.push_back({owned->id, bInSlot ? 3.0 : 1.0, useful}); // what one flies grows sooner
    }
    return candidates;
}
static std::vector<Candidate> ForBlueprints(PlayerState& p) {
    std::vector<Candidate> candidates;
    for (const auto& aircraft : p.Title<PTD_AircraftsPurchase>()) {
        if (!AircraftCurrencyUtility::CanUseBlueprints(aircraft->id, p)) continue;
        const int held = AircraftCurrencyUtility::GetAircraftBlueprints(aircraft->id, p);
        // At least 1, because the weight below divides by it.
        const int cost = std::max(aircraft->blueprintCost, 1);
        // With 30 of 40 held the weight is 1 + 8 * 0.75 = 7, against 1 for an aircraft without
        // any: seven times as likely, but not certain.
        candidates.push_back({aircraft->id, 1 + 8.0 * held / cost, cost - held}); // the nearly complete one first
    }
    return candidates;
}
// The drop's id already narrows the tiers here, so tokens don't go through MeantBy.
static std::vector<Candidate> ForTokens(const std::string& i_DropId, PlayerState& p) {
    std::vector<Candidate> candidates;
    for (int tier : SkillTokensUtility::GetTiersInNeed(i_DropId, p)) {
        const auto cost = SkillTreeUtility::GetCost(tier, p);
        // All tiers weigh the same. Of a total of 50 with 20 spent and 10 in hand, 20 more are
        // useful.
        candidates.push_back(
            {std::to_string(tier), 1, cost.total - cost.spent - SkillTokensUtility::GetAmount(tier, p)});
    }
    return candidates;
}
// A table from before there were drops of all kinds names its aircraft, each with its weight.
template <class Tables>
static void KeepNamed(const std::string& i_TableId, std::vector<Candidate>& io_Candidates, PlayerState& p) {
    const auto table = p.Title<Tables>().GetEntryById(i_TableId);
    // Without a table, or with an empty one, every candidate stays with the weight he had.
    if (!table || table->candidates.empty()) return;
    // Whoever isn't named is out. For the others the table's weight replaces the reckoned one, so
    // a hangar slot or blueprints in hand no longer count.
    std::erase_if(io_Candidates, [&](Candidate& io_One) {
        const auto named = std::find_if(table->candidates.begin(), table->candidates.end(),
                                        [&](const auto& i_Named) { return i_Named.aircraftId == io_One.id; });
        if (named == table->candidates.end()) return true;
        io_One.weight = named->weight;
        return false;
    });
}
// The reward's id names a drop, which may be for some of them only.
template <class OldTables>
static std::vector<Candidate> MeantBy(const std::string& i_DropId, std::vector<Candidate> i_Candidates,
                                      PlayerState& p) {
    const PTD_Drops& drops = p.Title<PTD_Drops>();
    const auto drop = drops.GetEntryByIndex(drops.FindEntryIndexById(i_DropId));
    // Only an id that is no drop is looked up in the old table. If it isn't there either, nothing
    // is narrowed.
    if (!drop) KeepNamed<OldTables>(i_DropId, i_Candidates, p);
    auto keep = [&](auto i_Test) {
        std::erase_if(i_Candidates, [&](const Candidate& i_Candidate) { return !i_Test(i_Candidate); });
    };
    if (drop && drop->mode == DropMode::AircraftPack) {
        const PTD_AircraftPacks& packs = p.Title<PTD_AircraftPacks>();
        const auto pack = packs.GetEntryByIndex(packs.FindEntryIndexById(drop->aircraftPackId));
        // A pack that can't be found keeps nobody, and then the whole amount ends up as surplus.
        keep([&](const Candidate& i_One) {
            return pack &&
                   std::find(pack->aircraftIds.begin(), pack->aircraftIds.end(), i_One.id) != pack->aircraftIds.end();
        });
    }
    // Only aircraft with a use for more set the highest tier. If one of tier 8 needs nothing and
    // one of tier 6 does, 6 is kept; otherwise all would go to the full one and become surplus.
    if (drop && drop->mode == DropMode::HighestTier) {
        int highest = 0;
        for (const Candidate& candidate : i_Candidates)
            if (candidate.useful > 0)
                highest = std::max(highest, AircraftTierUtility::GetAircraftTier(candidate.id, p));
        keep([&](const Candidate& i_One) { return AircraftTierUtility::GetAircraftTier(i_One.id, p) == highest; });
    }
    return i_Candidates;
}

// For an aircraft that lacks it; who has it on all of them, or this one already, gets gold.
static Reward PaintOrGold(const Reward& i_Paint, PlayerState& p) {
    constexpr int32_t c_Gold = 20;
    const auto [aircraft, skin] = SkinsUtility::Parse(i_Paint.id);
    // A paint for a named aircraft is kept or turned into gold. Only the id for any aircraft leads
    // to a draw.
    if (aircraft != SkinsUtility::c_AnyAircraft)
        return RewardUtility::IsGrantable(i_Paint, p) ? i_Paint : Surplus::Converted(Currency::Gold, c_Gold);
    const std::vector<std::string> lacking = SkinsUtility::GetLacking(skin, p);
    if (lacking.empty()) return Surplus::Converted(Currency::Gold, c_Gold);
    // Each aircraft that lacks the skin is equally likely. The new id names it before the dot, so
    // nothing is left open.
    return Reward(lacking[size_t(Between(0, int(lacking.size()) - 1))] + "." + skin, i_Paint.type, 1);
}

// Days that ran out before he may be a VIP would be lost.
static Reward VipOrItsPrice(const Reward& i_Vip, PlayerState& p) {
    const int32_t price = p.Title<PTD_VIPs>().GetEntryById(i_Vip.id)->vcpCost;
    // Without a price there is nothing to convert the days into, so they are given even this
    // early.
    if (VipUtility::AreVipsAccessible(p) || price < 1) return i_Vip;
    // Multiplied in 64 bits and then capped, because price times days may not fit into 32.
    return Surplus::Converted(Currency::Gold, int32_t(std::min<int64_t>(int64_t(price) * i_Vip.amount, INT32_MAX)));
}

static bool IsExtended(const Reward& i_Pass) {
    return i_Pass.type == Reward::Type::ExtendedPremiumBattlePass;
}
// Who has this pass already, or none that runs, gets what it costs.
static Reward PassOrItsPrice(const Reward& i_Pass, PlayerState& p) {
    if (BattlePassUtility::GetSegment(p) && BattlePassUtility::GetPremiumPrice(IsExtended(i_Pass), p) > 0)
        return i_Pass;
    const BattlePassConfig& config = p.Title<PTD_BattlePassConfig>();
    // Taken from the configuration, because the price asked above isn't above zero for one who has
    // the pass, and without a segment there is no running pass to ask about.
    return Surplus::Converted(Currency::Gold, IsExtended(i_Pass) ? config.extendedPremiumPrice : config.premiumPrice);
}

std::vector<Reward> Draw(const Reward& i_Reward, Call& call) {
    std::vector<Reward> drawn, unfolded = {Shops::Grown(i_Reward, call.state)};
    if (i_Reward.type == Reward::Type::None) return drawn;
    // A chest is unfolded from i_Reward itself, so what Grown made of it is replaced here.
    if (i_Reward.type == Reward::Type::Chest) unfolded = RewardWorth::ForPlayer(i_Reward, call.state);
    for (const Reward& reward : unfolded) {
        if (!RewardUtility::CanBeGiven(reward, call.state)) { // nobody is told that he got it
            Log::Warning("There is no reward {} '{}'", NameOf(reward.type), reward.id);
            continue;
        }
        // What Share can't place is converted by Surplus below, so that no part of the amount gets
        // lost.
        int left = 0;
        if (reward.type == Reward::Type::RandomAircraftCards) {
            left = Share(reward.amount, MeantBy<PTD_CardsDrops>(reward.id, ForCards(call.state), call.state),
                         Reward::Type::SpecificAircraftCard, drawn);
            if (left > 0) drawn.push_back(Surplus::ForCards(left, call.state));
        } else if (reward.type == Reward::Type::RandomAircraftBlueprints) {
            left = Share(reward.amount, MeantBy<PTD_BlueprintsDrops>(reward.id, ForBlueprints(call.state), call.state),
                         Reward::Type::SpecificAircraftBlueprint, drawn);
            if (left > 0) drawn.push_back(Surplus::ForBlueprints(left, call.state));
        } else if (reward.type == Reward::Type::SpecificAircraftBlueprint &&
                   !AircraftCurrencyUtility::CanUseBlueprints(reward.id, call.state)) {
            drawn.push_back(Surplus::ForBlueprints(reward.amount, call.state));
        } else if (reward.type == Reward::Type::Vip) {
            drawn.push_back(VipOrItsPrice(reward, call.state));
        } else if (reward.type == Reward::Type::RandomSkillTokens) {
            // Starts as the full amount: while skill trees are closed, tokens given outside a
            // chest are converted whole, whereas inside a chest they are left out.
            left = reward.amount;
            if (SkillTreeUtility::IsAccessible(call.state))
                left = Share(left, ForTokens(reward.id, call.state), Reward::Type::SpecificSkillToken, drawn);
            else if (i_Reward.type == Reward::Type::Chest)
                continue; // nobody could know yet what they are, and there is more in it
            if (left > 0) drawn.push_back(Surplus::ForSkillTokens(left, call.state));
        } else if (reward.type == Reward::Type::PremiumBattlePass || IsExtended(reward)) {
            drawn.push_back(PassOrItsPrice(reward, call.state));
        } else if (reward.type == Reward::Type::AircraftSkin) {
            drawn.push_back(PaintOrGold(reward, call.state));
        } else if (reward.type == Reward::Type::Avatar && !RewardUtility::IsGrantable(reward, call.state)) {
            constexpr int c_SilverForKnown = 300; // themes come round again
            drawn.push_back(Surplus::InSilver(1, c_SilverForKnown, call.state));
        } else {
            drawn.push_back(reward);
        }
    }
    // Several heaps for one aircraft, or equal parts of a chest, would otherwise be listed apart.
    RewardUtility::MergeRewards(drawn);
    return drawn;
}

// VIP days and passes have grants of their own, which need the time of the call; everything else
// goes through GrantRewardToUser.
static void Grant(const Reward& i_Reward, std::vector<Reward>& io_Granted, Call& call) {
    for (Reward& drawn : Draw(i_Reward, call)) {
        drawn.source = i_Reward.source; // what comes from one place is shown together
        if (drawn.type == Reward::Type::PremiumBattlePass || IsExtended(drawn))
            BattlePassUtility::GrantPremium(IsExtended(drawn), call.state, call.now, &Between);
        else if (drawn.type == Reward::Type::Vip)
            VipUtility::Grant(drawn.id, call.state, call.now, drawn.amount);
        else
            RewardUtility::GrantRewardToUser(drawn, call.state);
        // Moved only after booking, since the grants above still read it.
        io_Granted.push_back(std::move(drawn));
    }
}
// Several chests are opened one after the other: what the first has brought is known when the next is drawn.
static std::vector<Reward> GrantEach(Reward i_Reward, Call& call) {
    // Of 3 chests, two are opened in the loop and the last one below. Of 250, the loop opens 99
    // and the other 151 are drawn at once.
    constexpr int32_t c_OneByOne = 100; // what a host gives beyond that is opened together
    std::vector<Reward> granted;
    if (i_Reward.type == Reward::Type::Chest)
        for (int i = 1; i < c_OneByOne && i_Reward.amount > 1; ++i, --i_Reward.amount) {
            Reward one = i_Reward;
            one.amount = 1;
            Grant(one, granted, call);
        }
    // For anything but a chest this is the only grant.
    Grant(i_Reward, granted, call);
    RewardUtility::MergeRewards(granted);
    return granted;
}

Json GrantAll(const std::vector<Reward>& i_Rewards, Call& call) {
    Json granted = Json::Array();
    const PUD_OwnedAircraftsInfo& owned = call.state.Get<PUD_OwnedAircraftsInfo>();
    // Taken before anything is granted, since owned refers to the live state and grows with it.
    // The difference counts every aircraft gained, whichever reward brought it.
    const int before = owned.count();
    for (const Reward& reward : i_Rewards)
        for (const Reward& each : GrantEach(reward, call)) granted.Append(each.ToJson());
    // The last blueprint builds the aircraft.
    if (owned.count() > before) Tasks::Count({.word = "BuildAircraft", .amount = owned.count() - before}, call);
    return granted;
}

// The rewards are booked at once; only the news of them waits.
void GrantAndTell(const std::vector<Reward>& i_Rewards, Call& call) {
    UntoldRewards::Add(GrantAll(i_Rewards, call), call.player);
}

} // namespace backend
