/*
 * Keeps the list of things that may open by themselves and lets the menu show at most one of them.
 * Each data change makes the decorator look for one that waits; if there is one, it queues a
 * request that chooses again when it runs.
 */
#include "game/menu/base/unasked.h"

#include "framework/backend/data_version.h"
#include "game/economy/features.h"
#include "game/menu/base/main_menu.h"
#include "game/requests/scheduled_requests.h"

#include <algorithm>

namespace game {

// A static inside the function exists from the first call, so objects in other sources can
// register during static initialization in whatever order they are built.
static std::vector<const OpensByItself*>& Registered() {
    static std::vector<const OpensByItself*> s_Registered;
    return s_Registered;
}
OpensByItself::OpensByItself(Options i_Options) : m_Options(i_Options) {
    auto& all = Registered();
    // Keeps the list sorted by Unasked, so Next can take the first that waits. Equal ones stay in
    // the order they registered.
    all.insert(std::upper_bound(all.begin(), all.end(), this,
                                [](const OpensByItself* a, const OpensByItself* b) {
                                    return a->options().what < b->options().what;
                                }),
               this);
}
OpensByItself::~OpensByItself() {
    std::erase(Registered(), this);
}
const OpensByItself* OpensByItself::Next() {
    for (const OpensByItself* one : Registered())
        if (one->options().bWaits()) return one;
    return nullptr;
}

void FsmStateDecorator_Unasked::OnStateEnter() {
    // Makes the next step look again even if no data has changed since the last visit.
    m_SeenVersion = 0;
}
void FsmStateDecorator_Unasked::OnStateExit() {
    // Otherwise a request dropped on leaving would leave the flag set, and OnStateStep would not
    // ask again.
    m_bQueued = false;
    QueuedWork::OnStateExit();
}
void FsmStateDecorator_Unasked::OnStateStep(float) {
    if (m_bHadItsTurn || m_bQueued || m_SeenVersion == DataVersion::Now()) return;
    m_SeenVersion = DataVersion::Now();
    Ask();
}
void FsmStateDecorator_Unasked::Ask() {
    if (!OpensByItself::Next()) return;
    m_bQueued = true;
    Ref<FsmStateDecorator_Unasked> self = this;
    auto request = std::make_shared<ScheduledCustomActionRequest>([self] {
        if (!self) return;
        self->m_bQueued = false;
        const OpensByItself* next = OpensByItself::Next(); // may be another one by now
        auto* state = self->GetComponent<ZoFsmState>();
        auto* menu = state ? dynamic_cast<Menu_MainMenu*>(state->ownerFsm()) : nullptr;
        // The turn is not used up here, so a later data change can queue another request.
        if (!next || !menu) return;
        self->m_bHadItsTurn = true;
        self->Handle(next->options().show(*menu));
    });
    request->requestName = "OpensByItself";
    request->priority = INT32_MIN; // whatever else is due now is more welcome
    Queue(request);
}

void FsmStateDecorator_OpenedFeatures::OnStateStep(float) {
    // Stores and compares at once, so features are checked after a data change and not on every
    // step.
    if (std::exchange(m_SeenVersion, DataVersion::Now()) != DataVersion::Now()) FeaturesFlagsUtility::TellOpened();
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_Unasked>;
template struct engine::Class<game::FsmStateDecorator_OpenedFeatures>;
