// Two of a squadron wait for their match. The host has begun the search, and the ticket came with their lobby: here each of them
// follows it, and may stop it for both. There is no match at home in its place: who came together flies together.
#pragma once

#include "game/menu/base/state_request.h"
#include "game/menu/matchmaking/matchmaking_screen.h"
#include "game/results/match/matchmaking_results.h"

namespace game {

class Matchmaking_LobbyQueue : public ZoFsmState {
public:
    EventPort<>& onProceedEvent() { return m_OnProceedEvent.port(); } // else it returns to the lobby

protected:
    void OnInitializeState() override;
    void OnEnterState() override;
    void OnExitState() override;
    void OnStepState(float i_DeltaTime) override;

private:
    Json Parameters() const;
    void Poll();
    void TakePoll(const AwsDescribeMatchmakingResult& i_Result);
    void TakeServer(const AwsDescribeMatchmakingResult::GameSessionConnectionInfo& i_Connection);
    void Stop();
    void TellTooLate();
    void GoBack(const char* i_Why = nullptr); // the texts of a popup; none: he knows
    Ref<StateRequest> m_Stop, m_Describe;
    Ref<UIContent_Matchmaking> m_Screen;
    std::string m_LobbyId, m_TicketId;
    float m_Time = 0, m_NextPoll = 0; // s
    bool m_bOver = false, m_bTellsTooLate = false;
    Listening m_WhileHere;
    Event<> m_OnProceedEvent;
};

} // namespace game
