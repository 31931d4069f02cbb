/*
 * Takes the backend's answers about the squadron into one copy and raises an event for the part
 * that has changed. Both forms of Take ask IsOvertaken first, then hand the parts to the Update
 * methods, which can also be called directly and then check no revision. The talk depends on the
 * invitations held and in turn renews the names in the member list, so the order within an answer
 * matters.
 */
#include "game/player/squadron_local.h"

#include "framework/backend/data_version.h"
#include "game/player/application_context.h"
#include "game/results/extra_result.h"

#include <algorithm>

namespace game {

static const ExtraResultPart s_CurrentSquadron("CurrentSquadron", [](const Json& i_Part) {
    GamePlayFab::Get<PUD_CurrentSquadron>()->Update(FromJson<CurrentSquadron>(i_Part));
});

SquadronRole SquadronLocal::myRole() const {
    return m_Info.RoleOf(ApplicationContext::userMain()->userId());
}
int SquadronLocal::CountMessagesSince(DateTime i_Moment) const {
    return int(std::count_if(m_Chat.messages.begin(), m_Chat.messages.end(),
                             [&](const SquadronChatMessage& m) { return m.timestamp > i_Moment; }));
}

void SquadronLocal::UpdateInfo(SquadronInfo i_Info) {
    // Compared before the new info is moved in. The revisions start again at 0, as those of the
    // former squadron would make the new one's answers look overtaken.
    if (i_Info.id() != m_Info.id()) { // another squadron's talk is none of this one's
        m_Chat = {};
        m_Revision = m_Newest = 0;
    }
    m_Info = std::move(i_Info);
    m_OnInfoUpdatedEvent.Raise();
}
void SquadronLocal::UpdateChest(const SquadronChestBasicInfo& i_Chest) {
    if (!m_Info.chestInfo) m_Info.chestInfo.emplace();
    m_Info.chestInfo->basicInfo = i_Chest;
    m_OnInfoUpdatedEvent.Raise();
}
void SquadronLocal::UpdateInvitations(std::vector<SquadronLobbyInvitation> i_Invitations) {
    if (i_Invitations.size() != m_Invitations.size()) DataVersion::Move(); // the home screen counts them
    m_Invitations = std::move(i_Invitations);
    m_OnInvitationsUpdatedEvent.Raise();
}

void SquadronLocal::UpdatePeople(const std::vector<PlayerInfo>& i_People) {
    if (!m_Info.members) return;
    // Only members already listed are renewed; a person who is not among them is not added.
    for (SquadronMemberInfo& member : *m_Info.members)
        for (const PlayerInfo& person : i_People)
            if (person.playerId == member.player.playerId) member.player = person;
}
void SquadronLocal::UpdateLobby(std::optional<SquadronLobbyInfo> i_Lobby) {
    // The same lobby is updated in place. A different id, or none on either side, replaces what is
    // held.
    if (m_Lobby && i_Lobby && m_Lobby->id == i_Lobby->id)
        m_Lobby->Update(std::move(*i_Lobby));
    else
        m_Lobby = std::move(i_Lobby);
    m_OnLobbyUpdatedEvent.Raise();
}

bool SquadronLocal::IsOvertaken(int64_t i_Revision) {
    // An equal revision passes: with 5 as the newest, 4 is refused while 5 and 6 are taken.
    if (i_Revision < m_Newest) return true;
    m_Newest = i_Revision;
    return false;
}
void SquadronLocal::Take(const GetSquadronChatResult& i_Result) {
    if (IsOvertaken(i_Result.revision)) return;
    m_Revision = i_Result.revision;
    // Before the chat, because UpdateChat drops calls to lobbies that are not among the
    // invitations held.
    if (i_Result.invitations) UpdateInvitations(*i_Result.invitations);
    if (i_Result.chat) UpdateChat(*i_Result.chat);
    if (i_Result.joinRequests) m_Info.joinRequests = i_Result.joinRequests;
    // UpdateChest raises the info event itself, so join requests raise it only when no chest came
    // along.
    if (i_Result.chestInfo)
        UpdateChest(*i_Result.chestInfo);
    else if (i_Result.joinRequests)
        m_OnInfoUpdatedEvent.Raise();
}
void SquadronLocal::Take(const SendSquadronMessageResult& i_Result) {
    // m_Revision stays as it is, so the next poll still asks for the other parts that have changed
    // since.
    if (i_Result.chat && !IsOvertaken(i_Result.revision)) UpdateChat(*i_Result.chat);
}
void SquadronLocal::UpdateChat(const SquadronChat& i_Chat) {
    m_Chat.members = i_Chat.members;
    std::vector<PlayerInfo> named; // somebody may have chosen another name
    for (const SquadronMemberInfo& member : i_Chat.members) named.push_back(member.player);
    UpdatePeople(named);
    m_Chat.messages.clear();
    for (const SquadronChatMessage& message : i_Chat.messages) {
        const bool bLapsed = message.type == SquadronChatMessageType::InviteAllNotification &&
                             std::none_of(m_Invitations.begin(), m_Invitations.end(),
                                          [&](const auto& i) { return i.lobbyId == message.lobbyId; });
        if (bLapsed) continue; // nobody waits there any more
        // Tried against the last message kept, so a lapsed invitation between two messages does
        // not keep them from merging.
        if (m_Chat.messages.empty() || !m_Chat.messages.back().TryMerge(message)) m_Chat.messages.push_back(message);
    }
    m_OnChatUpdatedEvent.Raise();
}

// The invitations stay, since they do not hang on the squadron; Restart drops them too, and raises
// no event.
void SquadronLocal::Clear() {
    m_Info = {};
    m_Chat = {};
    m_Revision = m_Newest = 0;
    UpdateLobby({});
    m_OnInfoUpdatedEvent.Raise();
    m_OnChatUpdatedEvent.Raise();
}
void SquadronLocal::Restart() {
    m_Info = {};
    m_Chat = {};
    m_Invitations.clear();
    m_Lobby = {};
    m_Revision = m_Newest = 0;
}

} // namespace game
