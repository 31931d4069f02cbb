/*
 * Finds web addresses in a text and turns them, together with anchor tags, into ordered ranges
 * that do not overlap. FindAddresses collects the plain addresses first; FindLinks then walks the
 * tags and merges both, giving tags an empty address so that callers can drop them. WithoutMarkup
 * is such a caller. Tags count only if the text holds an address that can serve as their target.
 */
#include "engine/ui/text_links.h"

#include <algorithm>
#include <cctype>

namespace engine {

namespace {

bool IsOneOf(std::string_view i_Characters, char c) {
    return i_Characters.find(c) != i_Characters.npos;
}
bool IsWord(char c) {
    return isalnum(uint8_t(c)) || c == '_' || c == '-';
}
bool StartsWith(std::string_view i_Text, std::string_view i_Small) { // whatever the case of its letters
    // Only the text is lowered, so i_Small must be given in lower case.
    return i_Text.size() >= i_Small.size() && std::equal(i_Small.begin(), i_Small.end(), i_Text.begin(),
                                                         [](char a, char b) { return a == char(tolower(uint8_t(b))); });
}

// The length of the address with which this text begins; 0: none. What ends a sentence is no part of it.
size_t AddressLength(std::string_view i_Text) {
    const size_t scheme = StartsWith(i_Text, "https://") ? 8 : StartsWith(i_Text, "http://") ? 7 : 0;
    if (scheme == 0) return 0;
    size_t end = scheme;
    int parts = 0;
    for (;;) {
        // From the second part on, this skips the dot. A dot with no word behind it ends the host
        // before the dot.
        const size_t first = end + size_t(parts > 0);
        size_t last = first;
        while (last < i_Text.size() && IsWord(i_Text[last])) ++last;
        if (last == first) break;
        ++parts;
        end = last;
        if (end == i_Text.size() || i_Text[end] != '.') break;
    }
    if (parts < 2) return 0;
    const size_t host = end;
    while (end < i_Text.size() && (IsWord(i_Text[end]) || IsOneOf(".,@?^=%&;:/~+#", i_Text[end]))) ++end;
    while (end > host && IsOneOf(".,:;", i_Text[end - 1])) --end;
    return end;
}

std::vector<TextLink> FindAddresses(std::string_view i_Text) {
    std::vector<TextLink> found;
    for (size_t at = 0; (at = i_Text.find("://", at)) != i_Text.npos; at += 3)
        for (size_t scheme : {5u, 4u}) {
            const size_t first = at >= scheme ? at - scheme : i_Text.npos;
            const size_t length = first == i_Text.npos ? 0 : AddressLength(i_Text.substr(first));
            if (length == 0) continue;
            found.push_back({first, first + length, std::string(i_Text.substr(first, length))});
            // With the 3 that the loop adds, the search goes on right behind the address. One that
            // lies inside another's query is therefore not found again.
            at = first + length - 3;
            break;
        }
    return found;
}

} // namespace

std::vector<TextLink> FindLinks(std::string_view i_Text) {
    const std::vector<TextLink> addresses = FindAddresses(i_Text);
    if (addresses.empty()) return {};
    std::vector<TextLink> links;
    auto next = addresses.begin();
    auto takeUntil = [&](size_t i_End) {
        for (; next != addresses.end() && next->end <= i_End; ++next) links.push_back(*next);
    };
    for (size_t at = 0; (at = i_Text.find("<a", at)) != i_Text.npos;) {
        // "<abbr" is passed over, while "<a>" and "<a " go on.
        if (at + 2 < i_Text.size() && IsWord(i_Text[at + 2])) { // another element
            at += 2;
            continue;
        }
        const size_t tagEnd = i_Text.find('>', at), wordsEnd = i_Text.find("</a>", tagEnd);
        if (tagEnd == i_Text.npos || wordsEnd == i_Text.npos) break;
        takeUntil(at);
        if (next == addresses.end()) break; // it leads nowhere
        // The first address after the start of the tag, even if it stands behind the closing tag.
        // It has to be taken here, as the next loop passes over those inside the tag.
        const std::string target = next->address;
        while (next != addresses.end() && next->first < tagEnd) ++next;
        links.push_back({at, tagEnd + 1, {}});
        size_t words = tagEnd + 1;
        for (; next != addresses.end() && next->first < wordsEnd; ++next) {
            if (next->first > words) links.push_back({words, next->first, target});
            links.push_back(*next);
            words = next->end;
        }
        if (words < wordsEnd) links.push_back({words, wordsEnd, target});
        at = wordsEnd + 4;
        links.push_back({wordsEnd, at, {}});
    }
    // Also picks up what is left when the loop broke off at an unclosed tag.
    takeUntil(i_Text.size());
    return links;
}

std::string WithoutMarkup(std::string_view i_Text) {
    std::string text;
    size_t at = 0;
    for (const TextLink& link : FindLinks(i_Text))
        if (link.address.empty()) {
            // Only markup is cut, so link words and plain addresses stay in the text.
            text += i_Text.substr(at, link.first - at);
            at = link.end;
        }
    return text += i_Text.substr(at);
}

} // namespace engine
