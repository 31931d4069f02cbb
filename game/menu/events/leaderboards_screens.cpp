/*
 * Runs the frame around the league tables and two of the boards inside it. The frame shows the
 * season's time, counts waiting mastery rewards on a badge and reports tab clicks; it does not
 * switch boards itself. A board fills its texts in ContentWillAppear and then either shows its
 * table empty or asks the backend, depending on HasWon. The season id has to be set before frame
 * and boards appear, as ContentWillAppear already uses it.
 */
#include "game/menu/events/leaderboards_screens.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "game/menu/events/leaderboard.h"
#include "game/menu/events/place_rewards.h"
#include "game/menu/events/trophies_screen.h"
#include "game/meta/hangar/masteries.h"
#include "game/requests/functions/events.h"
#include "game/results/events/league_results.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

// --- the frame ---

using Layout = UIContent_Leagues_Leaderboards_Main::Layout;

void UIContent_Leagues_Leaderboards_Main::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("timer", m_Timer);
    // The tabs are stored by layout: the key seasonTab belongs to AllPlayers, rankTab to
    // RankPlayers.
    v("seasonTab", m_Tabs[int(Layout::AllPlayers)]);
    v("rankTab", m_Tabs[int(Layout::RankPlayers)]);
    v("aircraftTab", m_Tabs[int(Layout::Aircrafts)]);
    v("aircraftBadge", m_AircraftBadge);
}
void UIContent_Leagues_Leaderboards_Main::SetLayout(Layout i_Layout) {
    for (int i = 0; i < 3; ++i)
        if (m_Tabs[i]) m_Tabs[i]->SetSelected(i == int(i_Layout));
}
void UIContent_Leagues_Leaderboards_Main::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    // Reset so that a value from an earlier showing does not carry over; OnUpdate passes the same
    // variable on.
    m_NextTime = 0;
    ShowSeasonTime(m_Timer.get(), m_SeasonId, m_NextTime);
}
void UIContent_Leagues_Leaderboards_Main::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // Takes any arguments, so that it can serve the change event and also be called directly.
    auto count = [this](const auto&...) {
        if (m_AircraftBadge) m_AircraftBadge->SetCounters(0, MasteriesUtility::CountAllClaimable());
    };
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftMasteries>()->onChangedEvent(), count);
    // The event tells of changes, so the first count is made here.
    count();
    // A click only raises the layout; the selected tab changes when SetLayout is called. i is
    // captured by value, so each tab keeps its own number.
    for (int i = 0; i < 3; ++i)
        m_WhileShown.To(m_Tabs[i], &UIElement_Tab::onTabClickEvent,
                        [this, i](UIElement_Tab&) { m_OnLayoutSelectedEvent.Raise(Layout(i)); });
}
void UIContent_Leagues_Leaderboards_Main::OnUpdate() {
    UIContent_Screen::OnUpdate();
    if (currentTargetState() == TargetState::Visible) ShowSeasonTime(m_Timer.get(), m_SeasonId, m_NextTime);
}

// --- the boards ---

void UIContent_Leagues_Board::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("leaderboard", m_Leaderboard);
}
// False both without a record of the season and with a score of 0.
bool UIContent_Leagues_Board::HasWon() const {
    const auto season = GamePlayFab::Get<PUD_LeaguesSeasons>()->GetById(m_SeasonId);
    return season && season->score > 0;
}
Json UIContent_Leagues_Board::PlaceRange() {
    return Json::Object({{"from", 1}, {"to", 100}});
}

void UIContent_Leagues_Leaderboards_RankPlayers::Visit(Fields& v) {
    UIContent_Leagues_Board::Visit(v);
    v("medal", m_Medal);
    v("rankName", m_RankName);
    v("nextRank", m_NextRank);
}
void UIContent_Leagues_Leaderboards_RankPlayers::ContentWillAppear() {
    UIContent_Leagues_Board::ContentWillAppear();
    const auto rank = TrophiesUtility::GetRank();
    const std::string name = rank ? TrophiesUtility::GetLeaguesRankName(rank->id) : "";
    UIBinder::Bind(m_Title, QLocalization::Format("leagues_rank_leaderboard_title", name));
    UIBinder::Bind(m_Medal, "default", rank ? rank->assetKey : "");
    UIBinder::Bind(m_RankName, name);
    UIBinder::Bind(m_NextRank, DescribeNextRank());
    if (!m_Leaderboard) return;
    m_Leaderboard->SetEmptyText(QLocalization::Get("league_season_leaderboard_empty"));
    // Without a score nothing is asked. The empty text is set beforehand, as ShowEmpty only
    // switches the state.
    if (!HasWon()) return m_Leaderboard->ShowEmpty();
    // No seasonId goes with this request, unlike in the AllPlayers board.
    m_Leaderboard->Ask<GetLeaguesSeasonLeaderboardResult>(PlayFabHandlers::Main::GetRankLeaderboard,
                                                          Json::Object({{"placeRange", PlaceRange()}}));
}

void UIContent_Leagues_Leaderboards_AllPlayers::Visit(Fields& v) {
    UIContent_Leagues_Board::Visit(v);
    v("placeRewards", m_PlaceRewards);
}
void UIContent_Leagues_Leaderboards_AllPlayers::ContentWillAppear() {
    UIContent_Leagues_Board::ContentWillAppear();
    UIBinder::Bind(m_Title, QLocalization::Get("league_season_leaderboard_title"));
    // Stands before the early returns, so that the rewards are handed over even for a player
    // without a score.
    if (m_PlaceRewards) m_PlaceRewards->Begin(LeaguesUtility::GetSeasonPlaceRewards(m_SeasonId));
    if (!m_Leaderboard) return;
    m_Leaderboard->SetEmptyText(QLocalization::Get("league_season_leaderboard_empty"));
    if (!HasWon()) return m_Leaderboard->ShowEmpty();
    m_Leaderboard->Ask<GetLeaguesSeasonLeaderboardResult>(
        PlayFabHandlers::Main::GetLeagueSeasonLeaderboard,
        Json::Object({{"seasonId", m_SeasonId}, {"placeRange", PlaceRange()}}));
}
void UIContent_Leagues_Leaderboards_AllPlayers::ContentDidAppear() {
    UIContent_Leagues_Board::ContentDidAppear();
    // The event comes only with rows, so after ShowEmpty no own place is passed on.
    m_WhileShown.To(m_Leaderboard, &UIElement_Leaderboard::onShownEvent, [this] {
        if (m_PlaceRewards) m_PlaceRewards->SetOwnPlace(m_Leaderboard->leaderboard().myPlayerEntry.place);
    });
}

} // namespace game

template struct engine::Class<game::UIContent_Leagues_Leaderboards_Main>;
template struct engine::Class<game::UIContent_Leagues_Board>;
template struct engine::Class<game::UIContent_Leagues_Leaderboards_RankPlayers>;
template struct engine::Class<game::UIContent_Leagues_Leaderboards_AllPlayers>;
