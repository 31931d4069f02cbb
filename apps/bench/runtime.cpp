// This bench measures what runs in every frame of a match or a menu: states, their notes, and the phases of the
// simulation. Each beside the least that the same work can cost.
#include "apps/bench/allocations.h"
#include "engine/physics/physics.h"
#include "framework/runtime/fsm.h"
#include "framework/runtime/physics_manager.h"

using namespace framework;

namespace {

// Times a nest of 200 states, a blackboard read and a full physics cycle, and sets a bare
// counterpart beside each: virtual calls, a hash map, and loops over the same objects. Set-up
// comes before the timed loop, and the Allocations object is made last, right before it. The
// states and their plain counterparts raise one shared counter, so their steps do the same work
// and the difference is the price of the machinery.
constexpr int c_States = 200, c_Objects = 100;
int64_t s_Steps = 0;

struct Nested : ZoFsmState { // one inside the other, all of them current
    std::string startingStateName() const override { return "Next"; }
    void OnInitializeState() override {
        // The counter is raised before the test. The state that makes it 199 still adds another,
        // the one that makes it 200 adds none, so the chain ends at 200 states.
        if (++s_Depth < c_States) AddState<Nested>("Next");
    }
    void OnStepState(float) override { ++s_Steps; }
    static inline int s_Depth = 0;
};
struct Machine : ZoFsm {
    std::string startingStateName() const override { return "Next"; }
    void OnInitialize() override { AddState<Nested>("Next"); }
};

void States(benchmark::State& state) {
    TestWorld world;
    // The counter is static and outlives a run, and Google Benchmark may call this function
    // several times. Left at 200, the next first state would make it 201 and add nothing, and one
    // state would be timed instead of 200.
    Nested::s_Depth = 0;
    auto* machine = SceneObject::Make("Machine")->AddComponent<Machine>();
    machine->Initialize();
    machine->StartFsm();
    Allocations allocations(state);
    for (auto _ : state) machine->Step(0.02f);
}
BENCHMARK(States)->Name("200 states stepped");

struct Plain {
    virtual ~Plain() = default;
    virtual void Step(float) { ++s_Steps; }
};
void PlainCalls(benchmark::State& state) {
    std::vector<std::unique_ptr<Plain>> all;
    for (int i = 0; i < c_States; ++i) all.push_back(std::make_unique<Plain>());
    for (auto _ : state)
        for (auto& one : all) {
            benchmark::DoNotOptimize(one); // or the compiler adds 200 at once
            one->Step(0.02f);
        }
}
BENCHMARK(PlainCalls)->Name("200 states stepped, calls alone");

const char* const c_Keys[] = {"slot", "aircraft", "offer", "popup", "tier", "seen", "from", "event"};

template <class T>
void Compare(benchmark::State& state, T a, T b) {
    // Both operands are hidden from the compiler in each round, or it could compare the two
    // constants once and leave the loop empty.
    for (auto _ : state) {
        benchmark::DoNotOptimize(a);
        benchmark::DoNotOptimize(b);
        benchmark::DoNotOptimize(a == b);
    }
}
BENCHMARK_CAPTURE(Compare, names, ZoName("aircraft"), ZoName("airfield"))->Name("two names compared");
BENCHMARK_CAPTURE(Compare, integers, int32_t(7), int32_t(8))->Name("two names compared, integers alone");

void Notes(benchmark::State& state) {
    ZoBlackboard board;
    for (const char* key : c_Keys) board.SetInt(key, 1);
    // The name is made outside the loop, so only the lookup is timed and not the making of a name
    // from text.
    const ZoName key("offer");
    Allocations allocations(state);
    for (auto _ : state) benchmark::DoNotOptimize(board.GetInt(key));
}
BENCHMARK(Notes)->Name("blackboard read");

void PlainMap(benchmark::State& state) {
    std::unordered_map<int32_t, int32_t> map;
    for (const char* key : c_Keys) map[ZoName(key)] = 1;
    int32_t key = ZoName("offer");
    for (auto _ : state) {
        benchmark::DoNotOptimize(key);
        // The result of find is used without a test, which holds because "offer" is one of c_Keys.
        benchmark::DoNotOptimize(map.find(key)->second);
    }
}
BENCHMARK(PlainMap)->Name("blackboard read, map alone");

void Cycle(benchmark::State& state) {
    TestWorld world;
    // Sized once and never grown: the manager is given pointers to the elements, and a
    // reallocation would leave them dangling.
    std::vector<IZoPhysicsObject> objects(c_Objects);
    ZoPhysicsManager& manager = *ZoPhysicsManager::instance();
    manager.Initialize();
    manager.SetSimulate(false);
    for (auto& object : objects) manager.RegisterObject(&object);
    // One step goes ahead of the measurement, so that work done only in a first step stays out of
    // it.
    manager.SingleStep();
    Allocations allocations(state);
    for (auto _ : state) manager.SingleStep();
}
BENCHMARK(Cycle)->Name("physics cycle, 100 objects");

void PlainCycle(benchmark::State& state) {
    TestWorld world;
    // The switch is static and outlasts this function, so it is turned on again at the end. Here
    // the world moves only through the explicit Physics::Step.
    Physics::SetAutomatic(false);
    std::vector<IZoPhysicsObject> objects(c_Objects);
    std::vector<IZoPhysicsObject*> all;
    for (auto& object : objects) all.push_back(&object);
    for (auto _ : state) {
        benchmark::DoNotOptimize(all.data());
        benchmark::ClobberMemory();
        // Each phase goes through all 100 objects before the next begins, and the world steps
        // once, between PhysicsStep and PostPhysicsStep. One round makes 600 virtual calls.
        for (auto* object : all) object->PreparePhysics();
        for (auto* object : all) object->BeginPhysics(1, 0.02f);
        for (auto* object : all) object->PrePhysicsStep(0.02f);
        for (auto* object : all) object->PhysicsStep(0.02f);
        Physics::Step(0.02f);
        for (auto* object : all) object->PostPhysicsStep(0.02f);
        for (auto* object : all) object->EndPhysics(1, 0.02f);
    }
    Physics::SetAutomatic(true);
}
BENCHMARK(PlainCycle)->Name("physics cycle, calls and world alone");

} // namespace
