/*
 * Holds the text layer and its neighbours to exact results: numbers, names, ordering, logs,
 * languages, dates, random draws, curves and smoothing. Many tests send a table of cases through
 * one function and print the case that fails. The language of PlayerCulture and the limit of Log
 * outlast a single call, so a test sets what it relies on and puts back English or the open limit
 * before it ends. Some expectations depend on earlier calls in the same test, above all the random
 * ones, so their order matters.
 */
#include "engine/text/text.h"
#include "engine/math/curve.h"
#include "engine/math/smoothing.h"
#include "engine/random/random.h"
#include "engine/text/date_time.h"
#include "engine/text/errors.h"
#include "engine/text/log.h"
#include "engine/text/log_limit.h"
#include "engine/text/player_culture.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdio>

#include <fcntl.h>
#include <unistd.h>

using namespace engine;

// Rounding works on the decimal text: 0.125 with F2 gives 0.13, and 999.995 carries through to
// 1000.00. A negative number whose shown digits are all zero loses its sign, so -0.001 with F1 is
// 0.0.
TEST(Text, PatternsOfNumbers) {
    struct Case {
        double value;
        const char *pattern, *text;
    } cases[] = {{1234.5, "", "1234.5"},
                 {0.125, "F2", "0.13"},
                 {2.5, "F0", "3"},
                 {3, "0.##", "3"},
                 {3.14159, "0.##", "3.14"},
                 {7, "000", "007"},
                 {-0.001, "F1", "0.0"},
                 {-1.5, "0.0", "-1.5"},
                 {1e20, "F0", "100000000000000000000"},
                 {1.5e-7, "0.####", "0"},
                 {1.5e-7, "F7", "0.0000002"},
                 {999.995, "F2", "1000.00"},
                 {1234567, "n0", "1,234,567"},
                 {999999.5, "#,0", "1,000,000"},
                 {0.25, "#.#", ".3"}};
    for (const Case& c : cases) EXPECT_EQ(NumberText(c.value, c.pattern), c.text) << c.value << " " << c.pattern;
    // An integer becomes text without passing through double, so all 20 digits survive.
    EXPECT_EQ(NumberText(uint64_t(18446744073709551615u), "N0"), "18,446,744,073,709,551,615");
    EXPECT_EQ(NumberText(INFINITY, "F2"), "Infinity");
    // 1.005f must reach the float constructor. Widened to double it would be about 1.004999995 and
    // show as 1.00. In {2,4:D2} the pattern makes 07 first, then the width of 4 puts two blanks
    // before it.
    EXPECT_EQ(Format("{0} {1:F2} {{0}} {0}|{2,4:D2}|{3}", "a", 1.005f, 7, true), "a 1.01 {0} a|  07|True");
    // In turn: an index past the arguments, a brace left open, a lone closing brace, an index that
    // is no number, two unknown patterns and a width too large to fill.
    for (const char* bad : {"{1}", "{0", "0}", "{x}", "{0:F-1}", "{0:0.0.0}", "{0,99999999}"}) {
        EXPECT_THROW(Format(bad, 1), FormatError) << bad;
        EXPECT_EQ(SafeFormat(bad, 1), bad);
    }
}

// Parentheses and a sign behind both mean negative: (1,234.50) reads as -1234.5 and 5- as -5.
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
    int64_t id = 0;
    // 9007199254740993 is 2^53 + 1, the first whole number a double can't hold. A detour through
    // double would end in 992, even though the text has a fraction of zeros.
    EXPECT_TRUE(ReadNumber("9,007,199,254,740,993.00", id, true));
    EXPECT_EQ(id, 9007199254740993) << "64-bit ids stay exact";
    // 3000000000 is well formed but lies above the int32_t maximum of 2147483647, so it fails as
    // the malformed texts do.
    for (const char* bad : {"", "-", "1 2", "nan", "0x5", "3000000000", "--1"})
        EXPECT_FALSE(ReadNumber(bad, i, true)) << bad;
}

// The emoji takes two UTF-16 units, so the text counts 1 + 2 + 1 = 4. A cut at 2 would fall
// between its halves and therefore drops it whole.
TEST(Text, CountsAndCutsLikeUtf16) {
    EXPECT_EQ(Utf16Length("a\U0001F600é"), 4u);
    EXPECT_EQ(CutUtf16("a\U0001F600é", 2), "a") << "no half characters";
    EXPECT_EQ(FromUtf16(ToUtf16("Łódź \U0001F600 日本")), "Łódź \U0001F600 日本");
    // Upper case may lengthen a text, as ß becomes SS. Without the second argument both ı and i
    // become I; with it i keeps its dot and becomes İ.
    EXPECT_EQ(ToUpper("straße żółw ёлка ıi"), "STRASSE ŻÓŁW ЁЛКА II");
    EXPECT_EQ(ToUpper("ıi", true), "Iİ");
}

