// Widgets that follow others without a word from their screen: sizes, places, looks.
#include "framework/ui/widgets/layout_adjusters.h"

#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "engine/render/material.h"
#include "engine/ui/pane.h"
#include "framework/ui/widgets/control_followers.h"
#include "framework/ui/widgets/label_text.h"
#include "framework/ui/widgets/widget_materials.h"

#include <gtest/gtest.h>

using namespace framework;

namespace {
struct AdjusterWorld : TestWorld {
    std::vector<std::unique_ptr<Template>> held;
    SceneObject* root = nullptr;
    void Read(const char* xml) {
        held.push_back(ReadTemplate(xml, "test.xml"));
        root = Instantiate(held.back()->root());
    }
    template <class T>
    T* Get(const char* i_Path) {
        return root->Find(i_Path)->GetComponent<T>();
    }
};
} // namespace

TEST(LayoutAdjusters, LabelsOfARowShareWhatIsFree) {
    AdjusterWorld world;
    // Weights count against their sum: A has none given and keeps the default 1, B has 3, so the
    // free width is cut into four parts. The icon is listed as fixed and is only subtracted.
    world.Read(R"(<object name="R"><Frame width="1000" height="60"/>
        <object name="Row"><FlowTable padding="10 0"/>
            <object name="Icon"><Frame width="200" height="40"/></object>
            <object name="A"><TextLabel overflow="Grow" text="word"/></object>
            <object name="B"><TextLabel overflow="Grow" text="word"/></object></object>
        <object name="Adjuster"><QUITableChildrenSizeAdjuster reference=".." table="../Row" fixed="../Row/Icon">
            <labels><l label="../Row/A"/><l label="../Row/B" weight="3"/></labels></QUITableChildrenSizeAdjuster></object></object>)");
    // Of the 1000 the icon takes 200, and 40 more goes off before sharing: 760 in four parts of
    // 190, one for A and three for B. No frame has run yet, so the limits must be there as soon as
    // the template is instantiated.
    EXPECT_EQ(world.Get<TextLabel>("Row/A")->maxWidth(), 190);
    EXPECT_EQ(world.Get<TextLabel>("Row/B")->maxWidth(), 570);
    // 960 and the same 40 use up the 1000 exactly. A share of 0 would follow, and the label has to
    // get 1 in its place.
    world.Get<Frame>("Row/Icon")->SetWidth(960); // nothing is left, which is not the same as no limit
    world.Get<FlowTable>("Row")->Reposition();
    EXPECT_EQ(world.Get<TextLabel>("Row/B")->maxWidth(), 1);
}

