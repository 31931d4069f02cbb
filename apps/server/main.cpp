// Hosts a match for others: no window, no sound, no saved game. Players join with  client --join ADDRESS:PORT
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/objects/loop.h"
#include "engine/objects/scenes.h"
#include "engine/text/log.h"
#include "game/common/game_definitions.h"
#include "game/match/network/network.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_server.h"
#include "game/startup/initialization.h"
#include "game/visuals/effects/effect.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstring>
#include <thread>

using namespace engine;

static volatile std::sig_atomic_t s_bStop = 0;

int main(int argc, char** argv) {
    int port = game::NetworkConnection::c_DefaultPort;
    std::string scene = "host";
    for (int i = 1; i < argc; ++i) {
        auto value = [&] { return i + 1 < argc ? argv[++i] : ""; };
        if (!std::strcmp(argv[i], "--port"))
            port = std::atoi(value());
        else if (!std::strcmp(argv[i], "--scene"))
            scene = value();
        else {
            Log::Error("Unknown option {}. Known: --port NUMBER, --scene NAME", argv[i]);
            return 2;
        }
    }
    std::setvbuf(stdout, nullptr, _IOLBF, 0); // whoever hosts reads along, also through a file
    std::signal(SIGINT, [](int) { s_bStop = 1; });
    std::signal(SIGTERM, [](int) { s_bStop = 1; });

    using game::Network;
    Network::SetRoles(true, false);
    game::ZoEffectFunctionLibrary::s_bEnabled = false;
    // What it keeps lies apart from what a player on the same machine keeps.
    Files::SetPersistentData(Files::Join(Files::persistentData(), "server"));
    // The numbers of the aircraft come with the title data; the account that asks for them lives as long as the match.
    auto backend = std::make_shared<backend::EmbeddedBackend>(":memory:", Files::Join(Assets::root(), "documents"));
    backend->ServeContent();
    framework::PlayFabClient::SetTransport(backend);
    game::Initialization::s_SceneToLoad = scene;
    Scenes::Load(game::GameSceneUtility::GetSceneName(game::GameScene::Server_Startup));
    for (int i = 0; i < 1000 && !Scenes::IsLoaded(scene) && !Loop::IsQuitRequested(); ++i) Loop::Frame();
    Network::SetOfflineMode(false);
    if (!Scenes::IsLoaded(scene) || !Network::server() || !Network::server()->StartServer(port)) {
        Log::Error("Nothing is hosted: the scene {} has no server, or port {} is taken.", scene, port);
        return 1;
    }
    Log::Info("Hosting on port {}. Others join with: client --join ADDRESS:{}", port, port);

    using Clock_ = std::chrono::steady_clock;
    constexpr auto frame = std::chrono::milliseconds(20);
    auto last = Clock_::now(), next = last;
    while (!s_bStop && !Loop::IsQuitRequested()) {
        next = std::max(next + frame, last);
        std::this_thread::sleep_until(next);
        auto now = Clock_::now();
        Loop::Frame(std::chrono::duration<double>(now - last).count());
        last = now;
    }
    Loop::ResetForTests(); // objects say goodbye while everything they know is there
}
