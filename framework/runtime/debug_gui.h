// The debug controls in sizes that fit every screen: widths, heights and letters are fractions of it. Called from a
// component's GUI pass.
#pragma once

#include "engine/ui/debug_gui.h"
#include "framework/runtime/singleton.h"

#include <memory>
#include <string>

namespace framework {

class ZoDebugGUI : public ZoSingleton<ZoDebugGUI> {
public:
    static constexpr float s_GUI_Margin = 0.05f; // on each side
    struct Fractions {
        float width, height, fontSize; // of the screen's width, height and height
    };
    static constexpr Fractions s_GUI_Control{0.25f, 0.0625f, 1.f / 48}, s_GUI_Label{0.5f, 0.0625f, 0.03125f};

    void Initialize(GuiSkin* i_Template); // works with a copy of it; without one the common skin is used
    static Rect ComputeArea();            // from the left and top margin to the far edges
    void BeginArea() { BeginAreaAt(ComputeArea()); }
    void BeginAreaAt(const Rect& i_Area) { DebugGui::BeginArea(i_Area); }
    void EndArea() { DebugGui::EndArea(); }
    bool Button(const std::string& i_Label);
    void Label(const std::string& i_Label, const Color& i_Color);
    bool Toggle(bool i_Value, const std::string& i_Label);
    std::string TextField(const std::string& i_Value);

    static constexpr Main<&ZoDebugGUI::Initialize> InitializeMain{};
    static constexpr Main<&ZoDebugGUI::Button> ButtonMain{};

private:
    struct Pixels {
        int width, height;
    };
    Pixels Prepare(GuiSkin::Style GuiSkin::*i_Style, const Fractions& i_Fractions);
    std::unique_ptr<GuiSkin> m_Skin;
};

} // namespace framework
