/*
 * Turns the trophy progress handed to SetData into a label, bar, badge, tooltip and button state,
 * each part being optional. Clicks are only passed on through onButtonClick, so claiming a reward
 * or opening the table is left to whoever listens. The click subscription lasts from OnEnabled to
 * OnDisabled.
 */
#include "game/menu/aircraft/trophies_widget.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/economy/features.h"
#include "game/meta/events/leagues.h"
#include "game/meta/store/reward_display.h"

namespace game {

void UIElement_AircraftTrophiesInfo::Visit(Fields& v) {
    v("progressLabel", m_ProgressLabel);
    v("progressBar", m_ProgressBar);
    v("notification", m_NotificationCounter);
    v("button", m_Button);
    v("tip", m_Tip);
}
void UIElement_AircraftTrophiesInfo::OnEnabled() {
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnButtonClick.Raise(); });
}
bool UIElement_AircraftTrophiesInfo::HasTable() {
    return FeaturesFlagsUtility::IsEnabled(Feature::Leagues) && LeaguesUtility::AreLeaderboardsAccessible();
}
void UIElement_AircraftTrophiesInfo::SetData(const MasteriesUtility::Progress& i_Progress) {
    const std::string now = AppUtils::PrintAmount(i_Progress.trophies);
    const auto& next = i_Progress.next;
    const bool bOnTheWay = next && i_Progress.claimable == 0; // what waits is reached already
    // With 40 trophies of 100 needed the label has both numbers; once a reward waits, or none is
    // left, it has 40 alone.
    Bind(m_ProgressLabel, bOnTheWay ? now + "/" + AppUtils::PrintAmount(i_Progress.needed) : now);
    Bind(m_ProgressBar, next ? i_Progress.part : 0);
    // A click must lead somewhere: to a waiting reward, or else to the leaderboard.
    if (m_Button) m_Button->SetIsEnabled((next && i_Progress.claimable > 0) || HasTable());
    if (m_NotificationCounter) m_NotificationCounter->SetCounters(0, i_Progress.claimable);
    if (!m_Tip) return;
    // A next step without a reward gets the same text as no next step, which also keeps the
    // dereference below valid.
    if (!next || !next->reward) return m_Tip->SetText(QLocalization::Get("mastery_tip_done"));
    m_Tip->SetText(QLocalization::Format(i_Progress.claimable > 0 ? "mastery_tip_waits" : "mastery_tip_next",
                                         AppUtils::PrintAmount(i_Progress.needed),
                                         RewardDisplay::GetNameAndAmount(UIReward(*next->reward))));
}

} // namespace game

template struct engine::Class<game::UIElement_AircraftTrophiesInfo>;
