/*
 * Measures how the backend's clock stands to the device's and works out the backend's time from
 * that. SyncTime notes when it asks, the answer completes the key point, and GetUTCNow reckons on
 * from the newest one. Restart ends each measurement, whether it went well, failed or was dropped.
 */
#include "framework/backend/server_time.h"

#include "framework/backend/account.h"
#include "framework/backend/document_values.h"

namespace framework {

void ZoPlayFabTime::Restart() {
    m_CurrentNewKeyPoint.reset();
    m_OnSyncSuccess = nullptr;
    m_OnSyncFailed = nullptr;
}

void ZoPlayFabTime::SyncTime(OnDone i_OnSuccess, OnError i_OnFail) {
    // One measurement at a time, and none before Initialize; a refused caller hears it at once
    // through i_OnFail.
    if (m_CurrentNewKeyPoint || !m_Initialized) return i_OnFail.CallWithoutError();
    m_OnSyncSuccess = std::move(i_OnSuccess);
    m_OnSyncFailed = std::move(i_OnFail);
    m_CurrentNewKeyPoint = ZoPlayFabTimeKeyPoint{DateTime::UtcNow(), {}, {}};
    ZoPlayFabManager::GetTimeMain(
        [this](const Json& i_Result) {
            // Restart has dropped the measurement in the meantime.
            if (!m_CurrentNewKeyPoint) return Log::Info("[ZoPlayFabTime] GetTime result ignored.");
            m_CurrentNewKeyPoint->responseLocalUTCTime = DateTime::UtcNow();
            m_CurrentNewKeyPoint->playFabTime = ZoPlayFabUtils::ReadDate(i_Result, "Time", true);
            m_KeyPoints.push_back(*m_CurrentNewKeyPoint);
            if (m_KeyPoints.size() > 10) m_KeyPoints.pop_front();
            // Taken out first because Restart clears it, and called last so that it may start
            // another SyncTime.
            auto done = std::move(m_OnSyncSuccess);
            Restart();
            if (done) done();
        },
        [this](PlayFabErrorPtr i_Error) {
            auto fail = std::move(m_OnSyncFailed);
            Restart();
            if (fail) fail(i_Error);
        });
}

DateTime ZoPlayFabTime::GetUTCNow() const {
    DateTime device = DateTime::UtcNow();
    if (m_KeyPoints.empty()) return device;
    const ZoPlayFabTimeKeyPoint& k = m_KeyPoints.back(); // the answer's time belongs to the middle of the round trip
    // Asked at 100 s and answered at 104 s with 500, the 500 belongs to 102; at 110 this gives
    // 508.
    TimeSpan half{(k.responseLocalUTCTime - k.requestLocalUTCTime).ticks / 2};
    return (k.playFabTime + (device - (k.requestLocalUTCTime + half))).As(DateTime::Kind::Utc);
}

} // namespace framework
