// Commands: the few reliable messages that drive a match from the greeting to its end. One byte says which, the rest is
// the command's own.
//
//   class NC_ClientReady final : public NetworkCommandOf<NC_ClientReady, NetworkCommandId::CLIENT_READY> {
//   public:
//       std::string m_PlayerId;
//       template <class Wire, class Self>
//       static void Travel(Wire& w, Self& s) {
//           w(s.m_PlayerId);
//       }
//       std::string Stringify() const override { return "CLIENT_READY: " + m_PlayerId; }
//   };
//
// and its name in the list of NetworkCommand::Build.
//
// A sent command runs on the other side only, unless it is to run here too; offline it runs here and goes nowhere. From
// clients the server takes AUTH and CLIENT_READY, and nothing else.
#pragma once

#include "engine/objects/component.h"
#include "engine/udp/wire.h"
#include "game/match/network/network.h"

namespace game {

struct NetworkCommandId {
    static constexpr uint8_t CLIENT_ACCEPT = 0, AUTH = 1, MATCH_CONFIG = 2, CLIENT_READY = 3, ALL_CLIENTS_READY = 4,
                             CAN_START_MATCH = 5, MATCH_START = 6, MATCH_END = 7, FULL_SYNC = 8,
                             AIRCRAFT_REQUEST_REJECT = 9;
    static bool IsFromClient(uint8_t i_Id) { return i_Id == AUTH || i_Id == CLIENT_READY; }
    static bool IsFromServer(uint8_t i_Id) {
        return !IsFromClient(i_Id) && i_Id != CAN_START_MATCH; // that one is for offline matches
    }
};

class NetworkCommand {
public:
    virtual ~NetworkCommand() = default;
    virtual uint8_t commandId() const = 0;
    virtual void Serialize(NetDataWriter& io_Writer) const = 0;
    virtual void Deserialize(NetDataReader& io_Reader) = 0;
    virtual std::string Stringify() const = 0; // for logs: no secrets
    std::string ToString() const { return "[NetworkCommand] " + Stringify(); }

    static NetworkCommandPtr Build(uint8_t i_Id, NetDataReader& io_Reader); // none for an id that is none
};
template <class Command, uint8_t Id>
class NetworkCommandOf : public Travelling<Command, NetworkCommand> {
public:
    static constexpr uint8_t c_Id = Id;
    uint8_t commandId() const final { return Id; }
};

// Sends commands and hands out those that arrive. There is one in the match's scene.
class NetworkCommandManager final : public Component {
public:
    void SendCommand(const NetworkCommandPtr& i_Command, bool i_bExecuteLocally);
    void SendCommandTo(int i_ClientId, const NetworkCommandPtr& i_Command, bool i_bExecuteLocally);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Transmit(const NetworkCommand& i_Command, int i_TargetHostId); // -1: to everybody there is
    void NetworkSendCommand(const NetworkCommandPtr& i_Command, bool i_bIsLocalCommand, int i_SourceHostId,
                            int i_TargetHostId, bool i_bExecuteLocally);
    void On_Server_MessageReceived(NetworkServer& i_Server, NetworkServerMessageReceivedArgs& i_Args);
    void On_Client_MessageReceived(NetworkClient& i_Client, NetworkClientMessageReceivedArgs& i_Args);

    NetworkMachine* m_Machine = nullptr;
    NetDataWriter m_NetDataWriter;
};

} // namespace game
