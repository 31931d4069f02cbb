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
    for (Group& group : m_Groups)
        for (const auto& widget : group.widgets) group.authored.push_back(widget ? widget->color() : Color());
}
void ColoredWidgets::Apply(const std::string& i_SetId) {
    const auto set = GamePlayFab::Get<PTD_ColorsSets>()->GetEntryById(i_SetId);
    for (const Group& group : m_Groups) {
        const auto* entry = set ? set->GetEntryById(group.id) : nullptr;
        for (size_t i = 0; i < group.authored.size(); ++i)
            if (group.widgets[i]) group.widgets[i]->SetColor(entry ? entry->color : group.authored[i]);
    }
}

} // namespace game

template struct engine::Class<game::ColoredWidgets>;
