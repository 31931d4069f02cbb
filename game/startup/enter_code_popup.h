// In this popup the player types the code with which he comes along from another machine.
#pragma once

#include "engine/objects/routine.h"
#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"

namespace game {

class UIContent_Popup_EnterDeviceCode : public UIContent_Popup {
public:
    // With all its letters; empty: he has none. The message says why he is asked, or asked again.
    static engine::Answer<std::string> Ask(const std::string& i_Message, const std::string& i_WithoutLabel);
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    void Visit(Fields& v) override;

private:
    void OnTyped();
    engine::Answer<std::string> m_Answer;
    std::string m_Code;
    Ref<ZoNGUIInputFieldHandle> m_InputField;
    Ref<TextLabel> m_MessageLabel, m_WithoutLabel;
    Ref<ZoNGUIButtonHandle> m_WithoutButton, m_TakeButton;
};

} // namespace game
