// UserAcquisition tells a publisher which of his invitations bring players who stay: registrations, logins, purchases
// and films. They go to the service "attribution" under the names that such services know.
#pragma once

#include "engine/json/json.h"
#include "game/common/namespace.h"

#include <string>

namespace game::UserAcquisition {

struct BoughtItem {
    std::string transactionId, id, type; // "offer", "vc_box", "vip"
    double price = 0;
    std::string currency;
    int quantity = 1;
};
struct ShownFilm {
    std::string adUnit, placement, network, country, format;
    double revenue = 0; // in dollars
};

void ReportRegistration(const std::string& i_Method);
void ReportLogin();
void ReportPurchase(const BoughtItem& i_Item);
void ReportFilm(const ShownFilm& i_Film);

// What the services take; empty: all is well. Values are texts.
std::string WhyNoAttributionEvent(const std::string& i_Name, const Json& i_Values);
std::string WhyNoAppEvent(const std::string& i_Name, const Json& i_Values);
void Report(const std::string& i_Name, const Json& i_Values = Json::Object()); // any other one

} // namespace game::UserAcquisition
