// AircraftOrder decides in which order a bot flies the aircraft of its hangar, and how long it takes for the next
// choice. The mode may rank them; among equals the roles take turns, so that a hangar full of fighters and bombers
// shows both.
#pragma once

#include "game/match/rules/player_instance.h"

namespace game {

class GameMode;

class AircraftOrder {
public:
    AircraftOrder(const PlayerInstance& i_Bot, const GameMode& i_Mode);
    // Counts down; a slot when it is time to ask for its aircraft, else -1.
    int Step(const PlayerInstance& i_Bot, float i_DeltaTime);
    static bool IsBomber(const InGameAircraft& i_Aircraft); // however many guns it has, it turns onto nobody
    static bool IsFighter(const InGameAircraft& i_Aircraft);

private:
    static float ComputeDelay(const PlayerInstance& i_Bot, bool i_bFirst);
    int ChooseSlot(const PlayerInstance& i_Bot) const;
    std::vector<int> m_Slots; // the preferred one first
    float m_Timer = 0;        // s until the next request
};

} // namespace game
