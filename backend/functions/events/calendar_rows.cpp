// These rows put seasons, events and their shops into the documents of the game.
#include "backend/content/calendar.h"

namespace backend {

static Json Window(DateTime i_From, DateTime i_To) {
    return Json::Object({{"start", i_From.unixMilliseconds()}, {"end", i_To.unixMilliseconds() - 1}});
}

// Who was away for a year still has the season open in which he played last, and it has to have its dates.
static const CalendarRows s_LeagueSeasons(
    "LeagueSeasons", "league",
    [](const Occasion& i_Season, Json o_Row) {
        o_Row.Set("id", i_Season.id);
        o_Row.Set("seasonStart", i_Season.begin.unixSeconds());
        o_Row.Set("seasonEnd", i_Season.end.unixSeconds());
        o_Row.Set("placeRewardsId", "season");
        o_Row.Set("rewardsLineId", "road");
        return o_Row;
    },
    13);

static Json WriteActivity(const Occasion& i_Event, Json o_Row) {
    o_Row.Set("id", i_Event.id);
    o_Row.Set("type", "MilestoneEvent");
    o_Row.Set("activeRange", i_Event.Range());
    return o_Row;
}
static const CalendarRows s_Events("Activities", "event", WriteActivity), s_Wars("Activities", "war", WriteActivity);

// A match that ended in time is paid as what it was, also when it is collected later. So the last shop and the last weekend stay.
static const CalendarRows s_TradeShops(
    "Events", "shop",
    [](const Occasion& i_Shop, Json o_Row) {
        o_Row.Set("id", i_Shop.id);
        o_Row.Set("type", "TradeShop");
        for (const char* key : {"showRangeDate", "activeRangeDate"}) o_Row.Set(key, Window(i_Shop.begin, i_Shop.end));
        return o_Row;
    },
    1);

static const CalendarRows s_PromotedModes(
    "FeaturedGameModes", "promoted",
    [](const Occasion& i_Weekend, Json o_Row) {
        o_Row.Set("id", i_Weekend.id);
        o_Row.Set("gameModeId", i_Weekend.theme);
        o_Row.Set("tierRange", Json::Object({{"from", 0}, {"to", 100}}));
        o_Row.Set("activeFor", i_Weekend.Range());
        o_Row.Set("bonusesId", "promoted");
        return o_Row;
    },
    1);

} // namespace backend
