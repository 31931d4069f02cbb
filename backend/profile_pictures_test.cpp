// Draws the player's pages into out/gallery/profile: wide, narrow and in German. Look there after a change.
#include "backend/gallery.h"
#include "backend/picture_language.h"
#include "backend/simulated_player.h"
#include "engine/files/preferences.h"
#include "engine/render/renderer.h"
#include "engine/render/window.h"
#include "engine/services/host_players.h"
#include "engine/ui/label.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/ui_manager.h"
#include "game/common/game_time.h"
#include "game/menu/aircraft/hangar_setup_screen.h"
#include "game/menu/profile/avatar_popup.h"
#include "game/menu/profile/news_popup.h"
#include "game/menu/profile/other_profile_screen.h"
#include "game/menu/profile/post_page.h"
#include "game/menu/profile/profile_screen.h"
#include "game/menu/profile/talk_screen.h"
#include "game/menu/settings/device_code_popup.h"
#include "game/menu/settings/help_screen.h"
#include "game/menu/settings/settings_screen.h"
#include "game/meta/profile/news.h"
#include "game/results/profile/account_links.h"
#include "game/startup/enter_code_popup.h"
#include "game/userdata/profile/aces.h"
#include "game/userdata/profile/inbox.h"

#include <gtest/gtest.h>

namespace backend {
namespace {

// One window in which all the pages are drawn. The name ends the file names of the pictures and
// names the test case.
struct View {
    const char* name;
    SystemLanguage language;
    int width, height;
};

class ProfilePictures : public testing::TestWithParam<View> {
protected:
    static void SetUpTestSuite() { DrawnTests::OpenWindow(); }
    // Runs for each view anew, after the members below are built. The language is chosen before
    // the texts and the pages are set up, and the player has his data and matches before a page
    // asks for them.
    ProfilePictures() {
        GameTime::InitializeMain(&timeSettings);
        backend->AllowDevelopers();
        backend->ServeContent();
        player.now = DateTime(2027, 4, 1, 12);
        player.Login("device");
        ApplicationContext::userMain()->InitProfileId(ZoPlayFabManager::currentUserPlayFabIdMain());
        player.Ask("PlayerLevel.Debug.levelUpTo", Json::Object({{"targetLevel", 9}}));
        player.LoadTitleData();
        player.Load();
        // Matches 2 and 5 are lost and the other five won, so the pages have both to show.
        for (int match = 0; match < 7; ++match) player.Fly(match % 3 != 2);
        Window::SetSize(GetParam().width, GetParam().height);
        ApplicationLanguage::SetGameLanguage(PictureLanguage(GetParam().language));
        QLocalization::InitializeMain();
        UIManager::InitializeMain(&settings);
        // The distance from the real clock to the player's date, in milliseconds, so that game and
        // player have the same day.
        GameTime::instance()->EnableOverride((player.now - DateTime::UtcNow()).totalSeconds() * 1000);
    }
    // GameTime was given the address of a member, so it ends before the members do. Preferences
    // outlive a fixture and would reach the next view.
    ~ProfilePictures() override {
        GameTime::UninitializeMain();
        Preferences::DeleteAll();
    }
    // Prepares the page before it is shown, lets it run for a while, saves the picture and hides
    // it again. A page that can't be loaded ends this function but not the test, which goes on
    // with the next picture.
    template <class T>
    void Draw(const std::string& i_Name, const std::function<void(T&)>& i_Prepare = {}) {
        T* page = Gallery::Load<T>();
        ASSERT_TRUE(page);
        if (i_Prepare) i_Prepare(*page);
        page->ShowImmediate();
        player.Run(8, 0.2);
        Gallery::Save("profile/" + i_Name + "_" + GetParam().name, page);
        page->HideImmediate();
        player.Run(1);
    }

