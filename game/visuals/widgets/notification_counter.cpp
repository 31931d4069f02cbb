/*
 * Shows how much is new, as a number or a mere dot. A group finds one of its elements by id, the
 * element passes the amount to its counter, and the counter picks the layout and hides its own
 * object when there is nothing to tell. No amounts are kept, so each call replaces what the last
 * one showed.
 */
#include "game/visuals/widgets/notification_counter.h"

#include "engine/objects/fields.h"
#include "engine/objects/scene_object.h"
#include "framework/ui/widgets/ui_element.h"

namespace game {

void UIElement_NotificationCounter::Visit(Fields& v) {
    v("dot", m_LayoutNoCounter);
    v("compact", m_LayoutCounterFixed);
    v("wide", m_LayoutCounterResponsive);
    v("labels", m_CounterLabels);
    v("backgrounds", m_Backgrounds);
}
// The number wins over the dot: 3 without and 5 with a counter show 5, while 3 and 0 show the dot.
void UIElement_NotificationCounter::SetCounters(int i_ItemsWithoutCounter, int i_ItemsWithCounter) {
    constexpr int c_Most = 99;
    const bool bNumber = i_ItemsWithCounter > 0;
    object().SetActive(bNumber || i_ItemsWithoutCounter > 0);
    UIBinder::BindActive(m_LayoutNoCounter, !bNumber);
    // One digit fits the compact layout; from 10 on the wide one takes over.
    UIBinder::BindActive(m_LayoutCounterFixed, bNumber && i_ItemsWithCounter < 10);
    UIBinder::BindActive(m_LayoutCounterResponsive, i_ItemsWithCounter >= 10);
    // 99 is still written out, 100 becomes "99+".
    const std::string text = !bNumber                      ? ""
                             : i_ItemsWithCounter > c_Most ? std::to_string(c_Most) + "+"
                                                           : std::to_string(i_ItemsWithCounter);
    for (const auto& label : m_CounterLabels) UIBinder::Bind(label, text);
    // After the labels have their text, on which the size of a background may depend.
    for (const auto& background : m_Backgrounds)
        if (background) UpdateHierarchyAnchors(&background->transform(), false);
}

void UIElement_NotificationGroupElement::Visit(Fields& v) {
    v("counter", m_NotificationCounter);
    v("id", m_ElementId);
}
void UIElement_NotificationGroupElement::SetNotificationCounter(int i_Counter) {
    // The other amount is passed as 0, so a number and new items are not combined: setting new
    // items to 0 afterwards hides the counter.
    if (m_NotificationCounter) m_NotificationCounter->SetCounters(0, i_Counter);
}
void UIElement_NotificationGroupElement::SetNotificationNewItems(int i_NewItems) {
    if (m_NotificationCounter) m_NotificationCounter->SetCounters(i_NewItems, 0);
}

// If two elements share an id, only the first one found is served.
UIElement_NotificationGroupElement* UIElement_NotificationGroup::Find(const std::string& i_Id) const {
    for (auto* element : object().GetComponentsInChildren<UIElement_NotificationGroupElement>(true))
        if (element->elementId() == i_Id) return element;
    return nullptr;
}
void UIElement_NotificationGroup::SetCounterById(const std::string& i_Id, int i_Counter) {
    // An id without an element is passed over silently.
    if (auto* element = Find(i_Id)) element->SetNotificationCounter(i_Counter);
}
void UIElement_NotificationGroup::SetNewItemsById(const std::string& i_Id, int i_NewItems) {
    if (auto* element = Find(i_Id)) element->SetNotificationNewItems(i_NewItems);
}

} // namespace game

template struct engine::Class<game::UIElement_NotificationCounter>;
template struct engine::Class<game::UIElement_NotificationGroupElement>;
template struct engine::Class<game::UIElement_NotificationGroup>;
