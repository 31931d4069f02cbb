// SquadronRole says who somebody is in a squadron. It has one leader and at most two co-leaders.
#pragma once

#include "engine/text/enum.h"
#include "game/records/player_info.h"

namespace engine {
class Fields;
}

namespace game {

enum class SquadronRole : int32_t { None, Leader, CoLeader, Pilot };
ENUM_NAMES(SquadronRole)

struct SquadronMemberInfo {
    PlayerInfo player;
    SquadronRole role = SquadronRole::None;
    bool IsValid() const { return player.playerId > 0; }
    bool IsLeading() const { return role == SquadronRole::Leader || role == SquadronRole::CoLeader; }
    void Visit(Fields& v);
};

} // namespace game
