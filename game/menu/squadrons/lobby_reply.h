// An invitation to fly along is answered. Who comes may have aircraft that do not suit the host's, or sit in another lobby: he is asked
// about the one after the other before the answer goes out.
//
//   m_Reply = AddDecorator<LobbyReply>();
//   m_Reply->Accept(invitation, [this] { feature().OpenLobby(); });
#pragma once

#include "game/menu/base/state_request.h"
#include "game/records/squadron_lobby.h"

namespace game {

class LobbyReply : public StateRequest {
public:
    void Accept(const SquadronLobbyInvitation& i_Invitation, std::function<void()> i_OnJoined);
    void Reject(const SquadronLobbyInvitation& i_Invitation);

private:
    struct Coming {
        SquadronLobbyInvitation invitation;
        std::string host, what;             // his name; the mode and the tier
        std::vector<std::string> aircrafts; // in place of his own; empty: those in his hangar
        std::function<void()> onJoined;
    };
    void WarnOfStrongOnes(Coming i_Coming);
    void AskToLeaveOther(Coming i_Coming);
    void Go(const Coming& i_Coming);
    void Ask(const char* i_Text, const std::string& i_Message, std::function<void()> i_OnYes,
             std::function<void()> i_OnNo = {}, const std::vector<std::string>& i_Aircraft = {});
    static void Forget(const std::string& i_LobbyId);
};

} // namespace game
