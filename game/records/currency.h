// A Currency is what one pays with. Documents and answers spell the same money in three ways ("VCP" in a price, "vcp"
// in a reward and in a report, "CP" among the balances) and go on doing so; whoever reads one of them makes a Currency
// of it, and code compares those.
//
//   const Price price{Currency::Gold, 120};
//   if (reward.currency() == Currency::Silver) ...
//
// Any other id means a currency of its own, such as tickets for the wheel. Which of them there are says the document
// "CustomCurrencies"; PriceUtility tells when it lacks one.
#pragma once

#include "game/common/namespace.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace game {

class Currency {
public:
    enum Kind : int32_t { None, Gold, Silver, SalvageCoins, Fame, SkillTokens, Custom };
    static constexpr Kind c_Balances[] = {Gold, Silver, SalvageCoins}; // the others are kept in documents

    Currency(Kind i_Kind = None) : m_Kind(i_Kind) {}
    static Currency SkillTokensOf(int i_Tier);           // each tier has its own; none below 0
    static Currency OfItsOwn(std::string_view i_Id);     // "wheelticket"
    static Currency InPrice(std::string_view i_Id);      // "VCP"; only capitals are gold
    static Currency InReward(std::string_view i_Id);     // "vcp"; reports spell it alike
    static Currency InBalances(std::string_view i_Code); // "CP"; none for any other text

    Kind kind() const { return m_Kind; }
    int tier() const { return m_Tier; }               // of skill tokens, else -1
    const std::string& ownId() const { return m_Id; } // of a currency of its own, in lower case; else empty
    std::string priceId() const;
    std::string rewardId() const;
    static const char* BalanceCode(Kind i_Kind); // "CP"; null for what is no balance
    bool operator==(const Currency&) const = default;

private:
    Kind m_Kind;
    int32_t m_Tier = -1;
    std::string m_Id;
};

} // namespace game
