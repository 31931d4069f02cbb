/*
 * Measures how long the line to the server takes, smooths it, and raises an event once it has been
 * over the limit for too long. OnUpdate does this frame by frame from its own timers. Offline, two
 * routines begun by StartTracking write what they hear into m_Outside, from where UpdatePing and
 * IsBad read it. OnCreated has to come first, since it fetches the machine and the settings that
 * the other methods use.
 */
#include "game/match/network/connection_status_tracker.h"

#include "engine/math/vector.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"
#include "engine/web/web.h"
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
    m_Outside = {};
}
void NetworkConnectionStatusTracker::StartTracking() {
    // A second start changes nothing, so the history gathered so far survives it.
    if (m_bIsTracking) return;
    ResetTracking();
    m_bIsTracking = true;
    NetworkMachine::Turn turn(*m_Machine);
    if (!Network::bOfflineMode()) return;
    if (!m_Settings.offlinePingUrl.empty()) StartRoutine(AskAddress(), m_Address);
    if (!m_Settings.offlineWebRequestUrl.empty()) StartRoutine(AskSite(), m_Site);
}
// The history and the last ping stay, so GetNetworkData can still be asked afterwards.
void NetworkConnectionStatusTracker::StopTracking() {
    m_bIsTracking = false;
    m_Address.Stop();
    m_Site.Stop();
}

// --- alone

static int Approach(int i_From, int i_To, float i_Share) {
    // From 100 to 200 with a share of 0.25 gives 125; a share of 1 takes over the new value at
    // once.
    return int(std::nearbyint(float(i_From) + float(i_To - i_From) * Clamp01(i_Share)));
}
// The answer is looked at once, after the whole response time has passed, so a later one counts as
// none. A round takes the response time plus the interval.
Routine NetworkConnectionStatusTracker::AskAddress() {
    constexpr int c_Silence = 300; // ms: as what it is shown
    for (bool bFirst = true;; bFirst = false) {
        const auto echo = Web::echo(m_Settings.offlinePingUrl);
        co_await RealSeconds{double(m_Settings.offlinePingMaxResponseTime)};
        const bool bRefused = echo->milliseconds < 0 && m_Settings.bOfflinePingConsiderNegativeValueAsFailure;
        const bool bHeard = echo->bDone && !bRefused;
        m_Outside.address = bHeard ? 0 : m_Outside.address + 1;
        // A finished echo without a positive time may still count as heard, but then 300 goes into
        // the ping.
        const int now = bHeard && echo->milliseconds > 0 ? echo->milliseconds : c_Silence;
        // The first round has full weight, or the ping would climb slowly from 0.
        m_Outside.ping = Approach(m_Outside.ping, now, bFirst ? 1 : m_Settings.offlinePingUpdateWeight);
        co_await Seconds{double(m_Settings.offlinePingUpdateInterval)};
    }
}
Routine NetworkConnectionStatusTracker::AskSite() {
    // Asks caches on the way not to answer in the site's place.
    const Web::Headers fresh{{"Cache-Control", "max-age=0, no-cache, no-store"}, {"Pragma", "no-cache"}};
    for (;;) {
        const auto request =
            Web::Get(m_Settings.offlineWebRequestUrl, fresh, double(m_Settings.offlineWebRequestMaxResponseTime));
        while (!request->bDone) co_await NextFrame{};
        m_Outside.site = request->IsGood() ? 0 : m_Outside.site + 1;
        co_await Seconds{double(m_Settings.offlineWebRequestInterval)};
    }
}

// --- each frame

void NetworkConnectionStatusTracker::UpdatePing() {
    if (Network::bOfflineMode()) {
        m_PingInMs = m_Outside.ping;
        return;
    }
    const int now = int(std::nearbyint(Network::ping() * 1000));
    // The exchange returns the old flag, so the first value after a reset is taken whole and later
    // ones are weighted.
    m_PingInMs = Approach(m_PingInMs, now, std::exchange(m_bPingValid, true) ? m_Settings.onlineRttUpdateWeight : 1);
}
bool NetworkConnectionStatusTracker::IsBad() const {
    if (m_BadFor > m_Settings.maxTimeOverRttLimit) return true;
    if (!Network::bOfflineMode()) return false;
    // A negative limit switches the check off. With a limit of 2 the third failure in a row is the
    // first that counts as bad.
    auto tooMany = [](int i_Failures, int i_Limit) { return i_Limit >= 0 && i_Failures > i_Limit; };
    return tooMany(m_Outside.address, m_Settings.offlinePingMaxFails) ||
           tooMany(m_Outside.site, m_Settings.offlineWebRequestMaxFails) ||
           (m_Settings.bOfflineCheckInternetReachability && Web::reachability() == Web::Reachability::None);
}
void NetworkConnectionStatusTracker::OnUpdate() {
    if (!m_bIsTracking) return;
    NetworkMachine::Turn turn(*m_Machine);
    const float seconds = Clock::unscaledDeltaTime;
    m_Time += seconds;
    m_SinceUpdate += seconds;
    if (m_SinceUpdate > m_Settings.rttUpdateInterval) {
        m_SinceUpdate = 0;
        UpdatePing();
    }
    m_SinceSample += seconds;
    if (m_SinceSample > m_Settings.samplingInterval) {
        m_SinceSample = 0;
        m_History.push_back({int(std::nearbyint(m_Time)), m_PingInMs});
    }
    const bool bSlow = m_Settings.rttLimit > 0 && m_PingInMs > m_Settings.rttLimit; // 0: who hosts has set none
    // One update at or under the limit starts the count from 0 again.
    m_BadFor = bSlow ? m_BadFor + seconds : 0;
    if (!IsBad()) return;
    Log::Info("[NetworkConnectionStatusTracker] Bad line: too slow for {:.1f} s, {} and {} times no answer.", m_BadFor,
              m_Outside.address, m_Outside.site);
    // Cleared after the log has used the numbers, so slowness is reported again only after another
    // full spell over the limit.
    m_BadFor = 0;
    m_Outside.address = m_Outside.site = 0;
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
    // Without samples the divisor is 1, which makes mean and deviation 0.
    const double count = std::max<double>(double(m_History.size()), 1);
    const int mean = int(std::nearbyint(sum / count));
    // Needs the mean, hence a second pass. Samples of 40 and 60 have the mean 50, squares of 200
    // and a deviation of 10.
    for (const Sample& sample : m_History) squares += double(sample.rtt - mean) * (sample.rtt - mean);
    return Json::Object({{"pingAvg", mean},
                         {"pingStd", int(std::nearbyint(std::sqrt(squares / count)))},
                         {"pingMax", most},
                         {"pingMin", least},
                         {"pingOverTime", samples}});
}

} // namespace game

template struct engine::Class<game::NetworkConnectionStatusTracker>;
