// This bench measures what it costs a team of bots to look at its plan again when nothing has happened: eight against
// eight, all with orders.
#include "apps/bench/allocations.h"
#include "apps/bench/bench_match.h"
#include "engine/text/log.h"
#include "game/match/combat/places/control_point.h"
#include "game/match/combat/places/unit_group_spawner.h"
#include "game/match/team/match_team_ais.h"

using namespace engine;
using namespace framework;
using namespace game;

namespace {

// Sets up a match, builds a separate team mind for one side, lets it settle, and then times
// further steps in which the match itself stands still. The two cases differ in the plan and in
// whether control points are placed first. The numbers of missions and squads are reported beside
// the time, to show that the mind had something to look at.
struct Match : BenchMatch {
    Match() : BenchMatch("gm_dogfight") {}
    static void AddPoints() {
        for (int i = 0; i < 5; ++i) {
            auto* spawner = SceneObject::Make("Spawner")->AddComponent<UnitGroupSpawner>();
            // Five places in a row, 600 apart and centred on zero: -1200, -600, 0, 600 and 1200.
            spawner->transform().SetPosition({float(i) * 600 - 1200, 0, 0});
            spawner->SetUnitGroupId("cp_land");
            spawner->SpawnUnits({.unitGroupId = i + 1});
            auto data = std::make_shared<ControlPointSpawnData>();
            data->controlPointId = i;
            // Ties the point to the units just spawned: group ids run from 1 to 5, point ids from
            // 0 to 4. The spawner therefore comes first.
            data->referenceUnitGroupId = i + 1;
            Network::InstantiateObject("|network|p_ControlPoint|", {}, {}, {data});
        }
    }
};

void QuietStep(benchmark::State& state, const char* i_Plan, bool i_bPoints) {
    LogCapture silence;
    Match match;
    if (i_bPoints) Match::AddPoints();
    Team* team = match.mode->players()[0]->team();
    // The result of Find is dereferenced at once, so the plan named in the registration has to
    // exist in the loaded data.
    MatchTeamAi mind(*match.mode, *team, *GamePlayFab::Find<TeamPlan>(ZoName(i_Plan)));
    for (const auto& player : match.mode->players())
        if (player->team() == team) mind.AddPilot(*player);
    // Ten steps let the mind hand out its first orders, which would otherwise count as part of a
    // quiet step.
    for (int i = 0; i < 10; ++i) mind.Step(0.02f, true);
    state.counters["missions"] = double(mind.missions().size());
    state.counters["squads"] = double(mind.squads().size() + mind.temporarySquads().size());
    Allocations allocations(state);
    for (auto _ : state) mind.Step(0.02f, true);
}
BENCHMARK_CAPTURE(QuietStep, dogfight, "DogfightTeamPlan", false)
    ->Name("quiet step of a team's plan, dogfight")
    ->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(QuietStep, koth, "KothTeamPlan", true)
    ->Name("quiet step of a team's plan, five control points")
    ->Unit(benchmark::kMicrosecond);

} // namespace