TEST(LayoutAdjusters, FollowTheSizeOfAWidget) {
    AdjusterWorld world;
    // The objects depend on each other in chains: Limited takes its height from Letters, Around
    // encloses Row, Tied hangs on Row/A. One changed size therefore has to pass through several
    // adjusters.
    world.Read(R"(<object name="R"><Frame width="1000" height="100"/>
        <object name="Letters"><TextLabel height="37"/><MaxFontSizeComponent label="." factor="0.5"/></object>
        <object name="Limited"><TextLabel/><MaxLabelSizesAutoAdjuster label="." reference="../Letters" width="false"/></object>
        <object name="Row"><FlowTable/>
            <object name="A"><Frame width="100" height="20"/><RepositionTableOnWidgetChange table=".."/></object>
            <object name="B"><Frame width="50" height="20"/></object></object>
        <object name="Around"><Frame/><FitToContent root="../Row"/><EnvelopContentAutoExecutor frame="." table="../Row"/></object>
        <object name="Tied"><Frame left="1 5" leftTo="../Row/A" width="10"/><AnchorsUpdateAutoExecutor target="." widget="../Row/A"/></object>
        <object name="Cells"><Frame width="1000"/><CellGrid cellWidth="300"/><UIGridColumnCountAdjuster/></object></object>)");
    world.Run();
    // Without a container the label's own height counts: 37 * 0.5 = 18.5.
    EXPECT_EQ(world.Get<TextLabel>("Letters")->fontSize(), 18) << "18.5 goes to the even side";
    EXPECT_EQ(world.Get<TextLabel>("Limited")->maxHeight(), 37);
    // width="false" leaves this limit untouched, though Letters has a width of its own.
    EXPECT_EQ(world.Get<TextLabel>("Limited")->maxWidth(), 0);
    // 1000 / 300 is 3.33, and only whole cells count.
    EXPECT_EQ(world.Get<CellGrid>("Cells")->perLine, 3);
    const float tied = world.Get<Frame>("Tied")->worldCorners()[0].x;
    const float second = world.Get<Frame>("Row/B")->worldCorners()[0].x;
    // A is 100 wide and B 50, with no padding in the table.
    EXPECT_EQ(world.Get<Frame>("Around")->width(), 150);

    // From here to the next Run no frame passes. The checks in between hold only if the adjusters
    // answer the change of size itself and do not wait for an update.
    world.Get<TextLabel>("Letters")->SetHeight(80);
    // A tells its new width, its RepositionTableOnWidgetChange lays out Row, B moves by 300 - 100
    // = 200, and the frame around the table grows to 300 + 50 = 350.
    world.Get<Frame>("Row/A")->SetWidth(300);
    world.Get<CellGrid>("Cells")->cellWidth = 0;
    EXPECT_EQ(world.Get<TextLabel>("Letters")->fontSize(), 40);
    EXPECT_EQ(world.Get<TextLabel>("Limited")->maxHeight(), 80);
    EXPECT_EQ(world.Get<Frame>("Row/B")->worldCorners()[0].x, second + 200);
    EXPECT_EQ(world.Get<Frame>("Around")->width(), 350);
    EXPECT_GT(world.Get<Frame>("Tied")->worldCorners()[0].x, tied);
    // The grid's adjuster hears of no change; it calculates anew in OnUpdate, so it needs this
    // frame. A cell width of 0 must end in one cell per line.
    world.Run();
    EXPECT_EQ(world.Get<CellGrid>("Cells")->perLine, 1);

    // Each layer takes one depth, even the empty one: Tied gets 10, the empty layer uses up 11,
    // Around gets 12, and 13 is returned as the next free value. The null widget beside Around has
    // to be passed over.
    DepthLayers layers{{{{}, {world.Get<Visual>("Tied")}}, {}, {{}, {world.Get<Visual>("Around"), nullptr}}}};
    EXPECT_EQ(layers.ApplyDepth(10), 13);
    EXPECT_EQ(world.Get<Visual>("Tied")->depth(), 10);
    EXPECT_EQ(world.Get<Visual>("Around")->depth(), 12);
}

TEST(ControlFollowers, GoWithTheirButtonToggleOrDropdown) {
    AdjusterWorld world;
    world.Read(R"(<object name="R"><Frame/>
        <object name="Buy"><Frame/><PushButton/><ZoNGUIButtonHandle/><UIButtonStateSwitch/><UIButtonDisabler button="." glow="Glow"/>
            <UISwitch states="enabled, disabled"><parameters><p target="." kind="WidgetAlpha" values="enabled: 1; disabled: 0.5"/></parameters></UISwitch>
            <object name="Glow"/></object>
        <object name="Choice"><Frame/><CheckBox/><ZoNGUIToggleHandle/>
            <QUIToggledObjects toggle="." selected="../On, ../Both" deselected="../Off, ../Both"/></object>
        <object name="On"/><object name="Off"/><object name="Both"/></object>)");
    world.Run();
    // Asks for the object's own flag, so an inactive parent would not show here.
    auto active = [&](const char* i_Name) { return world.root->Find(i_Name)->activeSelf(); };
    auto* handle = world.Get<ZoNGUIButtonHandle>("Buy");
    // The handle is the only thing touched. The new state has to reach the UISwitch through
    // UIButtonStateSwitch, and its parameter sets the alpha, without a frame in between.
    handle->SetIsEnabled(false);
    EXPECT_EQ(world.Get<Frame>("Buy")->alpha(), 0.5f);
    handle->SetIsEnabled(true);
    EXPECT_EQ(world.Get<Frame>("Buy")->alpha(), 1);
    world.Get<UIButtonDisabler>("Buy")->SetButtonInDisableState(true);
    // Both have to be false: the disabler switches the button off and hides its glow as well.
    EXPECT_FALSE(handle->isEnabled() || active("Buy/Glow"));

    EXPECT_TRUE(active("On") && active("Off")) << "as they were authored, until the first change";
    auto* box = world.Get<CheckBox>("Choice");
    box->OnClick();
    // Read back and not assumed, so the checks below hold whichever way the click turned the box.
    const bool bOn = box->value();
    EXPECT_EQ(active("On"), bOn);
    EXPECT_EQ(active("Off"), !bOn);
    // The selected list sets it to bOn, then the deselected list sets it to !bOn, and the later
    // write stays.
    EXPECT_EQ(active("Both"), !bOn) << "what is in both lists goes with the second one";
}

