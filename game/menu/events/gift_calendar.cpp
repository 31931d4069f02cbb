/*
 * Shows the gift calendar, lets the player claim a step, and leads there from a button or by
 * itself. The popup lays the steps out in rows of entries; a click on an entry raises its step
 * number, which the popup turns into a claim request through its purchase page. Popup and button
 * both refresh about once a second, because a gift becomes due by the clock and not only by new
 * data. The popup opens unasked once for each waiting gift, remembered in AccountPreferences by
 * the time of the last claim.
 */
#include "game/menu/events/gift_calendar.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/formats.h"
#include "game/menu/base/hear.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/unasked.h"
#include "game/meta/store/reward_display.h"
#include "game/player/account_preferences.h"
#include "game/requests/functions/profile.h"
#include "game/results/events/task_results.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

using GiftState = RetentionCalendarUtility::StepState;

void UIElement_RetentionCalendar_Entry::Visit(Fields& v) {
    v("label", m_Label);
    v("reward", m_Reward);
    v("button", m_Button);
    v("switch", m_Switch);
}
void UIElement_RetentionCalendar_Entry::OnEnabled() {
    // The entry does not claim anything itself: it passes its step on, and the popup that listens
    // makes the request.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClaimEvent.Raise(m_Step); });
}
void UIElement_RetentionCalendar_Entry::SetStep(int32_t i_Step) {
    m_Step = i_Step;
    const auto& steps = GamePlayFab::Get<PTD_RetentionCalendar>()->stepRewards;
    // Steps count from zero. The last row asks for steps past the end of the calendar, and these
    // places are hidden. Negative steps are caught before the cast to size_t, which would make
    // them huge.
    const bool bThere = i_Step >= 0 && size_t(i_Step) < steps.size();
    BindActive(this, bThere);
    if (!bThere) return;
    // Players count from one, so step 0 is labelled as 1.
    Bind(m_Label, QLocalization::Format("retention_calendar_step_text", i_Step + 1));
    if (m_Reward) m_Reward->SetReward(steps[size_t(i_Step)].reward);
    Refresh();
}
void UIElement_RetentionCalendar_Entry::Refresh() {
    // The state depends on the time, so it is worked out anew at each refresh rather than kept.
    const GiftState state = RetentionCalendarUtility::GetStepState(m_Step, GameTime::utcNowMain());
    Bind(m_Switch, "layout",
         state == GiftState::Claimable ? "claimable"
         : state == GiftState::Claimed ? "claimed"
                                       : "default");
}

void UIElement_RetentionCalendar_Row::Visit(Fields& v) {
    v("table", m_Table);
    v("entries", m_Entries);
}
void UIElement_RetentionCalendar_Row::SetFirst(int32_t i_Step) {
    // A row that starts at step 7 fills its places with 7, 8, 9 and so on. An empty place still
    // uses up its number.
    for (size_t i = 0; i < m_Entries.size(); ++i)
        if (m_Entries[i]) m_Entries[i]->SetStep(i_Step + int32_t(i));
    // Entries may have been hidden or shown just now, so the table is laid out after all of them
    // are set.
    if (m_Table) m_Table->Reposition();
}

