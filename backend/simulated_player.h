// A player who never sees a screen: he flies, opens chests and spends through the functions of the shipped backend, and his own
// game hears of it as the real one does. Tests compare both sides, the bench sets the economy's pace with him.
#pragma once

#include "backend/embedded_backend.h"
#include "engine/objects/loop.h"
#include "framework/backend/balances.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/workshop.h"
#include "game/economy/store/limited_shops.h"
#include "game/economy/store/shops.h"
#include "game/meta/events/battle_pass.h"
#include "game/meta/events/retention_calendar.h"
#include "game/meta/hangar/masteries.h"
#include "game/meta/match/collect_battle_result.h"
#include "game/meta/store/chests.h"
#include "game/meta/store/offer_rules.h"
#include "game/meta/store/trade_shop.h"
#include "game/meta/store/vip.h"
#include "game/meta/store/wheel.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/player/notifications.h"
#include "game/player/statistics.h"
#include "game/records/cloudscript_response.h"
#include "game/records/match_results.h"
#include "game/requests/execution_layer.h"
#include "game/results/profile/player_results.h"
#include "game/titledata/datasets.h"

namespace backend {

using namespace framework;
using namespace game;

// Plays the game's side of a player without its screens: the deeds build their parameters, often
// from what this side knows, and send them through Do, which lets frames pass until the answer is
// there. A deed that returns bool gives false for a refusal, while a call that fails otherwise
// throws. The date is `now`, which stands still but for flights and what a caller adds to it.
// Login has to come before the deeds, as it loads the state they read.
class SimulatedPlayer : public TestWorld {
public:
    explicit SimulatedPlayer(std::shared_ptr<EmbeddedBackend> i_Backend) : m_Backend(std::move(i_Backend)) {
        // The backend reads `now` through this pointer whenever it needs the date, so a change
        // counts from its next question on. It must not ask once this object is gone, though
        // others may still share it.
        m_Backend->SetClock([this] { return now; });
        PlayFabClient::SetTransport(m_Backend);
        ZoPlayFabData::InitializeMain();
        ZoPlayFabEconomy::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        ApplicationContext::InitializeMain();
        CloudScriptExecutionLayer::InitializeMain();
        LoadTitleData();
    }
    void LoadTitleData() { // again on another day, which has other events
        CurrentTitleData()->LoadDataFrom(Json::Parse(m_Backend->content().TitleDataFile()));
        ApplicationContext::datasetsMain()->InitLocalData();
        // This has to follow LoadDataFrom, which brings the shipped limits back with the rest of
        // the title data. A simulated player calls without pause, and a limit on requests would
        // hold him up.
        CurrentTitleData()
            ->GetEntry(ZoName("CloudScriptConfig"))
            ->Parse(R"({"common":{"max_time":"0","max_requests":"1000000"}})");
    }
    void Login(const std::string& i_Device) {
        // Nobody listens for the outcome of the login. If it fails, that shows in Load, whose
        // first call then gets no usable answer.
        ZoPlayFabManager::LoginWithDeviceIdMain(i_Device, true, nullptr, nullptr);
        Load();
    }
    void Load() { // everything anew, as the backend has it
        const auto result = CloudScriptResult::Build<InitPlayerResult>(*Do("InitPlayer"));
        ApplicationContext::userMain()->InitPlayerDataAndStatistics(result->playerData, result->playerStatistics);
        // Amounts are set, not added, so loading twice does no harm. A currency that the answer
        // does not name is left alone by this loop.
        for (const auto& [code, amount] : result->virtualCurrencies)
            ZoPlayFabEconomy::SetLocalCurrencyMain(code, amount);
    }

