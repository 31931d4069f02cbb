/*
 * Maps the answers of the search to JSON keys and, after reading, empties the fields that do not
 * fit the success flag.
 */
#include "game/results/match/matchmaking_results.h"

namespace game {

void AwsTicketResult::Visit(Fields& v) {
    v("success", bSuccess);
    v("ticketId", ticketId);
    v("error", error);
    // Success clears the error, failure the ticket id. It has to follow all three reads, since the
    // flag decides.
    if (v.IsReading()) (bSuccess ? error : ticketId).clear();
}

void AwsDescribeMatchmakingResult::MatchedPlayerSession::Visit(Fields& v) {
    v("PlayerId", playerId);
    v("PlayerSessionId", playerSessionId);
}
void AwsDescribeMatchmakingResult::GameSessionConnectionInfo::Visit(Fields& v) {
    v("IpAddress", ipAddress);
    v("Port", port);
    v("MatchedPlayerSessions", matchedPlayerSessions);
}
void AwsDescribeMatchmakingResult::Ticket::Visit(Fields& v) {
    v("Status", status);
    v("StartTime", startTime);
    v("GameSessionConnectionInfo", connection);
}
void AwsDescribeMatchmakingResult::AwsResponse::Visit(Fields& v) {
    v("TicketList", tickets);
}
void AwsDescribeMatchmakingResult::Visit(Fields& v) {
    v("success", bSuccess);
    v("mmStatus", matchmakingStatus);
    v("error", error);
    v("awsResponse", response);
    // Writing leaves the record alone. After a failed answer is read the response is empty, so
    // ticket0 gives null whatever tickets came along.
    if (!v.IsReading()) return;
    if (bSuccess)
        error.clear();
    else
        response = {};
}

} // namespace game
