// Before the login at a host: is he the one whose player is about to come in? Whoever has played there under another address is
// asked whether he goes on, and what opens an account is told to nobody who should have shown a key and has not.
#pragma once

#include "engine/services/known_hosts.h"
#include "game/startup/login_behaviors.h"

namespace game {

class IbKnownHost : public IbLogin {
protected:
    Routine Run() override;

private:
    Routine AskForProof(std::string& o_Key);
    Routine AskWhetherToGoOn(KnownHosts::Meeting i_Meeting, KnownHost& o_Host, bool& o_bAgain);
};

} // namespace game
