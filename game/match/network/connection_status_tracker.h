// Watches how long messages take to the match's server and back. A line that stays too slow for too long is called bad, again and
// again while it lasts. Limits are in the client's settings.
//
// Alone there is no server. A host whose players must be online all the same names an address and a site in those settings; they
// are asked now and then, and too many silences in a row count as a bad line. As shipped nobody is asked.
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
    void StopTracking();
    bool bIsTracking() const { return m_bIsTracking; }
    int pingInMs() const { return m_PingInMs; } // as it is judged; 0 until it is known, and where nobody is asked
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
    void UpdatePing();
    bool IsBad() const;
    Routine AskAddress();
    Routine AskSite();
    NetworkMachine* m_Machine = nullptr;
    ClientSettings::NetworkSettings::ConnectionStatusTrackerSettings m_Settings;
    bool m_bIsTracking = false, m_bPingValid = false;
    int m_PingInMs = 0;
    float m_Time = 0, m_SinceUpdate = 0, m_SinceSample = 0, m_BadFor = 0; // s of real time
    std::vector<Sample> m_History;
    struct Outside {               // alone: what is heard from outside
        int ping = 0;              // ms
        int address = 0, site = 0; // failures in a row
    } m_Outside;
    RoutineHandle m_Address, m_Site;
    Event<> m_OnBadConnectionDetectedEvent;
};

} // namespace game
