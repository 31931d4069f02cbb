/*
 * Carries a piece of login work from Execute to its one answer. Execute calls OnExecute, the work
 * ends in Complete, and that stops the piece before it tells the listeners. m_bExecuting guards
 * the whole path: a second Execute, a late Complete or a Stop at rest does nothing. Routines run
 * inside Guard, which turns an exception into an error.
 */
#include "game/startup/initialization_behavior.h"

#include "framework/runtime/localization.h"
#include "framework/ui/screens/page_manager.h"
#include "game/startup/initialization.h"
#include "game/startup/loading_pages.h"

#include <algorithm>

namespace game {

// True for an empty list, too, so ask only when there are errors. A single error that cannot be
// skipped decides for all.
bool InitializationStateError::IsSkippable() const {
    return std::all_of(behaviorErrors.begin(), behaviorErrors.end(), [](const auto& e) { return e.bSkippable; });
}
bool InitializationStateError::IsRetryable() const {
    return std::all_of(behaviorErrors.begin(), behaviorErrors.end(), [](const auto& e) { return e.bRetryable; });
}

void InitializationBehavior::SetOwnerState(InitializationState* i_State) {
    m_OwnerState = i_State;
}
void InitializationBehavior::Execute() {
    if (m_bExecuting) return;
    m_bExecuting = true;
    m_bExecutionHadFailures = false;
    OnExecute();
}
void InitializationBehavior::Stop() {
    if (!std::exchange(m_bExecuting, false)) return;
    m_bExecutionHadFailures = false;
    OnStop();
}
// The failure flag is copied because Stop clears it. Since Stop comes before Raise, a listener
// finds the piece at rest and may execute it again.
void InitializationBehavior::Complete(const InitializationError& i_Error) {
    if (!m_bExecuting) return;
    const InitializationError error = i_Error; // it may live in what ends here
    const bool bHadFailures = m_bExecutionHadFailures;
    Stop();
    m_OnCompletedEvent.Raise(*this, bHadFailures, error);
}
// The blackboard without a chain is shared, so it is emptied at each call and keeps nothing from
// one piece to the next.
ZoBlackboard& InitializationBehavior::OwnerBlackboard() {
    static ZoBlackboard s_Nobodys;
    ZoFsm* chain = m_OwnerState ? m_OwnerState->ownerFsm() : nullptr;
    if (!chain) s_Nobodys.Clear();
    return chain ? chain->blackboard() : s_Nobodys;
}

void InitializationRoutine::OnExecute() {
    StartRoutine(Guard(), m_Routine);
}
void InitializationRoutine::OnStop() {
    m_Routine.Stop();
    Clear();
}
Routine InitializationRoutine::Guard() {
    std::string failure;
    try {
        co_await Run();
    } catch (const std::exception& error) { // else its state would wait for ever
        failure = error.what();
    }
    if (!failure.empty()) Complete(InitializationBehaviorError{"Exception", failure});
}

static UIPage_LoadingLogin* Page(const ZoBlackboard& i_Blackboard) {
    return i_Blackboard.Get<UIPage_LoadingLogin*>(InitializationKeys::UiPageLoadingLogin);
}
InitializationError IbShowLoading::Run() {
    ZoNGUIFunctionLibrary::OpenPage(Page(OwnerBlackboard()));
    return {};
}
InitializationError IbSetLoadingInfo::Run() {
    if (auto* page = Page(OwnerBlackboard())) page->SetInfo(QLocalization::Get(m_Key));
    return {};
}

} // namespace game
