// An event of a week: stages with tasks, which bring points, and milestones and places that reward them. A document belongs to a
// theme and serves each event with this theme, also one that ended a year ago.
//
//   if (const auto* event = MilestoneEventsUtility::GetMilestoneEvent("ships_12"))
//       if (const auto* segment = event->GetSegmentByTier(tier)) ...
#pragma once

#include "engine/text/enum.h"
#include "game/records/player_task.h"
#include "game/records/ranges.h"
#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

enum class StageLockType : int32_t { None, PointsSum, TimeFromStart, TimeFromStartLess, SquadronWarPointsSum };
ENUM_NAMES(StageLockType)

struct MilestoneEvent {
    struct Stage {
        std::string id;
        std::vector<PlayerTask> tasks;
        const PlayerTask* GetTaskById(std::string_view i_Id) const;
        void Visit(Fields& v);
    };
    struct StageLock { // a stage with several is open when all of them agree
        struct Condition {
            StageLockType type = StageLockType::None;
            std::string value;        // points or seconds, as a text; a number in the document is none
            int32_t GetValue() const; // 0 for what is no whole number
            void Visit(Fields& v);
        };
        std::string stageId;
        Condition lock;
        void Visit(Fields& v);
    };
    struct Milestone {
        std::string id;
        int32_t points = 0;
        std::vector<Reward> rewards;
        void Visit(Fields& v);
    };
    struct LeaderboardReward {
        PlacementRange places;
        std::vector<Reward> rewards;
        void Visit(Fields& v);
    };
    struct Segment { // for players who had a tier of this range when the event began
        std::string id;
        TierRange tiers;
        int32_t minLeaderboardPoints = 0; // without them there is no table to be seen
        std::vector<Stage> stages;
        std::vector<StageLock> stageLocks;
        std::vector<Milestone> milestones;
        std::vector<LeaderboardReward> leaderboardRewards;
        const Stage* GetStageById(std::string_view i_Id) const;
        const Milestone* GetMilestoneById(std::string_view i_Id) const;
        const LeaderboardReward* GetLeaderboardRewardByPlace(int32_t i_Place) const;
        void Visit(Fields& v);
    };
    struct SquadronWarTarget {
        std::string id;                   // "left", "main", "right"
        float minPercentageToCapture = 0; // 0 to 100
        std::vector<Reward> rewards;
        void Visit(Fields& v);
    };
    struct SquadronWar {
        int32_t minWarPoints = 0;
        std::vector<SquadronWarTarget> targets; // these three, in this order
        void Visit(Fields& v);
    };

    std::string id;
    bool bLeaderboardEnabled = false;
    std::vector<Segment> segments;
    std::optional<SquadronWar> squadronWar; // only a war between squadrons has it
    const Segment* GetSegmentByTier(int32_t i_Tier) const;
    bool IsMilestoneLess() const;
    void Visit(Fields& v);
};

// A document for each theme: a host adds one by writing it, and naming the theme in the calendar.
struct PTD_MilestoneEvent final : TitleSettings<MilestoneEvent> {
    static constexpr const char* c_KeyBegin = "MilestoneEvents_";
    static std::string KeyOf(std::string_view i_EventId); // "MilestoneEvents_ships" for "ships_12"
};

} // namespace game
