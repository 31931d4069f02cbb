// One backend for many players: their accounts, what the game downloads, and the matches they meet in.
//   ./build/backend [--port NUMBER] [--data FOLDER]          others play with  client --join ADDRESS
// Behind a router it needs --address, the name or number that is seen from outside; port and match servers (42640 to 42680, UDP) have to be
// open there. --bundles names the folder "bundles" that the program documents wrote: content that the players' game lacks.
#include "apps/backend/match_servers.h"
#include "backend/hosting/backend_host.h"
#include "backend/hosting/fleet_commands.h"
#include "backend/turned_clock.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "engine/udp/datagram.h"
#include "framework/backend/hosted_backend.h"

#include <csignal>
#include <cstdio>
#include <cstring>
#include <filesystem>

using namespace engine;

static volatile std::sig_atomic_t s_bStop = 0;

// The same one each time: servers whose match outlives this program are known again by the next.
static std::string ServerSecret() {
    const std::string file = Files::Join(Files::persistentData(), "server_secret");
    std::string secret;
    if (Files::Read(file, secret) && secret.size() == 32) return secret;
    secret = SecretHex(16);
    if (!Files::Write(file, secret, true)) Log::Warning("{} cannot be written", file);
    return secret;
}

// For developers:  backend --fleet DescribeInstances FLEET
static int AskFleet(const std::vector<std::string>& i_Words) {
    const Json answer =
        i_Words.empty() ? Json() : backend::FleetCommands::Run(i_Words[0], {i_Words.begin() + 1, i_Words.end()});
    if (answer.IsNull())
        for (const std::string& name : backend::FleetCommands::Names()) Log::Info("--fleet {} ...", name);
    else
        Log::Info("{}", answer.WritePretty());
    return answer.IsNull() ? 1 : 0;
}

static bool ReadOption(const char* i_Name, const std::string& i_Value, int i_Least, int i_Most, int& o_Number) {
    if (ReadNumber(i_Value, o_Number) && o_Number >= i_Least && o_Number <= i_Most) return true;
    Log::Error("{} wants a number from {} to {}, not '{}'", i_Name, i_Least, i_Most, i_Value);
    return false;
}

int main(int argc, char** argv) {
    int port = framework::HostedBackend::c_DefaultPort;
    int matches = 8; // at once
    std::string address, bundles, today;
    bool bDeveloper = false;
    for (int i = 1; i < argc; ++i) {
        auto value = [&] { return i + 1 < argc ? argv[++i] : ""; };
        if (!std::strcmp(argv[i], "--port")) {
            if (!ReadOption("--port", value(), 0, 65535, port)) return 2; // 0: any free one
        } else if (!std::strcmp(argv[i], "--data"))
            Files::SetPersistentData(value());
        else if (!std::strcmp(argv[i], "--fleet"))
            return AskFleet({argv + i + 1, argv + argc});
        else if (!std::strcmp(argv[i], "--matches")) {
            if (!ReadOption("--matches", value(), 0, 1000, matches)) return 2;
        } else if (!std::strcmp(argv[i], "--address"))
            address = value();
        else if (!std::strcmp(argv[i], "--bundles"))
            bundles = value();
        else if (!std::strcmp(argv[i], "--developer"))
            bDeveloper = true;
        else if (!std::strcmp(argv[i], "--today"))
            today = value();
        else {
            Log::Error(
                "Unknown option {}. Known: --port NUMBER, --address SEEN_FROM_OUTSIDE, --matches AT_ONCE, --data "
                "FOLDER, "
                "--bundles FOLDER, --developer --today \"2027-03-14 5:58\"",
                argv[i]);
            return 2;
        }
    }
    if (const std::string told = address; !told.empty() && (address = FindHost(told)).empty()) {
        Log::Error("--address {}: nobody knows where that is", told);
        return 2;
    }
    const std::function<DateTime()> clock = backend::TurnedClock(today);
    if (!today.empty() && (!clock || !bDeveloper)) {
        Log::Error("--today wants --developer, and a moment in UTC such as \"2027-03-14 5:58\"");
        return 2;
    }
    if (!bundles.empty() && !std::filesystem::is_directory(bundles)) {
        Log::Error("--bundles {}: there is no such folder", bundles);
        return 2;
    }
    std::setvbuf(stdout, nullptr, _IOLBF, 0); // whoever hosts reads along, also through a file
    std::signal(SIGINT, [](int) { s_bStop = 1; });
    std::signal(SIGTERM, [](int) { s_bStop = 1; });

    try {
        // What it keeps lies apart from what a player on the same machine keeps.
        Files::SetPersistentData(Files::Join(Files::persistentData(), "host"));
        if (clock) Files::SetPersistentData(Files::Join(Files::persistentData(), backend::c_TurnedFolder));
        backend::EmbeddedBackend backend(Files::Join(Files::persistentData(), "players.db"),
                                         Files::Join(Assets::root(), "documents"),
                                         Files::Join(Assets::root(), "hosting"));
        if (clock) backend.SetClock(clock);
        const std::string secret = ServerSecret();
        backend::BackendHost host(
            backend, {.port = port, .serverSecret = secret, .publicAddress = address, .bundlesFolder = bundles});
        MatchServers servers({.port = host.port(), .secret = secret, .most = matches}, host.matchmaking());
        EchoServer beacon(host.port(), false); // tells players how far away this machine is
        Log::Info("Others play with: client --join ADDRESS{}",
                  port == framework::HostedBackend::c_DefaultPort ? "" : ":" + std::to_string(host.port()));
        while (!s_bStop) {
            host.Work(50);
            servers.Step(Clock::realtime());
        }
    } catch (const std::exception& error) { // a damaged file of players, a port that is taken
        Log::Error("Nothing is hosted: {}", error.what());
        return 1;
    }
}
