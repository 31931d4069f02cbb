// Leads one match for others and ends: no window, no sound, no saved game. The backend program starts it for those who press the
// battle button. By hand:
//
//   ./build/server --lan                              a match in your own network; join with  client --server ADDRESS
//   ./build/server --lan --backend 192.168.0.7        the same for players of that host, who are paid there
//
// It answers 0 when it led its match or nobody came, 1 when it could not, 2 to an option that it does not know.
#include "apps/server/hosting.h"
#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/objects/loop.h"
#include "engine/objects/scenes.h"
#include "engine/random/random.h"
#include "engine/render/renderer.h"
#include "engine/services/device.h"
#include "engine/text/log.h"
#include "framework/backend/hosted_backend.h"
#include "game/common/game_definitions.h"
#include "game/match/network/network.h"
#include "game/match/session/game_fsm_master.h"
#include "game/visuals/effects/effect.h"

#include <chrono>
#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <thread>

using namespace engine;

static volatile std::sig_atomic_t s_bStop = 0;

static bool IsKnown(const char* i_Option, bool& o_bHasValue) {
    o_bHasValue = std::strcmp(i_Option, "--lan") != 0;
    for (const char* known :
         {"--lan", "--backend", "--port", "--mode", "--players", "-lnlindex", "-lnlgroupsize", "--account"})
        if (!std::strcmp(i_Option, known)) return true;
    return false;
}
static std::string Environment(const char* i_Name) {
    const char* text = std::getenv(i_Name);
    return text ? text : "";
}

// The host's, where there is one. A server that stands alone has its own for as long as it lives.
static void FindBackend() {
    const std::string address = Device::CommandLineValue("--backend", Environment("AIRGAME_BACKEND"));
    if (!address.empty()) {
        framework::UseHostedBackend(address);
        const std::string told = Environment("AIRGAME_SERVER_SECRET");
        if (!told.empty())
            Services::Set<MatchHosting>(std::make_unique<HostedMatches>(address, told, Environment("AIRGAME_PLACE"),
                                                                        Environment("AIRGAME_SERVER_NAME")));
        return;
    }
    auto backend = std::make_shared<backend::EmbeddedBackend>(":memory:", Files::Join(Assets::root(), "documents"));
    const std::string secret = SecretHex(16);
    setenv("AIRGAME_SERVER_SECRET", secret.c_str(), 1); // it serves its own server and nobody else
    backend->SetServerSecret(secret);
    backend->ServeContent();
    framework::PlayFabClient::SetTransport(backend);
}

int main(int argc, char** argv) {
    Device::SetCommandLine(argc, argv);
    for (int i = 1; i < argc; ++i) { // those who need them read them
        bool bHasValue = false;
        if (!IsKnown(argv[i], bHasValue)) {
            Log::Error(
                "Unknown option {}. Known: --lan, --backend ADDRESS, --port NUMBER, --mode MODE, --players NUMBER",
                argv[i]);
            return 2;
        }
        i += bHasValue;
    }
    std::setvbuf(stdout, nullptr, _IOLBF, 0); // whoever hosts reads along, also through a file
    std::signal(SIGPIPE, SIG_IGN);            // who reads along may stop
    std::signal(SIGINT, [](int) { s_bStop = 1; });
    std::signal(SIGTERM, [](int) { s_bStop = 1; });

    // What it keeps lies apart from what players and other servers on the same machine keep.
    const int index = std::max(std::atoi(Device::CommandLineValue("-lnlindex").c_str()), 0);
    const std::string own = Device::HasCommandLine("--lan") ? "alone" : "p_" + std::to_string(index);
    Files::SetPersistentData(Files::Join(Files::Join(Files::persistentData(), "server"), own));
    FindBackend();

    using game::Network;
    Network::SetRoles(true, false);
    Network::Init();
    Network::SetOfflineMode(false);
    game::ZoEffectFunctionLibrary::s_bEnabled = false;
    Picture::bSeen = false;
    Scenes::Load(game::GameSceneUtility::GetSceneName(game::GameScene::Server_Startup));

    using Clock_ = std::chrono::steady_clock;
    // The pauses cost more than the match: 10 ms of a second's frames in one go are 45 with them, since all that a frame needs
    // has grown cold. Half as many frames would bring it to 32, and answer each player 10 ms later.
    constexpr auto c_Frame = std::chrono::milliseconds(20), c_IdleFrame = std::chrono::milliseconds(500);
    auto last = Clock_::now(), next = last;
    while (!s_bStop && !Loop::IsQuitRequested()) {
        next = std::max(next + (game::GameFsmMaster::s_bOnlyReports ? c_IdleFrame : c_Frame), last);
        std::this_thread::sleep_until(next);
        auto now = Clock_::now();
        Loop::Frame(std::chrono::duration<double>(now - last).count());
        last = now;
    }
    Loop::ResetForTests(); // objects say goodbye while everything they know is there
    return game::GameFsmMaster::s_bFailed ? 1 : 0;
}
