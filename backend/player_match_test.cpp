// The player's way through a match: with a backend that does not always answer, on a machine that sleeps, and with a server that
// says everything too early, twice or not at all.
#include "backend/player_match.h"

#include <gmock/gmock.h>

namespace backend {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// Two calls that find no line and one refusal make three popups, and each press on Positive tries
// again. The fourth try gets through and the match begins.
TEST_F(PlayersMatch, BeginsOnceTheBackendAgrees) {
    LogCapture log;
    line->Break("StartBattle_Client", FaultyTransport::Fault::NoLine, 2);
    line->Reply("StartBattle_Client", Json::Object({{"result", "EX"}, {"error", "Not now"}}));
    for (int refusal = 0; refusal < 3; ++refusal) {
        ASSERT_TRUE(Until([] { return VisiblePopup() != nullptr; })) << refusal;
        EXPECT_EQ(session ? session->fsmState() : ClientGameState::MatchSetup, ClientGameState::MatchSetup);
        Press(*VisiblePopup(), "Positive");
        // After the first two presses the next popup may follow too soon to see the gap, so a
        // popup that stays is forgiven. After the third there must be none left.
        ASSERT_TRUE(Until([] { return VisiblePopup() == nullptr; }, 5) || refusal < 2);
    }
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    // A set keeps equal ids once, so a size of 1 means that every try named the same match.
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
    // Five seconds of frames could not carry the game time 20 further on their own, so the time
    // asleep must have been added.
    EXPECT_TRUE(Until([&] { return mode.gameTime() > before + 20; }, 5)) << "it has gone on meanwhile";
    // One second more than the limit: this time the player is taken out of the match.
    Sleep(21);
    auto findAnswer = []() -> PushButton* { // to the page that tells why the battle is over
        for (UIPage_Dialog* dialog : FindComponents<UIPage_Dialog>())
            for (PushButton* button : dialog->GetComponentsInChildren<PushButton>(false))
                if (button->IsActiveAndEnabled()) return button;
        return nullptr;
    };
    // Where nobody looks at the game, it waits for a second of real time instead of asking.
    auto hasLeft = [&] { return !session || session->fsmState() == ClientGameState::LoadMenu; };
    // Measured in real time, because Until counts frames, and these may run through long before
    // the game's real second is over.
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
    // Nine rounds are a limit in case the hangar never gets empty; the check for bSafeToLeave
    // would then tell.
    for (int lost = 0; !player.bIsHangarEmpty() && lost < 9; ++lost) {
        ASSERT_TRUE(Until([&] { return player.HasAircraft(); }));
        auto* health = player.currentAircraftGo()->GetComponent<EntityHealth>();
        // Twice the total health, so that one blow is enough whatever may soften it a little.
        health->AddDamage(EntityHealthUtils::BuildDamage("", 2 * health->totalHealth(), DamageType::Generic));
        // Lets the loss take effect, else HasAircraft could still mean the one just destroyed.
        world.Run(5);
    }
    ASSERT_TRUE(Until([&] { return session->gameMode()->bSafeToLeave(); }))
        << NameOf(session->fsmState()) << " " << NameOf(session->gameMode()->gameState()) << " "
        << player.bIsHangarEmpty();
    EXPECT_TRUE(BrokenBattle::WasLeftBehind()) << "a game that is killed while he watches has reported nothing";
    session->LeaveMatch();
    ASSERT_TRUE(Until([&] { return line->CountOf("EndBattleClient") == 1; }, 5));
    // Safe to use without comparing it to the end, since exactly one such call has just been
    // counted.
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
    // The mark of a broken battle goes once the report has been answered, not when he leaves, so
    // it takes some frames.
    EXPECT_TRUE(Until([&] { return !BrokenBattle::WasLeftBehind(); }, 5));
}

TEST_F(PlayersMatch, WhoHasToBeOnlineAloneIsMissedAfterTooManySilences) {
    LogCapture log;
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    CurrentTitleData()->LoadDataFrom(Json::Object(
        {{"ClientSettings", R"({"network": {"connectionStatusTracker": {"rttLimit": 200, "rttUpdateInterval": 1,
            "maxTimeOverRttLimit": 60, "offlinePingUrl": "192.0.2.1", "offlinePingMaxResponseTime": 1,
            "offlinePingUpdateInterval": 1, "offlinePingUpdateWeight": 0.5, "offlinePingMaxFails": 2}}})"}}));
    // Replaces the ping by one that gives back an empty echo, so nothing goes out to the network.
    // The usual one is put back at the end; use EXPECT in between, as a failed ASSERT would return
    // and leave the replacement to later tests.
    const auto usual = std::exchange(Web::echo, [](const std::string&) { return std::make_shared<Web::Echo>(); });
    auto* tracker = session->object().AddComponent<NetworkConnectionStatusTracker>();
    int missed = 0;
    tracker->onBadConnectionDetectedEvent().Subscribe([&] { ++missed; });
    tracker->StartTracking();
    // Four seconds of frames. The limit of fails is 2, and it has to be passed, not just reached,
    // before the event comes.
    world.Run(4 * 50);
    EXPECT_EQ(missed, 0) << "two silences may be an accident";
    EXPECT_EQ(tracker->pingInMs(), 300);
    EXPECT_TRUE(Until([&] { return missed == 1; }, 3));
    // From here on each ping is answered with 20. Ten seconds of that must bring the figure down
    // and must not raise the event again.
    Web::echo = [](const std::string&) { return std::make_shared<Web::Echo>(Web::Echo{true, 20}); };
    world.Run(10 * 50);
    EXPECT_EQ(missed, 1);
    EXPECT_LT(tracker->pingInMs(), 40);
    Web::echo = usual;
}

TEST_F(GuestsMatch, TheFirstWordCountsAndAnEarlyOneIsKept) {
    LogCapture log;
    ASSERT_TRUE(Knocks());
    EXPECT_FALSE(script.questions[0].m_Authorization.empty()) << "the server has to know him again";
    script.LetIn();
    // Sent before the config and the mode, so the guest has to keep it until there is a match to
    // start.
    auto start = std::make_shared<NC_MatchStart>();
    start->m_StartTime = 1;
    script.Say(start); // before there is anything to start
    const auto config = MakeConfig("first");
    script.Say(config);
    // Comes when the first has already been said, and must neither replace it nor make the guest
    // report ready a second time.
    script.Say(MakeConfig("second"));
    script.MakeMode(*config);
    ASSERT_TRUE(Reaches(ClientGameState::Match));
    EXPECT_EQ(session->matchConfigCmd()->m_BattleId, "first");
    EXPECT_EQ(script.ready, 1);

    // Nobody has sent an end and he still had aircraft to fly, so the dialog has to tell him that
    // there is no pay.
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
    // No frame runs between the end and the cut, so the guest meets both close together. The
    // result must still be there when he is back in the menu.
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
    // With nothing available in this hangar there is nothing to shoot down first: bSafeToLeave
    // comes within a few seconds of the start.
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
    // Read while the match is still there, for the sum at the end; after LeaveMatch the session
    // may be gone.
    const auto longest = int64_t(session->gameMode()->mode().gameDuration());
    world.Run(2);
    // The line breaks, and he does not come back.
    script.Do([&] { script.machine.server->DisconnectClient(script.guest()); });
    ASSERT_TRUE(Reaches(ClientGameState::Disconnected));
    EXPECT_THAT(Question(), AllOf(HasSubstr("You lost the connection"), Not(HasSubstr("you earn nothing"))));
    session->LeaveMatch();
    world.Run(2);
    // He cannot know when the others finish, so his pay is asked for at the latest moment: a match
    // begun at 1000 that may last 300 seconds gives 1300.
    EXPECT_EQ(ApplicationContext::userMain()->forcedCollectTimestamps(), std::vector{now + longest});
}

TEST_F(GuestsMatch, WhoIsLateComesBackIntoTheRunningMatch) {
    LogCapture log;
    ASSERT_TRUE(Knocks());
    script.LetIn();
    // Said before the config, this tells the guest that the others began without him. He drops the
    // line and knocks again instead of reporting ready.
    script.Say(std::make_shared<NC_AllClientsReady>(NC_AllClientsReady::Mode::TimeOut)); // they did not wait
    const auto config = MakeConfig("match");
    script.Say(config);
    script.MakeMode(*config);
    ASSERT_TRUE(Until([&] { return script.questions.size() == 2; }));
    // The same authorization both times is what lets a server see that it is the same player.
    EXPECT_EQ(script.questions[1].m_Authorization, script.questions[0].m_Authorization);
    EXPECT_EQ(script.ready, 0);
    // By now guest() is the second connection. The flag sends him to WaitingForFullSync rather
    // than into the usual start.
    script.LetIn(true);
    EXPECT_TRUE(Reaches(ClientGameState::WaitingForFullSync));
    // No sync ever comes from this script, so he has to give up by himself. The component is
    // looked up afresh, and its absence means that the match was left.
    EXPECT_TRUE(Until([&] { return !FindComponent<GameFsmClient>(); }, 120)) << "nobody tells him what happened";
}

} // namespace
} // namespace backend
