// The leagues' home: the rank that one holds and what is missing to the next, how long the season goes on, and the road of
// trophies with all ranks and rewards.
#pragma once

#include "framework/ui/screens/screen.h"
#include "framework/ui/widgets/timer_display.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/common/namespace.h"
#include "game/menu/base/explanation_popup.h"
#include "game/meta/events/trophies.h"

namespace game {

class UIElement_NotificationCounter;
class UIElement_Reward;
class UIElement_Road;

// A station of the road.
class UIElement_Leagues_Trophies_Entry : public UIElementBase {
public:
    using OnClaim = std::function<void(const TrophiesReward& i_Entry)>;
    void SetData(const TrophiesReward& i_Entry, const std::string& i_SeasonId, OnClaim i_OnClaim);
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    std::function<void()> m_Claim;
    Ref<UISwitchController> m_Switch; // layers "kind": rank, reward; "state": locked, reached, claimed; "rankState"
    Ref<UISwitchController> m_Medal;
    Ref<TextLabel> m_Needed, m_RankName;
    Ref<UIElement_Reward> m_Reward;
    Ref<SceneObject> m_Once; // it does not come again with the next season
    Ref<ZoNGUIButtonHandle> m_ClaimButton;
    Listening m_WhileEnabled;
};

class UIContent_Leagues_Trophies : public UIContent_Screen {
public:
    void SetLeaguesSeasonId(std::string i_SeasonId) { m_SeasonId = std::move(i_SeasonId); } // before it is shown
    EventPort<>& onRanksInfoEvent() { return m_OnRanksInfoEvent.port(); }
    EventPort<>& onLeaderboardEvent() { return m_OnLeaderboardEvent.port(); }
    EventPort<const TrophiesReward&>& onClaimTrophiesRewardEvent() { return m_OnClaimTrophiesRewardEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void Refresh(); // what the player has; the road stays where it is
    std::string m_SeasonId;
    std::vector<TrophiesReward> m_Entries;
    Ref<UISwitchController> m_Medal;
    Ref<TextLabel> m_RankName, m_NextRank, m_FirstBattle;
    Ref<Gauge> m_NextRankBar;
    Ref<UIElement_TimerDisplay> m_Timer;
    Ref<UIElement_Road> m_Road;
    Ref<ZoNGUIButtonHandle> m_MedalButton, m_RanksButton, m_LeaderboardsButton;
    Ref<UIElement_NotificationCounter> m_MasteriesBadge; // what waits behind the way to the tables
    Ref<ZoNGUIButtonHandle> m_FameShopButton;            // there while the market has such a page
    Ref<FlowTable> m_Buttons;
    double m_NextTime = 0;
    Event<> m_OnRanksInfoEvent, m_OnLeaderboardEvent;
    Event<const TrophiesReward&> m_OnClaimTrophiesRewardEvent;
};

class UIContent_Leagues_ExplanationPopup : public UIContent_ExplanationPopup {};

std::string DescribeNextRank(); // "45 more trophies: Pilot"
// How long a season goes on, on screens that are about it. Twice a second is enough.
void ShowSeasonTime(UIElement_TimerDisplay* io_Timer, const std::string& i_SeasonId, double& io_NextTime);

} // namespace game
