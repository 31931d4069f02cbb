// This bench measures what the engine itself costs: a frame, a copy, an event, a document, a sweep, a step. Each beside
// the least that the same work takes in a plain loop or with the bare library.
#include "apps/bench/allocations.h"
#include "engine/json/json.h"
#include "engine/objects/event.h"
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/physics/body.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"
#include "engine/random/random.h"

#include <BulletCollision/CollisionShapes/btHeightfieldTerrainShape.h>
#include <btBulletDynamicsCommon.h>
#include <simdjson.h>

#include <variant>

using namespace engine;

namespace {

// --- a frame

int64_t s_Ticks = 0;
// Does the least a component can do in a frame. PlainTicker makes the same virtual call without
// the engine, so the difference between the two benches is the engine's share.
struct Ticker : Component {
    void OnUpdate() override { ++s_Ticks; }
};
struct PlainTicker {
    virtual ~PlainTicker() = default;
    virtual void Tick() { ++s_Ticks; }
};

void Components(benchmark::State& state) {
    TestWorld world;
    for (int i = 0; i < 5000; ++i) SceneObject::Make("Ticker")->AddComponent<Ticker>();
    // Two frames before the measuring, so that the work of starting 5000 components is over.
    world.Run(2);
    // Made only after the set-up, so that allocations for building the scene are not laid to the
    // frames.
    Allocations allocations(state);
    for (auto _ : state) world.Run(1);
}
BENCHMARK(Components)->Name("frame, 5000 components")->Unit(benchmark::kMicrosecond);
void PlainComponents(benchmark::State& state) {
    std::vector<std::unique_ptr<PlainTicker>> all;
    for (int i = 0; i < 5000; ++i) all.push_back(std::make_unique<PlainTicker>());
    for (auto _ : state)
        for (auto& one : all) {
            // Keeps the compiler from using what it knows about the object, so the virtual call is
            // really made.
            benchmark::DoNotOptimize(one);
            one->Tick();
        }
}
BENCHMARK(PlainComponents)->Name("frame, 5000 components, calls alone")->Unit(benchmark::kMicrosecond);

struct Waiter : Component {
    Routine Wait() {
        while (true) co_await Seconds{1000};
    }
    void OnStart() override { StartRoutine(Wait()); }
};
void Routines(benchmark::State& state) {
    TestWorld world;
    // Each starts its routine in OnStart, which the two frames below bring about before the
    // measuring.
    for (int i = 0; i < 1000; ++i) SceneObject::Make("Waiter")->AddComponent<Waiter>();
    world.Run(2);
    Allocations allocations(state);
    for (auto _ : state) world.Run(1);
}
BENCHMARK(Routines)->Name("frame, 1000 waiting routines")->Unit(benchmark::kMicrosecond);
void PlainConditions(benchmark::State& state) {
    double time = 0;
    std::vector<std::function<bool()>> all;
    // The time stays 0 and the ends run from 1000 to 1999, so every condition is evaluated and
    // none is ever met, as with the waiting routines.
    for (int i = 0; i < 1000; ++i) all.push_back([&time, end = 1000.0 + i] { return time >= end; });
    for (auto _ : state)
        for (auto& condition : all) benchmark::DoNotOptimize(condition());
}
BENCHMARK(PlainConditions)->Name("frame, 1000 waiting routines, conditions alone")->Unit(benchmark::kMicrosecond);

// --- copies and events

std::string FiftyObjects() {
    // The root and 49 parts make the 50 objects; each part carries one collider.
    std::string xml = "<object name=\"Root\">";
    for (int i = 0; i < 49; ++i)
        xml += "<object name=\"Part" + std::to_string(i) + "\"><SphereCollider radius=\"2\"/></object>";
    return xml + "</object>";
}
void Copies(benchmark::State& state) {
    TestWorld world;
    auto original = ReadTemplate(FiftyObjects(), "bench.xml");
    for (auto _ : state) {
        SceneObject* copy = InstantiateInactive(original->root());
        benchmark::DoNotOptimize(copy);
        // Only the copying is timed. The copy is destroyed and a frame run with the clock stopped,
        // so that copies do not pile up from one iteration to the next.
        state.PauseTiming();
        Destroy(copy);
        world.Run(1);
        state.ResumeTiming();
    }
}
BENCHMARK(Copies)->Name("copy of 50 objects")->Unit(benchmark::kMicrosecond);
void PlainCopies(benchmark::State& state) {
    struct Plain {
        std::string name;
        float pose[20];
        std::vector<std::unique_ptr<Plain>> children;
        std::vector<std::unique_ptr<PlainTicker>> parts;
    };
    for (auto _ : state) {
        Plain root{"Root", {}, {}, {}};
        for (int i = 0; i < 49; ++i) {
            root.children.push_back(std::make_unique<Plain>(Plain{"Part" + std::to_string(i), {}, {}, {}}));
            root.children.back()->parts.push_back(std::make_unique<PlainTicker>());
        }
        benchmark::DoNotOptimize(root);
        state.PauseTiming();
        // The children and their parts are freed outside the time, as in Copies. Only the nearly
        // empty root is destroyed with the clock running.
        root.children.clear();
        state.ResumeTiming();
    }
}
BENCHMARK(PlainCopies)->Name("copy of 50 objects, memory alone")->Unit(benchmark::kMicrosecond);

struct Ear : Tracked {
    void Hear(int i_Value) { s_Ticks += i_Value; }
};
void Events(benchmark::State& state) {
    Event<int> event;
    // The vector gets its full size at once and never grows, so the addresses given to Subscribe
    // stay valid.
    std::vector<Ear> ears(8);
    for (Ear& ear : ears) event.port().Subscribe(&ear, &Ear::Hear);
    Allocations allocations(state);
    for (auto _ : state) event.Raise(1);
}
BENCHMARK(Events)->Name("event with 8 listeners");
void PlainEvents(benchmark::State& state) {
    std::vector<Ear> ears(8);
    std::vector<std::function<void(int)>> calls;
    // Each call is wrapped in a std::function, which is the least that a list of arbitrary
    // listeners needs.
    for (Ear& ear : ears) calls.push_back([&ear](int v) { ear.Hear(v); });
    for (auto _ : state)
        for (auto& call : calls) {
            benchmark::DoNotOptimize(call);
            call(1);
        }
}
BENCHMARK(PlainEvents)->Name("event with 8 listeners, calls alone");

// --- a document of 5 MB

const std::string& Document() {
    // Built once, at the first call, and then shared, so both parsers read the very same text.
    static const std::string s_Text = [] {
        Json all = Json::Array();
        // Mixes all kinds of values. Item 7, for instance, has lv 3, damage 2.59, visible false
        // and a price of 70 cs. At roughly 150 bytes each, 32000 items come to about 5 MB.
        for (int i = 0; i < 32000; ++i)
            all.Append(Json::Object({{"id", "item_" + std::to_string(i)},
                                     {"lv", i % 5 + 1},
                                     {"damage", i * 0.37},
                                     {"visible", i % 2 == 0},
                                     {"name", "An item that can be bought"},
                                     {"sockets", Json::Array({1, 2, 3})},
                                     {"price", Json::Object({{"cs", i * 10}, {"cp", 0}})}}));
        return all.Write();
    }();
    return s_Text;
}
void Documents(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(Document()));
    // Lets the library print bytes per second beside the time, so the two parsers can be compared
    // by throughput.
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Document().size()));
}
BENCHMARK(Documents)->Name("JSON, 5 MB")->Unit(benchmark::kMillisecond);
// The plainest tree that can hold any document: null is the monostate, and an object is a list of
// pairs in the order of the text, without an index for lookups.
struct Node {
    std::variant<std::monostate, bool, int64_t, double, std::string, std::vector<Node>,
                 std::vector<std::pair<std::string, Node>>>
        value;
};
// Copies the parsed element and everything below it, one level of recursion for each level of
// nesting. Strings are copied, too, so the tree does not depend on the parser's buffers once it is
// done.
Node Fill(simdjson::dom::element i_Element) {
    using simdjson::dom::element_type;
    Node node;
    switch (i_Element.type()) {
        case element_type::ARRAY: {
            std::vector<Node> list;
            for (auto child : i_Element.get_array()) list.push_back(Fill(child));
            node.value = std::move(list);
            break;
        }
        case element_type::OBJECT: {
            std::vector<std::pair<std::string, Node>> members;
            for (auto [key, child] : i_Element.get_object()) members.emplace_back(std::string(key), Fill(child));
            node.value = std::move(members);
            break;
        }
        case element_type::BOOL:
            node.value = bool(i_Element);
            break;
        case element_type::INT64:
            node.value = int64_t(i_Element);
            break;
        case element_type::UINT64:
            node.value = int64_t(uint64_t(i_Element));
            break;
        case element_type::DOUBLE:
            node.value = double(i_Element);
            break;
        case element_type::STRING:
            node.value = std::string(std::string_view(i_Element));
            break;
        // Null ends up here and leaves the node as it was made, holding the monostate.
        default:
            break;
    }
    return node;
}
void PlainDocuments(benchmark::State& state) {
    for (auto _ : state) {
        // A new parser for each round, so that allocating its buffers belongs to the time and
        // nothing is kept from the round before.
        simdjson::dom::parser parser;
        benchmark::DoNotOptimize(Fill(parser.parse(Document())));
    }
    state.SetBytesProcessed(int64_t(state.iterations()) * int64_t(Document().size()));
}
BENCHMARK(PlainDocuments)->Name("JSON, 5 MB, the library and a plain tree")->Unit(benchmark::kMillisecond);

