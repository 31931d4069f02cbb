/*
 * Builds rows for the publisher's shared tables and hands them to the outbox for the analytics
 * service. Send fills in game, player and time, adds the caller's columns, lets WhyInvalid judge
 * the whole and wraps it as a JSON-RPC call. PublisherAnalytics first does what its base class
 * does and then sends the same event this way.
 */
#include "game/publisher/public_events.h"

#include "engine/text/date_time.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "game/publisher/outbox.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"

namespace game {

// Gives the first objection only. Player 0 passes, so an event from before the login is not
// dropped; -1 does not pass.
std::string PublicEvents::WhyInvalid(const Json& i_Columns) {
    if (Trim(i_Columns["game_id"].AsText()).empty()) return "Game ID can't be null or empty";
    if (i_Columns["player_id"].AsInt64() < 0) return "Player ID can't be negative";
    if (i_Columns["status"].AsInt() < 0) return "Status can't be negative";
    return "";
}
void PublicEvents::Send(const std::string& i_Table, Json i_Columns) {
    static constexpr const char* c_Service = "analytics";
    const PublisherEnvironment* service = Publisher::Get(c_Service);
    // Without the player's yes or an address there is no service, and the event ends here without
    // a word in the log.
    if (!service) return;
    Json columns = Json::Object(
        {{"game_id", service->appName}, {"player_id", Tamblor::UserId()}, {"ts", DateTime::UtcNow().unixSeconds()}});
    // The check comes after this, so it also covers a player_id or status that the caller brought.
    for (const auto& [key, value] : i_Columns.members()) columns.Set(key, value);
    if (const std::string why = WhyInvalid(columns); !why.empty())
        return Log::Error("[Analytics] An event of '{}' is dropped: {}", i_Table, why);
    const Json row = Json::Object({{"app", "growth_tools"}, {"table", i_Table}, {"columns", columns}});
    Outbox::Send(c_Service, Json::Object({{"jsonrpc", "2.0"}, {"method", "trackPublicEvent"}, {"params", row}}));
}
void PublicEvents::SendTrackingStatus() {
    // The order makes the numbers that are sent: 0, 1 and 2. Another order would change their
    // meaning for the receiver.
    enum { Unknown, Authorized, Denied };
    const auto consent = Publisher::GetConsent();
    const int status = consent == PublisherConsent::Given     ? Authorized
                       : consent == PublisherConsent::Refused ? Denied
                                                              : Unknown;
    Send("tracking_status_event", Json::Object({{"status", status}}));
}

void PublisherAnalytics::Event(const std::string& i_Name, const Json& i_Values) {
    Analytics::Event(i_Name, i_Values);
    PublicEvents::Send("game_event", Json::Object({{"name", i_Name}, {"values", i_Values}}));
}
void PublisherAnalytics::Purchase(const std::string& i_ProductId, double i_Price, const std::string& i_Currency) {
    Analytics::Purchase(i_ProductId, i_Price, i_Currency);
    PublicEvents::Send("purchase_event",
                       Json::Object({{"product_id", i_ProductId}, {"price", i_Price}, {"currency", i_Currency}}));
}

} // namespace game
