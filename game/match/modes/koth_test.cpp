/*
 * Plays matches over three control points between west and east and checks who wins, why and when.
 * Hill loads the tables and parameters; a test may still change parameters before Begin, which
 * configures the mode, places the points and starts. Then Hold hands points to teams and Run moves
 * the match on, 50 steps to a second. With two teams a score changes by the difference of what
 * they earn, and the expected times follow from that.
 */
#include "game/match/modes/koth.h"

#include "game/match/combat/places/control_point.h"
#include "game/match/network/network_snapshot.h"
#include "game/match/rules/match_world.h"

namespace game {
namespace {

// Points without a garrison: nobody has to shoot to take them. Each earns 1 a second; 50 more than at the beginning win.
struct Hill : MatchWorld {
    explicit Hill(bool i_bTotalScore = true) : MatchWorld("Koth", {}) {
        GamePlayFab::Get<PTD_KothScoreConfig>()->Parse(
            R"([{"numObjectives":3,"scorePerSecond":1},{"numObjectives":1,"scorePerSecond":1},
            {"numObjectives":2,"scorePerSecond":1}])");
        if (i_bTotalScore)
            GamePlayFab::Get<PTD_KothTotalScoreConfig>()->Parse(R"([{"numObjectives":1,"multiplier":1}])");
        config->SetParameter("gm-koth_gameDuration", 100.f);
        config->SetParameter("gm-koth_winForControlPointsTime", 10.f);
    }
    void Begin() {
        Configure();
        for (int32_t i = 0; i < 3; ++i) {
            auto data = std::make_shared<ControlPointSpawnData>();
            data->controlPointId = i;
            Network::InstantiateObject("|network|p_ControlPoint|", {}, {}, {data});
        }
        Start();
    }
    KothGameMode& koth() const { return dynamic_cast<KothGameMode&>(*mode); }
    void Hold(const std::string& i_Holders) { // "we-": the first is west's, the second east's
        for (int i = 0; i < int(i_Holders.size()); ++i) {
            // Any letter but w and e gives an empty name, so the point is nobody's. The place in
            // the string is the point's id, so three letters are the limit.
            const char* team = i_Holders[size_t(i)] == 'w' ? "west" : i_Holders[size_t(i)] == 'e' ? "east" : "";
            ControlPointManager::GetControlPointByIdMain(i)->ChangeControl(team);
        }
    }
};

struct Situation {
    const char *name, *holders, *later; // after ten seconds
    float winTime;
    const char *winner, *reason;
    float time; // s after which it ends
};
class KothEnd : public testing::TestWithParam<Situation> {};
TEST_P(KothEnd, IsFound) {
    const Situation& s = GetParam();
    Hill world;
    world.config->SetParameter("gm-koth_winForControlPointsTime", s.winTime);
    world.Begin();
    for (int i : {0, 1}) world.Launch(i);
    world.Hold(s.holders);
    world.Run(500);
    world.Hold(s.later);
    // Wrapped in a string because two const char* would be compared by address.
    if (s.reason == std::string("Annihilation")) world.Destroy(0);
    // 5500 steps are 110 s, more than the 100 s of a match, so one that does not end fails the
    // assertion instead of looping on.
    for (int i = 0; i < 5500 && !world.mode->bGameEnded(); ++i) world.Run();
    ASSERT_TRUE(world.mode->bGameEnded());
    EXPECT_EQ(world.mode->end().winnerTeamName, s.winner);
    EXPECT_EQ(world.mode->NameOfEnd(world.mode->end().reason), s.reason);
    EXPECT_NEAR(world.mode->gameTime(), s.time, 1);
}
// The second holding counts from 10 s on. TwoOfThree: 50 / 2 = 25 s. AllForAWhile: 10 x 2 + 9 x 3
// = 47, still short of 50 when the 9 s of holding all are over, at 19 s. OneTakenBackInTime: 10 x
// 3 = 30, then 2 - 1 = 1 a second for the missing 20, so 30 s. MoreForLonger: east leads by its
// first 10 s, after which both earn the same until the time is over.
INSTANTIATE_TEST_SUITE_P(All, KothEnd,
                         testing::Values(Situation{"TwoOfThree", "ww-", "ww-", 200, "west", "Score", 25},
                                         Situation{"TwoAgainstOne", "wwe", "wwe", 200, "west", "Score", 50},
                                         Situation{"AllForAWhile", "-ee", "eee", 9, "east", "Supremacy", 19},
                                         Situation{"AllButTooLate", "eee", "eee", 100, "east", "Score", 16.7f},
                                         Situation{"OneTakenBackInTime", "www", "wwe", 12, "west", "Score", 30},
                                         Situation{"MoreForLonger", "-e-", "we-", 50, "east", "TimeExpired", 100},
                                         Situation{"NobodyLeft", "www", "wwe", 50, "east", "Annihilation", 10}),
                         [](const auto& i_Info) { return i_Info.param.name; });

TEST(Koth, EqualsDrawLotsAndAreToldSo) {
    for (const char* holders : {"w-e", "wwe"}) {
        Hill world;
        world.config->SetParameter("gm-koth_gameDuration", 20.f);
        world.Begin();
        // With w-e both earn 1 a second and lose 1 to the other, so they are level when the 20 s
        // are over; 1100 steps are 22 s.
        world.Hold(holders);
        world.Run(1100);
        ASSERT_TRUE(world.mode->bGameEnded());
        const std::string key = world.mode->DescribeEnd(world.mode->end(), true).description;
        EXPECT_EQ(key.find("_tie_") != std::string::npos, holders == std::string("w-e")) << key;
    }
}

TEST(Koth, WithoutATotalNobodyWinsByScore) {
    Hill world(false);
    world.Begin();
    world.Hold("ww-");
    world.Run(1000);
    EXPECT_FALSE(world.mode->bGameEnded());
}

TEST(Koth, WhoJoinsLateSeesTheSameMatch) {
    Hill world;
    world.config->SetParameter("gm-koth_winForControlPointsTime", 15.f);
    world.Begin();
    world.master().RequestAircraft(world.player(0), 0);
    world.Hold("eew");
    world.Run(100);
    world.Hold("eee");
    world.Run(100);
    NC_FullSync sync;
    world.master().FullSync_Extract(sync);
    sync.m_Timestamp = Network::serverTime();
    Network::DestroyObject(
        &ControlPointManager::GetControlPointByIdMain(1)->object()); // its record is read all the same
    world.Run(52);

    auto* late =
        Network::InstantiateObjectWithTag("game_mode", "|modes|p_GameMode_Koth|", {}, {})->GetComponent<KothGameMode>();
    for (const auto& player : world.mode->players()) late->AddPlayerInstance(player->competitor());
    late->ReadConfig(*world.config);
    late->ApplySync(sync.m_Timestamp, sync.m_CustomGameData);
    const auto flown = [](const GameMode& i_Mode) {
        return i_Mode.GetPlayerInstanceByIndex(0)->GetHangarSlotData(0)->flightTime;
    };
    EXPECT_GT(flown(*world.mode), 3);
    EXPECT_NEAR(flown(*late), flown(*world.mode), 0.1f) << "his aircraft has flown on while he loaded";
    EXPECT_EQ(late->winningForControlPointsTeamName(), "east");
    // Holding all began 2 s before the sync: 15 - 2 = 13 s were left then, and 52 steps or 1.04 s
    // later about 12. The late side gets there only if it counts the time since the timestamp.
    EXPECT_NEAR(late->winningForControlPointsRemainingTime(), 12, 0.1f);
    EXPECT_EQ(late->scores().maxScore(), 100);
    EXPECT_NEAR(late->scores().teams()[1].current, world.koth().scores().teams()[1].current, 0.2f);
    EXPECT_EQ(ControlPointManager::GetControlPointByIdMain(2)->GetTeamDataByTeamName("west")->numConquests(), 1);
}

} // namespace
} // namespace game
