// A player who never sees a screen: he flies, opens chests and spends through the functions of the shipped backend, and his own
// game does what the answers say, with the real classes. Tests compare both sides, the bench sets the economy's pace with him.
#pragma once

#include "backend/embedded_backend.h"
#include "engine/objects/loop.h"
#include "framework/backend/balances.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/economy/aircraft_currencies.h"
#include "game/economy/rewards.h"
#include "game/economy/workshop.h"
#include "game/meta/chests.h"
#include "game/meta/collect_battle_result.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"
#include "game/player/notifications.h"
#include "game/player/statistics.h"
#include "game/records/cloudscript_response.h"
#include "game/records/match_results.h"
#include "game/results/profile/player_results.h"
#include "game/results/store/chest_results.h"
#include "game/titledata/datasets.h"
#include "game/userdata/hangar/tiers.h"

namespace backend {

using namespace framework;
using namespace game;

class SimulatedPlayer : public TestWorld {
public:
    explicit SimulatedPlayer(std::shared_ptr<EmbeddedBackend> i_Backend) : m_Backend(std::move(i_Backend)) {
        m_Backend->SetClock([this] { return now; });
        PlayFabClient::SetTransport(m_Backend);
        ZoPlayFabData::InitializeMain();
        ZoPlayFabEconomy::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        ApplicationContext::InitializeMain();
        CurrentTitleData()->LoadDataFrom(Json::Parse(m_Backend->content().TitleDataFile()));
        ApplicationContext::datasetsMain()->InitLocalData();
        CurrentTitleData()
            ->GetEntry(ZoName("CloudScriptConfig"))
            ->Parse(R"({"common":{"max_time":"0","max_requests":"1000000"}})");
    }
    void Login(const std::string& i_Device) {
        ZoPlayFabManager::LoginWithDeviceIdMain(i_Device, true, nullptr, nullptr);
        Load();
    }
    void Load() { // everything anew, as the backend has it
        const auto result = CloudScriptResult::Build<InitPlayerResult>(Ask("InitPlayer").resObject);
        ApplicationContext::userMain()->InitPlayerDataAndStatistics(result->playerData, result->playerStatistics);
        for (const auto& [code, amount] : result->virtualCurrencies)
            ZoPlayFabEconomy::SetLocalCurrencyMain(code, amount);
    }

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
        for (int i = 0; i < 10 && !bAnswered; ++i) Run(1);
        return response;
    }
    // Does the same here once the backend has done it. False: it was refused, and nothing has changed.
    template <class F>
    bool Do(const char* i_Function, const Json& i_Parameters, F i_Locally) {
        const auto response = Ask(i_Function, i_Parameters);
        if (!response.error.empty()) throw std::runtime_error(std::string(i_Function) + ": " + response.error);
        if (response.exception) return false;
        i_Locally(response.resObject);
        return true;
    }

    void Fly(bool i_bWin) {
        const std::string match = "match " + std::to_string(++matches);
        const std::string me = ZoPlayFabManager::currentUserPlayFabIdMain();
        const Json participants = Json::Array({Json::Object({{"playerId", me}})});
        Do("StartBattle_Client", Json::Object({{"matchId", match}, {"playerList", participants}}), [](const Json&) {});
        const int64_t began = now.unixSeconds();
        now = now.AddSeconds(180);
        GameModeResults results;
        results.gameModeId = "gm_dogfight";
        results.winnerTeamName = i_bWin ? "own" : "other";
        for (int other = 0; other < 9; ++other) { // as much to store and to read as in a real match
            TeamResults& team = results.GetOrAddTeam(other % 2 ? "own" : "other");
            PlayerResults& bot = team.GetOrAddPlayer("bot " + std::to_string(other));
            for (const char* aircraft : {"fumk2", "i16t24"}) bot.GetOrAddAircraft(aircraft).flightTime = 60;
        }
        PlayerResults& player = results.GetOrAddTeam("own").GetOrAddPlayer(me);
        player.hangarSize = 2;
        player.remainingAircrafts = i_bWin ? 2 : 0;
        player.counts.destroyedAircrafts = player.counts.destroyedEntities = i_bWin ? 3 : 1;
        player.counts.damageDealt = 900;
        for (const std::string& aircraft : ApplicationContext::userMain()->hangar().GetHangarAircraftIDs())
            if (!aircraft.empty()) player.GetOrAddAircraft(aircraft).flightTime = 80;
        const int64_t ended = now.unixSeconds();
        const Json report =
            Json::Object({{"matchId", match}, {"mST", began}, {"mET", ended}, {"res", results.ToJson()}});
        Do("EndBattleClient", report, [](const Json&) {});
        Do("CollectBattle", Json::Object(), [](const Json& i_Answer) {
            CloudScriptResult::Build<CollectBattleResult>(i_Answer)->Apply();
            ApplicationContext::userMain()->statistics().UpdateUserStatsWithRewards();
        });
    }