    // What the backend says, and nothing of it here: for tests of the answers alone.
    CloudScriptGenericResponse Ask(const char* i_Function, const Json& i_Parameters = Json::Object()) {
        CloudScriptGenericResponse response;
        bool bAnswered = false;
        ZoGamePlayFabManager::ExecuteCloudScriptMain(
            i_Function, i_Parameters, false,
            [&](const Json& i_Result) { bAnswered = CloudScriptGenericResponse::TryParse(i_Result, response); },
            [&](PlayFabErrorPtr) {
                response.error = "failed";
                bAnswered = true;
            },
            "simulation");
        // An answer that cannot be parsed counts as none and the wait goes on. After ten frames
        // the response goes back as it was built, without the exception that Do would throw.
        for (int i = 0; i < 10 && !bAnswered; ++i) Run(1);
        return response;
    }
    // As the game does it. None: it was refused, and nothing has changed.
    std::optional<Json> Do(const char* i_Function, const Json& i_Parameters = Json::Object()) {
        std::optional<Json> answer;
        // `why` tells three endings apart. Emptied, it means that the script itself refused, and
        // Do returns none. With an error code, or still "no answer", it becomes the text of an
        // exception, such as "BuyVip: no answer". A test thus cannot take a broken line for a
        // refusal.
        std::string why = "no answer";
        CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(
            i_Function, i_Parameters, [&](const Json& i_Result) { answer = i_Result; },
            [&](const CloudScriptError& i_Error) { why = i_Error.cloudScriptException ? "" : i_Error.GetErrorCode(); });
        // An answer or a refusal ends the wait at once. Another error leaves `why` filled, so the
        // ten frames run out before it is thrown.
        for (int i = 0; i < 10 && !answer && !why.empty(); ++i) Run(1);
        if (!answer && !why.empty()) throw std::runtime_error(std::string(i_Function) + ": " + why);
        return answer;
    }

    void Fly(bool i_bWin, const char* i_GameMode = "gm_dogfight") {
        FlyUnpaid(i_bWin, i_GameMode);
        // Collecting is a call of its own after the report. Apply brings the rewards to this side,
        // and the statistics are updated from them last.
        CloudScriptResult::Build<CollectBattleResult>(*Do("CollectBattle"))->Apply();
        ApplicationContext::userMain()->statistics().UpdateUserStatsWithRewards();
    }
    void FlyUnpaid(bool i_bWin, const char* i_GameMode = "gm_dogfight") { // his game ended before it could collect
        const std::string match = "match " + std::to_string(++matches);
        const std::string me = ZoPlayFabManager::currentUserPlayFabIdMain();
        const Json participants = Json::Array({Json::Object({{"playerId", me}})});
        Do("StartBattle_Client", Json::Object({{"matchId", match}, {"playerList", participants}}));
        const int64_t began = now.unixSeconds();
        // The date moves between the two calls, so the backend sees the start and the end 180
        // seconds apart, in agreement with `began` and `ended` in the report.
        now = now.AddSeconds(180);
        GameModeResults results;
        results.gameModeId = i_GameMode;
        results.winnerTeamName = i_bWin ? "own" : "other";
        for (int other = 0; other < 9; ++other) { // as much to store and to read as in a real match
            // Odd numbers join "own" and even ones "other": four and five bots. With the player
            // himself it is five against five.
            TeamResults& team = results.GetOrAddTeam(other % 2 ? "own" : "other");
            PlayerResults& bot = team.GetOrAddPlayer("bot " + std::to_string(other));
            for (const char* aircraft : {"fumk2", "i16t24"}) bot.GetOrAddAircraft(aircraft).flightTime = 60;
        }
        PlayerResults& player = results.GetOrAddTeam("own").GetOrAddPlayer(me);
        player.hangarSize = 2;
        player.remainingAircrafts = i_bWin ? 2 : 0;
        CombatCounts& did = player.counts; // about as much as somebody who has learned to fly
        did.destroyedAircrafts = i_bWin ? 3 : 1;
        did.destroyedAircraftIds = {"i16t24", "fumk2", "blmk4"};
        did.destroyedUnits = 3;
        did.destroyedUnitIds = {"flak", "truck", "bunker"};
        // The sum has to be taken after both parts are set: 3 + 3 = 6 for a win, 1 + 3 = 4 for a
        // loss.
        did.destroyedEntities = did.destroyedAircrafts + did.destroyedUnits;
        did.damageDealt = i_bWin ? 3200 : 1500;
        did.controlPointsConquered = 1;
        did.numBombs = did.numRockets = 4;
        did.metresLow = 1500;
        for (const std::string& aircraft : ApplicationContext::userMain()->hangar().GetHangarAircraftIDs()) {
            if (aircraft.empty()) continue;
            AircraftResults& flown = player.GetOrAddAircraft(aircraft);
            flown.flightTime = 80;
            // The size is 1 just after the first filled slot has been added, so that aircraft gets
            // a copy of the counts and the later ones only flight time. Copied to more of them,
            // the counts of the aircraft would add up to more than the player's own. They have to
            // be complete before this loop.
            if (player.aircrafts.size() == 1) flown.counts = did; // with his best one
        }
        const int64_t ended = now.unixSeconds();
        const Json report =
            Json::Object({{"matchId", match}, {"mST", began}, {"mET", ended}, {"res", results.ToJson()}});
        Do("EndBattleClient", report);
    }

