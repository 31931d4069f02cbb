/*
 * Drives the menu's screens and their manager through frames with chosen time steps and checks
 * what they report. A plain screen and a fading one write each step of their life into one shared
 * string, and so do listeners on the manager. A test empties the string, asks for something, runs
 * frames if it needs them, and compares the text with the order it expects. The helper world sets
 * up the manager before a test loads its first screen. Back key, touch lock, shared loading and
 * safe area are checked the same way, through visible results.
 */
#include "engine/files/files.h"
#include "engine/input/input.h"
#include "engine/render/window.h"
#include "engine/ui/pointer.h"
#include "engine/ui/stage.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/rect_extension.h"

#include <gtest/gtest.h>

#include <filesystem>

using namespace framework;

namespace {
// One string for screens and listeners alike, so that it shows their order relative to each other.
// It outlives a test, which is why MenuWorld clears it.
std::string s_Told;
struct ScreenForTests : UIContent {
    std::function<void()> inWillAppear, inDidDisappear;
    bool bTakesBack = false;
    int scores = 0;
    void ContentDidLoad() override { s_Told += "Load "; }
    void ContentWillAppear() override {
        s_Told += "Will+ ";
        if (inWillAppear) inWillAppear();
    }
    void ContentDidAppear() override { s_Told += "Did+ "; }
    void ContentWillDisappear() override { s_Told += "Will- "; }
    void ContentDidDisappear() override {
        s_Told += "Did- ";
        // The member is emptied before the call, so the answer runs once: a callback that shows
        // the screen again does not fire at the next hide.
        if (auto call = std::exchange(inDidDisappear, nullptr)) call();
    }
    void ContentWillUnload() override { s_Told += "Unload "; }
    bool ContentBackNavigation() override {
        // The depth goes into the text, so with two screens the log tells which was asked first,
        // as in "Back20 Back10 ".
        s_Told += "Back" + std::to_string(mainPanel()->depth) + " ";
        return bTakesBack;
    }
};
struct FadingForTests : ScreenForTests {
    FadingForTests() { m_Settings = &settings(); }
    static UIContentSettings& settings() {
        // One static object for all fading screens, so the pointer each of them keeps in
        // m_Settings stays valid however long the screen lives.
        static UIContentSettings s;
        s.m_TransitionBehaviourId = UITransitionBehaviorFactory::Id::ScriptAnimation;
        return s;
    }
};

struct MenuWorld : TestWorld {
    UIManagerSettings settings;
    // Owns the templates for the whole test; through unique_ptr a template keeps its address when
    // the vector grows.
    std::vector<std::unique_ptr<Template>> held;
    UIManager* manager;
    MenuWorld() {
        // Comes before any Load: until the manager is initialized, LoadContent answers null.
        UIManager::InitializeMain(&settings);
        manager = UIManager::instance();
        // Capital "Shown" and "Hidden" come from the manager, the lower-case words in a test from
        // the screen's own events.
        manager->onContentDidAppearEvent().Subscribe([](UIContent*) { s_Told += "Shown "; });
        manager->onContentDidDisappearEvent().Subscribe([](UIContent*) { s_Told += "Hidden "; });
        Run();
        s_Told.clear();
    }
    template <class T>
    T* Load(int depth = 1) {
        // Depth 20 gives a Pane with depth="20" beside the screen component. The ending "(Clone)"
        // is there to be cut off: contentName has to answer "Screen".
        held.push_back(ReadTemplate("<object name=\"Screen(Clone)\"><Pane depth=\"" + std::to_string(depth) + "\"/><" +
                                        ClassOf<T>().simple + "/></object>",
                                    "test.xml"));
        return UIManager::LoadContentMain(held.back()->root().GetComponent<T>());
    }
    std::string Told() { return std::exchange(s_Told, ""); }
    // The screens built by Load bring no touch area of their own, so a hit at this point means the
    // manager's lock.
    bool IsLocked() { return Pointer::HitAt({500, 500}) != nullptr; }
    bool IsLockedForGood() { // not only for the moment after a page has changed
        // Three frames of 0.2 s outlast the rest of 0.3 s: the first may only start the count, the
        // second is still inside it at 0.2 s, the third is past it at 0.4 s.
        Run(3, 0.2);
        return IsLocked();
    }
};
} // namespace

template struct engine::Class<ScreenForTests>;
template struct engine::Class<FadingForTests>;

TEST(UIManager, AfterARestartOnlyPersistentScreensAreLeft) { // the others would speak the language of before
    MenuWorld world;
    // Held by Ref and not by plain pointer, since the test asks after Restart whether the object
    // still exists.
    Ref<ScreenForTests> screen = world.Load<ScreenForTests>();
    Ref<FadingForTests> kept = world.Load<FadingForTests>();
    kept->MakePersistent();
    screen->ShowImmediate();
    world.Run(2);
    world.manager->Restart();
    world.Run(2);
    EXPECT_FALSE(screen);
    EXPECT_TRUE(kept);
}

