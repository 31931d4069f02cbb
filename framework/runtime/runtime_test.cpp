/*
 * Tests the runtime services, most of them in a TestWorld whose frames are run by hand. The state
 * machine and physics tests let each callback append a mark to a string, so one comparison checks
 * both what ran and in which order. Clocks and flags are set by the test itself, which decides
 * when a wait ends and how long a pause lasts.
 */
#include "framework/runtime/application.h"
#include "framework/runtime/code_fsm.h"
#include "framework/runtime/game_modules.h"
#include "framework/runtime/object_pool.h"
#include "framework/runtime/physics_manager.h"
#include "framework/runtime/routine_hosts.h"

#include <gtest/gtest.h>

using namespace framework;

namespace {
enum class Phase : int32_t { None, Load, Play, End };
ENUM_NAMES(Phase)

struct Session : ZoBaseCodeFSM<Phase, Session> {
    std::string said;
    bool bLoaded = false, bBroken = false;
    // A state that Play_Enter asks for while it is itself being entered; None lets Play stay.
    Phase next = Phase::None;
    Phase startingState() const override { return Phase::Load; }
    Routine Load_Enter() {
        said += "load ";
        // Holds the machine in transition until the test sets bLoaded.
        co_await Until{[this] { return bLoaded; }};
        if (bBroken) throw FormatError("no such map");
        said += "loaded ";
    }
    void Load_Update() { said += "l "; }
    void Play_Enter() {
        said += "play ";
        if (next != Phase::None) m_Fsm->ChangeState(next);
    }
    void Play_Update() { said += "p "; }
    void Play_Exit() { said += "stop "; }
    // End has no handlers, so entering or leaving it leaves no mark in said.
    static auto FsmHandlers() {
        return HandlerTable<Session>{{"Load_Enter", &Session::Load_Enter},
                                     {"Load_Update", &Session::Load_Update},
                                     {"Play_Enter", &Session::Play_Enter},
                                     {"Play_Update", &Session::Play_Update},
                                     {"Play_Exit", &Session::Play_Exit}};
    }
};
} // namespace

TEST(ZoEnumStateMachine, QueuesChangesWhileARoutineEnters) {
    TestWorld world;
    auto* session = SceneObject::Make("S")->AddComponent<Session>();
    session->StartFSM();
    world.Run(2);
    EXPECT_EQ(session->said, "load ") << "no frame handler in transition";
    // Both requests come while Load_Enter still waits. A passing visit to End would not show in
    // the string; the test asks only that the machine ends up in Play.
    session->fsm().ChangeState(Phase::End);
    session->fsm().ChangeState(Phase::Play);
    session->bLoaded = true;
    world.Run(3);
    // There is no "l ": the waiting change takes the machine out of Load before Load_Update gets a
    // frame.
    EXPECT_EQ(session->said, "load loaded play p p ");
    EXPECT_EQ(session->fsm().currentState(), Phase::Play);
    session->Return();
    EXPECT_EQ(session->fsm().currentState(), Phase::None);
}

TEST(ZoEnumStateMachine, AnEntryThatStartsARoutineKeepsTheMachineInTransition) {
    TestWorld world;
    auto* session = SceneObject::Make("S")->AddComponent<Session>();
    session->next = Phase::Load;
    session->fsm().ChangeState(Phase::Play);
    // Play_Enter itself has returned; the transition still open is that of Load_Enter, which waits
    // for bLoaded.
    EXPECT_TRUE(session->fsm().isInTransition());
    world.Run(2);
    EXPECT_EQ(session->said, "play stop load ");

    LogCapture log;
    // Both at once: the wait ends and the entry then throws, before it can say "loaded".
    session->bLoaded = session->bBroken = true;
    world.Run(2);
    EXPECT_FALSE(session->fsm().isInTransition()) << "an entry that failed holds nobody up";
    session->fsm().ChangeState(Phase::End);
    EXPECT_EQ(session->fsm().currentState(), Phase::End);
}

namespace {
// A bare provider; the using declaration makes the inherited setter public for the tests.
struct Factor : IZoTimeScaleProvider {
    using IZoTimeScaleProvider::SetTimeScale;
};
double s_Clock = 0;
} // namespace

