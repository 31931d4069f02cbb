/*
 * Asks for one value as text and hands it on after the popup has closed. Ask fills the popup and
 * keeps the callback; the button to confirm and the submit of the input field both set the
 * callback aside with the text, and it runs when the content has disappeared. That order lets a
 * callback open this same popup again, which the two forms for numbers rely on when the text won't
 * do. Any other way of closing drops the callback.
 */
#include "game/menu/settings/developer/change_value_popup.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/formats.h"

#include <cmath>

namespace game {

void UIContent_Popup_DebugChangeValue::Visit(Fields& v) {
    UIContent_Popup::Visit(v);
    v("title", m_Title);
    v("hint", m_Hint);
    v("input", m_Input);
    v("cancel", m_Cancel);
    v("confirm", m_Confirm);
}
void UIContent_Popup_DebugChangeValue::Ask(const std::string& i_Title, const std::string& i_Value, OnValue i_OnValue,
                                           const std::string& i_Hint) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_DebugChangeValue>();
    // If the popup can't be had, the question is dropped silently, and the callback is never
    // called.
    if (!popup) return;
    popup->m_OnValue = std::move(i_OnValue);
    // The popup may be one that was used before; nothing confirmed earlier may run for the new
    // question.
    popup->m_Confirmed = nullptr;
    UIBinder::Bind(popup->m_Title, i_Title);
    UIBinder::Bind(popup->m_Hint, i_Hint);
    if (TextField* input = popup->m_Input ? popup->m_Input->handledInput() : nullptr) input->SetText(i_Value);
    // A click beside the popup counts as a cancel: it hides without setting m_Confirmed.
    popup->SetBackgroundClickable(true, [popup] { popup->HideImmediate(); });
    popup->Show();
}
void UIContent_Popup_DebugChangeValue::AskForNumber(const std::string& i_Title, int i_Value,
                                                    std::function<void(int)> i_OnValue, const std::string& i_Hint,
                                                    Range i_Range) {
    // The lambda copies all arguments, since it outlives this call and may need them to ask again.
    // With the range 0 to 1000000000, " 42 " is trimmed and passed on as 42, while "-5" brings the
    // popup back with the starting value, not the rejected text, and with the range in place of
    // the hint.
    Ask(
        i_Title, std::to_string(i_Value),
        [=](const std::string& i_Text) {
            int32_t value = 0;
            if (ReadNumber(Trim(i_Text), value) && value >= i_Range.least && value <= i_Range.most)
                return i_OnValue(value);
            AskForNumber(i_Title, i_Value, i_OnValue,
                         "A whole number from " + AppUtils::PrintAmount(i_Range.least) + " to " +
                             AppUtils::PrintAmount(i_Range.most),
                         i_Range);
        },
        i_Hint);
}
void UIContent_Popup_DebugChangeValue::AskForFigure(const std::string& i_Title, float i_Value,
                                                    std::function<void(float)> i_OnValue, const std::string& i_Hint) {
    Ask(
        i_Title, Format("{0}", i_Value),
        [=](const std::string& i_Text) {
            float value = 0;
            // Infinity and "not a number" count as unreadable, so the callback gets finite figures
            // only. Otherwise the same question returns with the same hint.
            if (ReadNumber(Trim(i_Text), value) && std::isfinite(value)) return i_OnValue(value);
            AskForFigure(i_Title, i_Value, i_OnValue, i_Hint);
        },
        i_Hint);
}
void UIContent_Popup_DebugChangeValue::Take() {
    // This must come before hiding: ContentDidDisappear clears m_OnValue and runs only what is in
    // m_Confirmed.
    m_Confirmed = m_OnValue;
    if (const TextField* input = m_Input ? m_Input->handledInput() : nullptr) m_Value = input->text();
    HideImmediate();
}
void UIContent_Popup_DebugChangeValue::ContentDidAppear() {
    UIContent_Popup::ContentDidAppear();
    m_WhileShown.To(m_Cancel, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
    m_WhileShown.To(m_Confirm, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Popup_DebugChangeValue::Take);
    m_WhileShown.To(m_Input, &ZoNGUIInputFieldHandle::onSubmitEvent, this, &UIContent_Popup_DebugChangeValue::Take);
    if (m_Input && m_Input->handledInput()) m_Input->handledInput()->Focus(true);
}
void UIContent_Popup_DebugChangeValue::ContentDidDisappear() {
    UIContent_Popup::ContentDidDisappear();
    // Both callbacks are emptied before the confirmed one is called. It may call Ask again, which
    // stores a new callback in m_OnValue; clearing afterwards would wipe that out.
    m_OnValue = nullptr;
    if (OnValue confirmed = std::exchange(m_Confirmed, nullptr)) confirmed(m_Value);
}

} // namespace game

template struct engine::Class<game::UIContent_Popup_DebugChangeValue>;
