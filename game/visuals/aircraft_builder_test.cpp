/*
 * Checks the aircraft descriptions in the assets and the models built from them. Some tests look
 * at the descriptions alone, others build a model in a test world and measure where its parts end
 * up. A model is made inactive, gets its shape and is then activated, since it is built on
 * creation and would find no shape otherwise. Tests over all descriptions name the path in their
 * messages, so that a failure points to its aircraft.
 */
#include "game/visuals/aircraft_builder.h"

#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/render/mesh.h"
#include "engine/render/renderer.h"

#include <gtest/gtest.h>

#include <algorithm>

using namespace engine;
using namespace game;

// Only paths that end in "/shape", such as "aircraft/p38l/shape", are descriptions of this kind;
// other XML below "aircraft" is passed over.
static std::vector<Ref<AircraftShape>> AllShapes() {
    std::vector<Ref<AircraftShape>> all;
    for (const std::string& path : Assets::List("aircraft", ".xml"))
        if (path.ends_with("/shape")) all.push_back(Assets::Load<AircraftShape>(path));
    return all;
}

// What flight, guns and damage look for on every aircraft.
TEST(AircraftModel, HasItsPartsWhereTheyBelong) {
    TestWorld world;
    auto* model = InstantiateInactive(*SceneObject::Make("Aircraft"))->AddComponent<AircraftModel>();
    model->shape = Assets::Load<AircraftShape>("aircraft/fumk2/shape");
    // Stops the test here, as everything below needs the shape.
    ASSERT_TRUE(model->shape);
    model->object().SetActive(true);
    for (const char* name :
         {"AileronLeft", "AileronRight", "FlapLeft", "ElevatorRight", "Rudder", "Propeller0", "Canopy", "g1_0", "Eye"})
        EXPECT_TRUE(model->part(name)) << name;
    // Left is negative x, in metres from the middle of the aircraft.
    EXPECT_LT(model->part("AileronLeft")->transform().position().x, -3);
    EXPECT_GT(model->part("AileronRight")->transform().position().x, 3);
    Bounds body = model->part("Body")->GetComponent<MeshRenderer>()->bounds();
    EXPECT_NEAR(body.size().x, 14.1f, 0.3f);
    EXPECT_NEAR(body.size().z, 11.9f, 0.5f); // and the spinner
    // A trailing edge goes down when its surface turns about its own x axis.
    SceneObject* elevator = model->part("ElevatorLeft");
    float before = elevator->GetComponent<MeshRenderer>()->bounds().min().y;
    // Multiplied on the right, the turn is about the surface's own hinge and not about the axis of
    // its parent.
    elevator->transform().SetLocalRotation(elevator->transform().localRotation() *
                                           Quaternion::AngleAxis(-20, Vector3::Right()));
    EXPECT_LT(elevator->GetComponent<MeshRenderer>()->bounds().min().y, before - 0.1f);

    // The cockpit waits until a camera sits in it; then its needles tremble about the middle.
    SceneObject* cockpit = model->part("Cockpit");
    EXPECT_FALSE(cockpit->activeSelf());
    cockpit->SetActive(true);
    world.Run(50);
    Vector3 needle = cockpit->Find("Needle0")->transform().localRotation() * Vector3::Up();
    // With the default angles the middle is 0 degrees, where the needle points straight up. A y
    // above 0.9 allows about 25 degrees to either side, while the tremble has a deviation of 0.015
    // * 280 = 4.2 degrees.
    EXPECT_GT(needle.y, 0.9f);
    // An x of exactly 0 would mean that the needle has not moved at all.
    EXPECT_NE(needle.x, 0);
}

