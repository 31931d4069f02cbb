/*
 * Checks the physics world from outside, through scene objects, ticks and queries. A test builds a
 * small world with Yard, drops or throws things into it, lets it run, and looks at where they
 * ended, what a ray or sphere met, or which hooks were called. The hooks of Listener add words to
 * one shared string, which Heard hands over and empties; what is left in it goes on to the next
 * reader. Two tests hold the world against a second reckoning: the plain motion function, and a
 * triangle mesh of the same land.
 */
#include "engine/physics/physics.h"
#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/random/random.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

std::string s_Heard;
struct Listener : Component {
    // The points lie in the world's own buffer, so the normal is copied out here instead of
    // keeping the contact.
    void OnCollisionEnter(const Contact& c) override {
        s_Heard += "enter ";
        normal = c.points[0].normal;
    }
    void OnCollisionExit(const Contact&) override { s_Heard += "exit "; }
    void OnTriggerEnter(Collider&) override { s_Heard += "in "; }
    void OnTriggerExit(Collider&) override { s_Heard += "out "; }
    Vector3 normal;
};
// Hands over what was heard so far and leaves the string empty, so each check sees only what came
// after the last one.
std::string Heard() {
    return std::exchange(s_Heard, {});
}

struct Yard : TestWorld {
    template <class T>
    T* Put(const char* name, Vector3 at, bool bBody = false) {
        // The place is set before any component is added, and the body goes in before the
        // collider, so the collider finds its body at once.
        SceneObject* object = SceneObject::Make(name);
        object->transform().SetPosition(at);
        if (bBody) object->AddComponent<Body>();
        return object->AddComponent<T>();
    }
    BoxCollider* Floor() {
        // Two units thick with its middle at y -1, so the top lies at y 0 and a resting unit box
        // has its centre at 0.5.
        auto* floor = Put<BoxCollider>("Floor", {0, -1, 0});
        floor->size = {100, 2, 100};
        floor->Rebuild();
        return floor;
    }
};

} // namespace

// The twin gets the same forces as the body and goes through Evolve alone. Exact equality holds
// only while the world leaves the velocities of an untouched body as they are, without a round
// trip through the solver's numbers.
TEST(Physics, FreeFlightAgreesWithThePlainFunctionToTheBit) {
    Yard yard;
    Body* body = yard.Put<BoxCollider>("Plane", {1, 2, 3}, true)->body();
    body->SetMass(3.7f);
    body->SetInertiaTensor({2, 5, 4});
    body->SetInertiaTensorRotation(Quaternion::Euler(10, 20, 30));
    body->SetCenterOfMass({0.1f, -0.2f, 0.3f});
    body->SetDrag(0.1f);
    // The world would add gravity to the body's force, and the twin would know nothing of it.
    body->bUseGravity = false;
    body->SetVelocity({50, 3, 1});
    EXPECT_EQ(body->transform().position(), Vector3(1, 2, 3)) << "the origin stays when the centre of mass moves";
    // Copied after all the settings, so that mass, inertia and drag are the same on both sides.
    BodyState twin = body->state();
    Physics::SetAutomatic(false);
    for (int i = 0; i < 10000; ++i) {
        Vector3 force(float(i % 7) - 3, float(i % 11) - 5, 1), torque(float(i % 5) - 2, 0.3f, float(i % 3) - 1);
        body->AddForce(force);
        body->AddTorque(torque);
        twin.force += force;
        twin.torque += torque;
        Physics::Step(0.02f);
        Evolve(twin, 0.02f);
        ASSERT_EQ(body->state().position, twin.position) << i;
        ASSERT_EQ(body->state().rotation, twin.rotation) << i;
    }
}

// A single "enter " in 400 ticks means the box neither bounced free nor lost its contact while
// resting. The normal points up because the listener is on the box and normals point to its own
// side.
TEST(Physics, ADroppedBoxRestsAndSaysSo) {
    Yard yard;
    yard.Floor();
    auto* box = yard.Put<BoxCollider>("Box", {0, 3, 0}, true);
    auto* listener = box->object().AddComponent<Listener>();
    // Throws away whatever an earlier test left in the string.
    Heard();
    yard.Run(400);
    EXPECT_EQ(Heard(), "enter ");
    EXPECT_GT(listener->normal.y, 0.9f);
    EXPECT_NEAR(box->transform().position().y, 0.5f, 0.02f);
    EXPECT_LT(box->body()->velocity().magnitude(), 0.05f);
    // With the floor gone the box must fall again, which it could not do if a resting body were
    // put to sleep.
    Destroy(FindObject("Floor"));
    yard.Run(20);
    EXPECT_LT(box->transform().position().y, 0.45f);
}

