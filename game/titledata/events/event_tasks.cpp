/*
 * Reads and writes two small tables and searches them by text: one from a type of task to a type
 * of button, the other from a type of button to whether it is visible.
 */
#include "game/titledata/events/event_tasks.h"

#include "game/records/stored_forms.h"

namespace game {

void PTD_MilestoneEventTaskButton::Visit(Fields& v) {
    v("type", type, ExactName<PlayerTaskButtonType>{});
    v("visible", bVisible);
}
PTD_MilestoneEventTaskButtons::Record PTD_MilestoneEventTaskButtons::GetButtonByType(
    PlayerTaskButtonType i_Type) const {
    // A button's id is the name of its type, so the type is turned into that name for the search.
    // None is turned away first, because entries of that type have an empty id.
    return i_Type == PlayerTaskButtonType::None ? nullptr : GetEntryByIndex(FindEntryIndexById(NameOf(i_Type)));
}
void PTD_MilestoneEventTaskToButton::Visit(Fields& v) {
    v("taskType", taskType);
    v("buttonType", buttonType, ExactName<PlayerTaskButtonType>{});
}
PTD_MilestoneEventTasksToButtons::Record PTD_MilestoneEventTasksToButtons::GetEntryByTaskType(
    std::string_view i_TaskType) const {
    return GetEntryByIndex(FindEntryIndexById(i_TaskType));
}

} // namespace game

template struct framework::Document<game::PTD_MilestoneEventTaskButtons>;
template struct framework::Document<game::PTD_MilestoneEventTasksToButtons>;
