/*
 * Builds replies to four backend calls from the title data and the player's documents. Make finds
 * the function in a table and hands the parameters to its handler. The claims and the purchase
 * copy the player's document, change the copy and send it back through Answer, so the document
 * itself is only read here. A handler returns null when the parameters name nothing it can find,
 * which is different from a refusal: that is a full response with an exception in it.
 */
#include "game/menu/settings/developer/own_answers.h"

#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/store/limited_shops.h"
#include "game/economy/store/price_utility.h"
#include "game/meta/events/leagues.h"
#include "game/records/cloudscript_response.h"
#include "game/requests/functions/events.h"
#include "game/requests/functions/hangar.h"
#include "game/requests/functions/store.h"
#include "game/results/events/league_results.h"
#include "game/results/hangar/draw_results.h"
#include "game/results/store/shop_results.h"

#include <algorithm>

namespace game {

// Wraps a result as the backend would: the result itself, and inside it under "extraResult" the
// changed document by its key. The result must become a JSON object, since the extra part is set
// on it.
template <class Document, class Result>
static Json Answer(Result o_Result, const Document& i_Changed) {
    CloudScriptGenericResponse response;
    response.resObject = engine::ToJson(o_Result);
    response.resObject.Set("extraResult",
                           Json::Object({{"documents", Json::Object({{Document::c_Key, i_Changed.ToJson()}})}}));
    return response.ToJson();
}

// The reward may stand in any of the lines, so all are searched before anything is copied. The
// result carries every claimed reward, not just the new one.
static Json ClaimOnce(const Json& i_Parameters) {
    const std::string& id = i_Parameters["rewardId"].AsText();
    bool bThere = false;
    for (const auto& line : LivePlayer().Title<PTD_LeaguesRewardLines>()) bThere |= line->GetRewardById(id) != nullptr;
    if (!bThere) return {};
    PUD_TrophiesRewards claimed;
    claimed.CopyFrom(LivePlayer().Get<PUD_TrophiesRewards>());
    claimed.Change(id, [](PUD_ClaimedReward& o_Reward) { o_Reward.bClaimed = true; });
    ClaimTrophiesRewardResult result;
    for (const auto reward : claimed) result.trophiesRewards.push_back(*reward);
    return Answer(result, claimed);
}
static Json ClaimSeasonal(const Json& i_Parameters) {
    const std::string &id = i_Parameters["rewardId"].AsText(), &seasonId = i_Parameters["seasonId"].AsText();
    if (id.empty() || seasonId.empty()) return {};
    PUD_LeaguesSeasons seasons;
    seasons.CopyFrom(LivePlayer().Get<PUD_LeaguesSeasons>());
    seasons.Change(seasonId, [&](PUD_LeaguesSeason& o_Season) {
        // Claiming the same reward twice must not list it twice.
        if (!o_Season.IsClaimed(id)) o_Season.rewards.push_back({id, true});
    });
    ClaimSeasonalTrophiesRewardResult result;
    // The list is optional, so it has to exist before the loop adds to it, even if there are no
    // seasons.
    result.leagueSeasons.emplace();
    for (const auto season : seasons) result.leagueSeasons->push_back(*season);
    return Answer(result, seasons);
}

// Checks that the price can be paid but takes no fame; the reply holds just the history and the
// reward.
static Json BuyForFame(const Json& i_Parameters) {
    constexpr TimeSpan c_Rest{19 * TimeSpan::c_PerSecond}; // one can wait for it
    const auto good = LivePlayer().Title<PTD_FameShop>().GetEntryById(i_Parameters["entryId"].AsText());
    if (!good) return {};
    if (!PriceUtility::CanPay({Currency::Fame, good->cost})) {
        CloudScriptGenericResponse refusal;
        refusal.exception.emplace();
        return refusal.ToJson();
    }
    PUD_FameShopHistory history;
    history.CopyFrom(LivePlayer().Get<PUD_FameShopHistory>());
    const DateTime now = LimitedShops::Now();
    history.Change([&](ShopHistory& o_History) {
        auto& all = o_History.purchases;
        auto found = std::find_if(all.begin(), all.end(), [&](const auto& i_One) { return i_One.id == good->id; });
        // Inserting can move the purchases, so the iterator is taken anew from insert.
        if (found == all.end()) found = all.insert(all.end(), {.id = good->id});
        // A period that has run out must be cleared before this purchase is counted, or the old
        // count would go on.
        if (found->nextReset && *found->nextReset <= now) found->current = 0;
        ++found->current;
        found->last = now;
        // A limit of 0 means no limit. With a limit of 3, the third purchase sets the reset 19
        // seconds ahead; the first two set it to next week.
        const bool bNoneLeft = good->limit > 0 && found->current >= good->limit;
        found->nextReset = bNoneLeft ? now + c_Rest : LimitedShops::NextWeek(now);
    });
    BuyFameShopEntryResult result;
    result.fameShopHistory = history.record();
    result.rewards = {good->reward};
    return Answer(result, history);
}

// Gives the lowest value of the trait, times 100: 0.05 becomes 5. The traits document goes back
// unchanged.
static Json DrawTheLeast(const Json& i_Parameters) {
    const Json &index = i_Parameters["traitIndex"], &price = i_Parameters["rerollPriceIndex"];
    const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(i_Parameters["aircraftId"].AsText());
    if (!line || !index.IsNumber() || !price.IsNumber()) return {};
    // A negative number turns into a huge one here, so the bounds checks below catch it: as a
    // place it gives null, as an offer it means no price.
    const size_t place = size_t(index.AsInt()), offer = size_t(price.AsInt()); // a free one has no price
    if (place >= line->keypoints.size()) return {};
    const auto trait = LivePlayer().Title<PTD_AircraftTraits>().GetEntryById(line->keypoints[place].traitId);
    if (!trait) return {};
    DrawResult result;
    result.values = {trait->minValue * 100};
    if (offer < line->rerollPrices.size()) result.spentPrice = line->rerollPrices[offer].price;
    return Answer(result, LivePlayer().Get<PUD_AircraftsTraits>());
}

// Holds pointers to the keys, and the names are read when a call comes in. So the table can be a
// constant, whatever the order in which the keys are set up.
static constexpr std::pair<const CloudScriptFunctionKey*, Json (*)(const Json&)> c_Answers[] = {
    {&PlayFabHandlers::Main::ClaimTrophiesReward, &ClaimOnce},
    {&PlayFabHandlers::Main::ClaimSeasonalTrophiesReward, &ClaimSeasonal},
    {&PlayFabHandlers::Main::BuyFameShopEntry, &BuyForFame},
    {&PlayFabHandlers::Main::AircraftTraitsReroll, &DrawTheLeast}};
static auto Find(const std::string& i_Function) {
    return std::find_if(std::begin(c_Answers), std::end(c_Answers),
                        [&](const auto& i_Answer) { return i_Function == i_Answer.first->name; });
}
bool OwnAnswers::Knows(const std::string& i_Function) {
    return Find(i_Function) != std::end(c_Answers);
}
// Null comes back both for an unknown function and for parameters that fit nothing; Knows tells
// the two apart.
Json OwnAnswers::Make(const std::string& i_Function, const Json& i_Parameters) {
    const auto found = Find(i_Function);
    return found != std::end(c_Answers) ? found->second(i_Parameters) : Json();
}

} // namespace game
