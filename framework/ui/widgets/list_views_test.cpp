/*
 * Runs the three kinds of list in a real scroll view and checks which entries are seen, in which
 * order, and how many rows that takes. ListWorld builds stage, view and waiting prefab from a
 * template, fills the list with 0, 1, 2 and so on, and Shown reads the numbers back from the rows.
 * Two further tests change a parent's size or a field's focus, run frames and look at the
 * anchoring that results.
 */
#include "framework/ui/widgets/list_views.h"

#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/ui/stage.h"
#include "framework/ui/widgets/handles.h"
#include "framework/ui/widgets/screen_adjusters.h"

#include <gtest/gtest.h>

using namespace framework;

namespace {

struct Row : Component {
    int number = -1;
};
// Takes the list as a template of its own, so one BindData serves all three kinds. It counts its
// calls, which shows whether an entry was bound more than once.
template <template <class, class> class List>
struct Numbers : List<Row, int> {
    int bound = 0;
    void BindData(Row& o_Row, const int& i_Number) override {
        o_Row.number = i_Number;
        ++bound;
    }
};
struct Long : Numbers<UIElement_PooledScrollView> {};
struct Wheel : Numbers<UIElement_CircularScrollView> {};
struct Mixed : Numbers<UIElement_DynamicScrollView> {};

} // namespace
// An explicit instantiation must stand in a namespace that encloses its template, so the unnamed
// one is closed before these lines and opened again after them.
template struct engine::Class<Row>;
template struct engine::Class<Long>;
template struct engine::Class<Wheel>;
template struct engine::Class<Mixed>;
namespace {

template <class List>
struct ListWorld : TestWorld { // a view 300 high over rows of 100
    std::unique_ptr<Template> text;
    List* list;
    ScrollArea* area;
    // i_Holder is the component that arranges the rows, with its attributes, and i_Field the
    // list's field that refers to it: "wrapper" for the pooled lists, "table" for the dynamic one.
    explicit ListWorld(const char* i_Name, const char* i_Holder, const char* i_Field, int i_Entries) {
        auto* stage = SceneObject::Make("Stage")->AddComponent<Stage>();
        text = ReadTemplate(
            "<object name=\"List\"><" + std::string(i_Name) +
                " scrollView=\"View\" prefab=\"Waiting/Row\" activeEntries=\"View/Rows\" "
                "inactiveEntries=\"Waiting\" poolSize=\"5\" " +
                i_Field +
                "=\"View/Rows\"/><object name=\"View\"><Pane clip=\"true\" clipSize=\"200 300\"/>"
                "<ScrollArea contentPivot=\"Top\"/><object name=\"Rows\"><" +
                i_Holder +
                "/></object></object><object name=\"Waiting\"><object name=\"Row\" active=\"false\"><Frame "
                "width=\"200\" height=\"100\"/><Row/></object></object></object>",
            "test.xml");
        SceneObject* made = Instantiate(text->root(), &stage->object());
        list = made->GetComponent<List>();
        area = made->GetComponentInChildren<ScrollArea>();
        Run();
        std::vector<int> numbers;
        for (int i = 0; i < i_Entries; ++i) numbers.push_back(i);
        list->SetData(numbers);
        list->Refresh();
        Run();
    }
    std::vector<int> Shown() { // from above
        std::vector<std::pair<float, int>> rows;
        // y grows upwards, so the negated place puts the topmost row first when sorted.
        for (Row* row : area->object().template GetComponentsInChildren<Row>(false))
            rows.emplace_back(-row->transform().localPosition().y, row->number);
        std::sort(rows.begin(), rows.end());
        std::vector<int> numbers;
        for (const auto& [place, number] : rows) numbers.push_back(number);
        return numbers;
    }
};

} // namespace

TEST(ListViews, ALongListMakesNoRowWhileItScrolls) {
    ListWorld<Long> world("Long", "QUIWrapper itemSize=\"100\"", "wrapper", 1000);
    const size_t rows = FindComponents<Row>(true).size();
    EXPECT_EQ(world.Shown().front(), 0);
    // 500 steps of 150 make 75000 units, or 750 rows of 100. The view then covers 75000 to 75300,
    // and entry 751 lies in its middle.
    for (int i = 0; i < 500; ++i) world.area->MoveRelative({0, 150});
    world.Run();
    const auto shown = world.Shown();
    EXPECT_TRUE(std::find(shown.begin(), shown.end(), 751) != shown.end());
    EXPECT_EQ(FindComponents<Row>(true).size(), rows);
    // A shorter list has to give back its surplus rows: Refresh recycles all and spawns min(1, 5)
    // = 1. It also returns to the start, and the row is bound before Refresh ends, as no frame
    // follows.
    world.list->SetData({7});
    world.list->Refresh();
    EXPECT_EQ(world.Shown(), std::vector<int>{7});
}

