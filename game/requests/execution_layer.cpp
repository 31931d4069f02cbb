/*
 * Sends calls to the backend and sorts what comes back. Execute makes a Request and Run sends it;
 * the answer arrives in OnCloudScriptSuccess or OnCloudScriptFail and ends in Succeed, in Fail, or
 * in a popup whose buttons may run the same request again. m_Requests keeps the requests alive,
 * while answers and buttons hold weak pointers, so whatever is erased there no longer reacts to
 * late answers. Initialize has to come before the first Execute, which otherwise fails at once.
 */
#include "game/requests/execution_layer.h"

#include "engine/random/random.h"
#include "framework/backend/function_queue.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/common/analytics.h"
#include "game/common/documents.h"
#include "game/player/application_context.h"
#include "game/player/notifications.h"
#include "game/player/session_data.h"
#include "game/player/statistics.h"
#include "game/requests/functions/player.h"
#include "game/requests/request.h"
#include "game/results/extra_result.h"
#include "game/titledata/server_settings.h"

namespace game {

using Outcome = CloudScriptGenericResponse::ExecutionResult;

// One call with all its attempts. The indicator and the scheduler's pause last as long as the
// objects held here, so they end when they are set to empty or the request is destroyed.
struct CloudScriptExecutionLayer::Request {
    int32_t id;
    std::string function;
    Json parameters; // of all attempts
    Options options;
    OnScriptSuccess onSuccess;
    OnScriptFailure onFail;
    ScreenHold indicator;
    RequestsScheduler::Pause pause;

