/*
 * Loads first and family names by country from a text file and computes a pilot's name from his
 * place and career. Nothing is drawn at random or remembered, so the same numbers give the same
 * name as long as the file stays as it is. The constructor refuses a file with gaps, and NameOf
 * relies on that when it divides by the list sizes.
 */
#include "game/records/pilot_names.h"

#include "engine/files/files.h"
#include "engine/objects/asset.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"

#include <numeric>
#include <sstream>

namespace game {

const PilotNames& PilotNames::Shared() {
    // Read at the first call; if that throws, the next call tries again.
    static const PilotNames s_Names(Files::Join(Assets::root(), "population/names.txt"));
    return s_Names;
}
PilotNames::PilotNames(const std::string& i_File) {
    std::string text;
    if (!Files::Read(i_File, text)) throw FormatError("cannot read " + i_File);
    for (const std::string& line : Split(text, '\n', true)) {
        if (line.starts_with('#')) continue;
        std::istringstream words(line);
        std::string code;
        words >> code;
        // A country's first line holds its hours and first names, the next with the same code its
        // family names. The two must follow each other, since only the country read last is
        // compared.
        const bool bFirstNames = m_Countries.empty() || m_Countries.back().code != code;
        if (bFirstNames) {
            Country& country = m_Countries.emplace_back(Country{.code = code});
            if (!(words >> country.hoursAhead))
                throw FormatError(i_File + ": " + code + " needs its hours ahead of UTC");
        }
        auto& names = bFirstNames ? m_Countries.back().first : m_Countries.back().last;
        for (std::string name; words >> name;) names.push_back(name);
    }
    for (const Country& country : m_Countries)
        if (country.first.empty() || country.last.empty())
            throw FormatError(i_File + ": " + country.code + " needs a line of first names and one of family names");
    if (m_Countries.empty()) throw FormatError(i_File + ": there are no names");
}

// Both numbers must be 0 or above, and names are distinct only for places below c_Places. After
// "rounds" careers a place starts again with its first name.
std::string PilotNames::NameOf(int i_Place, int64_t i_Career) const {
    const Country& country = CountryOf(i_Place);
    const auto pairs = int64_t(country.first.size() * country.last.size()), countries = int64_t(m_Countries.size());
    // Rounded up: 3000 places in 7 countries make 429 compatriots, so 2000 pairs last for 4
    // rounds.
    const int64_t compatriots = (c_Places + countries - 1) / countries; // the most who live at a time
    const int64_t rounds = pairs / compatriots;
    if (rounds < 1) throw FormatError("There are too few names for " + country.code);
    // With no divisor in common, multiplying by the step only reorders the pairs, and no two
    // indices meet. For 2000 pairs the step is 769: indices 0, 1, 2 give 0, 769, 1538.
    int64_t step = pairs * 5 / 13; // neighbours shall not all be called Alfie
    while (std::gcd(step, pairs) != 1) ++step;
    const int64_t pair = (i_Place / countries + i_Career % rounds * compatriots) * step % pairs;
    // With 40 first names, pair 769 is first name 9 and family name 19.
    const std::string& first = country.first[size_t(pair) % country.first.size()];
    const std::string& last = country.last[size_t(pair) / country.first.size()];
    constexpr const char* c_Between[] = {"", "_", "", "-"};
    return first + c_Between[size_t(pair / 3) % std::size(c_Between)] + last;
}

std::string PilotNames::Bare(std::string_view i_Name) {
    std::string bare;
    for (char c : ToLower(std::string(i_Name)))
        if (c != '_' && c != '-' && c != ' ') bare += c;
    return bare;
}

} // namespace game
