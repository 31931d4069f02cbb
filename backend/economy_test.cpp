// The player as the running game has him, and as the backend does: whatever he does, both must agree.
#include "backend/embedded_fixture.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "game/economy/aircraft_currencies.h"
#include "game/economy/rewards.h"
#include "game/economy/tiers.h"
#include "game/economy/workshop.h"
#include "game/meta/chests.h"
#include "game/records/match_results.h"
#include "game/results/match/collect_battle_result.h"
#include "game/results/store/chest_results.h"

namespace backend {
namespace {

class Economy : public Embedded {
protected:
    Economy() {
        server->SetClock([this] { return now; });
        Login("device");
        CurrentTitleData()
            ->GetEntry(ZoName("CloudScriptConfig"))
            ->Parse(R"({"common":{"max_time":"0","max_requests":"1000000"}})");
        LoadTitleData();
        CurrentTitleData()
            ->GetEntry(ZoName("CloudScriptConfig"))
            ->Parse(R"({"common":{"max_time":"0","max_requests":"1000000"}})");
        LoadPlayerAndMoney();
    }
    void LoadPlayerAndMoney() {
        auto result = CloudScriptResult::Build<InitPlayerResult>(Ask("InitPlayer").resObject);
        ASSERT_TRUE(result);
        ApplicationContext::userMain()->InitPlayerDataAndStatistics(result->playerData, result->playerStatistics);
        for (const auto& [code, amount] : result->virtualCurrencies)
            ZoPlayFabEconomy::SetLocalCurrencyMain(code, amount);
    }
    // Everything that the economy changes.
    std::map<std::string, std::string> Holdings() {
        PlayerState& p = LivePlayer();
        std::map<std::string, std::string> all;
        for (const char* code : Player::c_Currencies) all[code] = std::to_string(p.Balance(code));
        for (const char* name : Player::c_Statistics) all[name] = std::to_string(p.Statistic(name));
        auto add = [&](const char* i_Key, const ZoGamePlayFabPlayerDataEntry& i_Document) {
            all[i_Key] = i_Document.ToJson().Write();
        };
        add("hangar", p.Get<PUD_Hangar>());
        add("owned", p.Get<PUD_OwnedAircraftsInfo>());
        add("currencies", p.Get<PUD_AircraftCurrencies>());
        add("custom", p.Get<PUD_CustomCurrencies>());
        add("consumables", p.Get<PUD_Consumables>());
        add("tiers", p.Get<PUD_UnlockedTiers>());
        add("rewarded", p.Get<PUD_RewardedTiers>());
        add("chests", p.Get<PUD_Chests>());
        add("trophies", p.Get<PUD_Trophies>());
        add("summary", p.Get<PUD_MatchesSummary>());
        add("skins", p.Get<PUD_AircraftsSkins>());
        add("figures", p.Get<PUD_AircraftsStatistics>());
        add("fights", p.Get<PUD_FightStats>());
        for (const auto& aircraft : p.Title<PTD_AircraftsPurchase>()) {
            add((aircraft->id + " depot").c_str(), p.Depot(aircraft->id));
            add((aircraft->id + " equip").c_str(), p.Equip(aircraft->id));
        }
        return all;
    }
    template <class F>
    bool Do(const char* i_Function, const Json& i_Parameters, F i_Locally) {
        const auto response = Ask(i_Function, i_Parameters);
        EXPECT_EQ(response.error, "") << i_Function;
        if (response.exception) return false;
        i_Locally(response.resObject);
        return true;
    }

