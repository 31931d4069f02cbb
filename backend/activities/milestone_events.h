// Events with stages, tasks and milestones, as the backend leads them for a player. Each week's event is one; a war between
// squadrons is made of the same, with a table and an end of its own:
//
//   records.Add(MilestoneEvents::Make(*war, MilestoneEventType::SquadronWar, call));
//   const int32_t points = MilestoneEvents::Count(war->id, i_Deeds, call);            // that the player has won by this
#pragma once

#include "backend/tasks/tasks.h"
#include "game/userdata/events/milestone_events.h"

namespace backend::MilestoneEvents {

game::PUD_MilestoneEvent Make(const Occasion& i_Event, game::MilestoneEventType i_Type, Call& call);

// Advances the tasks of the stages that were open then, adds their points, and grants the milestones that these reach.
int32_t Count(const std::string& i_EventId, const Deeds& i_Deeds, Call& call);

// For developers: all that is left of a task, or of all tasks of the stage when none is named.
int32_t Finish(const std::string& i_EventId, const std::string& i_StageId, const std::string& i_TaskId, Call& call);
// So much of one task, as if it had been done in one match.
void AdvanceTask(const std::string& i_EventId, const std::string& i_StageId, const std::string& i_TaskId,
                 int32_t i_Amount, Call& call);

// Notes what was granted for the place. The records of the last ones stay.
void End(const std::string& i_EventId, int i_Place, const Json& i_Granted, Call& call);
// It runs, and was ended by a clock that was ahead, or before the host made it longer. What it has brought isn't given again.
void GoOn(const Occasion& i_Event, Call& call);

} // namespace backend::MilestoneEvents
