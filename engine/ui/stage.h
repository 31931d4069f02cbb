// The root of the interface: a virtual screen 1080 units high, or higher where the screen is narrower than 16:9. It owns
// the cameras that draw the widgets: one for all, and one for what stays sharp in front of a blur.
#pragma once

#include "engine/ui/box.h"

#include <functional>
#include <vector>

namespace engine {

class Camera;

class Stage : public Box {
public:
    int32_t width = 1920, height = 1080;
    int32_t order = 0; // higher ones lie above: the menu's screens and popups above the pages of a match

    int activeHeight() const { return m_ActiveHeight; }
    float activeWidth() const;
    void UpdateScale(); // now; the window's changes do it by themselves

    // What makes the interface smaller, such as a safe area: the product of all shrinks it.
    int AddHeightModifier(std::function<float()> i_Modifier);
    void RemoveHeightModifier(int i_Id);
    float sizeMultiplier() const { return m_Multiplier; }

    Camera* camera() const { return m_Camera.get(); }
    static Stage* Current(); // the first enabled one
    int place() const;       // among the enabled ones: higher ones lie above
    Stage* stage() const override { return const_cast<Stage*>(this); }

    std::array<Vector3, 4> localCorners() const override;
    void SetRect(float, float, float, float) override {}
    float alpha() const override { return 1; }
    void SetAlpha(float) override {}
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    int m_ActiveHeight = 1080;
    float m_Multiplier = 1;
    Ref<Camera> m_Camera, m_SharpCamera;
    std::vector<std::pair<int, std::function<float()>>> m_Modifiers;
    int m_LastId = 0;
};

} // namespace engine
