// Datagrams between long addresses (IPv6), of which a machine has several and changes some every day. The system would choose one
// for each datagram, and whoever waits for an answer from another would not know it: so both ends stay with that of the first.
#pragma once

#include <netinet/in.h>
#include <sys/types.h>

namespace engine {

struct LongWay {
    sockaddr_in6 there{};
    in6_addr here{}; // zeroes: the system chooses
};

int OpenLongSocket(int i_Port, bool i_bLocalOnly); // that never waits; -1: taken, or this system has no such addresses
ssize_t ReceiveLong(int i_Socket, void* o_Bytes, size_t i_Size, LongWay& o_Way); // below 0: nothing is there
void SendLong(int i_Socket, const void* i_Bytes, size_t i_Size, const LongWay& i_Way);

} // namespace engine
