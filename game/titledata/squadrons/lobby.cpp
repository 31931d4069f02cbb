#include "game/titledata/squadrons/lobby.h"

namespace game {

void PlayWithSquadronConfig::Visit(Fields& v) {
    v("enabled", bEnabled);
    v("allowedHangarTierDifference", allowedHangarTierDifference);
    v("suggestHangarOnlyOutOfRange", bSuggestHangarOnlyOutOfRange);
    v("allowHangarSuggestionReject", bAllowHangarSuggestionReject);
    v("showDifficultyWarningOnlyWhenTooLow", bShowDifficultyWarningOnlyWhenTooLow);
    v("fixedGameModeId", fixedGameModeId);
    v("lobbyPollingIntervalMs", lobbyPollingIntervalMs);
    v("describeMatchmakingInterval", describeMatchmakingInterval);
    v("showPlayerState", bShowPlayerState);
    v("playerStateActiveThreshold", playerStateActiveThreshold);
    v("playerStateMaxInactivityTime", playerStateMaxInactivityTime);
    v("playAgainAvailable", bPlayAgainAvailable);
    v("templateMessageVisibilityTime", templateMessageVisibilityTime);
    v("templateMessageBlockingTime", templateMessageBlockingTime);
}
void PTD_LobbyTemplateMessage::Visit(Fields& v) {
    v("id", id);
    v("assetKey", assetKey);
}

} // namespace game
