/*
 * Lets a player ask for the deletion of his account, and at later starts lets him take it back.
 * Ask leads through a confirmation to the backend call and a restart popup. At startup the routine
 * loops while a deletion is requested: it shows the countdown popup, waits for a button, then
 * either quits the game or asks the backend to stop the deletion. The startup goes on only once no
 * deletion is requested.
 */
#include "game/startup/account_deletion.h"

#include "framework/runtime/application.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/common_popups.h"
#include "game/app/game_ui.h"
#include "game/common/documents.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/requests/functions/player.h"
#include "game/requests/request_builder.h"
#include "game/userdata/profile/account.h"

namespace game {

static std::string L(const char* i_Key) {
    return QLocalization::Get(i_Key);
}

// --- the wish ---

static void StartDeletion() {
    // Without a result nothing is shown here, and the player is not told to restart.
    auto tell = [](IRequest& i_Request) {
        if (ResponseUtils::GetResult<CloudScriptResult>(i_Request))
            CommonPopups::ShowPopupRestart(L("delete_player_restart_popup_title"),
                                           L("delete_player_restart_popup_message"));
    };
    ExecuteAndKeep(RequestBuilderHelper::BuildStandardRequest<CloudScriptResult>(
        PlayFabHandlers::Main::StartDeletePlayer, Json::Object(), tell));
}
void AccountDeletion::Ask() {
    // StartDeletion is handed over as a handler; Ask itself sends nothing to the backend.
    CommonPopups::AskBeforeLoss(
        L("delete_player_confirmation_popup_title"), L("delete_player_confirmation_popup_message"),
        L("delete_player_confirmation_popup_okay"), L("delete_player_confirmation_popup_cancel"), &StartDeletion);
}

// --- the time to think ---

void UIContent_Popup_PlayerDeletion::Init(DateTime i_End, Action i_OnStop, Action i_OnQuit) {
    m_End = i_End;
    m_OnStop = std::move(i_OnStop);
    m_OnQuit = std::move(i_OnQuit);
    // Forgetting the last text makes the Refresh below build the popup even if the same text was
    // shown before, so that the new handlers get in.
    m_Told.clear();
    Refresh();
}
void UIContent_Popup_PlayerDeletion::OnUpdate() {
    UIContent_Popup_Message::OnUpdate();
    if (currentTargetState() == TargetState::Visible) Refresh();
}
void UIContent_Popup_PlayerDeletion::Refresh() {
    // Counted anew from the end date at each call, so no error adds up. With 0 seconds left the
    // time is already over.
    const int64_t left = m_End.unixSeconds() - GameTime::utcNowMain().unixSeconds();
    const bool bOver = left <= 0;
    const std::string message =
        bOver ? L("delete_player_almost_done_popup_message")
              : QLocalization::Format("delete_player_in_progress_popup_message",
                                      AppUtils::FormatPrettyTime(left, AppUtils::PrettyTimeFormat::Two_Major));
    // OnUpdate comes here again and again, but the popup is built anew only when its text changes.
    // The exchange stores the new text and hands back the old one for the comparison.
    if (std::exchange(m_Told, message) == message) return;
    InitParameters popup{L(bOver ? "delete_player_almost_done_popup_title" : "delete_player_in_progress_popup_title"),
                         message,
                         {bOver ? "" : L("delete_player_in_progress_stop"), m_OnStop},
                         {},
                         {L("delete_player_almost_done_okay"), m_OnQuit}};
    popup.m_NegativeOption.m_bEndsGame = true;
    UIContent_Popup_Message::Init(popup);
}

// Makes a button handler that gives a fixed answer. The answer is captured by copy, so the handler
// does not lean on the reference it was given.
static std::function<void()> Say(const engine::Answer<bool>& i_Answer, bool i_bValue) {
    return [i_Answer, i_bValue] { i_Answer(i_bValue); };
}
Routine IbDeletingUser::Run() {
    auto* deletion = GamePlayFab::Get<PUD_PlayerDeletion>();
    // True: show the question first. It becomes false when the player chooses to retry, so that he
    // need not say again that he keeps his account.
    bool bAsk = true;
    while (deletion->IsDeletionRequested()) {
        auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_PlayerDeletion>();
        if (!popup) { // nobody can be asked, so nothing may be decided
            Complete(InitializationBehaviorError{"PlayerDeletionPopup", "missing"});
            co_return;
        }
        if (bAsk) {
            engine::Answer<bool> keepsIt;
            popup->Init(deletion->endDeletion, Say(keepsIt, true), Say(keepsIt, false));
            popup->ShowImmediate();
            co_await keepsIt;
            if (!keepsIt.value()) {
                ZoApplicationFunctionLibrary::QuitAsap();
                // Nobody answers this one, so the routine halts here while the game quits.
                // Otherwise it would run on into the call that stops the deletion.
                engine::Answer<bool> never;
                co_await never;
            }
        }
        engine::Answer<std::string> stopped; // why not; empty: it is
        CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(
            PlayFabHandlers::Main::StopDeletePlayer, Json::Object(), [stopped](const Json&) { stopped(""); },
            [stopped](const CloudScriptError& i_Error) { stopped(i_Error.GetErrorCode()); });
        co_await stopped;
        if (stopped.value().empty()) {
            // The success handler ignores the body of the answer, so the local record is cleared
            // here.
            deletion->Clear();
            break;
        }
        NotifyFailure();
        engine::Answer<bool> again;
        CommonPopups::ShowErrorPopupRetryCancel(PlayFabHandlers::Main::StopDeletePlayer.errorCategory, stopped.value(),
                                                "", Say(again, true), Say(again, false));
        co_await again;
        // Retry goes straight to the backend again; cancel leads back to the countdown popup,
        // where he may still quit.
        bAsk = !again.value();
    }
    Complete();
}

} // namespace game

// Stands outside namespace game, since a class template must be instantiated in a namespace that
// encloses it.
template struct engine::Class<game::UIContent_Popup_PlayerDeletion>;
