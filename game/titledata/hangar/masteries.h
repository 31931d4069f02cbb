// Masteries: what a player earns for the trophies that he wins with one aircraft. Each aircraft follows a line of steps.
#pragma once

#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_AircraftMastery {
    std::string aircraftId, masteryLineId;
    int32_t lastTrophies = 0; // with which the skin at the end of the line is won
    void Visit(Fields& v);
};
struct PTD_AircraftMasteries final : TitleList<PTD_AircraftMastery> {
    static constexpr const char* c_Key = "AircraftMasteries";
};

struct PTD_AircraftMasteryLine {
    struct StepReward {
        std::string id;
        int32_t minTrophies = 0;
        std::optional<Reward> reward;
        void Visit(Fields& v);
    };
    std::string id;
    std::vector<StepReward> steps;
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_AircraftMasteryLines final : TitleList<PTD_AircraftMasteryLine> {
    static constexpr const char* c_Key = "AircraftMasteryLines";
};

} // namespace game
