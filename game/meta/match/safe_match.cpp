/*
 * Keeps a stored switch that a losing streak turns on and a winning streak turns off, beside a
 * counter of forced offline battles that is held at zero or above. Update reads the streaks from
 * the match summary, so they have to be counted first.
 */
#include "game/meta/match/safe_match.h"

#include "game/titledata/match/matchmaking.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/match/results.h"
#include "game/userdata/match/safe_match.h"

namespace game {

bool SafeMatchUtility::IsEnabled(PlayerState& p) {
    return p.Get<PUD_SafeMatch>().state == SafeMatchState::Enabled;
}
static bool IsWanted(PlayerState& p) {
    const auto* tier =
        p.Title<PTD_MatchmakingSettings>().GetTierSettingsByTier(p.Get<PUD_UnlockedTiers>().highestUnlockedTier);
    if (!tier || !tier->data.safeMatch.IsActive()) return false;
    const MatchesSummary& summary = p.Get<PUD_MatchesSummary>();
    // The present state picks the limit: if enterLoseStreak is 3 and exitWinStreak is 2, the third
    // loss turns it on, and one win leaves it on.
    return SafeMatchUtility::IsEnabled(p) ? summary.winStreak < tier->data.safeMatch.exitWinStreak
                                          : summary.loseStreak >= tier->data.safeMatch.enterLoseStreak;
}
void SafeMatchUtility::Update(PlayerState& p) {
    p.Get<PUD_SafeMatch>().Update({IsWanted(p) ? SafeMatchState::Enabled : SafeMatchState::Disabled});
}

int32_t SafeMatchUtility::GetForcedOfflineBattles(PlayerState& p) {
    return p.Get<PUD_ForcedOfflineBattles>().counter;
}
void SafeMatchUtility::AddForcedOfflineBattles(int32_t i_Delta, PlayerState& p) {
    p.Get<PUD_ForcedOfflineBattles>().Update({std::max(GetForcedOfflineBattles(p) + i_Delta, 0)});
}

} // namespace game
