/*
 * Translates between a Currency and the ids that stand for it in prices, rewards and balances. One
 * table holds the spellings of gold, silver and salvage coins: reading scans one of its columns
 * for the text, writing finds the row by kind. An id that a price or reward does not find there
 * becomes a custom currency, while an unknown balance code becomes None.
 */
#include "game/records/currency.h"

#include "engine/text/characters.h"

namespace game {

namespace {
struct Spelling {
    Currency::Kind kind;
    const char *inPrice, *inReward, *inBalances;
};
constexpr Spelling c_Spellings[] = {{Currency::Gold, "VCP", "vcp", "CP"},
                                    {Currency::Silver, "VCS", "vcs", "CS"},
                                    {Currency::SalvageCoins, "VCC", "vcc", "CC"}};
const Spelling* SpellingOf(Currency::Kind i_Kind) {
    for (const Spelling& spelling : c_Spellings)
        if (spelling.kind == i_Kind) return &spelling;
    return nullptr;
}
Currency::Kind Read(std::string_view i_Text, const char* Spelling::*i_Where) {
    // The comparison is exact, so "vcp" in a price finds no row and ends up as a custom currency.
    for (const Spelling& spelling : c_Spellings)
        if (spelling.*i_Where == i_Text) return spelling.kind;
    return Currency::None;
}
} // namespace

Currency Currency::SkillTokensOf(int i_Tier) {
    if (i_Tier < 0) return None;
    Currency tokens = SkillTokens;
    tokens.m_Tier = i_Tier;
    return tokens;
}
Currency Currency::OfItsOwn(std::string_view i_Id) {
    if (i_Id.empty()) return None;
    Currency own = Custom;
    // Equality compares m_Id too, so "WheelTicket" and "wheelticket" must become the same text.
    own.m_Id = engine::ToLower(i_Id);
    return own;
}
Currency Currency::InPrice(std::string_view i_Id) {
    const Kind known = Read(i_Id, &Spelling::inPrice);
    return known ? Currency(known) : OfItsOwn(i_Id);
}
Currency Currency::InReward(std::string_view i_Id) {
    const Kind known = Read(i_Id, &Spelling::inReward);
    return known ? Currency(known) : OfItsOwn(i_Id);
}
Currency Currency::InBalances(std::string_view i_Code) {
    return Read(i_Code, &Spelling::inBalances);
}

std::string Currency::priceId() const {
    if (m_Kind == SkillTokens) return std::to_string(m_Tier);
    const Spelling* spelling = SpellingOf(m_Kind);
    // Fame and None have neither a row nor an id and give an empty text.
    return spelling ? spelling->inPrice : m_Id;
}
std::string Currency::rewardId() const {
    if (m_Kind == SkillTokens) return std::to_string(m_Tier);
    const Spelling* spelling = SpellingOf(m_Kind);
    return spelling ? spelling->inReward : m_Id;
}
const char* Currency::BalanceCode(Kind i_Kind) {
    const Spelling* spelling = SpellingOf(i_Kind);
    return spelling ? spelling->inBalances : nullptr;
}

} // namespace game
