/*
 * Makes the names of counted events and looks up their tokens in a small list, searched from the
 * front. The constructor keeps out empty and repeated entries, so Find can use the empty text for
 * "none", and Revenue relies on that.
 */
#include "game/publisher/attribution_names.h"

#include "engine/text/text.h"

#include <cmath>

namespace game {

std::string AttributionNames::LevelUp(int i_Level) {
    return Format("LVL_{0:D3}", i_Level);
}
std::string AttributionNames::Purchase(std::string_view i_Product) {
    constexpr int c_Packs = 6;
    for (int pack = 1; pack <= c_Packs; ++pack)
        if (i_Product.find("pack" + std::to_string(pack)) != i_Product.npos) return "BUY_Pack" + std::to_string(pack);
    return "";
}

AttributionTokens::AttributionTokens(const std::vector<std::pair<std::string, std::string>>& i_Tokens) {
    // An entry with an empty token is passed over, so a later one for the same name can still
    // count.
    for (const auto& [name, token] : i_Tokens)
        if (!name.empty() && !token.empty() && Find(name).empty()) m_Tokens.emplace_back(name, token);
}
std::string AttributionTokens::Find(const std::string& i_Name) const {
    for (const auto& [name, token] : m_Tokens)
        if (name == i_Name) return token;
    return "";
}
std::optional<double> AttributionTokens::Revenue(const std::string& i_Name, double i_Amount,
                                                 const std::string& i_Currency) const {
    if (i_Amount < 0 || i_Currency.empty() || Find(i_Name).empty()) return {};
    // 0.125 becomes 12.5, then 13, then 0.13; an amount of 0 is counted as 0.
    return std::round(i_Amount * 100) / 100; // a half goes up, as with money
}

} // namespace game
