// Two small teams of bots that fight each other without a mode: they come, and come back after a loss. Whom to attack they
// are told by a FreeHunt beside it. To measure pilots.
#pragma once

#include "game/match/ai/aircraft_ai.h"

namespace game {

class Skirmish : public Component {
public:
    struct Side {
        std::string team;
        std::vector<std::string> aircraft; // one bot for each
        Ref<Transform> start;              // side by side around it, and again after a loss
        float skill = 1, performance = 1;
        int32_t reserves = -1; // how many losses are replaced; -1: all of them
        bool bFights = true;   // else they only fly about
        // "tree": all skills of its tier at their best; "traits"; a single skill; "upgrades": items of the best level, or only
        // "engine", "fuselage", "guns" or "plates"; none: nothing.
        std::string learned;
    };
    struct Bot {
        size_t side = 0;
        int place = 0; // in its team
        Ref<Aircraft> aircraft;
        Ref<AircraftAI> ai;
        float fallen = 0; // s since it was lost
        bool IsLost() const;
    };
    std::vector<Side>& sides() { return m_Sides; }
    const std::vector<Bot>& bots() const { return m_Bots; }
    auto& onLostEvent() { return m_OnLostEvent.port(); } // right when it happens

protected:
    void OnFixedTick() override;
    void OnDisabled() override;

private:
    void Launch(Bot& o_Bot);
    void StepLoss(Bot& io_Bot);
    std::vector<Side> m_Sides;
    static constexpr float c_StartSpeed = 100, c_Gap = 60; // m/s; m between two
    static constexpr float c_FallTime = 4;                 // s until the wreck is replaced
    std::vector<Bot> m_Bots;
    Event<const Bot&> m_OnLostEvent;
};

} // namespace game
