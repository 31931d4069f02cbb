// The running menu under a real hand: a mouse that is quicker than the pages, and keys that write in one go.
#include "backend/hands_on_menu.h"
#include "framework/runtime/localization.h"
#include "framework/ui/screens/main_button.h"
#include "framework/ui/screens/waiting.h"
#include "game/app/common_popups.h"
#include "game/app/game_ui.h"
#include "game/menu/aircraft/aircraft_screen.h"
#include "game/menu/aircraft/hangar_setup_screen.h"
#include "game/menu/aircraft/unlocked_aircraft_screen.h"
#include "game/menu/base/home_button.h"
#include "game/menu/base/main_menu.h"
#include "game/menu/base/market_utility.h"
#include "game/menu/base/rewards_screen.h"
#include "game/menu/events/main_menu_tasks.h"
#include "game/menu/events/tasks_screen.h"
#include "game/menu/home/chests_screen.h"
#include "game/menu/home/main_menu_screen.h"
#include "game/menu/matchmaking/matchmaking_screen.h"
#include "game/menu/profile/main_menu_profile.h"
#include "game/menu/profile/talk_screen.h"
#include "game/menu/squadrons/chat_screen.h"
#include "game/menu/squadrons/edit_screen.h"
#include "game/menu/squadrons/main_menu_squadrons.h"
#include "game/menu/squadrons/search_screen.h"
#include "game/player/account_preferences.h"
#include "game/player/hangar.h"
#include "game/player/squadron_local.h"
#include "game/requests/request_builder.h"

#include <SDL.h>

namespace backend {
namespace {

using namespace framework;
using namespace game;

// Drives the live menu through simulated clicks, letters and Enter, and checks that a hurried user
// neither sets off what lies behind a page nor loses what was written. The fixture adds only the
// keyboard to the pointer helpers it inherits, and every key it sends is followed by some frames
// of the world, so the menu reacts between two inputs as it would in play. The tests bring the
// menu to a page, act faster than it changes, let frames pass and then look at the visible pages,
// the player's data or the calls recorded on the line to the host. Where a late answer matters,
// the call is broken before the action and delivered only after the page was left.
struct QuickHands : HandsOnMenu {
    // --- keys

