/*
 * Follows the player's input on its way to the aircraft. A test sets an action, a touch or a mouse
 * move in Input, lets the world run some frames, and reads what the page or stick made of it, for
 * pages in the raw actions of the aircraft or its guns. Input and Clock are shared by all tests,
 * so what is held or changed there has to be put back. Smaller tests check the engine sound, the
 * prompt to fire and the precision marker in the same manner.
 */
#include "engine/animation/animator.h"
#include "engine/input/input.h"
#include "engine/objects/template.h"
#include "engine/physics/physics.h"
#include "engine/time/clock.h"
#include "engine/ui/stage.h"
#include "framework/ui/screens/page_manager.h"
#include "game/common/game_input.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/aircraft/aircraft_audio.h"
#include "game/match/hud/input_flight.h"
#include "game/match/hud/input_guns.h"
#include "game/match/hud/mouse_stick.h"
#include "game/match/hud/touch_widgets.h"

#include <gtest/gtest.h>

namespace game {
namespace {

const char* const c_Move = "Gameplay/Move";

// A plane and an open page that steers it. The page comes from the text in pageText; it gets its
// plane before it opens, and writes into that plane's raw actions, which raw() lets a test read.
struct ControlsWorld : TestWorld {
    std::unique_ptr<Template> pageText = ReadTemplate(
        R"(<object name="Page" layer="UI"><Pane/><Animator controller="animations/page"/><object name="Content"><Frame/></object>
        <UIPage_InputAircraftPhysics mainWidget="Root/Main"/><object name="Root"><object name="Main"><Frame/></object></object></object>)",
        "test.xml");
    Aircraft* aircraft;
    UIPage_InputAircraftPhysics* page;
    ControlsWorld() {
        Physics::SetAutomatic(false);
        SceneObject* object = SceneObject::Make("Plane");
        object->AddComponent<Body>();
        object->AddComponent<AircraftPhysics>();
        aircraft = object->AddComponent<Aircraft>();
        page = ZoNGUIFunctionLibrary::InstantiatePage(pageText->root().GetComponent<UIPage_InputAircraftPhysics>());
        page->SetVirtualJoystickEnabled(true);
        page->SetReferenceGo(object);
        page->OpenImmediate();
    }
    // Held actions live in Input and would outlast this world. Sample makes the release take
    // effect before the next test starts.
    ~ControlsWorld() {
        Input::SetAction(c_Move, {});
        Input::SetAction("Gameplay/WEP", {});
        Input::Sample();
    }
    void Hold(const char* i_Action, Vector2 i_Value) { Input::SetAction(i_Action, i_Value); }
    InputActions& raw() { return aircraft->aircraftPhysics()->rawActions(); }
};

// Each frame takes 30 % of what is left. From (1, 0.5) the first gives x 0.3, y -0.15 with its
// sign turned, and z -0.3, which mirrors x. After 31 frames 0.7^31, about 0.00002, is missing. Let
// go, the stick falls back in the same way, from 1 to 0.7.
TEST(FlightControls, KeysMoveTheStickAndItComesBack) {
    ControlsWorld world;
    constexpr double c_Frame = 1 / 60.0; // at which the stick takes 30 % of the way
    world.Hold(c_Move, {1, 0.5f});
    world.Run(1, c_Frame);
    EXPECT_NEAR(world.raw().control().x, 0.3f, 1e-5f);
    EXPECT_NEAR(world.raw().control().y, -0.15f, 1e-5f);
    EXPECT_NEAR(world.raw().control().z, -0.3f, 1e-5f);
    world.Run(30, c_Frame);
    EXPECT_NEAR(world.raw().control().x, 1, 1e-3f);
    world.Hold(c_Move, {});
    world.Run(1, c_Frame);
    EXPECT_NEAR(world.raw().control().x, 0.7f, 1e-3f);
    world.Hold(c_Move, {1, 0});
    // Out of bounds the stick is at zero after one frame, without the slow way back, though the
    // key is held.
    world.page->SetOutOfBoundsMode(true);
    world.Run(1, c_Frame);
    EXPECT_EQ(world.raw().control(), Vector3());
}

// The finger lands at 400 and is first seen moving at 500. A stick that recenters takes its middle
// from there and still reads 0; the other one keeps its place and reads a pull already. Going on
// to 550 must add to either, and lifting the finger brings both to 0.
TEST(VirtualJoystick, MayHaveItsMiddleWhereThePullBegins) {
    for (bool bRecenters : {false, true}) {
        TestWorld world;
        auto text = ReadTemplate(
            std::string(
                R"(<object name="Page" layer="UI"><Pane/><object name="Area"><Frame left="0" right="1" bottom="0" top="1"/></object>
            <UIElement_VirtualJoystick touchArea="Area" recentersOnDrag=")") +
                (bRecenters ? "true" : "false") + R"("/></object>)",
            "test.xml");
        auto* stage = SceneObject::Make("Stage");
        stage->AddComponent<Stage>();
        auto* stick = Instantiate(text->root(), stage)->GetComponent<UIElement_VirtualJoystick>();
        world.Run();
        auto touch = [&](float i_X, TouchPhase i_Phase) {
            Input::SetTouches({{.fingerId = 3, .position = {i_X, 300}, .phase = i_Phase}});
            world.Run();
        };
        touch(400, TouchPhase::Began);
        touch(500, TouchPhase::Moved);
        const float first = stick->targetHorizontalAxis();
        EXPECT_EQ(first == 0, bRecenters);
        touch(550, TouchPhase::Moved);
        EXPECT_GT(stick->targetHorizontalAxis(), first);
        touch(550, TouchPhase::Ended);
        // Input keeps the touches it was given, so the ended one is taken away before the next
        // round.
        Input::SetTouches({});
        world.Run();
        EXPECT_EQ(stick->targetHorizontalAxis(), 0);
    }
}

