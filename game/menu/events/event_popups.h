// These popups are what an event has to say outside its page: a milestone that was reached, its end, and a banner for
// what was done in passing.
#pragma once

#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/handles.h"
#include "game/common/namespace.h"
#include "game/menu/events/event_news.h"

namespace game {

class UIElement_Rewards;
class UIElement_Road;

// A popup that waits until the player goes on.
class UIContent_EventPopup : public UIContent {
public:
    void ContentDidAppear() override;
    void ContentDidDisappear() override;
    bool ContentBackNavigation() override;
    void Visit(Fields& v) override;

protected:
    UIContent_EventPopup() = default;
    static Routine WaitFor(Ref<UIContent_EventPopup> i_Popup);
    void SetEvent(const std::string& i_EventId);
    void SetRewards(std::vector<Reward> i_Rewards);
    Ref<TextLabel> m_Title, m_ProceedLabel;

private:
    bool m_bOpen = false;
    Ref<UIElement_DynamicSprite> m_Picture;
    Ref<UIElement_Rewards> m_Rewards;
    Ref<ZoNGUIButtonHandle> m_ProceedButton;
};

class UIContent_MilestoneEvent_Progress : public UIContent_EventPopup {
public:
    // One match may reach several: then it shows the last, with the rewards of all.
    static Routine Tell(MilestoneEventsUtility::PlayerEvent i_Event, std::vector<std::string> i_Milestones);
    static void Dismiss();
    void Visit(Fields& v) override;

private:
    void Fill(const PUD_MilestoneEvent& i_Event, const std::vector<std::string>& i_Milestones);
    Ref<UIElement_Road> m_Road;
};

class UIContent_MilestoneEvent_End : public UIContent_EventPopup {
public:
    static Routine Tell(MilestoneEventsUtility::PlayerEvent i_Event);
    static void Dismiss();
    void Visit(Fields& v) override;

private:
    void Fill(const PUD_MilestoneEvent& i_Event);
    Ref<TextLabel> m_Score, m_Place, m_Message;
};

// A banner that slides in from above, and out again.
class UIContent_MilestoneEvent_Notification : public UIContent {
public:
    struct Line {
        std::string icon, title, text, value;
        double seconds = 3; // that it stays
        std::function<void()> onClick{};
    };
    static Routine Tell(Line i_Line);
    static Routine Tell(MilestoneEventNotification i_Notification);
    static void Dismiss();
    bool IsPage() const override { return false; }
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

private:
    void Click();
    bool m_bClicked = false;
    std::function<void()> m_OnClick;
    Ref<SceneObject> m_Banner;
    Ref<AtlasImage> m_Icon;
    Ref<TextLabel> m_Event, m_Text, m_Value;
    Ref<ZoNGUIButtonHandle> m_Button;
};

} // namespace game
