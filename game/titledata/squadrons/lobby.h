// Squadron members who fly together: what they can tell each other after a match, and how often.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PlayWithSquadronConfig {
    int32_t templateMessageVisibilityTime = 0; // s that one is seen
    float templateMessageBlockingTime = 0;     // s until the next one may be sent
    void Visit(Fields& v);
};
struct PTD_PlayWithSquadronConfig final : TitleSettings<PlayWithSquadronConfig> {
    static constexpr const char* c_Key = "PlayWithSquadronConfig";
};

struct PTD_LobbyTemplateMessage {
    std::string id, assetKey; // its text is "lobby_template_message_<assetKey>"
    bool IsKept() const { return !id.empty(); }
    void Visit(Fields& v);
};
struct PTD_LobbyTemplateMessages final : TitleList<PTD_LobbyTemplateMessage> {
    static constexpr const char* c_Key = "LobbyTemplateMessages";
};

} // namespace game
