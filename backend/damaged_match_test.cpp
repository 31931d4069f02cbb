// A player in whole matches whose host damages what he sends. The match was played on a real server before, and all that a guest
// heard of it is told again: as it was, and between that as no host would say it.
#include "backend/player_match.h"
#include "backend/server_match.h"
#include "engine/random/random.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/network/damaged_message.h"

#include <unistd.h>

namespace backend {
namespace {

// Records what a guest hears in a real match and tells it again to a client, with damaged copies
// sent ahead of the intact messages. RecordedMatch fills a Recording in three parts: before the
// guest is ready, after it, and after he has left and come back. ToldMatch then takes the server's
// place, moves its clock along the recorded times and sends either the first two parts or the late
// one. The test fails when a frame hangs, when an aircraft ends up at no sensible position, or
// when no replay is still in the match state at its end.
struct Heard {
    float time; // the server's
    uint8_t channel;
    DeliveryMethod method;
    std::vector<uint8_t> bytes;
};
struct Recording {
    std::string player = "0123456789ABCDEF"; // as long as any id
    std::vector<Heard> before, match;        // he is ready between them
    std::vector<Heard> late;                 // to who comes back: everything at once, and what followed
};

class RecordedMatch : public ServerMatch {
public:
    Recording Play(const char* i_Mode, double i_Seconds) {
        LogCapture silent;
        Recording all;
        Begin({"--mode", i_Mode, "--players", "1"});
        EXPECT_TRUE(Reaches(MasterState::ListeningForClients, 20));
        Guest& guest = guests.emplace_back(all.player);
        std::vector<Heard>* heard = &all.before;
        // The lambda keeps a reference to the pointer heard, so setting heard further down is
        // enough to turn the stream into the next part.
        guest.machine.clientMessageReceived.port().Subscribe(
            {&guest.life, [&](NetworkClient&, NetworkClientMessageReceivedArgs& i_Args) {
                 const auto bytes = i_Args.reader.rest();
                 if (i_Args.channel == NetworkChannel::COMMAND && bytes[0] == NetworkCommandId::CLIENT_ACCEPT) return;
                 heard->push_back({TimeOfServer(), i_Args.channel, i_Args.method, {bytes.begin(), bytes.end()}});
             }});
        Authenticate(guest);
        EXPECT_TRUE(Until([&] { return guest.config != nullptr; }, 60));
        world.Run(50);
        heard = &all.match;
        guest.Send(std::make_shared<NC_ClientReady>(guest.name));
        EXPECT_TRUE(Until([&] { return guest.start != nullptr; }, 60));
        world.Run(int(i_Seconds * 50));
        guest.client->Disconnect();
        world.Run(50);
        heard = &all.late;
        Authenticate(guest);
        EXPECT_TRUE(Until([&] { return guest.sync != nullptr; }));
        guest.Send(std::make_shared<NC_ClientReady>(guest.name));
        world.Run(int(i_Seconds * 50));
        heard = &all.before; // what still comes is too much
        return all;
    }

private:
    void TestBody() override {}
    float TimeOfServer() {
        NetworkMachine::Turn turn(machine);
        return Network::serverTime();
    }
};

struct Outcome {
    int told = 0, damaged = 0, matches = 0;
};
class ToldMatch : public GuestsMatch {
public:
    ToldMatch(const Recording& i_Recording, int i_Seed, float i_DamagedForEach, bool i_bLate)
        : m_All(i_Recording), m_Random(i_Seed), m_DamagedForEach(i_DamagedForEach), m_bLate(i_bLate) {}
    void Play(Outcome& io_Outcome) {
        ASSERT_TRUE(Knocks());
        m_Player = script.questions[0].m_PlayerId;
        ASSERT_EQ(m_Player.size(), m_All.player.size());
        script.machine.serverMessageReceived.port().Subscribe(
            {&script.life, [&](NetworkServer& i_Server, NetworkServerMessageReceivedArgs& i_Args) {
                 if (i_Args.channel != NetworkChannel::CLOCK) return;
                 NetDataReader reader = i_Args.reader;
                 NetDataWriter answer;
                 answer(reader.Get<float>(), m_Time);
                 i_Server.Send(i_Args.clientId, answer, NetworkChannel::CLOCK, i_Args.method);
             }});
        script.LetIn(m_bLate);
        if (m_bLate) {
            Tell(m_All.late, io_Outcome);
        } else {
            Tell(m_All.before, io_Outcome);
            // m_Time stands still in these frames, as only Tell moves it, so slow loading uses up
            // none of the recorded time. 3000 frames of 0.02 s are a limit of one minute.
            for (int i = 0; i < 3000 && script.ready == 0 && !HasLeft(); ++i) Frame(); // he loads
            Tell(m_All.match, io_Outcome);
        }
        io_Outcome.matches += session && session->fsmState() == ClientGameState::Match;
    }

private:
    void TestBody() override {}
    // Looks the session up anew, because the component may be gone since the last frame; Play
    // reads the same pointer at its end.
    bool HasLeft() {
        session = FindComponent<GameFsmClient>();
        return !session || session->fsmState() == ClientGameState::LoadMenu ||
               session->fsmState() == ClientGameState::Disconnected;
    }
    void Frame() {
        constexpr unsigned c_Patience = 120; // s: a frame that takes longer never ends
        // SIGALRM ends the whole process by default, so a frame that hangs cannot hang the run;
        // alarm(0) calls it off when the frame returns.
        alarm(c_Patience);
        world.Run(1);
        alarm(0);
        constexpr float c_Anywhere = 1e8f; // m
        for (int i = 0; i < AircraftManager::aircraftCountMain() && !HasFailure(); ++i) {
            const Aircraft* aircraft = AircraftManager::GetAircraftMain(i);
            // A comparison with NaN is false, so a position that is no number fails here just like
            // one that is too far away.
            if (!aircraft || aircraft->transform().position().magnitude() < c_Anywhere) continue;
            ADD_FAILURE() << aircraft->name() << " flies nowhere";
        }
    }
    void Send(const Heard& i_Heard, const std::vector<uint8_t>& i_Bytes) {
        const bool bReliable = i_Heard.method != DeliveryMethod::Unreliable;
        NetDataWriter message;
        // An unreliable message carries its channel as the first byte and travels on COMMON; a
        // reliable one goes out on its own channel.
        if (!bReliable) message(i_Heard.channel);
        message.PutBytes(i_Bytes.data(), i_Bytes.size());
        script.machine.server->Send(script.guest(), message, bReliable ? i_Heard.channel : NetworkChannel::COMMON,
                                    i_Heard.method);
    }
    void Tell(const std::vector<Heard>& i_Messages, Outcome& io_Outcome) {
        for (const Heard& heard : i_Messages) {
            while (m_Time + 0.02f < heard.time && !HasLeft()) {
                // The first message sets the clock at once, without frames for the time before it.
                // From 31.4, a message at 31.45 is reached in two frames, at 31.42 and 31.44.
                m_Time = m_Time == 0 ? heard.time : m_Time + 0.02f;
                Frame();
            }
            if (HasLeft() || script.machine.server->clientCount() == 0) return;
            std::vector<uint8_t> bytes = heard.bytes;
            // Ids are overwritten in place, which is why Play insists on equal lengths; the search
            // goes on behind each id it has replaced.
            for (auto at = bytes.begin();
                 (at = std::search(at, bytes.end(), m_All.player.begin(), m_All.player.end())) != bytes.end();)
                at = std::copy(m_Player.begin(), m_Player.end(), at);
            float copies = m_DamagedForEach;
            // A whole number gives that many copies, and a fraction is the chance of one more: 2.5
            // would be two copies and in half of the cases a third.
            for (; m_Random.Value() < copies; --copies) {
                std::vector<uint8_t> damaged = bytes;
                // One copy in a hundred may be damaged from its first byte on.
                Damage(damaged, m_Random.Range(0, 100) == 0 ? 0 : KindBytes(heard), m_Random);
                Send(heard, damaged);
                ++io_Outcome.damaged;
            }
            Send(heard, bytes);
            ++io_Outcome.told;
        }
    }
    // These say what it is, and of a state also when it was and whose: mostly nobody reads on when they are wrong.
    static size_t KindBytes(const Heard& i_Heard) { return i_Heard.method == DeliveryMethod::Unreliable ? 9 : 1; }

