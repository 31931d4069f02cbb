/*
 * Decides what becomes of a request's answer: pass it outwards with CompleteRequest, or have the
 * call made again. AutoRetryRequestDecorator does so without asking, while the other two leave it
 * to a popup, and the request stays incomplete until the player has chosen.
 */
#include "game/requests/decorators.h"

#include "engine/services/device.h"
#include "game/app/common_popups.h"
#include "game/common/documents.h"
#include "game/results/extra_result.h"
#include "game/titledata/client_settings.h"

namespace game {

bool AutoRetryRequestDecorator::WillAutoRetry() const {
    // With a limit of 2 the counter passes at 0 and 1, which makes three calls in all.
    return m_Counter < GamePlayFab::Get<PTD_ClientSettings>()->playFabSettings.autoRetryLimit;
}
void AutoRetryRequestDecorator::OnRequestCompleted(Request& i_Request) {
    const Response& response = i_Request.GetResponse();
    // An exception alone is no reason to repeat, since it is the backend's refusal and not a lost
    // answer.
    bool bWorthIt = response.playFabError || response.outcome ||
                    (response.typedResult && !ExtraResult::AreOnlineServicesAvailable(*response.typedResult));
    if (!bWorthIt || !WillAutoRetry()) return CompleteRequest(i_Request);
    ++m_Counter;
    // ExecuteTarget leaves out this decorator's own OnExecute, which would set the counter back to
    // 0 and repeat without end.
    ExecuteTarget(i_Request);
}

void RetryCancelRequestDecorator::OnRequestCompleted(Request& i_Request) {
    if (const auto* exception = ResponseUtils::GetException(i_Request)) {
        const auto onClose = i_Request.Later([this](Request& r) { CompleteRequest(r); });
        // The backend's own words are English, and of use to developers alone.
        if (Device::HasCommandLine("--developer") && exception->type == BrokenRules::Unknown)
            return CommonPopups::ShowInformationPopupProceed("Refused", exception->message, onClose);
        return CommonPopups::ShowRefusal(exception->type, onClose);
    }
    const PlayFabErrorPtr& error = i_Request.GetResponse().playFabError;
    if (!error) return CompleteRequest(i_Request);
    // ExecuteAgain runs the decorators inside as well, so an automatic retry in there starts
    // counting anew.
    CommonPopups::ShowErrorPopupRetryCancel(i_Request.cloudScriptFunctionKey().errorCategory,
                                            CloudScriptError{error, {}, {}}.GetErrorCode(), "",
                                            i_Request.Later([this](Request& r) { ExecuteAgain(r); }),
                                            i_Request.Later([this](Request& r) { CompleteRequest(r); }));
}
void RetryQuitRequestDecorator::OnRequestCompleted(Request& i_Request) {
    const PlayFabErrorPtr& error = i_Request.GetResponse().playFabError;
    if (!error) return CompleteRequest(i_Request);
    // There is no action for giving up: whoever waits for this request hears of it only once an
    // answer comes without this error.
    CommonPopups::ShowErrorPopupRetryQuit(i_Request.cloudScriptFunctionKey().errorCategory,
                                          CloudScriptError{error, {}, {}}.GetErrorCode(), "",
                                          i_Request.Later([this](Request& r) { ExecuteAgain(r); }));
}

} // namespace game
