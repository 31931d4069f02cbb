/*
 * Draws the trophy road of one league season and the texts around it, and keeps them in step with
 * the player's data while the screen is shown. ContentWillAppear builds the list of entries and
 * one station for each, then Refresh works out rank, progress and goal from that list;
 * ContentDidAppear calls Refresh again whenever the underlying player data changes. The season id
 * has to be set before the screen appears, since titles, entries and states are all derived from
 * it. A click on a station claims nothing here: it goes through the station's callback to an event
 * that the owner of the screen listens to.
 */
#include "game/menu/events/trophies_screen.h"

#include "engine/objects/fields.h"
#include "engine/time/clock.h"
#include "framework/backend/hosted_backend.h"
#include "framework/runtime/localization.h"
#include "game/common/formats.h"
#include "game/common/game_time.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/events/road.h"
#include "game/meta/hangar/masteries.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/match/results.h"
#include "game/visuals/widgets/notification_counter.h"

namespace game {

using LeaguesUtility::RewardState;

// The caller keeps io_NextTime between calls, so this may be called every frame: until that moment
// it returns at once. A caller that wants the text at once sets it to 0.
void ShowSeasonTime(UIElement_TimerDisplay* io_Timer, const std::string& i_SeasonId, double& io_NextTime) {
    if (!io_Timer || Clock::realtime() < io_NextTime) return;
    io_NextTime = Clock::realtime() + 0.5;
    const auto season = LeaguesUtility::GetSeasonById(i_SeasonId);
    // A season that is not found counts as 0 seconds left and so takes the same way as one that
    // has ended.
    const float left = season ? LeaguesUtility::GetSeasonSecondsToEnd(*season, GameTime::utcNowMain()) : 0;
    io_Timer->SetEndedText(QLocalization::Get("league_season_ended"));
    if (left <= 0) return io_Timer->SetEndedTimerLayout();
    const std::string time = AppUtils::FormatPrettyTime(int64_t(left), AppUtils::PrettyTimeFormat::Two_Major);
    io_Timer->SetActiveTimerLayout();
    io_Timer->SetTimerText(QLocalization::Format("league_season_ends_in", time));
}

// Two counts are at work: the next rank is looked up with the rank trophies, the distance with
// those held now. With 500 rank trophies, 450 held and the next rank at 600, the text asks for 150
// more, not 100.
std::string DescribeNextRank() {
    // Who keeps a rank for ever may hold fewer trophies by now than it took.
    const int32_t held = GamePlayFab::Get<PUD_Trophies>()->trophies;
    const auto next = TrophiesUtility::GetNextLeaguesRankAt(TrophiesUtility::GetRankTrophies());
    return next ? QLocalization::Format("leagues_to_next_rank", AppUtils::PrintAmount(next->minTrophies - held),
                                        TrophiesUtility::GetLeaguesRankName(next->id))
                : QLocalization::Get("leagues_highest_rank");
}

// --- a station ---

void UIElement_Leagues_Trophies_Entry::Visit(Fields& v) {
    v("switch", m_Switch);
    v("needed", m_Needed);
    v("medal", m_Medal);
    v("rankName", m_RankName);
    v("reward", m_Reward);
    v("once", m_Once);
    v("claimButton", m_ClaimButton);
}
void UIElement_Leagues_Trophies_Entry::OnEnabled() {
    // The callback is looked up at the click and not when listening begins, so the station may be
    // enabled before SetData has run; until then a click does nothing.
    m_WhileEnabled.To(m_ClaimButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_Claim ? m_Claim() : void(); });
}

