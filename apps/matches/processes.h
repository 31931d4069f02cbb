// Whole matches side by side. Each has a process and so a world of its own, and tells what came of it as plain bytes: one that
// crashes takes no other along.
#pragma once

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <thread>
#include <type_traits>

// Plays 0 to i_Count - 1 and hears of each, in the order in which they end. No processes: as many as there are cores.
template <class Outcome, class Play, class Hear>
void PlaySideBySide(int i_Count, int i_Processes, Play i_Play, Hear i_Hear) {
    static_assert(std::is_trivially_copyable_v<Outcome>);
    const int wanted = i_Processes > 0 ? i_Processes : int(std::thread::hardware_concurrency());
    const int processes = std::clamp(wanted, 1, std::max(i_Count, 1));
    int ends[2];
    if (pipe(ends) != 0) return;
    for (int first = 0; first < processes; ++first) {
        if (fork() != 0) continue;
        close(ends[0]);
        for (int i = first; i < i_Count; i += processes) {
            const pid_t match = fork();
            if (match == 0) {
                const Outcome outcome = i_Play(i);
                _exit(write(ends[1], &outcome, sizeof outcome) == sizeof outcome ? 0 : 1);
            }
            if (match > 0) waitpid(match, nullptr, 0);
        }
        _exit(0);
    }
    close(ends[1]);
    for (Outcome outcome; read(ends[0], &outcome, sizeof outcome) == sizeof outcome;) i_Hear(outcome);
    close(ends[0]);
    while (wait(nullptr) > 0) {
    }
}