TEST(ZoApplicationPauseManager, APauseLeavesOthersFactorsAlone) {
    TestWorld world;
    Factor connection;
    ZoTimeScaleManager::InitializeMain();
    ZoApplicationPauseManager::InitializeMain();
    ZoTimeScaleManager::RegisterProviderMain(&connection);
    ZoApplicationPauseManager::s_Now = [] { return s_Clock; };
    connection.SetTimeScale(0);
    s_Clock = 100;
    Loop::SetAppPaused(true);
    EXPECT_EQ(Clock::timeScale, 0);
    // The other factor changes during the pause, so restoring the scale of 0 that stood when the
    // pause began would freeze the game.
    connection.SetTimeScale(1);
    // The pause began at 100, so the plain difference would be -10; the expected length is 0.
    s_Clock = 90; // no clock may make a pause negative
    double length = -1;
    ZoApplicationPauseManager::instance()->onApplicationUnpausedEvent().Subscribe([&](float, double l) { length = l; });
    Loop::SetAppPaused(false);
    EXPECT_EQ(Clock::timeScale, 1) << "the game must not stay frozen";
    EXPECT_EQ(length, 0);
    s_Clock = 200;
    world.Run(1);
    // The last frame ran at 200 and both notices come at 800. The length must count from that
    // frame, 800 - 200 = 600; between the notices it would be 0.
    s_Clock = 800; // both notices of a sleep come after it
    Loop::SetAppPaused(true);
    Loop::SetAppPaused(false);
    EXPECT_EQ(length, 600);
    // s_Now is static and outlives the test, so the real clock has to be put back.
    ZoApplicationPauseManager::s_Now = &Clock::suspendedAware;
}

TEST(ZoApplicationFunctionLibrary, VersionsCompareByParts) {
    // The result is true when value is at least reference. Parts compare as numbers, so 1.10.0 is
    // above 1.2.3, and a version ranks above its own beginning: 1.2.0 satisfies 1.2, but not the
    // reverse.
    struct Case {
        const char *reference, *value;
        bool bResult;
    } cases[] = {{"1.2.3", "1.10.0", true}, {"1.10", "1.9", false},  {"1.2", "1.2.0", true}, {"1.2.0", "1.2", false},
                 {"1.2.1", "1.2.x", false}, {"1..2", "1.0.2", true}, {"", "", true},         {"1", "", false}};
    for (const Case& c : cases)
        EXPECT_EQ(ZoApplicationFunctionLibrary::VersionCheck(c.reference, c.value), c.bResult)
            << c.reference << " " << c.value;
}

TEST(ZoTimeScaleManager, AProviderTakesItsFactorAlong) {
    TestWorld world;
    ZoTimeScaleManager::InitializeMain();
    auto frozen = std::make_unique<Factor>();
    Factor slow;
    frozen->SetTimeScale(0);
    slow.SetTimeScale(0.5f);
    // Each is registered twice and each registration counts as a factor of its own: 0 * 0 * 0.5 *
    // 0.5 = 0.
    for (Factor* f : {frozen.get(), frozen.get(), &slow, &slow}) ZoTimeScaleManager::RegisterProviderMain(f);
    EXPECT_EQ(Clock::timeScale, 0);
    // Destruction must take out both registrations; one left behind would hold the product at 0
    // instead of 0.5 * 0.5 = 0.25.
    frozen = nullptr;
    EXPECT_EQ(Clock::timeScale, 0.25f);
    // Takes away one registration only, so a single 0.5 remains.
    ZoTimeScaleManager::UnregisterProviderMain(&slow);
    EXPECT_EQ(Clock::timeScale, 0.5f);
}

namespace {
std::string s_Phases;
// Writes its id and a sign for each phase into s_Phases.
struct Simulated : IZoPhysicsObject {
    char id;
    explicit Simulated(char i_Id) : id(i_Id) {}
    void Say(const char* i_Phase) { s_Phases += std::string(1, id) + i_Phase + " "; }
    void PreparePhysics() override { Say("!"); }
    void BeginPhysics(int n, float t) override {
        // The time is written in steps of 0.02 s, rounded because a float product can fall just
        // short: 0.04 s gives 2.
        Say(("(" + std::to_string(n) + "," + std::to_string(int(t * 50 + 0.5f))).c_str());
    }
    void PrePhysicsStep(float) override { Say("<"); }
    void PhysicsStep(float) override { Say("="); }
    void PostPhysicsStep(float) override { Say(">"); }
    void EndPhysics(int, float) override { Say(")"); }
};
} // namespace

