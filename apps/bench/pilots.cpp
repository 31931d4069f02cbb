// This bench measures what the minds of sixteen bots cost in a step: trees, autopilots and their look ahead, beside the
// same aircraft without.
#include "apps/bench/allocations.h"
#include "backend/embedded_backend.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/text/log.h"
#include "framework/backend/data_cache.h"
#include "framework/backend/function_queue.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/tasks/aircraft_action.h"
#include "game/match/aircraft/aircraft_manager.h"
#include "game/match/combat/places/altimetry.h"

#include <chrono>
#include <filesystem>

using namespace engine;
using namespace framework;

namespace {

// Two teams that meet over the islands; nobody is hurt.
struct Dogfight : TestWorld {
    static constexpr int c_Count = 16;
    std::vector<game::Aircraft*> all;
    Dogfight() {
        // The process id keeps the folders of two benches that run at once apart.
        std::string folder = (std::filesystem::temp_directory_path() / ("bench_" + std::to_string(getpid()))).string();
        std::filesystem::create_directories(folder);
        // Step moves the physics itself, between two calls of the manager; a step of its own
        // accord would come on top.
        Physics::SetAutomatic(false);
        game::Network::SetOfflineMode(true);
        ZoPlayFabData::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        {
            // This backend lives only inside the block, to hand over the title data, and is gone
            // before the folder with its database is removed.
            backend::EmbeddedBackend documents(folder + "/player.db", "content/documents");
            CurrentTitleData()->LoadDataFrom(Json::Parse(documents.content().TitleDataFile()));
        }
        std::filesystem::remove_all(folder);
        Instantiate("maps/malta-small/world");
        Instantiate("match/managers");
        game::AltimetryManager::TakeFromMapMain();
        for (int i = 0; i < c_Count; ++i) {
            // Even aircraft start at x = -900 and look towards +x, odd ones at 900 and look back.
            // Number 3 starts at (900, 1200, 180).
            float side = i % 2 == 0 ? -1.f : 1.f;
            SceneObject* object = Instantiate("aircraft/fumk2/aircraft");
            object->transform().SetPose({900 * side, 1200, float(i) * 60}, Quaternion::LookRotation({-side, 0, 0}));
            auto data = game::Aircraft::StandardSpawnData("fumk2");
            data->startSpeed = 100;
            data->teamName = i % 2 == 0 ? "west" : "east";
            all.push_back(object->GetComponent<game::Aircraft>());
            all.back()->Launch(data.get());
            all.back()->aircraftPhysics()->aircraftState().SetActualThrottle(1);
        }
        // A second loop, because each aircraft needs the transform of the next one, which has to
        // exist already.
        for (int i = 0; i < c_Count; ++i) {
            game::AircraftAI& ai = *all[size_t(i)]->GetComponent<game::AircraftAI>();
            ai.SetAiMode(game::AiMode::TeamAgent);
            all[size_t(i)]->SetDamageMultiplier(0);
            BehaviorTree& tree = *ai.aiModeEntry()->behaviorTree();
            // Neighbours in the list belong to different teams, so the next one is an enemy.
            // Number 15 takes number 0, which holds only while c_Count is even.
            Transform& enemy = all[size_t((i + 1) % c_Count)]->transform();
            tree.SetVariable(game::AiVariable::AttackTarget, Ref<Transform>(&enemy));
            tree.SetVariable(game::AiVariable::SelectedAction, int32_t(game::AircraftAction::Attack));
        }
    }
    // One step of 0.02 seconds. The order matters: the manager's PhysicsStep comes before
    // Physics::Step, and PostPhysicsStep after it, when the bodies have moved.
    void Step() {
        auto* manager = game::AircraftManager::instance();
        manager->PreparePhysics();
        manager->BeginPhysics(1, 0.02f);
        manager->PrePhysicsStep(0.02f);
        manager->PhysicsStep(0.02f);
        Physics::Step(0.02f);
        manager->PostPhysicsStep(0.02f);
        manager->EndPhysics(1, 0.02f);
    }
};

void Minds(benchmark::State& state) {
    constexpr int c_Times = 50; // on the same situation, so that the clock is not what is measured
    LogCapture silence;
    Dogfight fight;
    // Ten simulated seconds. The teams start 1800 apart at a speed of 100 each, so they are
    // roughly upon each other when the measuring begins.
    for (int i = 0; i < 500; ++i) fight.Step();
    Allocations allocations(state);
    for (auto _ : state) {
        auto begin = std::chrono::steady_clock::now();
        for (int i = 0; i < c_Times; ++i)
            for (game::Aircraft* aircraft : fight.all)
                aircraft->GetComponent<game::AircraftAI>()->OnPrePhysicsStep(0.02f);
        // The time of one round for all sixteen: 10 ms for the 50 rounds are reported as 200
        // microseconds.
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count() /
                               c_Times);
        // Outside the measured time; it moves the fight on, so that the next iteration meets a new
        // situation.
        fight.Step();
    }
}
BENCHMARK(Minds)->Name("sixteen bots decide and steer")->Unit(benchmark::kMicrosecond)->UseManualTime();

} // namespace
