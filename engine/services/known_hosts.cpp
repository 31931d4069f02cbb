/*
 * Decides which home, player list and folder belong to the host at an address, and tells by his
 * key whether he is still the same one. Arrive resets the shared state and picks a remembered host
 * or makes up an entry, and GoTo then switches players, folder and preferences to it. Meet
 * compares a shown key with the current host and the remembered ones, but changes nothing; storing
 * and switching are left to Remember and GoTo.
 */
#include "engine/services/known_hosts.h"

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/json/json_fields.h"
#include "engine/services/host_players.h"
#include "engine/text/log.h"

#include <algorithm>
#include <vector>

namespace engine {

void KnownHost::Visit(Fields& v) {
    v("address", address);
    v("key", key);
    v("home", home);
    v("folder", folder);
}

namespace {

struct Visited {
    std::string root; // the player's own folder
    KnownHosts::EnterFolder enter = nullptr;
    KnownHost here;
    std::vector<KnownHost> known; // where somebody played last comes first
};
Visited& TheVisited() {
    static Visited s_Visited;
    return s_Visited;
}
std::string KnownFile(const std::string& i_Root) {
    return Files::Join(i_Root, "known_hosts.json");
}
// A file that is absent or is no JSON gives an empty list, as if no host had been met.
std::vector<KnownHost> ReadKnown(const std::string& i_Root) {
    std::string text;
    Json list;
    std::vector<KnownHost> known;
    if (Files::Read(KnownFile(i_Root), text) && Json::TryParse(text, list))
        for (const Json& host : list.elements()) known.push_back(FromJson<KnownHost>(host));
    return known;
}

std::string InSmallLetters(std::string i_Text) {
    for (char& c : i_Text)
        if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
    return i_Text;
}

std::string LastPlayerAt(const std::string& i_Home) {
    return HostPlayers::LastAt(i_Home, TheVisited().root);
}

// The pointer leads into the list itself, so it must not be used after the list has been read
// again or changed.
template <class Is>
const KnownHost* Find(Is i_Is) {
    const auto& known = TheVisited().known;
    const auto found = std::find_if(known.begin(), known.end(), i_Is);
    return found == known.end() ? nullptr : &*found;
}

} // namespace

void KnownHosts::Arrive(const std::string& i_Address, const std::string& i_Folder, EnterFolder i_Enter) {
    Visited& state = TheVisited();
    state = {.root = Files::persistentData(), .enter = i_Enter, .here = {}, .known = {}};
    if (i_Address.empty()) return HostPlayers::Use("");
    state.known = ReadKnown(state.root);
    const std::string address = InSmallLetters(i_Address);
    const KnownHost* known = Find([&](const KnownHost& host) { return host.address == address; });
    // Whoever has played there before hosts had keys goes on as he wrote the address then.
    const bool bWroteItSo = !LastPlayerAt(i_Address).empty();
    GoTo(known ? *known
               : KnownHost{address, "", bWroteItSo ? i_Address : address,
                           bWroteItSo ? i_Folder : InSmallLetters(i_Folder)});
}
const KnownHost& KnownHosts::here() {
    return TheVisited().here;
}

void KnownHosts::GoTo(const KnownHost& i_Host) {
    Visited& state = TheVisited();
    state.here = i_Host;
    // The order matters: HostPlayers::Use looks for its file in the persistent folder, so that has
    // to be the root again before the host's own folder is entered. The function given to Arrive
    // is called without a test for null.
    Files::SetPersistentData(state.root);
    HostPlayers::Use(i_Host.home);
    state.enter(i_Host.folder);
    Preferences::Reload();
}

bool KnownHosts::Remember(KnownHost i_Host) {
    Visited& state = TheVisited();
    if (i_Host.home == state.here.home) state.here = i_Host; // from now on he has to show this key
    state.known = ReadKnown(state.root);                     // another game may have met somebody meanwhile
    // An entry gives way if it has this address and key, or if it is the keyless one of the same
    // home. One at the same address with another key stays, as that is another host.
    std::erase_if(state.known, [&](const KnownHost& host) {
        return host.address == i_Host.address &&
               (host.key == i_Host.key || (host.key.empty() && host.home == i_Host.home));
    });
    state.known.insert(state.known.begin(), std::move(i_Host));
    Json list = Json::Array();
    for (const KnownHost& host : state.known) list.Append(ToJson(host));
    if (Files::Write(KnownFile(state.root), list.WritePretty(), true)) return true;
    Log::Error("{} could not be written", KnownFile(state.root));
    return false;
}

KnownHost KnownHosts::Newcomer(const std::string& i_Key) {
    const KnownHost& here = TheVisited().here;
    const bool bFree =
        LastPlayerAt(here.address).empty() && !Find([&](const KnownHost& host) { return host.home == here.address; });
    if (bFree) return {here.address, i_Key, here.address, here.folder};
    // The address is already somebody's home, so part of the key keeps the two apart. For a key
    // beginning 0123456789abcdef, the folder "hosts/a" becomes "hosts/a_0123456789abcdef", and the
    // home gets the same mark after a "#".
    const std::string mark = i_Key.empty() ? "unproven" : i_Key.substr(0, 16);
    return {here.address, i_Key, here.address + "#" + mark, here.folder + "_" + mark};
}

KnownHosts::Meeting KnownHosts::Meet(const std::string& i_Key) {
    const KnownHost here = TheVisited().here;
    auto withKey = [&](const std::string& i_Its) { return KnownHost{here.address, i_Its, here.home, here.folder}; };
    const std::string player = LastPlayerAt(here.home);
    // The order of the cases decides. Two empty keys are equal too, so a host who has never shown
    // a key may go on without one, while below, a missing key counts against one who has.
    if (i_Key == here.key) return {Who::Same, here, player};
    if (i_Key.empty()) return {Who::Unproven, here, player};
    if (const KnownHost* host =
            Find([&](const KnownHost& host) { return host.address == here.address && host.key == i_Key; }))
        return {Who::Another, *host, LastPlayerAt(host->home)};
    if (here.key.empty() && !player.empty()) return {Who::Same, withKey(i_Key), player};
    // A host known at this address was found above, so this one was met under another address. He
    // counts only if somebody has played at his home.
    if (const KnownHost* host =
            Find([&](const KnownHost& host) { return host.key == i_Key && !LastPlayerAt(host.home).empty(); }))
        return {Who::Moved, *host, LastPlayerAt(host->home)};
    if (here.key.empty()) return {Who::Same, withKey(i_Key), ""};
    return {Who::Another, Newcomer(i_Key), ""};
}

} // namespace engine
