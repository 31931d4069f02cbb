// A relay on this machine that treats datagrams as a bad line does: it stands between a client and its server, so that
// everything above it is the real thing.
#pragma once

#include "engine/random/random.h"
#include "engine/udp/udp.h"

#include <enet/enet.h>

#include <vector>

namespace engine {

class BadLine {
public:
    BadLine(const LineQuality& i_Quality, const ENetAddress& i_Server); // throws UdpError
    ~BadLine();
    BadLine(const BadLine&) = delete;
    const ENetAddress& address() const { return m_Address; } // connect here instead
    void Pump(uint32_t i_Now);

private:
    struct Datagram {
        uint32_t due;
        ENetAddress to;
        std::vector<uint8_t> bytes;
    };
    LineQuality m_Quality;
    ENetAddress m_Address{}, m_Server, m_Client{};
    ENetSocket m_Socket;
    std::vector<Datagram> m_OnTheWay;
    Random m_Random{1};
};

} // namespace engine
