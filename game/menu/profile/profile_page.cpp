/*
 * Keeps the register of tabs and the frame that the profile pages share. RefreshAll sets up the
 * tabs and their counters and then calls the page's own Refresh; it runs when the page appears,
 * and again when the data version changes while it is visible.
 */
#include "game/menu/profile/profile_page.h"

#include "engine/objects/fields.h"
#include "framework/backend/data_version.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/visuals/widgets/notification_counter.h"

#include <array>

namespace game {

static std::array<ProfilePage::Kind, ProfilePage::c_Tabs>& Kinds() {
    // Made at first use, so static registrations in other source files can come in whatever order
    // they are initialised.
    static std::array<ProfilePage::Kind, ProfilePage::c_Tabs> kinds;
    return kinds;
}
ProfilePage::Register::Register(Kind i_Kind) {
    Kinds()[size_t(i_Kind.tab)] = i_Kind;
}
bool ProfilePage::IsThere(Tab i_Tab) {
    const Kind& kind = Kinds()[size_t(i_Tab)];
    return i_Tab == Tab::Profile || (kind.bThere && kind.bThere());
}
int ProfilePage::CountUnread(Tab i_Tab) {
    const Kind& kind = Kinds()[size_t(i_Tab)];
    return kind.countUnread && IsThere(i_Tab) ? kind.countUnread() : 0;
}
int ProfilePage::CountUnread() {
    int unread = 0;
    for (int i = 0; i < c_Tabs; ++i) unread += CountUnread(Tab(i));
    return unread;
}

void ProfilePage::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("tabs", m_Tabs);
    v("tabObjects", m_TabObjects);
    v("unread", m_Unread);
}
void ProfilePage::RefreshAll() {
    // Noted before the work, so data that changes during the refresh leads to another one in
    // OnUpdate.
    m_ShownVersion = DataVersion::Now();
    int shown = 0;
    for (size_t i = 0; i < m_TabObjects.size(); ++i) {
        const bool bThere = IsThere(Tab(i));
        shown += bThere;
        UIBinder::BindActive(m_TabObjects[i], bThere);
        // The profile has no counter, so the indices are one apart: Letters is tab 1 and uses
        // m_Unread[0]. The open tab shows 0, whatever is unread in it.
        if (i > 0 && i <= m_Unread.size() && m_Unread[i - 1])
            m_Unread[i - 1]->SetCounters(0, Tab(i) == tab() ? 0 : CountUnread(Tab(i)));
    }
    if (m_Tabs) {
        m_Tabs->object().SetActive(shown > 1); // a single one leads nowhere
        m_Tabs->Select(int(tab()));
        if (auto* row = m_Tabs->GetComponent<FlowTable>()) row->Reposition();
    }
    Refresh();
}
void ProfilePage::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    RefreshAll();
}
void ProfilePage::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, [this](int i_Tab) { m_OnTabEvent.Raise(Tab(i_Tab)); });
}
void ProfilePage::OnUpdate() {
    UIContent_Screen::OnUpdate();
    if (currentTargetState() == TargetState::Visible && m_ShownVersion != DataVersion::Now()) RefreshAll();
}

} // namespace game

template struct engine::Class<game::ProfilePage>;
