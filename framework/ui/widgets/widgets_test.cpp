/*
 * Tests screens, popups and widgets by building them from small templates in a test world, driving
 * them with clicks and simulated frames, and checking what they show and tell. Many tests collect
 * callbacks in a string or a counter, so one comparison covers order, number and absence of calls.
 * Tests that load screens or tooltips first set up the UI manager with settings that live on the
 * test's stack. Frames advance only through Run, so a check without a Run before it demands an
 * immediate effect.
 */
#include "engine/files/files.h"
#include "engine/input/input.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/window.h"
#include "engine/ui/stage.h"
#include "engine/web/web.h"
#include "framework/runtime/static_configuration.h"
#include "framework/ui/screens/popups.h"
#include "framework/ui/screens/post_processing.h"
#include "framework/ui/screens/screen.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/screens/waiting.h"
#include "framework/ui/widgets/dropdown.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/flying_sprite.h"
#include "framework/ui/widgets/moving_widgets.h"
#include "framework/ui/widgets/toggles.h"
#include "framework/ui/widgets/tooltip.h"
#include "framework/ui/widgets/tweens.h"

#include <gtest/gtest.h>
#include <stb_image_write.h>

using namespace framework;

namespace {
// Keeps each template that was read until the end of the test, so a root whose address went to
// LoadContent stays valid while the test uses it.
struct WidgetWorld : TestWorld {
    std::vector<std::unique_ptr<Template>> held;
    SceneObject* Read(const char* xml, SceneObject* parent = nullptr) {
        held.push_back(ReadTemplate(xml, "test.xml"));
        return Instantiate(held.back()->root(), parent);
    }
};
} // namespace

TEST(UIContent_Popup, AnswersOnceAfterItHasGone) {
    WidgetWorld world;
    UIManagerSettings settings;
    UIManager::InitializeMain(&settings);
    auto load = [&](const char* xml) {
        world.held.push_back(ReadTemplate(xml, "test.xml"));
        return dynamic_cast<UIContent_Popup_Message*>(UIManager::instance()->LoadContent(&world.held.back()->root()));
    };
    auto* popup = load(
        R"(<object name="P"><UIContent_Popup_Common><negative button="No"/><positive button="Yes"/></UIContent_Popup_Common>
        <object name="No"><Frame/><PushButton/><ZoNGUIButtonHandle/></object><object name="Yes"><Frame/><PushButton/><ZoNGUIButtonHandle/></object></object>)");
    auto* critical = load("<object name=\"C\"><UIContent_Popup_CommonCritical/></object>");
    std::string told;
    // Each answer also notes whether the first popup is still active at that moment, whichever
    // popup is answering. That is how the test sees that an answer comes after its own popup has
    // gone.
    auto tell = [&](const char* what) {
        return [&told, what, popup] { told += std::string(what) + (popup->object().activeSelf() ? "(shown) " : " "); };
    };
    popup->Init("Leave?", "", "Stay", "", "Leave", tell("stay"), {}, tell("leave"), true);
    popup->Show();
    EXPECT_TRUE(UIPostProcessing::bIsUIBlurActiveMain());
    EXPECT_EQ(popup->object().layer(), LayerUINoBlur);
    critical->Init("Over", "", "OK", "", "", tell("ok"), {}, {}, false);
    critical->Show();
    EXPECT_EQ(popup->object().layer(), LayerUI) << "only the newest is sharp";
    // The back press must not answer either: "ok" is added by HideImmediate below, and a second
    // one would break the comparison of told.
    EXPECT_TRUE(critical->ContentBackNavigation()) << "swallowed, and nothing else";
    critical->HideImmediate();
    EXPECT_EQ(popup->object().layer(), LayerUINoBlur);
    PushButton *yes = popup->object().Find("Yes")->GetComponent<PushButton>(),
               *no = popup->object().Find("No")->GetComponent<PushButton>();
    yes->onClick.Raise();
    // The popup was already answered by the other button, so this click must add nothing. "stay"
    // without "(shown)" proves that the popup was inactive before its callback ran.
    no->onClick.Raise();
    EXPECT_EQ(told, "ok(shown) stay ") << "also whom somebody else hides answers";
    EXPECT_FALSE(UIPostProcessing::bIsUIBlurActiveMain());
    // The answer to a back press shows the same popup again from inside its own hiding. It must
    // end up visible and be counted once, so hiding may not undo what the callback did.
    popup->Init(
        "Again?", "", "", "", "Leave", {}, {}, [&] { popup->Show(); }, true);
    popup->Show();
    popup->ContentBackNavigation();
    EXPECT_TRUE(popup->object().activeSelf()) << "its answer showed it again";
    EXPECT_EQ(UIManager::visibleContentCountMain(), 1);
}

