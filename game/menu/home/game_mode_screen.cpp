#include "game/menu/home/game_mode_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "engine/time/clock.h"
#include "framework/runtime/localization.h"
#include "game/app/application_context.h"
#include "game/economy/tiers.h"
#include "game/match/rules/game_modes_utility.h"
#include "game/menu/aircraft/item_widgets.h"

namespace game {

void UIContent_GameModeSelection::Visit(Fields& v) {
    UIContent_Screen::Visit(v);
    v("modes", m_Modes);
}
void UIContent_GameModeSelection::ContentWillAppear() {
    UIContent_Screen::ContentWillAppear();
    m_Ids.clear();
    for (const auto& mode : GameModesUtility::GetVisibleGameModes()) m_Ids.push_back(mode->id);
    if (!m_Modes) return;
    m_Modes->Fill<UIElement_ItemCard>(int(m_Ids.size()), [this](UIElement_ItemCard& card, int i) {
        const std::string& id = m_Ids[size_t(i)];
        const bool bOpen = GameModesUtility::IsGameModeAvailable(id);
        const auto mode = GamePlayFab::Get<PTD_GameModes>()->GetEntryById(id);
        std::string title = GameModesUtility::GetGameModeName(id), bonuses;
        if (const auto featured = GameModesUtility::GetActiveFeaturedGameMode();
            featured && featured->gameModeId == id) {
            title +=
                " · " + QLocalization::Format("loadout_featured_timer", GameModesUtility::GetTimeLeftText(featured));
            bonuses = GameModesUtility::GetBonusesText(featured);
        } else if (const auto limit = GameModesUtility::GetTimeLimit(id)) {
            title += " · " + QLocalization::Format("loadout_limited_timer", GameModesUtility::GetTimeLeftText(limit));
        }
        const std::string tier = AircraftTierUtility::GetTierRomanNumber(mode ? mode->minTier : 0);
        card.SetData({.title = title,
                      .line = !bOpen            ? QLocalization::Format("mode_locked", tier)
                              : bonuses.empty() ? GameModesUtility::GetGameModeDescription(id)
                                                : Replace(bonuses, "\n", " · "),
                      .state = !bOpen                                            ? "locked"
                               : id == GameModesUtility::GetSelectedGameModeId() ? "selected"
                                                                                 : "normal",
                      .tip = mode ? GameModesUtility::GetGameModeDifficultyString(mode->difficulty) : ""});
    });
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

template struct engine::Class<game::UIContent_GameModeSelection>;
