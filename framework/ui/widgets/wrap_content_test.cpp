/*
 * Runs the wrapped lists and the QNGUIUtils helpers in small worlds built from template strings.
 * ListWorld sets up a stage, a clipped view with a scroll area, and a list of numbered rows. Tests
 * that use it run the world once so that the components start, then scroll or move rows and
 * compare names, indices and distances from the view's edge. The last test builds its nested panes
 * by hand.
 */
#include "framework/ui/widgets/wrap_content.h"
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/window.h"
#include "engine/ui/stage.h"
#include "framework/ui/widgets/ngui_utils.h"

#include <gtest/gtest.h>

using namespace framework;

namespace {
struct ListWorld : TestWorld { // a view 300 high over rows of 100
    std::unique_ptr<Template> text;
    SceneObject* view;
    ScrollArea* area;
    explicit ListWorld(const char* list, int rows, const char* size = "200 300") {
        auto* stage = SceneObject::Make("Stage")->AddComponent<Stage>();
        std::string xml = "<object name=\"View\"><Pane clip=\"true\" clipSize=\"" + std::string(size) +
                          "\"/><ScrollArea contentPivot=\"Top\"/><object name=\"List\">" + list;
        for (int i = 0; i < rows; ++i)
            xml += "<object name=\"" + std::to_string(i) + "\"><Frame width=\"200\" height=\"100\"/></object>";
        text = ReadTemplate(xml + "</object></object>", "test.xml");
        view = Instantiate(text->root(), &stage->object());
        area = view->GetComponent<ScrollArea>();
    }
    // Leaves out rows that are switched off, so the result shows what culling and the index limits
    // have kept.
    std::string Shown() {
        std::string all;
        for (SceneObject* row : view->Find("List")->children())
            if (row->activeSelf()) all += row->name() + ", ";
        return all;
    }
};
} // namespace

TEST(UIWrapContent, RowsThatLeaveComeBackForAnotherIndex) {
    ListWorld world(R"(<UIWrapContent itemSize="100" minIndex="-19" maxIndex="0"/>)", 6);
    auto* wrap = world.view->GetComponentInChildren<UIWrapContent>();
    std::string filled;
    // Subscribed before Run, since the first filling happens when the component starts.
    wrap->onInitializeItem.port().Subscribe([&](SceneObject&, int, int real) { filled += std::to_string(real) + " "; });
    world.Run();
    EXPECT_EQ(std::exchange(filled, ""), "0 -1 -2 -3 -4 -5 ");
    EXPECT_TRUE(wrap->contentBelow());
    EXPECT_FALSE(world.area->bNoDragWhenFits);
    // The rows move up by 260, which takes the first more than 300, half of six rows, from the
    // view's centre. It drops by 600 to index -6, while the others stay within reach.
    world.area->MoveRelative({0, 260});
    EXPECT_EQ(std::exchange(filled, ""), "-6 ");
    EXPECT_NE(world.Shown().find("0 -6"), std::string::npos);
    world.area->MoveRelative({0, -260});
    EXPECT_EQ(filled, "0 ") << "nothing lies above the first";
    // Rows 2 to 5 now stand at indices below -1 and are switched off; the two that remain fit into
    // the 300 of the view.
    wrap->minIndex = -1;
    wrap->Reposition();
    EXPECT_EQ(world.Shown(), "0 0, 1 -1, ");
    EXPECT_FALSE(wrap->contentBelow());
}

