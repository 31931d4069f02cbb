// This bench measures what a host has to do for each match that a player flies.
#include "backend/embedded_backend.h"
#include "engine/text/log.h"
#include "game/records/match_results.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace framework;

namespace {

struct PaidPlayer {
    LogCapture silence;
    backend::EmbeddedBackend backend{":memory:", "content/documents"};
    // The backend takes its time from here through the clock callback, so the bench does not
    // depend on the day it runs. Fly moves it on.
    DateTime now = DateTime(2030, 1, 1, 12).As(DateTime::Kind::Utc);
    std::string ticket, id;
    int matches = 0;

    PaidPlayer() {
        backend.SetClock([this] { return now; });
        const Json login = Json::Object({{"CustomId", "bench"}, {"CreateAccount", true}});
        // The ticket and the id are used right below without running a frame, so this relies on
        // Send having called back before it returns.
        backend.Send("LoginWithCustomID", "", login, [this](const Json& i_Result, const auto&) {
            ticket = i_Result["SessionTicket"].AsText();
            id = i_Result["PlayFabId"].AsText();
        });
        Ask("InitPlayer", Json::Object());
        // Sixty matches of 200 seconds move the clock by 12,000 seconds, from 12:00 to 15:20 on
        // the same day.
        for (int i = 0; i < 60; ++i) Fly(), Ask("CollectBattle", Json::Object()); // all books are open
    }
    void Ask(const char* i_Function, const Json& i_Parameters) {
        backend.Send("ExecuteCloudScript", ticket,
                     Json::Object({{"FunctionName", i_Function}, {"FunctionParameter", i_Parameters}}),
                     [](const Json&, const auto&) {});
    }
    // Reports one won match under a new number. It leaves the match uncollected, so that the
    // caller decides whether the payment is timed apart.
    void Fly() {
        const std::string match = std::to_string(++matches);
        Ask("StartBattle_Client", Json::Object({{"matchId", match}, {"playerList", Json::Array()}}));
        // Taken before the clock moves, so the reported start and end lie 200 seconds apart, and
        // the 180 seconds of flight fit between them.
        const int64_t began = now.unixSeconds();
        now = now.AddSeconds(200);
        game::GameModeResults results;
        results.gameModeId = "gm_dogfight";
        results.winnerTeamName = "west";
        game::PlayerResults& player = results.GetOrAddTeam("west").GetOrAddPlayer(id);
        player.counts.destroyedAircrafts = 4;
        game::AircraftResults& aircraft = player.GetOrAddAircraft("fumk2");
        aircraft.flightTime = 180;
        aircraft.counts.destroyedAircrafts = 4;
        Ask("EndBattleClient",
            Json::Object({{"matchId", match}, {"mST", began}, {"mET", now.unixSeconds()}, {"res", results.ToJson()}}));
    }
};

void CollectBattle(benchmark::State& state) {
    PaidPlayer player;
    for (auto _ : state) {
        // Flying has to come first, for there must be a match to collect, but it is kept out of
        // the time.
        state.PauseTiming();
        player.Fly();
        state.ResumeTiming();
        player.Ask("CollectBattle", Json::Object());
    }
}
BENCHMARK(CollectBattle)
    ->Name("a match is paid, and counted for all that it counts for")
    ->Unit(benchmark::kMicrosecond);

// The same round as in CollectBattle with nothing paused. The difference between the two is what
// beginning and reporting a match cost.
void WholeBattle(benchmark::State& state) {
    PaidPlayer player;
    for (auto _ : state) {
        player.Fly();
        player.Ask("CollectBattle", Json::Object());
    }
}
BENCHMARK(WholeBattle)->Name("a match begins, is reported and paid")->Unit(benchmark::kMicrosecond);

} // namespace
