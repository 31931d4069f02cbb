#include "game/meta/events/event_words.h"

#include "game/meta/match/game_modes_utility.h"
#include "game/player/application_context.h"
#include "game/player/statistics.h"
#include "game/titledata/match/game_modes.h"

namespace game {

std::string GAUtility::GetPlayerLevel() {
    return std::to_string(std::max(1, ApplicationContext::userMain()->statistics().Level()));
}
std::string GAUtility::GetGameModeEventRoot(const std::string& i_GameModeId) {
    const auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_GameModeId);
    // Who has no choice yet is counted apart from those who play a mode because they like it.
    return mode && GameModesUtility::IsGameModeSelectionAvailable() ? mode->analyticsRoot : "BATTLE";
}

} // namespace game
