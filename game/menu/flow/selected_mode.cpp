/*
 * Updates the selected game mode about once a second instead of with each step; entering the state
 * sets m_NextLook to 0, so the first step does it at once.
 */
#include "game/menu/flow/selected_mode.h"

#include "engine/time/clock.h"
#include "game/meta/match/game_modes_utility.h"

namespace game {

void FsmStateDecorator_UpdateSelectedGameMode::OnStateStep(float) {
    if (Clock::realtime() < m_NextLook) return;
    m_NextLook = Clock::realtime() + 1;
    GameModesUtility::UpdateSelectedGameMode();
}

} // namespace game

template struct engine::Class<game::FsmStateDecorator_UpdateSelectedGameMode>;
