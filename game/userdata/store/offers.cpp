/*
 * Converts the player's offers from and to the JSON of the backend and finds single offers among
 * them. VisitOwn names the plain fields once for both directions, while the steps of a chain are
 * handled apart, because each is an Offer itself. Offers::Parse also sorts the list, and the
 * lookups by id depend on that order where several offers match.
 */
#include "game/userdata/store/offers.h"

#include "engine/text/text.h"
#include "game/records/stored_forms.h"

namespace game {

namespace {
// Stored form of the three times of an offer: a count of seconds in the JSON, a DateTime in
// memory.
struct WholeSeconds { // since 1970
    DateTime In(int64_t i_Count) const { return DateTime::Epoch().AddSaturated(TimeSpan::FromSeconds(i_Count)); }
    // A date before 1970 is written as 0, which bBought() takes as not bought.
    int64_t Out(DateTime i_Date) const { return std::max<int64_t>(i_Date.unixSeconds(), 0); }
};
struct Side { // in any case; another word is none
    OfferStickerPosition In(const std::string& i_Text) const {
        return EqualsIgnoringCase(i_Text, "left")    ? OfferStickerPosition::Left
               : EqualsIgnoringCase(i_Text, "right") ? OfferStickerPosition::Right
                                                     : OfferStickerPosition::None;
    }
    std::string Out(OfferStickerPosition i_Side) const { return NameOf(i_Side); }
};
} // namespace

// Reader and writer both pass through here, so a field added here is read and written under the
// same name. The chain is left to the callers.
static void VisitOwn(Offer& o, Fields& v) {
    v("offerId", o.offerId);
    v("chainId", o.chainId);
    v("ostrelItemId", o.ostrelItemId);
    v("translationKey", o.translationKey);
    v("rewards", o.rewards);
    v("hangarPreviewUrl", o.hangarPreviewUrl);
    v("foregroundUrl", o.foregroundUrl);
    v("backgroundUrl", o.backgroundUrl);
    v("priceTag", o.priceTag);
    v("priority", o.priority);
    v("startTimestamp", o.startTime, WholeSeconds{});
    v("endTimestamp", o.endTime, WholeSeconds{});
    v("buyTimestamp", o.buyTime, WholeSeconds{});
    v("color", o.color, ColorAsHex{});
    v("ifFirstHighlighted", o.bIsFirstRewardHighlighted);
    v("bannerTranslationKey", o.bannerTranslationKey);
    v("offerValue", o.offerValue);
    v("offerPercentage", o.offerPercentage);
    v("offerDiscount", o.offerDiscount);
    v("stickerValue", o.stickerValue);
    v("stickerPercentage", o.stickerPercentage);
    v("stickerDiscount", o.stickerDiscount);
    v("stickerPosition", o.stickerPosition, Side{});
    v("stickerScale", o.stickerScale);
    v("colorConfigId", o.buttonColorSetId);
}
// Starts from the defaults, so nothing of an earlier offer or its chain remains.
void Offer::Parse(const Json& i_Json) {
    *this = {};
    JsonReader reader(i_Json);
    VisitOwn(*this, reader);
    // An offer without a chain then has both ids equal, as GetByChainId needs to find it.
    if (!i_Json.Has("chainId")) chainId = offerId;
    // Entries that are no objects are skipped, so later steps move up by one index.
    for (const Json& step : i_Json["chain"].elements())
        if (step.IsObject()) chain.push_back(FromJson<Offer>(step));
}
Json Offer::ToJson() const {
    JsonWriter writer;
    // Visit takes a changeable object because a reader fills it through the same call.
    VisitOwn(const_cast<Offer&>(*this), writer); // writing changes no field
    Json steps = Json::Array();
    for (const Offer& step : chain) steps.Append(step.ToJson());
    writer.json.Set("chain", steps);
    return writer.json;
}

// Compares the item ids and not the offer ids. If the item is not among the steps, the result is
// -1, and IsLastStep() is then false for a chain of two or more.
int Offer::IndexInChain() const {
    for (size_t i = 0; i < chain.size(); ++i)
        if (!ostrelItemId.empty() && chain[i].ostrelItemId == ostrelItemId) return int(i);
    return -1;
}
// A translationKey "Starter" gives "offers_starter_name"; without one the item's id takes its
// place.
std::string Offer::GetNameKey() const {
    return "offers_" + ToLower(translationKey.empty() ? ostrelItemId : translationKey) + "_name";
}

const Offer* Offers::GetById(int64_t i_OfferId) const {
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const Offer& i_Offer) { return i_Offer.offerId == i_OfferId; });
    return found == list.end() ? nullptr : &*found;
}
// If several offers share a chain, the first in the list is returned, which after Parse is the one
// with the highest priority.
const Offer* Offers::GetByChainId(int64_t i_ChainId) const {
    const auto found =
        std::find_if(list.begin(), list.end(), [&](const Offer& i_Offer) { return i_Offer.chainId == i_ChainId; });
    return found == list.end() ? nullptr : &*found;
}
void Offers::Parse(const Json& i_Json) {
    *this = {};
    for (const Json& offer : i_Json["playerOfferList"].elements())
        if (offer.IsObject()) list.push_back(FromJson<Offer>(offer));
    // Stable, so offers of equal priority keep the order in which the backend sent them.
    std::stable_sort(list.begin(), list.end(), [](const Offer& a, const Offer& b) { return a.priority > b.priority; });
    made = i_Json["made"].AsInt();
    lastMade = i_Json["lastMade"].AsInt64();
    once = FromJson<std::vector<std::string>>(i_Json["once"]);
}
Json Offers::ToJson() const {
    Json offers = Json::Array();
    for (const Offer& offer : list) offers.Append(offer.ToJson());
    return Json::Object(
        {{"playerOfferList", offers}, {"made", made}, {"lastMade", lastMade}, {"once", engine::ToJson(once)}});
}

} // namespace game

template struct framework::Document<game::PUD_Offers>;
