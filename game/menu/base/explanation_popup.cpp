/*
 * Closes the popup on a click of its button or its background, both connected once it has appeared
 * and the base class has done its part.
 */
#include "game/menu/base/explanation_popup.h"

#include "engine/objects/fields.h"

namespace game {

void UIContent_ExplanationPopup::Visit(Fields& v) {
    UIContent_Popup::Visit(v);
    v("confirmButton", m_ConfirmButton);
}
void UIContent_ExplanationPopup::ContentDidAppear() {
    UIContent_Popup::ContentDidAppear();
    SetBackgroundClickable(true, [this] { Hide(); });
    m_WhileShown.To(m_ConfirmButton, &ZoNGUIButtonHandle::onClickEvent, [this] { Hide(); });
}

} // namespace game
