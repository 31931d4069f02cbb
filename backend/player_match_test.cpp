// The player's way through a match: with a backend that does not always answer, on a machine that sleeps, and with a server that
// says everything too early, twice or not at all.
#include "backend/simulated_game.h"
#include "engine/services/device.h"
#include "engine/udp/wire_values.h"
#include "engine/web/web.h"
#include "framework/runtime/application.h"
#include "framework/runtime/game_modules.h"
#include "framework/ui/screens/dialog.h"
#include "game/app/match_modules.h"
#include "game/common/game_time.h"
#include "game/match/combat/damage/entity_health.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object_manager.h"
#include "game/match/network/network_server.h"
#include "game/match/session/game_fsm_client.h"
#include "game/match/session/match_setup.h"
#include "game/match/session/offline_match.h"
#include "game/player/application_context.h"
#include "game/player/broken_battle.h"
#include "game/records/mode_assets.h"
#include "game/userdata/store/currencies.h"

#include <gmock/gmock.h>

#include <chrono>
#include <thread>

namespace backend {
namespace {

using namespace framework;
using namespace game;

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

double s_Clock = 0;

class PlayersMatch : public SimulatedGame {
protected:
    PlayersMatch() : SimulatedGame("match", true) {
        NetworkMachine::Current().bByHand = true; // its clock moves with the frames
        s_Clock = 1000;
        ZoApplicationPauseManager::s_Now = [] { return s_Clock; };
    }
    ~PlayersMatch() override { ZoApplicationPauseManager::s_Now = &Clock::suspendedAware; }
    bool Until(auto i_IsDone, double i_Seconds = 60) {
        for (int i = 0; i < int(i_Seconds * 50) && !i_IsDone(); ++i) world.Run(1);
        return i_IsDone();
    }
    bool Reaches(ClientGameState i_State) {
        auto isThere = [&] {
            session = FindComponent<GameFsmClient>();
            return session && session->fsmState() == i_State;
        };
        for (Patience patience(3000, 30); !isThere() && patience.IsLeft();) world.Run(1); // a land may be painted first
        return isThere();
    }
    std::string Question() { // over the match
        std::string said;
        for (Patience patience(100); said.empty() && patience.IsLeft();) {
            world.Run(1);
            for (UIPage_Dialog* dialog : FindComponents<UIPage_Dialog>())
                for (TextLabel* label : dialog->GetComponentsInChildren<TextLabel>(false)) said += label->text() + "\n";
        }
        return said;
    }
    void Sleep(double i_Seconds) {
        Loop::SetAppPaused(true);
        s_Clock += i_Seconds;
        Loop::SetAppPaused(false);
        world.Run(5);
    }
    Ref<GameFsmClient> session;
};

TEST_F(PlayersMatch, BeginsOnceTheBackendAgrees) {
    LogCapture log;
    line->Break("StartBattle_Client", FaultyTransport::Fault::NoLine, 2);
    line->Reply("StartBattle_Client", Json::Object({{"result", "EX"}, {"error", "Not now"}}));
    for (int refusal = 0; refusal < 3; ++refusal) {
        ASSERT_TRUE(Until([] { return VisiblePopup() != nullptr; })) << refusal;
        EXPECT_EQ(session ? session->fsmState() : ClientGameState::MatchSetup, ClientGameState::MatchSetup);
        Press(*VisiblePopup(), "Positive");
        ASSERT_TRUE(Until([] { return VisiblePopup() == nullptr; }, 5) || refusal < 2);
    }
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    std::set<std::string> matches;
    for (const auto& call : line->calls)
        if (call.name == "StartBattle_Client") matches.insert(call.request["matchId"].AsText());
    EXPECT_EQ(matches.size(), 1u) << "the same match each time";
}

TEST_F(PlayersMatch, WaitsTwentySecondsForAMachineThatSleeps) {
    LogCapture log;
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    GameMode& mode = session->gameMode()->mode();
    ASSERT_TRUE(Until([&] { return mode.gameTime() > 1; }));
    EXPECT_TRUE(BrokenBattle::WasLeftBehind()) << "a game that is killed now says so at its next start";
    const float before = mode.gameTime();
    Sleep(20);
    EXPECT_EQ(session->fsmState(), ClientGameState::Match);
    EXPECT_TRUE(Until([&] { return mode.gameTime() > before + 20; }, 5)) << "it has gone on meanwhile";
    Sleep(21);
    auto findAnswer = []() -> PushButton* { // to the page that tells why the battle is over
        for (UIPage_Dialog* dialog : FindComponents<UIPage_Dialog>())
            for (PushButton* button : dialog->GetComponentsInChildren<PushButton>(false))
                if (button->IsActiveAndEnabled()) return button;
        return nullptr;
    };
    // Where nobody looks at the game, it waits for a second of real time instead of asking.
    auto hasLeft = [&] { return !session || session->fsmState() == ClientGameState::LoadMenu; };
    const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!hasLeft() && std::chrono::steady_clock::now() < patience) {
        world.Run(1);
        if (PushButton* answer = findAnswer()) answer->OnClick();
    }
    ASSERT_TRUE(hasLeft());
    EXPECT_FALSE(BrokenBattle::WasLeftBehind()) << "he has been told already";
    EXPECT_FALSE(ZoGameModulesManager::GetModuleMain<GameResultsModule>()->results);
    EXPECT_EQ(line->CountOf("EndBattleClient"), 0) << "who leaves his team alone is not paid";
}

TEST_F(PlayersMatch, WhoLeavesAfterHisLastAircraftIsPaidForWhatHeDid) {
    LogCapture log;
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    PlayerInstance& player = *session->gameMode()->referencePlayerInstance();
    for (int lost = 0; !player.bIsHangarEmpty() && lost < 9; ++lost) {
        ASSERT_TRUE(Until([&] { return player.HasAircraft(); }));
        auto* health = player.currentAircraftGo()->GetComponent<EntityHealth>();
        health->AddDamage(EntityHealthUtils::BuildDamage("", 2 * health->totalHealth(), DamageType::Generic));
        world.Run(5);
    }
    ASSERT_TRUE(Until([&] { return session->gameMode()->bSafeToLeave(); }))
        << NameOf(session->fsmState()) << " " << NameOf(session->gameMode()->gameState()) << " "
        << player.bIsHangarEmpty();
    EXPECT_TRUE(BrokenBattle::WasLeftBehind()) << "a game that is killed while he watches has reported nothing";
    session->LeaveMatch();
    ASSERT_TRUE(Until([&] { return line->CountOf("EndBattleClient") == 1; }, 5));
    const auto report = std::ranges::find(line->calls, "EndBattleClient", &FaultyTransport::Sent::name);
    EXPECT_FALSE(report->request.Has("mET")) << "he does not know when it ended";
    GameModeResults results;
    results.Parse(report->request["res"]);
    const PlayerResults* own = results.GetPlayer(player.playerId());
    ASSERT_TRUE(own);
    EXPECT_EQ(own->remainingAircrafts, 0) << "else he would be one who ran away";
    EXPECT_EQ(ZoGameModulesManager::GetModuleMain<GameResultsModule>()->playFabStartTime,
              report->request["mST"].AsInt64())
        << "the menu tells him which battle it pays";
    EXPECT_TRUE(Until([&] { return !BrokenBattle::WasLeftBehind(); }, 5));
}

TEST_F(PlayersMatch, WhoHasToBeOnlineAloneIsMissedAfterTooManySilences) {
    LogCapture log;
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    CurrentTitleData()->LoadDataFrom(Json::Object(
        {{"ClientSettings", R"({"network": {"connectionStatusTracker": {"rttLimit": 200, "rttUpdateInterval": 1,
            "maxTimeOverRttLimit": 60, "offlinePingUrl": "192.0.2.1", "offlinePingMaxResponseTime": 1,
            "offlinePingUpdateInterval": 1, "offlinePingUpdateWeight": 0.5, "offlinePingMaxFails": 2}}})"}}));
    const auto usual = std::exchange(Web::echo, [](const std::string&) { return std::make_shared<Web::Echo>(); });
    auto* tracker = session->object().AddComponent<NetworkConnectionStatusTracker>();
    int missed = 0;
    tracker->onBadConnectionDetectedEvent().Subscribe([&] { ++missed; });
    tracker->StartTracking();
    world.Run(4 * 50);
    EXPECT_EQ(missed, 0) << "two silences may be an accident";
    EXPECT_EQ(tracker->pingInMs(), 300);
    EXPECT_TRUE(Until([&] { return missed == 1; }, 3));
    Web::echo = [](const std::string&) { return std::make_shared<Web::Echo>(Web::Echo{true, 20}); };
    world.Run(10 * 50);
    EXPECT_EQ(missed, 1);
    EXPECT_LT(tracker->pingInMs(), 40);
    Web::echo = usual;
}

// The other end of the line: says what the test wants, and decides nothing.
struct Script {
    NetworkMachine machine{.bIsServer = true, .bIsClient = false, .bByHand = true};
    std::vector<NC_Auth> questions;
    int ready = 0;
    struct Life : Tracked {
    } life;

