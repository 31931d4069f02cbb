/*
 * Binds the currency and consumable documents to their stored field names, and looks up and
 * changes amounts. The same Visit serves whichever Fields it is handed, so a renamed key no longer
 * finds data stored under the old one. Lookups add nothing; GetOrAdd appends an entry for an
 * aircraft that has none.
 */
#include "game/userdata/store/currencies.h"

#include "game/records/stored_forms.h"

namespace game {

void PUD_AircraftCurrency::Visit(Fields& v) {
    v("aircraftId", aircraftId);
    v("cards", cards);
    v("remainingCards", remainingCards);
    v("blueprints", blueprints);
}
void AircraftCurrencies::Visit(Fields& v) {
    v("tokens", tokens);
    v("aircrafts", aircrafts);
}
const PUD_AircraftCurrency* AircraftCurrencies::GetAircraftCurrencyById(std::string_view i_AircraftId) const {
    // An empty id finds nothing, even if an entry has an empty id.
    for (const PUD_AircraftCurrency& aircraft : aircrafts)
        if (!i_AircraftId.empty() && aircraft.aircraftId == i_AircraftId) return &aircraft;
    return nullptr;
}
PUD_AircraftCurrency& AircraftCurrencies::GetOrAdd(const std::string& i_AircraftId) {
    if (auto* found = GetAircraftCurrencyById(i_AircraftId)) return const_cast<PUD_AircraftCurrency&>(*found);
    // The reference lasts only until the next entry is added, since the vector may then move its
    // entries.
    aircrafts.push_back({i_AircraftId});
    return aircrafts.back();
}

void PUD_CustomCurrency::Visit(Fields& v) {
    v("id", id, LowerCase{});
    v("amount", amount);
}
int32_t PUD_CustomCurrencies::GetAmount(std::string_view i_Id) const {
    auto currency = GetById(i_Id);
    return currency ? currency->amount : 0;
}
void PUD_CustomCurrencies::ChangeAmount(const std::string& i_Id, int32_t i_Difference) {
    Change(ToLower(i_Id), [&](PUD_CustomCurrency& o_Currency) {
        // Added in 64 bits, so the sum cannot overflow before it is clamped: 5 and -8 give 0.
        o_Currency.amount = int32_t(std::clamp<int64_t>(int64_t(o_Currency.amount) + i_Difference, 0, INT32_MAX));
    });
}

void PUD_Consumable::ConsumedMatch::Visit(Fields& v) {
    v("matchId", matchId);
    v("offline", bOffline);
}
void PUD_Consumable::Visit(Fields& v) {
    v("count", count);
    v("lastAds", lastAds);
    v("consumedMatches", consumedMatches);
}

} // namespace game
