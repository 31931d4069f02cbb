/*
 * Brings in the backend's configuration, the title data and the server's time, and sets the
 * parameters that go along with calls to the backend. The routines turn callbacks into answers
 * they can await, and finish with Complete, which carries an error where the step has failed. They
 * meet through shared state: the patches lie on the blackboard until IbTitleData takes them, so
 * their download has to come first, and the title data's version and suffix end up in the function
 * manager.
 */
#include "game/startup/data_behaviors.h"

#include "engine/files/preferences.h"
#include "engine/services/device.h"
#include "engine/web/web.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "framework/backend/server_time.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/analytics.h"
#include "game/common/game_time.h"
#include "game/common/load_times.h"
#include "game/player/application_context.h"
#include "game/requests/functions/player.h"
#include "game/results/profile/player_results.h"
#include "game/startup/developer_choice.h"
#include "game/startup/function_answer.h"
#include "game/startup/playfab_config.h"
#include "game/titledata/client_settings.h"
#include "game/titledata/datasets.h"
#include "game/titledata/server_settings.h"

namespace game {

InitializationError IbGameTime::Run() {
    // Handed over as a function and not as a number, so that the clock can be read anew for a
    // later call. With an overridden time the same clock goes out under a second name as well.
    auto now = [] { return Json(GameTime::utcNowMain().unixMilliseconds()); };
    auto* manager = ZoGamePlayFabManager::instance();
    if (!manager) return {};
    manager->SetSharedRealtimeParameter("clientTimestamp", now, true);
    if (auto* time = GameTime::instance(); time && time->bOverrideTime())
        manager->SetSharedRealtimeParameter("overridenTimestamp", now, true); // the backend's spelling
    return {};
}
InitializationError IbSetPlayFabSharedParameter::Run() {
    // An empty key sets nothing, and the step still counts as done.
    if (!m_Key.empty()) ZoGamePlayFabManager::SetSharedParameterMain(m_Key, m_Value, true);
    return {};
}

Routine IbLocalizations::Run() {
    engine::Answer<bool> answer;
    QLocalization::DownloadFromRemoteMain([answer] { answer(true); }, [answer] { answer(false); });
    co_await answer; // a host may lack this language: the texts that came with the game do as well
    Complete();
}

// The name and the address are taken by value because the routine outlives the expression that
// starts it. The two outputs are references, so the caller has to keep them alive until it has
// awaited the end.
Routine LoadHostFile(std::string i_Name, std::string i_Url, std::string& o_Text, std::string& o_Error) {
    o_Error.clear();
    auto request = Web::Get(i_Url, {{"Cache-Control", "max-age=0, no-cache, no-store"}, {"Pragma", "no-cache"}});
    while (!request->bDone) co_await NextFrame{};
    // Filled after a failure too, perhaps with the host's error page; callers go by o_Error and
    // not by the text.
    o_Text = request->Text();
    if (request->IsGood()) co_return;
    Log::Warning("{} could not be downloaded: {} [{}]", i_Name, request->error, request->status);
    // A failure must not leave o_Error empty, for that means success. When the request has no
    // words for it the status stands in, such as "404".
    o_Error = request->error.empty() ? std::to_string(request->status) : request->error;
}

Routine LoadPlayFabConfig(std::string& o_Error) {
    std::string text;
    co_await LoadHostFile("PlayFabConfig", RemoteStaticConf::GetPlayFabConfigFileUrl(), text, o_Error);
    // After a failed download the revision and the suffix stay as they were.
    if (!o_Error.empty()) co_return;
    const auto config = PlayFabConfig::Read(text);
    const std::string version = Device::applicationVersion();
    const auto* script = config.GetCloudScriptByAppVersionConfigByAppVersion(version);
    const auto* suffix = config.GetTitleDataSuffixByAppVersionConfigByAppVersion(version);
    auto* manager = ZoGamePlayFabManager::instance();
    if (manager && !(Device::HasCommandLine("--developer") && DeveloperChoice::GetRevision())) // his own choice stands
        manager->SetCloudScriptRevision(script ? script->revisionType : ZoCloudScriptRevision::Live,
                                        script ? script->specificRevision : 0);
    ZoGamePlayFabManager::SetSharedParameterMain("titleDataSuffix", suffix ? suffix->suffix : "", true);
}
Routine IbPlayFabConfig::Run() {
    std::string error;
    co_await LoadPlayFabConfig(error);
    Complete(error.empty() ? InitializationError() : InitializationBehaviorError{"DownloadPlayFabConfig", error});
}

Routine IbDownloadTitleDataPatch::Run() {
    auto answer = AskFunction<GetRefreshedPatchedTitleDataResult>(PlayFabHandlers::Main::GetRefreshedPatchedTitleData,
                                                                  Json::Object());
    co_await answer;
    // Stored even when it is null after a failed call; IbTitleData tests for that and then goes on
    // without patches.
    OwnerBlackboard().SetObject(InitializationKeys::GetRefreshedPatchedTitleDataResult, answer.value().result);
    Complete(answer.value().result ? InitializationError()
                                   : InitializationBehaviorError{"TitleDataPatchDownloadFailed", answer.value().error});
}

Routine IbTitleData::Run() {
    // A copy, because loading may replace the configuration; it is compared with the loaded one
    // further down.
    const PTD_ServerConfig wanted = *GamePlayFab::Get<PTD_ServerConfigs>(); // as the login told
    auto datasets = ApplicationContext::datasetsMain();
    std::optional<LoadTimes::Detail> time(LoadTimes::c_LoadTitleData);
    engine::Answer<bool> loaded;
    Ref<IbTitleData> self = this;
    datasets->InitData([loaded] { loaded(true); },
                       [self] {
                           // Only the success callback gives the answer. After a failure the
                           // routine stays suspended at the co_await below until a later try
                           // succeeds, so nothing after it runs on half-loaded data.
                           if (self) self->NotifyFailure(); // the player was asked, and it is tried again
                       });
    co_await loaded;

    // Each emplace destroys the former Detail before it makes the next, so the three stretches of
    // loading, patching and joining don't overlap.
    time.emplace(LoadTimes::c_PatchTitleData);
    using Patches = std::shared_ptr<const GetRefreshedPatchedTitleDataResult>;
    const auto patches = OwnerBlackboard().Get<Patches>(InitializationKeys::GetRefreshedPatchedTitleDataResult);
    // Set in either case, so that the list of an earlier login doesn't remain when this one has no
    // patches.
    datasets->onlinePatches = patches ? patches->onlinePatches : std::vector<std::string>();
    if (patches && !patches->patchedTitleData.empty() && CurrentTitleData()) {
        std::vector<ZoPlayFabEntry> entries;
        for (const auto& [key, text] : patches->patchedTitleData) entries.push_back({key, text});
        // Parsed over the documents just loaded, and before InitLocalData, which therefore works
        // with this player's values. The settings and versions read below are the patched ones,
        // too.
        CurrentTitleData()->ParseTitleData(entries);
        Log::Info("[IbTitleData] {} documents are different for this player", entries.size());
    }
    time.emplace(LoadTimes::c_JoinTitleData);
    datasets->InitLocalData();
    time.reset();
    Preferences::SetText(RemoteStaticConf::PlayerPrefsKey::BundleCache::VALIDATION_TIMESTAMP,
                         std::to_string(GamePlayFab::Get<PTD_ClientSettings>()->cacheSettings.validFrom));

    const PTD_ServerConfig& actual = *GamePlayFab::Get<PTD_ServerConfigs>();
    // In a developer's environment another version is expected. Elsewhere a difference in either
    // number, say minor 4 where the login told 3, is logged and reported, but the login goes on
    // with what was loaded.
    if (datasets->virtualEnvironment.empty() &&
        (actual.Version != wanted.Version || actual.VersionMinor != wanted.VersionMinor)) {
        Log::Warning("[IbTitleData] The title data is {}, and should be {}", actual.ToString(), wanted.ToString());
        GA::NewDesignEventMain({"CHECK", "TitleData", "VersionMismatch"});
    }
    ZoGamePlayFabManager::SetSharedParameterMain("tdVersion", actual.Version, true);
    ZoGamePlayFabManager::SetSharedParameterMain("tdVersionMinor", actual.VersionMinor, true);
    Complete();
}

Routine IbSyncTime::Run() {
    engine::Answer<std::string> answer; // the error; empty when all went well
    if (ZoPlayFabTime::instance())
        ZoPlayFabTime::SyncTimeMain([answer] { answer(""); },
                                    [answer](PlayFabErrorPtr i_Error) {
                                        // A missing error object still needs a text, since an
                                        // empty answer would be taken for success below.
                                        answer(i_Error ? std::string(NameOf(i_Error->Error)) : "UnknownError");
                                    });
    else
        answer("UnknownError");
    co_await answer;
    Complete(answer.value().empty() ? InitializationError()
                                    : InitializationBehaviorError{"SyncTimeFailed", answer.value()});
}

} // namespace game
