// The seasons of the leagues, as the hangar lives through them. The backend begins and ends a season for a player when his game
// asks, so this asks in time; then the end is told, and a new rank is celebrated. Nobody has to wait for any of it: what fails is
// written to the log, and asked again at the next visit.
#pragma once

#include "game/menu/base/queued_work.h"
#include "game/meta/events/leagues.h"
#include "game/results/events/league_results.h"

namespace game {

class SeasonWork : public QueuedWork {
protected:
    void OnStateEnter() override;
    void OnStateExit() override;
    virtual void Plan() = 0; // what comes within the next days; again when the player has reached another level

private:
    void PlanAnew();
    Listening m_WhileHere;
};

class FsmStateDecorator_LeaguesStartSeasons : public SeasonWork {
protected:
    void Plan() override;
};

// What a season brought stands in its record until another has ended. It is told once on this machine, also when the game was
// killed in between.
class FsmStateDecorator_LeaguesCloseSeasons : public SeasonWork {
protected:
    void Plan() override;
    void OnStateEnter() override;
    void OnStateExit() override;

private:
    void PlanEnd(const std::string& i_SeasonId);
    void PlanTelling();
    Listening m_Seasons;
};

class FsmStateDecorator_LeaguesSeasonRankUpNotification : public QueuedWork {
public:
    // The rank that the open season has brought since the last time that one was shown; none: nothing new. A season begins with
    // the rank that the player has then.
    static std::string TakeNewRank();

protected:
    void OnStateEnter() override;
    void OnStateExit() override;

private:
    void Look();
    Listening m_WhileHere;
};

} // namespace game