// The bomb flies through the middle of the zone. With radii 2 and 0.5 they touch while its x lies
// between -2.5 and 2.5, so it is heard once coming and once going, and nothing for the ticks
// between.
TEST(Physics, TriggersHearWhoComesAndGoes) {
    Yard yard;
    auto* zone = yard.Put<SphereCollider>("Zone", {0, 0, 0});
    zone->bTrigger = true;
    zone->radius = 2;
    zone->Rebuild();
    zone->object().AddComponent<Listener>();
    Body* body = yard.Put<SphereCollider>("Bomb", {-5, 0, 0}, true)->body();
    body->bUseGravity = false;
    body->SetVelocity({10, 0, 0});
    yard.Run(60);
    EXPECT_EQ(Heard(), "in out ");
}

TEST(Physics, QueriesAreSortedAndCutAtTheBuffer) {
    Yard yard;
    // Put in out of order, so that sorted hits cannot come from the order of creation. Of the
    // three on the ray, at 2.5, 5.5 and 8.5, the last finds no room in the buffer of two.
    for (float x : {9.f, 3.f, 6.f}) yard.Put<SphereCollider>("S", {x, 0, 0});
    auto* high = yard.Put<BoxCollider>("High", {3, 0, 5});
    high->object().SetLayer(LayerUnits);
    // The world reads the layer when the collider is added to it, hence the rebuild after the
    // change.
    high->Rebuild();
    RayHit hits[2];
    ASSERT_EQ(Physics::Raycast({0, 0, 0}, {1, 0, 0}, 100, hits), 2);
    EXPECT_NEAR(hits[0].distance, 2.5f, 1e-3f);
    EXPECT_NEAR(hits[1].distance, 5.5f, 1e-3f);
    EXPECT_NEAR(hits[0].normal.x, -1, 1e-3f);
    EXPECT_EQ(Physics::SphereCast({2.7f, 0, 0}, 0.1f, {1, 0, 0}, 1, hits), 1);
    EXPECT_EQ(hits[0].distance, 0) << "it began inside";
    Collider* found[4];
    // The sphere at x 6 is 5 away from the centre and just touches: 4.5 plus its own radius 0.5.
    // The one at 9 is about 7.2 away and stays out, which leaves two spheres and the box.
    EXPECT_EQ(Physics::OverlapSphere({3, 0, 4}, 4.5f, found), 3);
    EXPECT_EQ(Physics::OverlapSphere({3, 0, 4}, 4.5f, found, 1u << LayerUnits), 1);
    EXPECT_EQ(found[0], high);
}

TEST(Physics, LayersThatIgnoreEachOther) {
    Yard yard;
    yard.Floor();
    Physics::IgnoreLayers(LayerDefault, LayerProjectiles);
    auto* bomb = yard.Put<SphereCollider>("Bomb", {0, 2, 0}, true);
    bomb->object().SetLayer(LayerProjectiles);
    bomb->Rebuild();
    yard.Run(100);
    // The floor reaches down to y -2, so below -3 the bomb has gone right through.
    EXPECT_LT(bomb->transform().position().y, -3);
}

TEST(Physics, GroundIsWhereItsHeightsSay) {
    Yard yard;
    auto* ground = yard.Put<HeightFieldCollider>("Ground", {-10, 0, -10});
    std::vector<float> heights;
    for (int z = 0; z < 11; ++z)
        for (int x = 0; x < 11; ++x) heights.push_back(float(x) * 0.5f + float(z));
    ground->SetHeights(11, 11, 2, heights);
    RayHit hit;
    // At x -4 and z 2 the ray meets column (-4 + 10) / 2 = 3 and row (2 + 10) / 2 = 6, where the
    // height is 1.5 + 6 = 7.5.
    ASSERT_TRUE(Physics::Raycast({-4, 50, 2}, {0, -1, 0}, 100, hit));
    EXPECT_NEAR(hit.point.y, 3 * 0.5f + 6, 0.01f);
    ASSERT_EQ(Physics::SphereCast({-4, 50, 2}, 0.5f, {0, -1, 0}, 100, std::span(&hit, 1)), 1);
    // On a slope the ball touches uphill of its centre, here about 0.14 higher than the ray did,
    // so the margin is wide.
    EXPECT_NEAR(hit.point.y, 7.5f, 0.6f);
}

TEST(Physics, AColliderListedBeforeItsBodyHitsToo) {
    Yard yard;
    yard.Floor();
    SceneObject* object = SceneObject::Make("Box");
    object->SetActive(false); // as a template's copy: all components first, then all enabled in order
    object->transform().SetPosition({0, 3, 0});
    object->AddComponent<BoxCollider>();
    object->AddComponent<Body>();
    object->SetActive(true);
    yard.Run(400);
    EXPECT_NEAR(object->transform().position().y, 0.5f, 0.02f);
}

