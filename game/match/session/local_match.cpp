/*
 * Prepares the entry into a server of the own network and loads the client's scene. Join writes
 * address, port and session into the GameServerInfoModule, and SessionFor supplies the session
 * from the preferences or makes a new one.
 */
#include "game/match/session/local_match.h"

#include "engine/files/preferences.h"
#include "engine/objects/scenes.h"
#include "engine/random/random.h"
#include "framework/backend/account.h"
#include "framework/runtime/game_modules.h"
#include "game/app/match_modules.h"
#include "game/common/game_definitions.h"
#include "game/match/network/network.h"

namespace game {

std::string LocalMatch::SessionFor(const std::string& i_Address, int i_Port, const std::string& i_PlayerId) {
    // Kept, for a program that has to start anew while the match goes on.
    const std::string key = "MatchSession/" + i_Address + ":" + std::to_string(i_Port) + "/" + i_PlayerId;
    // Address, port and player are all in the key, so a second player on this machine gets a
    // secret of his own.
    std::string session = Preferences::GetText(key);
    if (!session.empty()) return session;
    session = SecretHex(16);
    Preferences::SetText(key, session);
    Preferences::Save();
    return session;
}
void LocalMatch::Join(const std::string& i_Address, int i_Port) {
    if (auto* server = ZoGameModulesManager::GetOrAddModuleMain<GameServerInfoModule>())
        static_cast<GameServerInfo&>(*server) = {
            i_Address, i_Port, SessionFor(i_Address, i_Port, ZoPlayFabManager::currentUserPlayFabIdMain())};
    // Server data and online mode are set before the load is asked for, so that what the scene
    // starts finds them.
    Network::SetOfflineMode(false);
    Scenes::Load(GameSceneUtility::GetSceneName(GameScene::Client_Game));
}

} // namespace game
