/*
 * Tests of the user interface from layout and drawing to input, text and tweens, run without a
 * player. Most of them build a UIWorld, which holds a stage and a pane in a window of 1920 by
 * 1080, put widgets into it by hand or from a piece of XML, and compare places, sizes or vertex
 * counts with numbers worked out beforehand. Input is fed through Input::SetMouse, then
 * Input::Sample and Pointer::Update in that order. Where something takes effect in a later frame,
 * world.Run lets frames pass before the result is looked at.
 */
#include "engine/objects/loop.h"
#include "engine/objects/scene_object.h"
#include "engine/objects/template.h"
#include "engine/render/window.h"
#include "engine/text/right_to_left.h"
#include "engine/ui/controls.h"
#include "engine/ui/debug_gui.h"
#include "engine/ui/flow_columns.h"
#include "engine/ui/font.h"
#include "engine/ui/glide.h"
#include "engine/ui/layout.h"
#include "engine/ui/pane.h"
#include "engine/ui/pane_batches.h"
#include "engine/ui/scroll.h"
#include "engine/ui/stage.h"
#include "engine/ui/ui_renderer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
// The common ground of the tests. The window's size outlasts a test, so it is set at the beginning
// and put back at the end, whatever a test made of it.
struct UIWorld : TestWorld {
    Stage* stage;
    Pane* pane;
    UIWorld() {
        Window::SetSize(1920, 1080);
        stage = SceneObject::Make("Stage")->AddComponent<Stage>();
        pane = SceneObject::Make("Pane", &stage->object())->AddComponent<Pane>();
    }
    ~UIWorld() { Window::SetSize(1920, 1080); }
    template <class T>
    T* Put(const char* name, SceneObject* parent = nullptr) {
        // Without a parent the new object goes under the pane, so that it belongs to what the pane
        // lays out and draws.
        return SceneObject::Make(name, parent ? parent : &pane->object())->AddComponent<T>();
    }
    SceneObject* Read(const char* xml) {
        // The template is kept as long as the world, not just for this call.
        held.push_back(ReadTemplate(xml, "test.xml"));
        return Instantiate(held.back()->root(), &pane->object());
    }
    // Stage units from the middle to pixels from the bottom left.
    static Vector2 Pixel(float x, float y) { return {x + 960, y + 540}; }
    // Press and release are sampled one after the other, each followed by its own update, so the
    // pointer sees the button go down before it goes up. No frame runs in between.
    void Click(float x, float y) {
        Input::SetMouse(Pixel(x, y), true);
        Input::Sample();
        Pointer::Update();
        Input::SetMouse(Pixel(x, y), false);
        Input::Sample();
        Pointer::Update();
    }
    std::vector<std::unique_ptr<Template>> held;
};
} // namespace

TEST(Stage, FitsBothSides) {
    UIWorld world;
    struct Case {
        // At least 1920 by 1080 units have to fit. At 1024 by 768 the width decides: 1920 * 768 /
        // 1024 = 1440. At 2400 by 1080 the same sum gives 864, so the height of 1080 holds.
        int width, height, active;
    } cases[] = {{1920, 1080, 1080}, {2400, 1080, 1080}, {1024, 768, 1440}, {1280, 720, 1080}};
    for (const Case& c : cases) {
        Window::SetSize(c.width, c.height);
        EXPECT_EQ(world.stage->activeHeight(), c.active) << c.width;
    }
    // A modifier divides the height: 1080 / 0.9 = 1200, which makes everything on the stage
    // smaller.
    int id = world.stage->AddHeightModifier([] { return 0.9f; });
    Window::SetSize(1920, 1080);
    EXPECT_EQ(world.stage->activeHeight(), 1200);
    world.stage->RemoveHeightModifier(id);
}

TEST(Box, AnchorsHoldEdgesAndTakeEffectAtOnce) {
    UIWorld world;
    // An anchor is a share of the parent's side and an offset. A reaches from -200 to 200, so In
    // runs from -180 to 180 and is 360 wide. Upwards it runs from the middle to 100 - 10 = 90,
    // which puts its centre at 45. Beside begins at 200 + 8 = 208.
    SceneObject* root = world.Read(R"(<object name="A"><Frame width="400" height="200"/>
        <object name="In"><Frame left="0 20" right="1 -20" bottom="0.5" top="1 -10"/></object>
        <object name="Beside"><Frame width="50" height="30" left="1 8"/></object></object>)");
    auto* in = root->Find("In")->GetComponent<Visual>();
    EXPECT_EQ(in->width(), 360);
    EXPECT_EQ(in->height(), 90);
    EXPECT_EQ(in->transform().localPosition(), Vector3(0, 45, 0));
    auto* beside = root->Find("Beside")->GetComponent<Visual>();
    EXPECT_EQ(beside->worldCorners()[0].x, 208) << "one edge alone takes the box along";
    EXPECT_EQ(beside->width(), 50);
    // The offsets of 20 on both sides stay when the parent grows: 600 - 40 = 560.
    root->GetComponent<Visual>()->SetWidth(600);
    UpdateHierarchyAnchors(&root->transform(), false);
    EXPECT_EQ(in->width(), 560);
}

