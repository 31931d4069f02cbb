// The trade shop: its rows in the calendar, the sale of its chests, and what happens when it closes.
#include "game/meta/store/trade_shop.h"

#include "backend/activities/activity_kinds.h"
#include "backend/player/function.h"
#include "backend/rewards/draw.h"
#include "game/common/wrong_clock.h"
#include "game/titledata/events/events.h"

namespace backend {

using namespace game;

static const CalendarRows s_Shops(
    "TradeShopEvents", "shop",
    [](const Occasion& i_Shop, Json o_Row) {
        o_Row.Set("id", i_Shop.id);
        return o_Row;
    },
    1);

static void Answer(const std::vector<Reward>& i_Rewards, Call& call) {
    call.result.Set("grantedRewards", GrantAll(i_Rewards, call));
    call.result.Set("tradeShops", call.state.Get<PUD_TradeShops>().ToJson());
}
static const Function s_BuyChest("TradeShop.buyChest", [](Call& call) {
    const Json& p = call.parameters;
    Answer(TradeShopUtility::BuyChest(p["eventId"].AsText(), p["chestId"].AsText(), call.state, call.now), call);
});
static const Function s_OpenSuperChest("TradeShop.openSuperChest", [](Call& call) {
    Answer(TradeShopUtility::OpenSuperChest(call.parameters["eventId"].AsText(), call.state, call.now), call);
});

// Battles bring coins anew each day, also when a clock that was ahead has counted them for a later one.
static void ForgetLaterCoins(Call& call) {
    const auto shop = TradeShopUtility::GetCurrent(call.state, call.now);
    if (!shop) return;
    const TimeSpan period = TimeSpan::FromSeconds(shop->event->battleLimits.refreshInterval);
    if (period.ticks > 0 &&
        WrongClock::Wrote(shop->mine.battleRewardsResetDate.AddSaturated({-period.ticks}), call.now))
        call.state.Get<PUD_TradeShops>().Change(shop->mine.id, [](PUD_TradeShop& o_Shop) {
            o_Shop.battleRewards = 0;
            o_Shop.battleRewardsResetDate = {};
        });
}
// Super chests that were ready when their shop closed are opened for the player.
static const ActivityKind s_Closing("trade_shops", [](ActivityNews& io_News, Call& call) {
    std::vector<std::string> over;
    for (const auto& mine : call.state.Get<PUD_TradeShops>()) {
        const auto dates = call.state.Title<PTD_Events>().GetEventById(GameEventType::TradeShop, mine->id);
        const DateTime end = dates ? dates->active.end : call.now; // none: it was over weeks ago
        if (end > call.now)
            io_News.ChangesAt(end.AddSeconds(1));
        else if (io_News.MayEnd(end, call))
            over.push_back(mine->id);
    }
    for (const std::string& id : over) {
        std::vector<Reward> rewards = TradeShopUtility::Close(id, call.state);
        for (Reward& reward : rewards) reward.source.customData = Json::Object({{"tradeShop", id}});
        GrantAndTell(rewards, call);
    }
    ForgetLaterCoins(call);
});

} // namespace backend