    void Type(std::string_view i_Letters) { // the system sends letters only to who wants some
        // One event per char, so the text has to be ASCII: a letter of several UTF-8 bytes would
        // be torn into separate events.
        for (const char letter : i_Letters) {
            SDL_Event e{};
            e.type = SDL_TEXTINPUT;
            e.text.text[0] = letter;
            // Without a field that wants text the letter is dropped though its frame still runs,
            // so lost focus shows up in a test as missing letters.
            if (Input::UsesTextInput()) Input::Handle(e);
            world.Run(1);
        }
    }
    void PressEnter() {
        SDL_Event e{};
        e.key.keysym.scancode = SDL_SCANCODE_RETURN;
        e.key.keysym.sym = SDLK_RETURN;
        // The type shares the event's memory with the key data without overlapping scancode or
        // sym, so both can stay set while down turns into up.
        for (const uint32_t type : {SDL_KEYDOWN, SDL_KEYUP}) {
            e.type = type;
            Input::Handle(e);
            world.Run(2);
        }
    }
};

TEST_F(QuickHands, NoSecondClickReachesWhatLiesBehindALoudButton) {
    // Each entry opens one page from the home screen. The name serves only to tell in a failure
    // which way was taken.
    std::vector<std::pair<std::string, std::function<void()>>> ways = {
        {"hangar", [] {}},
        {"settings", [] { Menu()->PushState(Menu_MainMenu::s_StateName_Settings); }},
        {"modes", [] { Menu()->PushState(Menu_MainMenu::s_StateName_GameModeSelection); }},
        {"market", [] { MarketUtility::Show(); }},
        {"silver", [] { MarketUtility::Show("silver"); }},
        {"aircraft", [] { Menu()->OpenAircrafts("fumk2", 0); }},
        {"rewards", [] { UIContent_Rewards::ShowRewards("Won", {Reward("vcs", Reward::Type::Currency, 5)}, {}, {}); }},
        {"question", [] { CommonPopups::ShowPopup("Sure?", "", "Yes", "No", {}, {}); }}};
    // Home buttons join the list only if they have something to open and are open at this moment,
    // before any of the ways has been walked.
    for (HomePlace place : {HomePlace::Own, HomePlace::Runs, HomePlace::Elsewhere})
        for (const HomeButton* button : HomeButton::All(place))
            if (button->options().open && button->IsOpen())
                ways.emplace_back(button->options().name, [button] { button->options().open(*Menu()); });
    int clicked = 0, changed = 0;
    // The inner loop has no bound of its own, because the number of buttons is known only once the
    // page is open. A page with two loud buttons is opened three times: for button 0, for button
    // 1, and once more to find that index 2 is past the end.
    for (const auto& [name, open] : ways)
        for (size_t i = 0;; ++i) {
            // A click may have led anywhere, so every button starts again from home.
            GoHome();
            ASSERT_TRUE(Menu()) << name;
            open();
            world.Run(60);
            // Points on the screen are kept rather than buttons, since the button may be gone by
            // the time the same spot is looked at again.
            const std::vector<Vector2> places = LoudButtons();
            if (i >= places.size()) break;
            const std::vector<UIContent*> before = Pages();
            ClickAt(places[i]);
            world.Run(5); // 0.2 s after the first one
            ++clicked;
            if (Pages() == before) continue; // who clicks again on the same page means it
            ++changed;
            // No second click is sent. It is enough to ask what it would hit: nothing, the
            // collider or the waiting sign are fine, anything else is a button behind the page.
            const SceneObject* hit = Pointer::HitAt(places[i]);
            const bool bSwallowed = !hit || hit->name() == "Collider" || // or by the waiting sign
                                    hit->GetComponentInParent<UIContent_ActivityIndicator>();
            EXPECT_TRUE(bSwallowed) << name << ", button " << i << ": " << (hit ? hit->name() : "");
        }
    // These floors keep the test from passing idly: if no loud button were found or no click
    // changed a page, the loop would have checked nothing.
    EXPECT_GE(clicked, 10);
    EXPECT_GE(changed, 8);
}

TEST_F(QuickHands, TakingRewardsTwiceBeginsNoBattleAndThreeClicksOnOnePageCountThrice) {
    GoHome();
    UIContent_Rewards::ShowRewards("Won", {Reward("vcs", Reward::Type::Currency, 5)}, {}, {});
    auto* rewards = Await<UIContent_Rewards>();
    ASSERT_TRUE(rewards);
    world.Run(60);
    const auto places = LoudButtons();
    // Exactly one button makes it certain that places[0] is the one that takes the rewards.
    ASSERT_EQ(places.size(), 1u);
    ClickAt(places[0]);
    EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_Rewards>(true));
    world.Run(5);
    // The same point again, five frames after the rewards have gone and the main menu has come
    // into view there.
    ClickAt(places[0]);
    world.Run(20);
    EXPECT_TRUE(UIManager::GetVisibleContentMain<UIContent_MainMenu>(true));
    EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_Matchmaking>(true));

    // The counterpart: on a page that stays, quick clicks are meant, so a guard that swallowed
    // every fast click would fail here.
    int clicks = 0;
    auto* menu = UIManager::GetVisibleContentMain<UIContent_MainMenu>(true);
    auto* button = menu->GetComponentInChildren<MainButton>(false);
    ASSERT_TRUE(button);
    button->GetComponent<PushButton>()->onClick.Set([&] { ++clicks; });
    for (int i = 0; i < 3; ++i) ClickAt(PlaceOf(*button));
    EXPECT_EQ(clicks, 3);
}

