// This widget lists what the places of a table bring. It stands beside the table, and marks the row that one's own
// place belongs to.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/titledata/store/place_rewards.h"

namespace game {

class UIElement_Rewards;

class UIElement_Leaderboard_RankingRewardRow : public UIElementBase {
public:
    void SetRow(const PTD_PlaceRewardsEntry::Value& i_Row, bool i_bOwn);
    void Visit(Fields& v) override;

private:
    Ref<UISwitchController> m_Switch; // layers "placement": first, second, third, default; "highlight"
    Ref<TextLabel> m_Placement;
    Ref<UIElement_Rewards> m_Rewards;
};

class UIElement_Leaderboard_RankingRewards : public UIElementBase {
public:
    // For a page that opens: no row is marked until its table has come with a place.
    void Begin(std::shared_ptr<const PTD_PlaceRewardsEntry> i_Rewards);
    void SetRewards(std::shared_ptr<const PTD_PlaceRewardsEntry> i_Rewards); // without an entry the list is empty
    void SetOwnPlace(int i_Place);                                           // 0: in none yet
    void Visit(Fields& v) override;

private:
    Ref<ListView> m_List;
    std::shared_ptr<const PTD_PlaceRewardsEntry> m_Rewards;
    int m_OwnPlace = 0;
};

const char* PlacementStateOf(int i_Place); // of the layer "placement"

} // namespace game