// While the closing animation runs, the page still ticks with the keys held, and must write
// nothing. Opened again, it picks up the key that was held all along.
TEST(FlightControls, APageThatClosesHasLetGo) {
    ControlsWorld world;
    world.Hold(c_Move, {1, 0});
    world.Hold("Gameplay/WEP", {1, 0});
    world.Run(5);
    EXPECT_TRUE(world.raw().bWepRequested);
    EXPECT_GT(world.raw().control().x, 0.5f);
    // Clears the request from before, so that one found during the closing can only be new.
    world.raw().Consume();
    world.page->Close(); // its animation goes on for a while, and so do its ticks
    for (int frame = 0; frame < 8; ++frame) {
        // Goes 0, 1, 0, 1, so that there are fresh presses during the closing and not just one
        // long hold.
        world.Hold("Gameplay/WEP", {float(frame % 2), 0});
        world.Run();
        ASSERT_TRUE(world.page->isClosing());
        ASSERT_EQ(world.raw().control(), Vector3()) << frame;
        ASSERT_FALSE(world.raw().bWepRequested);
    }
    world.page->Open();
    world.Run(60);
    EXPECT_GT(world.raw().control().x, 0.5f);
    // Checked without a frame in between: the page has to release the old aircraft within this
    // call.
    world.page->SetReferenceGo(nullptr); // the old aircraft flies on with its hands free
    EXPECT_EQ(world.raw().control(), Vector3());
}

// A layout puts the lever under its anchor and gives it the anchor's size. The heights 30, 300 and
// 320 all differ, so 320 proves that the right one was taken. Names that no layout has leave it
// there.
TEST(FlightControls, AnUnknownLayoutLeavesTheWidgetsWhereTheyAre) {
    TestWorld world;
    auto text = ReadTemplate(
        R"(<object name="Stage"><Stage/><object name="Page" layer="UI"><Pane/><UIPage_InputAircraftPhysics><layouts>
        <l id="Default_A_Thr1"><places><p widget="Root/Lever" anchor="Root/Left"/></places></l><l id="Default_A_Thr2"><places><p widget="Root/Lever" anchor="Root/Right"/></places></l></layouts></UIPage_InputAircraftPhysics>
        <object name="Root"><object name="Lever"><Frame width="30" height="30"/></object><object name="Left"><Frame width="100" height="300"/></object><object name="Right"><Frame width="120" height="320"/></object></object></object></object>)",
        "test.xml");
    auto* page = Instantiate(text->root())->GetComponentInChildren<UIPage_InputAircraftPhysics>(true);
    SceneObject *root = page->object().Find("Root"), *lever = root->Find("Lever");
    root->SetActive(true);
    page->SetLayout("Default_A_Thr2");
    EXPECT_EQ(lever->parent(), root->Find("Right"));
    EXPECT_EQ(lever->GetComponent<Visual>()->height(), 320);
    page->SetLayout("");
    page->SetLayout("Alternative_B_Thr1");
    EXPECT_EQ(lever->parent(), root->Find("Right"));
}

