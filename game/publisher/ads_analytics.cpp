/*
 * Turns the events of a film into reports: a design event for each step that has an action name,
 * and for RewardReceived also the revenue through ReportFilm. Ads::Take passes each event here
 * before it handles it.
 */
#include "game/publisher/ads_analytics.h"

#include "engine/services/device.h"
#include "game/common/analytics.h"
#include "game/publisher/acquisition.h"

namespace game {

static const char* ActionOf(AdEvent::Kind i_Kind) {
    switch (i_Kind) {
        case AdEvent::Kind::Displayed:
            return "Show";
        case AdEvent::Kind::DisplayFailed:
            return "ShowFailed";
        case AdEvent::Kind::Clicked:
            return "LeaveApp";
        case AdEvent::Kind::RewardReceived:
            return "Completed";
        case AdEvent::Kind::Hidden:
            return "Hide";
        // Loaded, LoadFailed and GivenUp get the empty name, by which Tell leaves them out.
        default:
            return "";
    }
}

void AdsAnalytics::Tell(const AdEvent& i_Event) {
    const std::string action = ActionOf(i_Event.kind);
    if (action.empty()) return;
    // A RewardReceived without a network goes out as ADS, Completed, UnknownNetwork, Rewarded;
    // ReportFilm below still gets the empty name.
    GA::NewDesignEventMain(
        {"ADS", action, i_Event.networkName.empty() ? "UnknownNetwork" : i_Event.networkName, "Rewarded"});
    if (i_Event.kind != AdEvent::Kind::RewardReceived) return; // only films seen to their end earn anything
    UserAcquisition::ReportFilm({.adUnit = i_Event.adUnit,
                                 .network = i_Event.networkName,
                                 .country = Device::region(),
                                 .format = "Rewarded",
                                 .revenue = i_Event.revenue});
}

} // namespace game
