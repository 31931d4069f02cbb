// Who signed in with a network, as the key chain keeps him for the next start. The token is a credential: no log and no page may
// show it.
//
//   KeptSignIn::Keep(LoginNetwork::c_Apple, {userId, token, KeptSignIn::JoinName({.given = "Ann", .nickname = "Ace"})});
//   label->SetText(KeptSignIn::Read(LoginNetwork::c_Apple).name);        // "Ann (Ace)"
#pragma once

#include "game/startup/login_network.h"

#include <string>

namespace game::KeptSignIn {

struct PersonName { // as networks tell it; any part may be missing
    std::string prefix, given, middle, family, suffix, nickname;
};
std::string JoinName(const PersonName& i_Name);

struct Identity {
    std::string userId, token, name;
};
void Keep(const LoginNetwork& i_Network,
          const Identity& i_Identity);        // without a name the former one stays: it is told once
Identity Read(const LoginNetwork& i_Network); // empty: nobody
void Forget(const LoginNetwork& i_Network);

} // namespace game::KeptSignIn
