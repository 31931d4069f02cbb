/*
 * Works out the present moment for the game from the machine's clock or, once it is synced, from
 * ZoPlayFabTime. ComputeUtcNow makes the choice, and the flags set through SetOverride and
 * SetDelay shift its result. Both setters do nothing until Initialize has accepted a settings
 * object.
 */
#include "game/common/game_time.h"

#include "framework/backend/server_time.h"

namespace game {

void GameTime::Initialize(GameTimeSettings* i_Settings) {
    if (m_bInitialized || !i_Settings) return;
    m_bInitialized = true;
    SetOverride(false, 0);
}
void GameTime::Uninitialize() {
    // This has to come before the flag is cleared, because SetOverride ignores calls on an
    // uninitialised clock and the old offset would stay.
    SetOverride(false, 0);
    m_bInitialized = false;
}
void GameTime::SetDelay(bool i_bOn, double i_Milliseconds) {
    if (m_bInitialized) {
        m_bDelay = i_bOn;
        m_DelayMs = i_Milliseconds;
    }
}
void GameTime::SetOverride(bool i_bOn, double i_Milliseconds) {
    if (m_bInitialized) {
        m_bOverrideTime = i_bOn;
        m_OverrideTimeOffsetMs = i_Milliseconds;
    }
}
DateTime GameTime::ComputeUtcNow(bool i_bIgnoreDelay, bool i_bIgnoreOverride) const {
    if (!m_bInitialized) return {};
    // An override counts from the machine's clock, so it needs no synced backend, and it returns
    // before a delay could be added.
    if (!i_bIgnoreOverride && m_bOverrideTime) return DateTime::UtcNow().AddMilliseconds(m_OverrideTimeOffsetMs);
    if (!ZoPlayFabTime::isInitializedMain() || !ZoPlayFabTime::isSyncedMain()) return DateTime::UtcNow();
    DateTime now = ZoPlayFabTime::GetUTCNowMain();
    return !i_bIgnoreDelay && m_bDelay ? now.AddMilliseconds(m_DelayMs) : now;
}

int GameTimeUtility::CustomCompare(DateTime i_A, DateTime i_B) {
    int64_t a = i_A.unixMilliseconds(), b = i_B.unixMilliseconds();
    return a < b ? -1 : int(a > b);
}
DateTime GameTimeUtility::Round(DateTime i_Input) {
    // Parts of a millisecond are cut off first: 12.5009 s becomes 12.500 and goes down to 12,
    // while 12.501 goes up to 13.
    int64_t ticks = ZeroTicks(i_Input.ticks()), rest = ticks % TimeSpan::c_PerSecond;
    return DateTime(ticks - rest + (rest > TimeSpan::c_PerSecond / 2 ? TimeSpan::c_PerSecond : 0), i_Input.kind());
}

} // namespace game

template struct engine::Class<game::GameTimeSettings>;
template struct engine::Class<game::GameTime>;
