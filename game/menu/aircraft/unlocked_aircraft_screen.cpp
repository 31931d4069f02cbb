/*
 * Runs as a routine that shows one aircraft and ends when the screen has disappeared. SetAircraft
 * fills the page and proposes a slot, and SelectSlot then redraws whatever depends on that choice,
 * also when the player taps another slot or unlocks one. Only Proceed changes the hangar; the
 * other ways out just hide the screen.
 */
#include "game/menu/aircraft/unlocked_aircraft_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "framework/ui/widgets/ui_element.h"
#include "game/economy/hangar/tiers.h"
#include "game/menu/aircraft/aircraft_slots.h"
#include "game/menu/aircraft/fitted_items.h"
#include "game/menu/aircraft/item_widgets.h"
#include "game/menu/base/aircraft_texts.h"
#include "game/menu/hangar/aircraft_3d.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"

namespace game {

void UIContent_UnlockedAircraft::Visit(Fields& v) {
    UIContent::Visit(v);
    v("model", m_Model);
    v("name", m_Name);
    v("line", m_Line);
    v("description", m_Description);
    v("stats", m_Stats);
    v("statsPanel", m_StatsPanel);
    v("slots", m_SlotList);
    v("proceedButton", m_ProceedButton);
    v("proceedLabel", m_ProceedLabel);
    v("laterButton", m_LaterButton);
}

// The id is taken by value because a coroutine can outlive its caller's string. The loop polls
// once a frame and also ends if the screen itself goes away.
Routine UIContent_UnlockedAircraft::Celebrate(std::string i_AircraftId) {
    Ref<UIContent_UnlockedAircraft> screen = UIManager::GetOrLoadContentByTypeMain<UIContent_UnlockedAircraft>();
    if (!screen) co_return;
    screen->ShowImmediate();
    screen->SetAircraft(i_AircraftId);
    screen->m_bOpen = true;
    while (screen && screen->m_bOpen) co_await NextFrame{};
}

void UIContent_UnlockedAircraft::SetAircraft(const std::string& i_AircraftId) {
    m_AircraftId = i_AircraftId;
    if (m_Model) m_Model->Load(i_AircraftId);
    UIBinder::Bind(m_Name, AircraftTexts::Name(i_AircraftId));
    UIBinder::Bind(
        m_Line, AircraftTexts::Kind(i_AircraftId) + " · " +
                    QLocalization::Format("tech_tier_title", AircraftTierUtility::GetTierRomanNumber(
                                                                 AircraftTierUtility::GetAircraftTier(i_AircraftId))));
    UIBinder::Bind(m_Description, QLocalization::Get(i_AircraftId + "_description"));

    // The rows have to be in the list before the panel is fitted to them.
    FittedItems::ShowStats(m_Stats, FittedItems::StatsOfAircraft(i_AircraftId));
    FitPanelToRows(m_StatsPanel, m_Stats);
    // The lookup may find no slot; the page then opens in its reserve state, until the player
    // selects or unlocks one.
    SelectSlot(ApplicationContext::userMain()->hangar().GetSlotIdByAircraft(""));
}
// Reads the hangar anew at each call, so a slot unlocked a moment ago is in the list too. A given
// slot has to be an index within that list; no slot reaches the slot list as -1.
void UIContent_UnlockedAircraft::SelectSlot(std::optional<int> i_Slot) {
    m_Slot = i_Slot;
    const std::vector<std::string> hangar = ApplicationContext::userMain()->hangar().GetHangarAircraftIDs();
    if (m_SlotList) {
        m_SlotList->SetSlots(hangar);
        m_SlotList->SelectSlot(m_Slot.value_or(-1));
    }
    const std::string replaced = m_Slot ? hangar[size_t(*m_Slot)] : "";
    // Without a slot the proceed button itself leaves the aircraft in reserve, so a second button
    // for that would be redundant.
    UIBinder::BindActive(m_LaterButton, m_Slot.has_value());
    // Three cases: no slot keeps it in reserve, a slot with an empty id is simply filled, and an
    // occupied one names the aircraft that has to give way.
    UIBinder::Bind(m_ProceedLabel, !m_Slot ? QLocalization::Get("new_aircraft_reserve")
                                   : replaced.empty()
                                       ? QLocalization::Get("footer_move_to_hangar")
                                       : QLocalization::Format("footer_replace", AircraftTexts::ShortName(replaced)));
}

void UIContent_UnlockedAircraft::Proceed() {
    if (m_Slot) ApplicationContext::userMain()->hangar().ModifyHangarSlot(*m_Slot, m_AircraftId);
    HideImmediate();
}
void UIContent_UnlockedAircraft::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_ProceedButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_UnlockedAircraft::Proceed);
    m_WhileShown.To(m_SlotList, &UIElement_Aircraft_SlotList::onSlotSelectedEvent, this,
                    &UIContent_UnlockedAircraft::SelectSlot);
    m_WhileShown.To(ApplicationContext::userMain()->hangar().onHangarSlotUnlockedEvent(), this,
                    &UIContent_UnlockedAircraft::SelectSlot); // it was bought from here
    m_WhileShown.To(m_LaterButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
}
bool UIContent_UnlockedAircraft::ContentBackNavigation() { // it waits in reserve
    HideImmediate();
    return true;
}
void UIContent_UnlockedAircraft::ContentDidDisappear() {
    UIContent::ContentDidDisappear();
    // This is what lets Celebrate end. Every exit here goes through HideImmediate, so a new one
    // needs to hide the screen and nothing more.
    m_bOpen = false;
}

} // namespace game

template struct engine::Class<game::UIContent_UnlockedAircraft>;
