/*
 * Shows one aircraft and lets the player go to its equipment and back. The two screens take turns:
 * one is hidden before the other is shown. SetAircraft has to be called before the state is
 * entered, and the subscriptions in m_WhileHere last until it is left.
 */
#include "game/menu/flow/main_menu_aircraft.h"

#include "framework/ui/ui_manager.h"
#include "game/menu/aircraft/aircraft_screen.h"
#include "game/menu/aircraft/equipment_screen.h"
#include "game/menu/hangar/aircraft_stage.h"

namespace game {

void MainMenu_Aircraft::OnEnterState() {
    auto* screen = UIManager::GetOrLoadContentByTypeMain<UIContent_Aircraft>();
    auto* equipment = UIManager::GetOrLoadContentByTypeMain<UIContent_AircraftEquipment>();
    // Both screens are needed, so the state returns before anything is subscribed or shown.
    if (!screen || !equipment) return Return();
    m_WhileHere.To(screen->onBackEvent(), [this] { Return(); });
    m_WhileHere.To(screen->onItemSelectedEvent(), this, &MainMenu_Aircraft::OpenEquipment);
    // The player can change aircraft on the screen itself; OpenEquipment needs the id of the one
    // now shown.
    m_WhileHere.To(screen->onAircraftSelectedEvent(), [this](const std::string& i_Id) { m_AircraftId = i_Id; });
    m_WhileHere.To(equipment->onBackEvent(), this, &MainMenu_Aircraft::CloseEquipment);
    screen->SetSlot(m_SlotIndex);
    screen->SetAircraft(m_AircraftId);
    screen->ShowImmediate();
}
void MainMenu_Aircraft::OpenEquipment(const ItemLine& i_Line) {
    auto* equipment = UIManager::GetContentMain<UIContent_AircraftEquipment>(true);
    equipment->SetData(m_AircraftId, i_Line);
    UIManager::GetContentMain<UIContent_Aircraft>(true)->HideImmediate();
    equipment->ShowImmediate();
}
void MainMenu_Aircraft::CloseEquipment() {
    UIManager::GetContentMain<UIContent_AircraftEquipment>(true)->HideImmediate();
    UIManager::GetContentMain<UIContent_Aircraft>(true)->ShowImmediate();
}
void MainMenu_Aircraft::OnExitState() {
    m_WhileHere.Stop();
    // Either screen may be the one on view, and after an early return one may not exist, so each
    // is tested and hidden.
    if (auto* equipment = UIManager::GetContentMain<UIContent_AircraftEquipment>(true)) equipment->HideImmediate();
    if (auto* screen = UIManager::GetContentMain<UIContent_Aircraft>(true)) screen->HideImmediate();
    AircraftStage::Hide();
}

} // namespace game

template struct engine::Class<game::MainMenu_Aircraft>;
