/*
 * Converts squadron lobbies, their messages and invitations to and from JSON, and brings a held
 * lobby up to date with a newer one. Reading a message stamps it with the current time. Since the
 * same message can be read again with each newer lobby, SquadronLobbyInfo::Update uses IsSame to
 * recognise it and keep the first stamp. Update also carries over the list of notified players,
 * which Visit does not name.
 */
#include "game/records/squadron_lobby.h"

#include "engine/json/json_fields.h"
#include "game/common/game_time.h"
#include "game/records/stored_forms.h"

namespace game {

void LobbyMessageData::Visit(Fields& v) {
    v("id", messageId);
    v("creationTime", sentTime, Milliseconds{});
    // Stamped at each reading, so two readings of one message differ here until Update restores
    // the earlier time.
    if (v.IsReading()) receivedTime = GameTime::utcNowMain();
}
// The id alone does not suffice, as the same phrase may be said again later; the time must agree
// too, once both are rounded.
bool LobbyMessageData::IsSame(const LobbyMessageData& i_Other) const {
    return messageId == i_Other.messageId &&
           GameTimeUtility::Round(sentTime) == GameTimeUtility::Round(i_Other.sentTime);
}

void SquadronLobbyData::Visit(Fields& v) {
    v("hostHangarTier", hostTier);
    v("gameModeId", gameModeId);
    v("creationTime", creationTime, Milliseconds{});
}
void SquadronLobbyPlayerState::Visit(Fields& v) {
    v("id", id);
    v("status", status);
    v("away", bAway);
}
void SquadronLobbyGuestData::Latency::Visit(Fields& v) {
    v("locationId", locationId);
    v("latency", latency, NotNegative{});
}
void SquadronLobbyGuestData::Parse(const Json& i_Json) {
    *this = {};
    consumables = i_Json["consumables"];
    ReadJson(i_Json["latencies"], latencies);
    // Empty names are dropped: "a", "", "b" gives two overrides.
    for (const Json& aircraft : i_Json["hangarOverride"].elements())
        if (!aircraft.AsText().empty()) hangarOverrides.push_back(aircraft.AsText());
}
Json SquadronLobbyGuestData::ToJson() const {
    // consumables is written even when null, then as an empty object; the other two parts appear
    // only if they hold something.
    Json json = Json::Object({{"consumables", consumables.IsNull() ? Json::Object() : consumables}});
    if (!latencies.empty()) json.Set("latencies", engine::ToJson(latencies));
    if (!hangarOverrides.empty()) json.Set("hangarOverride", engine::ToJson(hangarOverrides));
    return json;
}

void SquadronLobbyInfo::Visit(Fields& v) {
    v("id", id);
    v("data", data);
    v("host", host);
    v("hostMessage", hostMessage);
    v("secondPlayer", guest);
    v("secondPlayerData", guestData);
    v("secondPlayerMessage", guestMessage);
    v("ticketId", ticketId);
    v("invitedPlayers", invitedPlayers);
    v("hasInvitedAll", bHasInvitedAll);
}
// An id of 0 or below counts as not invited, even if the list contains it.
bool SquadronLobbyInfo::IsInvited(int64_t i_PlayerId) const {
    return i_PlayerId > 0 &&
           std::find(invitedPlayers.begin(), invitedPlayers.end(), i_PlayerId) != invitedPlayers.end();
}
void SquadronLobbyInfo::Update(SquadronLobbyInfo i_Newer) {
    // Replaces the newer copy by the held one, receivedTime included, if both exist and are the
    // same. A message that is gone from the newer lobby stays gone.
    auto keep = [](const std::optional<LobbyMessageData>& i_Held, std::optional<LobbyMessageData>& io_Newer) {
        if (i_Held && io_Newer && i_Held->IsSame(*io_Newer)) io_Newer = i_Held;
    };
    keep(hostMessage, i_Newer.hostMessage);
    keep(guestMessage, i_Newer.guestMessage);
    // A lobby fresh from Visit has this list empty and inherits the held one; a filled list wins.
    // It has to happen before the assignment below overwrites the held lobby.
    if (i_Newer.notifiedPlayers.empty()) i_Newer.notifiedPlayers = std::move(notifiedPlayers);
    *this = std::move(i_Newer);
}

void SquadronLobbyInvitation::Visit(Fields& v) {
    v("lobbyId", lobbyId);
    v("lobbyData", lobbyData);
    v("hostPlayerId", hostPlayerId);
    v("secondPlayerId", guestPlayerId);
    v("creationTime", dateTime, Milliseconds{});
    v("appVersion", appVersion);
    v("vEnv", virtualEnv);
    v("tdVersion", tdVersion);
    v("hostOnlinePatchIds", hostPatchIds);
    v("sendPushNotification", bWithNotice);
}

} // namespace game