TEST(UIContent, TellsTheStepsOfItsLifeInOrder) {
    MenuWorld world;
    auto* screen = world.Load<ScreenForTests>();
    EXPECT_EQ(screen->contentName(), "Screen");
    screen->onWillAppearEvent().Subscribe([] { s_Told += "will+ "; });
    screen->onTransitionStartEvent().Subscribe([](UIContent*) { s_Told += "start "; });
    screen->onShowCompletedEvent().Subscribe([](UIContent*) { s_Told += "shown "; });
    screen->onHideCompletedEvent().Subscribe([](UIContent*) { s_Told += "hidden "; });
    screen->onHideCompletedOneShotEvent().Subscribe([] { s_Told += "once "; });
    screen->Show();
    // Showing what is already shown must add nothing to the log.
    screen->ShowImmediate();
    // "Shown" stands before "shown" because the manager subscribes while it adopts the screen,
    // ahead of the listeners above. Did+ follows the completion events.
    EXPECT_EQ(world.Told(), "Load Will+ will+ start Shown shown Did+ ");
    EXPECT_EQ(world.manager->visibleContentCount(), 1);
    screen->Hide();
    // Hiding is not the mirror image of showing: here Did- comes before the completion events.
    EXPECT_EQ(world.Told(), "Will- start Did- Hidden hidden once ");
    screen->Show();
    screen->Hide();
    world.Told();
    screen->Show();
    world.Told();
    Destroy(&screen->object());
    world.Run();
    // Destroying a shown screen still walks it through Will- and Did-, but neither the manager's
    // nor the screen's completion listeners are told.
    EXPECT_EQ(world.Told(), "Will- Did- Unload ");
    EXPECT_EQ(world.manager->allContentCount(), 0);
}

TEST(UIContent, ARequestFinishesTheTransitionThatItMeets) {
    MenuWorld world;
    auto* screen = world.Load<FadingForTests>();
    world.Told();
    screen->Show();
    EXPECT_TRUE(world.IsLocked());
    world.Run(1, 0.125);
    // About half way after 0.125 s, so the next request meets a transition that is really under
    // way.
    EXPECT_NEAR(screen->mainPanel()->alpha(), 0.505f, 0.01f);
    EXPECT_EQ(world.Told(), "Will+ ");
    screen->Hide();
    // The interrupted show is completed first, with its events, and only then does the hide begin.
    EXPECT_EQ(world.Told(), "Shown Did+ Will- ");
    // A second Hide during the hide changes nothing; the Show after it completes that hide before
    // it starts.
    screen->Hide();
    screen->Show();
    EXPECT_EQ(world.Told(), "Did- Hidden Will+ ");
    world.Run(2, 0.2);
    EXPECT_EQ(world.Told(), "Shown Did+ ");
    EXPECT_EQ(screen->mainPanel()->alpha(), 1);
    EXPECT_TRUE(world.IsLocked()) << "the next click may have been meant for what was there before";
    EXPECT_FALSE(world.IsLockedForGood());
    EXPECT_EQ(world.manager->visibleContentCount(), 1);
}

TEST(UIContent, MayHideOrShowItselfFromInsideItsSteps) {
    MenuWorld world;
    // Both kinds are needed: without a fade the nested request can run to its end inside the outer
    // one, with a fade it spreads over frames.
    for (bool bFades : {false, true}) {
        ScreenForTests* screen = bFades ? world.Load<FadingForTests>() : world.Load<ScreenForTests>();
        screen->onShowCompletedEvent().Subscribe([&](UIContent* c) { c->Hide(); });
        screen->Show();
        world.Run(4, 0.2);
        EXPECT_FALSE(screen->object().activeSelf());
        EXPECT_EQ(world.manager->state(), UIManager::State::Idle) << bFades;
        EXPECT_EQ(world.manager->visibleContentCount(), 0);

        ScreenForTests* empty = bFades ? world.Load<FadingForTests>() : world.Load<ScreenForTests>();
        // These lambdas hold a reference to a variable of this round, so they must be gone before
        // the round ends: one is reset below, the other empties itself when called.
        empty->inWillAppear = [&] { empty->Hide(); };
        empty->Show();
        world.Run(4, 0.2);
        EXPECT_FALSE(empty->object().activeSelf());
        EXPECT_EQ(world.manager->state(), UIManager::State::Idle) << bFades;

        empty->inWillAppear = nullptr;
        empty->inDidDisappear = [&] { empty->Show(); }; // a popup whose answer shows it again
        empty->Show();
        world.Run(2, 0.2);
        empty->Hide();
        world.Run(4, 0.2);
        EXPECT_TRUE(empty->object().activeSelf());
        // Exactly one entry, though the screen was shown again from within its own hide.
        EXPECT_EQ(world.manager->visibleContentCount(), 1);
        EXPECT_FALSE(world.IsLockedForGood());
        empty->HideImmediate();
    }
}

