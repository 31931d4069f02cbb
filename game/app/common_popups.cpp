/*
 * Turns each situation in which the game must speak to the player into one set of popup parameters
 * and hands it to UIGameUtility, which shows it or lets it wait. Small helpers build the buttons,
 * and the public functions decide which button takes which place. The place matters: when no popup
 * can be shown, the callback in the negative place runs at once. An error that leaves only
 * quitting, a restart, play on another machine, a wrong version and maintenance go to the critical
 * row, the others to the plain one.
 */
#include "game/app/common_popups.h"

#include "engine/text/player_culture.h"
#include "framework/core/strings.h"
#include "framework/runtime/application.h"
#include "framework/runtime/localization.h"
#include "framework/ui/widgets/label_text.h"
#include "game/app/game_ui.h"
#include "game/app/version.h"
#include "game/common/game_time.h"
#include "game/records/squadron.h"

namespace game {

using Popup = UIContent_Popup_Common;
using Option = UIContent_Popup_Common::Option;

static std::string L(const std::string& i_Key) {
    return QLocalization::Get(i_Key);
}
// Leaves the fourth field, the alternative positive button, empty. ShowOtherMachinePlays sets it
// afterwards, and AskBeforeLoss fills the parameters itself.
static Popup::InitParameters Message(const std::string& i_Title, const std::string& i_Message, Option i_Positive,
                                     Option i_Negative = {}) {
    return {i_Title, i_Message, std::move(i_Positive), {}, std::move(i_Negative)};
}
// Takes the key of a text, not a finished label, and marks the option as one that ends the game,
// which a plain pair of label and callback does not.
static Option EndingGame(const char* i_Label, CommonPopups::Action i_End) {
    Option option(L(i_Label), std::move(i_End));
    option.m_bEndsGame = true;
    return option;
}
static Option QuitOption() {
    return EndingGame("popup_ui_generic_error_quit", &ZoApplicationFunctionLibrary::QuitAsap);
}
static Option RestartOption() {
    // Reads s_Restart when the button is pressed, not when the popup is built. Calling an empty
    // std::function throws, so callers offer this button only after they have found s_Restart set.
    return EndingGame("popup_ui_generic_error_restart", [] { CommonPopups::s_Restart(); });
}
static Option RetryOption(CommonPopups::Action i_OnRetry) {
    return {L("popup_ui_generic_error_retry"), std::move(i_OnRetry)};
}
static Option CancelOption(CommonPopups::Action i_OnCancel) {
    return {L("popup_ui_generic_error_cancel"), std::move(i_OnCancel)};
}

std::string CommonPopups::BuildErrorMessage(const std::string& i_Category, const std::string& i_Code,
                                            const std::string& i_Message) {
    const std::string category = i_Category.empty() ? "" : "_" + i_Category;
    const std::string code = i_Code.empty() ? "" : "_" + i_Code;
    std::string text, detail = i_Category;
    // Tries the most specific text first: ERR_SQUADRON with Timeout looks for
    // popup_ui_ERR_SQUADRON_Timeout_message, then for popup_ui_ERR_SQUADRON_message, then takes
    // the generic server error. An empty category or code drops out of the key together with its
    // underscore.
    if (!QLocalization::TryGet("popup_ui" + category + code + "_message", text) &&
        !QLocalization::TryGet("popup_ui" + category + "_message", text)) // most have one for all codes
        text = L("popup_ui_generic_server_error_msg");
    // Puts a blank before a part only if something stands there already. ERR_SQUADRON with Timeout
    // and no message becomes "ERR_SQUADRON e: Timeout", and without the category just "e:
    // Timeout".
    auto add = [&detail](const char* i_Name, const std::string& i_Value) {
        if (!i_Value.empty()) detail += (detail.empty() ? "" : " ") + (i_Name + i_Value);
    };
    add("e: ", i_Code);
    add("m: ", i_Message);
    detail = "[" + detail + "]\n" + VersionUtility::BuildVersionLabel() + "\n" + VersionUtility::GetPlayerId();
    return text + "\n\n" + ZoNGUILabelFunctionLibrary::GetColoredLabelText(detail, Color32(160, 160, 160, 255));
}

// Quit stands in the negative place, so the game quits at once if this popup cannot be shown.
void CommonPopups::ShowErrorPopupRetryQuit(const std::string& i_Category, const std::string& i_Code,
                                           const std::string& i_Message, Action i_OnRetry) {
    UIGameUtility::ShowPopup(Message(L("popup_ui_generic_error_title"),
                                     BuildErrorMessage(i_Category, i_Code, i_Message),
                                     RetryOption(std::move(i_OnRetry)), QuitOption()));
}
// Here it is i_OnCancel that runs when no popup can be shown, possibly before this function
// returns.
void CommonPopups::ShowErrorPopupRetryCancel(const std::string& i_Category, const std::string& i_Code,
                                             const std::string& i_Message, Action i_OnRetry, Action i_OnCancel) {
    UIGameUtility::ShowPopup(Message(L("popup_ui_generic_error_title"),
                                     BuildErrorMessage(i_Category, i_Code, i_Message),
                                     RetryOption(std::move(i_OnRetry)), CancelOption(std::move(i_OnCancel))));
}
// Quit is the only button, yet it stays in the negative place, so that it also happens when nobody
// can see the popup.
void CommonPopups::ShowErrorPopupQuit(const std::string& i_Category, const std::string& i_Code,
                                      const std::string& i_Message) {
    UIGameUtility::ShowPopupCritical(
        Message(L("popup_ui_generic_error_title"), BuildErrorMessage(i_Category, i_Code, i_Message), {}, QuitOption()));
}
void CommonPopups::ShowErrorPopupCancel(const std::string& i_Category, const std::string& i_Code,
                                        const std::string& i_Message, Action i_OnCancel) {
    UIGameUtility::ShowPopup(Message(L("popup_ui_generic_error_title"),
                                     BuildErrorMessage(i_Category, i_Code, i_Message),
                                     CancelOption(std::move(i_OnCancel))));
}

void CommonPopups::ShowRefusal(const std::string& i_Rule, Action i_OnClose) {
    if (BrokenRules::IsOutOfSquadron(i_Rule)) { // that he is out he reads once, whatever he was doing
        // Runs before ShowRefusal returns, while the callback of a popup comes later, so the
        // caller must be ready for both. An empty callback is allowed here.
        if (i_OnClose) i_OnClose();
        return;
    }
    std::string text;
    if (!QLocalization::TryGet("refused_" + i_Rule, text)) text = L("refused_message");
    UIGameUtility::ShowPopup(Message(L("refused_title"), text, {L("popup_ui_generic_ok"), std::move(i_OnClose)}));
}

// Quitting counts as the loss, so cancel becomes the button that keeps things as they are. It
// needs no callback, since the game simply goes on.
void CommonPopups::ShowPopupQuitOrProceed(const std::string& i_TitleKey, const std::string& i_MessageKey) {
    AskBeforeLoss(L(i_TitleKey), L(i_MessageKey), L("popup_ui_generic_quit"), L("popup_ui_generic_cancel"),
                  &ZoApplicationFunctionLibrary::BackgroundOrQuitAsap);
}
void CommonPopups::ShowPopupRestart(const std::string& i_Title, const std::string& i_Message) {
    // Without anybody who can start the game anew, quitting is the only way out that can be
    // offered.
    UIGameUtility::ShowPopupCritical(s_Restart ? Message(i_Title, i_Message, RestartOption())
                                               : Message(i_Title, i_Message, {}, QuitOption()));
}
void CommonPopups::ShowOtherMachinePlays() {
    auto popup = Message(L("multiple_devices_popup_title"), L("multiple_devices_popup_message"), {}, QuitOption());
    // Quit is there in any case and keeps the negative place; the restart is added beside it only
    // if s_Restart is set.
    if (s_Restart) popup.m_PositiveAltOption = RestartOption();
    UIGameUtility::ShowPopupCritical(popup);
}
void CommonPopups::ShowWrongAppVersionPopup() {
    UIGameUtility::ShowPopupCritical(
        Message(L("popup_ui_update_client_title"), L("popup_ui_update_client_message"), {}, QuitOption()));
}
void CommonPopups::ShowMaintenancePopup(int64_t i_EndTimestamp, Action i_OnClose) {
    constexpr int64_t c_FiveYears = 157788000; // an end so far away means that nobody knows
    int64_t now = GameTime::playFabUtcNowMain().unixSeconds();
    std::string message = L("popup_ui_server_fake_maintenance_message");
    // Names a date only for an end that is known: 0 and anything more than five years from now
    // keep the general message. An end in an hour gets its date, one in six years does not. The
    // factor 1000 turns seconds into milliseconds.
    if (i_EndTimestamp != 0 && i_EndTimestamp <= now + c_FiveYears)
        message = QLocalization::Format("popup_ui_server_maintenance_message",
                                        PlayerCulture::Current().ShortDate(
                                            ZoDateTimeFunctionLibrary::BuildFromTimestampUtc(i_EndTimestamp * 1000)));
    auto popup =
        Message(L("popup_ui_server_maintenance_title"), message, {L("popup_ui_generic_ok"), std::move(i_OnClose)});
    // The player has to answer with the button; a click beside the popup does not count.
    popup.m_bClickableOnBackground = false;
    UIGameUtility::ShowPopupCritical(popup);
}

void CommonPopups::ShowInformationPopupKeysProceed(const std::string& i_TitleKey, const std::string& i_DescriptionKey,
                                                   Action i_OnSuccess) {
    // Looks both texts up here, because the function it calls shows what it is given.
    ShowInformationPopupProceed(L(i_TitleKey), L(i_DescriptionKey), std::move(i_OnSuccess));
}
void CommonPopups::ShowInformationPopupProceed(const std::string& i_Title, const std::string& i_Description,
                                               Action i_OnSuccess) {
    UIGameUtility::ShowPopup(Message(i_Title, i_Description, {L("popup_ui_generic_ok"), std::move(i_OnSuccess)}));
}
void CommonPopups::ShowLinkAccountPopup(const std::string& i_TitleKey, const std::string& i_MessageKey,
                                        const std::string& i_ProceedKey, const std::string& i_CancelKey,
                                        Action i_OnProceed, Action i_OnCancel) {
    UIGameUtility::ShowPopup(Message(L(i_TitleKey), L(i_MessageKey), {L(i_ProceedKey), std::move(i_OnProceed)},
                                     {L(i_CancelKey), std::move(i_OnCancel)}));
}
void CommonPopups::ShowPopup(const std::string& i_Title, const std::string& i_Message, const std::string& i_Positive,
                             const std::string& i_Negative, Action i_OnPositive, Action i_OnNegative) {
    auto popup =
        Message(i_Title, i_Message, {i_Positive, std::move(i_OnPositive)}, {i_Negative, std::move(i_OnNegative)});
    // With an empty negative label there is no second answer that a click on the background could
    // stand for, so such clicks are switched off.
    popup.m_bClickableOnBackground = !i_Negative.empty();
    UIGameUtility::ShowPopup(popup);
}
void CommonPopups::AskBeforeLoss(const std::string& i_Title, const std::string& i_Message, const std::string& i_Lose,
                                 const std::string& i_Keep, Action i_OnLose, Action i_OnKeep) {
    // The losing action goes to the alternative place and the negative one stays empty. So nothing
    // is lost unasked when the popup cannot be shown, because only a negative callback runs then.
    UIGameUtility::ShowPopup({i_Title, i_Message, {i_Keep, std::move(i_OnKeep)}, {i_Lose, std::move(i_OnLose)}, {}});
}

} // namespace game
