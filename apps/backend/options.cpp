/*
 * Turns the command line into Options, or into nothing after logging what is wrong. Read goes
 * through the words from left to right and hands each option with its value to ReadOption, until a
 * switch such as --letter takes all remaining words for itself. What has to fit together is
 * checked after that, by IsGood, and only when the program is to host or lead matches. Most values
 * are just stored, but --data changes the folder of persistent data at once.
 */
#include "apps/backend/options.h"

#include "apps/backend/match_servers.h"
#include "backend/matchmaking/places.h"
#include "backend/turned_clock.h"
#include "engine/files/files.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/udp/datagram.h"
#include "framework/backend/hosted_backend.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>

using namespace engine;

// Both bounds are allowed. A number outside of them may already stand in o_Number when this
// returns false, so the caller has to give up then, as Read does.
static bool ReadNumber(const std::string& i_Name, const std::string& i_Value, int i_Least, int i_Most, int& o_Number) {
    if (engine::ReadNumber(i_Value, o_Number) && o_Number >= i_Least && o_Number <= i_Most) return true;
    Log::Error("{} wants a number from {} to {}, not '{}'", i_Name, i_Least, i_Most, i_Value);
    return false;
}
static bool ReadCoordinates(const std::string& i_Value, std::optional<game::GeoMapCoord>& o_Coord) {
    const std::vector<std::string> parts = Split(i_Value, ',');
    game::GeoMapCoord coord;
    // The count is checked first, since parts[0] and parts[1] exist only then. "48.78" alone is
    // refused, and so is "91,0".
    const bool bGood = parts.size() == 2 && engine::ReadNumber(parts[0], coord.lat) &&
                       engine::ReadNumber(parts[1], coord.lon) && std::abs(coord.lat) <= 90 &&
                       std::abs(coord.lon) <= 180;
    if (bGood)
        o_Coord = coord;
    else
        Log::Error("--at wants degrees north and east, such as 48.78,9.18, not '{}'", i_Value);
    return bGood;
}

static bool ReadOption(const std::string& i_Name, const std::string& i_Value, Options& io_Options) {
    // The options with numbers and coordinates return their own verdict; the texts below are taken
    // as they are and reach the end.
    if (i_Name == "--port") return ReadNumber(i_Name, i_Value, 0, 65535, io_Options.port); // 0: any free one
    if (i_Name == "--matches") return ReadNumber(i_Name, i_Value, 0, 1000, io_Options.matches);
    if (i_Name == "--match-ports") return ReadNumber(i_Name, i_Value, 1024, 64000, io_Options.firstMatchPort);
    if (i_Name == "--at") return ReadCoordinates(i_Value, io_Options.at);
    // Not kept in Options: whatever asks for persistentData() from here on gets this folder.
    if (i_Name == "--data")
        Files::SetPersistentData(i_Value);
    else if (i_Name == "--address")
        io_Options.addresses = Split(i_Value, ',', true);
    else if (i_Name == "--bundles")
        io_Options.bundles = i_Value;
    else if (i_Name == "--matches-for")
        io_Options.host = i_Value;
    else if (i_Name == "--place")
        io_Options.place = i_Value;
    else {
        Log::Error(
            "Unknown option {}. Known: --port NUMBER, --address SEEN_FROM_OUTSIDE[,ANOTHER], --matches AT_ONCE, "
            "--match-ports "
            "FIRST, --data FOLDER, --bundles FOLDER, --at NORTH,EAST, --matches-for HOST,--place NAME, --ask COMMAND, "
            "--chat [PLAYER [WORDS]], --close-chat PLAYER, --letter PLAYER|all WORDS [REWARD...], --refund PLAYER "
            "CURRENCY AMOUNT, "
            "--take-paint PLAYER AIRCRAFT.PAINT, "
            "--reports, "
            "--developer --today \"2027-03-14 5:58\"",
            i_Name);
        return false;
    }
    return true;
}

