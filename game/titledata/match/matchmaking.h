// These documents say how players are brought together: whether they may play online at all, how long somebody waits,
// and how far away the places are where matches run. A game that plays at home has none of these documents, and so
// every match there is its own.
#pragma once

#include "game/common/geo_map.h"
#include "game/titledata/entry.h"

namespace game {

struct MatchmakingSettings {
    struct SharedSettings {
        bool bAllowOnlineMatches = false;
        bool bOnlineMatchesPingCheck = false, bOnlineMatchesAllowedWithInvalidPing = false;
        int32_t onlineMatchesMaxPing = 0; // ms, of the best place
        bool bPlacingFallbackEnabled = false;
        float placingFallbackTime = 0;   // s without a server, until the match is played at home
        bool bUseRealTicketTime = false; // by the clock, not by the time that the screen has counted
        void Visit(Fields& v);
    } sharedSettings;
    struct TierData {
        bool bAllowOnlineMatches = false;
        float describeMatchmakingInterval = 0, maxMatchmakingTime = 0; // s
        float matchmakingMinDuration = 0, matchmakingMaxDuration = 0;  // s: a search takes at least so long
        struct SafeMatch { // after so many defeats in a row he flies at home, until he has won so often in a row
            int32_t enterLoseStreak = 0, exitWinStreak = 0;
            bool IsActive() const { return enterLoseStreak > 0 && exitWinStreak > 0; }
            void Visit(Fields& v);
        } safeMatch;
        void Visit(Fields& v);
    };
    struct TierSettings {
        int32_t tier = -1;
        TierData data;
        void Visit(Fields& v);
    };
    std::vector<TierSettings> tiers;
    const TierSettings* GetTierSettingsByTier(int i_Tier) const; // the first one; or none
    void Visit(Fields& v);
};
struct PTD_MatchmakingSettings final : TitleSettings<MatchmakingSettings> {
    static constexpr const char* c_Key = "MatchmakingSettings";
};

// A machine of a place that answers datagrams, which tells how far away it is.
struct AwsBeaconEndpoint {
    std::string domain;                 // empty: the machine that the document came from
    std::vector<std::string> addresses; // all that it has, numeric; none: the domain leads there
    int32_t port = 0;
    void Visit(Fields& v);
};
struct AwsGameLiftSetup {
    struct Location {
        std::string comment, id;
        bool bEnabled = false;
        std::optional<GeoMapCoord> coords; // none: nobody knows where it stands
        AwsBeaconEndpoint pingEndpoint;
        void Visit(Fields& v);
    };
    std::vector<Location> locations;
    void Visit(Fields& v);
};
struct PTD_AwsGameLiftSetup final : TitleSettings<AwsGameLiftSetup> {
    static constexpr const char* c_Key = "AwsGameLiftSetup";
};

struct GameLiftAdvancedPingSettings {
    struct Ping {
        int32_t timeout = 1000;                          // ms for one echo
        float interval = 2.5f;                           // s from one measurement to the next
        int32_t numAttempts = 2, attemptsInterval = 500; // of one measurement; ms between them
        std::string message = "ping";
        int32_t invalidPingValue = 1000; // ms, counted for a failure; below 1 it takes the value away
        float lastValueFactor = 1;       // how much a new one counts
        void Visit(Fields& v);
    } ping;
    void Visit(Fields& v);
};
struct PTD_GameLiftAdvancedPingSettings final : TitleSettings<GameLiftAdvancedPingSettings> {
    static constexpr const char* c_Key = "GameLiftAdvancedPingSettings";
};

} // namespace game
