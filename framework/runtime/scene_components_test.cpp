/*
 * Builds one object from template text with all three behaviours on it, then runs frames of a
 * quarter second to see the push, the particles and the end of the object.
 */
#include "framework/runtime/scene_components.h"

#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/physics/body.h"

#include <gtest/gtest.h>

using namespace framework;

TEST(SceneComponents, ATemplateNamesThem) {
    TestWorld world;
    const auto text =
        ReadTemplate(R"(<object name="Piece"><Body mass="4"/><InitialForce force="20"/><AutoDestroy destroyTime="1"/>
        <ParticlesPlayer particles="Stars"/><object name="Stars" layer="UI"><Sparks lifetime="30"/></object></object>)",
                     "test.xml");
    SceneObject* object = CopyBelow(text->root(), nullptr);
    // Turns forward onto the x axis, where 20 / 4 = 5 is then expected.
    object->transform().SetLocalRotation(Quaternion::Euler(0, 90, 0));
    object->SetActive(true);
    // A Ref can be asked after the object is destroyed; the raw pointer cannot.
    const Ref<SceneObject> piece = object;
    auto* sparks = object->Find("Stars")->GetComponent<Sparks>();
    world.Run(1, 0.25);
    EXPECT_NEAR(object->GetComponent<Body>()->velocity().x, 5, 0.1) << "along its own forward axis";
    EXPECT_TRUE(sparks->IsPlaying());
    object->GetComponent<ParticlesPlayer>()->SetEnabled(false);
    EXPECT_FALSE(sparks->IsPlaying());
    world.Run(3, 0.25);
    EXPECT_TRUE(piece) << "it ends after its time, not with it";
    // Four frames made exactly 1 s; the fifth exceeds it.
    world.Run(2, 0.25);
    EXPECT_FALSE(piece);
}
