/*
 * Links and unlinks the networks and machines through which a player gets into his account. Popups
 * and backend calls are wrapped into answers that a routine can wait for, so each task reads as a
 * loop: try, and on failure ask whether to try again. Linking a network signs in there, attaches
 * the token to the player, saves the network as wanted for the next login and then tells the
 * backend; unlinking asks first and undoes the same things. The rows of the settings page read
 * their state anew, so these tasks end by telling them of a change.
 */
#include "game/menu/settings/account_links.h"

#include "engine/services/host_players.h"
#include "framework/backend/account.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/app/game_ui.h"
#include "game/common/analytics.h"
#include "game/common/game_options.h"
#include "game/menu/settings/device_code_popup.h"
#include "game/menu/settings/setting.h"
#include "game/meta/events/event_words.h"
#include "game/player/application_context.h"
#include "game/requests/functions/player.h"
#include "game/requests/request_builder.h"
#include "game/results/profile/account_links.h"
#include "game/results/profile/player_results.h"
#include "game/startup/enter_code_popup.h"
#include "game/startup/function_answer.h"
#include "game/startup/login_network.h"
#include "game/startup/player_switch.h"
#include "game/startup/restarter.h"

namespace game {

static std::string Words(const std::string& i_Key) {
    return QLocalization::Get(i_Key);
}
using YesOrNo = engine::Answer<bool>;
// The callback holds its own copy of the answer. Copies share one state, so a click reaches the
// routine that waits on another copy.
static std::function<void()> Say(const YesOrNo& i_Answer, bool i_bYes) {
    return [i_Answer, i_bYes] { i_Answer(i_bYes); };
}
static YesOrNo AskRetry(const std::string& i_Category, const std::string& i_Code) {
    YesOrNo answer;
    CommonPopups::ShowErrorPopupRetryCancel(i_Category, i_Code, "", Say(answer, true), Say(answer, false));
    return answer;
}
// Title and buttons are given as keys, but the message as finished text, because it is not looked
// up here.
static YesOrNo AskWhether(const std::string& i_Title, const std::string& i_Message, const std::string& i_Yes,
                          const std::string& i_No) {
    YesOrNo answer;
    CommonPopups::ShowPopup(Words(i_Title), i_Message, Words(i_Yes), Words(i_No), Say(answer, true),
                            Say(answer, false));
    return answer;
}

// --- what linking and unlinking have in common

struct CallOutcome {
    bool bDone = false;
    PlayFabErrorPtr error;
    // Empty when a call failed without an error object, so that the retry popup can be shown in
    // that case as well.
    std::string code() const { return error ? std::string(NameOf(error->Error)) : ""; }
};
using LinkCall = std::function<void(OnResult, OnError)>;
static engine::Answer<CallOutcome> Do(const LinkCall& i_Call) {
    engine::Answer<CallOutcome> answer;
    // Both callbacks below keep a copy of this hold. It therefore lasts beyond the end of this
    // function, for as long as the call may still answer.
    const ScreenHold waiting = UIGameUtility::KeepActivityIndicator();
    i_Call(
        [answer, waiting](const Json&) {
            answer({true, nullptr});
        },
        [answer, waiting](const PlayFabErrorPtr& i_Error) {
            answer({false, i_Error});
        });
    return answer;
}
// True means that the restart popup is already open. The callers then stop, as another try with
// the same session would fail in the same way and put a second popup on top.
static bool HasExpired(const CallOutcome& i_Outcome) { // the popup leads to a new login
    if (!ResponseUtils::IsAuthenticationError(i_Outcome.error)) return false;
    CommonPopups::ShowPopupRestart(Words("popup_ui_session_expired_title"), Words("popup_ui_session_expired_message"));
    return true;
}

// Reports a change that is already done, so it does not let go until the backend has answered with
// a result. The strings are taken by value, because the routine outlives the call that made it.
template <class Result>
static Routine Notify(const CloudScriptFunctionKey& i_Function, std::string i_Provider, const char* i_Event) {
    // Stands before the loop, so that repeated tries count as one event.
    GA::NewDesignEventMain(
        {"ACCOUNT", i_Event, i_Provider.empty() ? "Unknown" : i_Provider, GAUtility::GetPlayerLevel()});
    while (true) {
        const auto answer = AskFunction<Result>(i_Function, Json::Object({{"thirdPartyProvider", i_Provider}}));
        co_await answer;
        if (answer.value().result) co_return;
        YesOrNo again;
        // Only Retry gives an answer here; the other button quits the game, and nothing has to go
        // on after it.
        CommonPopups::ShowErrorPopupRetryQuit(i_Function.errorCategory, answer.value().error, "", Say(again, true));
        co_await again;
    }
}

// Asks whether he is sure, and does it. True: it is done.
static RoutineFor<bool> TakeAway(std::string i_Provider, std::string i_Category, LinkCall i_Call) {
    const YesOrNo sure;
    // The message has its own key for each provider, with the provider's id in the middle.
    CommonPopups::AskBeforeLoss(
        Words("popup_unlink_confirm_title"), Words("popup_unlink_confirm_" + i_Provider + "_message"),
        Words("popup_unlink_confirm_button"), Words("popup_unlink_cancel_button"), Say(sure, true), Say(sure, false));
    co_await sure;
    // Not entered if he said no. Later rounds do not ask for his consent again, only whether to
    // retry.
    while (sure.value()) {
        const auto answer = Do(i_Call);
        co_await answer;
        const bool bDone = answer.value().bDone;
        if (bDone || HasExpired(answer.value())) co_return bDone;
        const YesOrNo again = AskRetry(i_Category, answer.value().code());
        co_await again;
        if (!again.value()) co_return false;
    }
    co_return false;
}

// --- networks

struct SignInAnswer {
    bool bGood = false;
    std::string text; // the token, which no log may hold, or why there is none
};
// The token of an account there. Empty: the player has thought again.
static RoutineFor<std::string> SignIn(const LoginNetwork& i_Network) {
    while (true) {
        i_Network.LogOut(); // he may want another one than the last time
        ScreenHold waiting;
        // Held only for networks that ask for it; for the others the hold stays empty.
        if (i_Network.bIsWaitedFor) waiting = UIGameUtility::KeepActivityIndicator();
        engine::Answer<SignInAnswer> answer;
        Services::Get<engine::SignIn>().Login(i_Network.network, false, [answer](bool i_bGood, std::string i_Text) {
            answer({i_bGood, std::move(i_Text)});
        });
        co_await answer;
        // Let go before a popup can ask anything, or the indicator would still be up while he has
        // to answer.
        waiting = {};
        const SignInAnswer& signedIn = answer.value();
        // A good answer with an empty token counts as a failure, since an empty result tells Link
        // that he has changed his mind.
        if (signedIn.bGood && !signedIn.text.empty()) co_return signedIn.text;
        // His own cancelling ends it quietly, without an error popup.
        if (signedIn.text == "cancelled") co_return "";
        const YesOrNo again = AskRetry(i_Network.errors.signIn, signedIn.text);
        co_await again;
        if (!again.value()) co_return "";
    }
}

// All three codes say that the login already belongs to another player. No error at all gives
// false.
static bool HasAnotherOwner(const PlayFabErrorPtr& i_Error) {
    return i_Error && (i_Error->Error == PlayFabErrorCode::LinkedAccountAlreadyClaimed ||
                       i_Error->Error == PlayFabErrorCode::LinkedDeviceAlreadyClaimed ||
                       i_Error->Error == PlayFabErrorCode::LinkedIdentifierAlreadyClaimed);
}
// True: the player plays with that account from now on.
static RoutineFor<bool> Attach(const LoginNetwork& i_Network, std::string i_Token) {
    while (true) {
        // The references are good enough here, because Do makes the call before it returns, and
        // the token lives in this routine for as long as it waits.
        const auto answer = Do([&](OnResult ok, OnError fail) { i_Network.link(i_Token, false, ok, fail); });
        co_await answer;
        const bool bLinked = answer.value().bDone;
        if (bLinked || HasExpired(answer.value())) co_return bLinked;
        // Trying again would not help here, so he is asked whether to change to the player who has
        // that account.
        if (HasAnotherOwner(answer.value().error)) {
            const YesOrNo change =
                AskWhether("popup_link_other_account_title", Words("popup_link_other_account_message"),
                           "popup_link_other_account_accept", "popup_link_other_account_refuse");
            co_await change;
            if (!change.value()) co_return false;
            // Has to be saved before the restart, as the next login goes by this choice.
            i_Network.setWanted(true); // the next login opens the account that has it
            GameOptions::SaveMain();
            ApplicationUtils::SendChoicesBefore(&ApplicationUtils::RestartApp);
            // Nobody ever gives this answer. The routine stops here until the restart, so neither
            // the retry popup nor the LogOut at the end of Link comes in between.
            engine::Answer<bool> never;
            co_await never;
        }
        const YesOrNo again = AskRetry(i_Network.errors.link, answer.value().code());
        co_await again;
        if (!again.value()) co_return false;
    }
}

// An empty token means that he gave up, and nothing is sent. Whether he gave up or linking failed,
// the sign-in made for it is undone with LogOut.
Routine AccountLinks::Link(const LoginNetwork& i_Network) {
    const std::string token = co_await SignIn(i_Network);
    bool bLinked = false;
    if (!token.empty()) {
        bLinked = co_await Attach(i_Network, token);
        Log::Info("[SETTINGS] {} {}.", i_Network.name, bLinked ? "linked" : "link failed");
    }
    if (bLinked) {
        // The choice is saved before the backend is told, because Notify may end with the player
        // quitting the game.
        i_Network.setWanted(true);
        GameOptions::SaveMain();
        Routine telling =
            Notify<NotifyAccountLinkResult>(PlayFabHandlers::Main::NotifyAccountLink, i_Network.id, "Link");
        co_await std::move(telling);
    } else
        i_Network.LogOut();
    SettingsRow::TellChanged();
}
Routine AccountLinks::Unlink(const LoginNetwork& i_Network) {
    // Holds the network by reference across all waits and retries, so it must outlive the routine.
    LinkCall unlink = [&i_Network](OnResult ok, OnError fail) { i_Network.unlink("", ok, fail); };
    RoutineFor<bool> taking = TakeAway(i_Network.id, i_Network.errors.unlink, unlink);
    const bool bDone = co_await std::move(taking);
    if (bDone) {
        Log::Info("[SETTINGS] {} unlinked.", i_Network.name);
        // Only once the backend has unlinked it is the network no longer wanted. If he refuses or
        // it fails, choice and sign-in stay as they were.
        i_Network.setWanted(false);
        GameOptions::SaveMain();
        i_Network.LogOut();
        Routine telling =
            Notify<NotifyAccountUnlinkResult>(PlayFabHandlers::Main::NotifyAccountUnlink, i_Network.id, "Unlink");
        co_await std::move(telling);
    }
    SettingsRow::TellChanged();
}

// --- other machines

static constexpr const char *c_Machines = "AndroidDeviceInfo", *c_Device = "device";

int AccountLinks::CountOtherMachines() {
    // The count includes this machine: 3 gives 2 others. A count of 0 would give -1 and is raised
    // to 0.
    return std::max(ZoPlayFabManager::currentUserAccountInfoMain()[c_Machines]["Count"].AsInt() - 1, 0);
}

void AccountLinks::ShowCode() {
    auto show = [](IRequest& i_Request) {
        // The popup opens only with a code in hand. It also gets this very function, so that
        // calling it back makes a whole new request.
        if (auto code = ResponseUtils::GetResult<MakeDeviceCodeResult>(i_Request))
            UIContent_Popup_DeviceCode::Show(*code, &ShowCode);
    };
    GA::NewDesignEventMain({"ACCOUNT", "Link", c_Device, GAUtility::GetPlayerLevel()});
    ExecuteAndKeep(RequestBuilderHelper::BuildStandardRequest<MakeDeviceCodeResult>(
        PlayFabHandlers::Main::MakeDeviceCode, Json::Object(), show));
}

void AccountLinks::AskToUnlinkOtherMachines() {
    auto tell = [](IRequest& i_Request) {
        auto* account = ZoPlayFabManager::instance();
        // Noted here as one machine left, which CountOtherMachines turns into 0, so the row can
        // disappear without a new login. The manager may be gone by the time the answer comes.
        if (account && ResponseUtils::GetResult<UnlinkOtherDevicesResult>(i_Request))
            account->NoteLink(c_Machines, Json::Object({{"Count", 1}}));
        SettingsRow::TellChanged();
    };
    // Copies the callback, since it runs only after this function has returned. The event is sent
    // when he confirms, not when he is asked.
    auto unlink = [tell] {
        GA::NewDesignEventMain({"ACCOUNT", "Unlink", c_Device, GAUtility::GetPlayerLevel()});
        ExecuteAndKeep(RequestBuilderHelper::BuildStandardRequest<UnlinkOtherDevicesResult>(
            PlayFabHandlers::Main::UnlinkOtherDevices, Json::Object(), tell));
    };
    CommonPopups::AskBeforeLoss(Words("popup_unlink_confirm_title"), Words("popup_unlink_confirm_device_message"),
                                Words("popup_unlink_confirm_button"), Words("popup_unlink_cancel_button"), unlink);
}

// An empty code means that he has to be asked; one that is kept from the last round is sent again
// without asking.
Routine AccountLinks::EnterCode() {
    std::string code, wrong, message = Words("device_code_enter_message");
    while (true) {
        if (code.empty()) {
            const auto typed = UIContent_Popup_EnterDeviceCode::Ask(
                {.message = message, .without = Words("popup_ui_generic_cancel"), .typed = wrong, .bEscapes = true});
            co_await typed;
            code = typed.value();
            // Nothing typed means that he went back, and nothing has changed yet.
            if (code.empty()) co_return;
        }
        ScreenHold waiting = UIGameUtility::KeepActivityIndicator();
        const auto answer = PlayerSwitch::TakeAlong(code);
        co_await answer;
        // The indicator has to go before the next popup, whichever outcome leads to it.
        waiting = {};
        const PlayerSwitch::Result& result = answer.value();
        if (result.outcome == PlayerSwitch::Outcome::Good) {
            PlayerSwitch::GoOnAs(result.deviceId);
            co_return;
        }
        if (result.outcome == PlayerSwitch::Outcome::NoAnswer) {
            const YesOrNo again = AskRetry("ERR_DEVICE_CODE", result.error);
            co_await again;
            if (!again.value()) co_return;
            continue; // with the same code: it may have worked
        }
        // His own code is no typing error, so the field starts empty the next time. A wrong one is
        // put back for him to correct.
        const bool bOwn = result.outcome == PlayerSwitch::Outcome::Own;
        message = Words(bOwn ? "device_code_own" : "device_code_wrong");
        wrong = bOwn ? "" : code;
        // Makes the next round ask again; otherwise the same refused code would be sent without
        // end.
        code.clear();
    }
}

} // namespace game
