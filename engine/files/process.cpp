/*
 * Starts other programs through posix_spawnp, then either collects their standard output until
 * they end or lets them go on alone. Both public functions refuse an empty command and share
 * Start, which answers with the child's id or 0. A started child has to be waited for, or it stays
 * in the system's list: RunProcess does that in its loop or after the kill, LeaveRunning while it
 * watches or later on a detached thread.
 */
#include "engine/files/process.h"

#include "engine/text/log.h"

#include <fcntl.h>
#include <poll.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <thread>

extern char** environ;

namespace engine {

// In a group of its own, to end all of it; and what it writes goes to i_Output, or nowhere. 0: it did not start.
static pid_t Start(const std::vector<std::string>& i_Command, const std::map<std::string, std::string>& i_Environment,
                   int i_Output) {
    // A name given in i_Environment replaces ours instead of standing beside it: with PATH given,
    // our PATH is skipped here and the new one added below.
    std::vector<std::string> variables;
    for (char** v = environ; *v; ++v) {
        std::string name(*v, std::min(std::strcspn(*v, "="), std::strlen(*v)));
        if (!i_Environment.contains(name)) variables.push_back(*v);
    }
    for (const auto& [name, value] : i_Environment) variables.push_back(name + "=" + value);
    // Pointers borrowed from i_Command and variables, so neither may change before the spawn. A
    // null pointer ends each list.
    std::vector<char*> arguments, environment;
    for (const auto& s : i_Command) arguments.push_back(const_cast<char*>(s.c_str()));
    for (const auto& s : variables) environment.push_back(const_cast<char*>(s.c_str()));
    arguments.push_back(nullptr);
    environment.push_back(nullptr);

    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    // The copy on descriptor 1 loses the pipe's close-on-exec mark, so it alone reaches the
    // program. Standard error stays ours in this case.
    if (i_Output >= 0)
        posix_spawn_file_actions_adddup2(&files, i_Output, 1);
    else
        for (int output : {1, 2}) posix_spawn_file_actions_addopen(&files, output, "/dev/null", O_WRONLY, 0);
    posix_spawn_file_actions_addopen(&files, 0, "/dev/null", O_RDONLY, 0);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETPGROUP);
    // 0 asks for a new group numbered like the child, which is why RunProcess can kill -child.
    posix_spawnattr_setpgroup(&attributes, 0);
    pid_t child = 0;
    int error = posix_spawnp(&child, arguments[0], &files, &attributes, arguments.data(), environment.data());
    posix_spawn_file_actions_destroy(&files);
    posix_spawnattr_destroy(&attributes);
    if (error == 0) return child;
    Log::Error("{} could not be started: {}", i_Command[0], std::strerror(error));
    return 0;
}

bool LeaveRunning(const std::vector<std::string>& i_Command, double i_SecondsToWatch) {
    const pid_t child = i_Command.empty() ? 0 : Start(i_Command, {}, -1);
    if (child == 0) return false;
    int status = 0;
    // Looks every 20 ms, about 50 times for 1 s; with 0 it never looks and a started program
    // counts as success.
    for (double waited = 0; waited < i_SecondsToWatch; waited += 0.02) {
        if (waitpid(child, &status, WNOHANG) == child) return WIFEXITED(status) && WEXITSTATUS(status) == 0;
        usleep(20000);
    }
    std::thread([child] { waitpid(child, nullptr, 0); }).detach(); // or it stays in the system's list when it has ended
    return true;
}

ProcessResult RunProcess(const std::vector<std::string>& i_Command,
                         const std::map<std::string, std::string>& i_Environment, double i_SecondsLimit) {
    ProcessResult result;
    int ends[2];
    if (i_Command.empty() || pipe2(ends, O_CLOEXEC) != 0) return result;
    const pid_t child = Start(i_Command, i_Environment, ends[1]);
    // As long as we held a writing end, read would never report the end of the output.
    close(ends[1]);
    if (child == 0) {
        close(ends[0]);
        return result;
    }
    result.bStarted = true;
    using Time = std::chrono::steady_clock;
    auto end = Time::now() + std::chrono::duration_cast<Time::duration>(std::chrono::duration<double>(i_SecondsLimit));
    char buffer[4096];
    int status = 0;
    bool bOpen = true, bExited = false;
    while (bOpen || !bExited) {
        int wait = -1;
        if (i_SecondsLimit > 0) {
            wait = int(std::chrono::duration_cast<std::chrono::milliseconds>(end - Time::now()).count());
            // Less than a whole millisecond left counts as over.
            if (wait <= 0) {
                result.bTimedOut = true;
                break;
            }
        }
        // Reads to the end before waiting for the child: a full pipe would block a program that
        // writes much.
        if (bOpen) {
            pollfd ready{ends[0], POLLIN, 0};
            if (poll(&ready, 1, wait) > 0) {
                ssize_t got = read(ends[0], buffer, sizeof buffer);
                if (got > 0)
                    result.output.append(buffer, size_t(got));
                else if (got == 0 || errno != EINTR)
                    bOpen = false;
            }
        } else if (waitpid(child, &status, i_SecondsLimit > 0 ? WNOHANG : 0) == child)
            bExited = true;
        else
            usleep(2000);
    }
    close(ends[0]);
    if (result.bTimedOut) {
        // The child has not been waited for, so its number cannot have passed to another program.
        kill(-child, SIGKILL);
        waitpid(child, &status, 0);
        Log::Warning("{} was ended after {} s", i_Command[0], i_SecondsLimit);
    } else if (WIFEXITED(status))
        result.exitCode = WEXITSTATUS(status);
    return result;
}

} // namespace engine
