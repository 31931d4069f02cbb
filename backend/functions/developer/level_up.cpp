// Brings a developer's player to a level.
#include "backend/player/function.h"
#include "game/titledata/profile/progress.h"

namespace backend {

using namespace game;

// Raises the player's Exp to what the wanted level asks for, and answers with what he then has.
static const Function s_LevelUp(
    "PlayerLevel.Debug.levelUpTo",
    [](Call& call) {
        const auto level =
            call.state.Title<PTD_Levels>().GetByIdAndLevel("player", call.parameters["targetLevel"].AsInt());
        Expect(level != nullptr, "There is no such level");
        // Exp is never lowered: with 500 held and a level at 300, it stays 500.
        if (level->exp > call.state.Statistic("Exp")) call.state.SetStatistic("Exp", level->exp);
        call.result.Set("newExp", call.state.Statistic("Exp"));
    },
    Function::Caller::Developer);

} // namespace backend
