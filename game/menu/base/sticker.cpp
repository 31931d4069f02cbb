/*
 * Puts a text on a sticker and hides the whole object when the text is empty.
 */
#include "game/menu/base/sticker.h"

#include "engine/objects/fields.h"

namespace game {

void UIElement_Sticker::Visit(Fields& v) {
    v("label", m_Label);
}
void UIElement_Sticker::SetText(const std::string& i_Text, float i_Scale) {
    Bind(m_Label, i_Text);
    object().SetActive(!i_Text.empty());
    // Width and height follow i_Scale, while the depth keeps its own.
    transform().SetLocalScale({i_Scale, i_Scale, transform().localScale().z});
}

} // namespace game

template struct engine::Class<game::UIElement_Sticker>;
