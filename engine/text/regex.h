// A regular expression over UTF-8 text; letters, digits and blanks of every script count as such.
//
//   static const Regex part("([0-9]+)([A-Za-z])");
//   if (auto match = part.Find("12h")) match->groups[1];      // "12"; groups[0] is the whole match
//
// Texts may come from strangers: a search that takes too many steps ends as "no match" with a warning. Keep what is made
// from a pattern; making it costs more than a short search.
#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Regex {
public:
    struct Match {
        size_t at, length;                    // in bytes
        std::vector<std::string_view> groups; // into the searched text; empty for a group that took no part
    };

    explicit Regex(std::string_view i_Pattern, bool i_bIgnoreCase = false); // throws FormatError for a bad pattern

    bool IsMatch(std::string_view i_Text) const { return Find(i_Text).has_value(); } // anywhere in the text
    std::optional<Match> Find(std::string_view i_Text) const;
    std::vector<Match> FindAll(std::string_view i_Text) const;
    std::string Replace(std::string_view i_Text, const std::function<std::string(const Match&)>& i_With) const;
    std::string Replace(std::string_view i_Text, std::string_view i_With) const; // taken as it is, without "$1"
    std::vector<std::string> Split(std::string_view i_Text) const;

private:
    class Sound;
    std::optional<Match> Find(std::string_view i_Text, const Sound& i_Sound, size_t i_From) const;

    std::shared_ptr<const void> m_Code; // never changes, so copies and threads share it
};

} // namespace engine
