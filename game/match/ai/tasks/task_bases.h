// The bases of everything that the tree of an aircraft does or asks. They know the aircraft's components, and the settings of
// the task, which are an asset: a task without them does nothing.
//
//   class MoveAction final : public ActionBase<MoveActionData> {
//       TaskStatus OnActionUpdate() override { ... FlyTo(point); return TaskStatus::Running; }
//   };
//
// Actions write the strategy that the autopilot follows. When one ends, whichever way, what it had ordered ends with it:
// fire, armament, evasive roll and emergency power. The next one may not say a word about them.
#pragma once

#include "engine/behaviour/task.h"
#include "engine/objects/asset.h"
#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "game/match/ai/autopilot_records.h"
#include "game/match/ai/tasks/aircraft_action.h"

#include <limits>

namespace engine {
class Body;
}

namespace game {

class Aircraft;
class AircraftAI;
class AircraftPhysics;
class Armaments;
class EntityHealth;
class Guns;

inline constexpr float c_FullSpeed = std::numeric_limits<float>::max(); // as the ideal speed: full throttle

// Found once, when the tree is loaded. All are on the aircraft's object, and the tree ends with it.
struct TaskOwner {
    Aircraft* aircraft = nullptr;
    AircraftAI* ai = nullptr;
    Body* rigidbody = nullptr;
    AircraftPhysics* physics = nullptr;
    Guns* guns = nullptr;
    Armaments* armaments = nullptr;
    EntityHealth* entityHealth = nullptr;
    void FindOn(SceneObject& i_Object);
    AircraftAutoPilotStrategy* strategy() const; // none without an AI
};

class ActionTask : public BehaviorTask {
protected:
    virtual void OnActionAwake() {}
    virtual void OnActionStart() {}
    virtual void OnActionEnd() {}
    virtual TaskStatus OnActionUpdate() = 0;
    virtual void OnActionReset() {}
    virtual Color wayColor() const { return {1, 1, 1, 1}; } // for developers: of a line to where it steers

    const TaskOwner& own() const { return m_Owner; }
    Transform& ownTransform() const { return owner().transform(); }
    const Vector3& ownPosition() const { return ownTransform().position(); }
    float stepTime() const;
    // Full speed, guns silent. Evasion and emergency power stay as they are.
    void FlyTo(const Vector3& i_Point, AircraftAutoPilotTargetType i_Type = AircraftAutoPilotTargetType::Static) const;

    void OnTaskAwake() override;
    void OnTaskStart() override { OnActionStart(); }
    TaskStatus OnTaskUpdate() override { return OnActionUpdate(); }
    void OnTaskEnd() override;
    void OnTaskReset() override { OnActionReset(); }
    void OnDrawShapes() override;
    void DrawWay(const Vector3& i_Point, float i_Radius, const Color& i_Color) const;

private:
    TaskOwner m_Owner;
};

template <class T>
class ActionBase : public ActionTask {
public:
    Ref<T> data;
    void Visit(Fields& v) override { v("data", data); }
};

template <class T>
class ActionBaseWithTarget : public ActionBase<T> {
public:
    SharedVariable<Ref<Transform>> target{this};
    Transform* targetTransform() const { return target.Get().get(); } // none when it is gone
    SceneObject* targetGameObject() const { return targetTransform() ? &targetTransform()->object() : nullptr; }
    bool hasValidTarget() const { return targetTransform() != nullptr; }
    void Visit(Fields& v) override {
        ActionBase<T>::Visit(v);
        v("target", target);
    }

protected:
    virtual void OnActionTargetChanged(Transform* /*i_Previous*/, Transform* /*i_Current*/) {}
    TaskStatus OnTaskUpdate() override {
        if (m_PreviousTarget.get() != targetTransform())
            OnActionTargetChanged(m_PreviousTarget.get(), targetTransform());
        TaskStatus status = this->OnActionUpdate();
        m_PreviousTarget = targetTransform();
        return status;
    }
    void OnDrawShapes() override {
        ActionBase<T>::OnDrawShapes();
        if (this->isRunning() && hasValidTarget())
            this->DrawWay(targetTransform()->position(), 0.5f, {0.5f, 0.5f, 0.5f, 1});
    }

private:
    Ref<Transform> m_PreviousTarget; // as seen at the end of the last update, in this run or an earlier one
};

class ConditionalTask : public BehaviorCondition {
protected:
    virtual void OnConditionalAwake() {}
    virtual bool OnConditionalUpdate() = 0; // does it hold?
    virtual void OnConditionalReset() {}

    const TaskOwner& own() const { return m_Owner; }
    Transform& ownTransform() const { return owner().transform(); }

    void OnTaskAwake() final;
    TaskStatus OnTaskUpdate() final { return OnConditionalUpdate() ? TaskStatus::Success : TaskStatus::Failure; }
    void OnTaskReset() final { OnConditionalReset(); }

private:
    TaskOwner m_Owner;
};

template <class T>
class ConditionalBase : public ConditionalTask {
public:
    Ref<T> data;
    void Visit(Fields& v) override {
        BehaviorCondition::Visit(v);
        v("data", data);
    }
};

} // namespace game
