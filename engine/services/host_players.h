// HostPlayers lists who plays at a host from this machine. The first player's id follows from the machine's own. One
// who was brought along from another machine has an id of his own; whoever played here before stays in the list, and
// can play on at any time.
//
//   HostPlayers::Use("http://192.168.0.7:42637/");        // from now on Device::uniqueId() is that of who played there last
//   const std::string id = HostPlayers::IdByCode(code);   // ... the host lets him in ...
//   HostPlayers::Play(id);
#pragma once

#include <string>
#include <vector>

namespace engine {

class HostPlayers {
public:
    struct Player {
        std::string id;   // the key to his account: never log it
        std::string name; // as he was called when he last played here
    };
    static void Use(const std::string& i_Host); // empty: the game plays at home
    // Who played last at another host, from what a player keeps in this folder; empty: nobody.
    static std::string LastAt(const std::string& i_Host, const std::string& i_Folder);
    static bool IsAtHost() { return !All().empty(); }
    static const std::vector<Player>& All(); // who plays now comes first, then who played last
    // For a code the same one each time, so that whoever lost the answer may ask again.
    static std::string IdByCode(const std::string& i_Code);
    // On disk before it counts. False: it could not be written, and nothing has changed.
    static bool Play(const std::string& i_Id);
    static void SetName(const std::string& i_Name); // of who plays now
    static void PutLast(); // the host does not know who plays now: the next one does. Nobody is ever forgotten
};

} // namespace engine
