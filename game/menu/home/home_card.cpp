/*
 * Ties a card to a home button that is looked up by its name whenever it is needed. A click raises
 * the event with that button, or does nothing when none is found; OpenButton also asks that it is
 * visible and open.
 */
#include "game/menu/home/home_card.h"

#include "engine/objects/fields.h"
#include "game/menu/base/home_button.h"

namespace game {

void UIElement_HomeCard::Visit(Fields& v) {
    v("picture", m_Picture);
    v("button", m_Button);
}
void UIElement_HomeCard::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (const HomeButton* button = HomeButton::Find(m_HomeButton)) m_OnSelectedEvent.Raise(*button);
    });
}
const HomeButton* UIElement_HomeCard::OpenButton() const {
    const HomeButton* button = HomeButton::Find(m_HomeButton);
    return button && button->IsVisible() && button->IsOpen() ? button : nullptr;
}
void UIElement_HomeCard::ShowPicture(const std::string& i_Key, const DynamicSprite& i_Picture) {
    // The exchange stores the new key and returns the old one, so the same key twice sets the
    // picture once. Without a picture widget the key is not stored either.
    if (m_Picture && std::exchange(m_PictureKey, i_Key) != i_Key) m_Picture->Set(i_Picture);
}

} // namespace game
