/*
 * Lists the visible game modes as cards and makes the clicked one the player's selection. m_Ids
 * links the steps: ShowModes fills it in row order, the cards take their mode from it, and the
 * scrolling and the click translate between row and id through it. While the screen is visible the
 * selection and the list are renewed about once a second, which also moves the timers on.
 */
#include "game/menu/home/game_mode_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/home/game_mode_sign.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/player/application_context.h"
#include "game/player/game_mode_local.h"

#include <algorithm>

namespace game {

void UIElement_GameMode::Visit(Fields& v) {
    v("name", m_Name);
    v("description", m_Description);
    v("difficulty", m_Difficulty);
    v("note", m_Note);
    v("eventMark", m_EventMark);
    v("sign", m_Sign);
    v("switch", m_Switch);
}
// A featured mode comes before a mere time limit, and a mode with neither gives an empty text.
// Bonuses "A" and "B" on two lines become "A · B · " followed by the time left.
static std::string WhyNow(const std::string& i_Id) { // what is special about it today, and for how long
    if (const auto featured = GameModesUtility::GetActiveFeaturedGameMode(); featured && featured->gameModeId == i_Id) {
        const std::string bonuses = Replace(GameModesUtility::GetBonusesText(featured), "\n", " · ");
        return (bonuses.empty() ? "" : bonuses + " · ") +
               QLocalization::Format("loadout_featured_timer", GameModesUtility::GetTimeLeftText(featured));
    }
    const auto limit = GameModesUtility::GetTimeLimit(i_Id);
    return limit ? QLocalization::Format("loadout_limited_timer", GameModesUtility::GetTimeLeftText(limit)) : "";
}
void UIElement_GameMode::SetGameModeId(const std::string& i_Id) {
    // The entry may be missing; then the difficulty stays empty and the text for a locked mode
    // names tier 0.
    const auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_Id);
    const bool bOpen = GameModesUtility::IsGameModeAvailable(i_Id);
    Bind(m_Name, GameModesUtility::GetGameModeName(i_Id));
    Bind(m_Description, GameModesUtility::GetGameModeDescription(i_Id));
    Bind(m_Difficulty, mode ? GameModesUtility::GetGameModeDifficultyString(mode->difficulty) : "");
    Bind(m_Note, bOpen ? WhyNow(i_Id)
                       : QLocalization::Format("mode_locked",
                                               AircraftTierUtility::GetTierRomanNumber(mode ? mode->minTier : 0)));
    BindActive(m_EventMark, bOpen && MilestoneEventsUtility::IsGameModeEventCompatible(i_Id, GameTime::utcNowMain()));
    if (m_Sign) m_Sign->Show(i_Id);
    // Locked is tested first, so a selected mode that is no longer available shows as "locked".
    Bind(m_Switch, "default",
         !bOpen                                              ? "locked"
         : i_Id == GameModesUtility::GetSelectedGameModeId() ? "selected"
                                                             : "normal");
}

void UIContent_GameModeSelection::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("modes", m_Modes);
}
void UIContent_GameModeSelection::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    // Fills m_Ids before ContentDidAppear searches it for the selected mode.
    ShowModes();
}
void UIContent_GameModeSelection::ShowModes() {
    m_Ids.clear();
    for (const auto& mode : GameModesUtility::GetVisibleGameModes()) m_Ids.push_back(mode->id);
    if (m_Modes)
        m_Modes->Fill<UIElement_GameMode>(
            int(m_Ids.size()), [this](UIElement_GameMode& card, int i) { card.SetGameModeId(m_Ids[size_t(i)]); });
}
void UIContent_GameModeSelection::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    if (!m_Modes) return;
    m_WhileShown.To(m_Modes->onRowClick(), this, &UIContent_GameModeSelection::Choose);
    const auto selected = std::find(m_Ids.begin(), m_Ids.end(), GameModesUtility::GetSelectedGameModeId());
    // Brings the selected row into view, or the first one if the selection is not among the
    // visible modes.
    m_Modes->Show(selected == m_Ids.end() ? 0 : int(selected - m_Ids.begin()));
}
void UIContent_GameModeSelection::OnUpdate() {
    UIContent_Screen::OnUpdate();
    // m_NextRefresh starts at 0, so the first update in view refreshes at once and later ones wait
    // a second.
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextRefresh) return;
    m_NextRefresh = Clock::realtime() + 1;
    // Must come before ShowModes, because each card compares its id with the selected one.
    GameModesUtility::UpdateSelectedGameMode(); // one may begin or end while he looks
    ShowModes();
}
void UIContent_GameModeSelection::Choose(int i_Index) {
    // A copy, so the id stays valid even if something called below leads to ShowModes, which
    // clears m_Ids.
    const std::string id = m_Ids[size_t(i_Index)];
    // A click on a locked mode changes nothing and raises no event, so the screen stays.
    if (!GameModesUtility::IsGameModeAvailable(id)) return;
    ApplicationContext::userMain()->gameModeLocal().UpdateSelectedGameMode(id);
    m_OnChosenEvent.Raise();
}

} // namespace game

template struct engine::Class<game::UIElement_GameMode>;
template struct engine::Class<game::UIContent_GameModeSelection>;
