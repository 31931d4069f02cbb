// This document says for which of the pages elsewhere the player has had his rewards.
#pragma once

#include "game/userdata/entry.h"

namespace game {

struct RewardedSocials {
    struct Social {
        std::string id;
        void Visit(Fields& v);
        bool operator==(const Social&) const = default;
    };
    std::vector<Social> rewarded;
    void Visit(Fields& v);
    bool operator==(const RewardedSocials&) const = default;
};
struct PUD_Socials final : UserRecord<RewardedSocials> {
    static constexpr const char* c_Key = "Socials";
};

} // namespace game
