// The states of the aircraft feature: each shows a screen, and tells the feature where the player wants to go.
#pragma once

#include "game/menu/aircraft/drawable.h"
#include "game/menu/base/purchase.h"
#include "game/menu/flow/main_menu_aircrafts.h"
#include "game/requests/scheduler.h"

namespace game {

class AircraftsState : public ZoFsmState {
protected:
    MainMenu_Aircrafts& feature() const { return static_cast<MainMenu_Aircrafts&>(*ownerFsm()); }
    void FollowCards(); // in the top bar
    Listening m_WhileHere;
};

// One aircraft: in the hangar, in reserve, or not owned yet.
class Aircrafts_Aircraft : public AircraftsState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void ShowChoice();
    void OnSlotSelected(int i_SlotIndex);
    Routine MoveToHangar(int i_SlotIndex, std::string i_AircraftId);
    void OnTrophiesSelected();
    void OfferSalvage();
    void Salvage(const std::string& i_AircraftId); // an empty id salvages the cards of all aircraft
    PurchasePage m_Page;
    RoutineHandle m_Move;
};

// The items that fit into one place of an aircraft.
class Aircrafts_Equipment : public AircraftsState {
protected:
    void OnEnterState() override;
    void OnExitState() override;
};

// What an aircraft can learn.
class Aircrafts_Traits : public AircraftsState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Unlock(int i_Index);
    void Draw(int i_Index, const UIElement_Drawable::Offer& i_Offer);
    PurchasePage m_Page;
};

// What an aircraft can wear.
class Aircrafts_Paints : public AircraftsState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Buy(const std::string& i_SkinId);
    PurchasePage m_Page;
};

class Aircrafts_TechTree : public AircraftsState {
protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;

private:
    void ScheduleRefresh(); // when the next aircraft comes
    ScheduledRequestHandle m_RequestHandle;
};

// Who stands where in the hangar. Nothing changes before the player confirms it.
class Aircrafts_HangarSetup : public AircraftsState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    Routine Apply(std::vector<std::string> i_Planned, int i_Slot); // once all that it takes is here
    RequestsScheduler::Pause m_Pause;
    RoutineHandle m_Apply;
};

} // namespace game
