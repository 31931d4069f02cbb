/*
 * Plays the real effect templates in a small test world and checks what can be measured
 * afterwards: particle counts, positions, sorting, decals, pooled objects and loose bodies. Each
 * test builds its own world, places an effect, lets the world run and then looks. The expected
 * numbers come partly from the code and partly from the templates, so a changed template can break
 * a test as well.
 */
#include "engine/audio/audio_clip.h"
#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/render/decal.h"
#include "game/visuals/effects/effect_kinds.h"

#include <gtest/gtest.h>

#include <set>

using namespace game;

namespace {
// Gives the component on the root of the template itself, not on an instance. It is null when the
// template does not load or its root lacks the component.
template <class T>
T* Find(const char* i_Path) {
    auto found = Assets::Load<Template>(i_Path);
    return found ? found->root().GetComponent<T>() : nullptr;
}
} // namespace

TEST(Effects, HitsSoundAfterTheirPlace) {
    TestWorld world;
    std::set<std::string> sounds;
    for (const char* path : {"effects/hit_metal", "effects/hit_wing", "effects/hit_tail"}) {
        auto* effect = ZoEffectFunctionLibrary::PlayEffect(Find<EffectParticles>(path), Vector3(), {});
        ASSERT_TRUE(effect) << path;
        // Counted before the world has run at all, so the burst must leave within Play.
        EXPECT_EQ(effect->particles()->count(), 12) << path;
        auto* source = effect->object().GetComponent<AudioSource>();
        ASSERT_TRUE(source && source->clip) << path;
        sounds.insert(source->clip->name());
    }
    // A set keeps equal names once, so three entries mean that each hit has a sound of its own.
    EXPECT_EQ(sounds.size(), 3u);
}

TEST(Effects, GoWithTheirAnchorAndReturnToTheirPool) {
    TestWorld world;
    auto* hit = Find<EffectParticles>("effects/hit_metal");
    ASSERT_TRUE(hit);
    // One object in the pool makes its way visible: the count falls to 0 while the effect plays
    // and is 1 again at the end.
    ZoObjectPool::instance()->CreatePool(&hit->object(), 1);
    SceneObject* anchor = SceneObject::Make("Anchor");
    anchor->transform().SetPosition({100, 0, 0});
    auto* effect = ZoEffectFunctionLibrary::PlayEffect(hit, {100, 2, 0}, {}, &anchor->transform());
    ASSERT_TRUE(effect);
    EXPECT_EQ(ZoObjectPool::CountPooledMain(&hit->object()), 0);
    EXPECT_EQ(effect->particles()->count(), 12); // at the anchor, not where the pool stands
    EXPECT_LT((effect->particles()->bounds().center - Vector3(100, 2, 0)).magnitude(), 1);
    // The anchor moves by 50 and turns its up axis to (-1, 0, 0). Had the offset of (0, 2, 0)
    // turned too, the effect would stand at (148, 0, 0).
    anchor->transform().SetPose({150, 0, 0}, Quaternion::AngleAxis(90, Vector3::Forward()));
    world.Run(1);
    EXPECT_EQ(effect->transform().position(), Vector3(150, 2, 0)); // the offset does not turn with it
    EXPECT_LT((effect->transform().up() - Vector3(-1, 0, 0)).magnitude(), 1e-5f);
    world.Run(60); // its last puff has gone
    EXPECT_EQ(ZoObjectPool::CountPooledMain(&hit->object()), 1);

    effect = ZoEffectFunctionLibrary::PlayEffect(hit, &anchor->transform());
    // An anchor that is switched off ends the effect at its next update, long before its particles
    // are through.
    anchor->SetActive(false);
    world.Run(1);
    EXPECT_FALSE(effect->isPlaying());
}

