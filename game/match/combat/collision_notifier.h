// Tells others what its object touches, so that they need no component on it.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "engine/physics/physics.h"
#include "game/common/namespace.h"

namespace game {

// Turns six engine callbacks into six events, one for one. As object() is passed along, a single
// listener can subscribe to several notifiers and still tell which of them was touched.
class CollisionNotifier final : public Component {
public:
    using CollisionEvent = Event<SceneObject&, const Contact&>; // its own object comes first
    using TriggerEvent = Event<SceneObject&, Collider&>;

    // Listeners are given the port of the event and not the event itself; raising it stays with
    // this class.
    auto& onCollisionEnterEvent() { return m_OnCollisionEnterEvent.port(); }
    auto& onCollisionStayEvent() { return m_OnCollisionStayEvent.port(); }
    auto& onCollisionExitEvent() { return m_OnCollisionExitEvent.port(); }
    auto& onTriggerEnterEvent() { return m_OnTriggerEnterEvent.port(); }
    auto& onTriggerStayEvent() { return m_OnTriggerStayEvent.port(); }
    auto& onTriggerExitEvent() { return m_OnTriggerExitEvent.port(); }

protected:
    // The contact is handed on by reference, just as the engine gave it; a listener that wants it
    // later should keep a copy.
    void OnCollisionEnter(const Contact& i_Collision) override { m_OnCollisionEnterEvent.Raise(object(), i_Collision); }
    void OnCollisionStay(const Contact& i_Collision) override { m_OnCollisionStayEvent.Raise(object(), i_Collision); }
    void OnCollisionExit(const Contact& i_Collision) override { m_OnCollisionExitEvent.Raise(object(), i_Collision); }
    // Triggers have no contact to tell of, so the other collider is passed instead.
    void OnTriggerEnter(Collider& i_Other) override { m_OnTriggerEnterEvent.Raise(object(), i_Other); }
    void OnTriggerStay(Collider& i_Other) override { m_OnTriggerStayEvent.Raise(object(), i_Other); }
    void OnTriggerExit(Collider& i_Other) override { m_OnTriggerExitEvent.Raise(object(), i_Other); }

private:
    CollisionEvent m_OnCollisionEnterEvent, m_OnCollisionStayEvent, m_OnCollisionExitEvent;
    TriggerEvent m_OnTriggerEnterEvent, m_OnTriggerStayEvent, m_OnTriggerExitEvent;
};

} // namespace game
