/*
 * Runs small trees written as XML and checks which tasks start and end in which tick. The test
 * tasks take their answers from two maps and write into a diary; an Actor builds the tree and
 * turns it on through the manager, and its Tick() hands out the diary and empties it. So a test
 * changes an answer, ticks and compares the text. The diary and the maps are shared by the tests,
 * which is why a new Actor clears them.
 */
#include "engine/behaviour/tree.h"

#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/text/log.h"

#include <gtest/gtest.h>

#include <map>

using namespace engine;

namespace {

std::string s_Diary;                        // "+Walk" when it starts, "-Walk" when it ends
std::map<std::string, TaskStatus> s_Answer; // of a task, by its name: running unless it is said here
std::map<std::string, bool> s_Holds;        // of a condition

struct DiaryTask : BehaviorTask {
    void OnTaskStart() override { s_Diary += "+" + name() + " "; }
    void OnTaskEnd() override { s_Diary += "-" + name() + " "; }
    TaskStatus OnTaskUpdate() override {
        auto found = s_Answer.find(name());
        return found == s_Answer.end() ? TaskStatus::Running : found->second;
    }
};
struct DiaryCondition : BehaviorCondition {
    // The lookup enters false for a name it has not seen, so a condition fails until a test says
    // otherwise.
    TaskStatus OnTaskUpdate() override { return s_Holds[name()] ? TaskStatus::Success : TaskStatus::Failure; }
};
struct Counter : BehaviorTask {
    SharedVariable<int32_t> count{this};
    void Visit(Fields& v) override { v("count", count); }
    TaskStatus OnTaskUpdate() override {
        // Without a variable this reads -7, and the -6 goes nowhere.
        count.Set(count.Get(-7) + 1);
        return TaskStatus::Success;
    }
};

// A guard: flees when it is hurt, fights whom it sees, else walks.
constexpr const char* c_Guard = R"(<object name="Guard"><SelectorTask/>
  <object name="Danger"><SequenceTask/>
    <object name="Hurt"><DiaryCondition interrupts="Right"/></object><object name="Flee"><DiaryTask/></object></object>
  <object name="Enemy"><SequenceTask/>
    <object name="Seen"><DiaryCondition interrupts="Both"/></object><object name="Fight"><DiaryTask/></object></object>
  <object name="Walk"><DiaryTask/></object></object>)";

struct Actor : TestWorld {
    std::unique_ptr<Template> authored;
    SceneObject* object = SceneObject::Make("Actor");
    BehaviorManager& manager = *SceneObject::Make("Manager")->AddComponent<BehaviorManager>();
    BehaviorTree& tree = *object->AddComponent<BehaviorTree>();
    explicit Actor(const std::string& i_Xml = c_Guard) : authored(ReadTemplate(i_Xml, "test.xml")) {
        s_Diary.clear();
        s_Answer.clear();
        s_Holds.clear();
        tree.SetExternalBehavior(authored.get());
        manager.EnableBehavior(tree);
    }
    std::string Tick() {
        manager.Tick();
        // Also holds what was written since the last tick, such as the end of a task that was
        // turned off in between.
        return std::exchange(s_Diary, {});
    }
};

} // namespace

template struct engine::Class<DiaryTask>;
template struct engine::Class<DiaryCondition>;
template struct engine::Class<Counter>;

TEST(BehaviorTree, ConditionsInterruptWhatTheySay) {
    Actor actor;
    EXPECT_EQ(actor.Tick(), "+Walk ");
    EXPECT_EQ(actor.Tick(), "") << "it goes on";
    // Seen stands in branch 1 of the selector and Walk in branch 2, so Both lets it interrupt to
    // its right.
    s_Holds["Seen"] = true;
    EXPECT_EQ(actor.Tick(), "-Walk +Fight ");
    s_Holds["Seen"] = false;
    EXPECT_EQ(actor.Tick(), "-Fight +Walk ") << "its own branch, too";
    // Both hold in the same tick. Hurt is in branch 0 and Seen in branch 1, so the fight is not
    // started.
    s_Holds["Hurt"] = s_Holds["Seen"] = true;
    EXPECT_EQ(actor.Tick(), "-Walk +Flee ") << "the first one counts";
    // Right does not cover the condition's own branch, so Flee goes on although Hurt fails.
    s_Holds["Hurt"] = false;
    EXPECT_EQ(actor.Tick(), "") << "to run away ends by itself";
    s_Answer["Flee"] = TaskStatus::Success;
    EXPECT_EQ(actor.Tick(), "-Flee ") << "the tree has ended, and waits for the next tick";
    // Seen still holds from above, so the new run fails at Danger and goes on to the fight.
    EXPECT_EQ(actor.Tick(), "+Fight ");
}

