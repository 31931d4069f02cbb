#include "game/menu/aircraft/unlocked_aircraft_screen.h"

#include "engine/objects/fields.h"
#include "engine/text/text.h"
#include "framework/runtime/localization.h"
#include "framework/ui/ui_element.h"
#include "framework/ui/ui_manager.h"
#include "game/app/application_context.h"
#include "game/economy/tiers.h"
#include "game/menu/aircraft/fitted_items.h"
#include "game/menu/hangar/aircraft_3d.h"
#include "game/menu/hangar/aircraft_texts.h"

namespace game {

void UIContent_UnlockedAircraft::Visit(Fields& v) {
    UIContent::Visit(v);
    v("model", m_Model);
    v("name", m_Name);
    v("line", m_Line);
    v("description", m_Description);
    v("stats", m_Stats);
    v("proceedButton", m_ProceedButton);
    v("proceedLabel", m_ProceedLabel);
    v("laterButton", m_LaterButton);
}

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

    FittedItems::ShowStats(m_Stats, FittedItems::StatsOfAircraft(i_AircraftId));

    m_FreeSlot = ApplicationContext::userMain()->hangar().GetSlotIdByAircraft("");
    UIBinder::BindActive(m_LaterButton, m_FreeSlot.has_value());
    UIBinder::Bind(m_ProceedLabel, QLocalization::Get(m_FreeSlot ? "footer_move_to_hangar" : "summary_next"));
}

void UIContent_UnlockedAircraft::Proceed() {
    if (m_FreeSlot) ApplicationContext::userMain()->hangar().ModifyHangarSlot(*m_FreeSlot, m_AircraftId);
    HideImmediate();
}
void UIContent_UnlockedAircraft::ContentDidAppear() {
    UIContent::ContentDidAppear();
    m_WhileShown.To(m_ProceedButton, &ZoNGUIButtonHandle::onClickEvent, this, &UIContent_UnlockedAircraft::Proceed);
    m_WhileShown.To(m_LaterButton, &ZoNGUIButtonHandle::onClickEvent, [this] { HideImmediate(); });
}
bool UIContent_UnlockedAircraft::ContentBackNavigation() { // it waits in reserve
    HideImmediate();
    return true;
}
void UIContent_UnlockedAircraft::ContentDidDisappear() {
    UIContent::ContentDidDisappear();
    m_bOpen = false;
}

} // namespace game

template struct engine::Class<game::UIContent_UnlockedAircraft>;
