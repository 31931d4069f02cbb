/*
 * Runs match servers as child processes and keeps one of them free for the next match. Step
 * collects those that have ended, then starts at most one new server if none waits. The names it
 * gives them go out through names(), and HaveMatch brings back those that were given a match,
 * which makes room for the next start. A start that fails, or a server that soon fails, puts off
 * the next start through m_NextStart.
 */
#include "apps/backend/match_servers.h"

#include "backend/matchmaking/places.h"
#include "engine/files/files.h"
#include "engine/random/random.h"
#include "engine/text/log.h"
#include "engine/udp/datagram.h"
#include "framework/core/name.h"

#include <algorithm>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <thread>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace engine;

// With no program named, it is "server" in the folder of the running executable. Asking
// /proc/self/exe makes this independent of the working directory.
MatchServers::MatchServers(Settings i_Settings) : m_Settings(std::move(i_Settings)) {
    if (m_Settings.program.empty())
        m_Settings.program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
}
MatchServers::~MatchServers() {
    // A server with a match is left running, so its players can finish.
    for (const Server& server : m_Servers)
        if (!server.bTaken) kill(server.process, SIGTERM);
}

// With ten players and their bots a match wants about 40 ms of a core each second and 75 MB. Half of each stays free: others may
// use the machine, too.
int MatchServers::Fitting() {
    // hardware_concurrency may return 0 when the number is unknown; that counts as one core.
    const int cores = int(std::max(std::thread::hardware_concurrency(), 1u));
    const int64_t megabytes = int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE) >> 20;
    // Two cores and 4096 MB give min(24, 27) = 24 matches. Eight cores and 16000 MB would give 96,
    // but there are only 41 ports.
    return std::clamp(int(std::min<int64_t>(cores * 12, megabytes / 150)), 1, c_Ports);
}

std::vector<std::string> MatchServers::names() const {
    std::vector<std::string> names;
    for (const Server& server : m_Servers) names.push_back(server.name);
    return names;
}
// Once taken, a server stays taken: a later list without its name, even an empty one, doesn't set
// it back to waiting.
void MatchServers::HaveMatch(const std::vector<std::string>& i_Names) {
    for (Server& server : m_Servers)
        server.bTaken |= std::find(i_Names.begin(), i_Names.end(), server.name) != i_Names.end();
}

void MatchServers::Step(double i_Now) {
    std::erase_if(m_Servers, [&](const Server& server) {
        int status = 0;
        // With WNOHANG this returns 0 while the child runs, so Step never blocks. Once it returns
        // the child's number the process is reaped, and its entry has to go.
        if (waitpid(server.process, &status, WNOHANG) != server.process) return false;
        // Called while erase_if walks through m_Servers, so OnEnded must not change that list.
        OnEnded(server, status, i_Now);
        return true;
    });
    const bool bOneWaits =
        std::any_of(m_Servers.begin(), m_Servers.end(), [](const Server& server) { return !server.bTaken; });
    // The limit counts waiting and taken servers alike. When all places are taken by matches, a
    // new one starts only after one of them has ended.
    if (!bOneWaits && int(m_Servers.size()) < m_Settings.most && i_Now >= m_NextStart) Start(i_Now);
}

std::string MatchServers::LogOf(int i_Index) {
    return Files::Join(Files::persistentData(), "server_" + std::to_string(i_Index) + ".log");
}

void MatchServers::OnEnded(const Server& i_Server, int i_Status, double i_Now) {
    const bool bGood = WIFEXITED(i_Status) && WEXITSTATUS(i_Status) == 0;
    if (bGood) {
        Log::Info("The match server {} has ended after {} s", i_Server.index, int(i_Now - i_Server.began));
        m_Failures = 0;
        return;
    }
    // The next server with this index deletes the log of that name in Launch, so the failed one is
    // moved aside first.
    const std::string log = LogOf(i_Server.index), kept = log + ".failed";
    Files::Move(log, kept);
    Log::Error("The match server {} has failed; see {}", i_Server.index, kept);
    // One that cannot run at all is not started over and over.
    constexpr double c_LongestPause = 60; // s
    // Only a failure within the first 10 s counts towards the pause. The third in a row waits 1 <<
    // 2 = 4 s, the sixth 32 s, and from the seventh on 64 is cut to 60 s.
    m_Failures = i_Now - i_Server.began < 10 ? m_Failures + 1 : 0;
    if (!m_Failures) return;
    m_NextStart = i_Now + std::min(double(1 << std::min(m_Failures - 1, 6)), c_LongestPause);
    constexpr double c_Closed = 300; // s
    // FindIndex takes the lowest index that it may, so without this it would choose the failing
    // one again and again.
    m_Closed[i_Server.index] = i_Now + c_Closed;
}

