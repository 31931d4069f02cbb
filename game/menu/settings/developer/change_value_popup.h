// In this popup a developer types a value. The one that is there can be changed.
//
//   UIContent_Popup_DebugChangeValue::Ask("Gold (total)", "250", [](const std::string& i_Value) { ... });
#pragma once

#include "framework/ui/screens/popups.h"
#include "game/common/namespace.h"

namespace game {

class UIContent_Popup_DebugChangeValue : public UIContent_Popup {
public:
    using OnValue = std::function<void(const std::string& i_Value)>;
    static void Ask(const std::string& i_Title, const std::string& i_Value, OnValue i_OnValue,
                    const std::string& i_Hint = {});
    // A whole number of this range; says so and asks again for anything else.
    struct Range {
        int least, most;
    };
    static void AskForNumber(const std::string& i_Title, int i_Value, std::function<void(int i_Value)> i_OnValue,
                             const std::string& i_Hint = {}, Range i_Range = {0, 1000000000});
    // Any number; what the rules don't allow is bounded by whoever takes it.
    static void AskForFigure(const std::string& i_Title, float i_Value, std::function<void(float i_Value)> i_OnValue,
                             const std::string& i_Hint);
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    void Visit(Fields& v) override;

private:
    void Take();
    Ref<TextLabel> m_Title, m_Hint;
    Ref<ZoNGUIInputFieldHandle> m_Input;
    Ref<ZoNGUIButtonHandle> m_Cancel, m_Confirm;
    OnValue m_OnValue, m_Confirmed; // the second one runs once the popup has gone
    std::string m_Value;
};

} // namespace game
