// EventNews tells the player what has happened in events: milestones that were reached, an end with place and rewards,
// and, in passing, tasks that are done and stages that have opened. The backend has granted everything already. What is
// told is noted on this machine, so a game that was killed before tells it at its next start.
#pragma once

#include "game/menu/base/queued_work.h"
#include "game/meta/events/milestone_events.h"

namespace game {

// Tells of a stage that has opened, or, with a task, of one that was done.
struct MilestoneEventNotification {
    std::string eventId, stageId;
    PlayerTask task;
    int32_t points = 0; // that it brought
    bool IsTask() const { return !task.id.empty(); }
};

namespace EventNews {

std::vector<std::string> GetUntoldMilestones(const PUD_MilestoneEvent& i_Event); // by id, in their order
bool IsEndUntold(const PUD_MilestoneEvent& i_Event);
bool IsAnythingUntold();

// What has changed since the last look of this session; the first one only remembers how things are.
std::vector<MilestoneEventNotification> TakeNotifications(DateTime i_Now);
// He has its page before him, where all of this is to be seen.
void KnowAllOf(const std::string& i_EventId);

} // namespace EventNews

// Shows milestones and ends, one after the other, in those states of the menu in which the player is at rest.
class FsmStateDecorator_EventNews : public QueuedWork {
protected:
    void OnStateEnter() override;
    void OnStateExit() override;

private:
    void Schedule();
    static Routine TellAll();
    Listening m_WhileHere;
};

// Shows the rest over the hangar, as a banner that holds up nobody.
class FsmStateDecorator_MilestoneEventProgressNotification : public ZoFsmStateDecorator {
protected:
    void OnStateEnter() override;
    void OnStateStep(float) override;
    void OnStateExit() override;

private:
    uint64_t m_SeenVersion = 0;
    RoutineHandle m_Showing;
};

} // namespace game
