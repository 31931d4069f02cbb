// The steps of the start (game/startup/startup_steps.cpp) that only matches need.
#include "game/match/cameras/camera_manager.h"
#include "game/match/network/network.h"
#include "game/startup/startup.h"

namespace game {

class SbNetwork : public StartupFunction {
    void Run() override {
        Network::Init();
        GameNetwork::Init();
    }
};
class SbCameraManager : public StartupFunction {
    void Run() override { CameraManager::InitializeMain(); }
};

} // namespace game

template struct engine::Class<game::SbCameraManager>;
template struct engine::Class<game::SbNetwork>;
