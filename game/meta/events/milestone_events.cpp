/*
 * Works out how milestone events stand from the title data, the player's record and a moment that
 * the caller passes. An event id or record first leads to a segment, the stages, locks, milestones
 * and rewards meant for one tier; most answers are read from it. Locks decide which stages are
 * open and task states which are done, and GetStageToShow and IsGameModeEventCompatible weigh
 * both. Texts and picture are named after the event's theme. Nothing here changes the player's
 * record.
 */
#include "game/meta/events/milestone_events.h"

#include "framework/runtime/localization.h"
#include "framework/runtime/static_configuration.h"
#include "game/common/formats.h"
#include "game/common/theme.h"
#include "game/economy/features.h"
#include "game/economy/hangar/tiers.h"
#include "game/meta/events/leagues.h"

#include <algorithm>

namespace game {

using namespace MilestoneEventsUtility;

bool MilestoneEventsUtility::AreMilestoneEventsAccessible(PlayerState& p) {
    return FeaturesFlagsUtility::IsEnabled(Feature::MilestoneEvents, p);
}
PlayerEvent MilestoneEventsUtility::GetPlayerMilestoneEvent(std::string_view i_EventId, PlayerState& p) {
    return i_EventId.empty() ? nullptr : p.Get<PUD_MilestoneEvents>().GetById(i_EventId);
}
const PTD_MilestoneEvent* MilestoneEventsUtility::GetMilestoneEvent(std::string_view i_EventId, PlayerState& p) {
    if (i_EventId.empty()) return nullptr;
    const auto& event = p.Title<PTD_MilestoneEvent>(PTD_MilestoneEvent::KeyOf(i_EventId));
    // The reference is there even for an event that does not exist, so only the lack of segments
    // gives it away.
    return event.segments.empty() ? nullptr : &event; // no such document
}
bool MilestoneEventsUtility::HasLeaderboard(std::string_view i_EventId, PlayerState& p) {
    const PTD_MilestoneEvent* event = GetMilestoneEvent(i_EventId, p);
    return event && event->bLeaderboardEnabled && LeaguesUtility::AreLeaderboardsAccessible(p);
}
static const Segment* FindSegment(std::string_view i_EventId, int32_t i_Tier, PlayerState& p) {
    const PTD_MilestoneEvent* event = GetMilestoneEvent(i_EventId, p);
    return event ? event->GetSegmentByTier(i_Tier) : nullptr;
}
// The tier is the one stored in the record, so unlocking a higher one in the middle of an event
// does not swap the player's stages and tasks.
const Segment* MilestoneEventsUtility::GetSegment(const PUD_MilestoneEvent& i_Event, PlayerState& p) {
    return FindSegment(i_Event.id, i_Event.tierWhenActivated, p);
}
const Segment* MilestoneEventsUtility::GetSegment(std::string_view i_EventId, PlayerState& p) {
    const PlayerEvent own = GetPlayerMilestoneEvent(i_EventId, p);
    return own ? GetSegment(*own, p) : FindSegment(i_EventId, AircraftTierUtility::GetHighestUnlockedTier(p), p);
}

std::shared_ptr<const PTD_PlaceRewardsEntry> MilestoneEventsUtility::GetPlaceRewards(std::string_view i_EventId,
                                                                                     PlayerState& p) {
    // The result is never null: without a segment it just has no places. Whether the event has a
    // leaderboard is not asked here; HasLeaderboard tells that.
    auto rewards = std::make_shared<PTD_PlaceRewardsEntry>();
    if (const Segment* segment = GetSegment(i_EventId, p))
        for (const MilestoneEvent::LeaderboardReward& reward : segment->leaderboardRewards)
            rewards->values.push_back({reward.places, reward.rewards});
    return rewards;
}

// --- stages ---

static int64_t SecondsSinceStart(const PUD_MilestoneEvent& i_Event, DateTime i_When) {
    // Held between 0 and the event's length. For an event of 1000 seconds, 50 before the start
    // gives 0 and 500 after the end gives 1000. A TimeFromStart lock of 1200 would therefore never
    // open in it, and a TimeFromStartLess lock of 1000 never close.
    return std::max<int64_t>(int64_t((std::min(i_When, i_Event.endDate) - i_Event.startDate).totalSeconds()), 0);
}
static int32_t PointsOfSquadron(const PUD_MilestoneEvent& i_Event) {
    return i_Event.squadronWar.mySquadron ? i_Event.squadronWar.mySquadron->points : 0;
}
static bool IsOpen(const MilestoneEvent::StageLock::Condition& i_Lock, const PUD_MilestoneEvent& i_Event,
                   DateTime i_When) {
    const int32_t value = i_Lock.GetValue();
    switch (i_Lock.type) {
        case StageLockType::PointsSum:
            return i_Event.currentPoints >= value;
        case StageLockType::TimeFromStart:
            return SecondsSinceStart(i_Event, i_When) >= value;
        case StageLockType::TimeFromStartLess:
            return SecondsSinceStart(i_Event, i_When) <= value;
        case StageLockType::SquadronWarPointsSum:
            return PointsOfSquadron(i_Event) >= value;
        // Any other type holds nothing back. A new StageLockType without a case here would leave
        // its stages open, and Describe would say nothing of it.
        default:
            return true;
    }
}
bool MilestoneEventsUtility::IsStageUnlocked(const PUD_MilestoneEvent& i_Event, std::string_view i_StageId,
                                             DateTime i_When, PlayerState& p) {
    const Segment* segment = GetSegment(i_Event, p);
    // No lock can open a stage before the event begins, not even one that asks only for points.
    // The end is not looked at, so a caller that cares about it has to check endDate or bEnded
    // itself.
    if (!segment || !segment->GetStageById(i_StageId) || i_When < i_Event.startDate) return false;
    return std::all_of(segment->stageLocks.begin(), segment->stageLocks.end(), [&](const auto& i_Lock) {
        return i_Lock.stageId != i_StageId || IsOpen(i_Lock.lock, i_Event, i_When);
    });
}
bool MilestoneEventsUtility::IsStageCompleted(const PUD_MilestoneEvent& i_Event, std::string_view i_StageId,
                                              PlayerState& p) {
    const Segment* segment = GetSegment(i_Event, p);
    const auto* stage = segment ? segment->GetStageById(i_StageId) : nullptr;
    const auto* own = i_Event.GetStageById(i_StageId);
    if (!stage || !own) return false;
    // bAny notes whether an ordinary task was seen. A stage with one finished task and one endless
    // one is completed; with only the endless one it never is; with no tasks at all it is, once
    // the player's record has the stage.
    bool bAny = stage->tasks.empty();
    for (const PlayerTask& task : stage->tasks) {
        if (task.bIsInfinite || task.bIsBestOf) continue;
        const PlayerTaskState* state = own->GetTaskById(task.id);
        if (!state || !task.IsCompleted(*state)) return false;
        bAny = true;
    }
    return bAny;
}
std::string MilestoneEventsUtility::GetStageToShow(const PUD_MilestoneEvent& i_Event, DateTime i_When, PlayerState& p) {
    std::string first;
    const Segment* segment = GetSegment(i_Event, p);
    if (!segment) return first;
    // If the first stage is done, the second locked and the third open with work left, the third
    // is returned; once that is done too, the first. A locked stage does not end the search, since
    // a later one may be open.
    for (const MilestoneEvent::Stage& stage : segment->stages) {
        if (!IsStageUnlocked(i_Event, stage.id, i_When, p)) continue;
        if (!IsStageCompleted(i_Event, stage.id, p)) return stage.id;
        if (first.empty()) first = stage.id;
    }
    return first;
}
std::vector<std::string> MilestoneEventsUtility::GetStagesOpenedByPoints(const PUD_MilestoneEvent& i_Before,
                                                                         const PUD_MilestoneEvent& i_Now,
                                                                         DateTime i_When, PlayerState& p) {
    std::vector<std::string> opened;
    // Both records are tested at the same moment, so a lock on time gives the same answer twice
    // and drops out. What remains is the difference in points, the player's own or his squadron's.
    // This holds for two records of one event with the same dates and tier.
    if (const Segment* segment = GetSegment(i_Now, p))
        for (const MilestoneEvent::Stage& stage : segment->stages)
            if (IsStageUnlocked(i_Now, stage.id, i_When, p) && !IsStageUnlocked(i_Before, stage.id, i_When, p))
                opened.push_back(stage.id);
    return opened;
}

// --- how far ---

int32_t MilestoneEventsUtility::GetHighestPoints(const Segment& i_Segment) {
    int32_t highest = 0;
    for (const MilestoneEvent::Milestone& milestone : i_Segment.milestones)
        highest = std::max(highest, milestone.points);
    return highest;
}
float MilestoneEventsUtility::GetFilledPart(const PUD_MilestoneEvent& i_Event, PlayerState& p) {
    const Segment* segment = GetSegment(i_Event, p);
    const int32_t highest = segment ? GetHighestPoints(*segment) : 0;
    // With nothing to reach, the part counts as full, which also keeps the division from meeting
    // 0. With the highest at 1000, 250 points give 0.25 and 1500 give 1.
    return highest < 1 ? 1 : std::clamp(float(i_Event.currentPoints) / float(highest), 0.f, 1.f);
}

PlayerTaskButtonType MilestoneEventsUtility::GetTaskButton(const PlayerTask& i_Task, PlayerState& p) {
    const auto entry = p.Title<PTD_MilestoneEventTasksToButtons>().GetEntryByTaskType(i_Task.type);
    const auto button = entry ? p.Title<PTD_MilestoneEventTaskButtons>().GetButtonByType(entry->buttonType) : nullptr;
    return button && button->bVisible ? button->type : PlayerTaskButtonType::None;
}

static bool CanAdvance(const PlayerTask& i_Task, const PlayerTaskState* i_State, std::string_view i_GameModeId) {
    // A task type that is not named here never makes a game mode count, so a new kind of task that
    // matches move forward has to be added.
    static constexpr std::string_view c_InMatches[] = {"PlayBattle",   "WinBattle",  "DestroyAircraft",
                                                       "DestroyUnit",  "DealDamage", "UseArmament",
                                                       "CapturePoint", "FlyLow",     "ClearWave"};
    if (!i_State || i_Task.IsCompleted(*i_State) ||
        std::find(std::begin(c_InMatches), std::end(c_InMatches), i_Task.type) == std::end(c_InMatches))
        return false;
    bool bNamesModes = false;
    // Conditions on GameMode are alternatives: a task naming A and B passes for B and fails for C,
    // and one that names none passes for any mode. Other conditions are not weighed, so true means
    // that progress is possible, not certain.
    for (const PlayerTask::Condition& condition : i_Task.conditions) {
        if (condition.type != "GameMode") continue;
        if (condition.value == i_GameModeId) return true;
        bNamesModes = true;
    }
    return !bNamesModes;
}
bool MilestoneEventsUtility::IsGameModeEventCompatible(std::string_view i_GameModeId, DateTime i_When, PlayerState& p) {
    if (i_GameModeId.empty() || !AreMilestoneEventsAccessible(p)) return false;
    for (const PlayerEvent event : p.Get<PUD_MilestoneEvents>()) {
        // At endDate itself the event is already out, even if its record is not marked as ended
        // yet.
        const Segment* segment = event->bEnded || i_When >= event->endDate ? nullptr : GetSegment(*event, p);
        if (!segment) continue;
        for (const MilestoneEvent::Stage& stage : segment->stages)
            if (IsStageUnlocked(*event, stage.id, i_When, p))
                for (const PlayerTask& task : stage.tasks)
                    if (CanAdvance(task, event->GetTask(stage.id, task.id), i_GameModeId)) return true;
    }
    return false;
}

// --- texts ---

static std::string KeyOf(std::string_view i_EventId) {
    return "milestone_event_" + ToLower(std::string(ThemeOf(i_EventId)));
}
std::string MilestoneEventsUtility::GetTitle(std::string_view i_EventId) {
    return i_EventId.empty() ? "" : QLocalization::Get(KeyOf(i_EventId) + "_title");
}
std::string MilestoneEventsUtility::GetDescription(std::string_view i_EventId) {
    return i_EventId.empty() ? "" : QLocalization::Get(KeyOf(i_EventId) + "_description");
}
std::string MilestoneEventsUtility::GetStageName(std::string_view i_EventId, std::string_view i_StageId) {
    if (i_EventId.empty() || i_StageId.empty()) return "";
    return QLocalization::Get(KeyOf(i_EventId) + "_stage_" + ToLower(std::string(i_StageId)) + "_name");
}
std::string MilestoneEventsUtility::GetPointsText(int32_t i_Points) {
    return QLocalization::Format("events_points", AppUtils::PrintAmount(i_Points));
}

static std::string Describe(const MilestoneEvent::StageLock::Condition& i_Lock, const PUD_MilestoneEvent& i_Event,
                            DateTime i_When) {
    const std::string key = "milestone_event_stage_lock_" + ToLower(NameOf(i_Lock.type));
    // Seconds still to go, negative once the limit has passed, hence the abs for the text. With a
    // limit of 7200, one hour after the start leaves 3600 and three hours after it give -3600.
    const int64_t left = i_Lock.GetValue() - SecondsSinceStart(i_Event, i_When);
    const std::string time = AppUtils::FormatPrettyTime(std::abs(left), AppUtils::PrettyTimeFormat::Two_Major);
    switch (i_Lock.type) {
        case StageLockType::PointsSum:
        case StageLockType::SquadronWarPointsSum:
            return QLocalization::Format(key, AppUtils::PrintAmount(i_Lock.GetValue()));
        case StageLockType::TimeFromStart:
            return QLocalization::Format(key, time);
        case StageLockType::TimeFromStartLess: // told also while it is open: it will not be for long
            return QLocalization::Format(left > 0 ? "milestone_event_stage_lock_closes" : key, time);
        default:
            return "";
    }
}
std::string MilestoneEventsUtility::DescribeStageLocks(const PUD_MilestoneEvent& i_Event, std::string_view i_StageId,
                                                       DateTime i_When) {
    std::vector<std::string> lines;
    if (const Segment* segment = GetSegment(i_Event))
        for (const MilestoneEvent::StageLock& lock : segment->stageLocks)
            if (lock.stageId == i_StageId &&
                (lock.lock.type == StageLockType::TimeFromStartLess || !IsOpen(lock.lock, i_Event, i_When)))
                lines.push_back(Describe(lock.lock, i_Event, i_When));
    // Describe gives an empty text for types it has no words for; each would otherwise leave a
    // blank line.
    std::erase(lines, "");
    return Join(lines, "\n");
}

std::string MilestoneEventsUtility::GetPictureUrl(std::string_view i_EventId) {
    if (i_EventId.empty()) return "";
    // The theme keeps its case here, unlike in the text keys.
    return framework::RemoteStaticConf::BuildPath("assets/events/milestone/" + std::string(ThemeOf(i_EventId)) +
                                                  "/background.jpg");
}

} // namespace game
