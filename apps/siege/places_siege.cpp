#include "apps/siege/places_siege.h"

#include "apps/siege/pilot.h"
#include "apps/siege/program.h"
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

// His own machine is near, the next one not too far.
Json LatenciesAt(int i_Place) {
    Json latencies = Json::Array();
    for (int place = 0; place < c_Places; ++place)
        latencies.Append(Json::Object(
            {{"locationId", NameOf(place)}, {"latency", 10 + 20 * ((place - i_Place + c_Places) % c_Places)}}));
    return latencies;
}
using Team = std::deque<Pilot>;

// How long it took until all of them fly, while the others play on; more than the limit: it never happened.
double PlayUntilAllFly(std::deque<Team>& io_Teams, Team& i_Team) {
    const double began = Clock::realtime();
    auto passed = [began] { return Clock::realtime() - began; };
    while (passed() < c_LongestLoss &&
           !std::all_of(i_Team.begin(), i_Team.end(), [](const Pilot& player) { return player.IsFlying(); })) {
        for (Team& team : io_Teams)
            for (Pilot& player : team) player.Step();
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
    AwaitHost(host, i_Port); // it has written down the word that the others need
    std::deque<Program> places;
    for (int place = 0; place < c_Places; ++place)
        places.emplace_back(
            i_Programs, "backend",
            std::vector<std::string>{"--data", c_Folder, "--matches-for", "127.0.0.1:" + std::to_string(i_Port),
                                     "--place", NameOf(place), "--at", "50," + std::to_string(place), "--port",
                                     std::to_string(i_Port + 1 + place), "--match-ports",
                                     std::to_string(firstPort(place)), "--matches", "3"},
            NameOf(place));

    // A match goes to the best machine of those that are ready by then.
    for (int place = 0; place < c_Places; ++place) AwaitServer(places[size_t(place)], firstPort(place));

    std::deque<Team> teams;
    double longest = 0;
    bool bNearest = true;
    for (int place = 0; place < c_Places; ++place) {
        Team& team = teams.emplace_back();
        for (int i = 0; i < c_Players; ++i)
            team.emplace_back(i_Port, "127.0.0." + std::to_string(40 + place),
                              "somebody " + std::to_string(place * c_Players + i), LatenciesAt(place))
                .Search();
        longest = std::max(longest, PlayUntilAllFly(teams, team));
        for (const Pilot& player : team) bNearest &= player.port() / 10 == firstPort(place) / 10;
    }
    if (!i_Report("three machines lead a match each, for those who are near", longest < c_LongestLoss && bNearest,
                  "after " + InSeconds(longest) + " at most"))
        return false;

    for (Team& team : teams)
        for (Pilot& player : team) player.ForgetAnswers();
    places[0].Fall();
    for (Pilot& player : teams[0]) player.Search();
    const double back = PlayUntilAllFly(teams, teams[0]);
    double waited = 0;
    for (size_t i = 1; i < teams.size(); ++i)
        for (const Pilot& player : teams[i]) waited = std::max(waited, player.IsFlying() ? player.slowestAnswer() : 99);
    return i_Report("one of them falls", back < c_LongestLoss && waited < c_LongestWait,
                    "its players fly again after " + InSeconds(back) + ", the others waited " +
                        std::to_string(int(waited * 1000)) + " ms at most");
}
