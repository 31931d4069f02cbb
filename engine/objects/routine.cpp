/*
 * Keeps started routines in one list and steps them in two passes a frame, one for ordinary waits
 * and one for end-of-frame waits. Handles and the list share each entry: stopping marks it done
 * and stops its routine, and a later Run sweeps it out of the list.
 */
#include "engine/objects/routine.h"

#include "engine/objects/world.h"
#include "engine/text/log.h"

#include <vector>

namespace engine {

struct RoutineHandle::Entry {
    Routine routine;
    const Component* host;
    RoutineLife life;
    int64_t frame; // in which it last ran: a wait for the next frame lasts at least until then
    bool bDone = false;
};

bool RoutineHandle::IsRunning() const {
    return m_Entry && !m_Entry->bDone;
}

void RoutineHandle::Stop() {
    // The local pointer keeps the entry alive through the stop, whatever else lets go of it.
    if (auto entry = std::exchange(m_Entry, nullptr)) {
        entry->bDone = true;
        entry->routine.Stop();
    }
}

namespace {

std::vector<std::shared_ptr<RoutineHandle::Entry>>& AllRoutines() {
    static auto* all = new std::vector<std::shared_ptr<RoutineHandle::Entry>>;
    return *all;
}

void StepEntry(RoutineHandle::Entry& i_Entry) {
    i_Entry.frame = Clock::frame;
    try {
        if (i_Entry.routine.Step()) i_Entry.bDone = true;
    } catch (const std::exception& error) {
        i_Entry.bDone = true;
        Log::Exception(error, "a routine");
    }
}

} // namespace

// A routine that lasts until disabled needs a live host, or one still in Created on an active
// object; the other kind needs only a host that is not Gone.
void RoutineList::Start(Component& i_Host, Routine i_Routine, RoutineHandle& o_Handle, RoutineLife i_Life) {
    bool bCanRun = i_Life == RoutineLife::UntilDisabled
                       ? i_Host.m_bLive || (i_Host.m_State == Component::Created && i_Host.object().activeInHierarchy())
                       : i_Host.m_State != Component::Gone;
    if (!bCanRun) {
        Log::Error("A routine could not be started: '{}' is not active", i_Host.name());
        return;
    }
    auto entry = std::make_shared<RoutineHandle::Entry>(
        RoutineHandle::Entry{std::move(i_Routine), &i_Host, i_Life, Clock::frame});
    o_Handle.m_Entry = entry; // before the first segment: it may stop itself by this handle
    AllRoutines().push_back(entry);
    StepEntry(*entry);
}

void RoutineList::Stop(const Component& i_Host, bool i_bAll) {
    auto& all = AllRoutines();
    // Goes by index with its own copy of the pointer, since releasing a routine runs destructors
    // that may change the list.
    for (size_t i = 0; i < all.size(); ++i) {
        auto entry = all[i];
        if (entry->bDone || entry->host != &i_Host || (!i_bAll && entry->life == RoutineLife::UntilDestroyed)) continue;
        entry->bDone = true;
        entry->routine.Stop();
    }
}

void RoutineList::Run(bool i_bEndOfFrame) {
    auto& all = AllRoutines();
    bool bDone = false;
    // The count is fixed up front: routines added during the pass have already run their first
    // segment and are left for a later one.
    for (size_t i = 0, count = all.size(); i < count; ++i) {
        RoutineHandle::Entry& entry = *all[i];
        if (!entry.bDone) {
            // An ordinary wait is not resumed in the frame its routine last ran, but a routine
            // stepped in the first pass can still reach its end-of-frame wait in the same frame.
            const Wait* wait = entry.routine.waitingFor();
            if (!wait || wait->bEndOfFrame != i_bEndOfFrame || (!i_bEndOfFrame && entry.frame == Clock::frame))
                continue;
            auto keep = all[i]; // it may start others, which moves the list
            StepEntry(*keep);
            bDone |= keep->bDone;
        } else
            bDone = true;
    }
    if (bDone) std::erase_if(all, [](const auto& entry) { return entry->bDone; });
}

void RoutineList::Clear() {
    // Empties the shared list before stopping anything, so the loop walks a list that nobody else
    // can change.
    for (auto& entry : std::exchange(AllRoutines(), {})) {
        entry->bDone = true;
        entry->routine.Stop();
    }
}

} // namespace engine
