/*
 * Brings one player into a match on a server and keeps him there, as a small state machine. Join
 * finds the address and Connect starts the attempt; OnUpdate waits for a valid client id and then
 * authenticates. The server's answer leads to Playing, at once or by way of Synchronising, or to
 * Refused. A connection lost on the way or in play leads back to Connecting with the same secret,
 * while Refused lasts until the next Join or Leave.
 */
#include "game/match/session/match_guest.h"

#include "engine/files/preferences.h"
#include "engine/random/random.h"
#include "engine/time/clock.h"
#include "engine/time/jobs.h"
#include "engine/udp/datagram.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object.h"
#include "game/titledata/server_settings.h"

namespace game {

static constexpr double c_Patience = 10, c_Pause = 2; // seconds: for an answer, before the next attempt

// Keeps the machine that is current at creation. Later calls take their Turn on it, whichever is
// current by then.
void MatchGuest::OnCreated() {
    m_Machine = &NetworkMachine::Current();
}
void MatchGuest::OnEnabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Network::SubscribeForCommand(NetworkCommandCallback(this, &MatchGuest::OnAnswer), NetworkCommandId::CLIENT_ACCEPT);
    Network::SubscribeForCommand(NetworkCommandCallback(this, &MatchGuest::OnFullSync), NetworkCommandId::FULL_SYNC);
    Network::on_Client_MyObjectInstantiatedByServerEvent().Subscribe(this, &MatchGuest::OnMyObject);
}
void MatchGuest::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    Leave();
    Network::UnsubscribeFromCommand(NetworkCommandCallback(this, &MatchGuest::OnAnswer),
                                    NetworkCommandId::CLIENT_ACCEPT);
    Network::UnsubscribeFromCommand(NetworkCommandCallback(this, &MatchGuest::OnFullSync), NetworkCommandId::FULL_SYNC);
    Network::on_Client_MyObjectInstantiatedByServerEvent().Unsubscribe(this, &MatchGuest::OnMyObject);
}

// Both times start anew even if the state stays the same, but the event is raised only on a
// change. Retries in OnUpdate move m_Asked alone, so secondsInState still counts from the entry
// into the state.
void MatchGuest::Go(State i_State) {
    m_Since = m_Asked = Clock::unscaledTime;
    if (std::exchange(m_State, i_State) != i_State) m_OnStateChangedEvent.Raise(i_State);
}
double MatchGuest::secondsInState() const {
    return Clock::unscaledTime - m_Since;
}

void MatchGuest::Join(const std::string& i_Host, int i_Port, const std::string& i_PlayerId) {
    NetworkMachine::Turn turn(*m_Machine);
    // Without a client nothing changes, and a running search or match is not left either.
    if (!Network::client()) return;
    Leave();
    m_Host = i_Host;
    m_Port = i_Port;
    m_PlayerId = i_PlayerId;
    Go(State::Connecting);
    if (NetworkClient::IsNumericAddress(i_Host)) return Connect(i_Host);
    m_bSearching = true;
    Jobs::Run(
        this, [i_Host] { return FindHost(i_Host); },
        [this, i_Host](const std::string& i_Address) {
            // The host is compared first, so a late result for an old name does not clear the flag
            // of a newer search. After Leave the flag is false and the result is dropped.
            if (i_Host != m_Host || !std::exchange(m_bSearching, false)) return; // it goes elsewhere by now
            if (!i_Address.empty()) return Connect(i_Address);
            m_Refusal = c_UnknownHost;
            Go(State::Refused);
        });
}
void MatchGuest::Connect(const std::string& i_Address) {
    NetworkMachine::Turn turn(*m_Machine);
    NetworkClient* client = Network::client();
    client->SetIpAddress(i_Address);
    client->SetPort(m_Port);
    // The host knows a player again by a secret that only the two share. It is kept, for a program that has to start
    // anew.
    const std::string key = "MatchSession/" + i_Address + ":" + std::to_string(m_Port) + "/" + m_PlayerId;
    m_Session = Preferences::GetText(key);
    if (m_Session.empty()) {
        m_Session = SecretHex(16);
        Preferences::SetText(key, m_Session);
        Preferences::Save();
    }
    Network::SetOfflineMode(false);
    Network::StartObjectStateUpdateLogic();
    client->Connect();
}
void MatchGuest::Leave() {
    // Cleared before the test for Idle, so that a search cannot outlast any call of Leave.
    m_bSearching = false;
    if (m_State == State::Idle) return;
    Go(State::Idle);
    Network::StopObjectStateUpdateLogic();
    Network::StopSyncingClock();
    if (Network::client()) Network::client()->Disconnect();
}

