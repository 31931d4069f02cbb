/*
 * Answers what the menu shows for a currency: an icon, texts and a market page. Icons and the
 * pages of the common currencies are fixed here, names and tooltips come from RewardDisplay except
 * for Fame, and other pages are found by asking MarketUtility which one sells a matching reward.
 * Each page passes through UnlessThere before it is returned.
 */
#include "game/menu/base/currency_info.h"

#include "framework/runtime/localization.h"
#include "game/menu/base/market_utility.h"
#include "game/meta/store/chests.h"
#include "game/meta/store/reward_display.h"
#include "game/titledata/store/goods.h"

namespace game {

// The two vouchers are checked first and do not need the title data. Any other id takes its
// assetKey, so a key of "gem" gives "icon gem", and an id without an entry falls back to "icon
// coin".
static std::string SignOfItsOwn(const std::string& i_Id) { // named like its pictures
    if (i_Id == ChestsUtility::c_VoucherCurrency) return "icon clock";
    if (i_Id == "rerollvoucher") return "icon roll";
    const auto currency = GamePlayFab::Get<PTD_CustomCurrencies>()->GetEntryById(i_Id);
    return "icon " + (currency ? currency->assetKey : "coin");
}
std::string CurrencyInfo::SignOf(const Currency& i_Currency) {
    switch (i_Currency.kind()) {
        case Currency::Silver:
            return "icon coin";
        case Currency::SalvageCoins:
            return "icon coin_salvage";
        case Currency::Fame:
            return "icon laurel";
        case Currency::SkillTokens:
            return "icon skill";
        case Currency::Custom:
            return SignOfItsOwn(i_Currency.ownId());
        default:
            return "icon gold";
    }
}

// RewardDisplay describes rewards, so the currency is wrapped in one with an amount of 1.
static UIReward AsReward(const Currency& i_Currency) {
    return UIReward(Reward(i_Currency, 1));
}
std::string CurrencyInfo::NameOf(const Currency& i_Currency) {
    return i_Currency == Currency::Fame ? QLocalization::Get("market_fame")
                                        : RewardDisplay::GetName(AsReward(i_Currency));
}
std::string CurrencyInfo::Explain(const Currency& i_Currency) {
    return i_Currency == Currency::Fame ? QLocalization::Get("tooltip_fame")
                                        : RewardDisplay::GetTooltip(AsReward(i_Currency));
}

using Type = Reward::Type;
static std::string PageAbout(const Currency& i_Currency) {
    switch (i_Currency.kind()) {
        case Currency::None:
            return "";
        case Currency::Gold:
            return "gold";
        case Currency::Silver:
            return "silver";
        case Currency::SalvageCoins:
            return "conversion";
        case Currency::Fame:
            return "fame";
        default:
            return MarketUtility::PageThatSells([&](const Reward& i_Reward) {
                // Skill tokens are recognised by two reward types, random and specific, while all
                // else that gets here is matched by the currency of the reward.
                if (i_Currency.kind() != Currency::SkillTokens) return i_Reward.currency() == i_Currency;
                return i_Reward.type == Type::RandomSkillTokens || i_Reward.type == Type::SpecificSkillToken;
            });
    }
}
// The empty check stands first, so MarketUtility is not asked about a page without a name. While
// "gold" is the shown page, PageOf for gold gives "".
static std::string UnlessThere(const std::string& i_Page) {
    return i_Page.empty() || i_Page == MarketUtility::ShownPage() || !MarketUtility::IsOpen(i_Page) ? "" : i_Page;
}
std::string CurrencyInfo::PageOf(const Currency& i_Currency) {
    return UnlessThere(PageAbout(i_Currency));
}
std::string CurrencyInfo::PageWithCards() {
    return UnlessThere(MarketUtility::PageThatSells([](const Reward& i_Reward) {
        return i_Reward.type == Type::RandomAircraftCards || i_Reward.type == Type::SpecificAircraftCard;
    }));
}
std::string CurrencyInfo::PageWithTokens() {
    return UnlessThere(
        MarketUtility::PageThatSells([](const Reward& i_Reward) { return i_Reward.type == Type::AircraftToken; }));
}

} // namespace game
