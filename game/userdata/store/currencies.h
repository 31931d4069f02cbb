// These documents have what the player holds besides silver and gold: tokens, cards and blueprints of aircraft,
// vouchers, consumables.
#pragma once

#include "game/records/consumables.h"
#include "game/userdata/entry.h"

namespace game {

// aircraftId has to stay the first member: GetOrAdd builds a new entry from the id alone, and the
// three amounts then start at 0.
struct PUD_AircraftCurrency {
    std::string aircraftId;
    int32_t cards = 0;
    int32_t remainingCards = 0; // what all upgrades that are still open would cost
    int32_t blueprints = 0;
    void Visit(Fields& v);
    bool operator==(const PUD_AircraftCurrency&) const = default;
};
// Tokens are one amount for all aircraft, whereas cards and blueprints are counted for each.
struct AircraftCurrencies {
    int32_t tokens = 0;
    std::vector<PUD_AircraftCurrency> aircrafts;
    // Null if the aircraft has no entry or the id is empty. The result points into the vector, so
    // a later GetOrAdd may leave it dangling.
    const PUD_AircraftCurrency* GetAircraftCurrencyById(std::string_view i_AircraftId) const;
    PUD_AircraftCurrency& GetOrAdd(const std::string& i_AircraftId);
    void Visit(Fields& v);
    bool operator==(const AircraftCurrencies&) const = default;
};
struct PUD_AircraftCurrencies final : UserRecord<AircraftCurrencies> {
    static constexpr const char* c_Key = "AircraftCurrencies";
};

struct PUD_CustomCurrency {
    std::string id; // in lower case
    int32_t amount = 0;
    void Visit(Fields& v);
    bool operator==(const PUD_CustomCurrency&) const = default;
};
struct PUD_CustomCurrencies final : UserList<PUD_CustomCurrency> {
    static constexpr const char* c_Key = "CustomCurrencies";
    // 0 if there is no entry for the id.
    int32_t GetAmount(std::string_view i_Id) const;
    // The id is put in lower case before the change, so "Coin" and "coin" reach the same entry.
    void ChangeAmount(const std::string& i_Id, int32_t i_Difference); // never below 0
};

struct PUD_Consumable {
    struct ConsumedMatch {
        std::string matchId;
        bool bOffline = false;
        void Visit(Fields& v);
        bool operator==(const ConsumedMatch&) const = default;
    };
    int32_t count = 0;
    int64_t lastAds = 0; // milliseconds since 1970
    std::vector<ConsumedMatch> consumedMatches;
    void Visit(Fields& v);
    bool operator==(const PUD_Consumable&) const = default;
};
struct Consumables : ForEachConsumable<PUD_Consumable> {
    // The base has to be named here, because this Visit hides the one that takes two arguments.
    void Visit(Fields& v) { ForEachConsumable::Visit(v, &ConsumableKind::stored); }
    bool operator==(const Consumables&) const = default;
};
struct PUD_Consumables final : UserRecord<Consumables> {
    static constexpr const char* c_Key = "Consumables";
};

} // namespace game
