/*
 * Builds the states of the menu and ties the completion of each loading step to the next. After
 * the hangar and the screens, the way leads to a first battle, to the collecting of a match, or
 * straight on to entering the main menu. From there two queues lead into a game or back. The time
 * of each step is gathered in one string, which is emptied at the start and logged once the open
 * menu has been drawn.
 */
#include "game/menu/flow/menu.h"

#include "engine/objects/fields.h"
#include "framework/audio/sfx_player.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/app/audio_system.h"
#include "game/app/game_ui.h"
#include "game/app/match_modules.h"
#include "game/app/quality.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/flow/collect_match.h"
#include "game/menu/flow/menu_entering.h"
#include "game/menu/flow/menu_loading.h"
#include "game/menu/matchmaking/battle.h"
#include "game/menu/matchmaking/lobby_queue.h"
#include "game/menu/matchmaking/solo_queue.h"
#include "game/menu/squadrons/lobby_state.h"
#include "game/startup/frame_limit.h"

namespace game {

void Menu::Visit(Fields& v) {
    v("music", m_Music);
}
template <class T>
T* Menu::AddStep(const char* i_Name, void (Menu::*i_OnCompleted)()) {
    // The state may be refused, so callers test the result before they use it. The first lambda
    // keeps just the pointer i_Name, so the name has to outlive the state, as the literals in
    // OnInitialize do.
    T* state = AddState<T>(i_Name);
    if (!state) return nullptr;
    state->onCompletedEvent().Subscribe(this, [this, i_Name] { NoteTime(i_Name); });
    state->onCompletedEvent().Subscribe(this, i_OnCompleted);
    return state;
}
void Menu::OnInitialize() {
    AddStep<Menu_Setup>("Setup", &Menu::Setup_OnCompletedEvent);
    AddStep<Menu_LoadHangar>("LoadHangar", &Menu::LoadHangar_OnCompletedEvent);
    AddStep<Menu_LoadUI>("LoadUI", &Menu::LoadUI_OnCompletedEvent);
    AddStep<Menu_CollectMatch>("CollectMatch", &Menu::CollectMatch_OnCompletedEvent);
    // The music is handed over once, here, so m_Music must have been filled by then; a later
    // change of it would not reach the state.
    if (auto* entering = AddStep<Menu_EnteringMainMenu>("EnteringMainMenu", &Menu::EnteringMainMenu_OnCompletedEvent))
        entering->music = m_Music;
    if (auto* state = AddState<Menu_MainMenu>("MainMenu")) {
        state->onMatchRequestedEvent().Subscribe(this, [this] { PushState("Matchmaking"); });
        state->onLobbyMatchRequestedEvent().Subscribe(this, [this] { PushState("LobbyQueue"); });
    }
    if (auto* state = AddState<Matchmaking_LobbyQueue>("LobbyQueue")) {
        state->onProceedEvent().Subscribe(this, [] { LoadGame(); });
        // Goes back to MainMenu itself and not to EnteringMainMenu, so the music is not started
        // again and the activities are not fetched again. The solo queue below does the same.
        state->onReturnedEvent().Subscribe(this, [this] { PushState("MainMenu"); });
    }
    if (auto* state = AddState<Matchmaking_SoloQueue>("Matchmaking")) {
        state->onProceedEvent().Subscribe(this, [] { LoadGame(); });
        state->onReturnedEvent().Subscribe(this, [this] { PushState("MainMenu"); });
    }
}
void Menu::OnUninitialize() { // a match needs their room, and the next player another language
    UIGameUtility::LeaveMenu();
    // The contents are gathered before the first is touched, since hiding or destroying one may
    // change the list that the index runs over. Without a manager the loop ends at once and
    // nothing is done.
    std::vector<Ref<UIContent>> all;
    auto* screens = UIManager::instance();
    for (int i = 0; screens && i < screens->allContentCount(); ++i) all.push_back(screens->GetContentByIndex(i));
    for (const Ref<UIContent>& content : all)
        if (content) content->HideImmediate();
    // A second pass, so that every content is hidden before the first is destroyed. Persistent
    // ones are hidden too, but live on.
    for (const Ref<UIContent>& content : all)
        if (content && !content->bIsPersistent()) Destroy(&content->object());
}

void Menu::OnStartFsm() {
    m_StartTime = m_StepTime = Clock::realtime();
    m_Times.clear();
    ClearModules();
    const Quality* quality = QualityController::qualityMain();
    // Without a quality to ask, the menu runs at 30 frames.
    FrameLimit::Set(quality ? quality->menuFrameRate() : 30);
    SetTimeScale(1);
    AudioSystem::ApplyMixerSnapshotMain("Menu");
    // Has its counterpart in OnStopFsm; the two must stay paired, or the manager would keep a
    // provider that is gone.
    ZoTimeScaleManager::RegisterProviderMain(this);
}
void Menu::OnStopFsm() {
    if (auto* player = ZoSFXPlayer::instance()) player->Stop();
    ZoTimeScaleManager::UnregisterProviderMain(this);
}

void Menu::ClearModules() { // the results of the last match stay until they are collected
    auto* modules = ZoGameModulesManager::instance();
    if (!modules) return;
    auto clear = [](ZoGameModule* i_Module) {
        if (i_Module) i_Module->Clear();
    };
    clear(modules->GetModule<GameServerInfoModule>());
    clear(modules->GetModule<LoadingGameModule>());
    clear(modules->GetModule<OfflineMatchGameModeModule>());
    clear(modules->GetModule<OfflineMatchMapModule>());
    clear(modules->GetModule<OfflineMatchTeamsModule>());
    clear(modules->GetModule<ConsumablesModule>());
}

void Menu::LoadUI_OnCompletedEvent() {
    // The order decides: a first battle goes before everything else, and a match to collect goes
    // before the lobby is left. The lobby is therefore left here just when neither applies.
    if (IsFirstBattle()) return StartFirstBattle();
    if (Menu_CollectMatch::IsNeeded()) return PushState("CollectMatch");
    LeaveLobbySilently(); // he has left the match, and his comrade with it
    PushState("EnteringMainMenu");
}
void Menu::EnteringMainMenu_OnCompletedEvent() {
    PushState("MainMenu");
    UIGameUtility::EnterMenu();
    StartRoutine(TellTimes());
}

void Menu::NoteTime(const char* i_Step) {
    const double now = Clock::realtime();
    // The exchange yields the end of the last step and stores the end of this one. From 12.0 to
    // 12.5 s gives 500, which adds ", LoadUI 500". A step below one millisecond is left out of the
    // text, but still moves m_StepTime on.
    const int passed = int((now - std::exchange(m_StepTime, now)) * 1000);
    if (passed > 0) m_Times += SafeFormat(", {0} {1}", i_Step, passed);
}
Routine Menu::TellTimes() { // with the first picture of it, before which nobody can use it
    co_await EndOfFrame{};
    NoteTime("first picture");
    // The first number counts from the zero of the clock, the second from OnStartFsm. Each entry
    // of m_Times brings its own leading comma, so the text joins on without a gap even when it is
    // empty.
    Log::Info("[Menu] Ready {} ms after the start, in {} ms{}", int(Clock::realtime() * 1000),
              int((Clock::realtime() - m_StartTime) * 1000), m_Times);
}

} // namespace game

template struct engine::Class<game::Menu>;
