#include "game/menu/home/main_menu_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/ui/ui_element.h"
#include "game/app/application_context.h"
#include "game/match/rules/game_modes_utility.h"
#include "game/menu/home/consumables_bar.h"
#include "game/player/aircraft_documents.h"
#include "game/titledata/hangar/aircraft.h"

namespace game {

void UIContent_MainMenu::Visit(Fields& v) {
    UIContent::Visit(v);
    v("way", m_Way);
    v("battleButton", m_BattleButton);
    v("gameModeButton", m_GameModeButton);
    v("gameModeLabel", m_GameModeLabel);
    v("techTreeButton", m_TechTreeButton);
    v("techTreeCount", m_TechTreeAircraftsCount);
    v("consumables", m_Consumables);
}

void UIContent_MainMenu::Refresh() {
    const std::string mode = GameModesUtility::GetSelectedGameModeId();
    UIBinder::Bind(m_GameModeLabel, GameModesUtility::GetGameModeName(mode));
    UIBinder::BindActive(m_GameModeButton, GameModesUtility::IsGameModeSelectionAvailable() &&
                                               m_OnGameModeSelectedEvent.HasSubscribers());
    UIBinder::BindActive(m_TechTreeButton, m_OnTechTreeSelectedEvent.HasSubscribers());
    const auto aircraft = ApplicationContext::datasetsMain()->GetAircrafts();
    UIBinder::Bind(m_TechTreeAircraftsCount, Format("{0}/{1}", ApplicationContext::userMain()->GetOwnedAircraftsCount(),
                                                    aircraft ? aircraft->aircraftCount() : 0));
    if (m_Consumables) m_Consumables->Refresh();
    if (m_Way) m_Way->Reposition();
}

void UIContent_MainMenu::ContentWillAppear() {
    UIContent::ContentWillAppear();
    Refresh();
}
void UIContent_MainMenu::ContentDidAppear() {
    UIContent::ContentDidAppear();
    Refresh();
    auto raise = [this](const Ref<ZoNGUIButtonHandle>& i_Button, Event<>& i_Event) {
        m_WhileShown.To(i_Button, &ZoNGUIButtonHandle::onClickEvent, [&i_Event] { i_Event.Raise(); });
    };
    raise(m_BattleButton, m_OnBattleSelectedEvent);
    raise(m_GameModeButton, m_OnGameModeSelectedEvent);
    raise(m_TechTreeButton, m_OnTechTreeSelectedEvent);
    m_WhileShown.To(ApplicationContext::userMain()->gameModeLocal().onSelectedGameModeUpdatedEvent(), this,
                    &UIContent_MainMenu::Refresh);
    m_WhileShown.To(GamePlayFab::Get<PUD_OwnedAircraftsInfo>()->onChangedEvent(),
                    [this](const auto&...) { Refresh(); });
}

} // namespace game

template struct engine::Class<game::UIContent_MainMenu>;
