// The summary comes after a match. It tells whether it was won or lost and why, what the player and each of his
// aircraft did in it, and what it paid. The aircraft that is looked at stands beside it.
#pragma once

#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll.h"
#include "framework/ui/screens/ui_content.h"
#include "framework/ui/widgets/handles.h"
#include "game/common/namespace.h"
#include "game/records/match_results.h"
#include "game/userdata/match/results.h"

namespace game {

class UIElement_NotificationCounter;
class UIElement_Reward;
class UIElement_Summary_HangarSlots;

class UIContent_Summary : public UIContent {
public:
    // Without results of the match only what it paid is told.
    void SetData(const GameModeResults* i_Results, const PUD_Redeem& i_Redeem);
    EventPort<>& onClaimEvent() { return m_OnClaimEvent.port(); }
    EventPort<>& onScoreboardEvent() { return m_OnScoreboardEvent.port(); }

    void ContentWillAppear() override;
    void ContentDidAppear() override;
    bool ContentBackNavigation() override { return true; }
    void Visit(Fields& v) override;

protected:
    void OnUpdate() override;

private:
    void ShowMatch();
    void ShowAircraft();
    void ShowFilm();
    void WatchFilm();               // for more of what the match paid
    void ShowRewards(float i_Part); // they count up from nothing
    Ref<TextLabel> m_Title, m_Reason, m_AircraftName, m_AircraftLine, m_NoReward, m_FilmLabel;
    Color m_WinColor{1, 1, 1}, m_LoseColor{1, 1, 1};
    Ref<Frame> m_Match; // around the rows that say what he did in it
    Ref<ListView> m_Stats;
    Ref<UIElement_Summary_HangarSlots> m_Slots;
    Ref<FlowTable> m_Rewards;
    Ref<UIElement_Reward> m_Reward;
    std::vector<Ref<UIElement_Reward>> m_Shown;
    Ref<UIElement_NotificationCounter> m_FilmBadge;
    Ref<ZoNGUIButtonHandle> m_ClaimButton, m_ScoreboardButton, m_FilmButton;
    std::optional<GameModeResults> m_Results;
    PUD_Redeem m_Redeem;
    float m_Counted = 0;
    Event<> m_OnClaimEvent, m_OnScoreboardEvent;
};

} // namespace game
