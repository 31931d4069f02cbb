/*
 * Runs a child process in a process group of its own, with its output in a log, and ends it alone
 * or with the whole group. m_Process is 0 once the child has been reaped; End keeps its number in
 * m_Left, so that the destructor can still kill the rest of the group.
 */
#include "apps/siege/program.h"

#include "apps/siege/stranger.h"
#include "apps/siege/visitor.h"
#include "engine/time/clock.h"

#include <csignal>
#include <filesystem>
#include <fstream>
#include <memory>
#include <thread>
#include <utility>

#include <fcntl.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

Program::Program(const std::string& i_Folder, const std::string& i_Name, std::vector<std::string> i_Arguments,
                 const std::string& i_Log) {
    std::filesystem::create_directories("out");
    const std::string program = i_Folder + "/" + i_Name, log = "out/siege_" + (i_Log.empty() ? i_Name : i_Log) + ".log";
    i_Arguments.insert(i_Arguments.begin(), program);
    std::vector<char*> argv;
    // These pointers reach into i_Arguments, which must not change before execv.
    for (std::string& argument : i_Arguments) argv.push_back(argument.data());
    argv.push_back(nullptr);
    m_Process = fork();
    if (m_Process != 0) return;
    // The kernel kills the child when the thread that forked it ends, even by a crash. This
    // outlasts execv, but the child's own children do not inherit it.
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    setpgid(0, 0);
    const int file = open(log.c_str(), O_CREAT | O_TRUNC | O_WRONLY, 0644);
    dup2(file, 1);
    dup2(file, 2);
    execv(program.c_str(), argv.data());
    // Reached only if execv fails. _exit leaves alone the parent's stream buffers, which fork has
    // copied.
    _exit(127);
}
Program::~Program() {
    Fall();
    if (m_Left) kill(-m_Left, SIGKILL);
}
void Program::End() {
    if (!IsRunning()) return;
    kill(m_Process, SIGTERM);
    waitpid(m_Process, nullptr, 0);
    m_Left = std::exchange(m_Process, 0);
}
void Program::Fall() {
    if (!IsRunning()) return;
    kill(-m_Process, SIGKILL);
    waitpid(m_Process, nullptr, 0);
    m_Process = 0;
}
bool Program::IsRunning() {
    // With WNOHANG the result is 0 while the child lives, and its pid once it has ended and is
    // reaped by this call.
    if (m_Process > 0 && waitpid(m_Process, nullptr, WNOHANG) == m_Process) m_Process = 0;
    return m_Process > 0;
}
long Program::kilobytes() const {
    std::ifstream status("/proc/" + std::to_string(m_Process) + "/status");
    for (std::string word; status >> word;)
        if (long size = 0; word == "VmRSS:" && status >> size) return size;
    return 0;
}

void AwaitHost(Program& io_Host, int i_Port) {
    constexpr double c_Patience = 75; // s
    Stranger line(i_Port, 10);
    const double began = engine::Clock::realtime();
    // Status 0 means that no answer came; an HTTP error is an answer, too, and ends the wait.
    while (io_Host.IsRunning() && engine::Clock::realtime() - began < c_Patience &&
           !line.Post("/call/GetTime", "{}").status)
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
}
void AwaitServer(Program& io_Server, int i_Port) {
    auto visitor = std::make_unique<Visitor>(1, i_Port);
    while (io_Server.IsRunning() && !visitor->IsIn()) {
        visitor->Service();
        if (visitor->IsThrownOut()) visitor = std::make_unique<Visitor>(1, i_Port); // too early
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
}
