/*
 * Keeps, for one host at a time, an ordered list of players in a text file, with whoever plays now
 * at the front. Use selects the host, derives the file and the secret from it and loads the list.
 * Play, SetName and PutLast each change a copy and hand it to Keep, which writes the file first
 * and takes over the copy only if that worked. For an empty host the list stays empty, which is
 * what IsAtHost tests.
 */
#include "engine/services/host_players.h"

#include "engine/files/files.h"
#include "engine/services/device.h"
#include "engine/text/digest.h"
#include "engine/text/log.h"
#include "engine/text/text.h"

#include <algorithm>

namespace engine {

namespace {

constexpr size_t c_IdLength = 32;

struct State {
    std::string file, secret; // of which the ids of newcomers are made
    std::vector<HostPlayers::Player> players;
};
State& Current() {
    static State s_State;
    return s_State;
}

bool Keep(std::vector<HostPlayers::Player> i_Players) {
    std::string text;
    for (const auto& [id, name] : i_Players) text += id + " " + Replace(name, "\n", " ") + "\n";
    if (!Files::Write(Current().file, text, true)) {
        Log::Error("Who plays here could not be stored in {}", Current().file);
        return false;
    }
    Current().players = std::move(i_Players);
    return true;
}

} // namespace

static std::string FileOf(const std::string& i_Host, const std::string& i_Folder) {
    return Files::Join(Files::Join(i_Folder, "host_players"), Digest(i_Host).substr(0, 16));
}
static std::vector<HostPlayers::Player> Read(const std::string& i_File) {
    std::vector<HostPlayers::Player> players;
    std::string text;
    Files::Read(i_File, text);
    for (const std::string& line : Split(text, '\n')) {
        // Only the first blank separates id and name, so a name may hold more of them. Without a
        // blank, end is the line's length, and the second min keeps substr from starting beyond
        // it, which would throw. A line whose id has another length, such as the empty piece after
        // the last newline, is skipped.
        const size_t end = std::min(line.find(' '), line.size());
        if (end == c_IdLength) players.push_back({line.substr(0, end), line.substr(std::min(end + 1, line.size()))});
    }
    return players;
}

void HostPlayers::Use(const std::string& i_Host) {
    State& state = Current();
    state = {};
    if (i_Host.empty()) return;
    const std::string machine = Device::uniqueId(); // at home, since nobody plays at a host now
    const std::string first = Digest(i_Host + "/" + machine).substr(0, c_IdLength);
    state.secret = i_Host + "/" + machine + "/";
    state.file = FileOf(i_Host, Files::persistentData());
    state.players = Read(state.file);
    if (state.players.empty()) state.players.push_back({first, ""});
}
std::string HostPlayers::LastAt(const std::string& i_Host, const std::string& i_Folder) {
    const std::vector<Player> players = Read(FileOf(i_Host, i_Folder));
    return players.empty() ? "" : players.front().name;
}
const std::vector<HostPlayers::Player>& HostPlayers::All() {
    return Current().players;
}
std::string HostPlayers::IdByCode(const std::string& i_Code) {
    return Digest(Current().secret + i_Code).substr(0, c_IdLength);
}

bool HostPlayers::Play(const std::string& i_Id) {
    std::vector<Player> players = All();
    auto found = std::ranges::find(players, i_Id, &Player::id);
    if (found == players.end()) found = players.insert(found, {i_Id, ""});
    // Whoever plays moves to the front and the others keep their order: in A, B, C, playing C
    // gives C, A, B.
    std::rotate(players.begin(), found, found + 1);
    return Keep(std::move(players));
}
void HostPlayers::SetName(const std::string& i_Name) {
    if (!IsAtHost() || All().front().name == i_Name) return;
    std::vector<Player> players = All();
    players.front().name = i_Name;
    Keep(std::move(players));
}
void HostPlayers::PutLast() {
    if (All().size() < 2) return;
    std::vector<Player> players = All();
    std::rotate(players.begin(), players.begin() + 1, players.end());
    Keep(std::move(players));
}

} // namespace engine
