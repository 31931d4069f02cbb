/*
 * Checks the parts of the publisher code that need neither a server nor a world: limits on events,
 * the reading of answers, names and amounts of purchases, rows that refer to each other, and
 * addresses. Each test feeds fixed input straight to the functions and compares what comes back,
 * so the tests can run in any order.
 */
#include "game/publisher/public_events.h"
#include "game/publisher/acquisition.h"
#include "game/publisher/advertising_id.h"
#include "game/publisher/attribution_names.h"
#include "game/publisher/cross_promotion.h"
#include "game/publisher/event_pile.h"
#include "game/publisher/properties.h"
#include "game/publisher/recording.h"

#include <gtest/gtest.h>

using namespace game;

// Player 0 is good, as nobody may have logged in yet. A game id of blanks counts as empty.
TEST(PublicEvents, NeedAGameAndAPlayer) {
    auto why = [](const char* i_Game, int i_Player, int i_Status) {
        return PublicEvents::WhyInvalid(
            Json::Object({{"game_id", i_Game}, {"player_id", i_Player}, {"status", i_Status}}));
    };
    EXPECT_EQ(why("air", 0, 1), "");
    EXPECT_EQ(why(" ", 7, 1), "Game ID can't be null or empty");
    EXPECT_EQ(why("air", -1, 1), "Player ID can't be negative");
    EXPECT_EQ(why("air", 7, -1), "Status can't be negative");
}

TEST(UserAcquisition, KeepsToTheLimitsOfEachService) {
    const auto text = [](size_t n) { return std::string(n, 'x'); };
    // Each case gives an event with at most one value, and whether the attribution service and the
    // app service take it. Both take a name of 40 letters and refuse 41. A value of 101 letters is
    // too long for the app service alone, one of 1001 for both. An empty key stands for no values
    // at all.
    const struct {
        std::string name, key, value;
        bool bAttribution, bApp;
    } c_Cases[] = {{"af_login", "", "", true, true},
                   {"a", "", "", false, true}, // too short for one of them
                   {text(40), "", "", true, true},
                   {text(41), "", "", false, false},
                   {"1st", "", "", false, true},
                   {"two words", "", "", false, true},
                   {"event", "key", text(100), true, true},
                   {"event", "key", text(101), true, false},
                   {"event", "key", text(1001), false, false},
                   {"event", text(41), "value", true, false}};
    for (const auto& one : c_Cases) {
        const Json values = one.key.empty() ? Json::Object() : Json::Object({{one.key, one.value}});
        EXPECT_EQ(UserAcquisition::WhyNoAttributionEvent(one.name, values).empty(), one.bAttribution) << one.name;
        EXPECT_EQ(UserAcquisition::WhyNoAppEvent(one.name, values).empty(), one.bApp) << one.name;
    }
    Json many = Json::Object();
    // Each key and value is short enough by itself, so it is their number, 26, that is refused.
    for (int i = 0; i < 26; ++i) many.Set("key" + std::to_string(i), "");
    EXPECT_FALSE(UserAcquisition::WhyNoAppEvent("event", many).empty());
}

TEST(PublisherProperties, AreReadFromWhatTheServiceKnowsOfThisPlayer) {
    const std::string answer =
        R"({"result": {"playersProperties": {"77": {"level": 4, "aircraftsOwned": "fumk2,,i16t24,", "paymentmaxstore7": 9}}}})";
    const auto mine = PublisherProperties::Read(answer, 77);
    ASSERT_TRUE(mine);
    EXPECT_EQ(mine->level, 4);
    EXPECT_EQ(mine->aircrafts, (std::vector<std::string>{"fumk2", "i16t24"}));
    EXPECT_EQ(mine->mostInStore7, 9);
    // Player 78 is not in the answer: that gives properties with zeros, not none. None is kept for
    // text that is no JSON, as below.
    EXPECT_EQ(PublisherProperties::Read(answer, 78)->level, 0);
    EXPECT_FALSE(PublisherProperties::Read("", 77));
    EXPECT_FALSE(PublisherProperties::Read("<html>", 77));
}

