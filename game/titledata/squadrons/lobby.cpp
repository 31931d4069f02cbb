/*
 * Ties the settings for flying with squadron members, and the ready-made lobby messages, to their
 * stored names. The fields are plain numbers without a unit in their type, and the units are
 * mixed: km, ms and s.
 */
#include "game/titledata/squadrons/lobby.h"

#include "game/records/stored_forms.h"

namespace game {

void PlayWithSquadronConfig::Visit(Fields& v) {
    v("enabled", bEnabled);
    v("serverDistanceKmThreshold", serverDistance);
    v("playerDistanceKmThreshold", playerDistance);
    v("allowedHangarTierDifference", allowedHangarTierDifference);
    v("suggestHangarOnlyOutOfRange", bSuggestHangarOnlyOutOfRange);
    v("allowHangarSuggestionReject", bAllowHangarSuggestionReject);
    v("showDifficultyWarningOnlyWhenTooLow", bShowDifficultyWarningOnlyWhenTooLow);
    v("fixedGameModeId", fixedGameModeId);
    v("lobbyPollingIntervalMs", lobbyPollingIntervalMs);
    // Seconds as a float, whereas the polling interval above is in whole milliseconds; convert
    // before comparing the two.
    v("describeMatchmakingInterval", describeMatchmakingInterval);
    v("useInGameCustomColor", bInGameCustomColor);
    // Stored as hex text; the color stays white (1, 1, 1) until a value is read.
    v("inGameCustomColor", inGameCustomColor, ColorAsHex{});
    v("showPlayerState", bShowPlayerState);
    v("playerStateActiveThreshold", playerStateActiveThreshold);
    v("playerStateMaxInactivityTime", playerStateMaxInactivityTime);
    v("invitePushNotification", bInviteNotice);
    v("inviteAllPushNotification", bInviteAllNotice);
    v("inviteAllPushNotificationCooldown", inviteAllNoticeCooldown);
    v("oneNotificationPerLobbyFilter", bOneNoticeForLobby);
    v("playAgainAvailable", bPlayAgainAvailable);
    v("templateMessageVisibilityTime", templateMessageVisibilityTime);
    // A float, so a part of a second can be set, unlike the visibility time above.
    v("templateMessageBlockingTime", templateMessageBlockingTime);
}
void PTD_LobbyTemplateMessage::Visit(Fields& v) {
    v("id", id);
    v("assetKey", assetKey);
}

} // namespace game
