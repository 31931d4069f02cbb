// Rewards under a name. A link may bring a player only those that are meant for links.
#pragma once

#include "game/records/reward.h"
#include "game/titledata/entry.h"

namespace game {

struct PTD_Reward {
    std::string id;
    std::vector<Reward> rewards;
    bool bForLinks = false;
    bool IsKept() const { return !id.empty() && !rewards.empty(); }
    void Visit(Fields& v);
};
struct PTD_Rewards final : TitleList<PTD_Reward> {
    static constexpr const char* c_Key = "Rewards";
};

} // namespace game
