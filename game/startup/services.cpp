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
#include "game/app/common_popups.h"
#include "game/common/game_options.h"
#include "game/common/game_time.h"
#include "game/match/cameras/camera_manager.h"
#include "game/match/network/network.h"
#include "game/requests/execution_layer.h"

namespace game {

static void AskForTitleData(int64_t i_Code, const std::string&, Datasets::Finished i_Retry) {
    auto ask = [i_Code, i_Retry] {
        CommonPopups::ShowErrorPopupRetryQuit("ERR_TD", i_Code < 1 ? "UnknownError" : std::to_string(i_Code), "",
                                              i_Retry);
    };
    if (i_Code != 404 || ApplicationContext::datasetsMain()->virtualEnvironment.empty()) return ask();
    CommonPopups::ShowInformationPopupProceed( // developers only
        "TITLE DATA - VIRTUAL ENVIRONMENT",
        "The file related to the virtual environment you selected does not exist. Make sure that title data have been "
        "exported and you entered the correct name.",
        ask);
}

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
    CloudScriptExecutionLayer::InitializeMain();
    if (i_Program == Program::Server) return;
    CameraManager::InitializeMain();
    ZoNGUIPageManager::InitializeMain();
    UIManager::InitializeMain(&s_Screens);
    RequestsScheduler::InitializeMain();
    ApplicationContext::datasetsMain()->SetAskToRetry(&AskForTitleData);
    auto mixer = Assets::Load<AudioMixer>("audio/main");
    auto groups = mixer ? mixer->FindGroups("UI") : std::vector<Ref<AudioMixerGroup>>();
    ZoSFXPlayer::InitializeMain(groups.empty() ? nullptr : groups.front().get());
}

} // namespace game