    // To level 1 is to buy it.
    bool Improve(const ItemPlace& i_Item, int i_Level) {
        const auto first = ItemLines::Find(i_Item.type, i_Item.itemId, 1);
        const char* function = i_Level > 1 ? "UpgradeItem" : first && first->markIndex > 0 ? "PromoteItem" : "BuyItem";
        const Json parameters = Json::Object({{"aircraftId", i_Item.aircraftId},
                                              {"type", ItemTypeMethods::GetValue(i_Item.type)},
                                              {"itemId", i_Item.itemId},
                                              {"socketId", i_Item.socketId},
                                              {"targetLevel", i_Level}});
        return Do(function, parameters, [&](const Json&) {
            ChangeLivePlayer([&](PlayerState& p) {
                if (i_Level > 1)
                    Workshop::UpgradeItem(i_Item, i_Level, p);
                else
                    Workshop::BuyItem(i_Item, p);
            });
        });
    }
    bool BuySlot(int i_Slot, bool i_bConvert) {
        return Do("BuySlot", Json::Object({{"slotId", i_Slot}, {"isVCConvAllowed", i_bConvert}}), [&](const Json&) {
            ChangeLivePlayer([&](PlayerState& p) { Workshop::BuySlot(i_Slot, i_bConvert, p); });
        });
    }
    bool ClaimTier(int i_Tier) {
        return Do("Tiers.claimTierRewards", Json::Object({{"tier", i_Tier}}), [](const Json& i_Answer) {
            const auto result = CloudScriptResult::Build<ClaimTierRewardsResult>(i_Answer);
            GamePlayFab::Get<PUD_RewardedTiers>()->Update(result->rewardedTiers);
            for (const Reward& reward : result->grantedRewards) RewardUtility::GrantRewardToUser(reward);
        });
    }
    void Place(int i_Slot, const std::string& i_Aircraft) { // the choice rides on the next call
        ApplicationContext::userMain()->hangar().ModifyHangarSlot(i_Slot, i_Aircraft);
        BeNotifications& choices = ApplicationContext::userMain()->beNotifications();
        Json choice = choices.TakeEntries()[0];
        choice.Set("id", ++m_Choices);
        choices.Restart();
        const Json notifications = Json::Object({{"entries", Json::Array({choice})}});
        Do("Handlers.forceProcessNotifications", Json::Object({{"notifications", notifications}}), [](const Json&) {});
    }

    bool StartChest(int i_Slot) { return ChangeChest("ChestsStartUnlock", i_Slot, 0); }
    bool UseVouchers(int i_Slot, int i_Amount) { return ChangeChest("ChestsReduceTimeVouchers", i_Slot, i_Amount); }
    bool OpenChest(int i_Slot, bool i_bNow) {
        const int price = ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(i_Slot, LivePlayer(), now);
        const Json parameters =
            Json::Object({{"slot", i_Slot}, {"openNow", i_bNow}, {"estimatedOpenNowPriceAmount", price}});
        return Do("ChestsOpen", parameters, [&](const Json& i_Answer) {
            const auto result = CloudScriptResult::Build<ChestsOpenResult>(i_Answer);
            if (i_bNow) LivePlayer().ChangeBalance("CP", -price);
            ChestsUtility::UpdateChests(result->chests);
            for (const Reward& reward : result->chestRewards) RewardUtility::GrantRewardToUser(reward);
        });
    }

    DateTime now = DateTime(2030, 1, 1, 12).As(DateTime::Kind::Utc);
    int matches = 0;

private:
    bool ChangeChest(const char* i_Function, int i_Slot, int i_Vouchers) {
        const Json parameters = Json::Object({{"slot", i_Slot}, {"amount", i_Vouchers}});
        return Do(i_Function, parameters, [&](const Json& i_Answer) {
            ChestsUtility::UpdateChests(CloudScriptResult::Build<ChestsResult>(i_Answer)->chests);
            if (i_Vouchers)
                LivePlayer().Get<PUD_CustomCurrencies>().ChangeAmount(ChestsUtility::c_VoucherCurrency, -i_Vouchers);
        });
    }
    std::shared_ptr<EmbeddedBackend> m_Backend;
    int64_t m_Choices = 0;
};

} // namespace backend
