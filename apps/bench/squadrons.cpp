// This bench measures what squadrons cost a host, and a page full of talk.
#include "backend/embedded_backend.h"
#include "engine/objects/asset.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/time/clock.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/menu/squadrons/talk.h"
#include "game/player/application_context.h"
#include "game/records/cloudscript_response.h"

#include <benchmark/benchmark.h>

#include <algorithm>

using namespace engine;

namespace {

// Fills an in-memory backend with logged-in people and sends it the calls that their clients would
// send, then times single calls, whole seconds of chat, and the page that shows a talk. Requests
// go from Poll through Ask to Send, which hands back the answer directly. People are known by
// their index, which finds both their ticket and the last chat revision they saw. The host takes
// its time from a field here, so a benchmark moves the clock by changing it.
struct Crowd { // 20 squadrons of 10 people
    static constexpr int c_People = 200, c_OfSquadron = 10;
    DateTime now = DateTime(2027, 3, 3, 12, 0, 0, 0, DateTime::Kind::Utc);
    backend::EmbeddedBackend backend{":memory:", "content/documents"};
    std::vector<std::string> tickets;
    std::vector<int64_t> revisions = std::vector<int64_t>(c_People, -1);

    // The callback writes to a local variable that is returned right after the call. This holds
    // only as long as the backend answers before its Send returns; a later answer would write to a
    // variable that is gone.
    Json Send(const std::string& i_Ticket, const char* i_Call, const Json& i_Request) {
        Json answer;
        backend.Send(i_Call, i_Ticket, i_Request, [&](const Json& i_Result, const auto&) { answer = i_Result; });
        return answer;
    }
    // Wraps the function's name and parameters in an ExecuteCloudScript request with this person's
    // ticket, and returns just the resObject inside the answer, so callers index the function's
    // own fields.
    Json Ask(int i_Who, const char* i_Function, const Json& i_Parameters = Json::Object()) {
        return Send(tickets[size_t(i_Who)], "ExecuteCloudScript",
                    Json::Object({{"FunctionName", i_Function},
                                  {"FunctionParameter", i_Parameters}}))["FunctionResult"]["resObject"];
    }
    Crowd() {
        // The clock reads the field through this, so a Crowd has to stay where it was built and
        // must not be copied or moved.
        backend.SetClock([this] { return now; });
        int squadron = 0;
        for (int i = 0; i < c_People; ++i) {
            const Json login = Send("", "LoginWithCustomID",
                                    Json::Object({{"CustomId", "p" + std::to_string(i)}, {"CreateAccount", true}}));
            tickets.push_back(login["SessionTicket"].AsText());
            Ask(i, "InitPlayer");
            // Persons 0, 10, 20 up to 190 found a squadron, and the nine after each join the id
            // kept from that founding. The founder therefore has to come first.
            if (i % c_OfSquadron == 0)
                squadron = Ask(i, "CreateSquadron",
                               Json::Object(
                                   {{"name", "S" + std::to_string(i)}}))["FullSquadronInfo"]["basicInfo"]["squadronId"]
                               .AsInt();
            else
                Ask(i, "JoinSquadron", Json::Object({{"squadronId", squadron}}));
        }
    }
    // Sends the last revision this person saw and keeps the one that comes back, so the next poll
    // asks only for what is newer.
    void Poll(int i_Who) {
        int64_t& revision = revisions[size_t(i_Who)];
        revision = Ask(i_Who, "GetCurrentSquadronChat", Json::Object({{"revision", revision}}))["revision"].AsInt64(-1);
    }
};

void EmptyCall(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) crowd.Ask(0, "GetRefreshedPatchedTitleData");
}
void StillPoll(benchmark::State& state) {
    Crowd crowd;
    // Takes in the current revision first. Otherwise the first timed poll would start from -1 and
    // not be one without news.
    crowd.Poll(0);
    for (auto _ : state) crowd.Poll(0);
}
// Everybody writes every five seconds and polls every three, a second for each round.
void Talking(benchmark::State& state) {
    Crowd crowd;
    std::vector<double> calls; // ms
    int second = 0;
    auto take = [&](auto i_Call) {
        // The clock counts in seconds, and the factor of 1000 turns the difference into
        // milliseconds.
        const double before = Clock::realtime();
        i_Call();
        calls.push_back((Clock::realtime() - before) * 1000);
    };
    for (auto _ : state) {
        ++second;
        // Host time advances by exactly one second a round, however long the round really takes.
        crowd.now = crowd.now.AddSeconds(1);
        for (int i = 0; i < Crowd::c_People; ++i) {
            // Adding the index spreads people over the seconds: 40 of the 200 write in each one,
            // and 66 or 67 poll. Person 0 writes in seconds 5, 10 and 15 and polls in 3, 6 and 9;
            // in second 15 he does both, writing first.
            if ((i + second) % 5 == 0)
                take([&] {
                    crowd.Ask(i, "SendCurrentSquadronChatMessage", Json::Object({{"message", "good flying"}}));
                });
            if ((i + second) % 3 == 0) take([&] { crowd.Poll(i); });
        }
    }
    std::sort(calls.begin(), calls.end());
    // Sixty rounds make 2,400 messages and 4,000 polls. Of these 6,400 sorted times, index 6336 is
    // taken, which leaves 63 behind it. At least one call must have been made, or there is nothing
    // to read; the fixed number of rounds sees to that.
    state.counters["slowest of 100, ms"] = calls[calls.size() * 99 / 100];
    state.SetItemsProcessed(int64_t(calls.size()));
}

