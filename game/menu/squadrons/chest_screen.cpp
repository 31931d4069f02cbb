/*
 * Draws the squadron's chest as a small card, as a row for each level and as a whole page. The
 * page's Refresh reads the chest from info() and its rules from the title data, then hands them to
 * the card, the state text, the contributors and the levels. The card keeps a copy of its data, so
 * that it can renew its timer each second without the page. Claiming is not done here: the button
 * raises an event.
 */
#include "game/menu/squadrons/chest_screen.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/reward_cards.h"
#include "game/menu/squadrons/squadron_widgets.h"
#include "game/meta/events/tasks.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/application_context.h"

namespace game {

void UIElement_SquadronChest::Visit(Fields& v) {
    v("sign", m_Sign);
    v("level", m_Level);
    v("progress", m_Progress);
    v("bar", m_Bar);
    v("timer", m_Timer);
    v("button", m_Button);
}
void UIElement_SquadronChest::OnEnabled() {
    // The card only passes the click on. The chat screen opens the chest tab with it, while the
    // chest page does not listen.
    m_WhileEnabled.To(m_Button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClickEvent.Raise(); });
}
void UIElement_SquadronChest::SetData(const SquadronChestBasicInfo& i_Chest) {
    // Kept as a copy because ShowTime reads it again long after this call.
    m_Chest = i_Chest;
    const auto progress = SquadronsUtility::GetChestProgress(m_Chest);
    if (m_Sign) m_Sign->SetShape("icon " + SquadronsUtility::GetChestSign(m_Chest.id));
    Bind(m_Level, SquadronsUtility::GetChestLevelName(m_Chest.level));
    Bind(m_Progress, AppUtils::PrintAmount(progress.points) + " / " + AppUtils::PrintAmount(progress.required));
    Bind(m_Bar, progress.share);
    // Called at once, or the timer would show the former chest until the next tick of OnUpdate.
    ShowTime();
}
void UIElement_SquadronChest::ShowTime() {
    const char* words = m_Chest.IsBeingFilled()                          ? "squadrons_chest_timer_active"
                        : m_Chest.state == SquadronChestState::Claimable ? "squadrons_chest_timer_claimable"
                                                                         : "squadrons_chest_timer_inactive";
    const DateTime now = GameTime::utcNowMain();
    // Without a time for the next state both ends are now, and the difference is zero.
    const DateTime next = m_Chest.nextStateTimestamp.value_or(now);
    Bind(m_Timer, QLocalization::Format(words, TimeUtility::GetFormattedDifference(now, next)));
}
void UIElement_SquadronChest::OnUpdate() {
    // The words and the time are renewed once a second. A new state arrives only through SetData,
    // as ShowTime works on the copy.
    if (Clock::realtime() < m_NextTime) return;
    m_NextTime = Clock::realtime() + 1;
    ShowTime();
}

void UIElement_SquadronChestLevel::Visit(Fields& v) {
    v("level", m_Level);
    v("points", m_Points);
    v("rewards", m_Rewards);
    v("reached", m_Reached);
}
void UIElement_SquadronChestLevel::SetData(const PTD_SquadronsChest::Level& i_Level, bool i_bReached) {
    Bind(m_Level, std::to_string(i_Level.level));
    Bind(m_Points, AppUtils::PrintAmount(i_Level.requiredPoints));
    BindActive(m_Reached, i_bReached);
    if (m_Rewards) m_Rewards->SetRewards(i_Level.rewards);
}

void UIContent_Squadrons_Chest::Visit(Fields& v) {
    SquadronPage::Visit(v);
    v("chest", m_Chest);
    v("state", m_State);
    v("activities", m_Activities);
    v("claimButton", m_ClaimButton);
    v("contributors", m_Contributors);
    v("levels", m_Levels);
}
void UIContent_Squadrons_Chest::ContentDidAppear() {
    SquadronPage::ContentDidAppear();
    m_WhileShown.To(m_ClaimButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClaimEvent.Raise(); });
}

