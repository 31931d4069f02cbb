// GameModesUtility knows which game modes the player may see and choose, which one is selected, and what they are
// called. Everything is read from the documents at the moment of the question; the tier is the highest that the player
// has unlocked.
//
//   for (const auto& mode : GameModesUtility::GetAvailableGameModes()) Show(GameModesUtility::GetGameModeName(mode->id));
#pragma once

#include "game/economy/player_state.h"
#include "game/titledata/match/game_modes.h"

namespace game::GameModesUtility {

using Mode = PTD_GameModes::Record;

// What kind a mode is, by its asset key.
bool IsDogfight(const std::string& i_GameModeId);
bool IsAnnihilation(const std::string& i_GameModeId);
bool IsKoth(const std::string& i_GameModeId); // the aces' is not
bool IsKothAce(const std::string& i_GameModeId);
bool IsTotalDefense(const std::string& i_GameModeId);
bool IsPve(const std::string& i_GameModeId);
bool AllowOnline(const std::string& i_GameModeId);

std::vector<Mode> GetCompetitiveGameModes(); // all that can be played
std::vector<Mode> GetVisibleGameModes();
std::vector<Mode> GetAvailableGameModes();
// Those in which his next battle can be. The first battles of a beginner are laid down.
std::vector<Mode> GetModesOfNextBattle(PlayerState& p, DateTime i_When);
bool IsGameModeVisible(const Mode& i_Mode, int i_Tier); // promoted ones are, whatever their own dates say
bool IsGameModeAvailable(const std::string& i_GameModeId);
bool CheckGameModeMinTier(const std::string& i_GameModeId, int i_Tier);

// None: nothing is promoted, or the mode is not there for a limited time only.
PTD_FeaturedGameModes::Record GetActiveFeaturedGameMode();
PTD_FeaturedGameModes::Record GetActiveFeaturedGameMode(PlayerState& p, DateTime i_When);
PTD_GameModeVisibilities::Record GetTimeLimit(const std::string& i_GameModeId);
// "2d 5h" until the one or the other is over.
std::string GetTimeLeftText(const PTD_FeaturedGameModes::Record& i_Featured);
std::string GetTimeLeftText(const PTD_GameModeVisibilities::Record& i_Visibility);
// What playing a promoted mode brings besides, a line for each; empty: nothing.
std::string GetBonusesText(const PTD_FeaturedGameModes::Record& i_Featured);
// Is there a choice? Not for a beginner whose next battle is laid down.
bool IsGameModeSelectionAvailable();

std::string GetSelectedGameModeId(); // the player's choice, else the promoted one, else the default
std::string GetDefaultGameModeId();
// A mode that is newly promoted is selected once; what is over, or was never open to the player, gives way to the default one.
void UpdateSelectedGameMode();

std::string GetGameModeName(const std::string& i_GameModeId);
std::string GetLoadingTitle(const std::string& i_GameModeId); // on the way there: "Into the dogfight"
std::string GetGameModeDescription(const std::string& i_GameModeId);
std::string GetGameModeDifficultyString(int i_Difficulty);

} // namespace game::GameModesUtility
