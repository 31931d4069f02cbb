// The hosts at which this machine has played, each with the key by which he shows who he is. A host may be reached under several
// addresses, and an address may lead to another host one day: what belongs to a player hangs on neither, but on the host's home,
// which is the address under which he was met first.
//
//   KnownHosts::Arrive("http://192.168.0.7:42637/", "hosts/192.168.0.7", &MoveInto);
//   const KnownHosts::Meeting meeting = KnownHosts::Meet(key);                     // he has shown this key
#pragma once

#include "engine/objects/fields.h"

#include <string>

namespace engine {

struct KnownHost {
    std::string address, key; // no key: he has never shown one
    std::string home;         // of which the ids of its players are made
    std::string folder;       // of what the game remembers there
    void Visit(Fields& v);
};

class KnownHosts {
public:
    using EnterFolder = void (*)(const std::string& i_Folder);
    // The game plays there from now on, as it did last under this address. Before anything is read from the player's folder.
    // Without an address it plays at home.
    static void Arrive(const std::string& i_Address, const std::string& i_Folder, EnterFolder i_Enter);
    static const KnownHost& here(); // without an address: at home

    enum class Who {
        Same,    // whom the game expects here: he may hear everything
        Moved,   // somebody has played there under another address
        Another, // lives here now, and hears nothing of who plays at the former one
        Unproven // he should have shown a key
    };
    struct Meeting {
        Who who = Who::Same;
        KnownHost host; // under which to go on; of one that has moved, where somebody has played
        std::string player;
    };
    static Meeting Meet(const std::string& i_Key);       // empty: he has shown none
    static KnownHost Newcomer(const std::string& i_Key); // the one who is here, as if nobody had ever played there
    // False: it could not be stored, and next time everything is as before.
    static bool Remember(KnownHost i_Host);
    static void GoTo(const KnownHost& i_Host); // the game has to start anew then
};

} // namespace engine
