/*
 * Leads the login from its first state to the loading of the next scene. A state starts its pieces
 * in Try and collects their results from their completion events, which merely set flags. OnStep
 * reads these flags and hands a completed state to OnStateCompleted, which goes on or opens a
 * popup. While that is open, m_bAsking holds the chain. m_Current indexes m_States and has to
 * match the state that the machine is in, so both move together in ProceedToNextState.
 */
#include "game/startup/initialization.h"

#include "engine/objects/scenes.h"
#include "engine/services/device.h"
#include "framework/backend/function_queue.h"
#include "framework/core/tags.h"
#include "framework/runtime/localization.h"
#include "game/app/common_popups.h"
#include "game/common/game_definitions.h"
#include "game/common/load_times.h"
#include "game/player/application_context.h"
#include "game/startup/benchmark.h"
#include "game/startup/loading_pages.h"

#include <algorithm>

namespace game {

// --- a state ---

void InitializationState::OnEnterState() {
    // The flag and the subscriptions come before Try: it does nothing in an inactive state, and a
    // piece may complete while it is still inside Execute.
    m_bActive = true;
    for (Piece& piece : m_Behaviors)
        if (piece.behavior)
            piece.behavior->onCompletedEvent().Subscribe(this, &InitializationState::OnBehaviorCompletedEvent);
    Try();
}
void InitializationState::OnExitState() {
    for (Piece& piece : m_Behaviors)
        if (piece.behavior)
            piece.behavior->onCompletedEvent().Unsubscribe(this, &InitializationState::OnBehaviorCompletedEvent);
    m_bActive = m_bRunning = m_bCompleted = false;
}

// Runs all pieces, or with i_bSkipCompleted just those that left an error. The others keep
// bCompleted: if the second of three failed, only index 1 runs, and its answer completes the state
// again. A call while pieces still run is ignored.
void InitializationState::Try(bool i_bSkipCompleted) {
    if (!m_bActive || m_bRunning) return;
    m_bRunning = true;
    m_bCompleted = false;
    std::vector<size_t> again;
    for (size_t i = 0; i < m_Behaviors.size(); ++i)
        if (m_Behaviors[i].behavior && (!i_bSkipCompleted || m_Behaviors[i].error)) again.push_back(i);
    // All are reset before the first is executed. Otherwise a piece that completes at once would
    // find the old bCompleted of those behind it, and the state would count as completed too
    // early.
    for (size_t i : again) {
        m_Behaviors[i].error = {};
        m_Behaviors[i].bHadFailures = m_Behaviors[i].bCompleted = false;
    }
    for (size_t i : again) m_Behaviors[i].behavior->Execute();
    LookWhetherCompleted(); // a state without any passes at once
}

void InitializationState::OnBehaviorCompletedEvent(InitializationBehavior& i_Behavior, bool i_bHadFailures,
                                                   const InitializationError& i_Error) {
    for (Piece& piece : m_Behaviors)
        if (piece.behavior.get() == &i_Behavior) {
            piece.error = i_Error;
            piece.bHadFailures = i_bHadFailures;
            piece.bCompleted = true;
        }
    LookWhetherCompleted();
}
// A piece whose behavior is gone counts as answered, so it cannot hold up the state.
void InitializationState::LookWhetherCompleted() {
    if (!std::all_of(m_Behaviors.begin(), m_Behaviors.end(),
                     [](const Piece& p) { return p.bCompleted || !p.behavior; }))
        return;
    m_bRunning = false;
    m_bCompleted = true;
}

std::optional<InitializationStateError> InitializationState::error() const {
    InitializationStateError all;
    for (const Piece& piece : m_Behaviors)
        if (piece.error) all.behaviorErrors.push_back(*piece.error);
    if (all.behaviorErrors.empty()) return {};
    return all;
}
// An error counts here as well as a failure that the piece settled itself; error() reports only
// the former.
bool InitializationState::HadFailures() const {
    return std::any_of(m_Behaviors.begin(), m_Behaviors.end(),
                       [](const Piece& p) { return p.bHadFailures || p.error; });
}

// --- the chain ---

std::string Initialization::startingStateName() const {
    return m_States.empty() ? s_InvalidStateId : m_States.front().name;
}
InitializationState* Initialization::NewState(const std::string& i_Name) {
    auto* state = i_Name.empty() ? nullptr : AddState<InitializationState>(i_Name);
    if (state) m_States.push_back({state, i_Name});
    return state;
}

// The blackboard has to be filled before BuildStates, as Setup reads the custom id from it while
// the chain is being built.
void Initialization::OnInitialize() {
    if (auto* manager = ZoGamePlayFabManager::instance()) manager->SetForcedCustomId("");
    blackboard().SetString(InitializationKeys::PlayFabCustomId, ZoGamePlayFabManager::BuildCustomIdMain());
    m_LoadingPage = ZoTagSystem::GetObjectOfTypeWithTagMain<UIPage_LoadingLogin>(ZoName(LoadingPages::c_Login));
    blackboard().SetObject(InitializationKeys::UiPageLoadingLogin, m_LoadingPage);
    BuildStates();
}
// The time up to here counts as warm-up on the first run only; after a restart the clock also
// holds what was played before.
void Initialization::OnStartFsm() {
    m_Current = 0;
    m_bAsking = false;
    m_StartTime = m_StateTime = Clock::realtime();
    if (ApplicationContext::userMain()->numRestarts() == 0) LoadTimes::Add({false, LoadTimes::c_WarmUp, m_StartTime});
}

// Completed states are left from here, never from inside a completion; those that have nothing to wait for pass in one frame.
void Initialization::OnStep(float) {
    while (bRunning() && !m_bAsking && m_Current < m_States.size()) {
        const InitializationState* state = m_States[m_Current].state.get();
        if (state && !state->IsCompleted()) return;
        if (state)
            OnStateCompleted(*state);
        else
            ProceedToNextState();
    }
}

// bHadErrors is only ever added to: a state that succeeds on the second try keeps it, and Finish
// leaves its time out of LoadTimes. Errors that can be skipped but not repeated pass without a
// question. Otherwise the weakest error decides: if one piece can be skipped and another cannot,
// and both can be repeated, the choice is Retry or Quit.
void Initialization::OnStateCompleted(const InitializationState& i_State) {
    m_States[m_Current].bHadErrors |= i_State.HadFailures();
    const auto error = i_State.error();
    if (!error || (error->IsSkippable() && !error->IsRetryable())) return ProceedToNextState();

    for (const auto& e : error->behaviorErrors)
        Log::Error("[Initialization] {}: {} {}", m_States[m_Current].name, e.message, e.details);
    m_bAsking = true;
    Ref<Initialization> self = this; // the popup may outlive the scene
    // Try clears m_bCompleted, so the next step waits for the new results instead of judging the
    // old ones again.
    auto retry = [self, state = m_States[m_Current].state] {
        if (!self || !state) return;
        self->m_bAsking = false;
        state->Try(true);
    };
    // The state still holds its errors, so it is left directly; OnStep would ask about them once
    // more.
    auto skip = [self] {
        if (!self) return;
        self->m_bAsking = false;
        self->ProceedToNextState();
    };
    std::string where = "State: " + m_States[m_Current].name;
    // A host that is not running, or whose address has a slip, is found by whoever reads it.
    if (const std::string host = Device::CommandLineValue("--join"); !host.empty()) where += " host: " + host;
    if (error->IsSkippable())
        CommonPopups::ShowErrorPopupRetryCancel("ERR_INIT", "UNKNOWN", where, retry, skip);
    else if (error->IsRetryable())
        CommonPopups::ShowErrorPopupRetryQuit("ERR_INIT", "UNKNOWN", where, retry);
    else
        CommonPopups::ShowErrorPopupQuit("ERR_INIT", "UNKNOWN", where);
}

// The exchange ends this state's time and begins the next one's at the same moment. Time spent in
// a popup and on retries counts for the state that asked.
void Initialization::ProceedToNextState() {
    const double now = Clock::realtime();
    m_States[m_Current].seconds = now - std::exchange(m_StateTime, now);
    UpdateLoadingProgress(int(m_Current));
    if (++m_Current < m_States.size())
        PushState(m_States[m_Current].name);
    else
        Finish();
}
// The index counts from 0, hence the + 1: of 30 states, index 14 gives 15/30 of a third, a sixth
// of the bar, and the last state fills the third.
void Initialization::UpdateLoadingProgress(int i_CompletedIndex) {
    if (m_LoadingPage)
        m_LoadingPage->SetProgress(c_ShareOfProgress * float(i_CompletedIndex + 1) / float(m_States.size()));
}

// By now m_Current is behind the last state, so OnStep rests until the scene changes. LoadTimes
// gets the states without errors, the log those of at least 1 ms, with "!" after those that had
// trouble.
void Initialization::Finish() {
    if (m_LoadingPage) m_LoadingPage->SetInfo(QLocalization::Get("loading_load_menu"));
    s_EndTime = Clock::realtime();
    std::string times;
    for (const Record& state : m_States)
        if (state.state && !state.bHadErrors) LoadTimes::Add({false, state.state->analyticsIndex(), state.seconds});
    for (const Record& state : m_States)
        if (state.seconds >= 0.001)
            times += SafeFormat(", {0} {1}{2}", state.name, int(state.seconds * 1000), state.bHadErrors ? "!" : "");
    Log::Info("[Initialization] Logged in {} ms after the start, in {} ms{}", int(Clock::realtime() * 1000),
              int((Clock::realtime() - m_StartTime) * 1000), times);
    // The benchmark can only come in place of the menu; a scene asked for through s_SceneToLoad is
    // loaded as it is.
    const std::string menu = GameSceneUtility::GetSceneName(GameScene::Client_Menu);
    const std::string next = s_SceneToLoad.empty() ? menu : s_SceneToLoad;
    if (next != menu) LoadingPages::CloseAll(); // other scenes know nothing of them
    Scenes::Load(next == menu && Benchmark::IsNeeded() ? GameSceneUtility::GetSceneName(GameScene::Client_Benchmark)
                                                       : next);
}

} // namespace game

template struct engine::Class<game::Initialization>;
