#include "backend/functions/function.h"
#include "backend/rewards/gift_codes.h"
#include "game/meta/offers.h"

namespace backend {

static const Function s_InitPlayer("InitPlayer", [](Call& call) {
    call.bRepeatable = true;
    call.bWhole = true;
    call.player.CreateMissingDocuments(call.content);
    call.player.database().Run("UPDATE account SET last_login = ? WHERE id = ?", call.now.unixMilliseconds(),
                               call.player.id());

    Json documents = Json::Object(), currencies = Json::Object(), statistics = Json::Array();
    call.player.EachDocument([&](const std::string& i_Key, const std::string& i_Text) {
        documents.Set(i_Key, Json::Object({{"Value", i_Text}}));
    });
    for (const char* code : Player::c_Currencies) currencies.Set(code, call.player.Balance(code));
    for (const char* name : Player::c_Statistics)
        statistics.Append(Json::Object({{"StatisticName", name}, {"Value", call.player.Statistic(name)}}));
    call.result = Json::Object(
        {{"NumOffersToClaim", game::OffersUtility::CountPaid(call.state)},
         {"NumGiftCodesToClaim", GiftCodes::CountToClaim(call.player)},
         {"MarrowbyUserId",
          call.player.database().Int("SELECT publisher FROM account WHERE id = ?", call.player.id()).value_or(0)},
         {"PlayerData", documents},
         {"PlayerVirtualCurrencies", currencies},
         {"PlayerStatistics", statistics}});
});

} // namespace backend
