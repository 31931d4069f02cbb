// A whole match on a server, to its end.
#include "backend/server_match.h"

namespace backend {
namespace {

TEST_F(ServerMatch, ThreePeopleAndBotsPlayToTheEnd) {
    LogCapture log;
    Begin({"--mode", "gm_dogfight", "--players", "16"});
    ASSERT_TRUE(Reaches(MasterState::ListeningForClients, 20));
    // The order matters: the first two end up together in the first team, and the third leads the
    // second.
    Guest &a = Come("a"), &b = Come("b"), &slow = Come("slow");
    EXPECT_TRUE(a.answer->m_bAccepted && !a.answer->m_bShouldWaitForSyncCommand);

    // Nobody else comes: after a while it begins with those who are there.
    ASSERT_TRUE(Until([&] { return a.config && b.config && slow.config; }, 30));
    // Once the configuration is out the teams are fixed, and whoever comes now is turned away.
    EXPECT_EQ(Come("stranger").answer->m_RejectionReason, NC_ClientAccept::RejectionReason::GameClosed);
    const auto& teams = a.config->m_TeamDescriptors;
    ASSERT_EQ(teams.size(), 2u);
    std::set<std::string> known;
    for (const TeamDescriptor& team : teams) {
        // Five to a side make ten pilots, three people and seven bots, although up to 16 players
        // were asked for.
        EXPECT_EQ(team.competitors.size(), 5u);
        for (const CompetitorDescriptor& pilot : team.competitors) {
            EXPECT_TRUE(known.insert(pilot.playerId).second) << "flies twice";
            EXPECT_FALSE(pilot.data.hangar.aircrafts.empty());
        }
    }
    EXPECT_EQ(teams[0].competitors[1].playerId, "b");
    EXPECT_EQ(teams[1].competitors[0].networkClientId, slow.client->clientId());

    // One never has his map loaded: the others wait a minute for him, and no longer.
    a.Send(std::make_shared<NC_ClientReady>("a"));
    b.Send(std::make_shared<NC_ClientReady>("b"));
    // 2500 frames are 50 seconds, still short of the minute; the next wait covers the rest.
    world.Run(50 * 50);
    EXPECT_FALSE(a.ready);
    ASSERT_TRUE(Until([&] { return a.ready && a.start; }, 20));
    EXPECT_EQ(a.ready->m_Mode, NC_AllClientsReady::Mode::TimeOut);

    // Everybody is flying: people under their own number, since they steer by themselves.
    GameMode& mode = master->gameMode()->mode();
    PlayerInstance* player = mode.GetPlayerInstanceByPlayerId("a");
    ASSERT_TRUE(Until([&] { return player->HasAircraft(); }, 40));
    EXPECT_EQ(player->competitor().networkClientId, a.client->clientId());
    // Also false for somebody without an aircraft, which is why the test waits for one before it
    // relies on this.
    auto isFlownByBot = [&](const std::string& i_Player) {
        const Aircraft* aircraft = mode.GetPlayerInstanceByPlayerId(i_Player)->currentAircraft();
        return aircraft && aircraft->machinePilot()->aiMode() == AiMode::TeamAgent;
    };
    EXPECT_FALSE(isFlownByBot("a"));
    EXPECT_TRUE(Until([&] { return isFlownByBot("slow"); }, 40)) << "his map still loads";

    // His line breaks, and a bot flies on for him. Back under the same session he is who he was, and hears what has
    // happened; when he has rebuilt it all, the same aircraft is his again.
    const int before = a.client->clientId();
    // Kept to prove at the end that he gets back this very aircraft and not a new one.
    const Ref<SceneObject> aircraft = player->currentAircraftGo();
    a.client->Disconnect();
    world.Run(50);
    EXPECT_TRUE(isFlownByBot("a"));
    // A reference into the aircraft's state, so every try below sees the input of the present
    // frame.
    const auto& actions = player->currentAircraft()->aircraftPhysics()->aircraftState().input;
    EXPECT_TRUE(Until([&] { return actions.control != Vector3(); }, 5)) << "somebody's hands are on the stick";
    Authenticate(a);
    EXPECT_TRUE(a.answer->m_bWasAlreadyAccepted && a.answer->m_bShouldWaitForSyncCommand);
    EXPECT_EQ(a.client->clientId(), before);
    ASSERT_TRUE(Until([&] { return a.sync != nullptr; }));
    EXPECT_EQ(a.sync->m_MatchConfigCmd.m_BattleId, a.config->m_BattleId);
    EXPECT_FALSE(a.sync->m_CustomGameSnapshots.empty());
    // To be connected again is not enough: the bot steers until he reports that he is ready.
    EXPECT_TRUE(isFlownByBot("a"));
    a.Send(std::make_shared<NC_ClientReady>("a"));
    EXPECT_TRUE(Until([&] { return !isFlownByBot("a"); }, 2));
    EXPECT_EQ(player->currentAircraftGo(), aircraft.get());

    // His game hangs while his line holds: nobody steers, so a bot does until he is heard again.
    EXPECT_TRUE(Until([&] { return isFlownByBot("a"); }, 3));
    // A single message about his aircraft ends the bot's turn.
    a.SpeakOf(NetworkObject::GetId(aircraft.get()));
    EXPECT_TRUE(Until([&] { return !isFlownByBot("a"); }, 1));

    master->gameMode()->TriggerEndGame({"Fleet_1", GameMode::c_TimeExpired});
    ASSERT_TRUE(Until([&] { return a.end != nullptr; }));
    // Two seconds with the guests still connected; the server leaves when the last of them has
    // gone.
    world.Run(100);
    EXPECT_FALSE(Loop::IsQuitRequested()) << "its guests still look at how it ended";
    for (Guest& guest : guests) guest.client->Disconnect();
    EXPECT_TRUE(Until([] { return Loop::IsQuitRequested(); }, 2));
    EXPECT_EQ(log.Count(LogType::Exception), 0);
}

TEST_F(ServerMatch, ABackendThatFailsAtFirstIsAskedAgain) {
    LogCapture log;
    using Fault = FaultyTransport::Fault;
    // The login fails twice and must be tried a third time, or the server would never listen for
    // clients.
    line->Break("LoginWithCustomID", Fault::NoLine, 2);
    line->Break("GetHumanPlayers", Fault::SessionExpired);
    line->Break("GetAiPlayers", Fault::Nonsense, 2);
    line->Reply("GetPatchSegments", R"({"playerId":"patient","segments":["early"]})"); // objects, but as texts
    // The value is itself a text of JSON, hence the escaped quotes. The 77 is looked for at the
    // end to show that the patch has arrived.
    line->Reply("GetPatchedTitleData", R"({"MasterSettings":"{\"maxConnectionTime\":77}"})");
    Begin({"--players", "1"});
    ASSERT_TRUE(Reaches(MasterState::ListeningForClients, 20));
    Guest& guest = Come("patient");
    ASSERT_TRUE(Until([&] { return guest.config != nullptr; }, 60));
    // Sides of equal size show that the bots came in spite of two useless answers.
    EXPECT_EQ(guest.config->m_TeamDescriptors[0].competitors.size(),
              guest.config->m_TeamDescriptors[1].competitors.size());
    EXPECT_EQ(GamePlayFab::Get<PTD_MasterSettings>()->maxConnectionTime, 77);
}

TEST_F(ServerMatch, EndsWhenTheBackendIsGoneWhilePlayersWait) {
    LogCapture log;
    // More failures than the test has time for, so the backend stays away to the end.
    line->Break("GetAiPlayers", FaultyTransport::Fault::NoLine, 1000);
    Begin({"--players", "1"});
    ASSERT_TRUE(Reaches(MasterState::ListeningForClients, 20));
    Come("a");
    // For 50 seconds the server keeps trying; within the next 20 it has to give up.
    world.Run(50 * 50);
    EXPECT_FALSE(Loop::IsQuitRequested()) << "it may come back";
    EXPECT_TRUE(Until([] { return Loop::IsQuitRequested(); }, 20));
    // Reads the mark of failure and clears it in one step, as it is static and would otherwise
    // still be set in the next test.
    EXPECT_TRUE(std::exchange(GameFsmMaster::s_bFailed, false));
}

TEST_F(ServerMatch, KeepsWhatPlayersEarnedUntilTheBackendIsBack) {
    LogCapture log;
    Begin({"--mode", "gm_dogfight", "--players", "1"});
    ASSERT_TRUE(Reaches(MasterState::ListeningForClients, 20));
    Guest& guest = Come("a");
    ASSERT_TRUE(Until([&] { return guest.config != nullptr; }, 10));
    guest.Send(std::make_shared<NC_ClientReady>("a"));
    ASSERT_TRUE(Until([&] { return guest.start != nullptr; }, 10));
    ASSERT_TRUE(Reaches(MasterState::Match, 10));
    // Fifteen tries fail and the sixteenth gets through, which is the count checked at the end.
    line->Break("EndBattleServer", FaultyTransport::Fault::NoLine, 15);
    master->gameMode()->TriggerEndGame({"Fleet_1", GameMode::c_TimeExpired});
    ASSERT_TRUE(Until([&] { return guest.end != nullptr; }));
    EXPECT_TRUE(Until([&] { return !guest.client->bIsConnected(); }, 15)) << "he need not wait for it";
    // Far longer than the guest had to wait: the server stays for its repeated tries after he has
    // gone.
    ASSERT_TRUE(Until([] { return Loop::IsQuitRequested(); }, 400));
    EXPECT_EQ(line->CountOf("EndBattleServer"), 16);
}

// Says yes to both calls but never uses the callbacks, so the server remains in
// StartingGameSession.
struct PatientHost : MatchHosting { // has no match for its server yet
    bool Initialize() override { return true; }
    bool ProcessReady(int, Callbacks) override { return true; }
};
TEST_F(ServerMatch, WhoComesBackToAServerThatBeganAnewHearsThatHisMatchIsOver) {
    LogCapture log;
    // Has to be in place before the scene is loaded, since the server turns to its host from
    // there.
    Services::Set<MatchHosting>(std::make_unique<PatientHost>());
    SetOptions({"--port", "0"});
    Scenes::Load("Server_Main");
    world.Run(10);
    master = FindComponent<GameFsmMaster>();
    ASSERT_EQ(master->fsmState(), MasterState::StartingGameSession);
    EXPECT_EQ(Come("lost").answer->m_RejectionReason, NC_ClientAccept::RejectionReason::GameEnded);
    // Puts the plain hosting back, as services are shared with the tests that follow.
    Services::Set<MatchHosting>(std::make_unique<MatchHosting>());
}

TEST_F(ServerMatch, WithoutAHostNobodyGetsIn) {
    LogCapture log;
    // Loaded without Begin, so there is neither "--lan" nor a host; the port below zero shows that
    // no door was opened.
    Scenes::Load("Server_Main");
    EXPECT_TRUE(Until([] { return Loop::IsQuitRequested(); }, 2));
    EXPECT_LT(Network::server()->serverPort(), 0);
}

} // namespace
} // namespace backend
