/*
 * Measures how long a host takes to answer a datagram, looks up addresses, tests ports, and runs
 * the server that answers. A question goes out on one connected socket per address found, and the
 * first answer on one of them ends the wait; the outcome is posted to the main loop. The server
 * has a thread that sleeps in poll on its sockets and on an event, and the destructor uses that
 * event to end it.
 */
#include "engine/udp/datagram.h"

#include "engine/objects/loop.h"
#include "engine/udp/long_datagram.h"
#include "engine/udp/udp.h"

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <iterator>
#include <utility>

#include <arpa/inet.h>
#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {

namespace {
using Addresses = std::unique_ptr<addrinfo, void (*)(addrinfo*)>;
// Finds both sorts of addresses, as one linked list. A failed lookup gives null, which callers
// walk as an empty list; the deleter is not run for null.
Addresses LookUp(const std::string& i_Host, const char* i_Port) {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_family = AF_UNSPEC;
    wanted.ai_socktype = SOCK_DGRAM;
    if (getaddrinfo(i_Host.c_str(), i_Port, &wanted, &found) != 0) found = nullptr;
    return {found, freeaddrinfo};
}

struct Socket {
    int number;
    explicit Socket(int i_Family) : number(socket(i_Family, SOCK_DGRAM | SOCK_CLOEXEC, 0)) {}
    // Leaves -1 behind, so the descriptor is closed once, by its last owner, also when the vector
    // grows and moves its elements.
    Socket(Socket&& io_Other) noexcept : number(std::exchange(io_Other.number, -1)) {}
    ~Socket() {
        if (number >= 0) close(number);
    }
};

// Connected: answers of strangers do not count.
std::vector<Socket> Ask(const std::vector<std::string>& i_Host, int i_Port, const std::string& i_Message) {
    std::vector<Socket> asked;
    for (const std::string& name : i_Host) {
        const Addresses found = LookUp(name, std::to_string(i_Port).c_str());
        for (const addrinfo* one = found.get(); one; one = one->ai_next) {
            Socket socket(one->ai_family);
            // An address without a route fails here and is passed over; its socket closes at the
            // end of the round.
            if (socket.number >= 0 && connect(socket.number, one->ai_addr, one->ai_addrlen) == 0 &&
                send(socket.number, i_Message.data(), i_Message.size(), 0) >= 0)
                asked.push_back(std::move(socket));
        }
    }
    return asked;
}
double AwaitEcho(const std::vector<std::string>& i_Host, int i_Port, const std::string& i_Message, int i_Timeout) {
    using namespace std::chrono;
    const std::vector<Socket> asked = Ask(i_Host, i_Port, i_Message);
    // The clock starts after the lookup and the sending, so a slow name server counts neither as
    // distance nor against the timeout.
    const auto start = steady_clock::now();
    auto passed = [&] { return duration<double, std::milli>(steady_clock::now() - start).count(); };
    std::vector<pollfd> ready;
    for (const Socket& socket : asked) ready.push_back({socket.number, POLLIN, 0});
    while (!ready.empty() && passed() < i_Timeout &&
           poll(ready.data(), ready.size(), std::max(int(i_Timeout - passed()), 1)) > 0) {
        char answer[2048];
        for (const pollfd& one : ready)
            if ((one.revents & POLLIN) && recv(one.fd, answer, sizeof answer, 0) >= 0) return passed();
        // A refused datagram comes back as an error on its connected socket. Left in the list, it
        // could wake poll over and over; the others are still waited for. When none are left the
        // loop ends and the result is -1.
        std::erase_if(ready, [](const pollfd& one) { return one.revents != 0; }); // nobody listens there
    }
    return -1;
}
} // namespace

void SendForEcho(std::vector<std::string> i_Host, int i_Port, std::string i_Message, int i_TimeoutMilliseconds,
                 std::function<void(double)> i_Done) {
    // Everything is captured by value, because the detached thread outlives this call and its
    // arguments.
    std::thread([=, done = std::move(i_Done)] {
        double milliseconds = AwaitEcho(i_Host, i_Port, i_Message, i_TimeoutMilliseconds);
        Loop::Post([done, milliseconds] { done(milliseconds); });
    }).detach();
}

