/*
 * Changes who plays on this machine, in two steps. TakeAlong sends a code to the backend together
 * with the device id that belongs to it, and turns the reply into an Outcome; GoOnAs then makes
 * that id the present one and restarts the game.
 */
#include "game/startup/player_switch.h"

#include "engine/services/host_players.h"
#include "framework/backend/client.h"
#include "game/app/common_popups.h"
#include "game/player/application_context.h"
#include "game/records/device_code.h"
#include "game/startup/restarter.h"

namespace game {

engine::Answer<PlayerSwitch::Result> PlayerSwitch::TakeAlong(const std::string& i_Code) {
    engine::Answer<Result> answer;
    // The id is made from the cleaned code, not from what was typed, so the same code leads to the
    // same request when it is sent again.
    const std::string code = DeviceCode::Clean(i_Code), id = engine::HostPlayers::IdByCode(code);
    // The callbacks hold copies of answer and id, since they may run after this function has
    // returned.
    auto letIn = [answer, id](const Json&) { answer({Outcome::Good, id, ""}); };
    // Two codes have an outcome of their own; the rest, also a null error, which counts as
    // Unknown, becomes NoAnswer with the name of the code.
    auto refused = [answer](const PlayFabErrorPtr& i_Error) {
        const PlayFabErrorCode code = i_Error ? i_Error->Error : PlayFabErrorCode::Unknown;
        if (code == PlayFabErrorCode::AccountNotFound) return answer({Outcome::Wrong, "", ""});
        if (code == PlayFabErrorCode::LinkedDeviceAlreadyClaimed) return answer({Outcome::Own, "", ""});
        answer({Outcome::NoAnswer, "", std::string(NameOf(code))});
    };
    PlayFabClient::Call("LoginWithDeviceCode", Json::Object({{"Code", code}, {"AndroidDeviceId", id}}), letIn, refused);
    return answer;
}

void PlayerSwitch::GoOnAs(const std::string& i_DeviceId) {
    ApplicationUtils::SendChoicesBefore([i_DeviceId] {
        // Stored before Play changes to the other id, while the present player is still the one
        // here.
        engine::HostPlayers::SetName(ApplicationContext::userMain()->PlayerName()); // he may have a new one
        // If the id cannot be made the present one, the game goes on without a restart and shows a
        // popup.
        if (engine::HostPlayers::Play(i_DeviceId)) return ApplicationUtils::RestartApp();
        CommonPopups::ShowErrorPopupCancel("ERR_DEVICE_CODE", "NotStored", "", {});
    });
}

} // namespace game
