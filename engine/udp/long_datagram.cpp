/*
 * Opens, reads and writes IPv6 datagram sockets, and keeps track of which address of this machine
 * a datagram was sent to. ReceiveLong stores sender and local address in a LongWay; given back to
 * SendLong, it makes the answer leave from the address the other side wrote to. On a machine with
 * several addresses the system might choose another one, and the asker would not recognise the
 * answer.
 */
#include "engine/udp/long_datagram.h"

#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

namespace engine {

int OpenLongSocket(int i_Port, bool i_bLocalOnly) {
    const int number = socket(AF_INET6, SOCK_DGRAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    if (number < 0) return -1;
    const int yes = 1;
    sockaddr_in6 address{};
    address.sin6_family = AF_INET6;
    address.sin6_port = htons(uint16_t(i_Port));
    address.sin6_addr = i_bLocalOnly ? in6addr_loopback : in6addr_any;
    // V6ONLY must come before bind: it leaves the same port free for an IPv4 socket. RECVPKTINFO
    // makes the system attach the local address that ReceiveLong looks for.
    if (setsockopt(number, IPPROTO_IPV6, IPV6_V6ONLY, &yes, sizeof yes) == 0 &&
        setsockopt(number, IPPROTO_IPV6, IPV6_RECVPKTINFO, &yes, sizeof yes) == 0 &&
        bind(number, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0)
        return number;
    // close may change errno, and IsPortFree reads it to tell a taken port from a missing IPv6.
    const int why = errno;
    close(number);
    errno = why;
    return -1;
}

ssize_t ReceiveLong(int i_Socket, void* o_Bytes, size_t i_Size, LongWay& o_Way) {
    iovec bytes{o_Bytes, i_Size};
    // CMSG_SPACE counts header and padding as well as the data; the alignment is needed because
    // the bytes are read as a cmsghdr.
    alignas(cmsghdr) char control[CMSG_SPACE(sizeof(in6_pktinfo))];
    msghdr message{};
    message.msg_name = &o_Way.there;
    message.msg_namelen = sizeof o_Way.there;
    message.msg_iov = &bytes;
    message.msg_iovlen = 1;
    message.msg_control = control;
    message.msg_controllen = sizeof control;
    const ssize_t length = recvmsg(i_Socket, &message, 0);
    if (length < 0) return length;
    // Without such a part `here` keeps what it held before.
    for (cmsghdr* part = CMSG_FIRSTHDR(&message); part; part = CMSG_NXTHDR(&message, part)) {
        if (part->cmsg_level != IPPROTO_IPV6 || part->cmsg_type != IPV6_PKTINFO) continue;
        in6_pktinfo info;
        std::memcpy(&info, CMSG_DATA(part), sizeof info);
        o_Way.here = info.ipi6_addr;
    }
    return length;
}

void SendLong(int i_Socket, const void* i_Bytes, size_t i_Size, const LongWay& i_Way) {
    // A copy, since msg_name takes a pointer that is not const.
    LongWay way = i_Way;
    iovec bytes{const_cast<void*>(i_Bytes), i_Size};
    alignas(cmsghdr) char control[CMSG_SPACE(sizeof(in6_pktinfo))]{};
    msghdr message{};
    message.msg_name = &way.there;
    message.msg_namelen = sizeof way.there;
    message.msg_iov = &bytes;
    message.msg_iovlen = 1;
    // With no local address known, no control data is sent and the system chooses the source.
    if (!IN6_IS_ADDR_UNSPECIFIED(&way.here)) {
        message.msg_control = control;
        message.msg_controllen = sizeof control;
        cmsghdr* part = CMSG_FIRSTHDR(&message);
        part->cmsg_level = IPPROTO_IPV6;
        part->cmsg_type = IPV6_PKTINFO;
        part->cmsg_len = CMSG_LEN(sizeof(in6_pktinfo));
        // Interface 0 fixes the source address but leaves the choice of the interface to the
        // system.
        const in6_pktinfo info{.ipi6_addr = way.here, .ipi6_ifindex = 0};
        std::memcpy(CMSG_DATA(part), &info, sizeof info);
    }
    // The result is not looked at: a datagram that cannot leave is lost, as it could be on the
    // way.
    sendmsg(i_Socket, &message, MSG_NOSIGNAL);
}

} // namespace engine