TEST(UIManager, ASecondLoadSharesTheFirst) {
    MenuWorld world;
    std::string last = Assets::root(), folder = testing::TempDir() + "/screens";
    // Named without the prefix "p_" and put beside the feature folders, which the search by class
    // name accepts as well.
    Files::Write(folder + "/QUI/ScreenForTests.xml", "<object name=\"S\"><ScreenForTests/></object>");
    Assets::SetRoot(folder);
    std::vector<UIContent*> answers;
    auto answer = [&](UIContent* content) { answers.push_back(content); };
    UIManager::GetOrLoadContentByTypeAsyncMain(&ClassOf<ScreenForTests>(), answer);
    // Joins the request that is already pending instead of starting another.
    UIManager::GetOrLoadContentByTypeAsyncMain(&ClassOf<ScreenForTests>(), answer);
    EXPECT_TRUE(answers.empty());
    // Overtakes the pending request: it makes the screen at once, cancels the request and answers
    // both callers.
    auto* loaded = UIManager::GetOrLoadContentByTypeMain<ScreenForTests>();
    ASSERT_TRUE(loaded);
    // Gives the cancelled request frames in which a second screen would turn up.
    world.Run(5);
    EXPECT_EQ(answers, (std::vector<UIContent*>{loaded, loaded}));
    EXPECT_EQ(world.manager->allContentCount(), 1);
    EXPECT_EQ(UIManager::GetOrLoadContentByTypeMain<FadingForTests>(), nullptr) << "no such file";
    EXPECT_EQ(world.manager->GetContent<UIContent>(false), loaded);
    // The loaded screen only derives from UIContent, so asking for exactly that class finds none.
    EXPECT_EQ(world.manager->GetContent<UIContent>(true), nullptr);
    Assets::SetRoot(last);
    std::filesystem::remove_all(folder);
}

TEST(UIManager, TheBackKeyGoesDownFromTheTop) {
    MenuWorld world;
    auto *low = world.Load<ScreenForTests>(10), *high = world.Load<ScreenForTests>(20);
    auto* moving = world.Load<FadingForTests>();
    // Shown in the opposite order of their depths, to tell sorting by depth from sorting by time.
    high->Show();
    low->Show();
    world.Told();
    auto press = [&] {
        Input::SetKey("Escape", true);
        // A step of zero seconds lets the key be seen without moving a fade on.
        world.Run(1, 0);
        Input::SetKey("Escape", false);
        world.Run(1, 0);
        return world.Told();
    };
    EXPECT_EQ(press(), "Back20 Back10 ");
    high->bTakesBack = true;
    EXPECT_EQ(press(), "Back20 ");
    UIManager::DisableBackButtonInteractionMain();
    EXPECT_EQ(press(), "");
    UIManager::RestoreBackButtonInteractionMain();
    moving->Show();
    world.Told();
    EXPECT_EQ(press(), "") << "nothing is asked while a screen comes or goes";
    Destroy(&moving->object());
    world.Run();
    world.Told();
    EXPECT_EQ(press(), "Back20 ") << "a screen that went in the middle of it locks nobody out";
    EXPECT_FALSE(world.IsLockedForGood());
    // The screen to skip stays, and the answer names only what was asked to go.
    EXPECT_EQ(UIManager::HideAllContentsMain<ScreenForTests>({low}), std::vector<ScreenForTests*>{high});
}

TEST(SafeArea, ShrinksTheInterfaceAndMovesTheEdges) {
    MenuWorld world;
    // With 0.98 of the height left, 1080 / 0.98 is 1102.04.
    EXPECT_EQ(world.manager->uiRoot()->activeHeight(), 1102) << "a hundredth on each side of a screen without cut-outs";
    world.held.push_back(ReadTemplate(R"(<object name="S"><ScreenForTests rootWidget="Root" safeAreaWidget="Root/Safe"/>
        <object name="Root"><Frame left="0" leftTo="S" right="1" rightTo="S" bottom="0" bottomTo="S" top="1" topTo="S"/>
        <object name="Safe"><Frame left="0" right="1" bottom="0" top="1"/></object></object></object>)",
                                      "test.xml"));
    auto* screen = UIManager::LoadContentMain(world.held.back()->root().GetComponent<ScreenForTests>());
    screen->Show();
    auto* safe = screen->object().Find("Root/Safe")->GetComponent<Visual>();
    EXPECT_NEAR(safe->leftAnchor.relative, 0.01f, 1e-5f);
    Window::SetSize(2400, 1080);
    // Left inset 100, then 2300 wide, so the area reaches the right edge at 2400. The left keeps
    // 100, being more than a hundredth (24); the right falls back to the hundredth, 2400 - 24 =
    // 2376.
    Window::SetSafeArea({100, 0, 2300, 1080});
    world.Run();
    Vector2 min, max;
    QUIUtility::SafeArea::ComputeSafeArea(min, max);
    EXPECT_EQ(min.x, 100);
    EXPECT_EQ(max.x, 2376);
    EXPECT_NEAR(safe->leftAnchor.relative, 100 / 2400.f, 1e-5f);
    EXPECT_GT(screen->object().Find("Root")->GetComponent<Visual>()->width(), 2400)
        << "laid out anew for the wider screen";
    // The window does not belong to the world, so the test puts its size and safe area back
    // itself.
    Window::SetSafeArea({});
    Window::SetSize(1920, 1080);
}
