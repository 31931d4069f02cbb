// The functions of the backend by the names that it knows, and with each the word that chooses the text of its error popup.
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game {

// Gives callers a typed constant in place of a loose string, so a misspelt constant stops the
// build, while a misspelt literal inside one shows only when the call is made. A key holds two
// pointers and nothing else: it runs no call and keeps no state. Where a call takes a std::string,
// as ExecuteCloudScriptMain does, the key turns into its name and the error word stays behind. The
// constants are constexpr, so they are ready before any dynamic initialisation, and inline, so all
// sources that include them share one object. Nested namespaces let short names such as Create and
// Leave occur twice.
struct CloudScriptFunctionKey {
    // Points at text that the key neither copies nor frees, so the text must outlive the key. It
    // must not be null, since the conversion below builds a std::string from it. Comparing two of
    // these pointers compares addresses, not spelling.
    const char* name = "";
    // Keys that hold the same word get the same text, so rewording one popup can reword several. A
    // key made from one argument keeps the default.
    const char* errorCategory = "";
    // Not explicit, so a plain literal is accepted where a key is expected: "SynchUser" becomes a
    // key with that name and the default error word. It checks neither string.
    constexpr CloudScriptFunctionKey(const char* i_Name, const char* i_ErrorCategory = "")
        : name(i_Name), errorCategory(i_ErrorCategory) {}
    // Lets a key stand directly where Execute and its variants want a const std::string&. The
    // conversion builds a new string, a temporary that lives until the end of the calling
    // expression: Main::GetTeammates becomes "GetTeammates", and its ERR_MM is lost on the way.
    // Hold on to the key, not the string, where the error word is still needed.
    operator std::string() const { return name; }
};

namespace PlayFabHandlers {

namespace Main {
// Title data and player
inline constexpr CloudScriptFunctionKey GetRefreshedPatchedTitleData{"GetRefreshedPatchedTitleData"};
inline constexpr CloudScriptFunctionKey GetPatchedTitleData{"GetPatchedTitleData"};
// The spelling with an h is what is sent, so changing it here alone would ask the backend for
// another function.
inline constexpr CloudScriptFunctionKey SynchUser{"SynchUser"};
inline constexpr CloudScriptFunctionKey InitPlayer{"InitPlayer"};
inline constexpr CloudScriptFunctionKey StartDeletePlayer{"StartDeletePlayer", "ERR_START_DELETE"};
// Constant and backend differ in the verb: the call goes out as CancelDeletePlayer, while the
// error word follows the constant's Stop. Search for both when tracing it.
inline constexpr CloudScriptFunctionKey StopDeletePlayer{"CancelDeletePlayer", "ERR_STOP_DELETE"};
// The part before the dot belongs to the name. The conversion cuts nothing off, so the backend is
// asked for "AccountLinking.notifyLinked" as a whole.
inline constexpr CloudScriptFunctionKey NotifyAccountLink{"AccountLinking.notifyLinked", "ERR_NOTIFY_LINK"};
inline constexpr CloudScriptFunctionKey NotifyAccountUnlink{"AccountLinking.notifyUnlinked", "ERR_NOTIFY_UNLINK"};
inline constexpr CloudScriptFunctionKey MakeDeviceCode{"AccountLinking.makeDeviceCode", "ERR_DEVICE_CODE"};
inline constexpr CloudScriptFunctionKey UnlinkOtherDevices{"AccountLinking.unlinkOtherDevices", "ERR_UNLINK_DEVICE"};

// Hangar and equipment
inline constexpr CloudScriptFunctionKey BuySlot{"BuySlot"};
// The keys of this group give one argument and so keep the default error word. A word of their own
// would be the second argument, as with StartDeletePlayer.
inline constexpr CloudScriptFunctionKey AssignSlot{"AssignSlot"};
inline constexpr CloudScriptFunctionKey BuyAircraft{"BuyAircraft"};
inline constexpr CloudScriptFunctionKey BuyItem{"BuyItem"};
inline constexpr CloudScriptFunctionKey PromoteItem{"PromoteItem"};
inline constexpr CloudScriptFunctionKey UpgradeItem{"UpgradeItem"};

// Matchmaking
inline constexpr CloudScriptFunctionKey AwsStartMatchmaking{"AwsStartMatchmaking", "ERR_MM"};
// All five matchmaking keys carry ERR_MM: a failed start, a failed stop and a failed look-up of
// opponents read the same to the player.
inline constexpr CloudScriptFunctionKey AwsDescribeMatchmaking{"AwsDescribeMatchmaking", "ERR_MM"};
inline constexpr CloudScriptFunctionKey AwsStopMatchmaking{"AwsStopMatchmaking", "ERR_MM"};
inline constexpr CloudScriptFunctionKey GetTeammates{"GetTeammates", "ERR_MM"};
inline constexpr CloudScriptFunctionKey GetOpponents{"GetOpponents", "ERR_MM"};

// Battles
inline constexpr CloudScriptFunctionKey CollectBattle{"CollectBattle"};
inline constexpr CloudScriptFunctionKey GetHumanPlayers{"GetHumanPlayers"};
inline constexpr CloudScriptFunctionKey GetAiPlayers{"GetAiPlayers"};
inline constexpr CloudScriptFunctionKey EndBattleClient{"EndBattleClient"};
inline constexpr CloudScriptFunctionKey WaitForBattleResult{"WaitForBattleResult"};
// The sent name has an underscore, which EndBattleClient has not, so neither name can be derived
// from the other.
inline constexpr CloudScriptFunctionKey StartBattleClient{"StartBattle_Client", "ERR_START_BATTLE_CLIENT"};
inline constexpr CloudScriptFunctionKey ApplyAdsBattleRewardsBonus{"ApplyAdsBattleRewardsBonus",
                                                                   "ERR_COLLECT_APPLY_REWARD_BONUS"};

// Achievements and daily tasks
inline constexpr CloudScriptFunctionKey AchievementsClaimStep{"Achievements.claimStep", "ERR_ACHIEVEMENTS_CLAIM"};
// The five daily task keys have a word each, so the popup can tell a failed collection from a
// failed speed-up.
inline constexpr CloudScriptFunctionKey GetDailyTasks{"GetDailyTasks", "ERR_DAILYTASKS_GETTASK"};
inline constexpr CloudScriptFunctionKey CollectDailyTasksRewards{"CollectDailyTasksRewards", "ERR_DAILYTASKS_COLLECT"};
inline constexpr CloudScriptFunctionKey SpeedUpDailyTaskProgress{"SpeedUpDailyTaskProgress", "ERR_DAILYTASKS_SPEEDUP"};
inline constexpr CloudScriptFunctionKey ChangeDailyTask{"ChangeDailyTask", "ERR_DAILYTASKS_CHANGE"};
// The sent name lacks the Daily of the constant.
inline constexpr CloudScriptFunctionKey DoubleDailyTaskRewardWithAd{"DoubleTaskRewardWithAd",
                                                                    "ERR_DAILYTASKS_DOUBLEREWARD"};

// Modifiers and leagues
inline constexpr CloudScriptFunctionKey GetActiveModifiers{"GetActiveModifiers", "ERR_VIP"};
inline constexpr CloudScriptFunctionKey StartLeagueSeason{"StartLeagueSeason", "ERR_LEAGUE_SEASON"};
// Does not share its word with StartLeagueSeason: the start uses ERR_LEAGUE_SEASON, the end
// ERR_LEAGUES, so a text for one does not cover the other.
inline constexpr CloudScriptFunctionKey EndLeagueSeason{"EndLeagueSeason", "ERR_LEAGUES"};
inline constexpr CloudScriptFunctionKey ClaimTrophiesReward{"ClaimAccountTrophiesReward", "ERR_CLAIM_TROPHIES_REWARD"};
// What the constant calls Seasonal, the backend calls League. The two trophy claims differ in the
// sent name by that word alone, so mixing them up still asks for a function that exists, only the
// wrong one.
inline constexpr CloudScriptFunctionKey ClaimSeasonalTrophiesReward{"ClaimLeagueAccountTrophiesReward",
                                                                    "ERR_CLAIM_SEASONAL_TROPHIES_REWARD"};
inline constexpr CloudScriptFunctionKey GetLeagueSeasonLeaderboard{"GetLeagueSeasonLeaderboard"};
inline constexpr CloudScriptFunctionKey GetRankLeaderboard{"GetRankLeaderboard"};

// Offers and gift codes
inline constexpr CloudScriptFunctionKey OffersPurchase{"OffersPurchase", "ERR_OFFERS_PURCHASE"};
inline constexpr CloudScriptFunctionKey OffersClaim{"OffersClaim", "ERR_OFFERS_CLAIM"};
inline constexpr CloudScriptFunctionKey GetOffers{"GetOffers", "ERR_OFFERS"};
// The constant leads with the feature, the sent name with the verb: RedeemGiftCode here,
// ClaimGiftCode below.
inline constexpr CloudScriptFunctionKey GiftCodesRedeem{"RedeemGiftCode"};
inline constexpr CloudScriptFunctionKey GiftCodesClaim{"ClaimGiftCode"};

// Shop and chests
inline constexpr CloudScriptFunctionKey BuyConsumablesPack{"BuyConsumablesPack", "ERR_CONSUMABLES_BUYCONSUMABLESPACK"};
inline constexpr CloudScriptFunctionKey ChestsStartUnlock{"ChestsStartUnlock", "ERR_CHESTS_STARTUNLOCK"};
inline constexpr CloudScriptFunctionKey ChestsOpen{"ChestsOpen", "ERR_CHESTS_OPEN"};
inline constexpr CloudScriptFunctionKey ChestsReduceTimeAds{"ChestsReduceTimeAds", "ERR_CHESTS_REDUCETIME"};
// Shares its word with the ad variant above, so a failure reads the same whichever way the time
// was to be reduced.
inline constexpr CloudScriptFunctionKey ChestsReduceTimeVouchers{"ChestsReduceTimeVouchers", "ERR_CHESTS_REDUCETIME"};
// Carries the word of ChestsOpen, so a bonus that fails shows the text for a chest that would not
// open.
inline constexpr CloudScriptFunctionKey ApplyChestAdsRewardsBonus{"ApplyChestAdsRewardsBonus", "ERR_CHESTS_OPEN"};
inline constexpr CloudScriptFunctionKey BuyShopChest{"BuyShopChest", "ERR_MARKET_BUYCHEST"};
inline constexpr CloudScriptFunctionKey BuyShopChestFree{"BuyShopChestFree", "ERR_MARKET_BUYCHESTFREE"};
inline constexpr CloudScriptFunctionKey BuyShopSilver{"BuyShopSilver", "ERR_MARKET_BUYSILVER"};
// The same word as GetActiveModifiers: a text for ERR_VIP has to fit both a purchase and a mere
// query.
inline constexpr CloudScriptFunctionKey BuyVip{"BuyVip", "ERR_VIP"};
inline constexpr CloudScriptFunctionKey BuySalvageCoinsShopEntry{"BuySalvageCoinsShopEntry",
                                                                 "ERR_MARKET_BUYCONVERSION"};
// Sent with a small b, unlike the other shop functions here; the key passes the case on as
// written.
inline constexpr CloudScriptFunctionKey BuyFameShopEntry{"buyFameShopEntry", "ERR_MARKET_BUYFAME"};
inline constexpr CloudScriptFunctionKey ConvertExtraCards{"ConvertExtraCards", "ERR_EXTRA_PARTS"};
// Not the name above with All added: the backend has this one under AircraftCurrencies and says
// Parts where the constant says Cards. Both conversions share ERR_EXTRA_PARTS.
inline constexpr CloudScriptFunctionKey ConvertAllExtraCards{"AircraftCurrencies.convertAllExtraParts",
                                                             "ERR_EXTRA_PARTS"};

// Milestone events
inline constexpr CloudScriptFunctionKey StartMilestoneEvents{"MilestoneEvents.startAll", "ERR_EVENTS"};
inline constexpr CloudScriptFunctionKey EndMilestoneEvents{"MilestoneEvents.endAll", "ERR_EVENTS"};
inline constexpr CloudScriptFunctionKey GetMilestoneEventLeaderboard{"MilestoneEvents.getLeaderboard"};
// The sent name mentions neither squadron nor war, so a search for those words in the backend's
// names misses it.
inline constexpr CloudScriptFunctionKey GetSquadronWarLeaderboard{"MilestoneEvents.getHeroRanking"};

// Wheel
inline constexpr CloudScriptFunctionKey SpinWheel{"spinWheel", "ERR_SPIN_WHEEL"};
// The three spins are separate functions rather than one with a parameter, so the caller picks the
// way of paying by picking the key. They fail with one text.
inline constexpr CloudScriptFunctionKey SpinWheelFree{"spinWheelFree", "ERR_SPIN_WHEEL"};
inline constexpr CloudScriptFunctionKey SpinWheelAds{"spinWheelAds", "ERR_SPIN_WHEEL"};

// Traits and tiers
inline constexpr CloudScriptFunctionKey UnlockTrait{"Traits.unlockTrait", "ERR_TRAIT_UNLOCK"};
inline constexpr CloudScriptFunctionKey AircraftTraitsReroll{"Traits.rerollTrait", "ERR_TRAIT_REROLL"};
inline constexpr CloudScriptFunctionKey ClaimTierRewards{"Tiers.claimTierRewards", "ERR_TIER_CLAIM"};

// Inbox and retention
inline constexpr CloudScriptFunctionKey GetInboxMessages{"Inbox.getMessages"};
inline constexpr CloudScriptFunctionKey ClaimInboxRewardMessage{"Inbox.claimRewardMessage"};
inline constexpr CloudScriptFunctionKey RetentionCalendarClaimStepReward{"RetentionCalendar.claimStepReward",
                                                                         "ERR_CLAIM_STEP_REWARD"};
inline constexpr CloudScriptFunctionKey RateUsGrantReward{"RateUsGrantReward", "ERR_RATEUS_GRANT"};

// Trade shop
inline constexpr CloudScriptFunctionKey BuyTradeShopChest{"TradeShop.buyChest", "ERR_TRADESHOP_OPENCHEST"};
inline constexpr CloudScriptFunctionKey OpenTradeShopSuperChest{"TradeShop.openSuperChest",
                                                                "ERR_TRADESHOP_OPENSUPERCHEST"};

// Battle pass
inline constexpr CloudScriptFunctionKey BattlePassClaimRewards{"BattlePass.claimRewards", "ERR_BATTLEPASS"};
// One word for all five battle pass keys in this list, from claiming to buying premium.
inline constexpr CloudScriptFunctionKey BattlePassClaimLoopReward{"BattlePass.claimLoopReward", "ERR_BATTLEPASS"};
inline constexpr CloudScriptFunctionKey BattlePassProgressWithVcp{"BattlePass.progressWithVcp", "ERR_BATTLEPASS"};
inline constexpr CloudScriptFunctionKey BattlePassBuyPremium{"BattlePass.buyPremium", "ERR_BATTLEPASS"};
inline constexpr CloudScriptFunctionKey BattlePassCompleteTaskWithAd{"BattlePass.completeTaskWithAd", "ERR_BATTLEPASS"};

// Activities and masteries
inline constexpr CloudScriptFunctionKey ActivitiesRefresh{"Activities.refresh", "ERR_ACTIVITIES"};
inline constexpr CloudScriptFunctionKey AircraftMasteryClaimReward{"AircraftMastery.claimReward", "ERR_PLANE_MASTERY"};
inline constexpr CloudScriptFunctionKey AircraftMasteryClaimLast{"AircraftMastery.claimLast", "ERR_PLANE_MASTERY"};
// The sent name repeats the feature after the dot. Unlike the two claims above, it has no error
// word of its own.
inline constexpr CloudScriptFunctionKey AircraftMasteryGetLeaderboard{"AircraftMastery.getAircraftMasteryLeaderboard"};

// Server-driven actions, links, socials, profile
inline constexpr CloudScriptFunctionKey ProcessFerrowActions{"FerrowActions.process", "ERR_FERROW"};
inline constexpr CloudScriptFunctionKey DeepLinksGrantReward{"DeepLinks.grantReward", "ERR_DL"};
inline constexpr CloudScriptFunctionKey ClaimSocialRewards{"Socials.claimSocialRewards"};
inline constexpr CloudScriptFunctionKey ChooseCountry{"Account.chooseCountry"};
inline constexpr CloudScriptFunctionKey AskHost{"Support.ask", "ERR_SUPPORT"};
// Asks for the same backend function as Profile::GetPublicProfile. Only the error word differs,
// ERR_PUBLIC_PROFILE here and ERR_PROFILE there, so the choice of key decides the text and not the
// answer. A new name has to be entered in both.
inline constexpr CloudScriptFunctionKey GetProfile{"PublicPlayerProfile.getPublicProfile", "ERR_PUBLIC_PROFILE"};
} // namespace Main

namespace BeNotifications {
inline constexpr CloudScriptFunctionKey ForceProcess{"Handlers.forceProcessNotifications", "ERR_NOTIFICATIONS"};
} // namespace BeNotifications

namespace Lobby {
// All ten lobby keys share ERR_LOBBY, so the popup's word alone does not tell which action failed.
inline constexpr CloudScriptFunctionKey Create{"PlayWithSquadron.createLobby", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey Get{"PlayWithSquadron.getLobby", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey Leave{"PlayWithSquadron.leaveLobby", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey Change{"PlayWithSquadron.changeLobby", "ERR_LOBBY"};
// From here on several constants part from the sent verb: InvitePlayer is sendInvitation,
// KickPlayer is kickFromLobby, ReplyInvitation is answerInvitation.
inline constexpr CloudScriptFunctionKey InvitePlayer{"PlayWithSquadron.sendInvitation", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey InviteAll{"PlayWithSquadron.inviteAll", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey KickPlayer{"PlayWithSquadron.kickFromLobby", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey SetPlayerStatus{"PlayWithSquadron.setPlayerStatus", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey ReplyInvitation{"PlayWithSquadron.answerInvitation", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey SendMessage{"PlayWithSquadron.sendLobbyTemplateMessage", "ERR_LOBBY"};
} // namespace Lobby

namespace Profile {
inline constexpr CloudScriptFunctionKey GetPublicProfile{"PublicPlayerProfile.getPublicProfile", "ERR_PROFILE"};
} // namespace Profile

namespace SkillTree {
// The error words of the skill tree are in mixed case after ERR_, unlike those in Main. Copy them
// exactly when adding a text.
inline constexpr CloudScriptFunctionKey DrawSkill{"SkillTrees.drawSkill", "ERR_DrawSkill"};
inline constexpr CloudScriptFunctionKey UnlockSkill{"SkillTrees.unlockSkill", "ERR_UnlockSkill"};
inline constexpr CloudScriptFunctionKey ClaimSkillBattleReward{"SkillTrees.claimBattleReward",
                                                               "ERR_ClaimSkillBattleReward"};
inline constexpr CloudScriptFunctionKey ClaimSkillBattleRewardBonus{"SkillTrees.claimBattleRewardBonus",
                                                                    "ERR_ClaimSkillBattleRewardBonus"};
} // namespace SkillTree

namespace AircraftSkins {
// Both words are plural in the sent name, AircraftsSkins, but not in the namespace.
inline constexpr CloudScriptFunctionKey BuySkin{"AircraftsSkins.buySkin", "ERR_BuySkin"};
} // namespace AircraftSkins

namespace Squadron {
inline constexpr CloudScriptFunctionKey Create{"CreateSquadron", "ERR_CREATE_SQUADRON"};
// Shares ERR_CREATE_SQUADRON with Create, so that text must also make sense to a player who was
// changing a squadron.
inline constexpr CloudScriptFunctionKey Edit{"ChangeCurrentSquadron", "ERR_CREATE_SQUADRON"};
inline constexpr CloudScriptFunctionKey GetOtherSquadronInfo{"GetFullSquadronInfo", "ERR_SQUADRON"};
// The sent name differs from the one above by Current, and the error word differs too.
inline constexpr CloudScriptFunctionKey GetCurrentSquadronInfo{"GetCurrentFullSquadronInfo",
                                                               "ERR_GET_CURRENT_SQUADRON"};
inline constexpr CloudScriptFunctionKey Search{"SearchSquadrons", "ERR_SEARCH_SQUADRON"};
inline constexpr CloudScriptFunctionKey Join{"JoinSquadron", "ERR_JOIN_SQUADRON"};
inline constexpr CloudScriptFunctionKey Leave{"LeaveSquadron", "ERR_LEAVE_SQUADRON"};
inline constexpr CloudScriptFunctionKey HandleJoinRequest{"HandleCurrentSquadronJoinRequest",
                                                          "ERR_JOIN_REQUEST_SQUADRON"};
inline constexpr CloudScriptFunctionKey GetChat{"GetCurrentSquadronChat"};
inline constexpr CloudScriptFunctionKey SendChatMessage{"SendCurrentSquadronChatMessage"};
inline constexpr CloudScriptFunctionKey ClaimChest{"ClaimCurrentSquadronChest", "ERR_SQUADRON"};
inline constexpr CloudScriptFunctionKey KickMember{"KickCurrentSquadronMember", "ERR_KICK_SQUADRON"};
// Promotion and demotion go to SquadronsClient, while the other member actions have names without
// a prefix.
inline constexpr CloudScriptFunctionKey PromoteMember{"SquadronsClient.promote", "ERR_PROMOTE_MEMBER"};
inline constexpr CloudScriptFunctionKey DemoteMember{"SquadronsClient.demote", "ERR_DEMOTE_MEMBER"};
inline constexpr CloudScriptFunctionKey StartWarSeason{"WarSeasonsUser.startSeason", "ERR_SQUADRON_WAR_SEASON"};
// Carries the word of the milestone events, not the ERR_SQUADRON_WAR_SEASON of the start.
inline constexpr CloudScriptFunctionKey EndWarSeason{"WarSeasonsUser.endSeason", "ERR_EVENTS"};
} // namespace Squadron

namespace VipChat {
inline constexpr CloudScriptFunctionKey Accept{"VipChat.accept", "ERR_VIP_CHAT_ACCEPT"};
inline constexpr CloudScriptFunctionKey GetMessages{"VipChat.getMessages"};
// Has the same short name as Lobby::SendMessage, so code that opens both namespaces with using
// must still qualify it.
inline constexpr CloudScriptFunctionKey SendMessage{"VipChat.sendMessage", "ERR_VIP_CHAT_SEND_MESSAGE"};
} // namespace VipChat

} // namespace PlayFabHandlers

} // namespace game