TEST(Recording, WantsAKeyAndTakesTenPicturesASecondAtMost) {
    EXPECT_FALSE(Recording::Plan("", "me", 5));
    // The rate is cut from 30 to 10, while 0 stays 0 and still gives a plan.
    EXPECT_EQ(Recording::Plan("key", "me", 30)->framesPerSecond, 10);
    EXPECT_EQ(Recording::Plan("key", "me", 0)->framesPerSecond, 0);
}

TEST(AttributionTokens, CountWhatHasAName) {
    EXPECT_EQ(AttributionNames::LevelUp(7), "LVL_007");
    // Levels are filled up to three digits, but a longer number is not cut.
    EXPECT_EQ(AttributionNames::LevelUp(1234), "LVL_1234");
    EXPECT_EQ(AttributionNames::Purchase("gold.pack10"), "BUY_Pack1");
    EXPECT_EQ(AttributionNames::Purchase("gold"), "");
    // Of two tokens with the same name the first one counts, and an empty token is as good as
    // none, so "b" yields no revenue.
    const AttributionTokens tokens({{"a", "first"}, {"a", "second"}, {"b", ""}});
    EXPECT_EQ(tokens.Find("a"), "first");
    // 0.125 is exact in binary and lies right between two cents, so this shows that a half is
    // rounded up.
    EXPECT_EQ(tokens.Revenue("a", 0.125, "EUR"), 0.13);
    EXPECT_FALSE(tokens.Revenue("a", -1, "EUR"));
    EXPECT_FALSE(tokens.Revenue("a", 1, ""));
    EXPECT_FALSE(tokens.Revenue("b", 1, "EUR"));
}

TEST(EventPile, LetsRowsReferToEachOther) {
    EventPile pile;
    // Ensure and Lookup each add a row and return a reference to it. The family is row 0 and the
    // system row 1, so their users carry "ref" with that number, where a plain value such as 1337
    // stands under "v".
    const auto family = pile.Ensure("mobile", "os_family", {{"name", "Linux"}});
    const auto system = pile.Lookup("mobile", "os", {{"os_family_id", family}});
    pile.Insert("mobile", "login", {{"os_id", system}, {"player_id", 1337}});
    EXPECT_EQ(pile.rows()[1]["col"][0].Write(), R"({"n":"os_family_id","ref":0})");
    EXPECT_EQ(pile.rows()[2]["col"].Write(), R"([{"n":"os_id","ref":1},{"n":"player_id","v":1337}])");
    EXPECT_EQ(pile.rows()[2]["op"].AsText(), "insert");
}

TEST(AdvertisingId, EscapesWhatItPutsIntoAnAddress) {
    // An unescaped & would end the app's name and begin another parameter.
    EXPECT_EQ(AdvertisingId::AddressFor("http://x/", "a&b", "7", "i d"),
              "http://x/?app=a%26b&playerPortalId=7&advertisingId=i%20d");
}

TEST(Promotion, IsReadInTheFormsThatTheServiceHas) {
    auto read = [](const std::string& i_Result) { return Promotion::Read("{\"result\": " + i_Result + "}"); };
    const auto good = read(R"({"enabled": "true", "hrefUrl": "example.org", "duration": "5.5"})");
    ASSERT_TRUE(good);
    EXPECT_EQ(good->link, "http://example.org");
    EXPECT_EQ(good->seconds, 5.5f);
    EXPECT_EQ(read(R"({"hrefUrl": "https://example.org", "duration": 5})")->link, "https://example.org");
    EXPECT_FALSE(read(R"({"enabled": "false"})"));
    EXPECT_FALSE(read(R"({"duration": "long"})"));
    EXPECT_FALSE(Promotion::Read(R"({"error": {"code": 1}})"));
    EXPECT_FALSE(Promotion::Read(""));
}
