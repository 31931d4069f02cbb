/*
 * Runs the trade shop event on a player's stored record: battles earn its coins up to a limit,
 * coins buy chests, and bought chests add up to super chests. GetCurrent joins the running event
 * with a copy of that record; BuyChest, OpenSuperChest and PayBattle change the copy and must
 * write it back through Keep. They return the rewards and leave the granting to the caller. Close
 * pays out the super chests still unopened and removes the record.
 */
#include "game/meta/store/trade_shop.h"

#include "game/economy/features.h"
#include "game/economy/store/price_utility.h"
#include "game/economy/store/reward_worth.h"
#include "game/economy/store/rewards.h"
#include "game/titledata/events/events.h"
#include "game/titledata/old_rows.h"

#include <algorithm>

namespace game {

// Whole super chests only: a progress of 25 at a price of 10 gives 2, and 5 stay over.
// HasSuperChest is asked first, so the division is not reached without one.
int TradeShop::SuperChestsToOpen() const {
    return HasSuperChest() ? mine.superChestProgress / event->superChest.priceAmount : 0;
}
std::optional<TradeShop::Limit> TradeShop::GetLimit(DateTime i_Now) const {
    const auto& [limit, interval] = event->battleLimits;
    if (limit < 1 || event->customCurrencyId.empty()) return {};
    // Until the stored reset date the stored count holds. After it a new window begins with
    // nothing got; that is only worked out here, and PayBattle stores it.
    if (i_Now < mine.battleRewardsResetDate) return Limit{mine.battleRewards, limit, mine.battleRewardsResetDate};
    // Without an interval there is one window for the whole event.
    if (interval < 1) return Limit{0, limit, end};
    // Windows are counted from the start of the event, not from the last battle. With an interval
    // of 86400 and 100000 seconds gone, one window has passed and the reset is at start + 172800.
    // A time before the start counts as the first window, and no reset lies after the end.
    const int64_t passed = std::max<int64_t>(i_Now.unixSeconds() - start.unixSeconds(), 0) / interval;
    return Limit{0, limit, std::min(start.AddSeconds(double((passed + 1) * interval)), end)};
}

std::optional<TradeShop> TradeShopUtility::GetCurrent(PlayerState& p, DateTime i_Now) {
    if (!FeaturesFlagsUtility::IsEnabled(Feature::TradeShop, p)) return {};
    for (const auto& dates : p.Title<PTD_Events>()) {
        if (dates->type != GameEventType::TradeShop || i_Now < dates->active.start || dates->active.end < i_Now)
            continue;
        const auto event = p.Title<PTD_TradeShopEvents>().GetEntryById(dates->id);
        if (!event) continue;
        const auto mine = p.Get<PUD_TradeShops>().GetById(event->id);
        // A player who has no record yet gets an empty one. The id is set right after, because
        // Keep stores the record under it.
        TradeShop shop{event, dates->active.start, dates->active.end, mine ? *mine : PUD_TradeShop()};
        shop.mine.id = event->id;
        return shop;
    }
    return {};
}

PTD_TradeShopRewards::Record TradeShopUtility::GetContents(const PTD_TradeShopEvent::Chest& i_Chest, PlayerState& p) {
    return p.Title<PTD_TradeShopRewards>().GetEntryById(i_Chest.rewardsId);
}
// 0 means that the very next opening brings the special reward. With rewardAfter at 3 and 0, 1, 2,
// 3, 4 chests opened it gives 3, 2, 1, 0, 3. At 0 or less, every opening brings it.
int TradeShopUtility::OpeningsToSpecial(const PTD_TradeShopRewardsEntry& i_Contents, int i_Opened) {
    const int after = std::max(i_Contents.specialReward.rewardAfter, 0);
    return after - i_Opened % (after + 1);
}
Reward TradeShopUtility::SpecialOf(const PTD_TradeShopRewardsEntry& i_Contents, PlayerState& p) {
    const Reward& special = i_Contents.specialReward.reward;
    // A special reward that cannot be granted counts as owned and is replaced by two wheel
    // tickets. With no special reward set there is nothing to replace.
    const bool bOwned = special.type != Reward::Type::None && !RewardUtility::IsGrantable(special, p);
    return bOwned ? Reward("wheelticket", Reward::Type::Currency, 2) : special;
}
std::vector<Reward> TradeShopUtility::RewardsOf(const PTD_TradeShopRewardsEntry& i_Contents, bool i_bSpecial,
                                                PlayerState& p) {
    std::vector<Reward> rewards;
    auto add = [&](const Reward& i_Reward) {
        for (const Reward& reward : RewardWorth::ForPlayer(i_Reward, p)) rewards.push_back(reward);
    };
    for (const auto& line : i_Contents.rewards) add(line.reward);
    if (const Reward special = SpecialOf(i_Contents, p); i_bSpecial && special.type != Reward::Type::None) add(special);
    return rewards;
}

// Buying needs the very shop that runs now: an id of another event throws just like no shop at
// all.
static TradeShop OpenShop(const std::string& i_EventId, PlayerState& p, DateTime i_Now) {
    auto shop = TradeShopUtility::GetCurrent(p, i_Now);
    if (!shop || shop->event->id != i_EventId) throw RuleBroken("This shop is closed", BrokenRules::NotInDateRange);
    return *shop;
}
// The shop holds a copy of the record, so whatever changes in it is lost without this call.
static void Keep(const PUD_TradeShop& i_Mine, PlayerState& p) {
    p.Get<PUD_TradeShops>().Change(i_Mine.id, [&](PUD_TradeShop& o_Shop) { o_Shop = i_Mine; });
}
std::vector<Reward> TradeShopUtility::BuyChest(const std::string& i_EventId, const std::string& i_ChestId,
                                               PlayerState& p, DateTime i_Now) {
    TradeShop shop = OpenShop(i_EventId, p, i_Now);
    const auto* chest = shop.event->GetChestById(i_ChestId);
    const auto contents = chest ? GetContents(*chest, p) : nullptr;
    // Everything that could refuse the chest is asked before the payment, so no coins go for a
    // chest that cannot be opened.
    Expect(contents && chest->priceAmount > 0, "This chest is not on sale");
    PriceUtility::Pay({Currency::OfItsOwn(shop.event->customCurrencyId), chest->priceAmount}, p);

    const int opened = shop.mine.GetOpened(i_ChestId);
    // The first opening adds the chest's state, and the loop below then sets it to 1.
    if (opened == 0) shop.mine.chestStates.push_back({i_ChestId, 0});
    for (auto& state : shop.mine.chestStates)
        if (state.id == i_ChestId) state.historyCount = opened + 1;
    ++shop.mine.superChestProgress;
    Keep(shop.mine, p);
    // Asks with the count from before this purchase: with rewardAfter at 3, three chests come
    // without the special reward and the fourth has it.
    return RewardsOf(*contents, OpeningsToSpecial(*contents, opened) == 0, p);
}
std::vector<Reward> TradeShopUtility::OpenSuperChest(const std::string& i_EventId, PlayerState& p, DateTime i_Now) {
    TradeShop shop = OpenShop(i_EventId, p, i_Now);
    Expect(shop.SuperChestsToOpen() > 0, "The super chest is still locked");
    const auto contents = GetContents(shop.event->superChest, p);
    Expect(contents != nullptr, "There is nothing in the super chest");
    // Takes one price off and keeps the rest: 25 at a price of 10 leaves 15, enough for one more.
    // The special reward is in every super chest.
    shop.mine.superChestProgress -= shop.event->superChest.priceAmount;
    Keep(shop.mine, p);
    return RewardsOf(*contents, true, p);
}

// Asks for no dates, so it also works once the shop is over. With the record removed, a second
// call finds nothing and pays nothing.
std::vector<Reward> TradeShopUtility::Close(const std::string& i_EventId, PlayerState& p) {
    std::vector<Reward> rewards;
    const auto mine = p.Get<PUD_TradeShops>().GetById(i_EventId);
    const auto event = mine ? FindRowOrAlike(p.Title<PTD_TradeShopEvents>(), i_EventId) : nullptr;
    if (!event) return rewards;
    const TradeShop shop{.event = event, .mine = *mine};
    const auto contents = GetContents(event->superChest, p);
    for (int chest = 0; contents && chest < shop.SuperChestsToOpen(); ++chest)
        for (const Reward& reward : RewardsOf(*contents, true, p)) rewards.push_back(reward);
    PUD_TradeShops kept;
    for (const auto& other : p.Get<PUD_TradeShops>())
        if (other->id != i_EventId) kept.Add(*other);
    p.Get<PUD_TradeShops>().CopyFrom(kept);
    return rewards;
}

std::optional<Reward> TradeShopUtility::PayBattle(const std::string& i_Mode, bool i_bWon, int i_Placement,
                                                  PlayerState& p, DateTime i_Ended) {
    auto shop = GetCurrent(p, i_Ended);
    const auto table = shop ? p.Title<PTD_TradeShopBattleRewards>().GetEntryById(shop->event->battleRewards) : nullptr;
    if (!table) return {};
    int32_t amount = table->GetAmount(i_Mode, i_bWon, i_Placement);
    if (const auto limit = shop->GetLimit(i_Ended)) {
        // With 90 of 100 got, a battle worth 30 pays 10 and the stored count becomes 100. If more
        // was got than the limit now allows, the difference is negative; max keeps it from
        // lowering the count.
        amount = std::min(amount, limit->limit - limit->got);
        shop->mine.battleRewards = limit->got + std::max(amount, 0);
        shop->mine.battleRewardsResetDate = limit->reset;
    }
    // Leaves before Keep, so a battle that pays nothing changes nothing in the record.
    if (amount < 1) return {};
    Keep(shop->mine, p);
    Reward coins(shop->event->customCurrencyId, Reward::Type::Currency, amount);
    coins.source.type = Reward::SourceType::TradeShopBattleReward;
    return coins;
}

} // namespace game
