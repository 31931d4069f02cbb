// Tables, as the game's pages ask for them: {"placeRange": {"from", "to"}}.
#include "backend/player/function.h"
#include "backend/standings/standings.h"
#include "game/meta/events/leagues.h"
#include "game/meta/events/milestone_events.h"
#include "game/titledata/events/events.h"

namespace backend {

using namespace game;

// Who may not take part yet looks on: in a company he would take somebody's place.
static void JoinWhatRuns(const char* i_Rhythm, const std::string& i_Id, const std::string& i_Board, bool i_bMayTakePart,
                         Call& call) {
    // An unknown id is refused, but an occasion that is over or has yet to begin is not: nobody
    // joins it, and its table is still shown.
    const auto occasion = call.content.calendar().Find(i_Rhythm, i_Id);
    if (!occasion) throw RuleBroken("There is no '" + i_Id + "'");
    if (i_bMayTakePart && occasion->IsAt(call.now)) Standings::Join(i_Board, *occasion, call);
}

static const Function s_SeasonTable("GetLeagueSeasonLeaderboard", [](Call& call) {
    // The answer isn't kept, so a game that asks again runs all of this again, and Join has to
    // bear being called for somebody who is in already.
    call.bRepeatable = true;
    const std::string& season = call.parameters["seasonId"].AsText();
    const std::string board = Standings::SeasonBoard(season);
    // Joining comes before the table is read, so that whoever opens it for the first time is
    // already part of it.
    JoinWhatRuns("league", season, board, LeaguesUtility::AreLeagueAccessible(call.state), call);
    call.result = Json::Object({{"Leaderboard", Standings::Show(board, call.parameters["placeRange"], call)}});
});

static const Function s_RankTable("GetRankLeaderboard", [](Call& call) {
    call.bRepeatable = true;
    // Nobody has to join for this table; it is only read.
    call.result = Json::Object({{"Leaderboard", Standings::ShowRank(call.parameters["placeRange"], call)}});
});

static const Function s_EventTable("MilestoneEvents.getLeaderboard", [](Call& call) {
    call.bRepeatable = true;
    const std::string& event = call.parameters["eventId"].AsText();
    // Wars stand in the same Activities document as events and with the same type, so the game may
    // well ask with the id of one. It gets a code of its own, not the answer for an unknown id.
    if (call.content.calendar().Find("war", event))
        throw RuleBroken("A war has a table of its own", BrokenRules::NotSupportedForSquadronWar);
    JoinWhatRuns("event", event, Standings::EventBoard(event),
                 MilestoneEventsUtility::AreMilestoneEventsAccessible(call.state), call);
    call.result = Json::Object(
        {{"leaderboard", Standings::Show(Standings::EventBoard(event), call.parameters["placeRange"], call)}});
});

static const Function s_AircraftTable("AircraftMastery.getAircraftMasteryLeaderboard", [](Call& call) {
    call.bRepeatable = true;
    // The key is written small here and for events, but with a capital for seasons and ranks.
    call.result = Json::Object({{"leaderboard", Standings::ShowAircraft(call.parameters["aircraftId"].AsText(),
                                                                        call.parameters["placeRange"], call)}});
});

} // namespace backend
