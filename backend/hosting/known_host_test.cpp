// A player finds his hangar again when the host has another address, and no other host gets to know him: through the whole login.
#include "backend/hosting/backend_host.h"
#include "backend/simulated_game.h"
#include "engine/services/device.h"
#include "engine/services/host_players.h"
#include "engine/services/known_hosts.h"
#include "framework/backend/hosted_backend.h"

namespace backend {
namespace {

using namespace framework;
using namespace game;

// Logs the simulated game in to a host that goes by several names, and compares the account and
// the folder it ends up with. Open puts a backend behind a port, Join starts the game against that
// port under a given name, and Who reads the resulting account. Open has to come before Join,
// which takes the port from the host.
struct HostUnderTwoAddresses : SimulatedGame {
    HostUnderTwoAddresses() : SimulatedGame("gallery", true) {
        Loop::On(FrameSlot::Network).Subscribe(Callback<>(&life, [this] {
            if (host) host->Work(1);
        }));
    }
    ~HostUnderTwoAddresses() override { KnownHosts::Arrive("", "", nullptr); }

    void Open(EmbeddedBackend& io_Backend) {
        // Read before the old host goes, so that its successor is found at the same port; the
        // first time it is 0.
        const int port = host ? host->port() : 0;
        // The old host lets go of the port before the new one asks for it.
        host = nullptr;
        host = std::make_unique<BackendHost>(io_Backend, BackendHost::Settings{.port = port});
    }
    Popup* Join(const char* i_Name) { // as a new process does
        // The callback below appends to the current folder, so without this a second Join would
        // nest one host's folder in another's.
        Files::SetPersistentData(folder);
        const std::string address =
            HostedBackend::BaseAddress(std::string(i_Name) + ":" + std::to_string(host->port()));
        PlayFabClient::SetTransport(std::make_shared<HostedBackend>(address));
        KnownHosts::Arrive(address, i_Name, [](const std::string& i_Folder) {
            Files::SetPersistentData(Files::Join(Files::persistentData(), i_Folder));
        });
        // The exchange yields the old value: the first Join goes on with the running game, later
        // ones restart it.
        if (std::exchange(bStarted, true)) ApplicationUtils::RestartApp();
        world.Run(2);
        return RunToPopup();
    }
    static std::string Who() { return ApplicationContext::userMain()->playerPlayFabId(); }

    Tracked life;
    std::unique_ptr<BackendHost> host;
    bool bStarted = false;
};

TEST_F(HostUnderTwoAddresses, IsTheSameHostAndNobodyElseIs) {
    Open(*server);
    EXPECT_FALSE(Join("127.0.0.1"));
    const std::string maria = Who(), key = Device::uniqueId();
    ASSERT_FALSE(maria.empty());

    // Capitals here and small letters below: one answer has to hold for both spellings.
    Popup* popup = Join("LocalHost");
    ASSERT_TRUE(popup) << "nobody asks whether he goes on";
    Press(*popup, "Positive");
    world.Run(5);
    EXPECT_FALSE(RunToPopup());
    EXPECT_EQ(Who(), maria);
    EXPECT_TRUE(Files::persistentData().ends_with("127.0.0.1")) << "with all that the game remembers there";
    EXPECT_FALSE(Join("localhost")) << "he is asked once";
    EXPECT_EQ(Who(), maria);

    // Port and name stay, only the database is another, so the address alone must not count as the
    // known host.
    EmbeddedBackend another(":memory:", "content/documents"); // has got the address
    Open(another);
    EXPECT_FALSE(Join("127.0.0.1"));
    EXPECT_NE(Device::uniqueId(), key) << "what opens the account is told to him";
    Open(*server);
    EXPECT_FALSE(Join("127.0.0.1"));
    EXPECT_EQ(Who(), maria);
}

} // namespace
} // namespace backend
