/*
 * Tests state machines by comparing transcripts: the test states append a mark and their name to
 * one shared string in their hooks, and Said hands that string over and empties it. Machine builds
 * a small tree in a test world, with leaves A and C and a branch B that holds X and Y, plus a
 * runner that starts and steps it. Text that a test does not compare must still be taken with
 * Said, or it runs into the next expectation, even that of another test. The later tests cover the
 * blackboard, hashed names and singletons.
 */
#include "framework/runtime/fsm.h"
#include "framework/runtime/debug.h"

#include <gtest/gtest.h>

using namespace framework;

namespace {

std::string s_Said;
void Say(const Component& i_Who, const char* i_What) {
    // The marks are + for entry, - for exit, . for a step and ! for uninitialising, with a d for
    // the decorator: "+dA" is the decorator on A being entered.
    s_Said += i_What + i_Who.name() + " ";
}
std::string Said() {
    return std::exchange(s_Said, {});
}

struct Walker : ZoFsmStateDecorator {
    void OnStateEnter() override { Say(*this, "+d"); }
    void OnStateExit() override { Say(*this, "-d"); }
};
struct Leaf : ZoFsmState {
    std::function<void()> then; // once, from inside the entry
    void OnInitializeState() override { AddDecorator<Walker>(); }
    void OnEnterState() override {
        Say(*this, "+");
        // Emptied before the call, so that a re-entry caused by the call itself does not run it
        // again.
        if (auto call = std::exchange(then, {})) call();
    }
    void OnExitState() override { Say(*this, "-"); }
    void OnStepState(float) override { Say(*this, "."); }
    void OnUninitializeState() override { Say(*this, "!"); }
};
struct Branch : Leaf {
    std::string startingStateName() const override { return "X"; }
    // Replaces Leaf's hook without calling it, so B gets no Walker and shows up as "+B" with no
    // "+dB".
    void OnInitializeState() override {
        AddState<Leaf>("X");
        AddState<Leaf>("Y");
    }
};
struct Tree : ZoFsm {
    std::string startingStateName() const override { return "A"; }
    void OnInitialize() override {
        AddState<Leaf>("A");
        AddState<Branch>("B");
        AddState<Leaf>("C");
    }
};

struct Machine : TestWorld {
    Tree* tree;
    Machine() {
        ZoDebug::InitializeMain(&settings);
        SceneObject* menu = SceneObject::Make("Menu");
        // The tree goes on before the runner, which looks for its machine when it is created.
        tree = menu->AddComponent<Tree>();
        menu->AddComponent<ZoFsmRunner>();
    }
    template <class T>
    T* state(const char* name) {
        return tree->object().Find(name)->GetComponent<T>();
    }
    ZoDebugSettings settings;
};

} // namespace

TEST(ZoFsm, EntersAndLeavesInOrderAndLogsIt) {
    LogCapture log;
    Machine machine;
    EXPECT_EQ(Said(), "+dA +A ");
    machine.Run();
    EXPECT_EQ(Said(), ".A ");
    machine.tree->PushState("B");
    EXPECT_EQ(Said(), "-A -dA +B +dX +X ");
    machine.state<Branch>("B")->PushState("Y");
    Said();
    // Leaving B stops its sub-machine, which puts Y above X on B's own stack; the pop below
    // therefore brings back Y.
    machine.tree->PushState("C");
    EXPECT_EQ(Said(), "-Y -dY -B +dC +C ");
    EXPECT_TRUE(machine.tree->PopState());
    EXPECT_EQ(Said(), "-C -dC +B +dY +Y ") << "a state resumes the sub-state it left";
    machine.tree->SwitchState("C");
    // B still holds [X, Y] from its last exit; ForceClear drops both, so it begins at X again.
    machine.tree->PushState("B", TransitionMode::ForceClear);
    EXPECT_EQ(machine.state<Branch>("B")->currentStateName(), "X");
    // The number in brackets is the frame: the machine is built in frame 1, and the single Run
    // leads to frame 2.
    EXPECT_TRUE(log.Contains("[Menu] Entering to A (1)"));
    EXPECT_TRUE(log.Contains("[Menu] Exiting from A (2)"));
    EXPECT_TRUE(log.Contains("[B] Entering to X (2)"));
    Said();
}