// --- sweeps against a terrain with 200 bodies

constexpr int c_Side = 129;
// 129 points on a side make 128 cells, so the terrain measures 2560 on a side. Centred, it reaches
// to 1280, and the places and sweeps within 1200 all begin above it.
constexpr float c_Cell = 20;
// Row after row, with x running fastest. Sine times cosine keeps each height between -60 and 60,
// the limits that PlainSweeps gives to Bullet.
std::vector<float> Heights() {
    std::vector<float> heights;
    for (int z = 0; z < c_Side; ++z)
        for (int x = 0; x < c_Side; ++x)
            heights.push_back(60 * std::sin(float(x) * 0.11f) * std::cos(float(z) * 0.07f));
    return heights;
}
struct Sweep {
    Vector3 from, direction;
};
std::vector<Sweep> Sweeps() {
    // A fixed seed, so that both benches sweep along the same 1024 paths.
    Random random(7);
    std::vector<Sweep> all;
    for (int i = 0; i < 1024; ++i) {
        Vector3 direction = random.OnUnitSphere();
        // The height of the direction is cut to 0.3, so that the sweeps run flatter. It is no
        // longer of length 1 afterwards, which is why PlainSweeps normalizes it.
        all.push_back({{random.Range(-1200.f, 1200.f), random.Range(60.f, 200.f), random.Range(-1200.f, 1200.f)},
                       {direction.x, direction.y * 0.3f, direction.z}});
    }
    return all;
}
std::vector<Vector3> Places() {
    // Again a fixed seed: both benches put their 200 bodies at the same places, none lower than
    // the highest point of the terrain.
    Random random(11);
    std::vector<Vector3> all;
    for (int i = 0; i < 200; ++i)
        all.push_back({random.Range(-1200.f, 1200.f), random.Range(60.f, 200.f), random.Range(-1200.f, 1200.f)});
    return all;
}
void SphereSweeps(benchmark::State& state) {
    TestWorld world;
    SceneObject* land = SceneObject::Make("Land");
    // Moves the corner to -1280 on both axes, which puts the middle of the terrain at the origin.
    land->transform().SetPosition({-(c_Side - 1) * c_Cell / 2, 0, -(c_Side - 1) * c_Cell / 2});
    land->AddComponent<HeightFieldCollider>()->SetHeights(c_Side, c_Side, c_Cell, Heights());
    for (const Vector3& place : Places()) {
        SceneObject* object = SceneObject::Make("Aircraft");
        object->transform().SetPosition(place);
        // Kinematic bodies stay where they were put instead of falling.
        object->AddComponent<Body>()->SetKinematic(true);
        object->AddComponent<SphereCollider>()->radius = 5;
    }
    // One frame after the set-up, so that the colliders are in place before the first sweep.
    world.Run(1);
    auto sweeps = Sweeps();
    // A buffer of fixed size, used again for each sweep, so the results need no memory of their
    // own.
    RayHit hits[4];
    size_t i = 0;
    Allocations allocations(state);
    for (auto _ : state) {
        // Goes round through the 1024 sweeps, so that the result is an average and not the luck of
        // one path.
        const Sweep& sweep = sweeps[i++ % sweeps.size()];
        benchmark::DoNotOptimize(Physics::SphereCast(sweep.from, 1, sweep.direction, float(state.range(0)), hits));
    }
}
BENCHMARK(SphereSweeps)
    ->Name("sphere sweep, terrain and 200 bodies, metres")
    ->Arg(15)
    ->Arg(2500)
    ->Unit(benchmark::kNanosecond);
