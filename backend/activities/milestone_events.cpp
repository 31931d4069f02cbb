/*
 * Keeps a player's records of milestone events, from their beginning through the points to the
 * final place. Deeds arrive through the task book, which may have to begin the event before it
 * counts them. The game's own question arrives through the activity kind, which ends what is over
 * before it begins and reports what runs. Both paths work on the same PUD_MilestoneEvents, and
 * points are added in Advance alone, which also grants the milestones they reach. The weekly event
 * further down is built on the same public functions that other events can use.
 */
#include "backend/activities/milestone_events.h"

#include "backend/activities/activity_kinds.h"
#include "backend/rewards/draw.h"
#include "backend/standings/standings.h"
#include "game/economy/hangar/tiers.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/events/tasks.h"

namespace backend {

using namespace game;
namespace Rules = game::MilestoneEventsUtility;

// The tier is stored before the segment is looked up, because the lookup is given the record.
// Without a segment the record comes back with no stages and no milestones, and Advance finds
// nothing to count in it.
PUD_MilestoneEvent MilestoneEvents::Make(const Occasion& i_Event, MilestoneEventType i_Type, Call& call) {
    PUD_MilestoneEvent record{.id = i_Event.id, .type = i_Type, .startDate = i_Event.begin, .endDate = i_Event.end};
    record.tierWhenActivated = AircraftTierUtility::GetHighestUnlockedTier(call.state);
    const Rules::Segment* segment = Rules::GetSegment(record, call.state);
    if (!segment) return record;
    for (const MilestoneEvent::Stage& stage : segment->stages) {
        auto& own = record.stages.emplace_back(PUD_MilestoneEvent::Stage{stage.id, {}});
        for (const PlayerTask& task : stage.tasks) own.tasks.push_back({.id = task.id});
    }
    for (const MilestoneEvent::Milestone& milestone : segment->milestones)
        record.milestones.push_back({.id = milestone.id});
    return record;
}

// Marks the rewards with where they come from; it works on a copy, so the documents' own list
// stays as it is.
static std::vector<Reward> From(Reward::SourceType i_Source, std::vector<Reward> i_Rewards) {
    for (Reward& reward : i_Rewards) reward.source.type = i_Source;
    return i_Rewards;
}
using AmountFor = std::function<int64_t(const std::string& i_StageId, const PlayerTask& i_Task)>;
// Returns the points really gained. It is 0 without a record or a segment, once the event has
// ended, and for a moment outside its time; the start belongs to the event, the end does not.
static int32_t Advance(const std::string& i_EventId, DateTime i_When, const AmountFor& i_AmountFor, Call& call) {
    auto& records = call.state.Get<PUD_MilestoneEvents>();
    const auto before = records.GetById(i_EventId);
    const Rules::Segment* segment = before ? Rules::GetSegment(*before, call.state) : nullptr;
    if (!segment || before->bEnded || i_When < before->startDate || i_When >= before->endDate) return 0;

    // Work goes on in a copy, while stages are judged by the record as it was. A stage that this
    // very deed unlocks does not count the deed too, whatever the order of the stages.
    PUD_MilestoneEvent now = *before;
    int64_t won = 0;
    for (PUD_MilestoneEvent::Stage& own : now.stages) {
        const MilestoneEvent::Stage* stage = segment->GetStageById(own.id);
        if (!stage || !Rules::IsStageUnlocked(*before, own.id, i_When, call.state)) continue;
        for (PlayerTaskState& state : own.tasks)
            if (const PlayerTask* task = stage->GetTaskById(state.id))
                won += int64_t(TasksUtility::Advance(state, *task, i_AmountFor(own.id, *task))) *
                       task->pointsPerCompletion;
    }
    // The sum is kept in 64 bits and cut to what still fits: with 5 points left below INT32_MAX, a
    // gain of 20 becomes 5, and 5 is returned.
    const auto gained = int32_t(std::min<int64_t>(won, INT32_MAX - now.currentPoints));
    now.currentPoints += gained;
    std::vector<std::string> reached; // marked before they are granted: what is granted may be counted in turn
    for (PUD_MilestoneEvent::Milestone& own : now.milestones)
        if (const auto* milestone = segment->GetMilestoneById(own.id);
            milestone && !own.bRewardsGranted && milestone->points <= now.currentPoints) {
            own.bRewardsGranted = true;
            reached.push_back(own.id);
        }
    // The record is stored before the granting, so that whatever the rewards set off finds the new
    // points and marks.
    records.Change(i_EventId, [&](PUD_MilestoneEvent& o_Record) { o_Record = now; });
    for (const std::string& id : reached) {
        const auto granted = FromJson<std::vector<Reward>>(
            GrantAll(From(Reward::SourceType::MilestoneEvent, segment->GetMilestoneById(id)->rewards), call));
        // Only the granted list is filled in here. Writing the whole copy back would undo what the
        // granting itself may have changed in this record.
        records.Change(i_EventId, [&](PUD_MilestoneEvent& o_Record) {
            for (PUD_MilestoneEvent::Milestone& own : o_Record.milestones)
                if (own.id == id) own.granted = granted;
        });
    }
    return gained;
}
// The time of the deed decides, not the time of the call: a match flown before the end still
// counts when it is reported later, as long as the record has not been closed.
int32_t MilestoneEvents::Count(const std::string& i_EventId, const Deeds& i_Deeds, Call& call) {
    return Advance(
        i_EventId, i_Deeds.when,
        [&](const std::string&, const PlayerTask& i_Task) { return i_Deeds.AmountFor(i_Task); }, call);
}
// Gives the task its full amount in one go, at least 1. An empty task id means the whole stage;
// tasks elsewhere get 0 and stay as they are.
int32_t MilestoneEvents::Finish(const std::string& i_EventId, const std::string& i_StageId, const std::string& i_TaskId,
                                Call& call) {
    return Advance(
        i_EventId, call.now,
        [&](const std::string& i_Stage, const PlayerTask& i_Task) -> int64_t {
            const bool bMeant = i_Stage == i_StageId && (i_TaskId.empty() || i_TaskId == i_Task.id);
            return bMeant ? std::max(i_Task.progressToComplete, 1) : 0;
        },
        call);
}
void MilestoneEvents::AdvanceTask(const std::string& i_EventId, const std::string& i_StageId,
                                  const std::string& i_TaskId, int32_t i_Amount, Call& call) {
    Advance(
        i_EventId, call.now,
        [&](const std::string& i_Stage, const PlayerTask& i_Task) -> int64_t {
            return i_Stage == i_StageId && i_Task.id == i_TaskId ? i_Amount : 0;
        },
        call);
}

// Closes the record and then clears out old ones of the same type. The event just ended is not
// counted, so up to five others stay beside it.
void MilestoneEvents::End(const std::string& i_EventId, int i_Place, const Json& i_Granted, Call& call) {
    constexpr int c_Kept = 5; // by number: a clock that was ahead has not made them old
    auto& records = call.state.Get<PUD_MilestoneEvents>();
    records.Change(i_EventId, [&](PUD_MilestoneEvent& o_Record) {
        o_Record.bEnded = true;
        o_Record.settled = call.now;
        // One that had been paid before its time still shows what that was.
        if (o_Record.granted.empty()) o_Record.granted = FromJson<std::vector<Reward>>(i_Granted);
        o_Record.finalLeaderboardPlace = i_Place;
    });
    const auto ended = records.GetById(i_EventId);
    auto isOver = [&](const PUD_MilestoneEvent& i_Record) { // one of the other kind may not have been told yet
        return ended && i_Record.type == ended->type && i_Record.id != i_EventId && i_Record.bEnded;
    };
    // Starts at minus five, so it ends as the number to drop. With seven others it is 2: the first
    // two go, and from 0 on the rest are kept. With three it is -2, and nothing goes.
    int tooMany = -c_Kept;
    for (const auto& record : records) tooMany += isOver(*record);
    PUD_MilestoneEvents kept;
    for (const auto& record : records) // the oldest first
        if (!isOver(*record) || tooMany-- <= 0) kept.Add(*record);
    if (kept.count() < records.count()) records.CopyFrom(kept);
}

// Opens a closed record again with the calendar's dates. Points, tasks and granted rewards stay,
// so nothing that was paid is forgotten.
void MilestoneEvents::GoOn(const Occasion& i_Event, Call& call) {
    call.state.Get<PUD_MilestoneEvents>().Change(i_Event.id, [&](PUD_MilestoneEvent& o_Event) {
        o_Event.bEnded = false;
        o_Event.startDate = i_Event.begin;
        o_Event.endDate = i_Event.end;
    });
}

// --- the event of the week ---

static constexpr const char* c_Rhythm = "event";
static constexpr double c_Announced = 86400, c_ShownAfter = 2 * 86400; // s

// Can be called again at no cost: a running record is left alone, a closed one is reopened, a
// missing one is made. The player joins the board in the last two cases.
static void Begin(const Occasion& i_Event, Call& call) {
    auto& records = call.state.Get<PUD_MilestoneEvents>();
    const auto record = records.GetById(i_Event.id);
    if (record && !record->bEnded) return;
    if (record)
        MilestoneEvents::GoOn(i_Event, call);
    else
        records.Add(MilestoneEvents::Make(i_Event, MilestoneEventType::Normal, call));
    Standings::Join(Standings::EventBoard(i_Event.id), i_Event, call);
}

// The event is the one that ran when the deed was done. It is begun here only if it still runs
// now; a late deed for an event he had no record of brings 0 points.
static const TaskBook s_Book("milestone_events", [](const Deeds& i_Deeds, Call& call) {
    const auto event = call.content.calendar().At(c_Rhythm, i_Deeds.when);
    if (!event || !Rules::AreMilestoneEventsAccessible(call.state)) return;
    if (event->IsAt(call.now)) Begin(*event, call); // his game has not asked yet how things are
    const int32_t points = MilestoneEvents::Count(event->id, i_Deeds, call);
    // A match goes on the board even without points, since matches are counted there too; other
    // deeds need points to be entered.
    if (i_Deeds.bForTables && (points > 0 || i_Deeds.bMatch))
        Standings::Add(Standings::EventBoard(event->id), {points, i_Deeds.bMatch ? 1 : 0}, call);
});

// The board is closed first, because that gives the place, and this happens even if he gets none.
// The place is 0 without a segment or a leaderboard, or below the least points, which are at least
// 1: somebody with no points is not placed.
static ActivityAction EndOf(const PUD_MilestoneEvent& i_Event, Call& call) {
    const std::string board = Standings::EventBoard(i_Event.id);
    const Rules::Segment* segment = Rules::GetSegment(i_Event, call.state);
    const int reached = Standings::Close(board, call);
    const bool bPlaced = segment && Rules::HasLeaderboard(i_Event.id, call.state) &&
                         i_Event.currentPoints >= std::max(segment->minLeaderboardPoints, 1);
    const int place = bPlaced ? reached : 0;
    Json granted = Json::Array();
    // A record that was reopened still holds what it was paid. The place is worked out anew, but
    // its reward is not granted a second time.
    const bool bPaid = !i_Event.granted.empty(); // by a clock that was ahead
    if (const auto* ofPlace = bPlaced && !bPaid ? segment->GetLeaderboardRewardByPlace(place) : nullptr)
        granted = GrantAll(From(Reward::SourceType::MilestoneEventLeaderboard, ofPlace->rewards), call);
    MilestoneEvents::End(i_Event.id, place, granted, call);
    return {i_Event.id, ActivityType::MilestoneEvent, ActivityActionType::End,
            Json::Object({{"grantedRewards", granted}})};
}
// An event is announced a day before it begins and shown for two days after its end. All three
// branches set currentStateEnd, which the caller reads without asking.
static Activity StatusOf(const Occasion& i_Event, DateTime i_Now, PlayerState& p) {
    Activity status{.id = i_Event.id, .type = ActivityType::MilestoneEvent};
    if (i_Now < i_Event.begin) {
        status.state = ActivityState::Approaching;
        status.currentStateStart = i_Event.begin.AddSeconds(-c_Announced);
        status.currentStateEnd = i_Event.begin;
    } else if (i_Event.IsAt(i_Now)) {
        status.state = ActivityState::Active;
        status.currentStateStart = i_Event.begin;
        status.currentStateEnd = i_Event.end;
    } else {
        status.state = ActivityState::Ended;
        status.bAfterShow = true;
        status.currentStateStart = i_Event.end;
        status.currentStateEnd = i_Event.end.AddSeconds(c_ShownAfter);
    }
    if (const auto own = p.Get<PUD_MilestoneEvents>().GetById(i_Event.id)) status.data = engine::ToJson(*own);
    return status;
}

static const ActivityKind s_Kind("milestone_events", [](ActivityNews& io_News, Call& call) {
    if (!Rules::AreMilestoneEventsAccessible(call.state)) return;
    const Calendar& calendar = call.content.calendar();
    auto& records = call.state.Get<PUD_MilestoneEvents>();
    // Copies are gathered first, because ending an event can replace the very list that is being
    // walked through.
    std::vector<PUD_MilestoneEvent> over;
    for (const auto& record : records)
        if (record->type == MilestoneEventType::Normal && !record->bEnded && record->endDate <= call.now)
            over.push_back(*record);
    // One that may not end yet is simply left open; it is found again the next time the game asks.
    for (const PUD_MilestoneEvent& event : over)
        if (io_News.MayEnd(event.endDate, call)) io_News.result.actionResults.push_back(EndOf(event, call));

    constexpr double c_Ahead = 15 * 86400; // s: as far as the documents reach
    for (const Occasion& event :
         calendar.Between(c_Rhythm, call.now.AddSeconds(-c_ShownAfter), call.now.AddSeconds(c_Ahead))) {
        const DateTime announced = event.begin.AddSeconds(-c_Announced);
        if (call.now < announced) {
            io_News.ChangesAt(announced);
            // The occasions are taken to come in order of time: the first that is not announced
            // yet sets the next moment to ask, and those behind it are later still.
            break;
        }
        if (event.end <= call.now && !records.GetById(event.id)) continue; // it was over before he came
        // The start is reported only if the event is begun or reopened here. If a deed has begun
        // it already, the game just sees it among the statuses.
        if (const auto record = records.GetById(event.id); event.IsAt(call.now) && (!record || record->bEnded)) {
            Begin(event, call);
            io_News.result.actionResults.push_back(
                {event.id, ActivityType::MilestoneEvent, ActivityActionType::Start, {}});
        }
        io_News.result.statuses.push_back(StatusOf(event, call.now, call.state));
        // Asks for a refresh when the present state runs out, so that the game learns of the
        // beginning, the end and the disappearance in time.
        io_News.ChangesAt(*io_News.result.statuses.back().currentStateEnd);
    }
});

} // namespace backend
