// Web addresses in a text that is to be read: as they stand, and as "<a href="https://...">words</a>", of which only the
// words are seen.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct TextLink {
    size_t first, end;   // bytes of the text
    std::string address; // empty: markup, which is not shown
};

// In the order of the text, and none over another. Words that are an address themselves lead to that one.
std::vector<TextLink> FindLinks(std::string_view i_Text);
std::string WithoutMarkup(std::string_view i_Text); // as it reads where nobody can click

} // namespace engine
