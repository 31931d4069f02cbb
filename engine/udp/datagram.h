// One plain datagram to any host, and how long its answer takes: what tells how far away a server is.
//
//   Answer<double> echo;
//   SendForEcho({"eu.example"}, 7770, "ping", 1000, echo);
//   co_await echo;                    // milliseconds, or -1: no such host, no answer in time
#pragma once

#include <functional>
#include <string>
#include <thread>
#include <vector>

namespace engine {

// All names and numbers are of one host, and the first answer counts: some ways to him may be closed. The names are looked up and
// the answer awaited on a thread of its own; i_Done is called on the main thread.
void SendForEcho(std::vector<std::string> i_Host, int i_Port, std::string i_Message, int i_TimeoutMilliseconds,
                 std::function<void(double)> i_Done);

// The numeric addresses of a host, by its name, short ones (IPv4) first; empty: there are none. It may take seconds: ask on
// another thread.
std::vector<std::string> FindAddresses(const std::string& i_Name);
std::string FindHost(const std::string& i_Name); // the first of them
bool IsPortFree(int i_Port);                     // for datagrams, on this machine

// Answers everything that arrives with the same behind a zero byte, while it lives. What begins with one is an answer itself
// and gets none: else two beacons, set on each other by one forged datagram, would never stop.
class EchoServer {
public:
    explicit EchoServer(int i_Port = 0, bool i_bLocalOnly = true); // throws UdpError
    ~EchoServer();
    int port() const { return m_Port; }

private:
    void Run() const;
    int m_Short = -1, m_Long = -1, m_End = -1,
        m_Port = 0; // sockets for the two sorts of addresses, and what wakes the thread
    std::thread m_Thread;
};

} // namespace engine