TEST(Text, OrdersIdsAndNames) {
    std::vector<std::string> texts{"b", "Ab", "ab", "áb", "a1", "a_b", "", "ż", "z", "ź", "И", "ё", "е", "ж"};
    std::sort(texts.begin(), texts.end(), [](auto& a, auto& b) { return CompareInvariant(a, b) < 0; });
    // The leading blank comes from the empty text, which sorts first. Case and accents decide only
    // between texts that are otherwise equal, so áb still stands before b.
    EXPECT_EQ(Join(texts, " "), " a_b a1 ab Ab áb b z ź ż е ё ж И");
    PlayerCulture::SetLanguage("Turkish");
    auto& turkish = PlayerCulture::Current();
    EXPECT_LT(turkish.Compare("Irak", "İngiltere"), 0);
    // Turkish has ç as a letter after c, so the z no longer matters. The invariant order below
    // takes ç for an accented c, and there z against a decides.
    EXPECT_LT(turkish.Compare("cz", "ça"), 0);
    PlayerCulture::SetLanguage("English");
    EXPECT_GT(CompareInvariant("cz", "ça"), 0);
}

// A digit belongs to the word before it, so Tier2Reward has one underscore. These names survive
// the way there and back.
TEST(Text, TurnsNamesIntoBackendNames) {
    struct Case {
        const char *name, *backend;
    } cases[] = {{"SquadronWar", "SQUADRON_WAR"}, {"Premium", "PREMIUM"}, {"Tier2Reward", "TIER2_REWARD"}, {"", ""}};
    for (const Case& c : cases) {
        EXPECT_EQ(ToScreamingSnake(c.name), c.backend);
        EXPECT_EQ(FromScreamingSnake(c.backend), c.name);
    }
    // A run of capitals isn't split, so this name can't be restored from its backend form.
    EXPECT_EQ(ToScreamingSnake("ABTest"), "ABTEST");
    // Blanks part words as underscores do, and a doubled separator adds no empty word.
    EXPECT_EQ(FromScreamingSnake("a__b c"), "ABC");
}

// One byte wide, so 256 is the first number that doesn't fit. Left is 1 and Right is 2, which lets
// a list of names join as bits: 1 | 2 = 3, a value without a name that is written as its number.
enum class Side : uint8_t { None, Left, Right = 2 };
ENUM_NAMES(Side)

TEST(Enum, ReadsNamesNumbersAndLists) {
    Side side{};
    EXPECT_TRUE(FromName(" Left, Right ", side));
    EXPECT_EQ(NameOf(side), "3");
    EXPECT_TRUE(FromName("2", side));
    EXPECT_EQ(side, Side::Right);
    for (const char* bad : {"", "left", "Left,", "256", "1.0"}) EXPECT_FALSE(FromName(bad, side)) << bad;
    EXPECT_EQ(side, Side::Right) << "a bad text changes nothing";
}

// The listener both logs and throws while it is told of a line. Info must not pass the exception
// on, and the line logged from inside waits until DeliverPending instead of calling the listener
// again at once.
TEST(Log, SurvivesItsListeners) {
    LogCapture log;
    Callback<const LogLine&> bad([](const LogLine& line) {
        Log::Warning("heard {}", line.text);
        throw std::runtime_error("listener");
    });
    Log::onLine().Subscribe(bad);
    EXPECT_NO_THROW(Log::Info("a"));
    // Must come before DeliverPending, or the listener would hear its own warning and log yet
    // another.
    Log::onLine().Unsubscribe(bad);
    EXPECT_FALSE(log.Contains("heard"));
    Log::DeliverPending();
    EXPECT_TRUE(log.Contains("heard a"));
}

TEST(Log, AFullDiskCostsLinesAlone) {
    // Writes to this device fail as on a disk without space.
    const int full = open("/dev/full", O_WRONLY | O_CLOEXEC);
    for (FILE* file : {stdout, stderr}) {
        // Sends what is already buffered to the real target before the descriptor is swapped.
        std::fflush(file);
        const int number = fileno(file), before = dup(number);
        dup2(full, number);
        // 131072 characters, meant to exceed the stream's buffer so that the failure happens
        // during Write and not at a later flush.
        const std::string longerThanItsBuffer(1 << 17, 'x');
        EXPECT_NO_THROW(Log::Write(file == stdout ? LogType::Info : LogType::Error, longerThanItsBuffer));
        std::fflush(file);
        dup2(before, number);
        close(before);
        // The failed writes leave the error flag of the stream set, which would outlast this test.
        std::clearerr(file);
    }
    close(full);
}

