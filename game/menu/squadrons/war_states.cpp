/*
 * Drives the menu state behind the squadron war page, and announces the running war with a button
 * at home and a card among the events. Entering the state connects the screen's events and resets
 * the clock for asking; from then on the steps send ranking requests, whose answers go to a screen
 * looked up afresh. Button and card tell the squadrons feature to begin with the war and then open
 * it. The mark set on entry is what both of them read to decide whether the war is still new.
 */
#include "game/menu/squadrons/war_states.h"

#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"
#include "game/menu/base/event_cards.h"
#include "game/menu/base/hide_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/squadrons/war_popups.h"
#include "game/menu/squadrons/war_screen.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/squadrons/squadrons.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/requests/functions/events.h"
#include "game/requests/functions/squadrons.h"

namespace game {

static constexpr const char* c_SeenWars = "seen_wars";

void Squadrons_War::OnInitializeState() {
    SquadronsState::OnInitializeState();
    // The ranking gets a request of its own, so the IsRunning test in OnStepState is about the
    // ranking and not about a look at another squadron, which goes through m_Request.
    m_Ranking = AddDecorator<StateRequest>();
}
void Squadrons_War::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_SquadronWar>();
    const auto war = SquadronWarsUtility::GetWar();
    // This comes before the mark and the subscriptions: without a screen or a war nothing is
    // recorded as seen.
    if (!screen || !war) return Home();
    // The mark is made with the war's id, so the next war, having another id, counts as new again.
    AccountPreferences::Mark(c_SeenWars, war->id);
    // Zero is not later than the present time, so the first step asks at once instead of waiting
    // out what was left of an earlier visit's interval.
    m_NextAsk = 0;
    m_WhileHere.To(screen->onBackEvent(), [this] {
        if (!feature().PopState()) Home();
    });
    m_WhileHere.To(screen->onLadderEvent(), [this] { feature().OpenTab(SquadronPage::Tab::Ladder); });
    m_WhileHere.To(screen->onSquadronEvent(), this, &Squadrons_War::LookAt);
    // Retry sends nothing itself. It lets the next step ask, and that step still waits if a
    // request is running.
    m_WhileHere.To(screen->onRetryEvent(), [this] { m_NextAsk = 0; });
    screen->BeginVisit();
    screen->ShowImmediate();
}
// The player's own squadron needs no request and opens on the info tab. Another one is fetched
// first, and its page opens only if the answer carries its info.
void Squadrons_War::LookAt(int32_t i_Squadron) {
    if (i_Squadron == SquadronsUtility::GetMySquadronId()) return feature().OpenTab(SquadronPage::Tab::Info);
    m_Request->Send<SquadronResult>(PlayFabHandlers::Squadron::GetOtherSquadronInfo,
                                    Json::Object({{"squadronId", i_Squadron}}), [this](const SquadronResult& i_Result) {
                                        if (i_Result.squadronInfo) feature().OpenOther(*i_Result.squadronInfo);
                                    });
}
void Squadrons_War::OnExitState() {
    SquadronsState::OnExitState();
    Hide<UIContent_SquadronWar_ExplanationPopup>(); // somebody may have led away from under them
    Hide<UIContent_SquadronWar_Targets_RewardsPopup>();
    Hide<UIContent_SquadronWar>();
}
// The interval counts from the sending, not from the answer, and a request still running holds
// back the next one. A configured 30 s is kept; 3 s would be raised to 10, so that a small or zero
// value cannot make every step ask.
void Squadrons_War::OnStepState(float) {
    if (Clock::realtime() < m_NextAsk || m_Ranking->IsRunning()) return;
    constexpr int32_t c_Least = 10; // s
    m_NextAsk = Clock::realtime() + std::max(GamePlayFab::Get<PTD_SquadronWarsConfig>()->autoRefreshTime, c_Least);
    Ask();
}
void Squadrons_War::Ask() { // the front comes along with it
    const auto war = SquadronWarsUtility::GetWar();
    // The war can be gone by now. OnStepState has already moved m_NextAsk, so the next try comes
    // after a full interval.
    if (!war) return;
    m_Ranking->Send<GetSquadronWarLeaderboardResult>(
        PlayFabHandlers::Main::GetSquadronWarLeaderboard,
        Json::Object({{"eventId", war->id}, {"placeRange", Json::Object({{"from", 1}, {"to", 100}})}}),
        [](const GetSquadronWarLeaderboardResult& i_Result) {
            // The answer may arrive when the page has been left, so the screen is looked up now
            // rather than captured when asking.
            if (auto* screen = UIManager::GetContentMain<UIContent_SquadronWar>(true)) screen->SetRanking(i_Result);
        },
        [](const std::string&) {
            if (auto* screen = UIManager::GetContentMain<UIContent_SquadronWar>(true)) screen->TellNoRanking();
        },
        StateRequest::Kind::Silent);
}

