// This decorator tells of wars in the hangar: how one has ended and what it brought, and where a season has led the squadron.
// The backend begins and ends a season for a player when his game asks, so this asks in time.
#pragma once

#include "game/menu/base/queued_work.h"

namespace game {

class FsmStateDecorator_SquadronWarNews : public QueuedWork {
protected:
    void OnStateEnter() override;
    void OnStateExit() override;

private:
    void Plan();
    void PlanSeasons();
    Listening m_WhileHere;
};

} // namespace game