TEST(ZoPhysicsManager, WalksItsPhasesInOrder) {
    TestWorld world;
    ZoPhysicsManager::InitializeMain();
    ZoPhysicsManager& manager = *ZoPhysicsManager::instance();
    // From here only SingleStep advances the simulation, until it is switched on again.
    manager.SetSimulate(false);
    Simulated a('A'), b('B'), c('C');
    manager.RegisterObject(&a);
    manager.RegisterObject(&b);
    manager.SingleStep();
    // The new objects are prepared with the later one first, while the other phases go in order of
    // registration.
    EXPECT_EQ(std::exchange(s_Phases, {}), "B! A! A(1,1 B(1,1 A< B< A= B= A> B> A) B) ");
    manager.RegisterObject(&c);
    manager.UnregisterObject(&a);
    manager.SingleStep();
    // B, known already, is prepared before C joins, yet C leads in the phases after that.
    EXPECT_EQ(std::exchange(s_Phases, {}), "B! C! C(1,1 B(1,1 C< B< C= B= C> B> C) B) ") << "newer ones first";
    manager.UnregisterObject(&b);
    manager.SetMaxPhysicsSubstepForCycle(2);
    // Two steps of 0.02 s and a little over; the frame of 0.0201 s below brings the third. The
    // surplus keeps rounding from losing a step.
    manager.AddSimulationTime(0.0401f);
    manager.SetSimulate(true);
    world.Run(1, 0.0201);
    // Three steps with a limit of two make batches of two and one. Begin gets 3 both times, the
    // steps of the whole cycle, but the time of its own batch.
    EXPECT_EQ(std::exchange(s_Phases, {}), "C! C(3,2 C< C= C> C< C= C> C) C! C(3,1 C< C= C> C) ");
    // One for each SingleStep and three from the frame: 1 + 1 + 3.
    EXPECT_EQ(manager.physicsFrame(), 5);
    {
        Simulated gone('G');
        // UnregisterObject removes one registration at a time, so the destructor has to clear out
        // both of these.
        for (int i = 0; i < 2; ++i) manager.RegisterObject(&gone);
    }
    manager.SetSimulate(false);
    manager.SingleStep();
    EXPECT_EQ(std::exchange(s_Phases, {}), "C! C(1,1 C< C= C> C) ") << "one that is gone is not called";
}

TEST(ZoObjectPool, HandsOutTheOldestAndTakesBack) {
    TestWorld world;
    LogCapture log;
    SceneObject* original = SceneObject::Make("Smoke");
    ZoObjectPool::CreatePoolMain(original, 2);
    EXPECT_TRUE(original->activeSelf());
    SceneObject* first = ZoObjectPool::SpawnMain(original);
    SceneObject* second = ZoObjectPool::SpawnMain(original);
    // The pool was made with two objects, so this one has to be made anew, which is logged.
    SceneObject* third = ZoObjectPool::SpawnMain(original);
    EXPECT_TRUE(log.Contains("[ZoObjectPool] Empty pool for Smoke. A new object will be instantiated"));
    EXPECT_EQ(ZoObjectPool::CountSpawnedMain(original), 3);
    ZoObjectPool::RecycleMain(second);
    // Recycled twice on purpose; the count below must still come out as 0.
    ZoObjectPool::RecycleMain(second);
    ZoObjectPool::RecycleMain(first);
    // Never recycled: destroying a spawned object must also take it out of the count.
    Destroy(third);
    world.Run();
    EXPECT_EQ(ZoObjectPool::CountSpawnedMain(original), 0);
    // second went back before first, so it has waited longest.
    EXPECT_EQ(ZoObjectPool::SpawnMain(original), second);
    // first is waiting in the pool when it is destroyed, and must not be handed out after that.
    Destroy(first);
    EXPECT_NE(ZoObjectPool::SpawnMain(original), first);
}

TEST(ZoGameModules, MatchByExactClass) {
    TestWorld world;
    struct Results : ZoGameModule {
        int kills = 0;
        void OnClear() override { kills = 0; }
    };
    // Adds nothing, so that only its class tells it from Results.
    struct Better : Results {};
    auto* results = ZoGameModulesManager::AddModuleMain<Results>();
    results->kills = 3;
    EXPECT_EQ(ZoGameModulesManager::GetOrAddModuleMain<Results>(), results);
    EXPECT_NE(static_cast<Results*>(ZoGameModulesManager::AddModuleMain<Better>()), results);
    ZoGameModulesManager::RestartMain();
    EXPECT_EQ(results->kills, 0);
    // GetOrAddModuleMain found the existing Results and added none, and the restart cleared the
    // modules without removing them.
    EXPECT_EQ(ZoGameModulesManager::moduleCountMain(), 2);
}

TEST(ZoThreadDispatcher, WorkFromOtherThreadsWaitsForItsOwner) {
    ZoThreadDispatcher dispatcher;
    std::string order;
    std::thread([&] {
        for (char c : {'a', 'b'}) dispatcher.Run([&order, c] { order += c; });
        // Polling from a thread that is not the owner does nothing, which the empty string after
        // the join shows.
        dispatcher.PollJobs();
    }).join();
    EXPECT_EQ(order, "");
    dispatcher.PollJobs();
    EXPECT_EQ(order, "ab");
}
