// Small things of the home screen and the profile that are seen only with a certain past.
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/text/log.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/game_time.h"
#include "game/menu/base/change_name_popup.h"
#include "game/menu/base/top_bar.h"
#include "game/menu/home/summary_screen.h"
#include "game/menu/profile/post_page.h"
#include "game/menu/profile/profile_screen.h"
#include "game/meta/events/trophies.h"
#include "game/meta/profile/news.h"
#include "game/userdata/events/leagues.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// Brings a level 12 player to a fixed date, gives him a certain past and checks what single pages
// make of it. Most steps go around the backend: a test changes the loaded user data or calls a
// page directly, opens the page through Open and reads a label, an event or the focus. Preferences
// are wiped before and after each test, so that none inherits what another has stored.
class HomePages : public testing::Test {
protected:
    HomePages() {
        Preferences::DeleteAll();
        GameTime::InitializeMain(&timeSettings);
        player.now = DateTime(2027, 4, 1, 12);
        backend->AllowDevelopers();
        player.Login("device");
        player.Ask("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 12}}));
        player.LoadTitleData();
        player.Load();
        // Moves the game's clock by the difference to the real one, in milliseconds, so that the
        // pages and player.now agree on which season is running.
        GameTime::instance()->EnableOverride((player.now - DateTime::UtcNow()).totalSeconds() * 1000);
        UIManager::InitializeMain(&settings);
        QLocalization::InitializeMain();
    }
    ~HomePages() override {
        GameTime::UninitializeMain();
        Preferences::DeleteAll();
    }
    // Takes a page that is already loaded if there is one, so what a test has told the page
    // beforehand still holds when it is shown.
    template <class T>
    T& Open() {
        T* page = UIManager::GetOrLoadContentByTypeMain<T>();
        page->ShowImmediate();
        player.Run(2);
        return *page;
    }
    LogCapture silence;
    UIManagerSettings settings;
    GameTimeSettings timeSettings;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_F(HomePages, TrophiesLeadToAnotherRewardThanTheOneThatADefeatLeftBehind) {
    const auto season = GamePlayFab::Get<PTD_LeaguesSeasons>()->GetSeasonAt(player.now);
    ASSERT_TRUE(season);
    // Keeps only the stations that have a reward, by the trophies they ask for.
    std::vector<int32_t> rewards;
    for (const TrophiesReward& station : TrophiesUtility::BuildTrophiesRewardsList(season->id))
        if (station.reward) rewards.push_back(station.minTrophies());
    ASSERT_GT(rewards.size(), 3u);
    // With rewards at 100, 200 and 300 the player holds 195 but once had 205. The reward at 200 is
    // behind him, so the bar must read 195/300 and not 195/200.
    const int32_t held = rewards[1] - 5, highest = rewards[1] + 5;
    GamePlayFab::Get<PUD_Trophies>()->Change([&](Trophies& o_Trophies) {
        o_Trophies.trophies = held;
        o_Trophies.highestStored = highest;
    });
    // The highest score is kept in the season's record as well, so both places have to tell the
    // same past.
    GamePlayFab::Get<PUD_LeaguesSeasons>()->Change(season->id,
                                                   [&](auto& o_Season) { o_Season.highestScore = highest; });
    auto& bar = Open<UIContent_TopBar>();
    bar.SetState({.bTrophies = true});
    player.Run(2);
    const auto* amount = bar.object().Find("Screen/Money/Trophies/Amount")->GetComponent<TextLabel>();
    EXPECT_EQ(amount->text(), std::to_string(held) + "/" + std::to_string(rewards[2]));
}

TEST_F(HomePages, NewsBeginWithTheOneThatWasAskedForAndElseWithTheNewest) {
    const auto news = NewsfeedUtility::GetCurrent();
    // With a single entry the first and the last would be the same, and the test could not tell
    // them apart.
    ASSERT_GT(news.size(), 1u);
    auto title = [](UIContent& i_Page) {
        return i_Page.object().Find("Screen/Room/Card/Title")->GetComponent<TextLabel>()->text();
    };
    UIManager::GetOrLoadContentByTypeMain<UIContent_Inbox_News>()->BeginWith(news.back()->id);
    auto& page = Open<UIContent_Inbox_News>();
    EXPECT_EQ(title(page), NewsfeedUtility::GetTitle(*news.back()));
    page.HideImmediate();
    // The wish given to BeginWith holds for one opening; the next one starts at the front of the
    // list again.
    EXPECT_EQ(title(Open<UIContent_Inbox_News>()), NewsfeedUtility::GetTitle(*news.front()));
}

TEST_F(HomePages, APlusForAnAceNamesItsPlace) {
    struct : Tracked {
        // Starts at -1, which is no place, so an event that never came is not mistaken for place
        // 0.
        int place = -1;
    } ears;
    auto& page = Open<UIContent_PlayerProfile>();
    page.onArrangeAcesEvent().Subscribe(&ears, [&](int i_Place) { ears.place = i_Place; });
    std::vector<PushButton*> pluses;
    for (PushButton* button : page.GetComponentsInChildren<PushButton>(false))
        if (button->name() == "Add") pluses.push_back(button);
    ASSERT_EQ(pluses.size(), 5u);
    // Places count from zero, so the fourth plus has to report 3.
    pluses[3]->OnClick();
    EXPECT_EQ(ears.place, 3);
}

TEST_F(HomePages, TheReturnKeyLeavesTheCursorInANameThatCannotBeTaken) {
    auto& popup = Open<UIContent_Popup_ChangeName>();
    popup.Init([](const std::string&) {}, "");
    auto* field = popup.GetComponentInChildren<TextField>(true);
    field->Focus(true);
    // Return on an empty name is refused and the cursor stays, so that typing can go on. With
    // "Robin" before it the name can be taken, and the field lets go.
    field->OnText("\n");
    EXPECT_TRUE(field->IsFocused());
    field->OnText("Robin\n");
    EXPECT_FALSE(field->IsFocused()) << "the key is for the button now";
}

} // namespace
} // namespace backend
