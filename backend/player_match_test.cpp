// The player's way through a match of his own, with a backend that does not always answer and a machine that sleeps.
#include "backend/simulated_game.h"
#include "framework/runtime/application.h"
#include "framework/runtime/game_modules.h"
#include "game/match/network/network_machine.h"
#include "game/match/session/game_fsm_client.h"
#include "game/match/session/match_modules.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;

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
        return Until([&] {
            session = FindComponent<GameFsmClient>();
            return session && session->fsmState() == i_State;
        });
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
    const float before = mode.gameTime();
    Sleep(20);
    EXPECT_EQ(session->fsmState(), ClientGameState::Match);
    EXPECT_TRUE(Until([&] { return mode.gameTime() > before + 20; }, 5)) << "it has gone on meanwhile";
    Sleep(21);
    EXPECT_TRUE(Until([&] { return !session || session->fsmState() == ClientGameState::LoadMenu; }, 2));
    EXPECT_FALSE(ZoGameModulesManager::GetModuleMain<GameResultsModule>()->results);
    EXPECT_EQ(line->CountOf("EndBattleClient"), 0) << "who leaves his team alone is not paid";
}

} // namespace
} // namespace backend
