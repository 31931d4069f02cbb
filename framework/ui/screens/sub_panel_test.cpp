/*
 * Takes one panel through its life in a test world: created closed, opened twice, asked to close
 * by its button, disabled and enabled again. The panel writes its hooks into a string, so the
 * expected strings check both which of them ran and in what order.
 */
#include "framework/ui/screens/sub_panel.h"

#include "engine/objects/loop.h"
#include "engine/objects/template.h"

#include <gtest/gtest.h>

using namespace framework;

namespace {
struct PanelForTests : ZoNGUISubPanel {
    std::string told;
    void OnOpen() override { told += "open "; }
    void OnStep() override { told += "step "; }
    void OnClose() override { told += "close "; }
    void OnDisabled() override {
        told += "disabled ";
        ZoNGUISubPanel::OnDisabled();
    }
    // Taking the text empties it, so each check sees only what happened since the last one.
    std::string Told() { return std::exchange(told, ""); }
};
} // namespace
template struct engine::Class<PanelForTests>;

TEST(SubPanel, BeginsClosedAndItsCloseButtonOnlyAsks) {
    TestWorld world;
    const auto text =
        ReadTemplate(R"(<object name="Panel" layer="UI"><PanelForTests root="Body" closeButton="Body/Close"/>
        <object name="Body" layer="UI"><object name="Close" layer="UI"><PushButton/><ZoNGUIButtonHandle/></object></object></object>)",
                     "test.xml");
    SceneObject* object = CopyBelow(text->root(), nullptr);
    object->SetActive(true);
    auto* panel = object->GetComponent<PanelForTests>();
    SceneObject* body = object->Find("Body");
    world.Run();
    EXPECT_FALSE(body->activeSelf());
    EXPECT_EQ(panel->Told(), "");
    panel->Open();
    panel->Open();
    world.Run();
    EXPECT_TRUE(body->activeSelf());
    // Two calls of Open give one "open ", and the run after them gives one step.
    EXPECT_EQ(panel->Told(), "open step ");

    int asked = 0;
    panel->onCloseSelectedEvent().Subscribe(panel, [&] { ++asked; });
    body->Find("Close")->GetComponent<PushButton>()->OnClick();
    EXPECT_EQ(asked, 1);
    EXPECT_TRUE(panel->isOpened());
    object->SetActive(false);
    // The override writes before it calls the base, whose Close then adds the rest.
    EXPECT_EQ(panel->Told(), "disabled close ");
    object->SetActive(true);
    EXPECT_FALSE(body->activeSelf()) << "it has to be opened again";
    ZoNGUISubPanel::ToggleMain(panel);
    EXPECT_TRUE(body->activeSelf());
}
