// All who besiege a host share this, and so do those who take more than their share of it.
#pragma once

#include "apps/siege/program.h"

#include <netinet/in.h>

#include <memory>
#include <string>
#include <string_view>

constexpr int c_Honest = 10;        // the last number of the address of one who only wants to play
constexpr double c_LongestWait = 1; // seconds for an answer, which he may have to wait

struct HostSiege {
    int port;
    std::string secret; // of his match servers
    std::unique_ptr<Program> host;
};
struct Outcome {
    bool bHeld;
    std::string details;
};

// A socket at an address of this machine: a connection, or datagrams.
class Socket {
public:
    Socket(int i_Type, int i_From);
    ~Socket();
    Socket(const Socket&) = delete;
    void Connect(int i_Port) const;
    void Say(std::string_view i_Text) const;
    std::string Hear(int i_Milliseconds) const;
    bool IsClosed() const; // by the other end

private:
    int m_Number;
};

Outcome ReadAllPilots(HostSiege& s);
Outcome HoldAllLines(HostSiege& s);
Outcome HideBehindAProxy(HostSiege& s);
Outcome GuessFromEverywhere(HostSiege& s);
Outcome LeadWithAnOldWord(HostSiege& s, const std::string& i_OldTicket);
std::string LeadMatches(HostSiege& s); // with today's word: the ticket of that session

// Somebody begins a match at home as soon as the siege begins, and reports a victory when it has lasted long enough.
class AloneAtHome {
public:
    explicit AloneAtHome(HostSiege& s);
    ~AloneAtHome();
    Outcome Report();

private:
    std::unique_ptr<class Stranger> m_Liar;
    double m_Began;
};
