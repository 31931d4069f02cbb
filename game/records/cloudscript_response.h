// Every function of the backend answers with this record: how it went, its result, a broken rule of the game, and a few
// lines for the log. Client and backend use the same record.
#pragma once

#include "engine/json/json.h"
#include "engine/text/enum.h"
#include "framework/backend/client.h"
#include "game/records/broken_rules.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

struct CloudScriptException {
    std::string type = BrokenRules::Unknown;
    std::string message;
    void Parse(const Json& i_Json);
    Json ToJson() const { return Json::Object({{"type", type}, {"message", message}}); }
};

enum class BeNotificationStatus : int32_t { Pending, Ack, Rejected };
ENUM_NAMES(BeNotificationStatus)
// The backend's word on a small choice that the player made.
struct BeNotificationResult {
    int64_t notificationId = 0;
    BeNotificationStatus notificationStatus = BeNotificationStatus::Pending;
    void Visit(Fields& v);
};

class CloudScriptGenericResponse {
public:
    enum class ExecutionResult : int32_t {
        OK,
        Failed,    // may pass when one asks again, as the next two
        MustRetry, // the game cannot go on without it
        MayRetry,
        MustQuit,    // nor will it ever be possible
        NotPossible, // and asking again is of no use
        GameTooOld,
        TitleDataTooOld,
        Maintenance
    };
    ENUM_NAMES_FRIEND(ExecutionResult, {ExecutionResult::OK, "OK"}, {ExecutionResult::Failed, "EX"},
                      {ExecutionResult::MustRetry, "CR"}, {ExecutionResult::MayRetry, "NOTCR"},
                      {ExecutionResult::MustQuit, "CNOTR"}, {ExecutionResult::NotPossible, "NOTCNOTR"},
                      {ExecutionResult::GameTooOld, "NTUCV"}, {ExecutionResult::TitleDataTooOld, "NTUTD"},
                      {ExecutionResult::Maintenance, "SRVMNT"})
    struct Logs {
        std::vector<std::string> infos, warnings, errors;
        void Parse(const Json& i_Json);
        Json ToJson() const;
    };

    ExecutionResult result = ExecutionResult::OK;
    std::string error;
    Json resObject;
    std::string appVersion;
    Logs logs;
    std::optional<CloudScriptException> exception;
    std::vector<BeNotificationResult> notificationResults;

    static bool TryParse(const Json& i_Result,
                         CloudScriptGenericResponse& o_Response); // false: the answer is no envelope
    Json ToJson() const;
};

// Why a call failed: the backend's error, a broken rule, or an outcome that may pass when one asks again. None of them: the
// player cancelled, or there was nobody to ask.
struct CloudScriptError {
    PlayFabErrorPtr playFabError;
    std::optional<CloudScriptException> cloudScriptException;
    std::optional<CloudScriptGenericResponse::ExecutionResult> outcome;
    std::string GetErrorCode() const;
};

} // namespace game
