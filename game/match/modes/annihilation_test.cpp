/*
 * The tests play short matches in a simulated world, where numbered players hit numbered targets
 * or each other, and then compare the end, the leader, the scores and the results. The table of
 * situations covers each way a match can end, with the damage chosen so that a wrong rule would
 * name another winner. Further tests cover the hidden leader, the numbering of targets, the worth
 * of targets against aircraft, and the state handed to a latecomer.
 */
#include "game/match/modes/annihilation.h"

#include "game/match/modes/ground_targets.h"
#include "game/match/modes/objectives_world.h"
#include "game/match/network/network_snapshot.h"

namespace game {
namespace {

struct Situation {
    const char* name;
    void (*happens)(ObjectivesWorld&); // west has the targets 0 and 1 and the player 0, east 2, 3 and player 1
    const char *winner, *reason;
    // Left at zero, it means that the match must end at once, within the tolerance of one second.
    float time = 0; // s after which it ends
};
class AnnihilationEnd : public testing::TestWithParam<Situation> {};
TEST_P(AnnihilationEnd, IsFound) {
    const Situation& s = GetParam();
    ObjectivesWorld world("Annihilation", {});
    world.Begin({"west", "west", "east", "east"});
    for (int i : {0, 1}) world.Launch(i);
    // Both players fly and all targets stand, so an end here would come from the setup and not
    // from the situation.
    EXPECT_FALSE(world.mode->bGameEnded());
    s.happens(world);
    // The limit keeps a match that never ends from hanging the test; it must leave room for the
    // cases that last 100 s.
    for (int i = 0; i < 5500 && !world.mode->bGameEnded(); ++i) world.Run();
    ASSERT_TRUE(world.mode->bGameEnded());
    EXPECT_EQ(world.mode->end().winnerTeamName, s.winner);
    EXPECT_EQ(world.mode->NameOfEnd(world.mode->end().reason), s.reason);
    EXPECT_NEAR(world.mode->gameTime(), s.time, 1);
    GameModeResults results;
    world.mode->FillResults(results);
    // Only this one situation is a tie settled in the air, and it is found by its name: whoever
    // renames it must change it here, too. The string makes this a comparison of text, not of
    // pointers.
    EXPECT_EQ(results.bEvenTargets, s.name == std::string("EqualTargetsAndHarderHits"));
}
// Both are more than enough to destroy one target or one aircraft: a target has 200 health, so
// hits of 150 elsewhere leave 50.
constexpr float c_All = 250, c_Aircraft = 5000;
INSTANTIATE_TEST_SUITE_P(
    All, AnnihilationEnd,
    testing::Values(Situation{"AllTargetsFell",
                              [](auto& w) {
                                  // West's target is damaged but survives, while both of east's
                                  // fall.
                                  w.Hit(0, 150, 1);
                                  w.Hit(2, c_All, 0);
                                  w.Hit(3, c_All, 0);
                              },
                              "west", "GroundTargets"},
                    Situation{"AllOfBothAtOnce",
                              [](auto& w) {
                                  // All four fall before the mode checks again, so neither side
                                  // may win by being looked at first.
                                  for (int i : {0, 1}) w.Hit(i, c_All, 1);
                                  for (int i : {2, 3}) w.Hit(i, c_All, 0);
                                  // The only damage to an aircraft, and so what decides for east.
                                  // Without it both would be equal, and the first team, west,
                                  // would win.
                                  w.Shoot(0, 100, 1);
                              },
                              "east", "GroundTargets"},
                    Situation{"NoAircraftLeft",
                              [](auto& w) {
                                  // West has the healthier targets when it loses its only
                                  // aircraft, so this also shows that a lost fleet outweighs them.
                                  w.Hit(2, 150, 0);
                                  w.Shoot(0, c_Aircraft, 1);
                              },
                              "east", "DestroyFleet"},
                    Situation{"NoAircraftLeftAtAll",
                              [](auto& w) {
                                  // This makes east's targets the worse ones, which must decide
                                  // once nobody flies.
                                  w.Hit(2, 50, 0);
                                  // The damage names no player, so no kill or hit in the air can
                                  // influence the winner.
                                  const auto nobody =
                                      EntityHealthUtils::BuildDamage("", c_Aircraft, DamageType::Generic);
                                  for (int i : {0, 1})
                                      w.player(i).currentAircraftGo()->template GetComponent<EntityHealth>()->AddDamage(
                                          nobody);
                              },
                              "west", "DestroyFleet"},
                    Situation{"BetterTargetsInTheEnd",
                              [](auto& w) {
                                  w.Hit(1, 150, 1); // what still stands mends itself
                                  // West hits harder in the air, 20 against 10, yet must lose,
                                  // because that counts only between equal targets.
                                  w.Shoot(1, 20, 0);
                                  w.Shoot(0, 10, 1);
                              },
                              "east", "TimeExpired", 100},
                    Situation{"EqualTargetsAndHarderHits",
                              [](auto& w) {
                                  // No target is touched, so the 20 that east deals in the air
                                  // against 10 decide.
                                  w.Shoot(1, 10, 0);
                                  w.Shoot(0, 20, 1);
                              },
                              "east", "TimeExpired", 100}),
    [](const auto& i_Info) { return i_Info.param.name; });

TEST(Annihilation, WhoLeadsIsToldWhenTheTargetsLeftHideIt) {
    ObjectivesWorld world("Annihilation", {});
    world.Begin({"west", "west", "east", "east"});
    for (int i : {0, 1}) world.Launch(i);
    const auto* mode = dynamic_cast<const AnnihilationGameMode*>(world.mode);
    // The hits add up from one call to the next, so the order of the expectations below matters. A
    // damage of 0 only lets the world run on.
    auto leaderAfter = [&](int i_Target, float i_Damage, int i_By) {
        world.Hit(i_Target, i_Damage, i_By);
        world.Run();
        const auto leader = mode->FindHiddenLeader();
        return leader ? leader->teamName + (leader->bByTargets ? "" : " in the air") : "";
    };
    EXPECT_FALSE(mode->FindHiddenLeader()) << "nobody has done anything";
    world.Shoot(0, 20, 1);
    EXPECT_EQ(leaderAfter(0, 0, 1), "east in the air") << "all targets are untouched";
    // West's targets have about 50 + 200 left against 400.
    EXPECT_EQ(leaderAfter(0, 150, 1), "east") << "two stand on both sides";
    // West now has about 250 in two targets, east 200 in one: the count agrees with the health, so
    // there is nothing hidden.
    EXPECT_EQ(leaderAfter(2, c_All, 0), "") << "west leads, and everybody sees that it has a target more";
    EXPECT_EQ(leaderAfter(1, 150, 1), "east") << "one target of 200 against two of 50 each";
}

// Everybody finds a target by its number alone, and a group that is missing gives its place to no other team.
TEST(Annihilation, TargetsAreNumberedOverAllTeams) {
    ObjectivesWorld world("Annihilation", {});
    Instantiate("maps/malta-small/anchors");
    world.Configure();
    std::vector<std::vector<PlacedUnitGroup>> targets(2);
    targets[0] = std::vector<PlacedUnitGroup>(10, {"trucks", {}});
    // The fourth group cannot be placed. It leaves a gap in the group numbers, but none in the
    // target numbers or names.
    targets[0][3].unitGroupId = "unknown";
    targets[1] = {{"trucks", {}}};
    world.mode->StartRoutine(GroundTargets::Place(targets));
    // Placing is a routine, so it needs some time before the targets can be listed.
    world.Run(20);
    std::string all;
    GroundTargets::ForAll([&](const GroundTarget& target) {
        all += std::to_string(target.groundTargetId()) + target.groundTargetName() +
               std::to_string(target.referenceUnitGroup()->groupId()) + target.referenceTeam()->teamName()[0] + " ";
    });
    // Each entry is target number, name, group number and first letter of the team. After 2C3w
    // comes 3D5w, since group 4 is the unknown one; east's only group is the eleventh, whatever
    // west lost.
    EXPECT_EQ(all, "0A1w 1B2w 2C3w 3D5w 4E6w 5F7w 6G8w 7H9w 8I10w 9A11e ");
}

TEST(Annihilation, TargetsAreWorthAsMuchAsAircraft) {
    ObjectivesWorld world("Annihilation", {});
    world.Begin({"west", "east"});
    for (int i : {0, 1}) world.Launch(i);
    world.Hit(1, c_All, 0);
    world.Run();
    const GameModeResults& results = world.mode->results();
    const PlayerResults& player = results.teams[0].players[0];
    // Twice the 1000 hp of the enemy's aircraft: half for the aircraft, half for the targets.
    EXPECT_EQ(results.teams[0].referenceMaxScore, 2000);
    EXPECT_EQ(player.counts.score, 1000); // two trucks are all that east has, and its aircraft has as much
    EXPECT_EQ(player.counts.groundTargetsDestroyed, 1);
    // Three counts are packed into one number: 2 targets in all, 1 of its own, 1 of the enemy.
    EXPECT_EQ(
        results.numGroundTargets * 100 + results.teams[0].groundTargets * 10 + results.teams[0].enemyGroundTargets,
        211);
    // The results must survive the way to JSON and back without loss.
    EXPECT_EQ(FromJson<GameModeResults>(results.ToJson()), results);
}

TEST(Annihilation, WhoJoinsLateSeesTheSameMatch) {
    ObjectivesWorld world("Annihilation", {});
    world.Begin({"west", "east"});
    for (int i : {0, 1}) world.Launch(i);
    world.Hit(1, 150, 0);
    world.Run(50);
    NC_FullSync sync;
    world.master().FullSync_Extract(sync);
    // This copy of the mode is created after the damage was done, so it can know of it only
    // through the sync data. It gets its players and rules first, then the state.
    auto* late = Network::InstantiateObjectWithTag("game_mode", "|modes|p_GameMode_Annihilation|", {}, {})
                     ->GetComponent<AnnihilationGameMode>();
    for (const auto& player : world.mode->players()) late->AddPlayerInstance(player->competitor());
    late->ReadConfig(*world.config);
    late->ApplySync(Network::serverTime(), sync.m_CustomGameData);
    EXPECT_EQ(late->scores().teams(), dynamic_cast<AnnihilationGameMode&>(*world.mode).scores().teams());
    // Without this, two scores of zero would pass as equal.
    EXPECT_GT(late->scores().teams()[0].score, 0);
    EXPECT_EQ(late->statistics().GetPlayer("")->counts, world.mode->statistics().GetPlayer("")->counts);
}

} // namespace
} // namespace game
