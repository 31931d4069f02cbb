#include "apps/client/backend.h"

#include "backend/embedded_backend.h"
#include "engine/files/files.h"
#include "engine/objects/scene_object.h"
#include "engine/render/window.h"
#include "engine/text/log.h"
#include "framework/backend/game_playfab_manager.h"
#include "framework/backend/playfab_economy.h"
#include "framework/backend/playfab_time.h"
#include "game/app/application_context.h"
#include "game/startup/login.h"

using namespace engine;

static std::shared_ptr<backend::EmbeddedBackend> OpenBackend(bool i_bBeginAnew) {
    const std::string file = Files::Join(Files::persistentData(), "player.db");
    try {
        return std::make_shared<backend::EmbeddedBackend>(file, "content/documents");
    } catch (const backend::DatabaseDamaged& damage) {
        Log::Error("{}", damage.what());
        if (!i_bBeginAnew && !Window::Ask("Your saved game is damaged",
                                          "The file cannot be read. It can be kept aside, and a new game begun.\n" + file, "Begin anew", "Quit")) {
            Log::Error("Start with --begin-anew to keep the damaged file aside and begin a new game.");
            return nullptr;
        }
        Log::Warning("The damaged file is kept as {}", backend::Database::KeepAside(file));
        return std::make_shared<backend::EmbeddedBackend>(file, "content/documents");
    }
}

bool StartBackend(bool i_bBeginAnew) {
    using namespace framework;
    auto server = OpenBackend(i_bBeginAnew);
    if (!server) return false;
    server->ServeContent();
    PlayFabClient::SetTransport(server);
    ZoPlayFabManager::InitializeMain("prod");
    ZoPlayFabData::InitializeMain(), ZoPlayFabEconomy::InitializeMain(), ZoPlayFabTime::InitializeMain(), ZoGamePlayFabManager::InitializeMain();
    game::GamePlayFab::RegisterTitleData(), game::GamePlayFab::RegisterUserData();
    game::ApplicationContext::InitializeMain();
    SceneObject* login = SceneObject::Make("Login");
    login->SurviveSceneLoads();
    login->AddComponent<game::Login>();
    return true;
}
