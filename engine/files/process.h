// Other programs: run to their end, or begun and left to themselves.
#pragma once

#include <map>
#include <string>
#include <vector>

namespace engine {

struct ProcessResult {
    std::string output; // what it wrote to its standard output
    int exitCode = -1;  // -1: it did not start, or was ended
    bool bStarted = false;
    bool bTimedOut = false;
};

// The arguments go to the program as they are, never through a shell. The environment is ours with these changes. After
// the time limit (0: none), which covers reading, the program and all that it started are ended.
ProcessResult RunProcess(const std::vector<std::string>& i_Command,
                         const std::map<std::string, std::string>& i_Environment = {}, double i_SecondsLimit = 0);

// Begins a program that goes on when we end, such as a browser. Waits until it ends, at most i_SecondsToWatch: false when it
// could not start, or has failed by then.
bool LeaveRunning(const std::vector<std::string>& i_Command, double i_SecondsToWatch);

} // namespace engine
