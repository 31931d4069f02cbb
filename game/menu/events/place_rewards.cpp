/*
 * Turns a place reward table into list rows and marks the one row whose entry covers the own
 * place. Begin, SetRewards and SetOwnPlace end in the same refill, so the table and the place may
 * arrive in either order, and the later one draws the rows with both.
 */
#include "game/menu/events/place_rewards.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "game/menu/base/reward_cards.h"

namespace game {

const char* PlacementStateOf(int i_Place) {
    return i_Place == 1 ? "first" : i_Place == 2 ? "second" : i_Place == 3 ? "third" : "default";
}

void UIElement_Leaderboard_RankingRewardRow::Visit(Fields& v) {
    v("switch", m_Switch);
    v("placement", m_Placement);
    v("rewards", m_Rewards);
}
void UIElement_Leaderboard_RankingRewardRow::SetRow(const PTD_PlaceRewardsEntry::Value& i_Row, bool i_bOwn) {
    const int from = i_Row.places.from, to = i_Row.places.to;
    // Only a row for a single place can have a medal state: 2 to 2 gives "second" and the text
    // "2", while 1 to 3 gives "default" and "1 - 3".
    Bind(m_Switch, "placement", from == to ? PlacementStateOf(from) : "default");
    Bind(m_Switch, "highlight", i_bOwn ? "highlighted" : "default");
    Bind(m_Placement, from == to ? Format("{0}", from) : Format("{0} - {1}", from, to));
    if (m_Rewards) m_Rewards->SetRewards(i_Row.rewards);
}

void UIElement_Leaderboard_RankingRewards::Visit(Fields& v) {
    v("list", m_List);
}
void UIElement_Leaderboard_RankingRewards::Begin(std::shared_ptr<const PTD_PlaceRewardsEntry> i_Rewards) {
    // Reset before SetRewards, which refills with this value; otherwise the place from an earlier
    // showing would be marked.
    m_OwnPlace = 0;
    SetRewards(std::move(i_Rewards));
    if (m_List) m_List->Show(0);
}
void UIElement_Leaderboard_RankingRewards::SetRewards(std::shared_ptr<const PTD_PlaceRewardsEntry> i_Rewards) {
    m_Rewards = std::move(i_Rewards);
    SetOwnPlace(m_OwnPlace);
}
void UIElement_Leaderboard_RankingRewards::SetOwnPlace(int i_Place) {
    m_OwnPlace = i_Place;
    if (!m_List) return;
    m_List->Fill<UIElement_Leaderboard_RankingRewardRow>(
        m_Rewards ? int(m_Rewards->values.size()) : 0, [this](UIElement_Leaderboard_RankingRewardRow& row, int i) {
            const PTD_PlaceRewardsEntry::Value& value = m_Rewards->values[size_t(i)];
            // Compared by address, so the looked-up entry must come from this same table object.
            // Place 0 marks nothing.
            row.SetRow(value, m_OwnPlace > 0 && &value == m_Rewards->GetEntryValueByPlace(m_OwnPlace));
        });
}

} // namespace game

template struct engine::Class<game::UIElement_Leaderboard_RankingRewardRow>;
template struct engine::Class<game::UIElement_Leaderboard_RankingRewards>;
