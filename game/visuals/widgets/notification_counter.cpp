#include "game/visuals/widgets/notification_counter.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"

namespace game {

void UIElement_NotificationCounter::Visit(Fields& v) {
    v("dot", m_LayoutNoCounter);
    v("counter", m_LayoutCounter);
    v("label", m_CounterLabel);
}
void UIElement_NotificationCounter::SetCounters(int i_ItemsWithoutCounter, int i_ItemsWithCounter) {
    const bool bNumber = i_ItemsWithCounter > 0;
    object().SetActive(bNumber || i_ItemsWithoutCounter > 0);
    if (m_LayoutNoCounter) m_LayoutNoCounter->SetActive(!bNumber);
    if (m_LayoutCounter) m_LayoutCounter->SetActive(bNumber);
    if (m_CounterLabel)
        m_CounterLabel->SetText(!bNumber ? "" : i_ItemsWithCounter > 99 ? "99+" : std::to_string(i_ItemsWithCounter));
}

} // namespace game

template struct engine::Class<game::UIElement_NotificationCounter>;
