/*
 * Decides whether the game may talk to a publisher's services, and where they are. The settings
 * asset names the services, while the preferences hold the player's answer and the hosts he was
 * told. Get joins the two and gives a service only if he said yes and it has an address.
 * UseSettings changes the asset, and with it the hosts, so an earlier yes may lapse.
 */
#include "game/publisher/publisher.h"

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/fields.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"
#include "engine/web/browser.h"
#include "game/common/game_definitions.h"
#include "game/startup/player_behaviors.h"

#include <algorithm>

namespace game {

void PublisherEnvironment::Visit(Fields& v) {
    v("id", id);
    v("appName", appName);
    v("url", url);
    v("auth", auth);
}
void PublisherSettings::Visit(Fields& v) {
    v("environments", environments);
}

static std::string s_Settings = "settings/publisher";

void Publisher::UseSettings(const std::string& i_File) {
    static int s_Used = 0;
    auto own = std::make_shared<Assets::Bundle>();
    if (!Files::Read(i_File, own->bytes)) throw FormatError(Format("{0} cannot be read", i_File));
    // Each call takes a new name, such as settings/own_publisher_1, and the file's bytes go into a
    // bundle under it.
    s_Settings = Format("settings/own_publisher_{0}", ++s_Used); // what was loaded once is not read again
    own->files[s_Settings + ".xml"] = own->bytes;
    Assets::Add(own);
    if (!Assets::Load<PublisherSettings>(s_Settings)) throw FormatError(Format("{0} names no services", i_File));
}
static const PublisherEnvironment* Find(std::string_view i_Service) { // an empty name: any with an address
    const auto settings = Assets::Load<PublisherSettings>(s_Settings);
    if (!settings) return nullptr;
    // Entries without an address are passed over, so settings with empty addresses give none for
    // every service.
    for (const PublisherEnvironment& one : settings->environments)
        if (!one.url.empty() && (i_Service.empty() || one.id == i_Service)) return &one;
    return nullptr;
}
bool Publisher::HasAddress() {
    return Find("") != nullptr;
}
std::string Publisher::Hosts() {
    std::vector<std::string> hosts;
    if (const auto settings = Assets::Load<PublisherSettings>(s_Settings))
        for (const PublisherEnvironment& one : settings->environments) {
            // An address without a readable host is shown whole rather than hidden from the
            // player.
            const std::string host = FindWebAddress(one.url).host, shown = host.empty() ? one.url : host;
            if (!shown.empty() && std::ranges::find(hosts, shown) == hosts.end()) hosts.push_back(shown);
        }
    return Join(hosts, ", ");
}
const PublisherEnvironment* Publisher::Get(std::string_view i_Service) {
    return GetConsent() == PublisherConsent::Given ? Find(i_Service) : nullptr;
}

PublisherConsent Publisher::GetConsent() {
    // A stored number out of range is pulled to the nearest answer: 7 becomes Refused, -1
    // NotAsked.
    const auto consent = PublisherConsent(std::clamp(Preferences::GetInt(OptionKey::consent), 0, 2));
    // Only a yes is tied to the hosts; a no holds for new ones as well. The texts are compared
    // whole, so the same hosts in another order also make the game ask again.
    const bool bOfOthers =
        consent == PublisherConsent::Given && Preferences::GetText(OptionKey::consentHosts) != Hosts();
    return bOfOthers ? PublisherConsent::NotAsked : consent;
}
void Publisher::SetConsent(bool i_bGiven) {
    Preferences::SetInt(OptionKey::consent, int(i_bGiven ? PublisherConsent::Given : PublisherConsent::Refused));
    Preferences::SetText(OptionKey::consentHosts, i_bGiven ? Hosts() : "");
    Preferences::Save();
}

// A host is no publisher, but what he hears of the player's machine is as much the player's own affair.
static bool HasAgreed() {
    return Publisher::GetConsent() == PublisherConsent::Given;
}
// The bool is there for its initializer, which hands HasAgreed to IbInitPlayer without anybody
// having to call a function here.
[[maybe_unused]] static const bool s_bAsked = (IbInitPlayer::s_MayDescribeMachine = &HasAgreed, true);

} // namespace game

template struct engine::Class<game::PublisherSettings>;
