// Squadrons in the menu: the player's own with its pages, and all others. Pages say where the player wants to go, and this leads there.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/menu/squadrons/squadron_page.h"

namespace game {

class StateRequest;

class MainMenu_Squadrons : public ZoFsmState {
public:
    std::string startingStateName() const override;

    void ShowStart(); // where he belongs: his own squadron, or the search for one
    void OpenTab(SquadronPage::Tab i_Tab);
    void OpenLobby();   // and the invitations of others
    void FlyTogether(); // the search for their match has begun
    void OpenWar();
    void BeginWithWar() { m_bWar = true; } // from elsewhere, before it is entered
    void OpenSearch();
    void OpenOther(SquadronInfo i_Squadron);
    void OpenForm(); // to found one, or to change his own
    void TakeMine(const std::optional<SquadronInfo>& i_Squadron);
    const SquadronInfo& other() const { return m_Other; }

protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;

private:
    std::string OwnPage() const;
    SquadronInfo m_Other;
    bool m_bWar = false;
    Listening m_WhileHere;
};

} // namespace game
