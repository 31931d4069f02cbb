// This state leads from the battle button to a match that can be loaded: others to play with where somebody brings
// players together, else bots at home. When it is done the modules of match_modules.h say where the match is.
//
// A search online holds a ticket, asks every few seconds what has become of it, and gives up for a match at home when that
// takes too long.
#pragma once

#include "framework/runtime/fsm.h"
#include "game/menu/matchmaking/matchmaking_screen.h"
#include "game/menu/matchmaking/online_permission.h"
#include "game/requests/execution_layer.h"

namespace game {

struct AwsDescribeMatchmakingResult;

class Matchmaking_SoloQueue : public ZoFsmState {
public:
    EventPort<>& onProceedEvent() { return m_OnProceedEvent.port(); } // else it returns: nothing came of it

protected:
    void OnEnterState() override;
    void OnExitState() override;
    void OnStepState(float i_DeltaTime) override;

private:
    struct Limits { // seconds
        float longest = 0, betweenPolls = 0, longestPlacing = 0;
        bool bPlacingFallback = false;
        float shortest = 0;
        bool bByClock = false; // the longest counts from the ticket's start, whatever the screen has counted
    };
    struct Search {
        std::string gameModeId, ticketId;
        int64_t ticketStart = 0;                         // s since 1970
        float time = 0, lastPoll = 0, placingSince = -1; // s; -1: no server is being sought
        int failedPolls = 0;
        bool bPolls = false, bCancels = false; // a question is under way
        bool bOffline = false;                 // the match at home is being prepared, or ready
        bool bReady = false, bFailed = false;
    };
    enum class Part { Ticket, Poll, Cancel, Count };

    void Begin();
    Limits ReadLimits() const;
    void Ask(Part i_Part, const char* i_Function, const Json& i_Parameters, OnScriptSuccess i_OnAnswer,
             std::function<void(const std::string& i_Code)> i_OnFailed);
    void RequestTicket();
    float TicketAge() const;
    void StepTicket();
    void Poll();
    void TakePoll(const AwsDescribeMatchmakingResult* i_Result);
    void CountFailedPoll(const std::string& i_Why);
    void Cancel();
    void StopSearch();
    void PlayAtHome(const char* i_Why);
    void Proceed();
    void GoBack();
    void Quit(const std::string& i_Why);
    void ShowControls(bool i_bVisible);
    std::string EventRoot() const;

    Limits m_Limits;
    Search m_Search;
    int32_t m_Requests[int(Part::Count)] = {-1, -1, -1};
    std::shared_ptr<void> m_Preparation; // of the match at home; it ends with this
    Ref<UIContent_Matchmaking> m_Screen;
    Listening m_WhileHere;
    Event<> m_OnProceedEvent;
};

} // namespace game
