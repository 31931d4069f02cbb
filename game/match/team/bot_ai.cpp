/*
 * Looks up the bot's aircraft and behaviour tree anew on each call, so a change of pilot, aircraft
 * or mode counts at once.
 */
#include "game/match/team/bot_ai.h"

#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/game_behavior_manager.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/rules/player_instance.h"

namespace game {

Aircraft* BotAi::aircraft() const {
    Aircraft* aircraft = m_PlayerInstance ? m_PlayerInstance->currentAircraft() : nullptr;
    const MachinePilot* pilot = aircraft ? aircraft->machinePilot() : nullptr;
    // In another mode than TeamAgent the aircraft counts as none, and orders to the bot are
    // dropped.
    return pilot && pilot->aiMode() == AiMode::TeamAgent ? aircraft : nullptr;
}
BehaviorTree* BotAi::behaviorTree() const {
    const AircraftAI* ai = aircraft() ? aircraft()->GetComponent<AircraftAI>() : nullptr;
    return ai && ai->aiModeEntry() ? ai->aiModeEntry()->behaviorTree() : nullptr;
}
void BotAi::ResetSelectedAction() {
    SetSelectedAction(AircraftAction::None);
    SetAttackTarget(nullptr);
    SetAssaultTarget(nullptr);
    SetMoveTarget({});
    BehaviorTree* tree = behaviorTree();
    // The restart comes after the variables are cleared, so the tree begins without the old
    // orders.
    GameBehaviorManager::DisableBehaviorMain(tree);
    GameBehaviorManager::EnableBehaviorMain(tree);
}

} // namespace game
