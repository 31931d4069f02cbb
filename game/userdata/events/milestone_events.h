// This document says how far the player is with events: one record for each in which he takes part, and for a while
// after its end. What an event asks and brings is title data (game/titledata/events/milestone_event.h); both find each
// other by the ids of stages, tasks and milestones.
//
//   if (const auto record = GamePlayFab::Get<PUD_MilestoneEvents>()->GetById("ships_12")) Show(record->currentPoints);
#pragma once

#include "engine/text/date_time.h"
#include "engine/text/enum.h"
#include "game/records/player_task.h"
#include "game/records/reward.h"
#include "game/userdata/entry.h"

namespace game {

enum class MilestoneEventType : int32_t { None, Normal, Rarizo, SquadronWar };
ENUM_NAMES(MilestoneEventType)

// The player's side of a war between two squadrons; of any other event it is empty.
struct SquadronWarProgress {
    static constexpr int32_t c_NoSquadron = -1;
    struct Target {
        std::string id; // "left", "main", "right"
        int32_t minPointsToCapture = 0;
        void Visit(Fields& v);
        bool operator==(const Target&) const = default;
    };
    struct Squadron {
        int32_t points = 0, id = c_NoSquadron;
        std::string name, badgeId;
        void Visit(Fields& v);
        bool operator==(const Squadron&) const = default;
    };
    std::vector<Target> targets; // all three in this order, or none
    std::optional<Squadron> mySquadron, opponentSquadron;
    int32_t targetDrawWinner = c_NoSquadron;    // who takes a target when both have as many points
    int32_t squadronWhenStarted = c_NoSquadron; // the player's
    bool bCanParticipate = false;
    const Target* GetTargetById(std::string_view i_Id) const;
    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const SquadronWarProgress&) const = default;
};

struct PUD_MilestoneEvent {
    struct Stage {
        std::string id;
        std::vector<PlayerTaskState> tasks;
        const PlayerTaskState* GetTaskById(std::string_view i_Id) const;
        void Visit(Fields& v);
        bool operator==(const Stage&) const = default;
    };
    struct Milestone {
        std::string id;
        bool bRewardsGranted = false;
        std::vector<Reward> granted; // what exactly: it is shown later, perhaps by the next start of the game
        void Visit(Fields& v);
        bool operator==(const Milestone&) const = default;
    };
    std::string id;
    MilestoneEventType type = MilestoneEventType::Normal;
    DateTime startDate, endDate; // UTC
    bool bEnded = false;         // for the player: place and rewards are settled
    DateTime settled;            // UTC: when that was; the minimum date: before it was noted
    int32_t finalLeaderboardPlace = 0;
    std::vector<Reward> granted; // for the place
    int32_t tierWhenActivated = 0;
    int32_t currentPoints = 0;
    SquadronWarProgress squadronWar;
    std::vector<Stage> stages;
    std::vector<Milestone> milestones;

    const Stage* GetStageById(std::string_view i_Id) const;
    const Milestone* GetMilestoneById(std::string_view i_Id) const;
    const PlayerTaskState* GetTask(std::string_view i_StageId, std::string_view i_TaskId) const;
    void Visit(Fields& v);
    bool operator==(const PUD_MilestoneEvent&) const = default;
};
struct PUD_MilestoneEvents final : UserList<PUD_MilestoneEvent> {
    static constexpr const char* c_Key = "MilestoneEvents";
};

} // namespace game
