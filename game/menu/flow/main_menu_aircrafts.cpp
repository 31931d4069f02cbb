/*
 * Gathers the screens about aircraft as states that work on one shared choice. Open sets it before
 * the feature is entered, and the first state follows from it. From there ShowAircraft changes the
 * choice and pushes a state, while GoBack pops one until none is left and the feature returns to
 * the menu.
 */
#include "game/menu/flow/main_menu_aircrafts.h"

#include "framework/ui/screens/ui_manager.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/flow/aircrafts_states.h"
#include "game/menu/hangar/aircraft_stage.h"
#include "game/meta/hangar/tech_tree.h"
#include "game/player/application_context.h"
#include "game/player/hangar.h"

namespace game {

void MainMenu_Aircrafts::OnInitializeState() {
    AddState<Aircrafts_Aircraft>(s_State_Aircraft);
    AddState<Aircrafts_Equipment>(s_State_Equipment);
    AddState<Aircrafts_TechTree>(s_State_TechTree);
    AddState<Aircrafts_HangarSetup>(s_State_HangarSetup);
    AddState<Aircrafts_Traits>(s_State_Traits);
    AddState<Aircrafts_Paints>(s_State_Paints);
}

void MainMenu_Aircrafts::Open(std::string i_AircraftId, int i_SlotIndex) {
    // Without this, GoBack would lead into the screens of an earlier visit.
    ClearStack();
    // The fields not given here fall back to their defaults, so no old place or trait remains and
    // the tree starts from the top.
    choice = {std::move(i_AircraftId), i_SlotIndex};
}
void MainMenu_Aircrafts::ShowAircraft(const std::string& i_AircraftId) {
    const data::Hangar& hangar = ApplicationContext::userMain()->hangar();
    const std::optional<int> slot = hangar.GetSlotIdByAircraft(i_AircraftId);
    choice.aircraftId = i_AircraftId;
    // An aircraft outside the hangar is given a slot that holds none; if all are taken, slot 0.
    choice.slotIndex = slot ? *slot : hangar.GetSlotIdByAircraft("").value_or(0);
    PushState(s_State_Aircraft);
}
void MainMenu_Aircrafts::GoBack() {
    if (!PopState()) Return();
}

void MainMenu_Aircrafts::OnEnterState() {
    if (auto* bar = UIManager::GetOrLoadContentByTypeMain<UIContent_TopBar>()) {
        bar->SetState({});
        bar->ShowImmediate();
    }
}
void MainMenu_Aircrafts::OnExitState() {
    AircraftStage::Hide();
}

// The entries are functions because this object is built at program start: the user and the counts
// are asked for when the button needs them.
static const HomeButton s_TechTree({.name = "tech_tree",
                                    .icon = "icon plane",
                                    .place = HomePlace::Own,
                                    .state = &TechTreeUtility::ComputeTechTreeState,
                                    .badge =
                                        [] { return HomeBadge{.toTake = TechTreeUtility::GetNewlyUnlockedCount()}; },
                                    .detail =
                                        [] {
                                            // With 12 aircraft owned out of 40, this reads
                                            // "12/40".
                                            return Format("{0}/{1}",
                                                          ApplicationContext::userMain()->GetOwnedAircraftsCount(),
                                                          TechTreeUtility::GetTotalAircraftsCount());
                                        },
                                    .step = "move_aircraft_to_hangar",
                                    .event = "TechTree",
                                    .open = [](Menu_MainMenu& io_Menu) { io_Menu.OpenAircrafts("", -1); }});

} // namespace game

template struct engine::Class<game::MainMenu_Aircrafts>;
