// Draws the home screen and every page that opens from it into out/gallery/menu. Look there after a change; in another language with
//
//   LC_ALL=ja_JP ./build/pictures_tests --gtest_filter='MenuPictures.*'
#include "backend/gallery.h"
#include "backend/player/function.h"
#include "backend/simulated_game.h"
#include "engine/ui/stage.h"
#include "game/economy/hangar/aircraft_currencies.h"
#include "game/menu/aircraft/aircraft_screen.h"
#include "game/menu/aircraft/unlocked_aircraft_screen.h"
#include "game/menu/aircraft/unlocked_tier_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/base/unasked.h"
#include "game/menu/home/hangar_screen.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/requests/execution_layer.h"
#include "game/startup/restarter.h"
#include "game/titledata/profile/progress.h"
#include "game/userdata/hangar/slots.h"
#include "game/userdata/hangar/tiers.h"
#include "game/userdata/match/results.h"

#include <set>

namespace backend {
namespace {
using namespace framework;
using namespace game;

// Everything is open to the player, and he can buy what he likes.
const Function s_SomeMonthsLater(
    "Test.someMonthsLater",
    [](Call& call) {
        // The experience is looked up in the title's own table, so the player stands at level 12
        // whatever that costs.
        call.state.SetStatistic("Exp", call.state.Title<PTD_Levels>().GetByIdAndLevel("player", 12)->exp);
        call.state.SetStatistic("TotPlayedBattles", 50);
        call.state.SetStatistic("TotalWonMatches", 25);
        call.state.Get<PUD_Trophies>().Change([](Trophies& o_Trophies) {
            o_Trophies.Apply({.trophiesDelta = 150, .aircrafts = {{"hurmk1", 150}, {"spmk5b", 40}}});
        });
        call.state.Get<PUD_UnlockedTiers>().Change([](auto& o_Tiers) { o_Tiers.highestUnlockedTier = 2; });
        // The count serves as the number of the next place, so the hangar must be empty first:
        // "fumk2" gets 0 and "ju87d1" gets 4.
        call.state.Get<PUD_Hangar>().Clear();
        for (const char* aircraft : {"fumk2", "i16t24", "spmk5b", "hurmk1", "ju87d1"})
            call.state.Get<PUD_Hangar>().Add({call.state.Get<PUD_Hangar>().count(), aircraft});
        call.state.Get<PUD_RewardedTiers>().Update({.rewardAfterTier = 2}); // nothing is celebrated any more
        for (const Currency::Kind balance : {Currency::Gold, Currency::Silver, Currency::SalvageCoins})
            call.state.ChangeBalance(balance, 12345);
        // "il10" is added here though it has no place in the hangar; the picture
        // aircraft_that_has_learned opens it and shows the traits set below.
        for (const char* aircraft : {"hurmk1", "ju87d1", "spmk5b", "il10"})
            AircraftCurrencyUtility::AddAircraft(aircraft, call.state);
        call.state.Get<PUD_AircraftsTraits>().Change("il10", [](PUD_AircraftTraits& o_Learned) {
            o_Learned.traits = {{"bombs", 0, 0.04f}, {"armor", 0, 0.04f}, {"turrets", 1, 0.1f}};
        });
    },
    Function::Caller::Developer);

// Called by its name through Do, as a function for developers, which is why the fixture allows
// them on the server.
const Function s_FreePlaces(
    "Test.freePlaces",
    [](Call& call) {
        call.state.Get<PUD_Hangar>().Clear();
        int place = 0;
        // An empty name leaves its place free: here 2 and 4, between and after the taken 0, 1 and
        // 3.
        for (const char* aircraft : {"fumk2", "i16t24", "", "hurmk1", ""})
            call.state.Get<PUD_Hangar>().Add({place++, aircraft});
    },
    Function::Caller::Developer);

constexpr const char* c_Aircraft = "fumk2"; // stands in each new hangar

// Each picture takes the same way: something is opened, Save lets it settle and draws it, and
// GoHome clears the screen for the next. A step that leaves something open would spoil the
// pictures after it, so GoHome fails the test when that happens.
class MenuPictures : public SimulatedGame {
protected:
    // One window serves the whole suite. Where none can be opened, the tests find that out by
    // Window::IsOpen and skip.
    static void SetUpTestSuite() { DrawnTests::OpenWindow(); }
    MenuPictures() : SimulatedGame("Client_Menu", true) {
        Window::SetSize(1600, 900);
        server->AllowDevelopers();
        // The server's time stands still, so what runs on that day does not end while the pictures
        // are drawn.
        server->SetClock(
            [] { return DateTime(2027, 3, 13, 12); }); // a Saturday: the wheel turns, a war and an event run
        Preferences::SetInt("first_battle_already_done", 1);
    }
    bool IsThere() override { return UIManager::GetVisibleContentMain<UIContent>(false) && Menu(); }
    // Null while the menu is inactive or not running. Look it up again after each restart or way
    // home instead of keeping the pointer.
    static Menu_MainMenu* Menu() {
        auto* menu = FindComponent<Menu_MainMenu>();
        return menu && menu->object().activeSelf() && menu->bRunning() ? menu : nullptr;
    }
    // Runs the world until one of the two callbacks has set bDone, so that the next line can build
    // on the changed state. An error ends the waiting as well, but fails the test with its code.
    void Do(const char* i_Function, const Json& i_Parameters = Json::Object()) {
        bool bDone = false;
        CloudScriptExecutionLayer::ExecuteCloudScriptSilentMain(
            i_Function, i_Parameters, [&](const Json&) { bDone = true; },
            [&](const CloudScriptError& i_Error) {
                ADD_FAILURE() << i_Function << ": " << i_Error.GetErrorCode();
                bDone = true;
            });
        for (int i = 0; i < 200 && !bDone; ++i) world.Run(1);
    }
    void Wait() { world.Run(60, 0.05); } // until answers have come, and what fades in is there
    // Waits first, 60 * 0.05 = 3 s, so callers need not do so before a picture.
    void Save(const std::string& i_Name) {
        Wait();
        Gallery::Save("menu/" + i_Name, UIManager::uiRootMain());
    }

