#include "backend/matchmaking/places.h"

#include "engine/json/json_fields.h"
#include "engine/text/household.h"
#include "engine/text/log.h"
#include "framework/backend/document_values.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace backend {

using game::GeoMapCoord;
using game::GeoMapMathUtility::DistanceOnSphere;

Place Place::Read(const Json& i_Report) {
    Place place{.name = i_Report["name"].AsText(),
                .beacon = i_Report["beacon"].AsInt(),
                .where = {i_Report["lat"].AsFloat(), i_Report["lon"].AsFloat()},
                .most = i_Report["most"].AsInt()};
    for (const Json& server : i_Report["servers"].elements()) place.servers.push_back(server.AsText());
    for (const Json& address : i_Report["addresses"].elements()) place.addresses.push_back(address.AsText());
    if (const std::string& only = i_Report["address"].AsText(); place.addresses.empty() && !only.empty())
        place.addresses = {only}; // an older program knows one
    return place;
}
Json Place::Write() const {
    Json running = Json::Array();
    for (const std::string& server : servers) running.Append(server);
    Json all = Json::Array();
    for (const std::string& address : addresses) all.Append(address);
    return Json::Object({{"name", name},
                         {"address", addresses.empty() ? "" : addresses.front()},
                         {"addresses", all},
                         {"beacon", beacon},
                         {"lat", where.lat},
                         {"lon", where.lon},
                         {"most", most},
                         {"servers", running}});
}

std::string Place::AddressFor(const std::string& i_Asker) const {
    for (const std::string& address : addresses)
        if (IsLongAddress(address) == IsLongAddress(i_Asker)) return address;
    return addresses.empty() ? "" : addresses.front();
}
// Whoever was answered from there can get there, by whatever address he asks now: most have both sorts.
bool Place::IsOpenTo(const Traveller& i_Player) const {
    const std::string& asker = i_Player.address;
    // Of who plays on the host's own machine, or behind a proxy that does not say where, nobody knows which he has.
    const bool bLong = IsLongAddress(asker);
    const bool bSortKnown = bLong || (asker.find('.') != asker.npos && !asker.starts_with("127."));
    return addresses.empty() || !bSortKnown || IsLongAddress(AddressFor(asker)) == bLong ||
           i_Player.latencies.contains(name);
}

Places::Places() {
    Known home;
    home.name = c_Home;
    home.heard = std::numeric_limits<double>::infinity();
    m_Places.push_back(std::move(home));
}

void Places::Hear(Place i_Place, double i_Now) {
    auto known =
        std::find_if(m_Places.begin(), m_Places.end(), [&](const Known& place) { return place.name == i_Place.name; });
    if (known == m_Places.end()) {
        Log::Info("{} leads matches, too: up to {} at once", i_Place.name, i_Place.most);
        known = m_Places.insert(m_Places.end(), Known());
        ++m_Changes;
    }
    m_Changes += known->where.lat != i_Place.where.lat || known->where.lon != i_Place.where.lon ||
                 known->addresses != i_Place.addresses;
    static_cast<Place&>(*known) = std::move(i_Place);
    known->heard = std::max(known->heard, i_Now); // the own one is there for ever
}
bool Places::IsAnother(const Place& i_Place) const {
    const Place* known = Find(i_Place.name);
    return known && (known->addresses != i_Place.addresses || known->beacon != i_Place.beacon);
}
void Places::Step(double i_Now) {
    m_Changes += int(std::erase_if(m_Places, [&](const Known& place) {
        if (i_Now - place.heard <= c_Silence) return false;
        Log::Warning("{} is gone", place.name);
        return true;
    }));
}

const Place* Places::Find(const std::string& i_Name) const {
    const auto found =
        std::find_if(m_Places.begin(), m_Places.end(), [&](const Known& place) { return place.name == i_Name; });
    return found == m_Places.end() ? nullptr : &*found;
}
bool Places::Runs(const std::string& i_Place, const std::string& i_Server) const {
    const Place* place = Find(i_Place);
    return place &&
           (!place->most || std::find(place->servers.begin(), place->servers.end(), i_Server) != place->servers.end());
}

// A host who leaves all matches to others has no room for anybody.
bool Places::IsOpenToAll(const Place& i_Place, const std::vector<Traveller>& i_Players) const {
    return (i_Place.most > 0 || m_Places.size() == 1) &&
           std::ranges::all_of(i_Players, [&](const Traveller& player) { return i_Place.IsOpenTo(player); });
}
bool Places::CanMeet(const std::vector<Traveller>& i_Players) const {
    return std::ranges::any_of(m_Places, [&](const Known& place) { return IsOpenToAll(place, i_Players); });
}

std::vector<const Place*> Places::BestFor(const std::vector<Traveller>& i_Players) const {
    // Squares, so that a slow one weighs more than several fast ones; but nobody weighs more than this, whatever he says.
    constexpr int c_Slowest = 300;           // ms; also for who has no answer from there
    using Rank = std::pair<int64_t, double>; // the squares of all, m
    std::vector<std::pair<Rank, const Place*>> ranked;
    const GeoMapCoord home = m_Places.front().where;
    const bool bAnywhere = i_Players.empty() || !CanMeet(i_Players);
    for (const Known& place : m_Places) {
        if (!bAnywhere && !IsOpenToAll(place, i_Players)) continue;
        int64_t all = 0;
        for (const Traveller& player : i_Players) {
            if (player.latencies.empty()) continue;
            const auto latency = player.latencies.find(place.name);
            const int64_t own =
                latency == player.latencies.end() ? c_Slowest : std::clamp(latency->second, 0, c_Slowest);
            all += own * own;
        }
        ranked.push_back({{all, DistanceOnSphere(home.lat, home.lon, place.where.lat, place.where.lon)}, &place});
    }
    std::stable_sort(ranked.begin(), ranked.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<const Place*> places;
    for (const auto& [rank, place] : ranked) places.push_back(place);
    return places;
}

// The host's own entry stays as he wrote it, but for where he was started with --at. A place without an address is measured where
// the game reaches him.
Json Places::Document(const Json& i_Host) const {
    Json document = framework::ZoPlayFabUtils::ConvertObject(i_Host); // documents may be text
    Json locations = Json::Array();
    for (Json location : document["locations"].elements()) {
        const GeoMapCoord& home = m_Places.front().where; // as it was started
        const bool bTold = home.lat != 0 || home.lon != 0;
        if (location["id"].AsText() == c_Home && bTold) location.Set("coords", ToJson(home));
        locations.Append(location);
    }
    for (const Known& place : m_Places)
        if (place.name != c_Home)
            locations.Append(Json::Object({{"id", place.name},
                                           {"enabled", true},
                                           {"coords", ToJson(place.where)},
                                           {"pingEndpoint", Json::Object({{"domain", place.AddressFor("")},
                                                                          {"addresses", place.Write()["addresses"]},
                                                                          {"port", place.beacon}})}}));
    document.Set("locations", locations);
    return document;
}

} // namespace backend
