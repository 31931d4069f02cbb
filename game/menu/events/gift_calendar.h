// The gifts in a row, with the one that can be taken; and their button in the bar at the top.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/purchase.h"
#include "game/meta/events/retention_calendar.h"

namespace game {

class UIElement_Reward;
class UIElement_NotificationCounter;

class UIElement_RetentionCalendar_Entry : public UIElementBase {
public:
    void SetStep(int32_t i_Step); // one that the calendar lacks hides it
    void Refresh();               // how near it is
    EventPort<int32_t>& onClaimEvent() { return m_OnClaimEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    int32_t m_Step = -1;
    Ref<TextLabel> m_Label;
    Ref<UIElement_Reward> m_Reward;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UISwitchController> m_Switch; // layer "layout": "default", "claimable", "claimed"
    Listening m_WhileEnabled;
    Event<int32_t> m_OnClaimEvent;
};

class UIElement_RetentionCalendar_Row : public UIElementBase {
public:
    static constexpr int c_Places = 7; // as the row has them
    void SetFirst(int32_t i_Step);
    const std::vector<Ref<UIElement_RetentionCalendar_Entry>>& entries() const { return m_Entries; }
    void Visit(Fields& v) override;

private:
    Ref<FlowTable> m_Table;
    std::vector<Ref<UIElement_RetentionCalendar_Entry>> m_Entries;
};

class UIContent_Popup_RetentionCalendar : public UIContent {
public:
    static void Open();
    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Claim(int32_t i_Step);
    void Refresh();
    PurchasePage m_Page;
    double m_NextRefresh = 0;
    Ref<Visual> m_Card; // higher for more than a week
    Ref<ListView> m_Gifts;
    Ref<TextLabel> m_Timer;
    Ref<ZoNGUIButtonHandle> m_CloseButton;
};

// The button that leads to the gifts, with a dot while one waits. It is there while the object with this component is.
class UIElement_RetentionCalendar : public UIElementBase {
public:
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;

private:
    void Refresh();
    double m_NextRefresh = 0;
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<SceneObject> m_Content; // gone while there is no calendar
    Ref<FlowTable> m_Table;     // that it stands in
    Ref<UIElement_NotificationCounter> m_Badge;
    Ref<HoverTip> m_Tip; // which gift is next, and when
    Listening m_WhileEnabled;
};

} // namespace game
