// Somebody's page, opened by a click on his name, beside a call that does nothing: a host answers as many of them.
#include "backend/simulated_player.h"
#include "engine/text/log.h"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace backend;

namespace {

// Times the request for a player's public profile and compares it with a call that has next to
// nothing to do. Reader makes a veteran of 500 matches and a second account, whose ticket goes
// with every Ask. OpenPageOf makes sure that the page opens; then, in each iteration, it changes
// the veteran if the case wants it, times the empty call and after it the page. The cases are
// registered while static variables are initialized, before main runs.
enum class Whose { Pilot, Veteran, VeteranAfterChange, VeteranAfterMatch };

struct Reader {
    LogCapture silence;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
    std::string veteran, ticket;

    Reader() {
        player.Login("veteran");
        // Read while the veteran is the one logged in; the reader's login below goes straight to
        // the backend.
        veteran = ZoPlayFabManager::currentUserPlayFabIdMain();
        for (int match = 0; match < 500; ++match) player.Fly(match % 2 == 0);
        BeNotificationUtility::ProfileVisibilityChanged(true);
        player.Do("Handlers.forceProcessNotifications");
        // The callback has to run before Send returns, because the next Ask already needs the
        // ticket.
        backend->Send("LoginWithCustomID", "", Json::Object({{"CustomId", "reader"}, {"CreateAccount", true}}),
                      [this](const Json& i_Answer, const auto&) { ticket = i_Answer["SessionTicket"].AsText(); });
        Ask("InitPlayer", Json::Object());
    }
    Json Ask(const char* i_Function, const Json& i_Parameters) {
        Json answer;
        backend->Send("ExecuteCloudScript", ticket,
                      Json::Object({{"FunctionName", i_Function}, {"FunctionParameter", i_Parameters}}),
                      [&](const Json& i_Answer, const auto&) { answer = i_Answer; });
        // Every call may leave lines in the capture; without this they would pile up over the
        // iterations.
        silence.lines.clear();
        return answer;
    }
    // Building the request and clearing the lines are in this time too, for the page and for the
    // empty call alike.
    double SecondsOf(const char* i_Function, const Json& i_Parameters) {
        const auto began = std::chrono::steady_clock::now();
        Ask(i_Function, i_Parameters);
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
    }
};

void OpenPageOf(benchmark::State& state, Whose i_Whose) {
    Reader reader;
    const Json whom =
        Json::Object({{"playFabPlayerId", i_Whose == Whose::Pilot ? std::string("pilot7") : reader.veteran}});
    CloudScriptGenericResponse page;
    // A refusal would otherwise be timed as if it were a page. This request also takes the very
    // first reading out of the loop.
    if (!CloudScriptGenericResponse::TryParse(
            reader.Ask("PublicPlayerProfile.getPublicProfile", whom)["FunctionResult"], page) ||
        page.exception)
        return state.SkipWithError("the page is closed");
    // Goes up with every change, 101, 102 and so on, so that no change sets the value that is
    // already there.
    int kills = 100;
    double pages = 0, emptyCalls = 0; // in turn, so that a busy machine slows both
    for (auto _ : state) {
        if (i_Whose == Whose::VeteranAfterChange)
            reader.backend->ChangePlayer(reader.veteran, [&](PlayerState& p) { p.SetStatistic("MaxKill", ++kills); });
        if (i_Whose == Whose::VeteranAfterMatch) reader.player.Fly(true);
        for (int i = 0; i < 5;
             ++i) // what went before has emptied the processor's caches, which would make the empty call dear
            reader.Ask("Handlers.forceProcessNotifications", Json::Object());
        emptyCalls += reader.SecondsOf("Handlers.forceProcessNotifications", Json::Object());
        const double seconds = reader.SecondsOf("PublicPlayerProfile.getPublicProfile", whom);
        // Only the page is reported as time; the change, the match and the empty calls before it
        // are left out.
        state.SetIterationTime(seconds);
        pages += seconds;
    }
    // How many empty calls one page is worth: 30 ms of pages against 10 ms of empty calls give 3.
    state.counters["empty calls"] = pages / emptyCalls;
}
void Register(const char* i_Name, Whose i_Whose) {
    // Name and case are captured by value, because the benchmark runs long after Register has
    // returned.
    benchmark::RegisterBenchmark(i_Name, [=](benchmark::State& state) { OpenPageOf(state, i_Whose); })
        ->UseManualTime()
        ->Unit(benchmark::kMicrosecond);
}
const bool s_bRegistered = [] {
    Register("profile: page of a pilot", Whose::Pilot);
    Register("profile: page after 500 matches", Whose::Veteran);
    Register("profile: page after 500 matches, first after a change", Whose::VeteranAfterChange);
    Register("profile: page after 500 matches, first after another one", Whose::VeteranAfterMatch);
    return true;
}();

} // namespace
