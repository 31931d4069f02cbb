/*
 * Turns the command line into ClientOptions and refuses what does not fit together. Read passes
 * each name to ReadOne, along with a function that fetches the value behind it; then it makes the
 * clock from the day, and FindProblem looks at the whole. Some options are only recognised here
 * and looked up through Device elsewhere, so Device must know the command line before Read is
 * called.
 */
#include "apps/client/options.h"

#include "backend/turned_clock.h"
#include "engine/services/device.h"
#include "engine/text/log.h"
#include "game/app/links.h"
#include "game/records/device_code.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

using namespace engine;

bool ClientOptions::Read(int argc, char** argv) {
    for (int i = 1; i < argc; ++i) {
        const std::string name = argv[i];
        // Fetching a value moves i on, so the loop does not take it for an option: with "--scene"
        // at 1, the value is at 2 and the loop goes on at 3. At the end of the line the value is
        // empty.
        if (ReadOne(name, [&] { return i + 1 < argc ? argv[++i] : ""; })) continue;
        Log::Error(
            "Unknown option {}. Known: --join ADDRESS [--code ABCD-EFGH-JKLM], --server ADDRESS, --mode MODE, "
            "--aircraft ID, --map LAND[:WEATHER], --offscreen, --scene NAME, --pictures N, --every FRAMES, --to "
            "PREFIX, "
            "--size WxH, --begin-anew, --developer [--choose], --end [lost:]REASON, --publisher FILE, --link LINK, "
            "--route \"X|Z|HEIGHT;...\", --today \"2027-03-14 5:58\"",
            name);
        return false;
    }
    clock = backend::TurnedClock(today);
    if (const char* problem = FindProblem()) {
        Log::Error("{}", problem);
        return false;
    }
    return true;
}

// False means an unknown name, not a bad value. An option with a value must call i_Value exactly
// once, a plain switch not at all.
bool ClientOptions::ReadOne(const std::string& i_Name, const std::function<const char*()>& i_Value) {
    auto is = [&](auto... i_Names) { return (... || (i_Name == i_Names)); };
    if (is("--offscreen"))
        window.bOffscreen = true;
    else if (is("--scene"))
        scene = i_Value();
    else if (is("--join"))
        host = i_Value();
    else if (is("--code"))
        code = i_Value();
    else if (is("--mode", "--server", "--aircraft", "--map")) {
        // Fetched only to be stepped over; otherwise Read would refuse the value as an unknown
        // option.
        i_Value();
        // A later --scene replaces this, as the last one wins.
        scene = "match"; // which reads them
    } else if (is("--end", "--route"))
        i_Value(); // how popups are to end, and where the demo pilot flies
    else if (is("--begin-anew"))
        bBeginAnew = true;
    else if (is("--publisher"))
        publisher = i_Value();
    else if (is("--link"))
        game::DeepLinks::Receive(i_Value());
    else if (is("--today"))
        today = i_Value();
    else if (is("--pictures"))
        demo.pictures = std::atoi(i_Value());
    else if (is("--every"))
        demo.every = std::max(1, std::atoi(i_Value()));
    else if (is("--to"))
        demo.to = i_Value();
    else if (is("--size"))
        std::sscanf(i_Value(), "%dx%d", &window.width, &window.height);
    else // what bots think, and pages in the settings; and one of them before the game begins
        return is("--developer", "--choose");
    return true;
}

const char* ClientOptions::FindProblem() const {
    const bool bDeveloper = Device::HasCommandLine("--developer");
    if (!code.empty() && (host.empty() || !game::DeviceCode::IsWhole(code)))
        return "--code wants --join ADDRESS, too, and the twelve letters that the player's other machine shows.";
    if (Device::HasCommandLine("--choose") && !bDeveloper) return "--choose wants --developer, too.";
    // A day without a clock means that its text could not be read as a moment.
    if (!today.empty() && (!clock || !host.empty() || !bDeveloper))
        return "--today wants --developer, a moment in UTC such as \"2027-03-14 5:58\", and no --join: a host has a "
               "clock of its own, and the same option.";
    return nullptr;
}
