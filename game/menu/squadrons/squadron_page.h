// The frame of the player's own squadron: its badge and name, and the tabs that lead from page to page. A page fills the room below
// and is drawn anew whenever something in the squadron has changed.
//
//   class UIContent_Squadrons_Chest : public SquadronPage {
//       Tab tab() const override { return Tab::Chest; }
//       void Refresh() override { ... info() ... }
//   };
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/toggles.h"
#include "game/player/squadron_local.h"

namespace game {

class UIElement_NotificationCounter;
class UIElement_SquadronBadge;

class SquadronPage : public UIContent_Screen {
public:
    enum class Tab : int32_t { Chat, Info, Chest, Ladder, Requests }; // in the order of the template
    static constexpr int c_Tabs = 5;
    static bool IsTabVisible(Tab i_Tab, const SquadronInfo& i_Info);
    EventPort<Tab>& onTabEvent() { return m_OnTabEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    SquadronPage() = default;
    virtual Tab tab() const = 0;
    virtual void Refresh() {}
    static const SquadronInfo& info();
    virtual const SquadronInfo& Shown() const { return info(); } // whose name and badge stand above the page
    void RefreshAll();
    void OpenTab(Tab i_Tab) { m_OnTabEvent.Raise(i_Tab); }
    void OnUpdate() override;

private:
    void RefreshFrame();
    Ref<UIElement_SquadronBadge> m_Badge;
    Ref<UIElement_Tabs> m_Tabs;
    std::vector<Ref<SceneObject>> m_TabObjects;
    Ref<SceneObject> m_NewSeason; // a dot at the ladder's tab
    Ref<UIElement_NotificationCounter> m_Unread, m_Requests;
    bool m_bStale = false;
    Event<Tab> m_OnTabEvent;
};

} // namespace game
