/*
 * Logs a match server in, loads its title data and puts questions to the backend, as routines that
 * wait without blocking. Into turns the backend's pair of callbacks into one Answer that can be
 * awaited, and the loops above it decide about another try. PauseBefore sets the pace for login,
 * loading and AskUntilAnswered, and ends the waiting through onGone. Login has to come first,
 * because it stores the secret with which Ask renews a login that has run out.
 */
#include "game/match/session/server_backend.h"

#include "engine/services/device.h"
#include "engine/time/clock.h"
#include "framework/backend/function_queue.h"
#include "framework/backend/server_time.h"
#include "framework/runtime/static_configuration.h"
#include "game/player/application_context.h"
#include "game/records/cloudscript_response.h"
#include "game/requests/request.h"
#include "game/startup/bundle_behaviors.h"
#include "game/startup/data_behaviors.h"
#include "game/startup/initialization.h"
#include "game/startup/login_behaviors.h"
#include "game/titledata/datasets.h"
#include "game/titledata/server_settings.h"

#include <algorithm>

namespace game {

// Whether it went well has a flag of its own, because the error may be null even after a failure;
// NameOfError allows for that.
struct Reply {
    Json result;
    PlayFabErrorPtr error;
    bool bGood = false;
};
// Both callbacks hold copies of the answer while the caller awaits the original, so the copies
// must share one state.
static std::pair<OnResult, OnError> Into(const Answer<Reply>& i_Answer) {
    return {[i_Answer](const Json& i_Result) {
                i_Answer({i_Result, nullptr, true});
            },
            [i_Answer](PlayFabErrorPtr i_Error) {
                i_Answer({Json(), i_Error, false});
            }};
}
static std::string NameOfError(const PlayFabErrorPtr& i_Error) {
    return i_Error ? std::string(NameOf(i_Error->Error)) : "UnknownError";
}

// The first attempt, number 0, does not pause. The time is counted from the start of the whole
// loop, not from the last attempt, and is looked at after the pause. Without onGone there is no
// limit.
Routine ServerBackend::PauseBefore(int i_Attempt, double i_Pause, double i_Since) const {
    constexpr double c_Patience = 60;
    if (i_Attempt) co_await RealSeconds{i_Pause};
    if (!onGone || Clock::unscaledTime - i_Since < c_Patience) co_return;
    onGone();
    // Never returns, so that the caller's loop cannot try once more after onGone was called.
    for (;;) co_await NextFrame{}; // the program ends
}

// --- who it is

RoutineFor<bool> ServerBackend::TryLogin() {
    // Also runs in the middle of a match, when Ask finds the login no longer valid, so the old
    // credentials are dropped first.
    ZoPlayFabManager::ForgetClientCredentialsMain();
    Answer<Reply> answer;
    const auto [good, bad] = Into(answer);
    // Asks for the server configs along with the login, which saves a second call.
    const Json info = Json::Object({{"GetTitleData", true}, {"TitleDataKeys", Json::Array({ServerConfigsKey()})}});
    ZoPlayFabManager::LoginWithCustomIdMain(m_Secret, true, good, bad, info);
    co_await answer;
    const bool bGood = answer.value().bGood;
    if (bGood)
        TakeServerConfigs(answer.value().result["InfoResultPayload"]);
    else
        Log::Warning("[GameFsmMaster] PlayFab login failed ({}): retry!", NameOfError(answer.value().error));
    co_return bGood;
}
Routine ServerBackend::Login(std::string i_Secret) {
    m_Secret = std::move(i_Secret);
    bool bGood = false;
    const double since = Clock::unscaledTime;
    for (int attempt = 0; !bGood; ++attempt) {
        // Pauses grow by two seconds: 2, 4, 6 and so on. If the attempts themselves took no time,
        // 56 seconds would have gone before attempt 7 and 72 before attempt 8, which is where
        // onGone would be called.
        co_await PauseBefore(attempt, 2.0 * attempt, since);
        Log::Info("[GameFsmMaster] Trying to login on PlayFab ({})...", attempt);
        bGood = co_await TryLogin();
    }
    Log::Info("[GameFsmMaster] PlayFab login completed.");
}

// --- what all fly with

RoutineFor<bool> ServerBackend::TryToLoad() {
    // The steps build on each other, and the first that fails ends the attempt. LoadTitleData then
    // begins again with the first step.
    std::string error;
    co_await LoadPlayFabConfig(error);
    if (error.empty()) co_await LoadBundlesConfig(error); // who has older aircraft than its host is not let in
    if (!error.empty()) co_return false;
    auto datasets = ApplicationContext::datasetsMain();
    Answer<bool> loaded;
    datasets->InitData([loaded] { loaded(true); }, [loaded] { loaded(false); });
    co_await loaded;
    if (!loaded.value()) co_return false;
    datasets->InitLocalData();
    const PTD_ServerConfig& server = *GamePlayFab::Get<PTD_ServerConfigs>();
    // The versions come out of the title data just loaded, so they can be shared with later calls
    // only from here on.
    ZoGamePlayFabManager::SetSharedParameterMain("tdVersion", server.Version, true);
    ZoGamePlayFabManager::SetSharedParameterMain("tdVersionMinor", server.VersionMinor, true);
    if (ZoPlayFabTime::instance()) { // players find their match again by the second in which it began
        Answer<bool> synced;
        ZoPlayFabTime::SyncTimeMain([synced] { synced(true); }, [synced](PlayFabErrorPtr) { synced(false); });
        co_await synced;
        if (!synced.value()) co_return false;
    }
    co_return true;
}
static void TellWithEachCall(const std::string& i_VirtualEnvironment) {
    const std::pair<const char*, Json> facts[] = {{"appVersion", Device::applicationVersion()},
                                                  {"vEnv", i_VirtualEnvironment}};
    for (const auto& [key, value] : facts) ZoGamePlayFabManager::SetSharedParameterMain(key, value, true);
}
Routine ServerBackend::LoadTitleData(std::string i_VirtualEnvironment) {
    auto datasets = ApplicationContext::datasetsMain();
    datasets->SetAskToRetry(nullptr);
    datasets->virtualEnvironment = i_VirtualEnvironment;
    // Done before the first attempt, so that the calls which load the data carry these facts too.
    TellWithEachCall(i_VirtualEnvironment);
    bool bGood = false;
    const double since = Clock::unscaledTime;
    for (int attempt = 0; !bGood; ++attempt) {
        co_await PauseBefore(attempt, 2.0 * attempt, since);
        bGood = co_await TryToLoad();
        if (!bGood) Log::Warning("[GameFsmMaster] Title data download failed: retry!");
    }
    Log::Info("[GameFsmMaster] Title data downloaded.");
}

// --- questions

static Json Open(const Json& i_Envelope, const std::string& i_Function) {
    // Three outcomes: an answer without the usual envelope is passed on as it is, a good one is
    // unpacked, and a refused one becomes null. An exception counts as a refusal even if the
    // result says OK.
    CloudScriptGenericResponse response;
    if (!CloudScriptGenericResponse::TryParse(i_Envelope, response)) return i_Envelope; // some answers travel bare
    if (response.result == CloudScriptGenericResponse::ExecutionResult::OK && !response.exception)
        return response.resObject;
    Log::Warning("[GameFsmMaster] {} was refused: {}", i_Function,
                 response.exception ? response.exception->message : response.error);
    return Json();
}
// Tries a second time only if the first failed for want of a valid login and TryLogin succeeded. A
// refusal is an answer, so it ends the routine with null and is not repeated. The result is
// written through a reference, which the caller must keep alive until the routine is done.
Routine ServerBackend::Ask(std::string i_Function, Json i_Parameters, Json& o_Result) {
    o_Result = Json();
    for (int attempt = 0; attempt < 2; ++attempt) {
        Answer<Reply> answer;
        const auto [good, bad] = Into(answer);
        ZoGamePlayFabManager::ExecuteCloudScriptMain(i_Function, i_Parameters, false, good, bad, "");
        co_await answer;
        const Reply& reply = answer.value();
        if (reply.bGood) o_Result = Open(reply.result, i_Function);
        if (reply.bGood) co_return;
        Log::Warning("[GameFsmMaster] {} failed: {}", i_Function, NameOfError(reply.error));
        bool bKnownAgain = false;
        if (ResponseUtils::IsAuthenticationError(reply.error)) bKnownAgain = co_await TryLogin();
        if (!bKnownAgain) co_return;
    }
}
Routine ServerBackend::AskUntilAnswered(std::string i_Function, Json i_Parameters, Json& o_Result) {
    constexpr double c_Pause = 1;
    o_Result = Json();
    const double since = Clock::unscaledTime;
    // A refusal leaves null, which is no object, so unlike in Ask it leads to another question.
    for (int attempt = 0; !o_Result.IsObject(); ++attempt) {
        co_await PauseBefore(attempt, c_Pause, since);
        co_await Ask(i_Function, i_Parameters, o_Result);
        o_Result = ZoPlayFabUtils::ConvertObject(o_Result); // some answer with the text of an object
    }
}
Routine ServerBackend::AskPatiently(std::string i_Function, Json i_Parameters, int i_Attempts, Json& o_Result) {
    for (int attempt = 0; attempt < i_Attempts; ++attempt) {
        constexpr double c_LongestPause = 30;
        // No pause before attempts 0 and 1, then 2 seconds before attempt 2, 4 before attempt 3,
        // and 30 from attempt 16 on. PauseBefore is not used, so these pauses never lead to
        // onGone.
        if (attempt > 1)
            co_await RealSeconds{std::min(2.0 * (attempt - 1), c_LongestPause)}; // the second comes at once
        co_await Ask(i_Function, i_Parameters, o_Result);
        if (!o_Result.IsNull()) co_return;
    }
}

} // namespace game
