/*
 * Turns a command's name and a list of values into one shell line for the aws gamelift tool, runs
 * it, and parses what it prints as JSON. A table describes each command: the tool's own
 * subcommand, the options that take the values in order, and fixed arguments. Run looks the name
 * up, quotes each piece, and leaves out optional filters that say nothing useful.
 */
#include "backend/hosting/fleet_commands.h"

#include "engine/text/log.h"
#include "framework/runtime/command.h"

#include <algorithm>

namespace backend {

using namespace engine;

namespace {

enum class Kind {
    Id,         // nothing is asked without it
    Status,     // left out unless it is one of c_States
    Count,      // left out unless it is above 0
    AnyText,    // even an empty one
    AllTheRest, // every value that is left
};
struct Option {
    const char* name;
    Kind kind;
};
// Values are matched to options by position alone, so the order of the options is part of how
// callers use a command.
struct Command {
    const char *name, *subCommand;
    std::vector<Option> options;
    const char* more = nullptr; // what goes with it, in one piece each
};

// The line break separates arguments, because Run splits at it and quotes each piece by itself.
// Entries join these texts with another "\n" between them.
#define TEST_FLEET "--fleet-id\nfleet-plumecrest-local"
#define TEST_ENDPOINT "--endpoint-url\nhttp://127.0.0.1:9080" // of the tool's own emulator

const std::vector<Command>& Commands() {
    // Built once at the first call. Run compares iterators from separate calls, so each call must
    // return the same vector.
    static const std::vector<Command> commands = {
        {"GetInstanceAccess", "get-instance-access", {{"--fleet-id", Kind::Id}, {"--instance-id", Kind::Id}}},
        {"DescribeInstances", "describe-instances", {{"--fleet-id", Kind::Id}}},
        {"StopMatchmaking", "stop-matchmaking", {{"--ticket-id", Kind::Id}}},
        {"DescribeMatchmaking", "describe-matchmaking", {{"--ticket-id", Kind::Id}}},
        {"DescribeAlias", "describe-alias", {{"--alias-id", Kind::Id}}},
        {"DescribeGameSessionsByAliasId",
         "describe-game-sessions",
         {{"--alias-id", Kind::Id}, {"--status-filter", Kind::Status}, {"--max-items", Kind::Count}}},
        {"DescribeGameSessionsByFleetId",
         "describe-game-sessions",
         {{"--fleet-id", Kind::Id}, {"--status-filter", Kind::Status}, {"--max-items", Kind::Count}}},
        {"DescribeGameSession", "describe-game-sessions", {{"--game-session-id", Kind::Id}}},
        {"DescribeLocalGameSessions", "describe-game-sessions", {}, TEST_ENDPOINT "\n" TEST_FLEET},
        {"CreateGameSession",
         "create-game-session",
         {},
         TEST_ENDPOINT "\n--maximum-player-session-count\n16\n" TEST_FLEET},
        {"CreatePlayerSession",
         "create-player-session",
         {{"--game-session-id", Kind::AnyText}, {"--player-id", Kind::AnyText}},
         TEST_ENDPOINT},
        {"CreatePlayerSessions",
         "create-player-sessions",
         {{"--game-session-id", Kind::AnyText}, {"--player-ids", Kind::AllTheRest}},
         TEST_ENDPOINT},
    };
    return commands;
}
// Another text drops the filter, so sessions of every state are asked for.
constexpr const char* c_States[] = {"ACTIVATING", "TERMINATING", "ACTIVE", "TERMINATED"};

// Inside single quotes a shell takes everything literally except the quote itself, so that one is
// closed, escaped and opened again: it's becomes 'it'\''s'. An empty text becomes '' and remains
// an argument.
std::string Quote(const std::string& i_Text) {
    std::string quoted = "'";
    for (char c : i_Text) quoted += c == '\'' ? "'\\''" : std::string(1, c);
    return quoted + "'";
}
// Decides whether an option appears at all. A count of "", "0" or "ten" is read as 0 and left out;
// ids, free texts and lists pass.
bool IsSaid(Kind i_Kind, const std::string& i_Value) {
    if (i_Kind == Kind::Status)
        return std::any_of(std::begin(c_States), std::end(c_States), [&](const char* s) { return i_Value == s; });
    return i_Kind != Kind::Count || std::atoi(i_Value.c_str()) > 0;
}

} // namespace

std::vector<std::string> FleetCommands::Names() {
    std::vector<std::string> names;
    for (const Command& command : Commands()) names.push_back(command.name);
    return names;
}

// For example, DescribeGameSessionsByFleetId with {"fleet-1", "", "10"} runs aws gamelift
// describe-game-sessions --fleet-id 'fleet-1' --max-items '10'.
Json FleetCommands::Run(const std::string& i_Command, const std::vector<std::string>& i_Values) {
    auto command = std::find_if(Commands().begin(), Commands().end(),
                                [&](const Command& known) { return i_Command == known.name; });
    if (command == Commands().end()) return {};
    std::string line = std::string("aws gamelift ") + command->subCommand;
    if (command->more)
        for (const std::string& piece : Split(command->more, '\n')) line += " " + Quote(piece);
    auto value = i_Values.begin();
    for (const Option& option : command->options) {
        // A value is used up even if its option is then left out, so an empty status keeps the
        // count in its place. Values that are missing at the end read as empty.
        const std::string text = value == i_Values.end() ? "" : *value++;
        // Returns before anything is run.
        if (option.kind == Kind::Id && text.empty()) return {};
        if (!IsSaid(option.kind, text)) continue;
        // For a list the name is written once and the rest follow as arguments of their own:
        // --player-ids 'a' 'b'.
        line += std::string(" ") + option.name + " " + Quote(text);
        while (option.kind == Kind::AllTheRest && value != i_Values.end()) line += " " + Quote(*value++);
    }
    Json answer;
    try {
        const std::string output = framework::ZoCmd::Execute({line, {{"AWS_PROFILE", "zcazysgawj-hwlusu"}}}, 0);
        // Output that is no JSON is most likely a message for people, so it is logged; no output
        // at all passes in silence.
        if (!Json::TryParse(output, answer) && !output.empty()) Log::Warning("{}", output);
    } catch (const std::exception& error) {
        // A tool that could not be run is no reason to end the host: the caller gets null.
        Log::Warning("{}", error.what());
    }
    return answer;
}

} // namespace backend
