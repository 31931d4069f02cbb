/*
 * Asks a publisher's service what it has computed about the player and turns the JSON answer into
 * PublisherProperties. Refresh starts Ask as a routine, Ask posts the question and looks each
 * frame whether it is done, and Read takes the answer apart. The properties belong to the player
 * in m_Player and are emptied when he changes.
 */
#include "game/publisher/properties.h"

#include "engine/json/json_fields.h"
#include "engine/text/log.h"
#include "engine/text/text.h"
#include "engine/web/web.h"
#include "game/publisher/publisher.h"
#include "game/publisher/tamblor.h"

namespace game {

// The names are the keys of the service and must stay as it spells them, even the lower case
// paymentmaxstore7. The aircrafts are not here, as they come as one text that Read splits.
void PublisherProperties::Visit(Fields& v) {
    v("appVersion", appVersion);
    v("deviceName", deviceName);
    v("lastActiveTs", lastActive);
    v("campaignId", campaign);
    v("secondsSinceRegistration", secondsSinceRegistration);
    v("hcBalance", gold);
    v("scBalance", silver);
    v("tokensBalance", tokens);
    v("level", level);
    v("firstBattle", firstBattle);
    v("tierAircraftsOwned", tierAircrafts);
    v("secondsSinceLastPayment", secondsSincePayment);
    v("paymentHcPackSum", goldPackSum);
    v("paymentHcPackCount", goldPackCount);
    v("paymentCount", count);
    v("paymentCount3", count3);
    v("paymentCount7", count7);
    v("paymentCount28", count28);
    v("paymentMax", most);
    v("paymentMax3", most3);
    v("paymentMax5", most5);
    v("paymentMax7", most7);
    v("paymentMax10", most10);
    v("paymentMax14", most14);
    v("paymentMax21", most21);
    v("paymentMax28", most28);
    v("paymentmaxstore7", mostInStore7);
    v("paymentSum", sum);
    v("paymentSum3", sum3);
    v("paymentSum7", sum7);
    v("paymentSum28", sum28);
    v("futurePaymentSum28", expected28);
}
// None means that the text is no JSON object. An answer that does not mention the player gives
// properties with their default values instead.
std::optional<PublisherProperties> PublisherProperties::Read(const std::string& i_Answer, int64_t i_Player) {
    Json answer;
    if (!Json::TryParse(i_Answer, answer) || !answer.IsObject()) return {};
    const Json& mine = answer["result"]["playersProperties"][std::to_string(i_Player)]; // none: nothing is known of him
    auto properties = FromJson<PublisherProperties>(mine);
    // Empty pieces are left out: "fumk2,,i16t24," gives two names.
    properties.aircrafts = Split(mine["aircraftsOwned"].AsText(), ',', true);
    return properties;
}

void PropertiesOfPlayer::Refresh() {
    const int64_t player = Tamblor::UserId();
    if (std::exchange(m_Player, player) != player) { // what another one has paid is not his
        // Stopping first keeps a late answer about the former player out of the properties, and
        // lets the question for the new one start below.
        m_Asking.Stop();
        m_Properties = {};
    }
    if (!IsRefreshing() && player > 0) StartRoutine(Ask(player), m_Asking);
}
Routine PropertiesOfPlayer::Ask(int64_t i_Player) {
    constexpr int c_Tries = 5;
    for (int i = 0; i < c_Tries; ++i) {
        // Looked up anew for each try, because the player may have taken back his yes during the
        // pause.
        const auto* service = Publisher::Get("properties");
        if (!service) co_return;
        const Json question =
            Json::Object({{"method", "getPlayersProperties"},
                          {"params", Json::Object({{"app", service->appName},
                                                   {"source", "api-call"},
                                                   {"playerIds", Json::Array({std::to_string(i_Player)})}})}});
        const Web::Headers headers{{"Content-Type", "application/json"}, {"Authorization", "Basic " + service->auth}};
        auto request = Web::Post(service->url, question.Write(), headers);
        while (!request->bDone) co_await NextFrame{};
        if (request->IsGood()) {
            // What he has paid is nobody's business who reads the log.
            if (auto properties = PublisherProperties::Read(request->Text(), i_Player))
                m_Properties = *properties;
            else
                Log::Warning("[Properties] The answer cannot be read");
            // An answer that cannot be read also ends the routine. Only a failed request is
            // repeated, five tries in all.
            co_return;
        }
        Log::Warning("[Properties] No answer: {}", request->error);
        co_await RealSeconds{secondsBetweenTries};
    }
}

} // namespace game

template struct engine::Class<game::PropertiesOfPlayer>;
