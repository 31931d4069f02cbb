/*
 * Builds small widgets from template text and checks what a user of them would notice: blended
 * values, events told, a label's text. The switch test goes through the controller's default layer
 * and stops a blend halfway to look at it. The button and slider tests drive the widgets through
 * their own calls and through the PushButton they work with.
 */
#include "engine/objects/loop.h"
#include "engine/objects/template.h"
#include "framework/ui/widgets/ui_element.h"

#include <gtest/gtest.h>

using namespace framework;

namespace {
struct SwitchWorld : TestWorld {
    // Holds the templates by pointer for as long as the world is used; they stay in place when the
    // list grows.
    std::vector<std::unique_ptr<Template>> held;
    SceneObject* Read(const char* xml) {
        held.push_back(ReadTemplate(xml, "test.xml"));
        return Instantiate(held.back()->root());
    }
};
} // namespace

TEST(UISwitch, BlendsFromOneStateToTheNext) {
    SwitchWorld world;
    SceneObject* card = world.Read(R"(<object name="Card"><UISwitchController/>
        <UISwitch states="normal, selected"><parameters>
            <p target="Back" kind="WidgetAlpha" values="normal: 0.2; selected: 1"/>
            <p target="Back" kind="WidgetDepth" values="normal: 2; selected: 5"/>
            <p target="Tick" kind="GameObjectActive" values="selected: true"/>
        </parameters><animations><a to="selected" duration="0.2"/></animations></UISwitch>
        <object name="Back"><Frame/></object><object name="Tick"/></object>)");
    auto* controller = card->GetComponent<UISwitchController>();
    auto* back = card->Find("Back")->GetComponent<Visual>();
    // The switch starts without a state, and the only animation leads to "selected", so this
    // change is immediate. Tick has no value for "normal" and is therefore hidden.
    controller->SetLayerState("default", "normal");
    EXPECT_NEAR(back->alpha(), 0.2f, 1e-5f);
    EXPECT_FALSE(card->Find("Tick")->activeSelf());
    // Must change nothing; the line after it then starts the blend from "normal".
    controller->SetLayerState("no such layer", "selected");
    controller->SetLayerState("default", "selected");
    world.Run(5);
    // Halfway: 0.2 + 0.5 * 0.8 = 0.6 for the alpha, and 2 + 0.5 * 3 = 3.5 for the depth.
    EXPECT_NEAR(back->alpha(), 0.6f, 0.01f);
    EXPECT_EQ(back->depth(), 4) << "3.5 goes to the even side";
    EXPECT_FALSE(card->Find("Tick")->activeSelf()) << "up to the middle it is as it was";
    card->SetActive(false);
    EXPECT_EQ(back->alpha(), 1) << "who is hidden in between stands at the end";
    card->SetActive(true);
    controller->SetLayerState("default", "normal");
    EXPECT_NEAR(back->alpha(), 0.2f, 1e-5f) << "no animation leads there";
    // The kind is spelled differently from the known "WidgetColor", and an unknown kind makes
    // reading fail.
    EXPECT_THROW(
        ReadTemplate("<object><UISwitch><parameters><p kind=\"WidgetColour\"/></parameters></UISwitch></object>", "x"),
        std::exception);
}

TEST(UIElement_Button, TellsClicksAndShowsItsPalette) {
    SwitchWorld world;
    SceneObject* object =
        world.Read(R"(<object name="B"><Frame/><PushButton/><ZoNGUIButtonHandle/><UIElement_Button/></object>)");
    auto* button = object->GetComponent<UIElement_Button>();
    std::string told;
    button->onClickEvent().Subscribe([&] { told += "click "; });
    button->onStateChangedEvent().Subscribe([&](bool b) { told += b ? "on " : "off "; });
    object->GetComponent<PushButton>()->OnClick();
    button->SetIsEnabled(false);
    // Setting the same value again tells nothing, and the click on the disabled button is not told
    // either; hence a single "off" and a single "click" below.
    button->SetIsEnabled(false);
    object->GetComponent<PushButton>()->OnClick();
    button->SetIsEnabled(true);
    EXPECT_EQ(told, "click off on ");
}

TEST(ZoNGUISliderHandle, ShowsItsValueAndSteps) {
    SwitchWorld world;
    SceneObject* object = world.Read(
        R"(<object name="S"><Frame/><SlideBar/><ZoNGUISliderHandle max="10" suffix=" s" step="2" label="Label" increase="More"/>
        <object name="Label"><TextLabel/></object><object name="More"><Frame/><PushButton/></object></object>)");
    auto* handle = object->GetComponent<ZoNGUISliderHandle>();
    auto* label = object->Find("Label")->GetComponent<TextLabel>();
    // A quarter of the way to 10 is 2.5. Only the label is rounded: the step of 2 then leads to
    // 4.5 and not to 4.
    handle->SetNormalizedValue(0.25f, true);
    EXPECT_EQ(label->text(), "2 s") << "2.5 rounds to the even side";
    object->Find("More")->GetComponent<PushButton>()->onClick.Raise();
    EXPECT_FLOAT_EQ(handle->floatValue(), 4.5f);
    // Beyond the maximum, so the value stops at 10.
    handle->SetValue(70, false);
    EXPECT_EQ(handle->intValue(), 10);
}
