// This function notes where a player says he is from. The first login tells what his machine believes, and many speak
// English far from England.
#include "backend/player/function.h"
#include "backend/standings/people.h"
#include "game/titledata/squadrons/squadrons.h"

namespace backend {

static const Function s_ChooseCountry("Account.chooseCountry", [](Call& call) {
    const std::string& code = call.parameters["countryCode"].AsText();
    game::Expect(call.content.Get<game::PTD_SquadronsCountries>().GetEntryById(code) != nullptr,
                 "Nobody knows this country");
    People::SetCountry(call.player.database(), call.player.id(), code);
});

} // namespace backend
