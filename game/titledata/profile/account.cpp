/*
 * Maps the account settings and decides when a player is asked to link an account.
 */
#include "game/titledata/profile/account.h"

namespace game {

void LinkAccountRequestConfig::Visit(Fields& v) {
    v("minLevel", minLevel);
    v("levelInterval", levelInterval);
}
bool LinkAccountRequestConfig::IsDue(int32_t i_Level, int32_t i_LastAskedAtLevel) const {
    if (minLevel <= 0 || i_Level < minLevel) return false;
    if (i_Level == minLevel) return i_LastAskedAtLevel < 1;
    // With minLevel 5 and levelInterval 3, somebody asked at 5 is due again from 8; one never
    // asked who is already at 6 also waits until 8.
    return i_Level >= std::max(i_LastAskedAtLevel, minLevel) + levelInterval;
}
void KvVexConfig::Visit(Fields& v) {
    v("connect", bConnect);
}

} // namespace game

template struct framework::Document<game::PTD_LinkAccountRequestConfig>;
template struct framework::Document<game::PTD_KvVexConfig>;
