#include "game/startup/services.h"

#include "engine/audio/audio_mixer.h"
#include "framework/audio/sfx_player.h"
#include "framework/backend/balances.h"
#include "framework/backend/function_queue.h"
#include "framework/backend/server_time.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/physics_manager.h"
#include "framework/runtime/time_scale_manager.h"
#include "framework/ui/page_manager.h"
#include "framework/ui/ui_manager.h"
#include "game/app/application_context.h"
#include "game/common/game_options.h"
#include "game/common/game_time.h"
#include "game/match/cameras/camera_manager.h"
#include "game/match/network/network.h"

namespace game {

void StartServices(Program i_Program) {
    static GameTimeSettings s_Time;
    static UIManagerSettings s_Screens;
    GameOptions::InitializeMain();
    QLocalization::InitializeMain();
    GameTime::InitializeMain(&s_Time);
    ZoTimeScaleManager::InitializeMain();
    ZoPhysicsManager::InitializeMain();
    Network::Init();
    GameNetwork::Init();
    ZoPlayFabManager::InitializeMain("prod");
    ZoPlayFabData::InitializeMain();
    ZoPlayFabEconomy::InitializeMain();
    ZoPlayFabTime::InitializeMain();
    ZoGamePlayFabManager::InitializeMain();
    ApplicationContext::InitializeMain();
    if (i_Program == Program::Server) return;
    CameraManager::InitializeMain();
    ZoNGUIPageManager::InitializeMain();
    UIManager::InitializeMain(&s_Screens);
    auto mixer = Assets::Load<AudioMixer>("audio/main");
    auto groups = mixer ? mixer->FindGroups("UI") : std::vector<Ref<AudioMixerGroup>>();
    ZoSFXPlayer::InitializeMain(groups.empty() ? nullptr : groups.front().get());
}

} // namespace game
