// Loads all that the game needs to know of its player at the login.
#include "backend/letters/letters.h"
#include "backend/player/function.h"
#include "backend/rewards/gift_codes.h"
#include "backend/squadrons/lobbies.h"
#include "backend/standings/people.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/meta/store/offer_rules.h"

namespace backend {

// Looks at the form alone: "DE" passes, "de" and "DEU" do not. Whether there is such a country is
// not asked.
static bool IsCountryCode(const std::string& i_Text) {
    auto isCapital = [](char c) { return c >= 'A' && c <= 'Z'; };
    return i_Text.size() == 2 && isCapital(i_Text[0]) && isCapital(i_Text[1]);
}

static const Function s_InitPlayer("InitPlayer", [](Call& call) {
    call.bRepeatable = true;
    call.bWhole = true;
    call.player.CreateMissingDocuments(call.content);
    // The login before this one has to be read here, because the UPDATE further down writes the
    // present time over it. It is stored in milliseconds and turned into the ticks of a TimeSpan.
    // An account without a stored login counts as last seen at the epoch.
    const int64_t last =
        call.player.database().Int("SELECT last_login FROM account WHERE id = ?", call.player.id()).value_or(0);
    Letters::NoteReturn(DateTime::Epoch() + TimeSpan{last * TimeSpan::c_PerMillisecond}, call);
    // The correction comes before Save, so the documents that are read from the database below
    // hold the corrected cards already.
    game::AircraftCurrencyUtility::CorrectRemainingCards(call.state);
    call.state.Save(); // what he has is read from the file below
    call.player.database().Run("UPDATE account SET last_login = ? WHERE id = ?", call.now.unixMilliseconds(),
                               call.player.id());

    Lobbies::StopSearch(call.player.id(), call); // a game that has just begun knows of no lobby
    Lobbies::Leave(call.player.id(), call.player.database());

    // The country of the machine is taken only while none is stored, so a later login from another
    // machine does not change what he chose.
    const std::string& country = call.parameters["country"].AsText(); // of his machine, until he chooses another
    const auto known = People::Find(call.player.database(), call.player.id());
    if (known && known->player.countryCode.empty() && IsCountryCode(country))
        People::SetCountry(call.player.database(), call.player.id(), country);

    Json documents = Json::Object(), currencies = Json::Object(), statistics = Json::Array();
    // Each document goes out as a string under "Value" and is not parsed here, so whoever reads
    // the answer has to parse that text once more.
    call.player.EachDocument([&](const std::string& i_Key, const std::string& i_Text) {
        documents.Set(i_Key, Json::Object({{"Value", i_Text}}));
    });
    // Every balance is listed, those of zero as well, and so is every statistic below.
    for (const Currency::Kind each : Currency::c_Balances)
        currencies.Set(Currency::BalanceCode(each), call.player.Balance(each));
    for (const char* name : Player::c_Statistics)
        statistics.Append(Json::Object({{"StatisticName", name}, {"Value", call.player.Statistic(name)}}));
    // The result is replaced as a whole here. Whatever is to be added to the answer has to be set
    // after this line.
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
