/*
 * Relays datagrams between one client and one server through a single local socket, and loses,
 * doubles and delays them on the way. Pump does all the work and must be called again and again:
 * it takes in what has arrived, gives every surviving copy a due time, and sends what is due. The
 * random numbers start from a fixed seed.
 */
#include "engine/udp/bad_line.h"

#include "engine/text/errors.h"
#include "engine/text/text.h"

#include <algorithm>

namespace engine {

LineQuality LineQuality::FromText(std::string_view i_Text) {
    LineQuality quality;
    std::vector<std::string> words = Split(i_Text, ' ', true);
    // Words come in pairs of name and number, in whatever order: "loss 0.05 delay 80" sets two
    // values and leaves the others at their defaults. A name without a number throws.
    for (size_t i = 0; i < words.size(); i += 2) {
        float* value = words[i] == "loss"      ? &quality.loss
                       : words[i] == "doubled" ? &quality.doubled
                       : words[i] == "delay"   ? &quality.delay
                       : words[i] == "jitter"  ? &quality.jitter
                                               : nullptr;
        double number = 0;
        if (!value || i + 1 == words.size() || !ReadNumber(words[i + 1], number) || number < 0)
            throw FormatError("a line's quality reads like \"loss 0.05 doubled 0.01 delay 80 jitter 30\"");
        *value = float(number);
    }
    return quality;
}

BadLine::BadLine(const LineQuality& i_Quality, const ENetAddress& i_Server)
    : m_Quality(i_Quality), m_Server(i_Server), m_Socket(enet_socket_create(ENET_SOCKET_TYPE_DATAGRAM)) {
    // The port is still 0 here, so bind picks a free one, and enet_socket_get_address then writes
    // it into m_Address for the client to connect to.
    enet_address_set_host_ip(&m_Address, "127.0.0.1");
    if (m_Socket == ENET_SOCKET_NULL || enet_socket_bind(m_Socket, &m_Address) < 0 ||
        enet_socket_get_address(m_Socket, &m_Address) < 0 ||
        enet_socket_set_option(m_Socket, ENET_SOCKOPT_NONBLOCK, 1) < 0) {
        if (m_Socket != ENET_SOCKET_NULL) enet_socket_destroy(m_Socket);
        throw UdpError("no socket for the bad line");
    }
    enet_socket_set_option(m_Socket, ENET_SOCKOPT_RCVBUF, 1 << 20);
}
BadLine::~BadLine() {
    enet_socket_destroy(m_Socket);
}

void BadLine::Pump(uint32_t i_Now) {
    uint8_t bytes[ENET_PROTOCOL_MAXIMUM_MTU];
    ENetBuffer buffer{bytes, sizeof bytes};
    ENetAddress from{};
    for (int size; (size = enet_socket_receive(m_Socket, &from, &buffer, 1)) > 0;) {
        bool bFromServer = from.host == m_Server.host && from.port == m_Server.port;
        // Whoever is not the server counts as the client; the latest one gets the server's
        // answers.
        if (!bFromServer) m_Client = from;
        if (m_Random.Value() < m_Quality.loss) continue;
        // Both copies draw their own jitter, so they can arrive apart, and a later datagram can
        // overtake an earlier one.
        for (int copies = m_Random.Value() < m_Quality.doubled ? 2 : 1; copies > 0; --copies)
            m_OnTheWay.push_back({i_Now + uint32_t(m_Quality.delay + m_Random.Range(0.f, m_Quality.jitter)),
                                  bFromServer ? m_Client : m_Server,
                                  {bytes, bytes + size}});
    }
    // The signed difference survives the wrap of the 32-bit clock: due 5 at time 4294967290 gives
    // 11, so it still waits.
    auto onTime = std::stable_partition(m_OnTheWay.begin(), m_OnTheWay.end(),
                                        [&](const Datagram& d) { return int32_t(d.due - i_Now) > 0; });
    // Stable, so datagrams due in the same millisecond leave in the order they came.
    std::stable_sort(onTime, m_OnTheWay.end(),
                     [](const Datagram& a, const Datagram& b) { return int32_t(a.due - b.due) < 0; });
    for (auto it = onTime; it != m_OnTheWay.end(); ++it) {
        ENetBuffer out{it->bytes.data(), it->bytes.size()};
        enet_socket_send(m_Socket, &it->to, &out, 1);
    }
    m_OnTheWay.erase(onTime, m_OnTheWay.end());
}

} // namespace engine
