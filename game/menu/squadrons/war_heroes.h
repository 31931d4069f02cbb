// Who has done how much in a war: the people of both squadrons in one table, or of one of them alone. A click opens a profile.
#pragma once

#include "engine/ui/scroll.h"
#include "framework/ui/widgets/toggles.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/menu/base/awaited_answer.h"
#include "game/meta/squadrons/squadron_wars.h"
#include "game/results/squadrons/squadron_results.h"

namespace game {

class UIElement_SquadronWar_Leaderboard : public UIElementBase {
public:
    void SetWar(const PUD_MilestoneEvent& i_War);
    void BeginVisit(); // with everybody, from the top; until the answer is there it says that it loads
    void SetRanking(std::vector<SquadronWarLeaderboardEntry> i_Entries);
    void TellFailure(); // what is there stays
    EventPort<>& onRetryEvent() { return m_Answer->onRetryEvent(); }
    void Visit(Fields& v) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override { m_WhileEnabled.Stop(); }

private:
    enum class Side { Both, Own, Opponent }; // as the tabs stand
    void Refresh();
    std::string Describe(const SquadronWarLeaderboardEntry& i_Entry, Side i_Shown) const;
    void OpenProfile(int i_Row);
    int32_t m_PointsForShare = 0;
    bool m_bOver = false, m_bKnown = false;
    Ref<UIElement_AwaitedAnswer> m_Answer;
    std::vector<SquadronWarLeaderboardEntry> m_Entries, m_Shown;
    Ref<UIElement_Tabs> m_Sides;
    Ref<TextLabel> m_Own, m_Opponent; // the names on their tabs
    Ref<ListView> m_List;
    Listening m_WhileEnabled;
};

} // namespace game
