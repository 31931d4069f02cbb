// A match on a server that somebody has started in the own network (server --lan). Nobody hands out sessions there, so the player
// brings a secret of his own, by which the server knows him again.
//
//   LocalMatch::Join("192.168.0.7", NetworkConnection::c_DefaultPort);
#pragma once

#include "game/common/namespace.h"

#include <string>

namespace game::LocalMatch {

std::string SessionFor(const std::string& i_Address, int i_Port, const std::string& i_PlayerId); // the same each time
void Join(const std::string& i_Address, int i_Port); // a numeric address; loads the scene of the match

} // namespace game::LocalMatch
