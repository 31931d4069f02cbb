/*
 * Shows event news on screen: two popups that hold up their caller until the player goes on, and a
 * banner that leaves by itself. Each static Tell gets or loads its content, shows it, fills it,
 * plays a sound and then waits as a coroutine. For the popups the wait hangs on m_bOpen, which
 * WaitFor sets and ContentDidDisappear clears, so whichever way a popup is closed, the caller goes
 * on. The banner runs on a clock instead and can be cut short by a click. Dismiss closes each of
 * them from outside.
 */
#include "game/menu/events/event_popups.h"

#include "engine/objects/fields.h"
#include "engine/ui/tween.h"
#include "framework/audio/sfx_player.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/formats.h"
#include "game/economy/store/rewards.h"
#include "game/menu/base/reward_cards.h"
#include "game/menu/events/milestone_event_screen.h"
#include "game/menu/events/road.h"
#include "game/meta/events/task_words.h"

namespace game {

using namespace MilestoneEventsUtility;

static void Play(const char* i_Clip, float i_Volume) {
    ZoSFXPlayer::PlayMain(Assets::Load<AudioClip>(i_Clip).get(), i_Volume);
}

// --- what both popups have ---

void UIContent_EventPopup::Visit(Fields& v) {
    // The parent's fields are visited as well as these; the derived popups call this method in
    // turn, so that the shared title, picture and rewards are bound for them too.
    UIContent::Visit(v);
    v("title", m_Title);
    v("picture", m_Picture);
    v("rewards", m_Rewards);
    v("proceedButton", m_ProceedButton);
    v("proceedLabel", m_ProceedLabel);
}
void UIContent_EventPopup::SetEvent(const std::string& i_EventId) {
    if (m_Picture) m_Picture->Set(GetPictureUrl(i_EventId));
}
// The list comes by value, so merging works on this copy and leaves the event's own rewards as
// they are. With no rewards the reward area is hidden and the button gets its plainer text.
void UIContent_EventPopup::SetRewards(std::vector<Reward> i_Rewards) {
    RewardUtility::MergeRewards(i_Rewards);
    UIBinder::BindActive(m_Rewards, !i_Rewards.empty());
    if (m_Rewards) m_Rewards->SetRewards(i_Rewards);
    UIBinder::Bind(m_ProceedLabel, QLocalization::Get(i_Rewards.empty() ? "milestone_event_end_popup_proceed"
                                                                        : "milestone_event_end_popup_proceed_rewards"));
}
Routine UIContent_EventPopup::WaitFor(Ref<UIContent_EventPopup> i_Popup) {
    // The flag is raised before the first check, or the loop would end at once. The Ref is tested
    // again each frame because the popup may be gone after any NextFrame.
    i_Popup->m_bOpen = true;
    while (i_Popup && i_Popup->m_bOpen) co_await NextFrame{};
}
void UIContent_EventPopup::ContentDidAppear() {
    UIContent::ContentDidAppear();
    // The button only hides the popup. The waiting coroutine learns of it through
    // ContentDidDisappear.
    m_WhileShown.To(m_ProceedButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
}
void UIContent_EventPopup::ContentDidDisappear() {
    UIContent::ContentDidDisappear();
    m_bOpen = false;
}
bool UIContent_EventPopup::ContentBackNavigation() {
    // Going back does the same as the button, so it also ends the wait and the news counts as
    // told.
    HideImmediate();
    return true;
}

// --- a milestone ---

void UIContent_MilestoneEvent_Progress::Visit(Fields& v) {
    UIContent_EventPopup::Visit(v);
    v("road", m_Road);
}
Routine UIContent_MilestoneEvent_Progress::Tell(PlayerEvent i_Event, std::vector<std::string> i_Milestones) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_MilestoneEvent_Progress>();
    // Without a popup the coroutine ends at once, so the caller is not left waiting for a button
    // that nobody can press.
    if (!popup) co_return;
    popup->ShowImmediate();
    popup->Fill(*i_Event, i_Milestones);
    Play("sounds/ui_milestone", 0.8f);
    co_await WaitFor(popup);
}
void UIContent_MilestoneEvent_Progress::Dismiss() {
    if (auto* popup = UIManager::GetContentMain<UIContent_MilestoneEvent_Progress>(true)) popup->HideImmediate();
}
// Needs at least one milestone id, since it reads the last one; TellAll calls it only with a list
// that is not empty.
void UIContent_MilestoneEvent_Progress::Fill(const PUD_MilestoneEvent& i_Event,
                                             const std::vector<std::string>& i_Milestones) {
    SetEvent(i_Event.id);
    UIBinder::Bind(m_Title, QLocalization::Format("milestone_event_progress_popup_title", GetTitle(i_Event.id)));
    // The rewards of all told milestones are gathered in one list, where SetRewards merges them.
    // An id that the event does not know is passed over.
    std::vector<Reward> rewards;
    for (const std::string& id : i_Milestones)
        if (const auto* milestone = i_Event.GetMilestoneById(id))
            rewards.insert(rewards.end(), milestone->granted.begin(), milestone->granted.end());
    SetRewards(std::move(rewards));

    // Title and rewards are already set, so without a segment or a road the popup still shows
    // those.
    const Segment* segment = GetSegment(i_Event);
    if (!segment || !m_Road) return;
    std::vector<int32_t> needed;
    // Index of the last told milestone among the stations. With stations at 100, 250 and 500
    // points and the one at 250 told last, it becomes 1. It stays -1 if the segment lacks that
    // milestone.
    int last = -1;
    for (const MilestoneEvent::Milestone& milestone : segment->milestones) {
        if (milestone.id == i_Milestones.back()) last = int(needed.size());
        needed.push_back(milestone.points);
    }
    m_Road->SetStations(needed);
    // The callback keeps its own copies of the thresholds and the score. With 300 points, stations
    // at 100 and 250 show as reached and one at 500 does not; a threshold that is met exactly
    // counts.
    m_Road->Fill<UIElement_MilestoneEvent_Milestone>(
        [points = needed, reached = i_Event.currentPoints](UIElement_MilestoneEvent_Milestone& station, int i) {
            station.SetMilestone({.points = points[size_t(i)]}, points[size_t(i)] <= reached);
        });
    m_Road->SetProgress(i_Event.currentPoints, i_Event.currentPoints);
    m_Road->SetGoal(last);
    m_Road->ShowGoal(true);
}

// --- the end ---

void UIContent_MilestoneEvent_End::Visit(Fields& v) {
    UIContent_EventPopup::Visit(v);
    v("score", m_Score);
    v("place", m_Place);
    v("message", m_Message);
}
Routine UIContent_MilestoneEvent_End::Tell(PlayerEvent i_Event) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_MilestoneEvent_End>();
    if (!popup) co_return;
    popup->ShowImmediate();
    popup->Fill(*i_Event);
    // The fuller sound is kept for an end that brought rewards.
    Play(i_Event->granted.empty() ? "sounds/ui_open" : "sounds/ui_reward", 0.8f);
    co_await WaitFor(popup);
}
void UIContent_MilestoneEvent_End::Dismiss() {
    if (auto* popup = UIManager::GetContentMain<UIContent_MilestoneEvent_End>(true)) popup->HideImmediate();
}
void UIContent_MilestoneEvent_End::Fill(const PUD_MilestoneEvent& i_Event) {
    SetEvent(i_Event.id);
    const std::string points = GetPointsText(i_Event.currentPoints);
    // With a place above zero, the place label shows it and the score label the points. Otherwise
    // the points move into the place label and the score is emptied, so no text from an earlier
    // event stays behind.
    const bool bPlaced = i_Event.finalLeaderboardPlace > 0;
    UIBinder::Bind(m_Title, QLocalization::Format("milestone_event_end_popup_message", GetTitle(i_Event.id)));
    UIBinder::Bind(
        m_Place,
        bPlaced ? QLocalization::Format("milestone_event_end_popup_place", i_Event.finalLeaderboardPlace) : points);
    UIBinder::Bind(m_Score, bPlaced ? QLocalization::Format("milestone_event_end_popup_score_inline", points) : "");
    SetRewards(i_Event.granted);
}

