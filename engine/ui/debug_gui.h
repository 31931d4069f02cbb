// Plain controls for those who test the game, asked for anew in every frame:
//
//   void Cheats::OnGuiPass() {
//       DebugGui::BeginArea({20, 20, 400, 600});
//       if (DebugGui::Button("Full tank", 200, 40)) Refuel();
//       DebugGui::EndArea();
//   }
//
// Sizes are pixels of the screen, and y counts from the top. Nothing of it runs unless bShown is set: players never see it.
#pragma once

#include "engine/math/shapes.h"
#include "engine/objects/asset.h"

#include <string>

namespace engine {

// How the plain controls look. Copy one to change it for a part of them.
class GuiSkin : public SettingsAsset {
public:
    struct Style {
        int32_t fontSize = 16;
        Color textColor;
        void Visit(Fields& v);
    };
    Style button, label, toggle, textField;
    void Visit(Fields& v) override;
};

class DebugGui {
public:
    static inline bool bShown = false;
    static void Connect(); // runs the pass in every frame in which it is shown; once

    static GuiSkin& skin();               // of the controls that follow
    static void SetSkin(GuiSkin* i_Skin); // none: the common one

    static void BeginArea(const Rect& i_Area); // controls in it stand below each other
    static void EndArea();
    static bool Button(const std::string& i_Label, int i_Width, int i_Height); // pressed since the last pass?
    static void Label(const std::string& i_Label, int i_Width, int i_Height);
    static bool Toggle(bool i_bValue, const std::string& i_Label, int i_Width, int i_Height);
    static std::string TextField(const std::string& i_Value, int i_Width, int i_Height);
};

} // namespace engine
