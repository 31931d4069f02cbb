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
void ColoredWidgets::Apply(const std::string& i_SetId) {
    const auto set = GamePlayFab::Get<PTD_ColorsSets>()->GetEntryById(i_SetId);
    if (!set) return;
    for (const Group& group : m_Groups)
        if (const auto* entry = set->GetEntryById(group.id))
            for (const auto& widget : group.widgets)
                if (widget) widget->SetColor(entry->color);
}

} // namespace game

template struct engine::Class<game::ColoredWidgets>;
