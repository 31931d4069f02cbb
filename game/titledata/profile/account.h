// These settings are about what the game asks or does about the player's account besides the game itself.
#pragma once

#include "game/titledata/entry.h"

namespace game {

// Who plays without a linked account is asked to link one, so that his progress is not lost.
struct LinkAccountRequestConfig {
    static constexpr bool c_bFirstOfArray = true;
    int32_t minLevel = 0; // 0: never
    int32_t levelInterval = 0;
    bool IsDue(int32_t i_Level, int32_t i_LastAskedAtLevel) const; // 0: he never was
    void Visit(Fields& v);
};
struct PTD_LinkAccountRequestConfig final : TitleSettings<LinkAccountRequestConfig> {
    static constexpr const char* c_Key = "LinkAccountRequestConfig";
};

// The switch of the line to the publisher's own services.
struct KvVexConfig {
    bool bConnect = false;
    void Visit(Fields& v);
};
struct PTD_KvVexConfig final : TitleSettings<KvVexConfig> {
    static constexpr const char* c_Key = "KvVexConfig";
};

} // namespace game