    // Built first and destroyed last, so the log is held while the other members come and go. The
    // backend likewise stands before the player, who is made with it.
    LogCapture silence;
    UIManagerSettings settings;
    GameTimeSettings timeSettings;
    std::shared_ptr<EmbeddedBackend> backend = std::make_shared<EmbeddedBackend>(":memory:", "content/documents");
    SimulatedPlayer player{backend};
};

TEST_P(ProfilePictures, AreReadable) {
    if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
    Draw<UIContent_PlayerProfile>("own_new");
    // Places 0 and 2 are filled and 1 stays empty, so the page shows a gap. The changes are sent
    // with the next line, and the place is then looked up in the game's own data.
    BeNotificationUtility::AcesChanged(0, "fumk2");
    BeNotificationUtility::AcesChanged(2, "i16t24");
    player.Do("Handlers.forceProcessNotifications");
    EXPECT_EQ(GamePlayFab::Get<PUD_Aces>()->FindPlace("i16t24"), 2);
    Draw<UIContent_PlayerProfile>("own");
    Draw<UIContent_Popup_ChangeAvatar>("avatars");
    Draw<UIContent_AircraftSelection>("aces", [](auto& page) {
        page.SetPurpose(UIContent_AircraftSelection::Purpose::Aces);
        page.SetPlan({"fumk2", "", "i16t24", "", ""}, 0);
    });
    Draw<UIContent_OtherPlayerProfile>("other", [](auto& page) { page.SetPlayFabPlayerId("pilot7"); });
    Draw<UIContent_OtherPlayerProfile>("closed", [](auto& page) { page.SetPlayFabPlayerId("pilot13"); });
    player.Do("Inbox.getMessages");
    Draw<UIContent_Inbox_Inbox>("letters");
    Draw<UIContent_Inbox_News>("news");
    // A popup gets its content from a static function, so the page handed in is not used. There
    // has to be at least one current piece of news, since front() is taken unasked.
    Draw<UIContent_Popup_News>(
        "news_popup", [](auto&) { UIContent_Popup_News::Ask(*NewsfeedUtility::GetCurrent().front(), [](auto) {}); });
    // The sentence has 69 characters, so the loop ends after 14 of them, with 966.
    std::string text; // as long as a host may write
    while (text.size() < 960) text += "On Sunday at eight we meet over the harbour, all squadrons together. ";
    // Changes the game's copy and not the backend, and replaces the letters fetched before.
    GamePlayFab::Get<PUD_Inbox>()->Change([&](Inbox& o_Inbox) {
        o_Inbox.messages = {
            {.id = "a", .type = InboxMessage::Type::Reward, .date = player.now, .message = text, .bClaimed = true}};
    });
    Draw<UIContent_Inbox_Inbox>("letter_long");
    GamePlayFab::Get<PUD_VipChat>()->Update({VipChatStatus::Requested});
    Draw<UIContent_Inbox_VipChat>("talk_asked");
    GamePlayFab::Get<PUD_VipChat>()->Update({VipChatStatus::Accepted});
    Draw<UIContent_Inbox_VipChat>("talk", [](auto& page) {
        page.SetMessages({{1, DateTime(2027, 4, 1, 11), "Did the last match go well?", 1},
                          {2, DateTime(2027, 4, 1, 11), "Yes, thank you!", 0}});
    });
    Draw<UIContent_Settings>("account", [](auto& page) { page.AskForTab("account"); });
    HostPlayers::Use("http://host/");
    Draw<UIContent_Settings>("account_of_host", [](auto& page) { page.AskForTab("account"); });
    HostPlayers::Use("");
    // 599 seconds are 9 minutes and 59 seconds.
    Draw<UIContent_Popup_DeviceCode>("device_code", [](auto&) {
        MakeDeviceCodeResult code;
        code.code = "WXYM-NAZW-MLCE";
        code.secondsGood = 599;
        UIContent_Popup_DeviceCode::Show(code, {});
    });
    // Shows the popup after a failed try: what was typed differs from the code above in its last
    // letter, and has no hyphens.
    Draw<UIContent_Popup_EnterDeviceCode>("device_code_enter", [](auto&) {
        UIContent_Popup_EnterDeviceCode::Ask({.message = QLocalization::Get("device_code_wrong"),
                                              .without = QLocalization::Get("device_code_enter_without"),
                                              .typed = "WXYMNAZWMLCF"});
    });
    Draw<UIContent_Help>("help");
}
// 16:9 and 4:3 at the same height. The names become part of the test names, so they must differ
// and may hold letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Screens, ProfilePictures,
                         testing::Values(View{"wide", SystemLanguage::English, 1920, 1080},
                                         View{"narrow", SystemLanguage::German, 1440, 1080}),
                         [](const auto& i_View) { return i_View.param.name; });

} // namespace
} // namespace backend
