/*
 * Holds the activities of the latest answer, tells when a new one is needed, and remembers which
 * of them the player has viewed. Take replaces the whole list and Restart empties it, so a pointer
 * from Get or Running holds only until the next of these calls.
 */
#include "game/player/activities.h"

#include "framework/backend/data_version.h"
#include "game/player/account_preferences.h"

#include <algorithm>

namespace game {

const Activity* Activities::Get(ActivityType i_Type, std::string_view i_Id) const {
    for (const Activity& activity : m_Activities)
        if (activity.type == i_Type && activity.id == i_Id) return &activity;
    return nullptr;
}
// Take sorts the list, so of several active ones this finds the one that began first.
const Activity* Activities::Running(ActivityType i_Type) const {
    for (const Activity& activity : m_Activities)
        if (activity.type == i_Type && activity.state == ActivityState::Active) return &activity;
    return nullptr;
}

// Without a date for the next refresh, only m_bDue can ask for one.
bool Activities::IsDue(DateTime i_Now) const {
    return m_bDue || (m_NextRefresh && i_Now >= *m_NextRefresh);
}
void Activities::Take(const ActivitiesRefreshResult& i_Result) {
    m_Activities = i_Result.statuses; // what the answer does not name is gone
    std::erase_if(m_Activities, [](const Activity& i_One) {
        const bool bPassIsOver = i_One.type == ActivityType::BattlePass && i_One.state != ActivityState::Active;
        return !i_One.IsValid() || bPassIsOver;
    });
    std::stable_sort(m_Activities.begin(), m_Activities.end(), &ActivityUtility::ComesBefore);
    m_NextRefresh = i_Result.nextRefreshDate;
    m_bKnown = true;
    m_bDue = false;
    DataVersion::Move();
    // Raised last, so that listeners already find the new list and IsDue settled.
    m_OnChangedEvent.Raise();
}
void Activities::Restart() {
    m_Activities.clear();
    m_NextRefresh.reset();
    m_bKnown = false;
    // IsDue says yes from here until the next Take, whatever the time is.
    m_bDue = true;
}

// --- rules ---

static int RankOf(const Activity& i_Activity) {
    return i_Activity.state == ActivityState::Active ? 0 : i_Activity.state == ActivityState::Approaching ? 1 : 2;
}
// Active ones come first, then approaching ones, then the rest; within a group the earlier start
// wins.
bool ActivityUtility::ComesBefore(const Activity& a, const Activity& b) {
    return std::pair(RankOf(a), a.currentStateStart) < std::pair(RankOf(b), b.currentStateStart);
}
// Each type has a list of its own, so equal ids of two types do not mix.
static std::string KeyOf(const Activity& i_Activity) {
    return "viewed_activity_" + ToLower(NameOf(i_Activity.type));
}
void ActivityUtility::MarkViewed(const Activity& i_Activity) {
    // One that was viewed before returns here, so the data version moves only when something
    // changes.
    if (!i_Activity.IsValid() || IsViewed(i_Activity)) return;
    AccountPreferences::Mark(KeyOf(i_Activity), i_Activity.id);
    DataVersion::Move(); // a badge goes out
}
bool ActivityUtility::IsViewed(const Activity& i_Activity) {
    return AccountPreferences::IsMarked(KeyOf(i_Activity), i_Activity.id);
}

} // namespace game