// Three pushes of 0.4 would make 1.2 and are held at 1; an empty push changes nothing. For Tilt, y
// and z equal the rest position, so just the sideways part steers, and 40 calls give it time to
// settle.
TEST(FlightStick, APadStaysWhereItWasPushedAndTheDeviceSteersFromItsRest) {
    FlightStick stick;
    for (int i = 0; i < 3; ++i) stick.Trackpad({.axes = {0.4f, 0}}, {});
    EXPECT_EQ(stick.control(), Vector3(1, 0, -1));
    stick.Trackpad({}, {});
    EXPECT_EQ(stick.control().x, 1);
    for (int i = 0; i < 40; ++i) stick.Tilt({0.5f, -0.7071f, -0.7071f}, {-0.7071f, -0.7071f}, 0.5f);
    EXPECT_NEAR(stick.control().x, 0.7071f, 1e-3f);
    EXPECT_NEAR(stick.control().y, 0, 1e-3f);
}

// A step takes more of the way the longer its frame is. At 60 frames, 0.5 * (1 - 0.7^6) = 0.441;
// at 30 there are 3 steps that each leave 0.49, and 0.49^3 equals 0.7^6. The rates are multiples
// of 10, so that a tenth of a second is a whole number of steps.
TEST(FlightStick, FollowsTheHandAsFastOnEachMachine) {
    auto afterATenthOfASecond = [](int i_FramesASecond) {
        const float before = std::exchange(Clock::deltaTime, 1.f / float(i_FramesASecond));
        FlightStick stick;
        for (int i = 0; i < i_FramesASecond / 10; ++i) stick.Joystick({.axes = {0.5f, 0}}, {});
        // The frame time is global, so it goes back before the next rate is tried.
        Clock::deltaTime = before;
        return stick.control().x;
    };
    const float usual = afterATenthOfASecond(60);
    EXPECT_NEAR(usual, 0.441f, 1e-3f); // six steps, each of which takes 30 % of what is left
    EXPECT_NEAR(afterATenthOfASecond(30), usual, 1e-3f);
    EXPECT_NEAR(afterATenthOfASecond(240), usual, 1e-3f);
}

TEST(MouseStick, FeedsTheActionsWhileItIsCaptured) {
    TestWorld world;
    auto* mouse = SceneObject::Make("Mouse")->AddComponent<MouseStick>();
    mouse->Capture(true);
    world.Run(2);
    Input::AddMouseMove({100, 0});
    Input::SetMouse(Input::mousePosition(), true);
    world.Run();
    EXPECT_GT(mouse->lever().x, 0.3f);
    // The lever has moved after one frame, but the actions are read only after a second one.
    world.Run();
    EXPECT_GT(GameInput::GetVector2(GameInput::Action::Move).x, 0.3f);
    EXPECT_TRUE(GameInput::GetButton(GameInput::Action::MachineGunFire));
    mouse->Capture(false);
    Input::SetMouse(Input::mousePosition(), false);
    world.Run();
    EXPECT_EQ(GameInput::GetVector2(GameInput::Action::Move), Vector2());
    EXPECT_FALSE(GameInput::GetButton(GameInput::Action::MachineGunFire));
}

TEST(AircraftAudio, FollowsThrottleAndSpeed) {
    TestWorld world;
    SceneObject* plane = SceneObject::Make("Plane");
    auto& state = plane->AddComponent<AircraftPhysics>()->aircraftState();
    plane->AddComponent<AircraftAudio>();
    state.SetActualThrottle(1);
    state.kinematics.speedTAS = 100;
    state.inputExtra.damages.thrustEfficiency = 0.25f;
    world.Run();
    auto source = [&](const char* i_Name) { return plane->Find(i_Name)->GetComponent<AudioSource>(); };
    EXPECT_FLOAT_EQ(source("Audio_Engine_0")->pitch, 1);
    EXPECT_FLOAT_EQ(source("Audio_Engine_0")->volume, 0.25f);
    EXPECT_FLOAT_EQ(source("Audio_Engine_0_Damaged")->volume, 0.75f);
    state.inputExtra.damages.bDestroyed = true;
    world.Run();
    EXPECT_EQ(source("Audio_Engine_0_Damaged")->volume, 0);
}

