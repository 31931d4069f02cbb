// The machine that can fly an aircraft instead of its player. AircraftAI does it; the aircraft and the player's helpers only
// need to know whether it flies, and how well.
#pragma once

#include "engine/objects/component.h"
#include "engine/text/enum.h"
#include "game/common/namespace.h"

namespace game {

enum class AiMode : int32_t { Disabled = 0, OutOfBounds = 2, TeamAgent = 5, Patrol = 7 };
ENUM_NAMES(AiMode)

class MachinePilot : public Component {
public:
    AiMode aiMode() const { return m_AiMode; }
    float aiSkill() const { return m_AiSkill; }
    float aiPerformance() const { return m_AiPerformance; }
    virtual void SetAiMode(AiMode i_Mode) = 0; // by its owner or the deciding side, for everybody
    virtual void SetAiSkill(float i_Skill) = 0;
    virtual void SetAiPerformance(float i_Performance) = 0;

protected:
    AiMode m_AiMode = AiMode::Disabled;
    float m_AiSkill = 1, m_AiPerformance = 1;
};

// Serves the guns that the pilot does not; gunners do so.
class TurretCrew : public Component {};

} // namespace game
