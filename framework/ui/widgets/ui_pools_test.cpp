/*
 * Checks both ways of pooling widgets, each in a fresh TestWorld. The shared pool is followed
 * through two loads, a return and two unloads, with its idle count read after the steps that
 * matter. The screen's own pool is checked for the layers its rows take on and for surviving the
 * destruction of its rows. Where a test destroys something, world.Run() must follow before the
 * references to it are expected to be null.
 */
#include "framework/ui/widgets/ui_pools.h"
#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/ui/image.h"

#include <gtest/gtest.h>

using namespace framework;

TEST(UIPoolUtility, APoolLivesAsLongAsSomebodyWantsIt) {
    TestWorld world;
    auto* manager = SceneObject::Make("Root")->AddComponent<UIPoolManager>();
    auto* prefab = SceneObject::Make("Row")->AddComponent<Frame>();
    SceneObject* list = SceneObject::Make("List");
    UIPoolUtility::LoadPool(prefab, 3);
    // Names the same template by its object, so it reaches the same pool. This second load adds a
    // user but no elements, hence 3 and not 12.
    UIPoolUtility::LoadPool(&prefab->object(), 9);
    EXPECT_EQ(manager->GetPool(prefab)->count(), 3);
    auto* row = UIPoolUtility::Retrieve<Frame>(prefab, &list->transform());
    ASSERT_TRUE(row);
    EXPECT_TRUE(row->object().activeInHierarchy());
    EXPECT_EQ(row->object().parent(), list);
    row->leftAnchor.bSet = true;
    row->transform().SetLocalScale({2, 2, 2});
    UIPoolUtility::Return(row);
    EXPECT_FALSE(row->IsAnchored());
    EXPECT_EQ(row->transform().localScale(), Vector3::One());
    Ref<Frame> kept = UIPoolUtility::Retrieve<Frame>(prefab, &list->transform());
    UIPoolUtility::UnloadPool(prefab);
    // Three idle, one taken, returned and taken again leaves 2. One of the two loads still stands,
    // so the pool does too.
    EXPECT_EQ(manager->GetPool(prefab)->count(), 2);
    UIPoolUtility::UnloadPool(prefab);
    EXPECT_EQ(manager->GetPool(prefab), nullptr);
    UIPoolUtility::Return(kept.get());
    world.Run();
    EXPECT_FALSE(kept) << "its pool has ended: nobody will ever show it again";
}

TEST(UIPrefabPool, WhatIsPutIntoAPopupLiesOnItsLayerUntilItIsGivenBack) {
    TestWorld world;
    auto make = [](const char* name, int layer, SceneObject* parent = nullptr) {
        SceneObject* made = SceneObject::Make(name, parent);
        made->SetLayer(layer);
        return made;
    };
    SceneObject *prefab = make("Row", LayerUI), *popup = make("Popup", LayerUINoBlur), *idle = make("Idle", LayerUI);
    prefab->AddComponent<Frame>();
    make("Label", LayerUI, prefab);
    make("Model", LayerCockpit, prefab);
    UIPrefabPool<Frame> pool(prefab->GetComponent<Frame>(), &popup->transform(), &idle->transform(), 1);
    auto layers = [](Frame* row) {
        return std::vector{row->object().layer(), row->object().Find("Label")->layer(),
                           row->object().Find("Model")->layer()};
    };
    // The pool was made with one idle row, so the first spawn reuses it and the second has to copy
    // the template. Both paths must give the same layers.
    Frame *pooled = pool.SpawnItem(), *fresh = pool.SpawnItem();
    EXPECT_EQ(layers(pooled), (std::vector<int>{LayerUINoBlur, LayerUINoBlur, LayerCockpit}));
    EXPECT_EQ(layers(fresh), layers(pooled));
    pool.RecycleAll();
    EXPECT_EQ(layers(pooled), (std::vector<int>{LayerUI, LayerUI, LayerCockpit}));
}

TEST(UIPrefabPool, ForgetsWhatOthersDestroyed) {
    TestWorld world;
    auto* prefab = SceneObject::Make("Row")->AddComponent<Frame>();
    UIPrefabPool<Frame> pool(prefab, &SceneObject::Make("Active")->transform(), &SceneObject::Make("Idle")->transform(),
                             2);
    bool bNew = true;
    Frame *a = pool.SpawnItem(bNew), *b = pool.SpawnItem();
    EXPECT_FALSE(bNew);
    Destroy(&a->object());
    world.Run();
    // The reference to a is null by now and is dropped, while b goes back to the idle ones.
    pool.RecycleAll();
    EXPECT_TRUE(pool.activeItems().empty());
    EXPECT_FALSE(b->object().activeSelf());
    Destroy(&b->object());
    world.Run();
    // The only idle entry left is the destroyed b; it is skipped and a new row is made.
    EXPECT_TRUE(pool.SpawnItem(bNew));
    EXPECT_TRUE(bNew);
}
