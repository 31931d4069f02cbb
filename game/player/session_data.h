// SessionData knows when the backend is away for maintenance: it says so once, in an answer, and the game need not ask
// again before it begins something that could not be finished.
#pragma once

#include "engine/json/json.h"
#include "engine/text/date_time.h"
#include "game/common/namespace.h"

namespace game {

class SessionData {
public:
    void UpdateMaintenance(const Json& i_ServerResponse); // the first answer after a start counts
    bool IsServerUnderMaintenance(DateTime i_Time) const;
    int64_t startMaintenance() const { return m_StartMaintenance; } // s since 1970
    int64_t endMaintenance() const { return m_EndMaintenance; }
    void Restart() { *this = SessionData(); }

private:
    int64_t m_StartMaintenance = 0, m_EndMaintenance = 0;
    bool m_bKnown = false;
};

} // namespace game