    // To level 1 is to buy it.
    bool Improve(const ItemPlace& i_Item, int i_Level) {
        const auto first = ItemLines::Find(i_Item.type, i_Item.itemId, 1);
        // Above level 1 it is an upgrade whatever the item is. At level 1 the item's first line
        // decides: a markIndex above 0 makes it a promotion, and 0, or no line at all, a purchase.
        const char* function = i_Level > 1 ? "UpgradeItem" : first && first->markIndex > 0 ? "PromoteItem" : "BuyItem";
        const Json parameters = Json::Object({{"aircraftId", i_Item.aircraftId},
                                              {"type", ItemTypeMethods::GetValue(i_Item.type)},
                                              {"itemId", i_Item.itemId},
                                              {"socketId", i_Item.socketId},
                                              {"targetLevel", i_Level}});
        return Do(function, parameters).has_value();
    }
    bool BuySlot(int i_Slot, bool i_bConvert) {
        return Do("BuySlot", Json::Object({{"slotId", i_Slot}, {"isVCConvAllowed", i_bConvert}})).has_value();
    }
    bool ClaimTier(int i_Tier) { return Do("Tiers.claimTierRewards", Json::Object({{"tier", i_Tier}})).has_value(); }
    void Place(int i_Slot, const std::string& i_Aircraft) { // the choice rides on the next call
        // This changes the hangar on the game's side alone. The call after it exists to carry the
        // change over at once, and a refusal of it is not reported.
        ApplicationContext::userMain()->hangar().ModifyHangarSlot(i_Slot, i_Aircraft);
        Do("Handlers.forceProcessNotifications");
    }

    bool StartChest(int i_Slot) { return ChangeChest("ChestsStartUnlock", i_Slot, 0); }
    bool UseVouchers(int i_Slot, int i_Amount) { return ChangeChest("ChestsReduceTimeVouchers", i_Slot, i_Amount); }
    bool OpenChest(int i_Slot, bool i_bNow) {
        // The estimate is made from this side's state at `now` and goes along even if the chest is
        // not to be opened early.
        const int price = ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(i_Slot, LivePlayer(), now);
        return Do("ChestsOpen",
                  Json::Object({{"slot", i_Slot}, {"openNow", i_bNow}, {"estimatedOpenNowPriceAmount", price}}))
            .has_value();
    }

