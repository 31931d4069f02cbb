#include "game/match/hud/developer_tools.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "framework/runtime/physics_manager.h"
#include "game/match/network/network.h"

namespace game {

void SimulationKeys::Visit(Fields& v) {
    v("seconds", m_AdditionalTime);
    v("stepKey", m_SingleStepKey);
    v("throttleKey", m_ThrottleKey);
}
void SimulationKeys::OnUpdate() {
    const bool bWanted = Input::IsKeyPressed(m_SingleStepKey) || Input::IsKeyHeld(m_ThrottleKey);
    if (bWanted && m_AdditionalTime > 0 && Network::bOfflineMode())
        ZoPhysicsManager::AddSimulationTimeMain(m_AdditionalTime);
}

void LifecycleLogger::Visit(Fields& v) {
    v("created", m_bCreated);
    v("enabled", m_bEnabled);
    v("started", m_bStarted);
    v("updated", m_bUpdated);
    v("disabled", m_bDisabled);
    v("destroyed", m_bDestroyed);
}
void LifecycleLogger::Tell(bool i_bWanted, const char* i_What) const {
    if (i_bWanted) Log::Info("[{}] {} --> {}", Clock::frame, name(), i_What);
}

} // namespace game

template struct engine::Class<game::SimulationKeys>;
template struct engine::Class<game::LifecycleLogger>;
