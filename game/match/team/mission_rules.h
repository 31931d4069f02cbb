// These rules say what counts in a mission: who is best at it, who may join, when there are enough, how well it suits a
// bot without one, and when a bot has to leave. Which rules there are is said in the tables of the .cpp: a new one is a
// line there.
//
// A plan's rules never change, so all missions of an operation share them, and two missions have equal rules when these do
// the same with the same numbers.
#pragma once

#include "game/titledata/match/team_plans.h"

namespace game {

class Aircraft;
class SquadAi;
struct MissionTarget;

class MissionRules {
public:
    MissionRules() = default;
    explicit MissionRules(const OperationConfig& i_Config); // what is not known is left out, with a warning
    bool IsEqualTo(const MissionRules& i_Other) const;

    float Rank(const MissionTarget& i_Target, const Aircraft& i_Aircraft) const;     // the best has the highest
    bool Accepts(const MissionTarget& i_Target, const Aircraft& i_Aircraft) const;   // all of them do
    bool IsFullFilled(const MissionTarget& i_Target, const SquadAi& i_Squad) const;  // never without such a rule
    float EvaluateAffinity(const Aircraft& i_Aircraft) const;                        // 0 to 1
    bool MustLeave(const MissionTarget& i_Target, const Aircraft& i_Aircraft) const; // one of them says so

    // The keys that a rule has beside its class name, between spaces; null for a class that there is none of.
    static const char* NumbersOf(std::string_view i_ClassName);

private:
    template <class... Args>
    struct Rule {
        RuleData data;
        float (*function)(const RuleData&, Args...);
    };
    using AircraftRule = Rule<const MissionTarget&, const Aircraft&>;
    using SquadRule = Rule<const MissionTarget&, const SquadAi&>;
    std::vector<AircraftRule> m_PriorityCriteria, m_Affinity; // one at most
    std::vector<AircraftRule> m_Acceptances, m_ExitConditions;
    std::vector<SquadRule> m_FullFillments;
};

} // namespace game
