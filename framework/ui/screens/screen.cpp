/*
 * Gives menu screens their title and way back, fills rows of two labels, and counts the backdrops
 * that hide the world. The button and the back key both lead to GoBack, which leaves the choice to
 * listeners and hides the screen when there are none.
 */
#include "framework/ui/screens/screen.h"

#include "engine/objects/fields.h"
#include "engine/render/renderer.h"
#include "framework/ui/widgets/dropdown.h"
#include "framework/ui/widgets/ui_element.h"

namespace framework {

void UIContent_Screen::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("backButton", m_BackButton);
}
void UIContent_Screen::SetTitle(const std::string& i_Text) {
    UIBinder::Bind(m_Title, i_Text);
}
void UIContent_Screen::ContentDidAppear() {
    m_WhileShown.To(m_BackButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_Screen::GoBack);
}
bool UIContent_Screen::ContentBackNavigation() {
    // An open dropdown takes the key first, one list for each press.
    for (auto* list : GetComponentsInChildren<UIElement_Button_Dropdown>())
        if (list->IsOpen()) {
            list->Close();
            return true;
        }
    GoBack();
    return true;
}
void UIContent_Screen::GoBack() {
    m_OnBackEvent.HasSubscribers() ? m_OnBackEvent.Raise() : Hide();
}

void WorldCover::OnLateUpdate() {
    const auto* backdrop = GetComponent<Visual>();
    Cover(backdrop && backdrop->finalAlpha() > 0.999f);
}
void WorldCover::Cover(bool i_bCovers) {
    // The exchange returns the last state, so only a change counts: false to true adds 1, true to
    // true adds 0. Several backdrops can thus share the counter.
    Picture::covers += int(i_bCovers) - int(std::exchange(m_bCovers, i_bCovers));
}

void UIElement_ListRow::Visit(Fields& v) {
    v("label", m_Label);
    v("value", m_Value);
}
void UIElement_ListRow::Set(const std::string& i_Label, const std::string& i_Value) {
    UIBinder::Bind(m_Label, i_Label);
    UIBinder::Bind(m_Value, i_Value);
}

} // namespace framework

template struct engine::Class<framework::UIContent_Screen>;
template struct engine::Class<framework::WorldCover>;
template struct engine::Class<framework::UIElement_ListRow>;
