/*
 * Flies the player's aircraft in an offscreen run by pushing input actions. Each frame it finds
 * the aircraft, takes a seat when it has changed, ticks the behaviour tree and lets the autopilot
 * turn the tree's strategy, or the route's, into stick, throttle and triggers. The tree and the
 * autopilot are bound to one aircraft, so TakeSeat() must run before either is used.
 */
#include "game/match/session/demo_pilot.h"

#include "engine/objects/fields.h"
#include "engine/render/window.h"
#include "engine/time/clock.h"
#include "game/common/game_input.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/ai/aircraft_ai_utils.h"
#include "game/match/ai/game_behavior_manager.h"
#include "game/match/ai/ground_attack_utils.h"
#include "game/match/ai/tasks/aircraft_action.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/places/unit.h"
#include "game/match/session/game_fsm_client.h"

template struct engine::Class<game::DemoPilot>;

namespace game {

using Action = GameInput::Action;

// Buttons use x alone: a bool arrives as 1 for pressed and 0 for released.
static void Push(Action i_Action, float x, float y = 0) {
    Input::SetAction(GameInput::GetActionName(i_Action), {x, y});
}

void DemoPilot::Visit(Fields& v) {
    v("tree", m_TreeTemplate);
    v("autoPilot", m_Tuning);
    v("onRoute", m_OnRoute);
}
void DemoPilot::OnDisabled() {
    // An action keeps what was last pushed, so each one this pilot uses is let go here.
    for (Action action : {Action::Move, Action::ThrottleUp, Action::ThrottleDown, Action::MachineGunFire, Action::WEP,
                          Action::Roll, Action::ArmamentLaunch})
        Push(action, 0);
}
void DemoPilot::TakeSeat(Aircraft* i_Aircraft) {
    m_Aircraft = i_Aircraft;
    // With no aircraft there is nothing to bind; OnUpdate() then finds no AI and stops before it
    // touches the tree.
    if (!i_Aircraft) return;
    GameBehaviorManager::MakeOnce();
    m_Tree = i_Aircraft->object().AddComponent<BehaviorTree>();
    m_Tree->SetExternalBehavior(m_TreeTemplate);
    GameBehaviorManager::EnableBehaviorMain(m_Tree.get());
    m_AutoPilot.Init(&i_Aircraft->object(), m_Route.IsEmpty() ? m_Tuning : m_OnRoute);
}
Aircraft* DemoPilot::FindAircraft() const {
    const auto* session = GetComponent<GameFsmClient>();
    if (!session || session->fsmState() != ClientGameState::Match || !session->gameMode()) return nullptr;
    const PlayerInstance* player = session->gameMode()->referencePlayerInstance();
    return player && player->HasAircraft() ? player->currentAircraftGo()->GetComponent<Aircraft>() : nullptr;
}
void DemoPilot::Launch(int i_Armament) {
    Armaments* armaments = m_Aircraft->armamentsComponent();
    if (armaments && i_Armament >= 0) armaments->SelectArmamentIndex(i_Armament);
    // A negative index means no launch and releases the button; index 0 is a valid armament and
    // presses it.
    Push(Action::ArmamentLaunch, i_Armament >= 0);
}
void DemoPilot::OnUpdate() {
    if (!Window::IsOffscreen()) return;
    Aircraft* aircraft = FindAircraft();
    if (m_Aircraft != aircraft) TakeSeat(aircraft);
    AircraftAI* ai = m_Aircraft ? m_Aircraft->GetComponent<AircraftAI>() : nullptr;
    // The aircraft's own AI must be switched off, or two pilots would steer it at once.
    if (!ai || ai->aiMode() != AiMode::Disabled) return;
    constexpr float c_Soon = 5; // s: by then it is there, and they have been hung up again
    float bombs = 0;
    AircraftAIUtils::ComputeTotalBombDamage(m_Aircraft->armamentsComponent(), c_Soon, bombs);
    m_Tree->SetVariable<bool>("HasBombs", bombs > 0);
    GameBehaviorManager::TickMain(m_Tree.get());
    AircraftAutoPilotInput wish;
    // A route replaces the tree's wish altogether, though the tree is still ticked.
    wish.CopyFrom(m_Route.IsEmpty() ? ai->strategy() : m_Route.Follow(*m_Aircraft));
    AircraftAutoPilotOutput hands;
    m_AutoPilot.Run(Clock::deltaTime, wish, hands);
    // The buttons only move the throttle, so the difference decides: wanted 0.8 at 0.6 presses up,
    // while 0.62 at 0.6 lies within the 0.05 margin and presses neither.
    float lever = hands.throttle() - m_Aircraft->aircraftPhysics()->aircraftState().simulation.actualThrottle;
    Push(Action::Move, hands.axes.x, -hands.axes.y); // up is back on the stick
    Push(Action::ThrottleUp, lever > 0.05f);
    Push(Action::ThrottleDown, lever < -0.05f);
    Push(Action::MachineGunFire, hands.fire);
    Push(Action::WEP, hands.useWep);
    Push(Action::Roll, hands.roll);
    Launch(hands.armamentIndex);
}

} // namespace game
