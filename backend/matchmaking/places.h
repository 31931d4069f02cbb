// The machines that lead matches for a host, his own among them: where each stands, what runs there, and which of them suits
// the players of a match best. A place says again and again that it is there; one that falls silent is gone.
//
//   places.Hear({.name = "west", .address = "203.0.113.7", .beacon = 42637, .where = {48.8f, 9.2f}, .most = 40}, now);
//   for (const Place* place : places.BestFor(latencies)) ...
#pragma once

#include "engine/json/json.h"
#include "game/common/geo_map.h"

#include <map>
#include <string>
#include <vector>

namespace backend {
using namespace engine;

using Latencies = std::map<std::string, int>; // of a player: ms to each place that has answered him, by its name
struct Traveller {
    std::string address; // numeric, from where he asks
    Latencies latencies; // empty: he has measured nothing
};

struct Place {
    std::string name;
    std::vector<std::string> addresses; // numeric, for players; none: this host's machine, however they reach it
    int beacon = 0;                     // the port that answers players who want to know how far away it is
    game::GeoMapCoord where;
    int most = 0;                     // match servers at once; 0: nobody counts them
    std::vector<std::string> servers; // those that run now, by name

    static Place Read(const Json& i_Report);
    Json Write() const;
    // Short and long addresses (IPv4 and IPv6) are two networks, and some players have only one: his own, where the place has one.
    std::string AddressFor(const std::string& i_Asker) const;
    bool IsOpenTo(const Traveller& i_Player) const;
};

class Places {
public:
    static constexpr const char* c_Home = "host";
    static constexpr double c_Silence = 5; // s
    Places();

    void Hear(Place i_Place, double i_Now);
    void Step(double i_Now);                    // forgets those that are gone
    bool IsAnother(const Place& i_Place) const; // than the one that has its name
    const Place* Find(const std::string& i_Name) const;
    bool Runs(const std::string& i_Place, const std::string& i_Server) const;

    // The best first: where nobody is slow, if there is such a place. One player who lies cannot send several others to the other
    // end of the world. Where it makes no difference the place nearest to the host is best.
    // Places that one of them cannot reach are none, unless that leaves nothing.
    std::vector<const Place*> BestFor(const std::vector<Traveller>& i_Players) const;
    bool CanMeet(const std::vector<Traveller>& i_Players) const; // there is a place that all of them reach

    Json Document(const Json& i_Host) const;  // as games read them, to measure them
    int changes() const { return m_Changes; } // of that document

private:
    bool IsOpenToAll(const Place& i_Place, const std::vector<Traveller>& i_Players) const;
    struct Known : Place {
        double heard = 0;
    };
    std::vector<Known> m_Places; // the host's own first
    int m_Changes = 0;
};

} // namespace backend
