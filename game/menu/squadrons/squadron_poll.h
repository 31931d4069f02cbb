// The one question by which the game hears what others do: talk, chest, requests to join, invitations. How often it asks follows from
// what is shown, and most answers say that nothing is new.
//
//   m_Often = SquadronPoll::Hurry();        // every 3 s as long as this is kept: a talk, a lobby
#pragma once

#include "framework/runtime/fsm.h"
#include "game/requests/request_builder.h"

namespace game {

// Runs the poll as long as the menu is open.
class SquadronPoll : public ZoFsmStateDecorator {
public:
    using Hold = std::shared_ptr<const void>;
    [[nodiscard]] static Hold Hurry();
    [[nodiscard]] static Hold OftenEnough(); // every 10 s: the squadron's other pages
    static void AskNow() { s_NextAsk = 0; }  // the next frame does

protected:
    void OnStateEnter() override { AskNow(); }
    void OnStateExit() override;
    void OnStateStep(float) override;

private:
    static double Interval(); // s
    void Ask();
    void TellWhoIsOut();
    static inline double s_NextAsk = 0;
    RequestPtr m_Request;
    int m_Failures = 0;
    bool m_bTelling = false;
    bool m_bNewFaces = false; // the talk names members whom the list lacks
};

} // namespace game
