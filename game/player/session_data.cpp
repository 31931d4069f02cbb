/*
 * Keeps the maintenance times of the first answer that is a JSON object and compares a given
 * moment with them.
 */
#include "game/player/session_data.h"

namespace game {

void SessionData::UpdateMaintenance(const Json& i_ServerResponse) {
    if (m_bKnown || !i_ServerResponse.IsObject()) return;
    m_StartMaintenance = i_ServerResponse["startMaintenance"].AsInt64();
    m_EndMaintenance = i_ServerResponse["endMaintenance"].AsInt64();
    m_bKnown = true;
}
bool SessionData::IsServerUnderMaintenance(DateTime i_Time) const {
    const int64_t now = i_Time.unixMilliseconds();
    // Seconds become milliseconds, and both ends belong to the window.
    return m_bKnown && now >= m_StartMaintenance * 1000 && now <= m_EndMaintenance * 1000;
}

} // namespace game
