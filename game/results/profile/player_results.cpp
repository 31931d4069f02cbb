/*
 * Reads the answers of the login from JSON. Each Parse replaces what the object held, so parsing
 * again leaves nothing of the earlier answer. Members of an unexpected shape are left out where
 * the store needs objects.
 */
#include "game/results/profile/player_results.h"

namespace game {

void InitPlayerResult::Parse(const Json& i_Json) {
    numOffersToClaim = i_Json["NumOffersToClaim"].AsInt();
    numGiftCodesToClaim = i_Json["NumGiftCodesToClaim"].AsInt();
    marrowbyUserId = i_Json["MarrowbyUserId"].AsInt64();
    playerData = Json::Object();
    virtualCurrencies.clear();
    for (const auto& [key, value] : i_Json["PlayerData"].members())
        if (value.IsObject()) playerData.Set(key, value);
    for (const auto& [code, amount] : i_Json["PlayerVirtualCurrencies"].members())
        virtualCurrencies.emplace_back(code, amount.AsInt());
    playerStatistics = Json::Array();
    for (const Json& statistic : i_Json["PlayerStatistics"].elements())
        if (statistic.IsObject()) playerStatistics.Append(statistic);
    // The value is itself JSON text and needs a second parse; "[]" gives false, a list with one
    // element true. It is read from the filtered playerData, so it must come after the loop that
    // fills it.
    const std::string& actions = playerData["FERROW_ACTIONS"]["Value"].AsText();
    bHasFerrowActions = !actions.empty() && ZoPlayFabUtils::DeserializeObject(actions).elements().size() > 0;
}

static std::map<std::string, std::string> Documents(const Json& i_Object) {
    std::map<std::string, std::string> documents;
    for (const auto& [key, value] : i_Object.members()) documents[key] = value.AsText();
    return documents;
}
void GetRefreshedPatchedTitleDataResult::Parse(const Json& i_Json) {
    patchedTitleData = Documents(i_Json["titleData"]);
    // Only patches with a flag equal to c_OnlineFlag give their id.
    onlinePatches.clear();
    for (const Json& patch : i_Json["patches"].elements())
        for (const Json& flag : patch["flags"].elements())
            if (flag.AsText() == c_OnlineFlag) onlinePatches.push_back(patch["id"].AsText());
}
void GetPatchedTitleDataResult::Parse(const Json& i_Json) {
    // Here the whole answer is the map of documents, with no "titleData" around it.
    patchedTitleData = Documents(i_Json);
}
void GetPatchSegmentsResult::Parse(const Json& i_Json) {
    playerId = i_Json["playerId"].AsText();
    segments.clear();
    // Segments that are not texts are kept as their JSON, so the number 7 becomes "7"; null and
    // empty texts are dropped.
    for (const Json& segment : i_Json["segments"].elements())
        if (std::string text = segment.IsText()   ? segment.AsText()
                               : segment.IsNull() ? ""
                                                  : segment.Write();
            !text.empty())
            segments.push_back(text);
}

} // namespace game