// All numbers of a name count: each player comes by one that his own line knows.
static bool FindAddresses(std::vector<std::string>& io_Addresses) {
    // Without --address the list is empty and stays so, which is no error.
    std::vector<std::string> all;
    for (const std::string& told : io_Addresses) {
        const std::vector<std::string> found = engine::FindAddresses(std::string(Trim(told)));
        if (found.empty()) {
            Log::Error("--address {}: nobody knows where that is", told);
            return false;
        }
        // Two names that lead to the same address yield it once, in the order in which they were
        // first found.
        for (const std::string& address : found)
            if (std::ranges::find(all, address) == all.end()) all.push_back(address);
    }
    // Replaced only when each name was found; after a failure the caller's list is as it was.
    io_Addresses = std::move(all);
    return true;
}

static bool IsGood(Options& io_Options) {
    // This also changes the options: names become addresses here.
    if (!FindAddresses(io_Options.addresses)) return false;
    if (!io_Options.bundles.empty() && !std::filesystem::is_directory(io_Options.bundles)) {
        Log::Error("--bundles {}: there is no such folder", io_Options.bundles);
        return false;
    }
    // Without --matches-for this machine is the host itself and needs neither a name nor
    // coordinates.
    if (io_Options.host.empty()) return true;
    constexpr const char* c_Letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_";
    const std::string& place = io_Options.place;
    // The name becomes part of a folder and of the server names, which are divided by "/". So
    // "room-2" passes and "a/b" doesn't. The home name is refused because its servers use the bare
    // account numbers.
    const bool bNamed = !place.empty() && place.size() <= 32 && place != backend::Places::c_Home &&
                        place.find_first_not_of(c_Letters) == place.npos;
    // LeadMatches reads the coordinates without asking whether they are there, and relies on this.
    if (bNamed && io_Options.at) return true;
    Log::Error("--matches-for wants to know which place this is, too: --place NAME --at NORTH,EAST (degrees)");
    return false;
}

std::optional<Options> Options::Read(int i_Count, char** i_Words) {
    Options options{.port = framework::HostedBackend::c_DefaultPort,
                    .firstMatchPort = MatchServers::c_FirstPort,
                    .matches = MatchServers::Fitting()};
    bool bDeveloper = false;
    std::string today;
    for (int i = 1; i < i_Count; ++i) {
        const std::string option = i_Words[i];
        static const std::map<std::string, Doing> c_Switches = {
            {"--ask", Doing::Ask},        {"--chat", Doing::Chat},     {"--close-chat", Doing::CloseChat},
            {"--letter", Doing::Letter},  {"--refund", Doing::Refund}, {"--take-paint", Doing::TakePaint},
            {"--reports", Doing::Reports}};
        if (const auto found = c_Switches.find(option); found != c_Switches.end()) {
            options.doing = found->second;
            // Everything after the switch belongs to it, even words that look like options: --port
            // has to come before --ask, or it becomes part of the question. With nothing after it
            // the range is empty.
            options.question.assign(i_Words + i + 1, i_Words + i_Count);
            break;
        }
        if (option == "--developer") {
            bDeveloper = true;
            continue;
        }
        // Moves on to the value, so the loop doesn't read it as an option. The last word has none
        // after it and gets an empty text.
        const std::string value = ++i < i_Count ? i_Words[i] : "";
        if (option == "--today")
            today = value;
        else if (!ReadOption(option, value, options))
            return {};
    }
    options.clock = backend::TurnedClock(today);
    // Checked after the loop, so --developer may stand before or after --today.
    if (!today.empty() && (!options.clock || !bDeveloper)) {
        Log::Error("--today wants --developer, and a moment in UTC such as \"2027-03-14 5:58\"");
        return {};
    }
    // The other tasks skip IsGood: a letter can be written without looking up addresses or the
    // folder of bundles.
    return options.doing != Doing::Host || IsGood(options) ? std::optional(options) : std::nullopt;
}
