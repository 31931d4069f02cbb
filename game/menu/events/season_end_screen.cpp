/*
 * Tells the player how a season ended: place, rank, rewards and the fame earned by aircraft. Tell
 * shows the page, fills it from the season's end record and waits until it has gone. Fill writes
 * everything at once and starts CountFame, which later lets the aircraft numbers run from old to
 * new. However the page is hidden, ContentDidDisappear clears m_bOpen, and that is what ends Tell.
 */
#include "game/menu/events/season_end_screen.h"

#include "engine/objects/fields.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/tooltip.h"
#include "game/economy/store/rewards.h"
#include "game/menu/base/aircraft_skins.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/base/reward_cards.h"
#include "game/meta/events/trophies.h"
#include "game/titledata/events/events.h"
#include "game/userdata/store/fame.h"
#include "game/visuals/widgets/number_label.h"

namespace game {

// --- an aircraft ---

void UIElement_Fame_Aircraft::Visit(Fields& v) {
    v("name", m_Name);
    v("picture", m_Picture);
    v("trophies", m_Trophies);
    v("fame", m_Fame);
}
void UIElement_Fame_Aircraft::SetData(const PUD_LeaguesSeason::End::Aircraft& i_Aircraft) {
    // Kept as a copy, because Count needs the new values about a second later.
    m_Aircraft = i_Aircraft;
    Bind(m_Name, AircraftTexts::ShortName(i_Aircraft.id));
    if (m_Picture) m_Picture->LoadSprite(AircraftSkins::Thumbnail(i_Aircraft.id));
    // Both labels begin at their old state, trophies at the old number and fame at 0, so that
    // Count has something to run from.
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
    v("infoButton", m_InfoButton);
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

Routine UIContent_LeaguesSeasonEnd::Tell(LeaguesUtility::PlayerSeason i_Season) {
    Ref<UIContent_LeaguesSeasonEnd> screen = UIManager::GetOrLoadContentByTypeMain<UIContent_LeaguesSeasonEnd>();
    // Fill reads the end record without testing it, so a season without one must leave here,
    // before anything is shown. The season pointer itself must not be null.
    if (!screen || !i_Season->end) co_return;
    screen->ShowImmediate();
    screen->Fill(*i_Season);
    screen->m_bOpen = true;
    while (screen && screen->m_bOpen) co_await NextFrame{};
}
void UIContent_LeaguesSeasonEnd::Dismiss() {
    if (auto* screen = UIManager::GetContentMain<UIContent_LeaguesSeasonEnd>(true)) screen->HideImmediate();
}

void UIContent_LeaguesSeasonEnd::Fill(const PUD_LeaguesSeason& i_Season) {
    const PUD_LeaguesSeason::End& end = *i_Season.end;
    const auto rank = TrophiesUtility::GetLeaguesRankAt(end.rankTrophies);
    const int place = i_Season.finalLeaderboardPlace;
    // A copy, since merging changes the list and the season record has to stay as it is.
    std::vector<Reward> rewards = end.rewards;
    RewardUtility::MergeRewards(rewards); // those of the place and of the road together
    UIBinder::Bind(m_Title, LeaguesUtility::GetSeasonEndTitle(i_Season.id));
    // A place of 0 or less means not placed.
    UIBinder::Bind(m_Placement, place > 0 ? QLocalization::Format("league_season_end_your_placement", place)
                                          : QLocalization::Get("league_season_leaderboard_not_placed"));
    // The first text needs both a place and rewards; rewards without a place get the second. Only
    // the key is kept, and the text is looked up when the info button is tapped.
    m_Info = place > 0 && !rewards.empty() ? "league_season_end_title_info" : "league_season_end_no_place_info";
    // Below any known rank the medal gets an empty key and the rank text an empty name.
    UIBinder::Bind(m_Medal, "default", rank ? rank->assetKey : "");
    UIBinder::Bind(m_RankName, QLocalization::Format("league_season_end_your_rank",
                                                     rank ? TrophiesUtility::GetLeaguesRankName(rank->id) : ""));
    UIBinder::BindActive(m_Rewards, !rewards.empty());
    if (m_Rewards) m_Rewards->SetRewards(rewards);
    UIBinder::Bind(m_ProceedLabel,
                   QLocalization::Get(rewards.empty() ? "league_season_end_proceed" : "league_season_end_claim"));

    // Hides the whole fame part when none was earned; its texts and rows are still filled, but
    // stay out of sight.
    UIBinder::BindActive(m_FameRoot, end.fame > 0);
    const PTD_FameSettings& settings = *GamePlayFab::Get<PTD_FameSettings>();
    UIBinder::Bind(m_FameTitle, QLocalization::Format("league_season_end_fame", end.fame));
    UIBinder::Bind(m_FameInfo, QLocalization::Format("leagues_fame_summary_popup_info", settings.planeCount,
                                                     settings.trophiesRequired));
    if (m_Aircrafts && m_AircraftTemplate) {
        // Rows are only ever added and are reused at the next showing; the loop below hides those
        // beyond the aircraft of this season.
        while (m_Shown.size() < end.aircrafts.size())
            m_Shown.emplace_back(CopyBelow(m_AircraftTemplate->object(), &m_Aircrafts->transform())
                                     ->GetComponent<UIElement_Fame_Aircraft>());
        for (size_t i = 0; i < m_Shown.size(); ++i) {
            UIBinder::BindActive(m_Shown[i], i < end.aircrafts.size());
            if (i < end.aircrafts.size()) m_Shown[i]->SetData(end.aircrafts[i]);
        }
        m_Aircrafts->Reposition();
    }
    // Comes after all texts, rewards and rows are set, because the page is fitted with its final
    // content.
    if (m_Page) FitIntoPlace(*m_Page);
    // Held in m_Counting so that it can be stopped when the page goes.
    StartRoutine(CountFame(), m_Counting);
}
Routine UIContent_LeaguesSeasonEnd::CountFame() {
    constexpr float c_Delay = 1, c_Duration = 3; // s
    // Leaves the old numbers readable for a second before they start to run.
    co_await RealSeconds{c_Delay};
    // Hidden rows still hold aircraft from an earlier showing and are left out.
    for (const auto& aircraft : m_Shown)
        if (aircraft->object().activeSelf()) aircraft->Count(c_Duration);
}

void UIContent_LeaguesSeasonEnd::ContentDidAppear() {
    UIContent::ContentDidAppear();
    // Only closes the page, also when the label speaks of claiming; nothing is granted here.
    // Hiding leads to ContentDidDisappear, which lets Tell go on.
    m_WhileShown.To(m_ProceedButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
    m_WhileShown.To(m_InfoButton, &ZoNGUIButtonHandle::onClickEvent, [this] {
        TooltipUtility::ShowTooltip(m_InfoButton.get(), QLocalization::Get(m_Info), TooltipPosition::Bottom, 0, false);
    });
}
void UIContent_LeaguesSeasonEnd::ContentDidDisappear() {
    UIContent::ContentDidDisappear();
    // Without this, a page closed within the first second would still start counting on its hidden
    // rows.
    m_Counting.Stop();
    m_bOpen = false;
}

} // namespace game

template struct engine::Class<game::UIElement_Fame_Aircraft>;
template struct engine::Class<game::UIContent_LeaguesSeasonEnd>;
