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
    const std::string& actions = playerData["FERROW_ACTIONS"]["Value"].AsText();
    bHasFerrowActions = !actions.empty() && ZoPlayFabUtils::DeserializeObject(actions).elements().size() > 0;
}

void GetRefreshedPatchedTitleDataResult::Parse(const Json& i_Json) {
    patchedTitleData.clear();
    for (const auto& [key, value] : i_Json["titleData"].members()) patchedTitleData[key] = value.AsText();
}

} // namespace game