    const Recording& m_All;
    Random m_Random;
    float m_DamagedForEach;
    bool m_bLate;
    float m_Time = 0;
    std::string m_Player;
};

// Longer, and in another mode:  FUZZ_SECONDS=3600 FUZZ_MODE=gm_koth ./build-sanitize/backend_tests --gtest_filter=DamagedMatch.*
TEST(DamagedMatch, NoHostFreezesOrBreaksAGame) {
    const char *seconds = std::getenv("FUZZ_SECONDS"), *mode = std::getenv("FUZZ_MODE");
    const Recording all = RecordedMatch().Play(mode ? mode : "gm_dogfight", seconds ? 60 : 5);
    ASSERT_GT(all.match.size(), 100u);
    ASSERT_GT(all.late.size(), 100u);
    const double until = Clock::realtime() + (seconds ? std::atof(seconds) : 0);
    Outcome outcome;
    // Without FUZZ_SECONDS this makes two runs, with seeds 1 and 2, the second as one who comes
    // back. With it the first seed comes from the clock, and each seed is printed before its run,
    // so that a failing one can be repeated.
    for (int seed = seconds ? int(Clock::UtcTicks() % 1'000'000'000) : 1, run = 0; run < 2 || Clock::realtime() < until;
         ++seed, ++run) {
        if (seconds) fmt::print(stderr, "seed {}, {} damaged of {}\n", seed, outcome.damaged, outcome.told);
        LogCapture silent;
        ToldMatch(all, seed, seconds ? 10 : 1, run % 2 == 1).Play(outcome);
    }
    EXPECT_GT(outcome.matches, 0) << "nobody heard more than the beginning";
    if (seconds)
        fmt::print("{} messages and {} damaged ones, {} matches flown to the end\n", outcome.told, outcome.damaged,
                   outcome.matches);
}

} // namespace
} // namespace backend
