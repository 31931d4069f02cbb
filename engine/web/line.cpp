/*
 * Finds out how this machine is connected and how long a host takes to answer. ReachabilityFrom
 * reads the text of the routing tables and looks for default routes, while AskForEcho times a TCP
 * connection on a thread of its own and posts the result to the loop. UseRealLine puts both behind
 * the hooks of Web.
 */
#include "engine/web/line.h"

#include "engine/objects/loop.h"

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <fstream>
#include <sstream>
#include <thread>

#include <netdb.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {

using Reachability = Web::Reachability;

// Everything that is not known as a modem counts as Wifi, cables included: wwan0 is Cellular, eth0
// is Wifi.
static Reachability KindOf(const std::string& i_Device) {
    return i_Device.starts_with("ww") || i_Device.starts_with("ppp") ? Reachability::Cellular : Reachability::Wifi;
}
static std::vector<std::string> WordsOf(const std::string& i_Line) {
    std::istringstream in(i_Line);
    return {std::istream_iterator<std::string>(in), {}};
}
Reachability ReachabilityFrom(std::string_view i_Routes, std::string_view i_Ipv6Routes) {
    constexpr uint64_t c_Refuses = 0x200; // such a route says that there is none
    Reachability found = Reachability::None;
    auto add = [&found](const std::string& i_Device, const std::string& i_Flags) {
        // Once Wifi is found it stays, whatever the order of the lines; Cellular can still be
        // replaced.
        if (i_Device == "lo" || (std::stoull(i_Flags, nullptr, 16) & c_Refuses) || found == Reachability::Wifi) return;
        found = KindOf(i_Device);
    };
    std::string line;
    // Destination and mask of zero make a default route. The head line fails this test, so its
    // words are not parsed as numbers.
    for (std::istringstream in{std::string(i_Routes)};
         std::getline(in, line);) // device, destination, gateway, flags, ...
        if (const auto words = WordsOf(line); words.size() >= 8 && words[1] == "00000000" && words[7] == "00000000")
            add(words[0], words[3]);
    for (std::istringstream in{std::string(i_Ipv6Routes)};
         std::getline(in, line);) // destination, its length, ..., device
        if (const auto words = WordsOf(line);
            words.size() >= 10 && words[0] == std::string(32, '0') && words[1] == "00")
            add(words[9], words[8]);
    return found;
}
static std::string ReadSystemFile(const char* i_Path) { // it has no length that could be asked for
    std::ifstream in(i_Path);
    return {std::istreambuf_iterator<char>(in), {}};
}

static int AwaitAnswer(const std::string& i_Address, int i_Port) {
    constexpr int c_Patience = 5000; // ms
    addrinfo wanted{}, *found = nullptr;
    // No name lookup: anything but a numeric address fails at once with -1.
    wanted.ai_flags = AI_NUMERICHOST;
    wanted.ai_socktype = SOCK_STREAM;
    if (getaddrinfo(i_Address.c_str(), std::to_string(i_Port).c_str(), &wanted, &found) != 0) return -1;
    const std::unique_ptr<addrinfo, void (*)(addrinfo*)> address(found, freeaddrinfo);
    // Without blocking, connect returns EINPROGRESS and poll can limit the wait.
    const int number = socket(address->ai_family, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    if (number < 0) return -1;
    const auto start = std::chrono::steady_clock::now();
    int error = connect(number, address->ai_addr, address->ai_addrlen) == 0 ? 0 : errno;
    if (error == EINPROGRESS) {
        pollfd ready{number, POLLOUT, 0};
        socklen_t size = sizeof error;
        // Being writable does not mean being connected; SO_ERROR tells how the attempt ended, with
        // 0 for success.
        if (poll(&ready, 1, c_Patience) != 1 || getsockopt(number, SOL_SOCKET, SO_ERROR, &error, &size) != 0)
            error = ETIMEDOUT;
    }
    close(number);
    if (error != 0 && error != ECONNREFUSED) return -1;
    const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
    // At least 1, so an answer after 0.4 ms does not read as 0.
    return std::max(1, int(passed.count()));
}
std::shared_ptr<Web::Echo> AskForEcho(const std::string& i_NumericAddress, int i_Port) {
    auto echo = std::make_shared<Web::Echo>();
    std::thread([echo, i_NumericAddress, i_Port] {
        const int milliseconds = AwaitAnswer(i_NumericAddress, i_Port);
        // The echo is filled in by the loop and not by this thread, so code that reads it between
        // frames needs no lock.
        Loop::Post([echo, milliseconds] { *echo = {true, milliseconds}; });
    }).detach();
    return echo;
}

void UseRealLine() {
    Web::reachability = [] {
        return ReachabilityFrom(ReadSystemFile("/proc/net/route"), ReadSystemFile("/proc/net/ipv6_route"));
    };
    Web::echo = [](const std::string& i_Address) { return AskForEcho(i_Address); };
}

} // namespace engine