TEST(QUIWrapper, FollowsJumpsOverManyLengths) {
    ListWorld world(R"(<QUIWrapper itemSize="100"/>)", 10);
    auto* wrap = world.view->GetComponentInChildren<QUIWrapper>();
    world.Run();
    // QUIWrapper collects nothing at its start, so its list of rows is empty until this call.
    wrap->UpdateCachedChildren();
    wrap->ResetChildPositions();
    Transform& row = *wrap->children()[0];
    // Puts row 0 at a given distance from the view's centre, wraps once and returns the new
    // distance. The list goes back to its origin first, so both calls begin alike.
    auto wrapFrom = [&](float away) {
        world.view->Find("List")->transform().SetLocalPosition({0, 0, 0});
        Vector3 middle = world.view->Find("List")->transform().InverseTransformPoint(
            (world.area->pane()->worldCorners()[0] + world.area->pane()->worldCorners()[2]) / 2);
        row.SetLocalPosition({0, middle.y + away, 0});
        wrap->WrapContent();
        return row.localPosition().y - middle.y;
    };
    // Ten rows make a length of 1000: -600 is past half of it and gains one length, -2600 gains
    // two.
    EXPECT_NEAR(wrapFrom(-600), 400, 0.01f);
    EXPECT_NEAR(wrapFrom(-2600), -600, 0.01f);
    auto* bars = world.view->AddComponent<QUIWrapperScrollBar>();
    bars->m_Wrapper = wrap;
    wrap->minIndex = 0;
    wrap->maxIndex = 9;
    bars->RecalculateBounds();
    EXPECT_EQ(bars->totalWrapperBoundSize(), 1000);
    bars->m_UIElementSize = 160;
    bars->RecalculateBounds();
    EXPECT_EQ(bars->totalWrapperBoundSize(), 1060);
}

TEST(QNGUIUtils, BringsAnElementIntoView) {
    ListWorld world(R"(<CellGrid arrangement="Vertical" cellHeight="100" pivot="Top"/>)", 10);
    auto* grid = world.view->GetComponentInChildren<CellGrid>();
    world.Run();
    auto topOf = [&](int index) { // below the view's upper edge
        return world.area->pane()->worldCorners()[1].y -
               grid->GetChild(index)->GetComponent<Visual>()->worldCorners()[1].y;
    };
    EXPECT_NEAR(topOf(0), 0, 0.5f);
    using Mode = QNGUIUtils::CenteringMode;
    // A row of 100 is centred in a view of 300 with 100 above it. The first and last rows cannot
    // be centred because the list ends there, so they stay at 0 and 200.
    for (auto [index, top] : {std::pair(5, 100), std::pair(0, 0), std::pair(9, 200)}) {
        QNGUIUtils::CenterVertically(world.area, QNGUIUtils::ChildOf(grid, index), Mode::BoundsCenter);
        EXPECT_NEAR(topOf(index), float(top), 0.5f) << index;
    }
    QNGUIUtils::AlignElementOnTop(world.area, QNGUIUtils::ChildOf(grid, 3));
    EXPECT_NEAR(topOf(3), 0, 0.5f);
    int panel = 0, widget = 0;
    EXPECT_TRUE(QNGUIUtils::GetDepth(&grid->object(), panel, widget));
    EXPECT_EQ(widget, 0);
    // No pane is found from the view's parent upwards, so the call fails and leaves the smallest
    // integer as the depth.
    EXPECT_FALSE(QNGUIUtils::GetDepth(world.view->parent(), panel, widget));
    EXPECT_EQ(panel, INT32_MIN);

    const auto pages = ReadTemplate(R"(<object name="Root"><Pane/><object name="Page"><Pane depth="7"/>
        <object name="List"><Pane/></object></object></object>)",
                                    "test.xml");
    EXPECT_TRUE(QNGUIUtils::GetDepth(pages->root().Find("Page/List"), panel, widget));
    EXPECT_EQ(panel, 7) << "a list lies where its page does";
}

// A hint lies above its target also when that stands in a list.
TEST(Panes, TheDepthOfAPageCountsForAllInIt) {
    TestWorld world;
    const std::pair<const char*, int> panes[] = {{"Stage", 0}, {"Page", 10}, {"List", 0}};
    SceneObject* last = nullptr;
    // Each object becomes a child of the one before. The pane on List itself has depth 0, yet the
    // 10 of Page above it has to win.
    for (const auto& [name, depth] : panes) {
        SceneObject* made = SceneObject::Make(name);
        made->AddComponent<Pane>()->depth = depth;
        if (last) made->transform().SetParent(&last->transform());
        last = made;
    }
    int pane = 0, widget = 0;
    EXPECT_TRUE(QNGUIUtils::GetDepth(last, pane, widget));
    EXPECT_EQ(pane, 10);
}
