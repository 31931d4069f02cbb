// The offers that the backend made for this player: rewards at a price, for a time. Some are steps of a chain: bought one after the
// other, and the list holds the one whose turn it is.
#pragma once

#include "game/records/reward.h"
#include "game/userdata/entry.h"

namespace game {

enum class OfferStickerPosition : int32_t { None, Right, Left };
ENUM_NAMES(OfferStickerPosition, {OfferStickerPosition::None, ""}, {OfferStickerPosition::Right, "right"},
           {OfferStickerPosition::Left, "left"})

struct Offer {
    int64_t offerId = 0, chainId = 0; // without a chain both are equal
    std::string ostrelItemId;         // by which a step is found in its chain
    std::string translationKey;       // none: the item's id
    std::vector<Reward> rewards;
    std::string hangarPreviewUrl, foregroundUrl, backgroundUrl;
    int32_t priceTag = 0; // of "OfferPrices"
    int32_t priority = 0; // the highest comes first
    DateTime startTime, endTime, buyTime;
    Color color = Color(1, 1, 1, 1);
    bool bIsFirstRewardHighlighted = false;
    std::string bannerTranslationKey;
    int32_t offerValue = 0, offerPercentage = 0, offerDiscount = 0;       // of the offer's own sticker
    int32_t stickerValue = 0, stickerPercentage = 0, stickerDiscount = 0; // of the one at its button
    OfferStickerPosition stickerPosition = OfferStickerPosition::None;
    float stickerScale = 0;
    std::string buttonColorSetId;
    std::vector<Offer> chain; // all steps; they carry none themselves

    bool bBought() const { return buyTime.unixSeconds() > 0; } // and not claimed yet
    bool HasChain() const { return chain.size() > 1; }
    int IndexInChain() const; // -1: none
    bool IsLastStep() const { return !HasChain() || IndexInChain() >= int(chain.size()) - 1; }
    std::string GetNameKey() const;
    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const Offer&) const = default;
};

struct Offers {
    std::vector<Offer> list; // the most important one first
    // Notes of the backend: what it made, so that offers come neither too often nor twice.
    int32_t made = 0;
    int64_t lastMade = 0;          // seconds since 1970
    std::vector<std::string> once; // what a player is offered a single time
    const Offer* GetById(int64_t i_OfferId) const;
    const Offer* GetByChainId(int64_t i_ChainId) const;
    void Parse(const Json& i_Json);
    Json ToJson() const;
    bool operator==(const Offers&) const = default;
};
struct PUD_Offers final : UserRecord<Offers> {
    static constexpr const char* c_Key = "Offers";
};

} // namespace game
