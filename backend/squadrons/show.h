// Squadrons as the game's pages show them.
#pragma once

#include "backend/squadrons/squadrons.h"

namespace backend::Show {

game::PlayerInfo Player(int64_t i_Player, Call& call); // a person or a pilot; an empty one for who is no more
game::SquadronBasicInfo Basic(const Squadron& i_Squadron);
std::vector<game::SquadronMemberInfo> Members(const Squadron& i_Squadron, Call& call);
// All that this player may see of it. His own has its chest, its ladder, and for leaders who asks to come in.
game::SquadronInfo Whole(const Squadron& i_Squadron, Call& call);
Json Now(int32_t i_Squadron, Call& call); // after a change; null when it is gone
std::vector<game::SquadronJoinRequest> Requests(const Squadron& i_Squadron, Call& call);

// A part of a squadron that only some features know, such as its chest and its ladder. Each says so in a source of its
// own.
class Part {
public:
    using Add = void (*)(const Squadron& i_Squadron, game::SquadronInfo& io_Info, Call& call);
    explicit Part(Add i_Add); // of the player's own squadron
};

} // namespace backend::Show