TEST(Box, EffectsDoNotChangeTheLayout) {
    UIWorld world;
    SceneObject* root = world.Read(R"(<object name="Popup"><Frame width="400" height="200"/>
        <object name="In"><Frame left="0 20" right="1 -20"/></object>
        <object name="Point"><Transform position="70 30 0"/></object>
        <object name="Tied"><Frame width="50" height="30" left="0 5" leftTo="Point" bottom="1" bottomTo="In"/></object></object>)");
    // A popup that opens from nothing has a scale of zero. Anchors worked out through that scale
    // would collapse, so the widths must come out as if it were not there.
    root->transform().SetLocalScale({0, 0, 0});
    root->Find("In")->transform().SetLocalScale({0.5f, 0.5f, 1});
    // The second pass would show an error that adds up from one update to the next.
    for (int i = 0; i < 2; ++i) UpdateHierarchyAnchors(&root->transform(), true);
    EXPECT_EQ(root->Find("In")->GetComponent<Visual>()->width(), 360);
    auto* tied = root->Find("Tied")->GetComponent<Visual>();
    EXPECT_EQ(tied->width(), 50);
    // Point is at 70, the anchor adds 5 and half the width adds 25, which makes 100.
    EXPECT_EQ(tied->transform().localPosition(), Vector3(100, 40, 0)) << "an object without a rectangle is a point";
    // Moving has to shift the anchors too, or UpdateAnchors would pull the widget back to 100.
    // Places are whole units, so 103.4 becomes 103.
    tied->Move(3.4f, 0);
    tied->UpdateAnchors();
    EXPECT_EQ(tied->transform().localPosition().x, 103) << "its anchors went along";
}

TEST(UIRenderer, BuildsWhatChangedAndGroupsTheRest) {
    UIWorld world;
    auto* back = world.Put<AtlasImage>("A");
    auto* label = world.Put<TextLabel>("B");
    label->SetText("12 m");
    auto* above = world.Put<AtlasImage>("C");
    // The reference stays good through the later builds, because Build makes a pane's PaneBatches
    // once and then changes it in place.
    const PaneBatches& built = UIRenderer::Built(*world.pane);
    EXPECT_EQ(built.batches.size(), 1u) << "one texture, one call";
    // One quad for each image and three for the signs of the text, with four vertices to a quad.
    ASSERT_EQ(built.vertices.size(), 4u * (1 + 3 + 1)) << "the blank is nothing to draw";
    above->transform().SetLocalPosition({500, 0, 0});
    world.pane->SetAlpha(0.5f);
    world.pane->BuildNow();
    // The lower right corner of a square of 100 whose middle is at 500. Half the transparency
    // gives 127.5 of 255, which is rounded to 128.
    EXPECT_EQ(built.vertices.back().position, Vector3(550, -50, 0));
    EXPECT_EQ(built.vertices[0].color.a, 128);
    // The order is now B, C, A, so the last vertex has to be a corner of A, at the origin.
    back->transform().SetSiblingIndex(2);
    world.pane->BuildNow();
    EXPECT_EQ(built.vertices.back().position, Vector3(50, -50, 0)) << "the last one in the hierarchy is drawn last";
    label->onBeforeDraw().Subscribe([](Material&) {});
    world.pane->BuildNow();
    // The label comes first and stands alone; C and A behind it still share a call.
    EXPECT_EQ(built.batches.size(), 2u) << "who is listened to may change its material: it is drawn by itself";
    label->SetAlpha(0);
    world.pane->BuildNow();
    // The label's vertices are the first in the pane. Its room is kept while it is unseen, and
    // equal corners show that it was blanked.
    EXPECT_EQ(built.vertices[0].position, built.vertices[2].position) << "nothing is left at its place";
    label->SetAlpha(1);
    // This needs more than the twelve vertices the label had, so the widgets behind it move along
    // in the buffer. The last vertex must still be A's corner.
    label->SetText("a longer text than before");
    world.pane->BuildNow();
    EXPECT_EQ(built.vertices.back().position, Vector3(50, -50, 0));
    above->object().SetActive(false);
    // Indices are made for whole quads, so the number of vertices has to remain a multiple of four
    // when a widget goes.
    EXPECT_EQ(UIRenderer::Built(*world.pane).vertices.size() % 4, 0u);
}

TEST(Pointer, TheTopmostWidgetTakesTheClick) {
    UIWorld world;
    int below = 0, above = 0;
    // Two buttons lie on the same spot and differ in depth alone.
    for (auto [count, depth] : {std::pair(&below, 1), std::pair(&above, 2)}) {
        auto* frame = world.Put<Frame>("B");
        frame->SetDepth(depth);
        frame->object().AddComponent<TouchArea>();
        // The lambda takes a copy of the pointer, because the loop's own count ends with each
        // turn.
        frame->object().AddComponent<PushButton>()->onClick.Add([count = count] { ++*count; });
    }
    world.Click(10, 10);
    EXPECT_EQ(above, 1);
    EXPECT_EQ(below, 0);
    // A click beside both buttons must leave the count as it was.
    world.Click(300, 10);
    EXPECT_EQ(above, 1);
    Input::SetMouse(UIWorld::Pixel(0, 0), true);
    Input::Sample();
    Pointer::Update();
    // The button is still down here, 40 units from where it was pressed. That distance turns the
    // press into a drag before it is let go.
    Input::SetMouse(UIWorld::Pixel(40, 0), true);
    Input::Sample();
    Pointer::Update();
    Input::SetMouse(UIWorld::Pixel(40, 0), false);
    Input::Sample();
    Pointer::Update();
    EXPECT_EQ(above, 1) << "a drag is no click";
}

