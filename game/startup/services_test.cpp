/*
 * Starts the client's services in a folder of its own, then clicks a button of the common popup to
 * see that the sound and the closing go together.
 */
#include "game/startup/services.h"
#include "engine/audio/audio.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/loop.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/popups.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/game_options.h"

#include <gtest/gtest.h>

using namespace game;

TEST(StartServices, AClickIsHeardAlsoWhenItClosesItsScreen) {
    TestWorld world;
    const std::string folder = testing::TempDir() + "/services";
    Files::SetPersistentData(folder);
    Preferences::Reload();
    for (int i = 0; i < 2; ++i) StartServices(Program::Client); // who starts late does no harm
    EXPECT_TRUE(GameOptions::bInitializedMain());
    EXPECT_NE(QLocalization::Get("popup_ui_generic_ok"), "popup_ui_generic_ok");

    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_Common>();
    ASSERT_TRUE(popup);
    PushButton* button = nullptr;
    for (auto* b : popup->GetComponentsInChildren<PushButton>(true))
        if (b->name() == "Positive") button = b;
    ASSERT_TRUE(button);
    // The usable button closes the popup and leaves one sound playing; the unusable one leaves the
    // popup open and adds none. Running the world in between lets the first sound end, so that the
    // second count can be 0.
    for (bool bUsable : {true, false}) {
        popup->Init("", "", "OK", "", "", {}, {}, {}, false);
        popup->ShowImmediate();
        button->SetUsable(bUsable);
        button->OnClick();
        EXPECT_EQ(popup->object().activeSelf(), !bUsable);
        EXPECT_EQ(Audio::soundCount(), bUsable ? 1 : 0);
        world.Run(100);
    }
    Files::DeleteTree(folder);
    // The folder and the preferences are global, so they are put back for the tests that follow.
    Files::SetPersistentData("");
    Preferences::Reload();
}
