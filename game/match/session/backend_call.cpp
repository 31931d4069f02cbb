#include "game/match/session/backend_call.h"

#include "game/requests/execution_layer.h"

namespace game {

Routine CallBackend(std::string i_Function, Json i_Parameters, BackendAnswer& o_Answer) {
    Answer<BackendAnswer> answer; // outlives a routine that is stopped meanwhile
    CloudScriptExecutionLayer::ExecuteMain(
        i_Function, i_Parameters,
        [answer](const Json& i_Result) {
            answer({i_Result, ""});
        },
        [answer](const CloudScriptError& i_Error) {
            answer({Json(), i_Error.GetErrorCode()});
        },
        {.bShowActivityIndicator = false, .bSilent = true, .bIgnoreRetry = true}); // whoever calls asks the player
    co_await answer;
    o_Answer = answer.value();
}

} // namespace game
