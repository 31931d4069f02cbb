// Home: the running events as small cards, each with its picture, how far the player is, and how long it still runs. A click tells
// which one he wants to see.
#pragma once

#include "framework/ui/widgets/dynamic_sprite.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/results/events/activities.h"

namespace game {

class UIElement_EventPreview : public UIElementBase {
public:
    void SetActivity(const Activity* i_Activity); // none: there is nothing to click
    void RefreshEvent();                          // all but the picture
    EventPort<ActivityType, const std::string&>& onActivitySelectedEvent() { return m_OnActivitySelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    void ShowProgress();
    std::optional<Activity> m_Activity;
    Ref<UIElement_DynamicSprite> m_Cover;
    std::string m_CoverUrl;
    Ref<SceneObject> m_Progress;
    Ref<TextLabel> m_Title, m_ProgressLabel, m_Timer;
    Ref<Gauge> m_Bar, m_CompletedBar; // one of them at most
    Ref<ZoNGUIButtonHandle> m_Button;
    Ref<UISwitchController> m_Switch; // layers "eventState": ongoing, ended; "default": default, new
    Listening m_WhileEnabled;
    Event<ActivityType, const std::string&> m_OnActivitySelectedEvent;
};

class UIElement_EventsPreview : public UIElementBase {
public:
    void Refresh();                                 // hands out the events anew
    void SetRoom(int i_Cards) { m_Room = i_Cards; } // of those that there are
    void RefreshRuntime();                          // only what changes by itself
    EventPort<ActivityType, const std::string&>& onPreviewSelectedEvent() { return m_OnPreviewSelectedEvent.port(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::vector<Ref<UIElement_EventPreview>> m_Cards; // the first one is for the first event
    Ref<FlowTable> m_Table;
    int m_Room = INT32_MAX;
    Listening m_WhileEnabled;
    Event<ActivityType, const std::string&> m_OnPreviewSelectedEvent;
};

} // namespace game
