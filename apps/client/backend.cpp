#include "apps/client/backend.h"

#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/render/window.h"
#include "engine/services/device.h"
#include "engine/text/log.h"
#include "framework/backend/hosted_backend.h"

using namespace engine;

static std::shared_ptr<backend::EmbeddedBackend> OpenBackend(bool i_bBeginAnew) {
    const std::string file = Files::Join(Files::persistentData(), "player.db");
    try {
        return std::make_shared<backend::EmbeddedBackend>(file, Files::Join(Assets::root(), "documents"));
    } catch (const backend::DatabaseDamaged& damage) {
        Log::Error("{}", damage.what());
        if (!i_bBeginAnew &&
            !Window::Ask("Your saved game is damaged",
                         "The file cannot be read. It can be kept aside, and a new game begun.\n" + file, "Begin anew",
                         "Quit")) {
            Log::Error("Start with --begin-anew to keep the damaged file aside and begin a new game.");
            return nullptr;
        }
        Log::Warning("The damaged file is kept as {}", backend::Database::KeepAside(file));
        return std::make_shared<backend::EmbeddedBackend>(file, Files::Join(Assets::root(), "documents"));
    }
}

bool StartBackend(bool i_bBeginAnew, std::function<DateTime()> i_Clock) {
    std::shared_ptr<backend::EmbeddedBackend> server;
    try {
        server = OpenBackend(i_bBeginAnew);
    } catch (const std::exception& error) { // of a newer game, or out of reach: the file is good, so nobody touches it
        Log::Error("The game cannot begin: {}", error.what());
        Window::Tell("Your saved game cannot be opened", error.what());
    }
    if (!server) return false;
    if (Device::HasCommandLine("--developer")) server->AllowDevelopers();
    if (i_Clock) server->SetClock(std::move(i_Clock));
    server->ServeContent();
    framework::PlayFabClient::SetTransport(server);
    return true;
}

void MoveInto(const std::string& i_Folder) {
    const std::string home = Files::persistentData(), folder = Files::Join(home, i_Folder);
    std::string options; // the player's own, until he chooses others there
    const std::string there = Files::Join(folder, "preferences.json");
    if (!Files::Exists(there) && Files::Read(Files::Join(home, "preferences.json"), options))
        Files::Write(there, options);
    Files::SetPersistentData(folder);
}

void JoinHost(const std::string& i_Host) {
    framework::UseHostedBackend(i_Host);
    std::string name = i_Host;
    for (char& c : name)
        if (!isalnum(static_cast<unsigned char>(c)) && c != '.' && c != '-') c = '_';
    MoveInto(Files::Join("hosts", name));
}
