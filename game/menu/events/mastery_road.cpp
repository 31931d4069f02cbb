/*
 * Shows the mastery road of one aircraft and sends the claims for its steps. SetAircraft loads the
 * steps, lays out one station for each and gives it a callback that claims by step id. Refresh
 * then sets the goal, the thumb and the progress from the trophies, and runs again whenever the
 * records of masteries or trophies change while the element is enabled. A claim does not touch the
 * road itself; what it alters shows up through those records.
 */
#include "game/menu/events/mastery_road.h"

#include "engine/objects/fields.h"
#include "game/common/formats.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/events/road.h"
#include "game/requests/functions/events.h"
#include "game/results/events/task_results.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/match/results.h"

#include <algorithm>

namespace game {

using MasteriesUtility::StepState;

void UIElement_Leagues_Aircrafts_Reward::Visit(Fields& v) {
    v("switch", m_Switch);
    v("needed", m_Needed);
    v("reward", m_Reward);
    v("claimButton", m_ClaimButton);
}
void UIElement_Leagues_Aircrafts_Reward::OnEnabled() {
    // Reads m_OnClaim at the moment of the click, so SetStep can exchange the callback without
    // wiring the button again.
    m_WhileEnabled.To(m_ClaimButton, &ZoNGUIButtonHandle::onClickEvent, [this] { m_OnClaim(); });
}
void UIElement_Leagues_Aircrafts_Reward::SetStep(const Step& i_Step, StepState i_State,
                                                 std::function<void()> i_OnClaim) {
    m_OnClaim = std::move(i_OnClaim);
    // A claimable step is called "reached" in the layout, and every state other than claimed and
    // claimable falls to "locked".
    Bind(m_Switch, "state",
         i_State == StepState::Claimed     ? "claimed"
         : i_State == StepState::Claimable ? "reached"
                                           : "locked");
    Bind(m_Needed, AppUtils::PrintAmount(i_Step.minTrophies));
    if (m_Reward && i_Step.reward) m_Reward->SetReward(*i_Step.reward);
}

void UIElement_AircraftMastery::Visit(Fields& v) {
    v("road", m_Road);
    v("height", m_Height);
}
void UIElement_AircraftMastery::OnEnabled() {
    m_Page.Open();
    // Takes whatever arguments an event passes and ignores them, so one lambda serves both
    // records.
    auto refresh = [this](const auto&...) { Refresh(); };
    m_WhileEnabled.To(GamePlayFab::Get<PUD_AircraftMasteries>()->onChangedEvent(), refresh);
    m_WhileEnabled.To(GamePlayFab::Get<PUD_Trophies>()->onChangedEvent(), refresh);
}
void UIElement_AircraftMastery::OnDisabled() {
    m_WhileEnabled.Stop();
    m_Page.Close();
}
void UIElement_AircraftMastery::SetAircraft(const std::string& i_AircraftId) {
    m_AircraftId = i_AircraftId;
    m_Steps = MasteriesUtility::GetSteps(i_AircraftId);
    BindActive(m_Road, !m_Steps.empty());
    if (auto* place = GetComponent<Visual>())
        place->SetHeight(m_Steps.empty() ? 0 : m_Height); // the table fills the rest
    if (m_Steps.empty() || !m_Road) return;
    std::vector<int32_t> needed;
    for (const auto& step : m_Steps) needed.push_back(step.minTrophies);
    m_Road->SetStations(std::move(needed));
    // Stations are matched to m_Steps by index, so the steps must be the ones SetStations was
    // given. The claim keeps its own copy of the id, since the next SetAircraft replaces m_Steps.
    m_Road->Fill<UIElement_Leagues_Aircrafts_Reward>([this](UIElement_Leagues_Aircrafts_Reward& station, int i) {
        const auto& step = m_Steps[size_t(i)];
        station.SetStep(step, MasteriesUtility::GetState(m_AircraftId, step),
                        [this, id = step.id] { MasteryClaims::Claim(m_Page, m_AircraftId, id); });
    });
    Refresh();
    // Has to follow Refresh, which sets the goal. A change of the records does not come through
    // here.
    m_Road->ShowGoal(true);
}
void UIElement_AircraftMastery::Refresh() {
    if (m_Steps.empty() || !m_Road) return;
    const PUD_AircraftTrophies* own = GamePlayFab::Get<PUD_Trophies>()->GetAircraftTrophiesByAircraftId(m_AircraftId);
    // An aircraft without a record of trophies counts as 0.
    const int32_t now = own ? own->value : 0;
    // The goal is the first step not yet claimed, so one that waits to be claimed counts as well.
    // With two claimed steps and a third open it is index 2; with all claimed it is -1.
    const auto next = std::find_if(m_Steps.begin(), m_Steps.end(), [this](const auto& i_Step) {
        return MasteriesUtility::GetState(m_AircraftId, i_Step) != StepState::Claimed;
    });
    m_Road->SetGoal(next == m_Steps.end() ? -1 : int(next - m_Steps.begin()));
    m_Road->SetThumbText(AppUtils::PrintAmount(now));
    // The best value is never shown below the present one: 120 now with a recorded best of 100
    // gives 120 for both.
    m_Road->SetProgress(now, own ? std::max(own->highestValue, now) : 0);
    m_Road->Refresh();
}
void MasteryClaims::Claim(const PurchasePage& i_Page, const std::string& i_AircraftId, const std::string& i_StepId) {
    // The last step has a server function of its own, which gets the aircraft alone; the other
    // steps also send their id.
    const bool bLast = i_StepId == MasteriesUtility::c_LastStepId;
    Json parameters = Json::Object({{"aircraftId", i_AircraftId}});
    if (!bLast) parameters.Set("masteryStepId", i_StepId);
    Purchase::Begin<GrantedRewardsResult>(i_Page,
                                          {.function = bLast ? &PlayFabHandlers::Main::AircraftMasteryClaimLast
                                                             : &PlayFabHandlers::Main::AircraftMasteryClaimReward,
                                           .parameters = parameters,
                                           .title = "leagues_aircrafts_rewards_title",
                                           .rewards = [](const auto& i_Result) { return i_Result.grantedRewards; },
                                           .source = Reward::SourceType::Leagues});
}

} // namespace game

template struct engine::Class<game::UIElement_Leagues_Aircrafts_Reward>;
template struct engine::Class<game::UIElement_AircraftMastery>;
