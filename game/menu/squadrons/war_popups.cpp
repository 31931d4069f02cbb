/*
 * Fills the popup that lists what a war's targets bring. Tell loads the popup, turns the rules
 * into cumulative rows with RowsOf and hands each row to a row widget, which marks the held
 * targets and shows the merged rewards. Nothing is kept between two calls, so the popup always
 * follows the rules it was last given.
 */
#include "game/menu/squadrons/war_popups.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/economy/store/rewards.h"
#include "game/menu/base/reward_cards.h"
#include "game/meta/squadrons/squadron_wars.h"

#include <algorithm>

namespace game {

void UIElement_SquadronWar_RewardsRow::Visit(Fields& v) {
    v("targets", m_Targets);
    v("names", m_Names);
    v("rewards", m_Rewards);
}
// Targets and names are matched by index. With three targets and held = 2, the first two are
// "conquered" and the third is "default"; widgets beyond the data are hidden.
void UIElement_SquadronWar_RewardsRow::SetData(const Data& i_Data) {
    for (size_t i = 0; i < m_Targets.size(); ++i) {
        const bool bThere = i < i_Data.targets.size();
        BindActive(m_Targets[i], bThere);
        if (!bThere || !m_Targets[i]) continue;
        m_Targets[i]->SetState(int(i) < i_Data.held ? "conquered" : "default");
        if (i < m_Names.size()) Bind(m_Names[i], SquadronWarsUtility::GetTargetName(i_Data.targets[i]));
    }
    if (m_Rewards) m_Rewards->SetRewards(i_Data.rewards);
}

void UIContent_SquadronWar_Targets_RewardsPopup::Visit(Fields& v) {
    UIContent_ExplanationPopup::Visit(v);
    v("explanation", m_Explanation);
    v("rows", m_Rows);
    v("table", m_Table);
    v("empty", m_Empty);
}
std::vector<UIElement_SquadronWar_RewardsRow::Data> UIContent_SquadronWar_Targets_RewardsPopup::RowsOf(
    const MilestoneEvent::SquadronWar& i_Rules) {
    std::vector<UIElement_SquadronWar_RewardsRow::Data> rows;
    // One running row is copied at each step, so its rewards add up from target to target.
    UIElement_SquadronWar_RewardsRow::Data row;
    for (const auto& target : i_Rules.targets) row.targets.push_back(target.id);
    for (const auto& target : i_Rules.targets) {
        ++row.held;
        row.rewards.insert(row.rewards.end(), target.rewards.begin(), target.rewards.end());
        RewardUtility::MergeRewards(row.rewards);
        // A row without rewards is left out, yet its target stays counted: if the first brings
        // nothing, the first row kept has held = 2.
        if (!row.rewards.empty()) rows.push_back(row);
    }
    std::reverse(rows.begin(), rows.end());
    return rows;
}
void UIContent_SquadronWar_Targets_RewardsPopup::Tell(const MilestoneEvent::SquadronWar& i_Rules,
                                                      int32_t i_RequiredPoints) {
    auto* popup = UIManager::GetOrLoadContentByTypeMain<UIContent_SquadronWar_Targets_RewardsPopup>();
    if (!popup) return;
    popup->ShowImmediate();
    const auto rows = RowsOf(i_Rules);
    UIBinder::Bind(popup->m_Explanation,
                   QLocalization::Format("squadron_war_rewards_popup_explanation", i_RequiredPoints));
    UIBinder::BindActive(popup->m_Empty, rows.empty());
    // Surplus widgets are hidden, since the popup may have shown more rows before. If there are
    // fewer widgets than rows, the last and poorest rows are dropped.
    for (size_t i = 0; i < popup->m_Rows.size(); ++i) {
        UIBinder::BindActive(popup->m_Rows[i], i < rows.size());
        if (popup->m_Rows[i] && i < rows.size()) popup->m_Rows[i]->SetData(rows[i]);
    }
    if (popup->m_Table) popup->m_Table->Reposition();
}

} // namespace game

template struct engine::Class<game::UIContent_SquadronWar_ExplanationPopup>;
template struct engine::Class<game::UIElement_SquadronWar_RewardsRow>;
template struct engine::Class<game::UIContent_SquadronWar_Targets_RewardsPopup>;
