// Whoever is invited to a lobby may get a notice, also on his desktop. The host's game decides whether this invitation comes with one,
// so that nobody is called again and again.
#pragma once

#include "game/common/namespace.h"

#include <cstdint>
#include <vector>

namespace game::LobbyNotices {

bool MaySend(const std::vector<int64_t>& i_Players, bool i_bAll);
void NoteSent(const std::vector<int64_t>& i_Players, bool i_bAll);

} // namespace game::LobbyNotices
