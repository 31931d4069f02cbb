// The states of the login in their order, with the number under which each is counted, and the work that each does. Those that
// do nothing yet pass at once; what they are for says the feature that fills them.
#include "engine/services/device.h"
#include "game/app/links.h"
#include "game/player/application_context.h"
#include "game/startup/account_deletion.h"
#include "game/startup/bundle_behaviors.h"
#include "game/startup/claim_behaviors.h"
#include "game/startup/data_behaviors.h"
#include "game/startup/hangar_music.h"
#include "game/startup/host_behavior.h"
#include "game/startup/initialization.h"
#include "game/startup/login_behaviors.h"
#include "game/startup/player_behaviors.h"
#include "game/titledata/datasets.h"

namespace game {

// The fold adds the pieces from left to right, and Try executes them in that order. Each Add<...>
// has the signature of StateEntry::addBehaviors, so the table can point to it directly.
template <class... Behaviors>
static void Add(InitializationState& i_State) {
    (i_State.AddBehavior<Behaviors>(), ...);
}
// Only the key is kept here; the text is looked up when the state runs, in the language of that
// moment.
static void Tell(InitializationState& i_State, const char* i_InfoKey) {
    i_State.AddBehavior<IbSetLoadingInfo>()->SetKey(i_InfoKey);
}
// The value is fixed while the chain is built, not when the state runs. AddBehavior answers
// nullptr only in an active state, and none is active yet, so the pointer is used unchecked.
static void SendWithEachCall(InitializationState& i_State, const char* i_Key, Json i_Value) {
    auto* behavior = i_State.AddBehavior<IbSetPlayFabSharedParameter>();
    behavior->SetKey(i_Key);
    behavior->SetValue(std::move(i_Value));
}

// Two campaigns a and b become [{"id": "a"}, {"id": "b"}]. Without any, the array is empty and
// Setup does not send the parameter.
static Json DescribeCampaigns() {
    Json all = Json::Array();
    for (const std::string& campaign : DeepLinks::Campaigns()) all.Append(Json::Object({{"id", campaign}}));
    return all;
}
// IbShowLoading stands first, so the page is opened before the other pieces start. The custom id
// has to lie on the blackboard by now; Initialization::OnInitialize sees to that.
static void Setup(InitializationState& s) {
    Add<IbShowLoading, IbHostIsThere, IbGameTime, IbInitLoginApple, IbInitLoginFacebook, IbInitLoginGooglePlayGames>(s);
    SendWithEachCall(s, "appVersion", Device::applicationVersion());
    SendWithEachCall(s, "deviceId", s.GetStringFromOwnerBlackboard(InitializationKeys::PlayFabCustomId));
    SendWithEachCall(s, "vEnv", ApplicationContext::datasetsMain()->virtualEnvironment);
    SendWithEachCall(s, "platform", "ANDROID"); // the one kind of client that the functions know
    if (Json campaigns = DescribeCampaigns(); campaigns.size()) SendWithEachCall(s, "campaigns", campaigns);
    Tell(s, "loading_setup");
}

// A null addBehaviors leaves the state without pieces, so it completes as soon as it is entered.
// Lambdas without captures fit the plain function pointer, which lets the table be constexpr.
struct StateEntry {
    const char* name;
    int analyticsIndex;
    void (*addBehaviors)(InitializationState&);
};
// Errors name these states, and a publisher counts them by their numbers. So a block that has nothing left to do keeps its place.
static constexpr StateEntry c_Chain[] = {
    {"Setup", 0, &Setup},
    {"Block00", 1,
     [](InitializationState& s) {
         Add<IbLocalizations, IbPlayFabConfig, IbBundlesConfig>(s);
         Tell(s, "loading_download_data");
     }},
    {"Block01", 2, &Add<IbPrerequisitesFile, IbBundlesManifest>},
    {"Block02", 3, &Add<IbBundlesPrerequisites>},
    {"KnownHost", 31, &Add<IbKnownHost>},
    {"LoginApple", 4,
     [](InitializationState& s) {
         // KnownHost has completed before this state is entered, so no login begins while it is
         // open who the host is. The table sets no other text before PostLogin, so this one serves
         // the other ways to log in as well.
         Add<IbLoginApple>(s);
         Tell(s, "loading_logging_in");
     }},
    {"LoginFacebook", 5, &Add<IbLoginFacebook>},
    {"LoginGooglePlayGames", 6, &Add<IbLoginGooglePlayGames>},
    {"LoginDeviceCode", 30, &Add<IbLoginDeviceCode>},
    {"LoginCustom", 7, &Add<IbLoginCustom>},
    {"CreateAccount", 8, &Add<IbCreateAccount>},
    {"PostLogin", 9,
     [](InitializationState& s) {
         // This text covers the checks and the player's data, up to Block13.
         Add<IbPostLogin>(s);
         Tell(s, "loading_logged_in");
     }},
    {"AppVersionCheck", 10, &Add<IbAppVersionCheck>},
    {"GetPatches", 11, &Add<IbDownloadTitleDataPatch>},
    {"Block03", 12, &Add<IbTitleData, IbInitPlayer>},
    {"Block04", 13, &Add<IbInitPlayerCurrencies, IbInitPlayerDataAndStatistics, IbInitPlayerFerrowActions>},
    {"Block05", 14, &Add<IbLiveOps, IbBeNotifications>},
    {"Block06", 15, &Add<IbTermsOfHost>},
    {"Block07", 16, nullptr},
    {"Block09", 18, &Add<IbClaimOffers>},
    {"Block10", 19, &Add<IbClaimGiftCodes>},
    {"Block11", 20, &Add<IbSyncTime>},
    {"Block12", 21, &Add<IbDeletingUser>},
    {"Block13", 22,
     [](InitializationState& s) {
         // The last text that the table sets; Finish replaces it when the menu is loaded.
         Add<IbBundlesHangar, IbHangarMusic>(s);
         Tell(s, "loading_download_user_bundles");
     }},
    {"Block14", 23, &Add<IbHangarModels, IbGameAnalytics, IbFirebase, IbAimAssist, IbExperimentalCamera>},
    {"Ads", 24, nullptr},
    {"Block15", 25, nullptr},
    {"EngineServices", 27, nullptr},
    {"ApplyClientPatches", 29, &Add<IbApplyClientPatches>},
};

// The order of the table is the order of the run, and the numbers play no part in it: KnownHost
// has 31 and runs fifth. A new state takes a free number, as Finish files load times under it.
// Names must not be empty, since NewState answers such a name with nullptr.
void Initialization::BuildStates() {
    for (const StateEntry& entry : c_Chain) {
        InitializationState* state = NewState(entry.name);
        state->SetAnalyticsIndex(entry.analyticsIndex);
        if (entry.addBehaviors) entry.addBehaviors(*state);
    }
}

} // namespace game