    bool UnlockSkill(int i_Tier, const std::string& i_Skill) {
        return Do("SkillTrees.unlockSkill", Json::Object({{"tier", i_Tier}, {"skill", i_Skill}})).has_value();
    }
    bool DrawSkill(int i_Tier, const std::string& i_Skill, int i_PriceIndex) {
        const Json parameters = Json::Object({{"tier", i_Tier}, {"skill", i_Skill}, {"drawPriceIndex", i_PriceIndex}});
        return Do("SkillTrees.drawSkill", parameters).has_value();
    }
    bool ClaimSkillBattles(int i_Step) {
        return Do("SkillTrees.claimBattleReward", Json::Object({{"step", i_Step}})).has_value();
    }
    bool UnlockTrait(const std::string& i_Aircraft, int i_Index) {
        return Do("Traits.unlockTrait", Json::Object({{"aircraftId", i_Aircraft}, {"index", i_Index}})).has_value();
    }
    bool DrawTrait(const std::string& i_Aircraft, int i_Index, int i_PriceIndex) { // -1: a free draw
        const Json parameters =
            Json::Object({{"aircraftId", i_Aircraft}, {"traitIndex", i_Index}, {"rerollPriceIndex", i_PriceIndex}});
        return Do("Traits.rerollTrait", parameters).has_value();
    }

    bool ClaimMastery(const std::string& i_Aircraft, const std::string& i_Step) {
        // The last step has a function of its own but takes the same parameters, so callers need
        // not tell it apart.
        const bool bLast = i_Step == MasteriesUtility::c_LastStepId;
        return Do(bLast ? "AircraftMastery.claimLast" : "AircraftMastery.claimReward",
                  Json::Object({{"aircraftId", i_Aircraft}, {"masteryStepId", i_Step}}))
            .has_value();
    }

    bool BuyPaint(const std::string& i_Aircraft, const std::string& i_Paint) {
        return Do("AircraftsSkins.buySkin", Json::Object({{"aircraftId", i_Aircraft}, {"skinId", i_Paint}}))
            .has_value();
    }
    bool SalvageCards() { return Do("AircraftCurrencies.convertAllExtraParts").has_value(); }

    bool SpinWheel(int i_Step) { // below 0: for nothing
        const auto wheel = WheelOfFortune::GetCurrent(LivePlayer(), now);
        // Without a current wheel the call still goes out, under the id "wheel", and the backend
        // has the say. A free spin returns before a cost is looked up. Otherwise the alternative
        // price is used if the step has a cost and TakesAlternative agrees, and a missing cost
        // means the normal one.
        const std::string id = wheel ? wheel->event->id : "wheel";
        if (i_Step < 0) return Do("spinWheelFree", Json::Object({{"id", id}})).has_value();
        const auto* cost = wheel ? wheel->content->GetSpinCost(i_Step) : nullptr;
        const bool bTicket = cost && WheelOfFortune::TakesAlternative(*cost);
        return Do("spinWheel", Json::Object({{"id", id}, {"step", i_Step}, {"isAlternativePrice", bTicket}}))
            .has_value();
    }
    bool TakeOffer() { // the first one, if there is any
        // Asked first, since the list below is read from this side's state. Without an offer the
        // id 0 is sent and the outcome is left to the backend. The claim goes out only after an
        // accepted purchase.
        Do("GetOffers");
        const std::vector<Offer> offers = OffersUtility::GetActive(LivePlayer(), now);
        const Json id = Json::Object({{"offerId", offers.empty() ? 0 : offers.front().offerId}});
        return Do("OffersPurchase", id) && Do("OffersClaim", id);
    }
    bool BuyTradeShopChest(const std::string& i_ChestId) { // none: the super chest
        const auto shop = TradeShopUtility::GetCurrent(LivePlayer(), now);
        // With no shop open the event id is empty and the call is made all the same, so a test can
        // see it refused.
        const std::string id = shop ? shop->event->id : "";
        return Do(i_ChestId.empty() ? "TradeShop.openSuperChest" : "TradeShop.buyChest",
                  Json::Object({{"eventId", id}, {"chestId", i_ChestId}}))
            .has_value();
    }

