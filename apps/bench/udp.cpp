// Reliable messages of 32 bytes over loopback, a hundred at a time: through our manager, and through ENet alone.
#include "engine/udp/udp.h"

#include <benchmark/benchmark.h>
#include <enet/enet.h>

using namespace engine;

namespace {

// Sends the same 32 bytes in batches between two ends in one process and counts what arrives, once
// through UdpManager and once through bare ENet. Connecting happens before the timed loop, and a
// single thread drives both ends, so each wait has to keep servicing them itself. Both report
// messages per second from the number sent.
constexpr int c_Batch = 100;

// One end of the connection, which counts its messages and accepts every request. The manager is
// given a reference to this object, so it must not be copied or moved.
struct Counter : UdpListener {
    UdpManager udp{*this};
    int64_t received = 0;
    bool OnConnectionRequest(const std::string&, const std::string&) override { return true; }
    void OnMessageReceived(UdpPeer&, NetDataReader&, uint8_t, DeliveryMethod) override { ++received; }
};

void Manager(benchmark::State& state) {
    Counter server, client;
    server.udp.Start({.bLocalOnly = true});
    client.udp.Start({.bLocalOnly = true});
    client.udp.Connect("127.0.0.1", server.udp.port(), "");
    // The handshake needs answers from both ends, so both are polled in turn; polling the client
    // alone would never finish.
    while (!client.udp.firstPeer()->IsConnected()) {
        client.udp.Poll();
        server.udp.Poll();
    }
    NetDataWriter message;
    message.PutBytes("0123456789abcdef0123456789abcdef", 32);
    int64_t sent = 0;
    for (auto _ : state) {
        for (int i = 0; i < c_Batch; ++i) client.udp.SendToAll(message, 0, DeliveryMethod::ReliableOrdered);
        // Up to ten batches may be outstanding. After the eleventh, 1,100 are sent, and the loop
        // waits until 100 have arrived. What is left at the end is collected after the loop, so
        // the count covers delivered messages only.
        sent += c_Batch;
        while (server.received < sent - 10 * c_Batch) server.udp.Poll(); // some are always on their way, as in a game
    }
    while (server.received < sent) server.udp.Poll();
    state.SetItemsProcessed(sent);
}
// Wall time is the measure here, since CPU time would leave out the time spent waiting for
// messages.
BENCHMARK(Manager)->Name("udp messages")->UseRealTime();

void Bare(benchmark::State& state) {
    // The port stays zero, so the system picks a free one for each host. The client then connects
    // to the address stored in the server's host, which holds the real port.
    ENetAddress address{};
    enet_address_set_host_ip(&address, "127.0.0.1");
    ENetHost* server = enet_host_create(&address, 4, 1, 0, 0);
    ENetHost* client = enet_host_create(&address, 4, 1, 0, 0);
    ENetPeer* peer = enet_host_connect(client, &server->address, 1, 0);
    int64_t received = 0, sent = 0;
    auto service = [&] {
        // Both hosts are serviced with a timeout of 0, so nothing blocks, and each is emptied of
        // events before the next. A received packet belongs to the receiver and has to be
        // destroyed here, or it would leak.
        for (ENetHost* host : {client, server})
            for (ENetEvent event; enet_host_service(host, &event, 0) > 0;)
                if (event.type == ENET_EVENT_TYPE_RECEIVE) {
                    ++received;
                    enet_packet_destroy(event.packet);
                }
    };
    while (peer->state != ENET_PEER_STATE_CONNECTED) service();
    // Each round waits for all of its hundred messages, so none are left on their way when the
    // next begins.
    for (auto _ : state) {
        for (int i = 0; i < c_Batch; ++i)
            enet_peer_send(peer, 0,
                           enet_packet_create("0123456789abcdef0123456789abcdef", 32, ENET_PACKET_FLAG_RELIABLE));
        sent += c_Batch;
        while (received < sent) service();
    }
    state.SetItemsProcessed(sent);
    enet_host_destroy(client);
    enet_host_destroy(server);
}
BENCHMARK(Bare)->Name("udp messages, ENet alone")->UseRealTime();

} // namespace
