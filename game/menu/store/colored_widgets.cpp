/*
 * Paints groups of widgets in the colours of a named set, or gives them back their own. OnCreated
 * records how each widget looked, and Apply works from these records, so it changes nothing before
 * creation.
 */
#include "game/menu/store/colored_widgets.h"

#include "engine/objects/fields.h"
#include "game/titledata/store/colors_sets.h"

namespace game {

void ColoredWidgets::Group::Visit(Fields& v) {
    v("id", id);
    v("widgets", widgets);
}
void ColoredWidgets::Visit(Fields& v) {
    v("groups", m_Groups);
}
void ColoredWidgets::OnCreated() {
    // Empty widgets get a record too: Apply uses one index for both lists.
    for (Group& group : m_Groups)
        for (const auto& widget : group.widgets) {
            auto* button = widget ? widget->GetComponentInParent<PushButton>(true) : nullptr;
            // Only the button's target counts as its face; a label inside the button is coloured
            // directly.
            if (button && button->target == widget)
                group.authored.push_back({button, button->normal, button->hover, button->pressed});
            else
                group.authored.push_back({nullptr, widget ? widget->color() : Color(), {}, {}});
        }
}
void ColoredWidgets::Apply(const std::string& i_SetId) {
    const auto set = GamePlayFab::Get<PTD_ColorsSets>()->GetEntryById(i_SetId);
    for (const Group& group : m_Groups) {
        const auto* entry = set ? set->GetEntryById(group.id) : nullptr;
        for (size_t i = 0; i < group.authored.size(); ++i) {
            const Authored& authored = group.authored[i];
            const Color color = entry ? entry->color : authored.normal;
            if (PushButton* button = authored.button.get()) { // which paints its face itself
                constexpr float c_Shade = 0.15f;
                button->normal = color;
                // Hover goes 15% towards white and pressed 15% towards black, with alpha kept: a
                // channel of 0.4 becomes 0.49 and 0.34.
                button->hover = entry ? Lerp(color, Color(1, 1, 1, color.a), c_Shade) : authored.hover;
                button->pressed = entry ? Lerp(color, Color(0, 0, 0, color.a), c_Shade) : authored.pressed;
            } else if (group.widgets[i])
                group.widgets[i]->SetColor(color);
        }
    }
}

} // namespace game

template struct engine::Class<game::ColoredWidgets>;
