#include "engine/udp/datagram.h"

#include "engine/objects/loop.h"
#include "engine/udp/udp.h"

#include <chrono>
#include <cstring>
#include <thread>

#include <arpa/inet.h>
#include <netdb.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {

namespace {
using Addresses = std::unique_ptr<addrinfo, void (*)(addrinfo*)>;
Addresses LookUp(const std::string& i_Host, const char* i_Port, int i_Family = AF_INET) {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_family = i_Family;
    wanted.ai_socktype = SOCK_DGRAM;
    if (getaddrinfo(i_Host.c_str(), i_Port, &wanted, &found) != 0) found = nullptr;
    return {found, freeaddrinfo};
}

struct Socket {
    int number = socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    ~Socket() {
        if (number >= 0) close(number);
    }
};

double AwaitEcho(const std::string& i_Host, int i_Port, const std::string& i_Message, int i_TimeoutMilliseconds) {
    Addresses found = LookUp(i_Host, std::to_string(i_Port).c_str());
    if (!found) return -1;
    Socket socket;
    // Connected: answers of strangers do not count.
    if (socket.number < 0 || connect(socket.number, found->ai_addr, found->ai_addrlen) != 0) return -1;
    auto start = std::chrono::steady_clock::now();
    if (send(socket.number, i_Message.data(), i_Message.size(), 0) < 0) return -1;
    pollfd ready{socket.number, POLLIN, 0};
    char answer[2048];
    if (poll(&ready, 1, i_TimeoutMilliseconds) != 1 || recv(socket.number, answer, sizeof answer, 0) < 0) return -1;
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}
} // namespace

void SendForEcho(std::string i_Host, int i_Port, std::string i_Message, int i_TimeoutMilliseconds,
                 std::function<void(double)> i_Done) {
    std::thread([=, done = std::move(i_Done)] {
        double milliseconds = AwaitEcho(i_Host, i_Port, i_Message, i_TimeoutMilliseconds);
        Loop::Post([done, milliseconds] { done(milliseconds); });
    }).detach();
}

std::string FindHost(const std::string& i_Name) {
    Addresses found = LookUp(i_Name, nullptr);
    if (!found) found = LookUp(i_Name, nullptr, AF_INET6);
    char text[NI_MAXHOST] = "";
    if (found) getnameinfo(found->ai_addr, found->ai_addrlen, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    return text;
}

bool IsPortFree(int i_Port) {
    Socket socket;
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(i_Port));
    return socket.number >= 0 && bind(socket.number, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0;
}

struct EchoServer::Thread {
    std::thread thread;
};

EchoServer::EchoServer(int i_Port, bool i_bLocalOnly) : m_Socket(socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(i_Port));
    address.sin_addr.s_addr = htonl(i_bLocalOnly ? INADDR_LOOPBACK : INADDR_ANY);
    socklen_t size = sizeof address;
    if (m_Socket < 0 || bind(m_Socket, reinterpret_cast<sockaddr*>(&address), size) != 0 ||
        getsockname(m_Socket, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
        std::string why = std::strerror(errno);
        if (m_Socket >= 0) close(m_Socket);
        throw UdpError("port " + std::to_string(i_Port) + " cannot be opened: " + why);
    }
    m_Port = ntohs(address.sin_port);
    m_Thread = std::make_unique<Thread>();
    m_Thread->thread = std::thread([socket = m_Socket] {
        char answer[2048] = "\0";
        sockaddr_in from{};
        for (socklen_t length = sizeof from;; length = sizeof from) {
            ssize_t count =
                recvfrom(socket, answer + 1, sizeof answer - 1, 0, reinterpret_cast<sockaddr*>(&from), &length);
            if (count < 0 || length == 0) return; // shut down
            if (count == 0 || answer[1] == 0) continue;
            sendto(socket, answer, size_t(count) + 1, 0, reinterpret_cast<sockaddr*>(&from), length);
        }
    });
}
EchoServer::~EchoServer() {
    shutdown(m_Socket, SHUT_RDWR); // wakes the thread
    m_Thread->thread.join();
    close(m_Socket);
}

} // namespace engine
