// The button beside a task, which leads to where the task can be done.
#pragma once

#include "engine/text/enum.h"
#include "game/titledata/entry.h"

namespace game {

// The documents hold these as names, not numbers, and buttons are found by the same names.
// Renaming a value therefore changes what is read from stored data.
enum class PlayerTaskButtonType : int32_t { None, Hangar, Battle, Wheel };
ENUM_NAMES(PlayerTaskButtonType)

struct PTD_MilestoneEventTaskButton {
    PlayerTaskButtonType type = PlayerTaskButtonType::None;
    bool bVisible = false;
    // Takes the place of an id field, which this entry lacks, and has to agree with the text that
    // GetButtonByType searches for.
    std::string GetIdentifier() const { return type == PlayerTaskButtonType::None ? "" : NameOf(type); }
    void Visit(Fields& v);
};
struct PTD_MilestoneEventTaskButtons final : TitleList<PTD_MilestoneEventTaskButton> {
    static constexpr const char* c_Key = "MilestoneEventTaskButtons";
    Record GetButtonByType(PlayerTaskButtonType i_Type) const;
};

// Task types stay texts here, so a new one needs no change in the code; the button type has to be
// one that the enum knows.
struct PTD_MilestoneEventTaskToButton {
    std::string taskType;
    PlayerTaskButtonType buttonType = PlayerTaskButtonType::None;
    // The task type itself is the key that GetEntryByTaskType searches by.
    std::string GetIdentifier() const { return taskType; }
    void Visit(Fields& v);
};
struct PTD_MilestoneEventTasksToButtons final : TitleList<PTD_MilestoneEventTaskToButton> {
    static constexpr const char* c_Key = "MilestoneEventTasksToButtons";
    Record GetEntryByTaskType(std::string_view i_TaskType) const;
};

} // namespace game