TEST(ListViews, AWheelBeginsAnew) {
    // The remainder in C++ keeps the sign of the dividend: for real 7, -7 % 5 is -2, and adding 5
    // gives 3.
    for (auto [real, index] : {std::pair(0, 0), {-1, 1}, {-4, 4}, {-5, 0}, {1, 4}, {7, 3}})
        EXPECT_EQ(Wheel::PositiveModulo(-real, 5), index) << real;
    // An empty list has the divisor 0; the value comes back as it is instead of a division by
    // zero.
    EXPECT_EQ(Wheel::PositiveModulo(3, 0), 3);
    ListWorld<Wheel> world("Wheel", "QUIWrapper itemSize=\"100\"", "wrapper", 5);
    // Twelve rows on, entry 12 % 5 = 2 is at the top and 3 follows it.
    for (int i = 0; i < 12; ++i) world.area->MoveRelative({0, 100});
    world.Run();
    const auto shown = world.Shown();
    auto two = std::find(shown.begin(), shown.end(), 2);
    ASSERT_TRUE(two != shown.end() && two + 1 != shown.end());
    EXPECT_EQ(two[1], 3);
    // With five rows for five entries each is seen once, two on either side of the centred one:
    // for 0 that is 3, 4, 0, 1, 2. Going to 3 and back shows that the way is measured from where
    // the wheel stands.
    for (int i : {0, 3, 0}) {
        world.list->CenterOnElement(i);
        world.Run(5);
        const auto around = world.Shown();
        EXPECT_EQ(around, (std::vector<int>{(i + 3) % 5, (i + 4) % 5, i, (i + 1) % 5, (i + 2) % 5}));
    }
}

TEST(ListViews, ADynamicListMakesARowForEachEntry) {
    ListWorld<Mixed> world("Mixed", "FlowTable columns=\"1\"", "table", 12);
    // The pool size is only 5, so the pool has to grow to twelve rows.
    EXPECT_EQ(world.Shown(), (std::vector<int>{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11}));
    EXPECT_EQ(world.list->bound, 12);
}

TEST(ScreenAdjusters, APictureFollowsTheShorterSide) {
    TestWorld world;
    auto* stage = SceneObject::Make("Stage")->AddComponent<Stage>();
    auto* parent = SceneObject::Make("Parent", &stage->object())->AddComponent<Frame>();
    auto* widget = SceneObject::Make("Widget", &parent->object())->AddComponent<Frame>();
    auto* adjuster = widget->object().AddComponent<UIAspectRatioAdjuster>();
    adjuster->mode = UIAspectRatioAdjuster::Mode::Parent;
    // The parent is 100 high, so the widths are ratios of 1.76, 1.77 and 1.78. The side changes
    // between the first two, and bInverted turns the choice round at the same width.
    for (auto [width, bInverted, side] : {std::tuple(176, false, Aspect::ByWidth),
                                          {177, false, Aspect::ByHeight},
                                          {178, false, Aspect::ByHeight},
                                          {178, true, Aspect::ByWidth}}) {
        parent->SetSize(width, 100);
        adjuster->bInverted = bInverted;
        world.Run();
        EXPECT_EQ(widget->keepAspect, side) << width;
    }
}

TEST(ScreenAdjusters, APanelStaysAboveTheKeyboard) {
    TestWorld world;
    auto* stage = SceneObject::Make("Stage")->AddComponent<Stage>();
    const auto text = ReadTemplate(
        "<object name=\"Panel\"><Frame left=\"0\" right=\"1\" bottom=\"0\" top=\"1\"/><KeyboardBasedWidgetMovement "
        "movableWidget=\".\" inputField=\"Field\"/><object name=\"Field\"><Frame/><TextField/><ZoNGUIInputFieldHandle/>"
        "</object></object>",
        "test.xml");
    SceneObject* panel = Instantiate(text->root(), &stage->object());
    // Stands in for a keyboard over half the screen. The value is static and outlives this test.
    TouchScreenKeyboardUtility::s_NormalizedHeight = 0.5f;
    auto* field = panel->GetComponentInChildren<TextField>();
    for (bool bWrites : {true, false}) {
        field->Focus(bWrites);
        world.Run(2);
        EXPECT_EQ(panel->GetComponent<Frame>()->bottomAnchor.absolute > 0, bWrites);
    }
    // Later tests would otherwise find a keyboard. EXPECT goes on after a failure and still gets
    // here; an ASSERT above would leave early.
    TouchScreenKeyboardUtility::s_NormalizedHeight = 0;
}
