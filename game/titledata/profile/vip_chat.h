// The talk between a player and whoever runs the host.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct VipChatConfig {
    std::string agentAvatarId;             // of the host; empty: he has chosen none
    int32_t pollingIntervalMs = 0;         // from one look for news to the next
    int32_t messageInputMaxLength = 0;     // UTF-16 units, like the next
    int32_t displayedMessageMaxLength = 0; // 0: all of it
    std::string termsAndConditionsUrl;     // read in place of the text that the game brings
    void Visit(Fields& v);
};
struct PTD_VipChatConfig final : TitleSettings<VipChatConfig> {
    static constexpr const char* c_Key = "VipChatConfig";
};

} // namespace game
