#include "game/match/network/connection_status_tracker.h"

#include "engine/math/vector.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "game/match/network/network_machine.h"

#include <cmath>

namespace game {

void NetworkConnectionStatusTracker::OnCreated() {
    m_Machine = &NetworkMachine::Current();
    m_Settings = GamePlayFab::Get<PTD_ClientSettings>()->networkSettings.connectionStatusTrackerSettings;
}
void NetworkConnectionStatusTracker::ResetTracking() {
    m_bPingValid = false;
    m_PingInMs = 0;
    m_Time = m_SinceUpdate = m_SinceSample = m_BadFor = 0;
    m_History.clear();
}
void NetworkConnectionStatusTracker::StartTracking() {
    if (m_bIsTracking) return;
    ResetTracking();
    m_bIsTracking = true;
}

void NetworkConnectionStatusTracker::OnUpdate() {
    if (!m_bIsTracking) return;
    NetworkMachine::Turn turn(*m_Machine);
    const float seconds = Clock::unscaledDeltaTime;
    m_Time += seconds;
    m_SinceUpdate += seconds;
    if (m_SinceUpdate > m_Settings.rttUpdateInterval) {
        m_SinceUpdate = 0;
        const float now = std::nearbyint(Network::ping() * 1000);
        const float share = std::exchange(m_bPingValid, true) ? Clamp01(m_Settings.onlineRttUpdateWeight) : 1;
        m_PingInMs = int(std::nearbyint(float(m_PingInMs) + (now - float(m_PingInMs)) * share));
    }
    m_SinceSample += seconds;
    if (m_SinceSample > m_Settings.samplingInterval) {
        m_SinceSample = 0;
        m_History.push_back({int(std::nearbyint(m_Time)), m_PingInMs});
    }
    m_BadFor = m_PingInMs > m_Settings.rttLimit ? m_BadFor + seconds : 0;
    if (m_BadFor <= m_Settings.maxTimeOverRttLimit) return;
    Log::Info("[NetworkConnectionStatusTracker] The line was too slow for {:.1f} s.", m_BadFor);
    m_BadFor = 0;
    m_OnBadConnectionDetectedEvent.Raise();
}

Json NetworkConnectionStatusTracker::GetNetworkData() const {
    double sum = 0, squares = 0;
    int least = INT32_MAX, most = 0;
    Json samples = Json::Array();
    for (const Sample& sample : m_History) {
        sum += sample.rtt;
        least = std::min(least, sample.rtt);
        most = std::max(most, sample.rtt);
        samples.Append(Json::Object({{"t", sample.seconds}, {"rtt", sample.rtt}}));
    }
    const double count = std::max<double>(double(m_History.size()), 1);
    const int mean = int(std::nearbyint(sum / count));
    for (const Sample& sample : m_History) squares += double(sample.rtt - mean) * (sample.rtt - mean);
    return Json::Object({{"pingAvg", mean},
                         {"pingStd", int(std::nearbyint(std::sqrt(squares / count)))},
                         {"pingMax", most},
                         {"pingMin", least},
                         {"pingOverTime", samples}});
}

} // namespace game

template struct engine::Class<game::NetworkConnectionStatusTracker>;
