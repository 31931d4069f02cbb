#include "engine/math/curve.h"
#include "engine/math/smoothing.h"
#include "engine/random/random.h"
#include "engine/text/date_time.h"
#include "engine/text/errors.h"
#include "engine/text/text.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

using namespace engine;

TEST(Text, PatternsOfNumbers) {
    struct Case {
        double value;
        const char *pattern, *text;
    } cases[] = {{1234.5, "", "1234.5"}, {0.125, "F2", "0.12"}, {2.5, "F0", "2"},   {3, "0.##", "3"},  {3.14159, "0.##", "3.14"},
                 {7, "000", "007"},      {-0.001, "F1", "0.0"}, {-1.5, "0.0", "-1.5"}, {1e20, "F0", "100000000000000000000"}};
    for (const Case& c : cases) EXPECT_EQ(NumberText(c.value, c.pattern), c.text) << c.value << " " << c.pattern;
    EXPECT_EQ(Format("{0} {1:F2} {{0}} {0}", "a", 1.005f), "a 1.00 {0} a");
    EXPECT_THROW(Format("{1}", 1), FormatError);
    EXPECT_EQ(SafeFormat("{0} {", 1), "{0} {");
}

TEST(Text, ReadsNumbersOfAnyStyle) {
    struct Case {
        const char* text;
        double value;
    } cases[] = {{" (1,234.50) ", -1234.5}, {"5-", -5}, {"1e3", 1000}, {"+.5", 0.5}, {"\u00a4 7", 7}};
    for (const Case& c : cases) {
        double value = 0;
        EXPECT_TRUE(ReadNumber(c.text, value, true)) << c.text;
        EXPECT_EQ(value, c.value);
    }
    int32_t i = 0;
    EXPECT_TRUE(ReadNumber("1,000.0", i, true));
    EXPECT_EQ(i, 1000);
    for (const char* bad : {"", "-", "1 2", "nan", "0x5", "3000000000", "--1"}) EXPECT_FALSE(ReadNumber(bad, i, true)) << bad;
}

TEST(Text, CountsAndCutsLikeUtf16) {
    EXPECT_EQ(Utf16Length("a\U0001F600é"), 4u);
    EXPECT_EQ(CutUtf16("a\U0001F600é", 2), "a") << "no half characters";
    EXPECT_EQ(FromUtf16(ToUtf16("Łódź \U0001F600 日本")), "Łódź \U0001F600 日本");
    EXPECT_EQ(ToUpper("straße żółw ёлка ıi"), "STRASSE ŻÓŁW ЁЛКА II");
    EXPECT_EQ(ToUpper("ıi", true), "Iİ");
}

TEST(DateTime, CountsReadsAndWrites) {
    DateTime date;
    ASSERT_TRUE(DateTime::Parse("29/02/2024 7:05:09.250", "dd/MM/yyyy H:mm:ss.fff", date));
    EXPECT_EQ(date.Format("yyyyMMdd-HHmmss"), "20240229-070509");
    EXPECT_EQ(date.Format("dd/MM/yyyy H:mm:ss.fff"), "29/02/2024 7:05:09.250");
    EXPECT_FALSE(DateTime::Parse("30/02/2024 7:05", "dd/MM/yyyy H:mm", date));
    EXPECT_EQ(DateTime(1970, 1, 1).ticks(), DateTime::c_EpochTicks);
    EXPECT_EQ(DateTime::Max().Format("dd/MM/yyyy"), "31/12/9999");
    EXPECT_EQ(DateTime(2026, 12, 22).dayOfWeek(), 2);
    EXPECT_THROW(DateTime::Max().AddSeconds(1), RangeError);
    EXPECT_EQ(DateTime::Epoch().AddSeconds(0.0005).unixMilliseconds(), 1);
    DateTime utc(2026, 6, 1, 12, 0, 0, 0, DateTime::Kind::Utc);
    EXPECT_EQ(DateTime::FromBinary(utc.ToBinary()).kind(), DateTime::Kind::Utc);
    EXPECT_EQ(DateTime::FromBinary(utc.ToLocal().ToBinary()).ToUniversal(), utc);
}

TEST(Random, DrawsTheSameEverywhere) {
    Random random(1);
    uint32_t first[] = {random.Next(), random.Next(), random.Next()};
    EXPECT_EQ(first[0], Random(1).Next());
    // Stored and shared between peers: these numbers never change.
    EXPECT_EQ(fmt::format("{} {} {}", first[0], first[1], first[2]), "1581361928 4052577513 194377325");
    Random stepped(5), plain(5);
    EXPECT_EQ(stepped.Range(3, 3), 3);
    plain.Next();
    EXPECT_EQ(stepped.Next(), plain.Next()) << "an empty range takes one step too";
}

TEST(Curve, PassesItsKeysAndWraps) {
    Curve curve;
    ASSERT_TRUE(FromText("0 1, 2 5", curve));
    EXPECT_FLOAT_EQ(curve.Evaluate(1), 3);
    EXPECT_EQ(curve.Evaluate(9), 5);
    ASSERT_TRUE(FromText("pingpong 0 1, 2 5", curve));
    EXPECT_FLOAT_EQ(curve.Evaluate(3), 3);
    EXPECT_EQ(curve.AddKey({2, 7}), -1);
    EXPECT_FALSE(FromText("2 5, 0 1", curve));
}

TEST(Smoothing, NeverOvershoots) {
    float value = 0, velocity = 0;
    for (int i = 0; i < 200; ++i) {
        value = SmoothDamp(value, 10, velocity, 0.3f, 0.02f);
        ASSERT_LE(value, 10.f);
    }
    EXPECT_NEAR(value, 10, 1e-3);
    EXPECT_EQ(Slerp({1, 0, 0}, {-3, 0, 0}, 0.5f).magnitude(), 2.f);
}
