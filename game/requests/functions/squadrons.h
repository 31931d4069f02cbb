// Functions of the backend for squadrons, their wars and lobbies.
#pragma once

#include "game/requests/function_key.h"

namespace game::PlayFabHandlers {

namespace Lobby {
// All ten keys of the lobby share ERR_LOBBY. The namespace is needed: Create and Leave exist for
// squadrons too, with other functions behind them.
inline constexpr CloudScriptFunctionKey Create{"PlayWithSquadron.createLobby", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey Get{"PlayWithSquadron.getLobby", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey Leave{"PlayWithSquadron.leaveLobby", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey Change{"PlayWithSquadron.changeLobby", "ERR_LOBBY"};
// The names part ways here: InvitePlayer is sendInvitation, and further down ReplyInvitation is
// answerInvitation and KickPlayer is kickFromLobby.
inline constexpr CloudScriptFunctionKey InvitePlayer{"PlayWithSquadron.sendInvitation", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey InviteAll{"PlayWithSquadron.inviteAll", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey KickPlayer{"PlayWithSquadron.kickFromLobby", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey SetPlayerStatus{"PlayWithSquadron.setPlayerStatus", "ERR_LOBBY"};
inline constexpr CloudScriptFunctionKey ReplyInvitation{"PlayWithSquadron.answerInvitation", "ERR_LOBBY"};
// Not the chat of the squadron, which is Squadron::SendChatMessage, but a template message for the
// lobby.
inline constexpr CloudScriptFunctionKey SendMessage{"PlayWithSquadron.sendLobbyTemplateMessage", "ERR_LOBBY"};
} // namespace Lobby

namespace Squadron {
inline constexpr CloudScriptFunctionKey Create{"CreateSquadron", "ERR_CREATE_SQUADRON"};
// Shares ERR_CREATE_SQUADRON with Create, so a new text for that code changes what is told for
// both.
inline constexpr CloudScriptFunctionKey Edit{"ChangeCurrentSquadron", "ERR_CREATE_SQUADRON"};
// This one and GetCurrentSquadronInfo are different functions with different codes; ERR_SQUADRON
// is also the code of ClaimChest.
inline constexpr CloudScriptFunctionKey GetOtherSquadronInfo{"GetFullSquadronInfo", "ERR_SQUADRON"};
inline constexpr CloudScriptFunctionKey GetCurrentSquadronInfo{"GetCurrentFullSquadronInfo",
                                                               "ERR_GET_CURRENT_SQUADRON"};
inline constexpr CloudScriptFunctionKey Search{"SearchSquadrons", "ERR_SEARCH_SQUADRON"};
inline constexpr CloudScriptFunctionKey Join{"JoinSquadron", "ERR_JOIN_SQUADRON"};
inline constexpr CloudScriptFunctionKey Leave{"LeaveSquadron", "ERR_LEAVE_SQUADRON"};
inline constexpr CloudScriptFunctionKey HandleJoinRequest{"HandleCurrentSquadronJoinRequest",
                                                          "ERR_JOIN_REQUEST_SQUADRON"};
// Reading and sending chat both go without an error code.
inline constexpr CloudScriptFunctionKey GetChat{"GetCurrentSquadronChat"};
inline constexpr CloudScriptFunctionKey SendChatMessage{"SendCurrentSquadronChatMessage"};
inline constexpr CloudScriptFunctionKey ClaimChest{"ClaimCurrentSquadronChest", "ERR_SQUADRON"};
inline constexpr CloudScriptFunctionKey KickMember{"KickCurrentSquadronMember", "ERR_KICK_SQUADRON"};
// Promoting and demoting go to names under SquadronsClient, while kicking a member is a plain name
// without a prefix.
inline constexpr CloudScriptFunctionKey PromoteMember{"SquadronsClient.promote", "ERR_PROMOTE_MEMBER"};
inline constexpr CloudScriptFunctionKey DemoteMember{"SquadronsClient.demote", "ERR_DEMOTE_MEMBER"};
inline constexpr CloudScriptFunctionKey StartWarSeason{"WarSeasonsUser.startSeason", "ERR_SQUADRON_WAR_SEASON"};
// Ends with ERR_EVENTS, not with the ERR_SQUADRON_WAR_SEASON of StartWarSeason.
inline constexpr CloudScriptFunctionKey EndWarSeason{"WarSeasonsUser.endSeason", "ERR_EVENTS"};
} // namespace Squadron

} // namespace game::PlayFabHandlers
