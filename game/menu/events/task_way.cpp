/*
 * Gives a task's button its words and carries out its click; both functions ask GetTaskButton for
 * the kind, so text and deed agree. Take either opens the wheel or calls i_GoHome, never both.
 */
#include "game/menu/events/task_way.h"

#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/store/wheel_screen.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/events/tasks.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/player/application_context.h"
#include "game/player/game_mode_local.h"

namespace game {

std::string TaskWay::InWords(const PlayerTask& i_Task) {
    return TasksUtility::GetTaskActionTranslation(MilestoneEventsUtility::GetTaskButton(i_Task), &i_Task);
}
void TaskWay::Take(const PlayerTask& i_Task, Menu_MainMenu* io_Menu, const std::function<void()>& i_GoHome) {
    const PlayerTaskButtonType button = MilestoneEventsUtility::GetTaskButton(i_Task);
    const PlayerTask::Condition* mode = i_Task.GetConditionByType("GameMode");
    // The selected mode changes only if the task names one that can be chosen now. Otherwise it
    // stays, and the player is still led home.
    if (button == PlayerTaskButtonType::Battle && mode && GameModesUtility::IsGameModeSelectionAvailable() &&
        GameModesUtility::IsGameModeAvailable(mode->value))
        ApplicationContext::userMain()->gameModeLocal().UpdateSelectedGameMode(mode->value);
    const HomeButton* wheel = button == PlayerTaskButtonType::Wheel ? HomeButton::Find("wheel") : nullptr;
    // If one of these conditions fails, the click falls through to i_GoHome.
    if (wheel && wheel->options().open && wheel->IsOpen() && io_Menu) {
        const PlayerTask::Condition* which = i_Task.GetConditionByType("WheelEventId");
        // The wheel's event is handed over before the screen opens; a task that names none passes
        // an empty id.
        io_Menu->GetFeature<MainMenu_WheelOfFortune>().BeginWith(which ? which->value : "");
        return wheel->options().open(*io_Menu);
    }
    i_GoHome();
}

} // namespace game
