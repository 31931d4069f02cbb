// Decorators stand around the call of a request: repeat it, ask the player what to do, tell him why not. The innermost
// decorator hears of an answer first; it passes it on, at once or after the player has chosen, or has the call made
// again.
#pragma once

#include "game/requests/execution_layer.h"
#include "game/requests/request.h"

#include <vector>

namespace game {

class BaseRequestDecorator;

class Request final : public IRequest, public std::enable_shared_from_this<Request> {
public:
    using MakeResult = std::shared_ptr<const CloudScriptResult> (*)(const Json& i_Value);
    explicit Request(const CloudScriptFunctionKey& i_Function) : m_Function(i_Function) {}
    ~Request() override;

    const CloudScriptFunctionKey& cloudScriptFunctionKey() const override { return m_Function; }
    const Json& parameters() const override { return m_Parameters; }
    bool bIsRunning() const override { return m_bRunning; }
    bool bIsCancelled() const override { return m_bCancelled; }
    void Execute() override;
    void Cancel() override;
    void SetCallback(RequestCompletedDelegate i_Callback) override { m_Callback = std::move(i_Callback); }
    const Response& GetResponse() const override { return m_Response; }

    void Add(std::unique_ptr<BaseRequestDecorator> i_Decorator); // around those that are there
    // For a popup's buttons: does nothing once the request is cancelled or gone.
    std::function<void()> Later(std::function<void(Request&)> i_Action);

private:
    friend class BaseRequestDecorator;
    friend class LegacyRequestBuilder;
    void ExecuteFrom(size_t i_Place); // the decorators inside of this one, then the call
    void ReportTo(size_t i_Place);
    void OnAnswer(Response i_Response);

    CloudScriptFunctionKey m_Function;
    Json m_Parameters = Json::Object();
    CloudScriptExecutionLayer::Options m_Options;
    MakeResult m_MakeResult = nullptr;
    RequestCompletedDelegate m_Callback;
    std::vector<std::unique_ptr<BaseRequestDecorator>> m_Decorators; // the innermost first
    Response m_Response;
    std::string m_CallId; // the same in every attempt, so that the backend does and charges it once
    int32_t m_LayerId = -1;
    bool m_bRunning = false, m_bCancelled = false;
};

class BaseRequestDecorator {
public:
    virtual ~BaseRequestDecorator() = default;
    virtual void OnExecute(Request&) {}
    virtual void OnRequestCompleted(Request& i_Request) { CompleteRequest(i_Request); }
    virtual bool WillAutoRetry() const { return false; } // then no popup is needed for what can be repeated

protected:
    void CompleteRequest(Request& i_Request) const { i_Request.ReportTo(m_Place + 1); }
    void ExecuteTarget(Request& i_Request) const { i_Request.ExecuteFrom(m_Place); }
    void ExecuteAgain(Request& i_Request) const { i_Request.ExecuteFrom(m_Place + 1); } // and itself

private:
    friend class Request;
    size_t m_Place = 0;
};

// Repeats at once what nobody answered, what failed on the way, and what met a service that is down; as often as the client's
// settings allow.
class AutoRetryRequestDecorator : public BaseRequestDecorator {
public:
    void OnExecute(Request&) override { m_Counter = 0; }
    void OnRequestCompleted(Request& i_Request) override;
    bool WillAutoRetry() const override;

private:
    int32_t m_Counter = 0;
};

class RetryCancelRequestDecorator
    : public BaseRequestDecorator { // asks the player when nobody answered, and tells what was refused
public:
    void OnRequestCompleted(Request& i_Request) override;
};
// Asks whether to retry or to quit, for what the game cannot go on without.
class RetryQuitRequestDecorator : public BaseRequestDecorator {
public:
    void OnRequestCompleted(Request& i_Request) override;
};

} // namespace game
