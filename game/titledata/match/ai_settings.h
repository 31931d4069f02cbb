// These settings tune bots, in all modes alike.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct AISettings {
    // Which share of its own skill a bot shows: 0 and it plays at its best, 1 and as well as it can. Until the document is
    // there it is the latter.
    struct Skill {
        float humanSkillFactor = 1, aiSkillFactor = 1; // against people, against bots
        void Visit(Fields& v);
    } evade;
    struct Strategy {
        float opponentAircraftsSortDpsTime = 2.5f; // s; how much bombs and guns count when enemies are put in order
        float computeMissionWaitingTime = 0;       // s of the match until teams begin to plan
        void Visit(Fields& v);
    } strategy;
    struct DestroyAircraftExecutor { // who flies too long beside the strongest of its squad breaks away for a moment
        float groupDetectionTime = 0, groupRadius = 0; // s, and within how many m
        float separationTime = 0;                      // s until it is back at the latest
        float separationTargetReachThreshold = 0;      // m from where it breaks away to
        float separationTargetOffset = 0;              // m that this lies aside, at most
        void Visit(Fields& v);
    } destroyAircraftExecutor;
    struct Common {
        float overrideAircraftSelectionProbability = 0; // that a bot takes any aircraft instead of the best
        void Visit(Fields& v);
    } common;
    void Visit(Fields& v);
};
struct PTD_AISettings final : TitleSettings<AISettings> {
    static constexpr const char* c_Key = "AISettings";
};

} // namespace game
