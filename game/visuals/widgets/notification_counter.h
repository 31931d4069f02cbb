// The mark on a button behind which something new waits: a dot, or a number.
//
//   m_Counter->SetCounters(newItems, itemsToCollect);       // the number goes before the dot; nothing at all hides it
//   m_TabMarks->SetCounterById("engines", upgrades);        // of a row of tabs
#pragma once

#include "engine/ui/label.h"
#include "game/common/namespace.h"

#include <string>
#include <vector>

namespace game {

class UIElement_NotificationCounter : public Component {
public:
    void SetCounters(int i_ItemsWithoutCounter, int i_ItemsWithCounter);
    void Visit(Fields& v) override;

private:
    Ref<SceneObject> m_LayoutNoCounter;
    Ref<SceneObject> m_LayoutCounterFixed, m_LayoutCounterResponsive; // for one digit, and as wide as more of them need
    std::vector<Ref<TextLabel>> m_CounterLabels;
    std::vector<Ref<Visual>> m_Backgrounds; // anchored to the labels
};

class UIElement_NotificationGroupElement : public Component {
public:
    const std::string& elementId() const { return m_ElementId; }
    void SetNotificationCounter(int i_Counter);
    void SetNotificationNewItems(int i_NewItems);
    void Visit(Fields& v) override;

private:
    Ref<UIElement_NotificationCounter> m_NotificationCounter;
    std::string m_ElementId;
};

// Speaks for all marks below it. One that is not there is ignored.
class UIElement_NotificationGroup : public Component {
public:
    void SetCounterById(const std::string& i_Id, int i_Counter);
    void SetNewItemsById(const std::string& i_Id, int i_NewItems);

private:
    UIElement_NotificationGroupElement* Find(const std::string& i_Id) const;
};

} // namespace game
