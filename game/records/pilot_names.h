// PilotNames says what the pilots of the game are called, from content/population. A name could be a player's: it keeps
// the same rule.
//
//   std::string name = PilotNames::Shared().NameOf(7);
#pragma once

#include "game/common/namespace.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace game {

class PilotNames {
public:
    static constexpr int c_Places = 3000; // for pilots who live at the same time
    static const PilotNames& Shared();
    explicit PilotNames(const std::string& i_File); // throws FormatError
    struct Country {
        std::string code;
        int hoursAhead = 0; // of UTC
        std::vector<std::string> first, last;
    };
    const Country& CountryOf(int i_Place) const { return m_Countries[size_t(i_Place) % m_Countries.size()]; }
    // Two pilots who live at the same time never share a name, since each has a place of his own. Who takes over a place gets
    // another name than the one before him.
    std::string NameOf(int i_Place, int64_t i_Career = 0) const;

    static std::string Bare(std::string_view i_Name); // without case and signs: what is read as the same name

private:
    std::vector<Country> m_Countries;
};

} // namespace game
