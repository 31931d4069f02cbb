/*
 * Shows the day's won battles on a bar with unevenly spaced marks, and puts a copy of a pattern
 * widget at each step. Refresh reads the title's and the player's data and sets everything but the
 * countdown; OnUpdate calls it again when the track changes its width, and writes the countdown
 * about once a second. The buttons grant nothing themselves: they raise events with the battle
 * count of a step. Nothing here refreshes after a claim, so whoever changes the data has to call
 * Refresh.
 */
#include "game/menu/aircraft/daily_battles.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/economy/features.h"
#include "game/menu/base/rewards_screen.h"
#include "game/meta/match/skill_battles.h"
#include "game/meta/store/reward_display.h"
#include "game/publisher/ads.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

void UIElement_SkillTree_DailyBattles_Step::Visit(Fields& v) {
    v("reward", m_Reward);
    v("count", m_Count);
    v("switch", m_Switch);
}
void UIElement_SkillTree_DailyBattles_Step::Set(int i_BattlesToWin, bool i_bReached, bool i_bClaimed,
                                                const UIReward& i_Reward) {
    Bind(m_Count, std::to_string(i_BattlesToWin));
    // Claimed is asked first, because a claimed step has as a rule been reached too: 3 of 3 won
    // and taken gives "claimed", not "reached".
    Bind(m_Switch, "default", i_bClaimed ? "claimed" : i_bReached ? "reached" : "ahead");
    if (m_Reward) m_Reward->SetPossibleReward(i_Reward);
}

void UIElement_SkillTree_DailyBattles::Visit(Fields& v) {
    v("progress", m_Progress);
    v("timer", m_Timer);
    v("bar", m_Bar);
    v("step", m_Pattern);
    v("track", m_Track);
    v("claim", m_ClaimButton);
    v("bonus", m_BonusButton);
    v("bonusBadge", m_BonusBadge);
}
void UIElement_SkillTree_DailyBattles::OnEnabled() {
    m_WhileEnabled.To(m_ClaimButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        // The step is looked up at the click, not remembered from Refresh, so the event names what
        // can be claimed now. With no such step nothing is raised.
        if (const auto* step = SkillBattlesUtility::GetFirstClaimableStep()) m_OnClaimEvent.Raise(step->battlesToWin);
    });
    m_WhileEnabled.To(m_BonusButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        if (const auto* step = SkillBattlesUtility::GetBonusStep()) m_OnBonusEvent.Raise(step->battlesToWin);
    });
    Refresh();
}
// A film waits only once nothing is left to claim, so Refresh never shows both buttons together.
static bool IsFilmWaiting() {
    return !SkillBattlesUtility::GetFirstClaimableStep() && SkillBattlesUtility::GetBonusStep() &&
           Ads::IsAvailable(AdsPlacementType::SkillBattleRewards);
}
// The flags silence only the badge. The bonus button follows IsFilmWaiting alone and stays when
// they are off.
bool UIElement_SkillTree_DailyBattles::TellsOfFilm() {
    return FeaturesFlagsUtility::IsEnabled(Feature::RedDots) &&
           FeaturesFlagsUtility::IsEnabled(Feature::RedDots_SkillBattleRewards) && IsFilmWaiting();
}
void UIElement_SkillTree_DailyBattles::Refresh() {
    const auto& steps = GamePlayFab::Get<PTD_SkillBattleRewards>()->stepRewards;
    const SkillBattles& battles = *GamePlayFab::Get<PUD_SkillBattleRewards>();
    // More battles can be won than the last step asks for: with steps at 1, 3 and 5, seven wins
    // show as 5 of 5. This takes the last step as the highest, so they must be in ascending order.
    // No steps give 0 of 0.
    const int most = steps.empty() ? 0 : steps.back().battlesToWin, won = std::min(battles.progress, most);
    Bind(m_Progress, QLocalization::Format("skill_battle_rewards_progress", won, most));
    const bool bClaim = SkillBattlesUtility::GetFirstClaimableStep() != nullptr;
    BindActive(m_ClaimButton, bClaim);
    BindActive(m_BonusButton, IsFilmWaiting());
    if (m_BonusBadge) m_BonusBadge->SetCounters(TellsOfFilm(), 0);
    UINonLinearProgressBarData marks;
    marks.AddKeyValue(0);
    for (const auto& step : steps) marks.AddKeyValue(float(step.battlesToWin));
    if (m_Bar) {
        m_Bar->SetData(marks);
        m_Bar->Set(float(won)); // nothing without data: what it showed before would be a lie
    }
    if (!m_Pattern || !m_Track) return;
    // Copies are kept and only ever added. If five exist and the data has three steps, the loop
    // below hides the last two.
    while (m_Steps.size() < steps.size())
        m_Steps.emplace_back(CopyBelow(m_Pattern->object(), m_Pattern->transform().parent())
                                 ->GetComponent<UIElement_SkillTree_DailyBattles_Step>());
    BindActive(m_Pattern, false);
    m_SeenWidth = m_Track->width();
    for (size_t i = 0; i < m_Steps.size(); ++i) {
        // Copies made in a later call come from a pattern that is already hidden, so each one
        // needed is switched on here.
        BindActive(m_Steps[i], i < steps.size());
        if (i >= steps.size()) continue;
        const int battlesToWin = steps[i].battlesToWin;
        m_Steps[i]->Set(battlesToWin, won >= battlesToWin, battles.IsStepClaimed(battlesToWin),
                        UIReward(SkillBattlesUtility::GetReward(steps[i])));
        const float at = UINonLinearProgressBarUtility::FromValueToProgressBar(marks, float(battlesToWin));
        // Positions count from the middle of the track: at 0.75 of a width of 400 a step stands at
        // +100, at 0.25 at -100. The same marks as the bar's are used, so the filling meets the
        // step when its battles are won.
        m_Steps[i]->transform().SetLocalPosition({(at - 0.5f) * float(m_SeenWidth), 0, 0});
    }
}
void UIElement_SkillTree_DailyBattles::OnUpdate() {
    // Asked before the timer's early return, so that steps follow a new width at once and not up
    // to a second later.
    if (m_Track && m_Track->width() != m_SeenWidth) Refresh();
    if (Clock::realtime() < m_NextTimer) return;
    m_NextTimer = Clock::realtime() + 1;
    const DateTime now = GameTime::utcNowMain();
    const auto title = GamePlayFab::Get<PTD_SkillBattleRewards>();
    DateTime reset = GamePlayFab::Get<PUD_SkillBattleRewards>()->resetDateTime;
    if (reset.IsMin()) reset = title->NextResetAfter(now); // until the first match nothing was counted
    const int64_t left = reset.unixSeconds() - now.unixSeconds();
    // A reset that is past, or further away than one whole period, gives no sensible countdown, so
    // the label is left empty until the data or the clock fits again.
    Bind(m_Timer,
         left <= 0 || left > title->secondsToReset
             ? ""
             : QLocalization::Format("skill_battle_rewards_timer", TimeUtility::GetFormattedDifference(now, reset)));
}

} // namespace game

template struct engine::Class<game::UIElement_SkillTree_DailyBattles>;
template struct engine::Class<game::UIElement_SkillTree_DailyBattles_Step>;
