// A question to the backend that a screen or a state of the menu asks: a function, its parameters, and who wants to hear of
// the answer. Waiting sign, retries and popups are taken care of. request_builder.h makes them:
//
//   m_Request = RequestBuilderHelper::BuildStandardRequest<BuySlotResult>(
//       PlayFabHandlers::Main::BuySlot, Json::Object({{"slotId", 2}}), [this](IRequest& i_Request) {
//           if (auto result = ResponseUtils::GetResult<BuySlotResult>(i_Request)) Show(*result);
//       });
//   m_Request->Execute();
//
// What the call changed is in the player's documents and balances by then: the callback shows, and changes nothing.
//
// Keep it: who lets go of a running request, or is destroyed with it, hears nothing more, though the backend may still do
// what it was asked. ExecuteAndKeep is for what must come to its end without its screen.
//
// A standard request shows the waiting sign. When nobody answers, it asks whether to retry or to cancel; what a rule refuses,
// it tells. Either way the player's documents are right afterwards. An invisible one has only the popups, a silent one neither.
#pragma once

#include "game/records/cloudscript_response.h"
#include "game/requests/function_key.h"
#include "game/results/cloudscript_result.h"

#include <functional>
#include <memory>

namespace game {

// What came of one attempt. A failure without any of these was cancelled.
class Response {
public:
    Json cloudScriptResult;
    std::shared_ptr<const CloudScriptResult> typedResult;
    PlayFabErrorPtr playFabError;
    std::optional<CloudScriptException> cloudScriptException; // a rule of the game was broken
    std::optional<CloudScriptGenericResponse::ExecutionResult> outcome;
};

class IRequest {
public:
    using RequestCompletedDelegate = std::function<void(IRequest& i_Request)>;
    virtual ~IRequest() = default;
    virtual const CloudScriptFunctionKey& cloudScriptFunctionKey() const = 0;
    virtual const Json& parameters() const = 0;
    virtual bool bIsRunning() const = 0; // also while a popup asks what to do
    virtual bool bIsCancelled() const = 0;
    virtual void Execute() = 0; // nothing while it runs
    virtual void Cancel() = 0;  // for good, and without a word
    virtual void SetCallback(RequestCompletedDelegate i_Callback) = 0;
    virtual const Response& GetResponse() const = 0;
};
using RequestPtr = std::shared_ptr<IRequest>;
RequestPtr ExecuteAndKeep(RequestPtr i_Request); // until it is over, or the game starts anew

namespace ResponseUtils {
// None: the call failed, or broke a rule, or the player cancelled.
template <class T>
std::shared_ptr<const T> GetResult(const IRequest& i_Request) {
    return std::dynamic_pointer_cast<const T>(i_Request.GetResponse().typedResult);
}
const CloudScriptException* GetException(const IRequest& i_Request);
PlayFabErrorPtr GetPlayFabError(const IRequest& i_Request);
bool IsAuthenticationError(const PlayFabErrorPtr& i_Error); // the login has run out
inline bool IsRunning(const RequestPtr& i_Request) {
    return i_Request && i_Request->bIsRunning();
}
} // namespace ResponseUtils

} // namespace game
