/*
 * Shows a popup for a device code and gives the caller an answer to await. Ask prepares the popup
 * and leaves a copy of the answer in it; typing keeps m_Code up to date, and the answer is given
 * when the popup has disappeared. All ways of closing it thus end in one place, and what m_Code
 * holds then is the result. An empty code means that the player goes on without one.
 */
#include "game/startup/enter_code_popup.h"

#include "engine/objects/fields.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/records/device_code.h"

namespace game {

void UIContent_Popup_EnterDeviceCode::Visit(Fields& v) {
    UIContent_Popup::Visit(v);
    v("input", m_InputField);
    v("message", m_MessageLabel);
    v("without", m_WithoutButton);
    v("withoutLabel", m_WithoutLabel);
    v("take", m_TakeButton);
}
engine::Answer<std::string> UIContent_Popup_EnterDeviceCode::Ask(const Question& i_Question) {
    engine::Answer<std::string> answer;
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_EnterDeviceCode>();
    if (!popup) {
        // Without a popup nobody could ever answer, so the caller gets his empty code at once.
        answer("");
        return answer;
    }
    popup->m_Answer = answer;
    // The popup may have been shown before, and its last code must not become the answer to this
    // question.
    popup->m_Code.clear();
    popup->m_bEscapes = i_Question.bEscapes;
    UIBinder::Bind(popup->m_MessageLabel, i_Question.message);
    UIBinder::Bind(popup->m_WithoutLabel, i_Question.without);
    if (TextField* input = popup->m_InputField ? popup->m_InputField->handledInput() : nullptr) {
        input->placeholder = "ABCD-EFGH-JKLM";
        input->SetText(DeviceCode::Format(DeviceCode::Clean(i_Question.typed)));
    }
    // The text set above doesn't count as typed: m_Code stays empty until OnTyped runs.
    if (popup->m_TakeButton) popup->m_TakeButton->SetIsEnabled(false); // until another letter is typed
    popup->SetBackgroundClickable(false, {});                          // a stray click is no answer
    popup->Show();
    return answer;
}
void UIContent_Popup_EnterDeviceCode::ContentDidAppear() {
    UIContent_Popup::ContentDidAppear();
    m_WhileShown.To(m_WithoutButton, &ZoNGUIButtonHandle::onClickEvent, this,
                    &UIContent_Popup_EnterDeviceCode::GoWithout);
    // Only hides: m_Code already holds the code, and ContentDidDisappear hands it over.
    m_WhileShown.To(m_TakeButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
    m_WhileShown.To(m_InputField, &ZoNGUIInputFieldHandle::onChangeEvent, this,
                    &UIContent_Popup_EnterDeviceCode::OnTyped);
    if (m_InputField && m_InputField->handledInput()) m_InputField->handledInput()->Focus(true);
}
void UIContent_Popup_EnterDeviceCode::GoWithout() {
    m_Code.clear();
    HideImmediate();
}
bool UIContent_Popup_EnterDeviceCode::ContentBackNavigation() {
    if (m_bEscapes) GoWithout();
    // True in both cases: when Escape may not close the popup, it is still used up here.
    return true;
}
void UIContent_Popup_EnterDeviceCode::OnTyped() {
    TextField* input = m_InputField->handledInput();
    m_Code = DeviceCode::Clean(input->text());
    // Setting the text raises the change event again, and the second pass finds both texts equal
    // and reaches the button. Format and Clean have to agree on this, for a text that changed each
    // time would go round without end.
    if (const std::string shown = DeviceCode::Format(m_Code); shown != input->text())
        return input->SetText(shown); // comes back here
    if (m_TakeButton) m_TakeButton->SetIsEnabled(DeviceCode::IsWhole(m_Code));
}
void UIContent_Popup_EnterDeviceCode::ContentDidDisappear() {
    UIContent_Popup::ContentDidDisappear();
    m_Answer(m_Code);
}

} // namespace game

template struct engine::Class<game::UIContent_Popup_EnterDeviceCode>;