// One whose page stays, while what it does becomes something else.
TEST_F(QuickHands, ADoubleClickSwapsOneTaskAndMovesAnAircraftWithoutOpeningThePageBehind) {
    // Both clicks go to the place measured before the first, whatever the button has become since.
    // The button is looked up anew at each call. A failed ASSERT leaves only this lambda, not the
    // test.
    auto doubleClick = [this](UIContent& i_Page, const char* i_Button) {
        const auto buttons = i_Page.GetComponentsInChildren<PushButton>(false);
        const auto found = std::ranges::find(buttons, i_Button, &PushButton::name);
        ASSERT_NE(found, buttons.end()) << i_Button;
        const Vector2 place = PlaceOf(**found);
        ClickAt(place);
        world.Run(5);
        ClickAt(place);
        world.Run(40);
    };
    GoHome();
    Do("GetDailyTasks");
    Menu()->Open<MainMenu_Tasks>();
    auto* tasks = Await<UIContent_Tasks>();
    ASSERT_TRUE(tasks);
    // The count runs on over both rounds: two clicks make one call, four make two. If each click
    // counted, the first round would already give 2.
    for (int swaps : {1, 2}) {
        doubleClick(*tasks, "Change");
        EXPECT_EQ(line->CountOf("ChangeDailyTask"), swaps);
    }

    Do("DebugUnlockAircraft", Json::Object({{"aircraftId", "p51d"}}));
    GoHome();
    Menu()->OpenAircrafts("p51d", 0);
    auto* aircraft = Await<UIContent_Aircraft>();
    ASSERT_TRUE(aircraft);
    doubleClick(*aircraft, "Move");
    // The first click has to work, so the aircraft must now have a slot, while the second must not
    // have opened the selection.
    EXPECT_TRUE(ApplicationContext::userMain()->hangar().GetSlotIdByAircraft("p51d"));
    EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_AircraftSelection>(true));
    // Shows that the selection does open when asked for, so its absence above means something.
    doubleClick(*aircraft, "Setup");
    EXPECT_TRUE(UIManager::GetVisibleContentMain<UIContent_AircraftSelection>(true));
}

TEST_F(QuickHands, WhoWritesNeedNotClickIntoTheFieldAgain) {
    GoHome();
    Menu()->Open<MainMenu_Squadrons>();
    auto* search = Await<UIContent_Squadrons_Search>();
    ASSERT_TRUE(search);
    world.Run(30);
    // This popup lies over the search page and has to be answered before Create can be clicked.
    ASSERT_TRUE(VisiblePopup()) << "what a squadron is, at the first visit";
    Click<PushButton>(*VisiblePopup(), "Positive");
    world.Run(30);
    Click<PushButton>(*search, "Create");
    auto* form = Await<UIContent_Squadrons_Create>();
    ASSERT_TRUE(form);
    Click<TextField>(*form, "Name");
    Type("Terns");
    Click<TextField>(*form, "Description");
    Type("We fly low");
    Click<PushButton>(*form, "Confirm");
    auto* chat = Await<UIContent_Squadrons_Chat>();
    ASSERT_TRUE(chat);
    const auto& squadron = ApplicationContext::userMain()->squadron();
    EXPECT_EQ(squadron.info().basicInfo->name, "Terns");
    EXPECT_EQ(squadron.info().basicInfo->description, "We fly low");

    Click<TextField>(*chat, "Input");
    Type("one");
    Click<PushButton>(*chat, "Send");
    // There is no click into Input before this, unlike before "one". Had Send taken the focus
    // away, Type would drop these letters and "two" would never be said.
    Type("two");
    Click<PushButton>(*chat, "Send");
    world.Run(20);
    std::vector<std::string> said;
    // Messages without text are passed over, so the comparison sees only written lines, in their
    // order.
    for (const SquadronChatMessage& message : squadron.chat().messages)
        if (!message.message.empty()) said.push_back(message.message);
    EXPECT_EQ(said, (std::vector<std::string>{"one", "two"}));
    Menu()->PushState(Menu_MainMenu::s_StateName_Hangar);
    world.Run(3);
    EXPECT_FALSE(Input::UsesTextInput()) << "no field is there any more";
}

TEST_F(QuickHands, EachLineToTheHostArrivesAlsoWhenThePageIsLeft) {
    server->ChangePlayer(ApplicationContext::userMain()->playerPlayFabId(), [](PlayerState& p) {
        p.Get<PUD_VipChat>().Update({VipChatStatus::Accepted, 5});
    });
    Do("GetOffers");
    GoHome();
    Menu()->GetFeature<MainMenu_PlayerProfile>().SetFirstTab(ProfilePage::Tab::Talk);
    Menu()->Open<MainMenu_PlayerProfile>();
    auto* talk = Await<UIContent_Inbox_VipChat>();
    ASSERT_TRUE(talk);
    constexpr const char* c_Send = "VipChat.sendMessage";
    // Set before the first line is written, so that sending meets a slow host from the start.
    line->Break(c_Send, FaultyTransport::Fault::Late);
    Click<TextField>(*talk, "Input");
    // The field was clicked once, above. The second and third line depend on it still taking
    // letters after Enter.
    for (const char* text : {"one", "two", "three"}) {
        Type(text);
        PressEnter();
    }
    // The page goes while an answer is still held back; what was written must not go with it.
    Menu()->PushState(Menu_MainMenu::s_StateName_Hangar);
    world.Run(5);
    line->DeliverLate();
    world.Run(60);
    std::vector<std::string> sent;
    // Comparing the whole list of calls catches a lost line as well as one sent twice or out of
    // order.
    for (const FaultyTransport::Sent& call : line->calls)
        if (call.name == c_Send) sent.push_back(call.request["message"].AsText());
    EXPECT_EQ(sent, (std::vector<std::string>{"one", "two", "three"}));
}