void UIContent_Popup_RetentionCalendar::Visit(Fields& v) {
    UIContent::Visit(v);
    v("card", m_Card);
    v("gifts", m_Gifts);
    v("timer", m_Timer);
    v("closeButton", m_CloseButton);
}
void UIContent_Popup_RetentionCalendar::Open() {
    if (auto* calendar = UIManager::GetOrLoadContentByTypeMain<UIContent_Popup_RetentionCalendar>())
        calendar->ShowImmediate();
}
void UIContent_Popup_RetentionCalendar::ContentWillAppear() {
    UIContent::ContentWillAppear();
    const int steps = int(GamePlayFab::Get<PTD_RetentionCalendar>()->stepRewards.size());
    // A negative next step becomes 0, so the list then opens at its first row.
    const int next = std::max(RetentionCalendarUtility::GetNextStep(GameTime::utcNowMain()), 0);
    constexpr int c_Places = UIElement_RetentionCalendar_Row::c_Places;
    // Rounds up, so that a row begun counts as a whole one: 30 steps in rows of 7 give (30 + 6) /
    // 7 = 5 rows, and 28 steps give 4.
    const int rows = (steps + c_Places - 1) / c_Places;
    // The base height already holds one row. Two or more rows add one row height, and an empty
    // calendar keeps the base height.
    constexpr int c_Height = 580, c_MostRows = 2; // the list scrolls to the others
    if (m_Card && m_Gifts)
        m_Card->SetHeight(c_Height + (std::clamp(rows, 1, c_MostRows) - 1) * int(m_Gifts->rowHeight));
    if (m_Gifts) {
        m_Gifts->Fill<UIElement_RetentionCalendar_Row>(rows, [this](UIElement_RetentionCalendar_Row& row, int i) {
            row.SetFirst(i * c_Places);
            for (const auto& entry : row.entries())
                if (entry)
                    Hear(&UIElement_RetentionCalendar_Entry::onClaimEvent, *entry, this,
                         &UIContent_Popup_RetentionCalendar::Claim);
        });
        // Brings the row with the next gift into view: step 15 lies in row 15 / 7 = 2, counted
        // from zero.
        m_Gifts->Show(next / c_Places);
    }
    Refresh();
}
void UIContent_Popup_RetentionCalendar::ContentDidAppear() {
    UIContent::ContentDidAppear();
    // The purchase page is open just while the popup is shown; ContentDidDisappear closes it
    // again.
    m_Page.Open();
    m_WhileShown.To(m_CloseButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
}
bool UIContent_Popup_RetentionCalendar::ContentBackNavigation() {
    HideImmediate();
    return true;
}
void UIContent_Popup_RetentionCalendar::OnUpdate() {
    UIContent::OnUpdate();
    // Real time sets the pace, so the work below is done about once a second and not in each
    // frame.
    if (Clock::realtime() >= m_NextRefresh) Refresh();
}
void UIContent_Popup_RetentionCalendar::Refresh() {
    // Set first, so a refresh from elsewhere, as after a claim, also puts off the next regular
    // one.
    m_NextRefresh = Clock::realtime() + 1;
    if (m_Gifts)
        for (auto* entry : m_Gifts->GetComponentsInChildren<UIElement_RetentionCalendar_Entry>(false)) entry->Refresh();
    const DateTime now = GameTime::utcNowMain(), next = RetentionCalendarUtility::GetNextClaimTime(now);
    // The countdown shows only while a further gift is still to come. Once it is due or the
    // calendar is used up, the text is emptied.
    const bool bWaits = now < next && !RetentionCalendarUtility::IsMaxedOut();
    UIBinder::Bind(m_Timer, bWaits ? QLocalization::Format("retention_calendar_reward_timer",
                                                           TimeUtility::GetToFutureFormattedDifference(next))
                                   : "");
}
// Sends the step counted from zero, not the number on the label. The refresh on completion updates
// entries and timer at once instead of up to a second later.
void UIContent_Popup_RetentionCalendar::Claim(int32_t i_Step) {
    Purchase::Begin<GrantedRewardsResult>(m_Page,
                                          {.function = &PlayFabHandlers::Main::RetentionCalendarClaimStepReward,
                                           .parameters = Json::Object({{"stepToClaim", i_Step}}),
                                           .title = "retention_calendar_title",
                                           .rewards = [](const GrantedRewardsResult& r) { return r.grantedRewards; },
                                           .onDone = [this](const GrantedRewardsResult&) { Refresh(); }});
}
void UIContent_Popup_RetentionCalendar::ContentDidDisappear() {
    UIContent::ContentDidDisappear();
    m_Page.Close();
}

// --- the way there ---

void UIElement_RetentionCalendar::Visit(Fields& v) {
    v("button", m_Button);
    v("content", m_Content);
    v("table", m_Table);
    v("badge", m_Badge);
    v("tip", m_Tip);
}
void UIElement_RetentionCalendar::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, &UIContent_Popup_RetentionCalendar::Open);
    Refresh();
}
// Hides the content too, which would otherwise stay after the element itself is disabled.
void UIElement_RetentionCalendar::OnDisabled() {
    m_WhileEnabled.Stop();
    BindActive(m_Content, false);
}
void UIElement_RetentionCalendar::OnUpdate() {
    if (Clock::realtime() >= m_NextRefresh) Refresh();
}
// The tip has two lines: the countdown, or the calendar's title once the gift is due, and below it
// the next reward. If no valid next step exists, the title stands alone and no reward is read.
static std::string DescribeNextGift() {
    const DateTime now = GameTime::utcNowMain(), next = RetentionCalendarUtility::GetNextClaimTime(now);
    const auto& steps = GamePlayFab::Get<PTD_RetentionCalendar>()->stepRewards;
    const int32_t step = RetentionCalendarUtility::GetNextStep(now);
    if (step < 0 || size_t(step) >= steps.size()) return QLocalization::Get("retention_calendar_title");
    return (next <= now ? QLocalization::Get("retention_calendar_title")
                        : QLocalization::Format("retention_calendar_reward_timer",
                                                TimeUtility::GetToFutureFormattedDifference(next))) +
           "\n" + RewardDisplay::GetNameAndAmount(UIReward(steps[size_t(step)].reward));
}
void UIElement_RetentionCalendar::Refresh() {
    m_NextRefresh = Clock::realtime() + 1;
    const bool bThere = RetentionCalendarUtility::IsVisible(GameTime::utcNowMain());
    // The table is laid out again only when the button really appears or vanishes, not at each
    // refresh.
    if (m_Content && m_Content->activeSelf() != bThere) {
        m_Content->SetActive(bThere);
        Reposition(m_Table);
    }
    // A hidden calendar never counts as claimable here, so its badge is cleared as well.
    if (m_Badge) m_Badge->SetCounters(bThere && RetentionCalendarUtility::IsStepClaimable(GameTime::utcNowMain()), 0);
    if (m_Tip && bThere) m_Tip->SetText(DescribeNextGift());
}

