/*
 * Ties tasks to the components on their owner's object and turns what actions decide into orders
 * on the AI's strategy. On waking, both kinds of task fill their TaskOwner before they call their
 * own hook, so the hook can already use own(). A running action gives its orders through FlyTo,
 * and OnTaskEnd withdraws them. Without an AircraftAI there is no strategy, and those writes are
 * skipped.
 */
#include "game/match/ai/tasks/task_bases.h"

#include "engine/physics/body.h"
#include "engine/render/renderer.h"
#include "engine/time/clock.h"
#include "game/match/ai/aircraft_ai.h"
#include "game/match/aircraft/aircraft.h"
#include "game/match/combat/armaments/armaments.h"
#include "game/match/combat/damage/entity_health.h"

namespace game {

void TaskOwner::FindOn(SceneObject& i_Object) {
    aircraft = i_Object.GetComponent<Aircraft>();
    ai = i_Object.GetComponent<AircraftAI>();
    rigidbody = i_Object.GetComponent<Body>();
    physics = i_Object.GetComponent<AircraftPhysics>();
    guns = i_Object.GetComponent<Guns>();
    armaments = i_Object.GetComponent<Armaments>();
    entityHealth = i_Object.GetComponent<EntityHealth>();
}
AircraftAutoPilotStrategy* TaskOwner::strategy() const {
    return ai ? &ai->strategy() : nullptr;
}

void ActionTask::OnTaskAwake() {
    m_Owner.FindOn(owner());
    OnActionAwake();
}
// OnActionEnd runs before the reset, so anything it writes to these four fields is cleared as
// well. The target position and ideal speed stay.
void ActionTask::OnTaskEnd() {
    OnActionEnd();
    AircraftAutoPilotStrategy* strategy = m_Owner.strategy();
    if (!strategy) return;
    strategy->shouldFire = strategy->shouldEvade = strategy->shouldUseWEP = false;
    strategy->armamentToUse = -1;
}
void ActionTask::OnDrawShapes() {
    if (isRunning() && m_Owner.strategy()) DrawWay(m_Owner.strategy()->targetPosition, 1, wayColor());
}
void ActionTask::DrawWay(const Vector3& i_Point, float i_Radius, const Color& i_Color) const {
    Picture::Sphere(i_Point, i_Radius, i_Color);
    Picture::Line(ownPosition(), i_Point, i_Color);
}
float ActionTask::stepTime() const {
    return Clock::fixedDeltaTime;
}
// Call this before ordering fire or an armament in the same update, since it clears both.
void ActionTask::FlyTo(const Vector3& i_Point, AircraftAutoPilotTargetType i_Type) const {
    AircraftAutoPilotStrategy* strategy = m_Owner.strategy();
    if (!strategy) return;
    strategy->targetType = i_Type;
    strategy->targetPosition = i_Point;
    strategy->idealSpeed = c_FullSpeed;
    strategy->shouldFire = false;
    strategy->armamentToUse = -1;
}

void ConditionalTask::OnTaskAwake() {
    m_Owner.FindOn(owner());
    OnConditionalAwake();
}

} // namespace game
