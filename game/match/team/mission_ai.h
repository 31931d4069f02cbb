// Something that bots of one team are to do together: which kind of thing, to whom, and by which rules. The plan produces all
// of them anew in every step; those that are equal to what was there before change nothing.
#pragma once

#include "engine/objects/ref.h"
#include "game/match/team/mission_rules.h"

namespace game {

class ControlPoint;
class GroundTarget;
class GroupObjective;

// Whom or what a mission is about: one of these, as the mission's type says.
struct MissionTarget {
    Ref<Aircraft> aircraft;
    Ref<ControlPoint> controlPoint;
    Ref<GroundTarget> groundTarget;
    std::vector<Ref<Aircraft>> enemies; // to flee from, the most dangerous first

    const GroupObjective* objective() const;            // the control point or ground target
    const Transform* transform() const;                 // none when it is gone; of the first enemy to flee from
    bool IsEqualTo(const MissionTarget& i_Other) const; // enemies in any order
};

class MissionAi {
public:
    MissionType missionType = MissionType::None;
    const MissionRules* rules = nullptr; // of the plan, which outlives it
    MissionTarget target;

    bool IsMissionValid() const; // is there still something to do?
    bool IsEqualTo(const MissionAi& i_Other) const;
    std::string GetDescription() const; // "Destroy fumk2"
    std::string Stringify() const;      // with its type in front
    void Clear();
};

} // namespace game