// A page with a hundred messages: one more, and a look that finds nothing new.
void OneMoreMessage(benchmark::State& state) {
    TestWorld world;
    game::ApplicationContext::InitializeMain();
    auto made = ReadTemplate(
        "<object name=\"Talk\" layer=\"UI\"><Frame width=\"900\" height=\"700\"/>"
        "<UIElement_SquadronTalk scrollView=\"View\" row=\"@ui/squadrons/message\" holder=\"View/Rows\"/>"
        "<object name=\"View\"><Pane clip=\"true\" left=\"0\" right=\"1\" bottom=\"0\" top=\"1\"/>"
        "<ScrollArea contentPivot=\"BottomLeft\"/><object name=\"Rows\"/></object></object>",
        "bench");
    auto* talk = Instantiate(made->root())->GetComponent<game::UIElement_SquadronTalk>();
    Loop::Frame();
    game::SquadronChat chat;
    // The only member carries the id that each message below names as its writer.
    chat.members.push_back({{.playerId = 7, .playerName = "Karla"}, game::SquadronRole::Pilot});
    int32_t next = 0;
    auto say = [&] {
        // The id is raised before the text is made, because braces are evaluated from left to
        // right. Lengths vary from 20 to 169 letters: the first message has 27, and the 22nd has
        // 24, since 154 % 150 is 4.
        chat.messages.push_back({.id = ++next,
                                 .type = game::SquadronChatMessageType::PlayerMessage,
                                 .playerId = 7,
                                 .message = std::string(size_t(20 + next * 7 % 150), 'm')});
        // The oldest message leaves as the 101st arrives, so the page shows a hundred however many
        // rounds are run.
        if (chat.messages.size() > 100) chat.messages.erase(chat.messages.begin());
    };
    for (int i = 0; i < 100; ++i) say();
    talk->Show(chat);
    for (auto _ : state) {
        if (state.range(0)) say();
        talk->Show(chat);
    }
}

// The argument 1 adds a message before each Show; 0 shows the same chat again and gives the price
// of finding nothing new.
BENCHMARK(OneMoreMessage)
    ->Name("squadrons: a talk of 100 messages, one more")
    ->Arg(1)
    ->Arg(0)
    ->Unit(benchmark::kMicrosecond);
BENCHMARK(EmptyCall)->Name("squadrons: an empty call")->Unit(benchmark::kMicrosecond);
BENCHMARK(StillPoll)->Name("squadrons: a poll without news")->Unit(benchmark::kMicrosecond);
// The number of rounds is fixed because the sorted call times need a sample of known size.
BENCHMARK(Talking)->Name("squadrons: a second of 200 who talk")->Unit(benchmark::kMillisecond)->Iterations(60);

} // namespace