// An unknown language, here Klingon, shows numbers and dates as English does.
TEST(PlayerCulture, ShowsWhatThePlayerExpects) {
    DateTime date(2026, 12, 22, 21, 5);
    struct Case {
        const char *language, *number, *date;
    } cases[] = {{"English", "1,234.50", "Tuesday, 22 December 2026 21:05"},
                 {"German", "1.234,50", "Dienstag, 22. Dezember 2026 21:05"},
                 {"Spanish", "1.234,50", "martes, 22 de diciembre de 2026 21:05"},
                 {"ChineseTraditional", "1,234.50", "2026年12月22日 21:05"},
                 {"Klingon", "1,234.50", "Tuesday, 22 December 2026 21:05"}};
    for (const Case& c : cases) {
        PlayerCulture::SetLanguage(c.language);
        EXPECT_EQ(PlayerCulture::Current().Number(1234.5, "N2"), c.number);
        EXPECT_EQ(PlayerCulture::Current().LongDate(date), c.date);
    }
    PlayerCulture::SetLanguage("German");
    // Only numbers take the German separators; the point in the text a.b stays.
    EXPECT_EQ(PlayerCulture::Current().Format("{1}: {0:N1} {{m}}", 1234.5, "a.b"), "a.b: 1.234,5 {m}");
    EXPECT_EQ(PlayerCulture::Current().Format("{2} m", 1), "{2} m");
    // A right-to-left argument is wrapped in U+2068 and U+2069, so that it can't reorder the words
    // around it.
    EXPECT_EQ(PlayerCulture::Current().Format("{0} ist da", "דן"), "\u2068דן\u2069 ist da");
    PlayerCulture::SetLanguage("English");
    DateTime read;
    // Four spellings of one moment. The day stands before the month, the offset is subtracted
    // (22:05 at +01:00 is 21:05), the year 26 means 2026 and 9:05 PM is 21:05.
    for (const char* text :
         {"22/12/2026 21:05", "2026-12-22T22:05:00.0+01:00", "22.12.26 9:05 PM", " 2026/12/22 21:05:00 "}) {
        EXPECT_TRUE(PlayerCulture::Current().ReadDate(text, read)) << text;
        EXPECT_EQ(read, date) << text << read.Format(" yyyy-MM-dd HH:mm:ss");
    }
    for (const char* bad : {"", "2026", "31/02/2026", "22/12/2026 25:00", "22/12/2026 x", "22/12/2026T21:05Zz"})
        EXPECT_FALSE(PlayerCulture::Current().ReadDate(bad, read)) << bad;
}

TEST(DateTime, CountsReadsAndWrites) {
    DateTime date;
    ASSERT_TRUE(DateTime::Parse("29/02/2024 7:05:09.250", "dd/MM/yyyy H:mm:ss.fff", date));
    EXPECT_EQ(date.Format("yyyyMMdd-HHmmss"), "20240229-070509");
    EXPECT_EQ(date.Format("dd/MM/yyyy H:mm:ss.fff"), "29/02/2024 7:05:09.250");
    // 2024 is a leap year, so the 29th above is the last day of February.
    EXPECT_FALSE(DateTime::Parse("30/02/2024 7:05", "dd/MM/yyyy H:mm", date));
    EXPECT_EQ(DateTime(1970, 1, 1).ticks(), DateTime::c_EpochTicks);
    EXPECT_EQ(DateTime::Max().Format("dd/MM/yyyy"), "31/12/9999");
    EXPECT_EQ(DateTime(2026, 12, 22).dayOfWeek(), 2);
    EXPECT_THROW(DateTime::Max().AddSeconds(1), RangeError);
    // Half a millisecond is rounded up, not cut off.
    EXPECT_EQ(DateTime::Epoch().AddSeconds(0.0005).unixMilliseconds(), 1);
    DateTime utc(2026, 6, 1, 12, 0, 0, 0, DateTime::Kind::Utc);
    EXPECT_EQ(DateTime::FromBinary(utc.ToBinary()).kind(), DateTime::Kind::Utc);
    // The local time must lead back to the same moment, whatever the time zone of the machine.
    EXPECT_EQ(DateTime::FromBinary(utc.ToLocal().ToBinary()).ToUniversal(), utc);
}

