// What every function of the backend answers: how it went, its result, a broken rule of the game, and a few lines for the
// log. Client and backend use the same record.
#pragma once

#include "engine/json/json.h"
#include "engine/text/enum.h"
#include "framework/backend/client.h"
#include "game/common/namespace.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// clang-format off
#define CLOUDSCRIPT_EXCEPTIONS(X) \
    X(Unknown, 0) \
    X(MultipleDevicesDetectedException, 1) \
    X(TierConstraintNotSatisfiedException, 2) \
    X(LimitExceedException, 3) \
    X(NotInDateRangeException, 4) \
    X(KickedFromSquadronException, 100) \
    X(NoPermissionException, 101) \
    X(TrophiesRequirementNotMetException, 102) \
    X(AlreadyInSquadronException, 103) \
    X(NotInSquadronException, 104) \
    X(SquadronChestNotClaimableException, 105) \
    X(CanNotContributeToChestException, 106) \
    X(DivisionBucketNotFoundException, 107) \
    X(WarSeasonAlreadyEndedException, 108) \
    X(WarSeasonStillActiveException, 109) \
    X(PlayerNotInSquadronException, 110) \
    X(NotSquadronWarException, 111) \
    X(NotCurrentSeasonException, 112) \
    X(WarSeasonNotStartedException, 113) \
    X(CoLeaderLimitExceededException, 114) \
    X(ExpectedValuesNotMatchException, 200) \
    X(AdPlacementRewardsLimitExceededException, 300) \
    X(WheelStepMissingException, 400) \
    X(WheelEventInactiveException, 401) \
    X(WheelRewardNotFoundException, 402) \
    X(WheelSpecialRewardNotClaimableException, 403) \
    X(WheelSpinLimitExceededException, 404) \
    X(WheelFreeSpinLimitExceededException, 405) \
    X(WheelAdsLimitExceededException, 406) \
    X(WheelAlternativePriceMismatchException, 407) \
    X(NotSupportedForSquadronWarException, 500) \
    X(DeletedLobbyException, 700) \
    X(MissingInvitationException, 701) \
    X(FullLobbyException, 702) \
    X(NotInLobbyException, 703) \
    X(BattleAlreadyStartedException, 704) \
    X(LobbyNotReadyException, 705) \
    X(SkillNotAvailableException, 800) \
    X(SkillNotUnlockedException, 801) \
    X(IllegalSkillRerollIndexException, 802) \
    X(SkillStepCannotBeClaimedException, 803) \
    X(SkillStepBonusCannotBeApplied, 804) \
    X(RewardMessageExpiredException, 900) \
    X(PreviousStepNotClaimedException, 1000) \
    X(MaxCompletionsReachedException, 1001) \
    X(ProfileNotPublicException, 1100)
// clang-format on

enum class CloudScriptExceptionType : int32_t {
#define X(name, value) name = value,
    CLOUDSCRIPT_EXCEPTIONS(X)
#undef X
};
inline std::span<const EnumName> EnumNames(CloudScriptExceptionType) {
    static constexpr EnumName names[] = {
#define X(name, value) {CloudScriptExceptionType::name, #name},
        CLOUDSCRIPT_EXCEPTIONS(X)
#undef X
    };
    return names;
}

struct CloudScriptException {
    CloudScriptExceptionType type = CloudScriptExceptionType::Unknown;
    std::string message;
    void Parse(const Json& i_Json);
    Json ToJson() const { return Json::Object({{"type", NameOf(type)}, {"message", message}}); }
};

enum class BeNotificationStatus : int32_t { Pending, Ack, Rejected };
ENUM_NAMES(BeNotificationStatus, {BeNotificationStatus::Pending, "Pending"}, {BeNotificationStatus::Ack, "Ack"},
           {BeNotificationStatus::Rejected, "Rejected"})
struct BeNotificationResult { // the backend's word on a small choice that the player made
    int64_t notificationId = 0;
    BeNotificationStatus notificationStatus = BeNotificationStatus::Pending;
    void Visit(Fields& v);
};

class CloudScriptGenericResponse {
public:
    enum class ExecutionResult : int32_t { OK, EX, CR, NOTCR, CNOTR, NOTCNOTR, NTUCV, NTUTD, SRVMNT };
    ENUM_NAMES_FRIEND(ExecutionResult, {ExecutionResult::OK, "OK"}, {ExecutionResult::EX, "EX"},
                      {ExecutionResult::CR, "CR"}, {ExecutionResult::NOTCR, "NOTCR"}, {ExecutionResult::CNOTR, "CNOTR"},
                      {ExecutionResult::NOTCNOTR, "NOTCNOTR"}, {ExecutionResult::NTUCV, "NTUCV"},
                      {ExecutionResult::NTUTD, "NTUTD"}, {ExecutionResult::SRVMNT, "SRVMNT"})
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