// Gives the name of a layer of the "state" switch, which Refresh also reads to tell what can be
// taken. The result is a C string, so callers wrap it in a string_view to compare the text and not
// the address.
static const char* StateOf(const TrophiesReward& i_Entry, const std::string& i_SeasonId) {
    // An entry without a reward has nothing to claim, so it knows just two states, decided by the
    // rank trophies alone.
    if (!i_Entry.reward) return TrophiesUtility::GetRankTrophies() >= i_Entry.minTrophies() ? "reached" : "locked";
    const auto season = GamePlayFab::Get<PUD_LeaguesSeasons>()->GetById(i_SeasonId);
    const RewardState state = LeaguesUtility::GetRewardState(*i_Entry.reward, season.get());
    return state == RewardState::Claimed ? "claimed" : state == RewardState::Reached ? "reached" : "locked";
}
void UIElement_Leagues_Trophies_Entry::SetData(const TrophiesReward& i_Entry, const std::string& i_SeasonId,
                                               OnClaim i_OnClaim) {
    // The entry is captured by copy, so a later click does not depend on the reference that was
    // passed in.
    m_Claim = [i_Entry, onClaim = std::move(i_OnClaim)] { onClaim(i_Entry); };
    Bind(m_Needed, AppUtils::PrintAmount(i_Entry.minTrophies()));
    Bind(m_Switch, "kind", i_Entry.rank ? "rank" : "reward");
    Bind(m_Switch, "state", StateOf(i_Entry, i_SeasonId));
    // The rank goes first: an entry that has one is drawn as a rank, and its reward widgets are
    // not touched.
    if (i_Entry.rank) {
        Bind(m_Medal, "default", i_Entry.rank->assetKey);
        Bind(m_RankName, TrophiesUtility::GetLeaguesRankName(i_Entry.rank->id));
        Bind(m_Switch, "rankState", i_Entry.rank == TrophiesUtility::GetRank() ? "myRank" : "default");
    } else if (i_Entry.reward) {
        if (m_Reward) m_Reward->SetReward(*i_Entry.reward->reward);
        // The mark for a single time is also switched off here, not just on, because it has to be
        // right whichever entry the station gets.
        BindActive(m_Once, !i_Entry.reward->bSeasonal);
    }
}

// --- the screen ---

static constexpr const char* c_FamePage = "fame"; // of the market: what seasons leave is spent there

void UIContent_Leagues_Trophies::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("medal", m_Medal);
    v("rankName", m_RankName);
    v("nextRank", m_NextRank);
    v("nextRankBar", m_NextRankBar);
    v("firstBattle", m_FirstBattle);
    v("timer", m_Timer);
    v("road", m_Road);
    v("medalButton", m_MedalButton);
    v("ranksButton", m_RanksButton);
    v("leaderboardsButton", m_LeaderboardsButton);
    v("masteriesBadge", m_MasteriesBadge);
    v("fameShopButton", m_FameShopButton);
    v("buttons", m_Buttons);
}

// Works on m_Entries as ContentWillAppear left them: it reads states anew but does not rebuild the
// list, so the number and order of stations stay the same.
void UIContent_Leagues_Trophies::Refresh() {
    const int32_t held = TrophiesUtility::GetRankTrophies();
    const auto rank = TrophiesUtility::GetLeaguesRankAt(held), next = TrophiesUtility::GetNextLeaguesRankAt(held);
    // Below the first rank there is no lower bound to take from a rank, so the bar starts at 0.
    const int32_t from = rank ? rank->minTrophies : 0;
    UIBinder::Bind(m_Medal, "default", rank ? rank->assetKey : "");
    UIBinder::Bind(m_RankName, rank ? TrophiesUtility::GetLeaguesRankName(rank->id) : "");
    UIBinder::Bind(m_NextRank, DescribeNextRank());
    if (m_MasteriesBadge) m_MasteriesBadge->SetCounters(0, MasteriesUtility::CountAllClaimable());
    // The bar covers just the stretch between two ranks. With the present rank at 400, the next at
    // 600 and 450 rank trophies it stands at 50 / 200 = 0.25; without a next rank it is full.
    UIBinder::Bind(m_NextRankBar, next ? float(held - from) / float(next->minTrophies - from) : 1);

    const Trophies& trophies = *GamePlayFab::Get<PUD_Trophies>();
    // Whoever brings trophies into a new season sees rewards behind him that are still closed.
    const bool bFirstBattleOpens = std::ranges::any_of(m_Entries, [&](const TrophiesReward& entry) {
        return entry.reward && entry.minTrophies() <= trophies.trophies &&
               std::string_view(StateOf(entry, m_SeasonId)) == "locked";
    });
    const char* firstBattle = IsAtHost() ? "leagues_first_battle_host" : "leagues_first_battle";
    UIBinder::Bind(m_FirstBattle, bFirstBattleOpens ? QLocalization::Get(firstBattle) : "");
    // Texts, bar and badge are done by now; what follows concerns the road alone.
    if (!m_Road) return;
    m_Road->SetThumbText(AppUtils::PrintAmount(trophies.trophies));
    m_Road->SetProgress(trophies.trophies, trophies.highestTrophies());
    // The goal is the first reward in list order that waits to be taken. Ranks are passed over,
    // since their "reached" leaves nothing to claim.
    const auto toTake = std::find_if(m_Entries.begin(), m_Entries.end(), [this](const TrophiesReward& entry) {
        return entry.reward && std::string_view(StateOf(entry, m_SeasonId)) == "reached";
    });
    // The position in m_Entries serves as the station number, because the stations were filled
    // from the same list in the same order. If the third entry is the first to take, the goal is
    // 2; -1 stands for none.
    m_Road->SetGoal(toTake == m_Entries.end() ? -1 : int(toTake - m_Entries.begin()));
    m_Road->Refresh();
}

