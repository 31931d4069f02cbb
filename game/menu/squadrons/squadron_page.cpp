/*
 * Draws what the pages of a squadron share: title, badge, tabs and counters. A derived page names
 * its tab and fills in the rest in Refresh, which runs after the frame is drawn. Changes of the
 * squadron or its chat only mark the page as stale, and OnUpdate draws it again once it is
 * visible.
 */
#include "game/menu/squadrons/squadron_page.h"

#include "engine/objects/fields.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

const SquadronInfo& SquadronPage::info() {
    return ApplicationContext::userMain()->squadron().info();
}
void SquadronPage::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("badge", m_Badge);
    v("tabs", m_Tabs);
    v("tabObjects", m_TabObjects);
    v("unread", m_Unread);
    v("requests", m_Requests);
    v("newSeason", m_NewSeason);
}

// Tells whether a tab has something to offer. Requests need both the list and the basic data: a
// closed squadron then shows the tab even with 0 requests, any other only while at least one is
// left. Tabs without a case of their own are always there.
bool SquadronPage::IsTabVisible(Tab i_Tab, const SquadronInfo& i_Info) {
    const auto chest = i_Info.chestInfo ? i_Info.chestInfo->basicInfo : std::nullopt;
    switch (i_Tab) {
        case Tab::Chest:
            return chest && (chest->IsBeingFilled() || chest->state == SquadronChestState::Claimable);
        case Tab::Ladder:
            return i_Info.seasonLadder.has_value();
        case Tab::Requests:
            return i_Info.joinRequests && i_Info.basicInfo &&
                   (i_Info.basicInfo->type == SquadronAccessType::Closed || i_Info.joinRequestsCount());
        default:
            return true;
    }
}
void SquadronPage::RefreshFrame() {
    const SquadronInfo& squadron = info();
    // Title and badge come from Shown(), but the tabs and counters below from the player's own
    // squadron. Without basic data an empty one stands in.
    const SquadronBasicInfo shown = Shown().basicInfo.value_or(SquadronBasicInfo());
    SetTitle(shown.name);
    if (m_Badge) m_Badge->Set(shown.badgeId);
    // The index is the tab's value, so the objects must be in the order of Tab. The open tab stays
    // visible even when its reason is gone, such as after the last request to an open squadron is
    // answered.
    for (size_t i = 0; i < m_TabObjects.size(); ++i)
        UIBinder::BindActive(m_TabObjects[i], Tab(i) == tab() || IsTabVisible(Tab(i), squadron));
    if (m_Tabs) {
        m_Tabs->Select(int(tab()));
        // Laid out only after the tabs have been shown or hidden, so that the row fits those that
        // are left.
        if (auto* row = m_Tabs->GetComponent<FlowTable>()) row->Reposition();
    }
    if (m_Unread) m_Unread->SetCounters(0, tab() == Tab::Chat ? 0 : SquadronsUtility::CountUnreadMessages());
    UIBinder::BindActive(m_NewSeason, tab() != Tab::Ladder && SquadronWarsUtility::IsSeasonNew());
    if (m_Requests) m_Requests->SetCounters(0, tab() == Tab::Requests ? 0 : squadron.joinRequestsCount());
}
void SquadronPage::RefreshAll() {
    // Cleared before drawing, so that a change reported while the page is drawn marks it again and
    // is not lost.
    m_bStale = false;
    RefreshFrame();
    Refresh();
}
void SquadronPage::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    RefreshAll();
}
void SquadronPage::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_Tabs, &UIElement_Tabs::onSelectedEvent, [this](int i_Tab) { m_OnTabEvent.Raise(Tab(i_Tab)); });
    SquadronLocal& squadron = ApplicationContext::userMain()->squadron();
    auto stale = [this] { m_bStale = true; }; // one answer may change several things
    m_WhileShown.To(squadron.onInfoUpdatedEvent(), stale);
    m_WhileShown.To(squadron.onChatUpdatedEvent(), stale);
    for (ListView* list : GetComponentsInChildren<ListView>()) list->Show(0); // where the last visit ended is no place
}
void SquadronPage::OnUpdate() {
    UIContent_Screen::OnUpdate();
    // Three updates within a frame lead to one drawing. While the page is not yet visible or is on
    // its way out the mark just stays, and ContentWillAppear draws afresh anyway.
    if (m_bStale && currentTargetState() == TargetState::Visible) RefreshAll();
}

} // namespace game

template struct engine::Class<game::SquadronPage>;
