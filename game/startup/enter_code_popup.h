// In this popup the player types the code with which he comes along from another machine.
#pragma once

#include "engine/objects/routine.h"
#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"

namespace game {

class UIContent_Popup_EnterDeviceCode : public UIContent_Popup {
public:
    struct Question {
        std::string message;   // why he is asked, or asked again
        std::string without;   // what the button says for those who have no code
        std::string typed{};   // a wrong code, of which he may mend a letter
        bool bEscapes = false; // Escape goes on without a code, too
    };
    static engine::Answer<std::string> Ask(const Question& i_Question); // with all its letters; empty: he has none
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

private:
    void OnTyped();
    void GoWithout();
    bool m_bEscapes = false;
    engine::Answer<std::string> m_Answer;
    std::string m_Code;
    Ref<ZoNGUIInputFieldHandle> m_InputField;
    Ref<TextLabel> m_MessageLabel, m_WithoutLabel;
    Ref<ZoNGUIButtonHandle> m_WithoutButton, m_TakeButton;
};

} // namespace game
