#include "game/menu/home/game_mode_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/common/game_time.h"
#include "game/economy/hangar/tiers.h"
#include "game/meta/events/milestone_events.h"
#include "game/meta/match/game_modes_utility.h"
#include "game/player/application_context.h"
#include "game/player/game_mode_local.h"

namespace game {

void UIElement_GameMode::Visit(Fields& v) {
    v("name", m_Name);
    v("description", m_Description);
    v("difficulty", m_Difficulty);
    v("timer", m_Timer);
    v("eventMark", m_EventMark);
    v("switch", m_Switch);
}
static const char* KindOf(const std::string& i_Id) {
    return GameModesUtility::IsKoth(i_Id)           ? "koth"
           : GameModesUtility::IsKothAce(i_Id)      ? "ace"
           : GameModesUtility::IsAnnihilation(i_Id) ? "annihilation"
           : GameModesUtility::IsTotalDefense(i_Id) ? "defense"
                                                    : "dogfight";
}
void UIElement_GameMode::SetGameModeId(const std::string& i_Id) {
    const auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(i_Id);
    const bool bOpen = GameModesUtility::IsGameModeAvailable(i_Id);
    std::string left, description = GameModesUtility::GetGameModeDescription(i_Id);
    if (const auto featured = GameModesUtility::GetActiveFeaturedGameMode(); featured && featured->gameModeId == i_Id) {
        left = QLocalization::Format("loadout_featured_timer", GameModesUtility::GetTimeLeftText(featured));
        const std::string bonuses = GameModesUtility::GetBonusesText(featured);
        if (!bonuses.empty()) description = Replace(bonuses, "\n", " · ");
    } else if (const auto limit = GameModesUtility::GetTimeLimit(i_Id)) {
        left = QLocalization::Format("loadout_limited_timer", GameModesUtility::GetTimeLeftText(limit));
    }
    if (!bOpen)
        description =
            QLocalization::Format("mode_locked", AircraftTierUtility::GetTierRomanNumber(mode ? mode->minTier : 0));
    Bind(m_Name, GameModesUtility::GetGameModeName(i_Id));
    Bind(m_Description, description);
    Bind(m_Difficulty, mode ? GameModesUtility::GetGameModeDifficultyString(mode->difficulty) : "");
    Bind(m_Timer, bOpen ? left : "");
    BindActive(m_EventMark, bOpen && MilestoneEventsUtility::IsGameModeEventCompatible(i_Id, GameTime::utcNowMain()));
    Bind(m_Switch, "kind", KindOf(i_Id));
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
    m_Ids.clear();
    for (const auto& mode : GameModesUtility::GetVisibleGameModes()) m_Ids.push_back(mode->id);
    if (m_Modes)
        m_Modes->Fill<UIElement_GameMode>(
            int(m_Ids.size()), [this](UIElement_GameMode& card, int i) { card.SetGameModeId(m_Ids[size_t(i)]); });
}
void UIContent_GameModeSelection::ContentDidAppear() {
    UIContent_Screen::ContentDidAppear();
    if (m_Modes) m_WhileShown.To(m_Modes->onRowClick(), this, &UIContent_GameModeSelection::Choose);
}
void UIContent_GameModeSelection::OnUpdate() {
    UIContent_Screen::OnUpdate();
    if (currentTargetState() != TargetState::Visible || Clock::realtime() < m_NextRefresh || !m_Modes) return;
    m_NextRefresh = Clock::realtime() + 1;
    const bool bTimed = std::any_of(m_Ids.begin(), m_Ids.end(), [](const std::string& i_Id) {
        return GameModesUtility::GetTimeLimit(i_Id) || GameModesUtility::GetActiveFeaturedGameMode();
    });
    if (bTimed) m_Modes->Refresh();
}
void UIContent_GameModeSelection::Choose(int i_Index) {
    const std::string id = m_Ids[size_t(i_Index)];
    if (!GameModesUtility::IsGameModeAvailable(id)) return;
    ApplicationContext::userMain()->gameModeLocal().UpdateSelectedGameMode(id);
    m_OnChosenEvent.Raise();
}

} // namespace game

template struct engine::Class<game::UIElement_GameMode>;
template struct engine::Class<game::UIContent_GameModeSelection>;
