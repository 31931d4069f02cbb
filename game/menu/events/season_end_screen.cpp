#include "game/menu/events/season_end_screen.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/ui_manager.h"
#include "game/economy/rewards.h"
#include "game/menu/hangar/aircraft_skins.h"
#include "game/menu/hangar/aircraft_texts.h"
#include "game/menu/home/reward_cards.h"
#include "game/meta/trophies.h"
#include "game/titledata/events/events.h"
#include "game/userdata/store/fame.h"
#include "game/visuals/widgets/number_label.h"

namespace game {

SeasonEnd::Before SeasonEnd::Before::Now() {
    return {*GamePlayFab::Get<PUD_Trophies>(), GamePlayFab::Get<PUD_Fame>()->value};
}
SeasonEnd::SeasonEnd(const std::string& i_SeasonId, const Before& i_Before, std::vector<Reward> i_Rewards)
    : seasonId(i_SeasonId), rewards(std::move(i_Rewards)), fame(GamePlayFab::Get<PUD_Fame>()->value - i_Before.fame) {
    RewardUtility::MergeRewards(rewards); // those of the place and of the road together
    const auto rank = TrophiesUtility::GetLeaguesRankAt(TrophiesUtility::GetRankTrophies(i_Before.trophies));
    if (rank) rankId = rank->id;
    if (const auto record = GamePlayFab::Get<PUD_LeaguesSeasons>()->GetById(i_SeasonId))
        place = record->finalLeaderboardPlace;
    const Trophies& now = *GamePlayFab::Get<PUD_Trophies>();
    for (const PUD_AircraftTrophies& before : i_Before.trophies.aircraftTrophies) {
        const PUD_AircraftTrophies* after = now.GetAircraftTrophiesByAircraftId(before.id);
        if (after && after->value < before.value) aircrafts.push_back({before.id, before.value, after->value});
    }
    std::stable_sort(aircrafts.begin(), aircrafts.end(),
                     [](const Aircraft& a, const Aircraft& b) { return a.fame() > b.fame(); });
}

// --- an aircraft ---

void UIElement_Fame_Aircraft::Visit(Fields& v) {
    v("name", m_Name);
    v("picture", m_Picture);
    v("trophies", m_Trophies);
    v("fame", m_Fame);
}
void UIElement_Fame_Aircraft::SetData(const SeasonEnd::Aircraft& i_Aircraft) {
    m_Aircraft = i_Aircraft;
    Bind(m_Name, AircraftTexts::ShortName(i_Aircraft.id));
    if (m_Picture) m_Picture->LoadSprite(AircraftSkins::Thumbnail(i_Aircraft.id));
    if (m_Trophies) m_Trophies->Set(i_Aircraft.oldTrophies);
    if (m_Fame) m_Fame->Set(0);
}
void UIElement_Fame_Aircraft::Count(float i_Seconds) {
    if (m_Trophies) m_Trophies->Set(m_Aircraft.newTrophies, i_Seconds);
    if (m_Fame) m_Fame->Set(m_Aircraft.fame(), i_Seconds);
}

// --- the page ---

void UIContent_LeaguesSeasonEnd::Visit(Fields& v) {
    UIContent::Visit(v);
    v("title", m_Title);
    v("placement", m_Placement);
    v("medal", m_Medal);
    v("rankName", m_RankName);
    v("rewards", m_Rewards);
    v("fame", m_FameRoot);
    v("fameTitle", m_FameTitle);
    v("fameInfo", m_FameInfo);
    v("aircrafts", m_Aircrafts);
    v("aircraft", m_AircraftTemplate);
    v("page", m_Page);
    v("proceedButton", m_ProceedButton);
    v("proceedLabel", m_ProceedLabel);
}

Routine UIContent_LeaguesSeasonEnd::Tell(SeasonEnd i_End) {
    Ref<UIContent_LeaguesSeasonEnd> screen = UIManager::GetOrLoadContentByTypeMain<UIContent_LeaguesSeasonEnd>();
    if (!screen) co_return;
    screen->ShowImmediate();
    screen->Fill(i_End);
    screen->m_bOpen = true;
    while (screen && screen->m_bOpen) co_await NextFrame{};
}
void UIContent_LeaguesSeasonEnd::Dismiss() {
    if (auto* screen = UIManager::GetContentMain<UIContent_LeaguesSeasonEnd>(true)) screen->HideImmediate();
}

void UIContent_LeaguesSeasonEnd::Fill(const SeasonEnd& i_End) {
    const auto rank = GamePlayFab::Get<PTD_LeaguesRanks>()->GetEntryById(i_End.rankId);
    UIBinder::Bind(m_Title, LeaguesUtility::GetSeasonEndTitle(i_End.seasonId));
    UIBinder::Bind(m_Placement, i_End.place > 0 ? QLocalization::Format("league_season_end_your_placement", i_End.place)
                                                : QLocalization::Get("league_season_leaderboard_not_placed"));
    UIBinder::Bind(m_Medal, "default", rank ? rank->assetKey : "");
    UIBinder::Bind(m_RankName, QLocalization::Format("league_season_end_your_rank",
                                                     TrophiesUtility::GetLeaguesRankName(i_End.rankId)));
    UIBinder::BindActive(m_Rewards, !i_End.rewards.empty());
    if (m_Rewards) m_Rewards->SetRewards(i_End.rewards);
    UIBinder::Bind(m_ProceedLabel,
                   QLocalization::Get(i_End.rewards.empty() ? "league_season_end_proceed" : "league_season_end_claim"));

    UIBinder::BindActive(m_FameRoot, i_End.fame > 0);
    const PTD_FameSettings& settings = *GamePlayFab::Get<PTD_FameSettings>();
    UIBinder::Bind(m_FameTitle, QLocalization::Format("league_season_end_fame", i_End.fame));
    UIBinder::Bind(m_FameInfo, QLocalization::Format("leagues_fame_summary_popup_info", settings.planeCount,
                                                     settings.trophiesRequired));
    if (m_Aircrafts && m_AircraftTemplate) {
        while (m_Shown.size() < i_End.aircrafts.size())
            m_Shown.emplace_back(CopyBelow(m_AircraftTemplate->object(), &m_Aircrafts->transform())
                                     ->GetComponent<UIElement_Fame_Aircraft>());
        for (size_t i = 0; i < m_Shown.size(); ++i) {
            UIBinder::BindActive(m_Shown[i], i < i_End.aircrafts.size());
            if (i < i_End.aircrafts.size()) m_Shown[i]->SetData(i_End.aircrafts[i]);
        }
        m_Aircrafts->Reposition();
    }
    if (m_Page) m_Page->Reposition();
    StartRoutine(CountFame(), m_Counting);
}
Routine UIContent_LeaguesSeasonEnd::CountFame() {
    constexpr float c_Delay = 1, c_Duration = 3; // s
    co_await RealSeconds{c_Delay};
    for (const auto& aircraft : m_Shown)
        if (aircraft->object().activeSelf()) aircraft->Count(c_Duration);
}

void UIContent_LeaguesSeasonEnd::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_ProceedButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
}
void UIContent_LeaguesSeasonEnd::ContentDidDisappear() {
    UIContent::ContentDidDisappear();
    m_Counting.Stop();
    m_bOpen = false;
}

} // namespace game

template struct engine::Class<game::UIElement_Fame_Aircraft>;
template struct engine::Class<game::UIContent_LeaguesSeasonEnd>;
