// Gives a developer aircraft, and all that they can learn.
#include "game/userdata/hangar/aircraft.h"
#include "backend/player/function.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/economy/hangar/aircraft_traits.h"
#include "game/economy/hangar/tiers.h"
#include "game/titledata/hangar/hangar.h"

namespace backend {

using namespace game;

static const Function s_UnlockAircraft(
    "DebugUnlockAircraft",
    [](Call& call) { // one, or "all"
        const std::string& wanted = call.parameters["aircraftId"].AsText();
        const auto& all = call.content.Get<PTD_AircraftsPurchase>();
        Expect(wanted == "all" || all.GetEntryById(wanted), "There is no such aircraft");
        for (const auto& aircraft : all)
            if ((wanted == "all" || aircraft->id == wanted) &&
                !call.state.Get<PUD_OwnedAircraftsInfo>().GetById(aircraft->id))
                AircraftCurrencyUtility::AddAircraft(aircraft->id, call.state);
    },
    Function::Caller::Developer);

// All that the line of an aircraft has, at their best.
static const Function s_UnlockTraits(
    "Traits.Debug.debugUnlockAllTraits",
    [](Call& call) {
        const std::string& id = call.parameters["aircraftId"].AsText();
        const auto line = AircraftTraitsUtility::GetAircraftTraitsLine(id, call.state);
        Expect(line != nullptr, "This aircraft has no traits");
        call.state.Get<PUD_AircraftsTraits>().Change(id, [&](PUD_AircraftTraits& o_Learned) {
            o_Learned.traits.clear();
            for (const auto& keypoint : line->keypoints)
                if (const auto trait = call.content.Get<PTD_AircraftTraits>().GetEntryById(keypoint.traitId))
                    o_Learned.traits.push_back({.id = trait->id, .relativeValue = 1, .absoluteValue = trait->maxValue});
        });
    },
    Function::Caller::Developer);

} // namespace backend
