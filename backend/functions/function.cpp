#include "backend/functions/function.h"

#include <set>

namespace backend {

static std::map<std::string, Function::Run>& Functions() {
    static std::map<std::string, Function::Run> functions;
    return functions;
}
Function::Function(const char* i_Name, Run i_Run) { Functions()[i_Name] = i_Run; }
Function::Run Function::Find(const std::string& i_Name) {
    auto found = Functions().find(i_Name);
    return found == Functions().end() ? nullptr : found->second;
}

bool Function::IsPlanned(const std::string& i_Name) {
    static const std::set<std::string> s_Names{
        "GetRefreshedPatchedTitleData", "InitPlayer", "StartDeletePlayer", "CancelDeletePlayer",
        "AccountLinking.notifyLinked", "AccountLinking.notifyUnlinked", "Handlers.forceProcessNotifications", "FerrowActions.process",
        "DeepLinks.grantReward", "Socials.claimSocialRewards", "RateUsGrantReward", "PublicPlayerProfile.getPublicProfile",
        "Inbox.getMessages", "Inbox.claimRewardMessage", "RetentionCalendar.claimStepReward", "BuySlot", "BuyItem", "PromoteItem",
        "UpgradeItem", "AircraftsSkins.buySkin", "Traits.unlockTrait", "Traits.rerollTrait", "Tiers.claimTierRewards",
        "AircraftMastery.claimReward", "AircraftMastery.claimLast", "AircraftMastery.getAircraftMasteryLeaderboard", "ConvertExtraCards",
        "AircraftCurrencies.convertAllExtraParts", "SkillTrees.unlockSkill", "SkillTrees.drawSkill", "SkillTrees.claimBattleReward",
        "SkillTrees.claimBattleRewardBonus", "GetTeammates", "GetOpponents", "EndBattleClient", "unchanged", "CollectBattle",
        "ApplyAdsBattleRewardsBonus", "AwsStartMatchmaking", "AwsDescribeMatchmaking", "AwsStopMatchmaking", "GetPatchSegments",
        "GetPatchedTitleData", "GetHumanPlayers", "GetAiPlayers", "EndBattleServer", "Activities.refresh",
        "MilestoneEvents.getLeaderboard", "MilestoneEvents.getHeroRanking", "Achievements.claimStep", "GetDailyTasks",
        "CollectDailyTasksRewards", "DoubleTaskRewardWithAd", "SpeedUpDailyTaskProgress", "ChangeDailyTask", "BattlePass.claimRewards",
        "BattlePass.claimLoopReward", "BattlePass.progressWithVcp", "BattlePass.completeTaskWithAd", "StartLeagueSeason",
        "EndLeagueSeason", "ClaimAccountTrophiesReward", "ClaimLeagueAccountTrophiesReward", "GetLeagueSeasonLeaderboard",
        "GetRankLeaderboard", "spinWheel", "spinWheelFree", "spinWheelAds", "TradeShop.buyChest", "TradeShop.openSuperChest", "GetOffers",
        "OffersPurchase", "OffersClaim", "RedeemGiftCode", "ClaimGiftCode", "BuyConsumablesPack", "GetActiveModifiers", "BuyShopSilver",
        "BuyShopChest", "BuyShopChestFree", "buyFameShopEntry", "BuySalvageCoinsShopEntry", "ChestsStartUnlock", "ChestsReduceTimeAds",
        "ChestsReduceTimeVouchers", "ChestsOpen", "ApplyChestAdsRewardsBonus", "CreateSquadron", "ChangeCurrentSquadron",
        "GetFullSquadronInfo", "GetCurrentFullSquadronInfo", "SearchSquadrons", "JoinSquadron", "LeaveSquadron",
        "HandleCurrentSquadronJoinRequest", "KickCurrentSquadronMember", "SquadronsClient.promote", "SquadronsClient.demote",
        "GetCurrentSquadronChat", "SendCurrentSquadronChatMessage", "ClaimCurrentSquadronChest", "WarSeasonsUser.startSeason",
        "WarSeasonsUser.endSeason", "Lobby", "PlayWithSquadron.createLobby", "PlayWithSquadron.getLobby", "PlayWithSquadron.leaveLobby",
        "PlayWithSquadron.changeLobby", "PlayWithSquadron.sendInvitation", "PlayWithSquadron.inviteAll", "PlayWithSquadron.kickFromLobby",
        "PlayWithSquadron.setPlayerStatus", "PlayWithSquadron.answerInvitation", "PlayWithSquadron.sendLobbyTemplateMessage",
        "VipChat.accept", "VipChat.getMessages", "VipChat.sendMessage", "SynchUser", "AssignSlot", "BuyAircraft", "WaitForBattleResult",
        "MilestoneEvents.startAll", "MilestoneEvents.endAll",
    };
    return s_Names.count(i_Name) > 0;
}

} // namespace backend
