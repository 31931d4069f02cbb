// Title data that differs for those who take part in an experiment.
#include "backend/content/experiments.h"
#include "backend/player/function.h"

namespace backend {

// Each changed document goes in as text under its key, not as parsed JSON.
static Json Documents(const std::vector<std::string>& i_Experiments, const Content& i_Content) {
    Json documents = Json::Object();
    for (const auto& [key, text] : Experiments::ChangedDocuments(i_Experiments, i_Content)) documents.Set(key, text);
    return documents;
}

static const Function s_GetRefreshedPatchedTitleData("GetRefreshedPatchedTitleData", [](Call& call) {
    const auto mine = Experiments::Of(call.player.id(), call.content);
    // Who is in no experiment gets neither field, so the caller has to cope with an answer without
    // them.
    if (mine.empty()) return;
    call.result.Set("patches", Experiments::Describe(mine, call.content));
    call.result.Set("titleData", Documents(mine, call.content));
});

// The same for a match server, which plays by the data of its first player.
static const Function s_GetPatchSegments(
    "GetPatchSegments",
    [](Call& call) {
        Json segments = Json::Array();
        // The caller is a match server, so the player comes from the parameters and not from
        // call.player. The answer only names his experiments; the changed documents come from the
        // next function.
        for (const std::string& name : Experiments::Of(call.parameters["playerId"].AsText(), call.content))
            segments.Append(name);
        call.bBare = true;
        call.result = Json::Object({{"playerId", call.parameters["playerId"]}, {"segments", segments}});
    },
    Function::Caller::MatchServer);
static const Function s_GetPatchedTitleData(
    "GetPatchedTitleData",
    [](Call& call) {
        // The experiments and the documents are both taken from this one content, so they fit each
        // other.
        const Content& content = call.content.ofMost();
        call.bBare = true;
        call.result = Documents(Experiments::Of(call.parameters["Segments_PlayerId"].AsText(), content), content);
    },
    Function::Caller::MatchServer);

} // namespace backend
