/*
 * Checks cameras, textures, particles, land and renderers by numbers instead of by looking at
 * pictures. Tests that need scene objects first set up a TestWorld, and world.Run moves it on.
 * Where a component must have its fields before it starts, it is added to an inactive object,
 * which is switched on once they are set.
 */
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/land_collider.h"
#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/particles.h"
#include "engine/render/render_texture.h"
#include "engine/render/renderer.h"
#include "engine/render/texture.h"
#include "engine/render/window.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Camera, WhatLiesBehindComesOutMirrored) {
    TestWorld world;
    auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    camera->transform().SetPosition({5, 0, 0});
    // Seen from the camera at x = 5 these are (2, 1, 10) and (-2, -1, -10). Divided by their depth
    // both give 0.2 and 0.1, so they fall on the same spot of the viewport and only the sign of z
    // tells them apart.
    Vector3 ahead = camera->WorldToViewport({7, 1, 10}), behind = camera->WorldToViewport({3, -1, -10});
    EXPECT_GT(ahead.x, 0.5f);
    EXPECT_GT(ahead.y, 0.5f);
    EXPECT_NEAR(ahead.z, 10, 1e-4f);
    EXPECT_NEAR(behind.z, -10, 1e-4f);
    EXPECT_NEAR(behind.x, ahead.x, 1e-5f); // to the left and behind: at the right edge
    EXPECT_NEAR(behind.y, ahead.y, 1e-5f);
    Vector3 back = camera->ScreenToWorld(camera->WorldToScreen({7, 1, 10}));
    EXPECT_LT((back - Vector3(7, 1, 10)).magnitude(), 1e-3f);
}

TEST(Camera, ACockpitStandsStillFarOut) {
    TestWorld world;
    auto* aircraft = SceneObject::Make("Aircraft");
    auto* panel = SceneObject::Make("Panel", aircraft);
    auto* dial = SceneObject::Make("Dial", panel);
    panel->transform().SetLocalPosition({0, 0.5f, 1.2f});
    dial->transform().SetLocalPosition({0.1f, 0.05f, 0});
    auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    camera->seat = &aircraft->transform();
    camera->placeInSeat = {0, 0.8f, 0.5f};
    for (int i = 0; i < 50; ++i) {
        // Each step moves by fractions, so that the world position is rounded differently each
        // time. Near 14000 neighbouring floats lie about 0.001 apart, a thousand times the
        // tolerance below.
        aircraft->transform().SetPosition({9000 + 0.7f * float(i), 2000, -14000 - 1.3f * float(i)});
        camera->transform().SetPosition(aircraft->transform().TransformPoint(camera->placeInSeat));
        // FromEye reads only the camera and the eye, so the projection and the planes can stay
        // empty.
        View view{camera, camera->transform().position(), {}, {}, 1};
        Vector3 seen = view.FromEye(dial->transform()).MultiplyPoint3x4({});
        // The dial lies at (0.1, 0.55, 1.2) in the aircraft; less the place in the seat, (0, 0.8,
        // 0.5), that is (0.1, -0.25, 0.7).
        EXPECT_LT(Distance(seen, {0.1f, -0.25f, 0.7f}), 1e-6f);
    }
}

TEST(Texture, SamplesBetweenPixelsAndRefusesWhatIsNoPicture) {
    Texture texture(2, 1, {0, 0, 0, 255, 255, 255, 255, 255});
    // Half way between the middles of the black and the white pixel. At the left edge there is
    // only black, until repeating brings in the white one from the other end and the mean is a
    // half again.
    EXPECT_NEAR(texture.Sample(0.5f, 0.5f).r, 0.5f, 0.01f);
    EXPECT_NEAR(texture.Sample(0, 0.5f).r, 0, 0.01f);
    texture.bRepeat = true;
    EXPECT_NEAR(texture.Sample(0, 0.5f).r, 0.5f, 0.01f);
    const uint8_t bytes[] = "\x89PNG\r\n\x1a\n and then nothing";
    EXPECT_EQ(Texture::Decode(bytes, sizeof bytes), nullptr);
    // The width, the clear corner and the solid spot are facts of this one picture; whoever
    // replaces it must change them too.
    auto later = Assets::Load<Texture>("aircraft/fumk2/picture");
    EXPECT_EQ(later->width(), 768);
    EXPECT_EQ(later->Sample(0, 1).a, 0);
    EXPECT_GT(later->Sample(0.6f, 0.4f).a, 0.9f);
}

TEST(Particles, EndExactlyOnTheirDurationAndThenTruly) {
    TestWorld world;
    auto* system = InstantiateInactive(*SceneObject::Make("Effect"))->AddComponent<ParticleSystem>();
    system->duration = 0.5f;
    system->bLoop = false;
    system->lifetime = {0.3f, 0.3f};
    system->rate = 50;
    system->object().SetActive(true);
    world.Run(20);
    EXPECT_TRUE(system->IsPlaying());
    // 50 a second, each living 0.3 s, leave about 15 at a time.
    EXPECT_NEAR(system->count(), 15, 1);
    world.Run(6);
    EXPECT_FALSE(system->IsPlaying());
    EXPECT_EQ(system->time(), system->duration); // effects wait for equality
    // The last particles outlive the emission, so a system can be alive without playing. Only when
    // they are gone, or after Stop(true), does IsAlive turn false.
    EXPECT_TRUE(system->IsAlive());
    world.Run(20);
    EXPECT_FALSE(system->IsAlive());
    system->Play();
    world.Run(5);
    system->Stop(true);
    EXPECT_FALSE(system->IsAlive());

    system->maximum = 100;
    system->rate = 1e30f; // more than any machine could count
    system->Play();
    world.Run(2);
    EXPECT_EQ(system->count(), 100);
}