TEST_F(QuickHands, ADoubleClickOnAChestShowsWhatMayBeInIt) {
    Do("DebugReceiveChest", Json::Object({{"chestId", "chest_big"}}));
    GoHome();
    auto* chests = UIManager::GetVisibleContentMain<UIContent_Chests>(true);
    ASSERT_TRUE(chests);
    const auto* popup = chests->GetComponentInChildren<UIElement_Chests_Slot_Popup>(true);
    // Two quick clicks have to act as one: the first pair leaves the popup open, the second pair
    // closes it. If both clicks of a pair toggled it, it would be shut after the first round.
    for (const bool bOpen : {true, false}) {
        Click<PushButton>(*chests, "A");
        world.Run(5);
        Click<PushButton>(*chests, "A");
        world.Run(30);
        EXPECT_EQ(popup->object().activeSelf(), bOpen);
    }
}

TEST_F(QuickHands, AChestOpensOnceAndWaitsForWhoHasGoneElsewhere) {
    auto* chests = StartChest();
    ASSERT_TRUE(chests);
    line->Break("ChestsOpen", FaultyTransport::Fault::Late);
    Press(*chests, "A");
    Press(*chests, "OpenNow");
    Press(*chests, "OpenNow"); // the second of two quick clicks
    world.Run(5);
    Menu()->PushState(Menu_MainMenu::s_StateName_Settings);
    world.Run(5);
    // The chest's answer arrives while the settings are in front, so the rewards have to be kept
    // until the hangar is back.
    line->DeliverLate();
    world.Run(60);
    EXPECT_FALSE(UIManager::GetVisibleContentMain<UIContent_Rewards>(true)) << "over the settings";
    Menu()->PushState(Menu_MainMenu::s_StateName_Hangar);
    auto* rewards = Await<UIContent_Rewards>();
    // An unlocked aircraft may be shown ahead of the rewards. Then the wait above has not found
    // them, and they are awaited again once that page is passed.
    if (auto* aircraft =
            UIManager::GetVisibleContentMain<UIContent_UnlockedAircraft>(true)) { // the chest completed one
        Press(*aircraft, "Proceed");
        rewards = Await<UIContent_Rewards>();
    }
    EXPECT_TRUE(rewards);
    EXPECT_EQ(line->CountOf("ChestsOpen"), 1);
}

TEST_F(QuickHands, AQuestionThatOthersHideIsAnsweredUnlessNoWouldEndTheGame) {
    std::string told;
    // Each answer appends its word and a space, so told holds both which answers were given and
    // their order.
    auto tell = [&told](const char* i_What) { return [&told, i_What] { told += std::string(i_What) + " "; }; };
    GoHome();
    CommonPopups::ShowPopup("First", "", "Yes", "No", tell("yes"), tell("no"));
    CommonPopups::ShowPopup("Second", "", "Yes", "No", tell("yes2"), tell("no2"));
    CommonPopups::ShowPopupRestart("Over", "");
    world.Run(20);
    UIGameUtility::LeaveMenu();
    world.Run(5);
    EXPECT_FALSE(VisiblePopup()) << "nothing of it is seen over a match";
    // Leaving the menu answers just the first question, with No. The second is still open and is
    // expected back after the match.
    EXPECT_EQ(told, "no ");
    UIGameUtility::EnterMenu();
    world.Run(20);
    std::vector<UIContent*> back;
    // Popups are gathered into a list of their own first, because going back can change the pages
    // while they are walked.
    for (UIContent* page : Pages())
        if (dynamic_cast<Popup*>(page)) back.push_back(page);
    ASSERT_EQ(back.size(), 2u) << "the second question, and what only a click on its button answers";
    // Going back is tried on both. It adds "no2 " for the question, while the restart popup stays
    // and has to be the one still visible at the end.
    for (UIContent* popup : back) popup->ContentBackNavigation();
    world.Run(20);
    EXPECT_EQ(told, "no no2 ");
    EXPECT_TRUE(VisiblePopup()) << "Escape restarts nothing";
}

} // namespace
} // namespace backend