TEST(UIPostProcessing, EndsWithAPopupThatIsDestroyedWhileItFades) {
    WidgetWorld world;
    UIManagerSettings settings;
    UIManager::InitializeMain(&settings);
    world.held.push_back(ReadTemplate(
        R"(<object name="P"><UIContent settings="settings/popup"/><UIContent_Popup_Common/></object>)", "test.xml"));
    UIContent* popup = UIManager::instance()->LoadContent(&world.held.back()->root());
    popup->ShowImmediate();
    world.Run();
    popup->Hide();
    // Guards the case under test: if the popup had already finished hiding, destroying it would
    // prove nothing about the blur left by an interrupted fade.
    ASSERT_TRUE(popup->IsInTransition());
    Destroy(&popup->object());
    world.Run(2);
    EXPECT_FALSE(UIPostProcessing::bIsUIBlurActiveMain());
}

namespace {
// Adds nothing to the screen class; it gives the template below a component of that kind to name.
struct ScreenOfTests : UIContent_Screen {};
} // namespace
template struct engine::Class<ScreenOfTests>;

TEST(UIContent_Screen, GoesBackByItselfUnlessSomebodyDecides) {
    WidgetWorld world;
    UIManagerSettings settings;
    UIManager::InitializeMain(&settings);
    world.held.push_back(
        ReadTemplate(R"(<object name="S" template="ui/screen"><ScreenOfTests/></object>)", "test.xml"));
    UIContent* content = UIManager::instance()->LoadContent(&world.held.back()->root());
    auto* screen = dynamic_cast<UIContent_Screen*>(content);
    auto* back = screen->object().Find("Screen/BackButton")->GetComponent<PushButton>();
    screen->ShowImmediate();
    back->OnClick();
    EXPECT_EQ(screen->currentTargetState(), UIContent::TargetState::Hidden);
    screen->ShowImmediate();
    // Subscribed after the second show. One click and one back navigation must then ask once each,
    // which makes 2; had the second show connected the button again, the click alone would ask
    // twice.
    int asked = 0;
    Listening state;
    state.To(screen->onBackEvent(), [&] { ++asked; });
    back->OnClick();
    EXPECT_TRUE(screen->ContentBackNavigation());
    EXPECT_EQ(asked, 2) << "once each time, though it was shown twice";
    // While somebody listens, the screen leaves the decision to them and stays. Once the listener
    // stops, the same click hides it again.
    EXPECT_EQ(screen->currentTargetState(), UIContent::TargetState::Visible);
    state.Stop();
    back->OnClick();
    EXPECT_EQ(screen->currentTargetState(), UIContent::TargetState::Hidden);
}

TEST(UIElement_Tabs, AClickSelectsAnotherOne) {
    WidgetWorld world;
    SceneObject* row = world.Read(
        R"(<object name="Row" template="ui/tabs"><object name="A" template="ui/tab"/><object name="B" template="ui/tab"/></object>)");
    auto* tabs = row->GetComponent<UIElement_Tabs>();
    std::string told;
    tabs->onSelectedEvent().Subscribe([&](int index) { told += std::to_string(index); });
    // The listener is already subscribed, so anything told by switching the row off and on would
    // appear in front of the expected "10".
    row->SetActive(false);
    row->SetActive(true);
    auto click = [&](const char* name) { row->Find(name)->GetComponent<PushButton>()->OnClick(); };
    click("B");
    click("B");
    click("A");
    // The first tab starts selected. B tells 1, the second click on B tells nothing, and A tells
    // 0.
    EXPECT_EQ(told, "10");
    EXPECT_EQ(tabs->selected(), 0);
}

