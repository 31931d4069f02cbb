// Events for the tables that all games of a publisher share. Each names the game and its player, which are filled in when they are
// known; one that lacks either is dropped.
//
//   PublicEvents::Send("invitation_event", Json::Object({{"method", "mail"}}));
#pragma once

#include "engine/services/services.h"
#include "game/common/namespace.h"

namespace game {

namespace PublicEvents {

std::string WhyInvalid(const Json& i_Columns); // empty: it may go
void Send(const std::string& i_Table, Json i_Columns = Json::Object());
void SendTrackingStatus(); // that the player lets himself be counted, or not

} // namespace PublicEvents

// Tells the publisher what the game counts, beside the log.
class PublisherAnalytics : public Analytics {
public:
    void Event(const std::string& i_Name, const Json& i_Values) override;
    void Purchase(const std::string& i_ProductId, double i_Price, const std::string& i_Currency) override;
};

} // namespace game
