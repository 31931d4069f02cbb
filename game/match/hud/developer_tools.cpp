#include "game/match/hud/developer_tools.h"

#include "engine/input/input.h"
#include "engine/objects/fields.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "framework/runtime/physics_manager.h"
#include "game/common/game_options.h"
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

void DisplayKey::Visit(Fields& v) {
    MatchPage::Visit(v);
    v("key", m_Key);
}
void DisplayKey::OnTick() {
    if (!client()) return;
    if (Input::IsKeyPressed(m_Key)) GameOptions::Set_bGameUiInvisibleMain(!GameOptions::option_bGameUiInvisibleMain());
    const bool bHidden = GameOptions::option_bGameUiInvisibleMain(); // the next match begins as this one ended
    constexpr float c_Hidden = 0.01f;                                // pages that are nearly clear still work
    if (std::exchange(m_bHidden, bHidden) != bHidden) client()->SetUiAlpha(bHidden ? c_Hidden : 1);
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
template struct engine::Class<game::DisplayKey>;
template struct engine::Class<game::LifecycleLogger>;
