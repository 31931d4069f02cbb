/*
 * Moves the process into a network namespace of its own and makes it usable there. Such a
 * namespace begins with its loopback interface down, so Enter raises it before AddAddress puts the
 * first IPv6 address on it. Failures travel in errno, which Enter turns into the text that it
 * returns.
 */
#include "apps/siege/own_network.h"

#include <cerrno>
#include <cstring>
#include <fstream>

#include <arpa/inet.h>
#include <net/if.h>
#include <sched.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

// Whoever is not root is root there, and nowhere else.
static bool Leave() {
    // Read before unshare: in a new user namespace without a map, both would come back as the
    // overflow id.
    const auto user = getuid();
    const auto group = getgid();
    if (unshare(CLONE_NEWNET) == 0) return true;
    if (errno != EPERM || unshare(CLONE_NEWUSER | CLONE_NEWNET) != 0) return false;
    // The kernel takes a gid_map from an unprivileged process only once setgroups is denied. Each
    // temporary stream closes at the end of its statement, so the writes arrive in this order.
    std::ofstream("/proc/self/setgroups") << "deny";
    std::ofstream("/proc/self/uid_map") << "0 " << user << " 1";
    std::ofstream("/proc/self/gid_map") << "0 " << group << " 1";
    return true;
}

std::string OwnNetwork::Enter() {
    if (!Leave()) return std::string("this system allows none: ") + std::strerror(errno);
    const int number = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    ifreq loopback{};
    std::strcpy(loopback.ifr_name, "lo");
    loopback.ifr_flags = IFF_UP | IFF_RUNNING;
    const bool bUp = number >= 0 && ioctl(number, SIOCSIFFLAGS, &loopback) == 0;
    // Taken before close, which may overwrite errno.
    const std::string why = bUp ? "" : std::strerror(errno);
    if (number >= 0) close(number);
    if (!bUp) return why;
    return AddAddress(c_Guest) ? "" : std::string("it has no IPv6: ") + std::strerror(errno);
}

bool OwnNetwork::AddAddress(const std::string& i_Long) {
    struct { // as the system wants it; its own header does not get on with the others
        in6_addr address;
        uint32_t prefix;
        int interface;
    } request{.address = {}, .prefix = 128, .interface = int(if_nametoindex("lo"))};
    inet_pton(AF_INET6, i_Long.c_str(), &request.address);
    const int number = socket(AF_INET6, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    if (number < 0) return false;
    bool bAdded = ioctl(number, SIOCSIFADDR, &request) == 0;
    if (bAdded) { // the system takes a moment until it may be used
        sockaddr_in6 address{};
        address.sin6_family = AF_INET6;
        address.sin6_addr = request.address;
        // Port 0 lets the system pick a free one, so this tests the address alone.
        auto isThere = [&] { return bind(number, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0; };
        int patience = 1000; // ms
        while (!(bAdded = isThere()) && patience-- > 0) usleep(1000);
    }
    // Enter reads errno after this returns, so close must not change it.
    const int why = errno;
    close(number);
    errno = why;
    return bAdded;
}
