/*
 * Decides by a hash which experiments an account takes part in, and works out what that changes.
 * Of gives the names; Describe turns such names into flags, and ChangedDocuments turns them into
 * whole new texts. These start from the texts of the given content, which stays as it is.
 */
#include "backend/content/experiments.h"

#include "framework/core/name.h"
#include "game/results/profile/player_results.h"

#include <algorithm>
#include <set>

namespace backend {

static bool TakesPart(const std::string& i_Account, const Json& i_Experiment) {
    constexpr int c_Steps = 10000;
    // The name is hashed along with the account, so a player's place differs from one experiment
    // to the next. It is unsigned, since a negative remainder would lie below every share. With a
    // share of 0.25 place 2499 takes part and 2500 does not; raising the share keeps those who are
    // in.
    const uint32_t place =
        uint32_t(framework::ZoHashFunctionLibrary::Hash(i_Experiment["name"].AsText() + " " + i_Account, false));
    return place % c_Steps < i_Experiment["share"].AsDouble() * c_Steps;
}
std::vector<std::string> Experiments::Of(const std::string& i_Account, const Content& i_Content) {
    std::vector<std::string> names;
    for (const Json& experiment : i_Content.experiments().elements())
        if (TakesPart(i_Account, experiment)) names.push_back(experiment["name"].AsText());
    return names;
}

std::vector<std::string> Experiments::OnlineOf(const std::string& i_Account, const Content& i_Content) {
    game::GetRefreshedPatchedTitleDataResult result; // it is the game that knows which these are
    result.Parse(Json::Object({{"patches", Describe(Of(i_Account, i_Content), i_Content)}}));
    return result.onlinePatches;
}

// Follows the order of the experiments, not of the names, and passes over a name that no
// experiment has.
template <class F>
static void Each(const std::vector<std::string>& i_Names, const Content& i_Content, F i_Do) {
    for (const Json& experiment : i_Content.experiments().elements())
        if (std::ranges::find(i_Names, experiment["name"].AsText()) != i_Names.end()) i_Do(experiment);
}
Json Experiments::Describe(const std::vector<std::string>& i_Names, const Content& i_Content) {
    Json all = Json::Array();
    Each(i_Names, i_Content, [&](const Json& i_Experiment) {
        all.Append(Json::Object({{"id", i_Experiment["name"]}, {"flags", i_Experiment["flags"]}}));
    });
    return all;
}

static void SetMembers(Json& io_Row, const Json& i_Change) {
    for (const auto& [key, value] : i_Change.members()) io_Row.Set(key, value);
}
// A key that the change lacks is not compared: with an id alone it meets that id at every level,
// and with neither key it meets every row.
static bool IsRow(const Json& i_Row, const Json& i_Change) {
    return std::ranges::all_of(std::initializer_list<const char*>{"id", "level"}, [&](const char* i_Key) {
        return !i_Change.Has(i_Key) || i_Row[i_Key].Write() == i_Change[i_Key].Write();
    });
}
static void Change(Json& io_Document, const Json& i_Rows) {
    if (!i_Rows.IsArray()) return SetMembers(io_Document, i_Rows); // a document that is one record
    for (const Json& change : i_Rows.elements()) {
        bool bFound = false;
        for (Json row : io_Document.elements()) // shared with the document
            if (IsRow(row, change)) {
                SetMembers(row, change);
                bFound = true;
            }
        if (!bFound) io_Document.Append(change);
    }
}
std::map<std::string, std::string> Experiments::ChangedDocuments(const std::vector<std::string>& i_Names,
                                                                 const Content& i_Content) {
    std::map<std::string, Json> changed;
    Each(i_Names, i_Content, [&](const Json& i_Experiment) {
        for (const auto& [key, rows] : i_Experiment["rows"].members()) {
            const auto text = i_Content.texts().find(key);
            // An experiment can change a document but not add one.
            if (text == i_Content.texts().end()) continue;
            // A second experiment finds the document as the first left it, so both changes stay;
            // where they set the same member, the later one wins.
            auto& document = changed.try_emplace(key, Json()).first->second;
            if (document.IsNull()) document = Json::Parse(text->second);
            Change(document, rows);
        }
    });
    std::map<std::string, std::string> texts;
    for (const auto& [key, document] : changed) texts[key] = document.Write();
    return texts;
}

} // namespace backend