    template <class F>
    void Do(F i_Call) {
        NetworkMachine::Turn turn(machine);
        i_Call();
    }
    int Begin() {
        machine.bInit = machine.bGameInit = true;
        Do([this] {
            SceneObject* object = SceneObject::Make("Script");
            object->SurviveSceneLoads();
            object->AddComponent<NetworkCommandManager>();
            object->AddComponent<NetworkServer>()->StartServer(0);
            Network::SubscribeForCommand(NetworkCommandCallback(
                &life, [this](const NetworkCommandPtr& i_Command, int, bool) { Hear(i_Command); }));
        });
        return machine.server->serverPort();
    }
    void Hear(const NetworkCommandPtr& i_Command) {
        if (auto auth = std::dynamic_pointer_cast<NC_Auth>(i_Command)) questions.push_back(*auth);
        ready += dynamic_cast<NC_ClientReady*>(i_Command.get()) != nullptr;
    }
    int guest() const { return machine.server->GetClientByIndex(machine.server->clientCount() - 1)->clientId(); }
    void LetIn(bool i_bWaitForSync = false) {
        auto answer = std::make_shared<NC_ClientAccept>();
        answer->m_bAccepted = true;
        answer->m_bShouldWaitForSyncCommand = i_bWaitForSync;
        Do([&] {
            Network::server()->Admit(guest());
            Network::SendCommandTo(guest(), answer);
        });
    }
    void Say(const NetworkCommandPtr& i_Command) {
        Do([&] { Network::SendCommandTo(guest(), i_Command); });
    }
    void MakeMode(const NC_MatchConfig& i_Match) {
        const NetworkValues values{i_Match.m_GameModeId, i_Match.m_MapId, int32_t(0), int32_t(0)};
        NetDataWriter message;
        message(NetworkObjectMessage::INSTANTIATE, std::string("game_mode"),
                GetModeAsset(i_Match.m_GameModeId)->gameModePrefab(), Vector3(), Quaternion(), int32_t(5), true,
                values);
        machine.server->Send(guest(), message, NetworkChannel::NETWORK_OBJECT, DeliveryMethod::ReliableOrdered);
    }
};
struct ScriptFirst { // outlives the world
    Script script;
};
class GuestsMatch : ScriptFirst, public PlayersMatch {
protected:
    GuestsMatch() {
        address = "127.0.0.1:" + std::to_string(script.Begin());
        const char* options[] = {"client", "--server", address.c_str()};
        Device::SetCommandLine(3, const_cast<char**>(options));
    }
    ~GuestsMatch() override {
        Loop::ResetForTests(); // while the script is there
        const char* options[] = {"client"};
        Device::SetCommandLine(1, const_cast<char**>(options));
    }
    // The address is looked up on another thread, which takes time that no frame can shorten.
    bool Knocks() {
        for (int i = 0; i < 10'000 && script.questions.empty(); ++i) {
            world.Run(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return !script.questions.empty();
    }
    std::shared_ptr<NC_MatchConfig> MakeConfig(const std::string& i_Id) {
        auto config = MatchPreSetup_GenerateMatchConfig({.gameModeId = "gm_dogfight"});
        config->m_BattleId = i_Id;
        return config;
    }
    std::string address;
    using ScriptFirst::script;
};

TEST_F(GuestsMatch, TheFirstWordCountsAndAnEarlyOneIsKept) {
    LogCapture log;
    ASSERT_TRUE(Knocks());
    EXPECT_FALSE(script.questions[0].m_Authorization.empty()) << "the server has to know him again";
    script.LetIn();
    auto start = std::make_shared<NC_MatchStart>();
    start->m_StartTime = 1;
    script.Say(start); // before there is anything to start
    const auto config = MakeConfig("first");
    script.Say(config);
    script.Say(MakeConfig("second"));
    script.MakeMode(*config);
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    EXPECT_EQ(session->matchConfigCmd()->m_BattleId, "first");
    EXPECT_EQ(script.ready, 1);

    script.Do([&] { script.machine.server->DisconnectClient(script.guest()); });
    EXPECT_TRUE(Reaches(ClientGameState::Disconnected));
    EXPECT_THAT(Question(), HasSubstr("you earn nothing for this battle"));
}

TEST_F(GuestsMatch, AServerThatGoesWithTheEndTakesNoResultAlong) {
    LogCapture log;
    ASSERT_TRUE(Knocks());
    script.LetIn();
    const auto config = MakeConfig("match");
    script.Say(config);
    script.MakeMode(*config);
    auto start = std::make_shared<NC_MatchStart>();
    start->m_StartTime = 1;
    script.Say(start);
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    world.Run(20);
    auto end = std::make_shared<NC_MatchEnd>();
    end->m_WinnerTeamName = "Fleet_2";
    script.Say(end);
    script.Do([&] { script.machine.server->DisconnectClient(script.guest()); });
    ASSERT_TRUE(Until([&] { return !session || session->fsmState() == ClientGameState::LoadMenu; }, 10));
    const auto* results = ZoGameModulesManager::GetModuleMain<GameResultsModule>();
    ASSERT_TRUE(results->results);
    EXPECT_EQ(results->results->winnerTeamName, "Fleet_2");
}

TEST_F(GuestsMatch, WhoLeavesAfterHisLastAircraftAsksForHisPayWhenTheMatchIsOver) {
    LogCapture log;
    ASSERT_TRUE(Knocks());
    script.LetIn();
    const auto config = MakeConfig("match");
    config->m_bShouldUploadResults = true;
    for (InGameAircraft& aircraft : config->m_TeamDescriptors[0].competitors[0].data.hangar.aircrafts)
        aircraft.availability = 0;
    script.Say(config);
    script.MakeMode(*config);
    const int64_t now = GameTime::utcNowMain().unixSeconds();
    auto start = std::make_shared<NC_MatchStart>();
    start->m_StartTime = 1;
    start->m_PlayFabStartTime = now;
    script.Say(start);
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    ASSERT_TRUE(Until([&] { return session->gameMode()->bSafeToLeave(); }, 5));
    const auto longest = int64_t(session->gameMode()->mode().gameDuration());
    world.Run(2);
    // The line breaks, and he does not come back.
    script.Do([&] { script.machine.server->DisconnectClient(script.guest()); });
    ASSERT_TRUE(Reaches(ClientGameState::Disconnected));
    EXPECT_THAT(Question(), AllOf(HasSubstr("You lost the connection"), Not(HasSubstr("you earn nothing"))));
    session->LeaveMatch();
    world.Run(2);
    EXPECT_EQ(ApplicationContext::userMain()->forcedCollectTimestamps(), std::vector{now + longest});
}

TEST_F(GuestsMatch, WhoIsLateComesBackIntoTheRunningMatch) {
    LogCapture log;
    ASSERT_TRUE(Knocks());
    script.LetIn();
    script.Say(std::make_shared<NC_AllClientsReady>(NC_AllClientsReady::Mode::TimeOut)); // they did not wait
    const auto config = MakeConfig("match");
    script.Say(config);
    script.MakeMode(*config);
    ASSERT_TRUE(Until([&] { return script.questions.size() == 2; }));
    EXPECT_EQ(script.questions[1].m_Authorization, script.questions[0].m_Authorization);
    EXPECT_EQ(script.ready, 0);
    script.LetIn(true);
    EXPECT_TRUE(Reaches(ClientGameState::WaitingForFullSync));
    EXPECT_TRUE(Until([&] { return !FindComponent<GameFsmClient>(); }, 120)) << "nobody tells him what happened";
}

} // namespace
} // namespace backend
