/*
 * Ties the client settings to their JSON keys, with one Visit for each group. The top Visit hands
 * the groups to v under their keys, and each group lists its own members in turn, so the same list
 * of keys serves reading and writing. On the way some values are held to a range, and pairs of a
 * flag and a value fill the overrides. Two lookups search the lists of aircraft and of languages
 * once these are read.
 */
#include "game/titledata/client_settings.h"

#include "game/records/stored_forms.h"

#include <algorithm>

namespace game {

namespace {
// For counts in which -1 has a meaning of its own. Reading lifts anything lower to -1, so -5
// becomes -1 while 0 and 3 stay; writing passes the value on unchanged.
struct AtLeastMinusOne {
    int32_t In(int32_t i_Value) const { return std::max(i_Value, -1); }
    int32_t Out(int32_t i_Value) const { return i_Value; }
};
} // namespace

void ClientSettings::Visit(Fields& v) {
    v("playFab", playFabSettings);
    v("network", networkSettings);
    // A fresh GameSettings goes along because its initial values are not all zero: the highest
    // tier for the selection hint and both camera counts of the cockpit start at -1.
    v("game", gameSettings, GameSettings());
    v("collect", collectSettings);
    v("gc", gcSettings);
    v("login", loginSettings);
    v("currencies", currenciesSettings);
    v("liveOps", liveOpsSettings);
    v("social", socialSettings);
    v("terms", termsSettings);
    v("cache", cacheSettings);
}
void ClientSettings::PlayFabSettings::Visit(Fields& v) {
    v("autoRetryLimit", autoRetryLimit);
}

// --- the network ---

using Network = ClientSettings::NetworkSettings;
using Networking = Network::NetworkingSettings;

void Network::Visit(Fields& v) {
    v("connectionStatusTracker", connectionStatusTrackerSettings);
    v("uiConnectionStatus", uiConnectionStatusSettings);
    v("networking", networkingSettings);
}
// The ping and the web request each have a URL, an interval, a longest response time and a limit
// of fails; the prefix of the key tells them apart.
void Network::ConnectionStatusTrackerSettings::Visit(Fields& v) {
    v("rttLimit", rttLimit);
    v("rttUpdateInterval", rttUpdateInterval);
    v("maxTimeOverRttLimit", maxTimeOverRttLimit);
    v("samplingInterval", samplingInterval);
    v("onlineRttUpdateWeight", onlineRttUpdateWeight);
    v("offlinePingUrl", offlinePingUrl);
    v("offlinePingUpdateInterval", offlinePingUpdateInterval);
    v("offlinePingUpdateWeight", offlinePingUpdateWeight);
    v("offlinePingMaxResponseTime", offlinePingMaxResponseTime);
    v("offlinePingConsiderNegativeValueAsFailure", bOfflinePingConsiderNegativeValueAsFailure);
    // The -1 repeats the member's initial value and means no limit, which a 0 would not say.
    v("offlinePingMaxFails", offlinePingMaxFails, -1);
    v("offlineWebRequestUrl", offlineWebRequestUrl);
    v("offlineWebRequestMaxResponseTime", offlineWebRequestMaxResponseTime);
    v("offlineWebRequestInterval", offlineWebRequestInterval);
    v("offlineWebRequestMaxFails", offlineWebRequestMaxFails, -1);
    v("offlineCheckInternetReachability", bOfflineCheckInternetReachability);
}
void Network::UiConnectionStatusSettings::Visit(Fields& v) {
    v("lowThreshold", lowThreshold);
    v("highThreshold", highThreshold);
    v("limit", limit);
}

// Fills one Override from two neighbouring keys of the same object. Both are visited in any case,
// so a value can stand in the document while its flag is off; ApplyTo then leaves its target
// alone. With the flag on and a value of 0.25, ApplyTo writes 0.25 over the built-in number.
template <class T>
static void Pair(Fields& v, const char* i_Flag, const char* i_Value, Override<T>& io_Pair) {
    v(i_Flag, io_Pair.bOverride);
    v(i_Value, io_Pair.value);
}
// Adds a level of nesting: v visits this object under the outer key, and its Visit goes on to the
// settings under the inner one. It holds only a reference and a pointer, so it must not outlive
// the settings or the text of the key; in the lambda below it lives for a single call.
template <class T>
struct InsideOf { // the settings of one end of the line, in an object of their own
    const char* key;
    T& settings;
    void Visit(Fields& v) { v(key, settings); }
};
void Networking::Visit(Fields& v) {
    // Takes the settings by reference, so that what is read lands in the member itself and not in
    // a copy.
    auto one = [&v](const char* i_Key, const char* i_End, auto& io_Settings) {
        InsideOf<std::remove_reference_t<decltype(io_Settings)>> end{i_End, io_Settings};
        v(i_Key, end);
    };
    one("aircraftNetworkObserverComponent", "receiver", aircraftNetworkObserverComponentSettings);
    // This call and the next use the same inner key, so the outer key alone keeps the pilot's
    // settings apart from the sender's.
    one("aircraftNetworkObserverComponentServer", "client", aircraftNetworkObserverComponentServerSettings);
    one("aircraftNetworkObserverComponentClient", "client", aircraftNetworkObserverComponentClientSettings);
}
// The linear and the angular half have three pairs each, and the shortest arc comes on top for the
// angular one. A flag's key is the key of its value with "override" in front.
void Networking::Reconciliation::Visit(Fields& v) {
    Pair(v, "overrideLinearReconciliationWithVelocity", "linearReconciliationWithVelocity",
         bLinearReconciliationWithVelocity);
    Pair(v, "overrideLinearReconciliationTime", "linearReconciliationTime", linearReconciliationTime);
    Pair(v, "overrideLinearReconciliationInterpolationFactor", "linearReconciliationInterpolationFactor",
         linearReconciliationInterpolationFactor);
    Pair(v, "overrideAngularReconciliationWithVelocity", "angularReconciliationWithVelocity",
         bAngularReconciliationWithVelocity);
    Pair(v, "overrideAngularReconciliationTime", "angularReconciliationTime", angularReconciliationTime);
    Pair(v, "overrideAngularReconciliationUseShortestArc", "angularReconciliationUseShortestArc",
         bAngularReconciliationUseShortestArc);
    Pair(v, "overrideAngularReconciliationInterpolationFactor", "angularReconciliationInterpolationFactor",
         angularReconciliationInterpolationFactor);
}
void Networking::ReceiverSettings::Visit(Fields& v) {
    // The seven shared pairs are visited on the same v, so they lie in one object with the
    // receiver's own pairs and not a level deeper.
    Reconciliation::Visit(v);
    Pair(v, "overrideSmoothReconciliation", "smoothReconciliation", bSmoothReconciliation);
    Pair(v, "overrideTeleportDistance", "teleportDistance", teleportDistance);
}
void Networking::PilotSettings::Visit(Fields& v) {
    // Flat as in ReceiverSettings: shared pairs and the pilot's own are keys of one object.
    Reconciliation::Visit(v);
    Pair(v, "overrideTeleportThreshold", "teleportThreshold", teleportThreshold);
    Pair(v, "overridePhysicsStepReconciliationTime", "physicsStepReconciliationTime", physicsStepReconciliationTime);
}
void Networking::SenderSettings::Visit(Fields& v) {
    Pair(v, "overrideMaximumFrameToSend", "maximumFrameToSend", maximumFrameToSend);
}

// --- the game ---

using Game = ClientSettings::GameSettings;

void Game::Visit(Fields& v) {
    v("ftueWithArrows", bFtueWithArrows);
    v("skipHangarForFirstBattle", bSkipHangarForFirstBattle);
    v("advancedTutorialEnabled", bAdvancedTutorialEnabled);
    v("showAdvancedTutorialPopup", bShowAdvancedTutorialPopup);
    v("aircraftSelectionHintMaxTier", aircraftSelectionHintMaxTier);
    v("automaticSpectatorMode", bAutomaticSpectatorMode);
    v("automaticSpectatorModeChangeTime", automaticSpectatorModeChangeTime);
    v("usePowerFeaturing", bUsePowerFeaturing);
    v("powerFeaturingMinPlayedBattles", powerFeaturingMinPlayedBattles);
    v("teamsShowDownEnabled", bTeamsShowDownEnabled);
    v("teamsShowDownMinPlayedBattles", teamsShowDownMinPlayedBattles);
    v("teamsShowDownOfflineMinDuration", teamsShowDownOfflineMinDuration);
    v("teamsShowDownOnlineMinDuration", teamsShowDownOnlineMinDuration);
    v("teamsShowDownConsumablesEnabled", bTeamsShowDownConsumablesEnabled);
    // As for the whole group, a default goes along in which the camera counts are -1 and not 0.
    v("cockpit", cockpit, Cockpit());
}
void Game::Cockpit::Visit(Fields& v) {
    v("allowedAircrafts", allowedAircrafts);
    // Both counts need a converter that lets -1 through, because it means never; 0 means always,
    // and 5 means for five battles. The two times that follow have no such special value and use
    // NotNegative.
    v("initialCameraBattles", initialCameraBattles, AtLeastMinusOne{});
    v("changeCameraSuggestionBattles", changeCameraSuggestionBattles, AtLeastMinusOne{});
    v("changeCameraSuggestionDelay", changeCameraSuggestionDelay, NotNegative{});
    v("changeCameraSuggestionMaxDuration", changeCameraSuggestionMaxDuration, NotNegative{});
    // Entries without an id are dropped after reading, so a lookup with an empty id finds nothing
    // in a list that was read. Writing must not change the settings, hence the check of the
    // direction.
    if (v.IsReading()) std::erase_if(allowedAircrafts, [](const Aircraft& a) { return a.id.empty(); });
}
void Game::Cockpit::Aircraft::Visit(Fields& v) {
    v("id", id);
    v("allowed", bAllowed);
}
// Searches from the back, so a later entry overrides an earlier one: if an id is listed first as
// allowed and then as not allowed, the second comes back. A result other than null therefore does
// not mean allowed; the caller has to look at bAllowed too. The pointer goes stale when the list
// changes.
const Game::Cockpit::Aircraft* Game::Cockpit::GetAllowedAircraft(std::string_view i_AircraftId) const {
    auto found = std::find_if(allowedAircrafts.rbegin(), allowedAircrafts.rend(),
                              [&](const Aircraft& a) { return a.id == i_AircraftId; });
    return found != allowedAircrafts.rend() ? &*found : nullptr;
}

// --- the rest ---

void ClientSettings::CollectSettings::Visit(Fields& v) {
    v("maxMatches", maxMatches);
}
void ClientSettings::GCSettings::GCPass::Visit(Fields& v) {
    v("unloadUnusedAssets", bUnloadUnusedAssets);
    v("executeGC", bExecuteGC);
}
void ClientSettings::GCSettings::MainMenuContinuous::Visit(Fields& v) {
    // The interval stands beside the two flags of the pass in the same object.
    GCPass::Visit(v);
    v("interval", interval);
}
void ClientSettings::GCSettings::Visit(Fields& v) {
    v("enteringMainMenu", enteringMainMenu);
    v("enteringBattle", enteringBattle);
    v("lowMemory", lowMemory);
    v("mainMenuContinuous", mainMenuContinuous);
}
void ClientSettings::LoginSettings::LoginProvider::Visit(Fields& v) {
    v("allowLink", bAllowLink);
}
void ClientSettings::LoginSettings::Visit(Fields& v) {
    v("apple", apple);
    v("facebook", facebook);
    v("googlePlayGames", googlePlayGames);
}
void ClientSettings::CurrenciesSettings::ResyncOptions::Visit(Fields& v) {
    v("evaluate", bEvaluate);
    v("resync", bResync);
}
// Each of the two moments has its own pair of switches, so one can resync while the other only
// evaluates.
void ClientSettings::CurrenciesSettings::Visit(Fields& v) {
    v("onHangarEnter", onHangarEnter);
    v("afterPendingRewards", afterPendingRewards);
}
void ClientSettings::LiveOpsSettings::Visit(Fields& v) {
    v("applyActivityDelayToEvents", bApplyActivityDelayToEvents);
    v("applyActivityDelayToWheelEvents", bApplyActivityDelayToWheelEvents);
    v("applyActivityDelayToFeaturedGameModes", bApplyActivityDelayToFeaturedGameModes);
    v("applyActivityDelayToGameModeVisibilities", bApplyActivityDelayToGameModeVisibilities);
}
void ClientSettings::SocialSettings::Visit(Fields& v) {
    v("askCommunityUrl", askCommunityUrl);
    v("privacyUrl", privacyUrl);
}
void ClientSettings::TermsSettings::InLanguage::Visit(Fields& v) {
    v("language", language);
    v("title", title);
    v("text", text);
    v("accept", accept);
}
void ClientSettings::TermsSettings::Visit(Fields& v) {
    v("version", version);
    v("texts", texts);
}
// Compares the name exactly, upper and lower case included, and takes the first match. With texts
// for English and then German, asking for French gives the English one, so the order of the list
// decides what others get to see. Null comes back only from an empty list.
const ClientSettings::TermsSettings::InLanguage* ClientSettings::TermsSettings::Find(
    std::string_view i_Language) const {
    for (const InLanguage& text : texts)
        if (text.language == i_Language) return &text;
    return texts.empty() ? nullptr : &texts.front();
}
void ClientSettings::CacheSettings::Visit(Fields& v) {
    v("validFrom", validFrom);
}

} // namespace game