std::vector<std::string> FindAddresses(const std::string& i_Name) {
    std::vector<std::string> addresses;
    const Addresses found = LookUp(i_Name, nullptr);
    // One pass for each family puts IPv4 first, whatever order the resolver chose; within a family
    // its order stays.
    for (const int family : {AF_INET, AF_INET6})
        for (const addrinfo* one = found.get(); one; one = one->ai_next) {
            char text[NI_MAXHOST] = "";
            if (one->ai_family != family ||
                getnameinfo(one->ai_addr, one->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST) != 0)
                continue;
            if (std::ranges::find(addresses, text) == addresses.end()) addresses.push_back(text);
        }
    return addresses;
}
std::string FindHost(const std::string& i_Name) {
    const std::vector<std::string> addresses = FindAddresses(i_Name);
    return addresses.empty() ? "" : addresses.front();
}

static int OpenShortSocket(int i_Port, bool i_bLocalOnly) {
    Socket socket(AF_INET);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(i_Port));
    address.sin_addr.s_addr = htonl(i_bLocalOnly ? INADDR_LOOPBACK : INADDR_ANY);
    if (socket.number < 0 || bind(socket.number, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0) return -1;
    // Hands the descriptor to the caller; the destructor of `socket` then finds -1 and closes
    // nothing.
    return std::exchange(socket.number, -1);
}
bool IsPortFree(int i_Port) {
    const int longOne = OpenLongSocket(i_Port, false);
    // errno must be read before the next system call overwrites it. Any other failure, such as a
    // system without IPv6, does not make the port count as taken.
    const bool bTaken = longOne < 0 && errno == EADDRINUSE; // not every system has long addresses
    const int shortOne = OpenShortSocket(i_Port, false);
    for (const int number : {shortOne, longOne})
        if (number >= 0) close(number);
    return shortOne >= 0 && !bTaken;
}

// With port 0 the system picks one. It is read back from the short socket, so that the long one
// can be opened at the same number; where that fails m_Long stays -1 and IPv4 works alone. The
// thread starts last, when all descriptors it reads are set.
EchoServer::EchoServer(int i_Port, bool i_bLocalOnly) : m_Short(OpenShortSocket(i_Port, i_bLocalOnly)) {
    if (m_Short < 0) throw UdpError("port " + std::to_string(i_Port) + " cannot be opened: " + std::strerror(errno));
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(m_Short, reinterpret_cast<sockaddr*>(&address), &size);
    m_Port = ntohs(address.sin_port);
    m_Long = OpenLongSocket(m_Port, i_bLocalOnly);
    m_End = eventfd(0, EFD_CLOEXEC);
    m_Thread = std::thread([this] { Run(); });
}
void EchoServer::Run() const {
    // The first byte stays zero and questions are received behind it, so the answer is the same
    // buffer sent from its start: the 4 bytes of "ping" go back as 5.
    char answer[2048] = "\0";
    constexpr size_t c_Longest = sizeof answer - 1;
    // answer[1] is the first byte received. Empty datagrams and those that begin with zero get no
    // answer.
    auto isQuestion = [&](ssize_t i_Length) { return i_Length > 0 && answer[1] != 0; };
    // poll skips negative descriptors, so a missing long socket needs no case of its own here.
    pollfd ready[] = {{m_Short, POLLIN, 0}, {m_Long, POLLIN, 0}, {m_End, POLLIN, 0}};
    while (poll(ready, std::size(ready), -1) >= 0 || errno == EINTR) {
        if (ready[2].revents) return;
        sockaddr_in from{};
        socklen_t size = sizeof from;
        // Does not block, since it may have been the other socket that woke poll. One datagram is
        // taken from each socket per round; what remains makes poll return at once.
        const ssize_t length =
            recvfrom(m_Short, answer + 1, c_Longest, MSG_DONTWAIT, reinterpret_cast<sockaddr*>(&from), &size);
        if (isQuestion(length))
            sendto(m_Short, answer, size_t(length) + 1, 0, reinterpret_cast<sockaddr*>(&from), size);
        LongWay way;
        const ssize_t other = m_Long < 0 ? -1 : ReceiveLong(m_Long, answer + 1, c_Longest, way);
        if (isQuestion(other)) SendLong(m_Long, answer, size_t(other) + 1, way);
    }
}
EchoServer::~EchoServer() {
    // Nobody reads the event, so it stays readable and the thread sees it even if it is busy now.
    // Joining comes before closing, or the thread could poll numbers that already belong to
    // something else.
    eventfd_write(m_End, 1);
    m_Thread.join();
    for (const int number : {m_Short, m_Long, m_End})
        if (number >= 0) close(number);
}

} // namespace engine
