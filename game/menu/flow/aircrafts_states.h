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
    Listening m_WhileHere;
};

class Aircrafts_Aircraft : public AircraftsState { // one of them: in the hangar, in reserve, or not owned yet
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void ShowChoice();
    void OnSlotSelected(int i_SlotIndex);
    void MoveToHangar();
    void OnTrophiesSelected();
    void OfferSalvage();
    void Salvage(const std::string& i_AircraftId); // an empty id salvages the cards of all aircraft
    PurchasePage m_Page;
};

class Aircrafts_Equipment : public AircraftsState { // what fits into one place of it
protected:
    void OnEnterState() override;
    void OnExitState() override;
};

class Aircrafts_Traits : public AircraftsState { // what it can learn
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Unlock(int i_Index);
    void Draw(int i_Index, const UIElement_Drawable::Offer& i_Offer);
    PurchasePage m_Page;
};

class Aircrafts_Paints : public AircraftsState { // what it can wear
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

class Aircrafts_HangarSetup : public AircraftsState { // who stands where; nothing changes before it is confirmed
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    RequestsScheduler::Pause m_Pause;
};

} // namespace game
