#include "apps/backend/match_servers.h"

#include "engine/files/files.h"
#include "engine/text/log.h"

#include <algorithm>
#include <filesystem>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

MatchServers::MatchServers(Settings i_Settings, backend::Matchmaking& io_Matchmaking)
    : m_Settings(std::move(i_Settings)), m_Matchmaking(io_Matchmaking) {
    if (m_Settings.program.empty())
        m_Settings.program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
    m_Matchmaking.onServerTaken = [this](const std::string& i_Name) {
        for (Server& server : m_Servers)
            if (std::to_string(server.index) == i_Name) server.bTaken = true;
    };
}

void MatchServers::Step(double i_Now) {
    std::erase_if(m_Servers, [&](const Server& server) {
        int status = 0;
        if (waitpid(server.process, &status, WNOHANG) != server.process) return false;
        OnEnded(server, status, i_Now);
        return true;
    });
    const bool bOneWaits =
        std::any_of(m_Servers.begin(), m_Servers.end(), [](const Server& server) { return !server.bTaken; });
    if (!bOneWaits && int(m_Servers.size()) < m_Settings.most && i_Now >= m_NextStart) Start(i_Now);
}

std::string MatchServers::LogOf(int i_Index) {
    return Files::Join(Files::persistentData(), "server_" + std::to_string(i_Index) + ".log");
}

void MatchServers::OnEnded(const Server& i_Server, int i_Status, double i_Now) {
    m_Matchmaking.ServerIsGone(std::to_string(i_Server.index));
    const bool bGood = WIFEXITED(i_Status) && WEXITSTATUS(i_Status) == 0;
    if (bGood) {
        Log::Info("The match server {} has ended after {} s", i_Server.index, int(i_Now - i_Server.began));
        m_Failures = 0;
        return;
    }
    const std::string log = LogOf(i_Server.index), kept = log + ".failed";
    Files::Move(log, kept);
    Log::Error("The match server {} has failed; see {}", i_Server.index, kept);
    // One that cannot run at all is not started over and over.
    constexpr double c_LongestPause = 60; // s
    m_Failures = i_Now - i_Server.began < 10 ? m_Failures + 1 : 0;
    if (!m_Failures) return;
    m_NextStart = i_Now + std::min(double(1 << std::min(m_Failures - 1, 6)), c_LongestPause);
    // Its ports may be taken, by a match that outlived an earlier host or by another host on this machine.
    constexpr double c_Closed = 300; // s
    m_Closed[i_Server.index] = i_Now + c_Closed;
}

// Each has ports of its own. Those of the first ten places are the ones that hosts are told to open.
int MatchServers::FindPlace(double i_Now) const {
    for (int place = 0; place < m_Settings.most + 2; ++place) {
        const auto closed = m_Closed.find(place);
        const bool bTaken = std::any_of(m_Servers.begin(), m_Servers.end(),
                                        [&](const Server& server) { return server.index == place; });
        if (!bTaken && (closed == m_Closed.end() || closed->second <= i_Now)) return place;
    }
    return -1;
}

void MatchServers::Start(double i_Now) {
    Server server;
    server.index = FindPlace(i_Now);
    server.began = i_Now;
    if (server.index < 0) {
        Log::Error("No match server can be started: each has failed. The logs in {} say why.", Files::persistentData());
        m_NextStart = i_Now + 60;
        return;
    }

    const std::string index = std::to_string(server.index);
    std::vector<std::string> arguments = {m_Settings.program, "-lnlindex", index, "-lnlgroupsize", "4"};
    std::vector<std::string> environment = {"AIRGAME_BACKEND=127.0.0.1:" + std::to_string(m_Settings.port),
                                            "AIRGAME_SERVER_SECRET=" + m_Settings.secret};
    std::vector<char*> argv, envp;
    for (std::string& argument : arguments) argv.push_back(argument.data());
    for (std::string& entry : environment) envp.push_back(entry.data());
    for (char** entry = environ; *entry; ++entry) envp.push_back(*entry);
    argv.push_back(nullptr);
    envp.push_back(nullptr);

    Files::Delete(LogOf(server.index)); // a server of an earlier program may still write to its own
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, 1, LogOf(server.index).c_str(), O_CREAT | O_TRUNC | O_WRONLY, 0600);
    posix_spawn_file_actions_adddup2(&files, 1, 2);
    const int error =
        posix_spawn(&server.process, m_Settings.program.c_str(), &files, nullptr, argv.data(), envp.data());
    posix_spawn_file_actions_destroy(&files);
    if (error) {
        Log::Error("No match server can be started: {}: {}", m_Settings.program, std::strerror(error));
        m_NextStart = i_Now + 60;
        return;
    }
    m_Servers.push_back(server);
}