TEST(Pointer, AClickCountsWhereItWasMade) {
    UIWorld world;
    int clicks = 0;
    auto* frame = world.Put<Frame>("B");
    frame->object().AddComponent<TouchArea>();
    frame->object().AddComponent<PushButton>()->onClick.Add([&] { ++clicks; });
    // Three states arrive before the first sample. If just the newest were kept, the press would
    // be lost; if the newest place were used, the click would land at 300, beside the button.
    Input::SetMouse(UIWorld::Pixel(10, 10), true); // all of it between two slow frames
    Input::SetMouse(UIWorld::Pixel(10, 10), false);
    Input::SetMouse(UIWorld::Pixel(300, 10), false);
    for (int i = 0; i < 2; ++i) {
        Input::Sample();
        Pointer::Update();
    }
    EXPECT_EQ(clicks, 1);
}

TEST(Pointer, AHandlerMayDestroyItsObject) {
    UIWorld world;
    auto* frame = world.Put<Frame>("B");
    frame->object().AddComponent<TouchArea>();
    Ref<SceneObject> object = &frame->object();
    frame->object().AddComponent<PushButton>()->onClick.Add([&] {
        // The handler goes on using the object after Destroy, and the button is still in the
        // middle of raising its event. The object must therefore last until the frame is over.
        Destroy(object);
        object->SetActive(false);
    });
    world.Click(0, 0);
    world.Run();
    // A Ref becomes empty when its object is gone, so this tells that the destruction did happen.
    EXPECT_FALSE(object);
}

TEST(Pane, WhatLiesInItFollowsItWhateverDepthItHas) {
    UIWorld world;
    auto pane = [&](const char* name, int depth, SceneObject* parent) {
        auto* made = world.Put<Pane>(name, parent);
        made->depth = depth;
        return made;
    };
    // The names end with a blank, so that the joined string can be read as a list.
    Pane* screen = pane("screen ", 10, nullptr);
    Pane* popup = pane("popup ", 100, nullptr);
    Pane* options = pane("options ", 5, &popup->object());
    pane("list ", 200, &screen->object());
    auto order = [] {
        std::string names;
        for (const Pane* p : Pane::inDrawingOrder()) names += p->name();
        return names;
    };
    // The list has depth 200 and still comes before the popup with 100, because it lies in screen
    // with 10. Depth is compared among panes of the same parent.
    EXPECT_EQ(order(), "Panescreen list popup options ");
    // The field is set without telling anyone, so the order has to be right on the next call. Now
    // 300 is above the popup's 100, and the list goes with its screen.
    screen->depth = 300;
    EXPECT_EQ(order(), "Panepopup options screen list ");
    // Under its new parent options is compared with the list: 5 comes before 200.
    options->transform().SetParent(&screen->transform());
    EXPECT_EQ(order(), "Panepopup screen options list ");
}

TEST(ListView, ItsRowsAreAsWideAsWhateverFrameItIsPutInto) {
    UIWorld world;
    SceneObject* frame = world.Read(R"(<object name="Frame"><Frame width="500" height="300"/>
        <object name="List" template="ui/list"><Frame left="0" right="1" bottom="0" top="1"/><ListView count="50"/></object></object>)");
    world.Run(2);
    auto* view = frame->Find("List/View")->GetComponent<Pane>();
    auto* list = frame->Find("List")->GetComponent<ListView>();
    // Corners 1 and 2 are the upper left and upper right ones. The first row has to begin at the
    // view's upper left corner and end at its right edge.
    auto expectInView = [&] {
        auto corners = view->worldCorners();
        SceneObject* first = frame->Find("List/View/Rows")->children()[1]; // after what holds the list's length
        auto row = first->GetComponent<Visual>()->worldCorners();
        EXPECT_EQ(row[1], corners[1]);
        EXPECT_EQ(row[2].x, corners[2].x);
        EXPECT_EQ(first->Find("Back")->GetComponent<Visual>()->worldCorners()[2].x, corners[2].x)
            << "its parts go along";
    };
    expectInView();
    frame->GetComponent<Visual>()->SetSize(800, 600);
    frame->transform().SetLocalPosition({37, 11, 0});
    // The anchors are updated by hand and no frame is run, so the rows must have followed by the
    // time this returns.
    UpdateHierarchyAnchors(&frame->transform(), true);
    expectInView();
    int clicked = -1;
    list->onRowClick().Subscribe([&](int index) { clicked = index; });
    list->Show(20);
    // The frame's middle is at (37, 11) and it is 600 high, so this point is 30 units below its
    // top edge, in the row that Show put first.
    world.Click(37, 11 + 300 - 30);
    EXPECT_EQ(clicked, 20);
}

