// What is painted over a finished picture knows where solid things are: marks lie on them, and smoke ends softly there.
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/decal.h"
#include "engine/render/environment.h"
#include "engine/render/mesh.h"
#include "engine/render/particles.h"
#include "engine/render/render_texture.h"
#include "engine/render/scars.h"
#include "engine/render/window.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

constexpr int c_Size = 64;

// One offscreen window serves the whole suite, while each test gets a world and a camera of its
// own. The parameter goes into Picture::bSamples before anything is drawn.
class Blended : public testing::TestWithParam<bool> { // with samples, and without
protected:
    static void SetUpTestSuite() { Window::Open({.title = "Blended", .width = 64, .height = 64, .bOffscreen = true}); }
    static void TearDownTestSuite() { Window::Close(); }
    void SetUp() override {
        // This leaves SetUp before a camera is made; the test body is then skipped, but TearDown
        // still runs.
        if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
        Picture::bSamples = GetParam();
        camera = SceneObject::Make("Camera")->AddComponent<Camera>();
        camera->clear = ClearMode::Color;
    }
    // The flag is static and would otherwise carry over into later tests.
    void TearDown() override { Picture::bSamples = true; }

    static SceneObject* MakeDeck(const Vector3& i_Place) { // 10 m along each side, seen from above
        SceneObject* deck = SceneObject::Make("Deck");
        auto mesh = std::make_shared<Mesh>();
        for (const float z : {-5.f, 5.f})
            for (const float x : {-5.f, 5.f}) mesh->vertices.push_back({{x, 0, z}, Vector3::Up(), {}, Color()});
        // The corners were pushed row by row, so 1 and 2 are opposite ends of the diagonal that
        // both triangles share.
        mesh->indices = {0, 1, 2, 2, 1, 3};
        mesh->Finish();
        auto* renderer = deck->AddComponent<MeshRenderer>();
        renderer->SetMesh(mesh);
        renderer->SetMaterial(std::make_shared<Material>());
        renderer->material().bTwoSided = true;
        renderer->material().Set("_Color", Color(0.3f, 0.3f, 0.3f));
        deck->transform().SetPosition(i_Place);
        return deck;
    }
    std::vector<int> Draw() { // how bright each pixel is, the lowest row first
        RenderTexture picture(c_Size, c_Size);
        camera->target = &picture;
        Picture::Draw(*camera);
        const std::vector<uint8_t> pixels = picture.Read();
        std::vector<int> bright;
        // Sums red, green and blue, so a pixel ranges from 0 to 765; alpha is left out.
        for (size_t i = 0; i + 3 < pixels.size(); i += 4) bright.push_back(pixels[i] + pixels[i + 1] + pixels[i + 2]);
        return bright;
    }
    TestWorld world;
    Camera* camera = nullptr;
};

} // namespace

TEST_P(Blended, AMarkIsPaintedOnAShipMovesWithHerAndGoesWithHer) {
    SceneObject* ship = MakeDeck({100, 6, 40});
    // From 20 m above, 60 degrees show about 11.5 m on each side of the middle, so 32 pixels make
    // about 2.8 pixels a metre. The deck ends near pixel 14 from the middle.
    camera->transform().SetPose({100, 26, 40}, Quaternion::Euler(90, 0, 0));
    auto at = [](const std::vector<int>& i_Picture, int i_X) { return i_Picture[size_t(c_Size / 2 * c_Size + i_X)]; };
    const int clean = at(Draw(), c_Size / 2);
    Scars::Add(ScarKind::Burn, {100, 6.4f, 40}, 2, ship);
    std::vector<int> seen = Draw();
    EXPECT_LT(at(seen, c_Size / 2), clean / 2);
    EXPECT_EQ(at(seen, c_Size / 2 + 12), clean); // beside it
    // 3 m to the right are about 8 pixels: the mark has to turn up there, and the middle has to
    // look as it did before the mark.
    ship->transform().SetPosition({103, 6, 40});
    seen = Draw();
    EXPECT_EQ(at(seen, c_Size / 2), clean);
    EXPECT_LT(at(seen, c_Size / 2 + 8), clean / 2);
    EXPECT_EQ(ZoDecalRendererSystem::Instance().decalCount(), 1);
    Destroy(ship);
    world.Run();
    EXPECT_EQ(ZoDecalRendererSystem::Instance().decalCount(), 0);
    EXPECT_EQ(Scars::count(), 0);
}

