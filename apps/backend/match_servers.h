// Keeps match servers ready on this machine: one always waits for players, and each that has taken a match is replaced at once.
// Those that lead a match go on when this program ends; those that wait end with it.
//
//   servers.Step(now);
//   servers.HaveMatch(Tell(servers.names()));                   // the host knows which of them were given one
#pragma once

#include <map>
#include <string>
#include <vector>

#include <sys/types.h>

class MatchServers {
public:
    // The ports that hosts are told to open, one for each server.
    static constexpr int c_FirstPort = 42640, c_Ports = 41;
    struct Settings {
        std::string host;            // whose matches they lead: his address
        std::string secret;          // by which they show that they are his
        std::string place;           // as he calls this machine
        int firstPort = c_FirstPort; // UDP, the others follow
        int most = 8;                // at once: each match wants a part of a core
        std::string program;         // empty: the one beside this program
    };
    explicit MatchServers(Settings i_Settings);
    ~MatchServers();
    static int Fitting(); // how many matches this machine carries
    void Step(double i_Now);
    std::vector<std::string> names() const; // of those that run
    void HaveMatch(const std::vector<std::string>& i_Names);

private:
    struct Server {
        std::string name;
        int index = 0;
        pid_t process = 0;
        double began = 0;
        bool bTaken = false;
    };
    int FindIndex(double i_Now) const;
    void Start(double i_Now);
    void Launch(Server& io_Server);
    void OnEnded(const Server& i_Server, int i_Status, double i_Now);
    static std::string LogOf(int i_Index);

    Settings m_Settings;
    std::vector<Server> m_Servers;
    std::map<int, double> m_Closed; // that are passed over, until then
    int m_Failures = 0;             // in a row
    double m_NextStart = 0;
};
