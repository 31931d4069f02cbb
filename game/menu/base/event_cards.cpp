/*
 * Gathers the cards of timed events from registered functions and shows them as a list. Each
 * EventCards object adds its function to one shared vector; All calls them and sorts what they
 * return. UIContent_Events keeps that result in m_Cards, fills its rows from it through SetCard,
 * and raises the chosen card when a row is clicked. While it is visible it gathers everything anew
 * each second, or sooner when the data version changes.
 */
#include "game/menu/base/event_cards.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/backend/data_version.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/common/measures.h"

#include <algorithm>
#include <cmath>

namespace game {

// --- whose cards there are ---

static std::vector<EventCards::Make>& Makers() {
    // Made at the first call, so static EventCards objects in other sources can register in any
    // order of initialization. It is complete before their constructors end, so it also outlives
    // them, and their destructors can still erase from it.
    static std::vector<EventCards::Make> s_Makers;
    return s_Makers;
}
EventCards::EventCards(Make i_Make) : m_Make(i_Make) {
    Makers().push_back(i_Make);
}
EventCards::~EventCards() {
    // Takes out every equal pointer, so a function belongs to one EventCards object at a time.
    std::erase(Makers(), m_Make);
}
std::vector<EventCard> EventCards::All() {
    std::vector<EventCard> all;
    for (Make make : Makers())
        for (EventCard& card : make()) all.push_back(std::move(card));
    // The state decides first, in the order of its enum, so a card that runs for three more days
    // stands before one that begins in an hour. Within a state the earlier change leads, then the
    // title, and full ties stay in order of registration.
    std::stable_sort(all.begin(), all.end(), [](const EventCard& a, const EventCard& b) {
        return std::tie(a.state, a.changes, a.title) < std::tie(b.state, b.changes, b.title);
    });
    return all;
}
std::string EventCard::GetTimeText(DateTime i_Now) const {
    const std::string time = TimeUtility::GetFormattedDifference(i_Now, changes);
    return state == State::Current    ? QLocalization::Format("events_time_left", time)
           : state == State::Upcoming ? QLocalization::Format("events_available_in", time)
                                      : QLocalization::Get("events_ended");
}

// --- a card ---

void UIElement_Event::Visit(Fields& v) {
    v("switch", m_Switch);
    v("title", m_Title);
    v("description", m_Description);
    v("time", m_Time);
    v("value", m_Value);
    v("percentage", m_Percentage);
    v("progressBar", m_ProgressBar);
    v("cover", m_Cover);
    v("signRoot", m_SignRoot);
    v("sign", m_Sign);
}
// A row is filled again and again, with other cards too, so each part is also reset when the card
// lacks it: no sign hides its root, no progress hides the bar and empties the percentage.
void UIElement_Event::SetCard(const EventCard& i_Card, DateTime i_Now) {
    Bind(m_Switch, "availability",
         i_Card.state == EventCard::State::Current    ? "current"
         : i_Card.state == EventCard::State::Upcoming ? "upcoming"
                                                      : "ended");
    Bind(m_Switch, "new", i_Card.bNew ? "new" : "default");
    Bind(m_Title, i_Card.title);
    Bind(m_Description, i_Card.description);
    if (m_Time) {
        const std::string time = i_Card.GetTimeText(i_Now);
        const bool bEnded = i_Card.state == EventCard::State::Ended;
        bEnded ? m_Time->SetEndedText(time) : m_Time->SetTimerText(time);
        bEnded ? m_Time->SetEndedTimerLayout() : m_Time->SetActiveTimerLayout();
    }
    BindActive(m_SignRoot, !i_Card.sign.empty());
    if (m_Sign && !i_Card.sign.empty()) m_Sign->SetShape(i_Card.sign);
    if (auto* button = GetComponent<PushButton>())
        button->SetUsable(i_Card.open != nullptr); // what is to come has no page
    Bind(m_Value, i_Card.value);
    BindActive(m_ProgressBar, i_Card.progress.has_value());
    Bind(m_ProgressBar, i_Card.progress.value_or(0));
    // Rounded down, so 0.996 shows as 99 and 100 appears only when the goal is reached.
    Bind(m_Percentage,
         i_Card.progress ? UnitConversionUtils::WithPercentSign(int(std::floor(*i_Card.progress * 100))) : "");
    // The exchange stores the new address and returns the old one, so the cover is set only when
    // the two differ and not at each refill.
    if (m_Cover && std::exchange(m_CoverUrl, i_Card.coverUrl) != i_Card.coverUrl) m_Cover->Set(i_Card.coverUrl);
}

// --- the page ---

void UIContent_Events::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("list", m_List);
    v("empty", m_Empty);
}
void UIContent_Events::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    Refresh();
    if (m_List) m_List->Show(0);
}
void UIContent_Events::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    m_WhileShown.To(m_List, &ListView::onRowClick, [this](int i_Index) {
        // A negative index becomes a huge size_t and fails the same check as one past the end. The
        // card is raised as a copy, because a listener that causes a Refresh would replace m_Cards
        // while the card is still in use.
        if (size_t(i_Index) < m_Cards.size()) m_OnSelectedEvent.Raise(EventCard(m_Cards[size_t(i_Index)]));
    });
}
void UIContent_Events::Refresh() {
    m_SeenVersion = DataVersion::Now();
    // Taken once, so that the times in all rows are measured from the same moment.
    const DateTime now = GameTime::utcNowMain();
    m_Cards = EventCards::All();
    UIBinder::BindActive(m_Empty, m_Cards.empty());
    if (m_List)
        m_List->Fill<UIElement_Event>(
            int(m_Cards.size()), [this, now](UIElement_Event& row, int i) { row.SetCard(m_Cards[size_t(i)], now); });
}
void UIContent_Events::OnUpdate() {
    UIContent_Screen::OnUpdate();
    constexpr double c_Interval = 1; // s
    if (currentTargetState() != TargetState::Visible) return;
    // Waits only while the data version is unchanged and the second is not over; either change
    // alone is enough for a new look.
    if (m_SeenVersion == DataVersion::Now() && Clock::realtime() < m_NextLook) return;
    m_NextLook = Clock::realtime() + c_Interval;
    Refresh();
}

} // namespace game

template struct engine::Class<game::UIElement_Event>;
template struct engine::Class<game::UIContent_Events>;
