// Sets one thing of a developer's player back to its beginning, or changes his fame.
#include "backend/player/function.h"
#include "backend/standings/standings.h"
#include "game/userdata/events/milestone_events.h"
#include "game/userdata/hangar/aircraft.h"
#include "game/userdata/match/results.h"
#include "game/userdata/store/ad_placements.h"
#include "game/userdata/store/fame.h"

#include <algorithm>

namespace backend {

using namespace game;

// One thing that the player has, such as "Trophies", is again as a new player has it.
static void BeginAfresh(const std::string& i_Key, Call& call) {
    if (i_Key == PUD_AircraftsSkins::c_Key) { // each aircraft that he has comes with its factory's paint
        auto& paints = call.state.Get<PUD_AircraftsSkins>();
        paints.Clear();
        for (const auto& owned : call.state.Get<PUD_OwnedAircraftsInfo>()) paints.AddAircraftSkin(owned->id, "");
        return;
    }
    const Json& fresh = call.content.newAccount()["documents"];
    const bool bGrows = std::ranges::find(Player::c_GrowingLists, i_Key) != std::end(Player::c_GrowingLists);
    Expect(fresh.Has(i_Key) && !bGrows, "A new player has no such document");
    call.player.Write(i_Key, fresh[i_Key]);
    call.player.CreateMissingDocuments(call.content); // some begin with more than is written there
    if (i_Key == PUD_Trophies::c_Key) Standings::NoteTrophies(call);
}
static const Function s_BeginAfresh(
    "Player.Debug.beginAfresh", [](Call& call) { BeginAfresh(call.parameters["document"].AsText(), call); },
    Function::Caller::Developer);
static const Function s_ClearEvents(
    "MilestoneEvents.Debug.clearAll",
    [](Call& call) {
        BeginAfresh(PUD_MilestoneEvents::c_Key, call);
        call.result.Set("milestoneEvents", call.state.Get<PUD_MilestoneEvents>().ToJson());
    },
    Function::Caller::Developer);
static const Function s_ResetFilms(
    "DebugResetAds", [](Call& call) { BeginAfresh(PUD_AdPlacements::c_Key, call); }, Function::Caller::Developer);

static const Function s_ChangeFame(
    "DebugChangeFame",
    [](Call& call) {
        call.state.Get<PUD_Fame>().Change(
            [&](Fame& o_Fame) { o_Fame.value = std::max(o_Fame.value + call.parameters["amount"].AsInt(), 0); });
    },
    Function::Caller::Developer);

} // namespace backend
