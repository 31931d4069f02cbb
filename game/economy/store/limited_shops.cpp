/*
 * Decides which limited goods a player sees in the fame and salvage coins shops, and sells them.
 * Goods passes each entry of the title data through Offer, which checks visibility, use, season
 * and what was bought this week. Buy picks from that same list, so nothing can be bought that is
 * not shown. It takes the price, then notes the purchase in the history that the next Offer reads,
 * and returns the reward without granting it.
 */
#include "game/economy/store/limited_shops.h"

#include "game/common/game_time.h"
#include "game/economy/features.h"
#include "game/economy/hangar/tiers.h"
#include "game/economy/store/price_utility.h"
#include "game/economy/store/rewards.h"
#include "game/economy/store/shops.h"
#include "game/titledata/events/leagues.h"
#include "game/userdata/store/shop_histories.h"

namespace game {

DateTime LimitedShops::Now() {
    return GameTime::utcNowMain();
}
// Gives the next Monday at 6:00 that lies strictly after i_Now. Wednesday 10:00 shifts to
// Wednesday 4:00, which has 5 days left; midnight of that day plus 5 days and 6 hours is Monday
// 6:00. Monday 5:00 shifts to Sunday, so 1 day is left and the reset is an hour away. Monday 6:00
// itself gives the Monday after.
DateTime LimitedShops::NextWeek(DateTime i_Now) {
    constexpr int64_t c_Day = TimeSpan::c_PerSecond * 86400, c_SixHours = TimeSpan::c_PerSecond * 21600;
    const DateTime shifted = i_Now + TimeSpan{-c_SixHours}; // days of the game begin at 6:00
    const int daysLeft = 7 - (shifted.dayOfWeek() + 6) % 7;
    return DateTime(shifted.ticks() - shifted.ticks() % c_Day + daysLeft * c_Day + c_SixHours, DateTime::Kind::Utc);
}

// The seasons are numbered: "merlin_12". None: the good is not sold now.
static std::optional<DateTime> EndOfItsSeason(const LimitedShopEntry& i_Entry, PlayerState& p, DateTime i_Now) {
    const auto season = p.Title<PTD_LeaguesSeasons>().GetSeasonAt(i_Now);
    int32_t number = 0;
    // An id without '_' is read as a number from its start, since npos + 1 is 0.
    if (!season || !ReadNumber(season->id.substr(season->id.rfind('_') + 1), number)) return {};
    // With everySeasons 5 and seasonTurn 2, season 12 sells the good, as 12 % 5 is 2, and season
    // 13 does not. The caller must make sure that everySeasons is above 0, or this divides by
    // zero.
    if (number % i_Entry.everySeasons != i_Entry.seasonTurn) return {};
    return season->endDateTimeUtc;
}

static const ShopHistory& HistoryOf(LimitedShop i_Shop, PlayerState& p) {
    if (i_Shop == LimitedShop::Fame) return p.Get<PUD_FameShopHistory>();
    return p.Get<PUD_SalvageCoinsShopHistory>();
}
// Builds the good as this player sees it now, or nothing when he should not see it. The title data
// is checked here too: an entry with a cost below 1 or without a reward is passed over.
static std::optional<LimitedGood> Offer(LimitedShop i_Shop, std::shared_ptr<const LimitedShopEntry> i_Entry,
                                        PlayerState& p, DateTime i_Now) {
    if (!i_Entry->IsVisibleFor(AircraftTierUtility::GetHighestUnlockedTier(p), i_Now)) return {};
    if (i_Entry->cost < 1 || i_Entry->reward.type == Reward::Type::None ||
        !RewardUtility::IsGrantable(i_Entry->reward, p) || !Shops::IsOfUse(i_Entry->reward, p))
        return {};
    LimitedGood good{.entry = i_Entry};
    good.price = i_Shop == LimitedShop::Fame ? Price{Currency::Fame, i_Entry->cost}
                                             : Price{Currency::SalvageCoins, i_Entry->cost};
    if (i_Entry->dateRange) good.ends = i_Entry->dateRange->toDate;
    if (i_Entry->everySeasons > 0) {
        const auto end = EndOfItsSeason(*i_Entry, p, i_Now);
        if (!end) return {};
        // With both a date range and a season, the earlier end holds.
        good.ends = good.ends ? std::min(*good.ends, *end) : *end;
    }
    // A purchase counts only while its reset is still ahead and no later than the coming one;
    // otherwise bought stays 0, as in a new week.
    if (const auto* bought = HistoryOf(i_Shop, p).GetPurchaseEntryById(i_Entry->id);
        bought && bought->nextReset && i_Now < *bought->nextReset &&
        *bought->nextReset <= LimitedShops::NextWeek(i_Now)) { // a later week was bought in by a wrong clock
        good.bought = bought->current;
        if (good.IsSoldOut()) good.nextReset = bought->nextReset;
    }
    // Sold out until Monday but gone by Sunday: the player could never buy it again, so it is
    // hidden.
    if (good.nextReset && good.ends && *good.nextReset >= *good.ends) return {};
    return good;
}

// The first coins open their shop for good. Only here are they spent, so there is nothing to note before.
bool LimitedShops::IsOpen(LimitedShop i_Shop, PlayerState& p) {
    return i_Shop == LimitedShop::Fame || p.Balance(Currency::SalvageCoins) > 0 ||
           p.Get<PUD_SalvageCoinsShop>().bUnlocked ||
           !p.Get<PUD_SalvageCoinsShopHistory>().purchases.empty(); // bought before that was noted
}
std::vector<LimitedGood> LimitedShops::Goods(LimitedShop i_Shop, PlayerState& p, DateTime i_Now) {
    std::vector<LimitedGood> goods;
    auto add = [&](const auto& i_Entries) {
        for (const auto& entry : i_Entries)
            if (auto good = Offer(i_Shop, entry, p, i_Now)) goods.push_back(std::move(*good));
    };
    if (i_Shop == LimitedShop::Fame)
        add(p.Title<PTD_FameShop>());
    else
        add(p.Title<PTD_SalvageCoinsShop>());
    return goods;
}

// Notes one more purchase. Records whose week is over are dropped first, so the history holds
// little more than the current week. The new count comes from the good and not from the old
// record, because Offer has already decided whether that record still applies: bought 2 becomes
// current 3, and with a limit of 3 the next Offer is sold out.
static void Count(ShopHistory& o_History, const LimitedGood& i_Good, DateTime i_Now) {
    auto& purchases = o_History.purchases;
    std::erase_if(purchases, [&](const auto& i_Old) { return !i_Old.nextReset || *i_Old.nextReset <= i_Now; });
    auto found = std::find_if(purchases.begin(), purchases.end(),
                              [&](const auto& i_Purchase) { return i_Purchase.id == i_Good.entry->id; });
    if (found == purchases.end()) found = purchases.insert(purchases.end(), {.id = i_Good.entry->id});
    found->current = i_Good.bought + 1;
    found->last = i_Now;
    found->nextReset = LimitedShops::NextWeek(i_Now);
}
std::vector<Reward> LimitedShops::Buy(LimitedShop i_Shop, const std::string& i_EntryId, PlayerState& p,
                                      DateTime i_Now) {
    const bool bFame = i_Shop == LimitedShop::Fame;
    Expect(FeaturesFlagsUtility::IsEnabled(bFame ? Feature::FameShop : Feature::Salvage, p), "The shop is closed");
    const std::vector<LimitedGood> goods = Goods(i_Shop, p, i_Now);
    const auto good = std::find_if(goods.begin(), goods.end(),
                                   [&](const LimitedGood& i_Good) { return i_Good.entry->id == i_EntryId; });
    // An unknown id and a good hidden from this player end alike, as both are missing from the
    // list.
    if (good == goods.end()) throw RuleBroken(i_EntryId + " is not on sale", BrokenRules::NotInDateRange);
    if (good->IsSoldOut()) throw RuleBroken(i_EntryId + " is sold out", BrokenRules::LimitExceeded);
    // Paying comes before the notes below: when it throws, neither the shop's flag nor the history
    // has been touched.
    PriceUtility::Pay(good->price, p);
    // The price may take the last coins, and then IsOpen can no longer go by the balance.
    if (!bFame) p.Get<PUD_SalvageCoinsShop>().Change([](SalvageCoinsShop& o_Shop) { o_Shop.bUnlocked = true; });
    auto count = [&](ShopHistory& o_History) { Count(o_History, *good, i_Now); };
    if (bFame)
        p.Get<PUD_FameShopHistory>().Change(count);
    else
        p.Get<PUD_SalvageCoinsShopHistory>().Change(count);
    return {good->entry->reward};
}

} // namespace game