// Letting go after 0.5 s is too early: the prompt turns to Hold and stays so for the whole second,
// but bTold is true in only one of its ten updates. After 2.2 s the trigger was held long enough,
// so the prompt hides, and the release brings back Press without telling again.
TEST(FirePrompt, AsksToHoldOnAndTellsOnceForEachEarlyRelease) {
    using Look = FirePrompt::Look;
    FirePrompt prompt;
    bool bTold = false;
    int told = 0;
    auto run = [&](bool i_bFiring, float i_Seconds) {
        Look look = Look::Hidden;
        for (int i = 0; i < int(i_Seconds * 10); ++i) {
            look = prompt.Update(true, i_bFiring, 0.1f, bTold);
            told += bTold;
        }
        return look;
    };
    EXPECT_EQ(run(false, 1), Look::Press);
    EXPECT_EQ(run(true, 0.5f), Look::Press);
    EXPECT_EQ(run(false, 1), Look::Hold);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(run(true, 2.2f), Look::Hidden);
    EXPECT_EQ(run(false, 1), Look::Press);
    EXPECT_EQ(told, 1);
}

// 0.55 is halfway from the least precision, 0.1, to 1, and the expected scale is halfway from 1
// down to 0.1, which is 0.55 as well.
TEST(GunsPrecision, ShrinksFromTheLeastPrecisionOn) {
    TestWorld world;
    auto text = ReadTemplate(R"(<object name="Marker"><UIElement_GunsPrecision scaled="."/></object>)", "test.xml");
    auto* marker = Instantiate(text->root())->GetComponent<UIElement_GunsPrecision>();
    marker->SetMinPrecision(0.1f);
    marker->SetCurrentPrecision(0.55f);
    EXPECT_FLOAT_EQ(marker->transform().localScale().x, 0.55f);
}

TEST(GunControls, APageThatClosesFiresNoMore) {
    TestWorld world;
    auto text = ReadTemplate(
        R"(<object name="Page" layer="UI"><Pane/><Animator controller="animations/page"/><UIPage_InputGuns guns="Root"/><object name="Content"><Frame/></object>
        <object name="Root"><Frame/><UIElement_Guns/></object></object>)",
        "test.xml");
    SceneObject* plane = SceneObject::Make("Plane");
    auto* guns = plane->AddComponent<Guns>();
    // Makes two machine guns and nothing of the second kind; the checks below need indices 0 and 1
    // to exist.
    guns->rawActions().Init(2, 0);
    auto* page = ZoNGUIFunctionLibrary::InstantiatePage(text->root().GetComponent<UIPage_InputGuns>());
    page->SetReferenceGo(plane);
    page->OpenImmediate();
    Input::SetAction("Gameplay/MachineGunFire", {1, 0});
    world.Run(2);
    EXPECT_TRUE(guns->rawActions().machineGuns[0].bFire && guns->rawActions().machineGuns[1].bFire);
    for (InputDevice device : {InputDevice::Pad, InputDevice::Finger, InputDevice::Keys}) {
        Input::SetDevice(device); // another one in the middle of a burst
        world.Run(2);
        EXPECT_TRUE(guns->rawActions().machineGuns[0].bFire) << NameOf(device);
    }
    Input::SetAction("Gameplay/MachineGunFire", {});
    // The trigger is let go in the same frame in which the device changes, so the release must not
    // get lost with the old device.
    Input::SetDevice(InputDevice::Pad);
    world.Run(2);
    EXPECT_FALSE(guns->rawActions().machineGuns[0].bFire) << "the trigger is stuck";
    Input::SetAction("Gameplay/MachineGunFire", {1, 0});
    world.Run(2);
    // The action stays held while the page closes, so only the closing itself can have stopped the
    // fire.
    page->Close();
    for (int frame = 0; frame < 5; ++frame) {
        world.Run();
        ASSERT_TRUE(page->isClosing());
        ASSERT_FALSE(guns->rawActions().machineGuns[1].bFire);
    }
    Input::SetAction("Gameplay/MachineGunFire", {});
}

} // namespace
} // namespace game
