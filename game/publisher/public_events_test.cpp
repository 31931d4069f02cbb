#include "game/publisher/acquisition.h"
#include "game/publisher/properties.h"
#include "game/publisher/public_events.h"
#include "game/publisher/recording.h"

#include <gtest/gtest.h>

using namespace game;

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
    EXPECT_EQ(PublisherProperties::Read(answer, 78)->level, 0);
    EXPECT_FALSE(PublisherProperties::Read("", 77));
    EXPECT_FALSE(PublisherProperties::Read("<html>", 77));
}

TEST(Recording, WantsAKeyAndTakesTenPicturesASecondAtMost) {
    EXPECT_FALSE(Recording::Plan("", "me", 5));
    EXPECT_EQ(Recording::Plan("key", "me", 30)->framesPerSecond, 10);
    EXPECT_EQ(Recording::Plan("key", "me", 0)->framesPerSecond, 0);
}
