// ServerBackend speaks with the backend for a match server: under an account of its own, and with nobody there whom it
// could ask when something fails. So it tries again by itself, more slowly each time.
//
//   co_await m_Backend.Login(secret + "_7");
//   co_await m_Backend.LoadTitleData("");
//   Json answer;
//   co_await m_Backend.Ask("GetAiPlayers", request, answer); // once: null when it failed
#pragma once

#include "engine/json/json.h"
#include "engine/objects/component.h"
#include "game/common/namespace.h"

#include <functional>

namespace game {

class ServerBackend {
public:
    // Called once the backend has been away for a minute while somebody waits for this server; it goes on no further. Nobody
    // there: it may ask for ever.
    std::function<void()> onGone;

    Routine Login(std::string i_Secret);
    // Of the players' own environment, where they have one: what one flies with, all fly with.
    Routine LoadTitleData(std::string i_VirtualEnvironment);
    Routine Ask(std::string i_Function, Json i_Parameters, Json& o_Result);
    Routine AskUntilAnswered(std::string i_Function, Json i_Parameters, Json& o_Result); // with an object
    // So many times, with longer and longer pauses. Null: it was all in vain.
    Routine AskPatiently(std::string i_Function, Json i_Parameters, int i_Attempts, Json& o_Result);

private:
    Routine PauseBefore(int i_Attempt, double i_Pause, double i_Since) const;
    RoutineFor<bool> TryLogin();
    RoutineFor<bool> TryToLoad();
    std::string m_Secret; // the key to the account: never shown
};

} // namespace game