TEST(CheckBox, OneOfAGroupIsOnAndEachTellsOfItsOwnChange) {
    UIWorld world;
    std::string told;
    CheckBox* boxes[2];
    for (int i : {0, 1}) {
        boxes[i] = world.Put<CheckBox>(i ? "b" : "a");
        boxes[i]->group = 4;
        // Each box writes its name and its new state, so the string shows who told what and in
        // which order.
        boxes[i]->onChange.Add([&told, box = boxes[i]] { told += box->name() + (box->value() ? "+" : "-"); });
    }
    boxes[0]->Set(true);
    boxes[1]->Set(true);
    // Setting what is already set must tell nothing. The second call for b leaves no mark in the
    // string.
    boxes[1]->Set(true);
    EXPECT_EQ(told, "a+a-b+");
}

TEST(ScrollArea, MovesClipAndContentsTogetherAndComesBack) {
    UIWorld world;
    SceneObject* view = world.Read(R"(<object name="View"><Pane clip="true" clipSize="200 300"/><ScrollArea/>
        <object name="List"><ListView row="Row" rowHeight="50" count="1000"/><object name="Row" active="false"><Frame width="200" height="48" pivot="TopLeft"/></object></object></object>)");
    auto* area = view->GetComponent<ScrollArea>();
    auto* list = view->GetComponentInChildren<ListView>();
    std::vector<int> filled;
    list->onFill = [&](SceneObject&, int index) { filled.push_back(index); };
    world.Run();
    // A view of 300 holds six rows of 50, and one more covers the case of two rows being cut at
    // the edges.
    EXPECT_EQ(filled.size(), 7u) << "only what is seen has objects";
    Vector3 before = area->pane()->worldCorners()[0];
    area->MoveRelative({0, 400});
    EXPECT_EQ(area->pane()->worldCorners()[0], before) << "the view stays where it is";
    // 400 units are eight rows, so the seven objects now show rows 8 to 14.
    EXPECT_EQ(filled.back(), 14);
    // Far beyond the beginning. The first call has something to put right and says so, the second
    // finds nothing left to do.
    area->MoveRelative({0, -5000});
    EXPECT_TRUE(area->RestrictWithinBounds(true));
    EXPECT_FALSE(area->RestrictWithinBounds(true));

    // A row that is seen moves nothing, another one only as far as it takes.
    auto top = [&] { return area->pane()->finalClipRegion().y + area->pane()->finalClipRegion().w / 2; };
    const float start = top();
    // Row 5 lies between 250 and 300 and is just seen in full. Row 7 ends at 400, so the view goes
    // down by 100. Row 1 begins at 50, so it comes back by 50.
    list->Reveal(5);
    EXPECT_EQ(top(), start);
    list->Reveal(7);
    EXPECT_EQ(top(), start - 100);
    list->Reveal(1);
    EXPECT_EQ(top(), start - 50);
}

TEST(ScrollArea, HasABarOnlyWhileNotAllIsSeenAlsoWhenTheViewGrows) {
    UIWorld world;
    SceneObject* view =
        world.Read(R"(<object name="View"><Pane clip="true" clipSize="200 300"/><ScrollArea verticalBar="Bar"/>
        <object name="Bar"><Frame width="8" height="300" selectable="false"/><ScrollBar foreground="Fill"/><object name="Fill"><Frame width="8" height="300" selectable="false"/></object></object>
        <object name="List"><ListView row="Row" rowHeight="50" count="10"/><object name="Row" active="false"><Frame width="200" height="48" pivot="TopLeft"/></object></object></object>)");
    auto* pane = view->GetComponent<Pane>();
    auto* fill = view->Find("Bar/Fill")->GetComponent<Visual>();
    world.Run();
    // Ten rows of 50 need 500 units, and the view has 300.
    EXPECT_TRUE(fill->enabled());
    // The middle goes down by 100 while the height grows by 200: the top stays at 150, as -100 +
    // 250 equals 0 + 150. Now the ten rows fit exactly.
    pane->SetClip({0, -100}, {200, 500}); // downwards: its head stays where it is
    EXPECT_FALSE(fill->enabled());
    pane->SetClip({0, 0}, {200, 300});
    EXPECT_TRUE(fill->enabled());
}

TEST(SnapToChild, TheNearestCardComesToTheMiddle) {
    UIWorld world;
    SceneObject* view =
        world.Read(R"(<object name="View"><Pane clip="true" clipSize="300 200"/><ScrollArea movement="Horizontal"/>
        <object name="Cards"><CellGrid cellWidth="200"/><SnapToChild/>
        <object name="0"><Frame width="180"/></object><object name="1"><Frame width="180"/></object><object name="2"><Frame width="180"/></object></object></object>)");
    auto* area = view->GetComponent<ScrollArea>();
    auto* snap = view->GetComponentInChildren<SnapToChild>();
    int settled = 0;
    snap->onFinished.Add([&] { ++settled; });
    world.Run();
    area->Settle();
    // The cards are 200 apart, so 170 brings the second one nearest. Ending the drag is what makes
    // it glide the rest of the way.
    area->MoveRelative({-170, 0});
    area->OnDragEnd();
    world.Run(100);
    EXPECT_EQ(snap->centeredObject()->name(), "1");
    // The middle of a view of 300 is 150 from its left corner.
    EXPECT_NEAR(snap->centeredObject()->transform().position().x, area->pane()->worldCorners()[0].x + 150, 0.01f);
    EXPECT_GE(settled, 1);
}

