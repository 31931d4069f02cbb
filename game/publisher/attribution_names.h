// Names for what an attribution service counts, and the tokens under which it knows them. A token belongs to the publisher's account
// there, so each of his games has a list of its own.
#pragma once

#include "game/common/namespace.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

namespace game {

namespace AttributionNames {
inline constexpr const char* c_Film = "ADS_RewVid";
std::string LevelUp(int i_Level);                 // "LVL_007"
std::string Purchase(std::string_view i_Product); // "BUY_Pack3"; empty: it is no pack
} // namespace AttributionNames

class AttributionTokens {
public:
    explicit AttributionTokens(
        const std::vector<std::pair<std::string, std::string>>& i_Tokens); // by name; the first counts
    std::string Find(const std::string& i_Name) const;                     // empty: none
    // What a purchase counts for, to the cent. None: it is not counted.
    std::optional<double> Revenue(const std::string& i_Name, double i_Amount, const std::string& i_Currency) const;

private:
    std::vector<std::pair<std::string, std::string>> m_Tokens;
};

} // namespace game
