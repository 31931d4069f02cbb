// The player's own squadron as the backend last told it: what everybody sees of it, its people, its talk and its chest. Screens draw
// it, and draw it again when it says that it has changed.
//
//   const SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
//   if (squadron.IsInSquadron()) Show(squadron.info().basicInfo->name);
//
// To which squadron he belongs says the document PUD_CurrentSquadron, which is true after each answer of the backend. The rest of it
// may lie a poll behind.
#pragma once

#include "engine/objects/event.h"
#include "game/results/squadrons/squadron_results.h"

namespace game {

class SquadronLocal : public Tracked {
public:
    const SquadronInfo& info() const { return m_Info; }
    const SquadronChat& chat() const { return m_Chat; } // several who come one after the other are one message
    const std::vector<SquadronLobbyInvitation>& invitations() const { return m_Invitations; }
    // In which he waits for a comrade, or has flown with one. None: in no lobby. It outlives the scenes of menu and match.
    const std::optional<SquadronLobbyInfo>& lobby() const { return m_Lobby; }
    bool IsInSquadron() const { return m_Info.IsValid(); }
    SquadronRole myRole() const; // None without a squadron, and until the backend has told it
    int CountMessagesSince(DateTime i_Moment) const;

    void UpdateInfo(SquadronInfo i_Info); // all of it: a part that it lacks is gone
    void UpdateChest(const SquadronChestBasicInfo& i_Chest);
    void UpdateInvitations(std::vector<SquadronLobbyInvitation> i_Invitations);
    void UpdatePeople(const std::vector<PlayerInfo>& i_People); // when they were last here
    void UpdateLobby(std::optional<SquadronLobbyInfo> i_Lobby); // a newer one, another one, or none
    // What a poll brought, or a message that was sent. An answer that was overtaken by a newer one changes nothing: a sent
    // message would vanish and come back.
    void Take(const GetSquadronChatResult& i_Result);
    void Take(const SendSquadronMessageResult& i_Result);
    int64_t revision() const { return m_Revision; } // of what is held; goes with the next poll

    void Clear(); // he is in no squadron any more; whoever listens is told
    void Restart();

    auto& onInfoUpdatedEvent() { return m_OnInfoUpdatedEvent.port(); }
    auto& onChatUpdatedEvent() { return m_OnChatUpdatedEvent.port(); }
    auto& onLobbyUpdatedEvent() { return m_OnLobbyUpdatedEvent.port(); }
    auto& onInvitationsUpdatedEvent() { return m_OnInvitationsUpdatedEvent.port(); }

private:
    bool IsOvertaken(int64_t i_Revision); // true if a newer answer has come already
    void UpdateChat(const SquadronChat& i_Chat);
    SquadronInfo m_Info;
    SquadronChat m_Chat;
    std::vector<SquadronLobbyInvitation> m_Invitations;
    std::optional<SquadronLobbyInfo> m_Lobby;
    int64_t m_Revision = 0; // up to which all is known
    int64_t m_Newest = 0;   // of any answer: one to a message brings the talk alone
    Event<> m_OnLobbyUpdatedEvent, m_OnInfoUpdatedEvent, m_OnChatUpdatedEvent, m_OnInvitationsUpdatedEvent;
};

} // namespace game