    // Names the call in the manager's queue, where CancelRequest finds it again. The id keeps two
    // calls of one function apart: function F with id 7 is "r_F_7", in every attempt.
    std::string Context() const { return "r_" + function + "_" + std::to_string(id); }
};

void CloudScriptExecutionLayer::Initialize() {
    m_bInitialized = true;
}
// m_NextRequestId is not set back, so an id that somebody still holds from before does not cancel
// a new request.
void CloudScriptExecutionLayer::Restart() {
    m_CatchingUp.Stop();
    m_Kept.clear();
    m_Requests.clear(); // what they hold goes with them
}
void CloudScriptExecutionLayer::Uninitialize() {
    // Lowered first, so that Execute refuses whatever is asked for while the requests are being
    // cleared.
    m_bInitialized = false;
    Restart();
}

int32_t CloudScriptExecutionLayer::ExecuteMain(const std::string& i_Function, const Json& i_Parameters,
                                               OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFail,
                                               const Options& i_Options) {
    if (auto* layer = instance())
        return layer->Execute(i_Function, i_Parameters, std::move(i_OnSuccess), std::move(i_OnFail), i_Options);
    i_OnFail.CallWithoutError();
    return -1;
}

int32_t CloudScriptExecutionLayer::Execute(const std::string& i_Function, const Json& i_Parameters,
                                           OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFail,
                                           const Options& i_Options) {
    // The failure is told before this returns, so i_OnFail may run when the caller has no id yet.
    if (!m_bInitialized || i_Function.empty() || !ZoGamePlayFabManager::initializedMain()) {
        i_OnFail.CallWithoutError();
        return -1;
    }
    auto request = std::make_shared<Request>();
    request->id = m_NextRequestId++;
    request->function = i_Function;
    // Cloned, because fields are added below and in Run, and the caller's object must not change
    // with them. What is no object becomes an empty one that can take these fields.
    request->parameters = i_Parameters.IsObject() ? i_Parameters.Clone() : Json::Object();
    request->options = i_Options;
    request->onSuccess = std::move(i_OnSuccess);
    request->onFail = std::move(i_OnFail);
    // All attempts have one id, by which the backend knows that it has done this already.
    if (!request->parameters.Has("callId")) request->parameters.Set("callId", SecretHex(12));
    // Taken here and not in Run: a retry then carries the same entries under the same callId, and
    // changes made in the meantime wait for another call.
    if (Json entries = ApplicationContext::userMain()->beNotifications().TakeEntries(); !entries.IsNull())
        request->parameters.Set(
            "notifications", Json::Object({{"entries", entries}, {"blockOnFail", i_Options.bBlockingNotifications}}));
    Run(request);
    return request->id;
}

void CloudScriptExecutionLayer::Run(const RequestPtr& i_Request) {
    // A retry finds itself here already and only confirms its place.
    m_Requests[i_Request->id] = i_Request;
    // The indicator ended with the last answer, so each attempt takes a new one. The pause may
    // still be held in a retry; the new one is made before the old one is let go, which leaves no
    // gap.
    if (i_Request->options.bShowActivityIndicator) i_Request->indicator = UIGameUtility::KeepActivityIndicator();
    if (i_Request->options.bPauseScheduler) i_Request->pause = RequestsScheduler::PauseMain();
    const std::shared_ptr<User> user = ApplicationContext::userMain();
    user->DiscardCurrencies(); // the answer brings new ones
    // Set anew in each attempt, since more may have been heard since the last one.
    if (const auto heard = user->changesHeard()) i_Request->parameters.Set("changes", *heard);

    std::weak_ptr<Request> weak = i_Request;
    ZoGamePlayFabManager::ExecuteCloudScriptMain(
        i_Request->function, i_Request->parameters, GamePlayFab::Get<PTD_ServerConfigs>()->GeneratePlayStreamEnabled,
        [weak](const Json& i_Result) {
            if (auto request = weak.lock()) instance()->OnCloudScriptSuccess(request, i_Result);
        },
        [weak](const PlayFabErrorPtr& i_Error) {
            if (auto request = weak.lock()) instance()->OnCloudScriptFail(request, i_Error);
        },
        i_Request->Context());
}

void CloudScriptExecutionLayer::CancelRequest(int32_t i_Id) {
    auto found = m_Requests.find(i_Id);
    if (found == m_Requests.end()) return;
    // A pointer of its own, because the request is still used while it leaves the map.
    const RequestPtr request = found->second;
    request->onSuccess = nullptr;
    request->onFail = {};
    // With both set, an answer that still comes asks the player nothing about retrying.
    request->options.bSilent = request->options.bIgnoreRetry = true;
    request->indicator = {};
    request->pause = {};
    // What is sent cannot be called back and may be done by the backend. The request stays in
    // m_Requests, so that its answer still finds it and brings the player's data up to date; only
    // the callbacks are gone.
    if (ZoGamePlayFabManager::IsSentMain(request->Context())) return;
    ZoGamePlayFabManager::CancelCloudScriptRequestMain(request->Context());
    m_Requests.erase(i_Id);
}

void CloudScriptExecutionLayer::Keep(std::shared_ptr<IRequest> i_Request) {
    // Finished requests are swept out when the next one comes, so the list does not grow. A
    // request has to be running by then, or it is dropped as well.
    std::erase_if(m_Kept, [](const auto& i_Kept) { return !i_Kept->bIsRunning(); });
    m_Kept.push_back(std::move(i_Request));
}
void CloudScriptExecutionLayer::CatchUp() {
    // One routine is enough for several lost answers.
    if (!m_CatchingUp.IsRunning()) StartRoutine(AskUntilAnswered(), m_CatchingUp);
}
Routine CloudScriptExecutionLayer::AskUntilAnswered() {
    constexpr double c_Pause = 3; // s
    for (bool bAnswered = false; !bAnswered;) {
        // A new one for each attempt. The callbacks hold copies that share their state with this
        // one, so it can be awaited here.
        Answer<bool> answer;
        ExecuteCloudScriptSilentMain(
            PlayFabHandlers::BeNotifications::ForceProcess, {}, [answer](const Json&) { answer(true); },
            [answer](const CloudScriptError& i_Error) { answer(!i_Error.playFabError); }, false);
        co_await answer;
        bAnswered = answer.value();
        if (!bAnswered) co_await RealSeconds{c_Pause};
    }
}

// A request stays until one of its callbacks is called, also while a popup asks what to do: it may be cancelled meanwhile.
bool CloudScriptExecutionLayer::Finish(const RequestPtr& i_Request) {
    i_Request->indicator = {};
    i_Request->pause = {};
    // False when the request has left the map before, which keeps its callbacks from being called
    // a second time.
    return m_Requests.erase(i_Request->id) > 0;
}
void CloudScriptExecutionLayer::Fail(const RequestPtr& i_Request, const CloudScriptError& i_Error) {
    // The request is finished before its callback runs, so the callback can start another one
    // without the old pause or indicator. i_Request is the caller's own pointer and outlives the
    // erasing.
    if (Finish(i_Request) && i_Request->onFail) i_Request->onFail(i_Error);
    ApplicationContext::userMain()->statistics().TellGrowth();
}
void CloudScriptExecutionLayer::Succeed(const RequestPtr& i_Request, const Json& i_Result) {
    if (Finish(i_Request) && i_Request->onSuccess) i_Request->onSuccess(i_Result);
    // Told after the callback, and also when nobody listens, because the answer may have changed
    // the statistics either way.
    ApplicationContext::userMain()->statistics().TellGrowth();
}

void CloudScriptExecutionLayer::OnCloudScriptFail(const RequestPtr& i_Request, const PlayFabErrorPtr& i_Error) {
    // Only the indicator ends here. The pause goes on until Finish, so the scheduler rests while a
    // popup waits for the player.
    i_Request->indicator = {};
    GA::NewDesignEventMain({"CS", i_Request->function, i_Error ? NameOf(i_Error->Error) : "ErrorIsNull"});
    // Neither callback is called in this case: the session is over, and the game has to start
    // anew.
    if (ResponseUtils::IsAuthenticationError(i_Error))
        return CommonPopups::ShowPopupRestart(QLocalization::Get("popup_ui_session_expired_title"),
                                              QLocalization::Get("popup_ui_session_expired_message"));
    // Also true of a request that was cancelled after it was sent, since CancelRequest empties
    // onFail.
    if (!i_Request->onFail) CatchUp(); // nobody is there to ask again, and it may have been done
    Fail(i_Request, {i_Error, {}, {}});
}

void CloudScriptExecutionLayer::OnCloudScriptSuccess(const RequestPtr& i_Request, const Json& i_Result) {
    i_Request->indicator = {};
    CloudScriptGenericResponse response;
    if (CloudScriptGenericResponse::TryParse(i_Result, response))
        return ProcessCloudScriptGenericResponse(i_Request, response);
    // An answer in another form still counts as a success: its extra result is applied, and the
    // caller gets the JSON as it came.
    ExtraResult::Apply(i_Result["extraResult"], i_Request->function);
    Log::Warning("[CloudScriptExecutionLayer] CloudScript success but no 'CloudScriptGenericResponse' received.");
    Succeed(i_Request, i_Result);
}

static const char* AnalyticsName(Outcome i_Outcome) {
    switch (i_Outcome) {
        case Outcome::OK:
            return "OK";
        case Outcome::Failed:
            return "EX";
        case Outcome::MustRetry:
            return "CriticalRetryable";
        case Outcome::MayRetry:
            return "NotCriticalRetryable";
        case Outcome::MustQuit:
            return "CriticalNotRetryable";
        case Outcome::NotPossible:
            return "NotCriticalNotRetryable";
        case Outcome::GameTooOld:
            return "MissingMandatoryUpdate";
        case Outcome::TitleDataTooOld:
            return "NeedToUpdateTitleData";
        case Outcome::Maintenance:
            return "ServerUnderMaintenance";
    }
    return "";
}

void CloudScriptExecutionLayer::ProcessCloudScriptGenericResponse(const RequestPtr& i_Request,
                                                                  const CloudScriptGenericResponse& i_Response) {
    const std::string& function = i_Request->function;
    // Done before the outcome is looked at, so that the player's data is up to date after a
    // failure or a cancelled request, too, and before any callback reads it.
    for (const BeNotificationResult& result : i_Response.notificationResults)
        ApplicationContext::userMain()->beNotifications().Process(result);
    ExtraResult::Apply(i_Response.resObject["extraResult"], function);
    for (const std::string& line : i_Response.logs.warnings)
        Log::Warning("[CloudScriptExecutionLayer][{}] {}", function, line);
    for (const std::string& line : i_Response.logs.errors)
        Log::Error("[CloudScriptExecutionLayer][{}] {}", function, line);
    GA::NewDesignEventMain({"CS", function, AnalyticsName(i_Response.result), i_Response.error});

    const Options& options = i_Request->options;
    const std::string category = "ERR_CS", code = function + ": ExecutionError";
    std::weak_ptr<Request> weak = i_Request; // gone once it is cancelled, or the game has started anew
    // Captures by reference, as it is used only before this function returns. The two below go
    // into popups and outlive it. A caller can tell them apart: fail hands on the outcome, cancel
    // an empty error.
    auto fail = [&] { Fail(i_Request, {{}, {}, i_Response.result}); };
    auto cancel = [weak] {
        if (auto request = weak.lock()) instance()->Fail(request, {});
    };
    auto retry = [weak] {
        // The same request with the same callId, so what the backend did in an earlier attempt is
        // not done twice.
        if (auto request = weak.lock()) instance()->Run(request);
    };
    switch (i_Response.result) {
        case Outcome::OK:
            // OK says only that the function ran; a broken rule comes with it as an exception,
            // which is looked at below.
            break;
        case Outcome::Failed:
        case Outcome::MayRetry:
            if (options.bSilent || options.bIgnoreRetry) return fail();
            return CommonPopups::ShowErrorPopupRetryCancel(category, code, i_Response.error, retry, cancel);
        case Outcome::MustRetry:
            // bSilent alone does not suffice here, unlike above: the game cannot go on without
            // this call, so the player is asked unless bIgnoreRetry is set.
            if (options.bIgnoreRetry) return fail();
            return CommonPopups::ShowErrorPopupRetryQuit(category, code, i_Response.error, retry);
        case Outcome::MustQuit:
            // Here, as with an outdated game or outdated title data, no callback is called and the
            // request stays unfinished, because nothing can go on from this point.
            return CommonPopups::ShowErrorPopupQuit("ERR_CS_QUIT", code, i_Response.error);
        case Outcome::NotPossible:
            if (options.bSilent) return cancel();
            return CommonPopups::ShowErrorPopupCancel("ERR_CS_CANCEL", code, i_Response.error, cancel);
        case Outcome::GameTooOld:
            return CommonPopups::ShowWrongAppVersionPopup();
        case Outcome::TitleDataTooOld:
            return CommonPopups::ShowPopupRestart(QLocalization::Get("popup_ui_wrong_title_data_version_title"),
                                                  QLocalization::Get("popup_ui_wrong_title_data_version_message"));
        case Outcome::Maintenance:
            ApplicationContext::userMain()->sessionData().UpdateMaintenance(i_Response.resObject);
            // Closing the popup fails the request, so whoever waits for it is told.
            return CommonPopups::ShowMaintenancePopup(i_Response.resObject["endMaintenance"].AsInt64(), cancel);
    }

    if (i_Response.exception) {
        const CloudScriptException& exception = *i_Response.exception;
        Log::Info("[CloudScriptExecutionLayer] {} raised exception of type '{}'.{}", function, exception.type,
                  exception.message.empty() ? "" : "\n   Message: " + exception.message);
        // This one rule does not reach the caller, since it concerns the whole game and not the
        // call.
        if (exception.type == BrokenRules::MultipleDevicesDetected) return CommonPopups::ShowOtherMachinePlays();
        // Any other broken rule goes to the caller without a popup from here;
        // RetryCancelRequestDecorator, for one, shows the refusal.
        return Fail(i_Request, {{}, exception, {}});
    }
    Succeed(i_Request, i_Response.resObject);
}

bool ResponseUtils::IsAuthenticationError(const PlayFabErrorPtr& i_Error) {
    // Without an error object nothing speaks of the session, so it is treated as an ordinary
    // failure.
    if (!i_Error) return false;
    return i_Error->Error == PlayFabErrorCode::NotAuthenticated ||
           i_Error->Error == PlayFabErrorCode::ExpiredAuthToken ||
           i_Error->Error == PlayFabErrorCode::AuthTokenExpired ||
           i_Error->Error == PlayFabErrorCode::EntityTokenExpired;
}

} // namespace game

// Stands outside of namespace game, because a template can be explicitly instantiated only in a
// namespace that encloses its own.
template struct engine::Class<game::CloudScriptExecutionLayer>;
