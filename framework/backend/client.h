// The conversation with the backend, at its lowest level: a call is a name and a request, the answer a result or an error.
// Which backend answers is a setting: the one that ships inside the game, or a hosted one.
//
//   PlayFabClient::Call("GetTime", Json::Object(), [](const Json& i_Result) { ... }, [](PlayFabErrorPtr i_Error) { ... });
//
// Exactly one of the two callbacks is called, once, on the main thread, maybe inside the call. Aborted calls never answer.
// What a callback throws is logged, and harms neither the backend nor who called.
#pragma once

#include "engine/json/json.h"
#include "engine/text/enum.h"
#include "framework/runtime/singleton.h"

#include <functional>
#include <memory>
#include <string>

namespace framework {

enum class PlayFabErrorCode : int32_t {
    Unknown = 0,
    InvalidParams = 1000,
    AccountNotFound = 1001,
    AccountBanned = 1002,
    LinkedAccountAlreadyClaimed = 1012,
    NameNotAvailable = 1058,
    NotAuthenticated = 1074,
    JavascriptException = 1099,
    InternalServerError = 1110,
    LinkedDeviceAlreadyClaimed = 1118,
    CloudScriptNotFound = 1136,
    ExpiredAuthToken = 1153,
    LinkedIdentifierAlreadyClaimed = 1184,
    CloudScriptExecutionTimeLimitExceeded = 1206,
    NoWritePermissionsForEvent = 1207,
    CloudScriptFunctionArgumentSizeExceeded = 1208,
    CloudScriptAPIRequestCountExceeded = 1209,
    CloudScriptAPIRequestError = 1210,
    CloudScriptHTTPRequestError = 1211,
    ProfaneDisplayName = 1234,
    DataUpdateRateExceeded = 1287,
    AuthTokenExpired = 1328,
    EntityTokenExpired = 1336,
    NotAuthorized = 9001, // our own backend refuses; hosted ones have no such number
};
ENUM_NAMES(PlayFabErrorCode, {PlayFabErrorCode::Unknown, "Unknown"}, {PlayFabErrorCode::InvalidParams, "InvalidParams"},
           {PlayFabErrorCode::AccountNotFound, "AccountNotFound"}, {PlayFabErrorCode::AccountBanned, "AccountBanned"},
           {PlayFabErrorCode::LinkedAccountAlreadyClaimed, "LinkedAccountAlreadyClaimed"},
           {PlayFabErrorCode::LinkedDeviceAlreadyClaimed, "LinkedDeviceAlreadyClaimed"},
           {PlayFabErrorCode::LinkedIdentifierAlreadyClaimed, "LinkedIdentifierAlreadyClaimed"},
           {PlayFabErrorCode::NameNotAvailable, "NameNotAvailable"},
           {PlayFabErrorCode::NotAuthenticated, "NotAuthenticated"},
           {PlayFabErrorCode::JavascriptException, "JavascriptException"},
           {PlayFabErrorCode::InternalServerError, "InternalServerError"},
           {PlayFabErrorCode::CloudScriptNotFound, "CloudScriptNotFound"},
           {PlayFabErrorCode::ExpiredAuthToken, "ExpiredAuthToken"},
           {PlayFabErrorCode::CloudScriptExecutionTimeLimitExceeded, "CloudScriptExecutionTimeLimitExceeded"},
           {PlayFabErrorCode::NoWritePermissionsForEvent, "NoWritePermissionsForArizo"},
           {PlayFabErrorCode::CloudScriptFunctionArgumentSizeExceeded, "CloudScriptFunctionArgumentSizeExceeded"},
           {PlayFabErrorCode::CloudScriptAPIRequestCountExceeded, "CloudScriptAPIRequestCountExceeded"},
           {PlayFabErrorCode::CloudScriptAPIRequestError, "CloudScriptAPIRequestError"},
           {PlayFabErrorCode::CloudScriptHTTPRequestError, "CloudScriptHTTPRequestError"},
           {PlayFabErrorCode::ProfaneDisplayName, "ProfaneDisplayName"},
           {PlayFabErrorCode::DataUpdateRateExceeded, "DataUpdateRateExceeded"},
           {PlayFabErrorCode::AuthTokenExpired, "AuthTokenExpired"},
           {PlayFabErrorCode::EntityTokenExpired, "EntityTokenExpired"},
           {PlayFabErrorCode::NotAuthorized, "NotAuthorized"})

struct PlayFabError {
    PlayFabErrorCode Error = PlayFabErrorCode::Unknown;
    int32_t HttpCode = 0;
    std::string HttpStatus, ErrorMessage;
    Json ErrorDetails, CustomData;
};
using PlayFabErrorPtr = std::shared_ptr<const PlayFabError>; // none: there was nobody to ask
using OnResult = std::function<void(const Json& i_Result)>;
using OnError = OnFailure<PlayFabErrorPtr>;
using OnDone = std::function<void()>;

PlayFabErrorPtr MakePlayFabError(PlayFabErrorCode i_Code, std::string i_Message, int32_t i_HttpCode = 400);

// Who answers. It may answer inside the call or later, always on the main thread.
class BackendTransport {
public:
    virtual ~BackendTransport() = default;
    using Answer = std::function<void(const Json& i_Result, PlayFabErrorPtr i_Error)>;
    virtual void Send(const std::string& i_Call, const std::string& i_SessionTicket, const Json& i_Request,
                      Answer i_Answer) = 0;
};

class PlayFabClient {
public:
    static void SetTransport(std::shared_ptr<BackendTransport> i_Transport);
    static void Call(const std::string& i_Name, const Json& i_Request, OnResult i_OnSuccess, OnError i_OnFail);
    static void AbortAll(); // calls under way never answer

    static inline std::string titleId;
    static bool IsClientLoggedIn();
    static void ForgetAllCredentials();
    static void InvalidateTokens(); // still logged in, and refused from now on
    static void TakeLogin(const Json& i_LoginResult);
};

} // namespace framework
