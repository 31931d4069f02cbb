// The server's clock as a client knows it: every three seconds it asks for the time, and takes half of the way there
// and back off the answer. On the side that decides it has nothing to do.
#pragma once

#include "engine/objects/component.h"
#include "engine/udp/wire.h"
#include "game/common/namespace.h"

#include <deque>

namespace game {

class NetworkClient;
class NetworkServer;
struct NetworkClientMessageReceivedArgs;
struct NetworkMachine;
struct NetworkServerMessageReceivedArgs;

class NetworkClock final : public Component {
public:
    static constexpr float s_InvalidateClockSyncAfter = 120, s_PingMessageEvery = 3;

    bool bClockSyncingRunning() const { return m_bClockSyncingRunning; }
    bool bClockSynced() const;
    float serverTimeOffset() const { return bClockSynced() ? m_ServerTimeOffset : 0; } // local time minus server time
    float lastRoundTripTime() const { return m_LastRoundTripTimes.empty() ? 0 : m_LastRoundTripTimes.back(); }
    float smoothRoundTripTime() const;
    float serverTimeOffsetEvaluationTimestamp() const { return m_ServerTimeOffsetEvaluationTimestamp; }
    float sendNextClockMessageIn() const { return m_Timer; }
    void SetSyncingClock(bool i_bRunning); // Network's
    // Answers have waited here while nobody read them, and would tell a long way. Those are left out, and it asks again.
    void AskAnew();

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateUpdate() override;

private:
    void ClientSendClockMessage();
    void ClientInvalidateClockSyncing();
    void On_Server_MessageReceived(NetworkServer& i_Server, NetworkServerMessageReceivedArgs& i_Args);
    void On_Client_MessageReceived(NetworkClient& i_Client, NetworkClientMessageReceivedArgs& i_Args);

    NetworkMachine* m_Machine = nullptr;
    NetDataWriter m_NetDataWriter;
    float m_PingMessageEveryOffset = 0; // so that not all clients ask at once
    bool m_bClockSyncingRunning = false, m_bClockSynced = false;
    float m_Timer = 0, m_ServerTimeOffset = 0;
    float m_IgnoredUntil = 0; // answers to what was asked before
    float m_ServerTimeOffsetEvaluationOriginalTimestamp = 0, m_ServerTimeOffsetEvaluationTimestamp = 0;
    std::deque<float> m_LastRoundTripTimes;
};

} // namespace game
