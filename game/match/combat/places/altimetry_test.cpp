/*
 * Checks the altimetry against the land it was sampled from, first on a made-up island and then on
 * a map from the assets. The tests cover the grid alone, the manager before and after it gets
 * data, and the path by which a map hands over its heights and levels.
 */
#include "game/match/combat/places/altimetry.h"

#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/land_shape.h"
#include "game/match/combat/places/map_references.h"

#include <gtest/gtest.h>

#include <cmath>

namespace game {
namespace {

// One round hill in the sea, 200 m high.
struct Island : TestWorld {
    LandShape land;
    Island() {
        land.size = 2000;
        land.cells = 100;
        land.roughness = 0;
        Hill hill;
        hill.center = {-300, 200};
        hill.radius = 500;
        hill.height = 200;
        land.hills = {hill};
        // This land is filled in by hand instead of being loaded, so the call has to follow once
        // the fields are set.
        land.OnLoaded();
    }
};

TEST(Altimetry, HeightsLieWhereTheyAreAskedForWhateverTheStep) {
    Island island;
    for (float step : {10.f, 27.f, 33.3f}) { // the last two do not fit into 2000
        const AltimetryData data(island.land, step);
        // Strides of whole steps hit the samples themselves, so interpolation adds no error and
        // the tolerance can be small.
        for (float x = -1000; x <= 1000; x += data.stepX() * 7) {
            const float z = -1000 + data.stepY() * 30;
            EXPECT_NEAR(data.GetHeightmapValue(x, z), std::max(0.f, island.land.Height(x, z)), 0.01f)
                << step << " " << x;
        }
        EXPECT_EQ(data.GetHeightmapValue(5000, 5000), data.GetHeightmapValue(1000, 1000)); // and goes on for ever
        EXPECT_EQ(data.GetSeaFactor(-300, 200), 0);
        EXPECT_NEAR(data.GetSeaFactor(900, -900), 1, 1e-5f);
        // The summit may lie between samples, so the highest sample can be a little lower.
        EXPECT_NEAR(data.surface().max, island.land.highest(), 5);
        EXPECT_EQ(data.surface().min, 0);
    }
}

TEST(Altimetry, AltitudesCountFromTheSeaAndNeedAMap) {
    Island island;
    EXPECT_EQ(AltimetryManager::GetAltitudeMain(-300, 200), 0);
    auto* manager = SceneObject::Make("Altimetry")->AddComponent<AltimetryManager>();
    manager->SetSeaLevel(4);
    // Without heights the answer is 0, not -4: the sea level is subtracted from real samples
    // alone.
    EXPECT_EQ(AltimetryManager::GetAltitudeMain(-300, 200), 0);
    EXPECT_EQ(AltimetryManager::maxAltitudeMain(), 0);
    manager->Initialize(std::make_shared<AltimetryData>(island.land, 10.f, 4.f));
    EXPECT_NEAR(AltimetryManager::GetAltitudeMain(-300, 200), island.land.Height(-300, 200) - 4, 0.1f);
    // A NaN coordinate falls back to the first column, which lies at x = -1000.
    EXPECT_EQ(AltimetryManager::GetAltitudeMain(std::nanf(""), 900), AltimetryManager::GetAltitudeMain(-1000, 900));
}

TEST(Altimetry, TheMapHasItsHeightsReadyAndSaysItsLevels) {
    TestWorld world;
    Ref<LandShape> land = Assets::Load<LandShape>("maps/malta-small/land");
    ASSERT_TRUE(land && Instantiate("maps/malta-small/anchors"));
    SceneObject::Make("Altimetry")->AddComponent<AltimetryManager>()->TakeFromMap();
    EXPECT_TRUE(AltimetryManager::bInitializedMain());
    EXPECT_EQ(AltimetryManager::envSeaLevelMain(), 0);
    EXPECT_GT(AltimetryManager::envSafeFlightAltitudeMain(), AltimetryManager::maxAltitudeMain());
    float worst = 0;
    for (float x = -3000; x < 3000; x += 37)
        for (float z = -3000; z < 3000; z += 41)
            worst =
                std::max(worst, std::abs(AltimetryManager::GetAltitudeMain(x, z) - std::max(0.f, land->Height(x, z))));
    EXPECT_LT(worst, 15); // a cliff between two samples
}

} // namespace
} // namespace game
