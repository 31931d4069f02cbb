// Publisher says what a publisher may hear of a player, and where his services are: content/settings/publisher.xml,
// with all addresses empty. Then there is nothing to ask, and nothing is kept or sent.
//
//   if (const auto* tracking = Publisher::Get("tracking")) Web::Post(tracking->url, ...);     // none: stay silent
//
// With an address the first start asks the player. Before he has said yes, Get answers none, too.
#pragma once

#include "engine/objects/asset.h"
#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game {

struct PublisherEnvironment {
    std::string id, appName, url;
    std::string auth; // placed after "Basic "
    void Visit(Fields& v);
};
struct PublisherSettings : SettingsAsset {
    std::vector<PublisherEnvironment> environments;
    void Visit(Fields& v) override;
};

enum class PublisherConsent : int32_t { NotAsked, Given, Refused };

namespace Publisher {
void UseSettings(const std::string& i_File); // an XML file anywhere, in place of the one that ships; throws FormatError
bool HasAddress();                           // of any service
std::string Hosts();                         // of all services, each once: to tell the player who wants to know
const PublisherEnvironment* Get(std::string_view i_Service);

PublisherConsent GetConsent(); // a yes holds for the hosts that he was told
void SetConsent(bool i_bGiven);
inline bool MustAsk() {
    return HasAddress() && GetConsent() == PublisherConsent::NotAsked;
}
} // namespace Publisher

} // namespace game
