// For tests: a new player of the shipped backend, through the game's own client classes.
#pragma once

#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/loop.h"
#include "framework/backend/balances.h"
#include "framework/backend/function_queue.h"
#include "game/app/application_context.h"
#include "game/results/profile/player_results.h"

#include <gtest/gtest.h>

#include <filesystem>

#include <unistd.h>

namespace backend {

using namespace framework;
using namespace game;

// Runs tests against a real backend on a database file in a temporary folder, with the game's own
// client classes in between. The constructor empties the folder and calls Start, which sets the
// backend as the transport of the static PlayFabClient; from then on Login, Ask and the two
// loaders go through the client. Answers to functions and title data may take some frames, so Ask
// and LoadTitleData run the world until the answer is there, ten steps at most.
class Embedded : public testing::Test {
protected:
    Embedded() {
        // The process id keeps test programs that run side by side apart. Tests of one process
        // share the folder, hence it is emptied first.
        folder = (std::filesystem::temp_directory_path() / ("backend_test_" + std::to_string(getpid()))).string();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Files::SetPersistentData(folder);
        Start();
    }
    ~Embedded() override {
        Files::SetPersistentData("");
        std::filesystem::remove_all(folder);
    }
    // Another call within a test opens the same file with a new backend and sets up the client
    // classes anew, as a restart of the game would.
    void Start() {
        server = std::make_shared<EmbeddedBackend>(File(), "content/documents");
        server->ServeContent();
        PlayFabClient::SetTransport(server);
        ZoPlayFabData::InitializeMain();
        ZoPlayFabEconomy::InitializeMain();
        ZoGamePlayFabManager::InitializeMain();
        ApplicationContext::InitializeMain();
    }
    std::string File() const { return folder + "/player.db"; }
    // Gives the player's id, or "error " and the code. The callbacks write into a local, so the
    // answer has to come before the call returns.
    std::string Login(const std::string& i_Device, bool i_bCreate = true) {
        std::string id;
        ZoPlayFabManager::LoginWithDeviceIdMain(
            i_Device, i_bCreate, [&](const Json& r) { id = r["PlayFabId"].AsText(); },
            [&](PlayFabErrorPtr e) { id = "error " + std::to_string(int(e->Error)); });
        return id;
    }
    CloudScriptGenericResponse Ask(const char* i_Function, Json i_Parameters = Json::Object()) {
        CloudScriptGenericResponse response;
        bool bAnswered = false;
        ZoGamePlayFabManager::ExecuteCloudScriptMain(
            i_Function, i_Parameters, false,
            [&](const Json& r) { bAnswered = CloudScriptGenericResponse::TryParse(r, response); },
            [&](PlayFabErrorPtr e) {
                // A failure without details still leaves a text, so that a test cannot take it for
                // an answer without error.
                response.error = e ? e->ErrorMessage : "-";
                bAnswered = true;
            },
            "test");
        for (int i = 0; i < 10 && !bAnswered; ++i) world.Run(1);
        EXPECT_TRUE(bAnswered) << i_Function;
        return response;
    }
    // Returns nothing because ASSERT_TRUE demands it. A failed one leaves this method only, and
    // the test goes on.
    void LoadPlayer() {
        auto result = CloudScriptResult::Build<InitPlayerResult>(Ask("InitPlayer").resObject);
        ASSERT_TRUE(result);
        ApplicationContext::userMain()->InitPlayerDataAndStatistics(result->playerData, result->playerStatistics);
    }
    void LoadTitleData() {
        bool bDone = false;
        ApplicationContext::datasetsMain()->InitData([&] { bDone = true; }, nullptr);
        for (int i = 0; i < 10 && !bDone; ++i) world.Run(1);
        ASSERT_TRUE(bDone);
        ApplicationContext::datasetsMain()->InitLocalData();
    }
    TestWorld world;
    std::string folder;
    std::shared_ptr<EmbeddedBackend> server;
};

} // namespace backend
