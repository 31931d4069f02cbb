// The backend's clock: measured once, then carried on by the machine's own.
#pragma once

#include "engine/text/date_time.h"
#include "framework/backend/client.h"

#include <deque>
#include <optional>

namespace framework {

// Holds the state of the clock measurement: the device's time at request and at response, and the
// backend's time between them. Finished key points gather in a short queue that GetUTCNow reads,
// while the one under way waits apart until its answer comes. Until the first is finished, the
// time given is the device's own.
struct ZoPlayFabTimeKeyPoint {
    DateTime requestLocalUTCTime, responseLocalUTCTime, playFabTime;
};

class ZoPlayFabTime : public ZoSingleton<ZoPlayFabTime> {
public:
    void Initialize() { m_Initialized = true; }
    void Restart(); // a measurement under way is dropped
    // Leaves a measurement under way alone; its answer still adds a key point.
    void Clear() {
        if (m_Initialized) m_KeyPoints.clear();
    }
    void SyncTime(OnDone i_OnSuccess, OnError i_OnFail);
    bool isInitialized() const { return m_Initialized; }
    bool isSynced() const { return !m_KeyPoints.empty(); }
    DateTime GetUTCNow() const;
    DateTime GetNow() const { return GetUTCNow().ToLocal(); }
    DateTime GetUTCNowWithDelay(double i_Seconds) const { return GetUTCNow().AddSeconds(i_Seconds); }
    DateTime GetNowWithDelay(double i_Seconds) const { return GetNow().AddSeconds(i_Seconds); }

    static constexpr Main<&ZoPlayFabTime::Initialize> InitializeMain{};
    static constexpr Main<&ZoPlayFabTime::Restart> RestartMain{};
    static constexpr Main<&ZoPlayFabTime::Clear> ClearMain{};
    // Without an instance nothing is asked and neither callback is called.
    static void SyncTimeMain(OnDone i_OnSuccess, OnError i_OnFail) {
        if (auto* self = instance()) self->SyncTime(std::move(i_OnSuccess), std::move(i_OnFail));
    }
    static constexpr Main<&ZoPlayFabTime::isInitialized> isInitializedMain{};
    static constexpr Main<&ZoPlayFabTime::isSynced> isSyncedMain{};
    static DateTime GetUTCNowMain() { return instance() ? instance()->GetUTCNow() : DateTime::UtcNow(); }

private:
    bool m_Initialized = false;
    // At most ten are kept.
    std::deque<ZoPlayFabTimeKeyPoint> m_KeyPoints; // the newest counts
    // Both callbacks are set only while a measurement is under way.
    OnDone m_OnSyncSuccess;
    OnError m_OnSyncFailed;
    // Having a value is the sign that a measurement is under way, and makes SyncTime refuse
    // another.
    std::optional<ZoPlayFabTimeKeyPoint> m_CurrentNewKeyPoint;
};

} // namespace framework