// A port may be taken, by a match that outlived an earlier host or by another host on this machine.
int MatchServers::FindIndex(double i_Now) const {
    // With at most 8 servers this tries the indexes 0 to 40, with 100 it tries 0 to 101: there are
    // some to spare when a few are closed.
    for (int index = 0; index < std::max(m_Settings.most + 2, c_Ports); ++index) {
        const auto closed = m_Closed.find(index);
        const bool bTaken = std::any_of(m_Servers.begin(), m_Servers.end(),
                                        [&](const Server& server) { return server.index == index; });
        if (!bTaken && (closed == m_Closed.end() || closed->second <= i_Now) &&
            IsPortFree(m_Settings.firstPort + index))
            return index;
    }
    return -1;
}

void MatchServers::Start(double i_Now) {
    Server server;
    server.index = FindIndex(i_Now);
    server.began = i_Now;
    if (server.index < 0) {
        Log::Error("No match server can be started: their ports are taken, or each has failed. The logs in {} say why.",
                   Files::persistentData());
        // Otherwise each Step would search all ports and log the error again.
        m_NextStart = i_Now + 60;
        return;
    }
    // The random end tells this server from an earlier one with the same index, so a late word
    // about that one's match doesn't mark this one as taken.
    server.name = m_Settings.place + "/" + std::to_string(server.index) + "/" + SecretHex(3); // another one each time
    Launch(server);
    // An entry with process 0 must not get into the list: kill(0, SIGTERM) in the destructor would
    // reach this program's whole process group.
    if (server.process)
        m_Servers.push_back(server);
    else
        m_NextStart = i_Now + 60;
}

// Each logs in with a number that no other server of the host has, on whatever machine.
static int AccountNumber(const std::string& i_Place, int i_Index) {
    // The home place uses the bare index. For others a hash remainder of 41 with index 3 gives 42
    // * 1000 + 3 = 42003. The highest base, 1000000 * 1000, still fits into an int.
    constexpr uint32_t c_Places = 1000000;
    if (i_Place == backend::Places::c_Home) return i_Index;
    return int(1 + uint32_t(framework::ZoHashFunctionLibrary::Hash(i_Place, false)) % c_Places) * 1000 + i_Index;
}

void MatchServers::Launch(Server& io_Server) {
    // The secret goes into the environment and not among the arguments, which other users of the
    // machine can list.
    const std::string index = std::to_string(io_Server.index);
    std::vector<std::string> arguments = {m_Settings.program,
                                          "--port",
                                          std::to_string(m_Settings.firstPort),
                                          "-lnlindex",
                                          index,
                                          "-lnlgroupsize",
                                          "1",
                                          "--account",
                                          std::to_string(AccountNumber(m_Settings.place, io_Server.index))};
    // Two places on one machine keep their things apart.
    std::vector<std::string> environment = {
        "AIRGAME_BACKEND=" + m_Settings.host, "AIRGAME_SERVER_SECRET=" + m_Settings.secret,
        "AIRGAME_PLACE=" + m_Settings.place, "AIRGAME_SERVER_NAME=" + io_Server.name,
        "XDG_DATA_HOME=" + Files::persistentData()};
    // These point into the strings above, so both vectors have to stay unchanged until posix_spawn
    // has returned.
    std::vector<char*> argv, envp;
    for (std::string& argument : arguments) argv.push_back(argument.data());
    for (std::string& entry : environment) envp.push_back(entry.data());
    // The rest of our own environment is passed on, but not entries of these names, which would
    // stand beside the ones set above.
    for (char** entry = environ; *entry; ++entry)
        if (std::strncmp(*entry, "AIRGAME_", 8) != 0 && std::strncmp(*entry, "XDG_DATA_HOME=", 14) != 0)
            envp.push_back(*entry);
    argv.push_back(nullptr);
    envp.push_back(nullptr);

    const std::string log = LogOf(io_Server.index);
    Files::Delete(log); // a server of an earlier program may still write to its own
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addopen(&files, 1, log.c_str(), O_CREAT | O_TRUNC | O_WRONLY, 0600);
    // This has to follow the opening of 1, else errors would go to this program's own output
    // instead of the log.
    posix_spawn_file_actions_adddup2(&files, 1, 2);
    const int error =
        posix_spawn(&io_Server.process, m_Settings.program.c_str(), &files, nullptr, argv.data(), envp.data());
    posix_spawn_file_actions_destroy(&files);
    if (!error) return;
    Log::Error("No match server can be started: {}: {}", m_Settings.program, std::strerror(error));
    // posix_spawn returns its error and leaves the process number unspecified then; 0 tells Start
    // that nothing runs.
    io_Server.process = 0;
}
