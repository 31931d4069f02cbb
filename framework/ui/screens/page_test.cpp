/*
 * Plays pages through opening, closing and group switches and reads from a log which callbacks
 * came, and in what order. One template has no animator, so its transitions end within the call;
 * the other has one, so that requests can arrive halfway. Frames are run by hand between the
 * steps, and the last test also watches the manager's count of pages.
 */
#include "engine/animation/animator.h"
#include "engine/objects/template.h"
#include "engine/ui/pane.h"
#include "framework/ui/screens/page_manager.h"

#include <gtest/gtest.h>

using namespace framework;

namespace {
// Writes each callback down as a word. Told hands out the log and empties it, so every check sees
// only what came since the one before; inOpen lets a test act from within OnOpen.
struct PageForTests : ZoNGUIPage {
    std::string told;
    std::function<void()> inOpen;
    void OnOpen() override {
        told += "open ";
        if (inOpen) inOpen();
    }
    void OnClose() override { told += "close "; }
    void OnTick() override { told += "tick "; }
    void OnLateTick() override { told += "late "; }
    std::string Told() { return std::exchange(told, ""); }
};
struct PageWorld : TestWorld {
    std::unique_ptr<Template> text = ReadTemplate(R"(<object name="Page" layer="UI"><Pane/><PageForTests/>
        <object name="Root" layer="UI"><object name="Content" layer="UI"><Frame/></object>
        <object name="Free" layer="UINoBlur"><ZoNGUIPageIgnoreLayer/><object name="Below" layer="UI"/></object></object></object>)",
                                                  "test.xml");
    PageForTests* Make() { return ZoNGUIFunctionLibrary::InstantiatePage(text->root().GetComponent<PageForTests>()); }
    PageForTests* MakeAnimated() {
        PageForTests* page = ZoNGUIFunctionLibrary::InstantiatePage(animated->root().GetComponent<PageForTests>());
        return page;
    }
    std::unique_ptr<Template> animated =
        ReadTemplate(R"(<object name="Page" layer="UI"><Pane/><Animator controller="animations/page"/><PageForTests/>
        <object name="Root"/><object name="Content"><Frame/></object></object>)",
                     "test.xml");
};
} // namespace

template struct engine::Class<PageForTests>;

TEST(ZoNGUIPage, OpensAndClosesWithinTheCallWithoutAnAnimation) {
    PageWorld world;
    PageForTests* page = world.Make();
    SceneObject* root = page->object().Find("Root");
    EXPECT_FALSE(root->activeSelf());
    EXPECT_EQ(root->Find("Content")->layer(), LayerNotInteractableUI);
    EXPECT_EQ(root->Find("Free")->layer(), LayerUINoBlur);
    // Free carries the mark and keeps its layer, but Below, its child, does not inherit that and
    // is switched with the rest.
    EXPECT_EQ(root->Find("Free/Below")->layer(), LayerNotInteractableUI);
    int called = 0;
    page->Open([&] { ++called; });
    // The page is open by now, so this request is ignored along with its callback, and the count
    // stays at 1.
    page->Open([&] { ++called; });
    EXPECT_EQ(called, 1);
    EXPECT_TRUE(page->isOpen() && root->activeSelf());
    EXPECT_EQ(root->Find("Content")->layer(), LayerUI);
    world.Run();
    EXPECT_EQ(page->Told(), "open tick late ");
    page->Close();
    EXPECT_FALSE(root->activeSelf());
    // The count goes from 1 to 11: Close replaces the callback of the opening that is still under
    // way, so its 100 is never added.
    page->inOpen = [&] { page->Close([&] { called += 10; }); };
    page->Open([&] { called += 100; });
    EXPECT_EQ(called, 11) << "it closed itself: only the closing was completed";
    EXPECT_TRUE(page->isClose() && !page->IsInTransition());
}

TEST(ZoNGUIPage, TicksWhileItsAnimationClosesIt) {
    PageWorld world;
    PageForTests* page = world.MakeAnimated();
    page->Open();
    world.Run(3);
    EXPECT_TRUE(page->isOpening());
    // No tick yet: the page counts as open only when the animation has ended.
    EXPECT_EQ(page->Told(), "");
    page->Close();
    // OnClose comes within the call, before any frame and without an OnOpen before it.
    EXPECT_EQ(page->Told(), "close ") << "it never was open";
    world.Run(20);
    EXPECT_TRUE(page->isClose() && !page->IsInTransition());
    page->Open();
    world.Run(20);
    EXPECT_TRUE(page->isOpen());
    page->Told();
    page->Close();
    world.Run(2);
    // Two frames, two pairs of ticks: the page stays open by its flag until the closing animation
    // is over.
    EXPECT_EQ(page->Told(), "close tick late tick late ");
}

TEST(ZoNGUIPageGroupManager, ShowsWhatItWasLastTold) {
    PageWorld world;
    PageForTests *a = world.Make(), *slow = world.MakeAnimated();
    ZoNGUIPageGroupManager groups;
    groups.SwitchPages(UIGroup::Group1, a, slow, false);
    world.Run(2);
    // After two frames slow is still opening; leaving the group has to turn it around, not wait
    // for it.
    groups.SwitchPages(UIGroup::Group1, a, false);
    world.Run(30);
    EXPECT_TRUE(a->isOpen());
    EXPECT_TRUE(slow->isClose()) << "switched out while it opened";
    groups.SwitchPages(UIGroup::Group1, slow, false);
    world.Run(30);
    groups.SwitchPages(UIGroup::Group1, a, false);
    world.Run(2);
    groups.SwitchPages(UIGroup::Group1, slow, false);
    world.Run(30);
    EXPECT_TRUE(slow->isOpen()) << "switched in while it closed";
    groups.ClearAll(true);
    EXPECT_TRUE(slow->isClose());
    // Both pages are closed here and count all the same, because registration follows the object
    // being enabled, not the page being open.
    EXPECT_EQ(ZoNGUIPageManager::uiPageCountMain(), 2);
    Destroy(&a->object());
    world.Run();
    EXPECT_EQ(ZoNGUIPageManager::uiPageCountMain(), 1);
}
