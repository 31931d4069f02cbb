// Somebody who asks a host over HTTP and need not play by the rules, from an address of this machine of his own.
//
//   Stranger rogue(port, 20);                                  // 127.0.0.20
//   rogue.Login("rogue");
//   rogue.Ask("EndBattleClient", Json::Object({{"matchId", "x"}}));
#pragma once

#include "engine/json/json.h"

#include <string>

class Stranger {
public:
    Stranger(int i_Port, int i_Address) : Stranger(i_Port, "127.0.0." + std::to_string(i_Address)) {}
    Stranger(int i_Port, const std::string& i_Address); // one of IPv6 asks there, too
    ~Stranger();
    Stranger(const Stranger&) = delete;

    struct Answer {
        long status = 0; // 0: none came
        std::string body;
    };
    Answer Get(const std::string& i_Path); // as it is written, dots and all
    Answer Post(const std::string& i_Path, const std::string& i_Body, const std::string& i_Header = "");

    // From now on: a proxy on this machine, or somebody who plays one, says that it asks for him.
    void ComeThroughProxy(const std::string& i_For) { m_For = i_For; }

    bool Login(const std::string& i_Name);                               // and begins to play
    engine::Json Ask(const char* i_Function, engine::Json i_Parameters); // its result; null: refused
    int64_t Wealth();                                                    // all his money, whatever its kind
    const std::string& id() const { return m_Id; }
    const std::string& ticket() const { return m_Ticket; }
    void TakeTicket(const std::string& i_Ticket) { m_Ticket = i_Ticket; } // of an earlier session
    double slowest() const { return m_Slowest; }                          // s that an answer took, at most

private:
    Answer Send(const std::string& i_Path, const std::string* i_Body, const std::string& i_Header);
    void* m_Line;
    std::string m_Base, m_Ticket, m_Id, m_For;
    double m_Slowest = 0;
};