    bool Buy(const ItemPlace& i_Item, int i_TargetLevel) {
        Json parameters = Json::Object({{"aircraftId", i_Item.aircraftId},
                                        {"type", ItemTypeMethods::GetValue(i_Item.type)},
                                        {"itemId", i_Item.itemId},
                                        {"socketId", i_Item.socketId},
                                        {"targetLevel", i_TargetLevel}});
        return Do(i_TargetLevel == 1 ? "BuyItem" : "UpgradeItem", parameters, [&](const Json&) {
            EXPECT_TRUE(ChangeLivePlayer([&](PlayerState& p) {
                i_TargetLevel == 1 ? Workshop::BuyItem(i_Item, p) : Workshop::UpgradeItem(i_Item, i_TargetLevel, p);
            }));
        });
    }
    void Fly(bool i_bWin) {
        const std::string match = "match " + std::to_string(++matches);
        const std::string me = ZoPlayFabManager::currentUserPlayFabIdMain();
        Do("StartBattle_Client",
           Json::Object({{"matchId", match}, {"playerList", Json::Array({Json::Object({{"playerId", me}})})}}),
           [](const Json&) {});
        const int64_t began = now.unixSeconds();
        now = now.AddSeconds(180);
        GameModeResults results;
        results.gameModeId = "gm_dogfight";
        results.winnerTeamName = i_bWin ? "own" : "other";
        PlayerResults& player = results.GetOrAddTeam("own").GetOrAddPlayer(me);
        player.hangarSize = player.remainingAircrafts = 2;
        player.counts.destroyedAircrafts = player.counts.destroyedEntities = 2;
        player.counts.damageDealt = 900;
        for (const std::string& aircraft : ApplicationContext::userMain()->hangar().GetHangarAircraftIDs())
            if (!aircraft.empty()) player.GetOrAddAircraft(aircraft).flightTime = 80;
        Do("EndBattleClient",
           Json::Object(
               {{"matchId", match}, {"mST", began}, {"mET", now.unixSeconds()}, {"res", results.ToJson()}}),
           [](const Json&) {});
        Collect();
    }
    void Collect() {
        Do("CollectBattle", Json::Object(), [](const Json& i_Answer) {
            CloudScriptResult::Build<CollectBattleResult>(i_Answer)->Apply();
            ApplicationContext::userMain()->statistics().UpdateUserStatsWithRewards();
        });
    }
    bool OpenChest(int i_Slot, bool i_bNow) {
        const int price = ChestsUtility::GetChestCurrentOpenNowVcpCostBySlot(i_Slot, LivePlayer(), now);
        return Do("ChestsOpen",
                  Json::Object({{"slot", i_Slot}, {"openNow", i_bNow}, {"estimatedOpenNowPriceAmount", price}}),
                  [&](const Json& i_Answer) {
                      auto result = CloudScriptResult::Build<ChestsOpenResult>(i_Answer);
                      if (i_bNow) LivePlayer().ChangeBalance("CP", -price);
                      ChestsUtility::UpdateChests(result->chests);
                      for (const Reward& reward : result->chestRewards) RewardUtility::GrantRewardToUser(reward);
                  });
    }
    bool ChangeChest(const char* i_Function, int i_Slot, int i_Amount = 0) {
        return Do(i_Function, Json::Object({{"slot", i_Slot}, {"amount", i_Amount}}), [&](const Json& i_Answer) {
            ChestsUtility::UpdateChests(CloudScriptResult::Build<ChestsResult>(i_Answer)->chests);
            if (i_Amount) LivePlayer().Get<PUD_CustomCurrencies>().ChangeAmount("battlechestvoucher", -i_Amount);
        });
    }
    void Place(int i_Slot, const std::string& i_Aircraft, int i_Id) { // the choice rides on the next call
        ApplicationContext::userMain()->hangar().ModifyHangarSlot(i_Slot, i_Aircraft);
        BeNotifications& choices = ApplicationContext::userMain()->beNotifications();
        Json choice = choices.TakeEntries()[0];
        choice.Set("id", i_Id);
        choices.Restart();
        Do("Handlers.forceProcessNotifications",
           Json::Object({{"notifications", Json::Object({{"entries", Json::Array({choice})}})}}), [](const Json&) {});
    }
    DateTime now = DateTime(2030, 1, 1, 12).As(DateTime::Kind::Utc);
    int matches = 0;
    LogCapture silence;
};

TEST_F(Economy, ThePlayerIsTheSameOnBothSidesWhateverHeDoes) {
    Random random(7);
    std::map<std::string, int> done;
    for (int step = 0; step < 1000; ++step) {
        std::string action;
        bool bDone = true;
        auto anyAircraft = [&] { // also ones that he lacks
            const auto& all = *GamePlayFab::Get<PTD_AircraftsPurchase>();
            return all.GetEntryByIndex(random.Range(0, all.entriesCount()))->id;
        };
        switch (random.Range(0, 10)) {
            case 0:
            case 1:
            case 2: {
                Fly(random.Range(0, 3) > 0);
                action = "fly";
                break;
            }
            case 3:
            case 4:
            case 5: {
                const std::string aircraft = anyAircraft();
                const auto lines = ItemLines::Of(aircraft);
                const ItemLine& line = lines[size_t(random.Range(0, int(lines.size())))];
                const std::string id = line.ids[size_t(random.Range(0, int(line.ids.size())))];
                const int owned = ItemLines::OwnedLevel(LivePlayer().Depot(aircraft), line.type, id, line.socketId);
                bDone = Buy({aircraft, line.type, id, line.socketId}, owned + random.Range(1, 3));
                action = owned ? "upgrade" : "buy";
                break;
            }
            case 6:
                action = "start chest";
                bDone = ChangeChest("ChestsStartUnlock", random.Range(0, 6));
                break;
            case 7: {
                now = now.AddSeconds(random.Range(0, 8000));
                const int slot = random.Range(0, 6);
                const bool bNow = random.Range(0, 4) == 0 && !ChestsUtility::IsSlotClaimable(slot, LivePlayer(), now);
                action = bNow ? "open chest now" : "open chest";
                bDone = OpenChest(slot, bNow);
                break;
            }
            case 8: {
                action = "slot";
                const int slot = random.Range(0, 6);
                const bool bConvert = random.Range(0, 2) == 0;
                bDone = Do("BuySlot", Json::Object({{"slotId", slot}, {"isVCConvAllowed", bConvert}}),
                           [&](const Json&) {
                               EXPECT_TRUE(ChangeLivePlayer(
                                   [&](PlayerState& p) { Workshop::BuySlot(slot, bConvert, p); }));
                           });
                break;
            }
            default: {
                action = random.Range(0, 2) ? "tier" : "place";
                if (action == "tier") {
                    bDone = Do("Tiers.claimTierRewards", Json::Object({{"tier", random.Range(0, 4)}}),
                               [&](const Json& i_Answer) {
                                   auto result = CloudScriptResult::Build<ClaimTierRewardsResult>(i_Answer);
                                   GamePlayFab::Get<PUD_RewardedTiers>()->Update(result->rewardedTiers);
                                   for (const Reward& reward : result->grantedRewards)
                                       RewardUtility::GrantRewardToUser(reward);
                               });
                } else {
                    data::Hangar& hangar = ApplicationContext::userMain()->hangar();
                    const std::string aircraft = anyAircraft();
                    const int slot = random.Range(0, hangar.slotCount());
                    bDone = hangar.GetAircraftById(aircraft) && !hangar.GetSlotIdByAircraft(aircraft);
                    if (bDone) Place(slot, aircraft, step);
                }
            }
        }
        ++done[action + (bDone ? "" : ", refused")];
        const auto here = Holdings();
        LoadPlayerAndMoney();
        const auto there = Holdings();
        for (const auto& [key, value] : there)
            ASSERT_EQ(here.at(key), value) << "step " << step << ": " << action << ", " << key;
    }
    for (const char* action : {"fly", "upgrade", "upgrade, refused", "buy", "buy, refused", "start chest",
                               "start chest, refused", "open chest", "open chest, refused", "open chest now", "slot",
                               "slot, refused", "tier", "tier, refused", "place"})
        EXPECT_GT(done[action], 0) << action;
}

} // namespace
} // namespace backend
