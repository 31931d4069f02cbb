/*
 * Checks the life of objects, components, routines and templates in a TestWorld that is stepped by
 * hand. Teller adds an entry to one shared string from its hooks, and Told() hands that string
 * over and empties it, so a comparison sees what happened since the call before. The string
 * outlives a single test, which is why some tests call Told() only to drop what is in it.
 */
#include "engine/objects/scene_object.h"
#include "engine/objects/fields.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/text/errors.h"
#include "engine/text/log.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

std::string s_Told; // what the hooks said, one letter each with the object's name

struct Teller : Component {
    Ref<SceneObject> friendObject;
    Ref<Teller> friendTeller;
    std::vector<Ref<Teller>> others;
    int number = 0;
    void Visit(Fields& v) override {
        v("friend", friendObject);
        v("teller", friendTeller);
        v("others", others);
        v("number", number);
    }
    void Tell(const char* i_Hook) { s_Told += i_Hook + name() + " "; }
    void OnCreated() override { Tell("c"); }
    void OnEnabled() override { Tell("e"); }
    void OnStart() override { Tell("s"); }
    void OnUpdate() override { Tell("u"); }
    void OnDisabled() override { Tell("d"); }
    void OnDestroyed() override { Tell("x"); }
};
struct Thrower : Component {
    void OnUpdate() override { throw std::runtime_error("bang"); }
};
std::string Told() {
    return std::exchange(s_Told, {});
}

} // namespace

template struct engine::Class<Teller>;

TEST(SceneObject, HooksRunInOrder) {
    TestWorld world;
    // In "A, B" the name A is found as the owner itself and B as its child, while ".." on B leads
    // back up to A.
    auto original = ReadTemplate(R"(<object name="A"><Teller teller="B" others="A, B" number="7"/>
                                      <object name="B"><Teller teller=".."/></object></object>)",
                                 "test.xml");
    EXPECT_EQ(Told(), "");
    SceneObject* copy = Instantiate(original->root());
    // The whole copy is created before anything in it is enabled, parent before child in both
    // rounds.
    EXPECT_EQ(Told(), "cA cB eA eB ");
    auto* teller = copy->GetComponent<Teller>();
    EXPECT_EQ(teller->friendTeller, copy->Find("B")->GetComponent<Teller>()) << "references move over into the copy";
    EXPECT_EQ(teller->friendTeller->friendTeller, teller);
    EXPECT_EQ(teller->others.size(), 2u);
    EXPECT_EQ(teller->number, 7);
    world.Run();
    EXPECT_EQ(Told(), "sA sB uA uB ");
    copy->SetActive(false);
    EXPECT_EQ(Told(), "dA dB ");
    copy->SetActive(true);
    // A second activation brings no created hook, and the next frame below shows no second start
    // either.
    EXPECT_EQ(Told(), "eA eB ");
    Ref<SceneObject> watch = copy;
    Destroy(copy);
    EXPECT_TRUE(watch) << "present until the end of the frame";
    // The frame still updates both objects; the disable hooks of the whole copy follow, then the
    // destroy hooks.
    world.Run();
    EXPECT_EQ(Told(), "uA uB dA dB xA xB ");
    EXPECT_TRUE(watch.WasDestroyed());
}

TEST(SceneObject, AnInactiveCopyIsSilentUntilActivated) {
    TestWorld world;
    SceneObject* original = SceneObject::Make("O");
    original->AddComponent<Teller>();
    // Drops the entries that making the original has left.
    Told();
    SceneObject* copy = InstantiateInactive(*original);
    EXPECT_EQ(Told(), "");
    // Named while still silent, so the very first hook already tells C.
    copy->SetName("C");
    copy->SetActive(true);
    EXPECT_EQ(Told(), "cC eC ");
}

TEST(SceneObject, AnErrorCostsOneCallback) {
    TestWorld world;
    LogCapture log;
    SceneObject::Make("T")->AddComponent<Thrower>();
    SceneObject::Make("A")->AddComponent<Teller>();
    world.Run(1);
    // Only the end is compared, as the entries from making A stand before it.
    EXPECT_TRUE(Told().ends_with("uA "));
    EXPECT_EQ(log.Count(LogType::Exception), 1);
}