TEST(UIElement_ToggleButton, OfAGroupOneIsSelected) {
    WidgetWorld world;
    std::string told;
    UIElement_ToggleButton* buttons[3];
    // The three buttons have no common parent object from the template; the group number alone
    // ties them together.
    for (int i = 0; i < 3; ++i) {
        buttons[i] = world.Read(R"(<object name="T"><Frame/><TouchArea/><UIElement_ToggleButton group="2"/></object>)")
                         ->GetComponent<UIElement_ToggleButton>();
        buttons[i]->onSelected().Subscribe([&told, i] { told += std::to_string(i); });
    }
    buttons[0]->OnClick();
    buttons[1]->OnClick();
    buttons[1]->OnClick();
    // The second click on button 1 neither tells again nor switches it off, as a button without a
    // group might.
    EXPECT_EQ(told, "01");
    EXPECT_FALSE(buttons[0]->value());
    // Runs after the listener that writes the number, so "2" is told first. Button 0 then takes
    // over the selection without a "0" in the text, and button 2 is off at the end.
    buttons[2]->onSelected().Subscribe([&] { buttons[0]->Set(true); });
    buttons[2]->OnClick();
    EXPECT_EQ(told, "012") << "one selected from inside the telling is selected silently";
    EXPECT_TRUE(buttons[0]->value() && !buttons[2]->value());
}

TEST(UIElement_Button_Dropdown, FallsBackToItsDefault) {
    WidgetWorld world;
    SceneObject* stage = SceneObject::Make("Stage");
    stage->AddComponent<Stage>();
    SceneObject* object = world.Read(R"(<object name="D"><Frame width="200" height="81"/><PushButton/>
        <UIElement_Button_Dropdown buttonLabel="Label" container="List" scrollView="List/View" grid="List/View/Grid" option="Option"/>
        <object name="Label"><TextLabel/></object><object name="Option" active="false"><Frame/><UIElement_Button_Dropdown_Option/></object>
        <object name="List" active="false"><Frame left="0" right="1" bottom="0" top="1"/><object name="View"><Pane clip="true" left="0" right="1" bottom="0" top="1"/><ScrollArea/>
        <object name="Grid"><CellGrid arrangement="Vertical" cellHeight="60"/></object></object></object></object>)",
                                     stage);
    auto* dropdown = object->GetComponent<UIElement_Button_Dropdown>();
    std::string told;
    dropdown->onChange().Subscribe([&](const ButtonDropdownEntry* entry) { told += entry ? entry->id() : "-"; });
    std::vector<ButtonDropdownEntry> entries;
    for (const char* id : {"A", "B", "C", "D", "E", "F", "G", "H"}) entries.push_back({id, "", {}});
    dropdown->SetEntries(entries);
    // Setting the entries selects the first one and tells it. The exchange empties the text, so
    // the next comparison covers only the calls that follow.
    EXPECT_EQ(std::exchange(told, ""), "A");
    dropdown->SetDefaultOption("B");
    dropdown->SetSelectedOption("no such");
    dropdown->SetDefaultOption("neither");
    dropdown->SetSelectedOption("no such");
    // An unknown id falls back to the default B. Once the default is unknown too, nothing is
    // selected, which is told as a null entry and written here as "-".
    EXPECT_EQ(told, "B-");
    EXPECT_EQ(object->Find("Label")->GetComponent<TextLabel>()->text(), "-");
    dropdown->SetSelectedOption("H");
    // The open list depends on the pointer's selection: it stays open over the next frame while
    // the dropdown is selected, and closes in the frame after the selection is cleared.
    Pointer::Select(object);
    dropdown->OnClick();
    auto* list = object->Find("List")->GetComponent<Visual>();
    // Rows are 60 high, so five and a half take 330; from the top at -50 that reaches down to
    // -380. All eight would need 480.
    EXPECT_EQ(list->bottomAnchor.absolute, -380) << "five rows of eight, and half a one";
    EXPECT_EQ(list->topAnchor.absolute, -50);
    world.Run();
    EXPECT_TRUE(dropdown->IsOpen());
    const auto view = object->Find("List/View")->GetComponent<Pane>()->worldCorners();
    // H is the eighth row, 420 to 480 below the top of the grid and outside a view of 330, so it
    // can only be in sight if opening scrolled to it.
    const float last = object->Find("List/View/Grid")->children().back()->transform().position().y;
    EXPECT_TRUE(last > view[0].y && last < view[2].y) << "H is selected, and in sight when the list opens";
    Pointer::Select(nullptr);
    world.Run();
    EXPECT_FALSE(dropdown->IsOpen());
}