TEST(Random, DrawsTheSameEverywhere) {
    Random random(1);
    // Braces fix the order of the three draws from left to right, which arguments of a function
    // call would not.
    uint32_t first[] = {random.Next(), random.Next(), random.Next()};
    EXPECT_EQ(first[0], Random(1).Next());
    // Stored and shared between peers: these numbers never change.
    EXPECT_EQ(fmt::format("{} {} {}", first[0], first[1], first[2]), "1581361928 4052577513 194377325");
    // Range(3, 3) has one possible answer but still uses up a draw, so the numbers that follow
    // don't depend on whether a range was empty.
    Random stepped(5), plain(5);
    EXPECT_EQ(stepped.Range(3, 3), 3);
    plain.Next();
    EXPECT_EQ(stepped.Next(), plain.Next()) << "an empty range takes one step too";
    std::vector<int> places{0, 1, 2, 3, 4, 5};
    random.Shuffle(places);
    // Holds only after exactly three draws from seed 1; another draw before the shuffle changes
    // it.
    EXPECT_EQ(fmt::format("{}", fmt::join(places, "")), "205314");
    Vector3 middle;
    for (int i = 0; i < 1000; ++i) {
        Vector3 point = random.OnUnitSphere();
        ASSERT_NEAR(point.magnitude(), 1, 1e-6);
        ASSERT_LE(random.InsideUnitSphere().magnitude(), 1.000001f);
        middle += random.Rotation() * Vector3::Forward() / 1000;
    }
    // The mean of 1000 evenly spread unit vectors is about 1/sqrt(1000) = 0.03 long, so 0.08
    // leaves room for chance.
    EXPECT_LT(middle.magnitude(), 0.08f) << "no direction is preferred";
}

// Keys are written as time and value. Halfway between 1 and 5 lies 3, and past the last key its
// value holds. With pingpong, time 3 is mirrored at 2 and reads as time 1.
TEST(Curve, PassesItsKeysAndWraps) {
    Curve curve;
    ASSERT_TRUE(FromText("0 1, 2 5", curve));
    EXPECT_FLOAT_EQ(curve.Evaluate(1), 3);
    EXPECT_EQ(curve.Evaluate(9), 5);
    ASSERT_TRUE(FromText("pingpong 0 1, 2 5", curve));
    EXPECT_FLOAT_EQ(curve.Evaluate(3), 3);
    // A key already stands at time 2, so none is added. Keys in a text must also come in rising
    // time.
    EXPECT_EQ(curve.AddKey({2, 7}), -1);
    EXPECT_FALSE(FromText("2 5, 0 1", curve));
    for (const char* text : {"0 1 0 2, 3 4 0 0", "pingpong 0 1 0 0", "hold loop 0 1 0 0 3 0.5 0.25, 1 2 0 0"}) {
        ASSERT_TRUE(FromText(text, curve)) << text;
        EXPECT_EQ(ToText(curve), text);
    }
}

TEST(Smoothing, NeverOvershoots) {
    float value = 0, velocity = 0;
    // 200 steps of 0.02 make 4 seconds, over 13 times the smoothing time of 0.3, enough to arrive.
    // The velocity must be carried from call to call.
    for (int i = 0; i < 200; ++i) {
        value = SmoothDamp(value, 10, velocity, 0.3f, 0.02f);
        ASSERT_LE(value, 10.f);
    }
    EXPECT_NEAR(value, 10, 1e-3);
    value = velocity = 0;
    SmoothDamp(value, 10, velocity, 0.3f, 0, 5);
    EXPECT_EQ(velocity, 0) << "no time, no change";
    // At top speed 5 a step of 0.02 may cover at most 0.1, however far the target is.
    EXPECT_LE(SmoothDamp(0, 1000, velocity, 0.3f, 0.02f, 5), 5 * 0.02f) << "the top speed";
    // Opposite directions have no single path between them, so only the length is checked: halfway
    // from 1 to 3 is 2. A zero vector has no direction at all, and its result is the plain
    // midpoint.
    EXPECT_NEAR(Slerp({1, 0, 0}, {-3, 0, 0}, 0.5f).magnitude(), 2, 1e-5);
    EXPECT_EQ(Slerp({0, 0, 0}, {0, 2, 0}, 0.5f), Vector3(0, 1, 0));
    EXPECT_NEAR(SignedAngle({0, 0, 1}, {1, 0, 0}, Vector3::Up()), 90, 1e-4) << "to the right is positive";
}

// The limit Warning drops Info but lets Exception through. The limit Exception lets even Info
// through, so it is the open setting and also what later tests find.
TEST(Log, WritesNothingOfLessWeightThanItsLimit) {
    LogCapture log;
    Log::SetLimit(LogType::Warning);
    Log::Info("a word");
    Log::Warning("a warning");
    Log::Exception(std::runtime_error("a mishap"));
    Log::SetLimit(LogType::Exception);
    Log::Info("another");
    ASSERT_EQ(log.lines.size(), 3u);
    EXPECT_EQ(log.lines[0].text, "a warning");
    EXPECT_EQ(log.lines[2].text, "another");
}
