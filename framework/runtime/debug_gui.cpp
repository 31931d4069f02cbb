/*
 * Draws debug controls whose sizes are worked out from the window at each call, so a resize shows
 * at the next one. Each control goes through Prepare before it hands over to DebugGui.
 */
#include "framework/runtime/debug_gui.h"

#include "engine/render/window.h"

namespace framework {

void ZoDebugGUI::Initialize(GuiSkin* i_Template) {
    // The copy keeps the changes of letter size and colour out of the template.
    if (i_Template) m_Skin = std::make_unique<GuiSkin>(*i_Template);
}

Rect ZoDebugGUI::ComputeArea() {
    float width = float(Window::width()), height = float(Window::height());
    return {s_GUI_Margin * width, s_GUI_Margin * height, (1 - s_GUI_Margin) * width, (1 - s_GUI_Margin) * height};
}

// Fractions of a pixel are cut off: in a window of 1920 by 1080 a button is 480 by 67 with letters
// of 22. The size is written into the skin in use and stays there.
ZoDebugGUI::Pixels ZoDebugGUI::Prepare(GuiSkin::Style GuiSkin::*i_Style, const Fractions& i_Fractions) {
    if (m_Skin) DebugGui::SetSkin(m_Skin.get());
    float width = float(Window::width()), height = float(Window::height());
    (DebugGui::skin().*i_Style).fontSize = int(i_Fractions.fontSize * height);
    return {int(i_Fractions.width * width), int(i_Fractions.height * height)};
}

bool ZoDebugGUI::Button(const std::string& i_Label) {
    auto [width, height] = Prepare(&GuiSkin::button, s_GUI_Control);
    return DebugGui::Button(i_Label, width, height);
}
void ZoDebugGUI::Label(const std::string& i_Label, const Color& i_Color) {
    auto [width, height] = Prepare(&GuiSkin::label, s_GUI_Label);
    DebugGui::skin().label.textColor = i_Color;
    DebugGui::Label(i_Label, width, height);
}
bool ZoDebugGUI::Toggle(bool i_Value, const std::string& i_Label) {
    auto [width, height] = Prepare(&GuiSkin::toggle, s_GUI_Control);
    return DebugGui::Toggle(i_Value, i_Label, width, height);
}
std::string ZoDebugGUI::TextField(const std::string& i_Value) {
    auto [width, height] = Prepare(&GuiSkin::textField, s_GUI_Control);
    return DebugGui::TextField(i_Value, width, height);
}

} // namespace framework
