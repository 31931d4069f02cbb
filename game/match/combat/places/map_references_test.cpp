/*
 * Checks a small map as a match uses it. The first test holds that two teams, each with twice as
 * many players as the map has places, begin level, apart, turned towards the centre and with no
 * hill ahead, both as the map has them and after Arrange. The second changes the light to evening
 * and back. Each makes its own TestWorld and instantiates the templates it needs, because the Main
 * accessors read from the scene.
 */
#include "game/match/combat/places/map_references.h"

#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/environment.h"
#include "engine/render/land_shape.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/match/combat/places/map_render.h"
#include "game/titledata/match/maps.h"

#include <gtest/gtest.h>

namespace game {

TEST(MapReferences, TeamsBeginFaceToFaceWithFreeAirAhead) {
    TestWorld world;
    EXPECT_EQ(MapReferences::mapCenterMain(), Vector3());
    EXPECT_FALSE(MapReferences::GetSpawnPointMain(0, 0));

    Ref<LandShape> land = Assets::Load<LandShape>("maps/malta-small/land");
    ASSERT_TRUE(land && Instantiate("maps/malta-small/anchors"));
    AircraftSpawnPoints* points = MapReferences::aircraftSpawnPointsMain();
    ASSERT_TRUE(points);
    EXPECT_GT(MapReferences::safeFlightLevelTransformMain()->position().y, land->highest());
    const Vector3 center = MapReferences::mapCenterMain();

    // Two places, about 36.4 apart (the root of 30² + 5² + 20²), which leaves a little over the 30
    // demanded below.
    PTD_SpawnPointsLayout pair{"pair", {{{0, 0, 0}, {}}, {{30, 5, -20}, {}}}};
    for (bool bArranged : {false, true}) {
        if (bArranged) {
            points->Arrange(0, {-2000, 420, 500}, center, &pair);
            // Team 1 is given the position it already has, so only its turn and its formation can
            // change.
            points->Arrange(1, points->GetRoot(1)->position(), center, &pair);
        }
        for (int team : {0, 1}) {
            ASSERT_EQ(points->GetTeamSpawnPointCount(team), 8);
            Vector3 places[16]; // a host may have larger teams than the map has places
            for (int player = 0; player < 16; ++player) {
                Quaternion turn;
                ASSERT_TRUE(points->FindPlace(team, player, places[player], turn));
                const Vector3 ahead = turn * Vector3::Forward();
                EXPECT_NEAR(ahead.y, 0, 1e-4f);
                // A dot product of 0.95 allows about 18 degrees off the centre.
                EXPECT_GT(Dot(ahead, (center - places[player]).normalized()), 0.95f) << team << " " << player;
                // Looks along the path in steps of 20, from 0 to 1980, so 100 points for each
                // player.
                for (float way = 0; way < 2000; way += 20) {
                    const Vector3 there = places[player] + ahead * way;
                    ASSERT_GT(there.y, land->Height(there.x, there.z) + 100)
                        << team << " " << player << " after " << way;
                }
                // Comparing with earlier players only tests each pair once.
                for (int other = 0; other < player; ++other)
                    EXPECT_GT(Distance(places[player], places[other]), 30) << player << " " << other;
            }
        }
    }
    // The second pass has put the second place of the layout on player 1, relative to the team's
    // root.
    EXPECT_EQ(points->GetSpawnPoint(1, 1)->localPosition(), Vector3(30, 5, -20));
    // One past the end and -1, for teams as for players, give null.
    EXPECT_FALSE(points->GetSpawnPoint(1, 8) || points->GetSpawnPoint(2, 0) || points->GetSpawnPoint(-1, 0) ||
                 points->GetSpawnPoint(0, -1));
}

TEST(MapReferences, TheMapHasAnEvening) {
    TestWorld world;
    ZoPlayFabData::InitializeMain();
    ZoGamePlayFabManager::InitializeMain();
    GamePlayFab::Get<PTD_Maps>()->Parse(R"([{"id":"m","assetName":"malta-small","conditions":"day|evening"}])");
    EXPECT_FALSE(MapRenderUtility::ApplyCondition("m", "day")); // there is no map yet
    Instantiate("maps/malta-small/world");
    const float noon = Environment::Current()->sunHeight;
    // No template is found for this condition, so the call is refused before the settings are
    // touched.
    EXPECT_FALSE(MapRenderUtility::ApplyCondition("m", "storm"));
    EXPECT_TRUE(MapRenderUtility::ApplyCondition("m", "evening"));
    world.Run();
    EXPECT_LT(Environment::Current()->sunHeight, noon);
    EXPECT_TRUE(MapRenderUtility::ApplyCondition("m", "day"));
    world.Run();
    // The heights must be exactly equal: a return to day may leave nothing of the evening behind.
    EXPECT_EQ(Environment::Current()->sunHeight, noon);
}

} // namespace game
