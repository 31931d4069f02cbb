/*
 * Checks on real aircraft templates where the fitted objects end up. The first test compares
 * single positions on two aircraft with known coordinates; the second goes through all aircraft
 * and measures how well the boxes cover the visible mesh. Neither calls the fitting code itself,
 * as loading a template runs it.
 */
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/physics/collider.h"
#include "engine/render/mesh.h"
#include "game/match/combat/guns/gun_effect.h"
#include "game/visuals/aircraft_builder.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace game {
namespace {

Vector3 PlaceOf(SceneObject& i_Aircraft, const char* i_Path) {
    SceneObject* object = i_Aircraft.Find(i_Path);
    // A missing object yields a place far from all expected ones, so the comparison fails instead
    // of reading through null.
    return object ? object->transform().localPosition() : Vector3(99, 99, 99);
}

TEST(AircraftFittings, GunsAndExhaustsSitWhereTheShapeHasThem) {
    TestWorld world;
    SceneObject& mustang = Assets::Load<Template>("aircraft/p51d/aircraft")->root();
    EXPECT_EQ(mustang.Find("Guns1/Gun")->GetComponent<GunEffect>()->shownBarrels(), 6);
    EXPECT_LT(Distance(PlaceOf(mustang, "Guns1/Gun/Barrel0"), {2.1f, -0.21f, 1.05f}), 0.01f);
    const Vector3 way = mustang.Find("Guns1/Gun/Barrel0")->transform().localRotation() * Vector3::Forward();
    // The barrel starts 2.1 to the right, so its direction needs an x of about -0.00525 to cancel
    // that over 400 m.
    EXPECT_NEAR(2.1f + 400 * way.x, 0, 0.1f); // they meet there
    EXPECT_LT(Distance(PlaceOf(mustang, "SmokeRight"), {0.47f, 0.2f, 1.4f}), 0.01f);
    EXPECT_LT(Distance(PlaceOf(mustang, "VapourLeft"), {-5.6f, 0.1f, 0.2f}), 0.01f);
    EXPECT_LT(Distance(PlaceOf(mustang, "Head"), {0, 0.675f, 0}), 0.01f);

    // A turret that looks back carries its barrels at both sides.
    SceneObject& mitchell = Assets::Load<Template>("aircraft/b25c/aircraft")->root();
    // The mount sits at the mean of both muzzles, and the barrels are then measured from there.
    EXPECT_LT(Distance(PlaceOf(mitchell, "Guns2"), {0, 1.24f, -4.3f}), 0.01f);
    EXPECT_LT(Distance(PlaceOf(mitchell, "Guns2/Gun/Yaw/Pitch/Barrel0"), {-0.14f, 0, 0.5f}), 0.01f);
    EXPECT_LT(Distance(PlaceOf(mitchell, "Guns2/Gun/Yaw/Pitch/Barrel1"), {0.14f, 0, 0.5f}), 0.01f);
}

// Who hits what he sees must hit a part that counts.
TEST(AircraftFittings, BoxesLieAroundWhatIsSeen) {
    TestWorld world;
    for (const std::string& path : Assets::List("aircraft", ".xml")) {
        // Other files in these folders are not aircraft templates of this kind.
        if (!path.ends_with("/aircraft")) continue;
        SceneObject& aircraft = Assets::Load<Template>(path)->root();
        const auto shape = aircraft.GetComponent<AircraftModel>()->shape;
        auto isFar = [](const AircraftPart& part) { return part.bFar; };
        // The first far part stands for the whole aircraft, so each shape needs one.
        const auto whole = std::find_if(shape->parts().begin(), shape->parts().end(), isFar);
        int seen = 0, held = 0;
        for (const Vertex& vertex : whole->mesh->vertices) {
            float nearest = 99;
            for (const char* name : {"Engine", "Fuselage", "Tail", "WingLeft", "WingRight"})
                for (auto* box : aircraft.Find(name)->GetComponentsInChildren<BoxCollider>(true)) {
                    const Vector3 half = box->size / 2, away = vertex.position - box->transform().position();
                    // Takes the largest overshoot on one axis, negative inside the box. With half
                    // sizes of 1, an offset of (1.3, 0.2, 0.5) gives 0.3. Box rotation is not
                    // considered.
                    nearest = std::min(nearest, std::max({std::fabs(away.x) - half.x, std::fabs(away.y) - half.y,
                                                          std::fabs(away.z) - half.z}));
                }
            ++seen;
            // Adds 1 for a vertex inside a box or less than half a metre outside.
            held += nearest < 0.5f;
        }
        // Of 2000 vertices more than 1700 must be held. An empty mesh fails as well, since 0 is
        // not greater than 0.
        EXPECT_GT(float(held), 0.85f * float(seen)) << path;
    }
}

} // namespace
} // namespace game
