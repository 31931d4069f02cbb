// Flying with a comrade: whether one can, whose invitations can be accepted, and with which aircraft a guest comes.
#pragma once

#include "game/economy/player_state.h"
#include "game/player/squadron_local.h"
#include "game/titledata/squadrons/lobby.h"

namespace game {

enum class CannotAcceptLobbyInviteReason : int32_t {
    None,
    Unknown,
    AppVersionMismatch,
    TitleDataVersionLower, // this game's own is older than the host's
    TitleDataVersionHigher,
    VirtualEnvironment,
    AbPatches // the host takes part in another experiment that changes matches
};
ENUM_NAMES(CannotAcceptLobbyInviteReason)

namespace LobbyUtility {

SquadronLocal& Squadron(); // the player's own, and with it his lobby
int64_t Me();              // as others know him there

bool IsEnabled();
std::string DescribeMode(const SquadronLobbyData& i_Data);  // "Dogfight, tier III"
std::string GetMessageText(const std::string& i_MessageId); // one of the few that two can tell each other
std::vector<SquadronMemberInfo> GetComrades();              // people: pilots of the game never come
// Of those who are still in the squadron.
std::vector<SquadronLobbyInvitation> GetInvitations();
CannotAcceptLobbyInviteReason WhyNotAccept(const SquadronLobbyInvitation& i_Invitation);

// The best aircraft of the player up to a tier, as many as a hangar can hold.
struct CompatibleHangar {
    std::vector<std::string> aircrafts;
    int tier = 0;
};
CompatibleHangar ComputeCompatibleHangarForTier(int i_Tier);

// What a guest is told before he comes, when his aircraft are of another tier than the host's.
struct HangarAdvice {
    bool bOther = false;          // fly these other ones
    bool bMayKeep = false;        // he may say no to that
    bool bHardAsIs = false;       // with his own he meets stronger ones
    bool bHardWithOthers = false; // with the others, too
    static HangarAdvice For(int i_Own, int i_Lobby, int i_Compatible, const PlayWithSquadronConfig& i_Config);
};

} // namespace LobbyUtility

} // namespace game
