// Title data that differs for some players. Nobody is in an experiment here, so there is never a patch.
#include "backend/functions/function.h"

namespace backend {

static const Function s_GetRefreshedPatchedTitleData("GetRefreshedPatchedTitleData", [](Call&) {});

// The same for a match server, which plays by the data of its first player.
static const Function s_GetPatchSegments(
    "GetPatchSegments",
    [](Call& call) {
        call.bBare = true;
        call.result = Json::Object({{"playerId", call.parameters["playerId"]}, {"segments", Json::Array()}});
    },
    Function::Caller::MatchServer);
static const Function s_GetPatchedTitleData(
    "GetPatchedTitleData", [](Call& call) { call.bBare = true; }, Function::Caller::MatchServer);

} // namespace backend