TEST(ZoFsm, TheStackIsCutAtAKnownName) {
    LogCapture log;
    Machine machine;
    machine.tree->PushState("B");
    machine.tree->PushState("C");
    // The stack is [A, B] with C current; A is found at the bottom, so everything goes and C is
    // not kept.
    machine.tree->PushState("A");
    EXPECT_TRUE(machine.tree->IsStackEmpty());
    // No such state exists, so the machine goes idle, but A was pushed first and the pop finds it.
    machine.tree->PushState("Nowhere");
    EXPECT_EQ(machine.tree->currentStateName(), "None");
    EXPECT_TRUE(machine.tree->PopState());
    EXPECT_EQ(machine.tree->currentStateName(), "A");
    bool bReturned = false;
    machine.tree->onReturnedEvent().Subscribe([&] { bReturned = true; });
    machine.tree->Return();
    EXPECT_TRUE(bReturned && machine.tree->bRunning());
    Said();
}

// A hook that changes the owner's state must not leave anything half entered.
TEST(ZoFsm, AChangeFromInsideAnEntry) {
    LogCapture log;
    Machine machine;
    Branch* b = machine.state<Branch>("B");
    // Index 0 is B itself, since a Branch is also a Leaf, so index 1 is its first sub-state, X.
    Leaf* x = b->GetComponentsInChildren<Leaf>(true)[1];
    b->then = [&] { machine.tree->SwitchState("C"); };
    Said();
    machine.tree->PushState("B");
    EXPECT_EQ(Said(), "-A -dA +B -B +dC +C ") << "the sub-machine of a state that was left does not start";

    // This change is made on B and not on the tree, so B stays current and its start runs to the
    // end.
    x->then = [&] { b->SwitchState("Y"); };
    machine.tree->PushState("B");
    EXPECT_EQ(b->currentStateName(), "Y");
    EXPECT_EQ(Said(), "-C -dC +B +dX +X -X -dX +dY +Y ");

    machine.tree->SwitchState("C");
    Said();
    // Leaving B saved Y on its stack; without this the next entry would resume Y and never reach
    // the callback waiting in X.
    b->ClearStack();
    x->then = [&] { machine.tree->SwitchState("C"); };
    machine.tree->SwitchState("B");
    EXPECT_EQ(Said(), "-C -dC +B +dX +X -X -dX -B +dC +C ") << "the first sub-state is left too";

    machine.state<Leaf>("C")->then = [&] { machine.tree->SwitchState("B"); };
    machine.tree->SwitchState("A");
    // The switch below runs A, B, X, C, B, X in one call: X sends the tree to C, and C sends it
    // back to B. The outer start of B must then notice the inner one and leave its running flag
    // alone.
    x->then = [&] { machine.tree->SwitchState("C"); }; // and from there back
    machine.tree->SwitchState("B");
    Said();
    machine.Run();
    EXPECT_EQ(Said(), ".B .X ") << "entered twice at once, it still runs";

    x->then = [&] { machine.tree->object().SetActive(false); };
    // B is already current, so this returns at once and the mode has no effect; the transcript
    // begins with the switch to A.
    machine.tree->SwitchState("B", TransitionMode::ForceClear);
    machine.tree->SwitchState("A");
    // X's callback disables the tree's object in the middle of the entry, so the runner stops the
    // tree and X and B are left at once.
    machine.tree->SwitchState("B");
    EXPECT_EQ(Said(), "-X -dX -B +dA +A -A -dA +B +dX +X -X -dX -B ");
}

TEST(ZoFsm, AHookThatFailsCostsOnlyItself) {
    LogCapture log;
    Machine machine;
    machine.state<Branch>("B")->then = [] { throw FormatError("no such aircraft"); };
    Said();
    machine.tree->PushState("B");
    // B's entry hook threw after writing its mark, yet its sub-machine still starts and X is
    // entered.
    EXPECT_EQ(Said(), "-A -dA +B +dX +X ");
    EXPECT_EQ(log.Count(LogType::Exception), 1);
    Destroy(&machine.tree->object());
    machine.Run();
    // The destroyed object still gets its step in this frame, then is stopped from the inside out,
    // and only then uninitialised, owners before their sub-states.
    EXPECT_EQ(Said(), ".B .X -X -dX -B !A !B !X !Y !C ");
}

TEST(ZoFsm, DisablingStopsAndEnablingResumes) {
    LogCapture log;
    Machine machine;
    machine.tree->PushState("C");
    machine.tree->object().SetActive(false);
    EXPECT_FALSE(machine.tree->bRunning());
    machine.tree->object().SetActive(true);
    // The stop saved C above A on the stack, so enabling pops C and does not begin again at A.
    EXPECT_EQ(machine.tree->currentStateName(), "C");
    Said();
}

