// The functions that the game calls for each thing a player does. One file each: its parameters, its rules, its result.
//
//   static const Function s_BuySlot("BuySlot", [](Call& call) {
//       Workshop::BuySlot(call.parameters["slotId"].AsInt(), call.parameters["isVCConvAllowed"].AsBool(), call.state);
//   });
//
// All of it is one transaction: whatever is thrown leaves nothing behind.
#pragma once

#include "backend/content/content.h"
#include "backend/player/ledger.h"
#include "backend/population/pilot_tables.h"
#include "engine/text/date_time.h"

namespace backend {

class Matchmaking;

struct Call {
    Player& player;
    const Content& content;
    const Population& population; // the pilots of the game
    PilotTables& pilotTables;
    const Json& parameters;
    DateTime now;                       // UTC: the one clock of all rules
    Ledger& state;                      // for the rules that the game has, too; what they change is written at the end
    Matchmaking* matchmaking = nullptr; // none: every battle is the player's own
    bool bForDevelopers = false;        // he plays alone, and may have whatever he asks for
    Json result = Json::Object();
    // Side effects. To every answer are added the balances and the documents that the game does not know yet.
    Json extra = Json::Object();
    bool bRepeatable = false; // twice is as good as once: no need to remember the answer for one who asks again
    bool bBare = false;       // the result travels alone, without outcome and side effects
    bool bWhole = false;      // the result has all that the player owns: none of it need ride beside it
};

class Function {
public:
    using Run = void (*)(Call& io_Call);
    enum class Caller { Player, MatchServer, Developer }; // a server may do more than any player
    Function(const char* i_Name, Run i_Run, Caller i_Caller = Caller::Player);
    static const Function* Find(const std::string& i_Name);
    const Run run;
    const Caller caller;
};

} // namespace backend