TEST(Effects, FollowTheDamage) {
    TestWorld world;
    auto* smoke = ZoEffectFunctionLibrary::PlayEffect(Find<EffectSmoke>("effects/engine_smoke"));
    struct {
        float intensity;
        int order;
        bool bPlays;
    } cases[] = {{0.5f, 50, true}, {0.125f, 12, true}, {0, 0, false}, {1.7f, 170, true}, {-1, -100, false}};
    for (auto& c : cases) {
        smoke->SetIntensity(c.intensity);
        EXPECT_EQ(smoke->particles()->sortingOrder, c.order);
        EXPECT_EQ(smoke->isPlaying(), c.bPlays);
    }
    // The last case, -1, is clamped to 0 before the rate curve is read. SetIntensity sets the rate
    // even after it has stopped the smoke.
    EXPECT_FLOAT_EQ(smoke->particles()->rateMultiplier, 0.35f); // the least, though it has ended
    // Larger ones are larger from their first moment on, and rise as high as they are large.
    float sizes[2] = {};
    for (const float radius : {12.f, 30.f}) {
        auto* burst =
            ZoEffectFunctionLibrary::PlayExplosion(Find<EffectExplosion>("effects/explosion_air"), {0, 500, 0}, radius);
        EXPECT_FLOAT_EQ(burst->transform().localScale().x, radius / 12);
        world.Run(10);
        // The smaller burst goes to index 0 and the larger to index 1. Their scales are 1 and 2.5,
        // hence the ratio expected below.
        sizes[radius > 20] = burst->particles()->bounds().size().y;
    }
    EXPECT_NEAR(sizes[1] / sizes[0], 2.5f, 0.6f);
}

TEST(Effects, LeaveTheirMarkOnTheDeckAndNoneOnTheSea) {
    TestWorld world;
    // She stays inactive until layer, collider and place are set, so that she enters the world
    // complete.
    SceneObject* ship = InstantiateInactive(*SceneObject::Make("Ship"));
    ship->SetLayer(LayerUnits);
    // Her box reaches from 495 to 505 in x and from -4 to 4 in y, which puts the deck at a height
    // of 4.
    ship->AddComponent<BoxCollider>()->size = {10, 8, 60};
    ship->transform().SetPosition({500, 0, 0});
    ship->SetActive(true);
    auto* bomb = Find<EffectExplosion>("effects/explosion_bomb");
    ZoEffectFunctionLibrary::PlayExplosion(bomb, {600, 0, 0}, 28); // beside her
    world.Run(3);
    EXPECT_EQ(ZoDecalRendererSystem::Instance().decalCount(), 0);
    // One metre above the deck, so the ray downwards meets it at (502, 4, 11), where the mark is
    // expected.
    ZoEffectFunctionLibrary::PlayExplosion(bomb, {502, 5, 11}, 28);
    world.Run(3);
    ASSERT_EQ(ZoDecalRendererSystem::Instance().decalCount(), 1);
    const ZoDecal& mark = *ZoDecalRendererSystem::Instance().GetDecalByIndex(0);
    EXPECT_EQ(mark.object().parent(), ship);
    EXPECT_LT(Distance(mark.transform().position(), {502, 4, 11}), 0.1f);
}

TEST(Effects, FireGoesOutInWater) {
    TestWorld world;
    SceneObject* wreck = SceneObject::Make("Wreck");
    wreck->transform().SetPosition({0, 20, 0});
    // Held by a Ref because the fire may be gone by the time of the last check, which passes in
    // that case too.
    Ref<EffectFlames> fire =
        ZoEffectFunctionLibrary::PlayEffect(Find<EffectFlames>("effects/engine_fire"), &wreck->transform());
    world.Run(10);
    EXPECT_TRUE(fire && fire->particles()->IsPlaying());
    wreck->transform().SetPosition({0, -1, 0});
    world.Run(3);
    EXPECT_FALSE(fire && fire->particles()->IsPlaying());
}

TEST(Effects, ABurstThrowsPiecesThatFlyOffAndEnd) {
    TestWorld world;
    Instantiate("effects/explosion_air")->transform().SetPosition({0, 500, 0});
    world.Run(2);
    std::vector<SceneObject*> pieces = RootObjects();
    // Pieces are told from everything else by a Body on their root.
    std::erase_if(pieces, [](const SceneObject* i_Root) { return !i_Root->GetComponent<Body>(); });
    ASSERT_GE(pieces.size(), 2u);
    world.Run(25);
    for (const SceneObject* piece : pieces)
        EXPECT_GT((piece->transform().position() - Vector3(0, 500, 0)).magnitude(), 8);
    world.Run(250);
    // The roots are asked for anew, since the pointers gathered above may belong to pieces that no
    // longer exist.
    for (const SceneObject* root : RootObjects()) EXPECT_FALSE(root->GetComponent<Body>());
}
