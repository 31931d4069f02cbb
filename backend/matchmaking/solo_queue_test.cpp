// The game's search for a match, with the real functions behind it, on a clock by hand.
#include "game/menu/matchmaking/solo_queue.h"
#include "backend/matchmaking/matchmaking.h"
#include "backend/simulated_player.h"
#include "engine/udp/datagram.h"
#include "framework/backend/faulty_transport.h"
#include "framework/runtime/game_modules.h"
#include "game/app/match_modules.h"
#include "game/match/network/network.h"
#include "game/menu/matchmaking/latency.h"

#include <gtest/gtest.h>

#include <thread>

namespace backend {
namespace {

// A machine with the one state that is tested. Its flag is set by the state's event and stays set,
// so another search needs another machine.
struct QueueMachine : ZoFsm {
    std::string startingStateName() const override { return "Queue"; }
    void OnInitialize() override {
        auto* queue = AddState<Matchmaking_SoloQueue>("Queue");
        queue->onProceedEvent().Subscribe(this, [this] { bProceeds = true; });
    }
    bool bProceeds = false;
};

class SoloQueue : public testing::Test {
protected:
    // What the tests break goes through line, which wraps the same backend and becomes the
    // transport after the login. So a fault is set by the name of a call, while the backend behind
    // it keeps working.
    SoloQueue() : backend(std::make_shared<EmbeddedBackend>(":memory:", "content/documents", "content/hosting")) {
        backend->SetMatchmaking(&matchmaking);
        player = std::make_unique<SimulatedPlayer>(backend);
        player->Login("device");
        ApplicationContext::userMain()->InitProfileId(ZoPlayFabManager::currentUserPlayFabIdMain());
        line = std::make_shared<FaultyTransport>(backend);
        PlayFabClient::SetTransport(line);
        CloudScriptExecutionLayer::InitializeMain();
        // Matchmaking hears the time before the search begins; Search counts on from the same now.
        matchmaking.Step(now);
        PressBattle();
    }
    // Can be called again in a test: machine then points to the new search, and Search steps that
    // one alone.
    void PressBattle() {
        machine = SceneObject::Make("menu")->AddComponent<QueueMachine>();
        machine->Initialize();
        machine->StartFsm();
    }
    // The offline mode is static and outlives the fixture, so it is put back for the tests that
    // follow.
    ~SoloQueue() override { Network::SetOfflineMode(true); }
    // Until the match can be loaded, or so many seconds have passed. How long it took.
    float Search(float i_Seconds) {
        constexpr float c_Step = 0.1f;
        float time = 0;
        // Player, menu and matchmaking move by the same 0.1 s, in this order. The flag is looked
        // at before each step: a search that is over returns 0, one that does not end returns
        // about i_Seconds, so tests must ask bProceeds too.
        for (; time < i_Seconds && !machine->bProceeds; time += c_Step) {
            player->Run(1, c_Step);
            machine->Step(c_Step);
            matchmaking.Step(now += c_Step);
        }
        return time;
    }
    void AddServer() {
        // An answer without an id names no match, so there is nothing to report as active.
        matchmaking.ServerIsReady({"0", 42640}, [this](const Json& i_Session) {
            if (i_Session.Has("id")) matchmaking.MatchIsActive(i_Session["id"].AsText());
        });
    }
    double now = 100;
    std::shared_ptr<EmbeddedBackend> backend;
    // Made from the backend's content, so it has to stay declared after backend.
    Matchmaking matchmaking{backend->content()};
    std::unique_ptr<SimulatedPlayer> player;
    std::shared_ptr<FaultyTransport> line;
    QueueMachine* machine = nullptr;
};

TEST_F(SoloQueue, FindsAServerAlsoOverABadLine) {
    matchmaking.address = "10.0.0.1";
    // Three failures are borne; EndsWhenNobodyCanSayHowTheSearchGoes breaks four and expects the
    // end.
    line->Break("AwsDescribeMatchmaking", FaultyTransport::Fault::NoLine, 3);
    // The server comes only after c_Patience seconds of searching, and 8 more must be enough.
    Search(Matchmaking::c_Patience);
    AddServer();
    Search(8);
    ASSERT_TRUE(machine->bProceeds);
    const auto& server = *ZoGameModulesManager::GetOrAddModuleMain<GameServerInfoModule>();
    EXPECT_EQ(server.serverIp, "10.0.0.1");
    EXPECT_EQ(server.serverPort, 42640);
    EXPECT_TRUE(server.playerSession.starts_with(ZoPlayFabManager::currentUserPlayFabIdMain()));
    EXPECT_FALSE(Network::bOfflineMode());
}

TEST_F(SoloQueue, GoesWhereItIsAnsweredFastestAlsoWhenThatPlaceCameAfterTheLogin) {
    // Only west has an echo behind its port. If it answers in 2 ms it ranks with 2 * 2 = 4, while
    // silent counts as 300 ms and gets 90000, so the distance no longer decides.
    const EchoServer beacon;
    const std::vector<std::string> servers = {"a", "b"};
    auto speak = [&] {
        matchmaking.Hear({.name = "silent", .addresses = {"127.0.0.1"}, .beacon = 1, .most = 2, .servers = servers});
        matchmaking.Hear({.name = "west",
                          .addresses = {"127.0.0.1"},
                          .beacon = beacon.port(),
                          .where = {0, 90}, // farther than the others
                          .most = 2,
                          .servers = servers});
    };
    speak();
    const std::string key = PTD_AwsGameLiftSetup::c_Key;
    backend->ChangeDocument(key, matchmaking.places.Document(backend->content().Document(key)));
    SceneObject::Make("ping")->AddComponent<GameLiftAdvancedPing>();
    GameLiftAdvancedPing::StartAllMain();
    // The echo takes real time, hence the sleep. The clock by hand stands still meanwhile, at most
    // 500 rounds.
    for (int i = 0; i < 500 && GameLiftAdvancedPing::GetLatenciesMain().size() == 0; ++i) {
        player->Run(1, 0.1f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_EQ(GameLiftAdvancedPing::GetLatenciesMain()[0]["locationId"].AsText(), "west");

    // The search from the constructor began before there were latencies, so a new one is started.
    PressBattle();
    std::string place;
    // The comparison gives index 0 or 1: "a" offers itself from silent and "b" from west.
    for (const char* name : {"silent", "west"})
        matchmaking.ServerIsReady({servers[name == std::string("west")], 42640, name},
                                  [&place, name](const Json& i_Session) {
                                      if (i_Session.Has("id")) place = name;
                                  });
    for (int i = 0; i < 10 && place.empty(); ++i) {
        // Places are forgotten after 5 s of silence, so both speak again before each second of
        // searching.
        speak();
        Search(1);
    }
    EXPECT_EQ(place, "west");
}

TEST_F(SoloQueue, WithoutAServerTheMatchIsPlayedAtHome) {
    const float time = Search(60);
    EXPECT_TRUE(machine->bProceeds);
    // Anything from c_Patience + 6 to c_Patience + 14 seconds passes.
    EXPECT_NEAR(time, Matchmaking::c_Patience + 10, 4) << "the time that a server may take";
    EXPECT_TRUE(Network::bOfflineMode());
    EXPECT_EQ(ZoGameModulesManager::GetOrAddModuleMain<OfflineMatchTeamsModule>()->teams.size(), 2u);
}

TEST_F(SoloQueue, EndsWhenNobodyCanSayHowTheSearchGoes) {
    line->Break("AwsDescribeMatchmaking", FaultyTransport::Fault::NoLine, 4);
    Search(2);
    // With a server ready, a lack of servers cannot be why the search fails. The 60 s are as long
    // as the test above takes to reach a match at home, so that way out is excluded as well.
    AddServer();
    Search(60);
    EXPECT_FALSE(machine->bProceeds);
}

} // namespace
} // namespace backend
