/*
 * Checks the height grid against a small coast of box colliders whose tops are known by
 * arithmetic. A test builds the Coast first, since ReSample takes its heights from the colliders
 * in the world, and then asks the data or the manager. The first test walks the grid at several
 * steps; the second asks for altitudes without a manager, without a map and with one.
 */
#include "game/match/combat/altimetry.h"
#include "engine/objects/layers.h"

#include "engine/objects/loop.h"
#include "engine/physics/collider.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// Steps of land along x and z; behind x = 60 the sea, with a house in it at the far corner.
struct Coast : TestWorld {
    Coast() {
        // The boxes are centred on height 0, so a top lies at half the box's height: 10 + 10 * x +
        // z. The highest is x = 5, z = 2 with 62.
        for (int x = 0; x < 6; ++x)
            for (int z = 0; z < 3; ++z)
                Block(LayerGround, {float(x) * 10 + 5, 0, float(z) * 10 + 5}, {10, float(20 + 20 * x + 2 * z), 10});
        Block(LayerSea, {160, -10, 50}, {200, 20, 200})->bTrigger = true;
        // Covers x from 101 to 107 and z from 22 to 28, with its top at 5.
        Block(LayerProps, {104, 0, 25}, {6, 10, 6});
    }
    BoxCollider* Block(int i_Layer, const Vector3& i_Center, const Vector3& i_Size) {
        SceneObject* object = SceneObject::Make("Block");
        object->SetLayer(i_Layer);
        object->transform().SetPosition(i_Center);
        auto* box = object->AddComponent<BoxCollider>();
        box->size = i_Size;
        box->Rebuild();
        return box;
    }
};

TEST(Altimetry, HeightsLieWhereTheyAreAskedForWhateverTheStep) {
    Coast coast;
    for (float step : {10.f, 7.f, 3.3f}) { // 7 and 3.3 do not fit into 104 x 25
        auto data = std::make_shared<AltimetryData>(Vector2{1, 1}, Vector2{104, 25});
        data->ReSample(step, 500, LayerSea, LayerGround, ~0u);
        // Asks at the grid's own points, because between two of them a step of the land is
        // interpolated.
        for (float at = 1; at < 59; at += data->stepX())
            EXPECT_NEAR(data->GetHeightmapValue(at, 1), 10 + 10 * std::floor(at / 10), 0.01f) << step << " at " << at;
        EXPECT_NEAR(data->GetHeightmapValue(1, 25), 12, 0.01f) << step;     // the far edges are part of the map
        EXPECT_NEAR(data->GetHeightmapValue(5000, 5000), 5, 0.01f) << step; // and go on for ever
        EXPECT_EQ(data->GetSeaFactor(-5, 1), 0);
        EXPECT_EQ(data->GetSeaFactor(104, 1), 1);
        EXPECT_EQ(data->GetSeaFactor(104, 25), 0); // the house
        EXPECT_NEAR(data->surface().max, 62, 0.01f);
    }
}

TEST(Altimetry, AltitudesCountFromTheSeaAndNeedAMap) {
    Coast coast;
    EXPECT_EQ(AltimetryManager::GetAltitudeMain(5, 5), 0);
    auto* manager = SceneObject::Make("Altimetry")->AddComponent<AltimetryManager>();
    manager->SetSeaLevel(4);
    EXPECT_EQ(AltimetryManager::GetAltitudeMain(5, 5), 0);
    // A map without extent: wherever it is asked, even at NaN, it gives the height 10, less the
    // sea level 4.
    auto single = std::make_shared<AltimetryData>(Vector2{5, 5}, Vector2{5, 5});
    single->ReSample(10, 500, LayerSea, LayerGround, ~0u);
    manager->Initialize(single);
    EXPECT_NEAR(AltimetryManager::GetAltitudeMain(5, 5), 6, 0.01f);
    EXPECT_NEAR(AltimetryManager::GetAltitudeMain(std::nanf(""), 900), 6, 0.01f);
}

} // namespace
} // namespace game
