// Pointer brings mouse and fingers to the widgets. The topmost enabled touch area under it gets the events, as calls on
// the components of its object; a release goes to the object that was pressed.
#pragma once

#include "engine/input/input.h"
#include "engine/objects/event.h"
#include "engine/ui/box.h"

#include <functional>

namespace engine {

class Camera;
class Visual;

// Makes a widget touchable: as large as its visual, or as told. Without a handler it still swallows the touch.
class TouchArea : public Component {
public:
    Vector2 grow; // units more on each side
    void Visit(Fields& v) override;
    bool Contains(const Vector3& i_World) const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Pointer;
    mutable Ref<Box> m_Box;
};

// What a component may take. Handlers may hide, disable or destroy the object they run on.
class PointerHandler {
public:
    virtual ~PointerHandler() = default;
    virtual void OnPress(bool /*i_bDown*/) {}
    virtual void OnHover(bool /*i_bOver*/) {}
    virtual void OnClick() {}
    virtual void OnDragStart() {}
    virtual void OnDrag(Vector2 /*i_Delta, in units*/) {}
    virtual void OnDragEnd() {}
    virtual void OnScroll(float /*i_Notches*/) {}
    virtual void OnText(const std::string& /*i_Text*/) {} // while it is the selected one
    virtual bool TakesText() const { return false; }      // letters come only while such a one is selected
};

// Presses, clicks, hovering and the beginning of a drag as events, for code that is no component of the object.
class PointerListener : public Component, public PointerHandler {
public:
    static PointerListener* Get(SceneObject& i_Object); // or adds one, with a touch area when it has none
    auto& onClick() { return m_OnClick.port(); }
    auto& onPress() { return m_OnPress.port(); }
    auto& onHover() { return m_OnHover.port(); }
    auto& onDragStart() { return m_OnDragStart.port(); }

    void OnClick() override { m_OnClick.Raise(object()); }
    void OnPress(bool i_bDown) override { m_OnPress.Raise(object(), i_bDown); }
    void OnHover(bool i_bOver) override { m_OnHover.Raise(object(), i_bOver); }
    void OnDragStart() override { m_OnDragStart.Raise(object()); }

private:
    Event<SceneObject&> m_OnClick, m_OnDragStart;
    Event<SceneObject&, bool> m_OnPress, m_OnHover;
};

class Pointer {
public:
    static void Connect(); // reads Input every frame; the stage does it
    static void Update();  // one frame of events

    // During an event.
    static const Touch& currentTouch(); // a mouse is finger -1, its right button -2
    static Vector2 lastPosition();      // in pixels
    // At any time.
    static const Touch* FindTouch(int i_FingerId); // one that is still down, else none
    static SceneObject* selected();                // the last one pressed, or none
    static void Select(SceneObject* i_Object);
    static bool IsHeld(const SceneObject& i_Object);
    static SceneObject* HitAt(Vector2 i_Pixel); // none: no widget there
    static bool IsOverUI(Vector2 i_Pixel) { return HitAt(i_Pixel) != nullptr; }
    static void ForgetTouches();                                            // nothing stays pressed or dragged
    static Vector3 WorldAt(Vector2 i_Pixel, const Box* i_Widget = nullptr); // as the stage of the widget has it
    // Every press and release, with its object or none.
    static EventPort<SceneObject*, bool>& onAnyPress();
    // While it answers false no widget hears anything: transitions and waiting lock the hands.
    static inline bool bAllowed = true;
    static inline uint32_t layers = ~0u; // that can be touched; "NotInteractableUI" never can
};

} // namespace engine
