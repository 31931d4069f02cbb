// The mark on a button behind which something new waits: a dot, or a number.
//
//   m_Counter->SetCounters(newItems, itemsToCollect);       // the number goes before the dot; nothing at all hides it
#pragma once

#include "engine/ui/label.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_NotificationCounter : public Component {
public:
    void SetCounters(int i_ItemsWithoutCounter, int i_ItemsWithCounter);
    void Visit(Fields& v) override;

private:
    Ref<SceneObject> m_LayoutNoCounter, m_LayoutCounter;
    Ref<TextLabel> m_CounterLabel;
};

} // namespace game
