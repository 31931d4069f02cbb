/*
 * Carries one call to the backend and back through a chain of decorators. Execute walks the chain
 * from the last added to the first and hands the call to the execution layer; the answer enters at
 * OnAnswer and climbs from the first added outwards until the callback hears it. The layer holds
 * only weak pointers, so whoever keeps the request decides whether its answer is heard. The
 * builder fills in the options and the chain before the first Execute, and gives the request away
 * in Build.
 */
#include "game/requests/request.h"

#include "engine/random/random.h"
#include "game/requests/request_builder.h"

namespace game {

const CloudScriptException* ResponseUtils::GetException(const IRequest& i_Request) {
    const auto& exception = i_Request.GetResponse().cloudScriptException;
    return exception ? &*exception : nullptr;
}
PlayFabErrorPtr ResponseUtils::GetPlayFabError(const IRequest& i_Request) {
    return i_Request.GetResponse().playFabError;
}

RequestPtr ExecuteAndKeep(RequestPtr i_Request) {
    // Kept before it starts, because Execute may already bring the answer.
    CloudScriptExecutionLayer::KeepMain(i_Request);
    i_Request->Execute();
    return i_Request;
}

Request::~Request() = default;

void Request::Add(std::unique_ptr<BaseRequestDecorator> i_Decorator) {
    i_Decorator->m_Place = m_Decorators.size();
    m_Decorators.push_back(std::move(i_Decorator));
}

std::function<void()> Request::Later(std::function<void(Request&)> i_Action) {
    // The weak pointer keeps a stored action from holding the request alive; once the request is
    // gone, over or cancelled, the action does nothing.
    return [weak = weak_from_this(), action = std::move(i_Action)] {
        if (auto self = weak.lock(); self && self->m_bRunning) action(*self);
    };
}

void Request::Execute() {
    if (m_bRunning || m_bCancelled) return;
    m_bRunning = true;
    // Asked again after an answer, it is meant anew; after a failure the first attempt may have done its work.
    if (m_CallId.empty() || !m_Response.cloudScriptResult.IsNull() || m_Response.cloudScriptException)
        m_CallId = SecretHex(12);
    // The size as place means the whole chain; a smaller place runs only the decorators below it.
    ExecuteFrom(m_Decorators.size());
}

void Request::ExecuteFrom(size_t i_Place) {
    auto self = shared_from_this(); // a call that is refused at once answers at once, and nobody may keep this then
    // Tests before it counts down, as the index is unsigned: place 2 visits 1 and 0, place 0
    // visits none.
    for (size_t i = i_Place; i-- > 0;) m_Decorators[i]->OnExecute(*this);
    // Worked out anew for each attempt, from all decorators, also those that OnExecute skipped.
    m_Options.bIgnoreRetry = false;
    for (const auto& decorator : m_Decorators) m_Options.bIgnoreRetry |= decorator->WillAutoRetry();

    Json parameters = m_Parameters.Clone();
    parameters.Set("callId", m_CallId);
    std::weak_ptr<Request> weak = weak_from_this();
    // Must precede the call: an answer from within ExecuteMain may start another attempt, whose id
    // the check below then leaves alone.
    m_LayerId = -1;
    int32_t id = CloudScriptExecutionLayer::ExecuteMain(
        m_Function, parameters,
        [weak](const Json& i_Result) {
            if (auto self = weak.lock()) self->OnAnswer({i_Result, {}, {}, {}, {}});
        },
        [weak](const CloudScriptError& i_Error) {
            if (auto self = weak.lock())
                self->OnAnswer({{}, {}, i_Error.playFabError, i_Error.cloudScriptException, i_Error.outcome});
            else if (i_Error.playFabError)
                CloudScriptExecutionLayer::CatchUpMain();
        },
        m_Options);
    if (m_bRunning && m_LayerId < 0) m_LayerId = id;
}

void Request::Cancel() {
    if (m_bCancelled) return;
    m_bCancelled = true;
    if (m_bRunning && m_Response.playFabError) CloudScriptExecutionLayer::CatchUpMain(); // while the player was asked
    m_bRunning = false;
    CloudScriptExecutionLayer::CancelRequestMain(std::exchange(m_LayerId, -1));
}

void Request::OnAnswer(Response i_Response) {
    // Drops an answer that comes after Cancel.
    if (!m_bRunning) return;
    m_Response = std::move(i_Response);
    // Before the decorators, so that they see the typed result too. It also runs on failures, with
    // an empty Json.
    if (m_MakeResult) m_Response.typedResult = m_MakeResult(m_Response.cloudScriptResult);
    ReportTo(0);
}

void Request::ReportTo(size_t i_Place) {
    // Calls one decorator only; the answer goes no further until ReportTo is called with the next
    // place.
    if (i_Place < m_Decorators.size()) return m_Decorators[i_Place]->OnRequestCompleted(*this);
    // Cleared before the callback, or an Execute from there would return at once.
    m_bRunning = false;
    if (m_Response.playFabError) CloudScriptExecutionLayer::CatchUpMain(); // it may have been done all the same
    if (auto callback = m_Callback) callback(*this); // it may let go of this request, or send it again
}

LegacyRequestBuilder::LegacyRequestBuilder(const CloudScriptFunctionKey& i_Function)
    : m_Request(std::make_shared<Request>(i_Function)) {
    m_Request->m_Options.bShowActivityIndicator = false;
    m_Request->m_Options.bPauseScheduler = false;
}
LegacyRequestBuilder& LegacyRequestBuilder::WithParameters(const Json& i_Parameters) {
    // Anything but an object is ignored and leaves the parameters as they were.
    if (i_Parameters.IsObject()) m_Request->m_Parameters = i_Parameters.Clone();
    return *this;
}
LegacyRequestBuilder& LegacyRequestBuilder::WithShowIndicator(bool i_bShow) {
    m_Request->m_Options.bShowActivityIndicator = i_bShow;
    return *this;
}
LegacyRequestBuilder& LegacyRequestBuilder::WithBlockingNotifications(bool i_bBlocking) {
    m_Request->m_Options.bBlockingNotifications = i_bBlocking;
    return *this;
}
LegacyRequestBuilder& LegacyRequestBuilder::WithSilentRequest(bool i_bSilent) {
    m_Request->m_Options.bSilent = i_bSilent;
    return *this;
}
LegacyRequestBuilder& LegacyRequestBuilder::WithPauseScheduler(bool i_bPause) {
    m_Request->m_Options.bPauseScheduler = i_bPause;
    return *this;
}
LegacyRequestBuilder& LegacyRequestBuilder::WithRetryCancel(bool i_bRetryCancel) {
    m_bRetryCancel = i_bRetryCancel;
    return *this;
}
LegacyRequestBuilder& LegacyRequestBuilder::WithCallback(IRequest::RequestCompletedDelegate i_Callback) {
    m_Request->SetCallback(std::move(i_Callback));
    return *this;
}
LegacyRequestBuilder& LegacyRequestBuilder::WithTypedResult(Request::MakeResult i_Make) {
    m_Request->m_MakeResult = i_Make;
    return *this;
}
LegacyRequestBuilder& LegacyRequestBuilder::Append(std::unique_ptr<BaseRequestDecorator> i_Decorator) {
    m_ExtraDecorators.push_back(std::move(i_Decorator));
    return *this;
}
RequestPtr LegacyRequestBuilder::Build() {
    // Added first, it hears answers first: automatic retries are used up before the player is
    // asked, and appended decorators see only the end.
    m_Request->Add(std::make_unique<AutoRetryRequestDecorator>());
    if (m_bRetryCancel) m_Request->Add(std::make_unique<RetryCancelRequestDecorator>());
    for (auto& decorator : m_ExtraDecorators) m_Request->Add(std::move(decorator));
    // Leaves the builder without a request, so each builder is good for one Build.
    return std::move(m_Request);
}

} // namespace game