TEST(SceneObject, DestroyedBeforeItsStartNeverStarts) {
    TestWorld world;
    Told();
    SceneObject* object = SceneObject::Make("A");
    object->AddComponent<Teller>();
    Destroy(object->GetComponent<Teller>());
    world.Run();
    // There is neither an s nor a u: the component is left out of the frame's callbacks, yet its
    // disable and destroy hooks run.
    EXPECT_EQ(Told(), "cA eA dA xA ");
}

TEST(SceneObject, PlacesFollowTheParent) {
    TestWorld world;
    SceneObject* parent = SceneObject::Make("P");
    SceneObject* child = SceneObject::Make("C", parent);
    child->transform().SetLocalPosition({0, 0, 2});
    parent->transform().SetPose({1, 0, 0}, Quaternion::Euler(0, 90, 0));
    // Turned by 90 degrees about y, the local (0, 0, 2) becomes (2, 0, 0); the parent's (1, 0, 0)
    // on top gives x = 3.
    EXPECT_NEAR(child->transform().position().x, 3, 1e-5);
    EXPECT_NEAR(child->transform().position().z, 0, 1e-5);
    // Leaving the parent keeps the place in the world, so 3 is now the local x.
    child->transform().SetParent(nullptr);
    EXPECT_NEAR(child->transform().localPosition().x, 3, 1e-5);
    // With false the local (3, 0, 0) stays as it is. The parent turns it to (0, 0, -3) and adds
    // its own (1, 0, 0).
    child->transform().SetParent(&parent->transform(), false);
    EXPECT_NEAR(child->transform().position().x, 1, 1e-4) << "the local place is kept";
    EXPECT_NEAR(child->transform().position().z, -3, 1e-4);
}

TEST(SceneObject, RoutinesEndWithTheirComponent) {
    TestWorld world;
    auto* host = SceneObject::Make("H")->AddComponent<Teller>();
    int steps = 0;
    // The counter comes in as a parameter and not as a capture: a coroutine keeps its parameters,
    // while captures would go with the lambda object.
    auto run = [](int& steps) -> Routine {
        while (true) {
            ++steps;
            co_await NextFrame{};
        }
    };
    RoutineHandle handle = host->StartRoutine(run(steps));
    EXPECT_EQ(steps, 1) << "the first segment runs in the call";
    world.Run(2);
    // One step from the start and one for each of the two frames.
    EXPECT_EQ(steps, 3);
    host->SetEnabled(false);
    EXPECT_FALSE(handle.IsRunning());
    // Enabling does not bring an ended routine back, so the count stays at 3.
    host->SetEnabled(true);
    world.Run(2);
    EXPECT_EQ(steps, 3);
    Told();
}

TEST(Template, TellsWhatIsWrongAndWhere) {
    // Each text is searched for within the message, which may hold more than that. The last case
    // names just the place, since the words after it are the XML parser's own.
    struct Case {
        const char *xml, *error;
    } cases[] = {
        {"<object>\n<Tellr/></object>", "test.xml:2: there is no component class 'Tellr' (nearest: 'Teller')"},
        {"<object><Teller nmber='1'/></object>", "test.xml:1: <Teller> has no field 'nmber' (nearest: 'number')"},
        {"<object><Teller number='x'/></object>", "test.xml:1: number: 'x' is no number that fits"},
        {"<object name='Root'><Teller friend='Rot'/></object>", "there is no object 'Rot' (nearest: 'Root')"},
        {"<object><Teller>", "test.xml:1: "},
    };
    for (const Case& c : cases) try {
            ReadTemplate(c.xml, "test.xml");
            ADD_FAILURE() << c.xml << " was accepted";
        } catch (const FormatError& error) {
            EXPECT_NE(std::string(error.what()).find(c.error), std::string::npos) << error.what();
        }
}

TEST(Template, AllContentLoads) {
    TestWorld world;
    for (const std::string& error : CheckAllContent()) ADD_FAILURE() << error;
}