TEST(LabelText, IsColouredForcedAndTurned) {
    using namespace ZoNGUILabelFunctionLibrary;
    EXPECT_EQ(GetColoredLabelText("Hi", {}), "[FFFFFFFF]Hi[-]");
    EXPECT_EQ(GetColoredLabelText("Hi", {}, true), "[c][FFFFFFFF]Hi[-][/c]");
    AdjusterWorld world;
    world.Read(R"(<object name="R"><Frame width="300" height="100"/>
        <object name="Loud"><TextLabel text="Größe"/><ZoNGUITextSetter current="true" case="UpperCase"/></object>
        <object name="Up"><TextLabel left="0" right="1"/><ZoNGUIVerticalText area=".." verticalPadding="0.1" horizontalPadding="0.1"/></object></object>)");
    world.Run();
    // Four bytes are three letters, as Ö takes two in UTF-8. The cut comes before the ß, whose
    // upper case is left open here.
    EXPECT_EQ(world.Get<TextLabel>("Loud")->text().substr(0, 4), "GRÖ");
    // Turned text swaps the sides of its area: the width comes from the height, 100 * (1 - 2 *
    // 0.1) = 80, and the height from the width, 300 * 0.8 = 240.
    EXPECT_EQ(world.Get<TextLabel>("Up")->width(), 80);
    EXPECT_EQ(world.Get<TextLabel>("Up")->height(), 240);
}

TEST(UIShaderParameterController, TurnsOneGroupGreyAndNoOther) {
    AdjusterWorld world;
    world.Read(R"(<object name="R"><Frame/>
        <object name="Group"><UIShaderParameterController/><object name="A"><AtlasImage/></object><object name="B"><TextLabel/></object></object>
        <object name="Other"><AtlasImage/></object></object>)");
    auto material = [&](const char* i_Path) { return world.Get<Visual>(i_Path)->material(); };
    auto* group = world.Get<UIShaderParameterController>("Group");
    constexpr const char* c_Gray = UIShaderParameterController::c_Gray;
    // An empty name sets nothing, so the widgets must not get a material for it.
    group->SetFloatParameter("", 1);
    EXPECT_FALSE(material("Group/A"));
    group->SetFloatParameter(c_Gray, 1);
    ASSERT_TRUE(material("Group/A"));
    EXPECT_EQ(material("Group/A")->GetFloat(c_Gray), 1);
    EXPECT_EQ(material("Group/A"), material("Group/B")) << "they share their draw calls";
    EXPECT_FALSE(material("Other"));
    // Back at 0 the widgets lose the extra material altogether; one with a zero in it would not
    // pass.
    group->SetFloatParameter(c_Gray, 0);
    EXPECT_FALSE(material("Group/A"));

    auto* tween = group->object().AddComponent<TweenShader>();
    tween->values = {{c_Gray, 0.2f, 0.6f}};
    // The curve is flat, so Sample gives exactly the part named here. 0.5 leads to 0.2 + 0.5 * 0.4
    // = 0.4; 1.4 would lead to 0.76 but has to stop at the end value 0.6.
    for (const auto& [part, expected] : {std::pair(0.5f, 0.4f), {1.4f, 0.6f}}) {
        tween->curve = Curve::Linear(0, part, 1, part);
        tween->Sample(0.5f);
        ASSERT_TRUE(material("Group/A"));
        EXPECT_NEAR(material("Group/A")->GetFloat(c_Gray), expected, 1e-5f);
    }
}