TEST(TextField, WhatFollowsCtrlAReplacesAllOfIt) {
    auto* field = SceneObject::Make("Field")->AddComponent<TextField>();
    // Text before, what is typed, text after. The control signs are those a keyboard sends: \x01
    // for Ctrl+A, \x03 for Ctrl+C and \x18 for Ctrl+X. Copying leaves the text alone, and so does
    // cutting with nothing selected.
    static constexpr const char* c_Cases[][3] = {
        {"Anna", "\x01", "Anna"},
        {"Anna",
         "\x01"
         "Ben",
         "Ben"},
        {"Anna", "\x01\b", ""},
        {"Anna", "\x01\bBen", "Ben"},
        {"Anna", "\x01\x03", "Anna"},
        {"Anna", "\x18", "Anna"},
        {"Anna", "\b\b", "An"},
    };
    for (const auto& [before, typed, after] : c_Cases) {
        field->SetText(before);
        field->OnText(typed);
        EXPECT_EQ(field->text(), after) << before;
        // Some cases end with the text still selected. Emptying the field here keeps that from
        // reaching the next one.
        field->OnText("\x01\b");
    }
    Destroy(&field->object());
}

TEST(DebugGui, ControlsAnswerInTheNextPass) {
    // The controls exist only while OnGuiPass runs: it names them anew in each pass, and the
    // return value tells what happened to them since.
    struct Cheats : Component {
        int pressed = 0;
        bool bOn = false;
        void OnGuiPass() override {
            DebugGui::BeginArea({100, 50, 400, 400});
            if (DebugGui::Button("Full tank", 200, 40)) ++pressed;
            bOn = DebugGui::Toggle(bOn, "Invincible", 200, 40);
            DebugGui::EndArea();
        }
    };
    UIWorld world;
    auto* cheats = SceneObject::Make("Cheats")->AddComponent<Cheats>();
    DebugGui::Connect();
    DebugGui::bShown = true;
    // The controls must have been through a pass before they can be hit.
    world.Run(2);
    auto click = [&](float x, float y) {
        // The debug controls count pixels from the upper left corner, while Click wants units from
        // the middle. The point (110, 60) becomes (-850, 480).
        world.Click(x - 960, 540 - y);
        world.Run(2);
    };
    click(110, 60);
    click(110, 110);
    EXPECT_EQ(cheats->pressed, 1);
    EXPECT_TRUE(cheats->bOn);
    DebugGui::bShown = false;
    world.Run();
    // The place of the button, counted from the bottom. Hidden controls must not go on catching
    // clicks meant for what lies below.
    EXPECT_EQ(Pointer::HitAt({110, 1080 - 60}), nullptr);
}

TEST(CellGrid, FillsLines) {
    UIWorld world;
    auto* grid = world.Put<CellGrid>("G");
    grid->perLine = 2;
    grid->cellWidth = 100;
    grid->cellHeight = 50;
    for (int i = 0; i < 3; ++i) world.Put<Frame>("c", &grid->object());
    grid->Reposition();
    // With two cells in a line the third begins the next one, a cell's height further down.
    EXPECT_EQ(grid->GetChild(2)->transform().localPosition(), Vector3(0, -50, 0));
    EXPECT_EQ(grid->GetChild(1)->transform().localPosition(), Vector3(100, 0, 0));
    grid->pivot = Pivot::Center;
    grid->Reposition();
    // Two lines of 50 around the middle have their centres at 25 and -25.
    EXPECT_EQ(grid->GetChild(2)->transform().localPosition(), Vector3(0, -25, 0)) << "alone in the middle of its line";
}

