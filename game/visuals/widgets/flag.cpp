/*
 * Puts a country's flag sprite into the bound image, or takes it out again.
 */
#include "game/visuals/widgets/flag.h"

#include "engine/objects/fields.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/meta/profile/countries.h"

namespace game {

void UIElement_Flag::Visit(Fields& v) {
    v("flag", m_Flag);
}
void UIElement_Flag::Set(const std::string& i_CountryCode) {
    UIBinder::Bind(m_Flag, CountryUtility::GetCountryFlagSprite(i_CountryCode).get());
}
void UIElement_Flag::Clear() {
    // A bare nullptr has no pointer type; the cast names the one for Bind.
    UIBinder::Bind(m_Flag, static_cast<Sprite*>(nullptr));
}

} // namespace game

template struct engine::Class<game::UIElement_Flag>;
