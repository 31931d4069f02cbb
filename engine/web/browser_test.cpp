/*
 * Feeds FindWebAddress accepted and refused addresses and compares both host and text.
 */
#include "engine/web/browser.h"

#include <gtest/gtest.h>

#include <tuple>

using namespace engine;

TEST(FindWebAddress, SaysWhosePageItIs) {
    // Each row holds the input, the expected host and the expected text. Two empty strings stand
    // for a refusal: a user name, a backslash, a space, a foreign letter in the host, or another
    // scheme or none.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"https://a.example/x", "a.example", "https://a.example/x"},
        {"HTTP://a.example:81?x='$(y)'", "a.example", "HTTP://a.example:81?x=%27$(y)%27"},
        {"https://a.example/Übung", "a.example", "https://a.example/%C3%9Cbung"},
        {"https://a.example/@b.example", "a.example", "https://a.example/@b.example"},
        {"https://a.example@b.example/", "", ""},
        {"https://a.example\\@b.example/", "", ""},
        {"https://a.example/ --help", "", ""},
        {"https://ä.example/", "", ""},
        {"market://details?id=x", "", ""},
        {"file:///etc/passwd", "", ""},
        {"a.example", "", ""},
        {"", "", ""},
    };
    for (const auto& [url, host, text] : cases) {
        EXPECT_EQ(FindWebAddress(url).host, host) << url;
        EXPECT_EQ(FindWebAddress(url).text, text) << url;
    }
}