TEST(TweenComplex, GroupsRunTogetherOrInARow) {
    WidgetWorld world;
    // Neither child plays by itself, so the group alone starts them. The count stops at 50 frames,
    // so a group that never finishes fails the comparison instead of hanging the test.
    auto run = [&](const char* kind) {
        std::string xml = std::string("<object name=\"G\"><") + kind +
                          R"( tweens="a, b"/><object name="a"><TweenDummy duration="0.1" playOnEnable="false"/></object>
            <object name="b"><TweenDummy duration="0.1" playOnEnable="false"/></object></object>)";
        auto* group = world.Read(xml.c_str())->GetComponent<TweenComplex>();
        int frames = 0;
        bool bDone = false;
        group->onFinishedEvent().Subscribe([&] { bDone = true; });
        group->Play();
        while (!bDone && ++frames < 50) world.Run();
        EXPECT_FALSE(group->IsRunning());
        return frames;
    };
    int together = run("TweenParallel"), row = run("TweenSequence");
    // Both tweens last 0.1 s. Together they need the frames of one, in a row those of both, with
    // some room for frames spent on starting and handing over.
    EXPECT_NEAR(together, 5, 1);
    EXPECT_NEAR(row, 10, 2);
}

TEST(TooltipUtility, StaysInViewAndGoesWithTimeAPressOrItsTarget) {
    WidgetWorld world;
    UIManagerSettings settings;
    UIManager::InitializeMain(&settings);
    // The lock sits close to the right edge, and the tooltip is asked for on its right, where
    // there is no room. That forces the correction checked below.
    SceneObject* screen = world.Read(
        R"(<object name="Screen" layer="UI"><Pane depth="3"/><object name="Lock"><Frame width="40" height="40" right="1 -10"/></object></object>)",
        &UIManager::uiRootMain()->object());
    world.Run(2);
    SceneObject* lock = screen->Find("Lock");
    std::string told;
    auto show = [&](float seconds) {
        TooltipUtility::ShowTooltip(lock,
                                    TooltipUtility::What("Needs a hangar of level five",
                                                         TooltipElementConfiguration::GreenButton(
                                                             "Build",
                                                             [&] {
                                                                 // Looks for a visible bubble at the moment the
                                                                 // action runs, so the text records whether the
                                                                 // tooltip was hidden before its button's action was
                                                                 // called.
                                                                 told += FindComponents<UIElement_Tooltip>().empty()
                                                                             ? "build after it has gone"
                                                                             : "too early";
                                                             })),
                                    TooltipPosition::Right, seconds, false);
    };
    auto shown = [] { return !FindComponents<UIElement_Tooltip>().empty(); };
    show(1);
    ASSERT_TRUE(shown());
    // Used again after the next ShowTooltip, so the test relies on the same bubble being hidden
    // and shown again.
    UIElement_Tooltip* bubble = FindComponents<UIElement_Tooltip>()[0];
    SceneObject* body = bubble->object().Find("Body");
    Bounds area = WidgetBounds(screen->transform(), screen->transform(), false, false),
           seen = WidgetBounds(screen->transform(), body->transform());
    EXPECT_LE(seen.max().x, area.max().x + 0.5f) << "pushed back into the screen";
    EXPECT_GT(body->GetComponent<Visual>()->size().y, 100) << "room for a line and a button";
    // Shown for 1 s: after 0.6 s it must still be there, and after 1.2 s it must be gone.
    world.Run(6, 0.1);
    EXPECT_TRUE(shown());
    world.Run(6, 0.1);
    EXPECT_FALSE(shown());

    show(0);
    world.Run(30, 0.1);
    EXPECT_TRUE(shown()) << "without a time it stays";
    PushButton* build = nullptr;
    for (auto* button : bubble->GetComponentsInChildren<PushButton>()) build = button;
    ASSERT_TRUE(build);
    EXPECT_TRUE(bubble->ValidateCameraClick(&build->object(), true)) << "a press on its own button does not hide it";
    build->OnClick();
    EXPECT_EQ(told, "build after it has gone");

    show(0);
    lock->SetActive(false);
    // The tooltip notices that its target was switched off during an update, so one frame is
    // needed here. The screen opened further down hides it without any frame.
    world.Run();
    EXPECT_FALSE(shown());
    lock->SetActive(true);
    show(0);
    world.held.push_back(
        ReadTemplate("<object name=\"Above\"><Pane depth=\"9\"/><UIContent_LockInteraction/></object>", "test.xml"));
    // The new screen locks interaction and has a pane of depth 9, above the pane of depth 3 that
    // holds the target.
    UIManager::instance()->LoadContent(&world.held.back()->root())->ShowImmediate();
    EXPECT_FALSE(shown()) << "a screen opened above it";
}

