// Squadron members who fly together: whether they can, what a guest may fly, and what they can tell each other after a match.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PlayWithSquadronConfig {
    bool bEnabled = false;
    // How far a player, and whom he invites, may live from the nearest machine that leads matches, and the two from each other.
    // 0: as far as they like.
    float serverDistance = 0, playerDistance = 0; // km
    // Tiers by which a guest's aircraft may lie above or below those of the host. Else others of his are put in their place.
    int32_t allowedHangarTierDifference = 0;
    bool bSuggestHangarOnlyOutOfRange = false, bAllowHangarSuggestionReject = false,
         bShowDifficultyWarningOnlyWhenTooLow = false;
    std::string fixedGameModeId; // empty: the one that the host has selected
    int32_t lobbyPollingIntervalMs = 0;
    float describeMatchmakingInterval = 0; // s
    bool bInGameCustomColor = false;       // who flies along from the lobby has a color of his own in the match
    Color inGameCustomColor{1, 1, 1};
    bool bShowPlayerState = false;
    int32_t playerStateActiveThreshold = 0, playerStateMaxInactivityTime = 0; // s
    // Whoever is invited gets a notice. When all are, the next ones have to wait for a while.
    bool bInviteNotice = false, bInviteAllNotice = false, bOneNoticeForLobby = false;
    int32_t inviteAllNoticeCooldown = 0; // s
    bool bPlayAgainAvailable = false;
    int32_t templateMessageVisibilityTime = 0; // s that one is seen
    float templateMessageBlockingTime = 0;     // s until the next one may be sent
    void Visit(Fields& v);
};
struct PTD_PlayWithSquadronConfig final : TitleSettings<PlayWithSquadronConfig> {
    static constexpr const char* c_Key = "PlayWithSquadronConfig";
};

struct PTD_LobbyTemplateMessage {
    std::string id, assetKey; // its text is "lobby_template_message_<assetKey>"
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_LobbyTemplateMessages final : TitleList<PTD_LobbyTemplateMessage> {
    static constexpr const char* c_Key = "LobbyTemplateMessages";
};

} // namespace game
