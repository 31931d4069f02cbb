// Brings players together who look for a match, and gives each match to a server that stands ready. All of it lives in memory:
// who looked for a match when the program ended looks again.
//
//   const std::string ticket = matchmaking.Start(human, true);               // a player looks for others
//   matchmaking.ServerIsReady({"1", 42644}, [](const Json& i_Session) { ... });          // called once, with a match for it
//   matchmaking.Step(Clock::realtime());
#pragma once

#include "backend/matchmaking/places.h"
#include "game/results/match/matchmaker_data.h"

#include "engine/json/json.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>

namespace backend {
using namespace engine;

class Content;

class Matchmaking {
public:
    explicit Matchmaking(const Content& i_Content) : m_Content(i_Content) {}
    void Step(double i_Now); // seconds, of any clock that never goes back

    // --- players
    std::string address; // numeric, under which whoever asks now reaches this machine
    std::string asker;   // numeric, his own
    // Takes the place of the player's older search.
    std::string Start(game::MmHuman i_Player, bool i_bPvp, Latencies i_Latencies = {});
    // Some who came together fly in one team, and are looked for by the tiers of the first. Each of them may ask and stop.
    std::string StartTogether(std::vector<game::MmHuman> i_Players, bool i_bPvp, std::vector<Latencies> i_Latencies);
    // What this player and those of his lobby wait for, until he has heard where the match is. Empty: nothing.
    std::string TicketOfLobby(const std::string& i_Lobby, const std::string& i_PlayerId) const;
    void StopLobby(const std::string& i_Lobby); // it is gone
    enum class Outcome { Done, TooLate, Unknown };
    Outcome Stop(const std::string& i_Ticket, const std::string& i_PlayerId);
    Json Describe(const std::string& i_Ticket, const std::string& i_PlayerId); // null: there is no such search
    std::string OwnerOf(const std::string& i_Ticket) const;

    // --- servers
    struct Server {
        std::string name; // one that says it is ready again takes its own older place
        int port = 0;
        std::string place = Places::c_Home;
    };
    Places places;
    // What a place says about itself, again and again. Which of its servers have been given a match.
    std::vector<std::string> Hear(const Place& i_Place);
    struct Session { // a match that a server was given, as long as that runs
        std::string id, gameModeId;
        Server server;
        int players = 0;
        double given = 0;
        int64_t beganAt = 0; // s since 1970
        bool bActive = false;
    };
    const std::vector<Session>& sessions() const { return m_Sessions; }
    // Called once: with a match, or with an empty object after a while, and then the server has to say again that it is ready.
    // Null: whoever started it is gone, and nobody needs it.
    using Bring = std::function<void(const Json& i_GameSession)>;
    void ServerIsReady(Server i_Server, Bring i_Bring);
    void ServerIsGone(const std::string& i_Name);
    void MatchIsActive(const std::string& i_GameSession); // its server waits for the players
    void HasCome(const std::string& i_PlayerId);          // to the match that was found for him
    // Who has twice in a row not come to such a match; each is named once.
    std::vector<std::string> TakeAbsent() { return std::exchange(m_Absent, {}); }

    static constexpr double c_Patience = 8;    // s until a match begins with those who are there
    static constexpr double c_Silence = 6;     // s after which one that does not ask gets no match: he may have gone
    static constexpr double c_Forgetting = 15; // s after which one that nobody asks about is over
    static constexpr double c_ServerTime = 10; // s in which a server has to take its match
    static constexpr double c_ServerWait = 15; // s that a ready one waits for an answer
    static constexpr double c_Longest = 3600;  // s after which no match still runs
    static constexpr double c_LongestPlacing = 20; // s that a match waits for any server
    static constexpr double c_Starting = 4; // s that a match waits for a server at its best place, where one starts
    // Who does not come to his match keeps a server from others, and looks in vain for so long. As many from one address, and
    // no server is given to those who come from there.
    static constexpr double c_Missed = 60; // s
    static constexpr int c_MostMissing = 4;

private:
    struct Match {
        game::AwsMatchmakerData data;
        std::string gameSession; // once a server has it
        std::optional<Server> server;
        std::map<std::string, std::string> playerSessions; // by player: what proves who he is
        std::map<std::string, std::string> addresses;      // by player: the household that he comes from
        std::vector<Traveller> travellers;                 // the same players
        double began = 0, given = 0;
        bool bActive = false;
    };
    struct Seat { // one of those who came together
        game::MmHuman player;
        Traveller from;
        double asked = 0;
        bool bCame =
            false; // he knows that the search has begun: before that there is no match for those who wait with him
        bool bHeard = false; // where the match is
    };
    struct Ticket {
        std::string id;
        std::vector<Seat> seats; // the first leads the others
        bool bPvp = false;
        const char* ended =
            nullptr; // why, as its players hear when they ask: one of several has stopped it, or is gone
        double began = 0;
        int64_t beganAt = 0;          // s since 1970
        std::shared_ptr<Match> match; // none: still looking
        const game::MmHuman& leader() const { return seats.front().player; }
        const Seat* Find(const std::string& i_PlayerId) const;
        double LastAsked() const;   // by any of them
        double FirstSilent() const; // when the one asked who has been silent longest
        std::vector<Traveller> Travellers() const;
    };
    struct ReadyServer {
        Server server;
        Bring bring;
        double since;
    };
    struct Expected { // at a server, since then
        std::string address;
        double since;
    };
    int TeamSize(const std::string& i_GameModeId) const;
    bool Looks(const Ticket& i_Ticket) const; // for others, still
    bool IsAwaited(const Match& i_Match) const;
    void EndSearchesInVain();
    void Gather();
    void MakeMatch(const std::vector<Ticket*>& i_Tickets);
    bool MayHaveServer(const Match& i_Match) const;
    void Give(Match& io_Match);
    void GiveTo(const ReadyServer& i_Ready, Match& io_Match);
    bool IsTaken(const std::string& i_Server) const;
    bool HasRoom(const Place& i_Place) const;
    void Release(const std::function<bool(const ReadyServer&)>& i_Which);
    Ticket* Find(const std::string& i_Ticket, const std::string& i_PlayerId);

    const Content& m_Content;
    double m_Now = 0;
    std::vector<Ticket> m_Tickets;                 // the oldest first
    std::vector<std::shared_ptr<Match>> m_Matches; // until a server leads them
    std::vector<ReadyServer> m_Ready;
    std::vector<Session> m_Sessions;
    std::map<std::string, Expected> m_Expected; // players who have not come yet
    std::map<std::string, double> m_Missed;     // players who did not come to their last match, since then
    std::vector<std::string> m_Absent;
    void CountMissed(const std::string& i_PlayerId);
};

} // namespace backend