TEST(FlowTable, GoesDownwardsInColumns) {
    UIWorld world;
    auto* table = world.Put<FlowTable>("T");
    auto* columns = table->object().AddComponent<FlowColumns>();
    auto add = [&](int i_Width, int i_Height) {
        auto* cell = world.Put<Frame>("c", &table->object());
        cell->SetSize(i_Width, i_Height);
        return cell->object().AddComponent<FlowTableHint>();
    };
    std::vector<FlowTableHint*> hints;
    for (int i = 0; i < 5; ++i) hints.push_back(add(100, 100));
    // Each call lays the table out again, so a setting changed between two calls shows in the next
    // result.
    auto corners = [&] { // top left ones
        table->Reposition();
        std::vector<Vector2> found;
        for (const FlowTableHint* hint : hints) {
            const Bounds bounds = WidgetBounds(table->transform(), hint->transform());
            found.push_back({bounds.min().x, bounds.max().y});
        }
        return found;
    };
    using Corners = std::vector<Vector2>;
    EXPECT_EQ(corners(), (Corners{{0, 0}, {0, -100}, {0, -200}, {0, -300}, {0, -400}}));
    columns->maxHeight = 250;
    // Two cells make 200; a third would end at 300, above the limit of 250, and begins a new
    // column.
    EXPECT_EQ(corners(), (Corners{{0, 0}, {0, -100}, {100, 0}, {100, -100}, {200, 0}}));
    columns->spacing = {10, 60};
    // Two cells and the gap of 60 make 260, so now each cell has its own column, 100 + 10 apart.
    EXPECT_EQ(corners(), (Corners{{0, 0}, {110, 0}, {220, 0}, {330, 0}, {440, 0}})) << "gaps take room, too";
    columns->spacing = {};
    hints[1]->bStartNewColumn = true;
    hints[3]->bStartNewRow = true;
    // The second cell opens a column beside the first. The fourth opens a row below the taller of
    // the two columns, at -200.
    EXPECT_EQ(corners(), (Corners{{0, 0}, {100, 0}, {100, -100}, {0, -200}, {0, -300}}));
    table->pivot = Pivot::Center;
    // The last layout is 200 wide and 400 high, so around its middle it begins at (-100, 200).
    EXPECT_EQ(corners().front(), Vector2(-100, 200));
    table->pivot = Pivot::TopLeft;
    hints[1]->bStartNewColumn = hints[3]->bStartNewRow = false;
    hints[1]->bIgnoreWidth = true;
    hints[1]->GetComponent<Frame>()->SetSize(300, 100);
    // The second cell is 300 wide but does not count for its column, so the next column still
    // begins at 100.
    EXPECT_EQ(corners()[2], Vector2(100, 0));
}

TEST(FlowTable, ItsLastRowStandsWhereThePivotIs) {
    UIWorld world;
    auto* table = world.Put<FlowTable>("T");
    table->columns = 3;
    for (int i = 0; i < 4; ++i) world.Put<Frame>("c", &table->object())->SetSize(100, 100);
    // The fourth cell is alone in its row and stands left, in the middle or right. The numbers are
    // its centre, half of 100 from the pivot's side; downwards it is 100 for the first row and 50
    // for half its own.
    const std::pair<Pivot, float> cases[] = {{Pivot::TopLeft, 50}, {Pivot::Top, 0}, {Pivot::TopRight, -50}};
    for (const auto& [pivot, x] : cases) {
        table->pivot = pivot;
        table->Reposition();
        EXPECT_EQ(table->GetChild(3)->transform().localPosition(), Vector3(x, -150)) << NameOf(pivot);
    }
}

TEST(FlowTable, StaysWithinItsPane) {
    UIWorld world;
    auto* table = world.Put<FlowTable>("T");
    auto* columns = table->object().AddComponent<FlowColumns>();
    columns->bKeepWithinPane = true;
    table->transform().SetLocalPosition({900, 0});
    world.Put<Frame>("c", &table->object())->SetSize(200, 100);
    columns->RepositionSoon();
    world.Run();
    // From 900 the cell would reach to 1100, and the pane ends at 960. The table goes back by 140.
    EXPECT_EQ(table->transform().localPosition(), Vector3(760, 0));
}

TEST(CellGrid, FillsItsFrame) {
    UIWorld world;
    auto* frame = world.Put<Frame>("G");
    frame->SetSize(200, 100);
    auto* grid = frame->object().AddComponent<CellGrid>();
    grid->bFill = true;
    grid->perLine = 2;
    for (int i = 0; i < 5; ++i) world.Put<Frame>("c", &grid->object());
    auto size = [&](int i_Cell) { return grid->GetChild(i_Cell)->GetComponent<Box>()->size(); };
    grid->Reposition();
    // Five cells, two to a line, make three lines. 100 / 3 is cut to a whole 33.
    EXPECT_EQ(size(4), Vector2(100, 33)) << "three lines of a third each";
    grid->bShortLinesStretch = true;
    grid->Reposition();
    // The fifth cell has its line to itself and takes the full width.
    EXPECT_EQ(size(4).x, 200);

    // Zero puts no limit on a line, so the five cells stand side by side.
    grid->perLine = 0;
    grid->bEqualDistances = true;
    grid->margins = {0.05f, 0, 0.05f, 0};
    grid->Reposition();
    // The margin is 0.05 of the width, that is 10, and equal distances use it above and below as
    // well: (200 - 20) / 5 = 36 and 100 - 20 = 80.
    EXPECT_EQ(size(0), Vector2(36, 80)) << "ten units on all sides";
    frame->SetSize(400, 100);
    // The grid is not told to reposition; it has to follow its frame. With margins of 20 the sums
    // are (400 - 40) / 5 = 72 and 100 - 40 = 60.
    EXPECT_EQ(size(0), Vector2(72, 60)) << "twenty";
}

