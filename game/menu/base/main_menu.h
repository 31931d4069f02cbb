// The menu at rest: the hangar, and from there the feature that the player chooses. Each feature is a state in here; when it
// returns, the hangar is shown again. A feature brings its state with its button (game/menu/base/home_button.h); it is made when
// it is wanted for the first time.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"

namespace game {

class MainMenu_Hangar;

class Menu_MainMenu : public ZoFsmState {
public:
    static constexpr const char *s_StateName_Hangar = "Hangar", *s_StateName_GameModeSelection = "GameModeSelection",
                                *s_StateName_Settings = "Settings";
    std::string startingStateName() const override; // the lobby, for who comes back from a match with a comrade
    EventPort<>& onMatchRequestedEvent() { return m_OnMatchRequestedEvent.port(); }
    EventPort<>& onLobbyMatchRequestedEvent() { return m_OnLobbyMatchRequestedEvent.port(); }
    void RequestLobbyMatch() { m_OnLobbyMatchRequestedEvent.Raise(); } // the search for it has begun

    // The state of a feature, for those who tell it what to show before they open it.
    template <class T>
    T& GetFeature() {
        return static_cast<T&>(GetFeature(ClassOf<T>()));
    }
    template <class T>
    void Open() {
        OpenFrom<T>("");
    }
    template <class T>
    void OpenFromHere() { // from a page of another feature, which is there again when this one is left
        OpenFrom<T>(currentStateName());
    }
    void ForgetWayBack() { m_WayBack.clear(); }                           // what is left next leads home
    void OpenAircrafts(const std::string& i_AircraftId, int i_SlotIndex); // no aircraft: the tree of all

protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;

private:
    template <class T>
    void OpenFrom(std::string i_WayBack) {
        GetFeature<T>();
        m_WayBack = std::move(i_WayBack);
        PushState(ClassOf<T>().simple);
    }
    void OnBattleSelected();
    void OnHangarSlotSelected(int i_SlotIndex);
    ZoFsmState& GetFeature(const ClassInfo& i_Class);
    void ReturnHome(ZoFsmState& i_Feature);
    std::string m_WayBack; // a feature; none: the hangar
    Ref<MainMenu_Hangar> m_State_Hangar;
    std::map<const ClassInfo*, Ref<ZoFsmState>> m_Features;
    Listening m_WhileHere;
    Event<> m_OnMatchRequestedEvent, m_OnLobbyMatchRequestedEvent;
};

} // namespace game
