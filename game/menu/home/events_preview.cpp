/*
 * Picks the running milestone events out of the player's activities and deals them out to a given
 * set of cards, hiding the cards that are left over. Refresh does this dealing; RefreshRuntime
 * only lets the shown cards recompute their texts and bars from the activity each one holds. A
 * click travels from the card's button through the card's event to the event of the whole preview,
 * with type and id.
 */
#include "game/menu/home/events_preview.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/common/measures.h"
#include "game/meta/events/milestone_events.h"
#include "game/player/activities.h"
#include "game/player/application_context.h"

#include <cmath>

namespace game {

using namespace MilestoneEventsUtility;

// 0 stands for not active, for having no end and for being over, so callers can take "> 0" as
// running. With the end at 1000, a clock at 940 gives 60 and a clock at 1010 gives 0, not -10.
static int64_t SecondsLeft(const Activity& i_Activity) {
    if (i_Activity.state != ActivityState::Active || !i_Activity.currentStateEnd) return 0;
    return std::max<int64_t>(i_Activity.currentStateEnd->unixSeconds() - GameTime::utcNowMain().unixSeconds(), 0);
}

// --- a card ---

void UIElement_EventPreview::Visit(Fields& v) {
    v("cover", m_Cover);
    v("title", m_Title);
    v("progress", m_Progress);
    v("progressLabel", m_ProgressLabel);
    v("bar", m_Bar);
    v("completedBar", m_CompletedBar);
    v("timer", m_Timer);
    v("button", m_Button);
    v("switch", m_Switch);
}
void UIElement_EventPreview::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] {
        // Works on a copy, so type and id stay valid while the listeners run, even if one of them
        // gives this card another activity.
        if (const auto activity = m_Activity) m_OnActivitySelectedEvent.Raise(activity->type, activity->id);
    });
}
void UIElement_EventPreview::SetActivity(const Activity* i_Activity) {
    // The card keeps its own copy because RefreshEvent reads it again later, when the caller's
    // pointer may no longer hold.
    m_Activity = i_Activity ? std::optional(*i_Activity) : std::nullopt;
    const std::string url = m_Activity ? GetPictureUrl(m_Activity->id) : "";
    // The exchange stores the new address and returns the old one, so the picture is set only when
    // the address differs.
    if (m_Cover && std::exchange(m_CoverUrl, url) != url) m_Cover->Set(url);
    RefreshEvent();
}
void UIElement_EventPreview::RefreshEvent() {
    const int64_t left = m_Activity ? SecondsLeft(*m_Activity) : 0;
    const bool bNew =
        m_Activity && m_Activity->state == ActivityState::Active && !ActivityUtility::IsViewed(*m_Activity);
    // A card without an activity counts as "ongoing". One whose time runs out between two calls of
    // Refresh turns to "ended" here.
    Bind(m_Switch, "eventState", !m_Activity || left > 0 ? "ongoing" : "ended");
    Bind(m_Switch, "default", bNew ? "new" : "default");
    Bind(m_Title, m_Activity ? GetTitle(m_Activity->id) : "");
    Bind(m_Timer, AppUtils::FormatPrettyTime(left, AppUtils::PrettyTimeFormat::Two_Major));
    ShowProgress();
}
void UIElement_EventPreview::ShowProgress() {
    const std::string id = m_Activity ? m_Activity->id : "";
    const PTD_MilestoneEvent* event = GetMilestoneEvent(id);
    // An event without an entry is treated as having a goal; if the player has no record of it
    // either, the bar stands at 0 percent.
    const bool bHasGoal = !event || !event->IsMilestoneLess();
    const PlayerEvent mine = GetPlayerMilestoneEvent(id);
    const float done = mine ? GetFilledPart(*mine) : 0;
    const bool bCompleted = done >= 1;
    BindActive(m_Progress, bHasGoal);
    BindActive(m_Bar, bHasGoal && !bCompleted);
    BindActive(m_CompletedBar, bHasGoal && bCompleted);
    Bind(m_Bar, done);
    Bind(m_CompletedBar, 1);
    // Rounded down, so an unfinished event cannot read 100 percent: 0.999 gives 99, and from 1 on
    // the text for completion takes over.
    Bind(m_ProgressLabel, !bHasGoal    ? ""
                          : bCompleted ? QLocalization::Get("events_completed")
                                       : UnitConversionUtils::WithPercentSign(int(std::floor(done * 100))));
}

// --- all of them ---

void UIElement_EventsPreview::Visit(Fields& v) {
    v("cards", m_Cards);
    v("table", m_Table);
}
void UIElement_EventsPreview::OnEnabled() {
    for (const auto& card : m_Cards)
        m_WhileEnabled.To(
            card, &UIElement_EventPreview::onActivitySelectedEvent,
            [this](ActivityType i_Type, const std::string& i_Id) { m_OnPreviewSelectedEvent.Raise(i_Type, i_Id); });
}
void UIElement_EventsPreview::Refresh() {
    std::vector<const Activity*> running; // wars have their own button
    if (AreMilestoneEventsAccessible())
        for (const Activity& activity : ApplicationContext::userMain()->activities().all()) {
            const bool bEvent = activity.type == ActivityType::MilestoneEvent && SecondsLeft(activity) > 0;
            const PTD_MilestoneEvent* event = bEvent ? GetMilestoneEvent(activity.id) : nullptr;
            // An event whose entry is not found is not taken for a war and gets a card.
            if (bEvent && !(event && event->squadronWar)) running.push_back(&activity);
        }
    // Keeps the first ones in the order of the list: with room for 2 and 5 running, the last 3 are
    // dropped. The default room sets no practical limit.
    running.resize(std::min(running.size(), size_t(m_Room)));
    size_t next = 0;
    for (const auto& card : m_Cards) {
        if (!card) continue;
        // Events move on only with cards that exist, so a gap in m_Cards loses none. With 3 cards
        // and 2 events the third gets null, is hidden and forgets its old activity.
        const Activity* activity = next < running.size() ? running[next++] : nullptr;
        BindActive(card, activity != nullptr);
        card->SetActivity(activity);
    }
    Reposition(m_Table);
}
void UIElement_EventsPreview::RefreshRuntime() {
    for (const auto& card : m_Cards)
        if (card && card->object().activeSelf()) card->RefreshEvent();
}

} // namespace game

template struct engine::Class<game::UIElement_EventPreview>;
template struct engine::Class<game::UIElement_EventsPreview>;
