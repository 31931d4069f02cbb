/*
 * Sends calls of backend functions one after the other and hands the answers back to the callers.
 * ExecuteCloudScript only puts a request into m_Pending; a routine takes it from the front, waits
 * until the call limit and the backoff of its group allow it, adds the shared parameters, sends it
 * and waits for the answer. The callbacks run only while the request is still m_Current and not
 * canceled. Initialize has to succeed before anything can be queued; Restart empties the queue and
 * the player's data for the next login.
 */
#include "framework/backend/function_queue.h"

#include "engine/objects/fields.h"
#include "engine/random/random.h"
#include "engine/services/device.h"
#include "framework/backend/balances.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/document_values.h"
#include "framework/backend/statistics.h"
#include "framework/runtime/localization.h"

namespace framework {

void ZoGamePlayFabManagerConfig::Visit(Fields& v) {
    v("revision", m_CloudScriptRevision);
    v("specificRevision", m_CloudScriptSpecificRevision);
}

// Whoever listens to the queue may fail without ending it.
static void RaiseSafely(const Event<const ZoGamePlayFabManager::Request&>& i_Event,
                        const ZoGamePlayFabManager::Request& i_Request) {
    i_Event.RaiseGuarded(
        [&](const std::exception& i_Error) {
            Log::Error("[PlayFabManager] A listener to '{}' failed: {}", i_Request->m_FunctionName, i_Error.what());
        },
        i_Request);
}

// Does nothing once it has worked. Without the settings asset the manager stays as it was, and a
// later call can still succeed.
void ZoGamePlayFabManager::Initialize() {
    if (m_Initialized) return;
    auto settings = Assets::Load<ZoGamePlayFabManagerConfig>(s_ZoGamePlayFabManagerConfigPath);
    if (!settings) return;
    m_TitleData = std::make_unique<ZoGamePlayFabTitleData>();
    m_PlayerData = std::make_unique<ZoGamePlayFabPlayerData>();
    m_Statistics = std::make_unique<ZoGamePlayFabStatistics>();
    m_TitleData->Initialize();
    m_PlayerData->Initialize();
    m_Shared.Clear();
    m_Realtime.Clear();
    m_Persistent.Clear();
    // Has to be set before the next line, since SetCloudScriptRevision does nothing on a manager
    // that is not initialized.
    m_Initialized = true;
    SetCloudScriptRevision(settings->m_CloudScriptRevision, settings->m_CloudScriptSpecificRevision);
    StartProcessing();
}
// m_CloudScriptHistory and m_BackoffGroups are left as they are, so calls and failures from before
// the restart still slow down the next ones. Only the listeners of m_OnCanceled hear of the
// canceled requests; the callbacks of these are not called.
void ZoGamePlayFabManager::Restart() {
    if (!m_Initialized) return;
    // The calls of a moment ago still count: with the limits of a fresh start the next login would wait for them.
    auto* limits = m_TitleData->GetEntry<ZoGameTDCloudScriptConfig>(ZoGameTDCloudScriptConfig::c_Key, true);
    // A copy, since ClearData empties the entry but leaves the object in its store; it can
    // therefore be written to again below.
    const ZoGameTDCloudScriptConfig known = limits ? *limits : ZoGameTDCloudScriptConfig();
    m_TitleData->ClearData();
    QLocalization::ForgetThoseOfHostMain();
    if (limits) *limits = known;
    m_PlayerData->ClearData();
    m_Statistics->Clear(); // whatever the next account lacks must not read as this one's
    ZoPlayFabData::ClearMain();
    ZoPlayFabEconomy::RestartMain();
    // Emptied before anybody is told: a call that a listener asks for meanwhile lands in the new
    // queue, escapes the loop below and is sent later.
    auto canceled = std::exchange(m_Pending, {});
    if (m_Current) canceled.push_back(m_Current);
    for (const Request& request : canceled) {
        request->Cancel();
        RaiseSafely(m_OnCanceled, request);
    }
    ZoPlayFabManager::RestartMain();
    m_Shared.Clear();
    m_Realtime.Clear();
    // Also drops m_Current. An answer that still comes for the old call finds another request
    // there, or none, and reaches no callback.
    StartProcessing();
}

// Stops first, so that there is never more than one routine; two would send two calls at once.
void ZoGamePlayFabManager::StartProcessing() {
    StopProcessing();
    StartRoutine(ProcessCloudScriptRequests_Routine(), m_Routine);
}
// m_Pending is left alone and goes on with the next StartProcessing. The current request is not
// put back.
void ZoGamePlayFabManager::StopProcessing() {
    m_Routine.Stop();
    m_Current = nullptr;
    m_bCurrentAnswered = false;
}
void ZoGamePlayFabManager::OnEnabled() {
    if (m_Initialized) StartProcessing();
}
void ZoGamePlayFabManager::OnDisabled() {
    StopProcessing();
}
void ZoGamePlayFabManager::OnUpdate() { // also while the game is paused
    // Stops at exactly 0, because the routine compares the timer with != 0. With 0.01 s left and a
    // frame of 0.016 s it becomes 0; at -0.006 the group would be held back for good.
    for (auto& [name, group] : m_BackoffGroups) group.timer = std::max(group.timer - Clock::unscaledDeltaTime, 0.f);
}
// Null before Initialize, and also for an entry of another class, as the type check is told not to
// throw.
const ZoGameTDCloudScriptConfig* ZoGamePlayFabManager::Config() const {
    return m_TitleData ? m_TitleData->GetEntry<ZoGameTDCloudScriptConfig>("CloudScriptConfig", true) : nullptr;
}

void ZoGamePlayFabManager::ExecuteCloudScript(const std::string& i_FunctionName, const Json& i_Parameters,
                                              bool i_GeneratePlayStreamEvent, OnResult i_OnSuccess, OnError i_OnFail,
                                              const std::string& i_Context) {
    auto request = std::make_shared<ZoGamePlayFabCloudScriptExecutionRequest>();
    request->m_FunctionName = i_FunctionName;
    request->m_Parameters = i_Parameters;
    request->m_GeneratePlayStreamEvent = i_GeneratePlayStreamEvent;
    request->m_OnSuccess = std::move(i_OnSuccess);
    request->m_OnFail = std::move(i_OnFail);
    request->m_Context = i_Context;
    ExecuteCloudScript(request);
}
// A request that cannot be queued fails inside this call, so m_OnFail may run before the caller
// gets on. Otherwise sending is left to the routine.
void ZoGamePlayFabManager::ExecuteCloudScript(Request i_Request) {
    if (!i_Request) return;
    if (!m_Initialized || i_Request->m_FunctionName.empty()) return i_Request->m_OnFail.CallWithoutError();
    const auto* config = Config();
    i_Request->m_BackoffGroup =
        config ? config->GroupOf(i_Request->m_FunctionName, s_DefaultBackoffGroup) : s_DefaultBackoffGroup;
    Log::Info("[PlayFabManager] '{}' execution requested (frame {}).", i_Request->m_FunctionName, Clock::frame);
    m_Pending.push_back(std::move(i_Request));
}

// Requests are only marked. One in m_Pending stays there until the routine reaches and skips it;
// one already sent is still waited for and its outcome counts for the backoff, but its callbacks
// stay silent.
int ZoGamePlayFabManager::CancelCloudScriptRequest(const std::string& i_Context) {
    std::vector<Request> canceled;
    if (m_Current && !m_bCurrentAnswered && !m_Current->isCanceled() && m_Current->CheckContext(i_Context))
        canceled.push_back(m_Current);
    // Collected before anybody is told, because a listener may queue further calls and so change
    // m_Pending during the walk.
    for (const Request& request : m_Pending)
        if (!request->isCanceled() && request->CheckContext(i_Context)) canceled.push_back(request);
    for (const Request& request : canceled) {
        request->Cancel();
        RaiseSafely(m_OnCanceled, request);
    }
    return int(canceled.size());
}

// Later sources replace earlier ones of the same key: the call's own values, the revision, shared,
// realtime, persistent. If the call says a = 1, a shared value 2 and a persistent one 3, the
// backend gets a = 3. The clone keeps the caller's own Json from being written into.
void ZoGamePlayFabManager::AppendParameters(ZoGamePlayFabCloudScriptExecutionRequest& io_Request) const {
    Json all = io_Request.m_Parameters.IsObject() ? io_Request.m_Parameters.Clone() : Json::Object();
    if (m_CloudScriptRevision == ZoCloudScriptRevision::Specific) all.Set("revision", m_CloudScriptSpecificRevision);
    for (const std::string& key : m_Shared.keys()) all.Set(key, m_Shared.Get(key));
    for (const std::string& key : m_Realtime.keys()) {
        try {
            if (Json value = m_Realtime.Get(key)(); !value.IsNull()) all.Set(key, value);
        } catch (const std::exception& error) {
            Log::Error("[PlayFabManager] The parameter '{}' could not be had: {}", key, error.what());
        }
    }
    for (const std::string& key : m_Persistent.keys()) all.Set(key, m_Persistent.Get(key));
    io_Request.m_Parameters = all;
}

int ZoGamePlayFabManager::CountSent(TimeSpan i_Window) const { // in the last while, by the wall clock
    DateTime now = DateTime::Now();
    // Entries later than now do not count. After the clock is set back by an hour, they would
    // otherwise hold up the queue until it has caught up.
    return int(std::count_if(m_CloudScriptHistory.begin(), m_CloudScriptHistory.end(),
                             [&](const auto& e) { return e.timestamp >= now - i_Window && e.timestamp <= now; }));
}

Routine ZoGamePlayFabManager::ProcessCloudScriptRequests_Routine() {
    const ZoGameTDCloudScriptConfig defaults;
    for (;;) {
        while (m_Pending.empty()) co_await NextFrame{};
        const auto* config = Config() ? Config() : &defaults;
        Request request = m_Current = m_Pending.front();
        m_Pending.pop_front();
        m_bCurrentAnswered = false;
        if (request->isCanceled()) {
            m_Current = nullptr;
            continue;
        }
        // maxTime is in seconds, the window in ticks. With maxTime 10 and maxRequests 5, a sixth
        // call waits until the first of the five is more than 10 s old.
        TimeSpan window{int64_t(config->maxTime * float(TimeSpan::c_PerSecond))};
        while (!request->isCanceled() && CountSent(window) >= config->maxRequests) co_await NextFrame{};
        DateTime oldest = DateTime::Now() - window - window;
        std::erase_if(m_CloudScriptHistory, [&](const auto& e) { return e.timestamp < oldest; });
        while (!request->isCanceled() && m_BackoffGroups[request->m_BackoffGroup].timer != 0) co_await NextFrame{};
        // After the waits, so that realtime parameters have their value of the moment of sending
        // and not of queueing.
        AppendParameters(*request);

        if (!request->isCanceled()) {
            m_CloudScriptHistory.push_back({request->m_FunctionName, DateTime::Now()});
            RaiseSafely(m_OnStarted, request);
            Log::Info("[PlayFabManager] Executing CloudScript '{}' [{}]", request->m_FunctionName,
                      request->m_BackoffGroup);
            request->bSent = true;
            // Shared with both closures, and made before the call because a transport may answer
            // before it returns; the loop below then ends without waiting a frame.
            auto sent = std::make_shared<Sent>();
            ZoPlayFabManager::ExecuteCloudScriptMain(
                request->m_FunctionName, request->m_Parameters, request->m_GeneratePlayStreamEvent,
                m_CloudScriptRevision, m_CloudScriptSpecificRevision,
                [this, request, sent](const Json& i_Result) { OnAnswer(request, *sent, i_Result); },
                [this, request, sent](PlayFabErrorPtr i_Error) { OnTransportError(request, *sent, i_Error); });
            while (!sent->bFinished) co_await NextFrame{};
            config = Config() ? Config() : &defaults; // the answer may have brought a new one
            if (sent->bSuccess && config->resetAllBackoffOnSuccess)
                m_BackoffGroups.clear();
            else if (sent->bSuccess)
                m_BackoffGroups[request->m_BackoffGroup] = {};
            else {
                // The first failure asks GetBackoff for step 0, the second in a row for step 1.
                // The timer belongs to this group, but as the queue is one line, requests behind a
                // waiting one wait as well.
                BackoffGroup& group = m_BackoffGroups[request->m_BackoffGroup];
                group.timer = config->GetBackoff(request->m_BackoffGroup, ++group.index);
            }
        }
        m_Current = nullptr;
        m_bCurrentAnswered = false;
        // Also after a request that was canceled during the waits above.
        co_await RealSeconds{std::max(config->waitTimeBetweenRequests, 0.f)};
    }
}

// m_bCurrentAnswered is set before anybody is told, so that a callback which asks IsSent or
// cancels its own context no longer meets this call. A request that is canceled or no longer
// current ends here without a word.
void ZoGamePlayFabManager::Fail(const Request& i_Request, PlayFabErrorPtr i_Error) {
    if (m_Current != i_Request || i_Request->isCanceled()) return;
    m_bCurrentAnswered = true;
    RaiseSafely(m_OnFailed, i_Request);
    if (i_Request->m_OnFail) i_Request->m_OnFail(i_Error);
}
void ZoGamePlayFabManager::OnTransportError(Request i_Request, Sent& o_Sent, PlayFabErrorPtr i_Error) {
    o_Sent.bFinished = true;
    Fail(i_Request, i_Error);
}
void ZoGamePlayFabManager::OnAnswer(Request i_Request, Sent& o_Sent, const Json& i_Result) {
    const Json& scriptError = i_Result["Error"];
    // Set for a canceled request too, since the routine waits for nothing else and would not get
    // to the next one.
    o_Sent.bFinished = true;
    o_Sent.bSuccess = !scriptError.IsObject();
    if (scriptError.IsObject()) { // whatever its code: a function that failed must never look like one that worked
        const std::string& text = scriptError["Error"].AsText();
        Log::Info("{}", text);
        PlayFabErrorCode code = PlayFabErrorCode::Unknown;
        FromName(text, code);
        bool bTooMany = code == PlayFabErrorCode::CloudScriptAPIRequestCountExceeded;
        auto error = GetErrorFromLogs(i_Result, bTooMany);
        return Fail(
            i_Request,
            error ? error : std::make_shared<PlayFabError>(PlayFabError{code, 200, "OK", text, scriptError, bTooMany}));
    }
    if (m_Current != i_Request || i_Request->isCanceled()) return;
    m_bCurrentAnswered = true;
    RaiseSafely(m_OnSucceeded, i_Request);
    if (i_Request->m_OnSuccess) i_Request->m_OnSuccess(i_Result["FunctionResult"]);
}
// The first line of level Error decides: without an API error in it the answer is null, and later
// lines are not looked at. The caller then builds the error from the script's own.
PlayFabErrorPtr ZoGamePlayFabManager::GetErrorFromLogs(const Json& i_Result, bool i_IsRecoverable) {
    for (const Json& line : i_Result["Logs"].elements()) {
        if (line["Level"].AsText() != "Error") continue;
        const Json& apiError = line["Data"]["apiError"];
        if (!apiError.IsObject() || !apiError.Has("error")) return nullptr;
        PlayFabErrorCode code = PlayFabErrorCode::Unknown;
        FromName(apiError["error"].AsText(), code);
        return std::make_shared<PlayFabError>(
            PlayFabError{code,
                         200,
                         "OK",
                         apiError["errorMessage"].AsText(),
                         {},
                         code == PlayFabErrorCode::DataUpdateRateExceeded || i_IsRecoverable});
    }
    return nullptr;
}

void ZoGamePlayFabManager::SetCloudScriptRevision(ZoCloudScriptRevision i_Revision, int32_t i_SpecificRevision) {
    if (!m_Initialized) return;
    m_CloudScriptRevision = i_Revision;
    m_CloudScriptSpecificRevision = i_Revision == ZoCloudScriptRevision::Specific ? i_SpecificRevision : 0;
}
void ZoGamePlayFabManager::SetSharedParameter(const std::string& i_Key, const Json& i_Value, bool i_bOverrideExisting) {
    if (m_Initialized && !i_Value.IsNull()) m_Shared.Set(i_Key, i_Value, i_bOverrideExisting);
}
void ZoGamePlayFabManager::SetSharedRealtimeParameter(const std::string& i_Key, RealtimeParameter i_Value,
                                                      bool i_bOverrideExisting) {
    if (m_Initialized && i_Value) m_Realtime.Set(i_Key, std::move(i_Value), i_bOverrideExisting);
}
void ZoGamePlayFabManager::SetSharedPersistentParameter(const std::string& i_Key, const Json& i_Value,
                                                        bool i_bOverrideExisting) {
    if (m_Initialized && !i_Value.IsNull()) m_Persistent.Set(i_Key, i_Value, i_bOverrideExisting);
}
void ZoGamePlayFabManager::SetRandomCustomId(bool i_bRandom) {
    // Drawn only when switched on, so switching on twice keeps the id, while off and on again
    // draws a new number.
    if (i_bRandom && !m_RandomCustomId) m_RandomCustomIdIndex = Random::Shared().Range(0, 10000);
    m_RandomCustomId = i_bRandom;
}
std::string ZoGamePlayFabManager::BuildCustomId() const {
    return (m_ForcedCustomId.empty() ? Device::uniqueId() : m_ForcedCustomId) +
           (m_RandomCustomId ? std::to_string(m_RandomCustomIdIndex) : "");
}
void ZoGamePlayFabManager::SetUserDisplayName(const std::string& i_DisplayName, OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabManager::UpdateUserTitleDisplayNameMain(
        i_DisplayName,
        [this, i_OnSuccess](const Json& i_Result) {
            // Taken from the answer, not from i_DisplayName; after a failure the old name stays.
            m_UserDisplayName = i_Result["DisplayName"].AsText();
            if (i_OnSuccess) i_OnSuccess();
        },
        i_OnFail);
}

// Declared beside the stores, which thus need not know the manager.
ZoGamePlayFabTitleData* CurrentTitleData() {
    return ZoGamePlayFabManager::titleDataMain();
}
ZoGamePlayFabPlayerData* CurrentPlayerData() {
    return ZoGamePlayFabManager::playerDataMain();
}

void ZoGamePlayFabEconomy::RefreshInventory(OnDone i_OnSuccess, OnError i_OnFail) {
    ZoPlayFabEconomy::RefreshInventoryMain(std::move(i_OnSuccess), std::move(i_OnFail));
}
bool ZoGamePlayFabEconomy::CanSpend(const std::string& i_CurrencyCode, int32_t i_Amount) const {
    // Before Initialize nothing can be spent, whatever the balance.
    return m_Initialized && ZoPlayFabEconomy::CanSpendMain(i_CurrencyCode, i_Amount);
}
void ZoGamePlayFabEconomy::AddCurrency(const std::string& i_CurrencyCode, int32_t i_Amount) {
    if (m_Initialized && i_Amount != 0) ZoPlayFabEconomy::ForcedAddCurrencyMain(i_CurrencyCode, i_Amount);
}
void ZoGamePlayFabEconomy::SubtractCurrency(const std::string& i_CurrencyCode, int32_t i_Amount) {
    if (m_Initialized && i_Amount != 0) ZoPlayFabEconomy::ForcedSubtractCurrencyMain(i_CurrencyCode, i_Amount);
}

} // namespace framework

template struct engine::Class<framework::ZoGamePlayFabManagerConfig>;
