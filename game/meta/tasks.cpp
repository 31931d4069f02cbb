/*
 * Puts together the text of a player task and the caption of its button from localized pieces. The
 * keys are built from the task's type and its conditions, so a new type or value needs texts under
 * the matching keys.
 */
#include "game/meta/tasks.h"

#include "framework/runtime/localization.h"

namespace game {

// For type "Win" with condition "GameMode" and value "Hill" the keys are task_t_win_c_gamemode and
// task_t_win_c_gamemode_hill. A condition that lacks its type or value says nothing.
static std::string Describe(const PlayerTask& i_Task, const PlayerTask::Condition& i_Condition,
                            const std::string& i_ColorCode) {
    if (i_Condition.type.empty() || i_Condition.value.empty()) return "";
    const std::string condition = "task_t_" + ToLower(i_Task.type) + "_c_" + ToLower(i_Condition.type);
    return Join({QLocalization::Format(condition, i_ColorCode),
                 QLocalization::Format(condition + "_" + ToLower(i_Condition.value), i_ColorCode)},
                " ");
}
std::string TasksUtility::GetTaskDescription(const PlayerTask& i_Task, const std::string& i_ColorCode) {
    if (i_Task.type.empty()) return "";
    std::vector<std::string> pieces;
    if (i_Task.bIsBestOf) pieces.push_back(QLocalization::Get("task_best_of"));
    pieces.push_back(QLocalization::Format("task_t_" + ToLower(i_Task.type), i_ColorCode));
    for (const PlayerTask::Condition& condition : i_Task.conditions)
        pieces.push_back(Describe(i_Task, condition, i_ColorCode));
    for (std::string& piece : pieces) piece = Trim(piece);
    // Empty pieces must go before the join, or they would leave double spaces in the sentence.
    std::erase(pieces, "");
    return Join(pieces, " ");
}
std::string TasksUtility::GetTaskActionTranslation(PlayerTaskButtonType i_Button, const PlayerTask* i_Task) {
    switch (i_Button) {
        case PlayerTaskButtonType::Hangar:
            return QLocalization::Get("milestone_event_task_button_hangar");
        case PlayerTaskButtonType::Wheel:
            return QLocalization::Get("milestone_event_task_button_wheel");
        // A battle button names the mode that the task asks for, or has the general caption if it
        // asks for none. Here the value goes into the key as written, not in lower case.
        case PlayerTaskButtonType::Battle: {
            if (!i_Task) return "";
            const PlayerTask::Condition* mode = i_Task->GetConditionByType("GameMode");
            return mode && !mode->value.empty() ? QLocalization::Get("gamemodes_" + mode->value + "_name")
                                                : QLocalization::Get("milestone_event_task_button_battle");
        }
        default:
            return "";
    }
}

} // namespace game
