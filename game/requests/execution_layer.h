// Every call of the backend's functions goes through here: with it ride the choices of the player that wait to be sent, the
// waiting sign is shown, the menu's background work pauses, and what the backend answers beside a result becomes a popup.
//
// What the player owns afterwards comes with each answer, also of a call that was refused or that nobody waits for any more.
// It is in the player's documents and balances before a callback runs: whoever asked changes nothing there himself.
//
// Screens and states of the menu never ask here: they make a request (request.h), which repeats what was lost under the same
// id, asks the player where it must, and knows when they are gone. Left to this are the login and the sessions of a match,
// which have screens and patience of their own:
//
//   CloudScriptExecutionLayer::ExecuteCloudScriptMain("GetTeammates", parameters, [](const Json& i_Result) { ... },
//                                                     [](const CloudScriptError& i_Error) { ... });
//
// At most one of the callbacks is called, once. No call comes back after a popup that ends the session: the login has run out,
// another device has taken over, or this version of the game is no longer served.
#pragma once

#include "framework/runtime/singleton.h"
#include "game/app/game_ui.h"
#include "game/records/cloudscript_response.h"
#include "game/requests/scheduler.h"

#include <map>

namespace game {

using OnScriptSuccess = std::function<void(const Json& i_Result)>;
using OnScriptFailure = OnFailure<CloudScriptError>; // an empty error: cancelled

class IRequest;

class CloudScriptExecutionLayer : public ZoSingleton<CloudScriptExecutionLayer> {
public:
    struct Options {
        bool bShowActivityIndicator = true;
        bool bBlockingNotifications = false; // a refused choice of the player refuses the call
        bool bPauseScheduler = true;
        bool bSilent = false;      // no popup for what the player need not know
        bool bIgnoreRetry = false; // whoever asks repeats by itself what can be repeated
    };

    void Initialize();
    void Restart(); // calls under way never come back
    void Uninitialize();
    bool bInitialized() const { return m_bInitialized; }

    // The id of the request, for cancelling; -1 when it was refused at once. The parameters are copied.
    int32_t Execute(const std::string& i_Function, const Json& i_Parameters, OnScriptSuccess i_OnSuccess,
                    OnScriptFailure i_OnFail, const Options& i_Options);
    // Neither callback is called. One that is on its way may be done all the same, so its answer is still listened to.
    void CancelRequest(int32_t i_Id);
    // After an answer that was lost for good: asks, until somebody answers, what the backend holds.
    void CatchUp();
    void Keep(std::shared_ptr<IRequest> i_Request); // while it runs
    int requestCount() const { return int(m_Requests.size()); }

    static constexpr Main<&CloudScriptExecutionLayer::Initialize> InitializeMain{};
    static constexpr Main<&CloudScriptExecutionLayer::Restart> RestartMain{};
    static constexpr Main<&CloudScriptExecutionLayer::Uninitialize> UninitializeMain{};
    static constexpr Main<&CloudScriptExecutionLayer::CancelRequest> CancelRequestMain{};
    static constexpr Main<&CloudScriptExecutionLayer::CatchUp> CatchUpMain{};
    static constexpr Main<&CloudScriptExecutionLayer::Keep> KeepMain{};
    static int32_t ExecuteMain(const std::string& i_Function, const Json& i_Parameters, OnScriptSuccess i_OnSuccess,
                               OnScriptFailure i_OnFail, const Options& i_Options);
    static int32_t ExecuteCloudScriptMain(const std::string& i_Function, const Json& i_Parameters,
                                          OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFail,
                                          bool i_bShowActivityIndicator = true, bool i_bBlockingNotifications = false,
                                          bool i_bPauseScheduler = true) {
        return ExecuteMain(i_Function, i_Parameters, std::move(i_OnSuccess), std::move(i_OnFail),
                           {i_bShowActivityIndicator, i_bBlockingNotifications, i_bPauseScheduler});
    }
    static int32_t ExecuteCloudScriptSilentMain(const std::string& i_Function, const Json& i_Parameters,
                                                OnScriptSuccess i_OnSuccess, OnScriptFailure i_OnFail,
                                                bool i_bPauseScheduler = true) {
        return ExecuteMain(i_Function, i_Parameters, std::move(i_OnSuccess), std::move(i_OnFail),
                           {false, false, i_bPauseScheduler, true});
    }

private:
    struct Request;
    using RequestPtr = std::shared_ptr<Request>;
    void Run(const RequestPtr& i_Request);
    Routine AskUntilAnswered();
    bool Finish(const RequestPtr& i_Request); // false: it is over already
    void Fail(const RequestPtr& i_Request, const CloudScriptError& i_Error);
    void Succeed(const RequestPtr& i_Request, const Json& i_Result);
    void OnCloudScriptSuccess(const RequestPtr& i_Request, const Json& i_Result);
    void OnCloudScriptFail(const RequestPtr& i_Request, const PlayFabErrorPtr& i_Error);
    void ProcessCloudScriptGenericResponse(const RequestPtr& i_Request, const CloudScriptGenericResponse& i_Response);

    bool m_bInitialized = false;
    int32_t m_NextRequestId = 0; // never given twice, not after a restart either
    std::map<int32_t, RequestPtr> m_Requests;
    std::vector<std::shared_ptr<IRequest>> m_Kept;
    RoutineHandle m_CatchingUp;
};

} // namespace game
