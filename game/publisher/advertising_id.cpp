/*
 * Posts the player's id and the advertising id to the service "attribution". Track asks source
 * only when that service is there, stops on an error or a refusal, and otherwise sends to what
 * AddressFor puts together.
 */
#include "game/publisher/advertising_id.h"

#include "engine/text/log.h"
#include "engine/web/web.h"
#include "game/publisher/publisher.h"

namespace game {

std::string AdvertisingId::AddressFor(const std::string& i_Url, const std::string& i_App, const std::string& i_Player,
                                      const std::string& i_Id) {
    // Values are escaped, so an app named "a&b" goes as a%26b and starts no parameter of its own.
    // i_Url must come without a query.
    return i_Url + "?app=" + UrlEscape(i_App) + "&playerPortalId=" + UrlEscape(i_Player) +
           "&advertisingId=" + UrlEscape(i_Id);
}
bool AdvertisingId::Track(const std::string& i_Player) {
    const PublisherEnvironment* service = Publisher::Get("attribution");
    if (!service) return false;
    const Answer answer = source();
    if (!answer.error.empty() || !answer.bAllowed) {
        Log::Warning("[AdvertisingId] {}", answer.error.empty() ? "tracking disabled by user" : answer.error);
        return false;
    }
    static std::shared_ptr<WebRequest>
        s_Request; // nobody reads the answer, but without its owner it would be broken off
    Web::Headers headers;
    const std::string body = WebForm{{{.name = "ensurePost"}}}.Write(headers);
    s_Request = Web::Post(AddressFor(service->url, service->appName, i_Player, answer.id), body, headers);
    // The request has been started; whether it arrives is not known here.
    return true;
}

} // namespace game
