/*
 * Plays dogfights in a simulated world and checks the kill limit, the winner and reason, the state
 * a late joiner receives, the clock and the results. Parameters go into the MatchWorld's config
 * before Configure or Start. Then a test drives the match by hand: Launch and Destroy change who
 * flies, Run lets steps pass, and the outcome is read from the mode or its client. Fifty steps
 * make one second, as the expected clock values show.
 */
#include "game/match/modes/dogfight.h"
#include "game/match/network/network_snapshot.h"
#include "game/match/rules/match_world.h"

namespace game {
namespace {

TEST(Dogfight, TheWeakestTeamSaysHowManyKillsWin) {
    // The expected kills are part times lives, rounded, but at least one: 0.5 of 5 is 2.5 and
    // gives 2, 0.5 of 7 is 3.5 and gives 4, while 0.1 of 4 and 1 of 0 both give 1.
    struct {
        float part;
        int lives, kills;
    } cases[] = {{0.5f, 5, 2}, {0.5f, 7, 4}, {0.1f, 4, 1}, {0.6f, 10, 6}, {1, 0, 1}}; // halves go to the even number
    for (const auto& c : cases) {
        MatchWorld world("Dogfight", {.lives = c.lives});
        world.config->SetParameter("gm-dogfight_killsToWin", c.part);
        // The second team gets two aircraft more, so a limit taken from the stronger team would
        // show: 0.5 of 7 instead of 5 would give 4, not 2.
        world.config->m_TeamDescriptors[1].competitors[0].data.hangar.aircrafts[0].availability = c.lives + 2;
        world.Configure();
        EXPECT_EQ(dynamic_cast<DogfightGameMode*>(world.mode)->killsToWin(), c.kills) << c.part << " of " << c.lives;
    }
}

// Who loses his aircraft, by whom, and how much damage is done besides; then the time is over, or it isn't.
struct Situation {
    // Becomes part of the test's name, so it must be unique and consist of letters, digits or
    // underscores. IsFound also compares it with one case by text, which has to be renamed along
    // with it.
    const char* name;
    std::vector<std::pair<int, int>> losses; // player 0 is west's, 1 is east's; -1: nobody did it
    float damageByWest, damageByEast;
    bool bTimeExpires;
    const char *winner, *reason;
};
class DogfightEnd : public testing::TestWithParam<Situation> {};
TEST_P(DogfightEnd, IsFound) {
    const Situation& s = GetParam();
    MatchWorld world("Dogfight", {.lives = 4});
    world.config->SetParameter("gm-dogfight_killsToWin", 0.5f);
    world.config->SetParameter("gm-dogfight_gameDuration", 20.f);
    world.Start();
    // Victim and killer both have to fly when the loss happens, so whoever went down in the round
    // before is launched again first.
    for (auto [victim, killer] : s.losses) {
        for (int i : {0, 1}) {
            if (!world.player(i).HasAircraft()) world.Launch(i);
        }
        world.Destroy(victim, killer);
    }
    for (int i : {0, 1}) {
        if (!world.mode->bGameEnded() && !world.player(i).HasAircraft()) world.Launch(i);
    }
    for (int i : {0, 1}) {
        const float damage = i == 0 ? s.damageByWest : s.damageByEast;
        if (damage > 0)
            world.player(1 - i).currentAircraftGo()->GetComponent<EntityHealth>()->AddDamage(
                EntityHealthDamageSource::Of(world.player(i).currentAircraftGo()),
                EntityHealthUtils::BuildDamage("", damage, DamageType::Bullet));
    }
    world.Run(3);
    if (s.bTimeExpires) { // who would win now is told before
        const auto leader = dynamic_cast<DogfightGameMode*>(world.mode)->FindLeader();
        const bool bEqual = s.losses.empty() && s.damageByWest == s.damageByEast;
        EXPECT_EQ(leader ? leader->teamName : "", bEqual ? "" : s.winner);
        // West has crashed once and yet leads with 20 damage to 10. In the other cases the leader
        // is not expected to be against the score.
        EXPECT_EQ(leader && leader->bAgainstScore, s.name == std::string("CrashesCountOnlyForTheScore"));
        world.Run(1000);
    }
    ASSERT_TRUE(world.mode->bGameEnded());
    EXPECT_EQ(world.mode->end().winnerTeamName, s.winner);
    EXPECT_EQ(world.mode->NameOfEnd(world.mode->end().reason), s.reason);
}
// Half of 4 lives makes a limit of 2 kills. Two crashes reach it for the enemy, but when the time
// is over a crash doesn't outweigh damage, whereas one real kill outweighs even 500 of it.
INSTANTIATE_TEST_SUITE_P(
    All, DogfightEnd,
    testing::Values(Situation{"Kills", {{1, 0}, {0, 1}, {1, 0}}, 0, 0, false, "west", "Annihilation"},
                    Situation{"CrashesCountForTheEnemy", {{0, -1}, {0, -1}}, 0, 0, false, "east", "Annihilation"},
                    Situation{"MoreKillsAtTheEnd", {{1, 0}}, 0, 500, true, "west", "TimeExpired"},
                    Situation{"MoreDamageDecidesATie", {{1, 0}, {0, 1}}, 10, 20, true, "east", "TimeExpired"},
                    Situation{"CrashesCountOnlyForTheScore", {{0, -1}}, 20, 10, true, "west", "TimeExpired"},
                    Situation{"NobodyDidAnything", {}, 0, 0, true, "west", "TimeExpired"}),
    [](const auto& i_Info) { return i_Info.param.name; });

TEST(Dogfight, WhoJoinsLateSeesTheSameMatch) {
    MatchWorld world("Dogfight", {.teamSize = 2, .slots = 2, .lives = 2});
    world.config->SetParameter("gm-dogfight_gameDuration", 200.f);
    world.config->SetParameter("gm-dogfight_killsToWin", 1.f);
    world.Start();
    for (int i : {0, 2}) world.Launch(i, 1);
    world.Run(100);
    world.Destroy(2, 0);
    NC_FullSync sync;
    world.master().FullSync_Extract(sync);
    sync.m_Timestamp = Network::serverTime();
    size_t flying = 0; // the wreck is nobody's business
    for (const auto& player : world.mode->players()) flying += player->HasAircraft();
    EXPECT_EQ(sync.m_CustomGameSnapshots.size(), flying);

    // A second mode in the same process plays the late player's. It gets the same competitors in
    // the same order, since the checks below go by index, and it finds the same network objects,
    // so aircraft can be compared by pointer.
    SceneObject* object = Network::InstantiateObjectWithTag("game_mode", "|modes|p_GameMode_Dogfight|", {}, {});
    auto* late = object->GetComponent<DogfightGameMode>();
    for (const auto& player : world.mode->players()) late->AddPlayerInstance(player->competitor());
    late->ReadConfig(*world.config);
    late->ApplySync(sync.m_Timestamp, sync.m_CustomGameData);
    ResyncableData again;
    late->ExtractSync(again);
    ASSERT_EQ(again.paramsCount(), sync.m_CustomGameData.paramsCount());
    EXPECT_EQ(late->GetPlayerInstanceByIndex(0)->currentAircraftGo(), world.player(0).currentAircraftGo());
    // 2 slots of 2 lives are 4 aircraft, less the one destroyed.
    EXPECT_EQ(late->GetPlayerInstanceByIndex(2)->CalculateNumAircrafts(), 3);
    EXPECT_EQ(late->scores().teams(), dynamic_cast<DogfightGameMode*>(world.mode)->scores().teams());
    EXPECT_EQ(late->statistics().GetPlayer("")->counts, world.mode->statistics().GetPlayer("")->counts);
}

TEST(Dogfight, AClockThatIsAheadWaitsForTheMasters) {
    MatchWorld world("Dogfight", {});
    world.Start();
    world.Run(500);
    const float ahead = world.mode->gameTime();
    NetDataWriter writer;
    writer(ahead - 0.4f);
    NetDataReader reader(writer.bytes());
    const float now = Network::serverTime();
    world.mode->DeserializeState(now, now, false, reader);
    world.Run();
    EXPECT_GE(world.mode->gameTime(), ahead);
    // With this, 50 steps have passed since the message: the master's clock went from ahead - 0.4
    // to ahead + 0.6, and the local one must have met it without going back.
    world.Run(49);
    EXPECT_NEAR(world.mode->gameTime(), ahead + 0.6f, 0.05f);
}

TEST(Dogfight, AWholeMatchFromConfigurationToResults) {
    MatchWorld world("Dogfight", {.slots = 2});
    world.config->SetParameter("gm-dogfight_gameDuration", 100.f);
    world.config->SetParameter("gm-dogfight_killsToWin", 1.f);
    world.Start();
    auto& client = *world.mode->client();
    client.StartGame(world.mode->matchStartCmd());
    world.Run(20);
    EXPECT_EQ(client.gameState(), GameState::AircraftSelection);
    client.AircraftSelection_SelectAircraft(1);
    world.Run(5);
    ASSERT_EQ(client.gameState(), GameState::Fly);
    EXPECT_EQ(world.player(0).currentAircraftIndex(), 1);
    world.Run(200); // by then the bot has taken off
    world.Destroy(0, 1);
    world.Run(2);
    EXPECT_EQ(client.gameState(), GameState::AircraftDestroyed);
    EXPECT_EQ(client.view().destroyer.sourcePlayerId, "east0");
    world.Run(270);
    EXPECT_EQ(client.gameState(), GameState::AircraftSelection);
    world.Launch(0, 0); // he has looked too long, and is given one
    world.Run(5);
    EXPECT_EQ(client.gameState(), GameState::Fly);
    world.Destroy(0);
    world.Run(5);
    EXPECT_EQ(client.gameState(), GameState::End);
    EXPECT_FALSE(client.view().bVictory);

    const GameModeResults results = FromJson<GameModeResults>(world.mode->results().ToJson()); // as the backend has it
    EXPECT_EQ(results.winnerTeamName + " " + results.endGameReason, "east Annihilation");
    EXPECT_TRUE(results.HasPlayerWon("east0"));
    EXPECT_EQ(results.GetPlayer("")->lostAircrafts(), 2);
    EXPECT_EQ(results.GetPlayer("")->selectedAircraftIndices, (std::vector<int32_t>{1, 0}));
    EXPECT_EQ(results.GetPlayer("east0")->counts.destroyedAircrafts, 1);
    // The runs above add up to 507 steps, about 10 seconds.
    EXPECT_NEAR(results.playedTime, 10, 2);
    // A loss after the end must no longer reach the results.
    world.Destroy(1); // while the player reads how it ended
    EXPECT_EQ(world.mode->results().GetPlayer("east0")->lostAircrafts(), 0);
}

} // namespace
} // namespace game
