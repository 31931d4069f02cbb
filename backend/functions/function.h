// The functions that the game calls for each thing a player does. One file each: its parameters, its rules, its result.
//
//   static const Function s_BuySlot("BuySlot", [](Call& call) {
//       int slot = call.parameters["slotId"].AsInt();
//       if (...) throw RuleBroken("This slot is not for sale");
//       call.player.ChangeBalance("CS", -price);
//       call.result.Set("slot", slot);
//   });
//
// All of it is one transaction: whatever is thrown leaves nothing behind.
#pragma once

#include "backend/content/content.h"
#include "backend/player/player.h"
#include "engine/text/date_time.h"

namespace backend {

struct Call {
    Player& player;
    const Content& content;
    const Json& parameters;
    DateTime now; // UTC: the one clock of all rules
    Json result = Json::Object();
    Json extra = Json::Object(); // side effects; the balances are added to every answer
    bool bRepeatable = false;    // twice is as good as once: no need to remember the answer for one who asks again
};

class Function {
public:
    using Run = void (*)(Call& io_Call);
    Function(const char* i_Name, Run i_Run);
    static Run Find(const std::string& i_Name);
};

} // namespace backend
