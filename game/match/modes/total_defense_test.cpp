/*
 * Plays defense matches step by step and checks when the raiders come, how a match ends and what a
 * late peer sees. Siege fills the title data and the map's rules in its constructor, because
 * WaveDirector::Setup looks up groups, waves and bosses by id when the waves are drawn. The tests
 * then call Begin, Launch and RunFor in that order and read the mode, with ShootWaves to clear the
 * sky. Further ends are tested as a table of Situations, which differ in the director and in what
 * happens after 25 seconds.
 */
#include "game/match/modes/total_defense.h"

#include "game/match/aircraft/aircraft.h"
#include "game/match/hud/event_messages.h"
#include "game/match/hud/waves_page.h"
#include "game/match/modes/objectives_world.h"
#include "game/match/network/network_snapshot.h"
#include "game/match/rules/parameter_fields.h"
#include "game/titledata/match/maps.h"

namespace game {
namespace {

// Four fighters of one kind in three groups, 20 s, 30 s and 30 s after each other.
struct Siege : ObjectivesWorld {
    explicit Siege(const char* i_Director = "director") : ObjectivesWorld("TotalDefense", {.teamSize = 1, .teams = 1}) {
        GamePlayFab::Get<PTD_AircraftsPurchase>()->Parse(
            R"([{"id":"fumk2","t":0,"sE":"engine","sF":"fuselage","sA":"armor"}])");
        // The tag m is among those SelectAircraftIds takes for fighters. With one aircraft in the
        // document, the draw of a kind has one possible result.
        GamePlayFab::Get<PTD_AircraftsMatch>()->Parse(R"([{"id":"fumk2","tag":"m"}])");
        std::string armors, engines; // waves draw their levels
        // CreateWaveAircraft draws levels from 1 to 5, and GetHp counts a level without a record
        // as no armor. The five records share one armor value, so the levels drawn do not change
        // the results.
        for (int level = 1; level <= 5; ++level) {
            const std::string comma = level > 1 ? "," : "";
            armors += comma + R"({"id":"armor","srv":1000,"lv":)" + std::to_string(level) + "}";
            engines += comma + R"({"id":"engine","mS":400,"rOC":6,"mA":5000,"lv":)" + std::to_string(level) + "}";
        }
        GamePlayFab::Get<PTD_ArmorsMatch>()->Parse("[" + armors + "]");
        GamePlayFab::Get<PTD_EnginesMatch>()->Parse("[" + engines + "]");
        // There is no group called none, so Setup skips that entry together with its 5 seconds.
        // The entry still uses up place 1: the groups made have the indices 0, 2 and 3 but stand
        // at positions 0, 1 and 2.
        GamePlayFab::Get<PTD_WaveDirectors>()->Parse(
            R"([{"id":"director","waveGroups":[{"id":"one","time":20},{"id":"none","time":5},{"id":"two","time":30},{"id":"one","time":30}]}])");
        GamePlayFab::Get<PTD_WaveGroups>()->Parse(
            R"([{"id":"one","spawns":["single"]},{"id":"two","spawns":["single","boss"]}])");
        GamePlayFab::Get<PTD_Waves>()->Parse(
            R"([{"id":"single","teamLayout":"line","numFighters":1},{"id":"boss","teamLayout":"line","numBosses":1}])");
        GamePlayFab::Get<PTD_WaveBosses>()->Parse(
            R"([{"tier":0,"bosses":[{"bossId":"b","aircraftId":"fumk2","engine":{"id":"engine","level":1},"armor":{"id":"armor","level":1}}]}])");
        // Each wave here has one aircraft, so CreateWave takes just the first offset, 0;0;0, and
        // the raider starts right over its spawn point.
        GamePlayFab::Get<PTD_SpawnPointsLayouts>()->Parse(R"([{"id":"line","positions":"0;0;0|60;0;0"}])");
        PTD_TotalDefenseGameModeMap map;
        map.rules.gameDuration = 100;
        map.rules.waveDirectorId = i_Director;
        map.rules.waveSpawnPoints = {{-3000, 700, 0}, {3000, 700, 0}, {0, 700, 3000}};
        // A part of 1 asks for all that have come: one raider after the first group, 1 + 2 = 3
        // after the second.
        map.rules.toNextWaveDestroyPercentage = 1;
        WriteRules(*config, map);
    }
    TotalDefenseGameMode& defense() const { return dynamic_cast<TotalDefenseGameMode&>(*mode); }
    void ShootWaves() {
        for (const auto& player : mode->players()) {
            // A group index of 0 or more marks a wave pilot. The 5000 damage is far above the
            // armor of 1000, so one hit is enough, and player 0 is given as its source so that the
            // kills are his.
            if (player->competitor().waveGroupIndex >= 0 && player->currentAircraftGo())
                player->currentAircraftGo()->GetComponent<EntityHealth>()->AddDamage(
                    EntityHealthDamageSource::Of(this->player(0).currentAircraftGo()),
                    EntityHealthUtils::BuildDamage("", 5000, DamageType::Bullet));
        }
        Run();
    }
    // Run counts steps, fifty to a second: 19.5 s are 975 steps.
    void RunFor(float i_Seconds) { Run(int(i_Seconds * 50)); }
};

TEST(TotalDefense, GroupsComeWhenItIsTimeAndTheSkyClearEnough) {
    Siege world;
    world.Begin({"west", "west"});
    world.Launch(0);
    const TotalDefenseGameMode& mode = world.defense();
    auto* messages = Instantiate("ui/match/messages")->GetComponentInChildren<UIPage_EventMessage>(true);
    messages->PostCreated();
    messages->SetGameMode(world.mode);
    auto read = [&] { // as who comes back into the air just now
        messages->OpenImmediate();
        messages->LateTick();
        const SceneObject* line = messages->object().Find("Root/Event");
        const std::string text = line->activeSelf() ? line->GetComponent<TextLabel>()->text() : "";
        messages->CloseImmediate();
        return text;
    };
    // Packs two numbers into one: 12 is the group at position 1 with two raiders alive, -10 is no
    // group yet (-1) and nobody alive.
    auto state = [&] { return mode.currentWaveIndex() * 10 + mode.GetNumWavePlayerInstancesAlive(); };
    world.RunFor(19.5f);
    EXPECT_EQ(state(), -10); // the first is never brought forward
    world.RunFor(1);
    EXPECT_EQ(state(), 1);
    EXPECT_EQ(read(), "hud_message_wave_incoming");
    EXPECT_EQ(read(), "") << "he is told once";
    EXPECT_EQ(IncomingWaves::CountToDestroy(world.mode), 0) << "it is not due yet";
    // The second group is due 30 s after the first, at about 50 s, and this takes the clock to
    // about 55 s.
    world.RunFor(35);
    EXPECT_EQ(state(), 1); // overdue, but the first still flies
    EXPECT_EQ(IncomingWaves::CountToDestroy(world.mode), 1);
    world.ShootWaves();
    world.Run(2);
    EXPECT_EQ(state(), 12);
    EXPECT_EQ(read(), "hud_message_boss_wave_incoming");
    // The id is the group's place in the document, then wave and aircraft. It starts with 2
    // although currentWaveIndex is 1, since the skipped entry counts here.
    const PlayerInstance& boss = *mode.GetPlayerInstanceByPlayerId("2_1_0");
    EXPECT_TRUE(boss.currentAircraft()->settings().bIsWaveBoss);
    EXPECT_EQ(boss.currentAircraftGo()->GetComponent<TeamComponent>()->team(), mode.wavesTeam());
    world.ShootWaves();
    world.RunFor(9.5f);
    EXPECT_EQ(state(), 10);
    world.RunFor(1); // ten seconds under a clear sky are enough
    EXPECT_EQ(state(), 21);
    EXPECT_EQ(read(), "hud_message_final_wave_incoming");
    // These are places in the document as well, hence 2 for the second group. The last one has
    // only just come.
    EXPECT_EQ(mode.destroyedWaveIndices(), (std::vector<int32_t>{0, 2}));
    world.ShootWaves();
    world.Run(2);
    ASSERT_TRUE(mode.bGameEnded());
    EXPECT_EQ(mode.Progress(*world.player(0).team()), 1); // none of what they protect was hit
    const GameModeResults& results = world.mode->results();
    const PlayerResults& player = results.teams[0].players[0];
    EXPECT_EQ(results.endGameReason + results.winnerTeamName, "AllWavesDestroyedwest");
    // One boss and four aircraft: the boss counts in both numbers.
    EXPECT_EQ(player.counts.destroyedBosses * 10 + player.counts.destroyedAircrafts, 14);
    // The four have equal armor and one of them is the boss, so the damage done to him is a
    // quarter of the score.
    EXPECT_EQ(player.counts.score, 4 * player.counts.damageDealtToBosses);
    // Three groups spawned and three destroyed; the entry without a group is not counted.
    EXPECT_EQ(results.teams[0].waves.spawned * 10 + results.teams[0].waves.destroyed, 33);
    EXPECT_EQ(FromJson<GameModeResults>(results.ToJson()), results);
}

// One row of the table: the director that draws the waves, what is done to the world after 25 s,
// and the end expected. An empty winner means the match is lost. The lambdas for happens must not
// capture anything, or they would not convert to a plain function pointer.
struct Situation {
    const char* name;
    const char* director;
    void (*happens)(Siege&);
    const char *winner, *reason;
};
class TotalDefenseEnd : public testing::TestWithParam<Situation> {};
TEST_P(TotalDefenseEnd, IsFound) {
    const Situation& s = GetParam();
    Siege world(s.director);
    world.Begin({"west", "west"});
    world.Launch(0);
    world.RunFor(25);
    s.happens(world);
    // 5500 steps are 110 s, more than the gameDuration of 100, so the loop stops even if the match
    // does not end.
    for (int i = 0; i < 5500 && !world.mode->bGameEnded(); ++i) world.Run();
    EXPECT_EQ(world.mode->end().winnerTeamName, s.winner);
    EXPECT_EQ(world.mode->NameOfEnd(world.mode->end().reason), s.reason);
    // The first character of an empty winner is zero, which picks 0. A lost match saves no
    // targets, even where just the player's aircraft was destroyed.
    EXPECT_EQ(world.mode->results().teams[0].waves.savedGroundTargets, *s.winner ? 2 : 0);
}
INSTANTIATE_TEST_SUITE_P(
    All, TotalDefenseEnd,
    testing::Values(Situation{"NothingLeftOnTheGround", "director",
                              [](Siege& w) {
                                  const auto damage = EntityHealthUtils::BuildDamage("", 500, DamageType::Generic);
                                  for (int i = 1; i <= 2; ++i)
                                      UnitManager::GetUnitGroupByIdMain(i)->ForAll(
                                          [&](Unit& unit) { unit.entityHealth()->AddDamage(damage); });
                                  // Now both ways to lose hold at once. The expected reason is
                                  // that of the ground targets, so it has to take precedence over
                                  // the lost fleet.
                                  w.Destroy(0); // in the same step
                              },
                              "", "GroundTargetsDestroyed"},
                    Situation{"NoAircraftLeft", "director", [](Siege& w) { w.Destroy(0); }, "", "TeamFleetDestroyed"},
                    Situation{"HeldOut", "director", [](Siege&) {}, "west", "TimeExpired"},
                    Situation{"NoWavesAreNotBeaten", "unknown", [](Siege&) {}, "west", "TimeExpired"}),
    [](const auto& i_Info) { return i_Info.param.name; });

TEST(TotalDefense, WhoJoinsLateSeesTheSameWaves) {
    Siege world;
    world.Begin({"west"});
    world.Launch(0);
    world.RunFor(25);
    NC_FullSync sync;
    world.master().FullSync_Extract(sync);
    // A second mode in the same process plays the late peer. It gets a competitor, the
    // configuration and the sync data, and must come to the same waves by drawing them itself.
    auto* late = Network::InstantiateObjectWithTag("game_mode", "|modes|p_GameMode_TotalDefense|", {}, {})
                     ->GetComponent<TotalDefenseGameMode>();
    late->AddPlayerInstance(world.player(0).competitor());
    late->ReadConfig(*world.config);
    late->ApplySync(Network::serverTime(), sync.m_CustomGameData);
    const TotalDefenseGameMode& mode = world.defense();
    std::vector<std::string> bundles;
    late->Bundles(bundles); // two raiders of one kind
    EXPECT_EQ(bundles,
              (std::vector<std::string>{"aircrafts/fumk2/arf_fumk2_main", "aircrafts/fumk2/arf_fumk2_skin_default"}));
    EXPECT_EQ(late->currentWaveIndex(), 0);
    EXPECT_EQ(late->nextWaveIndex(), mode.nextWaveIndex());
    EXPECT_EQ(late->nextWaveRequestTime(), mode.nextWaveRequestTime());
    const SceneObject* raider = mode.GetPlayerInstanceByPlayerId("0_0_0")->currentAircraftGo();
    // Both must point to the very same object: the late mode finds the raider that is already
    // flying by its id, and does not make another.
    EXPECT_EQ(late->GetPlayerInstanceByPlayerId("0_0_0")->currentAircraftGo(), raider);
    EXPECT_EQ(raider->GetComponent<TeamComponent>()->team(), late->wavesTeam()); // it flies there, too
}

} // namespace
} // namespace game
