// The frame of the player's own pages: who he is, his letters, the news, and his talk with whoever runs the host. Tabs lead from one
// to the next; a page fills the room below them.
//
//   class UIContent_Inbox_Inbox : public ProfilePage {
//       Tab tab() const override { return Tab::Letters; }
//       void Refresh() override { ... }                        // when something of the player has changed, too
//   };
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/toggles.h"
#include "game/common/namespace.h"

namespace game {

class UIElement_NotificationCounter;

class ProfilePage : public UIContent_Screen {
public:
    enum class Tab : int32_t { Profile, Letters, News, Talk }; // in the order of the template
    static constexpr int c_Tabs = 4;
    EventPort<Tab>& onTabEvent() { return m_OnTabEvent.port(); }

    // What there is besides the profile. Each is registered where its page is.
    struct Kind {
        Tab tab = Tab::Profile;
        bool (*bThere)() = nullptr;
        int (*countUnread)() = nullptr;
    };
    class Register {
    public:
        explicit Register(Kind i_Kind);
    };
    static bool IsThere(Tab i_Tab);
    static int CountUnread(Tab i_Tab);
    static int CountUnread(); // on all of them

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    ProfilePage() = default;
    virtual Tab tab() const = 0;
    virtual void Refresh() {}
    void OnUpdate() override;

private:
    void RefreshAll();
    Ref<UIElement_Tabs> m_Tabs;
    std::vector<Ref<SceneObject>> m_TabObjects;
    std::vector<Ref<UIElement_NotificationCounter>> m_Unread; // of all but the first
    uint64_t m_ShownVersion = 0;
    Event<Tab> m_OnTabEvent;
};

} // namespace game