static const HomeButton s_Button({.name = "gifts",
                                  .icon = "icon chest",
                                  .place = HomePlace::Elsewhere,
                                  .features = {Feature::RetentionCalendar},
                                  .open = [](Menu_MainMenu&) { UIContent_Popup_RetentionCalendar::Open(); }});

// --- by itself, once for each gift ---

static std::string GiftThatWaits() { // empty: none
    if (!RetentionCalendarUtility::IsAccessible() || !RetentionCalendarUtility::IsStepClaimable(GameTime::utcNowMain()))
        return "";
    // The time of the last claim serves as the key of the waiting gift. It stays the same however
    // often the menu is opened, and differs once a later claim is recorded.
    return std::to_string(GamePlayFab::Get<PUD_RetentionCalendar>()->lastClaim.unixSeconds());
}
static constexpr const char* c_Shown = "gift_shown";
static Routine ShowGift(Menu_MainMenu&) {
    // Noted before the popup opens, so a player who closes it without taking the gift is not shown
    // it again unasked. The routine then lasts until the popup is no longer visible.
    AccountPreferences::Set(c_Shown, GiftThatWaits());
    UIContent_Popup_RetentionCalendar::Open();
    while (UIManager::GetVisibleContentMain<UIContent_Popup_RetentionCalendar>(true)) co_await NextFrame{};
}
static const OpensByItself s_Gifts({.what = Unasked::Calendar,
                                    .bWaits =
                                        [] {
                                            // With "1000" stored and 1000 as the last claim, the
                                            // popup stays away. After a claim at 90000 the keys
                                            // differ, and it opens once when the next gift can be
                                            // taken.
                                            const std::string gift = GiftThatWaits();
                                            return !gift.empty() && AccountPreferences::Get(c_Shown) != gift;
                                        },
                                    .show = &ShowGift});

} // namespace game

template struct engine::Class<game::UIElement_RetentionCalendar_Entry>;
template struct engine::Class<game::UIElement_RetentionCalendar_Row>;
template struct engine::Class<game::UIContent_Popup_RetentionCalendar>;
template struct engine::Class<game::UIElement_RetentionCalendar>;
