#include "apps/client/backend.h"

#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/asset.h"
#include "engine/render/window.h"
#include "engine/services/device.h"
#include "engine/services/known_hosts.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "framework/backend/faulty_transport.h"
#include "framework/backend/hosted_backend.h"
#include "framework/core/dictionary_reader.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/static_configuration.h"
#include "framework/runtime/text_tables.h"
#include "game/app/local_data.h"
#include "game/menu/matchmaking/battle.h"

#include <unistd.h>
#include <filesystem>

using namespace engine;

// What is wrong before there are services is told in the player's language all the same.
static std::string Text(const std::string& i_Key, const std::string& i_File) {
    std::string texts;
    framework::ReadBuiltInText(framework::LocalizStaticConf::LocalizationAssetsPath +
                                   std::string(NameOf(framework::ApplicationLanguage::GetCurrentLanguage())),
                               texts);
    return Replace(framework::QDictionaryByteReader(texts).ReadDictionary()[i_Key], "{0}", i_File);
}

// An empty file is what a copy that broke off leaves. Who has played before is asked; a first start that failed for want of
// room leaves one, too, and may simply go on.
static bool HasLostItsContent(const std::string& i_File) {
    std::error_code none;
    return std::filesystem::file_size(i_File, none) == 0 && !none &&
           Files::Exists(Files::Join(Files::persistentData(), "device_id"));
}

static std::shared_ptr<backend::EmbeddedBackend> OpenBackend(const std::string& i_File, bool i_bBeginAnew) {
    try {
        if (HasLostItsContent(i_File)) throw backend::DatabaseDamaged(i_File + ": the file is empty");
        return std::make_shared<backend::EmbeddedBackend>(i_File, Files::Join(Assets::root(), "documents"));
    } catch (const backend::DatabaseDamaged& damage) {
        Log::Error("{}", damage.what());
        if (!i_bBeginAnew &&
            !Window::Ask(Text("saved_game_damaged_title", i_File), Text("saved_game_damaged", i_File),
                         Text("saved_game_begin_anew", i_File), Text("popup_ui_generic_quit", i_File))) {
            Log::Error("Start with --begin-anew to keep the damaged file aside and begin a new game.");
            return nullptr;
        }
        Log::Warning("The damaged file is kept as {}", backend::Database::KeepAside(i_File));
        return std::make_shared<backend::EmbeddedBackend>(i_File, Files::Join(Assets::root(), "documents"));
    }
}

static const char* WhatIsInTheWay(const std::string& i_File) {
    constexpr uintmax_t c_Needed = 1 << 20; // bytes
    const std::string folder = Files::persistentData();
    std::error_code none;
    if (const auto space = std::filesystem::space(folder, none); !none && space.available < c_Needed)
        return "saved_game_disk_full";
    const bool bWritable = access(folder.c_str(), W_OK | X_OK) == 0 &&
                           (!Files::Exists(i_File) || access(i_File.c_str(), R_OK | W_OK) == 0);
    return bWritable ? "saved_game_unreadable" : "saved_game_no_access";
}

bool StartBackend(bool i_bBeginAnew, std::function<DateTime()> i_Clock) {
    const std::string file = Files::Join(Files::persistentData(), "player.db");
    std::shared_ptr<backend::EmbeddedBackend> server;
    try {
        server = OpenBackend(file, i_bBeginAnew);
        // The first battle comes before the hangar, also for one who begins anew.
        if (server && !server->GiveOnlyPlayerTo(Device::uniqueId())) game::ForgetFirstBattle();
    } catch (const std::exception& error) { // the file is good, so nobody touches it
        Log::Error("The game cannot begin: {}", error.what());
        const bool bNewer = dynamic_cast<const backend::DatabaseTooNew*>(&error) != nullptr;
        Window::Tell(Text("saved_game_closed_title", file),
                     Text(bNewer ? "saved_game_too_new" : WhatIsInTheWay(file), file));
        return false;
    }
    if (!server) return false;
    if (Device::HasCommandLine("--developer")) {
        server->AllowDevelopers();
        server->ServeEnvironments(Files::Join(Files::Join(Assets::root(), ".."), "VirtualEnvs"));
        server->SetSignInNetworks([](const std::string& i_Token) { return i_Token; }); // scripted ones
    }
    if (i_Clock) server->SetClock(std::move(i_Clock));
    server->ServeContent();
    if (Device::HasCommandLine("--developer"))
        framework::PlayFabClient::SetTransport(framework::FaultyTransport::ForDeveloper(server));
    else
        framework::PlayFabClient::SetTransport(server);
    return true;
}

void MoveInto(const std::string& i_Folder) {
    const std::string home = Files::persistentData(), folder = Files::Join(home, i_Folder);
    // Sound, picture, keys and language are as at home, until he chooses others there. What he has seen at home is no news of his
    // there: he may be somebody else.
    if (!Files::Exists(Files::Join(folder, "preferences.json")))
        Preferences::SaveCopy(folder, game::AppUtils::OptionKeys());
    Files::SetPersistentData(folder);
    Preferences::Reload();
}

void JoinHost(const std::string& i_Host) {
    std::string name = i_Host;
    for (char& c : name)
        if (!isalnum(static_cast<unsigned char>(c)) && c != '.' && c != '-') c = '_';
    framework::UseHostedBackend(i_Host);
    KnownHosts::Arrive(framework::HostedBackend::BaseAddress(i_Host), Files::Join("hosts", name), &MoveInto);
}
