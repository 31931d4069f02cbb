/*
 * Reports what the player does to the attribution service and, for films, to analytics as well.
 * Registration, login and purchase go through Report, which checks name and values and drops the
 * whole event with a log line if one of them breaks a limit. What passes is wrapped by
 * SendAttribution with the app's name and the player's id and handed to the Outbox. Films have a
 * method of their own there and skip the check.
 */
#include "game/publisher/acquisition.h"

#include "engine/services/services.h"
#include "engine/text/characters.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "game/publisher/outbox.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"

#include <algorithm>

namespace game {

namespace {
// One set of limits for each receiver of events, so that WhyNot can serve them all. Lengths are in
// UTF-16 units, and a limit itself is still allowed.
struct Limits {
    size_t shortestName, longestName;
    bool bPlainName;                             // letters, digits and underscores, the first one a letter
    size_t mostValues, longestKey, longestValue; // 0: any
};
} // namespace

// Spelled out because isalpha depends on the locale and is undefined for negative chars, which the
// bytes of UTF-8 text can be. An accented letter is therefore no letter here.
static bool IsLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
}
// "af_login" passes; "2nd_login" and "_login" fail on their first character, and an empty name
// fails too.
static bool IsPlain(const std::string& i_Name) {
    return !i_Name.empty() && IsLetter(i_Name[0]) &&
           std::ranges::all_of(i_Name, [](char c) { return IsLetter(c) || (c >= '0' && c <= '9') || c == '_'; });
}
// Gives the first reason found, or an empty text when the event may go. The name is judged before
// the values. The texts start in lower case and without a subject because Report puts "its" before
// them.
static std::string WhyNot(const Limits& i_Limits, const std::string& i_Name, const Json& i_Values) {
    const size_t length = Utf16Length(i_Name);
    if (length > i_Limits.longestName) return Format("name exceeds length limit: {0}", i_Limits.longestName);
    if (length < i_Limits.shortestName) return Format("name is below minimum length limit: {0}", i_Limits.shortestName);
    if (i_Limits.bPlainName && !IsPlain(i_Name)) return "name can only contain digits, characters and underscore.";
    if (i_Limits.mostValues && i_Values.size() > i_Limits.mostValues)
        return Format("parameters count exceeds limit: {0}", i_Limits.mostValues);
    for (const auto& [key, value] : i_Values.members()) {
        if (i_Limits.longestKey && Utf16Length(key) > i_Limits.longestKey)
            return Format("parameter name {0} exceeds length limit: {1}", key, i_Limits.longestKey);
        // The value is measured as text, so a number counts by its written form.
        if (Utf16Length(value.AsText()) > i_Limits.longestValue)
            return Format("parameter value {0} exceeds length limit: {1}", value.AsText(), i_Limits.longestValue);
    }
    return "";
}
// Names of 2 to 40 units in plain characters, as many values as one likes with keys of any length,
// and up to 1000 units in each value: 1000 pass, 1001 do not.
std::string UserAcquisition::WhyNoAttributionEvent(const std::string& i_Name, const Json& i_Values) {
    return WhyNot({2, 40, true, 0, 0, 1000}, i_Name, i_Values);
}
// Here the name may hold any characters and may even be empty, but there can be at most 25 values,
// with keys up to 40 units and values up to 100.
std::string UserAcquisition::WhyNoAppEvent(const std::string& i_Name, const Json& i_Values) {
    return WhyNot({0, 40, false, 25, 40, 100}, i_Name, i_Values);
}

static void SendAttribution(const char* i_Method, Json i_Event) {
    static constexpr const char* c_Service = "attribution";
    const PublisherEnvironment* service = Publisher::Get(c_Service);
    // Without an environment for this service the event ends here, with nothing queued and nothing
    // logged.
    if (!service) return;
    i_Event.Set("app", service->appName);
    i_Event.Set("player_id", Tamblor::UserId());
    Outbox::Send(c_Service, Json::Object({{"method", i_Method}, {"params", i_Event}}));
}
void UserAcquisition::Report(const std::string& i_Name, const Json& i_Values) {
    // An event named "x" is logged as dropped because "its name is below minimum length limit: 2".
    // Callers get no result, so the log is the one place where the loss shows.
    if (const std::string why = WhyNoAttributionEvent(i_Name, i_Values); !why.empty())
        return Log::Error("[User Acquisition] The event '{}' is dropped: its {}", i_Name, why);
    SendAttribution("trackEvent", Json::Object({{"event", i_Name}, {"values", i_Values}}));
}

void UserAcquisition::ReportRegistration(const std::string& i_Method) {
    Report("af_complete_registration", Json::Object({{"af_registration_method", i_Method}}));
}
void UserAcquisition::ReportLogin() {
    Report("af_login");
}
// The quantity and the price go out as texts, and the same text serves as price and revenue. As
// Report judges all the values together, a transactionId of more than 1000 units would lose the
// whole purchase.
void UserAcquisition::ReportPurchase(const BoughtItem& i_Item) {
    const std::string price = Json(i_Item.price).Write(); // a point in every language
    Report("af_purchase", Json::Object({{"af_content_id", i_Item.id},
                                        {"af_content_type", i_Item.type},
                                        {"af_quantity", std::to_string(i_Item.quantity)},
                                        {"af_price", price},
                                        {"af_revenue", price},
                                        {"af_currency", i_Item.currency},
                                        {"af_receipt_id", i_Item.transactionId}}));
}
// Goes to two receivers under different keys, so a new field has to be added to each by hand. The
// currency is fixed, which means that i_Film.revenue must already be in US dollars. Unlike the
// price of a purchase it is passed on as it is and not written out as text first.
void UserAcquisition::ReportFilm(const ShownFilm& i_Film) {
    SendAttribution("trackAdRevenue", Json::Object({{"monetization_network", i_Film.network},
                                                    {"currency", "USD"},
                                                    {"revenue", i_Film.revenue},
                                                    {"country", i_Film.country},
                                                    {"ad_unit", i_Film.adUnit},
                                                    {"ad_type", "RewardedVideo"},
                                                    {"placement", i_Film.placement}}));
    // Sent even when the attribution service has no environment, since SendAttribution then merely
    // returns. The format goes only here; country and placement go only to attribution.
    Services::Get<Analytics>().Event("ad_impression", Json::Object({{"ad_platform", "game"},
                                                                    {"ad_source", i_Film.network},
                                                                    {"ad_unit_name", i_Film.adUnit},
                                                                    {"ad_format", i_Film.format},
                                                                    {"currency", "USD"},
                                                                    {"value", i_Film.revenue}}));
}

} // namespace game
