// Events as everybody asks for them: which tasks are open, what is done, and what comes next. The backend counts by the same rules.
//
//   const auto record = MilestoneEventsUtility::GetPlayerMilestoneEvent("ships_12");
//   if (record && MilestoneEventsUtility::IsStageUnlocked(*record, "second", GameTime::utcNowMain())) ...
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/events/event_tasks.h"
#include "game/titledata/events/milestone_event.h"
#include "game/titledata/store/place_rewards.h"
#include "game/userdata/events/milestone_events.h"

namespace game::MilestoneEventsUtility {

using Segment = MilestoneEvent::Segment;
using PlayerEvent = std::shared_ptr<const PUD_MilestoneEvent>;

bool AreMilestoneEventsAccessible(PlayerState& p = LivePlayer());
const PTD_MilestoneEvent* GetMilestoneEvent(std::string_view i_EventId, PlayerState& p = LivePlayer());
PlayerEvent GetPlayerMilestoneEvent(std::string_view i_EventId, PlayerState& p = LivePlayer());
// Whether there is a table of who is ahead. Without one nobody has a place, and places bring nothing.
bool HasLeaderboard(std::string_view i_EventId, PlayerState& p = LivePlayer());
// Of the tier that the player had when the event began for him; before that, of the one that he has now.
const Segment* GetSegment(std::string_view i_EventId, PlayerState& p = LivePlayer());
const Segment* GetSegment(const PUD_MilestoneEvent& i_Event, PlayerState& p = LivePlayer());

// A lock that asks for time counts from the event's beginning, and stops at its end: what was open stays so.
bool IsStageUnlocked(const PUD_MilestoneEvent& i_Event, std::string_view i_StageId, DateTime i_When,
                     PlayerState& p = LivePlayer());
// Tasks that go on without an end are never done, so a stage does not wait for them.
bool IsStageCompleted(const PUD_MilestoneEvent& i_Event, std::string_view i_StageId, PlayerState& p = LivePlayer());
// Where to begin: the first open stage with something left to do; else the first open one, or none.
std::string GetStageToShow(const PUD_MilestoneEvent& i_Event, DateTime i_When, PlayerState& p = LivePlayer());
// What the new points have opened, beside what time has: by id.
std::vector<std::string> GetStagesOpenedByPoints(const PUD_MilestoneEvent& i_Before, const PUD_MilestoneEvent& i_Now,
                                                 DateTime i_When, PlayerState& p = LivePlayer());

std::shared_ptr<const PTD_PlaceRewardsEntry> GetPlaceRewards(std::string_view i_EventId, PlayerState& p = LivePlayer());

int32_t GetHighestPoints(const Segment& i_Segment);                                    // that a milestone asks for
float GetFilledPart(const PUD_MilestoneEvent& i_Event, PlayerState& p = LivePlayer()); // towards it, 0 to 1
PlayerTaskButtonType GetTaskButton(const PlayerTask& i_Task, PlayerState& p = LivePlayer()); // beside it; or none
bool IsGameModeEventCompatible(std::string_view i_GameModeId, DateTime i_When, PlayerState& p = LivePlayer());

// --- in the player's language ---
std::string GetTitle(std::string_view i_EventId);
std::string GetDescription(std::string_view i_EventId);
std::string GetStageName(std::string_view i_EventId, std::string_view i_StageId);
std::string DescribeStageLocks(const PUD_MilestoneEvent& i_Event, std::string_view i_StageId,
                               DateTime i_When); // a line for each that is still closed
std::string GetPointsText(int32_t i_Points);

std::string GetPictureUrl(std::string_view i_EventId); // for cards and pages alike

} // namespace game::MilestoneEventsUtility
