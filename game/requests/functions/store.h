// Functions of the backend for whatever is bought, opened or drawn.
#pragma once

#include "game/requests/function_key.h"

namespace game::PlayFabHandlers {

namespace Main {
inline constexpr CloudScriptFunctionKey OffersPurchase{"OffersPurchase", "ERR_OFFERS_PURCHASE"};
inline constexpr CloudScriptFunctionKey OffersClaim{"OffersClaim", "ERR_OFFERS_CLAIM"};
inline constexpr CloudScriptFunctionKey GetOffers{"GetOffers", "ERR_OFFERS"};
// The string turns the words round, RedeemGiftCode, as does the next one, ClaimGiftCode. Neither
// has an error code.
inline constexpr CloudScriptFunctionKey GiftCodesRedeem{"RedeemGiftCode"};
inline constexpr CloudScriptFunctionKey GiftCodesClaim{"ClaimGiftCode"};
inline constexpr CloudScriptFunctionKey BuyConsumablesPack{"BuyConsumablesPack", "ERR_CONSUMABLES_BUYCONSUMABLESPACK"};
inline constexpr CloudScriptFunctionKey ChestsStartUnlock{"ChestsStartUnlock", "ERR_CHESTS_STARTUNLOCK"};
inline constexpr CloudScriptFunctionKey ChestsOpen{"ChestsOpen", "ERR_CHESTS_OPEN"};
// The same function as ChestsOpen, so its name does not tell the two apart on the wire. What
// differs is the code, ERR_PURCHASE instead of ERR_CHESTS_OPEN.
inline constexpr CloudScriptFunctionKey ChestsOpenForGold{"ChestsOpen", "ERR_PURCHASE"}; // before it is ready
// Ads and vouchers are two functions with one error code, ERR_CHESTS_REDUCETIME.
inline constexpr CloudScriptFunctionKey ChestsReduceTimeAds{"ChestsReduceTimeAds", "ERR_CHESTS_REDUCETIME"};
inline constexpr CloudScriptFunctionKey ChestsReduceTimeVouchers{"ChestsReduceTimeVouchers", "ERR_CHESTS_REDUCETIME"};
// Shares its code with ChestsOpen, though it is a call of its own.
inline constexpr CloudScriptFunctionKey ApplyChestAdsRewardsBonus{"ApplyChestAdsRewardsBonus", "ERR_CHESTS_OPEN"};
inline constexpr CloudScriptFunctionKey BuyShopChest{"BuyShopChest", "ERR_MARKET_BUYCHEST"};
inline constexpr CloudScriptFunctionKey BuyShopChestFree{"BuyShopChestFree", "ERR_MARKET_BUYCHESTFREE"};
inline constexpr CloudScriptFunctionKey BuyShopSilver{"BuyShopSilver", "ERR_MARKET_BUYSILVER"};
inline constexpr CloudScriptFunctionKey BuyVip{"BuyVip", "ERR_PURCHASE"};
// The error code speaks of a conversion, not of salvage coins; search for the code, not for the
// constant.
inline constexpr CloudScriptFunctionKey BuySalvageCoinsShopEntry{"BuySalvageCoinsShopEntry",
                                                                 "ERR_MARKET_BUYCONVERSION"};
// The string starts with a small letter, unlike the other Buy functions around it.
inline constexpr CloudScriptFunctionKey BuyFameShopEntry{"buyFameShopEntry", "ERR_MARKET_BUYFAME"};
inline constexpr CloudScriptFunctionKey ConvertExtraCards{"ConvertExtraCards", "ERR_EXTRA_PARTS"};
// The constants say cards, while this string and the shared code ERR_EXTRA_PARTS say parts.
// ConvertExtraCards is a plain name, this one has a prefix.
inline constexpr CloudScriptFunctionKey ConvertAllExtraCards{"AircraftCurrencies.convertAllExtraParts",
                                                             "ERR_EXTRA_PARTS"};
// Three ways to spin are three functions, all starting with a small letter, and share
// ERR_SPIN_WHEEL.
inline constexpr CloudScriptFunctionKey SpinWheel{"spinWheel", "ERR_SPIN_WHEEL"};
inline constexpr CloudScriptFunctionKey SpinWheelFree{"spinWheelFree", "ERR_SPIN_WHEEL"};
inline constexpr CloudScriptFunctionKey SpinWheelAds{"spinWheelAds", "ERR_SPIN_WHEEL"};
inline constexpr CloudScriptFunctionKey BuyTradeShopChest{"TradeShop.buyChest", "ERR_TRADESHOP_OPENCHEST"};
inline constexpr CloudScriptFunctionKey OpenTradeShopSuperChest{"TradeShop.openSuperChest",
                                                                "ERR_TRADESHOP_OPENSUPERCHEST"};
} // namespace Main

} // namespace game::PlayFabHandlers
