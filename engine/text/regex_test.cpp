/*
 * Checks what Regex finds, replaces and splits in texts of several scripts, and that slow or
 * broken texts end in time.
 */
#include "engine/text/regex.h"
#include "engine/text/errors.h"
#include "engine/text/log.h"
#include "engine/time/clock.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Regex, FindsReplacesAndSplits) {
    Regex part("([0-9]+)([A-Za-z])(x)?");
    auto match = part.Find("é 12h");
    ASSERT_TRUE(match);
    // é takes two bytes and the blank one, so the match starts at byte 3.
    EXPECT_EQ(match->at, 3u);
    EXPECT_EQ(match->groups, (std::vector<std::string_view>{"12h", "12", "h", ""}));
    EXPECT_EQ(part.Replace("1d 12h!", [](const Regex::Match& m) { return "<" + std::string(m.groups[1]) + ">"; }),
              "<1> <12>!");
    EXPECT_EQ(Regex("x*").Replace("aéb", "-"), "-a-é-b-") << "empty matches never split a character";
    EXPECT_EQ(Regex("\r\n|\n\r|\n|\r").Split("a\r\nb\n\nc"), (std::vector<std::string>{"a", "b", "", "c"}));
    EXPECT_EQ(Regex("[^\\w\\s]").Replace("Łódź-Ж7 日本!", ""), "ŁódźЖ7 日本") << "letters of every script";
    EXPECT_TRUE(Regex("ж", true).IsMatch("Ж"));
    EXPECT_THROW(Regex("a("), FormatError);
}

TEST(Regex, GivesUpOnTextsMadeToHurt) {
    LogCapture log;
    // The nested repeats can share out sixty letters in a vast number of ways, and the ! makes
    // each fail, so the step limit has to end this.
    EXPECT_FALSE(Regex("^(a+)+$").IsMatch(std::string(60, 'a') + "!"));
    EXPECT_EQ(log.Count(LogType::Warning), 1);
    // 0xff never occurs in UTF-8 and 0xc3 lacks its second byte.
    EXPECT_TRUE(Regex("b$").IsMatch("\xff\xc3 b")) << "broken bytes don't stop a search";
    EXPECT_EQ(Regex("[^\\p{L}]").Replace("é\xff\xc3", ""), "é") << "and are no letters";
    std::string breaks;
    for (int i = 0; i < 100'000; ++i) breaks += "a\n";
    const double before = Clock::realtime();
    // Would take far longer if the whole text were checked anew for each match.
    EXPECT_EQ(Regex("\n").Replace(breaks, ""), std::string(100'000, 'a'));
    EXPECT_LT(Clock::realtime() - before, 5) << "each match costs as much as its own piece of the text";
}