void PlainSweeps(benchmark::State& state) {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase broadphase;
    btCollisionWorld world(&dispatcher, &broadphase, &configuration);
    std::vector<float> heights = Heights();
    // Bullet keeps a pointer to the heights and does not copy them, so the vector has to outlive
    // the shape. It also centres the shape between the lowest and highest value; as these are -60
    // and 60, no shift in height is needed.
    btHeightfieldTerrainShape land(c_Side, c_Side, heights.data(), 1, -60, 60, 1, PHY_FLOAT, false);
    // The shape has one unit between points; the scale stretches that to a cell and leaves the
    // heights as they are.
    land.setLocalScaling({c_Cell, 1, c_Cell});
    btSphereShape ball(5), bullet(1);
    std::vector<std::unique_ptr<btCollisionObject>> objects;
    // The shape and the place are set before the object joins the world, which needs both for its
    // bounding box.
    auto add = [&](btCollisionShape& i_Shape, const Vector3& i_Place) {
        objects.push_back(std::make_unique<btCollisionObject>());
        objects.back()->setCollisionShape(&i_Shape);
        objects.back()->getWorldTransform() =
            btTransform(btQuaternion::getIdentity(), {i_Place.x, i_Place.y, i_Place.z});
        world.addCollisionObject(objects.back().get());
    };
    add(land, {});
    for (const Vector3& place : Places()) add(ball, place);
    auto sweeps = Sweeps();
    size_t i = 0;
    for (auto _ : state) {
        const Sweep& s = sweeps[i++ % sweeps.size()];
        // The length is fixed at 15, so this stands beside the shorter of the two distances in
        // SphereSweeps.
        btVector3 from(s.from.x, s.from.y, s.from.z),
            to = from + btVector3(s.direction.x, s.direction.y, s.direction.z).normalized() * 15;
        btCollisionWorld::ClosestConvexResultCallback nearest(from, to);
        world.convexSweepTest(&bullet, btTransform(btQuaternion::getIdentity(), from),
                              btTransform(btQuaternion::getIdentity(), to), nearest);
        benchmark::DoNotOptimize(nearest.hasHit());
    }
    // The world holds bare pointers, so each object is taken out of it before it is freed.
    while (!objects.empty()) {
        world.removeCollisionObject(objects.back().get());
        objects.pop_back();
    }
}
BENCHMARK(PlainSweeps)->Name("sphere sweep, terrain and 200 bodies, the library alone")->Unit(benchmark::kNanosecond);

