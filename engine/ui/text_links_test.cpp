/*
 * Checks the link finder by writing its ranges back into readable text, so that each case compares
 * one string with another. The cases cover plain addresses, tags, and markup too broken to count.
 */
#include "engine/ui/text_links.h"

#include <gtest/gtest.h>

using namespace engine;

// What a reader sees, with each link as [words|address].
static std::string Seen(const std::string& i_Text) {
    // Copies the text between the links and leaves out those with an empty address. This relies on
    // ranges that are sorted and apart, as link.first - at would wrap around otherwise.
    std::string seen;
    size_t at = 0;
    for (const TextLink& link : FindLinks(i_Text)) {
        seen += i_Text.substr(at, link.first - at);
        if (!link.address.empty())
            seen += "[" + i_Text.substr(link.first, link.end - link.first) + "|" + link.address + "]";
        at = link.end;
    }
    return seen + i_Text.substr(at);
}

TEST(FindLinks, FindsAddressesAsTheyStandAndBehindWords) {
    // Among the borders held here: a closing full stop or bracket stays outside the address, a
    // host of one part is no link, and an unclosed tag remains visible.
    const std::pair<const char*, const char*> cases[] = {
        {"no link", "no link"},
        {"see https://a.example/x?y=1&z=2.", "see [https://a.example/x?y=1&z=2|https://a.example/x?y=1&z=2]."},
        {"(HTTP://A.example), http://b.example:80/",
         "([HTTP://A.example|HTTP://A.example]), [http://b.example:80/|http://b.example:80/]"},
        {"ftp://a.example https://alone https://", "ftp://a.example https://alone https://"},
        {"<a href=\"https://a.example/n\">our news</a> today", "[our news|https://a.example/n] today"},
        {"<a href='https://bad.example'>to https://good.example</a>",
         "[to |https://bad.example][https://good.example|https://good.example]"},
        {"<a>there</a>: https://a.example", "[there|https://a.example]: [https://a.example|https://a.example]"},
        {"a <a href='https://a.example'> left open", "a <a href='[https://a.example|https://a.example]'> left open"},
        {"1 <a 2 https://a.example", "1 <a 2 [https://a.example|https://a.example]"},
    };
    for (const auto& [text, seen] : cases) EXPECT_EQ(Seen(text), seen) << text;
}

TEST(FindLinks, WithoutMarkupOnlyWordsAreLeft) {
    // The address in the tag goes with its markup; the one that stands in the text stays.
    EXPECT_EQ(WithoutMarkup("see <a href='https://a.example'>our</a> news: https://b.example"),
              "see our news: https://b.example");
}