// The same land stands twice in the same place, as a height field and as a mesh, on two layers so
// that the mask picks one. Each random way must meet both or neither, at nearly the same distance.
TEST(Physics, WaysOverALandEndWhereTheSolverSaysForTheSameTriangles) {
    constexpr int c_Count = 81;
    constexpr float c_Cell = 10;
    std::vector<float> heights;
    std::vector<Vector3> points;
    std::vector<int32_t> triangles;
    for (int z = 0; z < c_Count; ++z)
        for (int x = 0; x < c_Count; ++x) {
            heights.push_back(40 * std::sin(float(x) * 0.4f) * std::cos(float(z) * 0.3f));
            points.emplace_back(float(x) * c_Cell, heights.back(), float(z) * c_Cell);
            // The last row and column start no cell; they only close the ones before.
            if (x + 1 == c_Count || z + 1 == c_Count) continue;
            int corner = z * c_Count + x;
            // Both triangles share the diagonal from corner + 1 to corner + c_Count. The height
            // field has to be split the same way, or the two surfaces would differ inside a cell.
            for (int i : {corner, corner + c_Count, corner + 1, corner + 1, corner + c_Count, corner + c_Count + 1})
                triangles.push_back(i);
        }
    Yard yard;
    auto* ground = yard.Put<HeightFieldCollider>("Ground", {-400, 3, -400});
    ground->SetHeights(c_Count, c_Count, c_Cell, heights);
    auto* mesh = yard.Put<MeshCollider>("Mesh", {-400, 3, -400});
    mesh->object().SetLayer(LayerProps);
    mesh->SetMesh(points, triangles);
    Random random(3);
    int met = 0;
    for (int i = 0; i < 3000; ++i) {
        Vector3 from(random.Range(-500.f, 500.f), random.Range(0.f, 150.f), random.Range(-500.f, 500.f));
        Vector3 way = random.OnUnitSphere();
        // Two ways in three are flattened to run far over the hills. They are no longer of length
        // 1, which is why the middle below is found with the normalized way.
        way.y *= i % 3 ? 0.2f : 1.f;
        float radius = i % 2 ? 0 : random.Range(0.1f, 15.f);
        RayHit hits[2];
        int count[2];
        for (int side = 0; side < 2; ++side) {
            uint32_t layer = 1u << (side ? LayerProps : LayerDefault);
            count[side] = radius > 0 ? Physics::SphereCast(from, radius, way, 600, std::span(&hits[side], 1), layer)
                                     : Physics::Raycast(from, way, 600, std::span(&hits[side], 1), layer);
        }
        ASSERT_EQ(count[0], count[1]) << i << " radius " << radius;
        if (!count[0]) continue;
        ++met;
        ASSERT_NEAR(hits[0].distance, hits[1].distance, 0.3f) << i << " radius " << radius;
        // The touched point lies one radius from the middle of the sphere at the hit, or on the
        // ray itself when the radius is 0. A sweep that began inside has no such point to check.
        if (hits[0].distance > 0) {
            Vector3 middle = from + way.normalized() * hits[0].distance;
            ASSERT_NEAR((middle - hits[0].point).magnitude(), radius, 0.02f);
        }
    }
    // Guards against agreement that comes only from both sides missing.
    EXPECT_GT(met, 500);
}

TEST(Physics, ASeaIsMetWhereItsSurfaceIs) {
    Yard yard;
    auto* sea = yard.Put<PlaneCollider>("Sea", {0, 2, 0});
    sea->bTrigger = true;
    sea->Rebuild();
    // The first way drops 4 in every 5 units, so the 5000 down to the surface take 6250. The ball
    // from 12 with radius 4 touches after 12 - 4 - 2 = 6, and the one from 3 already reaches
    // through the surface, which gives 0. A way that leads up from above, or down from below,
    // meets nothing.
    struct {
        Vector3 from, way;
        float length, radius, distance; // below 0: not met
    } cases[] = {
        {{30'000, 5002, -20'000}, {3, -4, 0}, 8000, 0, 6250},
        {{30'000, 3, -20'000}, {0, -1, 0}, 2, 0, 1},
        {{0, 3, 0}, {0, -1, 0}, 0.5f, 0, -1},
        {{0, 3, 0}, {0, 1, 0}, 100, 0, -1},
        {{0, 1, 0}, {0, -1, 0}, 100, 0, -1},
        {{50, 12, 7}, {0, -1, 0}, 100, 4, 6},
        {{50, 3, 7}, {0, -1, 0}, 100, 4, 0},
    };
    for (const auto& c : cases) {
        RayHit hit;
        int count = c.radius > 0 ? Physics::SphereCast(c.from, c.radius, c.way, c.length, std::span(&hit, 1), ~0u, true)
                                 : Physics::Raycast(c.from, c.way, c.length, std::span(&hit, 1), ~0u, true);
        EXPECT_EQ(count, c.distance >= 0 ? 1 : 0) << c.from.y << " " << c.length;
        if (!count || c.distance < 0) continue;
        EXPECT_NEAR(hit.distance, c.distance, 0.01f);
        EXPECT_NEAR(hit.point.y, 2, 0.01f);
    }
    Body* diver = yard.Put<SphereCollider>("Diver", {0, 4, 0}, true)->body();
    diver->object().AddComponent<Listener>();
    diver->bUseGravity = false;
    diver->SetVelocity({0, -10, 0});
    Heard();
    yard.Run(30);
    // No "out " follows although the diver is soon far below the surface: all that lies under the
    // plane still counts as touching it.
    EXPECT_EQ(Heard(), "in ");
}
