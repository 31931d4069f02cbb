// Tables: what it takes to end in the upper half of a season, and what asking for a table costs.
#include "backend/standings/standings.h"
#include "backend/embedded_backend.h"
#include "engine/random/random.h"
#include "engine/text/log.h"

#include <benchmark/benchmark.h>

#include <fmt/format.h>

#include <algorithm>

using namespace engine;
using namespace backend;

namespace {

// A player who wins half, among pilots of about his level: how they place him is how habits are tuned.
void UpperHalf(benchmark::State& state) {
    constexpr int c_Seasons = 1000;
    const Content content("content/documents");
    const Population population(content);
    for (auto _ : state)
        for (int perWeek : {0, 3, 10, 30})
            for (int level : {6, 12, 20}) {
                // The seed comes from the case itself, so a case gives the same wins in each run
                // and does not depend on those before it. Three matches a week at level 12 give
                // 312.
                Random random(perWeek * 100 + level);
                std::vector<int> places;
                for (int i = 0; i < c_Seasons; ++i) {
                    // The index runs from 0 to 99, so the eight years must hold at least a hundred
                    // seasons. A thousand rounds go through those hundred ten times.
                    const auto season = content.calendar().Between("league", DateTime(2027, 1, 1),
                                                                   DateTime(2035, 1, 1))[size_t(i) % 100];
                    auto pilots = Standings::ChoosePilots(population, level, season.begin);
                    pilots.pop_back(); // makes way for him
                    int wins = 0;
                    // A season is counted as four weeks, and each match is won with a chance of
                    // one half. Ten matches a week are 40 matches, about 20 wins.
                    for (int match = 0; match < 4 * perWeek; ++match) wins += random.Value() < 0.5f;
                    // He starts in first place and falls by one for each pilot who has more than
                    // his ten points per win. The comparison is strict, so a tie goes to him.
                    // Without matches he has 0 points and stands behind whoever has scored at all.
                    int place = 1;
                    for (int64_t pilot : pilots)
                        place +=
                            population.Score(pilot, population.SeasonRate(pilot), season.begin, season.end) > 10 * wins;
                    places.push_back(place);
                }
                // The percentiles below are read by index, which needs sorted places: 50 and 950
                // enclose the middle nine tenths of the thousand seasons, and 500 is the median.
                std::sort(places.begin(), places.end());
                const auto upper =
                    std::count_if(places.begin(), places.end(), [](int i_Place) { return i_Place <= 25; });
                fmt::print("  level {:>2}, {:>2} matches a week: upper half {:>3} %, places {} to {}, middle {}\n",
                           level, perWeek, upper * 100 / c_Seasons, places[c_Seasons / 20],
                           places[c_Seasons - c_Seasons / 20], places[c_Seasons / 2]);
            }
}
// Once is enough, since the result is the printed table: each round would print all twelve lines
// again.
BENCHMARK(UpperHalf)->Name("tables: a thousand seasons of a player")->Unit(benchmark::kSecond)->Iterations(1);

// One of 2,000 accounts of a host.
struct Host {
    // Declared before the backend, so it is built first and destroyed last.
    LogCapture silence;
    EmbeddedBackend backend{":memory:", "content/documents"};
    DateTime now = DateTime(2027, 3, 3, 12, 0, 0, 0, DateTime::Kind::Utc);
    // Each login overwrites it. After the constructor it belongs to the last account, "player
    // 1999", who then asks in all the timed calls.
    std::string ticket;
    Json season;
    Host() {
        backend.SetClock([this] { return now; });
        // Comes before the loop, in which every account calls a debug function to reach level 7.
        backend.AllowDevelopers();
        season = Json::Object({{"seasonId", backend.content().calendar().At("league", now)->id}});
        for (int i = 0; i < 2000; ++i) {
            const Json request = Json::Object({{"CustomId", "player " + std::to_string(i)}, {"CreateAccount", true}});
            backend.Send("LoginWithCustomID", "", request,
                         [this](const Json& i_Answer, const auto&) { ticket = i_Answer["SessionTicket"].AsText(); });
            Ask("InitPlayer", Json::Object());
            Ask("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 7}}));
            Ask("StartLeagueSeason", season);
            // Captured lines are dropped after each account, and after each Ask as well, or they
            // would pile up over thousands of calls.
            silence.lines.clear();
        }
    }
    void Ask(const char* i_Function, const Json& i_Parameters) {
        backend.Send("ExecuteCloudScript", ticket,
                     Json::Object({{"FunctionName", i_Function}, {"FunctionParameter", i_Parameters}}),
                     [](const Json& i_Answer, const auto&) { benchmark::DoNotOptimize(i_Answer); });
        silence.lines.clear();
    }
};
void AskHost(benchmark::State& state, const char* i_Function, bool i_bNewStep) {
    // Built at the first call and then kept, because making 2,000 accounts for every run would
    // take far longer than what is timed. All benchmarks below share it, so time moved ahead by
    // one of them stays moved for the next.
    static Host host;
    // A copy of its own, so the two fields set here stay out of the season parameters that the
    // other benchmarks use.
    Json parameters = host.season.Clone();
    parameters.Set("aircraftId", "fumk2");
    parameters.Set("playFabPlayerId", "pilot7"); // a page that is open
    for (auto _ : state) {
        // Ten minutes pass before each call, not just once, so that every timed call is a first
        // one after the step.
        if (i_bNewStep) host.now = host.now.AddSeconds(600);
        host.Ask(i_Function, parameters);
    }
}
void Register(const char* i_Name, const char* i_Function, bool i_bNewStep) {
    // The lambda runs long after Register has returned, so it captures the arguments by value. The
    // pointers stay valid because they point to string literals.
    benchmark::RegisterBenchmark(i_Name, [=](benchmark::State& state) {
        AskHost(state, i_Function, i_bNewStep);
    })->Unit(benchmark::kMicrosecond);
}
// The initializer runs before main, as with the BENCHMARK macro, so the entries exist when the
// benchmarks are run. The value itself only gives the lambda something to initialize.
const bool s_bRegistered = [] {
    Register("tables: an empty call", "Handlers.forceProcessNotifications", false);
    Register("tables: of a season", "GetLeagueSeasonLeaderboard", false);
    Register("tables: of a season, first after ten minutes", "GetLeagueSeasonLeaderboard", true);
    Register("tables: of a rank", "GetRankLeaderboard", false);
    Register("tables: of a rank, first after ten minutes", "GetRankLeaderboard", true);
    Register("tables: of an aircraft, first after ten minutes", "AircraftMastery.getAircraftMasteryLeaderboard", true);
    Register("tables: somebody's page", "PublicPlayerProfile.getPublicProfile", false);
    return true;
}();

} // namespace