TEST_P(Blended, ACraterIsLitAsABowl) {
    Environment* sky = SceneObject::Make("Sky")->AddComponent<Environment>();
    sky->sunHeading = 90; // from the right, and low
    sky->sunHeight = 25;
    MakeDeck({100, 6, 40});
    camera->transform().SetPose({100, 26, 40}, Quaternion::Euler(90, 0, 0));
    const std::vector<int> clean = Draw();
    Scars::Add(ScarKind::Crater, {100, 6, 40}, 4, &FindComponent<MeshRenderer>()->object());
    const std::vector<int> seen = Draw();
    // The mean brightness of the middle row over [i_From, i_To), counted from the middle column
    // and rounded down.
    auto across = [](const std::vector<int>& i_Picture, int i_From, int i_To) { // from the middle, in pixels
        int sum = 0;
        for (int x = i_From; x < i_To; ++x) sum += i_Picture[size_t(c_Size / 2 * c_Size + c_Size / 2 + x)];
        return sum / (i_To - i_From);
    };
    // With the sun on the right, the left wall of the bowl is the one turned to it, and has to be
    // more than half again as bright as the right one.
    EXPECT_GT(across(seen, -6, -2), across(seen, 2, 6) * 3 / 2) << "the wall that faces the sun";
    // These pixels lie beyond the edge of the deck, so the crater must leave them untouched.
    EXPECT_EQ(across(seen, -32, -20), across(clean, -32, -20));
    const ZoDecalRendererSystem& decals = ZoDecalRendererSystem::Instance();
    EXPECT_EQ(decals.decalCount(ZoDecalKind::DiffuseAndNormals), 1);
    EXPECT_FALSE(ZoDecalRendererSystem::Instance().RegisterDecal(decals.GetDecalByIndex(0))) << "it is there already";
    // An index past the end gives null, so this also shows that there is no second decal of
    // another kind.
    EXPECT_FALSE(decals.GetDecalByIndex(1));
}

TEST_P(Blended, ABallOfFireHasNoEdgeWhereItMeetsTheGround) {
    // Scaled by 9, the deck is 90 m along each side, so its own edges stay far from the ball.
    MakeDeck({0, 2, 0})->transform().SetLocalScale({9, 1, 9});
    // The component is set up while its object is inactive; SetActive comes once all fields have
    // their values.
    auto* fire = InstantiateInactive(*SceneObject::Make("Fire"))->AddComponent<ParticleSystem>();
    fire->size = {6, 6};
    fire->speed = {0, 0};
    fire->rate = 0;
    fire->burst = 1;
    fire->light = 1;
    fire->shape = ParticleShape::Ball;
    fire->transform().SetPosition({0, 2, 0}); // half of it is below
    fire->object().SetActive(true);
    world.Run(3);
    camera->transform().SetPose({0, 12, -10}, Quaternion::Euler(45, 0, 0));
    const std::vector<int> seen = Draw();
    fire->SetEnabled(false);
    // Only the fire differs between the two pictures, so their difference is what it adds to each
    // pixel.
    const std::vector<int> without = Draw();
    int most = 0, steepest = 0, before = 0;
    for (int y = 0; y < c_Size; ++y) { // up through its middle
        const size_t i = size_t(y * c_Size + c_Size / 2);
        const int added = std::abs(seen[i] - without[i]);
        most = std::max(most, added);
        // Only a rise from one row to the next counts: 10, 30, 25 gives steps of 10, 20 and -5, so
        // the steepest is 20. Going up, the edge at the ground is a rise and the upper end a fall.
        steepest = std::max(steepest, added - before); // its upper end is in the air
        before = added;
    }
    // The fire has to be plainly visible first, or a smooth edge would prove nothing.
    EXPECT_GT(most, 100);
    // If the fire adds 200 at most, no row may gain 50 or more over the one below; a hard cut at
    // the ground would jump further.
    EXPECT_LT(steepest, most / 4);
}

// Bool() gives false and true, so each test runs twice.
INSTANTIATE_TEST_SUITE_P(Each, Blended, testing::Bool());