void MatchGuest::OnUpdate() {
    NetworkMachine::Turn turn(*m_Machine);
    NetworkClient* client = Network::client();
    // While a name is looked up the state is already Connecting, but there is no address yet to
    // connect to.
    if (!client || m_bSearching || m_State == State::Idle || m_State == State::Refused) return;
    const double waited = Clock::unscaledTime - m_Asked;
    const bool bKnown = client->bIsConnected() && Network::IsValidClientId(client->clientId());
    if (m_State == State::Connecting) {
        if (bKnown) return Authenticate();
        // An attempt under way gets 10 seconds and is then broken off. When none is under way, the
        // next begins after more than 2. Each step sets m_Asked anew, and this goes on until Leave
        // or a new Join.
        if (waited <= (client->bIsConnecting() ? c_Patience : c_Pause)) return;
        m_Asked = Clock::unscaledTime;
        client->bIsConnecting() ? void(client->Disconnect()) : client->Connect();
    } else if (!bKnown) {
        // Authenticate starts the clock again after the next connection, so it is stopped here
        // first.
        Network::StopSyncingClock();
        Go(State::Connecting);
    } else if (m_State != State::Playing && waited > c_Patience)
        client->Disconnect();
}

void MatchGuest::Authenticate() {
    Go(State::Authenticating);
    Network::StartSyncingClock(); // its first question goes out at once, and earlier nobody would have passed it on
    auto auth = std::make_shared<NC_Auth>();
    auth->m_PlayerId = m_PlayerId;
    auth->m_Authorization = m_Session;
    auth->m_TitleDataVersion = GamePlayFab::Get<PTD_ServerConfigs>()->Version;
    auth->m_TitleDataVersionMinor = GamePlayFab::Get<PTD_ServerConfigs>()->VersionMinor;
    Network::SendCommand(auth);
}
void MatchGuest::OnAnswer(const NetworkCommandPtr& i_Command, int, bool) {
    auto& answer = dynamic_cast<const NC_ClientAccept&>(*i_Command);
    // An answer that comes after the state has moved on is ignored.
    if (m_State != State::Authenticating) return;
    if (!answer.m_bAccepted) {
        m_Refusal =
            NameOf(answer.m_RejectionReason) + (answer.m_CustomMessage.empty() ? "" : ": " + answer.m_CustomMessage);
        // Refused is set before the connection is cut, so OnUpdate does not take the cut for a
        // loss and knock again.
        Go(State::Refused);
        Network::client()->Disconnect();
        return;
    }
    // Whoever has to wait for the full sync reports ready in OnFullSync instead, once his objects
    // exist.
    Go(answer.m_bShouldWaitForSyncCommand ? State::Synchronising : State::Playing);
    if (m_State == State::Playing) Network::SendCommand(std::make_shared<NC_ClientReady>(m_PlayerId));
}
void MatchGuest::OnFullSync(const NetworkCommandPtr& i_Command, int, bool) {
    if (m_State != State::Synchronising) return;
    auto& sync = dynamic_cast<const NC_FullSync&>(*i_Command);
    // The objects are made before the state changes, so listeners to Playing and to the aircraft
    // event already find them.
    RecreateNetworkObjects(sync.m_Timestamp, sync.GetSnapshots());
    Go(State::Playing);
    for (int i = 0; i < NetworkObject::networkObjectCount(); ++i) // it waited for its pilot
        if (NetworkObject* object = NetworkObject::Get(i); object && object->bIsMine())
            m_OnMyAircraftEvent.Raise(object->object());
    Network::SendCommand(std::make_shared<NC_ClientReady>(m_PlayerId));
}
void MatchGuest::OnMyObject(const std::string& i_Tag, SceneObject& i_Object) {
    // Objects with another tag are passed over without an event.
    if (i_Tag == "aircraft") m_OnMyAircraftEvent.Raise(i_Object);
}

} // namespace game

template struct engine::Class<game::MatchGuest>;