// Picks the text for the player's own standing; i_Mine is -1 for who is no contributor. With a
// least of 50, an Active chest gives "squadrons_chest_more" at 30 points and
// "squadrons_chest_enough" at 50. In the states left after the first three, -1 gives
// "squadrons_chest_elsewhere", 30 "squadrons_chest_too_little" and 50 "squadrons_chest_taken". The
// test for a negative number must come before the one against i_Least, which would catch it as
// well.
static const char* DescribeState(const SquadronChestBasicInfo& i_Basic, int32_t i_Mine, int32_t i_Least) {
    using State = SquadronChestState;
    if (i_Basic.state == State::Active) return i_Mine >= i_Least ? "squadrons_chest_enough" : "squadrons_chest_more";
    if (i_Basic.state == State::ActiveContributionLocked) return "squadrons_chest_locked";
    if (i_Basic.state == State::Claimable) return "squadrons_chest_closed";
    if (i_Mine < 0) return "squadrons_chest_elsewhere";
    return i_Mine < i_Least ? "squadrons_chest_too_little" : "squadrons_chest_taken";
}
void UIContent_Squadrons_Chest::Refresh() {
    // Defaults stand in for absent data, so the lines below need no checks for it.
    const SquadronChestInfo chest = info().chestInfo.value_or(SquadronChestInfo());
    const SquadronChestBasicInfo basic = chest.basicInfo.value_or(SquadronChestBasicInfo());
    const auto definition = GamePlayFab::Get<PTD_SquadronsChests>()->GetChestById(basic.id);
    const int32_t least = definition ? definition->minPointsThreshold : 0;
    const auto* mine = chest.FindContributor(ApplicationContext::userMain()->userId());
    if (m_Chest) m_Chest->SetData(basic);
    // The choice of text needs -1 to tell an absent contributor from one with 0 points, but the
    // number that is printed never falls below 0.
    UIBinder::Bind(m_State, QLocalization::Format(DescribeState(basic, mine ? mine->points : -1, least), least,
                                                  mine ? std::max(mine->points, 0) : 0));
    UIBinder::BindActive(m_ClaimButton, basic.state == SquadronChestState::Claimable);
    ShowContributors(chest, least);
    // The parts above manage without a definition, with a least of 0. The activities and levels
    // are read from it and cannot.
    if (!definition) return;

    UIBinder::Bind(m_Activities, TasksUtility::ListWithPoints(definition->activities));
    if (m_Levels)
        m_Levels->Fill<UIElement_SquadronChestLevel>(
            int(definition->levels.size()), [definition, basic](UIElement_SquadronChestLevel& row, int i) {
                const PTD_SquadronsChest::Level& level = definition->levels[size_t(i)];
                // A chest at level 3 marks the rows of levels 1, 2 and 3 as reached.
                row.SetData(level, level.level <= basic.level);
            });
}
void UIContent_Squadrons_Chest::ShowContributors(const SquadronChestInfo& i_Chest, int32_t i_Least) {
    if (!m_Contributors) return;
    m_Contributors->Fill<UIElement_SquadronPerson>(
        int(i_Chest.contributors.size()),
        [contributors = i_Chest.contributors, i_Least](UIElement_SquadronPerson& row, int i) {
            const SquadronChestContributor& one = contributors[size_t(i)];
            // Who has left is told first, whatever his points. For the others, with a least of 50:
            // below 0 reads as later and shows "-", 30 reads as missing, and 50 has no detail.
            const bool bGone = one.member.role == SquadronRole::None;
            // Who has not given enough yet reads in his row what is missing.
            const std::string detail = bGone                  ? QLocalization::Get("squadrons_member_gone")
                                       : one.points < 0       ? QLocalization::Get("squadrons_chest_member_later")
                                       : one.points < i_Least ? QLocalization::Get("squadrons_chest_member_missing")
                                                              : "";
            // The place is the position in the list as it came; nothing is sorted here.
            row.SetData({.place = i + 1,
                         .player = one.member.player,
                         .role = one.member.role,
                         .detail = detail,
                         .value = one.points < 0 ? "-" : AppUtils::PrintAmount(one.points),
                         .end = "points",
                         .bHighlighted = one.member.player.playerId == ApplicationContext::userMain()->userId()});
        });
}

} // namespace game

template struct engine::Class<game::UIElement_SquadronChest>;
template struct engine::Class<game::UIElement_SquadronChestLevel>;
template struct engine::Class<game::UIContent_Squadrons_Chest>;
