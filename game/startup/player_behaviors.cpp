/*
 * Fetches the player's state with one backend call and spreads it over the game during startup.
 * IbInitPlayer puts the answer on the owner's blackboard; the InitPlayerPart steps and
 * IbClaimOffers read it there, so they have to run after it, and without it they do nothing. The
 * remaining steps do not read that answer: they work from title data, user data, deep links and
 * the current account, and set up notifications, dates, reports, options and patches.
 */
#include "game/startup/player_behaviors.h"

#include "engine/services/device.h"
#include "engine/services/services.h"
#include "framework/backend/account.h"
#include "framework/backend/balances.h"
#include "game/app/links.h"
#include "game/common/analytics.h"
#include "game/common/game_options.h"
#include "game/common/load_times.h"
#include "game/meta/events/delayed_dates.h"
#include "game/player/application_context.h"
#include "game/player/notifications.h"
#include "game/player/pending_rewards.h"
#include "game/requests/functions/player.h"
#include "game/requests/functions/store.h"
#include "game/results/profile/player_results.h"
#include "game/results/store/offer_results.h"
#include "game/startup/function_answer.h"
#include "game/titledata/client_patches.h"
#include "game/titledata/hangar/hangar.h"
#include "game/titledata/match/auto_aim.h"
#include "game/userdata/profile/account.h"