TEST(UIElement_DynamicSprite, ShowsWhatIsAtHandInAPackOrDownloaded) {
    WidgetWorld world;
    std::string folder = testing::TempDir() + "/dynamic_sprite", content = Assets::root();
    // The one folder plays two parts: as asset root it offers the pack "thumbs", and routed as the
    // storage address it serves "far" as a download. Both settings are global, so they are put
    // back at the end.
    Assets::SetRoot(folder);
    const uint8_t red[4] = {255, 0, 0, 255};
    for (const char* path : {"packs/thumbs/fulmar.png", "assets/_bundles/far/away.png"}) {
        // The PNG writer creates no folders, so the file is first written empty to have its path
        // in place.
        Files::Write(Files::Join(folder, path), "");
        ASSERT_TRUE(stbi_write_png(Files::Join(folder, path).c_str(), 1, 1, 4, red, 4));
    }
    Web::Route(RemoteStaticConf::StorageBaseURL(), folder);
    auto* image =
        world
            .Read(
                R"(<object name="P"><UIElement_DynamicSprite sprite="Picture" loader="Loader"/><object name="Loader"/><object name="Picture"><SpriteImage/></object></object>)")
            ->GetComponent<UIElement_DynamicSprite>();
    SceneObject* loader = image->object().Find("Loader");
    Sprite standard, own;
    image->SetDefaultImage(&standard);
    auto shown = [&] { return image->uiSpriteWidget()->sprite(); };
    image->Set(DynamicSprite{&own, "https://nobody.invalid/x.png", {}});
    EXPECT_EQ(shown(), &own) << "what is at hand comes first";
    image->Set(AssetRef{"thumbs", "fulmar"});
    ASSERT_TRUE(shown() && shown()->texture);
    image->Set(AssetRef{"thumbs", "nobody"});
    // The pack is there but the picture is not, so the default image is shown at once, without a
    // download.
    EXPECT_EQ(shown(), &standard);

    image->Set(AssetRef{"far", "away"}); // no pack of ours
    // While the download runs, the widget shows the loader and no sprite, neither the previous one
    // nor the default.
    EXPECT_TRUE(!shown() && loader->activeSelf());
    world.Run(4);
    ASSERT_TRUE(shown() && shown()->texture);
    EXPECT_FALSE(loader->activeSelf() || image->bIsUsingDefaultImage());
    LogCapture log;
    image->Set("https://nobody.invalid/slow.png");
    // Replaces the request before any frame has passed, so whatever comes of the download must not
    // touch the sprite set here.
    image->Set(&own);
    world.Run(4);
    EXPECT_EQ(shown(), &own) << "a download that nobody waits for any more changes nothing";
    image->SetEnabled(false);
    image->Set(AssetRef{"far", "away"});
    // A disabled widget only remembers what was asked for. Enabling it shows the picture without a
    // frame in between, because the earlier download of it was kept.
    EXPECT_FALSE(image->bDownloadingImage());
    image->SetEnabled(true);
    EXPECT_TRUE(shown() && shown() != &own) << "kept from before";
    Web::Route(RemoteStaticConf::StorageBaseURL(), "");
    Assets::SetRoot(content);
    Files::DeleteTree(folder);
}

