// PlayerInfo is what others see of a player wherever he appears in a list: tables, squadrons, requests, profiles.
#pragma once

#include "engine/text/date_time.h"
#include "game/common/namespace.h"

#include <optional>
#include <string>

namespace engine {
class Json;
}

namespace game {

struct PlayerInfo {
    struct Location {
        float latitude = 0, longitude = 0; // degrees
        bool operator==(const Location&) const = default;
    };
    int64_t playerId = 0; // above 0; 0 is nobody
    std::string playFabPlayerId;
    std::string playerName, countryCode;
    int32_t trophies = 0;
    std::string avatarId;
    std::optional<Location> location;
    std::optional<DateTime> lastLogin, lastActivity;
    bool bIsProfilePublic = false;

    bool IsEmpty() const { return playerId == 0; }
    void Update(const PlayerInfo& i_Newer); // which may lack names and dates: those stay
    void Parse(const Json& i_Json);
    Json ToJson() const;
    std::string ToString() const;
    bool operator==(const PlayerInfo& i_Other) const { return playerId == i_Other.playerId; } // the same person
};

} // namespace game