// Starts Walk, leaves it in one of several ways and expects its end once. The text joins what the
// leaving wrote and what the next tick wrote: "restarted" gets "-Walk " from turning off and
// "+Walk " from the tick. A pause writes nothing, as the task has not ended.
TEST(BehaviorTree, EveryStartHasOneEnd) {
    struct Way {
        const char* name;
        std::function<void(Actor&)> leave;
        std::string diary;
    };
    for (const Way& way :
         std::vector<Way>{{"finished", [](Actor&) { s_Answer["Walk"] = TaskStatus::Failure; }, "-Walk "},
                          {"turned off", [](Actor& a) { a.manager.DisableBehavior(a.tree); }, "-Walk "},
                          {"restarted",
                           [](Actor& a) {
                               a.manager.DisableBehavior(a.tree);
                               a.manager.EnableBehavior(a.tree);
                           },
                           "-Walk +Walk "},
                          {"another tree", [](Actor& a) { a.tree.SetExternalBehavior(nullptr); }, "-Walk "},
                          {"paused", [](Actor& a) { a.manager.DisableBehavior(a.tree, true); }, ""},
                          {"object inactive", [](Actor& a) { a.object->SetActive(false); }, "-Walk "},
                          {"object gone",
                           [](Actor& a) {
                               Destroy(a.object);
                               a.Run();
                           },
                           "-Walk "}}) {
        Actor actor;
        actor.Tick();
        way.leave(actor);
        EXPECT_EQ(actor.Tick(), way.diary) << way.name;
    }
}

TEST(BehaviorTree, VariablesOutliveRestarts) {
    Actor actor(R"(<object name="Root"><Counter count="Laps"/><BehaviorVariables>
        <ints><v name="Laps" value="3"/></ints><vectors><v name="Home" value="1 2 3"/></vectors></BehaviorVariables></object>)");
    // Laps begins at 3 and the Counter adds 1. It succeeds at once, so one tick is one whole run.
    actor.Tick();
    EXPECT_EQ(actor.tree.GetVariable<int32_t>("Laps"), 4);
    actor.manager.DisableBehavior(actor.tree);
    actor.tree.SetVariable<int32_t>("Laps", 10); // also while it is off
    actor.manager.EnableBehavior(actor.tree);
    actor.Tick();
    EXPECT_EQ(actor.tree.GetVariable<int32_t>("Laps"), 11);
    EXPECT_EQ(actor.tree.GetVariable<Vector3>("Home"), Vector3(1, 2, 3));
    EXPECT_EQ(actor.authored->root().GetComponent<Counter>()->count.Get(-1), -1) << "the template stays as it is";

    // The next restart puts the 11 back to 3 before the Counter runs, which gives 4 and not 12.
    actor.tree.bResetValuesOnRestart = true;
    actor.Tick();
    EXPECT_EQ(actor.tree.GetVariable<int32_t>("Laps"), 4);
}

TEST(BehaviorTree, WhatItDoesNotKnowReadsAsTheDefault) {
    // Home exists, but as a Vector3 where the Counter wants an int32_t, so the field stays unbound
    // just as with the misspelt name.
    for (const char* variable : {"Lapse", "Home"}) { // misspelt, and of another type
        Actor actor(std::string(R"(<object name="Root"><Counter count=")") + variable + R"("/><BehaviorVariables>
            <vectors><v name="Home" value="1 2 3"/></vectors></BehaviorVariables></object>)");
        actor.Tick();
        EXPECT_EQ(actor.tree.UnknownVariables(),
                  std::vector{std::string("Root: there is no such variable '") + variable + "'"});
        EXPECT_EQ(actor.tree.GetVariable<int32_t>(variable, 5), 5);
        actor.tree.SetVariable<int32_t>(variable, 6);
        EXPECT_EQ(actor.tree.GetVariable<Vector3>("Home"), Vector3(1, 2, 3));
    }
}

TEST(BehaviorTree, AnInverterHoldsWhenItsConditionDoesNot) {
    Actor actor(R"(<object name="Root"><SelectorTask/>
      <object name="Free"><SequenceTask/><object name="Not"><InverterTask/><object name="Bound"><DiaryCondition interrupts="Right"/></object></object>
        <object name="Go"><DiaryTask/></object></object>
      <object name="Wait"><DiaryTask/></object></object>)");
    // The inverter turns the success of Bound into a failure, so Free fails and Wait runs.
    s_Holds["Bound"] = true;
    EXPECT_EQ(actor.Tick(), "+Wait ");
    // Root watches Bound as inverted: its failure now counts as holding, and Wait is interrupted.
    s_Holds["Bound"] = false;
    EXPECT_EQ(actor.Tick(), "-Wait +Go ");
    s_Holds["Bound"] = true;
    EXPECT_EQ(actor.Tick(), "") << "only what runs to its right";
}
