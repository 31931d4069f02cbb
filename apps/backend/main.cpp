// One backend for many players: their accounts, what the game downloads, and the matches they meet in.
//   ./build/backend [--port NUMBER] [--data FOLDER]          others play with  client --join ADDRESS
#include "backend/hosting/backend_host.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/text/log.h"
#include "engine/udp/datagram.h"
#include "framework/backend/hosted_backend.h"

#include <csignal>
#include <cstdio>
#include <cstring>

using namespace engine;

static volatile std::sig_atomic_t s_bStop = 0;

int main(int argc, char** argv) {
    int port = framework::HostedBackend::c_DefaultPort;
    for (int i = 1; i < argc; ++i) {
        auto value = [&] { return i + 1 < argc ? argv[++i] : ""; };
        if (!std::strcmp(argv[i], "--port"))
            port = std::atoi(value());
        else if (!std::strcmp(argv[i], "--data"))
            Files::SetPersistentData(value());
        else {
            Log::Error("Unknown option {}. Known: --port NUMBER, --data FOLDER", argv[i]);
            return 2;
        }
    }
    std::setvbuf(stdout, nullptr, _IOLBF, 0); // whoever hosts reads along, also through a file
    std::signal(SIGINT, [](int) { s_bStop = 1; });
    std::signal(SIGTERM, [](int) { s_bStop = 1; });

    try {
        // What it keeps lies apart from what a player on the same machine keeps.
        Files::SetPersistentData(Files::Join(Files::persistentData(), "host"));
        backend::EmbeddedBackend backend(Files::Join(Files::persistentData(), "players.db"),
                                         Files::Join(Assets::root(), "documents"));
        backend::BackendHost host(backend, port);
        EchoServer beacon(host.port(), false); // tells players how far away this machine is
        Log::Info("Others play with: client --join ADDRESS{}",
                  port == framework::HostedBackend::c_DefaultPort ? "" : ":" + std::to_string(host.port()));
        while (!s_bStop) host.Work(50);
    } catch (const std::exception& error) { // a damaged file of players, a port that is taken
        Log::Error("Nothing is hosted: {}", error.what());
        return 1;
    }
}
