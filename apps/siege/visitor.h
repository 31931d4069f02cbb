// Somebody at a server's door who need not play by the rules: speaks the protocol by hand, from an address of this
// machine of his own, and only ever to this machine.
#pragma once

#include "engine/udp/transport.h"
#include "game/match/network/network_client.h"

#include <memory>
#include <string>

class Visitor {
public:
    // The last number of 127.0.0.x, or an address of IPv6 at which he finds the server, too. Somebody without a name gets one that
    // nobody has. The session is what a host gives those whom he sends. The line is for short addresses alone.
    Visitor(int i_Address, int i_Port, const std::string& i_Name = "", const std::string& i_Session = "")
        : Visitor("127.0.0." + std::to_string(i_Address), i_Port, i_Name, i_Session) {}
    Visitor(const std::string& i_Address, int i_Port, const std::string& i_Name = "", const std::string& i_Session = "",
            const engine::LineQuality& i_Line = {});
    ~Visitor(); // without a word
    Visitor(const Visitor&) = delete;

    void Service();
    void Send(const engine::NetDataWriter& i_Message, uint8_t i_Channel);
    template <class... T>
    void Tell(uint8_t i_Channel, const T&... i_Fields) {
        engine::NetDataWriter message;
        message(i_Fields...);
        Send(message, i_Channel);
    }
    void Identify();
    void Greet(); // as any player does, again and again until he is admitted
    void AskForTime();

    bool IsIn() const { return m_bIn; } // the key fitted
    bool IsKnown() const { return m_ClientId >= 0; }
    bool IsAdmitted() const { return m_bAdmitted; }
    bool IsThrownOut() const { return m_bEnded; }
    bool HasSeenStart() const { return m_bSeenStart; }
    int aircraft() const { return m_Aircraft; }            // the own one's id, 0 without
    void RememberAircraft(int i_Id) { m_Aircraft = i_Id; } // who comes back is not told again
    int lostAircraft() const { return m_LostAircraft; }
    double slowestAnswer() const; // seconds since the last question for the time that waits, or the worst so far
    int answers() const { return m_Answers; } // to such questions
    void ForgetAnswers() {
        m_SlowestAnswer = 0;
        m_Answers = 0;
    }

private:
    void Authenticate();
    void Receive(engine::NetDataReader i_Message, uint8_t i_Channel);
    void ReceiveCommand(engine::NetDataReader& i_Message);
    void Pump();
    ENetHost* m_Host = nullptr;
    std::unique_ptr<engine::LongAddresses> m_LongAddresses; // none: he comes from a short one
    std::unique_ptr<engine::BadLine> m_Line;                // none: it is perfect
    ENetPeer* m_Peer = nullptr;
    std::string m_Name, m_Session;
    int32_t m_TitleDataVersion = 0;
    bool m_bIn = false, m_bGreeted = false, m_bAdmitted = false, m_bSeenStart = false, m_bEnded = false;
    int m_ClientId = -1, m_Aircraft = 0, m_LostAircraft = 0, m_Answers = 0;
    double m_AskedAt = 0, m_SlowestAnswer = 0;
};