// Screens lock themselves for the time of an effect, so its end is told however it comes.
TEST(FlyingSprite, TellsItsEndOnce) {
    WidgetWorld world;
    SceneObject* root = world.Read(
        R"(<object name="R"><Frame/><UIElement_SpriteAnimator root="Fly" sprite="Fly"/><UIElement_ParticlesEffect/>
        <object name="Fly"><Frame width="20" height="20"/><UIElement_DynamicSprite/></object>
        <object name="To"><Transform position="100 0 0"/></object><object name="Sparks"><Sparks lifetime="0.2"/></object></object>)");
    auto* flight = root->GetComponent<UIElement_SpriteAnimator>();
    auto* sparks = root->GetComponent<UIElement_ParticlesEffect>();
    int ends = 0;
    Listening listening;
    // Both effects count into the same number, so each expected total below covers the two of
    // them.
    listening.To(flight->onAnimationCompleted(), [&] { ++ends; });
    listening.To(sparks->onCompletedEvent(), [&] { ++ends; });

    flight->animationData.bAnimateTransform = true;
    flight->animationData.toTransform = &root->Find("To")->transform();
    flight->animationData.animationTime = 0.5f;
    flight->StartAnimation();
    world.Run(12);
    // Twelve frames are about 0.24 s of the 0.5 s flight, so the sprite is near the middle of its
    // way from 0 to 100.
    EXPECT_NEAR(root->Find("Fly")->transform().position().x, 50, 5);
    world.Run(30);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(root->Find("Fly")->activeSelf());

    sparks->Play();
    world.Run(30);
    EXPECT_EQ(ends, 2);
    sparks->Play();
    flight->StartAnimation();
    root->SetActive(false);
    // Both were running when their object was switched off, and each must tell its end then: 2
    // becomes 4.
    EXPECT_EQ(ends, 4);
    sparks->Play();
    flight->StartAnimation();
    EXPECT_EQ(ends, 6) << "nobody sees it, so it is over at once";
    root->SetActive(true);
    world.Run(30);
    // Switching the object on again must not resume or repeat effects whose end has already been
    // told.
    EXPECT_EQ(ends, 6);
}

TEST(MovingWidgets, FollowTheMouseTheirOriginAndEachOther) {
    WidgetWorld world;
    SceneObject* root = world.Read(
        R"(<object name="R"><UIParallaxEffect movement="40 20"><layers><l target="Near"/><l target="Far" distance="0.75"/></layers></UIParallaxEffect>
        <TweenDummy duration="1"/><TweenSynchronizer reference="." tweens="A, B"/>
        <object name="Near"/><object name="Far"/>
        <object name="A"><Frame/><FadeTween curve="0 0, 1 1" duration="9"/></object>
        <object name="B"><Frame/><MoveTween to="100 0 0" curve="0 0, 1 1"/></object>
        <object name="Arrow"><Transform position="-50 0 0"/><UILookOrigin/></object></object>)");
    auto place = [&](const char* i_Name) { return root->Find(i_Name)->transform().localPosition(); };
    Input::SetMouse({float(Window::width()), 0}, false);
    // About half of the reference tween's one second. The synchronizer drives A and B by that
    // tween, so A's own duration of 9 does not count; otherwise its alpha would be near 0.06.
    world.Run(25);
    const float part = root->Find("A")->GetComponent<Frame>()->alpha();
    EXPECT_NEAR(part, 0.5f, 0.05f);
    EXPECT_NEAR(place("B").x, 100 * part, 0.01f);
    EXPECT_NEAR(root->Find("Arrow")->transform().localRotation().euler().z, 90, 0.01f);
    // The layers glide towards their places, so they get time to settle before being compared.
    world.Run(200);
    // With the mouse in a corner, Near moves by the full 40 and 20, away from the mouse across the
    // screen. Far has distance 0.75 and moves by the remaining quarter, 10 and 5.
    EXPECT_LT((place("Near") - Vector3(-40, 20)).magnitude(), 0.1f);
    EXPECT_LT((place("Far") - Vector3(-10, 5)).magnitude(), 0.1f);
}