TEST(Land, HeightsAreTheGridsAndNothingLiesOutside) {
    LandShape land;
    land.size = 2000;
    // 2000 over 100 cells makes a grid of 20. So x = 10 lies in the middle between two grid
    // points, and the last check expects the mean of their heights.
    land.cells = 100;
    land.seaFloor = -40;
    land.hills = {{{0, 0}, 900, 150}};
    land.runways = {{{200, 100}, 300, 30, 0, 25}};
    land.OnLoaded();
    EXPECT_GT(land.Height(0, 0), 20);
    EXPECT_NEAR(land.Height(200, 180), 25, 1e-3f); // level along the runway
    EXPECT_NEAR(land.Normal(200, 100).y, 1, 1e-5f);
    EXPECT_EQ(land.Height(5000, 0), -40);
    // Comparisons with NaN are false, so a check that looks only for places too far out would let
    // it through.
    EXPECT_EQ(land.Height(NAN, 0), -40);
    EXPECT_NEAR(land.Height(10, 0), (land.Height(0, 0) + land.Height(20, 0)) / 2, 1e-3f);
}

TEST(Renderer, WorksWithoutAWindow) {
    TestWorld world;
    auto* renderer = SceneObject::Make("Box")->AddComponent<MeshRenderer>();
    EXPECT_EQ(renderer->bounds().extents, Vector3());
    auto mesh = std::make_shared<Mesh>();
    mesh->vertices = {{{-1, -2, -3}, {}, {}, {}}, {{1, 2, 3}, {}, {}, {}}};
    mesh->Finish();
    renderer->SetMesh(mesh);
    renderer->transform().SetRotation(Quaternion::AngleAxis(90, Vector3::Up()));
    // A quarter turn about the upright axis swaps x and z: half sizes of (1, 2, 3) become (3, 2,
    // 1).
    EXPECT_LT((renderer->bounds().extents - Vector3(3, 2, 1)).magnitude(), 1e-4f);
    auto shared = std::make_shared<Material>();
    renderer->SetMaterial(shared);
    renderer->material().Set("_Gloss", 0.5f); // its own copy
    EXPECT_FALSE(shared->Has("_Gloss"));
    Picture::Draw();
    EXPECT_FALSE(Window::SavePicture("nowhere.png"));
}

TEST(Land, RaysMeetItWhereItIsDrawn) {
    TestWorld world;
    LandShape land;
    land.size = 2000;
    land.cells = 100;
    land.seaFloor = -40;
    land.hills = {{{300, -200}, 700, 190}};
    land.towns = {{{300, -200}, 150}};
    land.OnLoaded();
    auto* ground = InstantiateInactive(*SceneObject::Make("Ground"))->AddComponent<LandCollider>();
    ground->shape = &land;
    ground->object().SetActive(true);
    for (Vector2 p : {Vector2(0, 0), Vector2(310, -215), Vector2(620, 90)}) {
        RayHit hit;
        // From 500 down over 1000 the ray reaches -500, well below the sea floor at -40, so it
        // cannot end too early.
        ASSERT_TRUE(Physics::Raycast({p.x, 500, p.y}, {0, -1, 0}, 1000, hit));
        EXPECT_NEAR(hit.point.y, land.Height(p.x, p.y), 0.6f) << p.x;
    }
    auto* houses = InstantiateInactive(*SceneObject::Make("Houses"))->AddComponent<TownCollider>();
    houses->shape = &land;
    houses->object().SetActive(true);
    // The town is built anew here, so the check holds only while the same land and town give the
    // same houses as the collider has.
    House house = BuildTown(land, land.towns[0]).front();
    RayHit hit;
    ASSERT_TRUE(Physics::Raycast(house.place + Vector3(0, 300, 0), {0, -1, 0}, 1000, hit));
    EXPECT_NEAR(hit.point.y, house.place.y + house.size.y, 0.1f);
}

TEST(Camera, SeesAsItsTextureIsWide) {
    TestWorld world;
    auto* camera = SceneObject::Make("Camera")->AddComponent<Camera>();
    {
        RenderTexture texture(300, 100);
        camera->target = &texture;
        EXPECT_EQ(camera->pixelWidth(), 300);
        EXPECT_FLOAT_EQ(camera->aspect(), 3);
        EXPECT_EQ(texture.Sample(0.5f, 0.5f).a, 1); // lives on the GPU alone
    }
    // The texture ended with the block above. The camera must notice that by itself, as nobody
    // sets its target back.
    EXPECT_EQ(camera->pixelWidth(), Window::width()); // the screen again
}
