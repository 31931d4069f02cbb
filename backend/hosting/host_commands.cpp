/*
 * Answers questions about a running host from its Matchmaking object, and lets him end a search.
 * Run finds the command in a table, checks that it has enough values, and calls its function,
 * which wraps the result in an object with one named member. Apart from StopMatchmaking, the
 * commands only look things up and build JSON from it.
 */
#include "backend/hosting/host_commands.h"

#include "backend/matchmaking/matchmaking.h"
#include "engine/text/text.h"

#include <algorithm>

namespace backend {

namespace {

using Values = std::vector<std::string>;
// Lets optional values be missing at the end: one that was not given equals an empty one.
std::string At(const Values& i_Values, size_t i_Index) {
    return i_Index < i_Values.size() ? i_Values[i_Index] : "";
}

// The words for the status are also what DescribeGameSessions compares its filter with, so both
// have to change together.
Json Describe(const Matchmaking::Session& i_Session) {
    return Json::Object({{"GameSessionId", i_Session.id},
                         {"Status", i_Session.bActive ? "ACTIVE" : "ACTIVATING"},
                         {"Place", i_Session.server.place},
                         {"Port", i_Session.server.port},
                         {"GameModeId", i_Session.gameModeId},
                         {"Players", i_Session.players},
                         {"CreationTime", i_Session.beganAt}});
}
// Values: a place, one of the two states, how many at most. What is none of these asks for all.
Json DescribeGameSessions(Matchmaking& i_Matchmaking, const Values& i_Values) {
    // An empty place stands for all of them, so {"", "ACTIVE"} asks for the active matches
    // everywhere.
    const std::string place = At(i_Values, 0), state = At(i_Values, 1);
    const bool bOneState = state == "ACTIVE" || state == "ACTIVATING";
    // Missing, zero, negative or not a number: each of these means no limit.
    const int most = std::atoi(At(i_Values, 2).c_str());
    Json sessions = Json::Array();
    for (const Matchmaking::Session& session : i_Matchmaking.sessions()) {
        const Json description = Describe(session);
        if (!place.empty() && session.server.place != place) continue;
        if (bOneState && description["Status"].AsText() != state) continue;
        // Counts the sessions taken so far, not those looked at, so the filters come first: with a
        // limit of 2, two matching sessions are listed even if others stand before them.
        if (most <= 0 || int(sessions.size()) < most) sessions.Append(description);
    }
    return Json::Object({{"GameSessions", sessions}});
}
// An unknown id gives an empty list, not null; null is kept for commands that could not be run.
Json DescribeGameSession(Matchmaking& i_Matchmaking, const Values& i_Values) {
    Json found = Json::Array();
    for (const Matchmaking::Session& session : i_Matchmaking.sessions())
        if (session.id == i_Values[0]) found.Append(Describe(session));
    return Json::Object({{"GameSessions", found}});
}
Json DescribeInstances(Matchmaking& i_Matchmaking, const Values& i_Values) {
    Json instances = Json::Array();
    for (const Place* place : i_Matchmaking.places.BestFor({})) {
        // Reading the value directly is allowed only after At has shown that it is there, since
        // this command may come without any.
        if (!At(i_Values, 0).empty() && place->name != i_Values[0]) continue;
        const auto& sessions = i_Matchmaking.sessions();
        // Sessions know their place by name only, so they are counted anew for each place.
        const auto matches = std::count_if(sessions.begin(), sessions.end(),
                                           [&](const auto& session) { return session.server.place == place->name; });
        // A negative limit of matches is shown as 0.
        instances.Append(Json::Object({{"Place", place->name},
                                       {"IpAddress", Join(place->addresses, ", ")},
                                       {"Latitude", place->where.lat},
                                       {"Longitude", place->where.lon},
                                       {"MatchServers", int(place->servers.size())},
                                       {"Matches", int(matches)},
                                       {"MostMatches", std::max(place->most, 0)}}));
    }
    return Json::Object({{"Instances", instances}});
}
Json DescribeMatchmaking(Matchmaking& i_Matchmaking, const Values& i_Values) {
    // The matchmaking wants a ticket together with its owner. The host is not the player who
    // searches, so the owner is looked up first.
    const Json ticket = i_Matchmaking.Describe(i_Values[0], i_Matchmaking.OwnerOf(i_Values[0]));
    return Json::Object({{"TicketList", ticket.IsNull() ? Json::Array() : Json::Array({ticket})}});
}
// Each outcome is told as a message, and a ticket that nobody has is no error either. Once there
// is a match, the search can no longer be stopped.
Json StopMatchmaking(Matchmaking& i_Matchmaking, const Values& i_Values) {
    switch (i_Matchmaking.Stop(i_Values[0], i_Matchmaking.OwnerOf(i_Values[0]))) {
        case Matchmaking::Outcome::Done:
            return Json::Object({{"Message", "The search has ended"}});
        case Matchmaking::Outcome::TooLate:
            return Json::Object({{"Message", "There is a match already"}});
        default:
            return Json::Object({{"Message", "There is no such search"}});
    }
}

// The functions with needed above 0 read i_Values[0] without a check, so that number is their
// precondition and must cover each value they read that way. The text in values is only shown to
// people.
struct Command {
    const char *name, *values;
    size_t needed;
    Json (*run)(Matchmaking& i_Matchmaking, const Values& i_Values);
};
constexpr Command c_Commands[] = {
    {"DescribeInstances", "[PLACE]", 0, DescribeInstances},
    {"DescribeGameSessions", "[PLACE [ACTIVE|ACTIVATING [MOST]]]", 0, DescribeGameSessions},
    {"DescribeGameSession", "SESSION", 1, DescribeGameSession},
    {"DescribeMatchmaking", "TICKET", 1, DescribeMatchmaking},
    {"StopMatchmaking", "TICKET", 1, StopMatchmaking}};

} // namespace

// Gives lines such as "DescribeInstances [PLACE]", so a name has to be cut at the space before it
// can be passed to Run.
std::vector<std::string> HostCommands::Names() {
    std::vector<std::string> names;
    for (const Command& command : c_Commands) names.push_back(std::string(command.name) + " " + command.values);
    return names;
}
// Values beyond those a command reads are ignored. A known command with too few falls through to
// the same null as an unknown one.
Json HostCommands::Run(Matchmaking& io_Matchmaking, const std::string& i_Command, const Values& i_Values) {
    for (const Command& command : c_Commands)
        if (i_Command == command.name && i_Values.size() >= command.needed)
            return command.run(io_Matchmaking, i_Values);
    return {};
}

} // namespace backend
