/*
 * Lists every rank of the title data in a grid and keeps the season time current while the screen
 * is visible. The entries are filled anew each time the screen is about to appear, from the
 * player's rank and trophies at that moment, and are not updated while it stays open.
 */
#include "game/menu/events/ranks_screen.h"

#include "engine/objects/fields.h"
#include "framework/ui/widgets/provide.h"
#include "game/menu/events/trophies_screen.h"
#include "game/meta/events/trophies.h"

namespace game {

void UIElement_Leagues_Ranks_Entry::Visit(Fields& v) {
    v("switch", m_Switch);
    v("medal", m_Medal);
    v("name", m_Name);
    v("trophiesRange", m_TrophiesRange);
}
void UIElement_Leagues_Ranks_Entry::SetData(const PTD_LeaguesRank& i_Rank) {
    const auto own = TrophiesUtility::GetRank();
    // The own rank is tested first, since its minimum is reached as well. With 300 trophies and
    // ranks from 100, 250 and 500, the one from 250 is "highlight", the one from 100 "default" and
    // the one from 500 "locked".
    Bind(m_Switch, "status",
         own && own->id == i_Rank.id                                ? "highlight"
         : TrophiesUtility::GetRankTrophies() >= i_Rank.minTrophies ? "default"
                                                                    : "locked");
    Bind(m_Medal, "default", i_Rank.assetKey);
    Bind(m_Name, TrophiesUtility::GetLeaguesRankName(i_Rank.id));
    Bind(m_TrophiesRange, TrophiesUtility::GetTrophiesRange(i_Rank));
}

void UIContent_Leagues_Ranks::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("timer", m_Timer);
    v("grid", m_Grid);
    v("rank", m_Shown);
}
void UIContent_Leagues_Ranks::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    m_NextTime = 0;
    ShowSeasonTime(m_Timer.get(), m_SeasonId, m_NextTime);
    if (!m_Grid) return;
    const PTD_LeaguesRanks& ranks = *GamePlayFab::Get<PTD_LeaguesRanks>();
    Provide(m_Shown, size_t(ranks.entriesCount()));
    // Runs over the widgets, not the ranks, so that any widget beyond the last rank is hidden.
    for (int i = 0; i < int(m_Shown.size()); ++i) {
        UIBinder::BindActive(m_Shown[size_t(i)], i < ranks.entriesCount());
        if (const auto rank = ranks.GetEntryByIndex(i)) m_Shown[size_t(i)]->SetData(*rank);
    }
    // Comes after showing and hiding, so that the grid is laid out for the final set of entries.
    m_Grid->Reposition();
}
void UIContent_Leagues_Ranks::OnUpdate() {
    UIContent_Screen::OnUpdate();
    if (currentTargetState() == TargetState::Visible) ShowSeasonTime(m_Timer.get(), m_SeasonId, m_NextTime);
}

} // namespace game

template struct engine::Class<game::UIElement_Leagues_Ranks_Entry>;
template struct engine::Class<game::UIContent_Leagues_Ranks>;
