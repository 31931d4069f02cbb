// The lobby in the menu. While it is shown the backend is asked every few seconds who is there, and whether the search for a match has
// begun: then both leave for the queue.
#pragma once

#include "game/menu/squadrons/lobby_reply.h"
#include "game/menu/squadrons/squadrons_states.h"

namespace game {

struct LobbyResult;

class Squadrons_Lobby : public SquadronsState {
protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;
    void OnStepState(float i_DeltaTime) override;

private:
    void Call(const CloudScriptFunctionKey& i_Function, Json i_Parameters, std::function<void()> i_OnDone = {});
    void Invite(const std::vector<int64_t>& i_Players, bool i_bAll);
    void Go();
    void Open();
    void Start();
    void Back();
    void LeaveLobby();
    void Drop(const char* i_Why); // the lobby: the texts of a popup; none: he knows
    void Poll();
    void FollowTicket();
    Ref<StateRequest> m_Poll;
    Ref<LobbyReply> m_Reply;
    SquadronPoll::Hold m_Hurry;
    double m_NextPoll = 0;
};

// The lobby is given up without a question: after a match, or when the game was ended in one.
void LeaveLobbySilently();

} // namespace game
