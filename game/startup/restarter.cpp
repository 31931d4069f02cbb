/*
 * Starts the game anew within the running process, by way of a scene in between. Restart leaves
 * its wishes in RestartAppModule and loads Client_Restarter; there Restarter resets the global
 * managers, clears local data if that is wanted, and loads Client_Login. The module carries the
 * wishes across the change of scene, so it has to survive the first list of resets.
 * ApplicationRestarter takes the same way after a long pause.
 */
#include "game/startup/restarter.h"

#include "engine/objects/scenes.h"
#include "framework/backend/balances.h"
#include "framework/backend/function_queue.h"
#include "framework/backend/server_time.h"
#include "framework/core/tags.h"
#include "framework/runtime/application.h"
#include "framework/runtime/asset_bundles.h"
#include "framework/runtime/coroutine_jobs.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/url_dispatcher.h"
#include "framework/ui/screens/page_manager.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/audio_system.h"
#include "game/app/game_gc.h"
#include "game/app/game_ui.h"
#include "game/app/local_data.h"
#include "game/app/match_modules.h"
#include "game/app/quality.h"
#include "game/common/documents.h"
#include "game/common/game_options.h"
#include "game/player/application_context.h"
#include "game/player/notifications.h"
#include "game/requests/execution_layer.h"
#include "game/requests/functions/player.h"
#include "game/startup/loading_pages.h"
#include "game/titledata/configs.h"

namespace game {

// Sets both flags each time, so a plain restart also takes back a wish to clear that was left from
// before. Without a module the restart still happens, and Restarter uses the defaults of
// RestartApp.
static void Restart(bool i_bClearLocalData) {
    if (auto* module = ZoGameModulesManager::GetOrAddModuleMain<RestartAppModule>())
        module->bClearLocalData = module->bShowRestartPopup = i_bClearLocalData;
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Restarter));
}
void ApplicationUtils::RestartApp() {
    Restart(false);
}
// With nothing pending i_Next runs at once, before this returns; otherwise it runs when the
// backend has replied, so callers must not count on either.
void ApplicationUtils::SendChoicesBefore(std::function<void()> i_Next) {
    if (ApplicationContext::userMain()->beNotifications().count() == 0) return i_Next();
    // Handed over for success and failure alike: a lost connection must not keep the player from
    // going on. The generic parameter lets one lambda fit both callbacks.
    auto next = [i_Next](const auto&) { i_Next(); };
    CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(PlayFabHandlers::BeNotifications::ForceProcess,
                                                            Json::Object(), next, next);
}
// The choices are sent first, because the clearing could otherwise take them away unsent.
void ApplicationUtils::RestartAppAndClearLocalData() {
    SendChoicesBefore([] { Restart(true); });
}

// A static inside a function is built at its first use, so AtRestart also works while the globals
// of other files are still being set up, in whatever order that happens.
static std::vector<void (*)()>& Others() {
    static std::vector<void (*)()> s_Others;
    return s_Others;
}
// The result is there so that a global can be initialized with the call. Nothing is ever taken out
// of the list, and a function given twice runs twice.
bool ApplicationUtils::AtRestart(void (*i_Forget)()) {
    Others().push_back(i_Forget);
    return true;
}

// Who forgets what, in this order. The second list waits until the local data has been cleared: it reads that anew.
static constexpr void (*c_Primary[])() = {
    [] { ApplicationContext::RestartMain(); },
    [] { ZoGamePlayFabManager::RestartMain(); },
    [] { ZoPlayFabEconomy::RestartMain(); },
    [] { ZoPlayFabTime::RestartMain(); },
    [] { CloudScriptExecutionLayer::RestartMain(); },
    [] { RequestsScheduler::RestartMain(); },
    [] { UrlDispatcher::RestartMain(); },
    [] { AssetBundleManager::RestartMain(); },
    [] { UIGameUtility::Restart(); },
    [] {
        if (auto* screens = UIManager::instance()) screens->Restart();
    },
    [] { CoroutineJobManager::RestartMain(); },
    [] { AudioSystem::MuteAudioMain(false); },
};
// The modules are reset here and not in the first list, because RestartAppModule is one of them
// and RestartRoutine still has to read it in between.
static constexpr void (*c_Secondary[])() = {
    [] { ZoGameModulesManager::RestartMain(); },
    [] { GameOptions::RestartMain(); },
    [] { QualityController::RestartMain(); },
    [] {
        GameGC::Run("the game starts anew", {true, true});
    },
};

