// The builder puts requests together; request.h shows a whole one.
//
// A standard request shows the waiting sign and, when nobody answers, a popup with Retry and Cancel; an invisible one only the
// popup, a silent one neither. What else is to happen around a call is a decorator (decorators.h).
#pragma once

#include "game/requests/decorators.h"

namespace game {

class LegacyRequestBuilder { // the one builder of all requests: there is no newer one
public:
    explicit LegacyRequestBuilder(const CloudScriptFunctionKey& i_Function);
    LegacyRequestBuilder& WithParameters(const Json& i_Parameters); // copied
    LegacyRequestBuilder& WithShowIndicator(bool i_bShow);
    LegacyRequestBuilder& WithBlockingNotifications(
        bool i_bBlocking); // a refused choice of the player refuses the call
    LegacyRequestBuilder& WithSilentRequest(bool i_bSilent);
    LegacyRequestBuilder& WithPauseScheduler(bool i_bPause);
    LegacyRequestBuilder& WithRetryCancel(bool i_bRetryCancel);
    LegacyRequestBuilder& WithCallback(IRequest::RequestCompletedDelegate i_Callback);
    template <class T>
    LegacyRequestBuilder& WithTypedResult() {
        return WithTypedResult([](const Json& i_Value) -> std::shared_ptr<const CloudScriptResult> {
            auto result = CloudScriptResult::Build<T>(i_Value);
            return result ? std::make_shared<const T>(std::move(*result)) : nullptr;
        });
    }
    LegacyRequestBuilder& Append(std::unique_ptr<BaseRequestDecorator> i_Decorator); // outermost
    RequestPtr Build();

private:
    LegacyRequestBuilder& WithTypedResult(Request::MakeResult i_Make);
    std::shared_ptr<Request> m_Request;
    bool m_bRetryCancel = false;
    std::vector<std::unique_ptr<BaseRequestDecorator>> m_ExtraDecorators;
};

// What happens around a call; nothing of it unless it is asked for. One with none of these runs unnoticed.
struct RequestManners {
    bool bShowIndicator = false;         // the waiting sign
    bool bBlockingNotifications = false; // a refused choice of the player refuses the call
    bool bHandleFailure = false;         // the player is told when it fails
    bool bRetryCancel = false;           // and asked whether to try again
    bool bPauseScheduler = false;        // the background work of the menu waits meanwhile
};

struct RequestBuilderHelper {
    using Callback = IRequest::RequestCompletedDelegate;
    template <class T>
    static RequestPtr BuildStandardRequest(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters,
                                           Callback i_Callback) {
        return BuildRequest<T>(
            i_Function, i_Parameters,
            {.bShowIndicator = true, .bHandleFailure = true, .bRetryCancel = true, .bPauseScheduler = true},
            std::move(i_Callback));
    }
    template <class T>
    static RequestPtr BuildInvisibleRequest(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters,
                                            Callback i_Callback) {
        return BuildRequest<T>(i_Function, i_Parameters,
                               {.bHandleFailure = true, .bRetryCancel = true, .bPauseScheduler = true},
                               std::move(i_Callback));
    }
    template <class T>
    static RequestPtr BuildSilentRequest(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters,
                                         Callback i_Callback) {
        return BuildRequest<T>(i_Function, i_Parameters, {.bPauseScheduler = true}, std::move(i_Callback));
    }
    template <class T>
    static RequestPtr BuildRequest(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters,
                                   const RequestManners& i_Manners, Callback i_Callback) {
        return LegacyRequestBuilder(i_Function)
            .WithParameters(i_Parameters)
            .WithShowIndicator(i_Manners.bShowIndicator)
            .WithBlockingNotifications(i_Manners.bBlockingNotifications)
            .WithSilentRequest(!i_Manners.bHandleFailure)
            .WithPauseScheduler(i_Manners.bPauseScheduler)
            .WithRetryCancel(i_Manners.bRetryCancel)
            .template WithTypedResult<T>()
            .WithCallback(std::move(i_Callback))
            .Build();
    }
};

} // namespace game
