// For tests: the whole game from its first scene, without a window, over a line that breaks when a test says so. Its player and
// its backend live in a folder of their own.
#pragma once

#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/loop.h"
#include "engine/objects/scenes.h"
#include "engine/time/jobs.h"
#include "framework/backend/faulty_transport.h"
#include "framework/ui/screens/popups.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/economy/features.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/requests/request_builder.h"
#include "game/startup/initialization.h"
#include "game/startup/restarter.h"

#include <gtest/gtest.h>

#include <filesystem>

#include <unistd.h>

namespace backend {

// Its frames take no time, but what other threads load for them does. So each waits for that: a test that counts frames then means the
// same on any machine.
struct PatientWorld : TestWorld {
    void Run(int i_Frames = 1, double i_Seconds = 0.02) {
        constexpr double c_Patience = 0.5; // s; longer work comes later in the real game, too
        for (int i = 0; i < i_Frames; ++i) {
            TestWorld::Run(1, i_Seconds);
            Jobs::WaitForAll(c_Patience);
        }
    }
};

// How long a test waits for what the game is to do: that many frames, but also until the next whole second of real time, with which
// the game begins what is due at once.
//
//   for (Patience patience(200); patience.IsLeft();) world.Run(1);
class Patience {
public:
    explicit Patience(int i_Frames, double i_Seconds = 1.2)
        : m_Frames(i_Frames), m_End(Clock::realtime() + i_Seconds) {}
    bool IsLeft() { return m_Frames-- > 0 || Clock::realtime() < m_End; }

private:
    int m_Frames;
    double m_End;
};

class SimulatedGame : public testing::Test {
protected:
    using UIContent = framework::UIContent;
    using Popup = framework::UIContent_Popup_Message;
    // Without a limit of calls twenty starts need no minute of real time.
    explicit SimulatedGame(std::string i_Scene, bool i_bUnlimitedCalls = false) : scene(std::move(i_Scene)) {
        folder = (std::filesystem::temp_directory_path() / ("game_test_" + std::to_string(getpid()))).string();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Files::SetPersistentData(folder);
        Preferences::Reload();
        const std::string documents = Files::Join(folder, "documents");
        std::filesystem::copy("content/documents", documents, std::filesystem::copy_options::recursive);
        if (i_bUnlimitedCalls)
            Files::Write(Files::Join(documents, "CloudScriptConfig.json"), R"({"common": {"max_requests": "100000"}})");
        server = std::make_shared<EmbeddedBackend>(Files::Join(folder, "player.db"), documents);
        server->ServeContent();
        line = std::make_shared<framework::FaultyTransport>(server);
        framework::PlayFabClient::SetTransport(line);
        game::Initialization::s_SceneToLoad = scene;
        Scenes::Load("Client_Startup");
    }
    ~SimulatedGame() override {
        game::Initialization::s_SceneToLoad.clear();
        framework::PlayFabClient::SetTransport(nullptr);
        Files::SetPersistentData("");
        std::error_code busy; // a worker may still write a picture into it
        std::filesystem::remove_all(folder, busy);
        Preferences::Reload();
    }
    // A date that stands still would jump back for the game with each answer, since its own time runs on: what it has planned for
    // later would then wait for longer than a test does, on a machine that is busy.
    void SetClock(std::function<DateTime()> i_Date) {
        server->SetClock([date = std::move(i_Date), began = Clock::realtime()] {
            return date().AddSeconds(Clock::realtime() - began);
        });
    }
    virtual bool IsThere() { return Scenes::IsLoaded(scene); }
    static Popup* VisiblePopup() { return framework::UIManager::GetVisibleContentMain<Popup>(false); }
    // Goes on until the scene is there, or until somebody is asked.
    Popup* RunToPopup() {
        for (int i = 0; i < 4000 && !IsThere(); ++i) {
            world.Run(1);
            if (Popup* popup = VisiblePopup()) return popup;
        }
        return nullptr;
    }
    static void KnowAllFeatures() { // no card tells of any of them
        std::string opened;
        for (const EnumName& feature : EnumNames(game::Feature{})) opened += std::string(feature.name) + "\n";
        game::AccountPreferences::Set("opened_features", opened);
    }
    void Do(const char* i_Function, const Json& i_Parameters = Json::Object()) { // as the game asks, but unseen
        const game::RequestPtr request =
            game::RequestBuilderHelper::BuildSilentRequest<game::CloudScriptResult>(i_Function, i_Parameters, {});
        request->Execute();
        for (int i = 0; i < 20 && request->bIsRunning(); ++i) world.Run(1);
    }
    void Press(UIContent& i_Screen, const char* i_Button) {
        for (PushButton* button : i_Screen.GetComponentsInChildren<PushButton>(false))
            if (button->name() == i_Button) return button->OnClick();
        ADD_FAILURE() << "the screen has no button " << i_Button;
    }

    PatientWorld world;
    std::string scene, folder;
    std::shared_ptr<EmbeddedBackend> server;
    std::shared_ptr<framework::FaultyTransport> line;
};

} // namespace backend
