/*
 * Turns a player's public record into JSON and back, and merges a newer record into an older one.
 * Parse starts from an empty record, so nothing of the former player remains, whereas Update keeps
 * what the newer one lacks. Optional values are left out of the JSON when they are not set.
 */
#include "game/records/player_info.h"

#include "engine/json/json.h"
#include "game/records/stored_forms.h"

namespace game {

// The earliest date stands for "no date" and becomes an empty optional, so that Update does not
// overwrite a known date with it.
static std::optional<DateTime> ReadDate(const Json& i_Json) {
    const DateTime date = ReadBackendDate(i_Json.AsText());
    return date.IsMin() ? std::nullopt : std::optional(date);
}
void PlayerInfo::Parse(const Json& i_Json) {
    *this = {};
    playerId = i_Json["playerId"].AsInt64();
    playFabPlayerId = i_Json["playFabPlayerId"].AsText();
    playerName = i_Json["name"].AsText();
    countryCode = i_Json["country"].AsText();
    trophies = i_Json["accountTrophies"].AsInt();
    avatarId = i_Json["avatarId"].AsText();
    const Json &latitude = i_Json["latitude"], &longitude = i_Json["longitude"];
    // One coordinate alone is no place: unless both are numbers, the location stays unset.
    if (latitude.IsNumber() && longitude.IsNumber()) location = {latitude.AsFloat(), longitude.AsFloat()};
    lastLogin = ReadDate(i_Json["lastLogin"]);
    lastActivity = ReadDate(i_Json["lastActivity"]);
    bIsProfilePublic = i_Json["isProfilePublic"].AsBool();
}
Json PlayerInfo::ToJson() const {
    Json json = Json::Object({{"playerId", playerId},
                              {"playFabPlayerId", playFabPlayerId},
                              {"name", playerName},
                              {"country", countryCode},
                              {"accountTrophies", trophies},
                              {"avatarId", avatarId}});
    if (location) {
        json.Set("latitude", location->latitude);
        json.Set("longitude", location->longitude);
    }
    if (lastLogin) json.Set("lastLogin", WriteBackendDate(*lastLogin));
    if (lastActivity) json.Set("lastActivity", WriteBackendDate(*lastActivity));
    json.Set("isProfilePublic", bIsProfilePublic);
    return json;
}

// The id, texts, location and dates are taken only when the newer record has them. Trophies,
// avatar and the public flag are taken as they are, since 0, empty and false are valid values
// there; a partial record therefore resets them.
void PlayerInfo::Update(const PlayerInfo& i_Newer) {
    if (i_Newer.playerId > 0) playerId = i_Newer.playerId;
    // Pointers to members let one loop apply the same rule to the three texts.
    for (std::string PlayerInfo::*text :
         {&PlayerInfo::playFabPlayerId, &PlayerInfo::playerName, &PlayerInfo::countryCode})
        if (!(i_Newer.*text).empty()) this->*text = i_Newer.*text;
    trophies = i_Newer.trophies;
    avatarId = i_Newer.avatarId;
    if (i_Newer.location) location = i_Newer.location;
    if (i_Newer.lastLogin) lastLogin = i_Newer.lastLogin;
    if (i_Newer.lastActivity) lastActivity = i_Newer.lastActivity;
    bIsProfilePublic = i_Newer.bIsProfilePublic;
}
// Parts that are empty go together with their brackets or slash; the number is written even when
// it is 0.
std::string PlayerInfo::ToString() const { // [DE] 42/A1 (Karla)
    std::string text = countryCode.empty() ? "" : "[" + countryCode + "] ";
    text += std::to_string(playerId);
    if (!playFabPlayerId.empty()) text += "/" + playFabPlayerId;
    return playerName.empty() ? text : text + " (" + playerName + ")";
}

} // namespace game