    static UIContent* OverHome() { // the page or popup that lies over the home screen
        // What belongs to the home screen itself, by name. New content of the home screen has to
        // be added here, or GoHome takes it for a page and tries to close it.
        static const std::set<std::string> s_Home = {"TopBar", "ClickHintScreen", "HangarSlots", "MainMenu", "Chests"};
        UIContent* over = nullptr;
        // Goes through to the last index instead of stopping at the first hit, so of several pages
        // the last one is returned; null if there is none.
        for (int i = 0; UIContent* content = UIManager::GetVisibleContentByIndexMain<UIContent>(i); ++i)
            if (!s_Home.contains(content->name())) over = content;
        return over;
    }
    // What opens by itself waits for an answer, and pages for the way back.
    static void GoOn(UIContent& io_Content) {
        // The content's own way back comes first, and hiding it by force last, when no button
        // fits.
        if (io_Content.ContentBackNavigation()) return;
        // The order of the buttons decides, not that of the names: if "Later" is found before
        // "Close", "Later" is pressed.
        for (PushButton* button : io_Content.GetComponentsInChildren<PushButton>(false))
            for (const char* name : {"Close", "Proceed", "Next", "OK", "Primary", "Later", "Take"})
                if (button->name() == name) return button->OnClick();
        io_Content.HideImmediate();
    }
    void GoHome() {
        // One page may follow another, so a single quiet frame proves nothing: from the start it
        // takes 40 in a row, 2 s. Whatever lies over home, or a menu in another state, starts the
        // count again. After 1000 frames, 50 s, it gives up.
        int still = 0; // frames in which nothing came
        for (int i = 0; i < 1000 && still < 40; ++i, ++still) {
            UIContent* over = OverHome();
            // Only every tenth frame, so that a page has half a second to close before it is asked
            // again.
            if (over && i % 10 == 0) GoOn(*over);
            if (over || !Menu() || Menu()->currentStateName() != Menu_MainMenu::s_StateName_Hangar) still = 0;
            world.Run(1, 0.05);
        }
        // The name is read only if the check fails, so OverHome is not null there.
        EXPECT_FALSE(OverHome()) << OverHome()->name() << " does not go away";
    }
    // A page, and what its buttons lead to.
    void Draw(const std::string& i_Name, const std::function<void(Menu_MainMenu&)>& i_Open,
              const std::vector<const char*>& i_Buttons = {}) {
        SCOPED_TRACE(i_Name);
        // Leaves only Draw, not the test: the pages after this one are still tried.
        ASSERT_TRUE(Menu());
        i_Open(*Menu());
        Wait();
        // The explanation gets a picture of its own and is then closed, so that the next one shows
        // the bare page: "profile_explained", then "profile". It may be a content of its own kind
        // or a plain popup, and each is closed in its own way.
        if (auto* explanation =
                dynamic_cast<UIContent_Popup*>(OverHome())) { // A page explains itself at the first visit.
            Save(i_Name + "_explained");
            GoOn(*explanation);
        } else if (Popup* popup = VisiblePopup()) {
            Save(i_Name + "_explained");
            Press(*popup, "Positive");
        }
        Save(i_Name);
        GoHome();
        // GoHome has closed the page, so it is opened anew for each button. "ChangeAvatar" of
        // "profile" is saved as "profile_ChangeAvatar".
        for (const char* name : i_Buttons) {
            i_Open(*Menu());
            Wait();
            // Gathered after the wait, when the page is there. The search covers the whole scene,
            // so hidden buttons of the same name must be passed over.
            const std::vector<PushButton*> all = FindComponents<PushButton>();
            const auto button = std::find_if(all.begin(), all.end(), [&](PushButton* i_Button) {
                return i_Button->name() == name && i_Button->object().activeInHierarchy();
            });
            EXPECT_TRUE(button != all.end()) << "has no button " << name;
            // A missing button fails the test but does not end it; the picture then shows the page
            // as it stands.
            if (button != all.end()) (*button)->OnClick();
            Save(i_Name + "_" + name);
            GoHome();
        }
    }
};

TEST_F(MenuPictures, HomeAndAllThatOpensFromIt) {
    if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
    ASSERT_FALSE(RunToPopup());
    GoHome();
    // Has to come before the months are added, since it shows a new player's home.
    Save("home_new");

    KnowAllFeatures();
    Do("Test.someMonthsLater");
    // The months were added on the server; the game starts again to load them.
    ApplicationUtils::RestartApp();
    world.Run(2);
    ASSERT_FALSE(RunToPopup());
    GoHome();
    Save("home");

    // The keys must be the names in the options of the home buttons. A page that is not listed is
    // drawn without going further.
    const std::map<std::string, std::vector<const char*>> further = {
        {"tasks", {"Achievements"}}, {"battle_pass", {"Tasks"}}, {"leagues", {"Ranks"}}, {"profile", {"ChangeAvatar"}}};
    // The pages come from the home buttons themselves, so a new one gets its picture without a
    // change here. Buttons that open nothing, or are still closed to the player, are passed over.
    for (HomePlace place : {HomePlace::Own, HomePlace::Runs, HomePlace::Elsewhere})
        for (const HomeButton* button : HomeButton::All(place)) {
            const HomeButton::Options& options = button->options();
            const auto buttons = further.find(options.name);
            if (options.open && button->IsOpen())
                Draw(options.name, options.open,
                     buttons == further.end() ? std::vector<const char*>() : buttons->second);
        }
    Draw("aircraft_of_all", [](Menu_MainMenu& io_Menu) { io_Menu.OpenAircrafts("", 0); });
    Draw("aircraft", [](Menu_MainMenu& io_Menu) { io_Menu.OpenAircrafts(c_Aircraft, 0); }, {"Paints", "Setup"});
    Draw("aircraft_that_has_learned", [](Menu_MainMenu& io_Menu) { io_Menu.OpenAircrafts("il10", 0); });
    // "p51d" is in none of the lists of Test.someMonthsLater, so its page shows an aircraft that
    // is not his.
    Draw("aircraft_not_owned", [](Menu_MainMenu& io_Menu) { io_Menu.OpenAircrafts("p51d", 0); }, {"Traits"});
    Draw("modes", [](Menu_MainMenu& io_Menu) { io_Menu.PushState(Menu_MainMenu::s_StateName_GameModeSelection); });
    Draw("settings", [](Menu_MainMenu& io_Menu) { io_Menu.PushState(Menu_MainMenu::s_StateName_Settings); },
         {"Controls"});

    // Without this mark the pass counts as not yet announced, and its card can come next. The
    // check below makes sure that no other card ends up in the picture.
    AccountPreferences::Delete("battle_pass_announced");
    const OpensByItself* card = OpensByItself::Next();
    ASSERT_TRUE(card && card->options().what == Unasked::Pass);
    Routine shown = card->options().show(*Menu());
    // A single step by hand starts the routine; it is kept in shown while Save runs the world and
    // draws.
    shown.Step();
    Save("new_pass");
    // The card still lies over home now; GoHome puts it away before the free places are drawn.
    Do("Test.freePlaces");
    GoHome();
    Save("home_free_places");
}

TEST_F(MenuPictures, WhatIsCelebrated) {
    if (!Window::IsOpen()) GTEST_SKIP() << "nothing here can draw";
    ASSERT_FALSE(RunToPopup());
    GoHome();
    UIContent_Rewards::ShowRewards(
        "Big chest",
        {Reward("vcs", Reward::Type::Currency, 1200), Reward("vcp", Reward::Type::Currency, 12),
         Reward("pack_mixed", Reward::Type::Consumable, 1)},
        {}, {.onFilm = [] {}});
    Save("rewards");
    UIContent_Rewards::Dismiss();
    Wait();
    // Functions instead of routines, so that each celebration begins only when the one before has
    // been drawn and closed. The first pair spells out its type, which the braces of the second
    // then follow.
    for (const auto& [name, celebrate] :
         {std::pair<const char*, std::function<Routine()>>("tier", [] { return UIContent_UnlockedTier::Celebrate(2); }),
          {"new_aircraft", [] { return UIContent_UnlockedAircraft::Celebrate("ju87d1"); }}}) {
        Routine shown = celebrate();
        shown.Step();
        Save(name);
        GoHome();
    }
}

} // namespace
} // namespace backend
