/*
 * Fills a column of the home screen with one copy of a pattern button for each HomeButton of its
 * place, and keeps the copies up to date. The column makes them when it is enabled and has none
 * yet. From then on a new data version, a minute gone by or an end time reached makes it refresh
 * all its buttons, and each button draws itself from its HomeButton. A click on an unlocked button
 * travels from the button's event to the column's, so listeners need to know only the column.
 */
#include "game/menu/base/home_buttons.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/backend/data_version.h"
#include "framework/ui/widgets/hover_tip.h"
#include "framework/ui/widgets/tooltip.h"
#include "game/common/analytics.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/idle_turn.h"
#include "game/meta/events/event_words.h"
#include "game/visuals/widgets/notification_counter.h"
#include "game/visuals/widgets/suggestion_mark.h"

namespace game {

void UIElement_HomeButton::Visit(Fields& v) {
    v("button", m_Button);
    v("icon", m_Icon);
    v("title", m_Title);
    v("detail", m_Detail);
    v("lock", m_Lock);
    v("badge", m_Badge);
    v("tip", m_Tip);
}
void UIElement_HomeButton::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &UIElement_HomeButton::OnClick);
}
// A hidden button returns before its rules are asked, so it keeps its old texts and end time;
// ShowTimeLeft passes over it while it is inactive.
void UIElement_HomeButton::Refresh() {
    const HomeButton::Options& options = m_HomeButton->options();
    const bool bVisible = m_HomeButton->IsVisible();
    BindActive(this, bVisible);
    if (!bVisible) return;
    const bool bOpen = m_HomeButton->IsOpen();
    // A locked button asks for no badge and shows the counters of a default one.
    const HomeBadge badge = bOpen && options.badge ? options.badge() : HomeBadge();
    m_Ends = options.ends ? options.ends() : std::nullopt;
    if (m_Icon) m_Icon->SetShape(options.icon);
    if (auto* mark = GetComponent<SuggestionMark>()) mark->SetStep(options.step);
    if (auto* turn = GetComponent<UIElement_IdleTurn>()) turn->SetEnabled(options.bTurns && bOpen);
    if (m_Badge) m_Badge->SetCounters(badge.unseen, badge.toTake);
    Bind(m_Title, m_HomeButton->GetTitle());
    BindActive(m_Lock, !bOpen);
    // A locked button hides its detail even when it has a text or an end time.
    BindActive(m_Detail, bOpen && (options.detail || m_Ends));
    if (options.detail) Bind(m_Detail, options.detail());
    if (m_Tip) m_Tip->SetText(bOpen && options.tip ? options.tip() : "");
    // Writes the remaining time at once; otherwise the label would show its old text until the
    // column's next tick.
    ShowTimeLeft(GameTime::utcNowMain());
}
// True also stands for "nothing to count": no end time, or an inactive button. The end itself
// counts as over: with an end at 12:00:00, 11:59:59 gives true and 12:00:00 gives false.
bool UIElement_HomeButton::ShowTimeLeft(DateTime i_Now) {
    if (!m_Ends || !object().activeSelf()) return true;
    // A feature's own detail text has precedence over the remaining time, but its end time is
    // still watched.
    if (!m_HomeButton->options().detail) Bind(m_Detail, TimeUtility::GetFormattedDifference(i_Now, *m_Ends));
    return i_Now < *m_Ends;
}
void UIElement_HomeButton::OnClick() {
    // A reason for the lock ends the click here, with a tooltip: neither analytics nor the column
    // hears of it.
    if (const std::string why = m_HomeButton->GetWhyLocked(); !why.empty()) {
        const HomePlace place = m_HomeButton->options().place;
        const TooltipPosition side = place == HomePlace::Own    ? TooltipPosition::Right
                                     : place == HomePlace::Runs ? TooltipPosition::Left
                                                                : TooltipPosition::Bottom;
        return TooltipUtility::ShowTooltip(this, why, side, 0, false);
    }
    const HomeButton::Options& options = m_HomeButton->options();
    GA::NewDesignEventMain({"MAINMENU", options.event ? options.event : options.name, GAUtility::GetPlayerLevel()});
    m_OnSelectedEvent.Raise(*m_HomeButton);
}

void UIElement_HomeButtons::Visit(Fields& v) {
    v("place", m_Place);
    v("pattern", m_Pattern);
    v("table", m_Table);
}
void UIElement_HomeButtons::Make() {
    for (const HomeButton* button : HomeButton::All(m_Place)) {
        SceneObject* made = CopyBelow(m_Pattern->object(), &m_Table->transform());
        // The size is read before the copy is added, so the first copy gets index 0, the second 1,
        // and they keep the order of HomeButton::All.
        made->transform().SetSiblingIndex(int(m_Buttons.size())); // above all else that stands in the table
        m_Buttons.emplace_back(made->GetComponent<UIElement_HomeButton>())->Init(*button);
    }
}
void UIElement_HomeButtons::OnEnabled() {
    if (m_Buttons.empty() && m_Pattern && m_Table) Make();
    // OnDisabled drops these subscriptions, so they are made anew each time, while the copies
    // stay.
    for (const auto& button : m_Buttons)
        m_WhileEnabled.To(button, &UIElement_HomeButton::onSelectedEvent,
                          [this](const HomeButton& i_Button) { m_OnSelectedEvent.Raise(i_Button); });
    Refresh();
}
void UIElement_HomeButtons::Refresh() {
    constexpr double c_Patience = 60; // s; what begins by the calendar changes no document
    // Noted before the buttons are asked: a change that comes during the refresh still differs
    // from it and leads to another one.
    m_SeenVersion = DataVersion::Now();
    m_NextRefresh = Clock::realtime() + c_Patience;
    for (const auto& button : m_Buttons) button->Refresh();
    Reposition(m_Table);
}
void UIElement_HomeButtons::OnUpdate() {
    const double now = Clock::realtime();
    bool bStale = m_SeenVersion != DataVersion::Now() || now >= m_NextRefresh;
    if (now >= m_NextTimes) {
        m_NextTimes = now + 1;
        const DateTime date = GameTime::utcNowMain();
        // |= evaluates the call even when bStale is already true, so no button misses its new
        // time.
        for (const auto& button : m_Buttons) bStale |= !button->ShowTimeLeft(date);
    }
    if (bStale) Refresh();
}

} // namespace game

template struct engine::Class<game::UIElement_HomeButton>;
template struct engine::Class<game::UIElement_HomeButtons>;