// --- at home and among the events

using SquadronWarsUtility::GetRunningWar;

// The feature is told where to begin before it is opened; keep this order here and in
// OpenWarFromGallery.
static void OpenWar(Menu_MainMenu& io_Menu) {
    io_Menu.GetFeature<MainMenu_Squadrons>().BeginWithWar();
    io_Menu.Open<MainMenu_Squadrons>();
}
static void OpenWarFromGallery(Menu_MainMenu& io_Menu) {
    io_Menu.GetFeature<MainMenu_Squadrons>().BeginWithWar();
    io_Menu.OpenFromHere<MainMenu_Squadrons>();
}
static std::string DescribeScore() { // "Red Kites 486 : 368 Old Herons"
    const auto war = GetRunningWar();
    return war ? SquadronWarsUtility::GetNamedScoreText(*war) : "";
}
static const HomeButton s_War({.name = "war",
                               .icon = "icon crown",
                               .place = HomePlace::Runs,
                               .features = {Feature::Squadrons},
                               .ends = []() -> std::optional<DateTime> {
                                   const auto war = GetRunningWar();
                                   return war ? std::optional(war->endDate) : std::nullopt;
                               },
                               .badge =
                                   [] {
                                       const auto war = GetRunningWar();
                                       // Without a running war there is no badge; with one, it
                                       // stays until OnEnterState marks this id.
                                       const bool bNew = war && !AccountPreferences::IsMarked(c_SeenWars, war->id);
                                       return HomeBadge{.unseen = bNew};
                                   },
                               .tip = &DescribeScore,
                               .event = "SquadronWar",
                               .open = &OpenWar});
static const EventCards s_WarCards([] {
    std::vector<EventCard> cards;
    const auto war = GetRunningWar();
    const MilestoneEvent::SquadronWar* rules = war ? SquadronWarsUtility::GetRules(war->id) : nullptr;
    // No war and a war without rules end alike: an empty list, hence no card.
    if (!rules) return cards;
    const auto score = SquadronWarsUtility::ComputeScore(war->squadronWar, *rules);
    const auto &mine = war->squadronWar.mySquadron, &opponent = war->squadronWar.opponentSquadron;
    // Names are given only when both squadrons are known; otherwise this stays empty and the
    // general description takes its place.
    const std::string sides = mine && opponent ? mine->name + " : " + opponent->name : ""; // whose points are which
    // Progress is the player's side's share of the total: 30 of 120 gives 0.25. The total is
    // raised to at least 1 so that a war without points does not divide by zero.
    cards.push_back({.title = QLocalization::Get("squadron_war_title"),
                     .description = sides.empty() ? QLocalization::Get("squadron_war_description") : sides,
                     .coverUrl = MilestoneEventsUtility::GetPictureUrl("defence"),
                     .value = SquadronWarsUtility::GetScoreText(*war),
                     .progress = float(score.mine) / float(std::max(score.total, 1)),
                     .changes = war->endDate,
                     .bNew = !AccountPreferences::IsMarked(c_SeenWars, war->id),
                     .open = &OpenWarFromGallery});
    return cards;
});

} // namespace game

template struct engine::Class<game::Squadrons_War>;
