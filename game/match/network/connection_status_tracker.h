// Watches how long messages take to the match's server and back. A line that stays too slow for too long is called bad, again and
// again while it lasts. Limits are in the client's settings.
//
//   tracker->onBadConnectionDetectedEvent().Subscribe(this, &GameFsmClient::OnBadConnection);
//   tracker->StartTracking();                  // from nothing; until StopTracking, or the component is disabled
#pragma once

#include "engine/json/json.h"
#include "engine/objects/component.h"
#include "engine/objects/event.h"
#include "game/common/namespace.h"
#include "game/titledata/client_settings.h"

#include <vector>

namespace game {

struct NetworkMachine;

class NetworkConnectionStatusTracker final : public Component {
public:
    void StartTracking();
    void StopTracking() { m_bIsTracking = false; }
    bool bIsTracking() const { return m_bIsTracking; }
    int pingInMs() const { return m_PingInMs; } // as it is judged; 0 alone, and until it is known
    EventPort<>& onBadConnectionDetectedEvent() { return m_OnBadConnectionDetectedEvent.port(); }
    Json GetNetworkData() const; // how it went: mean, deviation, extremes, and all samples

protected:
    void OnCreated() override;
    void OnEnabled() override { ResetTracking(); }
    void OnUpdate() override;
    void OnDisabled() override { StopTracking(); }

private:
    struct Sample {
        int seconds, rtt; // ms
    };
    void ResetTracking();
    NetworkMachine* m_Machine = nullptr;
    ClientSettings::NetworkSettings::ConnectionStatusTrackerSettings m_Settings;
    bool m_bIsTracking = false, m_bPingValid = false;
    int m_PingInMs = 0;
    float m_Time = 0, m_SinceUpdate = 0, m_SinceSample = 0, m_BadFor = 0; // s of real time
    std::vector<Sample> m_History;
    Event<> m_OnBadConnectionDetectedEvent;
};

} // namespace game
