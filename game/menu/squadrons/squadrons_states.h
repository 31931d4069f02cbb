// The states of the squadrons: each shows a page, asks the backend what the player wants there, and tells the feature where he goes.
#pragma once

#include "game/menu/base/purchase.h"
#include "game/menu/base/state_request.h"
#include "game/menu/squadrons/info_screen.h"
#include "game/menu/squadrons/main_menu_squadrons.h"
#include "game/menu/squadrons/search_screen.h"
#include "game/menu/squadrons/squadron_poll.h"
#include "game/results/squadrons/squadron_results.h"

namespace game {

class LobbyReply;

class SquadronsState : public ZoFsmState {
protected:
    MainMenu_Squadrons& feature() const { return static_cast<MainMenu_Squadrons&>(*ownerFsm()); }
    void OnInitializeState() override { m_Request = AddDecorator<StateRequest>(); }
    void OnExitState() override { m_WhileHere.Stop(); }
    void Home() { feature().Return(); }
    Ref<StateRequest> m_Request;
    Listening m_WhileHere;
};

// Asks for the player's squadron, and goes on from there.
class Squadrons_Enter : public SquadronsState {
protected:
    void OnEnterState() override;
};
class Squadrons_Search : public SquadronsState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Search(const UIContent_Squadrons_Search::Question& i_Question);
};
// Shows a squadron that the player is not in.
class Squadrons_Other : public SquadronsState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Join();
};
// Founds a squadron, or changes the player's own.
class Squadrons_Form : public SquadronsState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Confirm(const SquadronConfig& i_Config);
    bool m_bEditing = false;
    PurchasePage m_Page;
};

// --- the pages of his own

class MySquadronState : public SquadronsState {
protected:
    void OnInitializeState() override;
    template <class T>
    T* Enter(); // null if the page is missing: the player is led home then
    template <class T>
    void Exit();
    void Refresh(); // people and contributions, which no poll brings
    Ref<StateRequest> m_Refresh;
    SquadronPoll::Hold m_Often;
};
class MySquadron_Info : public MySquadronState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Leave();
    void Act(SquadronAction i_Action, const SquadronMemberInfo& i_Member);
};
class MySquadron_Chat : public MySquadronState {
protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Send(const std::string& i_Text);
    void Report(const SquadronChatMessage& i_Message);
    void Join(const std::string& i_LobbyId);
    Ref<LobbyReply> m_Reply;
    SquadronPoll::Hold m_Hurry;
};
class MySquadron_Chest : public MySquadronState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Claim();
    PurchasePage m_Page;
};
class MySquadron_Ladder : public MySquadronState {
protected:
    void OnEnterState() override;
    void OnExitState() override;
    void OnStepState(float i_DeltaTime) override;

private:
    bool m_bMoves = false; // it still changes after a war
    double m_NextLook = 0;
};
class MySquadron_Requests : public MySquadronState {
protected:
    void OnEnterState() override;
    void OnExitState() override;

private:
    void Answer(int64_t i_Player, bool i_bAccept);
};

} // namespace game
