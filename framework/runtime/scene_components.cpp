/*
 * Behaviours that a template configures through the names in Visit: one destroys its object after
 * a time, one pushes its body once at the start, one plays particles while enabled. The engine
 * calls them, and they share no state.
 */
#include "framework/runtime/scene_components.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "engine/physics/body.h"
#include "engine/time/clock.h"

namespace framework {

void AutoDestroy::Visit(Fields& v) {
    v("destroyTime", m_DestroyTime);
}
void AutoDestroy::OnUpdate() {
    m_Timer += Clock::deltaTime;
    // Must be exceeded: a timer exactly at the limit waits for one more update.
    if (m_Timer > m_DestroyTime) Destroy(&object());
}

void InitialForce::Visit(Fields& v) {
    v("force", m_Force);
}
void InitialForce::OnStart() {
    auto* body = GetComponent<Body>();
    // Adds to the velocity already there; a force of 20 on 4 kg adds 5 m/s.
    if (body && !body->IsKinematic())
        body->SetVelocity(body->velocity() + transform().forward() * (m_Force / body->mass()));
}

void ParticlesPlayer::Visit(Fields& v) {
    v("particles", m_Particles);
}
void ParticlesPlayer::OnEnabled() {
    if (!m_Particles) return;
    for (Sparks* sparks : m_Particles->GetComponentsInChildren<Sparks>(true)) sparks->Play();
}
void ParticlesPlayer::OnDisabled() {
    if (!m_Particles) return;
    for (Sparks* sparks : m_Particles->GetComponentsInChildren<Sparks>(true)) sparks->StopAndClear();
}

} // namespace framework

template struct engine::Class<framework::AutoDestroy>;
template struct engine::Class<framework::InitialForce>;
template struct engine::Class<framework::ParticlesPlayer>;
