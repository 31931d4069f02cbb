// More that a label can do without its screen: colours inside a text, a text of the tables, writing that runs upwards.
#pragma once

#include "engine/ui/label.h"
#include "framework/core/name.h"

namespace framework {

namespace ZoNGUILabelFunctionLibrary {
// i_bOverrideOriginal: the label's own tint does not mix with the colour.
std::string GetColoredLabelText(const std::string& i_Text, const Color& i_Color, bool i_bOverrideOriginal = false);
} // namespace ZoNGUILabelFunctionLibrary

class ZoNGUITextSetter : public Component { // once, when it is created
public:
    enum class ForcedCase : int32_t { None, UpperCase, LowerCase };
    ENUM_NAMES_FRIEND(ForcedCase)
    void Visit(Fields& v) override;

protected:
    void OnCreated() override;

private:
    bool m_LocalizeCurrentLabel = false; // the text that the label has already
    ZoName m_TextId = ZoName::s_EmptyName;
    ForcedCase m_ForcedCase = ForcedCase::None;
};

class ZoNGUIVerticalText : public Component { // turns its widget by 90 degrees, and fits it into an area
public:
    void UpdateAnchors();
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override { UpdateAnchors(); }
    void OnStart() override { UpdateAnchors(); }
    void OnUpdate() override {
        if (m_UpdateEveryFrame) UpdateAnchors();
    }

private:
    Ref<Box> m_ParentArea;
    float m_VerticalPaddingPercentage = 0, m_HorizontalPaddingPercentage = 0; // parts of the area, at each side
    bool m_UpdateEveryFrame = true;
};

} // namespace framework
