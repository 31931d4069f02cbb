// Widgets that move by themselves, without a word from their screen.
#pragma once

#include "engine/ui/image.h"
#include "framework/core/namespace.h"

namespace framework {

struct UIParallaxLayer {
    std::string m_Name;
    Ref<Transform> m_Target;
    float m_Distance = 0; // 0: goes all the way; 1: so far off that it stands still; beyond that it goes the other way
    Vector3 m_Velocity;
    void Visit(Fields& v);
};

// Layers of a picture that shift against each other as the player leans his device, and give it depth. On a desktop he leans it
// with the mouse: the edge of the window is as far as it goes.
//
//   <UIParallaxEffect movement="40 20"><layers><l target="Clouds" distance="0.6"/><l target="Plane"/></layers></UIParallaxEffect>
class UIParallaxEffect : public Component {
public:
    const Vector2& input() const { return m_Input; } // -1 to 1
    const Vector2& delta() const { return m_Delta; } // what the nearest layer shifts by, the other way
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    Vector2 ReadInput() const;
    std::vector<UIParallaxLayer> m_Layers;
    Vector2 m_Movement;                               // at most, in units
    float m_Speed = 0.1f;                             // with which the layers follow
    float m_PitchOffset = 0, m_YawOffset = 0;         // degrees at which nothing is shifted
    Vector2 m_PitchRange{30, 60}, m_YawRange{30, 60}; // degrees to the farthest shift, with sensitivity 1 and 0
    float m_Sensitivity = 1;
    Vector2 m_Input, m_Delta;
};

// The picture of a TextureImage drifts slowly inside its frame. What it is drawn from has to leave room for that:
//
//   <TextureImage uv="0.04 0.04 0.96 0.96"/><UVMovement offsetScaleX="0.04" offsetScaleY="0.04"/>
class UVMovement : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

private:
    void Shift(const Vector2& i_Offset);
    float m_OffsetScaleX = 0.1f, m_TimeScaleX = 0.1f, m_OffsetScaleY = 0.1f, m_TimeScaleY = 0.1f;
    Vector4 m_Authored;
    Ref<TextureImage> m_Image;
};

// Turns its widget so that its up direction leads away from an origin, or from the middle of the screen: for arrows to
// what lies outside.
class UILookOrigin : public Component {
public:
    void SetOrigin(Transform* i_Transform) { m_Origin = i_Transform; }
    void Visit(Fields& v) override;

protected:
    void OnLateUpdate() override; // when all others have moved

private:
    Ref<Transform> m_Origin;
};

// Its widget, which stands on its bottom edge, runs from one object to another of the same parent.
class UILine : public Component {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { Draw(); }
    void OnUpdate() override { Draw(); }

private:
    void Draw();
    Ref<Transform> m_From, m_To;
};

} // namespace framework
