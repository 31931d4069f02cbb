/*
 * Tests the home buttons and the preferences kept for each player. The fixture starts the client's
 * services and loads a small set of feature flags, against which the tests build buttons of their
 * own. These register on construction and leave the shared list when the test ends. The later
 * tests switch between profile ids to see which stored values follow a player and which stay
 * behind.
 */
#include "game/menu/base/home_button.h"

#include "engine/files/files.h"
#include "engine/files/preferences.h"
#include "engine/objects/loop.h"
#include "game/app/local_data.h"
#include "game/common/game_time.h"
#include "game/player/account_preferences.h"
#include "game/player/application_context.h"
#include "game/startup/services.h"

#include <gtest/gtest.h>

namespace game {
namespace {

// DailyTasks asks for level 999 and so stays hidden and locked, Achievements is visible but opens
// at level 4, and Vip has no conditions. Every other feature is unknown to this data.
class Home : public testing::Test {
protected:
    Home() {
        StartServices(Program::Client);
        GamePlayFab::Get<PTD_FeaturesFlags>()->Parse(
            R"([{"name":"DailyTasks","visible":{"minLevel":999},"access":{"minLevel":999}},
                {"name":"Achievements","visible":{},"access":{"minLevel":4}},{"name":"Vip","visible":{},"access":{}}])");
    }
    // As a member it is constructed before the constructor's body runs, so the services start with
    // it already in place.
    TestWorld world;
};

TEST_F(Home, AButtonIsThereWithOneOfItsFeaturesAndSaysWhatItLacks) {
    // Achievements makes this visible but leaves it locked, so the reason has to name its level 4
    // and not the 999 of the hidden DailyTasks.
    const HomeButton both({.name = "tasks", .features = {Feature::DailyTasks, Feature::Achievements}});
    // DailyTasks is hidden and SkillTrees has no entry, so no feature is left that could show the
    // button.
    const HomeButton off(
        {.name = "off", .features = {Feature::DailyTasks, Feature::SkillTrees}}); // one is not known at all
    const HomeButton open({.name = "open", .features = {Feature::DailyTasks, Feature::Vip}});
    EXPECT_TRUE(both.IsVisible());
    EXPECT_FALSE(both.IsOpen());
    EXPECT_NE(both.GetWhyLocked().find("4"), std::string::npos) << both.GetWhyLocked();
    EXPECT_FALSE(off.IsVisible());
    EXPECT_TRUE(open.IsOpen());
    EXPECT_EQ(open.GetWhyLocked(), "");
}

TEST_F(Home, WhatRunsOutIsThereUntilThen) {
    // Static, because `ends` is a plain function pointer and its lambda can capture nothing.
    static std::optional<DateTime> s_End;
    const HomeButton wheel(
        {.name = "wheel", .place = HomePlace::Runs, .features = {Feature::Vip}, .ends = [] { return s_End; }});
    // A 0 stands for no end at all; the other two put the end a minute ahead and a minute back.
    // Vip is always visible, so only the end decides.
    for (auto [left, bThere] : {std::pair(0., false), {60., true}, {-60., false}}) {
        s_End = left == 0 ? std::nullopt : std::optional(GameTime::utcNowMain().AddSeconds(left));
        EXPECT_EQ(wheel.IsVisible(), bThere) << left;
    }
}

TEST_F(Home, ButtonsKeepTheirPlacesWhoeverRegistersFirst) {
    // Registered against the expected order: the unlisted name comes first here, and by the
    // alphabet too, yet has to end up behind "tasks". The "tech_tree" expected below is not made
    // in this test, so it has to be registered by the program itself.
    const HomeButton last({.name = "aaa_new"}), tasks({.name = "tasks"}), skills({.name = "skill_tree"});
    std::string order;
    for (const HomeButton* button : HomeButton::All(HomePlace::Own)) order += std::string(button->options().name) + " ";
    EXPECT_TRUE(order.starts_with("tech_tree skill_tree ")) << order;
    EXPECT_LT(order.find("tasks"), order.find("aaa_new"));
}

TEST_F(Home, PlayersOfOneMachineHaveSeenDifferentThings) {
    const auto user = ApplicationContext::userMain();
    user->InitProfileId("A");
    AccountPreferences::Mark("seen", "pass_1");
    // Marked twice on purpose: GetMarked must later return the name once.
    AccountPreferences::Mark("seen", "pass_1");
    // Larger than 32 bits can hold, so a value cut to an int would fail the comparison below.
    AccountPreferences::SetInt("day", 5'000'000'000);
    user->InitProfileId("B");
    EXPECT_FALSE(AccountPreferences::IsMarked("seen", "pass_1"));
    // B has no such value, so the given default of 7 comes back and not A's number.
    EXPECT_EQ(AccountPreferences::GetInt("day", 7), 7);
    user->InitProfileId("A");
    EXPECT_EQ(AccountPreferences::GetMarked("seen"), std::vector<std::string>{"pass_1"});
    EXPECT_EQ(AccountPreferences::GetInt("day"), 5'000'000'000);
    // With "pass_1" this makes 251 marks, enough to push out the first one while the newest stays.
    for (int i = 0; i < 250; ++i) AccountPreferences::Mark("seen", "offer_" + std::to_string(i));
    EXPECT_FALSE(AccountPreferences::IsMarked("seen", "pass_1")); // the oldest go first
    EXPECT_TRUE(AccountPreferences::IsMarked("seen", "offer_249"));
}

TEST_F(Home, WhatTheMachineKnewBecomesThatOfItsPlayerAndOfNobodyElse) {
    Preferences::DeleteAll();
    const auto user = ApplicationContext::userMain();
    user->InitProfileId("A");
    // Leaves A with a stored value on this machine after everything was deleted. B gets none, and
    // that is the difference between the two when each tries to take over.
    AccountPreferences::SetInt("day", 3);
    Preferences::SetText("known_aircrafts", "fumk2|i16t24");
    // An empty text is still a value: after the takeover it must come back as "" and not as the
    // default "?".
    Preferences::SetText("new_aircrafts", "");
    Preferences::SetInt("shield_was_active", 1);
    Preferences::SetFloat("VolumeMusic", 0.3f);
    user->InitProfileId("B"); // comes from another machine
    AccountPreferences::TakeOverFromMachine();
    EXPECT_FALSE(AccountPreferences::Has("known_aircrafts"));
    user->InitProfileId("A");
    AccountPreferences::TakeOverFromMachine();
    EXPECT_EQ(AccountPreferences::Get("known_aircrafts"), "fumk2|i16t24");
    EXPECT_EQ(AccountPreferences::Get("new_aircrafts", "?"), "");
    EXPECT_EQ(AccountPreferences::GetInt("shield_was_active"), 1);
    // The values are moved and not copied, so no later player can take them over again.
    EXPECT_FALSE(Preferences::Has("known_aircrafts"));

    // At a new host the game begins with the options, and with nothing else.
    const std::string host = Files::Join(testing::TempDir(), "options_of_host");
    // The checks below read the saved file, so a failed copy ends the test here.
    ASSERT_TRUE(Preferences::SaveCopy(host, AppUtils::OptionKeys()));
    std::string text;
    EXPECT_TRUE(Files::Read(Files::Join(host, "preferences.json"), text));
    EXPECT_NE(text.find("VolumeMusic"), std::string::npos);
    // The volume has to be in the copy, while no text with "player_" may be.
    EXPECT_EQ(text.find("player_"), std::string::npos);
    Files::DeleteTree(host);
}

} // namespace
} // namespace game
