/*
 * Decides whether comrades may be sent a notice of an invitation, and notes who got one. MaySend
 * only asks; NoteSent has to follow a sent notice, since it starts the cooldown and fills the list
 * that IsTold reads.
 */
#include "game/meta/squadrons/lobby_notices.h"

#include "game/common/game_time.h"
#include "game/meta/squadrons/lobbies.h"
#include "game/player/account_preferences.h"

#include <algorithm>

namespace game {

static constexpr const char* c_AllInvited = "invite_all_notification_sent_time"; // ms since 1970

static bool IsTold(int64_t i_Player) {
    const auto& lobby = LobbyUtility::Squadron().lobby();
    return lobby && std::ranges::find(lobby->notifiedPlayers, i_Player) != lobby->notifiedPlayers.end();
}
// With one notice for a lobby, up to half of the players, rounded down, may have been told before:
// one of three passes, two do not.
bool LobbyNotices::MaySend(const std::vector<int64_t>& i_Players, bool i_bAll) {
    const auto& config = *GamePlayFab::Get<PTD_PlayWithSquadronConfig>();
    if (!(i_bAll ? config.bInviteAllNotice : config.bInviteNotice)) return false;
    const int64_t last = AccountPreferences::GetInt(c_AllInvited);
    const int64_t passed = GameTime::utcNowMain().unixMilliseconds() - last;
    // A stored time of 0 means that none was sent yet. The cooldown is in seconds, so 60 becomes
    // 60000 ms.
    if (i_bAll && last > 0 && passed < config.inviteAllNoticeCooldown * int64_t(1000)) return false;
    // One who was told already is worth it when most of the others were not.
    return !config.bOneNoticeForLobby || size_t(std::ranges::count_if(i_Players, &IsTold)) <= i_Players.size() / 2;
}
void LobbyNotices::NoteSent(const std::vector<int64_t>& i_Players, bool i_bAll) {
    if (i_bAll) AccountPreferences::SetInt(c_AllInvited, GameTime::utcNowMain().unixMilliseconds());
    // A copy is changed and handed back as a whole. Without a lobby the cooldown has started all
    // the same.
    std::optional<SquadronLobbyInfo> lobby = LobbyUtility::Squadron().lobby();
    if (!lobby) return;
    for (int64_t player : i_Players)
        if (!IsTold(player)) lobby->notifiedPlayers.push_back(player);
    LobbyUtility::Squadron().UpdateLobby(std::move(lobby));
}

} // namespace game