void UIContent_Leagues_Trophies::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    SetTitle(QLocalization::Format("league_season_title", LeaguesUtility::GetSeasonName(m_SeasonId)));
    // A time left from an earlier showing could hold back the first update, and with it the text
    // of a newly set season.
    m_NextTime = 0;
    ShowSeasonTime(m_Timer.get(), m_SeasonId, m_NextTime);
    UIBinder::BindActive(m_FameShopButton, MarketUtility::IsOpen(c_FamePage));
    UIBinder::BindActive(m_LeaderboardsButton, LeaguesUtility::AreLeaderboardsAccessible());
    // Comes after both buttons were switched on or off, as the row is laid out by what is visible.
    if (m_Buttons) m_Buttons->Reposition();
    // Must be built before the road is filled: the callback below reads m_Entries by station
    // index, and Refresh searches the same list.
    m_Entries = TrophiesUtility::BuildTrophiesRewardsList(m_SeasonId);
    if (m_Road) {
        std::vector<int32_t> needed;
        for (const TrophiesReward& entry : m_Entries) needed.push_back(entry.minTrophies());
        m_Road->SetStations(std::move(needed));
        m_Road->Fill<UIElement_Leagues_Trophies_Entry>([this](UIElement_Leagues_Trophies_Entry& station, int i) {
            // The station hands back its own entry, which is passed on as the screen's event.
            station.SetData(m_Entries[size_t(i)], m_SeasonId,
                            [this](const TrophiesReward& i_Entry) { m_OnClaimTrophiesRewardEvent.Raise(i_Entry); });
        });
    }
    Refresh();
    // Refresh has to run first, since it sets the goal. Refresh itself does not call this, so a
    // change of data while the player scrolls does not move the road.
    if (m_Road) m_Road->ShowGoal(true);
}
void UIContent_Leagues_Trophies::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    // The medal and the ranks button are two ways to the same explanation.
    for (const auto& button : {m_MedalButton, m_RanksButton})
        m_WhileShown.To(button, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnRanksInfoEvent.Raise(); });
    m_WhileShown.To(m_LeaderboardsButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnLeaderboardEvent.Raise(); });
    m_WhileShown.To(m_FameShopButton, &ZoNGUIButtonHandle::onClickEvent, [] { MarketUtility::Show(c_FamePage); });
    // Takes any arguments and ignores them, so one lambda fits events with different payloads;
    // Refresh reads the current data itself.
    auto refresh = [this](const auto&...) { Refresh(); };
    m_WhileShown.To(GamePlayFab::Get<PUD_Trophies>()->onChangedEvent(), refresh);
    m_WhileShown.To(GamePlayFab::Get<PUD_LeaguesSeasons>()->onChangedEvent(), refresh);
    m_WhileShown.To(GamePlayFab::Get<PUD_TrophiesRewards>()->onChangedEvent(), refresh);
    // Masteries do not touch the road; they feed the count on the badge.
    m_WhileShown.To(GamePlayFab::Get<PUD_AircraftMasteries>()->onChangedEvent(), refresh);
}
void UIContent_Leagues_Trophies::OnUpdate() {
    UIContent_Screen::OnUpdate();
    if (currentTargetState() == TargetState::Visible) ShowSeasonTime(m_Timer.get(), m_SeasonId, m_NextTime);
}

} // namespace game

// An explicit instantiation has to stand in a namespace that encloses the template's own, so these
// lines come after namespace game is closed.
template struct engine::Class<game::UIElement_Leagues_Trophies_Entry>;
template struct engine::Class<game::UIContent_Leagues_Trophies>;
template struct engine::Class<game::UIContent_Leagues_ExplanationPopup>;
