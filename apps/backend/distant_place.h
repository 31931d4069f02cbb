// This machine as one of the places that lead matches for a host elsewhere: keeps match servers ready for him, answers players who
// measure how far away it is, and tells him every second what runs here.
#pragma once

#include "apps/backend/match_servers.h"
#include "backend/matchmaking/places.h"
#include "engine/udp/datagram.h"

#include <memory>

namespace engine {
class WebRequest;
}

class DistantPlace {
public:
    DistantPlace(MatchServers::Settings i_Servers, backend::Place i_Place); // throws UdpError
    bool Step(double i_Now);                                                // false: the host does not want it

private:
    void Report(double i_Now);
    bool OnAnswer(const engine::WebRequest& i_Request);

    MatchServers::Settings m_Settings;
    backend::Place m_Place;
    engine::EchoServer m_Beacon;
    MatchServers m_Servers;
    std::shared_ptr<engine::WebRequest> m_Question;
    double m_Asked = -1e9;
    bool m_bKnown = false; // the host has answered the last question
    bool m_bWarned = false, m_bAccepted = false;
};
