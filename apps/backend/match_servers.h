// Keeps match servers ready: one always waits for players, and each that has taken a match is replaced at once. Those that lead
// a match go on when this program ends; those that wait end with it.
#pragma once

#include "backend/hosting/matchmaking.h"

#include <map>
#include <string>
#include <vector>

#include <sys/types.h>

class MatchServers {
public:
    struct Settings {
        int port = 0;        // of this program
        std::string secret;  // by which they show that they are ours
        int most = 8;        // at once: each match wants a part of a core
        std::string program; // empty: the one beside this program
    };
    MatchServers(Settings i_Settings, backend::Matchmaking& io_Matchmaking);
    void Step(double i_Now);

private:
    struct Server {
        int index = 0;
        pid_t process = 0;
        double began = 0;
        bool bTaken = false;
    };
    int FindPlace(double i_Now) const;
    void Start(double i_Now);
    void OnEnded(const Server& i_Server, int i_Status, double i_Now);
    static std::string LogOf(int i_Index);

    Settings m_Settings;
    backend::Matchmaking& m_Matchmaking;
    std::vector<Server> m_Servers;
    std::map<int, double> m_Closed; // places that are passed over, until then
    int m_Failures = 0;             // in a row
    double m_NextStart = 0;
};
