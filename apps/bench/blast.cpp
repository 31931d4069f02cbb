// This bench measures what a blast costs beside the one query that finds whom it strikes.
#include "game/match/combat/damage/blast.h"
#include "engine/objects/layers.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/physics/collider.h"
#include "engine/physics/physics.h"

#include <benchmark/benchmark.h>

#include <array>

using namespace engine;

namespace {

struct Crowd : TestWorld { // twelve who stand close, each with five colliders
    // Keeps the templates alive as long as the crowd, as the objects are instantiated from their
    // roots.
    std::vector<std::unique_ptr<Template>> templates;
    Crowd() {
        for (int i = 0; i < 12; ++i) {
            const std::string box = "<object name='Part' layer='Units'><BoxCollider/></object>";
            const std::string parts = "<parts><p id='body' hierarchyRoot='.'/></parts>";
            // The ids run from 100 to 111, so each entity has its own.
            templates.push_back(ReadTemplate("<object name='Entity'><NetworkObject networkObjectId='" +
                                                 std::to_string(100 + i) + "'/><EntityHealth>" + parts +
                                                 "</EntityHealth>" + box + box + box + box + box + "</object>",
                                             "crowd"));
            // A grid of four by three, 8 apart: x is -12, -4, 4 or 12 and z is -8, 0 or 8. The
            // farthest stand about 14.4 from the middle, inside the blast's full radius of 15.
            Instantiate(templates.back()->root(), {float(i % 4) * 8 - 12, 0, float(i / 4) * 8 - 8}, {});
        }
        // No step runs before the queries, so the new places are handed to physics here.
        Physics::SyncTransforms();
    }
};

void Overlap(benchmark::State& state) {
    Crowd crowd;
    // Room for all 60 colliders, 12 times 5, so the count is not cut off.
    std::array<Collider*, 64> found;
    int count = 0;
    for (auto _ : state) count = Physics::OverlapSphere({}, 40, found, 1u << LayerUnits, true);
    state.counters["colliders"] = count;
}
void Strike(benchmark::State& state) {
    Crowd crowd;
    // The outer radius and the layer are those of Overlap, so the difference in time is what the
    // blast adds to the query.
    game::Blast blast{.damage = 900, .fullRadius = 15, .outerRadius = 40, .layerMask = 1u << LayerUnits};
    blast.bEachColliderCounts = state.range(0) != 0;
    game::EntityHealthNetworkHelper::Damages damages;
    for (auto _ : state) {
        // The same object serves every iteration. Cleared each time, it holds only the last
        // blast's damages when the counter reads it.
        damages.Clear();
        blast.Strike({}, damages);
    }
    state.counters["struck"] = damages.damageCount();
}
BENCHMARK(Overlap)->Name("overlap of 60 colliders")->Unit(benchmark::kMicrosecond);
BENCHMARK(Strike)
    ->Name("blast among 60 colliders; 1: each of them counts")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMicrosecond);

} // namespace
