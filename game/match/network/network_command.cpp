/*
 * Carries commands both ways. A command given here goes through NetworkSendCommand, which has
 * Transmit write it to the wire unless the match is offline, and then runs it here if that was
 * asked for or there is no line. One that arrives is checked by the handler of the side it arrived
 * on, rebuilt by NetworkCommand::Build and passed to the same NetworkSendCommand, marked as not
 * local, so that it runs and is not sent again. Either way Network::RunCommand is where a command
 * takes effect.
 */
#include "game/match/network/network_command.h"

#include "game/match/network/match_commands.h"
#include "game/match/network/network_client.h"
#include "game/match/network/network_machine.h"
#include "game/match/network/network_object_manager.h"
#include "game/match/network/network_server.h"
#include "game/match/network/session_commands.h"

namespace game {

// Compares the id with each type's c_Id in turn and makes an object only for the one that matches.
// An id that belongs to none of the types leaves the pointer null.
template <class... T>
static std::shared_ptr<NetworkCommand> MakeCommand(uint8_t i_Id) {
    std::shared_ptr<NetworkCommand> made;
    ((T::c_Id == i_Id && (made = std::make_shared<T>())), ...);
    return made;
}
NetworkCommandPtr NetworkCommand::Build(uint8_t i_Id, NetDataReader& io_Reader) {
    auto command =
        MakeCommand<NC_ClientAccept, NC_Auth, NC_MatchConfig, NC_ClientReady, NC_AllClientsReady, NC_CanStartMatch,
                    NC_MatchStart, NC_MatchEnd, NC_FullSync, NC_AircraftRequestReject>(i_Id);
    // Deserialize reads from the caller's reader, which must already stand behind the id byte.
    if (command) command->Deserialize(io_Reader);
    return command;
}

void NetworkCommandManager::OnCreated() {
    m_Machine = &NetworkMachine::Current();
}
void NetworkCommandManager::OnEnabled() {
    // Frames serve several machines, so the one remembered at creation is made current for the
    // length of this method; otherwise the manager could attach itself to whichever machine had
    // the last turn.
    NetworkMachine::Turn turn(*m_Machine);
    Network::Attach(this);
    if (Network::bIsServer())
        Network::on_Server_ClientMessageReceivedEvent().Subscribe(this,
                                                                  &NetworkCommandManager::On_Server_MessageReceived);
    else if (Network::bIsClient())
        Network::on_Client_MessageReceivedEvent().Subscribe(this, &NetworkCommandManager::On_Client_MessageReceived);
}
void NetworkCommandManager::OnDisabled() {
    NetworkMachine::Turn turn(*m_Machine);
    // Both are unsubscribed without asking for the role, so this does not depend on the role still
    // being what it was in OnEnabled.
    Network::on_Server_ClientMessageReceivedEvent().Unsubscribe(this,
                                                                &NetworkCommandManager::On_Server_MessageReceived);
    Network::on_Client_MessageReceivedEvent().Unsubscribe(this, &NetworkCommandManager::On_Client_MessageReceived);
    Network::Detach(this);
}

void NetworkCommandManager::SendCommand(const NetworkCommandPtr& i_Command, bool i_bExecuteLocally) {
    // The server names neither source nor target, which Transmit takes as everybody. A client
    // gives its own id as the source, which is what RunCommand is told if the command runs here,
    // too. A process that is neither does nothing.
    if (Network::bIsServer())
        NetworkSendCommand(i_Command, true, Network::INVALID_CLIENT_ID, Network::INVALID_CLIENT_ID, i_bExecuteLocally);
    else if (Network::bIsClient() && Network::client())
        NetworkSendCommand(i_Command, true, Network::clientId(), Network::INVALID_CLIENT_ID, i_bExecuteLocally);
}
void NetworkCommandManager::SendCommandTo(int i_ClientId, const NetworkCommandPtr& i_Command, bool i_bExecuteLocally) {
    if (!Network::bIsMaster())
        return NetworkDebug::LogWarning(
            "[NetworkCommandManager] SendCommand(NetworkCommand, int) should be called just on server. You cannot "
            "comunicate with other clients directly.");
    if (!Network::IsValidClientId(i_ClientId)) // not to everybody instead of to nobody
        return NetworkDebug::LogWarning(
            "[NetworkCommandManager] SendCommand(NetworkCommand, int) called for no client.");
    NetworkSendCommand(i_Command, true, Network::INVALID_CLIENT_ID, i_ClientId, i_bExecuteLocally);
}

void NetworkCommandManager::Transmit(const NetworkCommand& i_Command, int i_TargetHostId) {
    constexpr auto method = DeliveryMethod::ReliableOrdered;
    auto isMissing = [](const char* i_What) {
        NetworkDebug::LogWarning("[NetworkCommandManager] {} (NetworkSendCommand()).", i_What);
    };
    // One writer serves every message, so what the last one left in it has to go first.
    m_NetDataWriter.Reset();
    NetworkServer* server = Network::server();
    if (const auto* target = server ? server->GetClient(i_TargetHostId) : nullptr;
        target && i_Command.commandId() == NetworkCommandId::FULL_SYNC && target->protocol() >= 2) {
        // Its place is among the events of the match: those before it are in it, and those behind it are news. The word
        // about who the receiver is travels on a channel of its own and may come later, so it is said here, too.
        m_NetDataWriter(NetworkObjectMessage::FULL_SYNC, int32_t(i_TargetHostId));
        // No command id is written on this way: On_Client_MessageReceived reads the message byte,
        // then the client id, and asks Build for FULL_SYNC by itself. A client of protocol 1 gets
        // the same body below, as an ordinary command.
        i_Command.Serialize(m_NetDataWriter);
        return server->Send(i_TargetHostId, m_NetDataWriter, NetworkChannel::NETWORK_OBJECT, method);
    }
    m_NetDataWriter(i_Command.commandId());
    i_Command.Serialize(m_NetDataWriter);
    if (Network::bIsServer()) {
        if (!server) return isMissing("NetworkServer is null on server-side");
        // Here an invalid target means everybody, which is why SendCommandTo turns such an id away
        // before it gets this far.
        if (Network::IsValidClientId(i_TargetHostId))
            server->Send(i_TargetHostId, m_NetDataWriter, NetworkChannel::COMMAND, method);
        else
            server->SendAll(m_NetDataWriter, NetworkChannel::COMMAND, method);
    } else {
        if (!Network::client()) return isMissing("NetworkClient is null on client-side");
        Network::client()->Send(m_NetDataWriter, NetworkChannel::COMMAND, method);
    }
}

void NetworkCommandManager::NetworkSendCommand(const NetworkCommandPtr& i_Command, bool i_bIsLocalCommand,
                                               int i_SourceHostId, int i_TargetHostId, bool i_bExecuteLocally) {
    if (!i_Command)
        return NetworkDebug::LogWarning(
            "[NetworkCommandManager] NetworkSendCommand called with a NULL NetworkCommand (called {}).",
            i_bIsLocalCommand ? "locally" : "by a remote host");
    // The bytes are written before the command runs here, so whatever running it changes in the
    // command does not reach the other side.
    if (i_bIsLocalCommand && !Network::bOfflineMode()) Transmit(*i_Command, i_TargetHostId);
    // On the server a remote command must come with the client it is from. A client skips this
    // test, since its handler passes INVALID_CLIENT_ID for what the server sends.
    if (Network::bIsServer() && !i_bIsLocalCommand && !Network::IsValidClientId(i_SourceHostId))
        return NetworkDebug::LogWarning(
            "[NetworkCommand] Trying to execute a command generated by an invalid remote source. Skipped.");
    if (!i_bIsLocalCommand || i_bExecuteLocally || Network::bOfflineMode())
        Network::RunCommand(i_Command, i_SourceHostId, i_bIsLocalCommand);
}

void NetworkCommandManager::On_Server_MessageReceived(NetworkServer&, NetworkServerMessageReceivedArgs& i_Args) {
    if (i_Args.channel != NetworkChannel::COMMAND) return;
    // A copy, so that reading here does not move the reader in the arguments, which other
    // listeners of the event are given as well.
    NetDataReader reader = i_Args.reader;
    auto id = reader.Get<uint8_t>();
    // Two refusals with different words: 10 is beyond the last id and is no command, while 4 is
    // one, but only the server may give it.
    if (id > NetworkCommandId::AIRCRAFT_REQUEST_REJECT) throw WireError("a command that is none");
    if (!NetworkCommandId::IsFromClient(id))
        throw WireError("command " + std::to_string(id) + " is not a client's to give");
    NetworkSendCommand(NetworkCommand::Build(id, reader), false, i_Args.clientId, Network::INVALID_CLIENT_ID, false);
}
void NetworkCommandManager::On_Client_MessageReceived(NetworkClient& i_Client,
                                                      NetworkClientMessageReceivedArgs& i_Args) {
    NetDataReader reader = i_Args.reader;
    NetworkCommandPtr command;
    if (i_Args.channel == NetworkChannel::NETWORK_OBJECT) {
        // Other messages on this channel are not commands and are left to other listeners.
        if (reader.Get<uint8_t>() != NetworkObjectMessage::FULL_SYNC) return;
        const int client = reader.Get<int32_t>();
        command = NetworkCommand::Build(NetworkCommandId::FULL_SYNC, reader);
        // After Build, so that a sync that cannot be read does not change the id, and before
        // NetworkSendCommand, so that the sync already runs under the right one.
        i_Client.TakeClientId(client);
    } else if (i_Args.channel == NetworkChannel::COMMAND) {
        auto id = reader.Get<uint8_t>();
        // Unlike the server's handler this has no upper limit: 10 passes, Build returns null for
        // it, and NetworkSendCommand logs a warning and drops it instead of throwing.
        if (!NetworkCommandId::IsFromServer(id))
            throw WireError("command " + std::to_string(id) + " is not the server's to give");
        command = NetworkCommand::Build(id, reader);
    } else
        return;
    NetworkSendCommand(command, false, Network::INVALID_CLIENT_ID, Network::INVALID_CLIENT_ID, false);
}

} // namespace game

template struct engine::Class<game::NetworkCommandManager>;