namespace game {

using InitPlayerResultPtr = std::shared_ptr<const InitPlayerResult>;

// Type and family of the system are fixed words here; the other values are asked from Device, with
// the memory in megabytes.
static Json DescribeMachine() {
    return Json::Object({{"deviceUniqueIdentifier", Device::uniqueId()},
                         {"deviceModel", Device::model()},
                         {"deviceType", "Desktop"},
                         {"operatingSystem", Device::system()},
                         {"operatingSystemFamily", "Linux"},
                         {"processorCount", Device::processorCount()},
                         {"systemMemorySize", Device::memoryMegabytes()}});
}

// Sends the region, waits for the answer and completes either without an error or with
// InitPlayerFailed and the backend's own error.
Routine IbInitPlayer::Run() {
    LoadTimes::Detail time(LoadTimes::c_Player);
    Json parameters = Json::Object({{"country", Device::region()}});
    // Both tests are needed: the hook is null until somebody sets it, and then nothing about the
    // machine is sent. Once set, it is asked at each run, so a changed consent counts from the
    // next start.
    if (s_MayDescribeMachine && s_MayDescribeMachine()) parameters.Set("systemInfo", DescribeMachine());
    auto answer = AskFunction<InitPlayerResult>(PlayFabHandlers::Main::InitPlayer, parameters);
    co_await answer;
    auto* account = ZoPlayFabManager::instance();
    // The region of this machine only fills a gap; a country code that the account already has
    // stays.
    if (account && account->currentUserCountryCode().empty()) account->SetCurrentUserCountryCode(Device::region());
    // Stored before Complete, so that it is in place when the next steps look for it. After a
    // failed call the result is empty, which its readers test for.
    OwnerBlackboard().SetObject(InitializationKeys::InitPlayerResult, answer.value().result);
    Complete(answer.value().result ? InitializationError()
                                   : InitializationBehaviorError{"InitPlayerFailed", answer.value().error});
}

// Final, so that a part cannot skip the test for a result. A missing one is no error here, since
// IbInitPlayer has already reported the failure. The local shared pointer keeps the result alive
// while Take works with a reference to it.
InitializationError InitPlayerPart::Run() {
    if (auto result = OwnerBlackboard().Get<InitPlayerResultPtr>(InitializationKeys::InitPlayerResult)) Take(*result);
    return {};
}
// Goes through the currencies that the answer names; others are not touched here.
void IbInitPlayerCurrencies::Take(const InitPlayerResult& i_Result) {
    for (const auto& [code, amount] : i_Result.virtualCurrencies) ZoPlayFabEconomy::SetLocalCurrencyMain(code, amount);
}
void IbInitPlayerDataAndStatistics::Take(const InitPlayerResult& i_Result) {
    ApplicationContext::userMain()->InitUserId(i_Result.marrowbyUserId);
    ApplicationContext::userMain()->InitPlayerDataAndStatistics(i_Result.playerData, i_Result.playerStatistics);
}
void IbInitPlayerFerrowActions::Take(const InitPlayerResult& i_Result) {
    ApplicationContext::userMain()->SetHasFerrowActions(i_Result.bHasFerrowActions);
}

// Asks for the offers only if the first call has counted some, and turns what comes back into
// pending rewards.
Routine IbClaimOffers::Run() {
    const auto player = OwnerBlackboard().Get<InitPlayerResultPtr>(InitializationKeys::InitPlayerResult);
    // With no result or a count of 0 the step completes at once and saves a call. Each way out of
    // this routine has to call Complete, as the startup learns the outcome from that.
    if (!player || player->numOffersToClaim < 1) {
        Complete({});
        co_return;
    }
    auto answer = AskFunction<OffersClaimResult>(PlayFabHandlers::Main::OffersClaim, Json::Object());
    co_await answer;
    // Nothing has been added to the pending rewards at this point, so a failed claim leaves them
    // as they were.
    if (!answer.value().result) {
        Complete(InitializationBehaviorError{"ClaimOffersFailed", answer.value().error});
        co_return;
    }
    PendingRewards& pending = ApplicationContext::userMain()->pendingRewards();
    // Taken by value because the source is rewritten: the mark goes on the copy and the answer
    // stays as it came.
    for (Reward reward : answer.value().result->rewards) {
        reward.source.type = Reward::SourceType::Offers;
        pending.AddPendingReward(reward, false);
    }
    Complete({});
}

// Fills the same list whose count SendChoicesBefore looks at before a change of player.
InitializationError IbBeNotifications::Run() {
    ApplicationContext::userMain()->beNotifications().Load();
    return {};
}

InitializationError IbLiveOps::Run() {
    DelayedDates::ShiftAll();
    return {};
}

// The event is a path of four parts: a newcomer with the id "A1" gives MAINMENU, Login, New, A1,
// anybody else has Existing in the third place.
InitializationError IbGameAnalytics::Run() {
    const std::string id = ZoPlayFabManager::currentUserPlayFabIdMain();
    GA::SetExternalUserIdMain(id);
    GA::NewDesignEventMain({"MAINMENU", "Login", ZoPlayFabManager::isNewUserMain() ? "New" : "Existing", id});
    return {};
}
// A report carries two ids: the one of PlayFab as its user, and the userId of the game's own
// context under the key "account".
InitializationError IbFirebase::Run() {
    auto& reports = Services::Get<CrashReports>();
    reports.SetUser(ZoPlayFabManager::currentUserPlayFabIdMain());
    // Who has played under several accounts before a crash left them all here.
    reports.SetKey("account", std::to_string(ApplicationContext::userMain()->userId()),
                   CrashReports::IfThere::AddAnother);
    return {};
}

// Copies the tuning from the title data into the options. They are copies, so title data that
// changes afterwards has no effect on them until this step runs again.
InitializationError IbAimAssist::Run() {
    const AutoAimConfig& config = *GamePlayFab::Get<PTD_AutoAimConfig>();
    const AutoAimConfig::GameplayConfig& play = config.gameplay;
    // Without a toggle the player could not switch auto aim on again, so an "off" from earlier
    // must not stay. With the toggle enabled his own choice is left alone.
    if (!config.settings.bToggleEnabled) GameOptions::Set_AutoAimEnabledMain(true);
    GameOptions::Set_AutoAimLockTimeMain(play.lockTime);
    GameOptions::Set_AutoAimBlendTimeMain(play.blendTime);
    GameOptions::Set_AutoAimHandleFireMain(play.bHandleFire);
    GameOptions::Set_AutoAimHandleOverheatMain(play.bHandleOverheat);
    GameOptions::Set_AutoAimAllowFireWithoutTargetMain(play.bAllowFireWithoutTarget);
    GameOptions::Set_AutoAimReleaseTargetOnReloadAndOverheatMain(play.bReleaseTargetOnReloadAndOverheat);
    GameOptions::Set_AutoAimReleaseTargetOnRollMain(play.bReleaseTargetOnRoll);
    GameOptions::Set_AutoAimCanAimUnitsMain(play.bCanAimUnits);
    GameOptions::Set_AutoAimCameraFovMultiplierMain(play.cameraFovMultiplier);
    GameOptions::Set_AutoAimHumanFilterFactorMain(play.humanFilterFactor);
    return {};
}

// Overwrites the option at each run, so a value set by other means lasts only until the next
// start.
InitializationError IbExperimentalCamera::Run() {
    GameOptions::Set_UseExperimentalCameraMain(GamePlayFab::Get<PTD_AircraftCameraConfig>()->bUseExeperimentalCamera);
    return {};
}

// Campaigns from a link replace those of the backend, they are not added to them. If the link
// names "b" and the backend has chosen "a" and "c", only "b" is applied; without a link it is "a"
// and "c", in that order. With neither, Apply gets an empty list.
InitializationError IbApplyClientPatches::Run() {
    std::vector<std::string> ids = DeepLinks::Campaigns(); // else those that the backend has chosen for him
    if (ids.empty())
        for (const auto campaign : *GamePlayFab::Get<PUD_AbPatchCampaigns>()) ids.push_back(campaign->id);
    GamePlayFab::Get<PTD_ClientPatches>()->Apply(ids);
    return {};
}

} // namespace game
