// Cover finds who of a team has an enemy on his tail, and which of its bots turns to shoot that enemy off. The better a
// pilot, the sooner he sees that a friend needs him; beginners hardly ever do. People are helped like everybody else.
#pragma once

#include "engine/objects/ref.h"
#include "game/match/team/strategy_input.h"

namespace game {

class BotAi;

class Cover {
public:
    void Look(const StrategyTreeRuntimeInput& i_Match, float i_DeltaTime);
    // Gives those who help the chaser in place of their own target.
    void Order(BotAi& io_Bot);

private:
    struct Chase {
        Ref<Aircraft> chaser, chased, helper;
    };
    Chase* FindFor(const Aircraft& i_Bot);

    std::vector<Chase> m_Chases, m_Before;
    float m_ToNextLook = 0;
    bool m_bNew = false; // in this step somebody may see one
};

} // namespace game
