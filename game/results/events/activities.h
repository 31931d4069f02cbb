// Something that runs for a while and that each player takes part in by himself: a pass, an event, a war. The backend answers
// which there are and how far each is, all of them every time, and tells once what has begun or ended.
#pragma once

#include "game/results/cloudscript_result.h"
#include "game/titledata/events/activities.h"

namespace game {

enum class ActivityState : int32_t { None, Approaching, Active, Ended, AfterShow };
ENUM_NAMES(ActivityState)
enum class ActivityActionType : int32_t { Unknown, Start, End };
ENUM_NAMES(ActivityActionType)

struct Activity {
    std::string id;
    ActivityType type = ActivityType::Unknown;
    ActivityState state = ActivityState::None;
    bool bAfterShow = false;                 // it has ended and is still shown; travels as a state of its own
    DateTime currentStateStart;              // UTC
    std::optional<DateTime> currentStateEnd; // when the next one begins; none: nobody knows yet
    Json data;                               // the player's record of it
    bool IsValid() const { return !id.empty() && type != ActivityType::Unknown; }
    void Parse(const Json& i_Json);
    Json ToJson() const;
};
struct ActivityAction {
    std::string id; // of the activity
    ActivityType type = ActivityType::Unknown;
    ActivityActionType action = ActivityActionType::Unknown;
    Json data; // of an end: {"grantedRewards": [...]}
    void Parse(const Json& i_Json);
    Json ToJson() const;
};

struct ActivitiesRefreshResult : CloudScriptResult {
    std::vector<Activity> statuses;
    std::vector<ActivityAction> actionResults;
    std::optional<DateTime> nextRefreshDate; // none: nothing is going to change
    void Parse(const Json& i_Json);
    Json ToJson() const;
};

} // namespace game
