/*
 * Checks by real frames that the return key clicks a main button only while it is the single one
 * in reach. One page holds two main buttons, a quiet one and a cover, and the test switches them
 * on and off between presses.
 */
#include "engine/input/input.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/window.h"
#include "engine/ui/controls.h"
#include "engine/ui/pane.h"
#include "engine/ui/stage.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(MainButton, TheReturnKeyPressesTheOnlyOneInReach) {
    TestWorld world;
    Window::SetSize(1920, 1080);
    auto* stage = SceneObject::Make("Stage")->AddComponent<Stage>();
    auto* pane = SceneObject::Make("Pane", &stage->object())->AddComponent<Pane>();
    const auto read = ReadTemplate(R"(<object name="Page">
        <object name="Go"><Frame width="200" height="60"/><TouchArea/><PushButton/><MainButton/></object>
        <object name="Other" active="false"><Frame width="200" height="60" bottom="0 300"/><TouchArea/><PushButton/><MainButton/></object>
        <object name="Quiet"><Frame width="200" height="60" bottom="0 500"/><TouchArea/><PushButton/><MainButton main="false"/></object>
        <object name="Cover" active="false"><Frame left="0 -900" right="1 900" bottom="0 -500" top="1 500"/><TouchArea/></object></object>)",
                                   "test.xml");
    SceneObject* page = Instantiate(read->root(), &pane->object());
    int clicks = 0;
    page->Find("Go")->GetComponent<PushButton>()->onClick.Add([&] { ++clicks; });
    // Holds the key for one frame and lets go for another, so that the next press is a new one.
    // The count is handed out and set back to 0.
    auto press = [&] {
        Input::SetKey("Return", true);
        world.Run(1);
        Input::SetKey("Return", false);
        world.Run(1);
        return std::exchange(clicks, 0);
    };
    world.Run(1);
    // Quiet is active all the while, yet does not count as a rival: main="false" keeps it out of
    // the list.
    EXPECT_EQ(press(), 1);
    page->Find("Other")->SetActive(true);
    EXPECT_EQ(press(), 0) << "which of them?";
    // Other goes first, so that a 0 can only come from the cover.
    page->Find("Other")->SetActive(false);
    page->Find("Cover")->SetActive(true);
    EXPECT_EQ(press(), 0) << "a popup lies over it";
}
