/*
 * Works out on a client how far its local time is ahead of the server's, by question and answer on
 * the CLOCK channel. The client sends its local time, the server returns it with its own, and the
 * client derives round trip and offset from the two. OnLateUpdate paces the questions and discards
 * an offset that has gone too long without a fresh answer. The master asks nothing and counts as
 * synced.
 */
#include "game/match/network/network_clock.h"

#include "engine/random/random.h"
#include "engine/time/clock.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_server.h"

#include <algorithm>
#include <numeric>

namespace game {

void NetworkClock::OnCreated() {
    m_Machine = &NetworkMachine::Current();
    m_Machine->BeginClock();
    // Shifts the interval by up to 0.25 seconds either way, so clients that start together need
    // not keep asking together.
    m_PingMessageEveryOffset = Random::Shared().Range(-0.5f, 0.5f) * 0.5f;
}
void NetworkClock::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::Attach(this);
    // The server role goes first: a process with both roles subscribes only to answer.
    if (Network::bIsServer())
        Network::on_Server_ClientMessageReceivedEvent().Subscribe(this, &NetworkClock::On_Server_MessageReceived);
    else if (Network::bIsClient())
        Network::on_Client_MessageReceivedEvent().Subscribe(this, &NetworkClock::On_Client_MessageReceived);
}
void NetworkClock::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::on_Server_ClientMessageReceivedEvent().Unsubscribe(this, &NetworkClock::On_Server_MessageReceived);
    Network::on_Client_MessageReceivedEvent().Unsubscribe(this, &NetworkClock::On_Client_MessageReceived);
    Network::Detach(this);
}

bool NetworkClock::bClockSynced() const {
    return Network::bIsMaster() || m_bClockSynced;
}
float NetworkClock::smoothRoundTripTime() const {
    return m_LastRoundTripTimes.empty()
               ? 0
               : std::accumulate(m_LastRoundTripTimes.begin(), m_LastRoundTripTimes.end(), 0.f) /
                     float(m_LastRoundTripTimes.size());
}

void NetworkClock::SetSyncingClock(bool i_bRunning) {
    // The flag is stored even where nothing else happens, on the master or when it is unchanged.
    if (std::exchange(m_bClockSyncingRunning, i_bRunning) == i_bRunning || Network::bIsMaster()) return;
    if (!i_bRunning) return ClientInvalidateClockSyncing();
    // A whole interval, because the first question goes out right here.
    m_Timer = s_PingMessageEvery + m_PingMessageEveryOffset;
    ClientSendClockMessage();
}

void NetworkClock::AskAnew() {
    // The next OnLateUpdate asks, provided syncing runs. The old offset stays in use until an
    // answer to a question from this moment or later replaces it.
    m_Timer = 0;
    m_IgnoredUntil = Network::localTime();
}

void NetworkClock::OnLateUpdate() {
    NetworkMachine::Turn turn(*m_Machine);
    if (Network::bIsMaster()) return;
    if (m_bClockSyncingRunning) {
        // Stopping at exactly 0 makes the comparison below dependable: 0.01 left and a frame of
        // 0.016 give 0, not -0.006.
        m_Timer = std::max(0.f, m_Timer - Clock::unscaledDeltaTime);
        if (m_Timer == 0) {
            m_Timer = s_PingMessageEvery + m_PingMessageEveryOffset;
            ClientSendClockMessage();
        }
    }
    if (m_bClockSynced && Network::localTime() > m_ServerTimeOffsetEvaluationTimestamp + s_InvalidateClockSyncAfter)
        ClientInvalidateClockSyncing();
}

void NetworkClock::ClientSendClockMessage() {
    if (!Network::client()) return;
    m_NetDataWriter.Reset();
    m_NetDataWriter(Network::localTime());
    Network::client()->Send(m_NetDataWriter, NetworkChannel::CLOCK, DeliveryMethod::ReliableOrdered);
}
void NetworkClock::ClientInvalidateClockSyncing() {
    // With the original timestamp back at 0, the next answer is not held up by one accepted
    // earlier.
    m_ServerTimeOffset = m_ServerTimeOffsetEvaluationOriginalTimestamp = m_ServerTimeOffsetEvaluationTimestamp = 0;
    m_bClockSynced = false;
    m_LastRoundTripTimes.clear();
}

void NetworkClock::On_Server_MessageReceived(NetworkServer& i_Server, NetworkServerMessageReceivedArgs& i_Args) {
    // Only as it is meant to come: an unreliable answer would need its channel as a byte more.
    if (i_Args.channel != NetworkChannel::CLOCK || i_Args.method != DeliveryMethod::ReliableOrdered) return;
    NetDataReader reader = i_Args.reader;
    float clientTime = reader.Get<float>();
    m_NetDataWriter.Reset();
    // The client's time goes back untouched, so the server need not remember who asked when.
    m_NetDataWriter(clientTime, Network::localTime());
    i_Server.Send(i_Args.clientId, m_NetDataWriter, NetworkChannel::CLOCK, i_Args.method);
}

void NetworkClock::On_Client_MessageReceived(NetworkClient&, NetworkClientMessageReceivedArgs& i_Args) {
    if (i_Args.channel != NetworkChannel::CLOCK) return;
    NetDataReader reader = i_Args.reader;
    float asked = reader.Get<float>(), serverTime = reader.Get<float>();
    float now = Network::localTime(), roundTrip = now - asked;
    if (roundTrip < 0) return; // no answer to a question of ours
    // An answer to an older question than the one in use must not replace it.
    if (asked < m_ServerTimeOffsetEvaluationOriginalTimestamp) return;
    if (asked < m_IgnoredUntil && m_bClockSynced) return; // a rough one is better than none
    m_LastRoundTripTimes.push_back(roundTrip);
    if (m_LastRoundTripTimes.size() > 10) m_LastRoundTripTimes.pop_front();
    // Takes both directions as equally long. Asked at 10.0, answered with 4.0 and received at
    // 10.2, the round trip is 0.2, the server is now at 4.1 and the offset is 6.1;
    // Network::serverTime() then gives 10.2 - 6.1 = 4.1.
    m_ServerTimeOffset = now - (serverTime + roundTrip * 0.5f);
    m_ServerTimeOffsetEvaluationOriginalTimestamp = asked;
    m_ServerTimeOffsetEvaluationTimestamp = now;
    m_bClockSynced = true;
}

} // namespace game

template struct engine::Class<game::NetworkClock>;
