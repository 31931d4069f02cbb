// Each of these states is one thing that the player does in a match, from choosing an aircraft to reading how it ended.
// A state lives as long as he does it.
//
//                 aircraft comes                lost            lives left
//   selection --> waiting --> flying --> watching the wreck --> selection
//                                                 \ none left: watching the others
//
// When the match ends, each of them leads to its end.
#pragma once

#include "game/match/rules/game_mode_client.h"

namespace game {

// The player's first battle, in which he learns to fly: it has all the time that he needs, and nobody waits for him.
bool IsTutorialMatch();

// Whom one can watch, one after the other, from the one that is seen now. None: nobody flies.
SceneObject* FindNextToWatch(const GameMode& i_Mode, const SceneObject* i_Seen, int i_Step);

class MatchState : public Tracked {
public:
    static std::unique_ptr<MatchState> Make(GameState i_State, GameModeClient& i_Client, MatchView& io_View);
    using Wishes = MatchView::Wishes;
    virtual GameState Update(float i_DeltaTime, const Wishes& i_Wishes) = 0; // what comes next; None: it goes on

protected:
    MatchState(GameModeClient& i_Client, MatchView& io_View) : m_Client(i_Client), m_View(io_View) {}
    GameMode& mode() const { return m_Client.mode(); }
    PlayerInstance* player() const { return m_Client.referencePlayerInstance(); }
    GameModeClient& m_Client;
    MatchView& m_View;
};

} // namespace game
