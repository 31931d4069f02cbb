// A finger on the screen as a stick: a joystick that appears where it lands, or a pad that passes on how it moves. A mouse
// plays one finger. Places and ranges are in units of the virtual screen, so that the way of the thumb is the same on all.
#pragma once

#include "engine/objects/event.h"
#include "engine/ui/pointer.h"
#include "engine/ui/visual.h"
#include "game/common/namespace.h"

namespace game {

// What joystick and pad have in common: a touch area, the finger that came last, and two widgets that show it.
class UIElement_TouchControl : public Component {
public:
    void SetAlwaysVisible(bool i_bVisible);
    void SetRadius(float i_Radius); // how far the finger goes for everything
    auto& onAreaPressed() { return m_OnAreaPressed.port(); }
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void Reset();
    virtual void OnReset() = 0;
    virtual void OnRadius() {}
    void SetVisible(bool i_bVisible);
    void SetOrigin(Vector2 i_Point);
    bool Follow(); // the finger; false without one

    Ref<Box> m_TouchArea;
    Ref<Visual> m_Root, m_Stick;
    float m_RangeX = 256, m_RangeY = 256;
    Vector2 m_Origin, m_PrevPosition, m_CurrentPosition;

private:
    void OnAreaPress(SceneObject& i_Object, bool i_bPressed);
    bool m_bAlwaysVisible = false, m_Active = false;
    int m_Finger = c_NoFinger;
    static constexpr int c_NoFinger = -1000;
    Event<bool> m_OnAreaPressed;
};

class UIElement_VirtualJoystick : public UIElement_TouchControl {
public:
    float outHorizontalAxis() const {
        return m_OutHorizontalAxis; // -1 to 1; they follow the targets no faster than their rates
    }
    float outVerticalAxis() const { return m_OutVerticalAxis; }
    float targetHorizontalAxis() const { return m_TargetHorizontalAxis; }
    float targetVerticalAxis() const { return m_TargetVerticalAxis; }
    void SetHorizontalLinearity(float i_Exponent) { m_HorizontalAxisLinearity = std::max(i_Exponent, 0.1f); }
    void SetVerticalLinearity(float i_Exponent) { m_VerticalAxisLinearity = std::max(i_Exponent, 0.1f); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;
    void OnReset() override {
        m_OutHorizontalAxis = m_OutVerticalAxis = m_TargetHorizontalAxis = m_TargetVerticalAxis = 0;
    }
    void OnRadius() override;

private:
    void OnAreaDragStart(SceneObject&);
    static float Response(float i_Offset, float i_Range, Vector2 i_Thresholds, float i_Linearity);
    Vector2 m_HorizontalInputThresholds{0, 1}, m_VerticalInputThresholds{0, 1}; // dead zone and saturation
    bool m_bRecentersOnDrag = false; // its middle is where the finger begins to pull, not where it landed
    float m_HorizontalAxisRate = 1, m_VerticalAxisRate = 1, m_HorizontalAxisLinearity = 1, m_VerticalAxisLinearity = 1;
    float m_OutHorizontalAxis = 0, m_OutVerticalAxis = 0, m_TargetHorizontalAxis = 0, m_TargetVerticalAxis = 0;
};

class UIElement_Trackpad : public UIElement_TouchControl {
public:
    float deltaHorizontal() const { return m_Delta.x; } // of this frame, as parts of the range
    float deltaVertical() const { return m_Delta.y; }

protected:
    void OnUpdate() override;
    void OnReset() override { m_Delta = {}; }

private:
    Vector2 m_Delta;
};

} // namespace game