TEST(UIBasicSprite, FillsAsItsTypesSay) {
    UIWorld world;
    auto* image = world.Put<AtlasImage>("I");
    auto quads = [&] {
        Geometry g;
        image->Fill(g);
        return g.verts.size() / 4;
    };
    EXPECT_EQ(quads(), 1u);
    image->SetShape("round 10");
    image->SetType(UIBasicSprite::Type::Sliced);
    // Sliced means three by three parts. The shadow draws the same parts a second time.
    EXPECT_EQ(quads(), 9u);
    image->SetApplyShadow(true);
    EXPECT_EQ(quads(), 18u);
    image->SetType(UIBasicSprite::Type::Filled);
    image->SetFillAmount(0.5f);
    EXPECT_EQ(quads(), 2u) << "half a turn is two quarters";
    image->SetFillAmount(0.0005f);
    // So small an amount counts as nothing and must not leave a sliver.
    EXPECT_EQ(quads(), 0u);
}

TEST(TextLabel, CodesColourAndOtherBracketsStay) {
    UIWorld world;
    auto* label = world.Put<TextLabel>("L");
    label->SetSize(1000, 100);
    label->SetText("a[FF0000]b[-]c[x]");
    Geometry g;
    label->Fill(g);
    // The signs a, b and c and the three of [x], which is no code and is shown as it is.
    ASSERT_EQ(g.verts.size() / 4, 6u);
    // Four colours to a sign: 4 is the first of b, and 8 the first of c, after [-] has ended the
    // red.
    EXPECT_EQ(g.cols[4], Color(1, 0, 0));
    EXPECT_EQ(g.cols[8], Color());
    label->SetOverflow(Overflow::Shrink);
    label->SetSize(60, 30);
    label->SetText("much too long for this");
    // One unit is allowed for rounding.
    EXPECT_LE(label->printedSize().x, 61);
}

TEST(TextLabel, KnowsTheLinkUnderTheHand) {
    UIWorld world;
    auto* label = world.Put<TextLabel>("L");
    label->SetPivot(Pivot::TopLeft);
    // Wide enough that no line is broken, so the text has just the two lines it was given.
    label->SetSize(2000, 100);
    label->ShowLinks(Color(0, 0, 1));
    label->SetText("ab\ncd <a href='https://a.example'>ef</a> gh");
    const float line = label->printedSize().y / 2;
    auto* ruler = world.Put<TextLabel>("Ruler");
    ruler->SetSize(2000, 100);
    auto at = [&](const char* i_Before, int i_Line) { // the letter after these
        ruler->SetText(i_Before);
        // The ruler measures the letters before the wanted one, and three units more lead into
        // that letter. The dot stands in for the blank before the link.
        const float x = ruler->printedSize().x + 3;
        const TextLink* link =
            label->LinkAt(label->transform().TransformPoint(Vector3(x, -line * (float(i_Line) + 0.5f), 0)));
        return link ? link->address : "";
    };
    EXPECT_EQ(at("cd.", 1), "https://a.example");
    EXPECT_EQ(at("cd.e", 1), "https://a.example");
    EXPECT_EQ(at("cd.ef.", 1), "");
    EXPECT_EQ(at("c", 1), "");
    EXPECT_EQ(at("cd.", 0), "") << "behind the end of a line";
    EXPECT_EQ(at("cd.", 2), "");
}

TEST(TextLabel, WhatIsCutEndsWithDots) {
    UIWorld world;
    auto* label = world.Put<TextLabel>("L");
    label->SetSize(150, 30);
    label->SetOverflow(Overflow::Cut);
    label->SetMaxLines(1);
    auto letters = [&](const char* i_Text) {
        label->SetText(i_Text);
        Geometry g;
        label->Fill(g);
        return g.verts.size() / 4;
    };
    EXPECT_EQ(letters("short"), 5u);
    // The two letters and one sign for the dots.
    EXPECT_EQ(letters("ab\ncd"), 3u) << "what stood on the next line does not move up";
    EXPECT_GT(letters("Night-Watchman-of-the-North"), 8u) << "as many letters as there is room for";
    EXPECT_LE(label->printedSize().x, 150);
    // Cutting must leave the size of the letters as it is.
    EXPECT_EQ(label->shrunk(), 1);
}

TEST(TextLabel, AWordLongerThanItsLineFillsThemToTheEdge) {
    UIWorld world;
    auto* label = world.Put<TextLabel>("L");
    label->SetSize(300, 30);
    label->SetOverflow(Overflow::GrowDown);
    const float letter = Font::Get("text").Advance('m') * 28;
    label->SetText(std::string(100, 'm'));
    EXPECT_EQ(label->shrunk(), 1);
    // Rounded up, because a last line that is not full still counts. With 12 letters in a line,
    // 111 / 12 would give 9 lines.
    const int inLine = int(300 / letter), lines = (100 + inLine - 1) / inLine;
    EXPECT_NEAR(label->printedSize().x, float(inLine) * letter, 2);
    EXPECT_NEAR(float(label->height()), Font::Get("text").lineHeight() * 28 * float(lines), 2);
}

