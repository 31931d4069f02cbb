// Sets one thing of a developer's player back to its beginning, or changes his fame.
#include "backend/player/function.h"
#include "backend/standings/standings.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/fame.h"

#include <algorithm>

namespace backend {

using namespace game;

// One thing that the player has, such as "Trophies", is again as a new player has it.
static const Function s_BeginAfresh(
    "Player.Debug.beginAfresh",
    [](Call& call) {
        const Json& fresh = call.content.newAccount()["documents"];
        const std::string& key = call.parameters["document"].AsText();
        const bool bGrows = std::ranges::find(Player::c_GrowingLists, key) != std::end(Player::c_GrowingLists);
        Expect(fresh.Has(key) && !bGrows, "A new player has no such document");
        call.player.Write(key, fresh[key]);
        call.player.CreateMissingDocuments(call.content); // some begin with more than is written there
        if (key == PUD_Trophies::c_Key) Standings::NoteTrophies(call);
    },
    Function::Caller::Developer);

static const Function s_ChangeFame(
    "DebugChangeFame",
    [](Call& call) {
        call.state.Get<PUD_Fame>().Change(
            [&](Fame& o_Fame) { o_Fame.value = std::max(o_Fame.value + call.parameters["amount"].AsInt(), 0); });
    },
    Function::Caller::Developer);

} // namespace backend
