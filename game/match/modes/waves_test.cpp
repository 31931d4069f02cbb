/*
 * Checks that WaveDirector draws equal waves from equal seeds, even when documents have gaps, and
 * that its counts and armor round as intended. Describe turns a whole draw into text, so that two
 * draws are compared with one string comparison and a failure shows what came. The documents are
 * parsed before Setup, which reads them while drawing.
 */
#include "game/match/modes/waves.h"

#include "game/match/rules/match_world.h"
#include "game/titledata/match/maps.h"

namespace game {
namespace {

// One line for each aircraft, starting with the indices that make up its pilot's id.
std::string Describe(const WaveDirector& i_Director) {
    std::string text;
    i_Director.ForAllAircrafts([&](const WaveAircraft& a, int g, int w, int i) {
        text += SafeFormat("{0}_{1}_{2} {3} {4}{5} at {6}", g, w, i, a.aircraft.aircraftId, a.aircraft.engine.id,
                           a.aircraft.engine.level, ToText(a.spawnPosition));
        for (const auto& gun : a.aircraft.guns) text += " " + gun.socketId + gun.gunId + std::to_string(gun.level);
        text += "\n";
    });
    return text;
}

// Every peer draws alike, also from documents that lack something.
TEST(Waves, AreTheSameForAllPeers) {
    MatchWorld world("TotalDefense", {});
    GamePlayFab::Get<PTD_AircraftsPurchase>()->Parse(
        R"([{"id":"whole","t":0,"sE":"e1|e2","sF":"f","sA":"a"},{"id":"broken","t":0},{"id":"banned","t":0}])");
    GamePlayFab::Get<PTD_AircraftsMatch>()->Parse(
        R"([{"id":"whole","tag":"f"},{"id":"broken","tag":"lf"},{"id":"banned","tag":"f"}])");
    // The first socket redraws until it gets mg, the second has nothing but the placeholder and
    // stays empty, and the third lists no guns at all.
    GamePlayFab::Get<PTD_GunSockets>()->Parse(
        R"([{"id":"g1","arf":"whole","sG":"*|mg"},{"id":"g2","arf":"whole","sG":"*"},{"id":"g1","arf":"broken"}])");
    GamePlayFab::Get<PTD_SpawnPointsLayouts>()->Parse(R"([{"id":"pair","positions":"0;0;0|60;0;0"}])");
    GamePlayFab::Get<PTD_WaveDirectors>()->Parse(
        R"([{"id":"d","waveGroups":[{"id":"none"},{"id":"three","time":5}]}])");
    // Two of the five ids lead to no wave, so three waves are left, for the two spawn points given
    // below: the last must share a point.
    GamePlayFab::Get<PTD_WaveGroups>()->Parse(R"([{"id":"three","spawns":["w","","unknown","w","w"]}])");
    GamePlayFab::Get<PTD_Waves>()->Parse(
        R"([{"id":"w","teamLayout":"pair","numFighters":3,"numBombers":1,"numBosses":1,"bannedAircrafts":["banned"]}])");
    auto draw = [](int i_Seed) {
        WaveDirector director;
        director.Setup("d", 2, i_Seed, {{1000, 0, 0}, {2000, 0, 0}});
        // Three waves of three fighters. No aircraft is tagged b and no bosses are parsed here, so
        // the bomber and the boss add nothing. The layout has two positions, so one fighter of
        // each wave gets the fallback place.
        EXPECT_EQ(director.waveAircraftCount(), 9);
        return Describe(director);
    };
    const std::string waves = draw(7);
    EXPECT_EQ(waves, draw(7));
    EXPECT_NE(waves, draw(8));
    // The group stands second in its document, after one without a record, so its index is 1. The
    // last line is the third aircraft of the third wave.
    EXPECT_TRUE(waves.starts_with("1_0_0 ") && waves.find("1_2_2 ") != std::string::npos) << waves;
    EXPECT_TRUE(waves.find("g1mg") != std::string::npos && waves.find(" g2") == std::string::npos) << waves;
}

TEST(Waves, TellHowManyMustFallBeforeTheNext) {
    MatchWorld world("TotalDefense", {});
    GamePlayFab::Get<PTD_WaveDirectors>()->Parse(R"([{"id":"d","waveGroups":[{"id":"ten"},{"id":"six"}]}])");
    GamePlayFab::Get<PTD_WaveGroups>()->Parse(R"([{"id":"ten","spawns":["10"]},{"id":"six","spawns":["6"]}])");
    GamePlayFab::Get<PTD_Waves>()->Parse(R"([{"id":"10","numFighters":10},{"id":"6","numFighters":6}])");
    WaveDirector director;
    director.Setup("d", 0, 1, {{}});
    // At 0.75, 10 aircraft give 7.5, rounded to 8, and 6 give 4.5, rounded to 4, so 12 together.
    // The indices -1 and 2 lie outside the two groups.
    const struct { int index, toDestroy, released; } cases[] = {{-1, 0, 0}, {0, 8, 10}, {1, 12, 16}, {2, 0, 0}};
    for (const auto& c : cases) {
        const auto progress = director.GetWaveAircraftToDestroyCount(c.index, 0.75f);
        EXPECT_EQ(progress.toDestroy * 100 + progress.released, c.toDestroy * 100 + c.released) << c.index;
    }
    WaveAircraft aircraft;
    aircraft.aircraft.armor = {"armor", 1};
    // On 1000 points of armor 0.0125 adds 12.5, rounded to 12. The speed modifier must not count,
    // or the result would be far higher.
    aircraft.modifiers = {{TargetProperty::AirplaneArmor, 0.0125f}, {TargetProperty::AirplaneSpeed, 3}};
    EXPECT_EQ(aircraft.GetHp(), 1012); // half a point goes to the even side
}

} // namespace
} // namespace game