TEST(ZoBlackboard, TablesAreApartAndTypesAreChecked) {
    TestWorld world;
    ZoBlackboard board;
    ZoName key("key");
    board.SetInt(key, 3);
    EXPECT_FALSE(board.HasFloat(key));
    // Enumerations share the table of the integers, so a stored 3 reads back as an enumeration
    // value, even one without a name.
    EXPECT_EQ(board.GetEnum<TransitionMode>(key), TransitionMode(3));
    SceneObject* object = SceneObject::Make("O");
    board.SetObject(key, object);
    EXPECT_EQ(board.Get<Ref<SceneObject>>(key), object);
    // An entry of another type throws; it does not quietly give the default.
    EXPECT_THROW(board.Get<std::string>(key), CastError);
    EXPECT_THROW(board.Get<Ref<Component>>(key), CastError);
    Destroy(object);
    world.Run();
    // The board does not keep the object alive: once it is destroyed, the stored reference reads
    // as empty.
    EXPECT_FALSE(board.Get<Ref<SceneObject>>(key));
    board.SetBool("", true);
    EXPECT_EQ(board.booleanCount(), 0);
}

TEST(ZoName, HashesToItsStoredNumbers) {
    EXPECT_EQ(ZoName("").hashId(), 371857150);
    EXPECT_EQ(ZoName("abc").hashId(), 1099313834);
    EXPECT_EQ(ZoName("a32bfd9e").hashId(), 207740370);
    // A name ends at its first null character, so these four characters equal "ab".
    EXPECT_EQ(ZoName(std::string("ab\0c", 4)), ZoName("ab"));
    EXPECT_FALSE(ZoName().IsEmpty());
    EXPECT_EQ(ZoHashFunctionLibrary::ReverseHash(1099313834), "abc");
}

namespace {
struct Service : ZoSingleton<Service> {
    int Add(int a, int b) { return a + b; }
    void Ask(std::function<void()>, OnFailure<std::shared_ptr<int>> i_Failed) { i_Failed.CallWithoutError(); }
    static constexpr Main<&Service::Add> AddMain{};
    static constexpr Main<&Service::Ask> AskMain{};
};
} // namespace

TEST(ZoSingleton, OneInTheSceneIsTaken) {
    TestWorld world;
    auto* placed = SceneObject::Make("Placed")->AddComponent<Service>();
    EXPECT_EQ(Service::instance(), placed);
    // The placed component is taken as the instance, so the parent object for singletons made on
    // demand never appears.
    EXPECT_FALSE(FindObject("-ZoSingletons-"));
}

namespace {
struct Referee : ZoSingletonSingleScene<Referee> {
    int Count() { return 3; }
    static constexpr Main<&Referee::Count> CountMain{};
};
} // namespace

TEST(ZoSingletonSingleScene, TheNewerReplacesTheOlder) {
    TestWorld world;
    LogCapture log;
    // With no instance the forwarder gives the default of the return type, here 0 and not 3.
    EXPECT_EQ(Referee::CountMain(), 0) << "it is never made";
    auto* first = SceneObject::Make("First")->AddComponent<Referee>();
    auto* second = SceneObject::Make("Second")->AddComponent<Referee>();
    EXPECT_TRUE(log.Contains("[Referee] current is 'First'."));
    Destroy(first);
    world.Run();
    // Destroying the older one must not clear the instance, which by now is the newer.
    EXPECT_EQ(Referee::instance(), second);
    Destroy(second);
    world.Run();
    EXPECT_EQ(Referee::instance(), nullptr);
}

TEST(ZoSingleton, IsMadeOnceForwardedToAndGone) {
    TestWorld world;
    EXPECT_EQ(Service::AddMain(2, 3), 5);
    EXPECT_EQ(FindObject("Service")->parent()->name(), "-ZoSingletons-");
    Destroy(Service::instance());
    world.Run();
    EXPECT_EQ(Service::instance(), nullptr);
    // Once destroyed, the service is not made again, so the forwarder returns 0 and not 5.
    EXPECT_EQ(Service::AddMain(2, 3), 0);
    int failures = 0;
    // The failure callback must still come once, with a null pointer, so that a caller is not left
    // waiting for an answer.
    Service::AskMain([] {}, [&](std::shared_ptr<int> error) { failures += !error; });
    EXPECT_EQ(failures, 1);
}
