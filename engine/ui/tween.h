// Values that run from one to another on a widget: transparency, place, size, turn. They follow real time, because menus
// move while the game's time stands still.
//
//   FadeTween::Begin(object, 0.3f)->from(0)->to(1);
#pragma once

#include "engine/math/curve.h"
#include "engine/math/quaternion.h"
#include "engine/objects/event.h"
#include "engine/objects/scene_object.h"

namespace engine {

enum class TweenStyle : int32_t { Once, Loop, PingPong };
ENUM_NAMES(TweenStyle)

// A list of callbacks that may be changed while it is raised.
class EventList {
public:
    void Add(Callback<> i_Callback) { m_Event.port().Subscribe(std::move(i_Callback)); }
    void Remove(const Callback<>& i_Callback) { m_Event.port().Unsubscribe(i_Callback); }
    void Set(Callback<> i_Callback) {
        m_Event.Clear();
        Add(std::move(i_Callback));
    }
    void Clear() { m_Event.Clear(); }
    void Raise() const { m_Event.Raise(); }
    EventPort<>& port() { return m_Event.port(); }
    bool IsEmpty() const { return !m_Event.HasSubscribers(); }

private:
    Event<> m_Event;
};

class Tween : public Component {
public:
    float duration = 1, delay = 0;
    Curve curve; // may overshoot; empty: smooth at both ends
    TweenStyle style = TweenStyle::Once;
    bool bPlayOnEnable = true; // the first time; later it goes on where it was when it was disabled
    EventList onFinished;

    void PlayForward() { Play(true); }
    void Play(bool i_bForward);
    void ResetToBeginning();
    void Finish();                                         // at its end now, telling so
    void Sample(float i_Factor, bool i_bFinished = false); // from outside
    float factor() const { return m_Factor; }
    void Visit(Fields& v) override;

protected:
    // The value runs from 0 to 1 along the curve.
    virtual void Apply(float i_Value, bool i_bFinished) = 0;
    void OnEnabled() override;
    void OnUpdate() override;

    // For the Begin functions of derived ones: the tween of that class on an object, ready to run from its beginning as
    // soon as its values are set. Without a duration it is at its end at once.
    template <class T>
    static T* Prepare(SceneObject& i_Object, float i_Duration) {
        T* tween = i_Object.GetComponent<T>();
        if (!tween) {
            s_bQuiet = true;
            tween = i_Object.AddComponent<T>();
            s_bQuiet = false;
        }
        tween->duration = i_Duration;
        return tween;
    }
    void Begin();

private:
    static inline bool s_bQuiet = false;
    float m_Factor = 0, m_Waited = 0;
    bool m_bPlayed = false, m_bForward = true;
};

class FadeTween : public Tween {
public:
    float from = 0, to = 1;
    static FadeTween* Begin(SceneObject& i_Object, float i_Duration, float i_To);
    void Visit(Fields& v) override;

protected:
    void Apply(float i_Value, bool) override;
};
class MoveTween : public Tween {
public:
    Vector3 from, to;
    bool bWorld = false;
    static MoveTween* Begin(SceneObject& i_Object, float i_Duration, const Vector3& i_To, bool i_bWorld = false);
    void Visit(Fields& v) override;

protected:
    void Apply(float i_Value, bool) override;
};
class ScaleTween : public Tween {
public:
    Vector3 from = Vector3::One(), to = Vector3::One();
    static ScaleTween* Begin(SceneObject& i_Object, float i_Duration, const Vector3& i_To);
    void Visit(Fields& v) override;

protected:
    void Apply(float i_Value, bool) override;
};
// Turns a widget. It counts in Euler degrees, so that a widget can turn more than once.
class TurnTween : public Tween {
public:
    Vector3 from, to;
    static TurnTween* Begin(SceneObject& i_Object, float i_Duration, const Vector3& i_To);
    void Visit(Fields& v) override;

protected:
    void Apply(float i_Value, bool) override;
};

} // namespace engine
