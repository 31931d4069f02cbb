/*
 * Ties the fields of the lobby answers and of the host's chat messages to their keys in the JSON.
 */
#include "game/results/squadrons/lobby_results.h"

namespace game {

void GetLobbyResult::Visit(Fields& v) {
    LobbyResult::Visit(v);
    v("membersInfo", membersInfo);
    v("receivedInvitations", invitations);
    v("wasAbsent", bWasAbsent);
}

struct SecondsSince1970 {
    DateTime In(int64_t i_Count) const { return DateTime::Epoch().AddSaturated(TimeSpan::FromSeconds(i_Count)); }
    int64_t Out(DateTime i_Date) const { return i_Date.unixSeconds(); }
};
void VipChatMessage::Visit(Fields& v) {
    v("chatMessageId", id);
    // The date travels as a whole number of seconds; the converter turns 0 into the epoch.
    v("createTs", date, SecondsSince1970{});
    v("message", message);
    v("userId", userId);
}

} // namespace game
