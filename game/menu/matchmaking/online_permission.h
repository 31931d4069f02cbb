// This rule decides whether a player may fight others online now, and says why not.
#pragma once

#include "engine/text/enum.h"
#include "game/titledata/match/matchmaking.h"

namespace game {

enum class ForceOfflineReason : int32_t {
    None,
    Unknown, // nobody is logged in, or nobody brings players together
    OnlineDisabledForAll,
    OnlineDisabledForLevel,
    OnlineDisabledForTier,
    OnlineDisabledForRegion,
    InvalidGameLiftPing,
    HighGameLiftPing,
    SafeMatch,
    GameModeForcedOffline,
    BackendForcedOffline
};
ENUM_NAMES(ForceOfflineReason)

namespace MatchmakingUtility {
struct Settings {
    const MatchmakingSettings::SharedSettings* shared = nullptr;
    const MatchmakingSettings::TierData* tier = nullptr; // of the highest tier that the player has unlocked
    explicit operator bool() const { return shared && tier; }
};
Settings GetMatchmakingSettings();                                   // both or none
ForceOfflineReason WhyOffline(const std::string& i_GameModeId);      // for anybody
ForceOfflineReason WhyOfflineAlone(const std::string& i_GameModeId); // for who looks for a match without friends
// For who counts how matches are played: the mode, and through which line and how far away the host is.
void CountPermission(const std::string& i_GameModeId, ForceOfflineReason i_Reason);
} // namespace MatchmakingUtility

} // namespace game