// --- 16 free bodies

void Bodies(benchmark::State& state) {
    TestWorld world;
    // From here on only the Step in the loop moves the bodies.
    Physics::SetAutomatic(false);
    for (int i = 0; i < 16; ++i) {
        SceneObject* object = SceneObject::Make("Aircraft");
        // 100 apart with a radius of 5, without gravity and all at the same velocity, they never
        // touch. The bench thus measures the step itself, without contacts.
        object->transform().SetPosition({float(i) * 100, 1000, 0});
        Body* body = object->AddComponent<Body>();
        object->AddComponent<SphereCollider>()->radius = 5;
        body->bUseGravity = false;
        body->SetVelocity({0, 0, 100});
    }
    Allocations allocations(state);
    for (auto _ : state) Physics::Step(0.02f);
}
BENCHMARK(Bodies)->Name("physics step, 16 bodies")->Unit(benchmark::kMicrosecond);
void PlainBodies(benchmark::State& state) {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher(&configuration);
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld world(&dispatcher, &broadphase, &solver, &configuration);
    world.setGravity({0, 0, 0});
    btSphereShape ball(5);
    std::vector<std::unique_ptr<btRigidBody>> bodies;
    for (int i = 0; i < 16; ++i) {
        // Mass 1 and no motion state, so the pose has to be set on the body itself in the next
        // line.
        bodies.push_back(
            std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(1, nullptr, &ball, {1, 1, 1})));
        bodies.back()->setWorldTransform(btTransform(btQuaternion::getIdentity(), {float(i) * 100, 1000, 0}));
        bodies.back()->setLinearVelocity({0, 0, 100});
        // Keeps Bullet from putting a body to sleep, so that each step has work with all 16.
        bodies.back()->setActivationState(DISABLE_DEACTIVATION);
        world.addRigidBody(bodies.back().get());
    }
    // With 0 substeps Bullet makes exactly one step of the given length, without saving up time or
    // interpolating.
    for (auto _ : state) world.stepSimulation(0.02f, 0);
    // Taken out before the bodies are freed: they are destroyed before the world, which still
    // holds pointers to them.
    for (auto& body : bodies) world.removeRigidBody(body.get());
}
BENCHMARK(PlainBodies)->Name("physics step, 16 bodies, the library alone")->Unit(benchmark::kMicrosecond);

} // namespace