// Both options of the popup give the answer, as the routine that waits for it would otherwise
// stand still and never reach the login scene.
static engine::Answer<bool> TellThatAllIsCleared() {
    engine::Answer<bool> answer;
    auto done = [answer] { answer(true); };
    UIContent_Popup_Common::InitParameters popup{QLocalization::Get("popup_ui_generic_restart_title"),
                                                 QLocalization::Get("popup_ui_generic_restart_message")};
    popup.m_PositiveOption = {QLocalization::Get("popup_ui_generic_error_restart"), done};
    popup.m_NegativeOption = {"", done}; // where no popup can be shown
    popup.m_bClickableOnBackground = true;
    UIGameUtility::ShowPopupCritical(popup);
    return answer;
}

void Restarter::OnStart() {
    StartRoutine(RestartRoutine());
}
// A routine because it may have to wait for the player. The order is fixed: first resets, wishes,
// clearing, popup, second resets, login scene.
Routine Restarter::RestartRoutine() {
    // The page is a courtesy to the player: where none is found, the restart goes on without it.
    auto* page = ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingLogin>(ZoName(LoadingPages::c_Login));
    if (page) {
        page->OpenImmediate();
        page->SetInfo(QLocalization::Get("loading_restarting"));
    }
    for (auto reset : c_Primary) reset();
    // Those registered with AtRestart come after the first list, so they find the player's context
    // and the backend managers already reset.
    for (auto reset : Others()) reset();

    auto* module = ZoGameModulesManager::GetModuleMain<RestartAppModule>();
    // A copy of the wishes, so nothing below depends on the module staying where it is during the
    // wait.
    const RestartApp wanted = module ? static_cast<const RestartApp&>(*module) : RestartApp();
    if (wanted.bClearLocalData) {
        AppUtils::ClearLocalUserData();
        AppUtils::ClearData();
    }
    // Comes after the clearing, which it reports as done. Until the player answers, the second
    // list and the change of scene wait.
    if (wanted.bShowRestartPopup) {
        auto answer = TellThatAllIsCleared();
        co_await answer;
    }
    for (auto reset : c_Secondary) reset();
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Login));
}

// The pause manager may be missing, here and in OnDisabled; then a long pause simply does not
// restart the game. The two have to stay a pair, as the event holds a pointer to this component.
void ApplicationRestarter::OnEnabled() {
    if (auto* pauses = ZoApplicationPauseManager::instance())
        pauses->onApplicationPreUnpausedEvent().Subscribe(this, &ApplicationRestarter::OnPreUnpaused);
}
void ApplicationRestarter::OnDisabled() {
    if (auto* pauses = ZoApplicationPauseManager::instance())
        pauses->onApplicationPreUnpausedEvent().Unsubscribe(this, &ApplicationRestarter::OnPreUnpaused);
}
void ApplicationRestarter::OnPreUnpaused(float i_Seconds, double) {
    const float limit = GamePlayFab::Get<PTD_Configs>()->maxInactivtyTimeForRestart;
    // A limit of 0 or less counts as not set, and 600 s apply: a pause of 601 s restarts the game,
    // one of exactly 600 s does not. With a limit of 1800 the game goes on after 601 s.
    if (i_Seconds > (limit > 0 ? limit : s_MaxInactivityTime)) ApplicationUtils::RestartApp();
}

} // namespace game

template struct engine::Class<game::Restarter>;
template struct engine::Class<game::ApplicationRestarter>;