// --- in passing ---

void UIContent_MilestoneEvent_Notification::Visit(Fields& v) {
    UIContent::Visit(v);
    v("banner", m_Banner);
    v("icon", m_Icon);
    v("event", m_Event);
    v("text", m_Text);
    v("value", m_Value);
    v("button", m_Button);
}
Routine UIContent_MilestoneEvent_Notification::Tell(Line i_Line) {
    constexpr float c_Sliding = 0.4f, c_Height = 180; // s, units
    // A Ref, because the banner may vanish during any of the waits below; it is checked again
    // after them.
    Ref<UIContent_MilestoneEvent_Notification> screen =
        UIManager::GetOrLoadContentByTypeMain<UIContent_MilestoneEvent_Notification>();
    if (!screen || !screen->m_Banner) co_return;
    screen->ShowImmediate();
    if (screen->m_Icon) screen->m_Icon->SetShape(i_Line.icon);
    UIBinder::Bind(screen->m_Event, i_Line.title);
    UIBinder::Bind(screen->m_Text, i_Line.text);
    UIBinder::Bind(screen->m_Value, i_Line.value);
    // The content may be reused from an earlier banner, whose click must not end this one.
    screen->m_bClicked = false;
    screen->m_OnClick = std::move(i_Line.onClick);
    // Starts 180 units above its resting place and slides to it.
    MoveTween::Begin(*screen->m_Banner, c_Sliding, {})->from = {0, c_Height, 0};
    Play("sounds/ui_notice", 0.6f);
    // The time to slide in is added to the time to stay: with the default of 3 s the loop lasts
    // 3.4 s, and sliding out takes 0.4 s more. Unscaled time keeps this independent of the game's
    // speed.
    for (const double end = Clock::unscaledTime + c_Sliding + i_Line.seconds; Clock::unscaledTime < end;) {
        if (!screen || screen->m_bClicked) break;
        co_await NextFrame{};
    }
    if (!screen) co_return;
    // A click may end the loop before the banner has arrived. Sliding out from where it is now
    // avoids a jump.
    const Vector3 now = screen->m_Banner->transform().localPosition(); // it may be touched while it still comes in
    MoveTween::Begin(*screen->m_Banner, c_Sliding, {0, c_Height, 0})->from = now;
    // The banner is hidden only after the slide, or the movement out would not be seen.
    co_await RealSeconds{c_Sliding};
    Dismiss();
}
void UIContent_MilestoneEvent_Notification::Dismiss() {
    if (auto* screen = UIManager::GetContentMain<UIContent_MilestoneEvent_Notification>(true)) screen->HideImmediate();
}
void UIContent_MilestoneEvent_Notification::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_MilestoneEvent_Notification::Click);
}
void UIContent_MilestoneEvent_Notification::Click() {
    m_bClicked = true;
    // The action is taken out before it is called, so a second click during the slide out does not
    // run it again. With no action the click merely sends the banner away.
    if (const auto onClick = std::exchange(m_OnClick, nullptr)) onClick();
}
// Turns a notification into a line of text and hands it to the other Tell. No action is set, so a
// click only shortens the stay.
Routine UIContent_MilestoneEvent_Notification::Tell(MilestoneEventNotification i_Notification) {
    const PTD_MilestoneEvent* event = GetMilestoneEvent(i_Notification.eventId);
    // A war shows its common title, other events their own title with the stage. An opened stage
    // brings no points, so its value stays empty, while a task worth 30 points shows the amount
    // with a plus before it.
    const bool bWar = event && event->squadronWar;
    return Tell(Line{
        .icon = TaskWords::IconOf(i_Notification.task),
        .title = bWar ? QLocalization::Get("squadron_war_title")
                      : GetTitle(i_Notification.eventId) + " · " +
                            GetStageName(i_Notification.eventId, i_Notification.stageId),
        .text = i_Notification.IsTask() ? TasksUtility::GetTaskDescription(i_Notification.task)
                                        : QLocalization::Get("milestone_event_notification_stage_unlock"),
        .value = i_Notification.points > 0 ? "+" + AppUtils::PrintAmount(i_Notification.points) : "",
    });
}

} // namespace game

template struct engine::Class<game::UIContent_EventPopup>;
template struct engine::Class<game::UIContent_MilestoneEvent_Progress>;
template struct engine::Class<game::UIContent_MilestoneEvent_End>;
template struct engine::Class<game::UIContent_MilestoneEvent_Notification>;
