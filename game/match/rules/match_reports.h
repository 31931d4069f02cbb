// These reports tell the analytics of the player's way through a match, each with his level: with what he took off,
// what he shot down or took, and how he went down himself.
#pragma once

#include "game/match/combat/damage/damage.h"

namespace game {

class GameModeClient;

namespace MatchReports {
void TookOff(const GameModeClient& i_Client);
void Went(const GameModeClient& i_Client, const EntityHealthDamageSource& i_Destroyer, const std::string& i_AircraftId);
// "KilledPlane", "KilledGround", "KilledObjective": told when it was the player who did it.
void Did(const GameModeClient& i_Client, const char* i_What, const EntityHealthDamageSource& i_Source);
void ChangedInputMethod(const GameModeClient& i_Client);
void ReadLesson(); // before his very first flight
} // namespace MatchReports

} // namespace game
