// Events: the gallery of all that runs, one of them, and its table.
//
//   menu.GetFeature<MainMenu_Events>().Open("ships_12");       // straight there; without an id the gallery
//   menu.Open<MainMenu_Events>();
#pragma once

#include "framework/runtime/fsm.h"
#include "game/common/namespace.h"
#include "game/records/player_task.h"

namespace game {

class Menu_MainMenu;

class MainMenu_Events : public ZoFsmState {
public:
    static constexpr const char *s_StateName_Gallery = "Gallery", *s_StateName_MilestoneEvent = "MilestoneEvent",
                                *s_StateName_Leaderboard = "Leaderboard";
    void Open(std::string i_EventId = ""); // before it is entered
    void Show(std::string i_EventId);      // from the gallery
    const std::string& eventId() const { return m_EventId; }
    std::string startingStateName() const override {
        return m_EventId.empty() ? s_StateName_Gallery : s_StateName_MilestoneEvent;
    }
    void GoBack();                           // one step, or out
    void GoToTask(const PlayerTask& i_Task); // to where it can be done
    Menu_MainMenu* menu() const;

protected:
    void OnInitializeState() override;
    void OnEnterState() override;

private:
    std::string m_EventId;
};

class Events_Gallery : public ZoFsmState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    Listening m_WhileHere;
};
class Events_MilestoneEvent : public ZoFsmState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    Listening m_WhileHere;
};
class MilestoneEvent_Leaderboard : public ZoFsmState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    Listening m_WhileHere;
};

} // namespace game
