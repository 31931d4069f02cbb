#include "game/startup/services.h"

#include "engine/audio/audio_mixer.h"
#include "framework/audio/sfx_player.h"
#include "framework/runtime/localization.h"
#include "framework/runtime/physics_manager.h"
#include "framework/runtime/time_scale_manager.h"
#include "framework/ui/page_manager.h"
#include "framework/ui/ui_manager.h"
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
    if (i_Program == Program::Server) return;
    CameraManager::InitializeMain();
    ZoNGUIPageManager::InitializeMain();
    UIManager::InitializeMain(&s_Screens);
    auto mixer = Assets::Load<AudioMixer>("audio/main");
    auto groups = mixer ? mixer->FindGroups("UI") : std::vector<Ref<AudioMixerGroup>>();
    ZoSFXPlayer::InitializeMain(groups.empty() ? nullptr : groups.front().get());
}

} // namespace game
