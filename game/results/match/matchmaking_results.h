// These are the answers of the functions of the search for a match.
#pragma once

#include "game/results/cloudscript_result.h"

namespace game {

// The answer of starting a search, and of stopping one.
struct AwsTicketResult : CloudScriptResult {
    bool bSuccess = false;
    std::string ticketId, error; // of the two only one
    void Visit(Fields& v);
};

struct AwsDescribeMatchmakingResult : CloudScriptResult {
    struct MatchedPlayerSession {
        std::string playerId, playerSessionId;
        void Visit(Fields& v);
    };
    struct GameSessionConnectionInfo {
        std::string ipAddress;
        int32_t port = 0;
        std::vector<MatchedPlayerSession> matchedPlayerSessions;
        void Visit(Fields& v);
    };
    struct Ticket {
        std::string status;    // "COMPLETED", "PLACING", "TIMED_OUT", "CANCELLED", "FAILED", or a search that goes on
        int64_t startTime = 0; // s since 1970
        GameSessionConnectionInfo connection;
        void Visit(Fields& v);
    };
    struct AwsResponse {
        std::vector<Ticket> tickets;
        void Visit(Fields& v);
    };
    bool bSuccess = false;
    std::string matchmakingStatus, error;
    AwsResponse response;
    const Ticket* ticket0() const { return response.tickets.empty() ? nullptr : &response.tickets.front(); }
    void Visit(Fields& v);
};

} // namespace game
