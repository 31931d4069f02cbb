#include "apps/siege/places_siege.h"

#include "apps/siege/program.h"
#include "apps/siege/stranger.h"
#include "apps/siege/visitor.h"
#include "engine/time/clock.h"

#include <algorithm>
#include <deque>
#include <filesystem>
#include <memory>
#include <thread>

using namespace engine;

namespace {

constexpr int c_Places = 3, c_Players = 5;       // a whole team at each: it need not wait for others
constexpr double c_LongestLoss = 60;             // s until who lost a match is in the next
constexpr double c_LongestWait = 1;              // s for an answer of the other matches
constexpr const char* c_Folder = "out/machines"; // of all of them

std::string NameOf(int i_Place) {
    return "place" + std::to_string(i_Place);
}

// Presses the battle button, waits, and goes where he is sent.
class Player {
public:
    Player(int i_HostPort, int i_Place, int i_Number) : m_Line(i_HostPort, 40 + i_Place), m_Place(i_Place) {
        m_Line.Login("somebody " + std::to_string(i_Number));
    }
    void Search() {
        m_Match = nullptr;
        Json latencies = Json::Array(); // his own machine is near, the next one not too far
        for (int place = 0; place < c_Places; ++place)
            latencies.Append(Json::Object(
                {{"locationId", NameOf(place)}, {"latency", 10 + 20 * ((place - m_Place + c_Places) % c_Places)}}));
        m_Ticket = m_Line
                       .Ask("AwsStartMatchmaking", Json::Object({{"gameModeId", "gm_totaldefense"},
                                                                 {"pvp", false},
                                                                 {"latencies", latencies}}))["ticketId"]
                       .AsText();
    }
    void Step() {
        if (!m_Match && Clock::realtime() - m_Asked > 0.5) LookForMatch();
        if (!m_Match) return;
        m_Match->Service();
        m_Match->Greet();
        if (IsFlying()) m_Match->AskForTime();
    }
    bool IsFlying() const { return m_Match && m_Match->HasSeenStart() && !m_Match->IsThrownOut(); }
    int port() const { return m_Port; }
    double slowestAnswer() const { return m_Match->slowestAnswer(); }
    void ForgetAnswers() { m_Match->ForgetAnswers(); }

private:
    void LookForMatch() {
        m_Asked = Clock::realtime();
        const Json answer = m_Line.Ask("AwsDescribeMatchmaking", Json::Object({{"ticketId", m_Ticket}}));
        const Json found = answer["awsResponse"]["TicketList"][0]["GameSessionConnectionInfo"];
        m_Port = found["Port"].AsInt();
        if (m_Port)
            m_Match = std::make_unique<Visitor>(40 + m_Place, m_Port, m_Line.id(),
                                                found["MatchedPlayerSessions"][0]["PlayerSessionId"].AsText());
    }
    Stranger m_Line;
    int m_Place, m_Port = 0;
    std::string m_Ticket;
    double m_Asked = 0;
    std::unique_ptr<Visitor> m_Match;
};
using Team = std::deque<Player>;

// How long it took until all of them fly, while the others play on; more than the limit: it never happened.
double PlayUntilAllFly(std::deque<Team>& io_Teams, Team& i_Team) {
    const double began = Clock::realtime();
    auto passed = [began] { return Clock::realtime() - began; };
    while (passed() < c_LongestLoss &&
           !std::all_of(i_Team.begin(), i_Team.end(), [](const Player& player) { return player.IsFlying(); })) {
        for (Team& team : io_Teams)
            for (Player& player : team) player.Step();
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return passed();
}

std::string InSeconds(double i_Seconds) {
    return std::to_string(int(i_Seconds + 0.5)) + " s";
}

} // namespace

bool LoseAPlace(const std::string& i_Programs, int i_Port, const SiegeReport& i_Report) {
    std::filesystem::remove_all(c_Folder);
    auto firstPort = [i_Port](int i_Place) { return i_Port + 10 * (i_Place + 1); };
    Program host(i_Programs, "backend", {"--data", c_Folder, "--port", std::to_string(i_Port), "--matches", "0"},
                 "host");
    std::this_thread::sleep_for(std::chrono::seconds(1)); // it writes down the word that the others need
    std::deque<Program> places;
    for (int place = 0; place < c_Places; ++place)
        places.emplace_back(
            i_Programs, "backend",
            std::vector<std::string>{"--data", c_Folder, "--matches-for", "127.0.0.1:" + std::to_string(i_Port),
                                     "--place", NameOf(place), "--at", "50," + std::to_string(place), "--port",
                                     std::to_string(i_Port + 1 + place), "--match-ports",
                                     std::to_string(firstPort(place)), "--matches", "3"},
            NameOf(place));

    std::deque<Team> teams;
    double longest = 0;
    bool bNearest = true;
    for (int place = 0; place < c_Places; ++place) {
        Team& team = teams.emplace_back();
        for (int i = 0; i < c_Players; ++i) team.emplace_back(i_Port, place, place * c_Players + i).Search();
        longest = std::max(longest, PlayUntilAllFly(teams, team));
        for (const Player& player : team) bNearest &= player.port() / 10 == firstPort(place) / 10;
    }
    if (!i_Report("three machines lead a match each, for those who are near", longest < c_LongestLoss && bNearest,
                  "after " + InSeconds(longest) + " at most"))
        return false;

    for (Team& team : teams)
        for (Player& player : team) player.ForgetAnswers();
    places[0].Fall();
    for (Player& player : teams[0]) player.Search();
    const double back = PlayUntilAllFly(teams, teams[0]);
    double waited = 0;
    for (size_t i = 1; i < teams.size(); ++i)
        for (const Player& player : teams[i])
            waited = std::max(waited, player.IsFlying() ? player.slowestAnswer() : 99);
    return i_Report("one of them falls", back < c_LongestLoss && waited < c_LongestWait,
                    "its players fly again after " + InSeconds(back) + ", the others waited " +
                        std::to_string(int(waited * 1000)) + " ms at most");
}
