// A question to a function of the backend that a routine waits for. Nothing is shown meanwhile, and nobody is asked when it fails.
//
//   auto answer = AskFunction<InitPlayerResult>(PlayFabHandlers::Main::InitPlayer, parameters);
//   co_await answer;
//   if (answer.value().result) ...
#pragma once

#include "engine/objects/routine.h"
#include "game/requests/execution_layer.h"
#include "game/requests/function_key.h"
#include "game/results/cloudscript_result.h"

namespace game {

template <class T>
struct FunctionAnswer {
    std::shared_ptr<const T> result; // null if the call failed
    std::string error;
};

template <class T>
engine::Answer<FunctionAnswer<T>> AskFunction(const CloudScriptFunctionKey& i_Function, const Json& i_Parameters) {
    engine::Answer<FunctionAnswer<T>> answer;
    CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(
        i_Function, i_Parameters,
        [answer](const Json& i_Result) {
            auto result = CloudScriptResult::Build<T>(i_Result);
            answer({result ? std::make_shared<const T>(std::move(*result)) : nullptr, ""});
        },
        [answer](const CloudScriptError& i_Error) {
            answer({nullptr, i_Error.GetErrorCode()});
        });
    return answer;
}

} // namespace game