// Takes only aircraft whose gun "g1" has a second socket. The barrels must be as many as asked for
// and spread evenly, so that the middle of their mesh lies within a centimetre of the aircraft's
// own.
TEST(AircraftModel, ShowsEachBarrelOfAnotherGun) {
    for (const auto& shape : AllShapes()) {
        const std::string& id = shape->path();
        auto isSecond = [](const SocketPoint& socket) { return socket.name == "g1_1"; };
        if (std::none_of(shape->sockets.begin(), shape->sockets.end(), isSecond)) continue; // one barrel in the nose
        for (int barrels : {2, 4, 8}) {
            const auto muzzles = shape->MuzzlesOf("g1", "", barrels, 12.7f);
            EXPECT_EQ(int(muzzles.size()), barrels) << id;
            EXPECT_NEAR(AircraftShape::MakeBarrels(muzzles, 12.7f)->bounds().center.x, 0, 0.01f) << id;
        }
    }
}

TEST(AircraftModel, EveryDescriptionHasWhatFliesAndFights) {
    const auto all = AllShapes();
    // Without this an empty asset folder would pass, because the loop below would have nothing to
    // check.
    EXPECT_GE(all.size(), 9u);
    for (const auto& shape : all) {
        ASSERT_TRUE(shape);
        const std::string& path = shape->path();
        for (size_t marks : {shape->areas.size(), shape->roundels.size(), shape->stains.size()})
            EXPECT_LE(marks, 8u) << path << ": the shader holds no more";
        for (const char* name :
             {"Body", "Canopy", "Pilots", "Cockpit", "AileronLeft", "AileronRight", "ElevatorLeft", "ElevatorRight",
              "Rudder", "Propeller0", "g1_0", "WingtipLeft", "WingtipRight", "Eye", "EngineSmoke"}) {
            auto is = [&](const AircraftPart& part) { return part.name == name; };
            // Exactly one: parts are looked up by name, and with two of the same name one of them
            // would be out of reach.
            EXPECT_EQ(std::count_if(shape->parts().begin(), shape->parts().end(), is), 1) << path << ": " << name;
        }
        auto isFar = [](const AircraftPart& part) { return part.bFar; };
        auto far = std::find_if(shape->parts().begin(), shape->parts().end(), isFar);
        // The iterator is used below, so the test must stop if there is no far part.
        ASSERT_NE(far, shape->parts().end());
        EXPECT_LE(far->mesh->DrawnTriangles(), 2000u) << path;
        // The far mesh must be about as wide as the first part, or the aircraft would visibly
        // change its span when the meshes switch.
        EXPECT_NEAR(far->mesh->bounds().size().x, shape->parts()[0].mesh->bounds().size().x, 0.6f) << path;
    }
}

TEST(AircraftModel, AFinAtEachSideHasARudder) {
    TestWorld world;
    auto* model = InstantiateInactive(*SceneObject::Make("Aircraft"))->AddComponent<AircraftModel>();
    model->shape = Assets::Load<AircraftShape>("aircraft/p38l/shape");
    model->object().SetActive(true);
    // With two fins "Rudder" is the one on the right, and "RudderLeft" must be its mirror image:
    // same height and length, opposite x.
    const Vector3 right = model->part("Rudder")->transform().position(),
                  left = model->part("RudderLeft")->transform().position();
    EXPECT_GT(right.x, 2);
    EXPECT_LT(Distance(left, {-right.x, right.y, right.z}), 0.01f);
}

TEST(AircraftModel, StandsOnItsWheels) {
    TestWorld world;
    for (const auto& shape : AllShapes()) {
        const std::string& id = shape->path();
        auto* model = InstantiateInactive(*SceneObject::Make(id))->AddComponent<AircraftModel>();
        model->shape = shape;
        model->object().SetActive(true);
        // Ground height and heading are far from zero, so a stance that ignores either would show.
        model->Stand({10, 94, 20}, 300);
        SceneObject* wheels = model->part("Gear") ? model->part("Gear") : model->part("Body"); // some never fold
        auto* gear = wheels->GetComponent<MeshRenderer>();
        float lowest = 1e9f;
        // Each vertex is taken to the world one by one, because the aircraft is pitched and the
        // lowest point of the wheels is known only after the turn.
        for (const Vertex& vertex : gear->mesh()->vertices)
            lowest = std::min(lowest, gear->transform().TransformPoint(vertex.position).y);
        // The tyres may float or sink by 8 centimetres at most.
        EXPECT_NEAR(lowest, 94, 0.08f) << id;
    }
}