TEST(TextLabel, BreaksLinesWhereReadersExpectIt) {
    UIWorld world;
    auto* label = world.Put<TextLabel>("L");
    label->SetPivot(Pivot::Center);
    label->SetSize(200, 30);
    label->SetOverflow(Overflow::GrowDown);
    // The pivot is in the middle, so plain growth would move the top edge up. It is remembered
    // here to show that it stays.
    float top = label->worldCorners()[1].y;
    label->SetText("several words that need more than a line");
    EXPECT_GT(label->height(), 60);
    EXPECT_EQ(label->worldCorners()[1].y, top) << "it grows downwards";
    label->SetOverflow(Overflow::Grow);
    label->SetText("AV");
    int kerned = label->width();
    label->SetText("AVAV");
    Font& font = Font::Get("text");
    EXPECT_LT(font.Between('A', 'V'), 0);
    // The V and the A in the middle are drawn together as well, so the four letters take less than
    // twice the pair.
    EXPECT_LT(label->width(), 2 * kerned);
    label->SetMaxWidth(int(font.Advance(U'天') * 28 * 3.5f));
    label->SetText("今日は、天気");
    // Three signs would fit, but then the comma would begin the next line. は goes down with it,
    // and two are left.
    EXPECT_NEAR(label->printedSize().x, font.Advance(U'天') * 28 * 2, 1) << "a comma never begins a line";
    auto widest = [&](const char* i_Text, float i_Signs) { // the longest line, in signs
        // Half a sign of spare room lets the given number fit and not one more. Dividing by a
        // sign's width turns the result back into a count.
        label->SetMaxWidth(int(font.Advance(U'天') * 28 * (i_Signs + 0.5f)));
        label->SetText(i_Text);
        return std::lround(label->printedSize().x / (font.Advance(U'天') * 28));
    };
    EXPECT_EQ(widest("残りの日数に追加されます", 11), 6) << "日数に ends the line, and 追加されます stays whole";
    EXPECT_EQ(widest("所有商品每周一早晨重新上架。", 13), 9) << "a last sign has company";
    // The break comes after 日, so that 17 and 分 stay together.
    EXPECT_EQ(widest("2日17分", 2.7f), 2) << "a number stays with its unit";
}

TEST(TextLabel, WritesArabicNamesFromRightToLeftAndJoinsTheirLetters) {
    struct {
        // The first text is in reading order, the second is how the signs stand from left to
        // right.
        const char* about;
        std::u32string read, seen;
    } const c_Cases[] = {
        {"initial, middle and final forms", U"محمد", U"\ufeaa\ufee4\ufea4\ufee3"},
        {"two letters that are written as one", U"سلام", U"\ufee1\ufefc\ufeb3"},
        {"a name among Latin words", U"Hi דן!", U"Hi ןד!"},
        {"a number in a name", U"דן12", U"12ןד"},
        {"a sentence about somebody", U"\u2068דן 12\u2069 is in.", U"\u206812 ןד\u2069 is in."},
        {"nobody turns Latin words round", U"\u202eabcד", U"abcד"},
    };
    for (const auto& c : c_Cases) {
        std::u32string text = c.read, seen;
        RightToLeft::Join(text);
        // Where two letters become one sign, a zero is left in the place of the other. It has to
        // go before the order is worked out, or the places would not match.
        std::erase(text, U'\0');
        for (size_t at : RightToLeft::SeenOrder(RightToLeft::FindDepths(text))) seen += text[at];
        EXPECT_EQ(seen, c.seen) << c.about;
    }
    UIWorld world;
    auto* label = world.Put<TextLabel>("L");
    label->SetOverflow(Overflow::Grow);
    label->SetText("محمد");
    const float joined = label->printedSize().x;
    label->SetText("م ح م د");
    // The blanks keep the letters from joining, so the same four come out clearly wider.
    EXPECT_LT(joined, label->printedSize().x * 0.8f);
    EXPECT_FALSE(RightToLeft::IsIn("Zoë Łukasz Ωmega Иван 天気"));
}

TEST(Tween, RunsOnRealTime) {
    UIWorld world;
    // The game's time stands still, so a tween that went by it would not move at all.
    Clock::timeScale = 0;
    auto* frame = world.Put<Frame>("F");
    bool bDone = false;
    FadeTween::Begin(frame->object(), 0.1f, 0)->onFinished.Add([&] { bDone = true; });
    // Three frames must stay within the 0.1 seconds, and the four after them must go past the end.
    world.Run(3);
    EXPECT_GT(frame->alpha(), 0);
    world.Run(4);
    EXPECT_EQ(frame->alpha(), 0);
    EXPECT_TRUE(bDone);
}

TEST(Tween, StandsWhereItWasDisabledAndEndsAtOnceWithoutDuration) {
    UIWorld world;
    auto* frame = world.Put<Frame>("F");
    auto* move = MoveTween::Begin(frame->object(), 1, {100, 0, 0});
    world.Run(10);
    float x = frame->transform().localPosition().x;
    frame->object().SetActive(false);
    world.Run(10);
    frame->object().SetActive(true);
    // Enabling it again must neither jump nor start over. The movement goes on in the frames that
    // follow.
    EXPECT_EQ(frame->transform().localPosition().x, x);
    world.Run(2);
    EXPECT_GT(frame->transform().localPosition().x, x);
    // Begin finds the tween that is already there and uses it again. Without a duration it is at
    // its end before a frame has run, and switches itself off.
    EXPECT_EQ(MoveTween::Begin(frame->object(), 0, {7, 0, 0}), move);
    EXPECT_EQ(frame->transform().localPosition().x, 7);
    EXPECT_FALSE(move->enabled());
}
