// These documents say what offers cost, by the price tag that they carry, and how often the game asks for new ones.
#pragma once

#include "game/titledata/entry.h"

namespace game {

struct PTD_OfferPrice {
    int32_t priceTag = 0;
    std::string purchaseProductId; // of the platform's store: real money, and no price in the game's own currencies
    int32_t vcp = 0, vcs = 0;
    bool IsFree() const { return purchaseProductId.empty() && vcp < 1 && vcs < 1; }
    std::string GetIdentifier() const { return std::to_string(priceTag); }
    void Parse(const Json& i_Json);
};
struct PTD_OfferPrices final : TitleList<PTD_OfferPrice> {
    static constexpr const char* c_Key = "OfferPrices";
    static constexpr int32_t c_Free = 1, c_Gold = 1000; // tags: c_Gold + n costs n gold
    Record GetOfferPriceByPriceTag(int32_t i_Tag) const {
        return i_Tag > 0 ? GetEntryById(std::to_string(i_Tag)) : nullptr;
    }
};

struct OffersConfig {
    static constexpr bool c_bFirstOfArray = true;
    bool bClientPollsForOffers = false;
    int32_t minCheckIntervalInSeconds = 0;
    void Visit(Fields& v);
};
struct PTD_OffersConfig final : TitleSettings<OffersConfig> {
    static constexpr const char* c_Key = "OffersConfig";
};

} // namespace game
