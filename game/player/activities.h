// Activities keeps what runs for this player: the latest word of the backend about passes, events and wars. Screens
// read it; the menu refreshes it when the next change is due, or when something has opened that may have begun.
//
//   const Activities& activities = ApplicationContext::userMain()->activities();
//   if (const Activity* pass = activities.Running(ActivityType::BattlePass)) ShowTimeLeft(*pass->currentStateEnd);
#pragma once

#include "engine/objects/event.h"
#include "game/results/events/activities.h"

namespace game {

class Activities : public Tracked {
public:
    const std::vector<Activity>& all() const {
        return m_Activities;
    } // what runs first, then what comes, then what is over
    const Activity* Get(ActivityType i_Type, std::string_view i_Id) const;
    const Activity* Running(ActivityType i_Type) const; // the first one; or none

    bool bKnown() const { return m_bKnown; } // the backend has answered once
    bool IsDue(DateTime i_Now) const;
    void MakeDue() { m_bDue = true; } // something has changed that may begin one
    void Take(const ActivitiesRefreshResult& i_Result);
    void Restart();
    auto& onChangedEvent() { return m_OnChangedEvent.port(); }

private:
    std::vector<Activity> m_Activities;
    std::optional<DateTime> m_NextRefresh;
    bool m_bKnown = false, m_bDue = true;
    Event<> m_OnChangedEvent;
};

namespace ActivityUtility {

bool ComesBefore(const Activity& a, const Activity& b);

// What the player has looked at. Marks of what is gone go with it.
void MarkViewed(const Activity& i_Activity);
bool IsViewed(const Activity& i_Activity);

} // namespace ActivityUtility

} // namespace game
