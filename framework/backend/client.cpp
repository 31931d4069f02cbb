/*
 * Keeps the transport and the login in one shared state and passes each call on with the current
 * session ticket. The answer comes back through a wrapper that drops aborted calls, turns an
 * unreadable result into an error and then runs one of the two callbacks. TakeLogin fills the
 * credentials that later calls use, and SetTransport must come before the first call, or it fails
 * with 503.
 */
#include "framework/backend/client.h"

#include "engine/text/log.h"

namespace framework {

namespace {
struct ClientState {
    std::shared_ptr<BackendTransport> transport;
    std::string sessionTicket, entityToken, playFabId;
    std::shared_ptr<int> calls = std::make_shared<int>(); // a new one makes all older calls unheard
};
ClientState& Client() {
    static ClientState state;
    // Registers the reset once, on first use. The reset also replaces calls, so answers still
    // under way go unheard, and a transport must be set again.
    static const bool s_bOnce = (Loop::AtReset([] { Client() = {}; }), true);
    (void)s_bOnce;
    return state;
}
} // namespace

PlayFabErrorPtr MakePlayFabError(PlayFabErrorCode i_Code, std::string i_Message, int32_t i_HttpCode) {
    return std::make_shared<PlayFabError>(
        PlayFabError{i_Code, i_HttpCode, i_HttpCode == 400 ? "BadRequest" : "Error", std::move(i_Message), {}, {}});
}

void PlayFabClient::SetTransport(std::shared_ptr<BackendTransport> i_Transport) {
    Client().transport = std::move(i_Transport);
}

void PlayFabClient::Call(const std::string& i_Name, const Json& i_Request, OnResult i_OnSuccess, OnError i_OnFail) {
    // The local copy keeps the transport alive until Send returns.
    auto transport = Client().transport; // an answer may replace it
    if (!transport) {
        if (i_OnFail) i_OnFail(MakePlayFabError(PlayFabErrorCode::InternalServerError, "There is no backend", 503));
        return;
    }
    transport->Send(i_Name, Client().sessionTicket, i_Request,
                    [calls = std::weak_ptr(Client().calls), i_Name, i_OnSuccess, i_OnFail](const Json& i_Result,
                                                                                           PlayFabErrorPtr i_Error) {
                        if (calls.expired()) return;
                        PlayFabErrorPtr error = i_Error;
                        // Success callbacks can therefore rely on getting an object.
                        if (!error && !i_Result.IsObject())
                            error = MakePlayFabError(PlayFabErrorCode::Unknown, "The answer cannot be read", 502);
                        try {
                            if (error && i_OnFail) i_OnFail(error);
                            if (!error && i_OnSuccess) i_OnSuccess(i_Result);
                        } catch (const std::exception& failure) {
                            Log::Error("What followed the answer to {} failed: {}", i_Name, failure.what());
                        }
                    });
}
void PlayFabClient::AbortAll() {
    Client().calls = std::make_shared<int>();
}

bool PlayFabClient::IsClientLoggedIn() {
    return !Client().sessionTicket.empty();
}
void PlayFabClient::ForgetAllCredentials() {
    // Calls under way are not aborted by this; that takes AbortAll.
    Client().sessionTicket.clear();
    Client().entityToken.clear();
    Client().playFabId.clear();
}
void PlayFabClient::InvalidateTokens() {
    // Without a login the ticket must stay empty, since any text in it counts as logged in.
    if (!IsClientLoggedIn()) return;
    Client().sessionTicket = "INVALID_SESSION_TICKET";
    Client().entityToken = "INVALID_TOKEN";
}
void PlayFabClient::TakeLogin(const Json& i_LoginResult) {
    Client().sessionTicket = i_LoginResult["SessionTicket"].AsText();
    Client().entityToken = i_LoginResult["EntityToken"]["EntityToken"].AsText();
    Client().playFabId = i_LoginResult["PlayFabId"].AsText();
}

} // namespace framework