    // What waits beside the matches. False: it was refused.
    bool DealTasks() { return Do("GetDailyTasks").has_value(); }
    bool TakeTask(const std::string& i_Id) {
        return Do("CollectDailyTasksRewards", Json::Object({{"ids", Json::Array({i_Id})}})).has_value();
    }
    bool ChangeTask(const std::string& i_Id) { return Do("ChangeDailyTask", Json::Object({{"id", i_Id}})).has_value(); }
    bool ClaimAchievement(const std::string& i_Id) {
        return Do("Achievements.claimStep", Json::Object({{"achievementId", i_Id}})).has_value();
    }
    bool ClaimGift() {
        // The step comes from this side's calendar at `now`, so a claim tests that both sides
        // count the days alike.
        const int step = RetentionCalendarUtility::GetNextStep(now, LivePlayer());
        return Do("RetentionCalendar.claimStepReward", Json::Object({{"stepToClaim", step}})).has_value();
    }
    bool ReadLetters() { return Do("Inbox.getMessages").has_value(); }
    bool ClaimLetter(const std::string& i_Id) {
        return Do("Inbox.claimRewardMessage", Json::Object({{"id", i_Id}})).has_value();
    }
    bool RefreshActivities() { return Do("Activities.refresh").has_value(); }
    bool ClaimOfPass(const std::string& i_RewardId, bool i_bPremium) {
        return Do("BattlePass.claimRewards", Json::Object({{"battlePassId", GamePlayFab::Get<PUD_BattlePass>()->id},
                                                           {"rewardId", i_RewardId},
                                                           {"isPremium", i_bPremium}}))
            .has_value();
    }
    // The price this side would show is sent along as the expected one. Pass and price are both
    // read here, so the title data has to be that of the current day.
    bool BuyPass(bool i_bExtended) {
        return Do("BattlePass.buyPremium",
                  Json::Object({{"battlePassId", GamePlayFab::Get<PUD_BattlePass>()->id},
                                {"extended", i_bExtended},
                                {"expectedVcp", BattlePassUtility::GetPremiumPrice(i_bExtended)}}))
            .has_value();
    }

    // What the market would sell him now, whether he can pay or not.
    struct Good {
        // Both point to string literals, which outlive the list; the id is held as a string of its
        // own.
        const char *function, *parameter;
        std::string id;
    };
    // A snapshot for the state and the date of this moment: the chests depend on whether VIP is
    // active, and the limited shops on `now`. Fetch it again after a purchase or a change of date.
    // An entry such as {"BuyVip", "vipId", "vip_7"} holds what Buy needs to make the call, without
    // knowing the kind of good.
    std::vector<Good> GoodsOnSale() {
        PlayerState& p = LivePlayer();
        std::vector<Good> goods;
        for (const auto& pack : Shops::SilverPacks(p)) goods.push_back({"BuyShopSilver", "entryId", pack->id});
        for (const auto& chest : Shops::Chests(p, VipUtility::IsVipActive(p, now)))
            goods.push_back({"BuyShopChest", "chestId", chest->id});
        for (const auto& vip : VipUtility::GetOnSale(p)) goods.push_back({"BuyVip", "vipId", vip->id});
        for (const LimitedGood& good : LimitedShops::Goods(LimitedShop::Fame, p, now))
            goods.push_back({"buyFameShopEntry", "entryId", good.entry->id});
        for (const LimitedGood& good : LimitedShops::Goods(LimitedShop::SalvageCoins, p, now))
            goods.push_back({"BuySalvageCoinsShopEntry", "entryId", good.entry->id});
        return goods;
    }
    bool Buy(const Good& i_Good) {
        return Do(i_Good.function, Json::Object({{i_Good.parameter, i_Good.id}})).has_value();
    }

    // A fixed date makes runs repeatable. It is public so that tests can move it, but the game's
    // own clock does not follow by itself.
    DateTime now = DateTime(2030, 1, 1, 12).As(DateTime::Kind::Utc);
    // Raised before use, so the first flight is "match 1". The ids differ within one object, while
    // a second player object begins at 1 again.
    int matches = 0;

private:
    // Both chest functions get the same two parameters; a start sends 0 vouchers.
    bool ChangeChest(const char* i_Function, int i_Slot, int i_Vouchers) {
        return Do(i_Function, Json::Object({{"slot", i_Slot}, {"amount", i_Vouchers}})).has_value();
    }
    std::shared_ptr<EmbeddedBackend> m_Backend;
};

} // namespace backend
