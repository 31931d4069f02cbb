/*
 * Checks a generated landscape by what it answers: heights, woods, trees, houses, shade and its
 * painted picture. A test fills in the fields of a LandShape and calls OnLoaded, and asks its
 * questions after that; whoever changes a field later calls OnLoaded again first. The middle of
 * the land is the origin, so a size of 2000 reaches from -1000 to 1000 in x and z.
 */
#include "engine/render/land_shape.h"

#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "engine/render/land_shade.h"
#include "engine/render/trees.h"

#include <gtest/gtest.h>

#include <unistd.h>
#include <algorithm>
#include <chrono>
#include <filesystem>
#include <thread>

namespace engine {
namespace {

// A forest with a river from north to south and one clearing.
struct Forest : TestWorld {
    LandShape land;
    Forest() {
        land.size = 2000;
        land.cells = 200;
        land.edge = LandEdge::Land;
        land.seaFloor = -8;
        land.plain = 30;
        land.roughness = 0.3f;
        land.woods.cover = 1.5f;
        land.woods.height = 12;
        Course river;
        // Both ends lie 500 m outside the land, so the river has no end within it.
        river.points = {{-300, -1500}, {-300, 1500}};
        river.width = 80;
        river.banks = 40;
        land.courses = {river};
        land.clearings = {{{400, 300}, 90}};
        land.OnLoaded();
    }
};

TEST(LandShape, ARiverIsWaterAndAClearingLevelGroundWithoutTrees) {
    Forest forest;
    const LandShape& land = forest.land;
    // The sea floor is at -8, so -4 asks for real depth along the whole river and not just a wet
    // dent.
    for (float z = -900; z < 900; z += 50) EXPECT_LT(land.Height(-300, z), -4) << z;
    const float ground = land.Height(400, 300);
    // Places 60 to 70 m from the middle, well inside the radius of 90.
    for (Vector2 off : {Vector2(60, 0), Vector2(-60, 20), Vector2(0, 70)}) {
        EXPECT_NEAR(land.Height(400 + off.x, 300 + off.y), ground, 0.5f);
        EXPECT_EQ(land.Wood(400 + off.x, 300 + off.y), 0);
    }
    EXPECT_GT(land.Wood(400, 600), 0.9f);
    const float wooded = land.Height(400, 600);
    // The const reference above names this same object, so it sees the land without woods, while
    // the wooded height was taken before.
    forest.land.woods.cover = 0;
    forest.land.OnLoaded();
    EXPECT_NEAR(wooded - land.Height(400, 600), 12, 3); // the trees are part of the land: one can hit them
}

TEST(LandShape, TreesStandInWoodsAndFieldsButNotWhereSomethingElseIs) {
    Forest forest;
    LandShape& land = forest.land;
    land.woods.cover = 0.25f;
    land.towns = {{{-600, -600}, 120}, {{700, -500}, 100}};
    land.runways = {{{-650, 500}, 400, 30, 20, 30}};
    land.OnLoaded();
    const std::vector<Tree> trees = TreesIn(land, {-1000, -1000}, {1000, 1000});
    std::vector<House> houses = BuildTown(land, land.towns[0]);
    const auto count = std::count_if(trees.begin(), trees.end(), [](const Tree& t) { return t.stands == Tree::Wood; });
    EXPECT_GT(count, 300);
    // The size is made signed first, so a count that came out too large would give a negative
    // number and not a huge one.
    EXPECT_GT(std::ptrdiff_t(trees.size()) - count, 300);
    for (const Tree& tree : trees) {
        // The y of these flat vectors is the z of the world. In the runway's own frame y runs
        // along it, and 200 is half its length of 400.
        const Vector2 place(tree.foot.x, tree.foot.z), along = land.runways[0].Local(place.x, place.y);
        EXPECT_GT(tree.foot.y + tree.height, 2) << "in the river";
        EXPECT_GT((place - land.clearings[0].center).magnitude(), land.clearings[0].radius);
        for (const House& house : houses)
            EXPECT_GT((place - Vector2(house.place.x, house.place.z)).magnitude(), house.size.x / 2) << "in a house";
        EXPECT_FALSE(std::fabs(along.x) < 30 && std::fabs(along.y) < 200) << "on the runway";
    }
}

TEST(LandShape, FloesLeaveOpenWaterBetweenThemAndAPrecipiceFallsOnOneSide) {
    TestWorld world;
    LandShape land;
    land.size = 4000;
    land.cells = 400;
    land.roughness = 0;
    land.floes = {.cover = 0.6f, .size = 300, .height = 3, .lead = 30};
    land.OnLoaded();
    int ice = 0, water = 0, shore = 0;
    // The nested choice names one of three counters, and that one is raised. 400 cells a side give
    // about 160000 heights to share out.
    for (float height : land.heights()) ++(height > 1 ? ice : height < -5 ? water : shore);
    EXPECT_GT(ice, 50000);
    EXPECT_GT(water, 30000);
    EXPECT_LT(shore, 30000);
    EXPECT_LT(land.highest(), 4);

    // The cliff shortens one side: 300 of 600 m is 0.5 there, and on the other side 120 of 600 *
    // 0.4 = 240 m is 0.5 as well.
    const Hill ridge{.radius = 600, .cliff = 0.4f};
    EXPECT_NEAR(ridge.Distance(0, -300), 0.5f, 0.01f);
    EXPECT_NEAR(ridge.Distance(0, 120), 0.5f, 0.01f);
}

TEST(LandShape, ALowSunLeavesWhatLiesBehindAMountainInItsShadow) {
    TestWorld world;
    LandShape land;
    land.size = 4000;
    land.cells = 400;
    land.roughness = 0;
    land.seaFloor = -10;
    land.plain = 10;
    land.mesas = {{.outline = {.radius = 300, .height = 210}, .side = 20, .ragged = 0}};
    land.OnLoaded();
    const float rise = 0.25f; // 200 m of rock throw a shadow of 800 m
    // The level part of these directions has length 1, so rise is the tangent of the sun's height:
    // 200 / 0.25 = 800. From the rim at 300 m the shadow reaches to about 1100, between the last
    // two places asked for.
    for (Vector3 sun :
         {Vector3(1, rise, 0), Vector3(-1, rise, 0), Vector3(0, rise, 1), Vector3(0.7071f, rise, -0.7071f)}) {
        const std::vector<float> lit = ShadeLand(land, sun.normalized());
        // Metres from the middle, away from the sun; negative ones lie on the sunny side.
        auto at = [&](float i_Away) {
            // With the sun at x = 1, 500 m away is column (2000 - 500) / 10 = 150 in row 200. 400
            // cells have 401 corners in a row.
            const int x = int((2000 - sun.x * i_Away) / 10), z = int((2000 - sun.z * i_Away) / 10);
            return lit[size_t(z) * 401 + size_t(x)];
        };
        EXPECT_EQ(at(0), 1) << "on the top";
        EXPECT_EQ(at(-500), 1) << "before it";
        EXPECT_EQ(at(500), 0) << "behind it";
        EXPECT_EQ(at(950), 0);
        EXPECT_EQ(at(1250), 1) << "where the shadow ends";
    }
}

TEST(LandShape, GoesOnBeyondItsEdgeWithoutASeam) {
    Forest forest;
    const LandShape& land = forest.land;
    for (float z = -900; z < 900; z += 130) {
        EXPECT_NEAR(land.Height(999.5f, z), land.Height(1000.5f, z), 1.5f) << z;
        // Both places are 150 m from the edge at 1000, so the land is mirrored there; -3150 is 850
        // less two sizes, where the mirrored pattern comes round again.
        EXPECT_NEAR(land.Height(850, z), land.Height(1150, z), 0.01f) << z;
        EXPECT_NEAR(land.Height(850, z), land.Height(-3150, z), 0.01f) << z;
    }
}

TEST(LandShape, ItsPictureIsTheSameFromTheCache) {
    // The process number keeps test runs at the same time out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("ground_" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    Files::SetPersistentData(folder);
    {
        Forest forest;
        LandShape& land = forest.land;
        land.ground.seabed = land.ground.weed = {0.1f, 0.2f, 0.9f};
        // The clearing lands at (600 + 1000) / 2000 = 0.8 and (800 + 1000) / 2000 = 0.9 of the
        // picture. The samples below take that place and its mirror image at 0.1, so a picture
        // read upside down would differ.
        land.clearings[0].center = {600, 800};
        land.OnLoaded();
        const auto painted = GroundPicture(land, 256);
        EXPECT_GT(painted->Sample(0.35f, 0.5f).b, 0.6f); // the river
        auto isKept = [] {
            const std::vector<std::string> files = Files::List(Files::cache());
            return files.size() == 1 && files.front().ends_with(".jpg");
        };
        // Waits up to 5 s for the file to appear, as it need not be there when GroundPicture
        // returns.
        for (int i = 0; i < 500 && !isKept(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
        ASSERT_TRUE(isKept());
        const auto read = GroundPicture(land, 256);
        for (Vector2 at : {Vector2(0.8f, 0.9f), Vector2(0.8f, 0.1f), Vector2(0.35f, 0.3f), Vector2(0.1f, 0.6f)}) {
            const Color a = painted->Sample(at.x, at.y), b = read->Sample(at.x, at.y);
            // JPEG loses a little, so the colours are near and not equal.
            EXPECT_NEAR(a.r, b.r, 0.09f) << at.x << " " << at.y;
            EXPECT_NEAR(a.b, b.b, 0.09f) << at.x << " " << at.y;
        }
    }
    Files::SetPersistentData("");
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace engine
