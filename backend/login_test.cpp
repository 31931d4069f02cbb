// The way from nobody to the menu over a line that breaks at every step of it.
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/loop.h"
#include "engine/objects/scenes.h"
#include "framework/backend/faulty_transport.h"
#include "framework/ui/popups.h"
#include "framework/ui/ui_manager.h"
#include "game/app/application_context.h"
#include "game/startup/initialization.h"
#include "game/startup/restarter.h"

#include <gtest/gtest.h>

#include <filesystem>

#include <unistd.h>

namespace backend {
namespace {

using namespace framework;
using namespace game;
using Fault = FaultyTransport::Fault;

class LoginChain : public testing::Test {
protected:
    LoginChain() {
        folder = (std::filesystem::temp_directory_path() / ("login_test_" + std::to_string(getpid()))).string();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Files::SetPersistentData(folder);
        Preferences::Reload();
        auto server = std::make_shared<EmbeddedBackend>(Files::Join(folder, "player.db"), "content/documents");
        server->ServeContent();
        line = std::make_shared<FaultyTransport>(server);
        PlayFabClient::SetTransport(line);
        Initialization::s_SceneToLoad = "gallery";
        Scenes::Load("Client_Startup");
    }
    ~LoginChain() override {
        Initialization::s_SceneToLoad.clear();
        PlayFabClient::SetTransport(nullptr);
        Files::SetPersistentData("");
        std::filesystem::remove_all(folder);
        Preferences::Reload();
    }
    // Goes on until the end, or until somebody is asked.
    UIContent_Popup_Common* RunToPopup() {
        for (int i = 0; i < 2000 && !Scenes::IsLoaded("gallery"); ++i) {
            world.Run(1);
            if (auto* popup = UIManager::GetVisibleContentMain<UIContent_Popup_Common>(true)) return popup;
        }
        return nullptr;
    }
    void Press(UIContent_Popup_Common& i_Popup, const char* i_Button) {
        for (PushButton* button : i_Popup.GetComponentsInChildren<PushButton>(false))
            if (button->name() == i_Button) return button->OnClick();
        ADD_FAILURE() << "the popup has no button " << i_Button;
    }
    TestWorld world;
    std::string folder;
    std::shared_ptr<FaultyTransport> line;
};

TEST_F(LoginChain, ANewPlayerIsKnownTheNextTime) {
    EXPECT_FALSE(RunToPopup());
    ASSERT_TRUE(Scenes::IsLoaded("gallery"));
    auto user = ApplicationContext::userMain();
    const std::string id = user->playerPlayFabId();
    EXPECT_FALSE(id.empty());
    EXPECT_GT(user->GetOwnedAircraftsCount(), 0);
    EXPECT_EQ(line->CountOf("LoginWithAndroidDeviceID"), 2); // nobody knew him, so an account was made

    Scenes::Load("Client_Login");
    world.Run(2);
    EXPECT_FALSE(RunToPopup());
    EXPECT_EQ(user->playerPlayFabId(), id);
    EXPECT_EQ(line->CountOf("LoginWithAndroidDeviceID"), 3);
}

TEST_F(LoginChain, RetryRepeatsOnlyWhatFailed) {
    const char* calls[] = {"LoginWithAndroidDeviceID", "GetRefreshedPatchedTitleData", "InitPlayer", "GetTime"};
    for (const char* call : calls) line->Break(call, Fault::NoLine);
    for (const char* call : calls) {
        auto* popup = RunToPopup();
        ASSERT_TRUE(popup) << call;
        Press(*popup, "Positive");
        for (int i = 0; i < 100 && popup->object().activeSelf(); ++i) world.Run(1);
    }
    EXPECT_FALSE(RunToPopup());
    EXPECT_TRUE(Scenes::IsLoaded("gallery"));
    EXPECT_EQ(line->CountOf("LoginWithAndroidDeviceID"), 3); // failed, unknown, made
    for (const char* call : {"GetRefreshedPatchedTitleData", "InitPlayer", "GetTime"})
        EXPECT_EQ(line->CountOf(call), 2) << call;
}

TEST_F(LoginChain, TheGameCanBeginAnew) {
    EXPECT_FALSE(RunToPopup());
    auto user = ApplicationContext::userMain();
    const std::string id = user->playerPlayFabId();
    for (int i = 1; i <= 5; ++i) {
        ApplicationUtils::RestartApp();
        world.Run(2);
        EXPECT_TRUE(user->playerPlayFabId().empty()); // nothing of the last player is left
        EXPECT_FALSE(RunToPopup());
        ASSERT_TRUE(Scenes::IsLoaded("gallery")) << "restart " << i;
        EXPECT_EQ(user->playerPlayFabId(), id);
        EXPECT_EQ(user->numRestarts(), i);
    }
    EXPECT_LT(Clock::time, 10); // the backend's limit of calls holds nobody up
}

TEST_F(LoginChain, QuitEndsTheGame) {
    line->Break("LoginWithAndroidDeviceID", Fault::NoLine);
    auto* popup = RunToPopup();
    ASSERT_TRUE(popup);
    Press(*popup, "Negative");
    for (int i = 0; i < 100 && !Loop::IsQuitRequested(); ++i) world.Run(1);
    EXPECT_TRUE(Loop::IsQuitRequested());
}

} // namespace
} // namespace backend
