/*
 * Drives one frame: it moves the clocks, then raises the slots and component hooks in a fixed
 * order, with the fixed ticks in the middle and queued destruction and scene loads at the end.
 * Slots, posted jobs, leftover tick time and the pause and quit flags share one state, of which
 * only the job list is guarded by the mutex. Errors from slot callbacks, jobs and app hooks are
 * logged one by one, so the rest still run.
 */
#include "engine/objects/loop.h"

#include "engine/objects/scenes.h"
#include "engine/objects/world.h"
#include "engine/text/log.h"

#include <algorithm>
#include <array>
#include <mutex>

namespace engine {

void FinishSceneLoads(); // scenes.cpp
void ForgetScenes();

namespace {

struct LoopState {
    std::array<Event<>, size_t(FrameSlot::Count)> slots;
    std::mutex mutex;
    std::vector<std::function<void()>> jobs;
    double untilTick = 0; // scaled time not yet covered by fixed ticks
    bool bAppPaused = false, bQuit = false;
    std::vector<void (*)()> atReset;
};
// Never deleted, so it can still be used while static objects are being destroyed at exit.
LoopState& TheLoop() {
    static LoopState* state = new LoopState;
    return *state;
}

void Run(FrameSlot i_Slot) {
    TheLoop().slots[size_t(i_Slot)].RaiseGuarded([](const std::exception& error) { Log::Exception(error, "frame"); });
}

// Takes the whole list under the lock and runs it unlocked, so a job may itself call Post without
// a deadlock. What it posts waits for the next RunJobs.
void RunJobs() {
    std::vector<std::function<void()>> jobs;
    {
        std::lock_guard lock(TheLoop().mutex);
        jobs.swap(TheLoop().jobs);
    }
    for (auto& job : jobs) try {
            job();
        } catch (const std::exception& error) {
            Log::Exception(error, "posted job");
        }
}

// Collects references before the first call, because a hook may destroy components further on;
// those are then skipped.
template <class F>
void TellAll(F i_Call) {
    std::vector<Ref<Component>> all;
    for (Component* c : FindComponents<Component>()) all.push_back(c);
    for (const auto& c : all)
        if (c) try {
                i_Call(*c);
            } catch (const std::exception& error) {
                Log::Exception(error, c ? c->name() : "a component");
            }
}

// Naming a protected hook through this derived class passes the access check, yet the pointer has
// the type of a Component member and so fits any component.
struct AppHooks : Component { // reaches the protected hooks
    static void Pause(Component& c, bool i_bPaused) { (c.*&AppHooks::OnAppPaused)(i_bPaused); }
    static void Quit(Component& c) { (c.*&AppHooks::OnAppQuit)(); }
};

} // namespace

EventPort<>& Loop::On(FrameSlot i_Slot) {
    return TheLoop().slots[size_t(i_Slot)].port();
}

void Loop::Frame(double i_Seconds) {
    LoopState& state = TheLoop();
    World& world = World::Get();
    ++Clock::frame;
    Clock::unscaledDeltaTime = float(i_Seconds);
    Clock::unscaledTime += i_Seconds;
    // Game time gains at most a third of a second before scaling, and a negative scale counts as
    // 0. A one-second stall at scale 2 adds about 0.67, while the unscaled clock gains the full
    // second.
    double scaled = std::min(i_Seconds, 1.0 / 3) * std::max(Clock::timeScale, 0.f);
    Clock::deltaTime = float(scaled);
    Clock::time += scaled;

    Run(FrameSlot::Input);
    Run(FrameSlot::PointerEvents);
    Log::DeliverPending();
    RunJobs();
    Run(FrameSlot::Jobs);
    Run(FrameSlot::Network);

    world.RunStarts();
    world.RunHook(World::Update);
    Run(FrameSlot::Update);
    Run(FrameSlot::Tweens);
    RoutineList::Run(false);
    Run(FrameSlot::Routines);
    Run(FrameSlot::Pages);

    state.untilTick += scaled;
    // With ticks of 0.02 and 0.05 to cover, two ticks run, at time - 0.03 and time - 0.01, and
    // 0.01 is carried into the next frame.
    while (state.untilTick >= Clock::fixedDeltaTime) {
        state.untilTick -= Clock::fixedDeltaTime;
        Clock::fixedTime = Clock::time - state.untilTick;
        Clock::deltaTime = Clock::fixedDeltaTime; // a step simulated again later must read the same
        world.RunStarts();
        world.RunHook(World::FixedTick);
        Run(FrameSlot::FixedTick);
    }
    // The ticks replaced the delta; what follows needs the frame's own again.
    Clock::deltaTime = float(scaled);
    Run(FrameSlot::Simulation);

    world.RunStarts();
    world.RunHook(World::LateUpdate);
    for (FrameSlot slot : {FrameSlot::Entities, FrameSlot::NetworkState, FrameSlot::Cameras, FrameSlot::PagesLate,
                           FrameSlot::Lists, FrameSlot::Anchors, FrameSlot::Draw})
        Run(slot);
    RoutineList::Run(true);
    Run(FrameSlot::EndOfFrame);
    world.DestroyQueued();
    FinishSceneLoads();
}

void Loop::Frames(int i_Count, double i_Seconds) {
    while (i_Count-- > 0) Frame(i_Seconds);
}

void Loop::RunGuiPass() {
    World::Get().RunHook(World::GuiPass);
}

void Loop::Post(std::function<void()> i_Job) {
    std::lock_guard lock(TheLoop().mutex);
    TheLoop().jobs.push_back(std::move(i_Job));
}

void Loop::SetAppPaused(bool i_bPaused) {
    // Hooks hear only of a change; setting the same state twice tells nobody the second time.
    if (std::exchange(TheLoop().bAppPaused, i_bPaused) != i_bPaused)
        TellAll([&](Component& c) { AppHooks::Pause(c, i_bPaused); });
}

void Loop::RequestQuit() {
    if (!std::exchange(TheLoop().bQuit, true)) TellAll([](Component& c) { AppHooks::Quit(c); });
}
bool Loop::IsQuitRequested() {
    return TheLoop().bQuit;
}

void Loop::AtReset(void (*i_Forget)()) {
    TheLoop().atReset.push_back(i_Forget);
}

// Jobs still queued run here rather than in the next test's first frame. Slot subscriptions and
// the AtReset list itself are kept, so each forget function runs on every reset.
void Loop::ResetForTests() {
    World& world = World::Get();
    while (!world.roots.empty()) world.DestroyNow(*world.roots.back());
    world.DestroyQueued();
    RoutineList::Clear();
    RunJobs();
    ForgetScenes();
    for (auto forget : TheLoop().atReset) forget();
    TheLoop().untilTick = 0;
    TheLoop().bQuit = TheLoop().bAppPaused = false;
    Clock::frame = 1;
    Clock::time = Clock::unscaledTime = Clock::deltaTime = Clock::unscaledDeltaTime = 0.02f;
    Clock::sceneLoadTime = Clock::fixedTime = 0;
    Clock::timeScale = 1;
    Clock::fixedDeltaTime = 0.02f;
    Clock::utcTicksOverride = nullptr;
}

} // namespace engine
