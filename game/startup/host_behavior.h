// This piece of the login asks a host who he is, before a player is told to him: is he the one whose player is about to
// come in? Whoever has played there under another address is asked whether he goes on, and what opens an account is
// told to nobody who should have shown a key and has not.
#pragma once

#include "engine/services/known_hosts.h"
#include "engine/ui/scroll.h"
#include "framework/ui/screens/popups.h"
#include "game/startup/login_behaviors.h"

#include <optional>

namespace game {

// Who starts a host and joins him at once is there first: the game gives him a moment before it asks for anything.
class IbHostIsThere : public InitializationRoutine {
protected:
    Routine Run() override;
};
class IbKnownHost : public IbLogin {
protected:
    Routine Run() override;

private:
    RoutineFor<std::string> AskForProof(); // the key
    // Who the host is to the player. None: he wants it to be asked for its proof once more.
    RoutineFor<std::optional<KnownHost>> AskWhetherToGoOn(KnownHosts::Meeting i_Meeting);
};

// A host writes as much as he wants: what does not fit is scrolled to.
class UIContent_Popup_Terms : public UIContent_Popup_Message {
public:
    void ContentWillAppear() override;
    void Visit(Fields& v) override;

private:
    Ref<ScrollArea> m_View;
};
class IbTermsOfHost : public InitializationRoutine { // once for each version of them
protected:
    Routine Run() override;
};

} // namespace game
