/*
 * Compares the texts for time spans and numbers with fixed tables of expected results. The cases
 * sit where the form changes: at zero, at full hours and days, and at the borders of K, M and B.
 */
#include "game/common/formats.h"

#include "engine/text/player_culture.h"
#include "framework/runtime/localization.h"

#include <gtest/gtest.h>

namespace game {
namespace {

TEST(Formats, SpansOfTime) {
    TestWorld world;
    // The unit letters are localized texts, so localization has to be up before the first span is
    // formatted.
    QLocalization::InitializeMain();
    using Form = AppUtils::PrettyTimeFormat;
    struct Case {
        int64_t seconds;
        // One text for each PrettyTimeFormat, in the order of the enum: the loop casts the index
        // to the format, so moving an enumerator means moving its column.
        const char* texts[6];
    };
    for (const Case& c :
         {Case{0, {"0s", "0s", "0m", "0:00 h", "0s", "0s"}}, Case{59, {"59s", "59s", "0m", "0:00 h", "59s", "59s"}},
          Case{3600, {"1h0m0s", "1h", "1h0m", "1:00 h", "1h 0m", "1h"}},
          Case{3660, {"1h1m0s", "1h1m", "1h1m", "1:01 h", "1h 1m", "1h"}},
          Case{86400, {"1d0h0m0s", "1d", "1d0m", "24:00 h", "1d 0h", "1d"}},
          Case{90061, {"1d1h1m1s", "1d1h1m1s", "1d1h1m", "25:01 h", "1d 1h", "1d"}}})
        for (int i = 0; i < 6; ++i) EXPECT_EQ(AppUtils::FormatPrettyTime(c.seconds, Form(i)), c.texts[i]) << i;
}

TEST(Formats, Numbers) {
    // 9999 is the last number written in full, and 2147483647 the largest that fits the parameter.
    for (auto [value, text] : {std::pair(-5000000, "-5000000"),
                               {9999, "9999"},
                               {12345, "12.34K"},
                               {999999, "999.99K"},
                               {1000000, "1.00M"},
                               {2147483647, "2.14B"}})
        EXPECT_EQ(AppUtils::PrettyPrintValue(value), text);
    EXPECT_EQ(AppUtils::PrintValueWithThousandsSeparator(1234567, "."), "1.234.567");
    EXPECT_EQ(NumberUtility::GetRomanNumberString(1994), "MCMXCIV");
}

} // namespace
} // namespace game
